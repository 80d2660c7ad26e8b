namespace Client;

// What it does now: a wish for a status is noted, and fulfilled at the beginning of the next battle frame.
public partial class ZERER_BaseMonster
{
    public enum MonsterStatusEnum
    {
        Null, IDLE, PATROL, ATTACK, PURSUE, FREEZE, DEAD, ESCAPE, DESTROY, EXIT, SPECIAL, APPEAR, HURT, WEAK, ATTRACTED, ABNORMAL,
        NORMALATTRACTED, SPECIALIDLE,
    }

    public MonsterStatusEnum mNextStatus;
    public ZERER_MonsterStatus? mCurrentStatus, m_lastStatus;
    public Dictionary<MonsterStatusEnum, ZERER_MonsterStatus> m_dicStatus = [];

    /// Told to leave. Whatever comes between, it does so as soon as it can.
    bool mustLeave;

    /// Ice came while it flinched, or did something else that takes no notice. It freezes as soon as it can.
    bool mustFreeze;

    public virtual void InitStatus()
    {
        if (m_dicStatus.Count > 0) return;
        m_bHasDead = false;
        ZERER_MonsterStatus[] all =
        [
            new ZERER_IdleMonsterStatus(), new ZERER_PatrolMonsterStatus(), new ZERER_AttackMonsterStatus(), new ZERER_DeadMonsterStatus(),
            new ZERER_PursueMonsterStatus(), new ZERER_EscapeMonsterStatus(), new ZERER_DestroyMonsterStatus(), new ZERER_FreezeMonsterStatus(),
            new ZERER_ExitMonsterStatus(), new ZERER_AppearMonsterStatus(), new ZERER_HurtMonsterStatus(), new ZERER_WeakMonsterStatus(),
            new ZERER_AbnormalMonsterStatus(), new ZERER_AttractedMonsterStatus(), new ZERER_SpecialMonsterStatus(),
            new ZERER_NormalAttractedMonsterStatus(), new ZERER_SpecialIdleMonsterStatus(),
        ];
        foreach (var status in all)
        {
            status.Init(this);
            m_dicStatus[status.statusEnum] = status;
        }
        mCurrentStatus = all[0];
        ChangeStatus(generalInfo?.m_iInitStatus switch
        {
            EMonsterInitStatus.Leave => MonsterStatusEnum.DESTROY,
            EMonsterInitStatus.Appear => MonsterStatusEnum.APPEAR,
            _ => MonsterStatusEnum.IDLE,
        });
    }

    // ---- what it is

    public virtual MonsterStatusEnum GetStatus() => mCurrentStatus?.statusEnum ?? MonsterStatusEnum.DESTROY;
    public virtual bool IsDestroyStatus() => GetStatus() == MonsterStatusEnum.DESTROY;
    public virtual bool IsDeadStatus() => GetStatus() == MonsterStatusEnum.DEAD;
    public virtual bool IsSpecialStatus() => GetStatus() == MonsterStatusEnum.SPECIAL;
    public MonsterStatusEnum GetNextStatus() => mNextStatus;
    public ZERER_MonsterStatus? FindMonsterStatus(MonsterStatusEnum status) => m_dicStatus.GetValueOrDefault(status);
    public T? FindMonsterStatus<T>(MonsterStatusEnum status) where T : ZERER_MonsterStatus => FindMonsterStatus(status) as T;

    // ---- what it is to be

    /// The server has said who killed it.
    internal bool IsKilled => m_iDeadType != EMonsterDeathType.Alive;

    /// Killed, but its death is still to come: it is drawn to its killer, or shown on a stage of its own.
    internal bool IsDying => IsKilled && !m_bHasDead;

    internal bool HasLain => FindMonsterStatus<ZERER_DeadMonsterStatus>(MonsterStatusEnum.DEAD)?.HasLain == true;

    bool IsItsEnd(MonsterStatusEnum status) => status is MonsterStatusEnum.DEAD or MonsterStatusEnum.DESTROY
        || IsDying && status is (MonsterStatusEnum.SPECIAL or MonsterStatusEnum.ATTRACTED);

