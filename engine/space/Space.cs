namespace Engine;

/// What a ray has met.
public readonly record struct RayHit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance)
{
    public GameObject gameObject => Collider.gameObject;
}

/// Questions to the colliders that are switched on. Layers are a mask; -1 asks all.
public static class Space
{
    static IReadOnlyList<Collider> Colliders => World.Current.Part<Contacts>().Colliders;

    /// The nearest collider on the ray. One that the ray starts in doesn't count.
    public static bool Cast(Ray ray, out RayHit hit, float distance = float.PositiveInfinity, int layers = -1)
    {
        hit = default;
        ray = ray with { Direction = Rotations.Normal(ray.Direction) };
        var colliders = Colliders;
        for (var i = 0; i < colliders.Count; i++)
            if (Meets(colliders[i], ray, 0, distance, layers, out var found)) (hit, distance) = (found, found.Distance);
        return hit.Collider != null;
    }

    /// All that a ball meets that rolls along the ray.
    public static List<RayHit> CastSphereAll(Ray ray, float radius, float distance = float.PositiveInfinity, int layers = -1)
    {
        var hits = new List<RayHit>();
        ray = ray with { Direction = Rotations.Normal(ray.Direction) };
        foreach (var collider in Colliders)
            if (Meets(collider, ray, radius, distance, layers, out var hit)) hits.Add(hit);
        hits.Sort((a, b) => a.Distance.CompareTo(b.Distance));
        return hits;
    }

    static bool Meets(Collider collider, Ray ray, float radius, float distance, int layers, out RayHit hit)
    {
        hit = default;
        if ((layers >> collider.gameObject.Layer & 1) == 0) return false;
        var shape = collider.Shape;

        // Most colliders lie far from the ray: ask the ball around each first.
        var to = shape.Bounds.center - ray.Origin;
        var along = Vector3.Dot(to, ray.Direction);
        var reach = shape.Bounds.extents.Length() + radius;
        if (along < -reach || along - reach > distance || Vector3.Cross(to, ray.Direction).LengthSquared() > reach * reach * 1.001f) return false;

        if (!shape.Hit(ray, radius, MathF.Min(distance, along + reach), out var at, out var normal)) return false;
        hit = new(collider, ray.At(at) - normal * radius, normal, at);
        return true;
    }

    public static List<Collider> OverlapSphere(Vector3 center, float radius, int layers = -1) => Overlap(Shape.Sphere(center, radius), layers);

    public static List<Collider> Overlap(Shape shape, int layers = -1)
    {
        var found = new List<Collider>();
        foreach (var collider in Colliders)
            if ((layers >> collider.gameObject.Layer & 1) != 0 && shape.Overlaps(collider.Shape)) found.Add(collider);
        return found;
    }
}
