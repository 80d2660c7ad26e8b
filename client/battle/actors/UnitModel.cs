/*
 * Holds what a unit's model and its weapon models do alike, with the parts that differ left to the
 * virtual members and to Bodies. A subclass's Init sets the unit and its parameters; when the
 * object is enabled, changes noted in those parameters are passed on to the animator. Animator
 * requests go through the controller, and without one they are dropped or answered with a neutral
 * value. Marks such as hurt or selected are remembered as flags, so a shared set hears only of
 * changes, and destruction switches them off again. The projected shadow uses a material made for
 * this model alone, whose ground height is updated as the unit moves.
 */
namespace Client;

/// What models and weapons share: their animator, their unit, and how they are marked.
public abstract class UnitModel : Component
{
    public Animator animator;
    public GameObject goEffCure;

    [NotAuthored] public ActorModelInfo? mParmeter;
    [NotAuthored] public Actor? mActor;
    [NotAuthored] public ZERER_AnimConrtoller? mAnimatorController;
    [NotAuthored] public AnimatorState? mCurState;
    [NotAuthored] public Material? mProjShadowMaterial;
    [NotAuthored] public MonsterEffHelper? m_effHelper;
    [NotAuthored] public bool mFreezeVisible, mEffectHurtVisible, mEffectSelectVisible, mProjShadowVisible;
    /// <summary>
    /// Filled on the first GetRendererList. Mark adds and removes through this same list, so refill
    /// it only while the marks are off, or renderers that left the list stay marked.
    /// </summary>
    public readonly List<Renderer> m_lisRenderer = [];
    /// <summary>
    /// NaN differs from any number, so the first height found is written to the material whatever
    /// it is.
    /// </summary>
    float shadowHeight = float.NaN;
    /// <summary>
    /// So far off that the squared distance overflows to infinity, which lets the first late frame
    /// through the distance check.
    /// </summary>
    Vector2 shadowPlace = new(float.MaxValue);

    public Actor? actor => mActor;
    public ZERER_AnimConrtoller? controller => mAnimatorController.Live;
    public Material? projShadowMaterial => mProjShadowMaterial.Live;

    /// Set by the states themselves.
    public AnimatorState? curState { get => mCurState; set => mCurState = value; }

    /// Whose renderers are marked.
    protected abstract GameObject[]? Bodies { get; }

    // ---- life

    public override void OnCreate()
    {
        if (ResLoader.TryGetAsset<Material>("proj_shadow_mat") is not { } shadow) return;
        // A copy of its own, because _LandHeight differs from unit to unit and a shared material
        // would give them one height.
        mProjShadowMaterial = ResLoader.Instantiate(shadow);
        if (SceneNode.Get() is { } scene) mProjShadowMaterial.SetFloat("_Alpha", scene.shadowAlpha);
    }

    public override void OnEnable()
    {
        // Without an Init beforehand there are no parameters, and nothing is passed on.
        if (mParmeter is not null) SyncParameter(mParmeter);
    }

    /// Projected shadows lie on the ground, also when the unit hops. Each change costs a look at the whole material.
    public override void OnLateFrame()
    {
        const float Step = .3f;
        var under = transform.Position;
        // Compares squares to spare a root: .2 along both axes gives .08, under .09, and is
        // skipped, while .3 and .1 give .10 and go on. Only X and Z count, so a hop on the spot
        // never gets past here.
        if (Vector2.DistanceSquared(new(under.X, under.Z), shadowPlace) < Step * Step || mProjShadowMaterial == null) return;
        shadowPlace = new(under.X, under.Z);
        // Where no ground is found within 3, the unit's own height serves instead.
        float height = Navigation.Sample(under, Step * 10, out var ground) ? ground.Y : under.Y;
        if (height != shadowHeight) mProjShadowMaterial.SetFloat("_LandHeight", shadowHeight = height);
    }

    public override void OnDestroy() => LeaveSets();

