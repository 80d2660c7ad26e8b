namespace Tests;

public class TimelineTests
{
    static readonly List<string> Said = [];

    static string Drain()
    {
        var said = string.Join(" ", Said);
        Said.Clear();
        return said;
    }

    /// Says each clip's name once when it becomes active; armed again when it has been inactive.
    sealed class Teller : TimelineTrack
    {
        public static Action<string>? Heard;
        public override TimelineBehaviour CreateMixer(Director director) => new Mixer();

        sealed class Mixer : TimelineBehaviour
        {
            readonly HashSet<TimelineNode> done = [];

            public override void OnEvaluate(TimelineNode node, Component? target)
            {
                foreach (var input in node.Inputs)
                    if (input.Weight <= 0) done.Remove(input);
                    else if (done.Add(input))
                    {
                        Said.Add(((Named)input.Clip!).name);
                        Heard?.Invoke(((Named)input.Clip!).name);
                    }
            }

            public override void OnGraphStart(TimelineNode node) => Said.Add("start");
            public override void OnDestroy(TimelineNode node) => Said.Add("over");
        }
    }

    sealed class Named : TimelineClip { public string name = ""; }

    /// At the end of each segment, on to the next one of an order, then for ever to the last.
    sealed class Jumper(params int[] order) : TimelineTrack
    {
        public override TimelineBehaviour CreateMixer(Director director) => new Mixer(order);

        sealed class Mixer(int[] order) : TimelineBehaviour
        {
            readonly float[] before = new float[9];
            int next = 1;

            public override void OnEvaluate(TimelineNode node, Component? target)
            {
                for (var i = 0; i < node.Inputs.Length; i++)
                {
                    if (before[i] > 0 && node.Inputs[i].Weight <= 0)
                    {
                        node.Director.Time = node.Inputs[next < order.Length ? order[next++] : node.Inputs.Length - 1].Clip!.start;
                        Array.Clear(before);
                        return;
                    }
                }
                for (var i = 0; i < node.Inputs.Length; i++) before[i] = node.Inputs[i].Weight;
            }
        }
    }

    static List<TimelineClip> Clips(params (string name, double start, double length)[] clips) =>
        [.. clips.Select(c => new Named { name = c.name, start = c.start, length = c.length })];

    static Director Show(Action<Director>? setUp = null, params List<TimelineTrack> tracks)
    {
        Said.Clear();
        Teller.Heard = null;
        return new GameObject("show").AddComponent<Director>(d => { d.timeline = new() { tracks = tracks }; setUp?.Invoke(d); });
    }

