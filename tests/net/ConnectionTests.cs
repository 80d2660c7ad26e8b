/*
 * Drives the client's socket connection against servers on the loopback address and checks what
 * its user is told, in what order, and what goes over the line. Connect usually builds a dispatch
 * centre under the key "room" with a recording Listener, and the test then lets TestWorld run
 * until the expected events or messages have come. Tests of holding and closing build a
 * SocketDispatcher by hand and poll or drain it themselves. The world is made before the
 * connection and the servers, so it is disposed after them. Events are compared as whole strings,
 * so a changed wording breaks these tests.
 */
using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using Peers;

namespace Tests;

public sealed class ConnectionTests : IDisposable
{
    /// <summary>
    /// Sockets that keep their ports taken until the test ends; closing one earlier would let
    /// another program listen on a port that must stay closed.
    /// </summary>
    readonly List<Socket> held = [];

    /// Remembers all that a connection tells.
    sealed class Listener : IGameLogicMediator
    {
        public readonly List<(int Type, byte[] Body)> Messages = [];
        public readonly List<string> Events = [];
        public int Ticks, Steps;
        public Action<int>? OnMessage;
        public Action<string>? OnEvent;

        public void HandleNetMsg(int iMsgType, byte[] pMsg, int iLen, string strSocketDispatcherKey)
        {
            // Keeps the array it was handed and ignores iLen, so the assertions look at the whole
            // body. The record is added before the callback runs, so a callback that counts
            // Messages already sees the current one.
            Messages.Add((iMsgType, pMsg));
            OnMessage?.Invoke(iMsgType);
        }

        public void HandleInsideMsg(string strMsgType, object? msgContent)
        {
            // Flattens an event to "name content". A SocketDetailInfo is replaced by its
            // errorContent, and null content leaves just the name and a blank.
            Events.Add(strMsgType + " " + (msgContent is SocketDetailInfo detail ? detail.errorContent : msgContent));
            OnEvent?.Invoke(strMsgType);
        }

        public void UpdateFiftyMs() => Ticks++;
        public void FixedUpdateFiftyMs() => Steps++;
        public void Dispose() { }
    }

    /// <summary>
    /// Starts a connection with the listener attached before StartAction, so that it misses nothing
    /// from the first event on. The optional callback changes the settings before Init reads them;
    /// that is how the proxy tests add their lists. The key "room" is what DispatcherUtil later
    /// finds the connection by.
    /// </summary>
    static SimpleMsgDispatchCenter Connect(int port, Listener listener, Action<DispatcherInitInfo>? with = null)
    {
        var info = new DispatcherInitInfo { m_dispatcherKey = "room", m_strIp = "127.0.0.1", m_iPort = (uint)port };
        with?.Invoke(info);
        var centre = new GameObject("connection").AddComponent<SimpleMsgDispatchCenter>();
        centre.Init(info);
        centre.AddMediator(listener);
        centre.StartAction(true, true);
        return centre;
    }

    /// Nobody listens there, and nobody else can come to.
    int ClosedPort()
    {
        // Binding to port 0 lets the system pick a free port. As Listen is not called, a
        // connection attempt is refused, while the bound socket keeps the port from being given to
        // anyone else.
        var door = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        held.Add(door);
        door.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        return ((IPEndPoint)door.LocalEndPoint!).Port;
    }

    public void Dispose() => held.ForEach(door => door.Dispose());

    /// <summary>
    /// Makes a body of type 5 that carries its number in bytes 8 to 11, little-endian, so order and
    /// loss can be read off on arrival. The size must be at least 12, or the number has no room.
    /// </summary>
    static byte[] Numbered(int number, int size)
    {
        byte[] body = Body.Room(5, size);
        BinaryPrimitives.WriteInt32LittleEndian(body.AsSpan(8), number);
        return body;
    }

