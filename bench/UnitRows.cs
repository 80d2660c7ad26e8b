/*
 * Measures a frame of 150 battle units that walk, strike and animate, in a world without a
 * display. Crowd builds the ground, one animator graph for all units, and the units themselves
 * through Make. The action it returns advances the clock, gives a few units new orders and runs
 * one frame, and its frame counter goes on from call to call.
 */
using Client;

namespace Bench;

/// Units of the battle with all that is their own: agent, mover, model, animator with its states and events.
static class UnitRows
{
    const int Units = 150, Parts = 8;

    public static readonly BenchRow[] All = [new("150 units that walk and strike, a frame : 1.45 ms", Crowd, .00145)];

    sealed class Unit : Actor;

    sealed class Blow : ModelEventTimeLine
    {
        public static int Count;
        public override void OnTrigger(AnimatorState? state) => Count++;
    }

    static Action Crowd()
    {
        var clock = new EvenClock();
        var world = new World(new HeadlessDisplay(), clock);
        // A single square of 100 x 100. Both the random targets, 1 to 99, and the places that Make
        // gives out lie inside it.
        new GameObject("room").AddComponent<NavGround>(g => g.mesh = new NavMesh([[new(0, 0, 0), new(0, 0, 100), new(100, 0, 100), new(100, 0, 0)]]));
        var tracks = Enumerable.Range(0, Parts).Select(i => new ClipTrack($"part {i}", "LocalRotation", "0: 0 0 0; 0.3: 30 0 0; 0.6: -30 0 0; 1: 0 0 0")).ToList();
        var clip = new AnimationClip("move", 1, true, tracks);
        // Idle, Run and Skill0 loop the same clip, so a unit has the same parts to move in
        // whichever of them it is.
        var graph = new AnimatorGraph
        {
            states =
            [
                new() { name = "Idle", clip = clip, loop = true, behaviours = [new AnimatorStateIdle { state = EActorState.Idle }], transitions = [new() { to = "Run", when = "IsRunning", fade = .1f }] },
                new() { name = "Run", clip = clip, loop = true, behaviours = [new AnimatorStateIdle { state = EActorState.Idle, stateID = 1 }], transitions = [new() { to = "Idle", when = "!IsRunning", fade = .1f }] },
                new() { name = "Skill0", tag = "Skill", clip = clip, loop = true, behaviours = [new AnimatorStateSkill { state = EActorState.Skill0 }], transitions = [new() { to = "Idle", when = "!Skill0" }] },
                new() { name = "Dead", length = 1 },
            ],
            any = [new() { to = "Dead", when = "Death" }, new() { to = "Skill0", when = "Skill0 & !Death" }],
        };
        var units = Enumerable.Range(0, Units).Select(i => Make(i, graph)).ToArray();
        int frame = 0;
        return () =>
        {
            clock.Advance();
            // Each unit gets an order once in 120 frames: the action's first call serves units 0
            // and 120, its 31st only unit 30.
            for (int i = frame++ % 120; i < Units; i += 120)
            {
                // The counter has already moved on here: unit 3 is served with frame at 4 and
                // starts its skill, then at 124 and stops it. So every third unit changes between
                // skill and none at each order, while the others walk to a new place.
                if (i % 3 == 0) units[i].SetAnimatorCurSkillType(frame % 240 < 120 ? EActorSkill.Skill0 : EActorSkill.Null, false);
                else units[i].StartMove(new(world.Random.Range(1f, 99f), 0, world.Random.Range(1f, 99f)));
            }
            world.Frame();
        };
    }

    static Unit Make(int number, AnimatorGraph graph)
    {
        var unit = new Unit { m_pBodyInfo = new GameObject("body") };
        // Rows of ten, 9 apart in x and 6 in z: unit 57 stands at 64, 31. The last row ends at z
        // 85, still on the ground.
        unit.m_pBodyInfo.transform.Position = new(1 + number % 10 * 9, 0, 1 + number / 10 * 6);
        // Comes before Init below, which is handed m_motion.
        unit.InitMotion(true);
        var model = new GameObject("model", unit.m_pBodyInfo.transform);
        // Inactive while it is put together, so that it becomes active only with its parts, blow
        // and animator in place and Init done.
        model.SetActive(false);
        // Named like the tracks in Crowd, and as many.
        for (int i = 0; i < Parts; i++) _ = new GameObject($"part {i}", model.transform);
        // Bound to Skill0, the state that the units' skill order is about, at time .3.
        new GameObject("blow", model.transform).AddComponent<Blow>(b => (b.state, b.time) = (EActorState.Skill0, .3f));
        unit.mModel = model.AddComponent<ActorModel>(m => m.animator = model.AddComponent<Animator>(a => a.Controller = graph));
        unit.mModel.Init(unit, unit.m_motion, unit.mModelInfo);
        model.SetActive(true);
        return unit;
    }
}
