namespace Client;

/// Owns every monster of the field.
public sealed partial class GameMonsterManager : SingletonObject<GameMonsterManager>
{
    public List<ZERER_BaseMonster> m_lisMonsters = [];
    public Dictionary<long, ZERER_BaseMonster> m_dicMonsters = [];
    public Queue<ZERER_Mystery> m_lisDeadMystery = new();
    public Dictionary<long, ZERER_BaseMonster> m_dicSelectAims = [];
    public List<long> currentBombMonsterBet = [];
    public Dictionary<int, float> sameMonsterAppearTime = [];
    public bool m_bIsBossAppearing, isTpNotBoss;
    public Vector3 notBossTpPos;

    public int monsterCount => m_lisMonsters.Count;

    /// One battle frame, the `frame`th of this battle.
    public void TickFrame(long frame) { }

    // ---- who comes

    public void AddMonsterGeneralInfo(MonsterGeneralInfo record) { }
    public void AddMonsterGeneralInfoForHighPriority(MonsterGeneralInfo record) { }
    public int GetMonsterGeneralInfoCount() => 0;
    public void AddCacheMonsterGeneralInfo(uint mainId, uint subId, EMonsterInitStatus status) { }
    public void ChangeCacheMonsterState(uint mainId, uint subId, EMonsterInitStatus status) { }
    public ZERER_BaseMonster NewMonsterClass(int type) => new ZERER_BaseGroupMonster();
    public Vector3 GetMonsterContainOffSet() => default;
}
