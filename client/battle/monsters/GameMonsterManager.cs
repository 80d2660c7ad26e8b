namespace Client;

/// Owns every monster of the field: makes them, moves them on, and lets them go.
public sealed partial class GameMonsterManager : SingletonObject<GameMonsterManager>
{
    const int FramesBetweenLooks = 5;

    /// In the order in which they came.
    public List<ZERER_BaseMonster> m_lisMonsters = [];
    public Dictionary<long, ZERER_BaseMonster> m_dicMonsters = [];

    public Dictionary<long, ZERER_BaseMonster> m_dicSelectAims = [];

    /// When the coming of a type was last announced, in seconds of the scene.
    public Dictionary<int, float> sameMonsterAppearTime = [];
    public bool m_bIsBossAppearing;

    /// For scripts: where the next transfer of the player ends.
    public bool isTpNotBoss;
    public Vector3 notBossTpPos;

    readonly HashSet<int> failedTypes = [];

    public int monsterCount => m_lisMonsters.Count;
    public GameObject monsterContain { get; private set; } = null!;
    public Vector3 GetMonsterContainOffSet() => monsterContain.transform.Position;

    public override void RegisterInstance()
    {
        base.RegisterInstance();
        monsterContain = new GameObject("monsterContain", transform);
        m_UICamera = UIManager.UI_CAMERA;
        StartRoutine(CoUpdateCreateMonster());
    }

    /// One battle frame, the `frame`th of this battle.
    public void TickFrame(long frame)
    {
        CreateUrgent();
        for (int i = 0; i < m_lisMonsters.Count; i++) Guarded(m_lisMonsters[i], static monster => monster.LogicFastUpdate());
        CheckMonsterSelect();
        for (int i = 0; i < m_lisMonsters.Count; i++)
        {
            var monster = m_lisMonsters[i];
            Guarded(monster, static monster => monster.LogicUpdate());
            if (!monster.IsDestroyStatus()) continue;
            m_lisMonsters.RemoveAt(i--);
            Guarded(monster, Remove);
        }
        if (frame % FramesBetweenLooks == 0)
            foreach (var monster in m_lisMonsters)
                if (!monster.IsBoss()) Guarded(monster, static monster =>
                {
                    monster.UpdateActorModelVisible();
                    monster.UpdateActorModelVisibleInPerform();
                });
    }

    /// One that fails doesn't stop the others. Its kind is told of once, not sixty times a second.
    void Guarded(ZERER_BaseMonster monster, Action<ZERER_BaseMonster> step)
    {
        try
        {
            step(monster);
        }
        catch (Exception e)
        {
            if (failedTypes.Add(monster.m_iType)) Log.Exception(e);
        }
    }

    static void Remove(ZERER_BaseMonster monster)
    {
        if (Get() is not { } field) return;
        field.listChanges++;
        long id = monster.m_lLocalMonsterId;
        if (field.m_dicMonsters.GetValueOrDefault(id) == monster) field.m_dicMonsters.Remove(id);       // a newer one may have its ids
        if (monster.monsterInfo.IsPerformMonster()) field.RemoveExplosionBombMonster(id);
        if (field.m_selectMonster == monster) field.Select(null);
        if (monster == field.m_bossMonster) field.m_bIsBossAppearing = false;
        field.EndPriority(monster);
        if (SceneNode.Get() is { } scene && scene.boss == monster) scene.ChangeBossGround(null, false);
        MonsterTargetManager.Get()?.RemoveTarget(monster);
        monster.TriggerModelEvent((int)EModelEventType.ActorDestroy);                                   // while there is a body to find its listeners on
        monster.Disable();
        field.ForgetNews(monster.m_iMainId);
    }
}
