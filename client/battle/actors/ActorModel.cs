namespace Client;

/// On the root of a unit's model: what its makers set, and what the battle switches on it. Save the root inactive: it is
/// bound to its unit before it wakes.
public sealed class ActorModel : UnitModel
{
    public GameObject[] bodyList, bodyEffList;
    public GameObject goWingPos, goBossComingCamera;

    /// Its animations are exchanged for those of its own table.
    public bool dynamicAction;

    public GameObject[] bossEff1List, bossEff2List;

    /// Below 0 it has none.
    public float blobShadowScale = 1;

    [NotAuthored]
    public GameObject? newWing;

    public readonly Dictionary<int, GameObject> m_dicWings = [];
    readonly LateObject blobShadow = new("BlobShadow_prefab");
    /// Those of its parts, too, also where they are off.
    [NotAuthored] public Collider[] arrCollider = [];
    [NotAuthored] public int mBossPhase;
    bool usesBlobShadow;

    /// Lasts until the next state has faded in, longer than it is the current one.
    internal AnimatorStateAppear? appearance;

    protected override GameObject[]? Bodies => bodyList;
    public ActorBossPerform bossPerform => gameObject.Require<ActorBossPerform>();

    // ---- life

    public void Init(Actor? actor, ZERER_Motion? motion, ActorModelInfo info)
    {
        (mBossPhase, mParmeter, mActor) = (0, info, actor);
        if (motion != null)
        {
            if (animator != null) animator.speed = 1;
            mAnimatorController = gameObject.Require<ZERER_AnimConrtoller>();
            mAnimatorController.Init(this, animator.Live, motion, $"actor_monster_{actor?.m_iModelType}");
        }
        if (actor is null) return;
        // A tap finds the nearest node above what it hits, and that may be the model's own.
        foreach (var node in GetComponentsInChildren<ZERER_MonsterReferenceNode>(true)) node.Init(actor);
        InitHurtModule();
        if (!actor.IsBoss()) return;
        ShowBossPhase2Eff(false);
        ShowBossPhase1Eff(true);
    }

    public override void OnCreate()
    {
        arrCollider = [.. GetComponentsInChildren<Collider>(true)];
        if (animator == null) Log.Error("animator is null:" + Name);
        base.OnCreate();
    }

    public override void OnEnable()
    {
        base.OnEnable();
        controller?.GoOn();
        SetVisibleProjShadow(blobShadow.Now is null);
        if (usesBlobShadow) ShowBlobShadow();
    }

    public override void OnDisable()
    {
        appearance?.EndAppearance();
        mCurState = null;
        SetVisibleProjShadow(false);
        blobShadow.Want(false, null);
    }

    public override void OnDestroy()
    {
        base.OnDestroy();
        blobShadow.Release();
    }

    // ---- bosses

    /// The second idle is that of a boss's second phase.
    public override void ChangeAnimatorIdle(float index)
    {
        if (MathF.Abs(index - 1) <= 1e-6f) mBossPhase = 1;
        base.ChangeAnimatorIdle(index);
    }

    public override void SetAnimatorAppear()
    {
        if (goBossComingCamera != null) goBossComingCamera.SetActive(true);
        base.SetAnimatorAppear();
    }

    public bool IsAnimatorLockTarget() => mCurState is AnimatorStateSkill { lockTarget: true };
    public void ShowBossPhase1Eff(bool show) => Show(bossEff1List, show);
    public void ShowBossPhase2Eff(bool show) => Show(bossEff2List, show);

    // ---- how it is marked

    public void SetColliderEnable(bool enable)
    {
        foreach (var collider in arrCollider)
            if (collider != null) collider.Enabled = enable;
    }

    /// A body that is the model itself only stops being drawn: its animator goes on.
    public void SetBodyBaseVisible(bool visible)
    {
        foreach (var body in bodyList ?? [])
            if (body == null) continue;
            else if (body != gameObject) body.SetActive(visible);
            else if (body.GetComponent<SkinnedMeshRenderer>() is { } skin) skin.Enabled = visible;
        mActor?.SetWeaponVisiable(visible);
        mActor?.ShowWing(visible);
        Show(bodyEffList, visible);
        if (mActor?.IsBoss() == true)
        {
            if (!visible || mBossPhase == 0) ShowBossPhase1Eff(visible);
            if (!visible || mBossPhase == 1) ShowBossPhase2Eff(visible);
        }
        if (blobShadow.Now is { } shadow) shadow.SetActive(visible);
    }

    public override void SetVisibleEffFreeze(bool show)
    {
        if (Turn(ref mFreezeVisible, show) && mActor?.IsPlayer() != true) Join(SceneIceEffectActorMgr.Get(), show);
    }

    public void SetVisibleEffExit(bool show) { }

    public override void SetVisibleProjShadow(bool show)
    {
        if (SceneProjectionShadowMgr.Get() is { } shadows && Turn(ref mProjShadowVisible, show)) Join(shadows, show);
    }

    void Join<T>(ModelSetMgr<T>? models, bool show) where T : ModelSetMgr<T>
    {
        if (models == null) return;
        if (show) models.AddModel(this);
        else models.RemoveModel(this);
    }

    /// A plain dark spot in place of the projected shadow, where a machine or a crowd asks for less.
    public void LoadBlobShadow()
    {
        if (!AppSetting.enableBlobShadow || blobShadowScale < 0) return;
        usesBlobShadow = true;
        if (IsActiveAndEnabled) ShowBlobShadow();
    }

    /// It lies flat under the body, whatever the model does.
    void ShowBlobShadow() => blobShadow.Want(true, mActor?.GetBodyTransform() ?? transform, shadow =>
    {
        if (blobShadowScale > 0) shadow.transform.LocalScale = new(blobShadowScale);
        SetVisibleProjShadow(false);
    });

    // ---- wings

    /// The best that the wing's level has reached.
    public void EquipWing(int wingId, int wingLevel)
    {
        UnEquipWing();
        if (wingId == 0) return;
        string key = $"wing_robin_{wingId}_prefab";
        foreach (int level in Actor.LevelsFrom(wingLevel))
            if ($"wing_robin_{wingId}_{level}_prefab" is var better && ResLoader.ContainsKey(better))
            {
                key = better;
                break;
            }
        newWing = ResLoader.LoadPrefabInstance(key, goWingPos != null ? goWingPos.transform : transform, false);
        if (newWing == null) return;
        ComponentExtension.Reset(newWing.transform);
        m_dicWings[wingId] = newWing;
    }

    public void UnEquipWing()
    {
        foreach (var wing in m_dicWings.Values) ResLoader.DestroyObject(wing);
        m_dicWings.Clear();
        newWing = null;
    }
}
