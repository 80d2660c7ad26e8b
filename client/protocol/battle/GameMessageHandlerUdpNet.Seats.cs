using static Client.GameInsideMessageType;

namespace Client;

/// Login, heartbeats, and who sits at the table.
public partial class GameMessageHandlerUdpNet
{
    const int DELAY_SEND_LOGIN_REQ = 20, PatienceForLogin = 300;
    const int Seats = 8, DefaultPortrait = 38000, DefaultFrame = 38500;

    public bool linkSuccess;
    int m_iCurDelaySendLoginReq = DELAY_SEND_LOGIN_REQ, m_iwaitLoginResTime;
    bool m_bWaitLoginRes;
    readonly CurrentPlayerLevel mTempMsgCurrentPlayerLevel = new();

    static ZERER_LuaUIAlertPanel Alerts => ZERER_LuaUIAlertPanel.GetInstance();

    // ---- login

    public void UpdateFiftyMs()
    {
        tableItem?.m_fishSpeStatusData.Update();
        if (linkSuccess && m_iCurDelaySendLoginReq > 0 && --m_iCurDelaySendLoginReq == 0)
        {
            Send(UDP_LOGIN_REQ_MSG, new UdpLoginReqDef { iUserID = myPlayerNode!.m_iUserID, iTableID = myPlayerNode.m_iTableNum - 1, szUserToken = globalParam!.m_strUserToken });
            (m_bWaitLoginRes, m_iwaitLoginResTime) = (true, 0);
        }
        if (!m_bWaitLoginRes || ++m_iwaitLoginResTime <= PatienceForLogin) return;
        Alerts.ShowMessageExit("登录失败！房间已满员。", 5);
        m_iwaitLoginResTime = 0;
    }

    public void HandleLoginResMsg(byte[] pMsg)
    {
        var me = myPlayerNode!;
        me.m_activeTime = Milliseconds;
        if ((Read<UdpLoginResDef>(pMsg).cResutAndTGID & 3) == 0)
        {
            Alerts.ShowMessageExit("登录失败,请重新登入", 5);
            return;
        }
        m_bWaitLoginRes = false;
        me.m_bUdpLoginSuccess = ZERER_GlobalData.g_bLoginSuccess = true;
        Send(UDP_SELECT_SEAT_REQ, new SelectSeatReq { cPos = (byte)me.m_iTableNumExtra, cSelectSeat = (sbyte)me.m_iTableNumExtra });
    }

    public void HandleHeartBeatNoticeMsg(byte[] pMsg)
    {
        Send(UDP_PLAYER_EXP_VALE_REQ_RES, new CurrentPlayerLevel { cMsgType = UDP_PLAYER_EXP_VALE_REQ_RES });
        GameManager.Get()?.OnReceiveHandleHeartBeatNoticeMsg();
    }

    // ---- seats

    /// His body comes with the first of these.
    public void HandleSelectSeatReq(byte[] pMsg)
    {
        var seat = Read<SelectSeatReq>(pMsg);
        if (NodeAt(seat.cPos) is not { } node) return;
        node.m_iDisplayPos = seat.cSelectSeat;
        if (node.m_bAlreadySitedown) return;
        node.m_bAlreadySitedown = true;
        node.m_iEnterTime = Seconds;
        Tell(ADD_AIRCRAFT, (int)seat.cPos);
        if (IsMySeat(seat.cPos)) node.m_LimitSpeakerId.Clear();
    }

