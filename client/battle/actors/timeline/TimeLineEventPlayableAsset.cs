namespace Client;

/// Holds clips that set flags.
public sealed class TimeLineEventPlayableTrack : TimelineTrack;

/// Sets the flags of the `TimeLineTriggers` beside the director. They stay when the clip is over.
public sealed class TimeLineEventPlayableAsset : TimelineClip
{
    public bool[] bTriggers = [];

    public override TimelineBehaviour CreateBehaviour(Director director) => new TimeLinrEventPlayableBehaviour { goEventHelper = director.gameObject, triggers = bTriggers };
}

public sealed class TimeLinrEventPlayableBehaviour : TimelineBehaviour
{
    public required GameObject goEventHelper;
    public required bool[] triggers;
    public TimeLineTriggers? timeLineTriggers;
    public bool bSetValue;

    public override void OnPlay(TimelineNode node)
    {
        if (timeLineTriggers == null && goEventHelper != null) timeLineTriggers = goEventHelper.GetComponent<TimeLineTriggers>();
        SetValue();
    }

    public override void OnPrepare(TimelineNode node)
    {
        if (!bSetValue) SetValue();
    }

    public override void OnPause(TimelineNode node) => bSetValue = false;

    public void SetValue()
    {
        if (timeLineTriggers == null) return;
        timeLineTriggers.SetTriggers(triggers);
        bSetValue = true;
    }
}
