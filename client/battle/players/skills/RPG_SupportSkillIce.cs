/*
 * Shows ice where the player stood and, on that player's own client, reports what it reaches.
 * SetSupportInfo fixes the place and loads the effect hidden. At frame 3 Update shows it, sends
 * the report and moves to EXPLODED; at frame 50 it destroys the support.
 */
using static Client.GameNetProtocolUdp;

namespace Client;

/// Ice around the player: what stands near it freezes, bosses excepted.
public sealed class RPG_SupportSkillIce() : ZERER_BaseSupport(ESupportClassType.SUPPORT_SKILL_ICE)
{
    const int Break = 3, Life = 50;

    /// <summary>
    /// Kept from the start, so the effect and the search for victims share one centre even if the
    /// player moves on.
    /// </summary>
    Vector3 place;

    /// <summary>
    /// Missing configuration, an unknown hero or a locked effect all fall through to the common
    /// ice, number 0.
    /// </summary>
    public string GetAssetKey() =>
        ZERER_Config.Get()?.heroClientInfo.values.Find(row => row.heroId == m_iRoleId)?.IsCommonEffectUnlock(m_iRoleLevel) == true ? $"eff_role_ice_{m_iRoleId}_prefab" : "eff_role_ice_0_prefab";

    public override void SetSupportInfo(SupportGeneralInfo record, GameObject parent)
    {
        base.SetSupportInfo(record, parent);
        place = PlayerPos;
        m_body = Load(GetAssetKey(), place, shown: false);
        m_status = SUPPORT_STATUS.ALREADY_SHOW;
    }

    public override void Update()
    {
        base.Update();
        if (m_status == SUPPORT_STATUS.ALREADY_SHOW && m_iCurFrame >= Break)
        {
            Show(m_body, true);
            PlaySound("sound_skill_ice_call");
            if (m_bSelf) Explosion();
            m_status = SUPPORT_STATUS.EXPLODED;
        }
        else if (m_status == SUPPORT_STATUS.EXPLODED && m_iCurFrame >= Life) Destroy();
    }

    /// One of each group is enough: the server freezes it whole.
    void Explosion()
    {
        // The limit of 255 keeps the count within the single byte of cFishNum.
        var victims = MonstersAround(place).DistinctBy(monster => monster.m_iMainId)
            .Where(monster => !ZERER_GameGlobalParam.IsAvoidIceMonster(monster.m_iType)).Take(byte.MaxValue).ToList();
        Report(UDP_FREEZE_NET_REQ_MSG, new UdpFreezeNetReqDef
        {
            cMsgType = UDP_FREEZE_NET_REQ_MSG,
            cShotID = (ushort)m_iPower,
            cPos = (byte)GDUtil.myPlay.m_iTableNumExtra,
            cFishNum = (byte)victims.Count,
        }, victims);
    }
}