    public void HandlePlayerExtraInfoNotice(byte[] pMsg)
    {
        var info = Read<PlayerExtraInfoNoticeDef>(pMsg);
        int seat = info.cPos;
        if (seat >= Seats || tableItem is not { } table) return;
        if (table.m_ArrSPlayers[seat] == null)
            table.m_ArrSPlayers[seat] = table.m_ArrCPlayers[DealPlayerDataUtil.SChangeC(seat)] = new ZERER_GamePlayerNode { m_iTableNumExtra = seat, m_iUserID = (int)info.iUserID };
        if (NodeAt(seat) is not { } node) return;
        bool isMe = IsMySeat(node.m_iTableNumExtra);

        node.SetBnkMoney(LorqRpgConnect.BNK_MONEY);
        node.m_iPiboPoint = LorqRpgConnect.PIBO_POINT;
        if (isMe) LuaGlobalFunc.SendGameEventPiboPointUpdate(0, LorqRpgConnect.PIBO_POINT);
        node.m_iOnlineGiftValue = info.cOnlineGiftValue;
        node.SetCurGoldNum(ChangeHighAndLow(info.iGoldNumLow, info.iGoldNumHigh, false));
        node.m_iCurExpLevel = info.usCurExpLevel;
        if (isMe) LuaGlobalFunc.SendGameEventPlayerLevelUp(0, info.usCurExpLevel);

        node.m_iCurExpValue = info.iCurExpValue;
        node.m_iCurBetValue = (int)info.cBetValue;
        node.m_iDisplayPos = info.cDisplayPos;
        (node.m_iBlood, node.m_iMaxBlood) = (info.sBlood, info.sBloodUpperLimit);
        node.m_iGunBasePropId = info.sGunSeatPropId;
        node.m_iVipLev = info.cVipType;
        node.CalculateHitFrameAddSpeed();
        (node.m_iBlueDiamondType, node.m_iBlueDiamondLev) = (info.cBlueDiamondLevel >> 5, info.cBlueDiamondLevel & 31);
        node.m_iMatchCurPoint = info.usMatchPoint;
        node.m_iIntegral = (int)info.iSecondMoney;
        (node.m_iRpgCurHp, node.m_iRpgMaxHp) = (info.iRpgCurHp, info.iRpgTotalHp);
        node.m_iHeadPortraitId = info.usIconID == 0 ? DefaultPortrait : info.usIconID;
        node.m_iHeadFrameId = info.usIconFrameID == 0 ? DefaultFrame : info.usIconFrameID;
        (node.m_iSuitFrameId, node.m_iSuitId, node.m_iSuitLevel, node.m_iSuitFrameLevel) = (info.usBanner, info.usSetID, info.cSetLevel, info.cBannerLevel);
        node.m_iCanBounty = info.cCanPlayBounty;
        Tell(SHOW_PLAYER_TITLE, new[] { seat, info.usTitleID });

        if (node.m_iCurGoldNum < 0 || node.m_iIntegral < 0) Alerts.ShowMessageExit("玩家信息获取错误，请退出重进", 10);
        node.m_starMoney = node.m_iCurGoldNum;
        node.m_strNickName = node.m_strNickName.Replace("\0", "").Replace(" ", "");
    }

    public void HandleMyselfExtraRes(byte[] pMsg)
    {
        var info = Read<MyselfExtraRes>(pMsg);
        var me = myPlayerNode!;
        me.m_iCurMaxBetValue = (int)info.usCurMaxBetValue;
        me.m_iCanReliefCount = info.cCanReliefCount;
        (me.m_iCurAwardFishNum, me.m_iNeedAwardFishNum, me.m_iCurAwardPoolGoldNum) = (info.cPhoneAwardStepCatched, info.cPhoneAwardStepNeedCatch, (int)info.uiPhoneAwardPool);
        ZERER_GlobalData.g_iTotalPppyNum = me.m_iPppyCountWithPoint = (int)info.uiTotalPppyNum;
        me.m_iPppyCount = me.m_iPppyCountWithPoint / 100;
        me.m_iMatchLeftShotNum = me.m_iMatchLeftShotNumFromServer = (int)info.uiMatchLeftShotNum;
        (me.m_iMatchCurPoint, me.m_iMatchSignUpCount) = ((int)info.uiMatchCurPoint, (int)info.uiMatchSignupCount);
        (me.m_iMatchHighestPoint, me.m_iCurWeekMatchPoint) = ((int)info.uiMaxMatchPoint, (int)info.uiCurWeekMatchPoint);
        me.m_iAllShotNum = info.sAllNum;
        me.m_iWorldBossPoint = 0;
        me.m_iCurRoleId = info.cRoleId == 0 ? 1 : info.cRoleId;
        me.m_iCurSkinId = info.cSkinId;
    }

