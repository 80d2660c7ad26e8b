/*
 * Tests the ClipPlayer, which plays clips on an object and its children without a graph of states.
 * Panel builds an object with a child named Glow and three clips: show and hide change the scale
 * and end, spin turns and loops. The tests start clips by name or by activation, let the world
 * run, and read the transform, since its scale or angle tells how far a clip has come. The clips
 * are static and shared, while speed, time and weight are set on each player's own states.
 */
namespace Tests;

public class ClipPlayerTests
{
    static readonly AnimationClip
        show = new("show", 0.5f, false, new ClipTrack("", "LocalScale", "0: 0 0 0; 0.5: 1 1 1", TrackShape.Linear), new ClipTrack("Glow", "active", "0: 0; 0.4: 1", TrackShape.Step)),
        hide = new("hide", 0.25f, false, new ClipTrack("", "LocalScale", "0: 1 1 1; 0.25: 0 0 0", TrackShape.Linear)),
        spin = new("spin", 1, true, new ClipTrack("", "LocalRotation", "0: 0 0 0; 1: 0 360 0", TrackShape.Linear));

    static ClipPlayer Panel(bool automatic = false)
    {
        var o = new GameObject("panel");
        _ = new GameObject("Glow", o.transform);
        return o.AddComponent<ClipPlayer>(p => { p.playAutomatically = automatic; p.clips = [show, hide, spin]; });
    }

    [Fact]
    public void A_panel_shows_and_hides()
    {
        using var world = new TestWorld();
        var panel = Panel();
        var glow = panel.transform.Find("Glow")!.gameObject;
        world.Run(1);
        // Automatic play is off, so the scale is still untouched after a second.
        Assert.Equal(Vector3.One, panel.transform.LocalScale);
        Assert.Equal("hide", panel.States[1].name);

        panel.Play("show");
        world.Run(0.25);
        Assert.Equal(0.5f, panel.transform.LocalScale.X, 0.05f);
        Assert.False(glow.ActiveSelf);
        world.Run(0.5);
        // After 0.75 seconds the clip of 0.5 is over, and its last pose stays.
        Assert.Equal((Vector3.One, true, false), (panel.transform.LocalScale, glow.ActiveSelf, panel.IsPlaying));

        panel.Play("hide");
        world.Run(0.5);
        Assert.Equal(Vector3.Zero, panel.transform.LocalScale);
        Assert.False(panel.Play("unknown"));
        Assert.Empty(world.Complaints);
    }

    [Fact]
    public void What_begins_after_the_others_have_moved_is_drawn_as_it_begins()
    {
        using var world = new TestWorld();
        var panel = Panel(automatic: true);
        panel.gameObject.SetActive(false);
        bool isLate = false;
        // Differs from the first pose of show, which is 0, so that the check below can tell
        // whether the clip was applied.
        panel.transform.LocalScale = Vector3.One;
        new GameObject("late").AddComponent<Late>().Do = () =>
        {
            if (!isLate) panel.gameObject.SetActive(isLate = true);
        };
        world.Frame();
        // The panel was switched on after the usual part of the frame, yet it must already show
        // the clip's beginning, or it would flash at full size for one frame.
        Assert.Equal((true, Vector3.Zero), (isLate, panel.transform.LocalScale));
        world.Run(1);
        Assert.Equal(Vector3.One, panel.transform.LocalScale);
    }

    sealed class Late : Component
    {
        public Action Do = () => { };
        public override void OnLateFrame() => Do();
    }

    [Fact]
    public void A_clip_can_run_backwards_or_be_set_to_a_pose()
    {
        using var world = new TestWorld();
        var panel = Panel();
        var state = panel["show"]!;
        (state.speed, state.time) = (-1, state.length);
        panel.Play("show");
        world.Run(0.4);
        Assert.Equal(0.2f, panel.transform.LocalScale.X, 0.05f);
        world.Run(0.4);
        Assert.Equal(Vector3.Zero, panel.transform.LocalScale);

        state.speed = 1;
        panel.Play("show");
        state.normalizedTime = 1;
        // Applies the pose at once. Switching the state off afterwards keeps it from playing on,
        // and the pose stays.
        panel.Sample();
        state.enabled = false;
        world.Run(0.4);
        Assert.Equal(Vector3.One, panel.transform.LocalScale);
    }

    [Fact]
    public void A_clip_goes_on_without_the_parts_that_have_been_destroyed()
    {
        using var world = new TestWorld();
        var panel = Panel();
        panel.Play("show");
        world.Run(0.1);
        // Destroyed while a track still leads to it. The track of the scale must go on to its end.
        EngineObject.Destroy(panel.transform.Find("Glow")!.gameObject);
        world.Run(1);
        Assert.Equal(Vector3.One, panel.transform.LocalScale);
        Assert.Empty(world.Complaints);
    }

    [Fact]
    public void Automatic_play_starts_over_with_each_activation_and_fades_mix()
    {
        using var world = new TestWorld();
        var panel = Panel(automatic: true);
        world.Run(0.3);
        panel.gameObject.SetActive(false);
        world.Run(1);
        panel.gameObject.SetActive(true);
        world.Run(0.25);
        // Starting over gives 0.25 of 0.5 seconds, about half the scale. Going on from 0.3 would
        // have reached 1.
        Assert.InRange(panel.transform.LocalScale.X, 0.4f, 0.6f);

        panel.Play("spin");
        world.Run(10.25);
        // Ten full turns and a quarter. 8 degrees allow for about 0.02 seconds of frame time.
        Assert.Equal(90, Rotations.ToEuler(panel.transform.LocalRotation).Y, 8f);
        panel.CrossFade("hide", 0.2f);
        world.Run(0.1);
        // Halfway through the fade of 0.2 seconds the old clip still has about half of its weight.
        Assert.True(panel["spin"]!.weight is > 0.3f and < 0.7f);
        world.Run(0.5);
        // Spin would loop for ever, so it must have been stopped by fading out, and hide has ended
        // by itself after 0.25 seconds.
        Assert.False(panel.IsPlaying);
    }
}
