/*
 * Connects a scripted mini-game to its main and bulletin servers. Binding the table fetches the
 * script's handlers; InitGame then fills the shared session, from which InitMainMsgCenter and
 * InitBullMsgCenter take their addresses, so it has to run before them. What arrives comes in
 * through HandleNetMsg and HandleInsideMsg and is passed on while a table is bound. Keep-alive,
 * reconnecting, locking and closing find the connections by the session's keys, not through the
 * center fields.
 */
namespace Client;

/// A mini-game that is a script, with its two connections: everything that arrives goes to its functions.
public class NivoGame_Main : WEKOLuaBehaviour, IGameLogicMediator
{
    /// <summary>
    /// Counted in calls of UpdateFiftyMs, not in seconds; InitGame may replace the limit.
    /// </summary>
    [NotAuthored] public int m_ikeepTime, m_iSendKeepTime = 100;

    public Action<LuaTable, int, byte[], int, string>? luaHandleNetMsg;
    public Action<LuaTable, string, object?>? luaHandleInsideMsg;
    public Action<LuaTable>? luaHandleSocketLinkSuccess, luaHandleSocketDisConnect, luaHandleNotLinkServer, luaHandleAuthenSuccessMsg;
    public Action<LuaTable, string>? luaHandleKickOutServerMsg, luaHandleCommBullMsg;
    /// For the scripts.
    public Action<LuaTable>? luaPppyArchiveFunc, RequireAccountInfoFunc, PppyCloseFuc;

    /// <summary>
    /// Only a collection: the types take effect when LockMsgTimer hands them to the dispatcher.
    /// </summary>
    public readonly List<int> m_lisLockMsgType = [];
    [NotAuthored] public SimpleMsgDispatchCenter? m_mainMsgCenter, m_bullMsgCenter;

    /// <summary>
    /// Read anew on each use, so no reference to an earlier session is kept here.
    /// </summary>
    static FactoryGlobalParams Session => GDUtil.globalParams;

    /// <summary>
    /// BindLuaTable calls this last, when luaTable is already set. A new handler needs a line here
    /// and one in DestroyLuaDelegate.
    /// </summary>
    public override void OnBindLuaTableEnd()
    {
        luaHandleNetMsg = luaTable!.Get<Action<LuaTable, int, byte[], int, string>>("HandleNetMsg");
        luaHandleInsideMsg = luaTable.Get<Action<LuaTable, string, object?>>("HandleInsideMsg");
        luaHandleSocketLinkSuccess = Step("HandleSocketLinkSuccess");
        luaHandleSocketDisConnect = Step("HandleSocketDisConnect");
        luaHandleNotLinkServer = Step("HandleNotLinkServer");
        luaHandleAuthenSuccessMsg = Step("HandleAuthenSuccessMsg");
        luaHandleKickOutServerMsg = luaTable.Get<Action<LuaTable, string>>("HandleKickOutServerMsg");
        luaHandleCommBullMsg = luaTable.Get<Action<LuaTable, string>>("HandleCommBullMsg");
        luaPppyArchiveFunc = Step("PppyArchiveFunc");
        RequireAccountInfoFunc = Step("RequireAccountInfoFunc");
        PppyCloseFuc = Step("PppyCloseFuc");
    }

    /// <summary>
    /// Runs at the end of OnDestroy; a delegate left here would keep its script function
    /// referenced.
    /// </summary>
    public override void DestroyLuaDelegate()
    {
        luaHandleNetMsg = null;
        luaHandleInsideMsg = null;
        luaHandleSocketLinkSuccess = luaHandleSocketDisConnect = luaHandleNotLinkServer = luaHandleAuthenSuccessMsg = null;
        luaHandleKickOutServerMsg = luaHandleCommBullMsg = null;
        luaPppyArchiveFunc = RequireAccountInfoFunc = PppyCloseFuc = null;
    }

    // ---- the session

    /// With a "testPort" the script names the server and the player, else the lobby has chosen them.
    public void InitGame(LuaTable settings)
    {
        // A missing, zero or negative value leaves the present interval, 100 unless it was
        // changed.
        m_iSendKeepTime = settings.Get<int>("iSendKeepTime") is > 0 and var ticks ? ticks : m_iSendKeepTime;
        // Comes before the first write to Session, as it sets up the parameters by the types given
        // here.
        GDUtil.init(typeof(FactoryPlayerNode), typeof(FactoryTableItem), typeof(FactoryGlobalParams), true);
        (Session.m_strVersionNum, Session.m_iNowVerType) = (settings.Get<string>("strVersionNum") ?? "", settings.Get<int>("iNowVerType"));
        if (settings.Get<int>("testPort") is >= 1 and var port)
        {
            string server = settings.Get<string>("testIP") ?? "";
            // The test server serves as both the public and the intranet address, with the same
            // port.
            Session.SetGameInfo(server, (uint)port, server, (uint)port);
            (Session.m_iUserId, Session.m_strUserToken) = (settings.Get<int>("testUserID"), settings.Get<string>("testToken") ?? "");
        }
        else MiniGameChannels.TakeLobbysChoice(Session);
    }

    public void InitMainMsgCenter()
    {
        // A second call while the center exists does nothing, so the script may ask again without
        // opening a second connection.
        if (m_mainMsgCenter == null) m_mainMsgCenter = Open(MiniGameChannels.Main(Session), new UlmoBaseGameLogic(), isMain: true);
    }

