using static Client.GameInsideMessageType;
using static Client.ZERER_BaseMonster;

namespace Client;

/// Shots of other seats, and what became of each shot: its cost, the monsters that it killed, and their gold.
public partial class GameMessageHandlerUdpNet
{
    /// Rewards above the first grade stay out of the display until the coins have flown, or for as long as this.
    const float CoinsFlyFor = 40;
    const string KillMonster = "KillMonster";

    /// A treasure that pays by itself.
    const int PaysItself = 3223;
    const int PassiveSkill = 4, WrongMoney = 2;

    // Read anew for each message. In a local battle the next result can come while this one is at work.
    readonly UdpShotReqDef mSharedMessageUdpShotReqDef = new();
    readonly UdpShotNetReqDef sCommonUdpShotNetReqDef = new();
    readonly UdpShotDeadFishInfoDef sCommonUdpShotDeadFinishInfo = new();

    /// Who has been killed. The server may give their ids to others later.
    readonly HashSet<(uint Main, byte Sub)> fallen = [];

    /// Shots that have been paid for, by seat and id. Shot anew, they are in their seat's history.
    readonly HashSet<(int Seat, int Shot)> settled = [];

    public void HandleShotReqMsg(byte[] pMsg)
    {
        var shot = mSharedMessageUdpShotReqDef;
        XConvert.ToObjectCustom(shot, pMsg);
        int seat = shot.cPosAndShotPos >> 4, body = shot.cPosAndShotPos & 15;
        if (NodeAt(seat) is not { } node) return;
        if (IsMySeat(seat))
        {
            myPlayerNode!.m_iShotReqConfirCount--;
            myPlayerNode.m_iResponseShotNum++;
            return;
        }
        node.m_dicShotMoneyHistroy[shot.cShotID] = (long)shot.usBetValue * shot.cShotLevel;

        if (GamePlayerManager.Get() is not { } players) return;
        var character = players.GetCharacter(seat, body);
        if (character is { attackTarget: { } target } && target.m_iMainId == shot.uLockedMainId && target.m_iSubId == shot.usLockedSubId) character.OnShot(target);
        else if (GameMonsterManager.Get()?.GetMonster(shot.uLockedMainId, shot.usLockedSubId) is { } monster) players.OnShot(seat, body, monster);
    }

    /// Hits, and the victims of bombs.
    public void HandleShotNetReqMsg(int iMsgType, byte[] pMsg)
    {
        int offset = 0;
        var result = sCommonUdpShotNetReqDef;
        XConvert.ToObjectCustom(result, pMsg, ref offset, true);
        int seat = result.cPos;
        var shooter = NodeAt(seat);
        if (tableItem is not { } table || shooter is null && result.usBetValue == 0) return;
        bool isHit = iMsgType is UDP_SHOT_NET_REQ_MSG or UDP_PET_SHOT_NET_MSG;
        bool isRepeated = WereKilled(pMsg, offset, result.cFishNum) || result.cFishNum == 0 && isHit && settled.Contains((seat, result.cShotID));
        if (isRepeated && shooter?.m_dicShotMoneyHistroy.ContainsKey(result.cShotID) != true) return;
        (table.m_iLastShotId, table.m_iLastPos, table.m_bLastMatchShot) = (result.cShotID, seat, result.cIsMatchShot == 0);
        table.m_iLastBetValue = result.usBetValue != 0 ? result.usBetValue : shooter!.m_iCurBetValue;
        table.m_lisLastDeadFishInfo.Clear();

        if (shooter != null) Charge(shooter, result, isHit);

        int bomb = isHit ? 0 : GameMonsterManager.Get()?.GetExplosionBombFishType(GameMonsterManager.IdOfBomb(result.uiNumbFishMainID)) ?? 0;
        var death = isHit ? EMonsterDeathType.Normal : bomb == ZERER_GameGlobalParam.g_iMystery ? EMonsterDeathType.Attracted
            : result.cBombType == 1 ? EMonsterDeathType.PetSkill : EMonsterDeathType.Bomb;
        if (result.cFishNum == 0)
        {
            if (!isHit) FinishEmptyBomb(result.Clone(), death, bomb);
            return;
        }

        table.m_bIsLastFreeTax = result.uiPhoneAwardPoolAdd == 0;
        var (sum, grade) = ReadVictims(pMsg, offset, result, shooter, death, bomb);
        if (iMsgType != UDP_PERFORM_BOMB_REQ && shooter != null) Credit(shooter, sum, grade, isBomb: bomb != 0 && !isHit);
        if (IsMySeat(seat)) CountAwards(result);

        // From here on other results may come.
        var report = isHit ? null : result.Clone();
        var victims = table.m_lisLastDeadFishInfo.ToArray();
        long killed = Kill(victims, seat, table.m_iLastBetValue, table.m_iLastShotId, table.m_bIsLastFreeTax, death);
        if (report != null) FinishBomb(report, death, bomb, victims.Length, killed);
    }

