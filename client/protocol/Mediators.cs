/*
 * Routes what reaches the battle scene's connection to two handler objects, one for numbered
 * network messages and one for named inside messages. The base mediator is called first, then a
 * switch picks the handler method; a number or name without a case gets no further handling here.
 * Some inside messages are raised by the network handler itself, so one server reply can pass
 * through both switches: a refused login comes in as AUTHEN_RES_MSG and returns as
 * LOGIN_AUTHENTICATION_ERROR. The bulletin connection has its own command, which forwards notices
 * under the room's key.
 */
using static Client.GameInsideMessageType;

namespace Client;

/// The room connection of the battle scene.
public class ZERER_GameLogicMediator(string luaFile) : LuaLogicMediator(luaFile)
{
    /// <summary>
    /// Lives as long as the mediator and keeps the seating state in its RoomLogic; a fresh instance
    /// would forget that the player was already seated.
    /// </summary>
    public readonly GameMessageHandlerHttpNet mMessageHandlerHttpNet = new();
    public readonly GameMessageHandlerHttpInside mMessageHandlerHttpInside = new();

    public override void UpdateFiftyMs()
    {
        base.UpdateFiftyMs();
        mMessageHandlerHttpInside.UpdateFiftyMs();
    }

    public override void OnHandleNetMsg(int iMsgType, byte[] pMsg, int iLen, string strSocketDispatcherKey)
    {
        base.OnHandleNetMsg(iMsgType, pMsg, iLen, strSocketDispatcherKey);
        var net = mMessageHandlerHttpNet;
        switch (iMsgType)
        {
            // The small GameNetProtocolHttp numbers and the large FactoryMessage ones share this
            // switch, so a value used twice among the cases would not compile.
            case GameNetProtocolHttp.SERVER_UDP_INFO_RES_MSG: net.HandleServerUdpInfoResMsg(pMsg, iLen); break;
            case GameNetProtocolHttp.SERVER_EXTRA_INFO_MSG: net.HandleNetGetServerExtraInfo(pMsg, iLen); break;
            case GameNetProtocolHttp.PLAYER_EXTRA_INFO_MSG: net.HandlePlayerExtraInfoMsg(pMsg, iLen); break;
            case GameNetProtocolHttp.SERVER_JACK_POT_SYNC_NOTICE: net.HandlePlayerJackPotNotice(pMsg, iLen); break;
            case GameNetProtocolHttp.PLAYER_DAILY_RANK_INFO_NOTICE: net.HandlePlayerDailyRankInfo(pMsg, iLen); break;
            case GameNetProtocolHttp.RADIUS_GET_USER_PROP_RES: net.HandleRadiusGetUserPropRes(pMsg, iLen); break;
            case GameNetProtocolHttp.RADIUS_FISH_MAIN_INFO_RES: net.HandleRadiusFishMainInfoRes(pMsg, iLen); break;
            case FactoryMessage.USER_PROPINFO_RES_MSG: net.HandleUserPropInfoRes(pMsg, iLen); break;
            case FactoryMessage.TEST_NET_MSG: net.HandleTestNetRes(pMsg, iLen); break;
            case FactoryMessage.AUTHEN_RES_MSG: net.HandleAuthenRes(pMsg, iLen); break;
            case FactoryMessage.SITDOWN_RES_MSG: net.HandleSitdownRes(pMsg, iLen); break;
            case FactoryMessage.READY_NOTICE_MSG: net.HandleReadyNotice(pMsg, iLen); break;
            case FactoryMessage.ESCAPE_NOTICE_MSG: net.HandleEscapeNotice(pMsg, iLen); break;
            case FactoryMessage.KICK_OUT_SERVER_MSG: net.HandleKickOutServerMsg(pMsg, iLen); break;
            case FactoryMessage.PLAYER_INFO_NOTICE_MSG: net.HandlePlayerInfoNotice(pMsg, iLen); break;
            case FactoryMessage.GAME_BULL_NOTICE_MSG: net.HandleGameBullNoticeMsg(pMsg, iLen); break;
            case FactoryMessage.CLIENT_GET_CSERVER_LIST_MSG: net.HandleMiddleServerNumRes(pMsg, iLen); break;
        }
    }

    public override void OnHandleInsideMsg(string strMsgType, object? msgContent)
    {
        base.OnHandleInsideMsg(strMsgType, msgContent);
        var inside = mMessageHandlerHttpInside;
        switch (strMsgType)
        {
            case SocketStatusInfo.SOCKET_LINK_SUCCESS: inside.HandleSocketLinkSuccess(); break;
            case SocketStatusInfo.SOCKET_NOT_LINK: inside.HandleSocketNotLink(msgContent); break;
            case SocketStatusInfo.SOCKET_ERROR: inside.HandleSocketError(msgContent); break;
            case LOGIN_AUTHENTICATION_SUCCESS: inside.HandleLoginAuthenticationSuccess(); break;
            // RoomLogic.TellResult sends an object array here: the text at index 0, the code at
            // index 1.
            case LOGIN_AUTHENTICATION_ERROR: inside.HandleLoginAuthenticationError(msgContent); break;
            case LOGIN_CLIP_ROOM: inside.HandleLoginClipRoom(msgContent); break;
            case USER_SITDOWN_SUCCESS: inside.HandleUserSitDownSuccess(); break;
            // This is the text constant from GameInsideMessageType, not the number of the same
            // name in FactoryMessage; RoomLogic sends the server's seat with it as an int.
            case ESCAPE_NOTICE_MSG: inside.HandleEscapeNoticeMsg(msgContent); break;
            case BulletGameLogic.BULL_MESSAGE: inside.HandleBullMessage(msgContent); break;
            case KICK_OUT_SERVER_MSG_COMMAND: inside.HandleKickOutServerMsgCommand(msgContent); break;
            // Raised when the server list has a count of zero or less, so there is no address to
            // move to.
            case NOT_CENTER_SERVER_NUM: ZERER_LuaUIAlertPanel.GetInstance().ShowMessageExit("房间维护中", 10); break;
        }
    }
}

/// The HTTP game channel; all that arrives there is for the scripts.
public class ZERER_LobbyLogicMediator(string luaFile) : LuaLogicMediator(luaFile);
public class ZERER_LoginLogicMediator(string luaFile) : LuaLogicMediator(luaFile);

/// The bulletin connection: kept alive, and its notices passed on to the room's.
public sealed class BulletGameLogic : IGameLogicCommand
{
    public const string BULL_MESSAGE = "bullMessage";

    readonly KeepAlive keepAlive = new(20);

    public void HandleNetMsg(int iMsgType, byte[] pMsg, int iLen, string strSocketDispatcherKey)
    {
        // Other numbers are dropped. The notice goes out under the room's key, not that of the
        // bulletin connection, because the room's side has the BULL_MESSAGE case.
        if (iMsgType == FactoryMessage.GAME_BULL_NOTICE_MSG)
            InsideMsgUtil.SendInsideMsg(BULL_MESSAGE, XConvert.ToObject<BullNotice>(pMsg), GDUtil.globalParams.m_strKey);
    }

    public void HandleInsideMsg(string strMsgType, object? msgContent)
    {
        // Begun again on every successful link, so a reconnect restarts the timer too.
        if (strMsgType == SocketStatusInfo.SOCKET_LINK_SUCCESS) keepAlive.Begin();
    }

    public void UpdateFiftyMs()
    {
        if (keepAlive.IsDue()) BaseSendMsg.SendKeepAlive(GDUtil.globalParams.m_strBullKey);
    }

    public void Dispose() { }
}
