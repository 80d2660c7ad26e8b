using static Client.GameInsideMessageType;

namespace Client;

/// Statuses of seats, bets and energy.
public partial class GameMessageHandlerUdpNet
{
    const int StepsInSecond = 20;

    readonly List<int> m_gcLisReadyRemoveStatus = [];

    // ---- statuses

    public void HandleGunStatusAppearNotice(byte[] pMsg)
    {
        Log.Info("角色状态发生改变================");
        var notice = Read<GunStatusAppearNoticeDef>(pMsg);
        if (NodeAt(notice.cPos) is not { } node) return;
        var status = StatusOf(notice);
        Log.Info("iGunStatus================" + status.iGunStatus);
        node.RemoveStatus(status.iGunStatus);
        node.m_dicLogicGunStatus[status.iGunStatus] = status;
        Tell(APPEAR_GUN_STATUS, new int[] { notice.cPos, status.iGunStatus, status.iCurRemainFrame });
    }

    /// The notice packs a status into 30 bits, the lowest first: level, four permissions, change of life with its sign, interval, number.
    static LogicGunStatus StatusOf(GunStatusAppearNoticeDef notice)
    {
        var bits = notice.iExtraData;
        int Take(int from, int count) => (int)(bits >> from & (1u << count) - 1);
        bool Is(int bit) => Take(bit, 1) == 1;
        var seconds = SecondsOf(notice.cContinuedTime);
        return new LogicGunStatus
        {
            iGunStatus = Take(23, 7),
            iCurRemainFrame = seconds * StepsInSecond,
            iInteralFrame = Take(17, 6),
            iContinueBloodChange = Is(16) ? Take(10, 6) : -Take(10, 6),
            bAbleSkill = Is(9),
            bAbleCard = Is(8),
            bAbleShot = Is(7),
            bAbleChangeGun = Is(6),
            iGunLevelMuch = Take(0, 6) / 10 - 1,
            iChangeFireFreq = notice.sExtraDataB,
            iCostOff = notice.cExtraDataC,
            iCurTimes = Time.Real,
            iSeconds = seconds,
        };
    }

    /// The highest bit makes minutes of seconds.
    static int SecondsOf(byte time) => (time & 0x80) == 0 ? time : (time & 0x7F) * 60;

    public void HandleGunStatusDisappearNotice(byte[] pMsg)
    {
        Log.Info("玩家状态移除--------");
        var notice = Read<GunStatusDisappearNoticeDef>(pMsg);
        if (NodeAt(notice.cPos)?.m_dicLogicGunStatus.Remove(notice.cRemoveGunStatus) == true)
            Tell(REMOVE_GUN_STATUS, new int[] { notice.cPos, notice.cRemoveGunStatus, 1 });
    }

    /// Each step: statuses run out, and what they give or take of life is counted.
    public void FixedUpdateFiftyMs()
    {
        if (tableItem is not { m_ArrSPlayers: var seats }) return;
        for (int seat = 0; seat < seats.Length; seat++)
            if (seats[seat] is ZERER_GamePlayerNode { m_iUserID: not 0, m_bIsDied: false } node)
            {
                EndStatuses(node, seat);
                node.m_iTotalFrame++;
                ChangeBlood(node, seat);
            }
    }

    void EndStatuses(ZERER_GamePlayerNode node, int seat)
    {
        if (node.m_dicLogicGunStatus.Count == 0) return;
        m_gcLisReadyRemoveStatus.Clear();
        foreach (var (number, status) in node.m_dicLogicGunStatus)
            if (Time.Real - status.iCurTimes >= status.iSeconds) m_gcLisReadyRemoveStatus.Add(number);
        foreach (int number in m_gcLisReadyRemoveStatus)
        {
            node.m_dicLogicGunStatus.Remove(number);
            if (IsMySeat(seat)) Log.Info("!!!处理移除状态------------------------=-=-=-==");
            Tell(REMOVE_GUN_STATUS, new[] { seat, number });
        }
    }

    void ChangeBlood(ZERER_GamePlayerNode node, int seat)
    {
        int change = 0;
        foreach (var status in node.m_dicLogicGunStatus.Values)
            if (status.iInteralFrame != 0 && node.m_iTotalFrame % status.iInteralFrame == 0) change += status.iContinueBloodChange;
        int before = node.m_iBlood;
        node.m_iBlood = Math.Max(0, Math.Min(node.m_iMaxBlood, before + change));
        if (node.m_iBlood != before) Tell(CHANGE_BLOOD, seat);
    }

    // ---- bets

    public void HandleChangeBetReq(byte[] pMsg)
    {
        var change = Read<ChangeBetReq>(pMsg);
        if (NodeAt(change.cPos) is not { } node) return;
        if (change.cBetValue != 0) UtilityReportEvent.ReportEvent("cannon_switch", $"{{\"weapon_before\":{node.m_iCurBetValue},\"weapon_after\":{change.cBetValue}}}");
        node.OnBetAnswer((int)change.cBetValue);
        tableItem!.m_lastChangeBetPos = change.cPos;
    }

    public void HandleChangePetBetReq(byte[] pMsg)
    {
        var change = Read<ChangePetBetReqDef>(pMsg);
        bool refused = (change.cPosAndErr & 15) != 0;
        if (NodeAt(change.cPosAndErr >> 4) is not { } node) return;
        node.OnBetAnswer(refused ? 0 : change.iPetBet);
        if (!refused) tableItem!.m_lastChangeBetPos = change.cPosAndErr >> 4;
    }

    // ---- energy

    /// For the local player the notice holds everybody's.
    public void HandlePetEnergyInfoNotice(byte[] pMsg)
    {
        var notice = Read<PetEnergyInfoNoticeDef>(pMsg);
        for (int seat = 0; seat < notice.iPetMoney.Length; seat++)
            if ((IsMySeat(notice.cNewPos) || seat == notice.cNewPos) && NodeAt(seat) is { } node)
                (node.m_iEnergy, node.m_iEnergyBet, node.m_iEnergyMaxBet) = (notice.iPetMoney[seat], notice.cPetCurBet[seat], notice.cPetMaxBet[seat]);
    }

    public void HandlePetEnergyCrge(byte[] pMsg)
    {
        const int FirstTypeThatTakes = 101;
        var charge = Read<PetEnergyCrgeResDef>(pMsg);
        if ((charge.cPosAndErr & 15) != 0 || NodeAt(charge.cPosAndErr >> 4) is not { } node) return;
        long amount = ChangeHighAndLow(charge.iAddPetMoneyLow, charge.iAddPetMoneyHigh, false);
        Log.Info("改变的能量数量：" + amount);
        if (charge.cType >= FirstTypeThatTakes) node.SubCurEnergyNum(amount);
        else node.AddCurEnergyNum(amount);
        if (IsMySeat(charge.cPosAndErr >> 4)) node.RefreshProp(charge.sPropId, charge.sAfterPropNum, 0, 0);
    }
}
