namespace Tests.Battle;

/// What the battle's own tracks do to a show.
public class ShowTimelineTests
{
    /// Segments of a second each with an event in each, named by its number.
    static (TimeLineTriggers Triggers, List<int> Told) Play(int segments, int[]? order, Action<Director>? more = null)
    {
        var told = new List<int>();
        var go = new GameObject("show") { };
        go.SetActive(false);
        var triggers = go.AddComponent<TimeLineTriggers>();
        if (order != null) triggers.SetExecuteOrder(order);
        triggers.ResetAll();
        for (int i = 0; i < segments; i++) triggers.AddEvent((TimeLineEventType)i, ((Action<int>)told.Add).With(i));
        var director = go.AddComponent<Director>(d => d.timeline = new()
        {
            tracks =
            [
                new JumpTrackOneAssets { clips = [.. Enumerable.Range(0, segments).Select(i => new JumpClipAssets { start = i, length = .95 })] },
                new EventTrackOneAssets { clips = [.. Enumerable.Range(0, segments).Select(i => new EventClipAssets { start = i + .5, length = .1, EventType = (TimeLineEventType)i })] },
            ],
        });
        more?.Invoke(director);
        go.SetActive(true);
        return (triggers, told);
    }

    [Theory]
    [InlineData("0 2 1", "0 2 1 3 3", 60)]
    [InlineData("0 0 0 1", "0 0 0 1 3", 60)]
    [InlineData("0 0 0 1", "0 0 0 1 3", 8)]
    [InlineData("0", "0 3 3 3 3", 60)]
    [InlineData("", "0 0 0 0 0", 60)]                       // nobody has said an order: the first goes round
    [InlineData("0 9", "0 1 2 3 0", 60)]                    // one that is not there: the show runs on
    public void Segments_play_in_the_order_that_the_battle_sets(string order, string expected, double rate)
    {
        using var world = new TestWorld(frame: 1 / rate);
        var (_, told) = Play(4, order == "" ? null : [.. order.Split(' ').Select(int.Parse)], d => d.end = DirectorEnd.Loop);
        for (double t = 0; t < 4.9; t += 1 / rate) world.Frame();
        Assert.Equal(expected, string.Join(' ', told));
    }

    [Fact]
    public void Slow_motion_blends_in_and_is_over_with_the_show()
    {
        using var world = new TestWorld();
        TimelineSpeedController controller = null!;
        var (triggers, _) = Play(1, [0], d =>
        {
            d.timeline.tracks = [new SpeedControlTrack { clips = [new SpeedControlClip { start = 1, length = 1, Speed = .5f }, new SpeedControlClip { start = 2.5, length = 1 }] }];
            controller = d.gameObject.AddComponent<TimelineSpeedController>();
        });
        var director = triggers.GetComponent<Director>()!;
        world.Run(1);
        Assert.Equal(1, director.Time, .04);
        world.Run(2);
        Assert.Equal(2, director.Time, .04);
        world.Run(1);                                                       // no show may stand still
        Assert.Contains("0.01", string.Join("", world.Complaints));
        Assert.Equal(3, director.Time, .04);
        director.Stop();
        Assert.Equal(1, controller.CurrentSpeed);
        world.ForgetLog();
    }

    [Fact]
    public void Flags_stay_until_others_are_set()
    {
        using var world = new TestWorld();
        var (triggers, _) = Play(1, [0], d => d.timeline.tracks = [new TimeLineEventPlayableTrack
        {
            clips = [new TimeLineEventPlayableAsset { start = .5, length = .1, bTriggers = [false, true] }, new TimeLineEventPlayableAsset { start = 1.5, length = .1, bTriggers = [true] }],
        }]);
        string Flags() => string.Join("", Enumerable.Range(0, 3).Select(i => triggers.IsTrigger(i) ? 1 : 0));
        Assert.Equal("000", Flags());
        world.Run(1);
        Assert.Equal("010", Flags());
        world.Run(.55);
        Assert.Equal("100", Flags());
        triggers.ResetAll();
        Assert.Equal("000", Flags());
    }
}

static class Calls
{
    public static Action With<T>(this Action<T> call, T argument) => () => call(argument);
}
