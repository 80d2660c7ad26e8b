namespace Tests;

public class EaseTests
{
    [Fact]
    public void Every_easing_starts_at_0_and_comes_to_rest()
    {
        foreach (var ease in Enum.GetValues<Ease>())
        {
            Assert.Equal(0, Easing.At(ease, 0), 5);
            Assert.Equal(ease >= Ease.Flash ? 0 : 1, Easing.At(ease, 1), 5);
            for (var t = 0f; t < 1; t += 0.01f)                              // no jumps, also where halves and bounces meet
                Assert.InRange(MathF.Abs(Easing.At(ease, t + 0.0001f) - Easing.At(ease, t)), 0, 0.03f);
        }
    }

    [Theory]
    [InlineData(1, 0.25f, 0.25f)]
    [InlineData(2, 0.5f, 0.29289f)]
    [InlineData(3, 0.5f, 0.70711f)]
    [InlineData(4, 0.25f, 0.14645f)]
    [InlineData(5, 0.5f, 0.25f)]
    [InlineData(9, 0.5f, 0.875f)]
    [InlineData(16, 0.75f, 0.98438f)]
    [InlineData(21, 0.5f, 0.86603f)]
    [InlineData(27, 0.5f, 1.0877f)]
    [InlineData(30, 0.5f, 0.76563f)]
    public void The_numbers_name_the_curves_that_scripts_expect(int number, float time, float value) =>
        Assert.Equal(value, Easing.At((Ease)number, time), 4);

    [Fact]
    public void A_curve_follows_its_tangents_and_holds_its_ends()
    {
        var curve = new AnimationCurve(new(0, 0, 0, 2), new(1, 1, 0, 0), new(3, 5));
        Assert.Equal(0, curve.Evaluate(-1));
        Assert.Equal(5, curve.Evaluate(9));
        Assert.Equal(0.75f, curve.Evaluate(0.5f), 5);          // the slope of 2 lifts the middle by 2/8
        Assert.Equal(3, curve.Evaluate(2), 5);
        Assert.Equal(0.3f, AnimationCurve.Linear(0, 0, 10, 1).Evaluate(3), 5);
    }
}
