using System.Diagnostics;
using static SDL.SDL3;

namespace Engine;

/// Ends each frame when the next one is due, so that the picture moves evenly and the processor rests.
public sealed class FramePacer
{
    /// A sleep may last this much longer than asked; the rest is waited for awake.
    const double SleepError = .0002;
    /// Bytes, and the seconds that collecting them mostly takes.
    const long Litter = 4 << 20;
    const double SweepTime = .005;

    readonly Stopwatch watch = Stopwatch.StartNew();
    double due;
    long swept;

    public void Wait(int framesPerSecond)
    {
        due += 1.0 / Math.Max(1, framesPerSecond);
        if (due - watch.Elapsed.TotalSeconds > SweepTime) Sweep();
        double now = watch.Elapsed.TotalSeconds;
        if (due <= now)
        {
            due = now;                                  // late already: don't hurry to catch up
            return;
        }
        if (due - now > SleepError) SDL_DelayNS((ulong)((due - now - SleepError) * 1e9));      // Thread.Sleep knows whole milliseconds only
        while (watch.Elapsed.TotalSeconds < due) Thread.SpinWait(50);
    }

    /// Collects garbage between two frames, a little at a time: what gathers for minutes is collected within a frame, and holds it up.
    public void Sweep()
    {
        long made = GC.GetTotalAllocatedBytes();
        if (made - swept < Litter) return;
        GC.Collect(0);
        swept = made;
    }
}
