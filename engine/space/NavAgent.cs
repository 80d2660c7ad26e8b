namespace Engine;

/// Walks its object over the ground: finds the way, moves, turns, and keeps the feet on the surface.
/// Requests to an agent that is switched off or stands beside the ground are ignored.
public sealed class NavAgent : Component
{
    /// How far from the ground a body may be put and still be taken onto it.
    const float Catch = 3;

    public float speed = 3.5f, acceleration = 8;

    /// Degrees in a second; 0 leaves the turning to others.
    public float angularSpeed = 120;

    readonly List<Vector3> corners = [];        // the way that is left, without the place where it stands
    NavMesh? ground;
    NavPoint place;
    Vector3 left;                               // where the last frame left the body
    float pace;

    /// Keeps the path and walks on when it is cleared.
    public bool IsStopped { get; set; }
    public bool IsOnMesh => IsActiveAndEnabled && ground != null;
    public bool HasPath => corners.Count > 0;

    /// Paths are found inside the call, so none is ever on its way.
    public bool IsPathPending => false;
    public Vector3 Destination { get; private set; }

    /// The next corner, or the place where it stands.
    public Vector3 SteeringTarget => HasPath ? corners[0] : transform.Position;

    /// The way that is left, from where it stands.
    public Vector3[] Corners => HasPath ? [transform.Position, .. corners] : [];

    /// Along the path.
    public float RemainingDistance
    {
        get
        {
            if (!HasPath) return 0;
            var distance = Vector3.Distance(transform.Position, corners[0]);
            for (var i = 1; i < corners.Count; i++) distance += Vector3.Distance(corners[i - 1], corners[i]);
            return distance;
        }
    }

    /// Walks to the ground's nearest point to `destination`, or as near as it can get. False where it can't set out.
    public bool SetDestination(Vector3 destination)
    {
        if (!Settle()) return false;
        Destination = destination;
        return FindWay();
    }

    bool FindWay()
    {
        if (!ground!.Sample(Destination, float.MaxValue, out var goal)) return false;
        ground.FindPath(place, goal, corners);
        corners.RemoveAt(0);
        return true;
    }

    public void DropPath() => corners.Clear();

    /// Puts the body there, onto the ground when there is some near, and forgets the path.
    public bool Warp(Vector3 position)
    {
        corners.Clear();
        pace = 0;
        transform.Position = position;
        Destination = position;
        return IsActiveAndEnabled && Land();
    }

    public override void OnEnable()
    {
        World.Current.Part<NavAgents>().Add(this);
        Destination = transform.Position;
        Land();
    }

    public override void OnDisable()
    {
        World.Current.Part<NavAgents>().Remove(this);
        corners.Clear();
        ground = null;
        pace = 0;
    }

    bool Land()
    {
        ground = Navigation.Ground;
        if (ground == null || !ground.Sample(transform.Position, Catch, out place))
        {
            ground = null;
            return false;
        }
        left = transform.Position = place.Position;
        return true;
    }

    /// Others may have moved the body, or the scene's ground may have come later than the agent.
    bool Settle()
    {
        if (!IsActiveAndEnabled) return false;
        if (ground == null) return Land();
        if (transform.Position is var now && now != left)
        {
            Step(now);
            if (HasPath && ground.Ray(place, corners[0], out _, out _)) FindWay();      // pushed behind a wall
        }
        return true;
    }

    void Step(Vector3 to)
    {
        place = ground!.Follow(place, to);
        left = transform.Position = place.Position;
    }

    internal void Advance(float delta)
    {
        if (!Settle()) return;
        var wanted = HasPath && !IsStopped ? speed : 0;
        pace = wanted == 0 ? 0 : pace < wanted ? MathF.Min(wanted, pace + acceleration * delta) : MathF.Max(wanted, pace - acceleration * delta);
        var way = pace * delta;
        if (way <= 0) return;

        var position = place.Position;
        var heading = Vector3.Zero;
        while (way > 0 && HasPath)
        {
            var to = (corners[0] - position) with { Y = 0 };
            var distance = to.Length();
            if (distance > 1e-5f) heading = to / distance;
            if (distance > way)
            {
                position += heading * way;
                break;
            }
            (position, way) = (corners[0], way - distance);
            corners.RemoveAt(0);
        }
        Turn(heading, delta);           // before the step, while the body's turn is known
        Step(position);
    }

    void Turn(Vector3 heading, float delta)
    {
        if (angularSpeed <= 0 || heading == Vector3.Zero) return;
        var (now, goal) = (transform.Rotation, Rotations.Look(heading));
        var angle = 2 * MathF.Acos(MathF.Min(1, MathF.Abs(Quaternion.Dot(now, goal)))) / Rotations.Degree;
        transform.Rotation = angle <= angularSpeed * delta ? goal : Quaternion.Slerp(now, goal, angularSpeed * delta / angle);
    }
}

/// All agents of a world, and the grounds that its scene has brought.
sealed class NavAgents : IFramePart
{
    readonly List<NavAgent> agents = [];
    public readonly List<NavGround> Grounds = [];

    public void Add(NavAgent agent) => agents.Add(agent);
    public void Remove(NavAgent agent) => agents.Remove(agent);

    public void Advance()
    {
        var delta = Time.Delta;
        foreach (var agent in Ahead.Of(agents)) agent.Advance(delta);
    }
}
