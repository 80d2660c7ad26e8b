namespace Client;

public enum EBulletEventType { Time, BulletCreate, BulletDestroy, BulletHitTarget }

/// Does one thing at one moment of a projectile's life.
public abstract class BulletTimeLine : Component
{
    public EBulletEventType eventType;
    /// Seconds after the projectile is shown; at 0 it never comes.
    public float time;

    [NotAuthored] public float mCurTime;
    [NotAuthored] public Bullet? mBullet;

    public void Init(Bullet bullet) => (mBullet, mCurTime) = (bullet, 0);
    public virtual void TriggerEvent() { }

    public override void OnEnable() => mCurTime = 0;

    public override void OnFrame()
    {
        if (eventType != EBulletEventType.Time || mCurTime >= time) return;
        mCurTime += Time.Delta;
        if (mCurTime >= time) TriggerEvent();
    }
}

public sealed class BulletEventLoadPrefab : BulletTimeLine
{
    public enum EType { Local, World }

    public EType type;
    public GameObject prefab;
    public Transform slot;

    readonly List<GameObject> own = [];

    public override void TriggerEvent()
    {
        var parent = slot.Live ?? transform;
        if (ResLoader.LoadInstance(prefab, parent, false, null) is not { } effect) return;
        if (type == EType.Local)
        {
            own.Add(effect);
            return;
        }
        effect.transform.SetParent(null);
        effect.transform.Position = parent.Position;
    }

    /// The next shot that uses this projectile brings its own.
    public override void OnDisable()
    {
        foreach (var effect in own) ResLoader.Destroy(effect);
        own.Clear();
    }
}

/// Flies ahead for a while, then goes.
public sealed class BulletControllerMove : Component
{
    /// In a sixtieth of a second.
    public float speed;
    public float duration;

    [NotAuthored] public float mTime;

    public override void OnEnable() => mTime = 0;

    public override void OnFrame()
    {
        mTime += Time.Delta;
        if (mTime < duration) transform.Position += transform.Forward * (speed * Time.Delta * Flight.FramesASecond);
        else ResLoader.DestroyObject(gameObject);
    }
}
