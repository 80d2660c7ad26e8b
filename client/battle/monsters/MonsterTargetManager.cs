namespace Client;

/// Shows for a while how a monster fares that the player has hit.
public sealed class MonsterTargetManager : SingletonObject<MonsterTargetManager>
{
    const double ShownFor = 5;

    public sealed class MonsterTargetInfo
    {
        public ZERER_BaseMonster monster = null!;
        public double selectedTime;
        public LuaBehaviour? ui;
    }

    public readonly ClassObjectPool<MonsterTargetInfo> mTargetInfoPool = new();
    public readonly List<MonsterTargetInfo> mTargetList = new(3);

    public MonsterTargetInfo? FindMonster(ZERER_BaseMonster monster)
    {
        foreach (var info in mTargetList)
            if (ReferenceEquals(info.monster, monster)) return info;
        return null;
    }

    public void AddTarget(ZERER_BaseMonster monster)
    {
        if (FindMonster(monster) is { } known)
        {
            known.selectedTime = Time.Real;
            return;
        }
        var info = mTargetInfoPool.New();
        (info.monster, info.selectedTime) = (monster, Time.Real);
        info.ui = monster.MakeMark("CreateMonsterHP");
        mTargetList.Add(info);
    }

    public void RemoveTarget(ZERER_BaseMonster monster)
    {
        if (FindMonster(monster) is { } info) Drop(info);
    }

    void Drop(MonsterTargetInfo info)
    {
        if (info.ui != null) UIManager.Get()?.SetGameObjectFree(info.ui.gameObject);
        info.ui = null;
        mTargetList.Remove(info);
        mTargetInfoPool.Release(info);
    }

    public override void OnFrame()
    {
        for (int i = mTargetList.Count - 1; i >= 0; i--)
            if (Time.Real - mTargetList[i].selectedTime > ShownFor || IsOver(mTargetList[i].monster)) Drop(mTargetList[i]);
    }

    static bool IsOver(ZERER_BaseMonster monster) => monster.IsBoss() || monster.IsDestroyStatus() || monster.IsDeadStatus() || monster.IsSpecialStatus();
}
