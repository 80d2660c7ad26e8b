namespace Client;

// What it does now. A change takes effect at once.
public partial class ZERER_BaseCharacter
{
    public enum CharacterStatusEnum { IDLE = 1, MOVE, ATTACK, PURSUE, DEAD, SKILL, LEAVE, DESTROY, SPECIALIDLE }

    public Dictionary<CharacterStatusEnum, ZERER_CharacterStatus> m_dicStatus = [];
    public CharacterStatusEnum m_lastStatus = CharacterStatusEnum.IDLE;
    public ZERER_CharacterStatus? m_characterStatus;

    /// Sent away before it had a status.
    bool hasLeft;

    public virtual void InitStatus()
    {
        foreach (ZERER_CharacterStatus status in new ZERER_CharacterStatus[]
        {
            new ZERER_IdleCharacterStatus(), new ZERER_MoveCharacterStatus(), new ZERER_AttackCharacterStatus(), new ZERER_DeadCharacterStatus(),
            new ZERER_PursueCharacterStatus(), new ZERER_SkillCharacterStatus(), new ZERER_LeaveCharacterStatus(), new ZERER_DestroyCharacterStatus(),
            new ZERER_SpecialIdleCharacterStatus(),
        }) m_dicStatus[status.statusEnum] = status;
    }

    public virtual CharacterStatusEnum GetStatus() => m_characterStatus?.statusEnum ?? (hasLeft ? CharacterStatusEnum.DESTROY : CharacterStatusEnum.DEAD);
    public bool IsNormal() => GetStatus() is not (CharacterStatusEnum.LEAVE or CharacterStatusEnum.DESTROY);

    /// The entry may itself change the status again; the last change wins. Who takes leave is not held back, and the dead only leave.
    public void ChangeStatus(CharacterStatusEnum status)
    {
        var now = m_characterStatus?.statusEnum;
        if (now == CharacterStatusEnum.DESTROY || (isDead || now == CharacterStatusEnum.LEAVE) && status is not (CharacterStatusEnum.LEAVE or CharacterStatusEnum.DESTROY)) return;
        if (!m_dicStatus.TryGetValue(status, out var next)) return;
        SetAnimatorSpeed(1);
        if (now == CharacterStatusEnum.SKILL && status != CharacterStatusEnum.SKILL) EndSkill();
        else if (now is { } last and not CharacterStatusEnum.SKILL) m_lastStatus = last;
        m_characterStatus = next;
        next.Init(this);
    }

    /// Whatever ends it gives the hunter his legs and his bow back.
    void EndSkill()
    {
        m_bOnSkillUsed = false;
        SetAnimatorCurSkillType(EActorSkill.Null, false);
        if (!m_bIsTransfer) SetMoveSpeed(mMoveSpeed);
    }

    public virtual void Attack(ZERER_BaseMonster monster)
    {
        ChangeAttackTarget(monster);
        m_characterStatus?.Attack();
    }

    public virtual void Pursue(ZERER_BaseMonster monster)
    {
        ChangeAttackTarget(monster);
        m_characterStatus?.Pursue();
    }

    public virtual void Dead() => m_characterStatus?.Dead();
    public virtual void Idle() => m_characterStatus?.Idle();
    public virtual void SpecialIdle() => m_characterStatus?.SpecialIdle();

    // ---- skills

    public Dictionary<CharacterSkillID, ZERER_BaseCharacterSkill> m_dicSkills = [];
    public CharacterSkillID m_iSkillType;

    /// The animation of one is playing.
    public bool m_bOnSkillUsed;

    /// The server has granted it.
    public void OnSkill(CharacterSkillID id)
    {
        if (m_bOnSkillUsed) return;                         // or the arrow of the one that plays would count as this one's
        m_iSkillType = id;
        m_characterStatus?.OnSkill();
    }

    public ZERER_BaseCharacterSkill? GetSkill(CharacterSkillID id)
    {
        if (id == CharacterSkillID.NULL) return null;
        if (m_dicSkills.TryGetValue(id, out var skill)) return skill;
        m_dicSkills[id] = skill = id == CharacterSkillID.SplitArrow ? new ZERER_CharacterSkillSplitArrow() : new ZERER_BaseCharacterSkill();
        skill.InitSkill(this, id);
        return skill;
    }

    public ZERER_BaseCharacterSkill? GetCurSkill() => GetSkill(m_iSkillType);
    public void WantUseSkill(CharacterSkillID id) => GetSkill(id)?.WantUseSkill();
    public void SetSkillActive(CharacterSkillID id, bool active) => GetSkill(id)?.SetSkillActive(active);
}
