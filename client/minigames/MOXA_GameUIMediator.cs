namespace Client;

/// Hears the cascade's server: keeps the books of the session, makes a round's stones ready
/// (`MOXA_GameUIMediator.Stones.cs`) and hands it to the view. What the server says is checked here; behind this it is believed.
public partial class MOXA_GameUIMediator : IGameLogicMediator
{
    /// Ticks of 50 ms: between two signs of life, and until the next piece of a round should have come.
    const int KeepAliveTicks = 100, RoundTicks = 200;
    /// A round has some fifty stones. A server that never comes to its end must not fill the memory.
    const int MostPieces = 256;
    const int MostOres = 15, LastRow = 16;

    public static MOXA_GameUIMediator? m_instance;

    public int m_ikeepTime;
    /// Seconds until an answer should have come.
    internal static double Patience = 10;
    /// Parent of every message box.
    public GameObject? m_uiRootObj;
    /// None in the tutorial.
    public MOXA_Main? m_gameMain;
    /// What is not known here goes to the scene's script.
    public Action<LuaTable, int, byte[], int, string>? luaHandleNetMsg;

    /// Of a round that is still arriving, and since when nothing more has come of it.
    int pieces, silence;
    /// Since when the player waits for an answer, in the machine's milliseconds: a server takes its time, however fast the game runs.
    long? asked;
    /// A box leads out: what the server still says is too late, and that the link is gone, too, is no news.
    bool leaving;

    public static MOXA_GameUIMediator GetInstnace() => m_instance ??= new MOXA_GameUIMediator();

    [ResetStatics]
    static void Reset()
    {
        Patience = 10;
        ReleaseInstance();
    }

    public static void ReleaseInstance() => m_instance = null;

    static MOXA_GamePlayerNode Node => MOXA_GamePlayerNode.GetInstance();
    static MOXA_GameView? View => MOXA_GameView.GetInstance();

    // ---- messages

    /// A request that the player waits on.
    internal void Ask(int type, object record)
    {
        asked = Environment.TickCount64;
        DispatcherUtil.SendMsg(type, record, GDUtil.globalParams.m_strKey);
    }

    public virtual void HandleNetMsg(int iMsgType, byte[] pMsg, int iLen, string strSocketDispatcherKey)
    {
        if (leaving) return;
        if (!MOXA_GameGlobalParams.bLinkServer && GDUtil.globalParams is MOXA_GameGlobalParams session && session.m_lisLockMsgType.Contains(iMsgType)) return;
        try
        {
            switch (iMsgType)
            {
                case MOXA_Msg.MOXA_USER_LOGIN_RES: HandleUserLoginRes(XConvert.ToObject<MOXAUserLoginResDef>(pMsg)); break;
                case MOXA_Msg.GAME_CONF_RES: HandleGameConfRes(pMsg); break;
                case MOXA_Msg.START_GAME_RES: HandleStartGameRes(XConvert.ToObject<StartGameResDef>(pMsg)); break;
                case MOXA_Msg.OPEN_BAOHE_RES: HandleOpenBaoheRes(XConvert.ToObject<OpenBaoheResDef>(pMsg)); break;
                case MOXA_Msg.REFRESH_USER_MSG: break;
                default:
                    if (m_gameMain.Live?.luaTable is { } script) luaHandleNetMsg?.Invoke(script, iMsgType, pMsg, iLen, strSocketDispatcherKey);
                    break;
            }
        }
        catch (RecordException e) { Distrust(e.Message); }
    }

    void HandleUserLoginRes(MOXAUserLoginResDef res)
    {
        if (res.iMoney < 0 || res.iCurLevel is < 1 or > MOXA_GamePlayerNode.MAX_LEVEL || res.iOreLastNum is < 0 or > MostOres || res.iFreeSpinCount < 0 || res.iFreeSpinBet < 0)
        {
            Distrust($"money {res.iMoney}, level {res.iCurLevel}, ores {res.iOreLastNum}, free spins {res.iFreeSpinCount} at {res.iFreeSpinBet}");
            return;
        }
        (Node.m_iMoney, Node.m_iDiamond, Node.m_iCurLevel, Node.m_iOreLastNum) = (res.iMoney, res.iDiamond, res.iCurLevel, res.iOreLastNum);
        (Node.m_iFreeSpinCount, Node.iFreeSpinBet, Node.m_iFreeSpinGoldNum) = (res.iFreeSpinCount, res.iFreeSpinBet, 0);
    }

