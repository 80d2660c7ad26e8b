namespace Tests;

public class ContactTests
{
    sealed class Witness : Component
    {
        public static readonly List<string> Said = [];
        public override void OnContactBegin(Collider other) => Said.Add($"{Name} meets {other.Name}");
        public override void OnContactEnd(Collider other) => Said.Add($"{Name} leaves {(other == null ? "a dead one" : other.Name)}");
    }

    static GameObject Ball(string name, float x, string layer = "Default", bool hears = true)
    {
        var o = new GameObject(name) { Layer = Layers.Number(layer) };
        o.transform.Position = new(x, 0, 0);
        o.AddComponent<SphereCollider>();
        if (hears) o.AddComponent<Witness>();
        return o;
    }

    static string Said()
    {
        var said = string.Join(", ", Witness.Said);
        Witness.Said.Clear();
        return said;
    }

    [Fact]
    public void Both_sides_are_told_once_when_a_pair_meets_and_parts()
    {
        using var world = new TestWorld(frame: 0.05);
        Witness.Said.Clear();
        GameObject shot = Ball("shot", 0), fish = Ball("fish", 5), stone = Ball("stone", 0, hears: false);
        world.Frames(3);
        Assert.Equal("shot meets stone", Said());
        shot.transform.Position = new(4.5f, 0, 0);
        world.Frames(3);
        Assert.Equal("shot leaves stone, shot meets fish, fish meets shot", Said());
        fish.GetComponent<SphereCollider>()!.Enabled = false;
        world.Frames(3);
        Assert.Equal("shot leaves fish, fish leaves shot", Said());
        fish.GetComponent<SphereCollider>()!.Enabled = true;
        world.Frames(3);
        Said();
        EngineObject.DestroyNow(fish);
        world.Frames(3);
        Assert.Equal("shot leaves a dead one", Said());
        Assert.Empty(world.Complaints);
    }

    sealed class Catcher : Component
    {
        public override void OnContactBegin(Collider other) => other.Enabled = false;
    }

    [Fact]
    public void Who_never_heard_of_a_meeting_hears_of_no_end()
    {
        using var world = new TestWorld(frame: 0.05);
        Witness.Said.Clear();
        Ball("net", 0, hears: false).AddComponent<Catcher>();
        Ball("fish", 0);
        world.Frames(4);
        Assert.Equal("", Said());
    }

    [Fact]
    public void A_shot_that_is_used_again_at_once_hits_again()
    {
        using var world = new TestWorld(frame: 0.05);
        Witness.Said.Clear();
        var shot = Ball("shot", 0);
        Ball("fish", 0, hears: false);
        world.Frames(2);
        shot.SetActive(false);
        shot.SetActive(true);
        world.Frames(4);
        Assert.Equal("shot meets fish, shot leaves fish, shot meets fish", Said());
    }

    [Fact]
    public void Layers_that_do_not_meet_pass_through_each_other()
    {
        using var world = new TestWorld(frame: 0.05);
        Witness.Said.Clear();
        world.World.Part<Contacts>().SetMeeting(Layers.Number("GameGun"), Layers.Number("GameGun"), false);
        Ball("a", 0, "GameGun");
        Ball("b", 0, "GameGun");
        Ball("fish", 0, "GameFish");
        world.Frames(2);
        Assert.Equal("a meets fish, fish meets a, b meets fish, fish meets b", Said());
    }

    [Fact]
    public void Layers_and_sizes_may_change_while_two_touch()
    {
        using var world = new TestWorld(frame: 0.05);
        Witness.Said.Clear();
        world.World.Part<Contacts>().SetMeeting(Layers.Number("GameGun"), Layers.Number("GameFish"), false);
        GameObject shot = Ball("shot", 0, "GameGun"), fish = Ball("fish", 3, hears: false);
        world.Frames(2);
        fish.transform.LocalScale = new(-6, 0, 0);
        world.Frames(2);
        Assert.Equal("shot meets fish", Said());
        fish.Layer = Layers.Number("GameFish");
        world.Frames(2);
        Assert.Equal("shot leaves fish", Said());
        fish.Layer = Layers.Number("Default");
        world.Frames(2);
        Assert.Equal("shot meets fish", Said());
        fish.transform.LocalScale = Vector3.Zero;
        world.Frames(2);
        Assert.Equal("shot leaves fish", Said());
        Assert.Empty(world.Complaints);
    }

    [Fact]
    public void The_nearest_hit_within_reach_and_layer_counts()
    {
        using var world = new TestWorld();
        GameObject near = Ball("near", 3, "GameFish"), far = Ball("far", 9), hidden = Ball("hidden", 2);
        hidden.SetActive(false);
        var ray = new Ray(default, new(7, 0, 0));
        Assert.True(Space.Cast(ray, out var hit));
        Assert.Equal((near, 2.5f), (hit.gameObject, hit.Distance));
        Assert.Equal(new(2.5f, 0, 0), hit.Point);
        Assert.True(Space.Cast(ray, out hit, 100, Layers.Mask("Default")));
        Assert.Equal(far, hit.gameObject);
        Assert.False(Space.Cast(ray, out _, 8, Layers.Mask("Default")));
        Assert.Equal(["near", "far"], Space.CastSphereAll(new(new(0, 1.2f, 0), Vector3.UnitX), 1).Select(h => h.Collider.Name));
        Assert.Equal(["near"], Space.OverlapSphere(new(2, 0, 0), 0.6f).Select(c => c.Name));
    }

    [Fact]
    public void Bounds_follow_the_object_also_while_it_is_inactive()
    {
        using var world = new TestWorld();
        var body = new GameObject("body");
        var box = body.AddComponent<BoxCollider>(b => (b.center, b.size) = (new(0, 1, 0), new(1, 2, 1)));
        body.SetActive(false);
        body.transform.Position = new(5, 0, 0);
        body.transform.LocalScale = new(2, 2, 2);
        Assert.Equal((new Vector3(5, 2, 0), new Vector3(2, 4, 2)), (box.Bounds.center, box.Bounds.Size));
        Assert.Equal(new(6, 4, 1), box.ClosestPointOnBounds(new(9, 9, 9)));
    }
}
