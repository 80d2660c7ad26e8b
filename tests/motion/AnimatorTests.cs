/*
 * Tests the Animator: transitions, fades, triggers, state behaviours, exchanged clips, hidden
 * units and graphs read from text. Most tests build a unit from the small graph below, set
 * parameters or ask for states, let the world run, and compare what the Events behaviours wrote
 * down. That log is one static list for all units, so Unit empties it when it makes a new one and
 * Said empties it when it reads it. Requests and parameters set between frames show their effect
 * on the log once a frame has run.
 */
namespace Tests;

public class AnimatorTests
{
    /// Events at shares of a loop, by the rule that the game's own events use.
    [Authored]
    public sealed class Events : StateBehaviour
    {
        /// <summary>
        /// Static because the tests do not hold the behaviours that a unit runs. Entries of several
        /// units would mix here.
        /// </summary>
        public static readonly List<string> Said = [];
        public string name = "";
        public List<float> at = [];
        /// <summary>
        /// The normalized time of the last update, up to which events have been told. Entering a
        /// state sets it back to 0.
        /// </summary>
        float before;

        public override void OnStateEnter(Animator animator, in StateInfo state, int layer) { before = 0; Said.Add("enter " + state.Name); }
        public override void OnStateExit(Animator animator, in StateInfo state, int layer) => Said.Add("exit " + state.Name);

        public override void OnStateUpdate(Animator animator, in StateInfo state, int layer)
        {
            // The whole part counts the loops: 2.6 is loop 2, in which an event at 0.5 is due at
            // 2.5.
            var loop = MathF.Floor(state.NormalizedTime);
            foreach (var time in at)
                if (state.NormalizedTime > time + loop && time + loop >= before) Said.Add($"{name}{time} in {loop}");
            before = state.NormalizedTime;
        }
    }

    static readonly AnimationClip
        idle = new("idle", 1, true, new ClipTrack("", "LocalPosition", "0: 0 0 0")),
        bite = new("bite", 0.35f, true, new ClipTrack("", "LocalPosition", "0: 0 0 0; 0.35: 0 0 7", TrackShape.Linear)),
        lunge = new("lunge", 0.7f, true);

    /// <summary>
    /// Builds a new graph with each call, so a test may change its states without touching other
    /// tests. The clips are shared. Tests reach states by index: 0 is Idle and 3 is Dead.
    /// </summary>
    static AnimatorGraph Graph() => new()
    {
        Name = "pike",
        bools = ["Skill0", "Death"],
        floats = ["RunSpeed"],
        triggers = ["SKILL1", "SKILL10"],
        states =
        [
            new() { name = "Idle", clip = idle, behaviours = [new Events()], transitions = [new() { to = "Skill0", when = "Skill0" }, new() { to = "Jump", when = "SKILL1" }] },
            new() { name = "Skill0", tag = "Skill", clip = bite, behaviours = [new Events { at = [0.1f, 0.5f, 0.97f] }], transitions = [new() { to = "Idle", when = "!Skill0", exit = 1 }] },
            new() { name = "Jump", length = 0.5f, behaviours = [new Events { at = [0.99f] }], transitions = [new() { to = "Idle", exit = 2 }] },
            new() { name = "Dead", length = 2, behaviours = [new Events()] },
        ],
        any = [new() { to = "Dead", when = "Death & RunSpeed < 5", fade = 0.25f }],
    };

    static Animator Unit(AnimatorController? graph = null)
    {
        Events.Said.Clear();
        return new GameObject("unit").AddComponent<Animator>(a => a.Controller = graph == null ? Graph() : graph);
    }

    /// <summary>
    /// Gives the log since the last call and empties it. Calling it without using the result throws
    /// away what came before.
    /// </summary>
    static string Said()
    {
        var said = string.Join(", ", Events.Said);
        Events.Said.Clear();
        return said;
    }

