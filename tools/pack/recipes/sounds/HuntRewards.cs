namespace Pack;

/// Coins, counters, skills. Coins live above 1400 Hz, and all that has a note has it from D major, so that whatever
/// meets the music fits it.
public sealed class HuntRewards : Recipe
{
    const double Now = .005;

    /// One step for every second coin that arrives.
    static readonly string[] climb = ["F#6", "A6", "B6", "D7", "E7", "F#7", "A7"];

    public override IEnumerable<(string Path, byte[] Bytes)> Make() =>
    [
        File("sound_eff_add_money_1", CoinsJump(7)),
        File("sound_eff_add_money_2", CoinsJump(16)),
        File("sound_eff_add_money_3", CoinsJump(24)),
        File("sound_eff_add_money_4", CoinsJump(32)),
        File("sound_prop_gold_fly", CoinsFly()),
        .. climb.Select((note, i) => File($"sound_prop_gold_{i + 1}", CoinArrives(note))),
        File("sound_ui_count", Counter()),
        File("sound_ui_level_up", LevelUp()),
        File("sound_ui_bet_up", Bet("D5", "E5")),
        File("sound_ui_bet_down", Bet("E5", "D5")),
        File("sound_ui_skill_ready", SkillReady()),
        File("sound_ui_guest", Guest()),
        File("sound_ui_cards", Cards()),
        File("sound_skill_splitarrow", SkillFired()),
        File("sound_skill_net", Net()),
        File("sound_skill_ice_call", Freeze()),
        File("sound_eff_explosion_2", Bomb()),
        File("sound_ui_victory", Victory()),
    ];

    static (string, byte[]) File(string name, byte[] wav) => ($"battle/sound/{name}.wav", wav);

    static Func<double, double> Dying(double volume, double life) => t => volume * Math.Exp(-t / life);

    static byte[] CoinsJump(int coins)
    {
        double length = .18 + .022 * coins;
        var synth = new Synth(length + .2);
        var random = new Random(coins);
        for (int i = 0; i < coins; i++)
            synth.Pluck(Now + length * i / coins + random.NextDouble() * .015, 2700 + random.Next(2200), .3, .035, .6, random.NextDouble() * 1.2 - .6);
        return synth.ToWav(-29);
    }

    /// A breath upwards as they leave the ground.
    static byte[] CoinsFly()
    {
        var synth = new Synth(.4);
        for (int i = 0; i < 5; i++) synth.Noise(Now + i * .055, .15, 5 + i, 1700 + 600 * i, 2600 + 800 * i, t => .5 * Math.Sin(t / .15 * Math.PI));
        return synth.ToWav(-35);
    }

    static byte[] CoinArrives(string note)
    {
        var synth = new Synth(.2);
        synth.Pluck(Now, Synth.Pitch(note), .5, .045, .3);
        synth.Pluck(Now, Synth.Pitch(note) * 1.5, .12, .02, .1);
        return synth.ToWav(-30);
    }

    /// Ticks that slow down towards the sum.
    static byte[] Counter()
    {
        var synth = new Synth(.75);
        for (int i = 0; i < 14; i++) synth.Pluck(Now + .6 * Math.Pow(i / 13.0, 1.3), 2349, .2 + .01 * i, .009, .4);
        return synth.ToWav(-32);
    }

    /// Somebody rich has come out of the water: wood calls, three steps up.
    static byte[] Guest()
    {
        var synth = new Synth(.9);
        synth.Noise(Now, .35, 31, 1800, 5000, t => .5 * Math.Sin(t / .35 * Math.PI));
        string[] notes = ["D4", "A4", "D5"];
        for (int i = 0; i < notes.Length; i++) synth.Pluck(Now + .12 * i, Synth.Pitch(notes[i]), .5, .13, .25, i * .4 - .4);
        return synth.ToWav(-24);
    }

    /// Six of them are turned over.
    static byte[] Cards()
    {
        var synth = new Synth(.4);
        for (int i = 0; i < 6; i++)
        {
            synth.Noise(Now + .045 * i, .07, 41 + i, 2200, 6000, Dying(1.2, .012), i * .3 - .75);
            synth.Pluck(Now + .045 * i, 440 + 30 * i, .2, .02, .2, i * .3 - .75);
        }
        return synth.ToWav(-27);
    }

    static byte[] LevelUp()
    {
        var synth = new Synth(1.7);
        string[] notes = ["D4", "A4", "D5", "F#5", "A5"];
        for (int i = 0; i < notes.Length; i++) synth.Pluck(Now + i * .07, Synth.Pitch(notes[i]), .35, .4, .35, -.4 + .2 * i);
        synth.Flute(.28, Synth.Pitch("F#5"), .7, .16, -.2);
        synth.Flute(.28, Synth.Pitch("A4"), .7, .14, .2);
        synth.Reverb(.25);
        return synth.ToWav(-20);
    }

