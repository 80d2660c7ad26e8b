using Peers;

namespace Tests;

/// The battle scene's way into the room, against a server that is not our mirror.
public class RoomTests
{
    /// The wire's byte has a sign: from 128 on a seat is below 0.
    [Theory]
    [InlineData(100)]
    [InlineData(-128)]
    public void A_seat_that_no_table_has_is_told(sbyte seat)
    {
        using var world = new TestWorld();
        GDUtil.init(typeof(ZERER_GamePlayerNode), typeof(ZERER_GameTableItem), typeof(ZERER_GameGlobalParam), true);
        new BaseGameLogic().HandleSitdownRes(XConvert.ToByte(new SitDownResDef { cResult = 1, cTableNumExtra = seat })!, 20);
        Assert.Contains("which no table has", Assert.Single(world.Complaints));
    }

    sealed class Room : IDisposable
    {
        public readonly ScriptWorld World = new(("LuaGlobalFunc", """
            class "LuaGlobalFunc"
            function LuaGlobalFunc:CSharpShowMessage(m) print("alert " .. m.strContent) end
            """), ("Mediators", """
            class "ZERER_GameLogicMediator"
            function ZERER_GameLogicMediator:HandleNetMsgCheckCSharp(type) return type ~= 65038 or not deaf end
            function ZERER_GameLogicMediator:HandleNetMsgCheckLua(type) return type == 65038 end
            function ZERER_GameLogicMediator:HandleNetMsg(type, bytes, length) print("heard " .. length) end
            class "ZERER_GameUdpMediator"
            """));
        public readonly List<(string Name, object? Content)> Events = [];
        public ZERER_GamePlayerNode Me => GDUtil.myPlayerNode!;

        sealed class Watch(List<(string, object?)> events) : IGameLogicCommand
        {
            public void HandleNetMsg(int iMsgType, byte[] pMsg, int iLen, string strSocketDispatcherKey) { }
            public void HandleInsideMsg(string strMsgType, object? msgContent) => events.Add((strMsgType, msgContent));
            public void UpdateFiftyMs() { }
            public void Dispose() { }
        }

        public Room(int port, int user = 42)
        {
            AppSetting.mClientSetting = new ConfigClientSetting { version = "2.3.15" };
            World.Lua.LoadScript("Mediators");
            World.BareScene();
            GDUtil.init(typeof(ZERER_GamePlayerNode), typeof(ZERER_GameTableItem), typeof(ZERER_GameGlobalParam), false);
            GDUtil.globalParams.SetGameInfo("127.0.0.1", (uint)port, "127.0.0.1", (uint)port);
            GDUtil.globalParams.m_iUserId = user;
            GDUtil.globalParams.m_strUserToken = "token";
            var centre = new GameObject("main").AddComponent<SimpleMsgDispatchCenter>();
            centre.Init(new DispatcherInitInfo { m_dispatcherKey = GDUtil.globalParams.m_strKey, m_strIp = "127.0.0.1", m_iPort = (uint)port });
            centre.AddCommand(new Watch(Events));
            centre.AddMediator(new ZERER_GameLogicMediator("ZERER_GameLogicMediator"));
            centre.StartAction(true, true);
        }

        public bool Saw(string name) => Events.Any(e => e.Name == name);
        public int Said(string text) => World.Said.Count(line => line.Contains(text, StringComparison.Ordinal));
        public void Dispose() => World.Dispose();
    }

