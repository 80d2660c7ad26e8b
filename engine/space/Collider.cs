namespace Engine;

/// Gives an object a body that rays hit and that meets others. Nothing here moves by itself: code moves objects,
/// colliders only notice.
public abstract class Collider : Component
{
    public Vector3 center;

    /// A mark for the game's own rules: an area to enter rather than a thing to bump into.
    public bool isTrigger;

    Matrix4x4 place;
    Vector3 size, middle;
    Shape shape;
    internal int Activation;

    /// In the world, as it stands now; also while the object is switched off.
    public Shape Shape
    {
        get
        {
            ref readonly var now = ref transform.LocalToWorld;
            if (now != place || Size != size || center != middle)
            {
                (place, size, middle) = (now, Size, center);
                shape = Make(Vector3.Transform(center, now), transform.Rotation, new(
                    new Vector3(now.M11, now.M12, now.M13).Length(),
                    new Vector3(now.M21, now.M22, now.M23).Length(),
                    new Vector3(now.M31, now.M32, now.M33).Length()));
            }
            return shape;
        }
    }

    public Bounds Bounds => Shape.Bounds;

    public Vector3 ClosestPoint(Vector3 point) => Shape.ClosestPoint(point);
    public Vector3 ClosestPointOnBounds(Vector3 point) => Vector3.Clamp(point, Bounds.Min, Bounds.Max);

    /// A ball that holds all of it, found with less trouble than its shape.
    internal (Vector3 Center, float Radius) Ball
    {
        get
        {
            ref readonly var m = ref transform.LocalToWorld;
            var stretch = MathF.Max(m.X.AsVector3().LengthSquared(), MathF.Max(m.Y.AsVector3().LengthSquared(), m.Z.AsVector3().LengthSquared()));
            return (Vector3.Transform(center, m), Reach * MathF.Sqrt(stretch));
        }
    }

    /// Everything that the shape depends on beside its place.
    private protected abstract Vector3 Size { get; }
    /// From its middle to what is farthest, or more.
    private protected abstract float Reach { get; }
    private protected abstract Shape Make(Vector3 middle, Quaternion rotation, Vector3 scale);

    public override void OnEnable() => World.Current.Part<Contacts>().Add(this);
    public override void OnDisable() => World.Current.Part<Contacts>().Remove(this);
}

public sealed class BoxCollider : Collider
{
    public Vector3 size = Vector3.One;

    private protected override Vector3 Size => size;
    private protected override float Reach => size.Length() / 2;
    private protected override Shape Make(Vector3 middle, Quaternion rotation, Vector3 scale) => Shape.Box(middle, rotation, size * scale);
}

public sealed class SphereCollider : Collider
{
    public float radius = 0.5f;

    private protected override Vector3 Size => new(radius);
    private protected override float Reach => MathF.Abs(radius);
    private protected override Shape Make(Vector3 middle, Quaternion rotation, Vector3 scale) =>
        Shape.Sphere(middle, radius * MathF.Max(scale.X, MathF.Max(scale.Y, scale.Z)));
}

/// Upright; the height includes both round ends.
public sealed class CapsuleCollider : Collider
{
    public float radius = 0.5f, height = 2;

    private protected override Vector3 Size => new(radius, height, 0);
    private protected override float Reach => MathF.Abs(radius) + MathF.Abs(height) / 2;
    private protected override Shape Make(Vector3 middle, Quaternion rotation, Vector3 scale) =>
        Shape.Capsule(middle, rotation, radius * MathF.Max(scale.X, scale.Z), height * scale.Y);
}
