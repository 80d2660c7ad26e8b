using static Client.ZERER_BaseMonster;

namespace Client;

/// Stands still until the ice is gone.
public sealed class ZERER_FreezeMonsterStatus : ZERER_MonsterStatus
{
    public override MonsterStatusEnum statusEnum => MonsterStatusEnum.FREEZE;

    public override void EnterState()
    {
        base.EnterState();
        Hold(m_monster);
    }

    internal static void Hold(ZERER_BaseMonster monster)
    {
        monster.SetAnimatorSpeed(0);
        monster.SetMoveSpeed(0);
        monster.SetVisibleEffFreeze(true);
    }
}

/// Flinches, and is pushed back from who hit it.
public abstract class FlinchStatus : ZERER_MonsterStatus
{
    const int Frames = 6;
    const float PushTime = .2f, RiseTime = .1f;

    public int m_iStatusTime;

    protected abstract (float Far, float High) Push { get; }
    protected abstract void Replay();
    protected abstract void ClearFlag();

    public override void EnterState()
    {
        base.EnterState();
        m_monster.StopMove();
        m_monster.SetAnimatorCurSkillType(EActorSkill.Null, false);
        Replay();
        m_iStatusTime = 0;
        m_monster.ShowMonsterHitEffect();
        LookTarget();
    }

    public void LookTarget()
    {
        if (m_monster.IsBoss() || m_monster.attackTarget?.IsNormal() == true || m_monster.m_pAttackMySelf is not { } attacker) return;
        m_monster.LookAtTarget(attacker.GetBodyTransform());
        if (Push.Far > 0) MoveTo();
    }

    public void MoveTo()
    {
        if (m_monster.m_pAttackMySelf is { } attacker && m_monster.GetBodyTransform() is { } body)
            KnockBack.Throw(body, attacker.GetBodyPos(), Push.Far, Push.High, PushTime, RiseTime, RiseTime);
    }

    public override void Update()
    {
        if (m_iStatusTime++ > Frames) m_monster.ChangeToPrevStatus();
    }

    /// Whatever ended it: its leader's blow, for instance.
    public override void LeaveState() => ClearFlag();
}

public sealed class ZERER_HurtMonsterStatus : FlinchStatus
{
    public override MonsterStatusEnum statusEnum => MonsterStatusEnum.HURT;
    protected override (float, float) Push => (m_monster.monsterInfo.hurtMove, m_monster.monsterInfo.hurtHigh);
    protected override void Replay() => m_monster.RePlayHurt();
    protected override void ClearFlag() => m_monster.SetAnimatorHurt(false);
}

public sealed class ZERER_WeakMonsterStatus : FlinchStatus
{
    public override MonsterStatusEnum statusEnum => MonsterStatusEnum.WEAK;
    protected override (float, float) Push => (m_monster.monsterInfo.weakMove, m_monster.monsterInfo.weakHigh);
    protected override void Replay() => m_monster.RePlayWeak();
    protected override void ClearFlag() => m_monster.SetAnimatorWeak(false);
}

/// Is drawn to another monster.
public abstract class PullStatus : ZERER_MonsterStatus
{
    const float Reached = .5f;

    public int m_iTimeCount;
    public Vector3 m_vec3Dir;

    protected abstract ZERER_BaseMonster? Attractor { get; }
    protected bool HasAttractor => Attractor is { } attractor && !attractor.IsDestroyStatus();

    public override void EnterState()
    {
        base.EnterState();
        m_monster.StopMove();
        if (m_monster.m_iDeadType == EMonsterDeathType.Attracted) m_monster.SetAnimatorRunInPlace(true);
        m_iTimeCount = 0;
        OnSetMyster();
    }

    /// It faces away from what draws it.
    public virtual void OnSetMyster()
    {
        if (!HasAttractor || m_monster.GetBodyTransform() is not { } body) return;
        var way = Attractor!.GetBodyPos() - body.Position;
        if (way.LengthSquared() < 1e-6f) return;
        m_vec3Dir = Vector3.Normalize(way) with { Y = 0 };
        body.Rotation = Rotations.Look(-way, Vector3.UnitY);
    }

    /// False when it has arrived. What draws it may move, too.
    protected bool Draw(float speed)
    {
        if (m_monster.GetBodyTransform() is not { } body) return false;
        var way = (Attractor!.GetBodyPos() - body.Position) with { Y = 0 };
        if (way.Length() <= Reached) return false;
        m_vec3Dir = Vector3.Normalize(way);
        body.Position += m_vec3Dir * (float)GameManager.FrameTime * speed;
        return true;
    }
}

