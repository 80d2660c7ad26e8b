using System.Collections;

namespace Engine;

/// Anything that a routine can wait for by asking it once a frame.
public interface IWait
{
    bool KeepWaiting { get; }
}

/// Seconds of game time.
public sealed class WaitSeconds(double seconds)
{
    public double Seconds => seconds;
}

/// Seconds of real time, whatever the time scale.
public sealed class WaitRealSeconds(double seconds) : IWait
{
    readonly double until = Time.Real + seconds;
    public bool KeepWaiting => Time.Real < until;
}

/// Until the frame has been drawn.
public sealed class WaitEndOfFrame
{
    public static readonly WaitEndOfFrame Instance = new();
}

/// A running sequence of steps; see `Component.StartRoutine`.
public sealed class Routine
{
    readonly Stack<IEnumerator> steps = [];
    readonly Routines home;
    List<Routine>? waiters;
    object? wait;
    double until;
    long yieldedIn;
    bool running, stopped;

    internal Routine(Routines home, Component host, IEnumerator first)
    {
        (this.home, Host) = (home, host);
        steps.Push(first);
    }

    public Component Host { get; }

    /// Ran to its end. One that was stopped never finishes, and who waits for it sleeps on.
    public bool IsFinished { get; private set; }
    public bool IsOver => IsFinished || stopped;

    internal bool WaitsForEndOfFrame => wait is WaitEndOfFrame;

    bool IsDue => WaitsForEndOfFrame || yieldedIn < Time.FrameCount && wait switch
    {
        WaitSeconds => Time.Game >= until,
        Routine other => other.IsFinished,
        Task task => task.IsCompleted,
        IWait asked => !asked.KeepWaiting,
        _ => true,
    };

    internal void StepIfDue()
    {
        try
        {
            if (!IsDue) return;
        }
        catch (Exception e)
        {
            Log.Exception(e);
            Stop();
            return;
        }
        Step();
    }

    internal void Step()
    {
        running = true;
        try
        {
            while (steps.Count > 0 && !stopped)
            {
                var top = steps.Peek();
                if (!top.MoveNext())
                {
                    if (stopped) break;
                    steps.Pop();
                    (top as IDisposable)?.Dispose();
                }
                else if (top.Current is IEnumerator nested) steps.Push(nested);
                else
                {
                    if (!stopped) Wait(top.Current);
                    return;
                }
            }
            IsFinished = !stopped;
        }
        catch (Exception e)
        {
            Log.Exception(e);
            stopped = true;
        }
        finally
        {
            running = false;
            if (IsOver) End();
        }
    }

    void Wait(object? on)
    {
        wait = on;
        yieldedIn = Time.FrameCount;
        if (on is WaitSeconds seconds) until = Time.Game + seconds.Seconds;
        if (on is Routine other) (other.waiters ??= []).Add(this);
        if (on is Task task) Tasks.Watch(task);
    }

    /// Runs its `finally` blocks, innermost first. Nobody is told.
    public void Stop()
    {
        if (IsOver) return;
        stopped = true;
        if (!running) End();
    }

    void End()
    {
        while (steps.TryPop(out var left))
        {
            try { (left as IDisposable)?.Dispose(); }
            catch (Exception e) { Log.Exception(e); }
        }
        Host.Routines?.Remove(this);
        home.SomeoneEnded = true;
        if (!IsFinished || waiters is null) return;
        var woken = waiters;
        waiters = null;                                     // one may wait for this routine again
        foreach (var waiter in woken)
            if (!waiter.IsOver && ReferenceEquals(waiter.wait, this) && waiter.yieldedIn < Time.FrameCount) waiter.Step();
    }
}

/// All routines of a world, in the order they were started.
sealed class Routines
{
    readonly List<Routine> all = [];
    public bool SomeoneEnded;

    public int Count => all.Count;

    public Routine? Start(Component host, IEnumerator steps)
    {
        if (host.IsDestroyed || host.Ending || !host.gameObject.ActiveInHierarchy)
        {
            Log.Error($"A routine can't start on {host.GetType().Name} of \"{host.Name}\": its object is not active");
            (steps as IDisposable)?.Dispose();
            return null;
        }
        var routine = new Routine(this, host, steps);
        (host.Routines ??= []).Add(routine);
        routine.Step();
        if (!routine.IsOver) all.Add(routine);
        return routine;
    }

    public void Resume(bool atEndOfFrame)
    {
        int count = all.Count;                              // who starts now has had its first step
        for (int i = 0; i < count; i++)
        {
            var routine = all[i];
            if (!routine.IsOver && routine.WaitsForEndOfFrame == atEndOfFrame) routine.StepIfDue();
        }
        if (!SomeoneEnded) return;
        SomeoneEnded = false;
        all.RemoveAll(static r => r.IsOver);
    }
}
