namespace Client;

/// What a shot costs, and whether the player may shoot at all.
public partial class ZERER_GamePlayerNode
{
    /// What `JudgeLeaveGame` answers.
    const int MayShoot = 0, NeedsLowerBet = 2, Broke = 5, HasMoneyInBank = 17, MatchIsOver = 18;

    /// Ids travel in 16 bits; the server keeps the highest for itself.
    const int HighestShotId = 64999;

    public int m_iCurBetValue, m_iCurMaxBetValue, m_iEnergyBet, m_iEnergyMinBet, m_iEnergyMaxBet;
    public uint m_iNextBetValue, m_iNextBetRedGemValue, m_iNextBetAwardGold;
    public bool m_bLockBet, m_bAlreadyChangeBetReq;
    public long m_lastChangeBetTime;
    int? betBeforeRequest;

    public int m_iNowShotMainID = Random.Shared.Next(10000, 20000);
    /// What each unanswered shot costs.
    public Dictionary<int, long> m_dicShotMoneyHistroy = [];

    // ---- bets

    public int GetMyBet() => InPowerRoom ? m_iEnergyBet : m_iCurBetValue;
    public int GetPlayerCurMaxBetValue() => InPowerRoom ? m_iEnergyMaxBet : m_iCurMaxBetValue;
    public int GetMaxBet() => m_iCurMaxBetValue;
    public void SetMaxBet(int bet) => m_iCurMaxBetValue = bet;

    /// Despite their names these two go by the present bet; scripts rely on it.
    public int GetEnergyMaxBet() => m_iEnergyBet;
    public void SetEnergyMaxBet(int bet) => m_iEnergyBet = bet;

    public void SetPlayerCurBetValue(int bet)
    {
        if (InPowerRoom) m_iEnergyBet = bet;
        else m_iCurBetValue = bet;
    }

    /// The highest bet of the table that the room money pays for.
    public int GetBetLowerThanValue() => ZERER_Config.Get()?.betInfo.GetBetLowerThanValue(GetMoney() / ShotsPaidAtOnce) ?? 1;

    public int GetMinSuitableBet() => Room?.IsMatchRoom() == true ? Math.Min(LowestMatchBet, GetPlayerCurMaxBetValue()) : LowestRoomBet;

    static int LowestMatchBet => ZERER_Config.Get()?.matchConfigInfo.GetMatchConfig().m_iMatchChangeBetMin ?? 0;
    static int LowestRoomBet => ZERER_Config.Get()?.roomInfo.GetMinBet(ZERER_GlobalData.m_serverRoomType) ?? 0;

    /// After each credit: raises a bet that is too low for the room. The new one counts at once, as long as the server hears of it.
    public void SetProperBet()
    {
        if (ZERER_GlobalData.IsLobby() || Room?.IsDreadLordRoom() == true) return;
        if (Domain is LevelStartor.EDomain.BattleGuide or LevelStartor.EDomain.TeamUpGuide or LevelStartor.EDomain.ChallengeBoss) return;
        int current = GetMyBet(), wanted = ProperBet(current);
        if (wanted < 1 || !SendBet((uint)wanted)) return;
        betBeforeRequest = current;
        SetPlayerCurBetValue(wanted);
    }

    static LevelStartor.EDomain? Domain => LevelStartor.Get()?.domain;

    /// 0 when the present one may stay.
    int ProperBet(int current)
    {
        int highest = GetPlayerCurMaxBetValue(), affordable = Math.Min(GetBetLowerThanValue(), highest);
        if (Room?.IsMatchRoom() == true && current < GetMinSuitableBet())
        {
            var inMatch = highest < LowestMatchBet ? highest : Math.Max(affordable, LowestMatchBet);
            return inMatch == current ? 0 : inMatch;
        }
        var lowest = LowestRoomBet;
        if (current >= lowest) return 0;
        return affordable < lowest ? current : lowest;
    }

    public void ChangeBetReq(uint bet) => SendBet(bet);

    /// One change at a time; answers whether it left.
    bool SendBet(uint bet)
    {
        if (bet == 0 || m_bAlreadyChangeBetReq || Room is not { } room || room.IsDreadLordRoom()) return false;
        if (DispatcherUtil.GetDispatcher(room.m_strFishChildKey) == null) return false;
        m_bAlreadyChangeBetReq = true;
        betBeforeRequest = null;
        if (room.IsPowerRoom())
            DispatcherUtil.SendMsg(GameNetProtocolUdp.UDP_CHANGE_PET_BET_REQ, new GameNetProtocolUdp.ChangePetBetReqDef { cPosAndErr = (byte)(m_iTableNumExtra << 4), iPetBet = (int)bet }, room.m_strFishChildKey);
        else
            DispatcherUtil.SendMsg(GameNetProtocolUdp.UDP_CHANGE_BET_REQ, new GameNetProtocolUdp.ChangeBetReq { cPos = (byte)m_iTableNumExtra, cBetValue = bet }, room.m_strFishChildKey);
        return true;
    }

    /// The server's word on a change. A refused one takes back what was changed ahead of it.
    internal void OnBetAnswer(int bet)
    {
        m_bAlreadyChangeBetReq = false;
        if (bet == 0) bet = betBeforeRequest ?? 0;
        betBeforeRequest = null;
        if (bet != 0) SetPlayerCurBetValue(bet);
    }

    // ---- the shot gate

    public int GetOneShotCost() => GetMyBet() * GetViolentShotMultiplier();

    /// Each clone shoots too, and each shot costs more while violent.
    int ShotsPaidAtOnce => GetViolentShotMultiplier() * GetAvatarShotMultiplier();

    /// Asked before each round of shots; whoever can't pay loses the statuses that make it dear.
    public int JudgeLeaveGame()
    {
        var money = GetMoney();
        var lowest = 1;
        if (!InPowerRoom)
        {
            var inMatch = Room?.IsMatchRoom() == true;
            lowest = inMatch ? Math.Min(m_iCurBetValue, LowestMatchBet) : ZERER_Config.Get()?.betInfo.GetBetByIndex(0) ?? int.MaxValue;
            if (inMatch && (money < lowest || m_iMatchCurState != 1 || m_iMatchLeftShotNum <= 0)) return MatchIsOver;
        }
        if (money <= 0)
        {
            ClearNoMoneyStatus();
            ClearBetStatus();
            m_bAutoFight = false;
            return Broke;
        }
        long shots = ShotsPaidAtOnce;
        if (money >= shots * GetMyBet()) return MayShoot;
        if (!InPowerRoom && m_iBnkMoney >= 1)
        {
            ClearNoMoneyStatus();
            ClearBetStatus();
            return HasMoneyInBank;
        }
        if (GetAvatarShotMultiplier() >= 2) ClearAvatarStatue();
        if (money < shots * lowest) ClearBetStatus();
        return NeedsLowerBet;
    }

    /// Every shot of this client is numbered by the local player's node, whoever fires it.
    public int GetShotMainID()
    {
        if (++m_iNowShotMainID < ZERER_GlobalData.g_iShotIDBeginNum || m_iNowShotMainID > HighestShotId) m_iNowShotMainID = ZERER_GlobalData.g_iShotIDBeginNum;
        return m_iNowShotMainID;
    }
}
