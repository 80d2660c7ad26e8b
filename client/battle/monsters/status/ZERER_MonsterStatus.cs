namespace Client;

/// One status of one monster: what it does on entry, in each battle frame and at its end. What follows it stands in `MonsterEvents`.
public abstract class ZERER_MonsterStatus
{
    public ZERER_BaseMonster m_monster = null!;

    public abstract ZERER_BaseMonster.MonsterStatusEnum statusEnum { get; }
    internal virtual bool canBeAttacked => true;
    /// What it goes back to after something that is done to it meanwhile. Null leaves that to the status before.
    internal virtual ZERER_BaseMonster.MonsterStatusEnum returnsAs => ZERER_BaseMonster.MonsterStatusEnum.Null;

    public virtual void Init(ZERER_BaseMonster monster) => m_monster = monster;

    /// Every status begins with what this one does.
    public virtual void EnterState()
    {
        m_monster.SetVisibleEffFreeze(false);
        m_monster.SetVisibleEffHurt(false);
        m_monster.FindMonsterStatus<ZERER_ExitMonsterStatus>(ZERER_BaseMonster.MonsterStatusEnum.EXIT)?.HideCountdown();
        m_monster.m_motion.Live?.SetSpeed(m_monster.mMoveSpeed);
        m_monster.OnEffHelperStatusChanged();
        if (!m_monster.IsCanBeAttack()) m_monster.SetVisibleEffSelect(false);
    }

    public virtual void LeaveState() { }
    public virtual void Update() { }

    /// True when a status follows from it.
    public virtual bool Hear(MonsterEvent what)
    {
        var next = MonsterEvents.After(statusEnum, what);
        if (next == ZERER_BaseMonster.MonsterStatusEnum.Null) return false;
        m_monster.ChangeStatus(next);
        return true;
    }

    // The same by name, for scripts.
    public void Attack() => Hear(MonsterEvent.Attack);
    public void Pursue() => Hear(MonsterEvent.Pursue);
    public void Patrol() => Hear(MonsterEvent.Patrol);
    public void Escape() => Hear(MonsterEvent.Escape);
    public void Dead() => Hear(MonsterEvent.Dead);
    public void Idle() => Hear(MonsterEvent.Idle);
    public void Hurt() { }
    public void Freeze() => Hear(MonsterEvent.Freeze);
    public void Exit() => Hear(MonsterEvent.Exit);
    public void Attracted() => Hear(MonsterEvent.Attracted);
    public void NormalAttracted() => Hear(MonsterEvent.NormalAttracted);
    public void Abnormal() => Hear(MonsterEvent.Abnormal);
    public void SpecialIdle() => Hear(MonsterEvent.SpecialIdle);

    public void SendMessageRemoveMonster() => BattleLink.Tell("removeMonster", m_monster);
}
