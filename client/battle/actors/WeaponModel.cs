namespace Client;

/// On each weapon of a character: what it shoots, and from where.
public sealed class WeaponModel : UnitModel
{
    public GameObject mainArrow, mainHit, kbArrow, kbHit;
    public Transform slot;
    public GameObject[] weaponList;
}
