/*
 * Runs the main connection of a room in three stages: a link sends the authentication request and
 * starts a clock, an accepted login switches on the keep-alives, and taking a seat opens a second
 * connection for the battle. The flag m_bAuthenSucess divides UpdateFiftyMs into waiting for the
 * answer and keeping the line alive, so each new link has to clear it. Lost connections, refused
 * logins and removals end in an alert, while escape and bulletin notices are handed on to the
 * battle connection.
 */
namespace Client;

/// Leads the player from the room server's door to the battle: login, keep-alives, and the battle connection once he sits.
public class GameMessageHandlerHttpInside : GameMessageHandler
{
    const int AnswerSeconds = 15;

    readonly KeepAlive keepAlive = new(5);
    bool m_bAuthenSucess;
    /// <summary>
    /// Null until the first link, which keeps the timeout in UpdateFiftyMs quiet while no request
    /// is out.
    /// </summary>
    double? m_SendAuthenReqTime;
    SimpleMsgDispatchCenter? childSimpleMsgCenter;

    static ZERER_LuaUIAlertPanel Alerts => ZERER_LuaUIAlertPanel.GetInstance();
    static void Record(int milestone) => GameRecord.getInstance().SendRecord(ZERER_GlobalData.m_iUserId, milestone, 0);

    public void HandleSocketLinkSuccess()
    {
        var all = GDUtil.globalParams;
        Log.Info("连接主端口成功: " + all.m_strKey);
        Record(100);
        all.m_iLoginType = CenterServerManage.m_iLoginType;
        m_bAuthenSucess = false;                // another server than before, perhaps: it has not answered yet
        BaseSendMsg.SendAuthenReq(all.m_strKey);
        m_SendAuthenReqTime = Time.Real;
    }

    public void HandleSocketNotLink(object? msgContent)
    {
        Log.Warn("无法连接主端口 ip: " + GDUtil.globalParams.m_strKey);
        Log.Warn((msgContent as SocketDetailInfo)?.errorContent ?? "");
        Alerts.ShowMessageExit("无法连接服务器,请稍后再试(NotLink)", 5);
    }

    public void HandleSocketError(object? msgContent)
    {
        Log.Warn("与服务器连接中断" + (msgContent as SocketDetailInfo)?.errorContent);
        Alerts.ShowMessageExit("与服务器连接中断,请重新进入", 5);
    }

    public void HandleLoginAuthenticationSuccess()
    {
        m_bAuthenSucess = true;
        keepAlive.Begin();
        // The room that HandleLoginClipRoom kept for another attempt is no longer needed once a
        // login has succeeded.
        ZERER_GlobalData.m_iCentServerID = ZERER_GlobalData.m_iServerID = 0;
        Record(102);
    }

    public void HandleLoginAuthenticationError(object? msgContent)
    {
        // Takes a text followed by a boxed int; content of another shape, a boxed short included,
        // is dropped without alert or record.
        if (msgContent is not (object[] and [string text, int code, ..])) return;
        if (code is 5 or 8 or 9 or 10 or 31) Alerts.ShowMessageExit(text);
        else Alerts.ShowMessageExitToLogin(text);
        Record(101);
    }

    /// The room that holds the account, for the next attempt.
    public void HandleLoginClipRoom(object? msgContent)
    {
        if (msgContent is int[] and [var centre, var server, ..]) (ZERER_GlobalData.m_iCentServerID, ZERER_GlobalData.m_iServerID) = (centre, server);
    }

    /// Each battle port serves a number of tables; the first is two above the room's.
    public void HandleUserSitDownSuccess()
    {
        Record(120);
        var all = globalParam!;
        var tables = all.serverUdpInfo.iMaxTableForOnePort;
        // Whole division groups the tables, counted from 1. With 100 tables to a port, tables 1 to
        // 100 get offset 2 and table 101 gets 3, so a room on port 8000 leads to 8002 or 8003. A
        // count of 0 would divide by zero and falls back to the first battle port.
        var offset = tables == 0 ? 2 : (uint)((myPlayerNode!.m_iTableNum - 1) / tables + 2);
        // Has to come before Init below, which reads the battle's address and ports back from this
        // object.
        all.SetFishChildInfo(all.m_strIP, all.m_iPort + offset, all.m_strIntranetIP, all.m_iIntranetPort + offset);

        myPlayerNode!.ForgetRequests();

        // Seated anew, after a move to another server: the table left behind must not go on here.
        if (childSimpleMsgCenter != null) EngineObject.DestroyNow(childSimpleMsgCenter);
        childSimpleMsgCenter = LevelStartor.Need().gameObject.AddComponent<SimpleMsgDispatchCenter>();
        childSimpleMsgCenter.Init(new DispatcherInitInfo
        {
            m_dispatcherKey = all.m_strFishChildKey,
            m_strIp = all.m_strFishChildIp,
            m_iPort = all.m_iFishChildPort,
            m_strIntranetIp = all.m_strFishChildIntranetIp,
            m_iIntranetPort = all.m_iFishChildIntranetPort,
            m_strProxyIp = ZERER_GlobalData.g_szProxyIp,
            m_iProxyPort = ZERER_GlobalData.g_iProxyPort,
            m_aesDec = new ZERER_GameAesDec(),
            m_logicDataBale = new ZERER_GameLogicDataPack(),
        });
        childSimpleMsgCenter.AddMediator(new ZERER_GameUdpMediator("ZERER_GameUdpMediator"));
        childSimpleMsgCenter.StartAction(false, true);
    }

    public void HandleEscapeNoticeMsg(object? msgContent) => ToBattle(GameInsideMessageType.ESCAPE_NOTICE_MSG, msgContent);
    public void HandleBullMessage(object? msgContent) => ToBattle(BulletGameLogic.BULL_MESSAGE, msgContent);

    void ToBattle(string message, object? content)
    {
        if (globalParam is { m_strFishChildKey: not "" } all) InsideMsgUtil.SendInsideMsg(message, content, all.m_strFishChildKey);
    }

    public void HandleKickOutServerMsgCommand(object? msgContent)
    {
        // The code may be of any type here, because it is only printed after the text.
        if (msgContent is object[] and [string text, var code, ..]) Alerts.ShowMessageExit($"{text}_{code}", 10);
    }

    public void UpdateFiftyMs()
    {
        if (m_bAuthenSucess)
        {
            if (keepAlive.IsDue()) BaseSendMsg.SendKeepAlive(GDUtil.globalParams.m_strKey);
            return;
        }
        // With no answer the alert comes 16 seconds after the request (15 + 1). Resetting the time
        // afterwards makes it return after another 16 seconds rather than on the next tick.
        if (m_SendAuthenReqTime is not { } asked || Time.Real - asked < AnswerSeconds + 1) return;
        Alerts.ShowMessageExit("服务器连接失败，请重试。", 5);
        m_SendAuthenReqTime = Time.Real;
    }
}
