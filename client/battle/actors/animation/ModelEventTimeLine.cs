namespace Client;

public enum EModelEventType { Time, StateEnter, StateExit, ActorEventBegin = 100, ActorCreate, ActorDestroy, ActorRealDie, ActorEventEnd = 199 }

/// Does one thing when an animator state of its unit comes to one moment.
public abstract class ModelEventTimeLine : Component
{
    public EActorState state;
    public int stateID;
    public EModelEventType eventType;
    /// The share of a loop after which it fires, once a loop; with `realTime` seconds since the state began, once.
    public float time;
    public bool realTime, onlySelf, once;

    [NotAuthored] public ActorModel? mModel;
    [NotAuthored] public bool mTriggered;
    double mEntered, mPrevious;

    public ActorModel? model => mModel.Live;
    public Actor? actor => mModel.Live?.actor;

    /// Runs each time the model's events are collected.
    public virtual void Init() { }
    public virtual bool IsEventEnabled() => !once || !mTriggered;
    public virtual void OnTrigger(AnimatorState? state) { }

    public void SetModel(ActorModel owner)
    {
        mModel = owner;
        Init();
    }

    public void OnStateEnter(Animator animator, AnimatorState state)
    {
        (mEntered, mPrevious) = (Time.Game, 0);
        mTriggered = false;
    }

    /// Fires in the first update that has passed its moment.
    public void OnUpdate(in StateInfo info, AnimatorState state)
    {
        double loops = realTime ? 0 : Math.Floor(info.NormalizedTime);
        // A loop's share counts at the state's own speed: one authored at speed 2 never comes further than its half.
        double now = realTime ? Time.Game : loops + Math.Clamp((info.NormalizedTime - loops) / info.Speed, 0, 1);
        double moment = time + (realTime ? mEntered : loops);
        bool isDue = now > moment && moment >= mPrevious;
        mPrevious = now;
        if (!isDue) return;
        bool fires = IsEventEnabled();
        mTriggered = true;
        if (fires) TriggerAllEvent(state);
    }

    public void TriggerAllEvent(AnimatorState? state)
    {
        if (!IsDestroyed) OnTrigger(state);
    }

    // ---- what many of them ask

    /// The unit, when it is a hunter that may show what it does.
    protected ZERER_BaseCharacter? Hunter => actor is ZERER_BaseCharacter character && character.IsPlayer() && !character.IsPrefabLoadIgnored() ? character : null;

    /// How many shots the hunter's player pays for at once; 0 for a seat that nobody holds.
    protected static int ViolentShots(ZERER_BaseCharacter hunter) => (GDUtil.tableItem?.m_ArrSPlayers.ElementAtOrDefault(hunter.m_iPos) as ZERER_GamePlayerNode)?.GetViolentShotMultiplier() ?? 0;

    protected static void EndsAfter(float seconds, params ReadOnlySpan<GameObject?> templates)
    {
        foreach (var template in templates)
            if (template != null) ComponentExtension.MakeSureDestroy(template, seconds);
    }

    /// Shown for a second, unless it has a time of its own.
    protected static GameObject? ShowBriefly(GameObject template, Transform? parent, bool fromCache)
    {
        var instance = ResLoader.LoadInstance(template, parent, fromCache, null);
        if (instance != null && instance.GetComponent<TimeDestroy>() == null) instance.AddComponent<TimeDestroy>(t => t.life = 1);
        return instance;
    }
}
