using System.Collections;
using static Client.GameInsideMessageType;

namespace Client;

/// Jackpots, lotteries, ranks, what rich monsters hold, and the state of high burst.
public partial class GameMessageHandlerUdpNet
{
    const int MusicOfHighBurst = 1;

    // ---- jackpot

    public void HandleJackPotInfo(byte[] pMsg)
    {
        var info = Read<ServerJackpotInfoNotice>(pMsg);
        var me = myPlayerNode!;
        (me.m_iMinorJackPotNum, me.m_lMajorJackPotNum, me.m_lGrandJackPotNum) = (info.iJackPotMoneyNums[0], info.iJackPotMoneyNums[1], info.iJackPotMoneyNums[2]);
        (me.m_iJackPotLotteryNeed, me.m_iJackPotNum) = ((int)info.uiPlayerLotteryNeed, (int)info.uiPlayerJackPotNum);
    }

    public void HandleJackPotLotteryRes(byte[] pMsg)
    {
        var draw = Read<ServerJackpotLotteryRes>(pMsg);
        if (IsMySeat(draw.cPos) && draw.cResult == 0) myPlayerNode!.m_iJackPotNum = (int)draw.uiServerJpNum;
    }

    public void HandleJackPotRecordRes(byte[] pMsg)
    {
        int offset = 0, count = XConvert.ToObject<ServerJackpotRecordRes>(pMsg, ref offset, true).cRecordNum;
        var records = new List<ServerJPRecordItem>();
        for (; count > 0; count--) records.Add(XConvert.ToObject<ServerJPRecordItem>(pMsg, ref offset, true));
        Tell(JACKPOT_RECORD, records);
    }

    public void HandleJackPotUpDate(byte[] pMsg) => myPlayerNode!.m_iJackPotNum = (int)Read<PlayerJackpotUpdateNotice>(pMsg).uiServerJPNum;

    /// The draw from the pool that catches fill.
    public void HandleLotteryChooseReq(byte[] pMsg)
    {
        var draw = Read<LotteryChooseRes>(pMsg);
        if ((draw.cPosResult & 63) != 0 || !IsMySeat(draw.cPos)) return;
        var me = myPlayerNode!;
        (me.m_iCurAwardFishNum, me.m_iNeedAwardFishNum, me.m_iCurAwardPoolGoldNum) = (0, draw.cNeedFish, (int)draw.uiCurPoolAwardNum);
        switch (draw.uiPropID)
        {
            case 0: me.AddCurGoldNum(draw.uiPropNum, "熔炼结果通知"); break;
            case 1: me.AddGem((int)draw.uiPropNum); break;
            default: me.AddProp((int)draw.uiPropID, (int)draw.uiPropNum, 0, 0); break;
        }
    }

    // ---- what the death shows of two monsters will need

    public void HandleRollerFishNotice(byte[] pMsg)
    {
        var notice = Read<RollerFishNotice>(pMsg);
        tableItem!.m_lisRollerFishNotices.Add(notice);
        Log.Info($"RollerFish dead, cPos: {notice.cPos}, iValue:{notice.iValue}, iBet: {notice.iBet}");
    }

    public void HandleFurnaceNotice(byte[] pMsg) => tableItem!.lastRefiningObj = Read<RefiningFurnaceNotice>(pMsg);

    // ---- ranks

    public void HandleGetRankInfoRes(byte[] pMsg) => Tell(RANK_INFO, Read<GetDailyRankInfoRes>(pMsg));
    public void HandleGetLastRankInfoRes(byte[] pMsg) => Tell(RANK_INFO_LAST, Read<GetDailyRankLastRes>(pMsg));

    public void HandleUpdapeDailyRankPDNotice(byte[] pMsg)
    {
        var moved = Read<UpdateDailyRankPDNotice>(pMsg);
        if (IsMySeat(moved.cPos)) Tell(RANK_REFRESH_INFO, new[] { 1, moved.iIntB });
    }

    // ---- high burst: an energy bar, a glow and music

    public void HandleHBREnergyUpdateNotice(byte[] pMsg)
    {
        var notice = Read<HBREnergyUpdateNoticeDef>(pMsg);
        Log.Info($"收到高爆能量改变的通知------{notice.cPos} ---------energy:{notice.uiEnergy}");
        if (IsMySeat(notice.cPos)) Tell(HBR_ENERGY_UPDATE, notice);
    }

    public void HandleHBRStatusNotice(byte[] pMsg)
    {
        const int Enters = 0, IsIn = 1, Leaves = 2;

        var notice = Read<HBRStatusNoticeDef>(pMsg);
        Log.Info($"收到进入高爆状态的通知-------------cPos:{notice.cPos}----status:{notice.cStatus} ----- curNum:{notice.uiEnergy} ----- total:{notice.uiEnergyFull}");
        bool mine = IsMySeat(notice.cPos);
        var node = NodeAt(notice.cPos);
        if (node != null && notice.cStatus is Enters or IsIn) node.isInHighRateStatus = true;
        switch (notice.cStatus)
        {
            case Enters:
                if (mine) GamePlayerManager.Get()?.StartRoutine(CheckDelayShowHBREffect(notice));
                else CharacterAt(notice.cPos)?.InitHBREffect();
                break;
            case IsIn when mine:
                Log.Info("玩家自己进入时处于高爆状态 展示能量条");
                Tell(SET_HBR_ENERGY, notice);
                Tell(SHOW_HBR_ENERGY, notice);
                GameMonsterManager.Get()?.PlayMapPriorityLoopBgm(MusicOfHighBurst);
                break;
            case Leaves:
                if (node != null) node.isInHighRateStatus = node.needPlayHbrState = false;
                if (mine)
                {
                    Tell(HIDE_HBR_ENERGY, notice);
                    GameMonsterManager.Get()?.TakeMusicBack();
                }
                if (CharacterAt(notice.cPos) is { } character && !character.IsSelf()) character.RemoveHBREffect();
                break;
        }
    }

    /// His own entry is a little show: it waits until no kill's has the picture.
    public IEnumerator CheckDelayShowHBREffect(HBRStatusNoticeDef notice)
    {
        Tell(SET_HBR_ENERGY, notice);
        yield return new WaitSeconds(2);
        if (NodeAt(notice.cPos) is not { isInHighRateStatus: true } node) yield break;          // it was short
        (node.needPlayHbrState, node.hbrState) = (true, notice);
        if (ZERER_GlobalData.isPlayingShow) Log.Info("因击杀表演怪而停止了自动攻击---------");
        else ShowHBREffect(node);
    }

    /// What has waited for its moment.
    internal static void ShowHBREffect(ZERER_GamePlayerNode node)
    {
        if (node is not { needPlayHbrState: true, hbrState: { } notice }) return;
        node.needPlayHbrState = false;
        if (CharacterAt(notice.cPos) is { } character) GamePlayerManager.Get()?.StartRoutine(ShowHBREffect(node, character, notice));
    }

    static IEnumerator ShowHBREffect(ZERER_GamePlayerNode node, ZERER_BaseCharacter character, HBRStatusNoticeDef notice)
    {
        yield return new WaitSeconds(character.PlayEnterHBRStatus());
        if (!node.isInHighRateStatus) yield break;
        GameMonsterManager.Get()?.PlayMapPriorityLoopBgm(MusicOfHighBurst);
        character.InitHBREffect();
        Log.Info("玩家击杀怪物 立刻进入高爆状态 展示能量条");
        BattleLink.Tell(SHOW_HBR_ENERGY, notice);
    }
}