    [Fact]
    public void A_hundred_thousand_records_cross_in_any_pieces()
    {
        const int Count = 100_000;
        using var world = new TestWorld();
        using var server = new FrameServer { Patience = 60_000 };
        // The tag is both the count so far and the number expected next. A record in its place
        // adds 1, any other adds a million: if 3 is lost, 4 arrives while the tag is 3 and the
        // total can no longer end at Count.
        server.Received += (client, body) => client.Tag = ((int?)client.Tag ?? 0) + (BinaryPrimitives.ReadInt32LittleEndian(body.AsSpan(8)) == ((int?)client.Tag ?? 0) ? 1 : 1_000_000);
        FrameServer.Client? seen = null;
        server.Joined += client =>
        {
            seen = client;
            // The fixed seed gives the same sizes and cuts on each run. The generator passes to
            // the sending task only after the loop below is done with it, so two threads do not
            // use it at once.
            var random = new Random(2);
            var stream = new MemoryStream();
            // Bodies are 12 to 71 bytes long: 12 is the least that holds the number.
            for (var i = 0; i < Count; i++) stream.Write(FrameServer.Client.Frame(Numbered(i, 12 + random.Next(60))));
            var bytes = stream.ToArray();
            Task.Run(() =>
            {
                for (var at = 0; at < bytes.Length;)
                {
                    // Pieces are mostly below 3000 bytes, and about one in ten is drawn from a
                    // range up to 199,999. So a piece may end inside a head or hold thousands of
                    // frames; the minimum stops it at the end of the stream.
                    var part = Math.Min(random.Next(1, random.Next(10) == 0 ? 200_000 : 3000), bytes.Length - at);
                    client.SendRaw(bytes[at..(at + part)]);
                    at += part;
                }
            });
        };
        var listener = new Listener();
        Connect(server.Port, listener);
        world.Until(() => listener.Events.Count > 0, "the connection");

        for (var i = 0; i < Count; i++)
        {
            DispatcherUtil.SendMsg(5, new SitDownReqDef { iTableNum = i });
            // Lets the game run between batches, so sending and receiving overlap instead of
            // following one another.
            if (i % 1000 == 0) world.Frame();
        }
        world.Until(() => listener.Messages.Count == Count, "all records", 60);
        for (var i = 0; i < Count; i++) Assert.Equal(i, BinaryPrimitives.ReadInt32LittleEndian(listener.Messages[i].Body.AsSpan(8)));
        // Waits for "at least", not "exactly": one misplaced record jumps past Count, ends the
        // wait at once and lets the next line show the wrong total.
        world.Until(() => (int?)seen!.Tag >= Count, "the server");
        Assert.Equal(Count, seen!.Tag);
    }

    [Fact]
    public void Nobody_at_the_door()
    {
        using var world = new TestWorld();
        var listener = new Listener();
        var centre = Connect(ClosedPort(), listener);
        world.Until(() => listener.Events.Count > 0, "the refusal");
        // A refusal is told as one event, and sending afterwards gives -1 instead of throwing.
        Assert.Equal(["socketNotLink 代理模式:False连接失败:0"], listener.Events);
        Assert.Equal(-1, centre.m_dispatcher!.SendMsg(new KeepAliveDef(), 65281));

        // The same connection works once the server is there.
        using var server = new FrameServer();
        centre.m_dispatcher.Reach(world, server.Port);
        // SendMsg returns the bytes of the whole frame: 4 for the frame head and 12 for the body.
        Assert.Equal(16, centre.m_dispatcher.SendMsg(new KeepAliveDef(), 65281));
    }

