namespace Client;

/// Tells its projectile which units it touches.
public abstract class BulletCollider : Component;

public sealed class BulletCollisionCollider : BulletCollider;
public sealed class BulletTriggerCollider : BulletCollider;