    static byte[] Bet(string first, string second)
    {
        var synth = new Synth(.2);
        synth.Pluck(Now, Synth.Pitch(first), .4, .025, .25);
        synth.Pluck(Now + .055, Synth.Pitch(second), .5, .035, .25);
        synth.Pluck(Now + .055, 3520, .1, .02, .5);
        return synth.ToWav(-25);
    }

    static byte[] SkillReady()
    {
        var synth = new Synth(1);
        synth.Pluck(Now, Synth.Pitch("A4"), .4, .2, .3, -.2);
        synth.Pluck(Now + .08, Synth.Pitch("F#5"), .45, .25, .3, .2);
        synth.Pluck(Now + .08, Synth.Pitch("F#7"), .06, .2, .2, .2);
        synth.Reverb(.15, .8);
        return synth.ToWav(-24);
    }

    /// Three strings at once, a push from below, much air.
    static byte[] SkillFired()
    {
        var synth = new Synth(.6);
        for (int i = 0; i < 3; i++)
        {
            synth.Pluck(Now + i * .03, 220 + 37 * i, .5, .05, .35, (i - 1) * .5);
            synth.Noise(Now + i * .03, .4, 11 + i, 2300, 6000, Dying(2.5, .09), (i - 1) * .7);
        }
        synth.Glide(Now, 330, 110, .25, .5);
        return synth.ToWav(-21);
    }

    /// Thrown, spread, and the weights that fall round it.
    static byte[] Net()
    {
        var synth = new Synth(.65);
        synth.Noise(Now, .05, 20, 500, 3000, Dying(1.8, .01));
        synth.Noise(Now, .3, 21, 1800, 3800, t => 1.6 * Math.Pow(Math.Sin(t / .3 * Math.PI), 2));
        for (int i = 0; i < 8; i++) synth.Noise(.27 + i * .022, .06, 30 + i, 250, 800, Dying(.8, .01), i % 2 * 1.2 - .6);
        synth.Glide(.27, 300, 130, .18, .5);
        return synth.ToWav(-20);
    }

    /// A crack, then crystals that grow upwards.
    static byte[] Freeze()
    {
        var synth = new Synth(1.1);
        synth.Noise(Now, .06, 41, 1800, 7000, Dying(.9, .007));
        var random = new Random(4);
        for (int i = 0; i < 22; i++) synth.Pluck(.03 + i * .025, 1900 + 130 * i + random.Next(500), .16, .1, .4, random.NextDouble() * 1.6 - .8);
        synth.Noise(.02, .8, 42, 3500, 8000, t => .12 * Math.Sin(t / .8 * Math.PI));
        synth.Reverb(.2, .7);
        return synth.ToWav(-21);
    }

    /// A crack that even small speakers play, a body, and sand that rains down.
    static byte[] Bomb()
    {
        var synth = new Synth(1.5);
        synth.Noise(Now, .15, 51, 300, 3500, Dying(2.2, .03));
        synth.Noise(Now, 1.2, 52, 110, 700, Dying(3.5, .17));
        synth.Glide(Now, 140, 42, .5, .55);
        for (int side = -1; side <= 1; side += 2) synth.Noise(.12, 1.2, 54 + side, 2500, 6000, t => .3 * Math.Sin(Math.Sqrt(t / 1.2) * Math.PI), side * .7);
        return synth.ToWav(-19);
    }

    /// The lobby's tune comes home. An effect, since music would be replaced before it ends; the last note falls within 1.2 s.
    static byte[] Victory()
    {
        var synth = new Synth(4.2);
        (string Note, double At)[] tune = [("A4", 0), ("B4", .27), ("D5", .4), ("F#5", .8), ("E5", 1.07), ("A5", 1.2)];
        foreach (var (note, at) in tune)
        {
            synth.Pluck(Now + at, Synth.Pitch(note), .45, .8, .45, .1);
            synth.Flute(Now + at, Synth.Pitch(note), at == 1.2 ? 1.3 : .2, .13, -.1);
        }
        foreach (var (note, at) in new[] { ("D3", 0), ("G3", .4), ("A3", .8), ("D3", 1.2), ("A3", 1.23), ("D4", 1.26), ("F#4", 1.29) })
            synth.Pluck(Now + at, Synth.Pitch(note), .35, 1, .35, -.2);
        foreach (string note in new[] { "D3", "A3", "F#4" }) synth.Pad(.9, Synth.Pitch(note), 1.6, .07);
        synth.Reverb(.3, 1.2);
        return synth.ToWav(-19);
    }
}
