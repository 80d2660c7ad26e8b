namespace Client;

public enum EGameObjectType { Unknown, UIMonster, PerformEffect }

/// Knows what is being performed on screen, so that a boss does not appear over it.
public sealed class CurrentGameObjectManager : SingletonObject<CurrentGameObjectManager>
{
    public List<GameObject> currentUIMonsterList = [], currentPerformEffectList = [];

    public bool SkipBossPerform() => currentUIMonsterList.Count > 0 || currentPerformEffectList.Count > 0;

    internal List<GameObject>? ListOf(EGameObjectType type) => type switch
    {
        EGameObjectType.UIMonster => currentUIMonsterList,
        EGameObjectType.PerformEffect => currentPerformEffectList,
        _ => null,
    };
}

/// Marks an object for the manager above while it is shown.
public sealed class GameObjectType : Component
{
    public EGameObjectType type;

    public override void OnEnable() => CurrentGameObjectManager.Get()?.ListOf(type)?.Add(gameObject);
    public override void OnDisable() => CurrentGameObjectManager.Get()?.ListOf(type)?.Remove(gameObject);
}