    [Theory]
    [InlineData(10, 1)]
    [InlineData(30, 1)]
    [InlineData(144, 1)]
    [InlineData(10, 3)]
    [InlineData(144, 3)]
    public void Every_event_comes_once_in_order_and_in_its_loop(double rate, float attackSpeed)
    {
        using var world = new TestWorld(frame: 1 / rate);
        var unit = Unit();
        world.Frame();
        unit.speed = attackSpeed;
        unit.SetBool("Skill0", true);
        // Counts as 0 until the unit has reached the skill state, so time spent in Idle does not
        // end the test early.
        for (var loops = 0f; loops < 20; loops = unit.CurrentState.IsTag("Skill") ? unit.CurrentState.NormalizedTime : 0)
        {
            unit.SetBool("Skill0", false);          // set anew each frame, as long as shots are granted
            unit.SetBool("Skill0", true);
            world.Frame();
        }
        string[] expected = ["enter Idle", "exit Idle", "enter Skill0", .. Enumerable.Range(0, 20).SelectMany(loop => new[] { $"0.1 in {loop}", $"0.5 in {loop}", $"0.97 in {loop}" })];
        // Only the beginning is compared, since events of loop 20 may already have been told when
        // the loop above stops.
        Assert.Equal(expected, Events.Said.Take(expected.Length));
    }

    [Fact]
    public void In_a_crowd_limbs_take_turns_and_a_new_state_is_seen_at_once()
    {
        using var world = new TestWorld();
        Animator[] crowd = [.. Enumerable.Range(0, 100).Select(_ => Unit())];
        foreach (var unit in crowd) unit.Play("Skill0");
        // These and the eight frames below must fit into 0.35 seconds, since Skill0 is off and a
        // finished loop would lead back to Idle, where nothing moves.
        world.Frames(3);
        for (int frame = 0; frame < 4; frame++)
        {
            float[] before = Places();
            world.Frame();
            // Half of the hundred units get a new pose in one frame and the rest in the next, so
            // after two frames no unit stands where it was.
            Assert.Equal(50, Places().Zip(before).Count(z => z.First != z.Second));
            world.Frame();
            Assert.DoesNotContain(Places().Zip(before), z => z.First == z.Second);
        }
        foreach (var unit in crowd) unit.Play("Idle");
        // One frame is enough for the whole crowd here: a unit that changes its state does not
        // wait for its turn.
        world.Frame();
        Assert.DoesNotContain(Places(), z => z != 0);

        float[] Places() => [.. crowd.Select(unit => unit.transform.LocalPosition.Z)];
    }

    [Fact]
    public void The_old_state_stays_current_until_the_fade_ends()
    {
        using var world = new TestWorld();
        var unit = Unit();
        unit.SetFloat("RunSpeed", 9);
        unit.SetBool("Death", true);
        // Death alone is not enough, since a RunSpeed of 9 is not below 5.
        world.Frames(2);
        Assert.Equal("enter Idle", Said());
        unit.SetFloat("RunSpeed", 1);
        world.Run(0.3);
        // During the fade the new state has been entered but the old one has not been left, so
        // "exit Idle" is still missing and Idle is still current.
        Assert.Equal(("enter Dead", "Idle", true), (Said(), unit.CurrentState.Name, unit.IsInTransition));
        world.Run(0.3);
        Assert.Equal(("exit Idle", "Dead", false), (Said(), unit.CurrentState.Name, unit.IsInTransition));
        world.Run(4);
        // At most 4.6 seconds of a state 2 seconds long, which makes 2.3.
        Assert.InRange(unit.CurrentState.NormalizedTime, 2, 2.5f);          // goes on past its end
    }

    [Fact]
    public void Play_and_cross_fade_by_name_and_triggers_are_used_up()
    {
        using var world = new TestWorld();
        var unit = Unit();
        // No transition asks for this one, so it stays set, while SKILL1 is used up by leading to
        // Jump. It also shows that names are compared as a whole.
        unit.SetTrigger("SKILL10");
        unit.SetTrigger("SKILL1");
        world.Frame();
        Assert.Equal("enter Idle, exit Idle, enter Jump", Said());
        Assert.Equal((false, true), (unit.GetBool("SKILL1"), unit.GetBool("SKILL10")));
        // Two rounds of Jump take 1 second, and its event is told in each of them.
        world.Run(1.05);
        Assert.Equal("0.99 in 0, 0.99 in 1, exit Jump, enter Idle", Said());

        // An unknown name changes nothing.
        unit.Play("Nowhere");
        unit.Play("Jump", 0, 0.5f);
        world.Frame();
        // The frame in which a state begins does not move it on, so it still stands at 0.5.
        Assert.Equal(("Jump", 0.5f), (unit.CurrentState.Name, unit.CurrentState.NormalizedTime));
        unit.CrossFade(Animator.Hash("Dead"), 0.1f);
        world.Run(0.1);
        unit.CrossFade("Idle", 0.1f);               // cuts the fade off
        world.Run(0.3);
        // Dead was entered but never became current. When its fade is cut off it is left at once,
        // while Jump is left only when the fade to Idle is over.
        Assert.Equal("exit Idle, enter Jump, enter Dead, exit Dead, enter Idle, exit Jump", Said());
        Assert.Equal((true, false, true, false), (unit.HasState("Dead"), unit.HasState("Nowhere"), unit.HasParameter("Death"), unit.HasParameter("Weak")));
    }

