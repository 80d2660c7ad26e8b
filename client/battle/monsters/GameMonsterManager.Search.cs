namespace Client;

/// Where a monster stands and what it is, packed for those who look through all of them in every frame.
struct MonsterSpot
{
    public float X, Z;
    public bool Attackable, Visible;
    public byte Grade;
    public ZERER_BaseMonster Monster;
}

// Who is where.
public sealed partial class GameMonsterManager
{
    const int BossLevelGrade = 4;               // above it are those that stand apart

    public readonly List<ZERER_BaseMonster> aimMonsters = [];

    // ---- the packed rows, written when first asked for: once before this frame's walkers have moved and once after

    MonsterSpot[] spots = new MonsterSpot[128];
    int spotCount, listChanges;
    (long Frame, bool HaveMoved, int Changes) spotsStamp = (-1, false, 0);

    /// In the order of `m_lisMonsters`.
    internal ReadOnlySpan<MonsterSpot> Spots
    {
        get
        {
            var world = World.Current;
            var now = (Time.FrameCount, world.Phase >= 6, listChanges);
            if (now != spotsStamp || world.Phase == 0 || spotCount != m_lisMonsters.Count) WriteSpots();
            spotsStamp = now;
            return spots.AsSpan(0, spotCount);
        }
    }

    void WriteSpots()
    {
        if (spots.Length < m_lisMonsters.Count) spots = new MonsterSpot[m_lisMonsters.Count * 2];
        spotCount = m_lisMonsters.Count;
        for (int i = 0; i < spotCount; i++)
        {
            var monster = m_lisMonsters[i];
            var place = monster.GetPosV2();
            spots[i] = new()
            {
                X = place.X, Z = place.Y, Monster = monster, Grade = (byte)monster.monsterInfo.monsterGrade,
                Attackable = monster.IsCanBeAttack(), Visible = monster.isVisible,
            };
        }
    }

    // ---- one

    public ZERER_BaseMonster? GetMonster(uint mainId, uint subId) => GetMonsterByLocalId(ZERER_GlobalData.CalculateLocalMonsterID(mainId, subId));
    public ZERER_BaseMonster? GetMonsterByLocalId(long localId) => m_dicMonsters.GetValueOrDefault(localId);

    public ZERER_BaseMonster? GetMonsterWithoutSubId(uint mainId)
    {
        foreach (var monster in m_lisMonsters)
            if (monster.m_iMainId == mainId) return monster;
        return null;
    }

    public ZERER_BaseMonster? GetMonsterByBody(GameObject body)
    {
        foreach (var monster in m_lisMonsters)
            if (ReferenceEquals(monster.m_pBodyInfo, body)) return monster;
        return null;
    }

    public ZERER_BaseBossMonster? GetBossMonsterByType(int type) => m_lisMonsters.Find(monster => monster.m_iModelType == type) as ZERER_BaseBossMonster;

    public ZERER_BaseMonster? GetMapBoss()
    {
        foreach (var monster in m_lisMonsters)
            if (monster.monsterInfo.IsBossMonster() && !monster.IsDeadStatus() && !monster.IsDestroyStatus()) return monster;
        return null;
    }

    /// A boss that lives; else the nearest of those that count as bosses, dead ones too.
    public ZERER_BaseMonster? GetBossLevelMonster() =>
        m_lisMonsters.Find(monster => monster.monsterInfo.IsBossMonster() && !monster.IsDeadStatus()) ?? GetNearestMonster(m_lisMonsters.FindAll(monster => monster.monsterInfo.bossLevel > 0));

    public ZERER_BaseMonster? GetNearestMonster(List<ZERER_BaseMonster> monsters) =>
        monsters.Count < 2 || GamePlayerManager.Get()?.GetSelfCharacter() is not { } me ? monsters.FirstOrDefault() : monsters.MinBy(monster => Vector2.Distance(monster.GetPosV2(), me.GetPosV2()));