    public void InitHurtModule()
    {
        // The unit has to be set first, as both Init methods do; without it there is no helper,
        // and the hit and slow-down effects below do nothing.
        if (mActor is null) return;
        m_effHelper = gameObject.Require<MonsterEffHelper>();
        m_effHelper.Init(mActor);
    }

    /// Hands over what was wanted while nobody could see it, once.
    public void SyncParameter(ActorModelInfo info)
    {
        // The repeat flag travels with the skill: a change to it alone is not passed on, but waits
        // until the skill changes too.
        if (Take(info.actorSkill))
        {
            SetAnimatorCurSkillType(info.actorSkill.value, info.actorSkillRepeat.value);
            info.actorSkillRepeat.Reset();
        }
        if (Take(info.animatorSpeed)) SetAnimatorSpeed(info.animatorSpeed.value);
        if (Take(info.isDeath)) SetAnimatorDeath(info.isDeath.value);
        if (Take(info.isExit)) SetAnimatorExit(info.isExit.value);
        // Virtual: in ActorModel an index of 1 also moves the boss phase to 1, so passing on the
        // idle can change more than the animation.
        if (Take(info.idleIndex)) ChangeAnimatorIdle(info.idleIndex.value);
        if (Take(info.isSpecialIdle)) ChangeAnimatorSpecialIdle(info.isSpecialIdle.value);
        if (Take(info.runInPlace)) SetAnimatorRunInPlace(info.runInPlace.value);

        static bool Take<T>(ValueChanged<T> value)
        {
            // The change is read before Reset wipes it. Callers read value only after this, so
            // Reset must leave value itself alone.
            bool changed = value.IsChanged();
            value.Reset();
            return changed;
        }
    }

    // ---- what the animator is asked

    public bool IsParameterExists(string name) => animator != null && animator.HasParameter(name);
    public void SetAnimatorPerformLoop(bool loop) => controller?.SetPerformLoop(loop);
    public void SetAnimatorOnDied() => controller?.OnDied();
    public void SetAnimatorRevive() => controller?.OnRevive();
    /// <summary>
    /// With no controller the answer is the Null skill, so callers need no check of their own.
    /// </summary>
    public int GetCurSkillType() => controller?.GetCurSkillType() ?? (int)EActorSkill.Null;
    public void SetAnimatorCurSkillType(EActorSkill skill, bool repeat) => controller?.SetAnimatorCurSkillType(skill, repeat);
    public StateInfo GetAnimatorCurrentStateInfo(int layer) => controller?.GetAnimatorCurrentStateInfo(layer) ?? default;
    public bool IsAnimatorSkillEnd(int skill) => controller?.IsAnimatorSkillEnd(skill) == true;
    public void SetAnimatorSpeed(float speed) => controller?.SetAnimatorSpeed(speed);
    public void SetAnimatorDeath(bool death) => controller?.SetAnimatorDeath(death);
    public void SetAnimatorExit(bool exit) => controller?.SetAnimatorExit(exit);
    public void SetAnimatorHurt(bool hurt) => controller?.SetAnimatorHurt(hurt);
    public void RePlayHurt() => controller?.RePlayHurt();
    public void RePlayWeak() => controller?.RePlayWeak();
    public void SetAnimatorWeak(bool weak) => controller?.SetAnimatorWeak(weak);
    public bool IsAnimatorCurrentName(string name) => controller?.IsAnimatorCurrentName(name) == true;
    public bool IsAnimatorActionEnd() => controller?.IsAnimatorActionEnd() == true;
    public bool IsAnimatorActionTransitionEnd(float target) => controller?.IsAnimatorActionTransitionEnd(target) == true;
    public void SetAnimatorBattle(float value) => controller?.SetAnimatorBattle(value);
    public virtual void ChangeAnimatorIdle(float index) => controller?.ChangeAnimatorIdle(index);
    public void ChangeAnimatorSpecialIdle(bool special) => controller?.ChangeAnimatorSpecialIdle(special);
    public void ChangeAnimatorJump(bool jump) => controller?.ChangeAnimatorJump(jump);
    public void SetAnimatorRunInPlace(bool run) => controller?.SetAnimatorRunInPlace(run);
    public virtual void SetAnimatorAppear() => controller?.SetAnimatorAppear();
    public bool IsAnimatorAppearAction() => controller?.IsAnimatorAppearAction() == true;

