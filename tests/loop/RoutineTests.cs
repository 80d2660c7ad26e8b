/*
 * Tests when routines, watched tasks and delayed calls go on, and what cuts them off. Iterators
 * and callbacks run on an empty Host component and write words into log, which Taken joins and
 * clears. World frames of a set length carry time forward, so a wait can be counted in frames.
 * Complaints collects what the engine reported, and several tests also check that it holds one
 * line or none.
 */
using System.Collections;

namespace Tests;

public class RoutineTests
{
    sealed class Host : Component;

    readonly List<string> log = [];
    string Taken()
    {
        string taken = string.Join(' ', log);
        log.Clear();
        return taken;
    }

    [Fact]
    public void Steps_follow_their_waits_and_nested_ones_cost_no_frame()
    {
        using var world = new TestWorld(.1);
        var host = new GameObject("h").AddComponent<Host>();
        IEnumerator Inner()
        {
            log.Add("inner");
            yield return null;
            log.Add("inner-end");
        }
        IEnumerator Outer()
        {
            log.Add("start");
            yield return Inner();
            log.Add("after");
            yield return new WaitSeconds(.25);
            log.Add("waited");
            yield return WaitEndOfFrame.Instance;
            log.Add($"end-of-frame-{world.World.Phase}");
        }
        var routine = host.StartRoutine(Outer())!;
        // StartRoutine runs up to the first real wait at once, going down into the nested Inner.
        Assert.Equal("start inner", Taken());
        world.Frame();
        // Inner's end and Outer's next line fall in the same frame.
        Assert.Equal("inner-end after", Taken());
        world.Frames(2);
        Assert.Equal("", Taken());
        world.Frame();
        // The wait of .25 began at .1 and is due at .35. Frames two and three reach .2 and .3, and
        // the fourth, at .4, lets it go. The wait for the end of the frame is then over within
        // that same frame.
        Assert.Equal("waited end-of-frame-11", Taken());
        Assert.True(routine.IsFinished);
    }

    [Fact]
    public void A_routine_ends_with_its_objects_activity_and_runs_its_last_blocks()
    {
        using var world = new TestWorld();
        var host = new GameObject("h").AddComponent<Host>();
        var other = new GameObject("o").AddComponent<Host>();
        IEnumerator Long()
        {
            try { while (true) yield return null; }
            finally { log.Add("closed"); }
        }
        IEnumerator Waiter(Routine on)
        {
            yield return on;
            log.Add("woken");
        }
        other.StartRoutine(Waiter(host.StartRoutine(Long())!));
        // Disabling the component does not stop its routine; "closed" appears only when the object
        // itself is switched off.
        host.Enabled = false;
        world.Frames(2);
        Assert.Equal("", Taken());
        host.gameObject.SetActive(false);
        Assert.Equal("closed", Taken());
        world.Frames(3);
        Assert.Equal("", Taken());                              // who waits for a routine that was cut off sleeps on
        // An inactive object starts no routine: the result is null, and this is the one complaint
        // counted below.
        Assert.Null(host.StartRoutine(Long()));
        Assert.Single(world.Complaints);
    }

    [Fact]
    public void Tasks_resume_on_the_main_thread_in_a_later_frame()
    {
        using var world = new TestWorld();
        async Task Load()
        {
            await Task.Run(() => Thread.Sleep(5));
            log.Add($"{World.IsMainThread} {world.World.Phase}");
            throw new InvalidDataException("nobody awaits me");
        }
        // Nobody awaits the task, so Watch is what brings its exception into the log.
        Tasks.Watch(Load());
        // The exception is thrown after the line is added, so once an entry is in the log, the
        // line is there too.
        world.Until(() => world.LogEntries.Count > 0);
        Assert.Equal("True 5", Taken());
        Assert.Contains("nobody awaits me", world.Complaints.Single());
    }

