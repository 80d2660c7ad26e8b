namespace Engine;

/// Tweens, pauses and actions in an order of time.
public sealed class Sequence : Tween
{
    enum Stage : byte { Ahead, Running, Behind }

    /// Either a tween or an action.
    sealed class Part
    {
        public required double Start, End;
        public Tween? Tween;
        public Action? Action;
        public Stage Stage;
    }

    readonly List<Part> parts = [];
    double length, lastStart;
    int shownLoop;

    public override float Duration => (float)length;

    internal override bool TargetIsGone => base.TargetIsGone
        || parts.Exists(p => p.Tween is not null) && parts.TrueForAll(p => p.Tween is not { TargetIsGone: false });

    // ---- building

    public Sequence Append(Tween tween) => Insert((float)length, tween);
    public Sequence Join(Tween tween) => Insert((float)lastStart, tween);

    public Sequence Insert(float atPosition, Tween tween)
    {
        tween.BecomePart();
        Add(new() { Start = atPosition, End = atPosition + tween.Length, Tween = tween });
        lastStart = atPosition;
        return this;
    }

    public Sequence AppendInterval(float seconds)
    {
        length += Math.Max(0, seconds);
        return this;
    }

    public Sequence AppendCallback(Action action)
    {
        Add(new() { Start = length, End = length, Action = action });
        return this;
    }

    void Add(Part part)
    {
        var at = parts.FindIndex(p => p.Start > part.Start);
        parts.Insert(at < 0 ? parts.Count : at, part);
        length = Math.Max(length, part.End);
    }

    // ---- running

    protected override void Begin() { }

    protected override void Show(int loop, float time)
    {
        if (loop < shownLoop) StartLoop(loop);
        for (shownLoop = Math.Max(shownLoop, loop - 100); shownLoop < loop;)       // after a stall not every short loop needs to be told
        {
            Run(shownLoop, Duration);
            StartLoop(shownLoop + 1);
        }
        Run(loop, time);
    }

    void StartLoop(int loop)
    {
        shownLoop = loop;
        if (LoopKind == LoopKind.BackAndForth) return;
        for (var i = parts.Count - 1; i >= 0; i--)
        {
            if (parts[i].Stage == Stage.Ahead) continue;
            parts[i].Stage = Stage.Ahead;
            if (LoopKind == LoopKind.Incremental && parts[i].Tween is { } tween) tween.Shift = loop;
            parts[i].Tween?.GoTo(0);
        }
    }

    void Run(int loop, float time)
    {
        if (Easing != Ease.Unset || Curve is not null) time = Eased(time) * Duration;
        if (!RunsBack(loop))
        {
            for (var i = 0; i < parts.Count && IsActive; i++)
                if (parts[i] is var part && part.Stage != Stage.Behind && time >= part.Start)
                    Move(part, time, time >= part.End ? Stage.Behind : Stage.Running);
        }
        else
        {
            time = Duration - time;
            for (var i = parts.Count - 1; i >= 0 && IsActive; i--)
                if (parts[i] is var part && part.Stage != Stage.Ahead && time <= part.End)
                    Move(part, time, time <= part.Start ? Stage.Ahead : Stage.Running);
        }
    }

    static void Move(Part part, double time, Stage stage)
    {
        part.Stage = stage;
        part.Tween?.GoTo(Math.Max(0, time - part.Start));
        try { part.Action?.Invoke(); }
        catch (Exception e) { Log.Exception(e); }
    }
}
