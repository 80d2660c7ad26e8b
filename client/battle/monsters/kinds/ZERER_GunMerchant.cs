namespace Client;

/// All his wares go off at once, at his killer's side. His effect's own timeline says when.
public sealed class ZERER_GunMerchant : ZERER_CardBombMonster
{
    const float Begins = 2, Ends = 7, Range = 10;

    public float m_iTimeCount;
    public bool m_startExplosion;
    public TimeLineTriggers? m_eventHelper;

    public override void Init(MonsterGeneralInfo record, GameObject parent)
    {
        base.Init(record, parent);
        m_iCardID = 831;
    }

    public override void OnSpecialStatusInit()
    {
        base.OnSpecialStatusInit();
        (m_iTimeCount, m_startExplosion) = (0, false);
        if (IsInScreen()) SoundManager.Get()?.PlayAudioItem("sound_eff_explosion_1");
        m_eventHelper = m_bombEff.Live?.GetComponentInChildren<TimeLineTriggers>(true);
        if (m_eventHelper != null) m_eventHelper.ResetAll();
    }

    public override void OnSpecialStatusUpdate()
    {
        m_iTimeCount += (float)GameManager.FrameTime;
        OnDeadEnd();
        if (m_iTimeCount >= Ends) End();
        else if (m_iExplosionLeftCount == 0) return;
        else if (!m_startExplosion && m_iTimeCount >= Begins) Begin();
        else if (m_eventHelper != null && m_eventHelper.IsTrigger(0)) Explode();
    }

    void Begin()
    {
        if (Killer is not { } killer) return;
        killer.ShowShortBuff(EActorShortBuffType.Gold, true);
        m_explosionPos = Beside(killer.GetPosV2());
        if (m_bombEff != null) m_bombEff.SetActive(true);
        SoundManager.Get()?.PlayAudioItem("sound_perform_monster_3081");
        m_startExplosion = true;
    }

    void Explode()
    {
        m_iExplosionLeftCount = 0;
        if (!m_bIsSelf) return;
        Explosion(m_explosionPos.X, m_explosionPos.Y, 0, Range, 0, 0, null);
        SoundManager.Get()?.PlayAudioItem("sound_eff_explosion_2");
    }
}
