namespace Pack;

/// What is heard on the floe only: the song of somebody large who passes below, and the ice that answers.
public sealed class Floe : Recipe
{
    public override IEnumerable<(string Path, byte[] Bytes)> Make()
    {
        var synth = new Synth(3.2);
        foreach (var (at, from, to, length, volume) in new[] { (.02, 150.0, 290.0, .9, .3), (.7, 300.0, 205.0, 1.3, .35) })
            foreach (var (overtone, share) in new[] { (1, 1.0), (2, .4), (3, .12) })
                Moan(synth, at, from * overtone, to * overtone, length, volume * share);
        // A crack runs through the ice: its high notes arrive first.
        foreach (var (at, pitch, pan) in new[] { (1.7, 840.0, -.6), (1.86, 610, -.2), (2.2, 700, .5) }) synth.Glide(at, pitch, 140, .6, .12, pan);
        synth.Reverb(.3, 1.5);
        yield return ("battle/sound/sound_ice_song.wav", synth.ToWav(-30));
    }

    /// Swells and fades as it glides.
    static void Moan(Synth synth, double at, double from, double to, double length, double volume)
    {
        const int Steps = 6;
        double step = length / Steps;
        for (int i = 0; i < Steps; i++)
            synth.Flute(at + i * step, from + (to - from) * (i + .5) / Steps, step * 1.1, volume * Math.Sin((i + .5) / Steps * Math.PI) * .5);
    }
}
