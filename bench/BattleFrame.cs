/*
 * Plays the battle with 100, 400 and 800 monsters on a headless display and prints for each the
 * longest arrival, two frame times and the garbage.
 */
namespace Bench;

/// What a hunt costs without a picture, and whether that grows faster than the crowd.
sealed class BattleFrame : IBench
{
    const int Warming = 60, Seconds = 10;

    public void Run()
    {
        Measure.Title("A full battle, without a picture");
        // Eight times the monsters are allowed only six times the time: .0024 against .0004.
        foreach (var (monsters, aim) in new[] { (100, .0004), (400, .0012), (800, .0024) })
        {
            using var battle = new Battle(new HeadlessDisplay(), monsters);
            Measure.Span($"{monsters} monsters arrive, the longest frame", battle.LongestArrival, .033);
            battle.Warm(Warming);
            long garbage = GC.GetAllocatedBytesForCurrentThread();
            // The times come back sorted. Ten seconds are 600 frames, so index 300 is the median
            // and 594 leaves the five longest out.
            var times = battle.Run(Seconds);
            garbage = GC.GetAllocatedBytesForCurrentThread() - garbage;
            Measure.Span($"battle frame: {battle.Crowd}", times[times.Length / 2], aim);
            Measure.Span("  the longest of a hundred", times[times.Length * 99 / 100], .008);
            Console.WriteLine($"  {garbage / times.Length / 1024.0:0.0} KB of garbage a frame");
        }
    }
}
