namespace Client;

/// Plays a show's segments, one for each clip, in the order that the battle has set: at the end of each the show jumps to
/// the next. When the order is through it goes to the last clip, and stays there until somebody ends it.
public sealed class JumpTrackOneAssets : TimelineTrack
{
    public override TimelineBehaviour CreateMixer(Director director) => new JumpTrackBehaviour();
    public override Component? FindTarget(Director director) => director.GetComponent<TimeLineTriggers>();
}

public sealed class JumpClipAssets : TimelineClip;

public sealed class JumpTrackBehaviour : TimelineBehaviour
{
    /// When each segment starts.
    public double[] markTime = [];

    /// Which segments ran at the last evaluation; none after a jump.
    bool[] ran = [];
    public int crtIndex, jumpToIndex;
    public bool isMoveToFirst, isFinished;

    /// For scripts: no more jumps.
    public bool isEnd;

    public override void OnCreate(TimelineNode node)
    {
        markTime = [.. from input in node.Inputs select input.Clip!.start];
        ran = new bool[markTime.Length];
    }

    public override void OnEvaluate(TimelineNode node, Component? target)
    {
        if (isEnd || target is not TimeLineTriggers triggers) return;
        if (!isMoveToFirst)
        {
            isMoveToFirst = true;                       // the show itself starts in the first of the order
            MoveToNext(node, triggers);
        }
        if (HasEnded(node) && (uint)jumpToIndex < (uint)markTime.Length)
        {
            Array.Clear(ran);
            node.Director.Time = markTime[isFinished ? ^1 : jumpToIndex];
            if (!isFinished) MoveToNext(node, triggers);
            return;
        }
        for (int i = 0; i < ran.Length; i++) ran[i] = node.Inputs[i].Weight > 0;
    }

    /// For scripts: where the next jump goes.
    public void ChangeIndex(int index) => jumpToIndex = index;

    /// For scripts, which may ask for it.
    public void WaitTimeToNext() { }

    bool HasEnded(TimelineNode node)
    {
        for (int i = 0; i < ran.Length; i++)
            if (ran[i] && node.Inputs[i].Weight <= 0) return true;
        return false;
    }

    public void MoveToNext(TimelineNode playable, TimeLineTriggers triggers)
    {
        if (triggers.ExecuteOrder is not { } order) return;
        if (++crtIndex < order.Length) jumpToIndex = order[crtIndex];
        else isFinished = true;
    }
}
