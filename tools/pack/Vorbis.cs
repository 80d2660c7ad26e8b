using System.Runtime.CompilerServices;
using OggVorbisEncoder;

namespace Pack;

/// Packs what recipes make of tones: uncompressed sounds were nearly all that a player had to download.
public static class Vorbis
{
    /// From -0.1 to 1. Noise keeps its bands down to the least.
    public const float Notes = .1f, Noise = -.1f;
    const int Block = 1024;
    /// Frames that are gone from the beginning afterwards: the format builds each block upon the one before.
    const int Lost = 512;

    /// One after another: the encoder's tables are the same for all, and each quality writes into them.
    [MethodImpl(MethodImplOptions.Synchronized)]
    public static byte[] Pack(byte[] sound, float quality = Notes)
    {
        using var file = SoundFile.Open(sound);
        var info = VorbisInfo.InitVariableBitRate(file.Channels, file.Rate, quality);
        var stream = new OggStream(1);          // the same sound gives the same bytes
        var packed = new MemoryStream();
        stream.PacketIn(HeaderPacketBuilder.BuildInfoPacket(info));
        stream.PacketIn(HeaderPacketBuilder.BuildCommentsPacket(new Comments()));
        stream.PacketIn(HeaderPacketBuilder.BuildBooksPacket(info));
        Write(force: true);

        var state = ProcessingState.Create(info);
        float[][] tracks = Read(file);
        // The end leads into the beginning, so that a loop has no seam.
        Add([.. tracks.Select(track => Enumerable.Range(0, Lost).Select(i => track[^(1 + (Lost - 1 - i) % track.Length)]).ToArray())]);
        for (int at = 0; at < tracks[0].Length; at += Block) Add([.. tracks.Select(track => track[at..Math.Min(at + Block, track.Length)])]);
        state.WriteEndOfStream();
        Drain();
        Write(force: true);
        return packed.ToArray();

        void Add(float[][] piece)
        {
            state.WriteData(piece, piece[0].Length);
            Drain();
        }

        void Drain()
        {
            while (!stream.Finished && state.PacketOut(out var packet))
            {
                stream.PacketIn(packet);
                Write(force: false);
            }
        }

        void Write(bool force)
        {
            while (stream.PageOut(out var page, force))
            {
                packed.Write(page.Header);
                packed.Write(page.Body);
            }
        }
    }

    /// Each channel by itself.
    static float[][] Read(SoundFile file)
    {
        var samples = new List<float>();
        var block = new float[Block * file.Channels];
        while (file.Read(block) is > 0 and var read) samples.AddRange(block.AsSpan(0, read));
        return [.. Enumerable.Range(0, file.Channels).Select(channel => samples.Where((_, i) => i % file.Channels == channel).ToArray())];
    }
}
