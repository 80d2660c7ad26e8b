using System.Diagnostics;

namespace Bench;

/// One line of the table. `ours` and `plain` make what they need and answer the work to measure; both are run in turn,
/// so that a busy moment of the machine hits both, and the medians are compared.
sealed class BenchRow(string name, double aim, Func<Action> ours, Func<Action> plain)
{
    const int Rounds = 41;
    const double LeastSeconds = .004;

    readonly double limit;

    /// Against a span of time that it must stay within.
    public BenchRow(string name, Func<Action> ours, double seconds) : this(name, 1, ours, static () => static () => { }) => limit = seconds;

    public string Name => name;

    /// How many calls each run of the work makes; the figures are for one.
    public int Calls { get; init; } = 1;

    public void Print()
    {
        Action first = ours(), second = plain();
        int count = Math.Max(Fill(first), 1), plainCount = Math.Max(Fill(second), 1);
        double[] a = new double[Rounds], b = new double[Rounds];
        long garbage = 0;
        for (int i = 0; i < Rounds; i++)
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            a[i] = Measure(first, count);
            garbage = GC.GetAllocatedBytesForCurrentThread() - before;
            b[i] = Measure(second, plainCount);
        }
        double own = Median(a) / Calls, bare = limit > 0 ? limit : Median(b) / Calls;
        Console.WriteLine($"{name,-58}{Text(own),12}{Text(bare),12}{own / bare,7:0.00}x{aim,7:0.0}x{garbage / count / Calls,10} B");
    }

    /// How often it fits into a moment long enough to measure; also warms it up.
    static int Fill(Action work)
    {
        for (var warm = Stopwatch.StartNew(); warm.Elapsed.TotalSeconds < .3;) work();
        var watch = Stopwatch.StartNew();
        int count = 0;
        for (; watch.Elapsed.TotalSeconds < LeastSeconds; count++) work();
        return count;
    }

    static double Measure(Action work, int count)
    {
        long start = Stopwatch.GetTimestamp();
        for (int i = 0; i < count; i++) work();
        return Stopwatch.GetElapsedTime(start).TotalSeconds / count;
    }

    static double Median(double[] values) => values.Order().ElementAt(values.Length / 2);

    static string Text(double seconds) => seconds switch
    {
        < 1e-6 => $"{seconds * 1e9:0.0} ns",
        < 1e-3 => $"{seconds * 1e6:0.0} us",
        _ => $"{seconds * 1e3:0.00} ms",
    };
}
