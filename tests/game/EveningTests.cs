namespace Tests;

/// Minutes of what `tools/evening` plays for hours, always the same ones.
public class EveningTests
{
    const int Minutes = 6;

    [Fact]
    public void Who_looks_is_struck_less_often_than_automatic_fire_and_both_get_about_back_what_they_shoot()
    {
        var automatic = Play(50, null);
        var looks = Play(20, new Looker(20, 100).Look);
        string both = $"{automatic}\n{looks}";
        Assert.True(automatic.OfHundred is > 80 and < 115, both);
        Assert.True(looks.OfHundred is > 80 and < 140, both);
        Assert.True(looks.Wounds < automatic.Wounds / 2, both);
        Assert.True(Math.Max(automatic.Wait, looks.Wait) < 60, both);
    }

    static Evening.Sums Play(int bet, Action? looks)
    {
        using var evening = new Evening(seed: 1, bet);
        var sums = evening.Play(60 * Minutes, looks);
        Assert.True(evening.Errors == "", evening.Errors);
        return sums;
    }
}
