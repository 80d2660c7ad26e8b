using System.Diagnostics;

namespace Bench;

interface IBench
{
    void Run();
}

/// Times our way beside the plainest thing that does the same work. Both take turns, and medians count, since other work
/// on the machine comes and goes.
static class Measure
{
    const int Rounds = 15;

    public static void Title(string title) => Console.WriteLine($"\n{title,-46}{"plain",10}{"ours",10}{"factor",9}");

    /// Both run `count` calls each time they are called.
    public static double Compare(string what, int count, Action plain, Action ours)
    {
        for (int i = 0; i < 3; i++) { plain(); ours(); }
        Thread.Sleep(50);                          // what is compiled in the background gets there
        plain(); ours();
        var a = new double[Rounds];
        var b = new double[Rounds];
        for (int i = 0; i < Rounds; i++) (a[i], b[i]) = (Time(plain), Time(ours));
        Array.Sort(a);
        Array.Sort(b);
        double plainTime = a[Rounds / 2] / count, oursTime = b[Rounds / 2] / count;
        Console.WriteLine($"{what,-46}{Text(plainTime),10}{Text(oursTime),10}{oursTime / plainTime,8:0.00}x");
        return oursTime / plainTime;
    }

    static double Time(Action action)
    {
        long start = Stopwatch.GetTimestamp();
        action();
        return Stopwatch.GetElapsedTime(start).TotalNanoseconds;
    }

    static string Text(double ns) => ns switch
    {
        < 1_000 => $"{ns:0.0} ns",
        < 1_000_000 => $"{ns / 1_000:0.0} us",
        _ => $"{ns / 1_000_000:0.0} ms",
    };
}
