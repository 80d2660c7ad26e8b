using static Client.GameInsideMessageType;

namespace Client;

/// Skills, props and supports: what was asked for is granted or refused, and paid.
public partial class GameMessageHandlerUdpNet
{
    const int Gems = 1, Ice = 309, BigIce = 409, NuclearStrike = 368;
    const int HarpoonLike = 21010;

    // ---- skills that items give

    public void HandleUseSkillNotice(byte[] pMsg)
    {
        var notice = Read<UseSkillNoticeDef>(pMsg);
        int skill = notice.SkillId;
        bool mine = IsMySeat(notice.cPos);
        var me = myPlayerNode!;
        Log.Info($"UDP_USE_SKILL_NOTICE, pos: {notice.cPos}, skillID: {skill}");
        if (mine) me.useSkillTime = 0;
        if (notice.cMsgInfo >> 4 != 1)
        {
            Log.Error("道具技能使用失败，info:" + notice.cMsgInfo);
            return;
        }
        Log.Info("道具技能使用成功");

        if (mine && skill is 112 or 113 && me.m_iCurSpecialGunSP == me.m_iSpecialGunMaxSp) me.m_iCurSpecialGunSP = 0;
        else if (notice.usCostPropID == Gems)
        {
            if (NodeAt(notice.cPos) is { } node) node.ReduceGem((int)Math.Max(1, ZERER_Config.Get()!.skillInfo.GetSkillPrice(skill, LevelOf(node, skill))));
        }
        else if (mine) me.UseProp(notice.usCostPropID, 1);
        if (mine) Tell(USE_SKILL_SUCCESS, new[] { skill });
    }

    /// Clones and violent shots go by the player's own rank.
    static int LevelOf(ZERER_GamePlayerNode node, int skill) => skill switch
    {
        104 or 105 or 108 => node.GetAvatarLevel(),
        106 or 107 or 109 => node.GetViolentLevel(),
        _ => Math.Max(1, node.GetSkillLevel(skill)),
    };

    // ---- skills of the hunter

    public void HandleWantUseSkillReq(byte[] pMsg)
    {
        var grant = Read<WantUseNewSkillReq>(pMsg);
        bool mine = IsMySeat(grant.cPos);
        if (mine) myPlayerNode!.useSkillTime = 0;
        if (grant.cResult != 0) return;
        if (CharacterAt(grant.cPos) is not { } character)
        {
            if (GamePlayerManager.Get()?.IsComing(grant.cPos) != true) Log.Error("想要使用技能回复character == null");
            return;
        }
        var (function, cost) = PriceOf(grant.usSkillId, grant.ucSkillLv);
        switch ((CharacterSkillID)function)
        {
            case CharacterSkillID.SplitArrow:
                character.OnSkill(CharacterSkillID.SplitArrow);
                cost *= grant.uiBetValue;
                break;
            case CharacterSkillID.ArrowRain:
                character.OnSkill(CharacterSkillID.ArrowRain);
                break;
            case CharacterSkillID.AccurateArrow:
                character.OnSkill(globalParam!.IsDreadLordRoom() ? CharacterSkillID.ArrowRain : CharacterSkillID.AccurateArrow);
                cost *= grant.uiBetValue;
                break;
        }
        if (mine) Tell(USE_SKILL_SUCCESS, new[] { function, (int)cost });
        else LuaGlobalFunc.TriggerTalent(grant.cPos);
    }

    /// Paid when it strikes.
    public void HandleUseSkillReq(byte[] pMsg)
    {
        var hit = Read<UseNewSkillReq>(pMsg);
        bool mine = IsMySeat(hit.cPos);
        if (mine) myPlayerNode!.useSkillTime = 0;
        var (function, cost) = PriceOf(hit.usSkillId, hit.ucSkillLv);
        Log.Info("技能命中 func id 是:" + function);
        if (function == (int)CharacterSkillID.AccurateArrow && globalParam!.IsDreadLordRoom()) cost = hit.uiBetValue * 500L;
        else if (function is (int)CharacterSkillID.AccurateArrow or (int)CharacterSkillID.SplitArrow or HarpoonLike) cost *= hit.uiBetValue;
        if (hit.cResult != 0) return;
        if (mine)
        {
            Tell(SUB_UIMONEY, new AddUIMoneyInfo { iFishBet = 1, iPlayerBet = cost, iPos = hit.cPos });
            Tell(HIT_SKILL_SUCCESS, new[] { function, (int)cost });
        }
        if (NodeAt(hit.cPos) is not { } node) return;
        if (globalParam!.IsPowerRoom()) node.SubCurEnergyNum(cost);
        else if (!ZERER_GlobalData.isTeamUpMode)
        {
            node.SubCurGoldNum(cost, $"技能命中 functionid={function} usSkillId:{hit.usSkillId} ucSkillLv:{hit.ucSkillLv}");
            if (mine) LuaGlobalFunc.SyncUIGold();
        }
    }