    // ---- how it is marked

    public List<Renderer> GetRendererList()
    {
        // An empty list counts as not yet filled, so a model without skinned renderers searches
        // again on each call.
        if (m_lisRenderer.Count == 0) InitRenderer();
        return m_lisRenderer;
    }

    public void InitRenderer()
    {
        // Looks only at the listed bodies themselves, not at their children. A body without a
        // SkinnedMeshRenderer is left out.
        m_lisRenderer.Clear();
        foreach (var body in Bodies ?? [])
            if (body.Live?.GetComponent<SkinnedMeshRenderer>() is { } renderer) m_lisRenderer.Add(renderer);
    }

    /// Their shadow is drawn with them, not by a pass of its own.
    public void InitShadowMaterials()
    {
        if (mProjShadowMaterial == null) return;
        // Appends to what is there, so a second call would add the shadow material twice. OnCreate
        // must have made the material before.
        foreach (var renderer in GetRendererList()) renderer.sharedMaterials = [.. renderer.sharedMaterials, mProjShadowMaterial];
    }

    protected static void Show(GameObject[]? parts, bool visible)
    {
        foreach (var part in parts ?? [])
            if (part != null) part.SetActive(visible);
    }

    /// <summary>
    /// Empty here and overridden by ActorModel, so LeaveSets can call both on a weapon without
    /// effect.
    /// </summary>
    public virtual void SetVisibleEffFreeze(bool show) { }
    public virtual void SetVisibleProjShadow(bool show) { }

    public void SetVisibleEffHurt(bool show)
    {
        if (Turn(ref mEffectHurtVisible, show)) Mark(ActorHittedCommandBufferMgr.Get(), show);
    }

    public void SetVisibleEffSelect(bool show)
    {
        if (Turn(ref mEffectSelectVisible, show)) Mark(ActorSelectCommandBufferMgr.Get(), show);
    }

    /// <summary>
    /// True only when the state really changes: from false, wanting true gives true once, and
    /// asking again gives false. This keeps renderers from being added twice, and it is why
    /// ShowHitEff switches the hurt mark off before on.
    /// </summary>
    protected static bool Turn(ref bool state, bool wanted)
    {
        if (state == wanted) return false;
        state = wanted;
        return true;
    }

    void Mark<T>(SceneCommandBufferMgr<T>? marked, bool show) where T : SceneCommandBufferMgr<T>
    {
        if (marked == null) return;
        foreach (var renderer in GetRendererList())
            if (show) marked.AddRenderer(renderer);
            else marked.RemoveRenderer(renderer);
    }

    /// Nobody draws what is gone.
    public void LeaveSets()
    {
        // Goes through the flags, so marks that are off cost nothing and a second call does no
        // harm.
        SetVisibleEffFreeze(false);
        SetVisibleEffHurt(false);
        SetVisibleEffSelect(false);
        SetVisibleProjShadow(false);
    }

    public void SetEffectCureVisible(bool show)
    {
        if (goEffCure != null) goEffCure.SetActive(show);
    }

    public void OnEffHelperStatusChanged() => m_effHelper.Live?.OnStatusChange();
    /// <summary>
    /// The helper does not draw the hit itself, but switches the hurt mark of its unit off and on.
    /// </summary>
    public void ShowMonsterHitEffect() => m_effHelper.Live?.ShowHitEff();
    public void ShowMonsterSlotDownEffect(bool show) => m_effHelper.Live?.ShowSlowDownEff(show);

    // ---- shows that run on it, made when they are first needed

    public ActorPerform perform => gameObject.Require<ActorPerform>();
    public ActorTimeLinePerform timeLinePerform => gameObject.Require<ActorTimeLinePerform>();
}
