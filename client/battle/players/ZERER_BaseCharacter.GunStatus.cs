namespace Client;

// What a status of its seat does to it.
public partial class ZERER_BaseCharacter
{
    internal const int LockBuff = 1, ViolentBuff = 2, CloneBuff = 3;

    /// How many statuses hold the aim, and whether any does.
    public int m_iOnLockType;
    public bool m_bIsOnLock;

    public void OnAddStatus(int gunStatus) => AddStatus(gunStatus, isNew: true);

    /// A new body of the seat has the statuses that the old one had.
    internal void ResumeStatuses()
    {
        foreach (int status in SeatNode?.m_dicLogicGunStatus.Keys.ToArray() ?? []) AddStatus(status, isNew: false);
    }

    void AddStatus(int gunStatus, bool isNew)
    {
        void PlayOwn(string sound)
        {
            if (isNew) this.PlayOwn(sound);
        }
        void ShowShortBuff(EActorShortBuffType kind, bool show)
        {
            if (isNew) this.ShowShortBuff(kind, show);
        }
        switch ((EGunStatus)gunStatus)
        {
            case EGunStatus.GUNBASE_DOUBLESHOT_STATUS or EGunStatus.GUNBASE_TRIBLESHOT_STATUS or EGunStatus.GUNBASE_FOURSHOT_STATUS:
                PlayOwn("sound_skill_tripple");
                ShowBuff(CloneBuff, true);
                ShowBuff(LockBuff, false);
                ShowShortBuff(m_bSelf ? EActorShortBuffType.Blue : EActorShortBuffType.Gold, true);
                break;
            case EGunStatus.GUNBASE_LOCKFISH_STATUS:
                if (!IsMainBody || SeatNode?.bUsingViolent() == true) break;
                ShowBuff(LockBuff, true);
                ShowShortBuff(EActorShortBuffType.Green, true);
                PlayOwn("sound_skill_lock");
                ChangeLockStatu(true);
                break;
            case EGunStatus.GUNBASE_HIGHT_LOCKFISH_STATUS:
                ChangeLockStatu(true);
                break;
            case EGunStatus.GUNBASE_VIOLENT_ONE_STATUS or EGunStatus.GUNBASE_VIOLENT_TWO_STATUS or EGunStatus.GUNBASE_VIOLENT_THREE_STATUS:
                PlayOwn("sound_skill_violent");
                ChangeLockStatu(true);
                ShowBuff(ViolentBuff, true);
                ShowBuff(LockBuff, false);
                ShowShortBuff(EActorShortBuffType.Red, true);
                break;
        }
    }

    public void OnRemoveStatus(int gunStatus)
    {
        switch ((EGunStatus)gunStatus)
        {
            case EGunStatus.GUNBASE_DOUBLESHOT_STATUS or EGunStatus.GUNBASE_TRIBLESHOT_STATUS or EGunStatus.GUNBASE_FOURSHOT_STATUS or EGunStatus.GUNBASE_HIGHT_LOCKFISH_STATUS:
                ShowBuff(CloneBuff, false);
                break;
            case EGunStatus.GUNBASE_LOCKFISH_STATUS:
                if (!IsMainBody) break;
                ShowBuff(LockBuff, false);
                ShowBuff(CloneBuff, false);
                break;
            case EGunStatus.GUNBASE_VIOLENT_ONE_STATUS or EGunStatus.GUNBASE_VIOLENT_TWO_STATUS or EGunStatus.GUNBASE_VIOLENT_THREE_STATUS:
                ShowBuff(ViolentBuff, false);
                break;
            default:
                return;
        }
        ChangeLockStatu(false);
    }

    void PlayOwn(string sound)
    {
        if (m_bSelf) SoundManager.Get()?.PlayAudioItem(sound);
    }

    public void ClearStatus()
    {
        ShowBuff(CloneBuff, false);
        ShowBuff(ViolentBuff, false);
        ShowBuff(LockBuff, false);
        ChangeLockStatu(false);
    }

    public void ChangeLockStatu(bool locked)
    {
        if (!m_bSelf) return;
        m_iOnLockType = Math.Max(0, m_iOnLockType + (locked ? 1 : -1));
        m_bIsOnLock = m_iOnLockType > 0;
        if (attackTarget is null) return;
        int mark = m_bIsOnLock ? 2 : 1;
        attackTarget.OnLockedByPlayer(mark);
        foreach (var clone in Clones)
        {
            if (clone.attackTarget is null) continue;
            clone.m_bIsOnLock = m_bIsOnLock;
            clone.attackTarget.OnLockedByPlayer(mark);
        }
    }
}
