namespace Client;

/// A table: its limits, and who sits at it by the server's numbers and by those of the screen.
public class FactoryTableItem
{
    const int Seats = 10;

    public int m_iMinPoint, m_iMaxPoint, m_iBasePoint, m_iMinTime, m_iMaxTime, m_iServerID, m_iCenterServerID, m_iGameType;
    public int m_iWeek, m_iBeginTime, m_iEndTime, m_iBuyCompeteMoney, m_iServerTime, m_iCompeteAllNum, m_iTryoutAmount;
    public int m_iBuyCompeteRate, m_iTryoutAmountLine, m_iTodayCompeteAllBonusYB, m_iToalBonusYB, m_iCompeteJoinMoney;
    public int m_iSpecialCompeteStart, m_iPropMaxNum, m_iIfChoiceMultiple, m_iIfStartGuess, m_iCompeteType, m_iCompeteInfo;
    public int m_iPlayNum, m_iSpecialCompeteNum;

    /// The same nodes twice, by server seat and by client seat; null where nobody sits.
    public FactoryPlayerNode?[] m_ArrSPlayers, m_ArrCPlayers;
    public int m_iPlayerNum, m_iBonusAllNum;

    public FactoryTableItem() : this(Seats) { }

    public FactoryTableItem(int seats)
    {
        m_ArrSPlayers = new FactoryPlayerNode?[seats];
        m_ArrCPlayers = new FactoryPlayerNode?[seats];
    }

    public virtual int GetMaxPlayerNum() => m_ArrSPlayers.Length;

    /// At two seats the higher one wins.
    public FactoryPlayerNode? FindPlayerNode(int userId) => Array.FindLast(m_ArrSPlayers, node => node?.m_iUserID == userId);
}

public class ZERER_LobbyTableItem : FactoryTableItem;

/// The battle's table.
public class ZERER_GameTableItem : FactoryTableItem
{
    public List<LogicFishDeadInfo> m_lisLastDeadFishInfo = [];
    public List<RollerFishNotice> m_lisRollerFishNotices = [];
    public RefiningFurnaceNotice? lastRefiningObj;

    // The last shot result.
    public long m_iLastBetValue;
    public int m_iLastPos = -1, m_iLastShotId;
    public bool m_bLastMatchShot, m_bIsLastFreeTax;

    public BY_GameFishData m_fishSpeStatusData = new();
    public int m_lastChangeBetPos;
    public bool m_bNewerGuiding;
}
