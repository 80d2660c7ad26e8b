using System.Collections;

namespace Client;

// Who comes. Records wait until the player's hunter stands; then one monster comes a frame, the nearest first.
public sealed partial class GameMonsterManager
{
    const double LongestCreation = 2;           // seconds of real time that the next one waits for
    const int KindOfLeave = 2;

    public readonly LinkedList<MonsterGeneralInfo> m_queMonsterGeneralInfos = new();

    /// For scripts: one of these comes in each battle frame, whoever waits.
    public Queue<MonsterGeneralInfo> m_queMonsterGeneralInfosForHighPriority = new();

    /// Their templates are still loading.
    readonly List<MonsterGeneralInfo> making = [];

    /// What was last said of each monster: it may have to leave before it has come.
    public readonly Dictionary<(uint Main, uint Sub), EMonsterInitStatus> mCacheMonsterGeneralInfos = [];

    public ZERER_BaseMonster? debugMonster { get; private set; }

    /// For scripts: where it is set, only these types come.
    public HashSet<int>? mMonsterFilter;

    bool MayCome(MonsterGeneralInfo record) => mMonsterFilter?.Contains(record.m_iType) != false;

    /// From the server's list of those who are there.
    public void AddMonsterGeneralInfo(MonsterGeneralInfo record)
    {
        if (MayCome(record)) m_queMonsterGeneralInfos.AddLast(record);
    }

    /// Newcomers go before those who were there.
    public void AddMonsterGeneralInfoForHighPriority(MonsterGeneralInfo record)
    {
        if (MayCome(record)) m_queMonsterGeneralInfos.AddFirst(record);
    }

    /// Before the server lists everybody anew.
    internal void ForgetWaiting()
    {
        m_queMonsterGeneralInfos.Clear();
        making.Clear();
        mCacheMonsterGeneralInfos.Clear();
    }

    /// One of that school is still to come.
    internal bool IsAwaited(uint mainId) =>
        m_queMonsterGeneralInfos.Concat(m_queMonsterGeneralInfosForHighPriority).Concat(making).Any(record => record.m_iMainId == mainId);

    /// It is gone before it has come.
    internal void ForgetWaiting(uint mainId, uint subId)
    {
        bool IsIt(MonsterGeneralInfo record) => record.m_iMainId == mainId && record.m_iSubID == subId;
        for (var at = m_queMonsterGeneralInfos.First; at != null;)
        {
            var next = at.Next;
            if (IsIt(at.Value)) m_queMonsterGeneralInfos.Remove(at);
            at = next;
        }
        if (m_queMonsterGeneralInfosForHighPriority.Any(IsIt)) m_queMonsterGeneralInfosForHighPriority = new(m_queMonsterGeneralInfosForHighPriority.Where(record => !IsIt(record)));
        making.RemoveAll(IsIt);
        ForgetNews(mainId);
    }

    public int GetMonsterGeneralInfoCount() => m_queMonsterGeneralInfos.Count;

    public void AddCacheMonsterGeneralInfo(uint mainId, uint subId, EMonsterInitStatus status) => mCacheMonsterGeneralInfos[(mainId, subId)] = status;

    public void ChangeCacheMonsterState(uint mainId, uint subId, EMonsterInitStatus status)
    {
        if (mCacheMonsterGeneralInfos.ContainsKey((mainId, subId))) mCacheMonsterGeneralInfos[(mainId, subId)] = status;
    }

    public void RemoveCacheMonsterGeneralInfo(uint mainId, uint subId, EMonsterInitStatus status)
    {
        if (mCacheMonsterGeneralInfos.TryGetValue((mainId, subId), out var last) && last == status) mCacheMonsterGeneralInfos.Remove((mainId, subId));
    }

    /// With the last of a school.
    void ForgetNews(uint mainId)
    {
        if (GetMonsterWithoutSubId(mainId) is not null || IsAwaited(mainId)) return;
        foreach (var known in mCacheMonsterGeneralInfos.Keys.Where(known => known.Main == mainId).ToArray()) mCacheMonsterGeneralInfos.Remove(known);
    }

    void CreateUrgent()
    {
        if (m_queMonsterGeneralInfosForHighPriority.TryDequeue(out var record)) Tasks.Watch(Create(record));
    }

    public IEnumerator CoUpdateCreateMonster()
    {
        if (GamePlayerManager.Get() is { } players) yield return players.CoWaitSelfReady(0, 0, null);
        yield return new WaitSeconds(.5);
        SortWaiting();
        while (true)
        {
            if (m_queMonsterGeneralInfos.First is { } next)
            {
                m_queMonsterGeneralInfos.RemoveFirst();
                double started = Time.Real;
                var creation = Create(next.Value);
                Tasks.Watch(creation);
                while (AppSetting.sequenceLoadMonsterEnabled && !creation.IsCompleted && Time.Real - started <= LongestCreation) yield return null;
            }
            yield return null;
        }
    }

    /// Single monsters first, by their way to the player; then schools.
    void SortWaiting()
    {
        if (GamePlayerManager.Get()?.GetSelfCharacter() is not { } me) return;
        var here = me.GetBodyPos();
        var sorted = m_queMonsterGeneralInfos.OrderBy(record => record.m_iGroupID)
            .ThenBy(record => record.m_iGroupID == 0 ? Vector3.Distance(here, new(record.m_fX, 0, record.m_fZ)) : 0).ToList();
        m_queMonsterGeneralInfos.Clear();
        foreach (var record in sorted) m_queMonsterGeneralInfos.AddLast(record);
    }

