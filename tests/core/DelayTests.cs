/*
 * Checks how timed showing and frame-driven tasks behave, by running a test world for chosen spans
 * and looking at what is active or which events were heard. Spans add up: each run goes on from
 * where the last one ended, so the order of the checks is part of the test. Three tests cover the
 * delay components; the last takes CustomTask through pausing, a change of scene, stopping and
 * cleaning.
 */
namespace Tests;

public class DelayTests
{
    /// <summary>
    /// Makes the world before the object that lives in it. The caller owns the returned world and
    /// has to dispose it.
    /// </summary>
    static (TestWorld World, T Part) Start<T>(Action<T>? setUp = null) where T : Component, new()
    {
        var world = new TestWorld(.05);
        return (world, new GameObject("shown late").AddComponent(setUp));
    }

    [Fact]
    public void A_delayed_object_hides_at_every_showing()
    {
        var (world, delay) = Start<Delay>(d => d.delayTime = .5f);
        using var _ = world;
        // Tuple items are evaluated from left to right, so this looks at .4 s and then at .6 s, on
        // either side of the .5 s delay.
        Assert.Equal((false, true), (ShownAfter(.4), ShownAfter(.2)));
        // Hiding and showing must count from zero again. If the old time were kept, the object
        // would already be visible at the next look after .4 s.
        delay.gameObject.SetActive(false);
        delay.gameObject.SetActive(true);
        Assert.Equal((false, true), (ShownAfter(.4), ShownAfter(.2)));

        bool ShownAfter(double seconds)
        {
            world.Run(seconds);
            return delay.gameObject.ActiveSelf;
        }
    }

    [Fact]
    public void Starting_a_delay_anew_resets_it_once()
    {
        var (world, delay) = Start<DelayAction>();
        using var _ = world;
        var heard = new List<string>();
        delay.mReachDelayTimeEvent.AddListener(() => heard.Add("reached"));
        delay.mResetDelayStatusEvent.AddListener(() => heard.Add("reset"));
        delay.StartDelayCoroutine();
        world.Run(.8);
        // The second start comes at .8 s, while the first is still counting. At 1.6 s only the
        // reset has been heard, and at 2 s the end: the default delay thus lies between .8 and 1.2
        // s, and the first countdown was dropped.
        delay.StartDelayCoroutine();
        world.Run(.8);
        Assert.Equal(["reset"], heard);
        world.Run(.4);
        Assert.Equal(["reset", "reached"], heard);
    }

    [Fact]
    public void A_chain_appears_link_by_link_and_again_when_its_head_is_shown_again()
    {
        using var world = new TestWorld(.05);
        // Both links count from the showing of the head, not from each other. The head comes
        // between .9 and 1.1 s, a by 1.6 s and b by 3.1 s; had b waited 2 s after a, it could not
        // be there before 3.4 s.
        DelayAfter a = Link("a", .5f), b = Link("b", 2), head = new GameObject("head").AddComponent<DelayAfter>(d => (d.bFirstOpen, d.delayAfters) = (true, [a, b]));
        DelayAfter[] all = [head, a, b];
        Assert.Equal(["", "", "head", "head a", "head a b"], new[] { .1, .8, .2, .5, 1.5 }.Select(ShownAfter));
        head.gameObject.SetActive(false);
        head.gameObject.SetActive(true);
        Assert.Equal(["", "head", "head a", "head a b"], new[] { .2, 1, .5, 1.5 }.Select(ShownAfter));

        head.gameObject.SetActive(false);
        head.gameObject.SetActive(true);
        world.Run(.2);
        // Stopped .2 s after being shown, before the head has appeared: this must cancel the head
        // as well as its links, so nothing is visible 5 s later.
        head.Stop();
        Assert.Equal("", ShownAfter(5));

        string ShownAfter(double seconds)
        {
            world.Run(seconds);
            return string.Join(' ', all.Where(d => d.gameObject.ActiveSelf).Select(d => d.Name));
        }

        DelayAfter Link(string name, float delay) => new GameObject(name).AddComponent<DelayAfter>(d => d.delayTime = delay);
    }

    [Fact]
    public void Tasks_pause_end_and_outlive_their_scene()
    {
        using var world = new TestWorld();
        GlobalObject.Initialize();
        var heard = new List<string>();
        int steps = 0;
        // An iterator's body runs only when it is advanced, so steps counts how often a task was
        // really driven.
        IEnumerator<object?> Steps(int count)
        {
            for (int i = 0; i < count; i++) { steps++; yield return null; }
        }

        var task = new CustomTask(Steps(3), autoStart: false);
        task.Finished += manual => heard.Add($"ended {manual}");
        world.Frames(3);
        Assert.Equal(0, steps);
        task.Start();
        world.Frames(2);
        task.Pause();
        world.Frames(5);
        Assert.Equal(2, steps);
        task.Resume();
        // One of three steps is still to come when the scene changes. The task must take it in the
        // next scene and report its end once, with false for an end that nobody forced.
        world.World.ChangeScene("next", () => { });
        world.Frames(5);
        Assert.Equal((3, "ended False"), (steps, heard.Single()));

        var stopped = new CustomTask(Steps(100));
        stopped.Finished += manual => heard.Add($"stopped {manual}");
        // Stopping has to work on a paused task too, and Finished then passes true.
        stopped.Pause();
        world.Frames(3);
        stopped.Stop();
        world.Frames(1);
        Assert.Equal("stopped True", heard[^1]);

        var cleaned = new CustomTask(Steps(100));
        cleaned.Finished += _ => heard.Add("cleaned");
        // A task without an enumerator ends by itself like one that has run out, and without a
        // complaint.
        var empty = new CustomTask(null!);
        empty.Finished += manual => heard.Add($"empty {manual}");
        world.Frames(3);
        // Clean drops running tasks silently: "cleaned" must be missing from the list below,
        // unlike the "stopped True" that Stop brings about.
        TaskManager.Need().Clean();
        world.Frames(3);
        Assert.Equal(["ended False", "stopped True", "empty False"], heard);
        Assert.Empty(world.Complaints);
    }
}