    /// The last wish of a frame counts. But the dead go nowhere but away, and whoever is to end is kept by nothing less.
    public void ChangeStatus(MonsterStatusEnum status)
    {
        if (m_bHasDead && status != MonsterStatusEnum.DESTROY) status = MonsterStatusEnum.DEAD;
        if ((IsDying || mNextStatus == MonsterStatusEnum.DESTROY) && !IsItsEnd(status)) return;
        mNextStatus = status;
    }

    /// Wishes that a status utters on its entry are lost: the old wish is struck out afterwards.
    public virtual void LogicFastUpdate()
    {
        if (mNextStatus != MonsterStatusEnum.Null) DoChangeStatus(mNextStatus);
        mNextStatus = MonsterStatusEnum.Null;
        if (mustLeave) Tell(MonsterEvent.Exit);
        if (GetStatus() == MonsterStatusEnum.FREEZE) mustFreeze = false;
        if (mustFreeze) Tell(MonsterEvent.Freeze);
    }

    public virtual void DoChangeStatus(MonsterStatusEnum status)
    {
        ChangeAnimatorSpecialIdle(false);
        SetAnimatorSpeed(1);
        if (mCurrentStatus is { returnsAs: not MonsterStatusEnum.Null and var back }) m_lastStatus = FindMonsterStatus(back);
        if (FindMonsterStatus(status) is not { } next)
        {
            Log.Error($"[Error]No Monster Status: {status}");
            if (FindMonsterStatus(MonsterStatusEnum.DESTROY) is not { } end) return;
            next = end;
        }
        mCurrentStatus?.LeaveState();
        if (ReferenceEquals(next, mCurrentStatus)) return;
        mCurrentStatus = next;
        next.EnterState();
    }

    /// Back to what it did before something was done to it.
    public void ChangeToPrevStatus()
    {
        if (m_lastStatus is null) Log.Error($"{m_iType} 异常状态回归错误");
        ChangeStatus(m_lastStatus?.statusEnum ?? MonsterStatusEnum.DESTROY);
    }

    /// Its present status decides what follows, if anything. True when something does.
    protected bool Tell(MonsterEvent what) => mCurrentStatus?.Hear(what) == true;

    // ---- the server's orders

    public virtual void DoPatrol(Vector3 target)
    {
        FindMonsterStatus<ZERER_PatrolMonsterStatus>(MonsterStatusEnum.PATROL)?.SetProperty(target + m_OffSetPos);
        Tell(MonsterEvent.Patrol);
    }

    public virtual void DoAttack(ZERER_BaseCharacter character, int skillId)
    {
        attackTarget = character;
        Tell(MonsterEvent.Attack);
    }

    public virtual void DoPursue(ZERER_BaseCharacter character)
    {
        attackTarget = character;
        if (!m_bHasPursue && !SitsHere(character))
        {
            m_bHasPursue = true;
            m_vecBirthPos = GetBodyPos();
        }
        Tell(MonsterEvent.Pursue);
    }

    public virtual void DoEscape()
    {
        attackTarget = null;
        m_bHasPursue = false;
        Tell(MonsterEvent.Escape);
    }

    /// Kind 2 leaves after a countdown, the others at once.
    public virtual void DoExit(Vector3 position, int type)
    {
        if (type == 2)
        {
            mustLeave = true;
            Tell(MonsterEvent.Exit);
            if (GetStatus() == MonsterStatusEnum.FREEZE) m_lastStatus = FindMonsterStatus(MonsterStatusEnum.EXIT);
        }
        else if (!IsDying)                                                  // or nobody would get what it leaves
        {
            ExitEff();
            ChangeStatus(MonsterStatusEnum.DESTROY);
        }
        RemoveSelfStagePriorityInfo(false);
    }

    public void DoAbnormal() => ChangeStatus(MonsterStatusEnum.ABNORMAL);

