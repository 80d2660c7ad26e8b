/*
 * Checks how frames are packed, and how DefaultDataPack cuts a byte stream back into bodies.
 * PushData takes a chunk and returns how many bodies are waiting, or -1 for a broken head; GetData
 * hands them out in order until it gives null. The local Frame builds input by hand, so the
 * reading side is not tested with the packer's own output.
 */
using System.Buffers.Binary;

namespace Tests;

public class FrameTests
{
    /// <summary>
    /// The length is big-endian and counts the head as well: a body of 2 bytes gives 03 01 00 06.
    /// </summary>
    static byte[] Frame(byte[] body)
    {
        byte[] frame = [3, 1, 0, 0, .. body];
        BinaryPrimitives.WriteUInt16BigEndian(frame.AsSpan(2), (ushort)frame.Length);
        return frame;
    }

    [Fact]
    public void Frames_survive_any_cut()
    {
        var random = new Random(1);
        var bodies = Enumerable.Range(0, 400).Select(i =>
        {
            // Eight bodies have the greatest size, 32,763, which makes a frame of 0x7FFF bytes;
            // others may be empty.
            var body = new byte[i % 50 == 0 ? 32763 : random.Next(40)];
            random.NextBytes(body);
            return body;
        }).ToList();
        var stream = bodies.SelectMany(Frame).ToArray();
        var packer = new DefaultDataPack();
        var got = new List<byte[]>();
        for (var at = 0; at < stream.Length;)
        {
            var part = Math.Min(random.Next(3) == 0 ? random.Next(4096) : random.Next(9), stream.Length - at);
            // The extra 0xFF lies beyond the given length and must not be read. A part may also be
            // 0 bytes long.
            Assert.True(packer.PushData([.. stream.AsSpan(at, part), 0xFF], part) >= 0);
            while (packer.GetData() is { } body) got.Add(body);
            at += part;
        }
        Assert.Equal(bodies, got);
    }

    [Theory]
    [InlineData("04010008")]
    [InlineData("03010003")]
    [InlineData("03018000")]
    public void A_broken_frame_is_told_and_forgotten(string head)
    {
        using var log = new LogWatch();
        var packer = new DefaultDataPack();
        byte[] good = Frame([1, 2]), bad = Convert.FromHexString(head);
        // 13 is 6 bytes of good frame, 4 of bad head and 3 of rubbish. Two bytes of head alone are
        // too few to judge, hence 0 below.
        Assert.Equal(-1, packer.PushData([.. good, .. bad, 0, 0, 0], 13));
        Assert.Equal(0, new DefaultDataPack().PushData(bad, 2));
        // What came before the break is still there, and the next chunk is cut from its first byte.
        Assert.Equal(2, packer.PushData(good, good.Length));
        // The same when the head itself was torn.
        Assert.Equal(2, packer.PushData(bad, 2));
        Assert.Equal(-1, packer.PushData(bad[2..], 2));
        Assert.Equal(3, packer.PushData(good, good.Length));
    }

    [Fact]
    public void Heads_and_frames_go_out_as_the_servers_expect()
    {
        var body = new byte[12];
        new ZERER_GameLogicDataPack().Pack(body, 0x1234);
        Assert.Equal("34000000", Convert.ToHexString(body, 0, 4));
        new DefaultLogicPacker().Pack(body, 0x1234);
        Assert.Equal("03003412", Convert.ToHexString(body, 0, 4));
        new UlmoLogicDataPack().Pack(body, 0x5678);
        // The body is not cleared in between: 3412 is left from the packer before, and this one
        // puts its type behind it.
        Assert.Equal("030034127856", Convert.ToHexString(body, 0, 6));
        Assert.Equal("03010010", Convert.ToHexString(new DefaultDataPack().Pack(body, new DefaultAesDec().IsEnc()), 0, 4));
        Assert.Equal("03000010", Convert.ToHexString(new UlmoDataPack().Pack(body, new UlmoAesDec().IsEnc()), 0, 4));
        Assert.Throws<ArgumentException>(() => new DefaultDataPack().Pack(new byte[32764], false));
        Assert.ThrowsAny<ArgumentException>(() => new UlmoLogicDataPack().UnPack(new byte[11]));
    }

    [Fact]
    public void Outgoing_frames_are_used_again()
    {
        var first = new DefaultDataPack().Pack([1, 2, 3], false);
        // A released frame may be handed out again at once, so its former user must not touch it
        // any more.
        ClassObjectPoolForByteArray.pool.Release(first);
        Assert.Same(first, new DefaultDataPack().Pack([4, 5, 6], false));
    }
}
