namespace Pack;

/// The boss carries a lighthouse, so his voice is a foghorn; and the shore that he comes from.
public sealed class HuntBoss : Recipe
{
    public override IEnumerable<(string Path, byte[] Bytes)> Make() =>
    [
        ("battle/sound/sound_monster_appear_3403.wav", Roar()),
        ("battle/sound/sound_monster_dead_3403.wav", Death()),
        ("battle/sound/sound_monster_dead_boss.wav", Fall()),
        ("battle/sound/sound_env_shore.wav", Shore()),
    ];

    /// Two blasts, a short and a long one, in D minor where everything else is major. The notes from 200 to 600 Hz are for
    /// speakers that have no bass.
    static byte[] Roar()
    {
        var synth = new Synth(3.4);
        Blast(synth, .01, .35, 1);
        Blast(synth, .62, 1.5, 1);
        synth.Reverb(.25, 1.4);
        return synth.ToWav(-17);
    }

    static void Blast(Synth synth, double at, double length, double pitch)
    {
        foreach (var (note, volume) in new[] { ("D2", .22), ("A2", .25), ("D3", .35), ("A3", .35), ("D4", .35), ("F4", .28), ("A4", .15) })
            for (int side = -1; side <= 1; side += 2) synth.Flute(at, Synth.Pitch(note) * pitch * (1 + .004 * side), length, volume, side * .4);
        synth.Noise(at, length + .2, 3, 90, 650, t => .9 * Math.Sin(Math.Min(1, t / (length + .2)) * Math.PI) * (1 + .8 * Math.Sin(t * 29 * Math.Tau)));
    }

    /// The horn sinks, the tower breaks; glass last.
    static byte[] Death()
    {
        var synth = new Synth(3.6);
        foreach (double pitch in new[] { 294.0, 349, 441 })
            for (int side = -1; side <= 1; side += 2) synth.Glide(.01, pitch * (1 + .006 * side), pitch * .3, 1.6, .4, side * .4);
        synth.Noise(.01, 1.2, 5, 90, 600, t => .8 * Math.Exp(-t / .5) * (1 + .8 * Math.Sin(t * 24 * Math.Tau)));
        var random = new Random(6);
        for (int i = 0; i < 20; i++) synth.Pluck(1.7 + 1.1 * random.NextDouble() * random.NextDouble(), 2300 + random.Next(3000), .16, .06, .5, random.NextDouble() * 1.6 - .8);
        synth.Reverb(.25, 1.3);
        return synth.ToWav(-17);
    }

    /// The ground under any of them.
    static byte[] Fall()
    {
        var synth = new Synth(2.7);
        for (int i = 0; i < 4; i++)
        {
            synth.Glide(.9 + i * .23, 190 - 15 * i, 60, .4, .6);
            synth.Noise(.9 + i * .23, .5, 10 + i, 150, 800, t => 2.5 * Math.Exp(-t / .07), i % 2 * .8 - .4);
        }
        synth.Reverb(.25, 1.3);
        return synth.ToWav(-18);
    }

    /// The lobby's sea from further away, with its middle taken out for the warning.
    static byte[] Shore()
    {
        const double length = 14;
        var synth = new Synth(length, loops: true);
        for (int half = 0; half < 2; half++)
            for (int side = -1; side <= 1; side += 2)
                synth.Noise(half * length / 2, length, 71 + half * 2 + side, 60, 380, t => .5 * Math.Sin(t / length * Math.PI), side * .7);
        foreach (var (at, seed, pan) in new[] { (.4, 80, -.4), (7.2, 90, .4) })
            for (int side = -1; side <= 1; side += 2)
            {
                synth.Noise(at, 6, seed + side, 200, 650, t => .4 * Math.Pow(Math.Sin(t / 6 * Math.PI), 2), Math.Clamp(pan + side * .4, -1, 1));
                synth.Noise(at + 2, 4.5, seed + 3 + side, 2600, 5500, t => .12 * Math.Pow(Math.Sin(t / 4.5 * Math.PI), 2), Math.Clamp(pan + side * .5, -1, 1));
            }
        return synth.ToWav(-36);
    }
}
