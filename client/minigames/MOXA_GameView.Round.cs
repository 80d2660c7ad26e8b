using System.Globalization;

namespace Client;

/// A round: asked for, played by the state machine, shown and paid.
public partial class MOXA_GameView
{
    public enum TM_ID { TM_AUTO_START, TM_UNLOCK_MSG }

    const int LastLevel = MOXA_GamePlayerNode.MAX_LEVEL, OresOfALevel = 15;
    /// Whole seconds between two starts, by hand and by itself.
    const int Rest = 2, RestOfAuto = 3;
    const int RoundsBeforeBetGuide = 10;

    /// Free spins before the round that runs.
    int m_iFreeSpinBefore;
    /// Tells what free spins have won together, and holds back what comes next until it is closed.
    Component? m_panelBefore;
    Transform? greatTip;
    Action? m_next;
    /// From the last level's end until the first has begun again.
    bool m_bBoxDue;
    bool m_bSpinsToTell;
    /// The bar shows that free spins are won, and the panel comes in a moment: it must not meet the next round.
    bool m_bSpinsCome;

    bool SumIsShown => m_panelBefore.Live?.gameObject.ActiveInHierarchy == true;
    bool InTutorial => m_gameMianGuide != null;

    public bool isGuide() => m_gameMianGuide != null && m_gameMianGuide.CanGuide();

    public override void OnFrame()
    {
        MOXA_Sound.OnUpdate(Time.Delta);
        if (btn_music_0.gameObject.ActiveSelf != MusicIsOn) SetSoundOpen(MusicIsOn);            // switched in the settings
        if (m_next is not { } next || SumIsShown) return;
        m_next = null;
        next();
    }

    // ---- the start

    /// Neither a round nor the way to the next level stands before it.
    internal bool IsFree => btn_start.isEnabled && !Node.m_bPlaying && !m_bBoxDue;

    public void OnBtnStart()
    {
        if (!IsFree || MOXA_Define.GetSysTime() - Node.m_iBeginTime < Rest) return;
        int bet = m_scrpBetMoneyList.GetBetPoint();
        if (Node.m_bGuaJi) Node.m_iGuanJiBetPoint = bet;
        if (Node.m_iMoney < bet && Node.m_iFreeSpinCount <= 0)
        {
            if (Node.m_bGuaJi) OnBtnCancleGua();
            Ask("亲,您的星源不足哦！", 0, MOXA_MessageBox.TYPE.MSG_BOX_OK, _ => OnBtnBuyMoney(), 1);
            return;
        }

        m_iFreeSpinBefore = Node.m_iFreeSpinCount;
        LetStart(false);
        Node.m_iBeginTime = MOXA_Define.GetSysTime();
        if (!InTutorial)
            MOXA_GameUIMediator.GetInstnace().Ask(MOXA_Msg.START_GAME_REQ, new StartGameReqDef { iBetPoint = bet, iUserID = Node.m_iUserID, iCurLevel = Node.m_iCurLevel });
        else if (!HandleStartGameResGuide())
        {
            LetStart(true);
            if (!isGuide()) EndTutorial();              // he is still here: the way on has failed
            return;
        }
        CountForBetGuide();
    }

    void LetStart(bool may)
    {
        may &= !m_bSpinsCome;
        btn_start.isEnabled = may;
        m_scrpBetMoneyList.SetEnale(may && !Node.m_bGuaJi);
    }

    // ---- by itself

    public void OnBtnGua()
    {
        if (InTutorial) UtilityReportEvent.ReportEvent("MOXA_auto");
        Node.m_bGuaJi = true;
        Node.m_iGuanJiBetPoint = m_scrpBetMoneyList.GetBetPoint();
        ShowAuto();
        if (btn_start.isEnabled) StartSoon();
    }

    public void OnBtnCancleGua()
    {
        Node.m_bGuaJi = false;
        ShowAuto();
        if (btn_start.isEnabled) m_scrpBetMoneyList.SetEnale(true);
        m_GCTimer.KillTimer((int)TM_ID.TM_AUTO_START);
    }