    /// Cuts at every stage: at once, in a frame's head, in its body, after a whole frame, by nonsense on the line.
    [Theory]
    [InlineData("", 0)]
    [InlineData("0301", 0)]
    [InlineData("0301001803000400", 0)]
    [InlineData("030100180300040000000000000000000a00000000000000", 1)]
    [InlineData("030100180300040000000000000000000a000000000000000301", 1)]
    [InlineData("030100180300040000000000000000000a00000000000000485454502F", 1)]
    [InlineData("485454502F312E3120343030", 0)]
    public void A_cut_connection_is_told_once_and_can_be_changed(string last, int messages)
    {
        using var world = new TestWorld();
        using var server = new FrameServer();
        server.Joined += client =>
        {
            // In the third case the head announces 0x18 = 24 bytes but only 8 come, so no message
            // may be delivered. In the fourth all 24 are there and one message is due, even though
            // the line is cut right behind it.
            client.SendRaw(Convert.FromHexString(last));
            // With nonsense the server leaves the line open, so the client has to end the
            // connection by itself.
            if (!last.Contains("48545450", StringComparison.Ordinal)) client.Drop();      // nonsense is enough
        };
        var listener = new Listener();
        var centre = Connect(server.Port, listener);
        world.Until(() => listener.Events.Count == 2, "the cut");
        // Extra frames give a second report of the same cut the time to show up; the next line
        // would then find three events.
        world.Frames(5);
        Assert.Equal([$"socketLinkSuccess 127.0.0.1:{server.Port}", "socketNotLink 异常关闭"], listener.Events);
        Assert.Equal(messages, listener.Messages.Count);
        Assert.Equal(-1, centre.m_dispatcher!.SendMsg(new KeepAliveDef(), 65281));

        using var next = new FrameServer();
        next.Joined += client => client.Send(Numbered(7, 20));
        listener.Events.Clear();
        listener.Messages.Clear();
        // Changing the address reuses the dispatcher under its key. The listener first hears
        // socketNormal with the old address, then the success with the new one, and the number of
        // dispatchers stays 1.
        DispatcherUtil.GetDispatcher("room")!.ChangeConnect("127.0.0.1", (uint)next.Port, "", 0);
        world.Until(() => listener.Messages.Count == 1, "the next server");
        Assert.Equal([$"socketNormal 127.0.0.1:{server.Port}", $"socketLinkSuccess 127.0.0.1:{next.Port}"], listener.Events);
        Assert.Equal(1, DispatcherUtil.GetSocketDispatcherCount());

        // And through the centre, as scripts do it.
        DispatcherUtil.GetDispatcherCenter()!.ChangeConnect("127.0.0.1", (uint)next.Port, "", 0);
        // The server sends its record to each client that joins, so a second message proves that a
        // new connection was made although the address is the same.
        world.Until(() => listener.Messages.Count == 2, "the same server again");
    }

    [Fact]
    public void Closing_says_nothing()
    {
        using var world = new TestWorld();
        using var server = new FrameServer();
        var listener = new Listener();
        Connect(server.Port, listener);
        world.Until(() => listener.Events.Count > 0, "the connection");
        DispatcherUtil.DestorySocketDispatcher("room");
        // Waits until the server has noticed the closing, and then some frames more, so that a
        // late event would be caught. The one event allowed is the success from the start.
        world.Until(() => server.IsEmpty, "the server to see it");
        world.Frames(5);
        Assert.Single(listener.Events);
        Assert.Empty(world.Complaints);
    }

    [Fact]
    public void A_stopped_centre_delivers_nothing_more_but_ends_its_frame()
    {
        using var world = new TestWorld(0.06);              // every frame has its tick
        using var server = new FrameServer();
        server.Joined += client => client.Send(Numbered(0, 12), Numbered(1, 12), Numbered(2, 12));
        var listener = new Listener();
        var centre = Connect(server.Port, listener);
        var ticks = -1;
        // Stops the centre from inside the delivery of the second of three messages, and notes how
        // many ticks there were at that moment.
        listener.OnMessage = _ =>
        {
            if (listener.Messages.Count < 2) return;
            ticks = listener.Ticks;
            centre.Stop();
        };
        world.Until(() => ticks >= 0, "two messages");
        var steps = listener.Steps;
        world.Frames(20);
        // The third message stays undelivered, but the tick of the frame in which Stop was called
        // still comes, hence one more than noted and none in the 20 frames after.
        Assert.Equal((2, ticks + 1), (listener.Messages.Count, listener.Ticks));
        // Fixed steps go on after Stop: 20 frames of 0.06 s are 1.2 s, which makes 24 steps of 50
        // ms. One step either way is allowed for where the count began.
        Assert.Equal(steps + 24, listener.Steps, 1d);
    }

