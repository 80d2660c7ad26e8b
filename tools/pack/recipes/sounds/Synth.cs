namespace Pack;

/// A stereo track to play notes and noises on. A track that loops wraps its tails around to its start.
sealed class Synth(double seconds, bool loops = false, int rate = 24000)
{
    readonly float[] left = new float[(int)(seconds * rate)], right = new float[(int)(seconds * rate)];

    public int Rate => rate;
    public double Seconds => seconds;

    public static double Pitch(string note)
    {
        int octave = note[^1] - '0', step = "C D EF G A B".IndexOf(note[0]) + (note.Contains('#') ? 1 : 0);
        return 440 * Math.Pow(2, octave - 4 + (step - 9) / 12.0);
    }

    /// A string or bar that is struck: overtones that die sooner the higher they are.
    public void Pluck(double at, double pitch, double volume, double ring = 1.2, double brightness = .5, double pan = 0)
    {
        for (int overtone = 1; overtone <= 7 && pitch * overtone < rate * .42; overtone++)
        {
            double loudness = volume * Math.Pow(overtone, -1.2) * Math.Pow(brightness, (overtone - 1) * .8);
            // Real strings are a little sharp on top, which keeps them from sounding like an organ.
            double frequency = pitch * overtone * (1 + .0004 * overtone * overtone), life = ring / (1 + .5 * (overtone - 1));
            Add(at, life * 5, pan, t => loudness * Math.Sin(frequency * t * Math.Tau) * Math.Exp(-t / life) * Math.Min(1, t / .004));
        }
    }

    /// A breath of air with a tone in it.
    public void Flute(double at, double pitch, double length, double volume, double pan = 0)
    {
        double phase = 0;
        Add(at, length + .25, pan, t =>
        {
            double vibrato = 1 + .004 * Math.Min(1, t / .5) * Math.Sin(t * 5.1 * Math.Tau);
            phase += pitch * vibrato * Math.Tau / rate;
            return volume * Swell(t, length, .07, .25) * (Math.Sin(phase) + .18 * Math.Sin(2 * phase) + .06 * Math.Sin(3 * phase));
        });
    }

    /// Slow strings, each voice twice and a hair apart.
    public void Pad(double at, double pitch, double length, double volume)
    {
        foreach (var (detune, pan) in new[] { (.9985, -.6), (1.0015, .6) })
            Add(at, length + 1.2, pan, t =>
            {
                double phase = pitch * detune * t * Math.Tau;
                return volume * Swell(t, length, .9, 1.2) * (Math.Sin(phase) + .3 * Math.Sin(2 * phase) + .1 * Math.Sin(3 * phase));
            });
    }

    public void Glide(double at, double from, double to, double length, double volume, double pan = 0)
    {
        double phase = 0;
        Add(at, length, pan, t =>
        {
            phase += (from + (to - from) * t / length) * Math.Tau / rate;
            return volume * Math.Sin(phase) * Math.Min(1, t / .003) * Math.Pow(1 - t / length, 2);
        });
    }

    /// Noise between two frequencies, as loud at each moment as `loudness` says.
    public void Noise(double at, double length, int seed, double low, double high, Func<double, double> loudness, double pan = 0)
    {
        var random = new Random(seed);
        double slow = 0, fast = 0, smooth = 0, a = 1 - Math.Exp(-Math.Tau * high / rate), b = 1 - Math.Exp(-Math.Tau * low / rate);
        Add(at, length, pan, t =>
        {
            fast += a * (random.NextDouble() * 2 - 1 - fast);
            smooth += a * (fast - smooth);
            slow += b * (smooth - slow);
            return (smooth - slow) * loudness(t);
        });
    }

    static double Swell(double t, double length, double rise, double fall) =>
        Math.Min(1, t / rise) * (t < length ? 1 : Math.Max(0, 1 - (t - length) / fall)) is var x ? x * x * (3 - 2 * x) : 0;

