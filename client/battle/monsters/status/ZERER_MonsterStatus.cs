namespace Client;

/// One status of one monster: what it does on entry, in each battle frame and at its end.
public abstract class ZERER_MonsterStatus
{
    public ZERER_BaseMonster m_monster = null!;

    public abstract ZERER_BaseMonster.MonsterStatusEnum statusEnum { get; }
    public virtual void Init(ZERER_BaseMonster monster) => m_monster = monster;
    public virtual void EnterState() { }
    public virtual void LeaveState() { }
    public virtual void Update() { }
}