    [Fact]
    public void Missed_ticks_follow_one_a_frame_whatever_the_wall_clock_does()
    {
        using var world = new TestWorld(0.02);
        using var server = new FrameServer();
        var listener = new Listener();
        Connect(server.Port, listener);
        world.Frame();
        Assert.Equal(1, listener.Ticks);
        // Sets the wall clock far back. Ticks must follow the game's time, or they would now
        // stall.
        world.Clock.SetWall(new DateTime(2001, 1, 1));
        world.Frames(100);
        // The first frame gave one tick, and 100 frames of 0.02 s are 2 s, or 40 ticks more; the
        // range leaves one on either side for rounding.
        Assert.InRange(listener.Ticks, 40, 42);
        var before = listener.Ticks;
        // Half a second is worth ten ticks, but a frame delivers one. The rest stay owed: the next
        // five short frames, worth only two ticks by themselves, bring one each, which makes 1 + 5
        // = 6.
        world.Frame(0.5);
        Assert.Equal(before + 1, listener.Ticks);
        world.Frames(5);
        Assert.Equal(before + 6, listener.Ticks);
    }

    [Fact]
    public void A_server_that_never_stops_talking_lets_the_frame_end()
    {
        const int Count = 1000;
        using var world = new TestWorld();
        using var server = new FrameServer();
        server.Joined += client => client.Send([.. Enumerable.Range(0, Count + 1).Select(i => Numbered(i, 12))]);
        // Handling a message costs a millisecond on the test's clock. All 1001 in one frame would
        // take about a second, far above the 0.3 s allowed below.
        var listener = new Listener { OnMessage = _ => world.Clock.Advance(.001) };
        // Holds back the network work while the records pile up. The switch is static, so it has
        // to be turned on again before the test goes on.
        SimpleMsgDispatchCenter.netEnabled = false;
        Connect(server.Port, listener);
        Thread.Sleep(200);                                  // all of it is there when the frame begins
        SimpleMsgDispatchCenter.netEnabled = true;
        var longest = 0d;
        // The condition turns a frame itself in order to measure it, and keeps the longest.
        // Messages left over from one frame must come in later ones, complete and in order.
        world.Until(() =>
        {
            var before = Time.Real;
            world.Frame();
            longest = Math.Max(longest, Time.Real - before);
            return listener.Messages.Count > Count;
        }, "all of it");
        Assert.InRange(longest, 0, .3);
        Assert.Equal(Enumerable.Range(0, Count + 1), listener.Messages.Select(m => BinaryPrimitives.ReadInt32LittleEndian(m.Body.AsSpan(8))));
    }

    [Fact]
    public void A_receiver_that_fails_keeps_nothing_from_the_others()
    {
        using var world = new TestWorld();
        using var server = new FrameServer();
        server.Joined += client => client.Send(Numbered(0, 12), Numbered(1, 12));
        // Throws on messages and on events alike, after the listener has recorded them, so the
        // counts still show what was delivered.
        var bad = new Listener { OnMessage = _ => throw new InvalidOperationException("bad"), OnEvent = _ => throw new InvalidOperationException("worse") };
        var good = new Listener();
        Connect(server.Port, bad).AddMediator(good);      // too late for messages, in time for ticks
        world.Until(() => bad.Messages.Count == 2, "the messages");
        Assert.Empty(good.Messages);
        Assert.True(good.Ticks > 0);
        // Two messages and one event make three logged exceptions. They are sorted before
        // comparing, so the test does not depend on the order in which they were logged.
        Assert.Equal(["bad", "bad", "worse"], world.LogEntries.Where(e => e.Kind == LogKind.Exception).Select(e => e.Message.Split(": ")[1]).Order());
    }

