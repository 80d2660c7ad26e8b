using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Bench;

/// Each frame takes as long as the others, whatever it cost.
sealed class EvenClock(double frame = 1 / 60.0) : Clock
{
    double now;
    public override double Real => now;
    public void Advance() => now += frame;
}

/// The client as ./play has built it, with a player who has never been there.
sealed class BenchFolders : IDisposable
{
    const string Built = "desktop/bin/play";

    readonly DirectoryInfo user = Directory.CreateTempSubdirectory("bench");

    public BenchFolders()
    {
        if (!Directory.Exists(Built)) throw new DirectoryNotFoundException("run ./play first, and this from the project's folder");
        Statics.Reset();
        Folders.Data = Path.GetFullPath(Built);
        Folders.Persistent = user.FullName;
        Log.Echo = false;
    }

    public void Dispose()
    {
        Folders.Reset();
        user.Delete(recursive: true);
    }
}

/// Processor time: others on the machine don't change it.
static partial class Spent
{
    /// By this thread alone.
    public static double Here => Read(3);
    /// By all threads of this process.
    public static double Everywhere => Read(2);

    static double Read(int clock)
    {
        if (!OperatingSystem.IsLinux()) return Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;
        ReadClock(clock, out var time);
        return time.Seconds + time.Nanoseconds * 1e-9;
    }

    struct TimeSpec
    {
        public nint Seconds, Nanoseconds;
    }

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int ReadClock(int clock, out TimeSpec time);
}
