namespace Tests;

public class TweenTests
{
    static Transform Body(string name = "body") => new GameObject(name).transform;

    [Fact]
    public void A_tween_reads_its_start_when_it_starts_and_ends_on_the_dot()
    {
        using var world = new TestWorld();
        var body = Body();
        var done = 0;
        var tween = Tween.LocalMove(body, new(10, 0, 0), 1).SetEase(Ease.Linear).SetDelay(0.5f).OnComplete(() => done++);
        world.Run(0.4);
        body.LocalPosition = new(0, 4, 0);
        world.Run(0.6);
        Assert.Equal(5, body.LocalPosition.X, 1);
        world.Run(1);
        Assert.Equal(new(10, 0, 0), body.LocalPosition);
        Assert.Equal((1, false, true), (done, tween.IsActive, tween.IsComplete));
    }

    [Fact]
    public void A_tween_whose_target_has_gone_ends_without_a_word()
    {
        using var world = new TestWorld();
        var body = Body();
        var done = 0;
        var tween = Tween.Move(body, Vector3.One, 1).OnComplete(() => done++).OnKill(() => done++);
        var sequence = new Sequence().Append(Tween.Scale(body, Vector3.One, 1)).AppendCallback(() => done++).OnComplete(() => done++);
        world.Frame();
        EngineObject.Destroy(body.gameObject);
        world.Run(3);
        Assert.Equal((0, false, false), (done, tween.IsActive, sequence.IsActive));
    }

    [Theory]
    [InlineData(LoopKind.Restart, 2.5, 5f)]
    [InlineData(LoopKind.BackAndForth, 1.25, 7.5f)]
    [InlineData(LoopKind.Incremental, 2.5, 25f)]
    [InlineData(LoopKind.Incremental, 9, 30f)]
    [InlineData(LoopKind.BackAndForth, 9, 10f)]
    public void Loops(LoopKind kind, double after, float expected)
    {
        using var world = new TestWorld();
        var value = 0f;
        var steps = 0;
        Tween.To(() => value, v => value = v, 10, 1).SetEase(Ease.Linear).SetLoops(3, kind).OnComplete(() => steps++);
        world.Run(after);
        Assert.Equal(expected, value, 0.5f);
        Assert.Equal(after > 3 ? 1 : 0, steps);
    }

    [Fact]
    public void Killing_with_completion_runs_the_action_inside_the_call()
    {
        using var world = new TestWorld();
        long value = 0;
        var said = "";
        var tween = Tween.To(() => value, v => value = v, 9_007_199_254_740_993, 5).OnComplete(() => said += "done ");
        world.Run(1);
        tween.Kill(complete: true);
        Assert.Equal((9_007_199_254_740_993, "done "), (value, said));

        var other = Tween.To(() => value, v => value = v, 0, 5).OnComplete(() => said += "never");
        world.Run(1);
        other.Kill();
        world.Run(9);
        Assert.True(value > 1000);
        Assert.Equal("done ", said);
    }

    [Fact]
    public void A_sequence_tells_everything_once_and_in_order_at_any_frame_rate()
    {
        foreach (var rate in (double[])[7, 30, 144])
        {
            using var world = new TestWorld();
            var body = Body();
            var said = new List<string>();
            new Sequence()
                .Append(Tween.LocalMoveX(body, 10, 1).SetEase(Ease.Linear).OnComplete(() => said.Add("x")))
                .Join(Tween.LocalMoveY(body, 5, 0.5f).SetEase(Ease.Linear).OnComplete(() => said.Add("y")))
                .AppendInterval(0.5f)
                .AppendCallback(() => said.Add("pause over"))
                .Append(Tween.LocalMoveBy(body, new(-4, 0, 0), 1).OnComplete(() => said.Add("back")))
                .SetLoops(2)
                .OnComplete(() => said.Add("end"));
            for (var t = 0.0; t < 6; t += 1 / rate) world.Frame(1 / rate);
            string[] loop = ["y", "x", "pause over", "back"];
            Assert.Equal([.. loop, .. loop, "end"], said);
            Assert.Equal(new(6, 5, 0), body.LocalPosition);
        }
    }

    [Fact]
    public void Whatever_the_lengths_every_part_ends_exactly_once()
    {
        using var world = new TestWorld();
        var random = new Random(11);
        for (var round = 0; round < 300; round++)
        {
            var values = new float[5];
            var told = new int[5];
            var sequence = new Sequence();
            for (var i = 0; i < values.Length; i++)
            {
                var n = i;
                sequence.Append(Tween.To(() => values[n], v => values[n] = v, 1, random.Next(0, 40) / 100f).OnComplete(() => told[n]++));
            }
            world.Run(2.5);
            Assert.All(values, value => Assert.Equal(1, value));
            Assert.All(told, times => Assert.Equal(1, times));
        }
    }

