namespace Tests;

/// What flies to a target or along a curve.
public class FlightTests
{
    [Theory]
    [InlineData(30), InlineData(60), InlineData(144)]
    public void A_growing_speed_and_a_moving_target_decide_when_it_arrives(int framesASecond)
    {
        using var world = new TestWorld(1.0 / framesASecond);
        GameObject coin = new("coin"), seat = new("seat");
        seat.transform.Position = new(40, 0, 0);
        int near = 0, arrived = 0;
        var tween = TweenToTargetEffect.SetOnTweenTargetFinish(coin, seat.transform, Vector3.Zero, (go, param) => arrived += ReferenceEquals(go, coin) ? (int)param! : 9, 1, .5f, 4, 10, false);
        (tween.initSpeed, tween.triggerDis, tween.onTweenTrigger) = (2, 5, (_, _) => near++);
        world.Run(.45);
        Assert.Equal(0, coin.transform.Position.X);
        world.Run(2.1);
        Assert.Equal(10, tween.speed);
        Assert.Equal((0, 0), (near, arrived));
        seat.transform.Position = new(0, 0, 40);
        world.Run(5);
        Assert.Equal((1, 1), (near, arrived));
        Assert.Equal(seat.transform.Position, coin.transform.Position);
        Assert.False(tween.Enabled);
    }

    [Fact]
    public void Without_speed_and_time_it_is_there_at_once_and_can_fly_again()
    {
        using var world = new TestWorld();
        var coin = new GameObject("coin");
        int arrived = 0;
        TweenToTargetEffect.SetOnTweenPosFinish(coin, new(3, 4, 5), (_, _) => arrived++, null, 0, 0);
        world.Frame();
        Assert.Equal((new Vector3(3, 4, 5), 1), (coin.transform.Position, arrived));
        TweenToTargetEffect.SetOnTweenPosFinish(coin, default, (_, _) => arrived++, null, 0, 1);
        world.Run(.5);
        Assert.InRange(coin.transform.Position.X, 1.4f, 1.6f);
        world.Run(.6);
        Assert.Equal((default, 2), (coin.transform.Position, arrived));
    }

    [Fact]
    public void An_arc_rises_above_the_line_and_ends_at_its_end()
    {
        using var world = new TestWorld();
        GameObject coin = new("coin"), seat = new("seat");
        seat.transform.Position = new(10, 0, 0);
        TweenToTargetEffect.SetOnCurveTweenTargetFinish(coin, seat.transform, default, null, null, 0, 1000, 10, .5f, false);
        world.Run(.5);
        Assert.InRange(coin.transform.Position.Y, 1.8f, 2.2f);
        world.Run(.6);
        Assert.InRange(Vector3.Distance(coin.transform.Position, seat.transform.Position), 0, .001f);
    }

    [Fact]
    public void In_the_interface_it_flies_to_where_the_target_is_seen()
    {
        using var world = new TestWorld();
        new GameObject("camera") { Tag = "MainCamera" }.AddComponent<Camera>().transform.Position = new(0, 0, -10);
        GameObject monster = new("monster"), panel = new("panel"), coin = new("coin", panel.transform);
        panel.transform.Position = new(500, 500, 0);
        coin.transform.LocalPosition = new(300, 0, 0);
        TweenToTargetEffect.SetOnTweenTargetFinish(coin, monster.transform, new(0, 40, 0), null, null, 0, 100000, 300, true);
        world.Run(.5);
        Assert.InRange(coin.transform.LocalPosition.X, 130, 170);           // 300 pixels in a second
        world.Run(.6);
        Assert.InRange(Vector2.Distance(new(coin.transform.LocalPosition.X, coin.transform.LocalPosition.Y), new(0, 40)), 0, 1);
    }

    [Theory]
    [InlineData(1), InlineData(.6f)]
    public void It_gets_there_on_every_screen(float pixelsToAUnit)
    {
        using var world = new TestWorld();
        var eye = new GameObject("camera") { Tag = "MainCamera" }.AddComponent<Camera>();
        var monster = new GameObject("monster");
        monster.transform.Position = new(3, 2, 10);
        GameObject panel = new("panel"), coin = new("coin", panel.transform, new RectTransform());
        panel.AddComponent<Canvas>(c => c.scaleFactor = pixelsToAUnit);
        world.Frame();
        TweenToTargetEffect.SetOnTweenTargetFinish(coin, monster.transform, default, null, null, 0, .5f, true);
        world.Run(.6);
        Vector3 seen = eye.WorldToScreen(monster.transform.Position), place = coin.transform.Position;
        Assert.InRange(Vector2.Distance(new(place.X, place.Y), new(seen.X, seen.Y)), 0, 1);
    }

    [Theory]
    [InlineData(1, BezierMove.Ease.OutSine, .70711f), InlineData(1, BezierMove.Ease.Linear, .5f), InlineData(1, (BezierMove.Ease)9, .5f), InlineData(0, BezierMove.Ease.Linear, 1)]
    public void A_curve_is_followed_in_its_time_and_completes_once(float duration, BezierMove.Ease ease, float e)
    {
        using var world = new TestWorld(.05);
        var coin = new GameObject("coin");
        int completed = 0;
        BezierUtil.Add(coin, default, new(0, 10, 0), new(10, 0, 0), true, duration, ease, _ => completed++);
        world.Run(.5);
        Assert.InRange(Vector3.Distance(coin.transform.Position, new(10 * e * e, 20 * e * (1 - e), 0)), 0, .01f);
        world.Run(1);
        Assert.Equal((new Vector3(10, 0, 0), 1), (coin.transform.Position, completed));
        Assert.Null(coin.GetComponent<BezierMove>());
    }
}