    void HandleGameConfRes(byte[] pMsg)
    {
        var conf = XConvert.ToObject<GameConfResDef>(pMsg);
        var offset = conf.iSize;
        if (conf.iConfType == 2) Node.m_betPointConf = XConvert.ToObject<BetPointConfDef>(pMsg, ref offset, true);
        else if (conf.iConfType == 1)
        {
            try { Take(XConvert.ToObject<LineWinTimeDef>(pMsg, ref offset, true)); }
            catch (RecordException e) { Log.Error("error " + e.Message); }
        }
        if (conf.cEnd != 1) return;

        asked = null;
        Log.Info("HandleGameConfRes=== end === ");
        if (!IsPaid) Distrust($"nobody knows what level {Node.m_iCurLevel} pays");
        else if (m_gameMain != null) m_gameMain.CallBackLoginSuccess();
    }

    /// Without its level's table every stone would burst, until there are none left.
    static bool IsPaid => Node.GetMinDispelNum() > 1;

    static void Take(LineWinTimeDef table)
    {
        if (table.cLevelID is < 1 or > MOXA_GamePlayerNode.MAX_LEVEL) return;
        if (Array.Exists(table.iLineWinTime, times => times < 0)) throw new RecordException("a cluster that costs");
        table.cLineMax = Math.Min(table.cLineMax, (byte)LastRow);
        Node.m_lineWinTime[table.cLevelID - 1] = table;
    }

    void HandleStartGameRes(StartGameResDef res)
    {
        if (Node.m_bPlaying)
        {
            Log.Error("HandleStartGameRes error m_bPlaying = true");
            TellAndLeave("客户端异常,请重新登录游戏");
            return;
        }
        if (res.cMsgIndex == 0) Node.InitGame();
        var end = Array.IndexOf(res.cStones, (byte)0);
        Node.m_vcStone.AddRange(end < 0 ? res.cStones : res.cStones[..end]);
        silence = 0;
        asked = null;
        if (res.cEnd != 1)
        {
            if (++pieces >= MostPieces) Distrust("a round without an end");
            return;
        }
        pieces = 0;

        var isFree = Node.m_iFreeSpinCount > 0;
        if (Fault(res, isFree) is { } fault)
        {
            Distrust(fault);
            return;
        }
        PutWheels(res);
        Node.m_iBetPoint = res.iBetPoint;
        if (isFree) Node.m_iFreeSpinGoldNum += res.iWinMoney;
        else Node.m_iMoney += res.iWinMoney;
        Node.m_iAllWinMoney = Won(res, isFree);
        Node.m_iFreeSpinCount = res.cFreeSpinCount;
        View?.HandleStartGameRes(res);
    }

    /// What the money changes by lacks the bet, in a free round only with some servers: what bursts tells.
    static long Won(StartGameResDef res, bool isFree)
    {
        var whole = res.iWinMoney + res.iBetPoint;
        return !isFree || whole == res.iBetPoint * Reckon().clusters.Sum(c => (long)Node.GetLinWinTimes(c.type, c.size)) / 100 ? whole : res.iWinMoney;
    }

    /// Why this can't be a round; null for a sound one. A server may count the bet of free rounds, too, which nobody has to own.
    static string? Fault(StartGameResDef res, bool isFree)
    {
        var left = Node.m_iMoney + Math.Max(0, Node.m_iFreeSpinGoldNum) + (isFree ? Math.Max(0, res.iWinMoney) : res.iWinMoney);
        if (res.iBetPoint < 0 || res.iWinMoney < -res.iBetPoint || left < 0) return $"a bet of {res.iBetPoint} changes {Node.m_iMoney} by {res.iWinMoney}";
        if (!IsPaid) return $"nobody knows what level {Node.m_iCurLevel} pays";
        if (Node.m_vcStone.Exists(code => code > MOXA_Stone.STONE_KILL)) return "a stone that does not exist";
        return MOXA_StoneSimulation.Play(Node.m_iCurLevel, Node.GetMinDispelNum(), Node.m_vcStone).ranOut ? "the stones don't last until the end of the round" : null;
    }

    void HandleOpenBaoheRes(OpenBaoheResDef res)
    {
        asked = null;
        if (Array.Exists(res.iPropNum, count => count < 0)) Distrust("a prize that takes");
        else View?.HandleOpenBaoheRes(res);
    }

    // ---- the connection

