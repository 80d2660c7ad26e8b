/*
 * Checks components that act on a model or an object: timed events, a passing change of animator
 * speed, a prefab loaded for a flight, and the hiding of what stands before the camera. Each test
 * builds its own TestWorld, moves it on by frames or seconds and reads the result off the objects.
 * The timed events need no animator: the test calls OnStateEnter and OnUpdate itself. The others
 * are triggered or switched on and then left to the world's frames.
 */
namespace Tests;

public class ModelEventTests
{
    sealed class Counter : ModelEventTimeLine
    {
        public List<double> Fired = [];
        public override void OnTrigger(AnimatorState? state) => Fired.Add(Time.Game);
    }

    /// Three loops of a second each.
    [Theory]
    [InlineData(.3, 1, false, false, "0.3 1.3 2.3")]
    [InlineData(.3, 1, true, false, "0.3")]
    [InlineData(.6, 2, false, false, "")]                   // the state's own speed shortens the part that counts
    [InlineData(.6, .5, false, false, "0.3 1.3 2.3")]
    [InlineData(0, 1, false, false, "0 1 2")]
    [InlineData(1.5, 1, false, true, "1.5")]
    public void An_event_fires_once_a_loop_or_once_a_state(double time, double speed, bool once, bool realTime, string when)
    {
        // An event is due in the first frame at or after its time, so at 20 frames a second it may
        // come .05 late. Three frame rates show that the moment depends on nothing else.
        foreach (int frames in new[] { 20, 60, 144 })
        {
            using var world = new TestWorld(1.0 / frames);
            var moment = new GameObject("model").AddComponent<Counter>(c => (c.time, c.once, c.realTime) = ((float)time, once, realTime));
            var state = new GraphState { speed = (float)speed };
            world.Frame();
            // The second entry shows that OnStateEnter starts the count anew, also for an event
            // that fires only once.
            for (int entry = 0; entry < 2; entry++)
            {
                double began = Time.Game;
                moment.Fired.Clear();
                moment.OnStateEnter(null!, null!);
                // Time .6 at speed .5 falls at .3 of each loop; at speed 2 it would be 1.2, past
                // the end of the loop, and never comes. The run stops at 2.99 because a frame at 3
                // would begin a fourth loop.
                for (; Time.Game - began < 2.99; world.Frame()) moment.OnUpdate(new StateInfo(state, Time.Game - began, 1), null!);
                double[] expected = [.. when.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(t => double.Parse(t, System.Globalization.CultureInfo.InvariantCulture))];
                Assert.Equal(expected.Length, moment.Fired.Count);
                for (int i = 0; i < expected.Length; i++) Assert.InRange(moment.Fired[i] - began - expected[i], -.001, 1.01 / frames);
            }
        }
    }

    [Fact]
    public void Slow_motion_passes_and_the_frozen_stay_frozen()
    {
        using var world = new TestWorld();
        world.BareScene(LevelStartor.EDomain.Actor);
        var body = new GameObject("model");
        var animator = body.AddComponent<Animator>();
        var model = body.AddComponent<ActorModel>(m => m.animator = animator);
        model.Init(null, body.AddComponent<ZERER_Motion>(), new ActorModelInfo());
        var slow = body.AddComponent<ModelEventChangeAnimatorSpeed>(e => (e.speed, e.duration) = (.2f, .5f));
        slow.SetModel(model);
        slow.TriggerAllEvent(null);
        Assert.Equal(.2f, animator.speed);
        world.Run(.6);
        Assert.Equal(1, animator.speed);

        model.SetAnimatorSpeed(0);                                      // frozen
        slow.TriggerAllEvent(null);
        Assert.Equal(0, animator.speed);
        world.Run(.6);
        Assert.Equal(0, animator.speed);
        // The speed changes while the slowdown lasts. The factor applies to whatever the model was
        // given, 2 × .2 = .4, and 2 alone is left when the half second is over.
        slow.TriggerAllEvent(null);
        model.SetAnimatorSpeed(2);
        Assert.Equal(.4f, animator.speed);
        world.Run(.6);
        Assert.Equal(2, animator.speed);

        slow.TriggerAllEvent(null);
        // The body goes in the middle of a slowdown. The log is emptied after that, so only what
        // the slowdown's end would write is checked.
        EngineObject.DestroyNow(body);
        world.ForgetLog();
        world.Run(.6);
        Assert.Empty(world.Complaints);
    }

    [Fact]
    public void A_projectile_that_flies_again_carries_the_effects_of_this_flight_only()
    {
        using var world = new TestWorld();
        world.BareScene(LevelStartor.EDomain.Actor);
        var glow = GameObject.NewTemplate("glow");
        var arrow = new GameObject("arrow").AddComponent<BulletEventLoadPrefab>(e => e.prefab = glow);
        for (int shot = 0; shot < 3; shot++)
        {
            arrow.gameObject.SetActive(true);
            arrow.TriggerEvent();
            world.Frames(2);
            // Effects left over from earlier flights would make this two, then three.
            Assert.Equal(1, arrow.transform.ChildCount);
            arrow.gameObject.SetActive(false);
            world.Frames(2);
        }
    }

    [Fact]
    public void Whom_the_camera_has_hidden_is_there_again_when_it_goes()
    {
        using var world = new TestWorld();
        var figure = new GameObject("figure");
        figure.transform.Position = new(0, 0, 5);
        figure.AddComponent<BoxCollider>();
        var skin = new GameObject("skin", figure.transform).AddComponent<SkinnedMeshRenderer>();
        var eye = new GameObject("eye").AddComponent<EasyObjectsFade>();
        world.Run(.2);
        Assert.False(skin.gameObject.ActiveSelf);
        eye.transform.EulerAngles = new(0, 180, 0);                     // it waits for twenty seconds now
        world.Run(.2);
        // Switching the eye off has to bring the skin back by itself, as no frame passes before
        // the check.
        eye.gameObject.SetActive(false);
        Assert.True(skin.gameObject.ActiveSelf);
    }
}
