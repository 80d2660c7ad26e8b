/*
 * Follows a guide sheet as its hole moves from one control to another, by reading the numbers it
 * writes into its two materials. IsRaycastLocationValid is true where the sheet takes the press
 * and false where it lets it through, which should be at the hole or when there is no target. The
 * steps build on each other: each call to Guide starts from where the one before left the hole.
 */
namespace Tests;

public class GuideTests
{
    [Fact]
    public void The_hole_fits_its_control_comes_from_where_it_was_and_alone_lets_presses_through()
    {
        using var world = new CanvasWorld();
        var canvas = world.Canvas;
        // Each control is 200 by 100 and lies x units from the middle of the canvas.
        RectTransform Control(float x)
        {
            var control = (RectTransform)CanvasWorld.New("control", canvas.transform).transform;
            (control.sizeDelta, control.anchoredPosition) = (new(200, 100), new(x, 0));
            return control;
        }

        RectTransform first = Control(-300), second = Control(300);
        var sheet = CanvasWorld.New("sheet", canvas.transform);
        sheet.AddComponent<Image>();
        sheet.AddComponent<CircleGuide>();
        sheet.AddComponent<RectGuide>();
        Material round = new("Canvas"), square = new("Canvas");
        var guide = sheet.AddComponent<GuideController>(g => (g.circleMat, g.rectMat, g.canvas) = (round, square, canvas));
        world.Frame();

        guide.Guide(canvas, first, GuideType.Circle);
        // The circle reaches the corners of the control: the root of 100² + 50² is 111.8.
        Assert.Equal(111.8, round.GetFloat("_Slider"), .1);
        Assert.Equal(-300, guide.Center.X, .1);
        Assert.False(guide.IsRaycastLocationValid(RectTransform.WorldToScreen(first.Position, null), null));
        Assert.True(guide.IsRaycastLocationValid(RectTransform.WorldToScreen(second.Position, null), null));

        guide.Guide(canvas, second, GuideType.Circle, scale: 3, time: .5f, TranslateType.Slow, moveTime: .5f);
        // Read before a frame has run, so the start size of 3 × 111.8 must already be set by the
        // call itself.
        Assert.Equal(335.4, round.GetFloat("_Slider"), .1);
        world.World.Run(.25);
        // Halfway through the half second the hole should be near the middle between -300 and 300.
        Assert.InRange(guide.Center.X, -60, 60);
        world.World.Run(.5);
        // By 0.75 seconds both the shrinking and the move are over. The comparer allows a tenth on
        // each of the two numbers.
        Assert.Equal((111.8, 300.0), (round.GetFloat("_Slider"), guide.Center.X), (a, b) => Math.Abs(a.Item1 - b.Item1) < .1 && Math.Abs(a.Item2 - b.Item2) < .1);

        guide.Guide(canvas, second, GuideType.Rect, scale: 2, time: 0);
        world.Frame();
        // A rectangle uses half the width and half the height, 100 and 50, not the doubled start
        // size.
        Assert.Equal((100f, 50f), (square.GetFloat("_SliderX"), square.GetFloat("_SliderY")));        // no time is no reason to stay large
        // Without a target the sheet must not block any press, even at the corner of the screen.
        guide.Guide(null, GuideType.Rect);
        Assert.False(guide.IsRaycastLocationValid(default, null));
    }
}
