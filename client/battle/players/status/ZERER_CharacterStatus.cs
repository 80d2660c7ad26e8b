using static Client.ZERER_BaseCharacter;

namespace Client;

/// One status of one hunter: what it does on entry and twenty times a second, and which orders it takes. Here it takes all.
public abstract class ZERER_CharacterStatus
{
    public ZERER_BaseCharacter m_baseCharacter = null!;

    public abstract CharacterStatusEnum statusEnum { get; }
    public virtual void Init(ZERER_BaseCharacter body) => m_baseCharacter = body;
    public virtual void Attack() => m_baseCharacter.ChangeStatus(CharacterStatusEnum.ATTACK);
    public virtual void Move() => m_baseCharacter.ChangeStatus(CharacterStatusEnum.MOVE);
    public virtual void Dead() => m_baseCharacter.ChangeStatus(CharacterStatusEnum.DEAD);
    public virtual void Idle() => m_baseCharacter.ChangeStatus(CharacterStatusEnum.IDLE);
    public virtual void Pursue() => m_baseCharacter.ChangeStatus(CharacterStatusEnum.PURSUE);
    public virtual void OnSkill() => m_baseCharacter.ChangeStatus(CharacterStatusEnum.SKILL);
    public virtual void Leave() => m_baseCharacter.ChangeStatus(CharacterStatusEnum.LEAVE);
    public virtual void Destroy() => m_baseCharacter.ChangeStatus(CharacterStatusEnum.DESTROY);
    public virtual void SpecialIdle() => m_baseCharacter.ChangeStatus(CharacterStatusEnum.SPECIALIDLE);
    public virtual void Update() { }

    protected static bool InDreadLordRoom => (GDUtil.globalParams as ZERER_GameGlobalParam)?.IsDreadLordRoom() == true;
}

public sealed class ZERER_DeadCharacterStatus : ZERER_CharacterStatus
{
    public override CharacterStatusEnum statusEnum => CharacterStatusEnum.DEAD;

    /// Whatever he did, he does not go on with it when he gets up.
    public override void Init(ZERER_BaseCharacter body)
    {
        base.Init(body);
        body.ChangeAttackTarget(null);
        body.SetAnimatorCurSkillType(EActorSkill.Null, false);
        body.ChangeAnimatorSpecialIdle(false);
        body.SetAnimatorRunInPlace(false);
        body.StopMove();
    }
}

public sealed class ZERER_DestroyCharacterStatus : ZERER_CharacterStatus
{
    public override CharacterStatusEnum statusEnum => CharacterStatusEnum.DESTROY;

    public override void Init(ZERER_BaseCharacter body)
    {
        base.Init(body);
        body.Disable();
    }

    public override void Attack() { }
    public override void Move() { }
    public override void Idle() { }
    public override void Pursue() { }
    public override void OnSkill() { }
}

/// Takes leave: nobody stops it any more.
public sealed class ZERER_LeaveCharacterStatus : ZERER_CharacterStatus
{
    const int Steps = 4;

    public int iTimeCount;

    public override CharacterStatusEnum statusEnum => CharacterStatusEnum.LEAVE;

    public override void Init(ZERER_BaseCharacter body)
    {
        base.Init(body);
        iTimeCount = 0;
        body.m_noumenon = null;
    }

    public override void Update()
    {
        if (++iTimeCount <= Steps) return;
        m_baseCharacter.ClearStatus();
        m_baseCharacter.SetBodyActive(false);
        m_baseCharacter.ChangeStatus(CharacterStatusEnum.DESTROY);
    }

    public override void Attack() { }
    public override void Move() { }
    public override void Idle() { }
    public override void Pursue() { }
    public override void OnSkill() { }
}