/// Drawn into one that exploded, to die there, or fleeing from it.
public sealed class ZERER_AttractedMonsterStatus : PullStatus
{
    const int LongestPull = 300;
    const float PullSpeed = 2, Safe = .2f;

    public ZERER_Mystery? m_myster;
    public Vector3 m_vRandAimPos;
    public bool bDead, bEscape;

    public override MonsterStatusEnum statusEnum => MonsterStatusEnum.ATTRACTED;
    internal override bool canBeAttacked => false;
    protected override ZERER_BaseMonster? Attractor => m_myster;

    public void SetProperty(ZERER_Mystery? mystery)
    {
        m_myster = mystery;
        OnSetMyster();
    }

    public override void OnSetMyster()
    {
        base.OnSetMyster();
        if (HasAttractor) m_vRandAimPos = m_myster!.GetBodyPos() - m_vec3Dir * World.Current.Random.Range(10, 12);
    }

    public override void EnterState()
    {
        bDead = bEscape = false;
        base.EnterState();
    }

    public override void Update()
    {
        bool dies = m_monster.m_iDeadType == EMonsterDeathType.Attracted;
        if (!HasAttractor)
        {
            if (!dies) m_monster.ChangeToPrevStatus();
            else if (!bDead) Die();
            return;
        }
        m_iTimeCount++;
        if (!dies) Flee();
        else if (m_iTimeCount >= LongestPull || !Draw(PullSpeed))
        {
            m_myster!.OnFishAttractedOver();
            m_myster = null;
            Die();
            m_monster.SetBodyActive(false);
        }
    }

    void Die()
    {
        bDead = true;
        m_monster.OnRealDead();
    }

    void Flee()
    {
        if (bEscape || Vector3.Distance(m_monster.GetBodyPos(), m_vRandAimPos) <= Safe) return;
        bEscape = true;
        m_monster.Move(m_vRandAimPos);
    }
}

/// Drawn to another monster by the server's word.
public sealed class ZERER_NormalAttractedMonsterStatus : PullStatus
{
    public ZERER_BaseMonster? targetMonster;
    public float attractSpeed = 2;

    public override MonsterStatusEnum statusEnum => MonsterStatusEnum.NORMALATTRACTED;
    internal override bool canBeAttacked => false;
    protected override ZERER_BaseMonster? Attractor => targetMonster;

    public void SetProperty(ZERER_BaseMonster? attractor, float speed)
    {
        (targetMonster, attractSpeed) = (attractor, speed > 0 ? speed : 2);
        OnSetMyster();
    }

    public override void Update()
    {
        m_iTimeCount++;
        if (!HasAttractor || !Draw(attractSpeed)) m_monster.ChangeToPrevStatus();
    }
}

/// Under a condition of the server's for a while. Kind 1 holds it where it is.
public sealed class ZERER_AbnormalMonsterStatus : ZERER_MonsterStatus
{
    const int Frames = 70;

    public int m_iStatusTime, m_iAbnormalType;
    public bool m_bAbnormalOver;

    public override MonsterStatusEnum statusEnum => MonsterStatusEnum.ABNORMAL;

    public override void EnterState()
    {
        base.EnterState();
        (m_iStatusTime, m_bAbnormalOver, m_iAbnormalType) = (0, false, m_monster.m_iAbnormalType);
        ChangeCondition();
    }

    public void ChangeCondition()
    {
        if (m_iAbnormalType == 1) ZERER_FreezeMonsterStatus.Hold(m_monster);
    }

    public override void Update()
    {
        if (m_iStatusTime++ < Frames) return;
        m_bAbnormalOver = true;
        m_monster.ChangeToPrevStatus();
    }

    public override bool Hear(MonsterEvent what)
    {
        if (what == MonsterEvent.Abnormal && m_monster.m_iAbnormalType == m_iAbnormalType)
        {
            m_iStatusTime = 0;
            return false;
        }
        bool mustWait = what is MonsterEvent.Idle or MonsterEvent.Attack or MonsterEvent.Pursue or MonsterEvent.Patrol or MonsterEvent.Escape;
        return (m_bAbnormalOver || !mustWait) && base.Hear(what);
    }
}
