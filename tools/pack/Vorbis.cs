using OggVorbisEncoder;

namespace Pack;

/// Packs what recipes make of tones: uncompressed sounds were nearly all that a player had to download.
static class Vorbis
{
    /// From 0 to 1.
    const float Quality = .3f;
    const int Block = 1024;

    public static byte[] Pack(byte[] sound)
    {
        using var file = SoundFile.Open(sound);
        var info = VorbisInfo.InitVariableBitRate(file.Channels, file.Rate, Quality);
        var stream = new OggStream(1);          // the same sound gives the same bytes
        var packed = new MemoryStream();
        stream.PacketIn(HeaderPacketBuilder.BuildInfoPacket(info));
        stream.PacketIn(HeaderPacketBuilder.BuildCommentsPacket(new Comments()));
        stream.PacketIn(HeaderPacketBuilder.BuildBooksPacket(info));
        Write(force: true);

        var state = ProcessingState.Create(info);
        var block = new float[Block * file.Channels];
        while (file.Read(block) is > 0 and var read)
        {
            int length = read / file.Channels;
            state.WriteData([.. Enumerable.Range(0, file.Channels).Select(channel => Every(block, channel, file.Channels, length))], length);
            Drain();
        }
        state.WriteEndOfStream();
        Drain();
        Write(force: true);
        return packed.ToArray();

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

    static float[] Every(float[] block, int channel, int channels, int length)
    {
        var one = new float[length];
        for (int i = 0; i < length; i++) one[i] = block[i * channels + channel];
        return one;
    }
}
