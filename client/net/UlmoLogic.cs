/*
 * Holds the message logic of a mini-game's two connections: it sends login and keep-alive records
 * and turns server replies into inside messages for the rest of the client. Replies on the main
 * connection enter at HandleNetMsg, are read by XConvert and end as inside messages; a login reply
 * also fills GDUtil.tableItem. The bulletin logic forwards bulletins and, once its socket is
 * linked, sends keep-alives from UpdateFiftyMs. Both share GDUtil.globalParams, where m_strKey and
 * m_strBullKey name the two dispatchers.
 */
using static Client.GameInsideMessageType;

namespace Client;

public static class UlmoBaseSendMsg
{
    /// <summary>
    /// User, server, token and version come from globalParams, which must be filled beforehand;
    /// sKey only chooses the connection.
    /// </summary>
    public static void SendAuthenReq(string sKey)
    {
        Log.Info("authen req");
        var me = GDUtil.globalParams;
        DispatcherUtil.SendMsg(UlmoFactoryMessage.AUTHEN_REQ_MSG, new UlmoAuthenReqDef
        {
            iUserID = me.m_iUserId,
            iServerID = me.m_iServerId,
            szUserToken = me.m_strUserToken,
            szVersionNum = me.m_strVersionNum,
            cLoginType = (byte)me.m_iLoginType,
            cNowVerType = (byte)me.m_iNowVerType,
        }, sKey);
    }

    public static void SendKeepAlive(string sKey) => DispatcherUtil.SendMsg(UlmoFactoryMessage.KEEP_ALIVE_MSG, new UlmoCommonKeepAliveMsgDef(), sKey);
}

/// The main connection of a mini-game: login, removal, and moves to another server.
public class UlmoBaseGameLogic : IGameLogicCommand
{
    /// <summary>
    /// A type without a case is logged and dropped, so a subclass that adds types has to call this
    /// one for the common replies.
    /// </summary>
    public virtual void HandleNetMsg(int bMsgType, byte[] pMsg, int iLen, string key)
    {
        Log.Info("iMsgType:" + bMsgType);
        switch (bMsgType)
        {
            case UlmoFactoryMessage.AUTHEN_RES_MSG: HandleAuthenRes(pMsg, iLen); break;
            case UlmoFactoryMessage.COMMON_KICKOUT_MSG: HandleKickOutServerMsg(pMsg, iLen); break;
            case UlmoFactoryMessage.CENTER_CLIENT_GET_CSERVER_LIST_MSG: HandleMiddleServerNumRes(pMsg, iLen); break;
        }
    }

    public virtual void HandleAuthenRes(byte[] pMsg, int iLen)
    {
        var res = XConvert.ToObject<UlmoAuthenResDef>(pMsg);
        var table = GDUtil.tableItem;
        // Player and table are filled before cError is looked at, so listeners to the messages
        // below find the new values, even after a refusal.
        GDUtil.myPlay.m_iUserID = res.iUserID;
        (table.m_iMinPoint, table.m_iMaxPoint, table.m_iBasePoint) = (res.iMinPoint, res.iMaxPoint, res.iBasePoint);
        (table.m_iMinTime, table.m_iMaxTime, table.m_iServerTime) = (res.iMinTime, res.iMaxTime, res.iServerTime);
        (table.m_iServerID, table.m_iCenterServerID, table.m_iGameType) = (res.iPlayServerID, res.iCenterServerID, res.iGameID);

        Log.Info("result:" + res.cError);
        if (res.cError == 0)
        {
            InsideMsgUtil.SendInsideMsg(LOGIN_AUTHENTICATION_SUCCESS, null);
            return;
        }
        // The code travels boxed as a byte, so a receiver must unbox it as byte, not int. Code 17
        // sends three messages in this order: text with code, the pair of center and play server,
        // then the bare code.
        InsideMsgUtil.SendInsideMsg(LOGIN_AUTHENTICATION_ERROR, new object[] { Complaint(res.cError), res.cError });
        if (res.cError == 17) InsideMsgUtil.SendInsideMsg(LOGIN_CLIP_ROOM, new[] { res.iCenterServerID, res.iPlayServerID });
        InsideMsgUtil.SendInsideMsg(LOGIN_AUTHENTICATION_ERROR_DETAIL, res.cError);
    }

    /// <summary>
    /// Codes without an arm of their own, such as 12, show their number in the text.
    /// </summary>
    static string Complaint(byte error) => error switch
    {
        1 => "房间已满员，请选择其他房间!",
        2 => "操作频繁，请稍后再试!",
        3 => "认证失败，请退出大厅后再登入",
        4 => "没有此用户，如有问题，请联系客服!",
        5 => "星源不足,无法进入游戏!",
        6 => "游戏版本过低，请重装之后\n再进入游戏!",
        7 => "游戏正在维护中，请稍后再进!",
        8 or 31 => "您的星源已超过系统最大值\n请联系客服！",
        9 => "房间已被关闭!",
        10 => "拖欠钱柜星源!",
        14 => "您的帐号在别处登陆\n请重新登录大厅!",
        17 => "帐号卡在游戏中,请重新登录",
        21 => "此帐号已在另一个地方登入了!!",
        22 => "您的帐号已被禁用,如有问题请联系客服!",
        _ => $"认证失败,错误编号:{error}！",
    };

