namespace Pack;

/// Nine throats that never agree. Each is a tone that breaks up into pulses; what comes out last is a hiss.
public sealed class HydraVoice : Recipe
{
    const int Heads = 9;
    const double Now = .005;

    public override IEnumerable<(string Path, byte[] Bytes)> Make() =>
    [
        ("battle/sound/sound_monster_appear_3068.wav", Roar()),
        ("battle/sound/sound_monster_attack_3068.wav", Bite()),
        ("battle/sound/sound_monster_change_3068.wav", Anger()),
        ("battle/sound/sound_monster_dead_3068.wav", Death()),
    ];

    static void Throat(Synth synth, int head, double at, double length, double from, double to, double volume)
    {
        double pan = head % 3 * .7 - .7, beat = 17 + 3 * head;
        synth.Glide(at, from, to, length, volume, pan);
        synth.Glide(at, from * 1.49, to * 1.52, length, volume * .5, pan);
        synth.Noise(at, length, 200 + head, from * .8, from * 1.5, t => 5 * volume * Math.Sin(t / length * Math.PI) * (1 + .9 * Math.Sin(t * beat * Math.Tau)), pan);
    }

    static void Hiss(Synth synth, double at, double length, double volume) =>
        synth.Noise(at, length, 231, 2300, 5200, t => volume * Math.Pow(Math.Sin(t / length * Math.PI), 2));

    /// One after another they come out of the deep; then all at once.
    static byte[] Roar()
    {
        var synth = new Synth(3.4);
        for (int head = 0; head < Heads; head++)
        {
            Throat(synth, head, Now + .16 * head, 1.1, 100 + 16 * head, 170 + 22 * head, .2);
            Throat(synth, head, 1.65, 1.6, 150 + 23 * head, 105 + 14 * head, .3);
        }
        Hiss(synth, 1.5, 1.8, .3);
        synth.Reverb(.25, 1.4);
        return synth.ToWav(-17);
    }

    /// A breath is drawn, and three mouths close.
    static byte[] Bite()
    {
        var synth = new Synth(1.1);
        Hiss(synth, Now, .6, .7);
        for (int head = 0; head < 3; head++)
        {
            double at = .5 + .07 * head;
            synth.Glide(at, 230 - 20 * head, 70, .3, .6, head * .7 - .7);
            synth.Noise(at, .2, 240 + head, 220, 820, t => 2.4 * Math.Exp(-t / .04), head * .7 - .7);
        }
        return synth.ToWav(-20);
    }

    static byte[] Anger()
    {
        var synth = new Synth(1.8);
        for (int head = 0; head < Heads; head++) Throat(synth, head, Now + .03 * head, 1.2, 110 + 15 * head, 200 + 24 * head, .3);
        Hiss(synth, .5, 1, .4);
        synth.Reverb(.2, 1.2);
        return synth.ToWav(-18);
    }

    /// One head sinks after another.
    static byte[] Death()
    {
        var synth = new Synth(3);
        for (int head = 0; head < Heads; head++) Throat(synth, head, Now + .19 * head, 1, 250 - 13 * head, 105 - 4 * head, .3);
        Hiss(synth, 1.5, 1.4, .35);
        synth.Reverb(.25, 1.3);
        return synth.ToWav(-18);
    }
}
