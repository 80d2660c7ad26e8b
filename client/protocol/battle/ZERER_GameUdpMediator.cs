namespace Client;

/// The battle connection. Every message and where it goes, by its number.
public class ZERER_GameUdpMediator : LuaLogicMediator
{
    public readonly GameMessageHandlerUdpInside messageHandlerInside = new();
    public readonly GameMessageHandlerUdpNet messgeHandlerUdp = new();

    public ZERER_GameUdpMediator(string luaFile) : base(luaFile) { }

    public override void UpdateFiftyMs()
    {
        base.UpdateFiftyMs();
        messgeHandlerUdp.UpdateFiftyMs();
    }

    public override void FixedUpdateFiftyMs()
    {
        base.FixedUpdateFiftyMs();
        messgeHandlerUdp.FixedUpdateFiftyMs();
    }

    public override void OnHandleNetMsg(int iMsgType, byte[] pMsg, int iLen, string strSocketDispatcherKey)
    {
        var net = messgeHandlerUdp;
        switch (iMsgType)
        {
            case UDP_LOGIN_RES_MSG: net.HandleLoginResMsg(pMsg); break;
            case HEART_BEAT_NOTICE_MSG: net.HandleHeartBeatNoticeMsg(pMsg); break;
            case UDP_SHOT_FALI_NOTICE_MSG: net.HandleShotFailNoticeMsg(pMsg); break;
            case UDP_SHOT_REQ_MSG: net.HandleShotReqMsg(pMsg); break;
            case UDP_SHOT_NET_REQ_MSG: net.HandleShotNetReqMsg(iMsgType, pMsg); break;
            case UDP_PLAYER_EXTRA_INFO_NOTICE: net.HandlePlayerExtraInfoNotice(pMsg); break;
            case UDP_MYSELF_EXTRA_RES: net.HandleMyselfExtraRes(pMsg); break;
            case UDP_USE_PROP_REQ: net.HandleUsePropReq(pMsg); break;
            case UDP_KICK_OUT_FISH_SERVER: net.HandleKickOutFishServer(pMsg); break;
            case UDP_GUN_STATUS_DISAPPEAR_NOTICE: net.HandleGunStatusDisappearNotice(pMsg); break;
            case UDP_GUN_STATUS_APPEAR_NOTICE: net.HandleGunStatusAppearNotice(pMsg); break;
            case UDP_USE_SKILL_NOTICE: net.HandleUseSkillNotice(pMsg); break;
            case UDP_BOMB_FISH_REQ: net.HandleShotNetReqMsg(iMsgType, pMsg); break;
            case UDP_PLAYER_EXP_VALE_REQ_RES: net.HandlePlayerExpValueReqRes(pMsg); break;
            case UDP_LOTTERY_CHOOSE_REQ: net.HandleLotteryChooseReq(pMsg); break;
            case UDP_FISH_STATUS_APPEAR_NOTICE: net.HandleFishStatusAppearNotice(pMsg); break;
            case UDP_FISH_EXTRA_DROP_PROP_NOTICE: net.HandleFishExtraDropPropNotice(pMsg); break;
            case UDP_PERFORM_BOMB_REQ: net.HandleShotNetReqMsg(iMsgType, pMsg); break;
            case UDP_RELIEF_RES: net.HandleReliefRes(pMsg); break;
            case UDP_USE_SUPPORT_REQ: net.HandleUseSupportReq(pMsg); break;
            case UDP_FREEZE_REQ_MSG: net.HendleFreezeReq(pMsg); break;
            case UDP_CHANGE_BET_REQ: net.HandleChangeBetReq(pMsg); break;
            case UDP_USE_EQUIPMENT_REQ: net.HandleUseEquipmentReq(pMsg); break;
            case UDP_SELECT_SEAT_REQ: net.HandleSelectSeatReq(pMsg); break;
            case UDP_RELEASE_FISH_REQ: net.HandleReleaseFishReq(pMsg); break;
            case UDP_BUY_PROP_REQ: net.HandleBuyPropReq(pMsg); break;
            case UDP_USE_EQUIPMENT_NOTICE: net.HandleUseEquipmentNotice(pMsg); break;
            case UDP_ROLLER_FISH_NOTICE: net.HandleRollerFishNotice(pMsg); break;
            case UDP_REFINING_FURNACE_NOTICE: net.HandleFurnaceNotice(pMsg); break;
            case UDP_PET_ENERGY_INFO_NOTICE: net.HandlePetEnergyInfoNotice(pMsg); break;
            case UDP_CHANGE_PET_BET_REQ: net.HandleChangePetBetReq(pMsg); break;
            case UDP_PET_SHOT_MSG: net.HandleShotReqMsg(pMsg); break;
            case UDP_PET_SHOT_NET_MSG: net.HandleShotNetReqMsg(iMsgType, pMsg); break;
            case UDP_PET_ENERGY_CRGE_REQ: net.HandlePetEnergyCrge(pMsg); break;
            case UDP_PET_BLACK_HOLE_FISH_REQ: net.HandleShotNetReqMsg(iMsgType, pMsg); break;
            case UDP_SERVER_JACKPOT_INFO_NOTICE: net.HandleJackPotInfo(pMsg); break;
            case UDP_SERVER_JACKPOT_LOTTERY_REQ: net.HandleJackPotLotteryRes(pMsg); break;
            case UDP_SERVER_JACKPOT_RECORD_REQ: net.HandleJackPotRecordRes(pMsg); break;
            case UDP_MONSTER_CREATE_NOTICE: net.HandleMonsterCreateNotice(pMsg); break;
            case UDP_PLAYER_JACKPOT_UPDATE_NOTICE: net.HandleJackPotUpDate(pMsg); break;
            case UDP_MONSTER_NEXT_AIM_NOTICE: net.HandleMonsterNextAimNotice(pMsg); break;
            case UDP_MONSTER_PURSUE_AIM_NOTICE: net.HandleMonsterPursueAimNotice(pMsg); break;
            case UDP_MONSTER_ATTACK_AIM_NOTICE: net.HandleMonsterAttackAimNotice(pMsg); break;
            case UDP_MONSTER_ESCAPE_AIM_NOTICE: net.HandleMonsterEscapeAimNotice(pMsg); break;
            case UDP_ALL_MONSTER_SYSNCH_INFO: net.HandleMonsterSysnchMsg(pMsg); break;
            case UDP_PLAYER_SYSNCH_INFO: net.HandlePlayerSysnchInfo(pMsg); break;
            case UDP_MONSTER_EXISTS_NOTICE: net.HandleMonsterExistsNotice(pMsg); break;
            case UDP_MONSTER_BLOOD_CHANGE_NOTICE: net.HandleMonsterBloodChangeNotice(pMsg); break;
            case UDP_RPG_UNION_MSG: net.HandleRpgUnionMsg(pMsg); break;
            case UDP_BY_UNION_MSG: net.HandleByUnionMsg(pMsg); break;
        }
    }

