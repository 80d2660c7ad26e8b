namespace Engine;

/// A long sound for one voice, unpacked as it is heard. All happens in the mixing thread: a block takes a hundredth of the
/// time that it lasts.
sealed class SoundStream
{
    const int Block = 1024;

    readonly AudioClip clip;
    readonly SoundFile file;
    readonly Resampler resampler;
    readonly float[] block;
    /// What is unpacked: `there` frames, the first of them at `from`. In the clip that one stands at `at`.
    short[] samples = new short[Block * 8];
    int from, there;
    long at;
    /// The file has nothing more, or nothing at all.
    bool isOver, isBarren = true;

    public SoundStream(AudioClip clip, byte[] packed)
    {
        this.clip = clip;
        file = SoundFile.Open(packed);
        resampler = new(file.Rate, file.Channels, clip.Channels);
        block = new float[Block * file.Channels];
    }

    /// The next frames from `place` on, at most so many, and moves `place` behind them. None at the end. A loop runs over its
    /// seam without a break.
    public ReadOnlySpan<short> Read(ref long place, int most, bool loops)
    {
        try
        {
            if (place != at) Seek(place);
            while (there == 0 && !isOver) Unpack(loops);
        }
        catch (Exception e)
        {
            clip.TellDamage(e, at);
            (there, isOver) = (0, true);
        }
        int count = Math.Min(most, there);
        var frames = samples.AsSpan(from * clip.Channels, count * clip.Channels);
        (from, there, at) = (from + count, there - count, at + count);
        if (loops && at >= clip.Frames) at -= clip.Frames;
        place = at;
        return frames;
    }

    void Seek(long place)
    {
        file.Seek((double)place / AudioClip.Rate);
        (at, there, isOver) = (place, 0, false);
    }

    void Unpack(bool loops)
    {
        from = 0;
        int count = file.Read(block);
        if (count > 0) resampler.Push(block.AsSpan(0, count), Append);
        else if (loops && !isBarren) file.Seek(0);
        else
        {
            resampler.End(Append);
            isOver = true;
        }
        isBarren = count == 0;
    }

    void Append(ReadOnlySpan<float> frame)
    {
        int end = there++ * frame.Length;
        if (end + frame.Length > samples.Length) Array.Resize(ref samples, samples.Length * 2);
        for (int i = 0; i < frame.Length; i++) samples[end + i] = AudioClip.Sample(frame[i]);
    }
}
