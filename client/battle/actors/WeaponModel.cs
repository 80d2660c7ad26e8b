namespace Client;

/// On each weapon of a character: what it shoots, and from where.
public sealed class WeaponModel : UnitModel
{
    public GameObject mainArrow, mainHit, kbArrow, kbHit;
    public Transform slot;
    public GameObject[] weaponList;

    protected override GameObject[]? Bodies => weaponList;

    public void Init(Actor? actor, ZERER_Motion? motion, ActorModelInfo info)
    {
        (mParmeter, mActor) = (info, actor);
        InitHurtModule();
    }

    public void SetWeaponBaseVisible(bool visible) => Show(weaponList, visible);
}
