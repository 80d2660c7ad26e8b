/*
 * Builds two worlds without a display and measures a frame of each: a crowd of walkers among
 * flying shots, and figures that only animate. Crowd and Figures set their world up once and
 * return an action that advances the clock by a sixtieth of a second and runs one frame, so the
 * set-up is no part of the action. Clock, world and frame counter live on in that action, and each
 * call continues where the last one ended.
 */
namespace Bench;

static class MotionRows
{
    public static readonly BenchRow[] All =
    [
        new("100 agents with new targets each second, 500 colliders : 1 ms", Crowd, .001),
        new("100 animated figures of 12 parts, a frame : 1 ms", Figures, .001),
    ];

    /// 60 frames a second, whatever the machine needs for one.
    sealed class Hit : Component
    {
        public int count;
        public override void OnContactBegin(Collider other) => count++;
    }

    /// A room of 60 x 60 metres with 25 pillars; shots fly through a crowd that walks between them.
    static Action Crowd()
    {
        var clock = new EvenClock();
        var world = new World(new HeadlessDisplay(), clock);
        // Null outside the room, 5 on a pillar, 0 on the floor. The remainder keeps the sign of x,
        // so a pillar reaches from its multiple of 12 away from zero: 25 % 12 is 1 and counts, 23
        // % 12 is 11 and doesn't. The multiples from -24 to 24 make 5 x 5 pillars.
        float? Ground(float x, float z) => MathF.Abs(x) > 30 || MathF.Abs(z) > 30 ? null : MathF.Abs(x % 12) < 2 && MathF.Abs(z % 12) < 2 ? 5 : 0;
        new GameObject("room").AddComponent<NavGround>(g => g.mesh = new NavMesh(NavBaker.Bake(new(-30, -30), new(30, 30), Ground)));
        var random = world.Random;
        Vector3 Somewhere() => new(random.Range(-29f, 29f), 0, random.Range(-29f, 29f));

        var walkers = new List<NavAgent>();
        var shots = new List<(Transform body, Vector3 way)>();
        for (var i = 0; i < 500; i++)
        {
            // The first 100 units become walkers with boxes, the other 400 become shots with
            // spheres.
            var o = new GameObject("unit") { Layer = Layers.Number(i < 100 ? "GameFish" : "GameGun") };
            o.transform.Position = Somewhere();
            if (i < 100)
            {
                o.AddComponent<BoxCollider>(b => (b.center, b.size) = (new(0, 1, 0), new(1, 2, 1)));
                walkers.Add(o.AddComponent<NavAgent>(a => (a.acceleration, a.angularSpeed) = (9999, 9999)));
            }
            else
            {
                o.AddComponent<SphereCollider>(s => s.radius = 0.3f);
                o.AddComponent<Hit>();
                shots.Add((o.transform, Rotations.Normal(Somewhere()) * 0.2f));
            }
        }
        // Shots don't meet each other: 400 of them would make 79,800 more pairs.
        world.Part<Contacts>().SetMeeting(Layers.Number("GameGun"), Layers.Number("GameGun"), false);

        var frame = 0;
        return () =>
        {
            clock.Advance();
            // Spreads the new targets over 60 frames: frame 39 serves walkers 39 and 99, frame 40
            // only walker 40.
            for (var i = frame++ % 60; i < walkers.Count; i += 60) walkers[i].SetDestination(Somewhere());
            foreach (var (body, way) in shots)
            {
                var p = body.Position + way;
                // A shot that leaves on one side comes back on the opposite one, so all 400 stay
                // in the room. Height 1 is the middle of the walkers' boxes.
                body.Position = new(p.X > 30 ? -30 : p.X < -30 ? 30 : p.X, 1, p.Z > 30 ? -30 : p.Z < -30 ? 30 : p.Z);
            }
            world.Frame();
        };
    }

    static Action Figures()
    {
        var clock = new EvenClock();
        var world = new World(new HeadlessDisplay(), clock);
        // The tracks carry the names of the child objects made below, so the two have to change
        // together.
        var tracks = Enumerable.Range(0, 12).Select(i => new ClipTrack($"part {i}", "LocalRotation", "0: 0 0 0; 0.3: 30 0 0; 0.6: -30 0 0; 1: 0 0 0")).ToList();
        var graph = new AnimatorGraph { states = [new() { name = "Idle", clip = new AnimationClip("swim", 1, true, tracks), loop = true }] };
        for (var n = 0; n < 100; n++)
        {
            var o = new GameObject("figure");
            for (var i = 0; i < 12; i++) _ = new GameObject($"part {i}", o.transform);
            o.AddComponent<Animator>(a => a.Controller = graph);
        }
        return () => { clock.Advance(); world.Frame(); };
    }
}
