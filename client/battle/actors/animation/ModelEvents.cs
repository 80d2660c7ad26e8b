namespace Client;

public enum EViolentMode { All, OnlyNormal, OnlyViolent }

public sealed class ModelEventActivate : ModelEventTimeLine
{
    public GameObject obj;
    public bool open = true;
}

public sealed class ModelEventAttack : ModelEventTimeLine
{
    public EViolentMode violentMode;
    public GameObject attackPrefab, netPrefab;
}

public sealed class ModelEventBombGoldLoadPrefab : ModelEventTimeLine
{
    public GameObject prefab;
    public Transform slot;
}

public sealed class ModelEventChangeAnimatorSpeed : ModelEventTimeLine
{
    public float duration = 1, speed;
}

public sealed class ModelEventChangeBossGround : ModelEventTimeLine;
public sealed class ModelEventDropItems : ModelEventTimeLine;

public sealed class ModelEventEffectVisible : ModelEventTimeLine
{
    public enum EEffectType { Appear, Normal, Dead }

    public EEffectType effectType;
    public bool visible = true;
}

public sealed class ModelEventHideWeapon : ModelEventTimeLine;
public sealed class ModelEventShowWeapon : ModelEventTimeLine;

public sealed class ModelEventJumpPerformHarm : ModelEventTimeLine
{
    public bool isSkill;
    public int minHarm, maxHarm;
}

public sealed class ModelEventLoadPrefab : ModelEventTimeLine
{
    public GameObject prefab;
    public Transform slot;
    public bool setParentSlot = true;
    public EViolentMode violentMode;
    public bool showTargetPos;
    public Vector3 offsetVector;
    public bool isWorld;
}

public sealed class ModelEventMonsterAttackShoot : ModelEventTimeLine
{
    public GameObject attackPrefab, hitPrefab;
    public Transform slot;
}

public sealed class ModelEventPetAttackShoot : ModelEventTimeLine
{
    public GameObject attackPrefab, hitPrefab;
    public Transform slot;
}

public sealed class ModelEventPerformExplosion : ModelEventTimeLine;
public sealed class ModelEventPerformFinish : ModelEventTimeLine;

public sealed class ModelEventPerformJump : ModelEventTimeLine
{
    public float maxTime = .5f;
    public bool ignoreFirstTime = true;
}

public sealed class ModelEventPlayerAttack : ModelEventTimeLine
{
    public int useWeaponIndex;
}

public sealed class ModelEventPlayerSkill : ModelEventTimeLine
{
    public GameObject mainArrow, mainHit, kbArrow, kbHit;
    public Transform slot;
}

public sealed class ModelEventRunStep : ModelEventTimeLine
{
    public GameObject prefab;
    public Transform slot;
}

public sealed class ModelEventSetSlotActive : ModelEventTimeLine
{
    public GameObject slot;
    public bool active;
}