    public ZERER_BaseMonster? GetBossChallengeBossMonster() => m_lisMonsters.Find(monster => monster.monsterInfo.monsterGrade > BossLevelGrade);
    public ZERER_BaseMonster? GetRoleExperienceMonster() => m_lisMonsters.FirstOrDefault();
    public List<ZERER_BaseMonster> GetAllMonster() => m_lisMonsters;
    public int GetAliveMonsterCount() => m_lisMonsters.Count(monster => !monster.IsDeadStatus() && !monster.IsDestroyStatus());
    public string GetAllMonsterMainId() => string.Concat(m_lisMonsters.Select(monster => $"{monster.m_iMainId}-"));

    /// Of a school all have it, also when the one that is named has gone.
    public void AddMonsterStatus(uint mainId, uint subId, EFishSpeStatus status) => OneOf(mainId, subId)?.AddStatus(status);
    public void RemoveMonsterStatus(uint mainId, uint subId, EFishSpeStatus status) => OneOf(mainId, subId)?.RemoveStatus(status);
    ZERER_BaseMonster? OneOf(uint mainId, uint subId) => GetMonster(mainId, subId) ?? GetMonsterWithoutSubId(mainId);

    internal bool HasCompany(uint mainId, uint subId) => m_lisMonsters.Exists(monster => monster.m_iMainId == mainId && monster.m_iSubId != subId && !monster.IsDeadStatus() && !monster.IsDestroyStatus());

    // ---- all that can be attacked in an area. The answers share one list: use it or copy it before the next search

    delegate bool Inside<TArea>(in MonsterSpot spot, in TArea area);

    List<ZERER_BaseMonster> Search<TArea>(in TArea area, bool ignoreSpecialMonster, Inside<TArea> inside)
    {
        aimMonsters.Clear();
        foreach (ref readonly var spot in Spots)
            if (!(ignoreSpecialMonster && spot.Grade > BossLevelGrade) && inside(spot, area) && spot.Monster.IsCanBeAttack()) aimMonsters.Add(spot.Monster);
        return aimMonsters;
    }

    public List<ZERER_BaseMonster> SearchMonsterAimInCircle(Vector2 center, float radius, bool ignoreSpecialMonster = false) =>
        Search((center, radius), ignoreSpecialMonster, static (in MonsterSpot spot, in (Vector2 Center, float Radius) area) =>
            Vector2.Distance(area.Center, new(spot.X, spot.Z)) <= area.Radius);

    /// It opens to where the slot looks.
    public List<ZERER_BaseMonster> SearchMonsterAimInSector(float radius, float angle, GameObject? slot, bool ignoreSpecialMonster = false) =>
        slot == null ? Nobody() : Search((radius, angle, slot.transform), ignoreSpecialMonster, static (in MonsterSpot spot, in (float Radius, float Angle, Transform Slot) area) =>
            InAreaCalculater.InAreaSector(default, From(area.Slot, spot), area.Radius, 0, area.Angle));

    /// Without its middle band.
    public List<ZERER_BaseMonster> SearchMonsterAimInRectangle(float width, float length, float innerHeight, GameObject? slot, bool ignoreSpecialMonster = false) =>
        slot == null ? Nobody() : Search((new Vector3(width, length, innerHeight), slot.transform), ignoreSpecialMonster, static (in MonsterSpot spot, in (Vector3 Size, Transform Slot) area) =>
            InAreaCalculater.InAreaRec(default, From(area.Slot, spot), area.Size.X, area.Size.Y, area.Size.Z));

    public List<ZERER_BaseMonster> SearchMonsterAimInView() => Search(0, false, static (in MonsterSpot spot, in int _) => spot.Monster.IsInScreen());
    public List<ZERER_BaseMonster> SearchMonsterAimInMap() => Search(0, false, static (in MonsterSpot _, in int _) => true);

    List<ZERER_BaseMonster> Nobody()
    {
        aimMonsters.Clear();
        return aimMonsters;
    }

    static Vector2 From(Transform slot, in MonsterSpot spot) => slot.InverseTransformPoint(spot.Monster.GetBodyPos()) is var place ? new(place.X, place.Z) : default;
}