    [Fact]
    public void Held_messages_keep_their_order()
    {
        using var world = new TestWorld();
        using var server = new FrameServer();
        server.Joined += client => client.Send(Body.Room(7, 8), Body.Room(9, 8), Body.Room(7, 8), Body.Room(3, 8));
        // There is no centre here to take messages out, so the test alone decides when GetMsg is
        // called.
        var dispatcher = new SocketDispatcher("k", new DefaultAesDec(), new DefaultDataPack(), new DefaultLogicPacker(), null);
        dispatcher.Reach(world, server.Port);
        // Holds back messages of every type: the four that were sent stay inside, and GetMsg gives
        // null. The connection's own news still comes through GetSocketStatus.
        dispatcher.LockMsg();
        world.Until(() => dispatcher.GetSocketStatus() is { m_strMsgType: "socketLinkSuccess" }, "the news of it");
        world.Frames(5);
        Assert.Null(dispatcher.GetMsg());
        // Narrows the hold to type 7. Of 7, 9, 7, 3 the types 9 and 3 now come out, passing the
        // held ones but keeping their order among themselves.
        dispatcher.LockMsgType([7]);
        var got = new List<int>();
        world.Until(() =>
        {
            if (dispatcher.GetMsg() is { } message) got.Add(message.iMsgType);
            return got.Count == 2;
        }, "what is not held");
        Assert.Equal([9, 3], got);
        Assert.Null(dispatcher.GetMsg());
        dispatcher.UnlockMsg();
        // After unlocking, the two held messages come out, then null. The array calls GetMsg three
        // times from left to right, so its order is the order of delivery.
        Assert.Equal([7, 7, null], new[] { dispatcher.GetMsg()?.iMsgType, dispatcher.GetMsg()?.iMsgType, dispatcher.GetMsg()?.iMsgType });
        dispatcher.Close();
    }

    /// He says that he leaves the table, and closes; meanwhile the server goes on telling him what happens there.
    [Fact]
    public void What_was_said_before_the_end_arrives_over_a_slow_line()
    {
        const int Size = 30_000, Count = 20;
        using var world = new TestWorld();
        var listener = new TcpListener(IPAddress.Loopback, 0);
        // A small receive buffer makes the sender wait for the reader. It is set before Start so
        // that the accepted connection has it too.
        listener.Server.ReceiveBufferSize = 4096;
        listener.Start();
        var dispatcher = new SocketDispatcher("k", new DefaultAesDec(), new DefaultDataPack(), new DefaultLogicPacker(), null);
        dispatcher.Reach(world, ((IPEndPoint)listener.LocalEndpoint).Port);
        using var server = listener.AcceptTcpClient();
        listener.Stop();
        long sent = 0;
        for (int i = 0; i < Count; i++) sent += dispatcher.SendMsg(Numbered(i, Size), 5);
        // One frame is sent to the client before it closes and one after. Closing a TCP socket
        // with unread input can reset the connection and lose what is still on its way out, which
        // must not happen here.
        server.GetStream().Write(FrameServer.Client.Frame(Numbered(0, Size)));
        dispatcher.Close();
        server.GetStream().Write(FrameServer.Client.Frame(Numbered(1, Size)));
        long arrived = 0;
        var buffer = new byte[4096];
        // Reads until the other side ends the stream properly; a reset would throw instead. The
        // short pauses keep the reader slower than the sender, so much of the data is still unsent
        // when Close is called.
        for (int count; (count = server.GetStream().Read(buffer)) > 0; arrived += count)
            if (arrived % 10 == 0) Thread.Sleep(1);
        // Checks two things at once: what was sent has arrived, and it is 20 × 30,004 = 600,080
        // bytes, with 4 bytes of head for each body of 30,000.
        Assert.Equal((sent, Count * (Size + 4L)), (arrived, sent));
    }

    /// A script's nil: there is just no proxy to try.
    [Fact]
    public void Without_a_list_of_proxies_a_server_that_is_not_there_is_told()
    {
        using var world = new TestWorld();
        var listener = new Listener();
        // Null lists must end in the same single event as having no proxies at all, with False in
        // its text because no proxy was tried.
        Connect(ClosedPort(), listener, info => (info.m_strProxyIp, info.m_iProxyPort, info.m_strIntranetIp) = (null!, null!, null!));
        world.Until(() => listener.Events.Count > 0, "the news");
        Assert.Equal("socketNotLink 代理模式:False连接失败:0", Assert.Single(listener.Events));
    }