    /// With all that the levels on the way have brought.
    public void HandlePlayerExpValueReqRes(byte[] pMsg)
    {
        var level = mTempMsgCurrentPlayerLevel;
        XConvert.ToObjectCustom(level, pMsg);
        if (NodeAt(level.cPlayerPos) is not { } node) return;
        var (seat, before, after) = (level.cPlayerPos, level.sBeforePlayerLevel, level.sAfterPlayerLevel);
        long old = node.m_iCurExpLevel;
        node.m_iCurExpLevel = after;
        node.m_iCurExpValue = level.iPlayerExp;
        if (before >= after) return;
        if (IsMySeat(seat)) LuaGlobalFunc.SendGameEventPlayerLevelUp((int)old, after);

        var (bets, rewards, functions) = (new List<int>(), new List<List<int[]>>(), new List<List<ZERER_ConfigFunctionUnlockItem>>());
        for (int passed = before; passed < after && ZERER_Config.Get()?.levelUpInfo.Find(passed) is { } row; passed++)
        {
            bets.Add(row.GetMainRewardBet());
            List<int[]> items = row.HasNormalMainReward() ? [row.GetMainRewardNormal(), .. row.GetSubRewards()] : [.. row.GetSubRewards()];
            while (items.Count < 4) items.Add(new int[2]);
            rewards.Add(items);
            functions.Add(row.GetMainRewardFunction());
        }
        Tell(PLAYER_LEVELUP, new object[] { (int)seat, rewards, bets, functions });
    }

    public void HandlePlayerSysnchInfo(byte[] pMsg)
    {
        var move = Read<PlayerSysnchInfo>(pMsg);
        if (IsMySeat(move.cPos) || GamePlayerManager.Get() is not { } players) return;
        Vector3 current = Point(move.iX, move.iZ), target = Point(move.iTargetX, move.iTargetZ);
        if (move.iMoveType == 1) players.OnSetPos(move.cPos, move.cVirtualPos, current, target);
        else players.OnMove(move.cPos, move.cVirtualPos, current, target);
    }

    /// The wire counts hundredths of a world unit.
    static Vector3 Point(int x, int z) => new(x / 100f, 0, z / 100f);

    // ---- the way out

    public void HandleKickOutFishServer(byte[] pMsg)
    {
        var notice = Read<KickOutFishServerDef>(pMsg);
        if (!IsMySeat(notice.cPos)) return;
        if (notice.cType == 2)
        {
            Preferences.User.SetInt("BY_playerKicked", 1);
            Preferences.User.Flush();
        }
        if (notice.cType == 1 && GamePlayerManager.Get()?.GetSelfCharacter() is { isDead: true }) TimerManager.Need().AddEvent(() => SendOut(notice), Falls);
        else SendOut(notice);
    }

    /// Seconds in which he is seen falling.
    const float Falls = 2;

    static void SendOut(KickOutFishServerDef notice)
    {
        string text = $"{KickOut(notice.cType)}Code({notice.cType})";
        if (notice.cType is 2 or 3 or 4 or 5 or 11 or 21 or 22) Alerts.ShowMessageExitToLogin(text, 5);
        else Alerts.ShowMessageExit(text, notice.cType == 29 ? 8 : 5);
    }

    static string KickOut(int type) => type switch
    {
        1 => "血量耗尽，请返回大厅。 ",
        2 or 21 => "您的账号已在其它设备登录，此设备登录已失效。 ",
        3 => "您的武器等级过低，无法进入此房间。 ",
        4 => "武器信息错误。 ",
        5 => "武器装备信息错误。 ",
        6 => "快速赛道具不足。 ",
        7 => "您的武器等级已经超过房间上限，请至其他房间游玩。 ",
        8 => "您的星源已超过房间限制。 ",
        9 => "比赛时间已结束，即将返回大厅。 ",
        11 => "您的游戏信息异常，即将返回大厅。",
        14 or 30 or 31 => "您的账号信息异常，即将返回大厅。",
        15 => "特殊怪出没，请稍后再进。",
        16 => "方天画戟不足。",
        17 => "倚天神剑不足。",
        18 => "屠龙宝刀不足。",
        19 => "充值金额不足。",
        22 or 26 => "您的账号信息异常，即将返回大厅。 ",
        23 or 24 => "您的星源或星粹数量超出上限，请联系客服为您处理。 ",
        27 => "游戏版本过低，请更新后再次登录。 ",
        _ => "您的游戏信息异常，即将返回大厅。 ",
    };

    /// One number from its two halves.
    public static long ChangeHighAndLow(uint sourceLow, uint sourceHigh, bool needRevent) => XConvert.ChangeHighAndLow(sourceLow, sourceHigh, needRevent);

    // Nothing in the client waits for these; scripts may.

    public void HandleReliefRes(byte[] pMsg) { }
    public void HandleGroupMatchHurtUpdateNotice(byte[] pMsg) { }
    public void HandleKillSpecialFishDetailNotice(byte[] pMsg) { }
}
