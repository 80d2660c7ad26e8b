namespace Client;

/// A bomb monster's show that its animator times.
public sealed class ActorPerform : Component
{
    public void OnStartPerform() { }
    public void Explosion() { }
    public void Jump(float maxTime) { }
    public void OnFinish() { }
}

/// A bomb monster's show that a timeline times.
public sealed class ActorTimeLinePerform : Component;

/// The death of a boss.
public sealed class ActorBossPerform : Component
{
    public void Init(ZERER_BaseBossMonster boss) { }
    public void StartPerform(int count) { }
}
