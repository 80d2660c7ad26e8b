/*
 * Checks when and how often the timer manager runs its events, by stepping a bare test world
 * through frames of a chosen length. Each test adds events whose callbacks count or log, moves the
 * world on, and compares the result. The frame length decides how many events fall due at once,
 * which is how the limits for each frame are reached. Pausing, cancelling and failing are followed
 * through the ids that AddEvent returns.
 */
namespace Tests;

public class TimerTests
{
    static TimerManager Timers() => TimerManager.Need();

    static TestWorld Start(double frame = 1 / 60.0)
    {
        var world = new TestWorld(frame);
        world.BareScene();
        return world;
    }

    /// <summary>
    /// Both 0 and -1 mean without end, so such an event runs in each of the ten frames.
    /// </summary>
    [Theory]
    [InlineData(1, 1), InlineData(3, 3), InlineData(0, 10), InlineData(-1, 10)]
    public void Loops_say_how_often(int loops, int runs)
    {
        using var world = Start(.1);
        int count = 0;
        // The interval is a little shorter than the frame of 0.1, so rounding cannot push a run
        // into the next frame.
        Assert.Equal(10001, Timers().AddEvent(() => count++, .0999f, loops));
        world.Frames(10);
        Assert.Equal(runs, count);
    }

    [Fact]
    public void What_cannot_be_scheduled_is_refused_with_a_warning()
    {
        using var world = Start();
        // A refused event gets the id 0, and -2 is below the lowest number of loops accepted here.
        Assert.Equal(0, Timers().AddEvent(() => { }, 1, -2));
        Assert.Equal(0, Timers().AddEvent(null, 1));
        Assert.Equal(["TimerEvent init Error: loops = -2", "TimerEvent Init Error: func == null"], from e in world.LogEntries select e.Message);
    }

    [Fact]
    public void A_stall_is_made_up_by_21_runs_a_frame()
    {
        using var world = Start(.001);
        int count = 0;
        Timers().AddEvent(() => count++, .1f, 0);
        world.Frame();
        // Three seconds at an interval of 0.1 leave 30 runs due. This frame makes up 21 of them
        // and the next one the other 9.
        world.Frame(3);
        Assert.Equal(21, count);
        world.Frame();
        Assert.Equal(30, count);
    }

    [Fact]
    public void Of_600_that_are_due_the_100_oldest_wait_but_idle_ones_hold_up_nobody()
    {
        using var world = Start(.1);
        var ran = new bool[1200];
        // The copy n gives each callback its own index; the loop variable is shared by all of
        // them.
        for (int i = 0; i < 600; i++) { int n = i; Timers().AddEvent(() => ran[n] = true, .05f); }
        world.Frame();
        // All 600 are due, but one frame runs 500, and the first 100 added are those left for the
        // next.
        Assert.Equal((0, 500), (ran.Take(100).Count(r => r), ran.Count(r => r)));
        world.Frame();
        Assert.Equal(600, ran.Count(r => r));
        int early = 0;
        // This event is older than the 600 idle ones. If they took up places in the frame, it
        // would be the one to wait.
        Timers().AddEvent(() => early++, .05f);
        for (int i = 0; i < 600; i++) Timers().AddEvent(() => { }, 100);
        world.Frame();
        Assert.Equal(1, early);
    }

    [Fact]
    public void The_next_frame_is_the_next_and_the_end_of_this_one_is_this()
    {
        using var world = Start(.002);
        var log = new List<string>();
        var o = new GameObject("o").AddComponent<Once>(c => c.act = () =>
        {
            Timers().AddNextFrameEvent(() => log.Add($"next {Time.FrameCount}"));
            Timers().AddEndOfFrameEvent(() => log.Add($"end {Time.FrameCount}"));
        });
        // Asks for the manager before the frames start, so it is not first asked for inside
        // OnFrame.
        Timers();
        world.Frames(4);
        Assert.Equal(["end 2", "next 3"], log);
    }

    sealed class Once : Component
    {
        public Action? act;
        public override void OnFrame()
        {
            // Acts in a single frame, so each of the two events is added once.
            if (Time.FrameCount == 2) act!();
        }
    }

    [Fact]
    public void Pausing_shifts_cancelling_ends_and_a_failure_ends_once()
    {
        using var world = Start(.1);
        var log = new List<string>();
        int paused = Timers().AddEvent(() => log.Add("paused"), .25f), cancelled = 0, self = 0;
        cancelled = Timers().AddEvent(() => log.Add("cancelled"), .25f);
        // Loops of 0 would repeat for ever. The callback cancels its own id, so it logs once.
        self = Timers().AddEvent(() => { log.Add("self"); Timers().CancelEvent(self); }, .01f, 0);
        // The exception removes the event, which is why five frames bring one complaint.
        Timers().AddEvent(() => throw new InvalidOperationException("bad"), .01f, 0);
        Assert.True(Timers().PauseEvent(paused) && Timers().CancelEvent(cancelled));
        world.Frames(5);
        Assert.Equal(["self"], log);
        Assert.StartsWith("Error: TimerManager执行异常，已移除该事件，请检查！：bad", world.Complaints.Single());
        Timers().ResumeEvent(paused);
        // The event was paused before any time had passed and still has its whole 0.25 seconds to
        // go. Two frames make 0.2, and the third makes it due.
        world.Frames(2);
        Assert.Equal(["self"], log);
        world.Frame();
        Assert.Equal(["self", "paused"], log);
        Assert.False(Timers().PauseEvent(99));
        // The cancelled, self-cancelled and failed events are gone from the list; the one that has
        // just run is still there.
        Assert.Equal([paused], Timers().GetAllEventID());
    }
}
