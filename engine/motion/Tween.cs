namespace Engine;

// Scripts pass the numbers of these kinds, so they are fixed.
public enum LoopKind { Restart = 0, BackAndForth = 1, Incremental = 2 }

/// Something that runs by itself from a start to an end: a value on its way, or a sequence of such.
/// It starts with the next motion phase of the frame, reads its start values when it gets there (after its delay, or at
/// its turn in a sequence), and ends without a word when its target has been destroyed.
public abstract partial class Tween
{
    double position;
    float delay;
    bool begun, isUnscaled, isBound, isCompleting;
    Action? onStep, onComplete, onKill;

    protected Tween() => World.Current.Part<Tweens>().Add(this);

    /// One loop, in seconds.
    public abstract float Duration { get; }

    public int Loops { get; private set; } = 1;
    public LoopKind LoopKind { get; private set; }
    public bool IsPaused { get; private set; }
    public bool IsComplete { get; private set; }

    /// Neither at its end nor killed.
    public bool IsActive { get; private set; } = true;

    /// Whose life the tween depends on.
    public EngineObject? Target { get; private set; }

    protected Ease Easing { get; private set; }
    protected AnimationCurve? Curve { get; private set; }

    /// With delay and all loops; endless for endless loops.
    internal double Length => delay + (Loops < 0 ? double.PositiveInfinity : (double)Duration * Loops);

    internal long Born { get; } = World.Current.Clock.FrameCount;

    /// A part runs on the time of its sequence.
    internal bool IsPart { get; private set; }

    /// The loops by which an incremental sequence has moved its parts on.
    internal virtual int Shift { get; set; }

    internal virtual bool TargetIsGone => isBound && Target == null;

    // ---- settings; each answers the tween, to be chained

    public Tween SetEase(Ease ease) { (Easing, Curve) = (ease, null); return this; }
    public Tween SetEase(AnimationCurve? curve) { Curve = curve; return this; }

    /// -1 loops for ever.
    public Tween SetLoops(int loops, LoopKind kind = LoopKind.Restart)
    {
        (Loops, LoopKind) = (loops < 0 ? -1 : Math.Max(1, loops), kind);
        return this;
    }

    public Tween SetDelay(float seconds) { delay = MathF.Max(0, seconds); return this; }

    /// Runs on while the game is paused or slowed.
    public Tween SetUnscaled(bool unscaled = true) { isUnscaled = unscaled; return this; }
    public Tween SetTarget(EngineObject? target) { Target = target; isBound = target != null; return this; }
    public Tween OnStep(Action? action) { onStep = action; return this; }
    public Tween OnComplete(Action? action) { onComplete = action; return this; }

    /// At the end of its life, completed or not. Not when its target was destroyed.
    public Tween OnKill(Action? action) { onKill = action; return this; }

    // ---- control

    public Tween Play() { IsPaused = false; return this; }
    public Tween Pause() { IsPaused = true; return this; }
    public Tween TogglePause() { IsPaused = !IsPaused; return this; }

    /// Jumps to the end; the completion action runs inside this call. An endless tween ends with its present loop.
    public void Complete()
    {
        if (!IsActive || isCompleting) return;          // its own setter may ask for it
        isCompleting = true;
        if (Loops < 0) Loops = Duration > 0 ? (int)Math.Max(0, (position - delay) / Duration) + 1 : 1;
        GoTo(Length);
        End();
    }

    public void Kill(bool complete = false)
    {
        if (complete) Complete(); else End();
    }

    void End()
    {
        if (!IsActive) return;
        EndSilently();
        Tell(onKill);
    }

    static void Tell(Action? action)
    {
        try { action?.Invoke(); }
        catch (Exception e) { Log.Exception(e); }
    }

    // ---- running

    internal void Advance(Clock clock)
    {
        if (IsPaused) return;
        // The part of the frame before it was made is not its own.
        GoTo(position + (Born == clock.FrameCount ? 0 : isUnscaled ? clock.FrameDelta : clock.Delta));
        if (IsComplete) End();
    }

    internal virtual void EndSilently() => IsActive = false;

    /// The sequence that it is a part of.
    internal Sequence? Whole;

    internal void BecomePart()
    {
        IsPart = true;
        (position, begun) = (0, false);
    }

    /// Shows the state at a time since the start, delay included. Sequences also walk their parts back.
    internal void GoTo(double time)
    {
        if (TargetIsGone) EndSilently();
        if (!IsActive) return;
        position = time;
        time -= delay;
        if (time < 0 && !begun) return;
        if (!begun)
        {
            begun = true;
            Begin();
        }

        var ends = Loops > 0 && time >= (double)Duration * Loops;
        var loop = ends ? Loops - 1 : Duration > 0 && time > 0 ? (int)(time / Duration) : 0;
        Show(loop, ends ? Duration : (float)Math.Max(0, time - (double)Duration * loop));
        if (IsActive) Tell(onStep);

        if (!IsActive || ends == IsComplete) return;
        IsComplete = ends;
        if (ends) Tell(onComplete);
    }

    /// Back to the start values, for another loop of the sequence. What it has told it will tell again.
    internal void Rewind()
    {
        if (!begun || !IsActive || TargetIsGone) return;
        (position, IsComplete) = (0, false);
        ShowStart();
    }

    /// Reads the start values.
    protected abstract void Begin();

    protected abstract void Show(int loop, float time);
    protected abstract void ShowStart();

    protected bool RunsBack(int loop) => LoopKind == LoopKind.BackAndForth && loop % 2 == 1;

    /// The progress after a share of the way, from 0 to 1.
    protected float Eased(float share) => Curve?.Evaluate(share) ?? Engine.Easing.At(Easing, share);
}

/// All running tweens of a world, in the order in which they were made: on one target the later one has the last word.
public sealed class Tweens : IFramePart
{
    readonly List<Tween> running = [];

    public int Count => running.Count;

    internal void Add(Tween tween) => running.Add(tween);

    public void Advance()
    {
        var clock = World.Current.Clock;
        for (int i = 0, count = running.Count; i < count; i++)          // who is made meanwhile starts with the next frame
        {
            var tween = running[i];
            if (!tween.IsActive || tween.IsPart) continue;
            try { tween.Advance(clock); }
            catch (Exception e)
            {
                Log.Exception(e);
                tween.EndSilently();
            }
        }
        running.RemoveAll(static t => !t.IsActive || t.IsPart);
    }
}
