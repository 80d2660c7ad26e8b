namespace Client;

/// Turns what the battle server decided into the session's records, orders to the battle's managers and inside messages.
/// This file holds what all handlers share and the two messages that hold others; the handlers stand beside their records.
/// A seat in a message is the server's number.
public partial class GameMessageHandlerUdpNet : GameMessageHandler
{
    string Key => globalParam?.m_strFishChildKey ?? "";

    void Tell(string message, object? content) => InsideMsgUtil.SendInsideMsg(message, content, Key);
    void Send(int type, object record) => DispatcherUtil.SendMsg(type, record, Key);

    /// Null for an empty seat, and for one that the table does not have.
    ZERER_GamePlayerNode? NodeAt(int seat) => tableItem is { m_ArrSPlayers: var seats } && (uint)seat < seats.Length ? seats[seat] as ZERER_GamePlayerNode : null;
    bool IsMySeat(int seat) => seat == myPlayerNode?.m_iTableNumExtra;

    static T Read<T>(byte[] message) where T : class, new() => XConvert.ToObject<T>(message);

    static int SubTypeOf(byte[] message)
    {
        int offset = 0;
        XConvert.ToObject<CheckHaveNextByte>(message, ref offset, true);
        return XConvert.ToObject<CheckHaveNextByte>(message, ref offset, true).size;
    }

    /// Milliseconds and seconds since year 1, as the records of a seat keep them.
    static long Milliseconds => Time.UtcNow.Ticks / TimeSpan.TicksPerMillisecond;
    static long Seconds => Time.UtcNow.Ticks / TimeSpan.TicksPerSecond;

    public void HandleRpgUnionMsg(byte[] pMsg)
    {
        switch (SubTypeOf(pMsg))
        {
            case UDP_RPG_MONSTER_MAKE_DAMAGE_REQ: HandleMonsterMakeDamageNotice(pMsg); break;
            case UDP_RPG_PLAYER_HP_RECOVER_NOTICE: HandlePlayerHPRecoverNotice(pMsg); break;
            case UDP_MONSTER_EXIT_SYNC_NOTICE: HandleMonsterExitSyncNotice(pMsg); break;
            case UDP_MONSTER_DEAD_NOTICE: HandleMonsterDeadNotice(pMsg); break;
        }
    }

    public void HandleByUnionMsg(byte[] pMsg)
    {
        int type = SubTypeOf(pMsg);
        switch (type)
        {
            case UDP_KILL_SPECIAL_FISH_NOTICE: HandleKillSpecialFishNotice(pMsg); break;
            case UDP_WANT_USE_NEW_SKILL_REQ: HandleWantUseSkillReq(pMsg); break;
            case UDP_USE_NEW_SKILL_REQ: HandleUseSkillReq(pMsg); break;
            case UDP_GET_DAILY_RANK_INFO_RES: HandleGetRankInfoRes(pMsg); break;
            case UDP_UPDATE_DAILY_RANK_PD_NOTICE: HandleUpdapeDailyRankPDNotice(pMsg); break;
            case UDP_BY_GET_DAILY_RANK_LAST_RES: HandleGetLastRankInfoRes(pMsg); break;
            case UDP_BY_NEW_PET_WANT_ATK_RES: HandleNewPetWantAtkRes(pMsg); break;
            case UDP_BY_NEW_PET_ATK_RES: HandleNewPetAtkRes(pMsg); break;
            case UDP_BY_NEW_EQUIPED_NOTICE: HandleNewEquipedNotice(pMsg); break;
            case UDP_BY_UNLOCK_WEAPON_NOTICE: HandleUnlockWeaponNotice(pMsg); break;
            case UDP_BY_GOLD_SYNC: HandleSyncGold(pMsg); break;
            case UDP_EQUIP_ROLE_REQ: HandleEquipRoleRes(pMsg); break;
            case UDP_BY_EQUIP_ROLE_NOTICE: HandleEquipRoleNotice(pMsg); break;
            case UDP_BY_HBR_STATUS_NOTICE: HandleHBRStatusNotice(pMsg); break;
            case UDP_BY_HBR_ENERGY_UPDATE_NOTICE: HandleHBREnergyUpdateNotice(pMsg); break;
            case >= UDP_BY_CLIENT_SYNC_NOTICE_BEGIN: HandleClientSyncNotice(type, pMsg); break;
        }
    }
}
