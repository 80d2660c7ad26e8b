using static Client.ZERER_BaseMonster;

namespace Client;

/// Walks to where the server wants it.
public sealed class ZERER_PatrolMonsterStatus : ZERER_MonsterStatus
{
    const int StartFrames = 10;
    const float Moved = .2f;

    public Vector3 m_StartPos, m_EndPos;
    public int m_iPatrolFrame;

    public override MonsterStatusEnum statusEnum => MonsterStatusEnum.PATROL;
    internal override MonsterStatusEnum returnsAs => statusEnum;

    /// Counts from the next entry on; who is under way walks to the end first.
    public void SetProperty(Vector3 target) => m_EndPos = target;

    public override void EnterState()
    {
        base.EnterState();
        m_iPatrolFrame = 0;
        m_StartPos = m_monster.GetBodyPos();
        m_monster.Move(m_EndPos);
    }

    public override void Update()
    {
        if (m_iPatrolFrame > StartFrames)
        {
            if (m_monster.IsNeedToStop()) m_monster.ChangeStatus(MonsterStatusEnum.IDLE);
            return;
        }
        if (++m_iPatrolFrame < StartFrames) return;
        m_iPatrolFrame = StartFrames + 1;
        if (Vector3.Distance(m_monster.GetBodyPos(), m_StartPos) <= Moved) m_monster.Move(m_EndPos);
    }
}

/// Runs after a hunter.
public sealed class ZERER_PursueMonsterStatus : ZERER_MonsterStatus
{
    public const int PURSUE_CHECK_TIME = 10;

    public int m_iTimeCount;
    public bool m_bIsMoving;

    public override MonsterStatusEnum statusEnum => MonsterStatusEnum.PURSUE;
    internal override MonsterStatusEnum returnsAs => statusEnum;

    public override void EnterState()
    {
        base.EnterState();
        m_monster.SetAnimatorCurSkillType(EActorSkill.Null, false);
        (m_iTimeCount, m_bIsMoving) = (0, false);
        if (m_monster.attackTarget is null) m_monster.WantEscape();         // the update that follows goes idle
        else NewTarget();
    }

    public void NewTarget()
    {
        if (m_monster.attackTarget is not { } target) return;
        m_monster.m_pMoveAim = target.GetBodyPos();
        if (m_monster.m_iGroupId != 0) (m_monster as ZERER_BaseGroupMonster)?.GroupPursue(m_monster.m_pMoveAim);
    }

    void GiveUp()
    {
        m_monster.WantEscape();
        m_monster.ChangeStatus(MonsterStatusEnum.IDLE);
    }

    public override void Update()
    {
        var target = m_monster.attackTarget;
        if (target is null)
        {
            m_monster.ChangeStatus(MonsterStatusEnum.IDLE);
            return;
        }
        if (m_monster.monsterAttackInfo is not { } reach)
        {
            GiveUp();
            return;
        }
        var here = m_monster.GetBodyPos();
        if (++m_iTimeCount >= PURSUE_CHECK_TIME)
        {
            m_iTimeCount = 0;
            if (!target.IsNormal())
            {
                GiveUp();
                return;
            }
            float far = Vector3.Distance(here, target.GetBodyPos());
            if (far > 1 || far >= reach.attackDistance)
            {
                NewTarget();
                m_bIsMoving = false;
            }
        }
        float toAim = Vector3.Distance(here, m_monster.m_pMoveAim), toHome = Vector3.Distance(here, m_monster.m_vecBirthPos);
        if (toAim > reach.pursueDistance || toHome > reach.pursueRange) GiveUp();
        else if (toAim <= reach.attackDistance)
        {
            m_monster.WantAttack();
            m_monster.ChangeStatus(MonsterStatusEnum.IDLE);                 // and waits there for the order to strike
        }
        else if (!m_bIsMoving)
        {
            m_bIsMoving = true;
            m_monster.Move(target.GetBodyPos());
        }
    }
}

/// Goes home.
public sealed class ZERER_EscapeMonsterStatus : ZERER_MonsterStatus
{
    const float Home = .3f;

    public bool m_bIsMoving;

