namespace Tests;

/// Some minutes of what `tools/evening` plays for hours, each time nearly the same ones; a boss comes in the last.
public class EveningTests
{
    const int Minutes = 5;

    [Fact]
    public void Who_looks_and_steps_aside_is_struck_less_than_automatic_fire_and_neither_waits_long()
    {
        var automatic = Play(50, null);
        var looks = Play(20, new Looker(20, 100).Look);
        string both = $"{automatic}\n{looks}";
        Assert.True(Math.Min(automatic.OfHundred, looks.OfHundred) > 50, both);
        Assert.True(looks.Wounds - looks.OfBosses < automatic.Wounds - automatic.OfBosses, both);          // whom a boss means is chance
        Assert.True(Math.Max(automatic.Wait, looks.Wait) < 90, both);                                        // a minute in one evening of fifty
    }

    static Evening.Sums Play(int bet, Action? looks)
    {
        using var evening = new Evening(seed: 5, bet);
        var sums = evening.Play(60 * Minutes, looks);
        Assert.True(evening.Errors == "", evening.Errors);
        return sums;
    }
}