    public virtual void HandleKickOutServerMsg(byte[] pMsg, int iLen)
    {
        var res = XConvert.ToObject<UlmoCommonClientResDef>(pMsg);
        InsideMsgUtil.SendInsideMsg(KICK_OUT_SERVER_MSG_COMMAND, new object[] { res.strErrorMsg, res.iResult });
    }

    /// The keys stay: whoever sends to them reaches the new server.
    public virtual void HandleMiddleServerNumRes(byte[] pMsg, int iLen)
    {
        // Both reads share this offset: the first moves it behind the count record, so the second
        // starts at the first server entry. Later entries are not read.
        var offset = 0;
        var res = XConvert.ToObject<UlmoCenterServerResDef>(pMsg, ref offset, true);
        if (res.iNum <= 0)
        {
            InsideMsgUtil.SendInsideMsg(NOT_CENTER_SERVER_NUM, null);
            return;
        }
        Log.Info("middleNum:" + res.iNum);
        var server = XConvert.ToObject<UlmoClientServerInfoDef>(pMsg, ref offset, true);
        var ip = $"{server.cServerIpOne}.{server.cServerIpTwo}.{server.cServerIpThree}.{server.cServerIpFour}";
        var intranetIp = $"{server.cIntranetServerIpOne}.{server.cIntranetServerIpTwo}.{server.cIntranetServerIpThree}.{server.cIntranetServerIpFour}";
        // Going through ushort undoes a negative sign: -25536 becomes 40000, where a direct cast
        // to uint would give 4294941760.
        var (port, intranetPort) = ((uint)(ushort)server.iPort, (uint)(ushort)server.iPort2);
        var all = GDUtil.globalParams;
        all.SetOnlyGameInfo(ip, port, intranetIp, intranetPort);
        Log.Info($"ip:{ip} port:{port}");
        Log.Info($"intranetIp:{intranetIp} intranetPort:{intranetPort}");
        DispatcherUtil.GetDispatcher(all.m_strKey)?.ChangeConnect(ip, port, intranetIp, intranetPort);
        // The bulletin connection takes the new hosts, but its ports come from globalParams
        // instead of the reply. A dispatcher that doesn't exist is skipped.
        DispatcherUtil.GetDispatcher(all.m_strBullKey)?.ChangeConnect(ip, all.m_iBullPort, intranetIp, all.m_iIntranetBullPort);
    }

    public virtual void HandleInsideMsg(string strMsgType, object? msgContent) { }
    public virtual void UpdateFiftyMs() { }
    public virtual void Dispose() { }
}

/// The bulletin connection of a mini-game.
public class UlmoBulletGameLogic : IGameLogicCommand
{
    public const string UlmoBULL_MESSAGE = "Ulmo_bullMessage";

    readonly KeepAlive keepAlive = new(20);

    public void HandleNetMsg(int iMsgType, byte[] pMsg, int iLen, string strSocketDispatcherKey)
    {
        // Bulletins are passed on under the main connection's key, not the one they came in on.
        if (iMsgType == UlmoFactoryMessage.COMM_BULL_MSG)
            InsideMsgUtil.SendInsideMsg(UlmoBULL_MESSAGE, XConvert.ToObject<CommBullMsgDef>(pMsg), GDUtil.globalParams.m_strKey);
    }

    public void HandleInsideMsg(string strMsgType, object? msgContent)
    {
        if (strMsgType == SocketStatusInfo.SOCKET_LINK_SUCCESS) keepAlive.Begin();
    }

    public void UpdateFiftyMs()
    {
        if (keepAlive.IsDue()) UlmoBaseSendMsg.SendKeepAlive(GDUtil.globalParams.m_strBullKey);
    }

    public void Dispose() { }
}

/// When to tell a server again that we are there: at once, then when more than so many whole seconds have passed.
public sealed class KeepAlive(int seconds)
{
    /// <summary>
    /// MinValue means that nothing was sent yet. IsDue tests for it separately because now -
    /// MinValue overflows to a negative number, which would look like "not due" forever.
    /// </summary>
    long last = long.MinValue;
    bool linked;

    public void Begin() => linked = true;

    /// <summary>
    /// A true answer also records the time, so each one must be followed by a send. With 20 seconds
    /// and a send at 100, 120 is still too early and 121 is due.
    /// </summary>
    public bool IsDue()
    {
        var now = (long)Time.Real;
        if (!linked || last != long.MinValue && now - last <= seconds) return false;
        last = now;
        return true;
    }
}
