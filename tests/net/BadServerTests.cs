using System.Net;
using System.Net.Sockets;
using Peers;

namespace Tests;

/// Whatever a server does, the client goes on.
public class BadServerTests
{
    /// Each kind of frame that a server sends, with the record that reads it.
    static readonly (string Frame, Func<byte[], object> Read)[] samples =
    [
        ("030100180300040000000000000000000a00000000000000", XConvert.ToObject<ServerUdpInfoRes>),
        ("0301002003004f000000000000000000000000000f0000000000000000000000", XConvert.ToObject<FishMainInfoResDef>),
        ("03010028a000b90b000000000700000000000000e2040000d4feffff6400000064000000b0040000", XConvert.ToObject<MonsterCreateNoticeDef>),
        ("0301003406010100000039306400000000000000000000000000000000000000b90b000007000000d00700000000000000000000", XConvert.ToObject<UdpShotNetReqDef>),
        (Convert.ToHexString(FrameServer.Client.Frame(Body.Room(65038, 160).Text(16, 16, "玩家"))), body =>
        {
            var at = 0;
            for (var left = XConvert.ToObject<PlayerInfoNoticeDef>(body, ref at, true).cPlayerNum; left > 0; left--) XConvert.ToObject<PlayerInfoResExtraDef>(body, ref at, true);
            return at;
        }),
        (Convert.ToHexString(FrameServer.Client.Frame([1, 0, 0, 0, 5, 0, 0, 0, .. "{ok:}"u8])), XConvert.ToObject<HandleMsgJsonRes>),
    ];

    [Fact]
    public void A_million_mutated_frames_change_nothing()
    {
        using var world = new TestWorld();
        var random = new Random(3);
        var frames = samples.Select(s => Convert.FromHexString(s.Frame)).ToArray();
        var packer = new DefaultDataPack();
        int refused = 0, bodies = 0, lost = 0;
        var before = GC.GetTotalMemory(true);
        for (var i = 0; i < 1_000_000; i++)
        {
            var kind = random.Next(frames.Length);
            var frame = frames[kind].AsSpan().ToArray();
            for (var n = random.Next(4); n > 0; n--) frame[random.Next(300) == 0 ? random.Next(4) : random.Next(4, frame.Length)] = (byte)random.Next(256);
            var length = random.Next(500) == 0 ? random.Next(frame.Length) : frame.Length;
            if (packer.PushData(frame, length) < 0)
            {
                lost++;
                packer = new DefaultDataPack();         // as a new connection does
            }
            while (packer.GetData() is { } body)
            {
                bodies++;
                try { samples[kind].Read(body); }
                catch (RecordException) { refused++; }
            }
        }
        Assert.True(bodies > 300_000 && lost > 1000 && refused > 1000, $"{bodies} bodies, {refused} refused, {lost} lost");
        Assert.InRange(GC.GetTotalMemory(true) - before, long.MinValue, 8 << 20);
    }

    static SocketDispatcher Connect(TestWorld world, TcpListener server, out TcpClient peer)
    {
        server.Start();
        var dispatcher = new SocketDispatcher("k", new DefaultAesDec(), new DefaultDataPack(), new DefaultLogicPacker(), null);
        dispatcher.Reach(world, ((IPEndPoint)server.LocalEndpoint).Port);
        peer = server.AcceptTcpClient();
        return dispatcher;
    }

    [Fact]
    public void A_flood_waits_outside()
    {
        const int Size = 32_000, Count = 6000;          // three times what may wait inside
        using var world = new TestWorld();
        using var server = new TcpListener(IPAddress.Loopback, 0);
        var dispatcher = Connect(world, server, out var peer);
        var sent = 0;
        Task.Run(() =>
        {
            for (; sent < Count; sent++) peer.GetStream().Write(FrameServer.Client.Frame(Body.Room(5, Size).I32(8, sent)));
        });
        int last;
        do
        {
            last = sent;
            Thread.Sleep(500);
        } while (sent == 0 || sent != last);
        Assert.InRange(sent, 1, Count * 2 / 3);

        var got = 0;
        world.Until(() =>
        {
            while (dispatcher.GetMsg() is { } message) Assert.Equal(got++, BitConverter.ToInt32(message.pMsg, 8));
            return got == Count;
        }, "the rest of the flood");
        dispatcher.Close();
    }

    [Fact]
    public void Half_a_frame_for_ever_holds_nobody_up()
    {
        using var world = new TestWorld();
        using var server = new TcpListener(IPAddress.Loopback, 0);
        var dispatcher = Connect(world, server, out var peer);
        peer.GetStream().Write([3, 1, 0x7F, 0xFF]);
        for (var i = 0; i < 200; i++)
        {
            peer.GetStream().Write([1]);
            world.Frame();
            Assert.Null(dispatcher.GetMsg());
        }
        Assert.Equal(16, dispatcher.SendMsg(new KeepAliveDef(), 65281));
        dispatcher.Close();
    }

    [Fact]
    public void A_server_that_reads_nothing_is_given_up()
    {
        using var world = new TestWorld();
        using var server = new TcpListener(IPAddress.Loopback, 0);
        var dispatcher = Connect(world, server, out _);
        var big = new byte[32_000];
        int result, sends = 0;
        while ((result = dispatcher.SendMsg(big, 5)) > 0) Assert.True(++sends < 10_000);
        Assert.Equal(-3, result);
        Assert.Equal("socketLinkSuccess", dispatcher.GetSocketStatus()!.m_strMsgType);
        Assert.Equal("socketNotLink", dispatcher.GetSocketStatus()!.m_strMsgType);
    }

    [Fact]
    public void Receiving_makes_no_garbage_but_bodies_and_records()
    {
        const int Count = 20_000;
        using var world = new TestWorld();
        using var server = new TcpListener(IPAddress.Loopback, 0);
        var dispatcher = Connect(world, server, out var peer);
        var stream = Enumerable.Repeat(Convert.FromHexString(samples[2].Frame), Count).SelectMany(f => f).ToArray();

        double Take()
        {
            var before = GC.GetTotalAllocatedBytes(true);
            peer.GetStream().WriteAsync(stream);
            for (var left = Count; left > 0;)
            {
                if (dispatcher.GetMsg() is { } message)
                {
                    XConvert.ToObject<MonsterCreateNoticeDef>(message.pMsg);
                    left--;
                }
                else Thread.Yield();
            }
            return (GC.GetTotalAllocatedBytes(true) - before) / (double)Count;
        }
        // An array of 36 bytes and an object of 36 bytes, with their heads. Queues grow only at first, and a busy machine adds its own.
        Assert.Contains(Enumerable.Range(0, 30).Select(_ => Take()), bytes => bytes < 64 + 56 + 12);
        dispatcher.Close();
    }
}
