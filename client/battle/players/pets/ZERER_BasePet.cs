namespace Client;

/// Follows a hunter and now and then attacks what he attacks.
public class ZERER_BasePet : Actor
{
    public override bool IsPet() => true;
    public override bool IsTargetEnemy(Actor target) => target.IsMonster();

    public virtual void TryAttack(ZERER_BaseMonster monster) { }
    public virtual void Attack(List<ZERER_BaseMonster> monsters) { }
    public void SendShot(GameObject? main, GameObject? hit, Transform? slot) { }
    public void SetFollowPlayer(ZERER_BaseCharacter owner) { }
    public virtual void TransferToStart() { }
    public virtual void TransferToEnd(Vector3 position) { }
    public virtual void Disable() { }
}

public sealed class PetGeneralInfo
{
    public int m_iType, m_iLevel = 1, m_iPlayerPos = -1;

    public void Reset() => (m_iType, m_iLevel, m_iPlayerPos) = (0, 1, -1);
}
