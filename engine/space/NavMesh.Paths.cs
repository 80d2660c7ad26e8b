namespace Engine;

// The way from one place to another: polygon by polygon first, then the rope through their gates is pulled tight.
public sealed partial class NavMesh
{
    struct Visit
    {
        public int Search;              // the search that these values belong to
        public float Cost;
        public int From, Gate;
        public Vector3 Entry;
        public bool Closed;
    }

    Visit[] visits = [];
    int search;
    readonly PriorityQueue<int, float> open = new();
    readonly List<Gate> corridor = [];

    /// Corners from `start` to `goal`, both included. False when the goal can't be reached:
    /// the corners then lead to the reachable point nearest to it.
    public bool FindPath(NavPoint start, NavPoint goal, List<Vector3> corners)
    {
        corners.Clear();
        corners.Add(start.Position);
        if (!Ray(start, goal.Position, out _, out var end) && end.Polygon == goal.Polygon)
        {
            corners.Add(goal.Position);
            return true;
        }

        var last = Search(start, goal);
        var reached = last == goal.Polygon;
        var target = reached ? goal.Position : polygons[last].Closest(goal.Position);

        corridor.Clear();
        for (var i = last; i != start.Polygon; i = visits[i].From) corridor.Add(polygons[visits[i].From].Gates[visits[i].Gate]);
        corridor.Reverse();
        PullTight(start.Position, target, corners);
        Shorten(start, corners);
        return reached;
    }

    /// The polygon of the goal, or the reachable one nearest to it.
    int Search(NavPoint start, NavPoint goal)
    {
        if (visits.Length == 0) visits = new Visit[polygons.Length];
        search++;
        open.Clear();
        visits[start.Polygon] = new() { Search = search, Entry = start.Position, From = -1 };
        open.Enqueue(start.Polygon, 0);

        var (nearest, best) = (start.Polygon, Vector3.Distance(polygons[start.Polygon].Closest(goal.Position), goal.Position));
        while (open.TryDequeue(out var at, out _))
        {
            if (at == goal.Polygon) return at;
            ref var here = ref visits[at];
            if (here.Closed) continue;
            here.Closed = true;
            if (Vector3.Distance(polygons[at].Closest(goal.Position), goal.Position) is var left && left < best) (nearest, best) = (at, left);

            var gates = polygons[at].Gates;
            for (var g = 0; g < gates.Length; g++)
            {
                ref var next = ref visits[gates[g].To];
                if (next.Search == search && next.Closed) continue;
                var entry = Crossing(gates[g], here.Entry, goal.Position);
                var cost = here.Cost + Vector3.Distance(here.Entry, entry);
                if (next.Search == search && next.Cost <= cost) continue;
                next = new() { Search = search, Cost = cost, Entry = entry, From = at, Gate = g };
                open.Enqueue(gates[g].To, cost + Vector3.Distance(entry, goal.Position));
            }
        }
        return nearest;
    }

    /// Where the straight way to the goal goes through a gate, or the gate's end next to it.
    static Vector3 Crossing(in Gate gate, Vector3 from, Vector3 goal)
    {
        Vector3 along = Flat(gate.Right - gate.Left), way = Flat(goal - from), to = Flat(from - gate.Left);
        var across = Cross(along, way);
        var t = MathF.Abs(across) < 1e-6f ? Vector3.Dot(to, along) / along.LengthSquared() : Cross(to, way) / across;
        return Vector3.Lerp(gate.Left, gate.Right, Math.Clamp(t, 0, 1));
    }

    /// Keeps the widest open angle through the gates ahead; where it closes, the rope bends around that corner.
    void PullTight(Vector3 start, Vector3 target, List<Vector3> corners)
    {
        corridor.Add(new(-1, -1, target, target));
        Vector3 apex = start, left = start, right = start;
        int leftGate = -1, rightGate = -1;
        for (var i = 0; i < corridor.Count; i++)
        {
            var gate = corridor[i];
            if (Side(apex, right, gate.Right) >= 0)
            {
                if (apex == right || Side(apex, left, gate.Right) < 0) (right, rightGate) = (gate.Right, i);
                else { Turn(ref i, left, leftGate); continue; }
            }
            if (Side(apex, left, gate.Left) <= 0)
            {
                if (apex == left || Side(apex, right, gate.Left) > 0) (left, leftGate) = (gate.Left, i);
                else Turn(ref i, right, rightGate);
            }
        }
        Add(corners, target);

        void Turn(ref int i, Vector3 corner, int gate)
        {
            Add(corners, corner);
            (apex, left, right) = (corner, corner, corner);
            i = leftGate = rightGate = gate;
        }
    }

    static void Add(List<Vector3> corners, Vector3 point)
    {
        if (FlatDistance(corners[^1], point) > Touch) corners.Add(point);
    }

    /// The corridor need not be the best one around an obstacle: leave out every corner that a straight way makes needless.
    void Shorten(NavPoint start, List<Vector3> corners)
    {
        var here = start;
        for (var i = 0; i + 2 < corners.Count; i++)
        {
            while (i + 2 < corners.Count && !Ray(here, corners[i + 2], out _, out var end) && MathF.Abs(end.Position.Y - corners[i + 2].Y) < StepHeight)
                corners.RemoveAt(i + 1);
            Ray(here, corners[i + 1], out _, out here);
        }
    }

    static float Cross(Vector3 a, Vector3 b) => a.X * b.Z - a.Z * b.X;

    /// Positive when `p` lies left of the way from `a` to `b`.
    static float Side(Vector3 a, Vector3 b, Vector3 p) => Cross(b - a, p - a);
}
