namespace Client;

/// Finds the one monster that a target of the interface stands for.
public sealed class MonsterTargetManager : SingletonObject<MonsterTargetManager>
{
    public void AddTarget(ZERER_BaseMonster monster) { }
}
