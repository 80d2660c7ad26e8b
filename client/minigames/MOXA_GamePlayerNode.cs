namespace Client;

/// What the player has in the cascade, and how his round stands. Money is whole, multiples are hundredths of the bet.
public class MOXA_GamePlayerNode : FactoryPlayerNode
{
    public const int MAX_LEVEL = 3;
    const int MostTypes = 6, MostBigWins = 50, LeastBigWin = 1000;

    /// The last one made; null before the mini-game.
    public static MOXA_GamePlayerNode g_pPlayerNode = null!;

    public long m_iDiamond;

    /// It plays by itself.
    public bool m_bGuaJi;
    public bool m_bPlaying;
    public int m_iGuanJiBetPoint;
    public LineWinTimeDef[] m_lineWinTime = [new(), new(), new()];
    public BetPointConfDef m_betPointConf = new();
    public int m_iBetPoint, m_iCurLevel, m_iOreLastNum;

    // The round
    public List<byte> m_vcStone = [];
    public int m_iKillNum, m_iAllWinTimes, m_iAllCaromCnt;
    public long m_iAllWinMoney;
    public bool m_bHasPassLv;
    public int m_iMaxLineNum, m_iBeginTime;

    /// The oldest first.
    public List<MOXABigWinInfoDef> m_listBigWin = [];

    /// What free spins have won joins the money when they are over.
    public int m_iFreeSpinCount;
    public long m_iFreeSpinGoldNum;
    public int iFreeSpinBet;

    /// It played by itself before the free spins were announced.
    public bool bPlayerCurGuaJi;

    public MOXA_GamePlayerNode()
    {
        g_pPlayerNode = this;
        Init();
    }

    public static MOXA_GamePlayerNode GetInstance() => g_pPlayerNode;

    public void Init()
    {
        (m_iDiamond, m_bGuaJi, m_bPlaying, m_iCurLevel, m_iBeginTime) = (0, false, false, 1, 0);
        InitGame();
    }

    /// A round begins.
    public void InitGame()
    {
        m_vcStone.Clear();
        (m_iKillNum, m_iAllWinTimes, m_iAllCaromCnt, m_iAllWinMoney, m_iMaxLineNum, m_bHasPassLv) = (0, 0, 0, 0, 0, false);
    }

    public void OnExitGame()
    {
        Init();
        m_listBigWin.Clear();
    }

    // ---- what pays

    LineWinTimeDef? Table => m_iCurLevel is >= 1 and <= MAX_LEVEL ? m_lineWinTime[m_iCurLevel - 1] : null;

    public int GetMinDispelNum() => Table?.cLineMin ?? 0;

    public int GetLinWinTimes(int iStoneType, int iLineNum)
    {
        if (Table is not { } table || iStoneType is < 1 or > MostTypes || iLineNum < table.cLineMin) return 0;
        return table.iLineWinTime.ElementAtOrDefault(Math.Min(iLineNum, table.cLineMax) * MostTypes + iStoneType - 1);
    }

    /// The bet that suits the player's money.
    public int GetCurDefultPoint()
    {
        var (levers, bets) = (m_betPointConf.iBetLever, m_betPointConf.iBetPoint);
        var n = 0;
        while (n < levers.Length && levers[n] != 0 && levers[n] < m_iMoney) n++;
        return bets[n];
    }

    /// Keeps a round that won ten bets or more, if what was shown adds up to what was paid.
    public void CheckAddBigWin()
    {
        if (m_iAllWinTimes < LeastBigWin || m_iBetPoint <= 0 || m_iAllWinMoney <= 0 || m_iAllWinTimes != m_iAllWinMoney * 100 / m_iBetPoint) return;
        m_listBigWin.Add(new()
        {
            iTime = MOXA_Define.GetSysTime(), iCarom = m_iAllCaromCnt, iMaxLineNum = m_iMaxLineNum,
            iAllWinTimes = m_iAllWinTimes, iAllWinMoney = m_iAllWinMoney,
        });
        if (m_listBigWin.Count > MostBigWins) m_listBigWin.RemoveAt(0);
    }

    // ---- money

    public void AddCurGoldNum(long iAddGoldNum) => m_iMoney += iAddGoldNum;
    public void AddGem(int iAddNum) => m_iIntegral += iAddNum;
    public int GetPiboPoint() => m_iPiboPoint;
    public void SetPiboPoint(int piboPoint) => LorqRpgConnect.PIBO_POINT = m_iPiboPoint = piboPoint;

    [ResetStatics]
    static void Reset() => g_pPlayerNode = null!;
}

public class MOXABigWinInfoDef
{
    /// On the mini-game's clock.
    public int iTime;
    public int iCarom, iMaxLineNum, iAllWinTimes;
    public long iAllWinMoney;
}

/// Everybody plays alone.
public class MOXA_GameTableItem() : FactoryTableItem(1)
{
    public int iGameState;

    public override int GetMaxPlayerNum() => 1;
    public void ResetGameTableInfo(bool bClearBet) => iGameState = 0;
    public int GetTablePos(int cTableNumExtra) => cTableNumExtra switch { 0 => 1, 1 => 2, 2 => 0, _ => -1 };
    public int GetMusicPos(int pos) => pos switch { 2 => 0, 0 => 2, _ => 1 };
}

public class MOXA_GameGlobalParams : FactoryGlobalParams
{
    const int GameId = 262;

    public static float g_f2DEffVolum = .6f, g_fBgVolum = .4f, g_f2DManVolum = 1;
    public static int iLockCenterServerId;

    /// Linked and known to the server.
    public static bool bLinkServer;
    public static bool bVisibleCrgePanel, bClickCrgeBtn;

    /// Dropped while there is no link.
    public List<int> m_lisLockMsgType = [];

    public MOXA_GameGlobalParams()
    {
        m_iGameId = GameId;
        bLinkServer = bVisibleCrgePanel = bClickCrgeBtn = false;
    }

    public static bool GetPlayerNetStatus() => bLinkServer;
    public static void SetPlayerNetStatus(bool bLink) => bLinkServer = bLink;
    public static bool GetCrgePanelVisible() => bVisibleCrgePanel;
    public static void SetCrgePanelVisible(bool bVisible) => bVisibleCrgePanel = bVisible;

    public static void SetMusicVolume(float volume)
    {
        if (SoundManager.Get() is { } sound) sound.MUSIC_VOLUME = volume * .7f;
    }

    public static void SetEffectVolume(float volume)
    {
        if (SoundManager.Get() is { } sound) sound.EFFECT_VOLUME = volume * .7f;
    }

    /// The scripts carry it out. Whoever calls this returns at once and touches nothing more.
    public static void SmallGameQuit()
    {
        Log.Info("MOXA_GameGlobalParams:SmallGameQuit");
        LuaManager.Get()?.Try(lua => lua.LuaEnv.Run("UIUtil.QuitGame(0)", "chunk"));
    }

    [ResetStatics]
    static void Reset()
    {
        (g_f2DEffVolum, g_fBgVolum, g_f2DManVolum, iLockCenterServerId) = (.6f, .4f, 1, 0);
        bLinkServer = bVisibleCrgePanel = bClickCrgeBtn = false;
    }
}
