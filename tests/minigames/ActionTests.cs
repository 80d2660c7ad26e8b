/*
 * Fixes the frame counts and end values of actions run by ActManager, either one after another
 * with AddToSequnce or side by side with AddToSpawn, and of the money display AnimNumRoll. Most
 * worlds advance by Step, so a duration of n steps maps to a known frame.
 */
namespace Tests;

public class ActionTests
{
    const double Step = 1 / 32.0;           // exact in binary, so frames can be counted

    /// Frame 1 is the first in which the runner runs.
    [Theory]
    [InlineData("A,B", "A1 B3")]
    [InlineData("A,delay 0,B", "A1 B5")]
    [InlineData("A,delay 4,B", "A1 B8")]            // starts in frame 3, is over in frame 6, leaves in frame 7
    [InlineData("move 4,B", "B6")]
    [InlineData("bezier 4,B", "B6")]
    [InlineData("parabola 0,B", "B3")]
    public void A_sequence_loses_one_frame_for_each_action_that_ends(string actions, string expected)
    {
        using var world = new TestWorld(Step);
        var runner = new GameObject("stone").AddComponent<ActManager>();
        var start = Time.FrameCount;
        var said = new List<string>();
        runner.AddToSequnce([.. actions.Split(',').Select(a =>
        {
            // The number after a kind counts steps: "move 4" lasts 4 / 32 = .125 seconds. A word
            // without a number becomes a callback that notes its name and frame.
            var seconds = a.Contains(' ') ? (float)(int.Parse(a.Split(' ')[1]) * Step) : 0;
            return (ActBase)(a.Split(' ')[0] switch
            {
                "delay" => new ActDelayTime(seconds),
                "move" => new ActMoveTo(seconds, Vector3.One, true),
                "bezier" => new ActBezierMove(default, default, Vector3.One, true, seconds, ActBezierMove.Ease.Linear),
                "parabola" => new ActParabolaMove(seconds, default, Vector3.One, true),
                _ => new ActCallBack(a, (_, name) => said.Add($"{name}{Time.FrameCount - start}")),
            });
        })]);
        world.Frames(20);
        // An action that ends leaves the list in the next frame, and its follower starts in the
        // one after. So "move 4" runs in frames 1 to 4, leaves in 5, and B speaks in 6.
        Assert.Equal(expected, string.Join(' ', said));
        Assert.Empty(runner.m_listActSequence);
    }

    /// <summary>
    /// The flights last four steps and cover 10 units, so a step is worth 2.5 and three of them
    /// 7.5. For the parabola this is 10 / .125 = 80 a second over 3 / 32 of a second.
    /// </summary>
    [Theory]
    [InlineData("move", 10f)]               // exactly at its end
    [InlineData("bezier", 7.5f)]            // a step short of it
    [InlineData("parabola", 7.5f)]
    public void Flights_end_one_step_short(string kind, float expected)
    {
        using var world = new TestWorld(Step);
        var runner = new GameObject("stone").AddComponent<ActManager>();
        var seconds = (float)(4 * Step);
        runner.AddToSpawn(kind switch
        {
            "move" => new ActMoveTo(seconds, new(10, 0, 0), true),
            "bezier" => new ActBezierMove(default, new(5, 0, 0), new(10, 0, 0), true, seconds, ActBezierMove.Ease.Linear),
            _ => new ActParabolaMove(seconds, default, new(10 / seconds, 0, 0), true),
        });
        world.Frames(10);
        Assert.Equal(expected, runner.transform.LocalPosition.X, 1e-4);
    }

    [Fact]
    public void All_at_once_the_first_has_the_last_word_and_callbacks_may_clear_the_list()
    {
        using var world = new TestWorld(Step);
        var runner = new GameObject("stone").AddComponent<ActManager>();
        runner.AddToSpawn([new ActMoveTo(1, new(32, 0, 0), true), new ActMoveTo(1, new(0, 32, 0), true)]);
        world.Frame();
        // The list runs from the last to the first. The second move brings y to 1; the first then
        // starts from (0, 1, 0) and goes 1/32 of the way to (32, 0, 0), giving x = 1 and y =
        // 31/32.
        Assert.Equal(new Vector3(1, 31 / 32f, 0), runner.transform.LocalPosition);
        runner.AddToSpawn(new ActCallBack(null, (_, _) => runner.RemoveAllAction()));
        world.Frames(3);
        // Added last, the callback runs first and empties the list before either move gets its
        // turn, so the place stays as it was.
        Assert.Equal(new Vector3(1, 31 / 32f, 0), runner.transform.LocalPosition);
        Assert.Empty(world.Complaints);
    }

    [Fact]
    public void A_turn_takes_each_angle_on_its_own_way()
    {
        using var world = new TestWorld(Step);
        var runner = new GameObject("stone").AddComponent<ActManager>();
        runner.transform.LocalRotation = Rotations.Euler(0, 0, 350);
        runner.AddToSequnce(new ActRotateTo((float)(2 * Step), new(0, 0, 10), true));
        world.Frame();
        var turned = Rotations.ToEuler(runner.transform.LocalRotation).Z;
        // Halfway from 350 to 10 by plain numbers is 180; the short way round would pass through
        // 0. The sign is dropped because 180 and -180 are the same turn.
        Assert.Equal(180, Math.Abs(turned), .1);
        world.Frames(2);
        Assert.Equal(10, Rotations.ToEuler(runner.transform.LocalRotation).Z, .1);
    }

    /// From 0 to 5 in a second: told only when the number has moved by more than one.
    [Theory]
    [InlineData(0, 5, 1f, "2 4", "500")]
    [InlineData(100, 100, 0f, "", "10000")]
    [InlineData(0, 90071992547409931, .2f, null, "9007199254740993100")]
    public void A_money_display_counts_up_and_ends_exactly(long from, long to, float seconds, string? told, string end)
    {
        using var world = new TestWorld(Step);
        // The display multiplies by this shared value: 5 is shown as "500".
        ZERER_GlobalData.CLIENT_BET = 100;
        var roll = new GameObject("sum").AddComponent<UILabel>().gameObject.AddComponent<AnimNumRoll>();
        world.Frame();
        var numbers = new List<float>();
        roll.StartRoll(from, to, seconds, () => numbers.Add(roll.m_fCurNum));
        // Longer than the longest roll of one second, so the display has finished in all three
        // cases.
        world.Run(1.2);
        if (told is not null) Assert.Equal(told, string.Join(' ', numbers));
        // The third amount is odd and far above what a float or double can hold exactly, so the
        // final text must come from the long itself.
        Assert.Equal((end, (byte)0), (roll.m_lbNum!.text, roll.m_iState));
    }
}
