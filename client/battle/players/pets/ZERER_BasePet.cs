using System.Collections;

namespace Client;

/// Follows a hunter and now and then attacks what he attacks. What it does at the moment is its status.
public partial class ZERER_BasePet : Actor
{
    public enum PetStatusEnum { IDLE = 1, MOVE, ATTACK, PURSUE, DEAD, SKILL, LEAVE, DESTROY, SpecialIdle, Jump }

    public readonly Dictionary<PetStatusEnum, ZERER_PetStatus> m_dicStatus = [];
    public ZERER_PetStatus? m_status;
    public int m_iLevel = 1;
    /// The hunter that it follows.
    public ZERER_BaseCharacter? m_character;

    // How it moves, from its table
    public float m_fMoveAnimSpeed = 1.5f, m_fFollowDistance = 5, m_fRandomMoveTimeMin = 100, m_fRandomMoveTimeMax = 100;
    public List<Vector3>? m_lisFollowPos;

    static ZERER_ConfigPetInfo? Table => ZERER_Config.Get()?.petInfo;
    static ZERER_ConfigPetSkillInfo? Skills => ZERER_Config.Get()?.petSkillInfo;
    static ZERER_GamePlayerNode? MyNode => GDUtil.myPlayerNode;

    public int Seat => m_character?.m_iPos ?? -1;
    bool IsOfMySeat => m_character != null && Seat == GDUtil.myPlay.m_iTableNumExtra;

    public override bool IsPet() => true;
    public override bool IsSelfPet() => m_character is { m_bSelf: true, m_iVirtualPos: 1 };
    public override bool IsTargetEnemy(Actor target) => target.IsMonster();
    public static string GetAssetKey(int type) => $"pet_{type}_prefab";
    public override string GetAssetKey() => GetAssetKey(m_iType);

    // ---- from its coming to its going

    public virtual void Init(PetGeneralInfo record, GameObject parent)
    {
        m_iType = m_iModelType = record.m_iType;
        mMoveSpeed = Table?.GetMoveSpeed(m_iType) ?? 1;
        m_fMoveAnimSpeed = Table?.GetMoveAnimSpeed(m_iType) ?? 1;
        m_fFollowDistance = Table?.GetFollowDistance(m_iType) ?? 1;
        m_lisFollowPos = Table?.GetFollowPos(m_iType);
        m_fRandomMoveTimeMin = Table?.GetMoveTime(m_iType, 0) ?? 100;
        m_fRandomMoveTimeMax = Table?.GetMoveTime(m_iType, 1) ?? 100;
        if (!InitBody(parent)) return;
        UpdatePetLevel(record.m_iLevel);
        InitMotion(false);
        Tasks.Watch(InitAnimatorController());
        InitSkillPart();
        InitStatus();
        ChangeStatus(PetStatusEnum.IDLE);
        SetBodyActive(true);
    }

    public virtual void InitStatus()
    {
        if (m_dicStatus.Count > 0) return;
        m_dicStatus[PetStatusEnum.IDLE] = new ZERER_IdlePetStatus();
        m_dicStatus[PetStatusEnum.MOVE] = new ZERER_MovePetStatus();
        m_dicStatus[PetStatusEnum.ATTACK] = new ZERER_AttackPetStatus();
        m_dicStatus[PetStatusEnum.DESTROY] = new ZERER_DestroyPetStatus();
        m_dicStatus[PetStatusEnum.SpecialIdle] = new ZERER_SpecialIdlePetStatus();
        m_dicStatus[PetStatusEnum.SKILL] = new ZERER_SkillPetStatus();
        m_dicStatus[PetStatusEnum.Jump] = new ZERER_JumpPetStatus();
    }

    public override void LogicUpdate()
    {
        base.LogicUpdate();
        if (m_character == null || m_character.IsBodyNull() || IsBodyNull()) Destroy();
        else
        {
            if (m_iAttackCDCount < m_iAttackCD) m_iAttackCDCount += Time.StepDelta;
            m_status?.Update();
        }
    }

    public virtual void LogicFastUpdate() => m_status?.LogicFastUpdate();

    /// The new status begins before the old one is forgotten: what it asks for meanwhile doesn't count.
    public virtual void ChangeStatus(PetStatusEnum status)
    {
        SetAnimatorSpeed(1);
        var next = m_dicStatus[status];
        next.Init(this);
        m_status = next;
    }

    public PetStatusEnum Status => m_status?.statusEnum ?? PetStatusEnum.DESTROY;
    public bool IsDestroyStatus() => Status == PetStatusEnum.DESTROY;

    public virtual void Destroy()
    {
        m_status?.Destroy();
        Disable();
    }

    public virtual void Disable()
    {
        if (IsBodyNull()) return;
        TriggerModelEvent((int)EModelEventType.ActorDestroy);
        ReleaseModel();
        SetBodyActive(false);
        ResLoader.DestroyObject(m_pBodyInfo);
        m_pBodyInfo = null;
    }

    // ---- behind its hunter

    public void SetFollowPlayer(ZERER_BaseCharacter owner)
    {
        m_character = owner;
        owner.ChangeMyPet(this);
        SetBodyPos(GetPetInitPos());
    }

    public Vector3 GetPetInitPos() => m_character == null ? default : m_character.GetBodyPos() + (m_lisFollowPos is [var first, ..] ? first : default);

    public virtual void Move(Vector3 target)
    {
        m_pMoveAim = target;
        m_status?.Move();
    }

    /// To another place around him.
    public virtual void MoveFollowPlayer()
    {
        if (m_character == null) return;
        if (m_lisFollowPos is { Count: > 0 } places) m_character.SetPetFollowPos(places[World.Current.Random.Range(0, places.Count)]);
        MoveKeepFollowPlayer();
    }

    /// To the same place, wherever he has taken it.
    public virtual void MoveKeepFollowPlayer()
    {
        if (m_character != null) Move(m_character.GetPetFollowPos());
    }

    public virtual void LookAtTarget(Transform? target) => TurnToTargetPos(target);

    // ---- when he is elsewhere at once

    bool IsInLeap => Status is PetStatusEnum.Jump or PetStatusEnum.SKILL;

    public virtual void TransferToStart() => AfterLeap(0, () =>
    {
        m_status?.Idle();
        m_motion.Live?.SetNavEnabled(false);
        SetBodyActive(false);
    });

    public virtual void TransferToEnd(Vector3 position) => AfterLeap(1, () => Arrive(position));

    public virtual void TransferTo(Vector3 position)
    {
        m_status?.Idle();
        m_motion.Live?.SetNavEnabled(false);
        Arrive(position);
    }

    void Arrive(Vector3 position)
    {
        SetBodyPos(position);
        SetBodyActive(true);
        m_motion.Live?.SetNavEnabled(true);
        MoveFollowPlayer();
    }

    /// A leap and the skill after it are played to their end first.
    void AfterLeap(float pause, Action then)
    {
        if (IsInLeap) LevelStartor.Get()?.StartRoutine(WaitForLeap(pause, then));
        else then();
    }

    IEnumerator WaitForLeap(float pause, Action then)
    {
        while (IsInLeap) yield return null;
        if (pause > 0) yield return new WaitSeconds(pause);
        if (!IsBodyNull()) then();
    }
}
