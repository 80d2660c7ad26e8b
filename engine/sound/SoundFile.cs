using System.Buffers.Binary;
using NLayer;
using NVorbis;

namespace Engine;

/// A sound file of one of three kinds, told by its first bytes, read block by block.
abstract class SoundFile : IDisposable
{
    /// Nothing that we play is longer; a damaged header may say so.
    const double MostSeconds = 3600;

    public int Channels { get; private set; }
    public int Rate { get; private set; }
    public double Seconds { get; private set; }

    /// Fills with whole frames, -1 to 1; 0 at the end.
    public abstract int Read(float[] block);
    /// The next block begins there.
    public abstract void Seek(double seconds);
    public virtual void Dispose() { }

    public static SoundFile Open(byte[] bytes)
    {
        SoundFile file = bytes.AsSpan() switch
        {
            [(byte)'O', (byte)'g', (byte)'g', (byte)'S', ..] => new Ogg(bytes),
            [(byte)'R', (byte)'I', (byte)'F', (byte)'F', ..] => new Wav(bytes),
            [(byte)'I', (byte)'D', (byte)'3', ..] or [0xff, >= 0xe0, ..] => new Mp3(bytes),
            _ => throw new InvalidDataException("neither Ogg nor MP3 nor WAV"),
        };
        if (file.Channels is < 1 or > 8 || file.Rate is < 4000 or > 384_000 || !(file.Seconds is >= 0 and <= MostSeconds))
            throw new InvalidDataException($"{file.Channels} channels, {file.Rate} Hz, {file.Seconds} s");
        return file;
    }

    /// To unpack it takes tables that take ten milliseconds to build. How long it is stands in the first page and the last.
    sealed class Ogg : SoundFile
    {
        readonly byte[] bytes;
        VorbisReader? opened;

        public Ogg(byte[] bytes)
        {
            this.bytes = bytes;
            int head = bytes.AsSpan().IndexOf("\u0001vorbis"u8), last = bytes.AsSpan().LastIndexOf("OggS"u8);
            if (head < 0 || head + 16 > bytes.Length || last + 14 > bytes.Length) throw new InvalidDataException("no Vorbis in it");
            Channels = bytes[head + 11];
            Rate = BinaryPrimitives.ReadInt32LittleEndian(bytes.AsSpan(head + 12));
            Seconds = BinaryPrimitives.ReadInt64LittleEndian(bytes.AsSpan(last + 6)) / (double)Rate;
        }

        VorbisReader Reader => opened ??= new VorbisReader(new MemoryStream(bytes));

        public override int Read(float[] block) => Reader.ReadSamples(block, 0, block.Length);
        public override void Seek(double seconds) => Reader.SeekTo((long)(seconds * Rate));
        public override void Dispose() => opened?.Dispose();
    }

    sealed class Mp3 : SoundFile
    {
        readonly MpegFile reader;

        public Mp3(byte[] bytes)
        {
            reader = new MpegFile(new MemoryStream(bytes));
            (Channels, Rate, Seconds) = (reader.Channels, reader.SampleRate, reader.Duration.TotalSeconds);
        }

        public override int Read(float[] block) => reader.ReadSamples(block, 0, block.Length);
        public override void Seek(double seconds) => reader.Time = TimeSpan.FromSeconds(seconds);
        public override void Dispose() => reader.Dispose();
    }

    /// Plain samples of 8, 16, 24 or 32 bits, or floats.
    sealed class Wav : SoundFile
    {
        readonly byte[] bytes;
        readonly int size, begin, end;
        readonly bool floats;
        int at;

