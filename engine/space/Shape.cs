namespace Engine;

/// A collider's body in the world: a box that may be turned, or a point or a line with a radius around it.
/// All three are a core box (flat to a line or point for the round ones) with a radius, so one piece of arithmetic serves them.
public readonly struct Shape
{
    readonly Vector3 center, x, y, z, half;
    readonly float radius;

    public Bounds Bounds { get; }

    Shape(Vector3 center, Quaternion rotation, Vector3 half, float radius)
    {
        this.center = center;
        this.half = half;
        this.radius = radius;
        x = Vector3.Transform(Vector3.UnitX, rotation);
        y = Vector3.Transform(Vector3.UnitY, rotation);
        z = Vector3.Transform(Vector3.UnitZ, rotation);
        var reach = Vector3.Abs(x) * half.X + Vector3.Abs(y) * half.Y + Vector3.Abs(z) * half.Z + new Vector3(radius);
        Bounds = new Bounds(center, reach * 2);
    }

    public static Shape Box(Vector3 center, Quaternion rotation, Vector3 size) => new(center, rotation, Vector3.Abs(size) / 2, 0);
    public static Shape Sphere(Vector3 center, float radius) => new(center, Quaternion.Identity, Vector3.Zero, MathF.Abs(radius));

    /// Upright in its own frame; `height` includes both round ends.
    public static Shape Capsule(Vector3 center, Quaternion rotation, float radius, float height) =>
        new(center, rotation, new(0, MathF.Max(0, height / 2 - radius), 0), radius);

    bool IsBox => radius == 0;

    Vector3 ToLocal(Vector3 point)
    {
        point -= center;
        return new(Vector3.Dot(point, x), Vector3.Dot(point, y), Vector3.Dot(point, z));
    }

    Vector3 CorePoint(Vector3 point)
    {
        var p = Vector3.Clamp(ToLocal(point), -half, half);
        return center + x * p.X + y * p.Y + z * p.Z;
    }

    /// The point itself when it lies inside.
    public Vector3 ClosestPoint(Vector3 point)
    {
        var core = CorePoint(point);
        var away = point - core;
        var distance = away.Length();
        return distance <= radius ? point : core + away * (radius / distance);
    }

    public bool Contains(Vector3 point) => Vector3.DistanceSquared(point, CorePoint(point)) <= radius * radius + 1e-10f;

    // ---- rays

    /// Where a ray, or a ball of `width` rolling along it, first touches. A start inside is no hit.
    /// The direction's length must be 1.
    public bool Hit(Ray ray, float width, float farthest, out float distance, out Vector3 normal) =>
        IsBox && width == 0 ? HitBox(ray, farthest, out distance, out normal) : HitRound(ray, width, farthest, out distance, out normal);

    bool HitBox(Ray ray, float farthest, out float distance, out Vector3 normal)
    {
        Vector3 origin = ToLocal(ray.Origin), step = new(Vector3.Dot(ray.Direction, x), Vector3.Dot(ray.Direction, y), Vector3.Dot(ray.Direction, z));
        float enter = float.MinValue, leave = float.MaxValue;
        (distance, normal) = (0, default);
        for (var axis = 0; axis < 3; axis++)
        {
            if (MathF.Abs(step[axis]) < 1e-8f)
            {
                if (MathF.Abs(origin[axis]) > half[axis]) return false;
                continue;
            }
            var side = -MathF.Sign(step[axis]);
            var near = (side * half[axis] - origin[axis]) / step[axis];
            if (near > enter) (enter, normal) = (near, (axis == 0 ? x : axis == 1 ? y : z) * side);
            leave = MathF.Min(leave, (-side * half[axis] - origin[axis]) / step[axis]);
        }
        distance = enter;
        return enter >= 0 && enter <= leave && enter <= farthest;
    }

    /// Walks along the ray by the free distance around each point, until nothing is free or the shape is passed.
    bool HitRound(Ray ray, float width, float farthest, out float distance, out Vector3 normal)
    {
        var reach = radius + width;
        (distance, normal) = (0, default);
        for (var turn = 0; turn < 100; turn++)
        {
            var point = ray.At(distance);
            var away = point - CorePoint(point);
            var length = away.Length();
            if (length - reach < 1e-4f)
            {
                if (length > 0) normal = away / length;
                return turn > 0 || length >= reach;
            }
            if ((distance += length - reach) > farthest) return false;
        }
        return false;
    }

    // ---- overlap

    public bool Overlaps(in Shape other)
    {
        if (!Bounds.Overlaps(other.Bounds)) return false;
        if (IsBox && other.IsBox) return BoxesOverlap(this, other);
        var reach = radius + other.radius;
        var apart = IsBox ? SquaredDistance(other, this) : other.IsBox ? SquaredDistance(this, other) : BetweenLines(this, other);
        return apart <= reach * reach;
    }

    /// From a round shape's line to a box. Along the line the distance falls, then rises: halve towards its lowest point.
    static float SquaredDistance(in Shape round, in Shape box)
    {
        Vector3 a = box.ToLocal(round.center - round.y * round.half.Y), b = box.ToLocal(round.center + round.y * round.half.Y), along = b - a;
        float low = 0, high = 1;
        for (var turn = 0; round.half.Y > 0 && turn < 24; turn++)
        {
            var middle = (low + high) / 2;
            var p = a + along * middle;
            if (Vector3.Dot(p - Vector3.Clamp(p, -box.half, box.half), along) > 0) high = middle; else low = middle;
        }
        var nearest = a + along * low;
        return Vector3.DistanceSquared(nearest, Vector3.Clamp(nearest, -box.half, box.half));
    }

    static float BetweenLines(in Shape p, in Shape q)
    {
        // Each line runs from -1 to 1 around its centre.
        Vector3 u = p.y * p.half.Y, v = q.y * q.half.Y, w = p.center - q.center;
        float uu = u.LengthSquared(), vv = v.LengthSquared(), uv = Vector3.Dot(u, v), uw = Vector3.Dot(u, w), vw = Vector3.Dot(v, w);
        float across = uu * vv - uv * uv;
        float s = across > 1e-9f ? Math.Clamp((uv * vw - vv * uw) / across, -1, 1) : 0;
        float t = vv > 0 ? Math.Clamp((uv * s + vw) / vv, -1, 1) : 0;
        if (uu > 0) s = Math.Clamp((uv * t - uw) / uu, -1, 1);
        if (vv > 0) t = Math.Clamp((uv * s + vw) / vv, -1, 1);
        return (w + u * s - v * t).LengthSquared();
    }

    /// Two boxes are apart when some direction shows a gap: a face's of either, or one across an edge of each.
    static bool BoxesOverlap(in Shape a, in Shape b)
    {
        ReadOnlySpan<Vector3> mine = [a.x, a.y, a.z], theirs = [b.x, b.y, b.z];
        foreach (var axis in mine) if (Gap(a, b, axis)) return false;
        foreach (var axis in theirs) if (Gap(a, b, axis)) return false;
        foreach (var m in mine)
            foreach (var t in theirs)
                if (Vector3.Cross(m, t) is var axis && axis.LengthSquared() > 1e-6f && Gap(a, b, axis)) return false;
        return true;
    }

    static bool Gap(in Shape a, in Shape b, Vector3 axis) =>
        MathF.Abs(Vector3.Dot(b.center - a.center, axis)) > a.ReachAlong(axis) + b.ReachAlong(axis);

    float ReachAlong(Vector3 axis) =>
        half.X * MathF.Abs(Vector3.Dot(x, axis)) + half.Y * MathF.Abs(Vector3.Dot(y, axis)) + half.Z * MathF.Abs(Vector3.Dot(z, axis));
}
