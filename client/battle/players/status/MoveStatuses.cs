using static Client.ZERER_BaseCharacter;

namespace Client;

/// Walks to where it was told to go.
public sealed class ZERER_MoveCharacterStatus : ZERER_CharacterStatus
{
    public bool m_bIsMoving;

    /// Ordered on the way, carried out at its end.
    bool mustAttack;

    public override CharacterStatusEnum statusEnum => CharacterStatusEnum.MOVE;

    public override void Init(ZERER_BaseCharacter body)
    {
        base.Init(body);
        body.SetSlotShotEffectVisible(false);
        body.SetSlotShotKbEffectVisible(false);
        m_bIsMoving = mustAttack = false;
        body.SetAnimatorBattle(0);
        body.ChangeAnimatorSpecialIdle(false);
    }

    public override void Update()
    {
        if (!m_bIsMoving)
        {
            m_bIsMoving = true;
            m_baseCharacter.StartMove(m_baseCharacter.m_pMoveAim);
        }
        else if (!m_baseCharacter.IsPathPending() && m_baseCharacter.IsNeedToStop())
        {
            m_baseCharacter.ChangeStatus(CharacterStatusEnum.IDLE);
            m_baseCharacter.StopMove();
            m_baseCharacter.m_bOnAutoNavigation = false;
            if (mustAttack && m_baseCharacter.CanAttackAim()) m_baseCharacter.AttackMonster(m_baseCharacter.attackTarget);
        }
    }

    public override void Attack() => mustAttack = true;

    /// To the new aim, with the next step. The newest order counts.
    public override void Move() => m_bIsMoving = mustAttack = false;
}

/// Runs to where it can shoot.
public sealed class ZERER_PursueCharacterStatus : ZERER_CharacterStatus
{
    public ZERER_BaseMonster? m_lastAim;
    public bool m_bIsMoving;
    public Vector3 m_vec3AimPos;

    public override CharacterStatusEnum statusEnum => CharacterStatusEnum.PURSUE;

    public override void Init(ZERER_BaseCharacter body)
    {
        base.Init(body);
        m_bIsMoving = false;
        m_lastAim = body.attackTarget;
        if (m_lastAim is null) Log.Info("当前瞄准的目标为空");
        else m_vec3AimPos = m_lastAim.GetBodyPos();
    }

    public override void Update()
    {
        var body = m_baseCharacter;
        if (!body.IsHaveAttackTarget())
        {
            GiveUp(body);
            return;
        }
        if (body.CanStartAttackAim())
        {
            Arrive(body);
            return;
        }
        var target = body.attackTarget!.GetBodyPos();
        bool hasGone = Vector3.Distance(target, m_vec3AimPos) > 1;
        if (m_bIsMoving && !hasGone)
        {
            if (body.IsNeedToStop()) GiveUp(body);                  // there is no way to it
            return;
        }
        if (hasGone) m_vec3AimPos = target;
        m_bIsMoving = true;
        body.StartMove(m_vec3AimPos);
    }

    static void GiveUp(ZERER_BaseCharacter body)
    {
        body.StopMove();
        body.ChangeStatus(CharacterStatusEnum.IDLE);
    }

    static void Arrive(ZERER_BaseCharacter body)
    {
        if (!InDreadLordRoom)
        {
            body.ChangeStatus(CharacterStatusEnum.ATTACK);
            return;
        }
        if (!body.m_bSelf) return;
        body.StopMove();
        body.ChangeStatus(CharacterStatusEnum.IDLE);
        body.m_myPlayer?.SendWantUseNewSkill(CharacterSkillID.AccurateArrow, null);
    }

    public override void Move()
    {
        m_lastAim = null;
        base.Move();
    }
}
