namespace Engine;

/// Brings a scene's walkable ground with it.
public sealed class NavGround : Component
{
    public NavMesh mesh;

    public override void OnEnable() => World.Current.Part<NavAgents>().Grounds.Add(this);
    public override void OnDisable() => World.Current.Part<NavAgents>().Grounds.Remove(this);
}

/// Questions to the ground of the present scene. Where there is none, nothing is found.
public static class Navigation
{
    public static NavMesh? Ground
    {
        get
        {
            var grounds = World.Current.Part<NavAgents>().Grounds;
            for (var i = grounds.Count - 1; i >= 0; i--)
                if (grounds[i].mesh != null) return grounds[i].mesh;
            return null;
        }
    }

    /// The ground's nearest point, no farther than `radius`.
    public static bool Sample(Vector3 point, float radius, out Vector3 nearest)
    {
        nearest = point;
        if (Ground is not { } ground || !ground.Sample(point, radius, out var place)) return false;
        nearest = place.Position;
        return true;
    }

    /// The nearest place where one can stand; without any ground the place itself.
    public static Vector3 OnGround(Vector3 place)
    {
        Sample(place, float.MaxValue, out var nearest);
        return nearest;
    }

    /// Whether a border stops the straight way; `hit` is that place, else the end of the way.
    public static bool Ray(Vector3 from, Vector3 to, out NavHit hit)
    {
        hit = new(to, default, 0);
        return Ground is { } ground && ground.Sample(from, float.MaxValue, out var start) && ground.Ray(start, to, out hit, out _);
    }

    public static bool ClosestEdge(Vector3 from, out NavHit edge)
    {
        edge = default;
        return Ground is { } ground && ground.ClosestEdge(from, out edge);
    }

    /// The way with both its ends. False when it only leads to the reachable point nearest to `to`, or nowhere.
    public static bool FindPath(Vector3 from, Vector3 to, List<Vector3> corners)
    {
        corners.Clear();
        return Ground is { } ground && ground.Sample(from, float.MaxValue, out var start) && ground.Sample(to, float.MaxValue, out var goal)
            && ground.FindPath(start, goal, corners);
    }
}
