/*
 * Plays one battle in an offscreen window and times its frames against a bare replay of the device
 * calls that one of them made. The two medians are printed, with one and a half times the bare one
 * as the aim.
 */
namespace Bench;

/// What a hunt costs drawn, against the bare device making the calls of one of its frames again.
sealed class BattleDrawn : IBench
{
    const int Monsters = 100, Warming = 5;

    public void Run()
    {
        Measure.Title("A full battle, drawn");
        using var battle = new Battle(new SdlWindow("bench", 1280, 720, "offscreen"), Monsters);
        battle.Warm(Warming);
        var drawing = battle.World.Part<Drawing>();
        var gpu = new GlGpu(battle.World.Display.GlProc);
        drawing.Use(gpu);
        battle.Frames(20);
        var replaying = new ReplayingGpu(gpu);
        drawing.Use(replaying);
        battle.Frames(1);
        replaying.Begin();
        battle.Frames(1);
        // From here on the game draws straight to the device again, with no recorder in between.
        drawing.Use(gpu);
        var (ours, bare) = (new List<double>(), new List<double>());
        // Both are timed in the same pass, so that a slow moment of the machine hits both lists.
        for (int i = 0; i < 200; i++)
        {
            ours.Add(battle.Frames(1)[0]);
            double before = Spent.Here;
            replaying.Replay();
            battle.World.Display.Present();
            bare.Add(Spent.Here - before);
        }
        Measure.Span($"battle drawn: {battle.Crowd}", Measure.Middle(ours), Measure.Middle(bare) * 1.5);
    }
}