    [Fact]
    public void Clips_can_be_exchanged_by_name_while_they_play()
    {
        using var world = new TestWorld();
        var unit = Unit();
        unit.Play("Skill0");
        world.Run(0.1);
        unit.SetBool("Skill0", true);
        // Exchanges by the name of the clip, not of the state. The state goes on and its length
        // follows at once, without a frame between. Setting null brings back the 0.35 seconds of
        // the graph's own clip.
        var clips = new AnimatorOverride(unit.Controller!) { ["bite"] = lunge };
        unit.Controller = clips;
        Assert.Equal(("Skill0", 0.7f), (unit.CurrentState.Name, unit.CurrentState.Length));
        clips["bite"] = null;
        Assert.Equal(0.35f, unit.CurrentState.Length);
    }

    [Fact]
    public void Hiding_a_unit_keeps_its_parameters_and_starts_its_states_anew()
    {
        using var world = new TestWorld();
        var unit = Unit();
        unit.SetBool("Skill0", true);
        world.Run(0.2);
        // 0.2 of 0.35 seconds on the way to 7 makes 4 at most, less what the first frame takes.
        Assert.InRange(unit.transform.LocalPosition.Z, 1, 5);
        unit.gameObject.SetActive(false);
        world.Run(1);
        Said();
        unit.gameObject.SetActive(true);
        world.Frame();
        // Skill0 is still set, so the unit starts in Idle and leaves it in the same frame.
        Assert.Equal("enter Idle, exit Idle, enter Skill0", Said());
        // Idle and Dead have Events without times. Still two of them means that showing the unit
        // again did not add a second set.
        Assert.Equal(2, unit.Behaviours.OfType<Events>().Count(e => e.at.Count == 0));
    }

    /// Wakes before the animator, as a unit's model does.
    sealed class Asker : Component
    {
        public override void OnEnable() => GetComponent<Animator>()?.CrossFade("Jump", 0);
    }

    [Authored]
    public sealed class Hider : StateBehaviour
    {
        public override void OnStateExit(Animator animator, in StateInfo state, int layer)
        {
            animator.CrossFade("Jump", 0);
            animator.gameObject.SetActive(false);
        }
    }

    [Fact]
    public void What_is_asked_of_a_hidden_unit_counts_when_it_is_seen_again()
    {
        using var world = new TestWorld();
        var unit = Unit();
        world.Frame();
        unit.gameObject.SetActive(false);
        unit.CrossFade("Dead", 0);
        Said();
        unit.gameObject.SetActive(true);
        world.Frame();
        Assert.Equal("enter Idle, exit Idle, enter Dead", Said());

        var woken = new GameObject("woken");
        // Hidden before the components are added, so that neither wakes until both are there and
        // Asker can find the animator.
        woken.SetActive(false);
        woken.AddComponent<Asker>();
        unit = woken.AddComponent<Animator>(a => a.Controller = Graph());
        woken.SetActive(true);
        world.Frame();
        Assert.Equal("Jump", unit.CurrentState.Name);

        var graph = Graph();
        graph.states[0].behaviours = [new Hider()];
        unit = Unit(graph);
        unit.SetBool("Skill0", true);
        world.Frames(2);
        Assert.Equal((false, "Idle"), (unit.gameObject.ActiveSelf, unit.CurrentState.Name));
        // Jump has Events of its own and would have been heard. A request made while the state is
        // being left is dropped when the unit is hidden in the same call.
        Assert.DoesNotContain("Jump", Said());
        Assert.Empty(world.Complaints);
    }

    [Fact]
    public void A_school_does_not_swim_in_step()
    {
        using var world = new TestWorld();
        var graph = Graph();
        // Lets the state begin at a differing point for each unit, though all five share this
        // graph.
        graph.states[0].anywhere = true;
        var school = Enumerable.Range(0, 5).Select(_ => Unit(graph)).ToArray();
        var palms = school.Select(u => u.gameObject.AddComponent<ClipPlayer>(p => (p.clips, p.anywhere) = ([idle], true))).ToArray();
        world.Frame();
        Assert.Equal(5, school.Select(u => u.CurrentState.NormalizedTime).Distinct().Count());
        Assert.Equal(5, palms.Select(p => p.States[0].normalizedTime).Distinct().Count());
    }

