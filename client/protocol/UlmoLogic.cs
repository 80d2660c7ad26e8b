/*
 * Serves the main and the bulletin connection of a mini-game: requests leave through
 * DispatcherUtil under the key of their line, and arriving bytes are unpacked by XConvert and
 * become stored values or inside messages. On the main line, HandleNetMsg picks a virtual handler
 * by type number, so a game can replace a single step. A login answer fills the player and table
 * state before its result is told, and a server move redirects both lines. KeepAlive holds the
 * send clock that an owner starts once and then asks on its ticks.
 */
using static Client.GameInsideMessageType;

namespace Client;

public static class UlmoBaseSendMsg
{
    /// <summary>
    /// Everything is read from the global parameters at the moment of the call, so user, server,
    /// token and login type must be set there first. cNetFlag and cVipType are not filled and go
    /// out as 0.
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
    // Scripts know the messages that it raises by these.
    public const string LOGIN_AUTHENTICATION_ERROR = GameInsideMessageType.LOGIN_AUTHENTICATION_ERROR;
    public const string LOGIN_AUTHENTICATION_SUCCESS = GameInsideMessageType.LOGIN_AUTHENTICATION_SUCCESS;
    public const string LOGIN_AUTHENTICATION_ERROR_DETAIL = GameInsideMessageType.LOGIN_AUTHENTICATION_ERROR_DETAIL;
    public const string LOGIN_CLIP_ROOM = GameInsideMessageType.LOGIN_CLIP_ROOM;
    public const string KICK_OUT_SERVER_MSG_COMMAND = GameInsideMessageType.KICK_OUT_SERVER_MSG_COMMAND;
    public const string NOT_CENTER_SERVER_NUM = GameInsideMessageType.NOT_CENTER_SERVER_NUM;

    /// <summary>
    /// A type without a case is logged and otherwise ignored; an override that adds types must
    /// still call this one to keep login, removal and server moves.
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

    /// <summary>
    /// Stores first and tells last, so whoever reacts to the result already finds the new values.
    /// The copying happens whatever cError holds. Two names change on the way: iPlayServerID
    /// becomes m_iServerID and iGameID becomes m_iGameType.
    /// </summary>
    public virtual void HandleAuthenRes(byte[] pMsg, int iLen)
    {
        var res = XConvert.ToObject<UlmoAuthenResDef>(pMsg);
        var table = GDUtil.tableItem;
        GDUtil.myPlay.m_iUserID = res.iUserID;
        (table.m_iMinPoint, table.m_iMaxPoint, table.m_iBasePoint) = (res.iMinPoint, res.iMaxPoint, res.iBasePoint);
        (table.m_iMinTime, table.m_iMaxTime, table.m_iServerTime) = (res.iMinTime, res.iMaxTime, res.iServerTime);
        (table.m_iServerID, table.m_iCenterServerID, table.m_iGameType) = (res.iPlayServerID, res.iCenterServerID, res.iGameID);

        Log.Info("result:" + res.cError);
        RoomLogic.TellResult(res.cError, res.iCenterServerID, res.iPlayServerID);
    }

    public virtual void HandleKickOutServerMsg(byte[] pMsg, int iLen)
    {
        var res = XConvert.ToObject<UlmoCommonClientResDef>(pMsg);
        // The result is boxed as a short, so a receiver that matches on int will not recognise it.
        InsideMsgUtil.SendInsideMsg(KICK_OUT_SERVER_MSG_COMMAND, new object[] { res.strErrorMsg, res.iResult });
    }

    /// The keys stay: whoever sends to them reaches the new server.
    public virtual void HandleMiddleServerNumRes(byte[] pMsg, int iLen)
    {
        var offset = 0;
        // Reading moves offset past this record, which is how the next read finds the first server
        // entry; the two reads cannot change places.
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
        // Ports arrive as 32-bit numbers and only their low 16 bits are kept: 73616 (65536 + 8080)
        // becomes 8080, and a negative number cannot turn into a huge port.
        var (port, intranetPort) = ((uint)(ushort)server.iPort, (uint)(ushort)server.iPort2);
        var all = GDUtil.globalParams;
        all.SetOnlyGameInfo(ip, port, intranetIp, intranetPort);
        Log.Info($"ip:{ip} port:{port}");
        Log.Info($"intranetIp:{intranetIp} intranetPort:{intranetPort}");
        // A line that has no dispatcher at the moment is passed over.
        DispatcherUtil.GetDispatcher(all.m_strKey)?.ChangeConnect(ip, port, intranetIp, intranetPort);
        // The record names one port pair, for the main line. The bulletin line takes the new host
        // but its ports from the global parameters.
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
        // Told under the main line's key, not the bulletin's, so listeners of the main connection
        // receive it.
        if (iMsgType == UlmoFactoryMessage.COMM_BULL_MSG)
            InsideMsgUtil.SendInsideMsg(UlmoBULL_MESSAGE, XConvert.ToObject<CommBullMsgDef>(pMsg), GDUtil.globalParams.m_strKey);
    }

    public void HandleInsideMsg(string strMsgType, object? msgContent)
    {
        // This line counts as ready as soon as it is linked, whereas the room session waits for an
        // accepted login.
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
    /// The smallest value means that nothing has been sent yet. IsDue tests for it before
    /// subtracting, since now - last would overflow.
    /// </summary>
    long last = long.MinValue;
    bool linked;

    public void Begin() => linked = true;

    /// <summary>
    /// A true answer also restarts the clock, so the caller must send whenever it gets one and must
    /// not ask just to look.
    /// </summary>
    internal bool IsDue()
    {
        // Cutting to whole seconds makes the gap vary: with a limit of 5, a send at 10.9 is
        // followed by one at 16.0, and so is a send at 10.0.
        var now = (long)Time.Real;
        if (!linked || last != long.MinValue && now - last <= seconds) return false;
        last = now;
        return true;
    }
}
