/*
 * Checks rotation conventions, reading angles back, and how local and world places relate when a
 * parent changes. Near compares vectors by distance, as float arithmetic seldom gives exact
 * results.
 */
namespace Tests;

public class TransformTests
{
    static void Near(Vector3 expected, Vector3 actual) => Assert.True((expected - actual).Length() < 1e-4f, $"{expected} is not {actual}");

    [Fact]
    public void Yaw_turns_forward_to_the_right_and_pitch_looks_down()
    {
        using var world = new TestWorld();
        var t = new GameObject("t").transform;
        t.EulerAngles = new Vector3(0, 90, 0);
        Near(Vector3.UnitX, t.Forward);
        t.EulerAngles = new Vector3(40, 180, 0);                // the battle camera looks at the origin from above
        t.Position = new Vector3(0, 17, 19);
        var toOrigin = Vector3.Normalize(-t.Position);
        // The origin lies atan(17/19), about 41.8 degrees, below the horizon and the pitch is 40.
        // The cosine of the 1.8 degrees between is about .9995, just within the bound.
        Assert.True(Vector3.Dot(toOrigin, t.Forward) > .999f);
    }

    [Theory]
    [InlineData(30, 50, 70), InlineData(350, 10, 200), InlineData(0, 270, 0), InlineData(80, 359, 1), InlineData(90, 30, 0)]
    public void Angles_read_back_as_set(float x, float y, float z)
    {
        Near(new Vector3(x, y, z), Rotations.ToEuler(Rotations.Euler(x, y, z)));
        // The roll is left out, since a direction alone cannot give it back.
        var forward = Vector3.Transform(Vector3.UnitZ, Rotations.Euler(x, y, 0));
        Near(forward, Vector3.Transform(Vector3.UnitZ, Rotations.Look(forward)));
    }

    [Fact]
    public void A_new_parent_keeps_the_place_in_the_world_or_the_place_to_the_parent()
    {
        using var world = new TestWorld();
        Transform parent = new GameObject("p").transform, child = new GameObject("c").transform;
        parent.LocalPosition = new Vector3(10, 0, 0);
        parent.LocalScale = new Vector3(2, 2, 2);
        parent.EulerAngles = new Vector3(0, 90, 0);
        child.Position = new Vector3(1, 2, 3);
        child.SetParent(parent);
        Near(new Vector3(1, 2, 3), child.Position);
        Near(Vector3.One, child.WorldScale);
        child.SetParent(null);
        Near(new Vector3(1, 2, 3), child.Position);
        child.SetParent(parent, keepWorld: false);
        Near(new Vector3(1, 2, 3), child.LocalPosition);
        // Local (1, 2, 3) doubled is (2, 4, 6); a yaw of 90 sends z to x and x to -z, giving (6,
        // 4, -2), and the parent stands at x = 10.
        Near(new Vector3(10 + 6, 4, -2), child.Position);
        parent.LocalScale = new Vector3(2, 0, 2);
        // A scale of 0 on y cannot be undone, so y comes back as 0 while x and z survive.
        Near(new Vector3(1, 0, 3), parent.InverseTransformPoint(child.Position));
        // A parent cannot be hung below its own child.
        Assert.Throws<InvalidOperationException>(() => parent.SetParent(child));
    }

    [Fact]
    public void Children_follow_a_rectangle_that_took_the_place_of_a_plain_transform()
    {
        using var world = new TestWorld();
        var parent = new GameObject("p");
        var child = new GameObject("c", parent.transform).transform;
        // Reading the place before the swap means that a value remembered from the old parent
        // would show up below.
        Near(Vector3.Zero, child.Position);
        parent.AddComponent<RectTransform>();
        parent.transform.Position = new Vector3(5, 0, 0);
        Near(new Vector3(5, 0, 0), child.Position);
    }
}