    void ShowAuto()
    {
        Show(btn_guaji, !Node.m_bGuaJi);
        Show(btn_start, !Node.m_bGuaJi);
        Show(btn_guaji_z, Node.m_bGuaJi);
        Show(btn_cancel_guaji, Node.m_bGuaJi);
    }

    void StartSoon() => m_GCTimer.SetTimer((int)TM_ID.TM_AUTO_START, .5f, -1);

    public virtual void OnTimer(int iTimerID)
    {
        switch ((TM_ID)iTimerID)
        {
            case TM_ID.TM_AUTO_START when !m_bBoxDue && MOXA_Define.GetSysTime() - Node.m_iBeginTime >= RestOfAuto:
                m_GCTimer.KillTimer(iTimerID);
                if (Node.m_bGuaJi) OnBtnStart();
                break;
            case TM_ID.TM_UNLOCK_MSG when !Node.m_bPlaying:
                m_GCTimer.KillTimer(iTimerID);
                UnLockMsg();
                break;
        }
    }

    // ---- what the server says

    public void HandleStartGameRes(StartGameResDef record)
    {
        if (IsBusy()) return;
        Play();
        freeSpinCount.text = Node.m_iFreeSpinCount.ToString(CultureInfo.InvariantCulture);
        if (m_iFreeSpinBefore <= 0) SetMoneyNum(m_iShowMoney - Node.m_iBetPoint, 0);
        WaitWithMessages();
    }

    /// The tutorial has its rounds ready. False when there is none left.
    bool HandleStartGameResGuide()
    {
        if (m_gameMianGuide!.GetNextData() is not { } stones)
        {
            Log.Error("数据为null!");
            return false;
        }
        if (IsBusy()) return true;
        Node.InitGame();
        Node.m_vcStone = [.. stones];
        Node.m_iAllWinMoney = (long)((decimal)m_gameMianGuide.GetBextMulti() * Node.m_iBetPoint);
        Node.m_iMoney += Node.m_iAllWinMoney - Node.m_iBetPoint;
        Play();
        SetMoneyNum(m_iShowMoney - Node.m_iBetPoint, 0);
        WaitWithMessages();
        return true;
    }

    bool IsBusy()
    {
        if (!Node.m_bPlaying) return false;
        Log.Error("HandleStartGameRes error m_bPlaying = true");
        Ask("客户端异常,请重新登录游戏", 0, MOXA_MessageBox.TYPE.MSG_BOX_OK, _ => MOXA_GameGlobalParams.SmallGameQuit(), 1);
        return true;
    }

    void Play()
    {
        Node.m_bPlaying = true;
        m_scriptStoneLogic.StartPlay(Node.m_vcStone);
        m_scriptWdtWinRecord.Clean(true);
        btn_start.isEnabled = false;
        m_scrpBetMoneyList.SetEnale(false);
    }

    void WaitWithMessages()
    {
        LockMsg();
        m_GCTimer.SetTimer((int)TM_ID.TM_UNLOCK_MSG, 1, -1);
    }

    public void LockMsg() => EachConnection(static c => c.LockMsg());
    public void UnLockMsg() => EachConnection(static c => c.UnlockMsg());

    static void EachConnection(Action<IDispatcher> step)
    {
        if (GDUtil.globalParams is not { } session) return;
        foreach (string key in (ReadOnlySpan<string>)[session.m_strKey, session.m_strBullKey])
            if (DispatcherUtil.GetDispatcher(key) is { } connection) step(connection);
    }

    public void HandleOpenBaoheRes(OpenBaoheResDef record) =>
        game_bg.Live?.GetComponent<MOXA_BaoHe>()?.ShowBaoHe(record.iAwardIndex, record.iPropID, record.iPropNum);

    public void HandleSyncRedisRes(SyncRedisDef record) => Log.Error($"HandleSyncRedisRes {record.cType} {record.cResult} {record.cStringResponse}");

    // ---- what the grid tells

