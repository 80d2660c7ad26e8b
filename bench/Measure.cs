namespace Bench;

/// A family of rows that share what they measure with. Every class that implements it runs.
interface IBench
{
    void Run();
}

static class Measure
{
    const double Aim = 2;

    public static void Title(string title) => Console.WriteLine("\n" + title);

    /// Both run `count` calls each time they are called.
    public static void Compare(string what, int count, Action plain, Action ours) => new BenchRow(what, Aim, () => ours, () => plain) { Calls = count }.Print();
}