    void Add(double at, double length, double pan, Func<double, double> wave)
    {
        int start = (int)(at * rate), count = (int)(length * rate);
        float l = (float)Math.Cos((pan + 1) * Math.PI / 4), r = (float)Math.Sin((pan + 1) * Math.PI / 4);
        for (int i = 0; i < count; i++)
        {
            int place = start + i;
            if (place >= left.Length)
            {
                if (!loops) return;
                place %= left.Length;
            }
            float sample = (float)wave((double)i / rate);
            left[place] += sample * l;
            right[place] += sample * r;
        }
    }

    /// A room around it all. A loop goes through it twice, so that its start already stands in its own echo.
    public void Reverb(double amount, double size = 1)
    {
        foreach (var (track, offset) in new[] { (left, 0), (right, 23) })
        {
            int[] delays = [1557, 1617, 1491, 1422], diffusers = [225, 556];
            var combs = delays.Select(d => (Line: new float[(int)(d * size * rate / 44100 * 1.7) + offset], Damp: new float[1])).ToArray();
            var passes = diffusers.Select(d => new float[d * rate / 44100 + offset]).ToArray();
            var wet = new float[track.Length];
            for (int pass = loops ? 0 : 1, n = 0; pass < 2; pass++)
                for (int i = 0; i < track.Length; i++, n++)
                {
                    float sum = 0;
                    foreach (var (line, damp) in combs)
                    {
                        ref float slot = ref line[n % line.Length];
                        sum += slot;
                        damp[0] = slot * .7f + damp[0] * .3f;
                        slot = track[i] * .2f + damp[0] * .8f;
                    }
                    foreach (var line in passes)
                    {
                        ref float slot = ref line[n % line.Length];
                        float delayed = slot;
                        slot = sum + delayed * .5f;
                        sum = delayed - sum * .5f;
                    }
                    wet[i] = sum;
                }
            for (int i = 0; i < track.Length; i++) track[i] += wet[i] * (float)amount;
        }
    }

    /// The finished file, at the given loudness (decibels, as the ear counts it) and without a step at either end.
    public byte[] ToWav(double decibels)
    {
        float gain = (float)(Math.Pow(10, decibels / 20) / Loudness(left, right, rate));
        var samples = new float[left.Length * 2];
        int edge = loops ? 0 : rate / 200;
        for (int i = 0; i < left.Length; i++)
        {
            float fade = edge == 0 ? 1 : Math.Min(1, Math.Min(i, left.Length - 1 - i) / (float)edge);
            samples[i * 2] = Soften(left[i] * gain) * fade;
            samples[i * 2 + 1] = Soften(right[i] * gain) * fade;
        }
        return SoundFile.ToWav(samples, 2, rate);
    }

    /// Leaves what is quiet as it is and bends the rare peak below full scale.
    static float Soften(float x) => Math.Abs(x) < .6f ? x : Math.Sign(x) * (.6f + .35f * MathF.Tanh((Math.Abs(x) - .6f) / .35f));

    /// The loudest fifth of a second, without the depths that the ear barely hears.
    public static double Loudness(float[] left, float[] right, int rate)
    {
        int window = rate / 5;
        double most = 0, sum = 0, lowLeft = 0, lowRight = 0, cut = 1 - Math.Exp(-Math.Tau * 150 / rate);
        var powers = new Queue<double>();
        for (int i = 0; i < left.Length; i++)
        {
            lowLeft += cut * (left[i] - lowLeft);
            lowRight += cut * (right[i] - lowRight);
            double l = left[i] - lowLeft, r = right[i] - lowRight, power = (l * l + r * r) / 2;
            powers.Enqueue(power);
            sum += power;
            if (powers.Count > window) sum -= powers.Dequeue();
            most = Math.Max(most, sum / window);
        }
        return Math.Sqrt(most) is > 1e-9 and var loudness ? loudness : 1;
    }
}
