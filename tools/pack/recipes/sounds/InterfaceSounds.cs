namespace Pack;

/// What buttons and windows say. All equally loud; wood and water rather than bells and whistles.
public sealed class InterfaceSounds : Recipe
{
    internal const double Loudness = -20;

    public override IEnumerable<(string Path, byte[] Bytes)> Make()
    {
        yield return ("common/sound/sound_ui_click.wav", Click());
        yield return ("common/sound/sound_ui_open.wav", Steps("D5", "A5"));
        yield return ("common/sound/sound_ui_close.wav", Steps("A5", "D5"));
        yield return ("common/sound/sound_ui_reward.wav", Reward());
    }

    /// A drop that falls on wood.
    static byte[] Click()
    {
        var synth = new Synth(.16);
        synth.Pluck(0, 620, .5, .03, .3);
        synth.Glide(.012, 700, 1250, .06, .25);
        synth.Noise(0, .02, 7, 800, 3500, t => .2 * Math.Exp(-t / .004));
        return synth.ToWav(Loudness);
    }

    static byte[] Steps(string first, string second)
    {
        var synth = new Synth(.5);
        synth.Noise(0, .22, 3, 500, 2600, t => .25 * Math.Pow(Math.Sin(t / .22 * Math.PI), 2));
        synth.Pluck(.01, Synth.Pitch(first), .4, .09, .4, -.2);
        synth.Pluck(.09, Synth.Pitch(second), .5, .12, .4, .2);
        synth.Reverb(.12, .6);
        return synth.ToWav(Loudness);
    }

    static byte[] Reward()
    {
        var synth = new Synth(1.9);
        string[] notes = ["D5", "F#5", "A5", "F#6", "A6"];          // the warning's octave stays free
        for (int i = 0; i < notes.Length; i++) synth.Pluck(.01 + i * .085, Synth.Pitch(notes[i]), .3 + .05 * i, .35, .55, -.4 + i * .2);
        synth.Pluck(.45, Synth.Pitch("D4"), .35, .5, .4);
        synth.Pluck(.45, Synth.Pitch("A4"), .25, .5, .4);
        // Coins, far away.
        var random = new Random(5);
        for (int i = 0; i < 9; i++) synth.Pluck(.4 + i * .07 + random.NextDouble() * .03, 2600 + random.Next(1400), .05, .06, .8, random.NextDouble() * 1.6 - .8);
        synth.Reverb(.3);
        return synth.ToWav(Loudness);
    }
}