    public async Task<ZERER_BaseMonster?> Create(MonsterGeneralInfo record)
    {
        var monster = await Make(record);
        if (monster is null) ForgetNews(record.m_iMainId);
        return monster;
    }

    async Task<ZERER_BaseMonster?> Make(MonsterGeneralInfo record)
    {
        int type = record.m_iType;
        if (CheckNeedShield(type)) return null;
        if (ZERER_Config.Get()?.monsterInfo.FindMonsterInfo(type) is not { } row)
        {
            Log.Error($"[error]Create Monster failed, no monster {type}");
            return null;
        }
        making.Add(record);
        if (AppSetting.asyncMonsterLoadEnabled) await ResLoader.LoadAssetAsync<GameObject>(ZERER_BaseMonster.GetAssetKey(type));
        if (!making.Remove(record) || IsDestroyed || IsThere(record)) return null;

        var monster = MonsterKinds.New(row);
        monster.Init(record, monsterContain);
        m_lisMonsters.Add(monster);
        m_dicMonsters[monster.m_lLocalMonsterId] = monster;
        listChanges++;
        if (row.IsPerformMonster()) AddExplosionBombMonster(monster.m_lLocalMonsterId, row.monsterType);
        CheckCacheMonsterState(record, monster);
        if (monster.IsBoss() && record.m_iInitStatus != EMonsterInitStatus.Appear) TakeBossMusic();
        BattleLink.Tell("createMonster", new object[] { monster, (int)record.m_iInitStatus });
        return monster;
    }

    /// The server lists everybody anew after a lost connection. One of another type under the same ids is not the same.
    bool IsThere(MonsterGeneralInfo record)
    {
        if (GetMonster(record.m_iMainId, record.m_iSubID) is not { } present || present.IsDeadStatus() || present.IsDestroyStatus()) return false;
        if (present.GetStatus() == ZERER_BaseMonster.MonsterStatusEnum.EXIT && record.m_iInitStatus != EMonsterInitStatus.Leave) return false;
        if (present.m_iType == record.m_iType) return true;
        present.ChangeStatus(ZERER_BaseMonster.MonsterStatusEnum.DESTROY);
        return false;
    }

    /// A school leaves with its first member.
    public void CheckCacheMonsterState(MonsterGeneralInfo record, ZERER_BaseMonster monster)
    {
        if (record.m_iInitStatus == EMonsterInitStatus.Leave || !mCacheMonsterGeneralInfos.ContainsKey((record.m_iMainId, record.m_iSubID))) return;
        if (mCacheMonsterGeneralInfos.GetValueOrDefault((record.m_iMainId, 0u)) == EMonsterInitStatus.Leave) monster.DoExit(default, KindOfLeave);
    }

    /// This room has no place for one of that type, or not now.
    public bool CheckNeedShield(int type)
    {
        int room = ZERER_GlobalData.m_serverRoomType;
        if (room == ZERER_GlobalData.SERVER_ROOM_TYPE.ROOM_TEST || ZERER_Config.Get() is not { } tables || LevelStartor.Get()?.domain is
            LevelStartor.EDomain.BattleGuide or LevelStartor.EDomain.TeamUpGuide or LevelStartor.EDomain.ChallengeBoss or LevelStartor.EDomain.RoleExperience) return false;
        bool isBoss = tables.monsterInfo.IsBossMonster(type);
        if (isBoss && m_bIsBossAppearing) return true;
        if ((isBoss || tables.monsterInfo.GetMonsterBossLevel(type) > 0) && !tables.roomInfo.IsDreadLordRoom(room) && m_lisMonsters.Exists(HoldsThePlaceOfABoss)) return true;
        if (tables.roomInfo.RoomContainsMonster(room, type)) return false;
        Log.Warn($"monster {type} is not in the fishList of room {room}");
        return true;
    }

    /// One that lives, or that fell a moment ago. Its show may last longer than that.
    static bool HoldsThePlaceOfABoss(ZERER_BaseMonster monster)
    {
        if (monster.IsDestroyStatus() || monster.GetNextStatus() == ZERER_BaseMonster.MonsterStatusEnum.DESTROY) return false;
        if (monster.IsDeadStatus()) return monster.monsterInfo.bossLevel > 0 && !monster.HasLain;
        return monster.monsterInfo.IsBossMonster() || monster.monsterInfo.bossLevel > 0;
    }

    public ZERER_BaseMonster NewMonsterClass(int type) =>
        MonsterKinds.New(ZERER_Config.Get()?.monsterInfo.FindMonsterInfo(type) ?? new() { monsterType = type });

    // ---- for scripts and developers

    /// It ends with its scene.
    public void Destroy() { }

    public void AddDebugMonster(int type)
    {
        Tasks.Watch(Add());

        async Task Add() =>
            debugMonster = await Create(new() { m_iMainId = 9999, m_iSubID = 1, m_iType = type, m_iInitStatus = EMonsterInitStatus.Appear, m_iNowHp = 1000, m_iMaxHp = 1000 });
    }

    public IEnumerator CoCreateAllMonsters(float from, float to, UILoadingWindow? window)
    {
        if (window != null) window.SetSlider(to, "加载中...", false);
        yield return new WaitSeconds(.3);
    }
}
