namespace Engine;

/// A sound. A short one unpacks itself on another thread and can be played from the first moment: unpacking is far ahead
/// of the ear. A long one stays packed, and each voice unpacks what it needs.
[Asset("ogg", "mp3", "wav", Background = true)]
public sealed class AudioClip : EngineObject
{
    /// Frames a second of every clip and of the mix.
    public const int Rate = 48000;
    /// Held unpacked, half a minute of music takes as much memory as all effects of a battle.
    const double LongestHeld = 8;

    // Replaced by a longer one while it grows; the mixing thread takes whatever stands there.
    volatile short[] samples;
    volatile int ready, frames;
    bool isDamaged;
    readonly Lock gate = new();

    AudioClip(int channels, int frames, short[] samples)
    {
        Channels = channels;
        this.frames = frames;
        this.samples = samples;
    }

    /// From finished samples, one frame after the other.
    public AudioClip(string name, int channels, short[] samples) : this(channels, samples.Length / channels, samples)
    {
        Name = name;
        ready = frames;
    }

    /// 1 or 2.
    public int Channels { get; }
    public int Frames => frames;
    public double Length => (double)frames / Rate;
    public bool IsEmpty => frames == 0;
    public Task Unpacked { get; private set; } = Task.CompletedTask;

    internal int Ready => ready;
    internal short[] Samples => samples;
    /// The file of a long one.
    internal byte[]? Packed { get; private set; }

    /// What is no sound becomes an empty clip and one line in the log.
    public static AudioClip Read(AssetData data)
    {
        try
        {
            var file = SoundFile.Open(data.Bytes);
            int channels = Math.Min(2, file.Channels);
            if (file.Seconds > LongestHeld) return new(channels, (int)(file.Seconds * Rate), []) { Name = data.Name, Packed = data.Bytes };
            // As long as the file says, if its size can hold that at all: two kilobytes a second are less than any has.
            double seconds = Math.Min(file.Seconds, data.Bytes.Length / 2000.0);
            var clip = new AudioClip(channels, (int)Math.Min(int.MaxValue, file.Seconds * Rate), new short[((int)(seconds * Rate) + 64) * channels]) { Name = data.Name };
            clip.Unpacked = Task.Run(() => clip.Unpack(file));
            return clip;
        }
        catch (Exception e)
        {
            Log.Error($"{data.File} is no sound that can be read: {e.Message}");
            return new AudioClip(1, 0, []);
        }
    }

    void Unpack(SoundFile file)
    {
        try
        {
            var resampler = new Resampler(file.Rate, file.Channels, Channels);
            var block = new float[4096 * file.Channels];
            using (file)
                for (int count; (count = file.Read(block)) > 0 && !IsDestroyed;) resampler.Push(block.AsSpan(0, count), Append);
            resampler.End(Append);
        }
        catch (Exception e)
        {
            TellDamage(e, ready);
        }
        lock (gate)
        {
            frames = ready;
            // It may have grown by doubling. A little room to spare is cheaper than a copy of every sound.
            if (samples.Length > ready * Channels * 1.1) samples = samples.AsSpan(0, ready * Channels).ToArray();
        }
    }

    /// Once, however often it is played.
    internal void TellDamage(Exception e, long frame)
    {
        if (!isDamaged) Log.Error($"the sound {Name} is damaged after {(double)frame / Rate:0.0} s: {e.Message}");
        isDamaged = true;
    }

    void Append(ReadOnlySpan<float> frame)
    {
        lock (gate)
        {
            if (IsDestroyed) return;
            int at = ready * Channels;
            if (at + Channels > samples.Length)
            {
                var longer = new short[samples.Length * 2];
                samples.CopyTo(longer, 0);
                samples = longer;
            }
            for (int i = 0; i < Channels; i++) samples[at + i] = Sample(frame[i]);
            ready++;
        }
    }

    internal static short Sample(float value) => (short)(Math.Clamp(value, -1, 1) * short.MaxValue);

    protected internal override void MarkDestroyed()
    {
        lock (gate)
        {
            base.MarkDestroyed();
            (samples, Packed) = ([], null);
            ready = frames = 0;
        }
    }
}
