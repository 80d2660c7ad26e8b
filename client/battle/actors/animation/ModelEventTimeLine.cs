namespace Client;

public enum EModelEventType { Time, StateEnter, StateExit, ActorEventBegin = 100, ActorCreate, ActorDestroy, ActorRealDie, ActorEventEnd = 199 }

/// Does one thing when an animator state of its unit comes to one moment.
public abstract class ModelEventTimeLine : Component
{
    public EActorState state;
    public int stateID;
    public EModelEventType eventType;
    public float time;
    public bool realTime, onlySelf, once;

    protected ActorModel? mModel;

    public ActorModel? model => mModel.Live;
    public Actor? actor => mModel.Live?.actor;

    public virtual void Init() { }
    public virtual bool IsEventEnabled() => true;
    public virtual void OnTrigger(AnimatorState? state) { }

    public void SetModel(ActorModel owner) => mModel = owner;
    public void OnStateEnter(Animator animator, AnimatorState state) { }
    public void OnUpdate(in StateInfo info, AnimatorState state) { }
    public void TriggerAllEvent(AnimatorState? state) => OnTrigger(state);
}
