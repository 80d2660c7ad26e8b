using System.Diagnostics;
using static SDL.SDL3;

namespace Engine;

/// Ends each frame when the next one is due, so that the picture moves evenly and the processor rests.
public sealed class FramePacer
{
    /// A sleep may last this much longer than asked; the rest is waited for awake.
    const double SleepError = .0002;

    readonly Stopwatch watch = Stopwatch.StartNew();
    double due;

    public void Wait(int framesPerSecond)
    {
        double now = watch.Elapsed.TotalSeconds;
        due += 1.0 / Math.Max(1, framesPerSecond);
        if (due <= now)
        {
            due = now;                                  // late already: don't hurry to catch up
            return;
        }
        if (due - now > SleepError) SDL_DelayNS((ulong)((due - now - SleepError) * 1e9));      // Thread.Sleep knows whole milliseconds only
        while (watch.Elapsed.TotalSeconds < due) Thread.SpinWait(50);
    }
}
