/*
 * Plays tweens and actions along one time line, driven by the base class like any other tween.
 * Building puts the parts into a list sorted by start and takes them from the world's own run, so
 * they get their time from here. `Show` then catches up on loops gone by, and `Run` turns the time
 * into a place and walks the parts forward or back from the place shown last. The stage kept with
 * each part decides whether a step concerns it.
 */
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
    double shown = -1;                      // the place in the loop that was shown last; -1 before its start
    int shownLoop;

    public override float Duration => (float)length;

    /// <summary>
    /// Actions count as gone in the second test, so they can't keep a sequence alive whose tweens
    /// have all lost their targets. A sequence of actions alone isn't ended by it.
    /// </summary>
    internal override bool TargetIsGone => base.TargetIsGone
        || parts.Exists(p => p.Tween is not null) && parts.TrueForAll(p => p.Tween is not { TargetIsGone: false });

    internal override int Shift
    {
        get => base.Shift;
        set
        {
            base.Shift = value;
            foreach (var part in parts)
                if (part.Tween is { } tween) tween.Shift = value;
        }
    }

    // ---- building

    public Sequence Append(Tween tween) => Put(length, tween);
    /// <summary>
    /// Starts with the tween put last. Intervals and callbacks don't move that start: after a tween
    /// at 0 and an interval, a joined tween still starts at 0.
    /// </summary>
    public Sequence Join(Tween tween) => Put(lastStart, tween);
    public Sequence Insert(float atPosition, Tween tween) => Put(atPosition, tween);

    const int Deepest = 100;
    int height = 1;

    /// Each plays its parts call by call, so none may hold others without end, nor itself.
    void CheckDepth(Tween tween)
    {
        if (tween.Whole is { IsActive: true } && tween.Whole != this) throw new InvalidOperationException("a tween can be part of one sequence only");
        int below = tween is Sequence inner ? inner.height : 0;
        // Counts upwards from the height of what is put in: a sequence of height 3, put into one
        // that lies in another, makes 5 levels. Nothing has been changed yet if this throws.
        for (var whole = this; whole is not null; whole = whole.Whole)
            if (++below > Deepest || whole == tween) throw new InvalidOperationException("a sequence can't hold itself, nor more than a hundred others within each other");
        below = tween is Sequence first ? first.height : 0;
        for (var whole = this; whole is not null; whole = whole.Whole) whole.height = Math.Max(whole.height, ++below);
        tween.Whole = this;
    }

    Sequence Put(double at, Tween tween)
    {
        CheckDepth(tween);
        tween.BecomePart();
        // The length is read once, here, so delay, loops and inner parts must be set before the
        // tween is put in.
        Add(new() { Start = at, End = at + tween.Length, Tween = tween });
        lastStart = at;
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
        // Parts with the same start keep the order in which they were added.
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
            // Plays out each loop left behind, so its actions are told: from loop 2 to 5, loops 2,
            // 3 and 4 run to their ends first.
            Run(shownLoop, Duration);
            if (!IsActive) return;
            StartLoop(shownLoop + 1);
        }
        Run(loop, time);
    }

    protected override void ShowStart()
    {
        shownLoop = 0;
        SendBack();
    }

    void StartLoop(int loop)
    {
        shownLoop = loop;
        if (LoopKind == LoopKind.BackAndForth) return;
        // Must come before `SendBack`, whose rewinding writes the start values with this shift.
        if (LoopKind == LoopKind.Incremental) Shift = loop;
        SendBack();
    }

    /// Without a word of what lies on the way.
    void SendBack()
    {
        shown = -1;
        // From last to first, so that where several tweens write one value, the start of the
        // earliest stands in the end.
        for (var i = parts.Count - 1; i >= 0; i--)
        {
            if (parts[i].Stage == Stage.Ahead) continue;
            parts[i].Stage = Stage.Ahead;
            parts[i].Tween?.Rewind();
        }
    }

    void Run(int loop, float time)
    {
        // `Duration` is rounded to a float and may fall short of `length`, which would leave the
        // last part running.
        var place = time >= Duration ? length : time;                               // the last part ends exactly there
        if (RunsBack(loop)) place = length - place;
        if (Easing != Ease.Unset || Curve is not null) place = Eased((float)(place / Math.Max(length, 1e-9))) * length;
        if (place > shown) Forward(place);
        else if (place < shown) Back(place);
    }

    /// <summary>
    /// A part passed over in one step goes straight from ahead to behind and still gets its end.
    /// Any action may end the sequence, hence the test at each turn.
    /// </summary>
    void Forward(double place)
    {
        shown = place;
        for (var i = 0; i < parts.Count && IsActive; i++)
            if (parts[i] is var part && part.Stage != Stage.Behind && place >= part.Start)
                Move(part, place, place >= part.End ? Stage.Behind : Stage.Running);
    }

    /// <summary>
    /// Mirrors `Forward`, last part first. Actions are told on the way back too.
    /// </summary>
    void Back(double place)
    {
        shown = place;
        for (var i = parts.Count - 1; i >= 0 && IsActive; i--)
            if (parts[i] is var part && part.Stage != Stage.Ahead && place <= part.End)
                Move(part, place, place <= part.Start ? Stage.Ahead : Stage.Running);
    }

    static void Move(Part part, double place, Stage stage)
    {
        // Set before the calls, so that an action that calls back into the sequence isn't run
        // twice.
        part.Stage = stage;
        part.Tween?.GoTo(Math.Max(0, place - part.Start));
        if (stage == Stage.Ahead) part.Tween?.Rewind();
        try { part.Action?.Invoke(); }
        catch (Exception e) { Log.Exception(e); }
    }

    internal override void EndSilently()
    {
        base.EndSilently();
        foreach (var part in parts) part.Tween?.EndSilently();
    }
}
