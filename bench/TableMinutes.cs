namespace Bench;

/// The first five minutes at a table: much is seen for the first time, and none of it may hold up the game.
sealed class TableMinutes : IBench
{
    const int Minutes = 5, Speed = 5;

    public void Run()
    {
        Measure.Title($"A table's first {Minutes} minutes, without a picture");
        using var table = new Table(new HeadlessDisplay(), Speed);
        var times = table.Play(Minutes * 60);
        Measure.Span("the longest frame", times.Max(), .012);
        Measure.Span("  the middle one", Measure.Middle(times), .0004);
    }
}