    /// All that are listed. Fails when the list is longer than its message, before anything has changed.
    bool WereKilled(byte[] message, int offset, int count)
    {
        bool all = count > 0;
        var entry = sCommonUdpShotDeadFinishInfo;
        for (; count > 0; count--)
        {
            XConvert.ToObjectCustom(entry, message, ref offset, true);
            all &= entry.sFishType == 0 || fallen.Contains((entry.iFishMainID, entry.cFishSubID));
        }
        return all;
    }

    /// A hit is paid for now, not when it was shot.
    void Charge(ZERER_GamePlayerNode shooter, UdpShotNetReqDef result, bool isHit)
    {
        bool known = shooter.m_dicShotMoneyHistroy.Remove(result.cShotID, out long cost);
        if (known) settled.Add((result.cPos, result.cShotID));
        if (!isHit || result.cType != 0) return;
        shooter.SubMoney(known ? cost : (long)result.usBetValue * shooter.GetViolentShotMultiplier(), "子弹命中");
    }

    /// Lists the dead and adds up what they pay.
    (long Sum, int Grade) ReadVictims(byte[] message, int offset, UdpShotNetReqDef result, ZERER_GamePlayerNode? shooter, EMonsterDeathType death, int bomb)
    {
        var table = tableItem!;
        var entry = sCommonUdpShotDeadFinishInfo;
        long sum = 0;
        int grade = 0;
        for (int i = 0; i < result.cFishNum; i++)
        {
            XConvert.ToObjectCustom(entry, message, ref offset, true);
            if (entry.sFishType == 0) continue;
            fallen.Add((entry.iFishMainID, entry.cFishSubID));
            var monsters = ZERER_Config.Get()!.monsterInfo;
            int type = entry.sFishType, more = table.m_iLastBetValue == 0 ? 0 : Math.Max(0, (int)(entry.iRewardGold / table.m_iLastBetValue) - WorthOf(type));
            if (!monsters.IsPerformMonster(type) && type != PaysItself) sum += entry.iRewardGold;
            if (ZERER_Config.Get()!.specialSummonInfo.IsBulletMonster(type)) sum -= entry.iRewardGold;
            int own = monsters.GetMonsterGrade(type);
            grade = Math.Max(grade, own);

            table.m_lisLastDeadFishInfo.Add(new LogicFishDeadInfo
            {
                iMainID = (int)entry.iFishMainID, iSubID = entry.cFishSubID, iFishType = type, iTotalBet = more,
                uiNumbFishMainID = death == EMonsterDeathType.PetSkill ? bomb : (int)result.uiNumbFishMainID,
                iExtraGoldNum = monsters.NeedExtraGoldMonester(type) ? more : 0,
            });
            table.m_fishSpeStatusData.RemoveFishAllSpeStatus((int)entry.iFishMainID, entry.cFishSubID);
            if (death == EMonsterDeathType.Normal && shooter?.m_iDisplayPos == myPlayerNode!.m_iDisplayPos) RollPassiveSkill(own, sum);
        }
        return (sum, grade);
    }

    /// What its body will show of itself; the reward may be more.
    int WorthOf(int type) => tableItem!.m_bIsLastFreeTax ? ZERER_GlobalData.GetMonsterGoldNum(type) : ZERER_GlobalData.GetMonsterGoldNumWithTax(type);