    [Fact]
    public void A_player_logs_in_and_sits_down()
    {
        var bank = new Bank(5_000_080_000, 77);
        Assert.True(bank.Of(42).Buy(1, Sort.Bow, 30002) && bank.Of(42).Wear(Sort.Bow, 30002));
        using var server = new GameServer(new Rules { Bank = bank });
        using var room = new Room(server.Port);
        room.World.Until(() => room.Me.m_iIfReady == 0 && room.Saw("playerAddCommand"), "the seat");
        var me = room.Me;
        Assert.Equal((42, "玩家42", 5_000_000_000, 77), (me.m_iUserID, me.m_strNickName, me.m_iMoney, me.m_iIntegral));
        Assert.Equal((1, 1), (me.m_iTableNum, me.m_iTableNumExtra));
        Assert.Same(me, GDUtil.tableItem.m_ArrSPlayers[1]);
        Assert.Same(me, GDUtil.tableItem.m_ArrCPlayers[1]);
        Assert.Equal((30002, 30000), (me.m_equipmentWeapons.Single().sPropID, me.m_packWeapons.Single().sPropID));
        Assert.Equal(94, ((ZERER_GameGlobalParam)GDUtil.globalParams).m_iRoomType);
        Assert.Equal(["socketLinkSuccess", "loginAuthencationSuccess", "userSitDownSuccess", "playerAddCommand", "playerAddServerCommand"], room.Events.Select(e => e.Name));

        // The battle connection stands two ports above, one at a time, and goes with the scene.
        room.World.Until(DispatcherUtil.GetDispatcher($"127.0.0.1:{server.Port + 2}")!.IsConnect, "the battle");
        InsideMsgUtil.SendInsideMsg(GameInsideMessageType.USER_SITDOWN_SUCCESS, (sbyte)1);
        room.World.Until(() => DispatcherUtil.GetSocketDispatcherCount() == 2, "the battle anew");
        Assert.Single(LevelStartor.Need().gameObject.GetComponents<SimpleMsgDispatchCenter>());
        room.World.World.ChangeScene("next", () => { });
        room.World.Frames(2);
        Assert.Equal(0, DispatcherUtil.GetSocketDispatcherCount());
        Assert.Equal(0, room.Said("客户端断开连接"));
    }

    /// Speaks to one client as the test tells it.
    sealed class Script : IDisposable
    {
        public readonly FrameServer Server = new();
        public FrameServer.Client? Client;
        public readonly List<byte[]> Received = [];

        public Script()
        {
            Server.Joined += client => Client = client;
            Server.Received += (_, body) => { lock (Received) Received.Add(body); };
        }

        public int Count(int type) { lock (Received) return Received.Count(b => BitConverter.ToUInt16(b, 2) == type); }
        public void Dispose() => Server.Dispose();
    }

    [Theory]
    [InlineData(31, "您的星源已超过系统最大值\n请联系客服！", "loginAuthencationError loginAuthencationErrorDetail")]
    [InlineData(12, "认证失败,错误编号:12！", "loginAuthencationError loginAuthencationErrorDetail")]
    [InlineData(17, "帐号卡在游戏中,请重新登录", "loginAuthencationError loginClipRoom loginAuthencationErrorDetail")]
    public void A_refusal_is_explained(int code, string text, string events)
    {
        using var server = new Script();
        using var room = new Room(server.Server.Port);
        room.World.Until(() => server.Count(65026) == 1, "the login");
        var login = server.Received[0];
        Assert.Equal("23150", System.Text.Encoding.ASCII.GetString(login, 65, 5));
        Assert.Equal((84, 42), (login.Length, System.Buffers.Binary.BinaryPrimitives.ReadInt32BigEndian(login.AsSpan(8))));
        server.Client!.Send(Body.Room(65027, 312).U8(8, code).I32(52, 7).I32(56, 8));
        room.World.Until(() => room.Saw("loginAuthencationErrorDetail"), "the refusal");
        Assert.Equal(events, string.Join(' ', room.Events.Skip(1).Select(e => e.Name)));
        Assert.Equal(1, room.Said("alert " + text));
        Assert.Equal(code == 17 ? (8, 7) : (0, 0), (ZERER_GlobalData.m_iCentServerID, ZERER_GlobalData.m_iServerID));
    }

