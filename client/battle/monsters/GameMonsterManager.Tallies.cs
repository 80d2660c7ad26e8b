namespace Client;

// Bombs: which of them still count, and the money of each, counted until its last victim is in.
public sealed partial class GameMonsterManager
{
    const long PetBomb = -1, SupportBomb = 0;           // all others go by the monster's id

    /// How long the show lasts after the last victim: supports are quick.
    const float ShortShow = 1, LongShow = 4.6f;

    public readonly Dictionary<long, (int Type, int Count)> m_sDicExplosionBombMonsterMainID = [];
    public readonly Dictionary<long, BombUiMoneyIntegrateData> m_dicBombUiMoneyIntegrate = [];

    /// What each explosion of the last bomb is worth.
    public List<long> currentBombMonsterBet = [];
    public long triggerPetPassiveSkillScore;

    // ---- who can still explode

    /// Reports name a bomb by its main id alone, and in a trial it has a sub id, too.
    internal static long IdOfBomb(uint mainId) => Get()?.OneOf(mainId, 0)?.m_lLocalMonsterId ?? ZERER_GlobalData.CalculateLocalMonsterID(mainId, 0);

    public void AddExplosionBombMonster(long localId, int type)
    {
        var known = m_sDicExplosionBombMonsterMainID.GetValueOrDefault(localId, (type, 0));
        m_sDicExplosionBombMonsterMainID[localId] = (known.Item1, known.Item2 + 1);
    }

    public bool IsExplosionBombMonster(long localId) => m_sDicExplosionBombMonsterMainID.GetValueOrDefault(localId).Count > 0;
    public int GetExplosionBombFishType(long localId) => m_sDicExplosionBombMonsterMainID.GetValueOrDefault(localId) is { Count: > 0 } bomb ? bomb.Type : 0;

    public void RemoveExplosionBombMonster(long localId)
    {
        if (!m_sDicExplosionBombMonsterMainID.TryGetValue(localId, out var bomb)) return;
        if (bomb.Count > 1) m_sDicExplosionBombMonsterMainID[localId] = (bomb.Type, bomb.Count - 1);
        else m_sDicExplosionBombMonsterMainID.Remove(localId);
    }

    // ---- tallies

    /// A monster's bomb opens one tally. Those of pets and supports share a key, so the newest takes it: an earlier one may
    /// have had no victims.
    public void AddNewBombUiMoneyIntegrate(long key, int cardId, int maxCount, int monsterType, int seat, long bet, long money, KillSpecialFishNoticeDef? notice)
    {
        if (key is not (PetBomb or SupportBomb) && m_dicBombUiMoneyIntegrate.ContainsKey(key)) return;
        var tally = new BombUiMoneyIntegrateData(cardId, maxCount, monsterType, bet, money, notice);
        m_dicBombUiMoneyIntegrate[key] = tally;
        currentBombMonsterBet.Clear();
        for (int i = 0; i < maxCount; i++) currentBombMonsterBet.Add(tally.GetBetByIndex(i));
        if (key > 0 && monsterType > 0)
            BattleLink.Tell("bombSettle", new object[] { key, 0, ZERER_Config.Get()?.monsterBombInfo.GetSettleShowType(monsterType) ?? 0, false, seat });
    }

    public void AddBombUiMoneyIntegrate(ZERER_BaseMonster.EMonsterDeathType type, UdpShotNetReqDef report, long victimBet)
    {
        bool isPets = report.cBombType == 1;
        long key = isPets ? PetBomb : IdOfBomb(report.uiNumbFishMainID);
        if (type <= 0 || !m_dicBombUiMoneyIntegrate.TryGetValue(key, out var tally)) return;
        tally.m_iCurCount++;
        var info = tally.m_addUiMoneyInfo;
        info.iPos = report.cPos;
        bool isLast = tally.m_iCurCount >= tally.m_iMaxCount;
        if (!isPets && info.iMonsterType > 0) BattleLink.Tell("bombSettle", new object[] { key, tally.GetCurBet(), info, isLast, info.iPos });
        else if (!isPets)
        {
            info.iFishBet += victimBet;
            info.iPlayerBet = report.usBetValue;
        }
        if (type == ZERER_BaseMonster.EMonsterDeathType.PetSkill)
        {
            BattleLink.Tell("petSettle", new object[] { info, triggerPetPassiveSkillScore });
            triggerPetPassiveSkillScore = 0;
        }
        if (!isLast) return;
        m_dicBombUiMoneyIntegrate.Remove(key);
        TimerManager.Get()?.AddEvent(() => BattleLink.Tell("addUIMoney", info), tally.m_fDelay);
    }

    public sealed class BombUiMoneyIntegrateData
    {
        public readonly int m_iMaxCount;
        public int m_iCurCount;
        public readonly AddUIMoneyInfo m_addUiMoneyInfo;
        public readonly float m_fDelay;
        public readonly long[]? m_arrayFishBet;

        public BombUiMoneyIntegrateData(int cardId, int maxCount, int type, long bet, long money, KillSpecialFishNoticeDef? notice)
        {
            m_iMaxCount = maxCount;
            m_fDelay = cardId is >= 605 and <= 608 ? ShortShow : LongShow;
            m_addUiMoneyInfo = new() { iMonsterType = type, iUIMoneyType = 1, iPlayerBet = bet, iFishBet = money };
            if (notice is null) return;
            Pay(notice);
            m_addUiMoneyInfo.iFishBet = bet == 0 ? 0 : notice.iFishGold / bet;
            m_addUiMoneyInfo.iPos = notice.cPos;
            m_arrayFishBet = new long[Math.Max(0, maxCount)];
            for (int i = 0; i < m_arrayFishBet.Length; i++) m_arrayFishBet[i] = i < 8 ? notice.iFishValues2[i] : notice.iFishValues3.ElementAtOrDefault(i - 8);
        }

        /// At once; only the display waits for the show.
        static void Pay(KillSpecialFishNoticeDef notice)
        {
            if (RoomLogic.At(notice.cPos) is not ZERER_GamePlayerNode killer) return;
            if (GDUtil.globalParams is ZERER_GameGlobalParam room && room.IsPowerRoom())
            {
                killer.AddCurEnergyNum(notice.iFishGold);
                return;
            }
            if (notice.cFishKind == 3 && notice.iFishGold != 0) killer.AddPendingGold(notice.iFishGold, 40, "performMonsterPendingGold");
            killer.AddCurGoldNum(notice.iFishGold, $"KillSpecialFishNoticeDef 特殊怪加星源！~ cFishKind:{notice.cFishKind} cKindDetail:{notice.cKindDetail} iFishGold:{notice.iFishGold}");
        }

        public long GetBetByIndex(int index) => m_arrayFishBet is { } bets && (uint)index < bets.Length ? bets[index] : 0;
        public long GetCurBet() => GetBetByIndex(m_iCurCount - 1);
    }
}
