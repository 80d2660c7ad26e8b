using System.Diagnostics;

namespace Engine;

/// All times of the client. Game and frame time stand still within a frame. Tests derive from it and move time by hand.
public class Clock
{
    /// A frame lasts at least this long, so that "a moment from now" is never "now".
    public const double ShortestFrame = .002;

    readonly Stopwatch watch = Stopwatch.StartNew();
    double frameStart, left;

    /// Scaled game time since the start.
    public double Game { get; private set; }
    public double Delta { get; private set; }

    /// The same, unscaled.
    public double Frame { get; private set; }
    public double FrameDelta { get; private set; }

    public double Scale { get; set; } = 1;
    public long FrameCount { get; private set; }

    /// Length of a physics step. Durations in steps count on it.
    public double StepDelta { get; set; } = .05;
    public int MostSteps { get; set; } = 5;

    /// Unscaled time at which the scene began.
    public double SceneStart { get; internal set; }

    /// Seconds since the start, read live.
    public virtual double Real => watch.Elapsed.TotalSeconds;
    public virtual DateTime UtcNow => DateTime.UtcNow;

    internal void BeginFrame()
    {
        double now = Real;
        FrameDelta = Math.Max(now - frameStart, ShortestFrame);
        frameStart = now;
        Delta = FrameDelta * Scale;
        Frame += FrameDelta;
        Game += Delta;
        FrameCount++;
    }

    /// What has passed since the frame began, such as the building of a scene, is not game time.
    internal void SkipToNow() => frameStart = Real;

    /// Physics steps due in this frame. After a stall the rest is dropped.
    internal int TakeSteps()
    {
        left += Delta;
        int steps = (int)(left / StepDelta + 1e-9);
        left = steps > MostSteps ? 0 : Math.Max(0, left - steps * StepDelta);
        return Math.Min(steps, MostSteps);
    }
}

/// The current world's clock, in short.
public static class Time
{
    static Clock Clock => World.Current.Clock;

    public static double Game => Clock.Game;
    public static float Delta => (float)Clock.Delta;
    public static double Frame => Clock.Frame;
    public static float FrameDelta => (float)Clock.FrameDelta;
    public static double Real => Clock.Real;
    public static double SinceScene => Clock.Frame - Clock.SceneStart;
    public static long FrameCount => Clock.FrameCount;
    public static float StepDelta => (float)Clock.StepDelta;
    public static double Scale { get => Clock.Scale; set => Clock.Scale = Math.Max(0, value); }
    public static DateTime UtcNow => Clock.UtcNow;
    public static DateTime Now => Clock.UtcNow.ToLocalTime();
}
