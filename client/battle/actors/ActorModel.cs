namespace Client;

/// On the root of a unit's model: what its makers set, and what the battle switches on it.
public sealed class ActorModel : UnitModel
{
    public GameObject[] bodyList, bodyEffList;
    public GameObject goWingPos, goBossComingCamera;
    public bool dynamicAction;
    public GameObject[] bossEff1List, bossEff2List;
    public float blobShadowScale = 1;

    public void Init(Actor? actor, ZERER_Motion? motion, ActorModelInfo info) => mActor = actor;
    public void SyncParameter(ActorModelInfo info) { }
    public List<Renderer> GetRendererList() => [];

    public ActorPerform perform => GetComponent<ActorPerform>() ?? gameObject.AddComponent<ActorPerform>();
    public ActorTimeLinePerform timeLinePerform => GetComponent<ActorTimeLinePerform>() ?? gameObject.AddComponent<ActorTimeLinePerform>();
    public ActorBossPerform bossPerform => GetComponent<ActorBossPerform>() ?? gameObject.AddComponent<ActorBossPerform>();
}
