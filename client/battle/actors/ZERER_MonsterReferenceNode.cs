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
    public bool playAttackSound = true, alwaysVisible;

    [NotAuthored]
    public Actor? mActor;

    public bool appearAnimation, attackTurnToTarget;

    public Actor? actor => mActor;
    public void Init(Actor? unit) => mActor = unit;
}

/// On each skill part of a unit: what it shoots and what a hit looks like.
public sealed class ZERER_MonsterSkillReferenceNode : Component
{
    public GameObject goEffAttack, goEffShot, goEffNet;
}

/// Shows on a model that it was hit, slowed down or killed.
public sealed class MonsterEffHelper : Component
{
    public void Init(Actor? unit) { }
    public void ShowHitEff() { }
    public void ShowSlowDownEff(bool show) { }
    public void OnStatusChange() { }
}
