using static Client.EGunStatus;

namespace Client;

/// The statuses of a seat: clones and violent shots, lock and automatic fire.
public partial class ZERER_GamePlayerNode
{
    // In the order in which they are looked for
    static readonly EGunStatus[] violentStatuses = [GUNBASE_VIOLENT_ONE_STATUS, GUNBASE_VIOLENT_TWO_STATUS, GUNBASE_FREE_DOUBLE_VIOLENT_STATUS, GUNBASE_VIOLENT_THREE_STATUS];
    static readonly EGunStatus[] cloneStatuses = [GUNBASE_DOUBLESHOT_STATUS, GUNBASE_TRIBLESHOT_STATUS, GUNBASE_FREE_DOUBLE_SHOT_STATUS, GUNBASE_FOURSHOT_STATUS];
    static readonly EGunStatus[] lockStatuses = [GUNBASE_LOCKFISH_STATUS, GUNBASE_HIGHT_LOCKFISH_STATUS];

    /// By the number of the status.
    public Dictionary<int, LogicGunStatus> m_dicLogicGunStatus = [];

    public bool m_bHighAutoFight;
    public AutoFightData autoFightData = new();
    public List<int> m_lisTargetMonsterId = [];

    /// What the player wants. During a show it is off, and a press on the button counts from its end on.
    public bool m_bAutoFight
    {
        get;
        set => field = firesAfterShows = value;
    }

    bool firesAfterShows;

    /// The shows that hold it up.
    readonly HashSet<ZERER_BaseMonster> shows = [];

    internal void HoldFire(ZERER_BaseMonster show)
    {
        bool wanted = firesAfterShows;
        if (!shows.Add(show)) return;
        m_bAutoFight = false;
        firesAfterShows = wanted;
        m_bAutoFightFromSpecialMonster = true;
    }

    /// With the last of them.
    internal void FreeFire(ZERER_BaseMonster show)
    {
        if (!shows.Remove(show) || shows.Count > 0) return;
        m_bAutoFight = firesAfterShows;
        m_bAutoFightFromSpecialMonster = false;
    }

    /// What the next one answers; written here, nobody is told.
    public bool m_bAutoFightFromSpecialMonsterPrivate;

    /// Automatic fire waits while a monster dies in a show of its own.
    public bool m_bAutoFightFromSpecialMonster
    {
        get => m_bAutoFightFromSpecialMonsterPrivate;
        set
        {
            m_bAutoFightFromSpecialMonsterPrivate = value;
            BattleLink.Tell(GameInsideMessageType.SPECIAL_MONSTER_STOP_AUTO_FIGHT, value);
        }
    }

    bool Has(EGunStatus status) => m_dicLogicGunStatus.ContainsKey((int)status);

    int FirstOf(EGunStatus[] statuses)
    {
        foreach (var status in statuses)
            if (Has(status)) return (int)status;
        return 0;
    }

    // ---- what they do

    public int GetViolentShotMultiplier() => Has(GUNBASE_VIOLENT_THREE_STATUS) ? 4 : Has(GUNBASE_VIOLENT_TWO_STATUS) ? 3 : bUsingViolent() ? 2 : 1;
    public int GetAvatarShotMultiplier() => Has(GUNBASE_FOURSHOT_STATUS) ? 4 : Has(GUNBASE_TRIBLESHOT_STATUS) ? 3 : bUsingAvatar() ? 2 : 1;

    public int GetViolentStatus() => FirstOf(violentStatuses);
    public int GetAvatarStatus() => FirstOf(cloneStatuses);
    public int GetLockStatus() => FirstOf(lockStatuses);
    public bool bUsingViolent() => GetViolentStatus() != 0;
    public bool bUsingAvatar() => GetAvatarStatus() != 0;
    public bool bContainLockFishStatus() => GetLockStatus() != 0;

    /// Those that a skill gave, not the free ones.
    public bool bContainVIPSkillStatus() => Has(GUNBASE_VIOLENT_ONE_STATUS) || Has(GUNBASE_VIOLENT_TWO_STATUS) || Has(GUNBASE_VIOLENT_THREE_STATUS)
        || Has(GUNBASE_DOUBLESHOT_STATUS) || Has(GUNBASE_TRIBLESHOT_STATUS) || Has(GUNBASE_FOURSHOT_STATUS);