    public override MonsterStatusEnum statusEnum => MonsterStatusEnum.ESCAPE;
    internal override MonsterStatusEnum returnsAs => statusEnum;

    public override void EnterState()
    {
        base.EnterState();
        m_monster.SetAnimatorCurSkillType(EActorSkill.Null, false);
        m_monster.m_pMoveAim = m_monster.m_vecBirthPos;
        if (m_monster.m_iGroupId != 0) (m_monster as ZERER_BaseGroupMonster)?.GroupEscape(m_monster.m_pMoveAim);
        m_bIsMoving = false;
    }

    public override void Update()
    {
        if (Vector3.Distance(m_monster.GetBodyPos(), m_monster.m_pMoveAim) <= Home || m_bIsMoving && m_monster.IsNeedToStop())
        {
            m_monster.WantPatrol();
            m_monster.ChangeStatus(MonsterStatusEnum.IDLE);
        }
        if (m_bIsMoving) return;
        m_bIsMoving = true;
        m_monster.Move(m_monster.m_vecBirthPos);
    }
}

/// Strikes once. Its animation does the hitting; the next blow needs an order of its own.
public sealed class ZERER_AttackMonsterStatus : ZERER_MonsterStatus
{
    const float NearlyOver = .9f;
    const int LongestBlow = 600, Moment = 45;

    public bool m_bCurRoundAttacked;
    bool goneIdle;
    int frames;

    /// Nobody steps aside at once, so the wide blows catch one or the other.
    internal bool IsNoticed => frames > Moment && !m_bCurRoundAttacked;

    public override MonsterStatusEnum statusEnum => MonsterStatusEnum.ATTACK;
    internal override MonsterStatusEnum returnsAs => MonsterStatusEnum.PURSUE;

    public override void EnterState()
    {
        base.EnterState();
        (m_bCurRoundAttacked, frames) = (false, 0);
        goneIdle = ZERER_Config.Get()?.monsterInfo.HasAttackAnime(m_monster.m_iType) != true;
        if (goneIdle)
        {
            m_monster.WantEscape();
            return;
        }
        m_monster.StopMove();
        goneIdle = CheckPursue();
        if (goneIdle) return;
        if (m_monster.m_iGroupId != 0) (m_monster as ZERER_BaseGroupMonster)?.GroupAttack();
        m_monster.LookAtTarget(m_monster.attackTarget?.GetBodyTransform());
        m_monster.SetAnimatorCurSkillType((EActorSkill)m_monster.m_iCurSkillIndex, false);
    }

    /// Only the client of the hunter himself judges whether he has got away.
    public bool CheckPursue()
    {
        if (m_monster.attackTarget is not { } target || target.m_iPos != GDUtil.myPlay.m_iTableNumExtra || m_monster.monsterAttackInfo is not { } reach) return false;
        var here = m_monster.GetBodyPos();
        if (Vector3.Distance(here, m_monster.m_vecBirthPos) > reach.pursueRange) m_monster.WantEscape();
        else if (Vector3.Distance(here, target.GetBodyPos()) > reach.attackDistance) m_monster.WantPursue(target.m_iPos);
        else return false;
        ChangeIdle();
        return true;
    }

    public void ChangeIdle() => m_monster.ChangeStatus(MonsterStatusEnum.IDLE);

    public override void Update()
    {
        if (goneIdle)
        {
            ChangeIdle();                                           // asked for on entry, which nobody hears
            return;
        }
        var target = m_monster.attackTarget;
        if (target is null || target.IsBodyNull() || !target.IsNormal())
        {
            m_monster.WantEscape();
            ChangeIdle();
        }
        else if (m_bCurRoundAttacked)
        {
            CheckPursue();
            ChangeIdle();
        }
        else if (BlowIsOver()) m_bCurRoundAttacked = true;
    }

    /// Out of sight nothing is animated, and the blow is over at once. In the first frames the former state may still be current.
    bool BlowIsOver()
    {
        if (!m_monster.IsModelVisible() || ++frames > LongestBlow) return true;
        var state = m_monster.GetAnimatorCurrentStateInfo(0);
        return state.Tag == "Skill" && state.NormalizedTime >= NearlyOver;
    }

    public override void LeaveState() => m_monster.CloseAttackEff();
}