    [Theory]
    [InlineData(LoopKind.Restart, "a b a b end", 2)]
    [InlineData(LoopKind.BackAndForth, "a b b a end", 0)]
    [InlineData(LoopKind.Incremental, "a b a b end", 3)]
    public void A_sequence_inside_a_sequence_loops_with_it(LoopKind kind, string expected, float end)
    {
        using var world = new TestWorld();
        var body = Body();
        var said = new List<string>();
        var inner = new Sequence().Append(Tween.LocalMoveX(body, 1, 0)).AppendInterval(0.5f).AppendCallback(() => said.Add("a")).Append(Tween.LocalMoveX(body, 2, 0.5f));
        new Sequence().AppendInterval(0.2f).Append(inner).AppendCallback(() => said.Add("b")).AppendInterval(0.2f)
            .SetLoops(2, kind).OnComplete(() => said.Add("end"));
        world.Run(4);
        Assert.Equal(expected, string.Join(' ', said));
        Assert.Equal(end, body.LocalPosition.X, 4);
    }

    [Fact]
    public void A_tween_may_be_completed_by_its_own_setter_or_callbacks()
    {
        using var world = new TestWorld();
        float value = 0, other = 0;
        var said = "";
        Tween tween = null!, stepped = null!;
        tween = Tween.To(() => value, v => { value = v; if (v > 0.3f) tween.Kill(true); }, 1, 1).OnComplete(() => { said += "set "; tween.Kill(true); });
        stepped = Tween.To(() => other, v => other = v, 1, 2).OnStep(() => { if (other > 0.3f) stepped.Kill(true); }).OnComplete(() => said += "stepped ");
        Sequence sequence = new();
        sequence.AppendCallback(() => sequence.Kill()).AppendInterval(0.01f).AppendCallback(() => said += "never").SetLoops(-1);
        world.Frame(0.5);
        world.Run(3);
        Assert.Equal(("set stepped ", 1, 1, 0), (said, value, other, world.World.Part<Tweens>().Count));
    }

    [Fact]
    public void What_a_sequence_has_finished_stays_as_it_is()
    {
        using var world = new TestWorld();
        var body = Body();
        var part = Tween.LocalMoveX(body, 5, 0.2f);
        new Sequence().Append(part);
        world.Run(1);
        body.LocalPosition = default;
        part.Kill(complete: true);
        Assert.Equal((default, false), (body.LocalPosition, part.IsActive));
    }

    [Fact]
    public void The_later_of_two_tweens_wins_on_its_axis()
    {
        using var world = new TestWorld();
        var body = Body();
        Tween.Move(body, new(4, 0, 4), 1);
        Tween.MoveY(body, 3, 1);
        world.Run(1.1);
        Assert.Equal(new(4, 3, 4), body.Position);
    }

    [Fact]
    public void Unscaled_tweens_go_on_in_a_stopped_game()
    {
        using var world = new TestWorld();
        float scaled = 0, unscaled = 0;
        Time.Scale = 0;
        Tween.To(() => scaled, v => scaled = v, 1, 1);
        Tween.To(() => unscaled, v => unscaled = v, 1, 1).SetUnscaled();
        world.Run(1.1);
        Assert.Equal((0, 1), (scaled, unscaled));
    }

    [Theory]
    [InlineData(RotateMode.Shortest, 0, 350, -5)]
    [InlineData(RotateMode.Beyond360, 0, 720, 360)]
    [InlineData(RotateMode.WorldAdd, 90, 180, 180)]
    [InlineData(RotateMode.LocalAdd, 90, 180, 180)]
    public void Half_way_of_a_turn(RotateMode mode, float from, float end, float half)
    {
        using var world = new TestWorld();
        var body = Body();
        body.LocalRotation = Rotations.Euler(0, from, 0);
        var tween = Tween.LocalRotate(body, new(0, end, 0), 2, mode).SetEase(Ease.Linear);
        tween.GoTo(1);
        Assert.Equal(1, MathF.Abs(Quaternion.Dot(Rotations.Euler(0, half, 0), body.LocalRotation)), 3);
    }

    [Fact]
    public void A_path_goes_through_its_points_at_an_even_speed()
    {
        using var world = new TestWorld();
        var body = Body();
        Vector3[] points = [new(1, 0, 0), new(1, 0, 5), new(9, 0, 5)];
        Tween.Path(body, points, 14, PathKind.Straight, PathMode.Full3D).SetEase(Ease.Linear);
        world.Run(3);
        Assert.Equal(2, body.Position.Z, 0.05f);
        Assert.Equal(1, body.Forward.Z, 3);
        world.Run(20);
        Assert.Equal(new(9, 0, 5), body.Position);

        var curve = new MotionPath([default, .. points], PathKind.CatmullRom, 20);
        foreach (var point in points)
            Assert.Contains(Enumerable.Range(0, 2001), i => Vector3.Distance(curve.At(i / 2000f), point) < 0.01f);
    }

    [Fact]
    public void What_swings_comes_to_rest_where_it_began()
    {
        using var world = new TestWorld();
        var body = Body();
        body.LocalPosition = new(1, 2, 3);
        Tween.ShakePosition(body, 1, 2);
        Tween.PunchScale(body, Vector3.One, 1);
        float farthest = 0, largest = 0;
        for (var i = 0; i < 80; i++)
        {
            world.Frame();
            farthest = MathF.Max(farthest, Vector3.Distance(body.LocalPosition, new(1, 2, 3)));
            largest = MathF.Max(largest, body.LocalScale.X);
        }
        Assert.InRange(farthest, 0.5f, 2.01f);
        Assert.InRange(largest, 1.3f, 2);
        Assert.Equal((new Vector3(1, 2, 3), Vector3.One), (body.LocalPosition, body.LocalScale));
    }
}
