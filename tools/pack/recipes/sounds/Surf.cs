namespace Pack;

/// The sea at a calm beach: three waves that come at uneven times, over a soft roar. Loops without a seam.
public sealed class Surf : Recipe
{
    public override IEnumerable<(string Path, byte[] Bytes)> Make()
    {
        const double length = 21;
        var synth = new Synth(length, loops: true);
        // The roar is laid in two halves that fade into each other, so no end meets a beginning.
        for (int half = 0; half < 2; half++)
            for (int side = -1; side <= 1; side += 2)
                synth.Noise(half * length / 2, length, 11 + half * 2 + side, 60, 420, t => .5 * Math.Sin(t / length * Math.PI), side * .7);

        (double At, double Length, double Volume, double Pan)[] waves = [(.5, 6.5, .5, -.5), (7.6, 7.5, .65, .45), (14.4, 6, .45, -.1)];
        int seed = 40;
        foreach (var wave in waves)
            for (int side = -1; side <= 1; side += 2)
            {
                // It rises slowly, breaks, and hisses back down the sand.
                synth.Noise(wave.At, wave.Length, seed++, 250, 1500, t => wave.Volume * Rise(t / wave.Length, .4), Math.Clamp(wave.Pan + side * .4, -1, 1));
                synth.Noise(wave.At + wave.Length * .3, wave.Length * .8, seed++, 1500, 5500, t => wave.Volume * .35 * Rise(t / wave.Length / .8, .25), Math.Clamp(wave.Pan + side * .5, -1, 1));
            }
        yield return ("common/sound/sound_env_surf.wav", synth.ToWav(-29));
    }

    static double Rise(double t, double top) => Math.Pow(Math.Sin((t < top ? t / top : 1 + (t - top) / (1 - top)) * Math.PI / 2), 2);
}
