using static Client.ZERER_BaseMonster;

namespace Client;

/// Stands and waits for the server's next order.
public sealed class ZERER_IdleMonsterStatus : ZERER_MonsterStatus
{
    const int WantAttackEvery = 40, SpecialIdleCheck = 5;

    public int iSafeCheckTime, iWantAttackTime;

    public override MonsterStatusEnum statusEnum => MonsterStatusEnum.IDLE;
    internal override MonsterStatusEnum returnsAs => statusEnum;

    public override void EnterState()
    {
        base.EnterState();
        m_monster.StopMove();
        m_monster.SetAnimatorCurSkillType(EActorSkill.Null, false);
        iSafeCheckTime = iWantAttackTime = 0;
    }

    public override void Update()
    {
        if (m_monster.attackTarget is not null && ++iWantAttackTime > WantAttackEvery)
        {
            m_monster.WantAttack();
            iWantAttackTime = 0;
        }
        if (m_monster.m_iNewerGuideType <= 0 && ++iSafeCheckTime == SpecialIdleCheck) CheckSpecialIdle();
    }

    /// Every so many visits it does something of its own.
    public void CheckSpecialIdle()
    {
        if (m_monster.m_specialIdleInterval < 1 || m_monster.attackTarget?.IsNormal() == true) return;
        if (m_monster.m_curSpIdleInterval-- > 0) return;
        m_monster.m_curSpIdleInterval = m_monster.m_specialIdleInterval;
        Hear(MonsterEvent.SpecialIdle);
    }
}

/// Shows off once.
public sealed class ZERER_SpecialIdleMonsterStatus : ZERER_MonsterStatus
{
    public const string m_sSpecialIdle = "SpecialIdle";
    const int LongestShow = 600;

    int frames;

    public override MonsterStatusEnum statusEnum => MonsterStatusEnum.SPECIALIDLE;
    internal override MonsterStatusEnum returnsAs => statusEnum;

    public override void EnterState()
    {
        base.EnterState();
        frames = 0;
        m_monster.SetAnimatorCurSkillType(EActorSkill.Null, false);
        m_monster.ChangeAnimatorSpecialIdle(true);
        m_monster.PlaySpecialIdleSound();
    }

    public override void Update()
    {
        bool over = m_monster.IsAnimatorCurrentName(m_sSpecialIdle) && m_monster.IsAnimatorActionTransitionEnd(.8f);
        if (!over && m_monster.IsModelVisible() && ++frames < LongestShow) return;       // out of sight it shows nobody anything
        m_monster.ChangeAnimatorSpecialIdle(false);
        Hear(MonsterEvent.Idle);
    }
}

/// Comes onto the field.
public sealed class ZERER_AppearMonsterStatus : ZERER_MonsterStatus
{
    /// So long may a model that is in sight take to arrive and to begin.
    const int LongestWait = 120;

    public bool m_bNeedPatrol, m_bAlreadyAppear;
    int waited;

    public override MonsterStatusEnum statusEnum => MonsterStatusEnum.APPEAR;
    internal override bool canBeAttacked => false;

    public override void EnterState()
    {
        base.EnterState();
        int level = m_monster.monsterInfo.appearEffLevel;
        bool late = GameManager.Get()?.gameStartTime > ZERER_GlobalData.HEARTBEATNOTICETIME
            || LevelStartor.Get()?.domain is LevelStartor.EDomain.BattleGuide or LevelStartor.EDomain.ChallengeBoss;
        m_monster.SetAppearEffectVisible(level != 0 && late, level);
        waited = 0;
        m_bAlreadyAppear = !m_monster.HasAppearAnimation();
        if (!m_bAlreadyAppear && !m_monster.IsAnimatorAppearAction()) m_monster.SetAnimatorAppear();
    }

    /// Out of sight there is nothing to wait for. Who is still to be announced comes afterwards.
    public override void Update()
    {
        if (!m_bAlreadyAppear && !m_monster.GetBodyVisible()) return;
        if (m_monster.IsAnimatorAppearAction())
        {
            m_bAlreadyAppear = true;
            return;
        }
        if (!m_bAlreadyAppear && (m_monster.isVisible || m_monster.IsModelVisible()) && waited++ < LongestWait)
        {
            m_monster.SetAnimatorAppear();
            return;
        }
        if (!m_bNeedPatrol) m_monster.WantIdle();
        m_monster.ChangeStatus(m_bNeedPatrol ? MonsterStatusEnum.PATROL : MonsterStatusEnum.IDLE);
    }

    public override bool Hear(MonsterEvent what)
    {
        if (what == MonsterEvent.Patrol) m_bNeedPatrol = true;
        return base.Hear(what);
    }
}

/// What its kind does of its own, the shows of bombs for instance.
public sealed class ZERER_SpecialMonsterStatus : ZERER_MonsterStatus
{
    public override MonsterStatusEnum statusEnum => MonsterStatusEnum.SPECIAL;
    internal override bool canBeAttacked => false;

    public override void EnterState()
    {
        base.EnterState();
        m_monster.OnSpecialStatusInit();
    }

    public override void Update() => m_monster.OnSpecialStatusUpdate();

    public override bool Hear(MonsterEvent what) => (what != MonsterEvent.Attracted || m_monster.m_iDeadType == EMonsterDeathType.Attracted) && base.Hear(what);
}
