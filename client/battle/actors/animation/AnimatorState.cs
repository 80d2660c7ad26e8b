/*
 * Follows an animator state from entry to exit and fires the events that belong to it.
 * AnimatorBase finds the controller and counts loops; AnimatorState keeps the list of events,
 * starts them on entry, updates the timed ones while the state is not leaving, and reports the
 * exit to the controller. Events may be registered after the state was entered, in which case the
 * entry is told in a later update.
 */
namespace Client;

/// Base of what the states of a unit's animator do.
public abstract class AnimatorBase : StateBehaviour
{
    [NotAuthored]
    public ZERER_AnimConrtoller? m_animConrtoller;

    /// Game time.
    [NotAuthored]
    public float stateEnterTime;

    [NotAuthored] public int mTimeIndex;

    protected ZERER_AnimConrtoller? Controller => m_animConrtoller.Live;
    protected ActorModel? Model => Controller?.model;
    protected Actor? Unit => Model?.actor;

    public override void OnStateEnter(Animator animator, in StateInfo state, int layer)
    {
        if (m_animConrtoller == null) m_animConrtoller = animator.GetComponentInParent<ZERER_AnimConrtoller>();
        stateEnterTime = (float)Time.Game;
        mTimeIndex = (int)MathF.Floor(state.NormalizedTime);
    }

    public override void OnStateUpdate(Animator animator, in StateInfo state, int layer)
    {
        if (state.HasBegunAnew) return;
        int loops = (int)MathF.Floor(state.NormalizedTime);
        // Going from 1.9 to 2.1 raises the floor from 1 to 2 and reports one end; a long frame
        // that passes several loops also reports just one.
        if (mTimeIndex < loops) OnAnimationEnd(animator, state, layer);
        mTimeIndex = loops;
    }

    /// A loop has ended, or a state that has none.
    public virtual void OnAnimationEnd(Animator animator, in StateInfo state, int layer) { }
}

/// A state that the battle knows. Fires the events that the model's makers set for it.
public class AnimatorState : AnimatorBase
{
    public EActorState state;

    /// Tells several behaviours of one state apart.
    public int stateID;

    public readonly List<ModelEventTimeLine> mTimeLines = [];
    [NotAuthored] public bool mRegisterTimeLineFinished, mStateEnterEventTriggerInUpdate;
    /// <summary>
    /// Read from the controller on entry and kept for this run: while it is true, neither entry
    /// events nor timed ones fire here, though the exit is still told.
    /// </summary>
    bool goesOn;

    // ---- events

    public void RegisterTimeLine(IReadOnlyList<ModelEventTimeLine> events)
    {
        // Set even when no event matches, because a delayed entry waits for this mark. The loop
        // does not look for duplicates, so call UnregisterAllTimeline before collecting the same
        // events again.
        mRegisterTimeLineFinished = true;
        for (int i = 0; i < events.Count; i++)
            if (events[i].state == state && events[i].stateID == stateID && events[i].Enabled) mTimeLines.Add(events[i]);
    }

    public void RegisterTimeLine(ModelEventTimeLine happening)
    {
        if (happening.state == state && !mTimeLines.Contains(happening)) mTimeLines.Add(happening);
    }

    public void UnregisterTimeLine(ModelEventTimeLine happening)
    {
        if (happening.state == state) mTimeLines.Remove(happening);
    }

    public void UnregisterAllTimeline() => mTimeLines.Clear();

    public void TriggerAllEvent()
    {
        for (int i = 0; i < mTimeLines.Count; i++) mTimeLines[i].TriggerAllEvent(this);
    }

    public void OnStateEnterFunc(Animator animator)
    {
        if (Model is { } model)
        {
            // Set before the entry event goes out, so that whatever answers it finds this state as
            // the current one.
            model.curState = this;
            Controller!.TriggerEvent(state, EModelEventType.StateEnter);
        }
        for (int i = 0; i < mTimeLines.Count; i++) mTimeLines[i].OnStateEnter(animator, this);
    }

    // ---- the state's way

    /// A state may be entered before the model's events are collected; they are told then.
    public override void OnStateEnter(Animator animator, in StateInfo info, int layer)
    {
        base.OnStateEnter(animator, info, layer);
        goesOn = Controller?.GoesOn(state) == true;
        mStateEnterEventTriggerInUpdate = !mRegisterTimeLineFinished && !goesOn;
        if (mRegisterTimeLineFinished && !goesOn) OnStateEnterFunc(animator);
    }

    public override void OnStateUpdate(Animator animator, in StateInfo info, int layer)
    {
        base.OnStateUpdate(animator, info, layer);
        if (goesOn || info.IsLeaving) return;
        if (mStateEnterEventTriggerInUpdate && mRegisterTimeLineFinished)
        {
            // Cleared so that a delayed entry is told once. The events then start their clocks
            // now, before the timed ones are checked below, and not at the real entry.
            mStateEnterEventTriggerInUpdate = false;
            OnStateEnterFunc(animator);
        }
        for (int i = 0; i < mTimeLines.Count; i++)
            if (mTimeLines[i] != null && mTimeLines[i].eventType == EModelEventType.Time) mTimeLines[i].OnUpdate(info, this);
    }

    /// No run of the state is left.
    protected virtual void Leave() { }

    public override void OnStateExit(Animator animator, in StateInfo info, int layer)
    {
        Controller?.TriggerEvent(state, EModelEventType.StateExit);
        // The exit event above goes out in either case, but Leave waits until the state has not
        // begun again.
        if (info.HasBegunAnew) return;
        Leave();
        // A player whose Death parameter is set again while he revives gets neither the revive
        // settings nor his navigation.
        if (state != EActorState.Revive || Unit is not { } unit || !unit.IsPlayer() || animator.GetBool(ZERER_AnimConrtoller.Death)) return;
        unit.SetReviveParam();
        unit.SetNavEnable();
    }
}