    /// The pet of the player who killed may find some more.
    void RollPassiveSkill(int grade, long sum)
    {
        if (myPlayerNode!.currentBattlePet is not { } pet || ZERER_Config.Get()!.petSkillInfo.GetSkillInfo(pet.sPetID, PassiveSkill) is not { } skill) return;
        if (grade != skill.killMonsterGrade || World.Current.Random.Range(0, 10) >= skill.passiveSkillRate) return;
        if (GameMonsterManager.Get() is { } monsters) monsters.triggerPetPassiveSkillScore = sum;
        Tell(PET_PASSIVE_SKILL, null);
    }

    /// What a bomb has earned was announced with its death, and is only noted here.
    void Credit(ZERER_GamePlayerNode shooter, long sum, int grade, bool isBomb)
    {
        if (!isBomb)
        {
            bool power = globalParam!.IsPowerRoom(), hold = grade >= 2 && sum >= 1 && shooter.m_iDisplayPos == myPlayerNode!.m_iDisplayPos;
            if (power) shooter.AddCurEnergyNum(sum);
            else shooter.AddCurGoldNum(sum, "");
            if (hold && power) myPlayerNode!.AddPendingEnergy(sum, CoinsFlyFor, KillMonster);
            else if (hold) myPlayerNode!.AddPendingGold(sum, CoinsFlyFor, KillMonster);
        }
        if (sum >= 1) shooter.m_queShotAddMoney.Enqueue(sum);
    }

    void CountAwards(UdpShotNetReqDef result)
    {
        var me = myPlayerNode!;
        me.m_iCurAwardFishNum += result.cPhoneAwardFishNumAdd;
        me.m_iCurAwardPoolGoldNum += (int)result.uiPhoneAwardPoolAdd;
        if (me.m_iCurExpLevel == 1) GameRecord.getInstance().SendRecord(ZERER_GlobalData.m_iUserId, 190, 0);
    }

    /// The gold of those that still were there. Nobody is killed twice, and who has not come yet will not come.
    long Kill(LogicFishDeadInfo[] victims, int seat, long bet, int shot, bool freeTax, EMonsterDeathType death)
    {
        long killed = 0;
        foreach (var victim in victims)
        {
            GameMonsterManager.Get()?.ForgetWaiting((uint)victim.iMainID, (uint)victim.iSubID);
            if (GameMonsterManager.Get()?.GetMonster((uint)victim.iMainID, (uint)victim.iSubID) is not { IsKilled: false } monster) continue;
            monster.Dead(victim, seat, bet, shot, freeTax, death);
            Tell(MONSTER_DEAD, new object[] { seat, monster.monsterInfo.monsterType, (int)death });
            killed += monster.m_iGold + monster.m_deadInfo.iExtraGoldNum;
        }
        return killed;
    }

    // ---- bombs: their money is counted up, and coins spread from where they went off

    void FinishBomb(UdpShotNetReqDef report, EMonsterDeathType death, int bomb, int listed, long killed)
    {
        bool mine = IsMySeat(report.cPos);
        switch (death)
        {
            case EMonsterDeathType.Attracted:
                FinishMystery(report, killed);
                break;
            case EMonsterDeathType.PetSkill:
                if (mine) GameMonsterManager.Get()?.AddBombUiMoneyIntegrate(death, report, 1);
                SpreadCoins(report.cPos, bomb, World.Current.Random.Range(5, 9), ExplosionOf(report) ?? SelfPos, 0, 0);
                break;
            case EMonsterDeathType.Bomb:
                if (DrawCoins(bomb) - listed is > 0 and var more)
                    SpreadCoins(report.cPos, bomb, more, mine ? ExplosionOf(report) ?? SelfPos : BombOf(report)?.GetBodyPos() ?? BodyOf(report.cPos), 0, 0);
                if (report.uiNumbFishMainID != 0 || mine) GameMonsterManager.Get()?.AddBombUiMoneyIntegrate(death, report, killed);
                break;
        }
    }