        public Wav(byte[] bytes)
        {
            this.bytes = bytes;
            for (int chunk = 12; chunk + 8 <= bytes.Length;)
            {
                var head = bytes.AsSpan(chunk);
                int length = (int)Math.Min(BinaryPrimitives.ReadUInt32LittleEndian(head[4..]), (uint)(bytes.Length - chunk - 8));
                if (head.StartsWith("fmt "u8) && length >= 16)
                {
                    int format = Word(8);
                    if (format == 0xfffe && length >= 26) format = Word(32);
                    if (format is not (1 or 3)) throw new InvalidDataException($"WAV format {format}");
                    floats = format == 3;
                    Channels = Word(10);
                    Rate = BinaryPrimitives.ReadInt32LittleEndian(head[12..]);
                    size = Word(22) / 8;
                }
                else if (head.StartsWith("data"u8))
                {
                    at = chunk + 8;
                    end = at + length;
                }
                chunk += 8 + length + (length & 1);

                int Word(int offset) => BinaryPrimitives.ReadUInt16LittleEndian(bytes.AsSpan(chunk + offset));
            }
            if (size is < 1 or > 4 || floats && size != 4 || Channels == 0 || Rate == 0 || end == 0) throw new InvalidDataException("an incomplete WAV file");
            Seconds = (double)(end - at) / size / Channels / Rate;
            begin = at;
        }

        public override int Read(float[] block)
        {
            int count = Math.Min(block.Length, (end - at) / size);
            count -= count % Channels;
            for (int i = 0; i < count; i++, at += size)
            {
                var sample = bytes.AsSpan(at);
                block[i] = size switch
                {
                    1 => (sample[0] - 128) / 128f,
                    2 => BinaryPrimitives.ReadInt16LittleEndian(sample) / 32768f,
                    3 => (sample[0] | sample[1] << 8 | (sbyte)sample[2] << 16) / 8388608f,
                    _ => floats ? BinaryPrimitives.ReadSingleLittleEndian(sample) : BinaryPrimitives.ReadInt32LittleEndian(sample) / 2147483648f,
                };
            }
            return count;
        }

        public override void Seek(double seconds) => at = Math.Min(end, begin + (int)(seconds * Rate) * Channels * size);
    }

    /// A WAV file with samples of 16 bits.
    public static byte[] ToWav(ReadOnlySpan<float> samples, int channels, int rate)
    {
        var file = new byte[44 + samples.Length * 2];
        using var writer = new BinaryWriter(new MemoryStream(file));
        writer.Write("RIFF"u8);
        writer.Write(file.Length - 8);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)channels);
        writer.Write(rate);
        writer.Write(rate * channels * 2);
        writer.Write((short)(channels * 2));
        writer.Write((short)16);
        writer.Write("data"u8);
        writer.Write(samples.Length * 2);
        foreach (float sample in samples) writer.Write((short)MathF.Round(Math.Clamp(sample, -1, 1) * short.MaxValue));
        return file;
    }
}

/// Brings frames to the rate and the channels of a clip, with a smooth curve through each four.
sealed class Resampler(int rate, int from, int to)
{
    readonly double step = (double)rate / AudioClip.Rate;
    readonly float[] past = new float[4 * 2];
    double at;
    int seen;

    public delegate void Sink(ReadOnlySpan<float> frame);

    public void Push(ReadOnlySpan<float> block, Sink sink)
    {
        Span<float> frame = stackalloc float[2];
        for (int i = 0; i + from <= block.Length; i += from)
        {
            if (to == 2) (frame[0], frame[1]) = (block[i], block[i + 1]);
            else frame[0] = block[i];
            Push(frame[0], frame[1], sink);
        }
    }

    public void End(Sink sink)
    {
        if (rate == AudioClip.Rate) return;
        Push(0, 0, sink);
        Push(0, 0, sink);
    }

    void Push(float left, float right, Sink sink)
    {
        Span<float> frame = [left, right];
        if (rate == AudioClip.Rate)
        {
            sink(frame[..to]);
            return;
        }
        past.AsSpan(2).CopyTo(past);
        (past[6], past[7]) = (left, right);
        if (++seen < 3) return;                          // the curve runs between the middle two
        for (; at < 1; at += step)
        {
            for (int c = 0; c < to; c++) frame[c] = Curve(past[c], past[2 + c], past[4 + c], past[6 + c], (float)at);
            sink(frame[..to]);
        }
        at -= 1;
    }

    static float Curve(float a, float b, float c, float d, float t) =>
        b + .5f * t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));
}
