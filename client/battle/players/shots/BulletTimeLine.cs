namespace Client;

public enum EBulletEventType { Time, BulletCreate, BulletDestroy, BulletHitTarget }

/// Does one thing at one moment of a projectile's life.
public abstract class BulletTimeLine : Component
{
    public EBulletEventType eventType;
    public float time;
}

public sealed class BulletEventLoadPrefab : BulletTimeLine
{
    public enum EType { Local, World }

    public EType type;
    public GameObject prefab;
    public Transform slot;
}

/// Flies ahead for a while, then goes.
public sealed class BulletControllerMove : Component
{
    public float speed, duration;
}
