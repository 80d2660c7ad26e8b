using static Client.ZERER_BasePet;

namespace Client;

/// What a pet does at the moment. The seven requests ask for another status; each status says which of them it hears.
public abstract class ZERER_PetStatus
{
    public ZERER_BasePet m_pet = null!;

    public abstract PetStatusEnum statusEnum { get; }

    public virtual void Init(ZERER_BasePet pet) => m_pet = pet;
    public virtual void Update() { }
    public virtual void LogicFastUpdate() { }
    public virtual void EndStatus() { }

    public virtual void Idle() => Change(PetStatusEnum.IDLE);
    public virtual void Move() => Change(PetStatusEnum.MOVE);
    public virtual void Attack() => Change(PetStatusEnum.ATTACK);
    public virtual void Destroy() => Change(PetStatusEnum.DESTROY);
    public virtual void SpecialIdle() => Change(PetStatusEnum.SpecialIdle);
    public virtual void Jump() => Change(PetStatusEnum.Jump);
    public virtual void Skill() => Change(PetStatusEnum.SKILL);

    void Change(PetStatusEnum next)
    {
        EndStatus();
        m_pet.ChangeStatus(next);
    }

    protected bool IsOwnerFar => Vector3.Distance(m_pet.m_character!.GetBodyPos(), m_pet.GetBodyPos()) > m_pet.m_fFollowDistance;
}

/// Stands about, wanders now and then, and looks after itself when nothing happens for long.
public sealed class ZERER_IdlePetStatus : ZERER_PetStatus
{
    const int StepsInSecond = 20, SpecialIdleWaitTime = 100;

    public int m_fRandomMoveFrame, m_fRandomMoveTime, m_fCurSpecialIdleWaitTime;

    public override PetStatusEnum statusEnum => PetStatusEnum.IDLE;

    public override void Init(ZERER_BasePet pet)
    {
        base.Init(pet);
        m_fRandomMoveFrame = (int)(World.Current.Random.Range(pet.m_fRandomMoveTimeMin, pet.m_fRandomMoveTimeMax) * StepsInSecond);
        m_fCurSpecialIdleWaitTime = 0;
    }

    public override void Update()
    {
        if (IsOwnerFar || ++m_fRandomMoveTime > m_fRandomMoveFrame)
        {
            m_fRandomMoveTime = 0;
            m_pet.MoveFollowPlayer();
            return;
        }
        if (++m_fCurSpecialIdleWaitTime <= SpecialIdleWaitTime) return;
        m_fCurSpecialIdleWaitTime = 0;
        SpecialIdle();
    }

    public override void Idle() { }
}

public sealed class ZERER_MovePetStatus : ZERER_PetStatus
{
    const float Arrived = .2f, BesideOwner = .5f;

    public override PetStatusEnum statusEnum => PetStatusEnum.MOVE;

    bool IsThere => Vector3.Distance(m_pet.GetBodyPos(), m_pet.m_pMoveAim) < Arrived;

    /// Where it is there already, the next step finds out.
    public override void Init(ZERER_BasePet pet)
    {
        base.Init(pet);
        if (!IsThere) MoveToAim();
    }

    public void MoveToAim()
    {
        m_pet.SetAnimatorSpeed(m_pet.m_fMoveAnimSpeed);
        m_pet.StartMove(m_pet.m_pMoveAim);
    }

    public override void Update()
    {
        if (IsThere) Idle();
        else if (Vector3.Distance(m_pet.m_character!.GetBodyPos(), m_pet.m_pMoveAim) > BesideOwner && m_pet.m_character.GetPetFollowPos() != m_pet.m_pMoveAim)
            m_pet.MoveKeepFollowPlayer();
    }

    /// Another aim on the way.
    public override void Move() => MoveToAim();
    public override void EndStatus() => m_pet.StopMove();
}

/// Lasts as long as an animation.
public abstract class ZERER_AnimatedPetStatus : ZERER_PetStatus
{
    const int Patience = 200;

    bool begun;
    int waited;

    /// The steps in which the animation should have begun, and has not.
    protected bool IsGivenUp => waited > Patience;

    public override void Init(ZERER_BasePet pet)
    {
        base.Init(pet);
        (begun, waited) = (false, 0);
    }

    /// It has come as far as `share`, has made way for another, or never came.
    protected bool IsOver(string animation, float share)
    {
        if (!m_pet.IsAnimatorCurrentName(animation)) return begun || ++waited > Patience;
        begun = true;
        return m_pet.GetAnimatorCurrentStateInfo(0).NormalizedTime >= share;
    }
}

public sealed class ZERER_SpecialIdlePetStatus : ZERER_AnimatedPetStatus
{
    public const string m_sSpecialIdle = "SpecialIdle";
    const float Done = .95f;

    public override PetStatusEnum statusEnum => PetStatusEnum.SpecialIdle;