    [Authored]
    public sealed class Leaver : StateBehaviour
    {
        /// <summary>
        /// When set, entering leaves the unit on, so that the graph is taken away only on the way
        /// out.
        /// </summary>
        public bool late;
        public override void OnStateEnter(Animator animator, in StateInfo state, int layer) { if (!late) animator.gameObject.SetActive(false); }
        public override void OnStateExit(Animator animator, in StateInfo state, int layer) => animator.Controller = null;
    }

    [Fact]
    public void A_state_may_switch_its_unit_off_or_take_its_graph_away()
    {
        using var world = new TestWorld();
        var graph = Graph();
        graph.states[0].behaviours = [new Leaver()];
        // The Leaver comes first, so the unit is switched off while another behaviour of the same
        // state is still to be called.
        graph.states[3].behaviours = [new Leaver(), new Events()];
        var first = Unit(graph);
        world.Frame();
        Assert.False(first.gameObject.ActiveSelf);

        // Without this the second unit would switch itself off in Idle and never reach Dead.
        graph.states[0].behaviours = [];
        var second = Unit(graph);
        second.SetBool("Death", true);
        world.Run(1);
        Assert.False(second.gameObject.ActiveSelf);

        graph.states[3].behaviours = [new Leaver { late = true }];
        var third = Unit(graph);
        third.CrossFade("Dead", 0.5f);
        world.Frames(3);
        // Cuts off the fade to Dead, whose Leaver then takes the graph away in the middle of the
        // change to Jump.
        third.Play("Jump");
        world.Frames(3);
        Assert.True(third.Controller == null);
        Assert.Empty(world.Complaints);
    }

    [Fact]
    public void A_graph_is_read_from_text()
    {
        // Makes the classes of this assembly known, so that the text can name Events.
        Classes.Add(typeof(AnimatorTests).Assembly);
        var graph = (AnimatorGraph)AssetKind.Read(new("pike", "controller", System.Text.Encoding.UTF8.GetBytes("""
            bools = IsRunning, Skill0
            states
              - name=Idle length=1 loop=true
                transitions
                  - to=Skill0 when="Skill0 & !IsRunning" fade=0.1
              - name=Skill0 tag=Skill length=0.5
                behaviours
                  - Events name=shot at=0.3
            """)));
        using var world = new TestWorld();
        var unit = Unit(graph);
        unit.SetBool("Skill0", true);
        world.Run(0.3);
        // Idle has no behaviours here, so nothing is told of it. The event is due at 0.3 of 0.5
        // seconds, which is 0.15 seconds into the state.
        Assert.Equal("enter Skill0, shot0.3 in 0", Said());
    }

    [Theory]
    [InlineData("controller", "states\n  - name=Idle\n    transitions\n      - to=Idel when=\"Skil0 & RunSpeed < 5\"",
        "a transition leads to \"Idel\", which is no state|\"Skil0\" in \"Skil0 & RunSpeed < 5\" is no parameter|\"RunSpeed\" in \"Skil0 & RunSpeed < 5\" is no parameter")]
    [InlineData("controller", "floats = Speed\nstates\n  - name=Idle\nany\n  - to=Idle when=\"Speed < fast\"", "\"Speed < fast\" compares with no number")]
    [InlineData("playable", "tracks\n  - ActivationTrack name=glow\n    clips\n      - ActivationClip start=2 length=0", "the ActivationClip at 2 has no length and would never play")]
    [InlineData("anim", "tracks\n  - property=LocalScale keys=\"0: 1; 0.5 2; x: 3\"", "\"x: 3\" is no key: write \"time: numbers\"")]
    [InlineData("anim", "tracks\n  - property=LocalScale keys=\"1: 1; 0.5: 2\"", "The key \"0.5: 2\" of \"LocalScale\" is not later than the one before")]
    public void Wrong_names_and_keys_are_told_when_content_is_read(string ending, string text, string problems)
    {
        var e = Assert.Throws<ContentException>(() => AssetKind.Read(new("pike", ending, System.Text.Encoding.UTF8.GetBytes(text))));
        // The expected problems are parted by "|" and each is led by the name of the asset. The
        // whole list is compared, so reading has to gather them all instead of stopping at the
        // first.
        Assert.Equal(problems.Split('|').Select(p => $"pike.{ending}: {p}"), e.Problems);
    }
}
