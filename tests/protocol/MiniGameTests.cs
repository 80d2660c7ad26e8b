using Peers;

namespace Tests;

public class MiniGameTests
{
    sealed class Watch(List<string> told) : IGameLogicCommand
    {
        public void HandleNetMsg(int iMsgType, byte[] pMsg, int iLen, string strSocketDispatcherKey) { }
        public void HandleInsideMsg(string strMsgType, object? msgContent)
        {
            told.Add(strMsgType);
            if (strMsgType == SocketStatusInfo.SOCKET_LINK_SUCCESS) UlmoBaseSendMsg.SendAuthenReq(GDUtil.globalParams.m_strKey);
        }
        public void UpdateFiftyMs() { }
        public void Dispose() { }
    }

    static void Connect(string key, int port, bool isDefault, params IGameLogicCommand[] commands)
    {
        var centre = new GameObject(key).AddComponent<SimpleMsgDispatchCenter>();
        centre.Init(new DispatcherInitInfo
        {
            m_dispatcherKey = key, m_strIp = "127.0.0.1", m_iPort = (uint)port,
            m_aesDec = new UlmoAesDec(), m_dataBale = new UlmoDataPack(), m_logicDataBale = new UlmoLogicDataPack(),
        });
        centre.AddCommand([.. commands]);
        centre.StartAction(isDefault, true);
    }

    [Fact]
    public void A_mini_game_lets_the_player_in_and_moves_him()
    {
        using var world = new TestWorld();
        using MiniGameServer first = new(), second = new() { Answer = 17 }, bulletins = new();
        GDUtil.init(null, null, null, false);
        var all = GDUtil.globalParams;
        all.SetGameInfo("127.0.0.1", (uint)first.Frames.Port, "", 0);
        (all.m_strBullKey, all.m_iUserId) = ("bulletins", 42);
        var told = new List<string>();
        var keptAlive = 0;
        FrameServer.Client? main = null;
        first.Frames.Joined += client => main = client;
        bulletins.Frames.Received += (_, body) => keptAlive += BitConverter.ToUInt16(body, 4) == 65281 ? 1 : 0;
        bulletins.Frames.Joined += client => client.Send(MiniGameServer.Message(65328, 188).Text(57, 128, "大奖"));
        Connect(all.m_strKey, first.Frames.Port, true, new UlmoBaseGameLogic(), new Watch(told));
        Connect("bulletins", bulletins.Frames.Port, false, new UlmoBulletGameLogic());

        world.Until(() => told.Count == 3, "the login");
        Assert.Equal(["Ulmo_bullMessage", "loginAuthencationSuccess", "socketLinkSuccess"], told.Order());
        Assert.Equal((42, 7, 8), (GDUtil.myPlay.m_iUserID, GDUtil.tableItem.m_iServerID, GDUtil.tableItem.m_iCenterServerID));
        world.Run(41);
        world.Until(() => keptAlive == 2, "two signs of life");

        told.Clear();
        main!.Send(MiniGameServer.Message(65298, 32).I32(12, 3).Put(16, [127, 0, 0, 1]).I32(20, second.Frames.Port + 65536));
        world.Until(() => told.Contains("loginAuthencationErrorDetail"), "the login elsewhere");
        Assert.Equal(["socketNormal", "socketLinkSuccess", "loginAuthencationError", "loginClipRoom", "loginAuthencationErrorDetail"], told);
    }
}