    public virtual void CallBackDispeLine(int iStoneType, int iLineNum, int iCurDispeCnt)
    {
        int winTimes = Node.GetLinWinTimes(iStoneType, iLineNum);
        Node.m_iAllWinTimes += winTimes;
        Node.m_iAllCaromCnt = iCurDispeCnt;
        Node.m_iMaxLineNum = Math.Max(Node.m_iMaxLineNum, iLineNum);
        long money = (long)Node.m_iBetPoint * winTimes / 100;
        FlyRecord(iStoneType, iLineNum, winTimes, money);
        ShowMoneyTip(winTimes, money);
    }

    /// From the middle of what has burst to the top of the list, where it becomes an entry.
    void FlyRecord(int type, int lineNum, int winTimes, long money)
    {
        int level = Node.m_iCurLevel;
        var start = transform.InverseTransformPoint(m_scriptStoneLogic.GetCurDispeLinePosWork());
        var end = transform.InverseTransformPoint(m_scriptWdtWinRecord.GetNewItermShowPosWord()) + new Vector3(-36, 40, 0);
        var record = m_scriptWdtWinRecord.NewIterm(transform);
        record.SetRecordInfo(level, type, lineNum, winTimes, money, 1, null);
        record.transform.LocalPosition = start;
        record.ResetDepth(41);
        record.m_effFlyStoneTail = NewTail(record.transform, type);
        record.m_actManager.RemoveAllAction();
        record.m_actManager.AddToSequnce(
        [
            new ActBezierMove(start, new(start.X + (end.X - start.X) * .8f, end.Y + 100, 0), end, true, 1, ActBezierMove.Ease.Linear),
            new ActCallBack(null, (_, _) =>
            {
                m_scriptWdtWinRecord.AddRecord(level, type, lineNum, money, winTimes);
                LeaveTail(record.m_effFlyStoneTail);
                Destroy(record.gameObject);
            }),
        ]);
    }

    GameObject? NewTail(Transform record, int type)
    {
        if (m_effFlyStoneTail == null) return null;
        var tail = Instantiate(m_effFlyStoneTail, record);
        if (tail.GetComponent<ParticleSystem>() is { } shards && type >= 1 && type <= m_tailColors.Length) shards.startColor = m_tailColors[type - 1];
        return tail;
    }

    /// What flies behind burns out where it has come to.
    void LeaveTail(GameObject? tail)
    {
        if (tail == null) return;
        tail.transform.SetParent(transform);
        Destroy(tail, .5);
    }

    /// A great sum stands for a moment: what bursts meanwhile says below it what it brings.
    void ShowMoneyTip(int winTimes, long money)
    {
        const float Below = 1.8f, Clear = 90;
        bool big = winTimes >= MOXA_Define.WIN_TIME_LV2;
        var template = big ? m_prefbWinMoneyTip02 : m_prefbWinMoneyTip01;
        if (template == null) return;
        var tip = NewTip(template, money);
        if (greatTip != null && greatTip.LocalPosition.Y < Clear && tip.transform is RectTransform place) place.pivot = new(.5f, Below);
        var moves = tip.Require<ActManager>();
        var up = new Vector3(0, 150, 0);
        if (big)
        {
            greatTip = tip.transform;
            greatTip.LocalScale = new(2.5f, 2.5f, 1);
            moves.AddToSequnce([new ActScaleTo(.2f, Vector3.One), new ActDelayTime(.3f), new ActMoveTo(.8f, up, true)]);
        }
        else moves.AddToSequnce(new ActMoveTo(1, up, true));
        Destroy(tip, big ? 1.3 : 1);
    }

    GameObject NewTip(GameObject template, long money)
    {
        var tip = Instantiate(template, transform);
        tip.SetActive(true);
        tip.transform.LocalPosition = Vector3.Zero;
        if (tip.GetComponentInChildren<UILabel>() is { } label) label.text = "+" + MoneyText(money);
        return tip;
    }

    public virtual void CallBackDispeKill(int iNum) => Node.m_iKillNum += iNum;

    // ---- the end

    public virtual void CallBackPlayEnd()
    {
        if (!IsDestroyed) EndRound(false);
    }

