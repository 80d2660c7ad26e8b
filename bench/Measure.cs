using System.Diagnostics;

namespace Bench;

/// A family of rows that share what they measure with. Every class that implements it runs.
interface IBench
{
    void Run();
}

static class Measure
{
    const double Aim = 2;

    public const string Alone = "--alone";

    /// Runs a family in a process of its own: memory and compiled code remember what a process did before.
    public static void Apart(string family, params string[] arguments)
    {
        using var process = Process.Start("dotnet", [Beside("bench"), Alone, family, .. arguments]);
        process.WaitForExit();
    }

    public static string Beside(string program) => Path.Combine(AppContext.BaseDirectory, program + ".dll");

    public static void Title(string title) => Console.WriteLine("\n" + title);

    /// Both run `count` calls each time they are called.
    public static void Compare(string what, int count, Action plain, Action ours) => new BenchRow(what, Aim, () => ours, () => plain) { Calls = count }.Print();

    public static double Middle(IReadOnlyCollection<double> times) => times.Order().ElementAt(times.Count / 2);

    /// A span of time that was measured, against the one that it must stay within.
    public static void Span(string what, double seconds, double aim) => Console.WriteLine($"{what,-70}{seconds * 1e3,9:0.00} ms{aim * 1e3,9:0.0} ms{seconds / aim,7:0.00}x");
}