    /// Nobody stood near. What the bomb won comes in the place of the award pool.
    void FinishEmptyBomb(UdpShotNetReqDef report, EMonsterDeathType death, int bomb)
    {
        bool mine = IsMySeat(report.cPos);
        uint won = report.uiPhoneAwardPoolAdd, bet = report.usBetValue == 0 ? 0 : won / report.usBetValue;
        switch (death)
        {
            case EMonsterDeathType.Attracted:
                FinishMystery(report, bet);
                break;
            case EMonsterDeathType.PetSkill:
                if (mine) GameMonsterManager.Get()?.AddBombUiMoneyIntegrate(death, report, bet);
                SpreadCoins(report.cPos, bomb, World.Current.Random.Range(5, 9), ExplosionOf(report) ?? BodyOf(report.cPos), (int)won, 1);
                break;
            case EMonsterDeathType.Bomb:
                if (report.uiNumbFishMainID != 0 || mine) GameMonsterManager.Get()?.AddBombUiMoneyIntegrate(death, report, bet);
                var place = ExplosionOf(report) ?? BodyOf(report.cPos);
                if (!mine && place == Vector3.Zero) place = BombOf(report)?.GetBodyPos() ?? place;
                SpreadCoins(report.cPos, bomb, DrawCoins(bomb), place, (int)won, 1);
                break;
        }
    }

    static void FinishMystery(UdpShotNetReqDef report, long money) => (BombOf(report) as ZERER_Mystery)?.ExplosionOver(report, money);

    static ZERER_BaseMonster? BombOf(UdpShotNetReqDef report) => GameMonsterManager.Get()?.GetMonsterByLocalId(GameMonsterManager.IdOfBomb(report.uiNumbFishMainID));
    static Vector3? ExplosionOf(UdpShotNetReqDef report) => (BombOf(report) as ZERER_BaseBombMonster)?.GetExplosionPosV3();
    static Vector3 SelfPos => GamePlayerManager.Get()?.GetSelfCharacterPos() ?? default;
    static Vector3 BodyOf(int seat) => GamePlayerManager.Get()?.GetCharacterByPos(seat)?.GetBodyPos() ?? default;

    static int DrawCoins(int bomb)
    {
        ZERER_Config.Get()!.monsterBombInfo.GetBombNumRange(bomb, out int min, out int max);
        return World.Current.Random.Range(min, max + 1);
    }

    static void SpreadCoins(int seat, int bomb, int piles, Vector3 center, int fishBet, int bet) =>
        GamePropManager.Get()?.RandomAddDropColdEff(seat, bomb, ZERER_Config.Get()!.monsterBombInfo.GetBombEffLevel(bomb), fishBet, bet, true, piles, center);

    // ---- corrections

    public void HandleShotFailNoticeMsg(byte[] pMsg)
    {
        var fail = Read<UdpShotFailNoticeDef>(pMsg);
        if (fail.cFailType != WrongMoney)
        {
            if (NodeAt(fail.cPos)?.m_dicShotMoneyHistroy.Remove(fail.cShotID, out long cost) == true)
                Tell(ADD_UIMONEY, new AddUIMoneyInfo { iFishBet = 1, iPlayerBet = cost, iPos = fail.cPos });
            return;
        }
        if (!IsMySeat(fail.cPos)) return;
        long money = ChangeHighAndLow(fail.iRealMoneyLow, fail.iRealMoneyHigh, false);
        if (globalParam!.IsPowerRoom())
        {
            Log.Info("shot failed in a power room, real money " + money);
            return;
        }
        myPlayerNode!.SetCurGoldNum(money);
        Tell(SET_UIMONEY, new object[] { fail.cPos, money });
    }

    /// His own gold is what he sees; the server's count of it is only kept.
    public void HandleSyncGold(byte[] pMsg)
    {
        var sync = Read<GoldSyncRes>(pMsg);
        if (NodeAt(sync.cPos) is not { } node) return;
        node.m_iServerGoldNum = ChangeHighAndLow(sync.iGoldNumLow, sync.iGoldNumHigh, false);
        if (IsMySeat(sync.cPos)) Util.DebugGoldLog("UDP_BY_GOLD_SYNC 服务端同步星源", node.m_iCurGoldNum, node.m_iServerGoldNum);
        else node.SetCurGoldNum(node.m_iServerGoldNum);
    }
}
