namespace Client;

/// Where a monster stands and what it is, packed for those who look through all of them in every frame.
public struct MonsterSpot
{
    public float X, Z;
    public bool Attackable, Visible;
    public byte Grade;
    public ZERER_BaseMonster Monster;
}

// Who is where.
public sealed partial class GameMonsterManager
{
    readonly List<ZERER_BaseMonster> aimMonsters = [];

    /// In the order of `m_lisMonsters`.
    public ReadOnlySpan<MonsterSpot> Spots => default;

    public ZERER_BaseMonster? GetMonster(uint mainId, uint subId) => null;
    public ZERER_BaseMonster? GetMonsterByLocalId(long localId) => m_dicMonsters.GetValueOrDefault(localId);
    public ZERER_BaseMonster? GetMonsterWithoutSubId(uint mainId) => null;
    public ZERER_BaseMonster? GetMonsterByBody(GameObject body) => null;
    public ZERER_BaseBossMonster? GetBossMonsterByType(int type) => null;
    public ZERER_BaseMonster? GetMapBoss() => null;
    public ZERER_BaseMonster? GetSelectMonster() => null;
    public List<ZERER_BaseMonster> GetAllMonster() => m_lisMonsters;

    // The answers share one list: use it or copy it before the next search.
    public List<ZERER_BaseMonster> SearchMonsterAimInCircle(Vector2 center, float radius, bool ignoreSpecialMonster = false) => aimMonsters;
    public List<ZERER_BaseMonster> SearchMonsterAimInSector(float radius, float angle, GameObject? slot, bool ignoreSpecialMonster = false) => aimMonsters;
    public List<ZERER_BaseMonster> SearchMonsterAimInRectangle(float width, float length, float innerHeight, GameObject? slot, bool ignoreSpecialMonster = false) => aimMonsters;
    public List<ZERER_BaseMonster> SearchMonsterAimInView() => aimMonsters;
    public List<ZERER_BaseMonster> SearchMonsterAimInMap() => aimMonsters;

    public void AddMonsterStatus(uint mainId, uint subId, EFishSpeStatus status) { }
    public void RemoveMonsterStatus(uint mainId, uint subId, EFishSpeStatus status) { }
}
