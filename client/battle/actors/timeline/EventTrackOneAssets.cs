namespace Client;

/// Raises the events of its clips on the `TimeLineTriggers` that it is bound to: each once when its clip becomes active, and
/// again after a jump back.
public sealed class EventTrackOneAssets : TimelineTrack
{
    public override TimelineBehaviour CreateMixer(Director director) => new EventBehaviour();
    public override Component? FindTarget(Director director) => director.GetComponent<TimeLineTriggers>();
}

public sealed class EventClipAssets : TimelineClip
{
    public TimeLineEventType EventType;

    public override TimelineBehaviour CreateBehaviour(Director director) => new EventBehaviour { eventType = EventType };
}

/// Of a clip, what it raises; of the track, the raising.
public sealed class EventBehaviour : TimelineBehaviour
{
    public TimeLineEventType eventType;
    public bool canExecute = true;

    public override void OnEvaluate(TimelineNode node, Component? target)
    {
        if (target is not TimeLineTriggers triggers) return;
        foreach (var input in node.Inputs)
        {
            if (input.Behaviour is not EventBehaviour clip) continue;
            if (input.Weight > 0 && clip.canExecute)
            {
                clip.canExecute = false;
                triggers.ExecuteEvent(clip.eventType);
            }
            else if (input.Weight <= 0) clip.canExecute = true;
        }
    }
}
