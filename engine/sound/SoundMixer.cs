namespace Engine;

/// One sound on its way through the mix. The main thread sets what it should be, the mixing thread moves it along.
sealed class Voice(AudioClip clip)
{
    public readonly AudioClip Clip = clip;
    public bool Loop, Paused;
    /// Frames to wait before the first one.
    public long Delay;
    public long At;
    /// Where the clip is a long one. The mixing thread's own.
    public SoundStream? Stream;
    /// Loudness to come to, and where it stands.
    public float Left, Right;
    public float LeftNow = -1, RightNow;
    /// Quiet within the next block, then over.
    public bool Ending;
    public volatile bool Over;
}

/// Adds up the voices. Loudness moves in a line within each block, so that nothing clicks, and what would be too loud
/// together is turned down together.
public sealed class SoundMixer
{
    const float Ceiling = .97f;

    readonly Lock gate = new();
    readonly List<Voice> voices = [];
    float level = 1;

    internal Lock Gate => gate;

    internal void Add(Voice voice) { lock (gate) voices.Add(voice); }

    /// The next piece of the mix, left and right in turn.
    public void Mix(Span<float> block)
    {
        block.Clear();
        lock (gate)
        {
            foreach (var voice in voices) Add(voice, block);
            voices.RemoveAll(static v => v.Over);
        }
        Limit(block);
    }

    /// Lets time pass without mixing anything.
    public void Skip(double seconds)
    {
        long count = (long)Math.Round(seconds * AudioClip.Rate);
        lock (gate)
        {
            foreach (var voice in voices)
            {
                int frames = voice.Clip.Frames;                     // may become less, even none, at any moment
                if (voice.Ending || frames == 0) voice.Over = true;
                if (voice.Paused || voice.Over) continue;
                long run = count - voice.Delay;
                voice.Delay = Math.Max(0, -run);
                if (run <= 0) continue;
                voice.At += run;
                if (voice.At < frames) continue;
                if (voice.Loop) voice.At %= frames;
                else voice.Over = true;
            }
            voices.RemoveAll(static v => v.Over);
        }
    }

    static void Add(Voice voice, Span<float> block)
    {
        if (voice.Clip.IsEmpty || voice.Ending && (voice.Paused || voice.Delay > 0))
        {
            voice.Over = true;
            return;
        }
        if (voice.Paused) return;
        int frames = block.Length / 2, from = (int)Math.Min(frames, voice.Delay);
        voice.Delay -= from;
        if (from == frames) return;

        float left = voice.Ending ? 0 : voice.Left, right = voice.Ending ? 0 : voice.Right;
        // A sound that begins at its beginning keeps its attack.
        if (voice.LeftNow < 0) (voice.LeftNow, voice.RightNow) = voice.At == 0 ? (left, right) : (0, 0);
        float leftStep = (left - voice.LeftNow) / (frames - from), rightStep = (right - voice.RightNow) / (frames - from);

        while (from < frames && Next(voice, frames - from) is { IsEmpty: false } piece)
        {
            Add(piece, voice.Clip.Channels, block[(from * 2)..], ref voice.LeftNow, leftStep, ref voice.RightNow, rightStep);
            from += piece.Length / voice.Clip.Channels;
        }
        (voice.LeftNow, voice.RightNow) = (left, right);
        if (voice.Ending) voice.Over = true;
    }

    /// The next frames of its clip, at most so many. None at the end, or while they are not unpacked.
    static ReadOnlySpan<short> Next(Voice voice, int most)
    {
        var clip = voice.Clip;
        if (clip.Packed is { } packed)
        {
            var piece = (voice.Stream ??= new(clip, packed)).Read(ref voice.At, most, voice.Loop);
            voice.Over = piece.IsEmpty;
            return piece;
        }
        // First how much is there, then where: the samples may be replaced by more at any moment, or by none.
        int there = clip.Ready;
        var samples = clip.Samples;
        there = Math.Min(there, samples.Length / clip.Channels);
        if (there < clip.Frames && voice.At >= there) return [];        // go on in the next block
        if (voice.At >= there)
        {
            voice.Over = !voice.Loop || there == 0;
            if (voice.Over) return [];
            voice.At = 0;
        }
        int at = (int)voice.At, run = Math.Min(most, there - at);
        voice.At += run;
        return samples.AsSpan(at * clip.Channels, run * clip.Channels);
    }

    static void Add(ReadOnlySpan<short> from, int channels, Span<float> to, ref float left, float leftStep, ref float right, float rightStep)
    {
        const float scale = 1f / short.MaxValue;
        float l = left * scale, r = right * scale, ls = leftStep * scale, rs = rightStep * scale;
        if (channels == 2)
        {
            to = to[..from.Length];
            for (int i = 0; i + 1 < from.Length; i += 2, l += ls, r += rs)
            {
                to[i] += from[i] * l;
                to[i + 1] += from[i + 1] * r;
            }
        }
        else
        {
            to = to[..(from.Length * 2)];
            for (int i = 0; i < from.Length; i++, l += ls, r += rs)
            {
                to[i * 2] += from[i] * l;
                to[i * 2 + 1] += from[i] * r;
            }
        }
        left += leftStep * (from.Length / channels);
        right += rightStep * (from.Length / channels);
    }

    /// Down before the first sample that would be too loud, up again within half a second.
    void Limit(Span<float> block)
    {
        float peak = 0;
        int ramp = block.Length;
        for (int i = 0; i < block.Length; i++)
        {
            float loud = Math.Abs(block[i]);
            if (loud > peak) peak = loud;
            if (loud * level > Ceiling && i < ramp) ramp = i;
        }
        float recovered = Math.Min(1, level + (float)block.Length / AudioClip.Rate);
        float wanted = Math.Min(recovered, peak > Ceiling ? Ceiling / peak : 1);
        if (wanted >= 1 && level >= 1) return;
        for (int i = 0; i < block.Length; i++) block[i] *= i < ramp ? level + (wanted - level) * i / ramp : wanted;
        level = wanted;
    }
}