    [Fact]
    public void What_cannot_be_written_is_not_sent()
    {
        using var world = new TestWorld();
        using var server = new FrameServer();
        var got = new List<byte[]>();
        server.Received += (_, body) => { lock (got) got.Add(body); };
        Connect(server.Port, new Listener());
        var dispatcher = DispatcherUtil.GetDispatcher("room")!;
        world.Until(dispatcher.IsConnect, "the connection");
        // A byte array of the wrong length and a list without any record are both refused with -1.
        // The single body received at the end shows that neither put anything on the line.
        Assert.Equal(-1, dispatcher.SendMsg(new UdpShotReqDef { cTmp = new byte[3] }, 5));
        Assert.Equal(-1, dispatcher.SendMsg(new List<object>(), 5));
        // Two records go out as one message: 4 bytes of frame head and 16 of body. In the expected
        // text the type 0x1234 stands as 3412, low byte first, and the 9 fills the last four
        // bytes.
        Assert.Equal(20, dispatcher.SendMsg([new MiddleSeverNumResDef(), new UserPetRes { iAllPetNum = 9 }], 0x1234));
        world.Until(() => { lock (got) return got.Count > 0; }, "the list");
        Assert.Equal("03003412000000000000000009000000", Convert.ToHexString(Assert.Single(got)));
        // A key that nobody has registered is passed over silently; this line only has to return.
        DispatcherUtil.SendMsg(5, new KeepAliveDef(), "nobody");
    }

    [Fact]
    public void Inside_messages_go_deep_before_they_go_on()
    {
        using var world = new TestWorld();
        var order = new List<string>();
        Listener first = new(), second = new();
        first.OnEvent = name =>
        {
            order.Add("first " + name);
            // Sends from inside a handler. The inner message reaches both listeners before the
            // outer one goes on to the second, so a handler must expect nested calls.
            if (name == "outer") InsideMsgUtil.SendInsideMsg("inner", 1);
        };
        second.OnEvent = name => order.Add("second " + name);
        InsideMsgUtil.SendInsideMsg("outer", null);         // nobody is there yet
        InsideMsgUtil.RegisterDefaultHandleMsgDispatcher(new BaseHandleMsgDispatcher([first, second], [], "k"));
        InsideMsgUtil.SendInsideMsg("outer", null);
        Assert.Equal(["first outer", "first inner", "second inner", "second outer"], order);
        InsideMsgUtil.SendNetMsg(77, new UserPetRes { iAllPetNum = 3 }, "k");
        Assert.Equal((77, 3), (second.Messages[0].Type, second.Messages[0].Body[0]));
        // Unlike DispatcherUtil.SendMsg, SendNetMsg throws when the key is unknown.
        Assert.Throws<KeyNotFoundException>(() => InsideMsgUtil.SendNetMsg(77, new UserPetRes(), "nobody"));
    }

    // ---- proxies

    /// Answers the first request with a line, then speaks for the server behind it.
    static TcpListener Proxy(string answer, byte[] behind, List<string> asked)
    {
        // Serves a single client on a task of its own. Its request is stored under the lock before
        // the answer is written, so a test that has seen the answer finds the request in the list.
        var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        Task.Run(() =>
        {
            using var client = listener.AcceptTcpClient();
            var buffer = new byte[1000];
            var count = client.GetStream().Read(buffer);
            lock (asked) asked.Add(System.Text.Encoding.ASCII.GetString(buffer, 0, count));
            byte[] bytes = [.. System.Text.Encoding.ASCII.GetBytes(answer + "\r\n\r\n"), .. behind];
            // For the accepted case the first part is "HTTP/1.0 200 Connect", so the cut falls
            // inside the status line. The client has to gather the answer up to its blank line and
            // keep what follows as the first frame.
            client.GetStream().Write(bytes, 0, 20);         // the answer comes in two parts, the second with a message behind it
            Thread.Sleep(30);
            client.GetStream().Write(bytes, 20, bytes.Length - 20);
            // Holds the line open, so that an end of the connection is not the proxy's doing.
            while (client.GetStream().Read(buffer) > 0) { }     // until the other side has gone
        });
        return listener;
    }