    public override void OnHandleInsideMsg(string strMsgType, object? msgContent)
    {
        var inside = messageHandlerInside;
        switch (strMsgType)
        {
            case SocketStatusInfo.SOCKET_LINK_SUCCESS: messgeHandlerUdp.linkSuccess = true; break;
            case GameInsideMessageType.ADD_AIRCRAFT: inside.HandleAddPlayer((int)msgContent!); break;
            case GameInsideMessageType.REMOVE_AIRCRAFT: inside.HandleRemovePlayer((int)msgContent!); break;
            case GameInsideMessageType.ESCAPE_NOTICE_MSG: inside.HandleEscapeNoticeMsg(msgContent); break;
            case GameInsideMessageType.APPEAR_GUN_STATUS: inside.HandleAppearGunStatus((int[])msgContent!); break;
            case GameInsideMessageType.REMOVE_GUN_STATUS: inside.HandleRemoveGunStatus((int[])msgContent!); break;
            case GameInsideMessageType.ADD_FISH_SPE_STATUS: inside.HandleAddFishSpeStatus((object[])msgContent!); break;
            case GameInsideMessageType.REMOVE_FISH_SPE_STATUS: inside.HandleRemoveFishSpeStatus((object[])msgContent!); break;
            case GameInsideMessageType.BOSS_APPEAR_STATE: inside.HandleBossAppearState((object[])msgContent!); break;
            case GameInsideMessageType.BOSS_DEATH_IMPACT_COUNT: inside.HandleSetBossPerformCount((object[])msgContent!); break;
            case GameInsideMessageType.SET_PAUSE_FIRE: inside.HandleSetPauseFire((bool)msgContent!); break;
            case GameInsideMessageType.CLEAR_SELF_SHOT: inside.HandleClearSelfShot(); break;
        }
    }
}
