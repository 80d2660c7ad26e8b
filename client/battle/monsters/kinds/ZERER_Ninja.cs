namespace Client;

/// Comes back after his death, at his killer's side: cuts to the left and to the right, and once all around.
public sealed class ZERER_Ninja : ZERER_CardBombMonster
{
    /// Battle frames since his death, and since the last cut began.
    const int Begins = 60, Hides = 100, DeadEnds = 500, Marks = 49, Explodes = 50, NextCut = 109, Rests = 74;
    const float Range = 6;

    public int m_iTimeCount, m_iCD, m_iSectorFlag = -1;
    public bool m_bStartExplosion;
    public GameObject? m_bombEffPart1, m_bombEffPart2;

    public override void Init(MonsterGeneralInfo record, GameObject parent)
    {
        base.Init(record, parent);
        m_iCardID = 830;
    }

    public override void OnSpecialStatusInit()
    {
        base.OnSpecialStatusInit();
        (m_iTimeCount, m_iCD, m_bStartExplosion) = (0, 0, false);
        m_bombEffPart1 = m_bombEff.Live?.transform.Find("part_1")?.gameObject;
        m_bombEffPart2 = m_bombEff.Live?.transform.Find("part_2")?.gameObject;
    }

    public override void OnSpecialStatusUpdate()
    {
        m_iTimeCount++;
        if (m_iTimeCount is < Hides or >= DeadEnds) OnDeadEnd();
        else if (m_iTimeCount == Hides) SetBodyActive(false);

        if (m_iTimeCount == Begins && m_iExplosionLeftCount > 0) Begin();
        else if (m_bStartExplosion && m_iCD > Rests && m_iExplosionLeftCount == 0 || m_iTimeCount > FullLength)
        {
            End();
            return;
        }
        if (m_bStartExplosion) Cut();
    }

    /// Where nobody cuts, on the clients of others, he goes when he would have ended.
    int FullLength => Begins + Math.Max(1, killSpecialFishDetailhNoticeDef?.iFishValues1[0] ?? 0) * (NextCut + 1) + Rests;

    void Begin()
    {
        if (!m_bIsSelf || Killer is not { } killer) return;
        killer.ShowShortBuff(EActorShortBuffType.Purple, true);
        m_explosionPos = Beside(killer.GetPosV2());
        ShowAt(m_explosionPos);
        NextBomb();
        m_bStartExplosion = true;
    }

    void Cut()
    {
        int frame = m_iCD++;
        if (m_iExplosionLeftCount == 0) return;
        if (frame >= NextCut)
        {
            NextBomb();
            m_iCD = 0;
        }
        else if (frame == Marks) ExplosionWithHitEff(m_explosionPos, Range);
        else if (frame == Explodes)
        {
            m_iExplosionLeftCount--;
            Explosion(m_explosionPos.X, m_explosionPos.Y, 0, Range, 0, 0, null);
        }
    }

    void NextBomb()
    {
        if (m_iExplosionLeftCount == 1) CircleBomb();
        else SectorBomb();
    }

    public void SectorBomb()
    {
        Play(m_bombEffPart1, "SKILL1");
        if (m_bombEffPart1 != null) m_bombEffPart1.transform.LocalEulerAngles = new(0, m_iSectorFlag * World.Current.Random.Range(30, 70), 0);
        m_iSectorFlag = -m_iSectorFlag;
        SoundManager.Get()?.PlayAudioItem("sound_eff_ninja_1");
    }

    public void CircleBomb()
    {
        Play(m_bombEffPart2, "SKILL2");
        SoundManager.Get()?.PlayAudioItem("sound_eff_ninja_2");
    }

    void Play(GameObject? part, string trigger)
    {
        if (m_bombEffPart1 != null) m_bombEffPart1.SetActive(false);
        if (m_bombEffPart2 != null) m_bombEffPart2.SetActive(false);
        if (part == null) return;
        part.SetActive(true);
        part.GetComponentInChildren<Animator>()?.SetTrigger(trigger);
    }

    public void ExplosionWithHitEff(Vector2 center, float range)
    {
        if (GameMonsterManager.Get()?.SearchMonsterAimInCircle(center, range) is not { } near) return;
        foreach (var monster in near)
            if (monster.GetRandAttackPoint() is { } point) GameHitEffectManager.Get()?.PlayEffect($"eff_hiteff_{m_iType}_prefab", point.transform.Position, 50, 0, null, m_iType);
    }
}
