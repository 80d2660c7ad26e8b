namespace Client;

// The model: it arrives later than the body, perhaps never, and is hidden while nobody sees it.
public partial class Actor
{
    const double LongestLoad = 2;               // seconds that a load waits for the one before
    const double FirstRest = 1;                 // after a load that failed; each one more doubles it
    const int MostLoadsInAFrame = 2;            // of monsters that come into view
    const float NearestToPerform = 10;

    /// Since the start; -1 while nothing is being loaded.
    public float s_ModelLoadingBeginTime = -1;
    public bool isModelLoading;
    public bool mUseBlobShadow;
    bool missTold;
    double nextLoad, loadRest = FirstRest;
    int modelLife;                              // a load that began in an earlier one brings nothing any more

    static long loadFrame;
    static int loadsInFrame;

    /// Of a player's hunter the best that his level has reached; clones have plainer ones.
    public string GetModelAssetKey()
    {
        if (!IsPlayer()) return "actor_" + GetAssetKey();
        string ending = roleModelVirtualType == 1 ? "_prefab" : "_fs_prefab";
        foreach (int level in LevelsFrom(roleModelLevel))
            if ($"actor_player_{m_iModelType}_{level}{ending}" is var key && ResLoader.ContainsKey(key)) return key;
        return $"actor_player_{m_iModelType}{ending}";
    }

    /// Down to the first. Servers send a byte, whatever a script has made of it.
    internal static IEnumerable<int> LevelsFrom(int highest)
    {
        for (int level = Math.Min(highest, byte.MaxValue); level > 0; level--) yield return level;
    }

    public Task InitAnimatorController() => isModelLoading || m_pBodyInfo == null ? Task.CompletedTask : InitAnimatorControllerAsync(GetBodyTransform());

    /// One load at a time, and at most one model on a body. What arrives after the unit was released is given back.
    public async Task InitAnimatorControllerAsync(Transform? parent)
    {
        if (mModel != null || isModelLoading) return;
        isModelLoading = true;
        int life = modelLife;
        GameObject? instance = null;
        string key = GetModelAssetKey();
        try
        {
            while (AppSetting.sequenceLoadMonsterEnabled && s_ModelLoadingBeginTime > 0 && Time.Real - s_ModelLoadingBeginTime < LongestLoad) await Task.Yield();
            if (life != modelLife) return;
            s_ModelLoadingBeginTime = (float)Time.Real;
            instance = await ResLoader.LoadPrefabInstanceAsync(key, parent, false);
            if (life == modelLife && m_pBodyInfo != null && mModel == null) Bind(ref instance, key);
        }
        finally
        {
            if (instance != null) ResLoader.DestroyObject(instance);
            s_ModelLoadingBeginTime = -1;
            if (life == modelLife) isModelLoading = false;
        }
    }

    void Bind(ref GameObject? instance, string key)
    {
        if (instance.Live?.GetComponent<ActorModel>() is not { } model)
        {
            if (!missTold) Log.Error("Load model failed:" + key);
            missTold = true;
            (nextLoad, loadRest) = (Time.Real + loadRest, loadRest * 2);            // the others come first
            return;
        }
        ComponentExtension.Reset(model.transform);
        // Bound while it sleeps: waking up, it gets what was wanted of it until now.
        model.gameObject.SetActive(false);
        mModel = model;
        model.Init(this, m_motion.Live, mModelInfo);
        instance = null;
        model.gameObject.SetActive(true);
        if (mUseBlobShadow) model.LoadBlobShadow();
        OnModel();
    }

    /// Before anybody has seen it.
    protected virtual void OnModel() { }

    public void ReleaseModel()
    {
        modelLife++;
        isModelLoading = false;
        if (mModel != null)
        {
            mModel.LeaveSets();
            ResLoader.DestroyObject(mModel.gameObject);
        }
        mModel = null;
    }

    public bool IsModelLoaded() => mModel != null;
    public bool IsModelVisible() => mModel.Live?.gameObject.ActiveSelf == true;
    public ActorModel? GetActorModel() => mModel.Live;

    /// Counts from the next model on.
    public void SetUseBlobShadow(bool use) => mUseBlobShadow = use;

    // ---- seen or not

    /// Monsters get their model when they first come into view, and are switched off while they are out of it.
    public void UpdateActorModelVisible()
    {
        if (m_referenceNode == null || CameraCtrl.Get() is not { } camera) return;
        mIsVisible = m_referenceNode.alwaysVisible || mBoxCollider != null && camera.IsInFrustrum(mBoxCollider);
        if (!IsMonster()) return;
        if (mModel != null)
        {
            if (ShowCamera is null) mModel.gameObject.SetActive(mIsVisible);
        }
        else if (mIsVisible && !isModelLoading && Time.Real >= nextLoad && MayLoad()) Tasks.Watch(InitAnimatorController());
    }

    /// A camera that jumps sees many at once; the next pass takes the rest.
    static bool MayLoad()
    {
        if (loadFrame != World.Current.Clock.FrameCount) (loadFrame, loadsInFrame) = (World.Current.Clock.FrameCount, 0);
        return ++loadsInFrame <= MostLoadsInAFrame;
    }

    /// While a show runs, the distance from its camera alone decides: a model that two rules switch begins anew each time.
    protected bool IsBeforeShow => mModel != null && ShowStage.Get()?.HasPicture == true && Camera.Main is { } camera
        && Vector3.Distance(mModel.transform.Position, camera.transform.Position) < NearestToPerform * 2;