    public override void Init(ZERER_BasePet pet)
    {
        base.Init(pet);
        pet.ChangeAnimatorSpecialIdle(true);
    }

    public override void Update()
    {
        if (IsOwnerFar || IsOver(m_sSpecialIdle, Done)) Idle();
    }

    public override void EndStatus() => m_pet.ChangeAnimatorSpecialIdle(false);
}

/// The shot itself is an event of the animation.
public abstract class ZERER_StrikePetStatus : ZERER_AnimatedPetStatus
{
    const float Done = .9f;

    protected abstract int SkillIndex { get; }
    protected abstract float TriggerTime { get; }

    public override void Init(ZERER_BasePet pet)
    {
        base.Init(pet);
        pet.SetAnimatorCurSkillType((EActorSkill)SkillIndex, false);
    }

    /// Once it has struck, the animation is not to begin anew.
    public override void Update()
    {
        var animation = SkillIndex == 0 ? "Skill0" : "Skill1";
        if (IsOver(animation, Done)) Idle();
        else if (m_pet.IsAnimatorCurrentName(animation) && m_pet.GetAnimatorCurrentStateInfo(0).NormalizedTime >= TriggerTime && m_pet.GetCurSkillType() == SkillIndex)
            m_pet.SetAnimatorCurSkillType(EActorSkill.Null, false);
    }

    public override void Idle()
    {
        m_pet.SetAnimatorCurSkillType(EActorSkill.Null, false);
        base.Idle();
    }

    /// What is granted meanwhile is dropped.
    public override void Attack() { }
}

public sealed class ZERER_AttackPetStatus : ZERER_StrikePetStatus
{
    public override PetStatusEnum statusEnum => PetStatusEnum.ATTACK;
    protected override int SkillIndex => 0;
    protected override float TriggerTime => ZERER_Config.Get()?.petSkillInfo.GetNormalAttackTriggerTime(m_pet.m_iType) ?? .5f;

    public override void Init(ZERER_BasePet pet)
    {
        base.Init(pet);
        pet.PlayAttackSound(0, $"sound_pet_shot_{pet.m_iType}");
        pet.AttackEff();
    }

    public override void Update()
    {
        if (m_pet.AttackAim is { } aim && !aim.IsBodyNull() && aim.IsCanBeAttack()) base.Update();
        else Idle();
    }

    /// A bomb that was asked for meanwhile comes now.
    public override void Idle()
    {
        base.Idle();
        m_pet.StartOwedBomb();
    }

    public override void EndStatus() => m_pet.HideAttackEff();
}

public sealed class ZERER_SkillPetStatus : ZERER_StrikePetStatus
{
    public override PetStatusEnum statusEnum => PetStatusEnum.SKILL;
    protected override int SkillIndex => m_pet.m_iCurSkillIndex;
    protected override float TriggerTime => ZERER_Config.Get()?.petSkillInfo.GetSkillAttackTriggerTime(m_pet.m_iType) ?? .5f;

    /// Without a bomb there is no skill: the pet stays as it is.
    public override void Init(ZERER_BasePet pet)
    {
        if (pet.m_iSkillType != PetSkillType.Bomb) throw new ArgumentOutOfRangeException(nameof(pet), pet.m_iSkillType, "There is no such skill of pets");
        base.Init(pet);
        pet.PlayAttackSound((int)pet.m_iSkillType, $"sound_pet_shot_{pet.m_iType}_{(int)pet.m_iSkillType}");
    }

    public override void Idle()
    {
        if (IsGivenUp) Log.Warn("petSkillState");
        base.Idle();
    }

    public override void EndStatus() => m_pet.EndSkill();
}

/// The leap at the monster, before the bomb. The body is there at once; the animation makes the way.
public sealed class ZERER_JumpPetStatus : ZERER_AnimatedPetStatus
{
    public const string m_sJump = "Jump";
    const float LeapShare = .1f;

    public override PetStatusEnum statusEnum => PetStatusEnum.Jump;

    public override void Init(ZERER_BasePet pet)
    {
        base.Init(pet);
        var end = pet.m_skillAttackAim?.GetBodyPos() ?? pet.m_character!.GetBodyPos() + new Vector3(0, 0, 2);
        pet.ChangeAnimatorJump(true);
        pet.TurnToTargetPos(end);
        pet.SetBodyPos(end);
    }

    public override void LogicFastUpdate()
    {
        if (IsOver(m_sJump, LeapShare)) Idle();
    }

    public override void Idle()
    {
        base.Idle();
        m_pet.StartOwedBomb();
    }

    public override void EndStatus() => m_pet.ChangeAnimatorJump(false);
}

/// Nothing brings it back; its manager removes it.
public sealed class ZERER_DestroyPetStatus : ZERER_PetStatus
{
    public override PetStatusEnum statusEnum => PetStatusEnum.DESTROY;

    public override void Idle() { }
    public override void Move() { }
    public override void Attack() { }
    public override void Destroy() { }
}
