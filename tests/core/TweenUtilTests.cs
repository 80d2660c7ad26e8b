/*
 * Checks the tween helpers: easings as plain functions, sequences, arcs, fades and material
 * offsets. The easing test only compares numbers, while the rest start tweens in a test world, run
 * it for some simulated seconds, and look at the end state and at when the callbacks came. Times
 * are compared within about a frame, since callbacks can come only on frames.
 */
namespace Tests;

public class TweenUtilTests
{
    [Fact]
    public void Sine_easings_as_functions()
    {
        // The end is rounded because the cosine in single precision does not come out at exactly
        // zero.
        Assert.Equal([0, 10], [TweenUtil.easeInSine(0, 10, 0), MathF.Round(TweenUtil.easeInSine(0, 10, 1), 4)]);
        // Halfway the sine of 45 degrees gives 10 * 0.7071.
        Assert.Equal(7.0711f, TweenUtil.easeOutSine(0, 10, 0.5f), 4);
        Assert.Equal(new Vector2(5, 10), Vector2.Round(TweenUtil.easeInOutSine(default, new Vector2(10, 20), 0.5f)));
    }

    [Theory]
    [InlineData(null, 3.0)]
    [InlineData(0.5f, 4.5)]
    public void A_sequence_waits_after_each_of_its_tweens(float? delay, double ends)
    {
        using var world = new TestWorld(frame: 0.05);
        var body = new GameObject("body").transform;
        double? done = null;
        var start = Time.Game;
        // One delay serves all three tweens, and the last one is followed by it too: 3 * (1 + 0.5)
        // is 4.5 seconds.
        TweenUtil.TweenSequence([.. Enumerable.Range(1, 3).Select(i => TweenUtil.LocalMoveX(body, i, 1))], delay is { } d ? [d] : null, () => done = Time.Game - start);
        world.Run(9);
        Assert.Equal(ends, done!.Value, 0.06);
        Assert.Equal(3, body.LocalPosition.X);
        // With no tweens there is nothing to start, and the answer is null.
        Assert.Null(TweenUtil.TweenSequence([], null, () => done = null));

        var said = new List<double>();
        start = Time.Game;
        // Each delay follows its function: the second runs after 1 second, and the end comes after
        // 1 + 2.
        TweenUtil.TweenSequenceFunc([() => said.Add(Time.Game - start), () => said.Add(Time.Game - start)], [1, 2], () => said.Add(Time.Game - start));
        world.Run(9);
        // The first call comes one frame of 0.05 after the start, so that much is taken off each
        // time.
        Assert.Equal([0, 1, 3], said.Select(t => Math.Round(t - 0.05, 1)));
    }

    [Fact]
    public void Loops_arcs_and_fades()
    {
        using var world = new TestWorld();
        var panel = new GameObject("panel", null, new RectTransform());
        var rect = (RectTransform)panel.transform;
        var group = panel.AddComponent<CanvasGroup>();
        var image = panel.AddComponent<Image>();
        var done = 0;
        // With no loops nothing starts: the scale stays at one and this callback is not among the
        // two counted at the end.
        Assert.Null(TweenUtil.TweenScaleLoop(rect, 3, 1, Ease.Linear, 0, LoopKind.Restart, () => done++));
        TweenUtil.TweenLocalAnchoredArc(rect, new(40, 30), 1, Ease.Linear, Ease.OutCirc, () => done++);
        TweenUtil.TweenFadeGroup(group, 0.25f, 1, Ease.Linear, null);
        TweenUtil.TweenFadeGraphic(image, 0.5f, 1, Ease.Linear, () => done++);
        world.Run(0.5);
        Assert.Equal(20, rect.anchoredPosition.X, 1f);
        // X moves evenly and is at 20, while OutCirc is already at 0.866 of the height of 30,
        // about 26.
        Assert.InRange(rect.anchoredPosition.Y, 24, 28);
        world.Run(1);
        Assert.Equal((new Vector2(40, 30), 0.25f, 0.5f, Vector3.One, 2), (rect.anchoredPosition, group.alpha, image.color.a, rect.LocalScale, done));
    }

    [Fact]
    public void A_material_moves_as_far_as_there_are_durations()
    {
        using var world = new TestWorld();
        var material = new Material("Canvas");
        var said = "";
        // Two durations allow two moves, so the third offset is not reached. A step without a
        // callback may be null, and the callback for the whole comes last.
        TweenUtil.TweenMaterialOffsetSequence(material, [new(1, 0), new(1, 1), new(5, 5)], [0.5f, 0.5f], [Ease.Linear, Ease.Linear, Ease.Linear],
            [null, () => said += "second "], () => said += "all");
        world.Run(3);
        Assert.Equal((new Vector2(1, 1), "second all"), (material.GetTextureOffset("_MainTex"), said));
    }
}