    public bool bAutoFire() => Room?.IsDreadLordRoom() != true && (bContainLockFishStatus() || m_bAutoFight);
    public int GetShotSpecialType() => Has(GUNBASE_LIGHT_SHOT_STATUS) ? 4 : Has(GUNBASE_LASER_SHOT_STATUS) ? 5 : 0;

    public int CalculateGunLevel()
    {
        foreach (var status in m_dicLogicGunStatus.Values)
            if (status.iGunLevelMuch != 0) return Math.Max(1, status.iGunLevelMuch + 1);
        return 1;
    }

    public ushort CalculateGunCostOff()
    {
        foreach (var status in m_dicLogicGunStatus.Values)
            if (status.iCostOff == 0) return 2;
        return 1;
    }

    public void CalculateHitFrameAddSpeed() { }

    /// How many bodies a skill has put beside his own.
    internal int Clones => Has(GUNBASE_FOURSHOT_STATUS) ? 3 : Has(GUNBASE_TRIBLESHOT_STATUS) ? 2 : Has(GUNBASE_DOUBLESHOT_STATUS) ? 1 : 0;

    // ---- how they come and go

    /// He gets another seat, and a new hunter there.
    internal void StandUp()
    {
        foreach (int status in m_dicLogicGunStatus.Keys.ToArray()) RemoveStatus(status);
        m_bAlreadySitedown = false;
    }

    public void RemoveStatus(int status)
    {
        if (m_dicLogicGunStatus.Remove(status)) BattleLink.Tell(GameInsideMessageType.REMOVE_GUN_STATUS, new[] { m_iTableNumExtra, status });
    }

    void RemoveAll(EGunStatus[] statuses)
    {
        foreach (var status in statuses) RemoveStatus((int)status);
    }

    public void ClearNoMoneyStatus() => RemoveAll(lockStatuses);
    public void ClearAvatarStatue() => RemoveAll([GUNBASE_DOUBLESHOT_STATUS, GUNBASE_TRIBLESHOT_STATUS, GUNBASE_FOURSHOT_STATUS, GUNBASE_FREE_DOUBLE_SHOT_STATUS]);

    public void ClearBetStatus() => RemoveAll([
        GUNBASE_DOUBLESHOT_STATUS, GUNBASE_TRIBLESHOT_STATUS, GUNBASE_FOURSHOT_STATUS, GUNBASE_VIOLENT_ONE_STATUS, GUNBASE_VIOLENT_TWO_STATUS,
        GUNBASE_VIOLENT_THREE_STATUS, GUNBASE_FREE_DOUBLE_SHOT_STATUS, GUNBASE_FREE_DOUBLE_VIOLENT_STATUS]);

    public void CopyGunStatus(LogicGunStatus from, LogicGunStatus to) => from.CopyTo(to);

    /// The local modes give and take the local player's statuses without a server.
    public void ClientForceSetGunStatus(bool add, LogicGunStatus status)
    {
        var seat = GDUtil.myPlay.m_iTableNumExtra;
        var replaced = m_dicLogicGunStatus.Remove(status.iGunStatus);
        if (replaced || !add) BattleLink.Tell(GameInsideMessageType.REMOVE_GUN_STATUS, new[] { seat, status.iGunStatus });
        if (!add) return;
        m_dicLogicGunStatus[status.iGunStatus] = status;
        BattleLink.Tell(GameInsideMessageType.APPEAR_GUN_STATUS, new[] { seat, status.iGunStatus, status.iCurRemainFrame });
    }

    // ---- what automatic fire aims at

    public List<int> GetLisTargetsMonsterId() => m_lisTargetMonsterId;
    public void RemoveTargetMonsterId(int id) => m_lisTargetMonsterId.Remove(id);
    public void ClearLisTargetsMonsterId() => m_lisTargetMonsterId.Clear();

    public void AddTargetMonsterId(int id)
    {
        if (!m_lisTargetMonsterId.Contains(id)) m_lisTargetMonsterId.Add(id);
    }
}