    public virtual void CallBackPassLevel()
    {
        if (IsDestroyed) return;
        if (InTutorial) Log.Error("引导不能过关....！！！");
        EndRound(!InTutorial);                  // there the level stays, and the player can go on
    }

    void EndRound(bool passed)
    {
        Node.m_bHasPassLv = passed;
        bool won = Node.m_iAllWinTimes > 0 && Node.m_iAllWinMoney > 0;
        m_bSpinsToTell = Node.m_iFreeSpinCount > m_iFreeSpinBefore && !m_freeSpins.IsOpenShowFreeSpingStartWindow();
        if (Node.m_iFreeSpinCount <= 0 && Node.m_iFreeSpinGoldNum > 0) EndFreeSpins();
        else if (won && m_iFreeSpinBefore <= 0 && Node.m_iAllWinMoney < Node.m_iBetPoint) ShowReturn();
        else if (won && (Node.m_iFreeSpinCount <= 0 || passed)) ShowResult();
        else OnGameEnd();
        SetFreeSpinShow();
    }

    /// Less than he has paid is nothing to celebrate: the sum rises out of the purse, and the next round may begin.
    void ShowReturn()
    {
        const float Size = .7f, Above = 40;
        if (m_prefbWinMoneyTip01 != null)
        {
            var tip = NewTip(m_prefbWinMoneyTip01, Node.m_iAllWinMoney);
            var purse = (RectTransform)money_num.transform;
            var place = transform.InverseTransformPoint(purse.TransformPoint(new(purse.rect.Center, 0))) + new Vector3(0, Above, 0);
            (tip.transform.LocalPosition, tip.transform.LocalScale) = (place, new(Size, Size, 1));
            tip.Require<ActManager>().AddToSequnce(new ActMoveTo(1, place + new Vector3(0, Above, 0), true));
            Destroy(tip, 1);
        }
        OnGameEnd();
    }

    void ShowResult() =>
        m_dlgResult.ShowResult(new()
        {
            fDelayTime = .6f, iAllWinMoney = Node.m_iAllWinMoney, iAllWinTimes = Node.m_iAllWinTimes, ptSelfMoney = money_num.transform.Position,
            callBackMoneyFly = () => SetMoneyNum(Node.m_iMoney, m_dlgResult.TimeLeft), callBackEnd = OnGameEnd,
        });

    /// What they won together goes into the purse, and the panel empties it.
    void EndFreeSpins()
    {
        Node.m_iMoney += Node.m_iFreeSpinGoldNum;
        SetMoneyNum(Node.m_iMoney, 0);
        PauseAuto();
        MOXA_FreeSpinEndPanel.GetInstance()?.Display();
        m_panelBefore = MOXA_FreeSpinEndPanel.GetInstance();
        OnGameEnd();
    }

    /// Panels about free spins give it back when they close.
    internal void PauseAuto()
    {
        Node.bPlayerCurGuaJi = Node.m_bGuaJi;
        OnBtnCancleGua();
    }

    void OnGameEnd()
    {
        if (IsDestroyed) return;
        m_scrpBetMoneyList.MoneyChanged();
        LetStart(true);
        if (Node.m_bHasPassLv) m_next = LeaveLevel;
        else
        {
            Node.m_bPlaying = false;
            TellSpins();
            if (InTutorial && !isGuide()) EndTutorial();
            else if (Node.m_bGuaJi) StartSoon();
            ShowBetGuide();
        }
        SetMoneyNum(Node.m_iMoney, 0);
        Node.CheckAddBigWin();
    }

    /// Where the bar held too few stones for the state machine to tell of the free spins that were won.
    void TellSpins()
    {
        if (!m_bSpinsToTell) return;
        m_bSpinsToTell = false;
        PauseAuto();
        AnnounceSpins();
    }

    internal void AwaitSpins()
    {
        PauseAuto();
        m_bSpinsCome = true;
        LetStart(false);
    }

