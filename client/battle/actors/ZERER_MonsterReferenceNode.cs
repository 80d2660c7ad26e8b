namespace Client;

/// On the root of every unit's body: its places and effects by name, so that nobody searches for them.
public sealed class ZERER_MonsterReferenceNode : Component
{
    public GameObject goEffPart, goEffAppear, goEffSelectCircle, goEffSlowDown, goEffNormal, goEffDead, goEffLock;
    public GameObject[] arrGoEffSkill;
    public GameObject centerPos, attackPos0, attackPos1, attackPos2, lockPos, taskPos, skillPos;
    public GameObject goEffectShot, goEffectShotKB, goEffectBuff, goEffectBuffShot, goFollowPos;
    public GameObject goAvatarPosLeft, goavatarPosRight, goAvatarPosBack;
    public Transform[] dieGoldEffectSlots;
    public Transform bulletTargetSlot;
    public Transform[] weaponSlot;
    public Transform uiEffectSlot, sceneEffectSlot;
    public Transform[] roleEffectSlot;
    public Transform roleShovelEffSlot, bipSlot, talentEffSlot;
    public MeshRenderer talentMesh;
    public Transform[] talentEffList;
    public Material[] talentEffIcon;
    public ClipPlayer talentEffAni;

    /// Spins the badge while it is active.
    public Director talentDoTween;

    public bool playAttackSound = true, alwaysVisible;

    [NotAuthored]
    public Actor? mActor;

    public bool appearAnimation, attackTurnToTarget;

    public Actor? actor => mActor;
    public void Init(Actor? unit) => mActor = unit;

    // ---- the badge of a hunter's talent

    public void SetMeshMaterials(string materialName)
    {
        if (talentMesh != null && ResLoader.LoadMaterial(materialName) is { } material) talentMesh.sharedMaterial = material;
    }

    public void SetTalentShow(int index, bool show)
    {
        if (talentEffList is { } effects && (uint)index < (uint)effects.Length && effects[index] != null) effects[index].gameObject.SetActive(show);
    }

    public void SetPlayerTaneltAni(string aniName, bool play)
    {
        if (talentEffAni == null) return;
        talentEffAni.Stop();
        talentEffAni.Play(aniName);
        if (talentDoTween == null) return;
        if (play) talentDoTween.Play();
        else
        {
            talentDoTween.Pause();
            talentDoTween.transform.Rotation = Quaternion.Identity;
        }
    }

    public void SetTalentEffIcon(string iconName)
    {
        foreach (var material in talentEffIcon ?? [])
            if (material != null && ResLoader.LoadTexture(iconName) is { } icon) material.MainTexture = icon;
    }
}

/// On a pet's template, for scripts: where its parts are.
public sealed class ZERER_PetReferenceNode : Component
{
    public Animator animator;
    public GameObject[] arrGoBase = [];
    public GameObject skillPos;
    public GameObject[] arrGoEffSkill = [];
}

/// On each skill part of a unit: what it shoots and what a hit looks like.
public sealed class ZERER_MonsterSkillReferenceNode : Component
{
    public GameObject goEffAttack, goEffShot, goEffNet;
}