    public virtual void HandleInsideMsg(string strMsgType, object? msgContent)
    {
        switch (strMsgType)
        {
            case SocketStatusInfo.SOCKET_LINK_SUCCESS:
                Log.Info("连接成功");
                MOXA_GameGlobalParams.bLinkServer = true;
                leaving = false;
                asked = Environment.TickCount64;
                UlmoBaseSendMsg.SendAuthenReq(GDUtil.globalParams.m_strKey);
                break;
            case SocketStatusInfo.SOCKET_ERROR:
                Log.Info("连接中断");
                break;
            case SocketStatusInfo.SOCKET_NOT_LINK:
                OnLinkLost();
                break;
            case UlmoBaseGameLogic.LOGIN_AUTHENTICATION_SUCCESS:
                MOXA_GameGlobalParams.bLinkServer = true;
                GameInit();
                Log.Info("认证成功-发送心跳：" + Time.UtcNow.ToLocalTime());
                break;
            case UlmoBaseGameLogic.LOGIN_AUTHENTICATION_ERROR:
                Leave(Text(msgContent), 0);
                break;
            case UlmoBaseGameLogic.KICK_OUT_SERVER_MSG_COMMAND:
                Leave(Text(msgContent), 10);
                break;
            case UlmoBulletGameLogic.UlmoBULL_MESSAGE:
                if (msgContent is CommBullMsgDef bulletin) MOXA_BullTip.GetInstance()?.AddBull(bulletin.szBullContent);
                break;
        }
    }

    /// The server's words, first of what it tells.
    static string Text(object? content) => content is object?[] and [string { Length: > 0 } text, ..] ? text : "系统异常";

    void OnLinkLost()
    {
        MOXA_GameGlobalParams.bLinkServer = false;
        Log.Info("Not Link Server");
        if (MOXA_GameGlobalParams.bClickCrgeBtn || leaving) return;
        if (MOXA_GameGlobalParams.bVisibleCrgePanel) MOXA_GameGlobalParams.SmallGameQuit();
        else Leave(Device.NetworkReachable ? "断开连接咯\n请尝试重新连接服务器" : "无法连接服务器,请检测您的网络", 0);
    }

    void Leave(string reason, int clock)
    {
        MOXA_GameGlobalParams.bLinkServer = false;
        leaving = true;
        asked = null;
        HideWait();
        TellAndLeave(reason, clock);
    }

    /// A box whose only button leads out of the mini-game.
    internal void TellAndLeave(string text, int clock = 0) =>
        MOXA_MessageBox.Show(m_uiRootObj, text, clock, MOXA_MessageBox.TYPE.MSG_BOX_OK, _ => MOXA_GameGlobalParams.SmallGameQuit(), 1);

    /// With a server that talks nonsense nobody plays on.
    void Distrust(string why)
    {
        Log.Warn("The server makes no sense: " + why);
        HangUp("系统异常");
    }

    void HangUp(string reason)
    {
        pieces = 0;
        DispatcherUtil.GetDispatcher(GDUtil.globalParams.m_strKey)?.Close();
        Leave(reason, 0);
    }

    static void HideWait() => MOXA_GameMsgWaitPanel.GetInstance()?.SetVisible(false);

    public void GameInit()
    {
        pieces = 0;
        asked = Environment.TickCount64;                    // what he has and what the stones pay is still to come
        ((MOXA_GameTableItem)GDUtil.tableItem).iGameState = 0;
        Node.Init();
        Node.m_lineWinTime = [new(), new(), new()];         // each login brings its own
        HideWait();
    }

    /// After a lost connection, or when the player returns to the game.
    public void ReConnect()
    {
        leaving = false;
        MiniGameChannels.ReConnect();
        MOXA_GameMsgWaitPanel.GetInstance()?.SetVisible(true);
    }

    public void GameContinueEvent() => ReConnect();

    public virtual void UpdateFiftyMs()
    {
        if (pieces > 0 && ++silence >= RoundTicks) Distrust("half a round");
        if (Environment.TickCount64 - asked > Patience * 1000) HangUp("渔笼那头没有回音\n先回码头，过会儿再来");
        if (++m_ikeepTime < KeepAliveTicks) return;
        m_ikeepTime = 0;
        MiniGameChannels.SendKeepAlive();
    }

    public virtual void FixedUpdateFiftyMs() { }
    public virtual void Dispose() { }

    // ---- the tutorial

    /// The channel's answer to an identity check.
    public void OnVerifyIdResult(string result, string msg)
    {
        var isDone = result is "success" or "unsupported";
        MOXA_MessageBox.Show(m_uiRootObj, result == "unsupported" ? "认证成功" : msg, 0, MOXA_MessageBox.TYPE.MSG_BOX_OK, _ =>
        {
            if (isDone) MOXA_VerifyIdCheck.GetInstance()?.OnVerifyIdSuccess();
        }, 1);
    }

    public void SendSetBetGuide() => LuaManager.Get()?.Try(lua => lua.LuaEnv.Run("UIUtil.SetGuideCompleted('MOXABetGuide')", "chunk"));
}