    static (int Function, long Cost) PriceOf(int skill, int level) =>
        (ZERER_Config.Get()!.skillInfo.GetSkillFuncId(skill, 0), ZERER_Config.Get()!.skillExtraInfo.GetSkillCost(skill, level));

    // ---- props

    public void HandleUsePropReq(byte[] pMsg)
    {
        var use = Read<UsePropReq>(pMsg);
        if (!IsMySeat(use.cPosResult >> 4)) return;
        var me = myPlayerNode!;
        me.m_activeTime = Milliseconds;
        me.m_bAlreadyUsePropReq = false;
        if ((use.cPosResult & 15) != 0) return;
        me.UseProp(use.iPropID, 1);
        if (use.iPropID is Ice or BigIce)
            Send(UDP_FREEZE_REQ_MSG, new UdpFreezeReqDef { cMsgType = UDP_FREEZE_REQ_MSG, cPos = (byte)me.m_iTableNumExtra, cShotID = (ushort)me.GetShotMainID() });
    }

    public void HandleReleaseFishReq(byte[] pMsg)
    {
        var release = Read<RealseFishReq>(pMsg);
        if (!IsMySeat(release.cPos)) return;
        var me = myPlayerNode!;
        me.m_bAlreadyUsePropReq = false;
        if (release.cErrorType != 0 || release.cUseType != 0) return;
        me.m_activeTime = Milliseconds;
        me.UseProp(release.usUseID, 1);
    }

    public void HandleBuyPropReq(byte[] pMsg)
    {
        var buy = Read<BuyPropReq>(pMsg);
        if (NodeAt(buy.cPos) is not { } node) return;
        node.m_bSpendingRedGem = false;
        if (buy.cErrorType != 0) return;
        node.ReduceGem(buy.usCostMoney);
        if (!IsMySeat(buy.cPos)) return;                            // there is only one pack: the local player's
        node.AddProp(buy.usBuyPropID, buy.cBuyPropNum, 0, 0);
        if (buy.ucCostPropNum != 0) node.UseProp(buy.usCostPropID, buy.ucCostPropNum);
    }

    // ---- supports

    public void HandleUseSupportReq(byte[] pMsg)
    {
        var use = Read<UsePropReq>(pMsg);
        int seat = use.cPosResult >> 4;
        int paid = IsMySeat(seat) ? myPlayerNode!.TakeSupportRequest(use.iPropID) : 0;
        if ((use.cPosResult & 15) != 0 || CharacterAt(seat) is not { } character || GameSupportManager.Get() is not { } supports) return;
        var support = supports.GetidleSupportGeneral();
        (support.iPos, support.iPropId, support.iPropNum) = (seat, use.iPropID, use.iExtraDataC);
        support.position = new(use.sExtraDataA, character.GetBodyPos().Y, use.sExtraDataB);
        support.supportType = use.iPropID == NuclearStrike ? ESupportClassType.SUPPORT_NUCLEAR : ESupportClassType.SUPPORT_BULLET;
        if (IsMySeat(seat))
        {
            if (paid > 0) myPlayerNode!.UseProp(use.iPropID, paid);
            GameMonsterManager.Get()?.AddNewBombUiMoneyIntegrate(0, use.iPropID, 1, -1, seat, 1, 0, null);
        }
        supports.AddSupportGeneralInfo(support);
    }

    public void HendleFreezeReq(byte[] pMsg)
    {
        var freeze = Read<UdpFreezeReqDef>(pMsg);
        if (GameSupportManager.Get() is not { } supports) return;
        var support = supports.GetidleSupportGeneral();
        (support.iPos, support.iPropId, support.iPower) = (freeze.cPos, Ice, freeze.cShotID);
        (support.supportType, support.uiSkillIceInfo) = (ESupportClassType.SUPPORT_SKILL_ICE, freeze.uiSpeShotExtraInfo);
        supports.AddSupportGeneralInfo(support);
    }
}