    /// False when its status takes no notice.
    public bool DoAttracted(ZERER_Mystery? mystery)
    {
        FindMonsterStatus<ZERER_AttractedMonsterStatus>(MonsterStatusEnum.ATTRACTED)?.SetProperty(mystery);
        return Tell(MonsterEvent.Attracted);
    }

    public void DoNormalAttracted(ZERER_BaseMonster? attractor, float speed)
    {
        FindMonsterStatus<ZERER_NormalAttractedMonsterStatus>(MonsterStatusEnum.NORMALATTRACTED)?.SetProperty(attractor, speed);
        Tell(MonsterEvent.NormalAttracted);
    }

    public virtual void AddStatus(EFishSpeStatus status)
    {
        if (status == EFishSpeStatus.ICE_FISH_STATUS) ShowMonsterSlotDownEffect(true);
        else if (status == EFishSpeStatus.FREEZE_FISH_STATUS)
        {
            mustFreeze = true;
            Tell(MonsterEvent.Freeze);
        }
    }

    public virtual void RemoveStatus(EFishSpeStatus status)
    {
        if (IsDestroyStatus() || IsDeadStatus()) return;
        if (status == EFishSpeStatus.ICE_FISH_STATUS) ShowMonsterSlotDownEffect(false);
        if (status != EFishSpeStatus.FREEZE_FISH_STATUS) return;
        mustFreeze = false;
        if (GetStatus() == MonsterStatusEnum.FREEZE) ChangeToPrevStatus();
        else if (mNextStatus == MonsterStatusEnum.FREEZE) mNextStatus = MonsterStatusEnum.Null;
    }

    // ---- what this client proposes to the server

    static byte Seat => (byte)GDUtil.myPlay.m_iTableNumExtra;
    protected static bool SitsHere(ZERER_BaseCharacter? character) => character?.m_iPos == GDUtil.myPlay.m_iTableNumExtra;

    public static readonly ClassObjectPool<MonsterWantIdleReqDef> mClassObjectPoolForMonsterWantIdleReqDef = new();

    /// Every monster asks this once it has come, so the records are used again.
    public virtual void WantIdle()
    {
        var request = mClassObjectPoolForMonsterWantIdleReqDef.New();
        (request.cMsgType, request.cPos, request.iMainID) = (UDP_MONSTER_WANT_IDLE_REQ, Seat, m_iMainId);
        BattleLink.Send(UDP_MONSTER_WANT_IDLE_REQ, request);
        mClassObjectPoolForMonsterWantIdleReqDef.Release(request);
    }

    public virtual void WantPatrol() =>
        BattleLink.Send(UDP_MONSTER_WANT_PATROL_REQ, new MonsterWantPatrolReqDef { cMsgType = UDP_MONSTER_WANT_PATROL_REQ, cPos = Seat, iMainID = m_iMainId });

    public void WantPursue(int seat)
    {
        if (seat == Seat) BattleLink.Send(UDP_MONSTER_WANT_PURSUE_REQ, new MonsterWantPursueReqDef { cMsgType = UDP_MONSTER_WANT_PURSUE_REQ, cPos = Seat, iMainID = m_iMainId });
    }

    public void WantAttack()
    {
        if (SitsHere(attackTarget)) BattleLink.Send(UDP_MONSTER_WANT_ATTACK_REQ, new MonsterWantAttackReqDef { cMsgType = UDP_MONSTER_WANT_ATTACK_REQ, cPos = Seat, iMainID = m_iMainId });
    }

    /// From a player who is still there it flees by his own client's word, else by everybody's.
    public void WantEscape()
    {
        if (attackTarget?.IsNormal() == true && !SitsHere(attackTarget)) return;
        BattleLink.Send(UDP_MONSTER_WANT_ESCAPE_REQ, new MonsterWantEscapeReqDef { cMsgType = UDP_MONSTER_WANT_ESCAPE_REQ, cPos = (byte)(attackTarget?.m_iPos ?? 0), iMainID = m_iMainId });
    }
}
