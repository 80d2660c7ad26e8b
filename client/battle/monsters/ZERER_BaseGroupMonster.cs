using System.Collections;

namespace Client;

/// A monster that may belong to a formation: one main id, and a sub id for each place in it. Number 0 leads.
public class ZERER_BaseGroupMonster : ZERER_BaseMonster
{
    const double LongestWait = 2, LookEvery = .25;
    const int MostPlaces = 256;

    public bool m_bInGroup;
    public int m_iGroupMonsterNum;

    bool IsLeader => m_iSubId == 0;

    public override void Init(MonsterGeneralInfo record, GameObject parent)
    {
        var groups = ZERER_Config.Need().monsterGroupInfo;
        int group = (int)record.m_iGroupID, place = (int)record.m_iSubID;
        var offset = groups.GetMonsterOffSet(group, place);
        m_OffSetPos = new(offset.X, 0, offset.Y);
        m_fMoveAnimSpeed = groups.GetMonsterMoveAnimSpeed(group, place);
        if (m_fMoveAnimSpeed < 0) m_fMoveAnimSpeed = ZERER_Config.Need().monsterInfo.GetMonsterMoveAnimSpeed(record.m_iType);
        base.Init(record, parent);
        m_bInGroup = false;
        if (IsBodyNull() || group == 0) return;

        m_iGroupMonsterNum = groups.GetMonsterNums(group);
        if (place >= m_iGroupMonsterNum || !groups.HasMonsterGroup(group))
        {
            Log.Error($"GroupError === {group} === {place}");
            SetBodyActive(false);
            mNextStatus = MonsterStatusEnum.DESTROY;
            return;
        }
        m_bInGroup = true;
        m_motion.Live?.SetPos(Navigation.OnGround(GetBodyPos() + m_OffSetPos));       // beside its leader there may be water
        m_vecBirthPos = GetBodyPos();
        mMoveSpeed = groups.GetGroupMoveSpeed(group);
        SetMoveSpeed(mMoveSpeed);
    }

    /// The others of the formation who are there, from `first` on.
    IEnumerable<ZERER_BaseGroupMonster> Members(int first, bool withMe)
    {
        if (GameMonsterManager.Get() is not { } field) yield break;
        for (uint i = (uint)first; i < Math.Min(m_iGroupMonsterNum, MostPlaces); i++)
            if ((withMe || i != m_iSubId) && field.GetMonster(m_iMainId, i) is ZERER_BaseGroupMonster member) yield return member;
    }

    IEnumerable<ZERER_BaseGroupMonster> Others => m_bInGroup ? Members(0, false) : [];

    // ---- orders that reach one and mean all

    public override void DoPatrol(Vector3 target)
    {
        if (!m_bInGroup) base.DoPatrol(target);
        else if (GroupResFinish()) GroupDoPatrol(target);
        else LevelStartor.Get()?.StartRoutine(WaitFollowMonster(target));
    }

    /// All of it have come who still shall. Some may have fallen by now.
    public bool GroupResFinish() => m_iGroupMonsterNum > 0 && GameMonsterManager.Get()?.IsAwaited(m_iMainId) != true;

    /// They arrive one by one; who is late is not waited for long.
    public IEnumerator WaitFollowMonster(Vector3 target)
    {
        for (double begin = Time.Real; Time.Real - begin < LongestWait && !GroupResFinish();) yield return new WaitSeconds(LookEvery);
        GroupDoPatrol(target);                                      // who heard the order may be gone; it was for all
    }

    public void GroupDoPatrol(Vector3 target)
    {
        foreach (var member in Others) member.GroupPatrol(target);
        GroupPatrol(target);
    }

    public override void DoExit(Vector3 position, int type)
    {
        foreach (var member in Others) member.GroupExit(position, type);
        base.DoExit(position, type);
    }

    public override void AddStatus(EFishSpeStatus status)
    {
        foreach (var member in Others) member.GroupAddStatus(status);
        base.AddStatus(status);
    }

    public override void RemoveStatus(EFishSpeStatus status)
    {
        foreach (var member in Others) member.GroupRemoveStatus(status);
        base.RemoveStatus(status);
    }

    public virtual void GroupPatrol(Vector3 target) => base.DoPatrol(target);
    public virtual void GroupExit(Vector3 position, int type) => base.DoExit(position, type);
    public virtual void GroupAddStatus(EFishSpeStatus status) => base.AddStatus(status);
    public virtual void GroupRemoveStatus(EFishSpeStatus status) => base.RemoveStatus(status);

    // ---- what its leader does, they follow

    public virtual void GroupPursue(Vector3 target)
    {
        if (!m_bInGroup) return;
        foreach (var member in Members(1, true)) member.GroupPatrol(target);
    }

    public virtual void GroupEscape(Vector3 target) => GroupPursue(target);

    public virtual void GroupAttack()
    {
        if (!m_bInGroup || m_iGroupMonsterNum < 2) return;
        foreach (var member in Members(1, true))
            if (!member.IsDeadStatus()) member.ChangeStatus(MonsterStatusEnum.IDLE);
    }

    /// Whom to run after, the leader decides.
    public override void SelectAttackAim(ZERER_BaseCharacter character)
    {
        if (!m_bInGroup || IsLeader) base.SelectAttackAim(character);
        else if (GameMonsterManager.Get()?.GetMonster(m_iMainId, 0) is ZERER_BaseGroupMonster leader) leader.SelectAttackAim(character);
    }
}
