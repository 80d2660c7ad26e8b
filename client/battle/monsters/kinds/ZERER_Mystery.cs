namespace Client;

/// Explodes once, and draws its victims into itself.
public sealed class ZERER_Mystery : ZERER_BaseBombMonster
{
    const float ExplodesAt = 3, EndsAt = 8, OverAt = 10, Range = 10;

    public enum Step { Explodes, Attracts, Over }

    public float m_iTimeCount;
    public Step m_iState;
    public bool m_bIsSoundEffOn;
    public GameObject? m_bombEff;

    /// Those that the server gave it, and how many of them still live.
    public int m_iWaitDeadNum, m_iCurWaitDeadNum;
    public int m_iLastPos;
    public UdpShotNetReqDef? m_udpShotNetReq;
    public long m_iAddUiMoneyCount;

    public override void Init(MonsterGeneralInfo record, GameObject parent)
    {
        base.Init(record, parent);
        m_iCardID = 832;
        m_bombEff = FindSlot("effPart/eff_birth")?.gameObject;
        if (m_bombEff != null) m_bombEff.SetActive(false);
        if (IsInScreen()) SoundManager.Get()?.PlayAudioItem(Names.Appear);
    }

    public override void OnSpecialStatusInit()
    {
        m_iTimeCount = 0;
        m_bIsSoundEffOn = false;
        m_motion.Live?.SetNavEnabled(false);
        SetAnimatorOnDied();
        bool explodes = m_iExplosionLeftCount > 0 && m_iDeadPos >= 0;
        m_iState = explodes ? Step.Explodes : Step.Attracts;
        if (!explodes) TimerManager.Get()?.AddNextFrameEvent(ExplosionEnd);             // a wish at the entry of a status is lost
    }

    public override void OnSpecialStatusUpdate()
    {
        if (m_iState == Step.Over) return;
        m_iTimeCount += (float)GameManager.FrameTime;
        if (m_iState == Step.Attracts) AttractMonster();
        if (m_iTimeCount is >= ExplodesAt and < OverAt && m_iExplosionLeftCount > 0) Explode();
        else if (m_iTimeCount is >= EndsAt and < OverAt)
        {
            m_iState = Step.Attracts;
            ExplosionEnd();
        }
    }

    void Explode()
    {
        m_explosionPos = Beside(GetPosV2());
        m_iExplosionLeftCount = 0;
        if (m_bombEff != null) ComponentExtension.ReActive(m_bombEff);
        SoundManager.Get()?.PlayAudioItem("sound_perform_monster_3083");
        Explosion(m_explosionPos.X, m_explosionPos.Y, 0, Range, 0, 0, null);
    }

    /// The server has said who dies of it.
    public void ExplosionOver(UdpShotNetReqDef report, long moneyCount)
    {
        if (GDUtil.tableItem is not ZERER_GameTableItem table || GameMonsterManager.Get() is not { } field) return;
        m_iWaitDeadNum = 0;
        foreach (var victim in table.m_lisLastDeadFishInfo.ToArray())
        {
            if (field.GetMonster((uint)victim.iMainID, (uint)victim.iSubID) is not { } monster) continue;
            monster.DoAttracted(this);
            m_iWaitDeadNum++;
        }
        m_iCurWaitDeadNum = m_iWaitDeadNum;
        m_iLastPos = table.m_iLastPos;
        (m_udpShotNetReq, m_iAddUiMoneyCount) = (report.Clone(), moneyCount);
        if (m_iState == Step.Explodes) m_iState = Step.Attracts;
    }

    /// One of them has reached it.
    public void OnFishAttractedOver() => m_iCurWaitDeadNum--;

    public void AttractMonster()
    {
        if (!m_bIsSoundEffOn) SoundManager.Get()?.PlayAudioItem("sound_eff_mystery");
        m_bIsSoundEffOn = true;
        if (GameMonsterManager.Get()?.SearchMonsterAimInCircle(GetPosV2(), Range) is not { } near) return;
        foreach (var monster in near) monster.DoAttracted(this);
    }

    public void ExplosionEnd()
    {
        if (m_iState != Step.Attracts) return;
        m_iState = Step.Over;
        if (m_bombEff != null) m_bombEff.SetActive(false);
        ChangeStatus(MonsterStatusEnum.DESTROY);
        if (m_iDeadPos < 0 || m_udpShotNetReq is not { } report) return;

        var table = ZERER_Config.Need().monsterBombInfo;
        table.GetBombNumRange(m_iType, out int min, out int max);
        if (World.Current.Random.Range(min, max + 1) is var piles && piles > m_iCurWaitDeadNum)
        {
            Log.Info("bombLevel" + table.GetBombEffLevel(m_iType));
            GamePropManager.Get()?.RandomAddDropColdEff(m_iDeadPos, m_iType, table.GetBombEffLevel(m_iType), 0, 0, true, piles - m_iWaitDeadNum, GetExplosionPosV3());
        }
        if (report.uiNumbFishMainID != 0 || m_iLastPos == m_iDeadPos) GameMonsterManager.Get()?.AddBombUiMoneyIntegrate(EMonsterDeathType.Attracted, report, m_iAddUiMoneyCount);
    }
}
