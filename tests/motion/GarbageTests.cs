namespace Tests;

public class GarbageTests
{
    sealed class Witness : Component
    {
        public override void OnContactBegin(Collider other) { }
    }

    /// What moves in a battle does so in every frame: it may leave nothing behind for the collector.
    [Fact]
    public void A_crowd_in_motion_leaves_no_garbage()
    {
        using var world = new TestWorld();
        Vector3[] square = [new(0, 0, 0), new(0, 0, 100), new(100, 0, 100), new(100, 0, 0)];
        new GameObject("room").AddComponent<NavGround>(g => g.mesh = new NavMesh([square]));
        var swim = new AnimationClip("swim", 0, true, new ClipTrack("", "LocalScale", "0: 1 1 1; 0.5: 1.1 1 1; 1: 1 1 1"));
        var graph = new AnimatorGraph { states = [new() { name = "Idle", clip = swim }] };
        var glow = new Timeline { tracks = [new MotionTrack { clips = [new MotionClip { length = 1, clip = swim }] }] };
        for (var i = 0; i < 100; i++)
        {
            var unit = new GameObject("unit");
            unit.transform.Position = new(i, 0, 1);
            unit.AddComponent<Animator>(a => a.Controller = graph);
            unit.AddComponent<Director>(d => (d.timeline, d.end) = (glow, DirectorEnd.Loop));
            unit.AddComponent<SphereCollider>(s => s.radius = 0.2f);
            unit.AddComponent<Witness>();
            unit.AddComponent<NavAgent>(a => a.speed = 1).SetDestination(new(i, 0, 99));
            Tween.MoveY(unit.transform, 1, 0.3f).SetLoops(-1, LoopKind.BackAndForth);
        }
        world.Frames(200);
        var before = GC.GetAllocatedBytesForCurrentThread();
        world.Frames(200);
        Assert.InRange((GC.GetAllocatedBytesForCurrentThread() - before) / 200, 0, 50);
    }
}