    [Fact]
    public void Players_come_change_and_go()
    {
        using var server = new Script();
        using var room = new Room(server.Server.Port);
        room.World.Until(() => server.Client != null, "the link");
        void Notice(params (int User, int Seat)[] who)
        {
            var body = new Body(12 + 148 * who.Length).Put(0, (byte[])Body.Room(65038, 12).U8(8, who.Length));
            for (var i = 0; i < who.Length; i++)
                body.Put(12 + 148 * i, (byte[])new Body(148).Be32(0, who[i].User).Text(4, 16, "n" + who[i].User).Be64(24, 1000).U8(32, 1).U8(33, who[i].Seat));
            server.Client!.Send(body);
        }
        string Next(int count)
        {
            room.World.Until(() => room.Events.Count >= count, "the news");
            room.World.Frames(3);
            var news = string.Join(' ', room.Events.Select(e => e.Name.Replace("player", "").Replace("Command", "") + e.Content));
            room.Events.Clear();
            return news;
        }
        Next(1);
        server.Client!.Send(Body.Room(65029, 20).U8(8, 1).I32(12, 300).U8(16, 2).U8(17, 1));
        room.World.Until(() => room.Saw("userSitDownSuccess"), "the seat");
        room.Events.Clear();

        Notice((42, 2), (11, 3), (5, 77));                  // the last sits nowhere
        Assert.Equal("Add1 AddServer2 Add2 AddServer3", Next(4));
        Assert.Equal(300, room.Me.m_iTableNum);             // not the byte of the notice
        Assert.Equal(("n11", 1000), (GDUtil.tableItem.m_ArrSPlayers[3]!.m_strNickName, GDUtil.tableItem.m_ArrSPlayers[3]!.m_iMoney));
        room.World.Eval("(function() deaf = true end)()");
        Notice((13, 3));                                    // the script keeps this one for itself
        room.World.Until(() => room.Said("heard 160") == 1, "the script");
        room.World.Eval("(function() deaf = false end)()");
        Notice((12, 3));
        Assert.Equal("Remove2 RemoveServer3 Add2 AddServer3", Next(4));
        server.Client!.Send(Body.Room(65031, 12).U8(8, 3), Body.Room(65031, 12).U8(8, 9), Body.Room(65033, 24).U8(8, 3).Be32(12, 12));
        Assert.Equal("Remove2 escapeNoticeMsg3", Next(2));
        Assert.Null(GDUtil.tableItem.m_ArrSPlayers[3]);
    }

    [Fact]
    public void A_silent_server_is_complained_about_and_a_living_one_kept_company()
    {
        using var server = new Script();
        using var room = new Room(server.Server.Port);
        room.World.Until(() => room.Saw("socketLinkSuccess"), "the link");
        double asked = Time.Frame;
        room.World.Until(() => server.Count(65026) == 1, "the login");
        room.World.Run(asked + 15.8 - Time.Frame);
        Assert.Equal(0, room.Said("alert 服务器连接失败，请重试。"));
        room.World.Run(32);
        Assert.Equal(2, room.Said("alert 服务器连接失败，请重试。"));
        Assert.Equal(0, server.Count(65281));
        server.Client!.Send(Body.Room(65027, 312), Body.Room(65025, 20));
        room.World.Until(() => server.Count(65281) >= 1 && server.Count(65025) == 1, "a sign of life");
        room.World.Run(12.1);
        room.World.Until(() => server.Count(65281) >= 3, "two more");
        Assert.Equal(2, room.Said("alert"));
    }

    [Fact]
    public void The_session_moves_to_another_server()
    {
        using Script first = new(), second = new();
        using var room = new Room(first.Server.Port);
        room.World.Until(() => first.Count(65026) == 1, "the login");
        first.Client!.Send(Body.Room(65296, 24).I32(8, 1).Put(12, [127, 0, 0, 1]).U16(16, second.Server.Port).Put(20, [127, 0, 0, 1]));
        room.World.Until(() => second.Count(65026) == 1, "the login there");
        room.World.Until(() => first.Server.IsEmpty, "the farewell");
        Assert.Equal($"127.0.0.1:{first.Server.Port}", GDUtil.globalParams.m_strKey);
        second.Client!.Send(Body.Room(65037, 32).U8(8, 12));
        room.World.Until(() => room.Events.Count(e => e.Name == "kickOutServrMsgCommand") == 2, "the kick");
        Assert.Equal(1, room.Said("alert 您的帐号已在别处登录,请重新登陆大厅!_12"));
    }
}