    static Camera? ShowCamera => GameManager.Get()?.isMonsterPerforming == true ? Camera.Main : null;

    /// Nobody stands between a show and its camera.
    public void UpdateActorModelVisibleInPerform()
    {
        if (mModel == null || !IsMonster() || ShowCamera is not { } camera) return;
        mModel.gameObject.SetActive(Vector3.Distance(mModel.transform.Position, camera.transform.Position) >= NearestToPerform);
    }

    // ---- the animator. What has to last waits in `mModelInfo` while there is no model, or a hidden one

    /// The model while its animator runs. To the battle a hidden animation is over, or it would never end.
    ActorModel? Shown => mModel != null && mModel.IsActiveAndEnabled ? mModel : null;

    void Keep<T>(ValueChanged<T> value, T wanted)
    {
        if (Shown is null) value.value = wanted;
    }

    public void SetAnimatorCurSkillType(EActorSkill skill, bool repeat)
    {
        mModel.Live?.SetAnimatorCurSkillType(skill, repeat);
        Keep(mModelInfo.actorSkill, skill);
        Keep(mModelInfo.actorSkillRepeat, repeat);
    }

    public void SetAnimatorSpeed(float speed)
    {
        mModel.Live?.SetAnimatorSpeed(speed);
        Keep(mModelInfo.animatorSpeed, speed);
    }

    public void SetAnimatorDeath(bool death)
    {
        mModel.Live?.SetAnimatorDeath(death);
        Keep(mModelInfo.isDeath, death);
    }

    public void SetAnimatorExit(bool exit)
    {
        mModel.Live?.SetAnimatorExit(exit);
        Keep(mModelInfo.isExit, exit);
    }

    public void ChangeAnimatorIdle(float index)
    {
        mModel.Live?.ChangeAnimatorIdle(index);
        Keep(mModelInfo.idleIndex, index);
    }

    public void ChangeAnimatorSpecialIdle(bool special)
    {
        mModel.Live?.ChangeAnimatorSpecialIdle(special);
        Keep(mModelInfo.isSpecialIdle, special);
    }

    public void SetAnimatorRunInPlace(bool run)
    {
        mModel.Live?.SetAnimatorRunInPlace(run);
        Keep(mModelInfo.runInPlace, run);
    }

    public void SetAnimatorOnDied()
    {
        mModel.Live?.SetAnimatorOnDied();
        Keep(mModelInfo.isDeath, true);
        Keep(mModelInfo.runInPlace, false);
    }

    public void SetAnimatorRevive()
    {
        mModel.Live?.SetAnimatorRevive();
        Keep(mModelInfo.isDeath, false);
    }

    public void SetAnimatorHurt(bool hurt) => mModel.Live?.SetAnimatorHurt(hurt);
    public void SetAnimatorWeak(bool weak) => mModel.Live?.SetAnimatorWeak(weak);
    public void SetAnimatorAppear() => mModel.Live?.SetAnimatorAppear();
    public void SetAnimatorBattle(float value) => mModel.Live?.SetAnimatorBattle(value);
    public void RePlayHurt() => mModel.Live?.RePlayHurt();
    public void RePlayWeak() => mModel.Live?.RePlayWeak();
    public void ChangeAnimatorJump(bool jump) => mModel.Live?.ChangeAnimatorJump(jump);
    public void SetShovel(bool begin) => mModel.Live?.animator.Live?.SetBool("BeginShovel", begin);
    public void SetShovelLoop(float value) => mModel.Live?.animator.Live?.SetFloat("Shovel", value);

    public int GetCurSkillType() => mModel.Live?.GetCurSkillType() ?? (int)EActorSkill.Null;
    public StateInfo GetAnimatorCurrentStateInfo(int layer) => Shown?.GetAnimatorCurrentStateInfo(layer) ?? default;
    public bool IsAnimatorSkillEnd(int skill) => Shown?.IsAnimatorSkillEnd(skill) ?? true;
    public bool IsAnimatorCurrentName(string name) => Shown?.IsAnimatorCurrentName(name) ?? false;
    public bool IsAnimatorActionEnd() => Shown?.IsAnimatorActionEnd() ?? true;
    public bool IsAnimatorActionTransitionEnd(float target) => Shown?.IsAnimatorActionTransitionEnd(target) ?? true;
    public bool IsAnimatorAppearAction() => Shown?.IsAnimatorAppearAction() ?? false;
    public bool IsAnimatorLockTarget() => Shown?.IsAnimatorLockTarget() ?? false;
    public void UpdateEventTimeline() => mModel.Live?.controller?.UpdateEventTimeLine();
    public void ClearEventTimeLine() => mModel.Live?.controller?.ClearEventTimeLine();

    [ResetStatics]
    static void ResetLoads() => loadFrame = loadsInFrame = 0;
}

/// Animator values that were set while there was no model, or a hidden one.
public sealed class ActorModelInfo
{
    public readonly ValueChanged<EActorSkill> actorSkill = new();
    public readonly ValueChanged<bool> actorSkillRepeat = new();
    public readonly ValueChanged<float> animatorSpeed = new();
    public readonly ValueChanged<bool> isDeath = new(), isExit = new();
    public readonly ValueChanged<float> idleIndex = new();
    public readonly ValueChanged<bool> isSpecialIdle = new(), runInPlace = new();
}