    internal void AnnounceSpins()
    {
        if (Node.m_bGuaJi) PauseAuto();                 // switched on since the round's end
        m_bSpinsCome = false;
        LetStart(!Node.m_bPlaying);
        MOXA_FreeSpinStartPanel.GetInstance()?.Display();
    }

    void EndTutorial()
    {
        OnBtnCancleGua();
        TimerManager.Get()?.AddEvent(m_gameMianGuide!.GoOn, .5f);
    }

    // ---- the way to the next level

    void LeaveLevel()
    {
        if (Node.m_iCurLevel >= LastLevel)
        {
            Node.m_bPlaying = false;
            OnPassAll();
        }
        else MOXA_AnimChangeLV.Show(Around, CallBackAnimChangeLvClosed, CallBackAnimChangeLvEnd);
    }

    /// A new login knows better how things stand.
    void ForgetRound()
    {
        MOXA_AnimChangeLV.Stop();
        m_next = null;
        m_bBoxDue = m_bSpinsToTell = m_bSpinsCome = false;
        HideUIAnim(false);
        ShowAuto();
    }

    void OnPassAll()
    {
        m_bBoxDue = true;
        MOXA_PassAll.Show(Around, OnBtnOpenBaoHe);
    }

    public void OnBtnOpenBaoHe() => MOXA_GameUIMediator.GetInstnace().Ask(MOXA_Msg.OPEN_BAOHE_REQ, new OpenBaoheReqDef { iUserID = Node.m_iUserID });

    public void CallBackBaoHeGameEnd(int iPropID, long iPropNum)
    {
        if (iPropID == MOXA_PROP_ID.PROP_ID_MONEY)
        {
            Node.m_iMoney += iPropNum;
            SetMoneyNum(Node.m_iMoney, 3);
        }
        else if (iPropID == MOXA_PROP_ID.PROP_ID_SECOND_MONEY) Node.m_iDiamond += iPropNum;
        MOXA_AnimChangeLV.Show(Around, CallBackAnimChangeLvClosed, () =>
        {
            CallBackAnimChangeLvEnd();
            Show(m_freeSpins, true);
        });
    }

    void CallBackAnimChangeLvClosed()
    {
        if (IsDestroyed) return;
        HideUIAnim(false);
        Node.m_iOreLastNum = OresOfALevel;
        Node.m_iCurLevel = Node.m_iCurLevel >= LastLevel ? 1 : Node.m_iCurLevel + 1;
        m_scriptStoneLogic.StartNewLv(Node.m_iCurLevel, OresOfALevel, Node.GetMinDispelNum());
        ShowGameLevel(Node.m_iCurLevel);
        m_scriptWdtWinRecord.Clean(false);
        m_scrpBetMoneyList.MoneyChanged();
    }

    void CallBackAnimChangeLvEnd()
    {
        if (IsDestroyed) return;
        Node.m_bPlaying = m_bBoxDue = false;
        FlushUserInfo();
        TellSpins();
        if (Node.m_bGuaJi) StartSoon();
    }

    // ---- the hint at the bet

    static string BetGuideRounds => Node.m_iUserID + "MOXABetGuide";
    static string BetGuideShown => Node.m_iUserID + "IsMOXABetGuide";

    static void CountForBetGuide()
    {
        if (!PlayerPrefsUtil.GetPersistentBool(BetGuideShown)) PlayerPrefsUtil.SetPersistentInt(BetGuideRounds, PlayerPrefsUtil.GetPersistentInt(BetGuideRounds) + 1);
    }

    /// Once, when there is a bet to point at and nothing before it, and somebody who looks.
    void ShowBetGuide()
    {
        if (InTutorial || Node.m_bGuaJi || SumIsShown || Node.m_iFreeSpinCount > 0 || PlayerPrefsUtil.GetPersistentBool(BetGuideShown)
            || PlayerPrefsUtil.GetPersistentInt(BetGuideRounds) < RoundsBeforeBetGuide) return;
        MOXA_BetGuidePanel.GetInstance()?.Display();
        PlayerPrefsUtil.SetPersistentBool(BetGuideShown, true);
    }
}