    [Theory]
    [InlineData(7)]
    [InlineData(30)]
    [InlineData(144)]
    public void A_show_that_jumps_back_tells_each_passage_once(double rate)
    {
        using var world = new TestWorld(frame: 1 / rate);
        var director = Show(null,
            new Teller { clips = Clips(("a", 0, 0.01), ("b", 2.1, 0.01), ("c", 4.1, 0.01), ("finish", 7.9, 0.02)) },
            new Jumper(0, 2, 1) { clips = Clips(("", 0, 2), ("", 2, 2), ("", 4, 2), ("", 6, 2)) });
        Teller.Heard = name => { if (name == "finish") director.Stop(); };
        for (var t = 0.0; t < 7.7; t += 1 / rate) world.Frame();
        Assert.Equal("start a c b", Drain());
        world.Run(0.4);
        Assert.Equal("finish over", Drain());
        Assert.False(director.IsPlaying);
        Assert.Empty(world.Complaints);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_listener_may_destroy_the_show_inside_its_evaluation(bool atOnce)
    {
        using var world = new TestWorld();
        var ended = 0;
        var director = Show(d => d.Stopped += _ => ended++,
            new Teller { clips = Clips(("finish", 0.5, 0.1), ("late", 0.5, 0.1), ("later", 0.6, 1)) },
            new Teller { clips = Clips(("other", 0.5, 1)) });
        Teller.Heard = name => { if (name != "finish") return; if (atOnce) EngineObject.DestroyNow(director.gameObject); else EngineObject.Destroy(director.gameObject); };
        world.Run(2);
        // The track that hears it finishes its own round; others only run on when the object dies with the frame.
        Assert.Equal(atOnce ? "start start finish over over late" : "start start finish late other over over", Drain());
        Assert.Equal(1, ended);
        Assert.Empty(world.Complaints);
    }

    sealed class Unwilling : TimelineTrack
    {
        public static bool Refuses;
        public override TimelineBehaviour CreateMixer(Director director) => new Mixer();

        sealed class Mixer : TimelineBehaviour
        {
            public override void OnPlay(TimelineNode node) { if (Refuses) node.Director.gameObject.SetActive(false); }
        }
    }

    [Fact]
    public void A_show_that_is_switched_off_as_it_starts_can_start_later()
    {
        using var world = new TestWorld();
        Unwilling.Refuses = true;
        var director = Show(null, new Unwilling(), new Teller { clips = Clips(("a", 0, 0.5)) });
        world.Run(0.2);
        Assert.False(director.IsPlaying);
        Unwilling.Refuses = false;
        Drain();
        director.gameObject.SetActive(true);
        world.Run(0.2);
        Assert.Equal(("start a", true), (Drain(), director.IsPlaying));
        Assert.Empty(world.Complaints);
    }

    [Fact]
    public void Weights_ramp_and_bound_objects_follow()
    {
        using var world = new TestWorld();
        GameObject glow = new("glow"), stone = new("stone");
        var move = new AnimationClip("move", 1, false, new ClipTrack("", "LocalPosition", "0: 0 0 0; 1: 0 0 8", TrackShape.Linear));
        var director = Show(d => { d.Bind("glow", glow.transform); d.Bind("stone", stone.transform); },
            new ActivationTrack { name = "glow", clips = [new ActivationClip { start = 1, length = 1 }] },
            new MotionTrack { name = "stone", clips = [new MotionClip { start = 0, length = 2, clip = move, speed = 0.5f, blendIn = 1 }] });
        world.Run(0.5);
        Assert.False(glow.ActiveSelf);
        Assert.Equal(0.5f * 2, stone.transform.LocalPosition.Z, 0.1f);
        world.Run(1);
        Assert.True(glow.ActiveSelf);
        Assert.Equal(6, stone.transform.LocalPosition.Z, 0.1f);
    }

    [Fact]
    public void In_manual_mode_the_caller_moves_the_time()
    {
        using var world = new TestWorld();
        var director = Show(d => d.mode = DirectorMode.Manual, new Teller { clips = Clips(("a", 0, 1), ("b", 1.1, 0.1), ("c", 2, 1)) });
        world.Run(5);
        Assert.Equal("start a", Drain());
        director.Time += 2;
        director.Evaluate();
        Assert.Equal(("b c", 2), (Drain(), director.Time));
        director.Time = 0.5;
        director.Evaluate();
        director.Time = 9;
        director.Evaluate();
        Assert.Equal(("a b c", true), (Drain(), director.IsPlaying));
    }

    [Fact]
    public void Loops_hold_and_a_second_showing()
    {
        using var world = new TestWorld();
        var director = Show(d => d.end = DirectorEnd.Loop, new Teller { clips = Clips(("a", 0, 0.5), ("b", 0.5, 0.5)) });
        world.Run(2.7);
        Assert.Equal("start a b a b a b", Drain());
        director.end = DirectorEnd.Hold;
        world.Run(1);
        Assert.Equal((1, false), (director.Time, director.IsPlaying));
        director.Play();
        world.Run(0.1);
        Assert.Equal("over start a", Drain());
    }

    /// Does to its director whatever a listener could do, at any moment.
    sealed class Wild : TimelineBehaviour
    {
        public static Random Random = new();
        public static int Made, Playing, Wishes;

        static void Act(TimelineNode node)
        {
            if (Wishes == 0 || Random.Next(12) != 0) return;
            Wishes--;
            var show = node.Director;
            switch (Random.Next(7))
            {
                case 0: show.Time = Random.NextDouble() * 5; break;
                case 1: show.Stop(); break;
                case 2: show.Pause(); break;
                case 3: show.Play(); break;
                case 4: show.gameObject.SetActive(false); break;
                case 5: show.Evaluate(); break;
                default: show.Stop(); show.Play(); break;
            }
        }

        public override void OnCreate(TimelineNode node) { Made++; Act(node); }
        public override void OnDestroy(TimelineNode node) { Made--; Act(node); }
        public override void OnPlay(TimelineNode node) { Playing++; Act(node); }
        public override void OnPause(TimelineNode node) { Playing--; Act(node); }
        public override void OnPrepare(TimelineNode node) => Act(node);
        public override void OnEvaluate(TimelineNode node, Component? target) => Act(node);
    }

    sealed class WildTrack : TimelineTrack { public override TimelineBehaviour CreateMixer(Director director) => new Wild(); }
    sealed class WildClip : TimelineClip { public override TimelineBehaviour CreateBehaviour(Director director) => new Wild(); }

    [Fact]
    public void Whatever_is_done_to_a_show_from_inside_it_cleans_up()
    {
        for (var seed = 0; seed < 60; seed++)
        {
            using var world = new TestWorld();
            (Wild.Random, Wild.Made, Wild.Playing, Wild.Wishes) = (new(seed), 0, 0, 30);
            WildTrack Track() => new() { clips = [.. Enumerable.Range(0, 4).Select(_ => new WildClip { start = Wild.Random.Next(40) / 10.0, length = Wild.Random.Next(1, 20) / 10.0 })] };
            var show = Show(d => d.end = (DirectorEnd)(seed % 3), Track(), Track());
            for (var i = 0; i < 12; i++)
            {
                show.gameObject.SetActive(true);
                show.Play();
                world.Run(0.8);
            }
            Wild.Wishes = 0;
            EngineObject.DestroyNow(show.gameObject);
            Assert.Equal((seed, 0, 0), (seed, Wild.Made, Wild.Playing));
            Assert.Empty(world.Complaints);
        }
    }

    sealed class Bell : TimelineMarker
    {
        public string name = "";
        public MarkerFlags flags;
        public override MarkerFlags Flags => flags;
    }

    sealed class Ear : Component, IMarkerReceiver
    {
        public void OnNotify(Director origin, TimelineMarker notification, TimelineNode context) => Said.Add(((Bell)notification).name);
    }

    [Fact]
    public void Markers_reach_every_receiver_of_the_bound_object()
    {
        using var world = new TestWorld(frame: 0.1);
        var listener = new GameObject("listener");
        listener.AddComponent<Ear>();
        listener.AddComponent<Ear>();
        var director = Show(d => { d.end = DirectorEnd.Loop; d.Time = 0.5; d.Bind("bells", listener.transform); }, new Teller
        {
            name = "bells",
            markers = [new Bell { name = "early", time = 0.1 }, new Bell { name = "past", time = 0.2, flags = MarkerFlags.Retroactive | MarkerFlags.Once }, new Bell { name = "now", time = 0.83 }],
            clips = Clips(("x", 5, 0)),
        });
        director.timeline.length = 1;
        world.Run(1.45);
        Assert.Equal("start past past now now early early now now", Drain());
    }
}