    [Fact]
    public void A_delayed_call_reaches_an_inactive_object_but_no_dead_one()
    {
        using var world = new TestWorld(.1);
        Host asleep = new GameObject("a").AddComponent<Host>(), dead = new GameObject("b").AddComponent<Host>();
        asleep.DelayCall(() => log.Add("asleep"), .15);
        dead.DelayCall(() => log.Add("dead"), .15);
        asleep.DelayCall(() => log.Add("cancelled"), .15);
        // Takes back both calls asked for so far, "asleep" and "cancelled". The one "asleep"
        // expected at the end comes from the request that follows.
        asleep.CancelDelayedCalls();
        asleep.DelayCall(() => log.Add("asleep"), .15);
        asleep.gameObject.SetActive(false);
        EngineObject.DestroyNow(dead.gameObject);
        world.Frame();
        // One frame reaches .1, short of the .15 that was asked for.
        Assert.Equal("", Taken());
        world.Frames(3);
        Assert.Equal("asleep", Taken());
    }

    [Fact]
    public void An_idle_frame_makes_no_garbage()
    {
        using var world = new TestWorld();
        var hosts = Enumerable.Range(0, 200).Select(_ => new GameObject("h").AddComponent<Host>()).ToList();
        // The wait is far longer than the test, so the frames only check 200 sleeping routines and
        // resume none.
        IEnumerator Sleep() { while (true) yield return new WaitSeconds(1e6); }
        foreach (var host in hosts) host.StartRoutine(Sleep());
        world.Frames(50);
        // The runtime makes a little of its own while it recompiles what is called often: the best of five counts.
        Assert.Equal(0, Enumerable.Range(0, 5).Min(_ =>
        {
            // Read inside the lambda, so that what the query itself allocates before its first run
            // is not counted.
            long before = GC.GetAllocatedBytesForCurrentThread();
            world.Frames(100);
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }));
    }

    [Fact]
    public void Routines_wait_for_one_another_as_often_as_they_like_and_stop_themselves_and_others()
    {
        using var world = new TestWorld();
        var host = new GameObject("h").AddComponent<Host>();
        IEnumerator Short() { yield return null; yield return null; }
        IEnumerator Twice(Routine on)
        {
            yield return on;
            log.Add("once");
            yield return on;
            log.Add("twice");
        }
        // StartRoutine runs StopsBoth up to its first yield before self is assigned, so the
        // routine must wait a frame before it uses the variable.
        Routine? self = null, other = null;
        IEnumerator StopsBoth()
        {
            yield return null;
            other!.Stop();
            self!.Stop();
            log.Add("still here");
            yield return null;
            log.Add("not here");
        }
        var first = host.StartRoutine(Short())!;
        host.StartRoutine(Twice(first));
        host.StartRoutine(Twice(first));
        other = host.StartRoutine(Twice(first));
        self = host.StartRoutine(StopsBoth());
        world.Frames(4);
        // The stopped third waiter says nothing. A routine that stops itself runs on to its next
        // yield and no further. Waiting again on a finished routine is allowed but does not go on
        // at once: both "once" come before the first "twice".
        Assert.Equal("still here once once twice twice", Taken());
        Assert.Empty(world.Complaints);
    }

    sealed class BrokenWait : IWait
    {
        public bool KeepWaiting => throw new InvalidOperationException("broken");
    }

    [Fact]
    public void A_wait_that_throws_ends_its_routine_and_not_the_frame()
    {
        using var world = new TestWorld();
        var host = new GameObject("h").AddComponent<Host>();
        IEnumerator Broken()
        {
            try { yield return new BrokenWait(); }
            finally { log.Add("closed"); }
        }
        IEnumerator Sound() { yield return null; log.Add("sound"); }
        host.StartRoutine(Broken());
        host.StartRoutine(Sound());
        world.Frames(3);
        // The iterator is closed, so its finally block runs, and the routine started after it
        // still gets its turn.
        Assert.Equal("closed sound", Taken());
        Assert.Single(world.Complaints);
    }

    [Fact]
    public void A_dead_component_gets_no_delayed_call_that_it_asks_for()
    {
        using var world = new TestWorld();
        var dead = new GameObject("h").AddComponent<Host>();
        EngineObject.DestroyNow(dead);
        // A delay of 0 would be due at once, so two frames suffice to show that the call was
        // refused.
        dead.DelayCall(() => log.Add("called"), 0);
        world.Frames(2);
        Assert.Equal("", Taken());
    }
}