    [Theory]
    [InlineData("HTTP/1.0 200 Connection established", true)]
    [InlineData("HTTP/1.0 403 Not for you at all", false)]
    public void A_server_is_reached_through_a_proxy(string answer, bool opens)
    {
        using var world = new TestWorld();
        var asked = new List<string>();
        using var proxy = Proxy(answer, FrameServer.Client.Frame(Numbered(7, 20)), asked);
        var port = (uint)((IPEndPoint)proxy.LocalEndpoint).Port;
        var listener = new Listener();
        // The direct address is closed, which sends the client on to the proxy. The CONNECT line
        // must name the intranet address and port 4321, not the address that was dialled first.
        Connect(ClosedPort(), listener, info =>
        {
            (info.m_strProxyIp, info.m_iProxyPort) = (["127.0.0.1"], [port]);
            (info.m_strIntranetIp, info.m_iIntranetPort) = ("127.0.0.1", 4321);
        });
        world.Until(() => listener.Events.Count == 2, "the proxy's answer");
        Assert.Equal("CONNECT 127.0.0.1:4321 HTTP/1.1\r\n\r\n", asked[0]);
        Assert.Equal($"socketProxy 127.0.0.1:{port}", listener.Events[0]);
        if (opens) world.Until(() => listener.Messages.Count == 1, "what lies behind");
        Assert.Equal(opens ? $"socketLinkSuccess 127.0.0.1:{port},代理模式:True" : $"socketNotLink 代理连接目标失败,信息:127.0.0.1:{port}", listener.Events[1]);
    }

    [Fact]
    public void A_proxy_is_no_help_where_the_servers_address_is_none()
    {
        using var world = new TestWorld();
        using var proxy = new TcpListener(IPAddress.Loopback, 0);
        proxy.Start();
        var listener = new Listener();
        Connect(ClosedPort(), listener, info =>
            (info.m_strProxyIp, info.m_iProxyPort, info.m_strIntranetIp) = (["127.0.0.1"], [(uint)((IPEndPoint)proxy.LocalEndpoint).Port], new('x', 300)));
        world.Until(() => listener.Events.Count == 2, "the news");
        Assert.StartsWith("socketNotLink 代理模式:True连接失败", listener.Events[1]);
        world.Run(.2);
        Assert.DoesNotContain(world.LogEntries, entry => entry.Kind == LogKind.Exception);
    }

    [Fact]
    public void Every_proxy_gets_its_turn()
    {
        using var world = new TestWorld();
        var listener = new Listener();
        uint[] ports = [(uint)ClosedPort(), (uint)ClosedPort(), (uint)ClosedPort()];
        Connect(ClosedPort(), listener, info => (info.m_strProxyIp, info.m_iProxyPort) = (["127.0.0.1", "127.0.0.1", "127.0.0.1"], [.. ports]));
        world.Until(() => listener.Events.Count == 2, "the last proxy");
        // The starting proxy is not fixed, so it is looked up from the first event. From there the
        // turn goes round: if the list starts at index 1, the order is 1, 2, 0 and the last is (1
        // + 2) % 3 = 0. The listener hears of the first try and of the final failure only.
        var first = Array.FindIndex(ports, p => listener.Events[0] == $"socketProxy 127.0.0.1:{p}");
        Assert.Equal($"socketNotLink 代理模式:True连接失败127.0.0.1:{ports[(first + 2) % 3]}", listener.Events[1]);
        world.Frame();                                          // brings what other threads have logged
        Assert.Equal(3, world.LogEntries.Count(e => e.Message.StartsWith("连接第", StringComparison.Ordinal)));
    }
}
