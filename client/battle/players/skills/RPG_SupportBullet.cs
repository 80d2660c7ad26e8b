/*
 * Shows a salvo and, on the client of the player who called it, reports whom it hit.
 * SetSupportInfo loads both effects and starts two timers, one for the gun sound and one for the
 * strike. The strike timer moves the status to EXPLODED, and Update destroys the support once that
 * has happened and its 300 frames are over.
 */
using static Client.GameNetProtocolUdp;

namespace Client;

/// A salvo from the player's side: it flies up, comes down on a place a second later, and strikes what stands there.
public sealed class RPG_SupportBullet() : ZERER_BaseSupport(ESupportClassType.SUPPORT_BULLET)
{
    const float TimeToStrike = 1;
    /// <summary>
    /// 31 is the largest count that fits into the five low bits it has in the report.
    /// </summary>
    const int Life = 300, MostVictims = 31;

    public GameObject? m_flyEff, m_attackEff;
    public int m_iPropNum;

    public string GetFlyAssetKey() => $"eff_prop_{m_iPropId}_fly_prefab";
    public string GetAttackAssetKey() => $"eff_prop_{m_iPropId}_attack_prefab";
    public float GetEffectSoundDelay() => m_iPropId switch { 605 or 607 => .45f, 606 => .15f, 608 => .4f, _ => 0 };

    public override void SetSupportInfo(SupportGeneralInfo record, GameObject parent)
    {
        base.SetSupportInfo(record, parent);
        m_iPropNum = record.iPropNum;
        m_flyEff = Load(GetFlyAssetKey(), PlayerPos, shown: true);
        m_attackEff = Load(GetAttackAssetKey(), m_aimPos, shown: true);
        m_status = SUPPORT_STATUS.ALREADY_SHOW;
        PlaySound("sound_eff_sup_shoot");
        TimerManager.Get()?.AddEvent(() => PlaySound($"sound_eff_sup_gun_{m_iPropId}"), GetEffectSoundDelay(), 1, true);
        TimerManager.Get()?.AddEvent(() =>
        {
            if (m_bSelf) Explosion();
            m_status = SUPPORT_STATUS.EXPLODED;
        }, TimeToStrike, 1, true);
    }

    public override void Update()
    {
        base.Update();
        if (m_status == SUPPORT_STATUS.EXPLODED && m_iCurFrame >= Life) Destroy();
    }

    public override void Destroy()
    {
        base.Destroy();
        // The base gives back only m_body, which this kind does not use, so its two effects are
        // returned here.
        GiveBack(ref m_flyEff);
        GiveBack(ref m_attackEff);
    }

    void Explosion()
    {
        if (GDUtil.myPlayerNode is not { } me) return;
        // Exempt monsters are dropped before the limit, so they take up none of the 31 places.
        var victims = MonstersAround(m_aimPos).Where(monster => !ZERER_GameGlobalParam.IsAvoidBombDamageMonster(monster.m_iType)).Take(MostVictims).ToList();
        // The last byte holds the count in its low five bits and the table position above them: 3
        // victims from position 2 give 3 | 64 = 67.
        Report(UDP_BOMB_FISH_REQ, new BombFishReq
        {
            cMsgType = UDP_BOMB_FISH_REQ,
            cShotId = (ushort)me.GetShotMainID(),
            sPropId = (ushort)m_iPropId,
            cPropNum = (byte)m_iPropNum,
            cPosAndcNum = (byte)(victims.Count | me.m_iTableNumExtra << 5),
        }, victims);
    }
}