    public void InitBullMsgCenter()
    {
        if (m_bullMsgCenter == null) m_bullMsgCenter = Open(MiniGameChannels.Bulletins(Session), new UlmoBulletGameLogic(), isMain: false);
    }

    /// <summary>
    /// The channel, the command and the mediator are in place before StartAction, so that nothing
    /// arrives before there is someone to take it. Only the main center gets this object as its
    /// mediator.
    /// </summary>
    SimpleMsgDispatchCenter Open(DispatcherInitInfo channel, IGameLogicCommand command, bool isMain)
    {
        var center = gameObject.AddComponent<SimpleMsgDispatchCenter>();
        center.Init(channel);
        center.AddCommand(command);
        if (isMain) center.AddMediator(this);
        center.StartAction(isMain, true);
        return center;
    }

    public void ReConnect() => MiniGameChannels.ReConnect();

    public void SendAuthenReq()
    {
        Log.Info("SendAuthenReq----");
        UlmoBaseSendMsg.SendAuthenReq(Session.m_strKey);
    }

    /// Both connections end; the scene stays.
    public void Destory()
    {
        // Preferences are written out before the connections are taken down.
        Log.Info("NivoGame_Main:Destory---");
        Preferences.User.Flush();
        DispatcherUtil.DestorySocketDispatcher(Session.m_strKey);
        DispatcherUtil.DestorySocketDispatcher(Session.m_strBullKey);
    }

    public void QuitGame() => LuaManager.Get()?.Try(lua => lua.LuaEnv.Run("UIUtil.QuitGame(0)", "chunk"));

    // ---- what arrives

    public virtual void HandleNetMsg(int iMsgType, byte[] pMsg, int iLen, string strSocketDispatcherKey)
    {
        // The key of the dispatcher goes along, so the script can tell which connection a message
        // came from.
        if (luaTable != null) luaHandleNetMsg?.Invoke(luaTable, iMsgType, pMsg, iLen, strSocketDispatcherKey);
    }

    /// <summary>
    /// Known messages go to their own handler first; afterwards the general handler gets the
    /// message too, known or not. A script that implements both hears such a message twice.
    /// </summary>
    public virtual void HandleInsideMsg(string strMsgType, object? msgContent)
    {
        switch (strMsgType)
        {
            case SocketStatusInfo.SOCKET_LINK_SUCCESS: Tell(luaHandleSocketLinkSuccess); break;
            case SocketStatusInfo.SOCKET_ERROR: Tell(luaHandleSocketDisConnect); break;
            case SocketStatusInfo.SOCKET_NOT_LINK: Tell(luaHandleNotLinkServer); break;
            case UlmoBaseGameLogic.LOGIN_AUTHENTICATION_SUCCESS: Tell(luaHandleAuthenSuccessMsg); break;
            case UlmoBaseGameLogic.KICK_OUT_SERVER_MSG_COMMAND:
                // The first element is the reason: ["full"] gives "full", [null] gives the default
                // text, and an empty array or anything else gives "".
                Tell(luaHandleKickOutServerMsg, msgContent is object?[] and [var reason, ..] ? reason?.ToString() ?? "系统异常" : "");
                break;
            // Without a CommBullMsgDef as its content the message skips this case and reaches the
            // general handler alone.
            case UlmoBulletGameLogic.UlmoBULL_MESSAGE when msgContent is CommBullMsgDef bulletin:
                Tell(luaHandleCommBullMsg, bulletin.szBullContent);
                break;
        }
        if (luaTable != null) luaHandleInsideMsg?.Invoke(luaTable, strMsgType, msgContent);
    }

    void Tell(Action<LuaTable, string>? function, string text)
    {
        if (luaTable != null) function?.Invoke(luaTable, text);
    }

    public virtual void UpdateFiftyMs()
    {
        // With a limit of 100, calls 1 to 99 only count; the 100th sets the counter back and sends
        // on both connections.
        if (++m_ikeepTime < m_iSendKeepTime) return;
        m_ikeepTime = 0;
        MiniGameChannels.SendKeepAlive();
    }

    public virtual void FixedUpdateFiftyMs() { }
    public virtual void Dispose() { }

    // ---- messages that wait

    public void AddLockMsgType(int type)
    {
        // Keeps each type once, however often the script adds it.
        if (!m_lisLockMsgType.Contains(type)) m_lisLockMsgType.Add(type);
    }

    public void CleanLockMsgType() => m_lisLockMsgType.Clear();

    /// <summary>
    /// Passes on a copy of the list, so types added or cleared later do not alter this lock. Only
    /// the main connection is locked.
    /// </summary>
    public void LockMsgTimer(float seconds)
    {
        DispatcherUtil.GetDispatcher(Session.m_strKey)?.LockMsgType([.. m_lisLockMsgType]);
        // With zero or less no timer starts, and the lock holds until UnLockMsg is called.
        if (seconds > 0) WaitForSec(seconds, UnLockMsg);
    }

    public void UnLockMsg() => DispatcherUtil.GetDispatcher(Session.m_strKey)?.UnlockMsg();

    /// <summary>
    /// Runs as a routine of this component; the callback is called once, after the wait.
    /// </summary>
    public void WaitForSec(float seconds, Action callback) => StartRoutine(Wait(seconds, callback));

    static System.Collections.IEnumerator Wait(float seconds, Action callback)
    {
        yield return new WaitSeconds(seconds);
        callback();
    }

    // ---- for trials of the scripts

    public int[] TestArryData() => [.. Enumerable.Range(10, 10)];
    public void RecrgeEvent(int pppyType) { }
}
