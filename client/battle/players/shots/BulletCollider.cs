namespace Client;

/// Tells its projectile which of its owner's enemies it touches.
public abstract class BulletCollider : Component
{
    [NotAuthored] public Bullet? mBullet;
    [NotAuthored] public int mActorLayer;
    [NotAuthored] public SphereCollider? mSphereCollider;
    [NotAuthored] public float mSphereColliderInitRadius;
    [NotAuthored] public Collider? mCollider;

    public virtual bool IsTrigger() => true;

    public override void OnCreate()
    {
        mCollider = GetComponent<Collider>();
        if (mCollider == null) return;
        mCollider.isTrigger = IsTrigger();
        mSphereCollider = GetComponent<SphereCollider>();
        if (mSphereCollider != null) mSphereColliderInitRadius = mSphereCollider.radius;
    }

    public void Init(Bullet bullet)
    {
        mBullet = bullet;
        bool byMonster = bullet.owner?.IsMonster() == true, byHunter = bullet.owner is { } owner && (owner.IsPlayer() || owner.IsPet());
        int fish = Layers.Number("GameFish"), gun = Layers.Number("GameGun");
        mActorLayer = byMonster ? gun : fish;
        gameObject.Layer = byMonster ? fish : byHunter ? gun : 0;
    }

    public override void OnContactBegin(Collider other) => OnEnter(other.gameObject);

    public void OnEnter(GameObject other)
    {
        if (mBullet.Live?.owner is not { } owner || other.Layer != mActorLayer) return;
        if (other.GetComponentInParent<ZERER_MonsterReferenceNode>()?.actor is { } unit && owner.IsTargetEnemy(unit)) mBullet!.AddTarget(unit);
    }

    /// For scripts: who has been touched stays so.
    public void OnExit(GameObject other) { }

    public void SetRadius(float radius)
    {
        if (mSphereCollider != null) mSphereCollider.radius = radius;
    }

    public void ResetRadius() => SetRadius(mSphereColliderInitRadius);
    public Vector3 ClosestPointOnBounds(Vector3 position) => mCollider.Live?.ClosestPointOnBounds(position) ?? position;

    /// For developers: shows what it touches with.
    public void LoadBoxModelForEditor()
    {
        if (!AppSetting.isDebugLevel || mCollider == null) return;
        var shape = new ShapeBuilder();
        if (mCollider is SphereCollider ball) shape.Sphere(ball.radius);
        else if (mCollider is BoxCollider box) shape.Box(box.size.X, box.size.Y, box.size.Z);
        else return;
        var model = new GameObject("Shape", transform);
        model.transform.LocalPosition = mCollider.center;
        model.AddComponent<MeshRenderer>(seen => seen.mesh = shape.Build());
    }
}

/// For what bumps into things, and for what passes through them. The engine tells both alike.
public sealed class BulletCollisionCollider : BulletCollider
{
    public override bool IsTrigger() => false;
}

public sealed class BulletTriggerCollider : BulletCollider;
