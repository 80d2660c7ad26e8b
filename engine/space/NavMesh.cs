using System.Globalization;

namespace Engine;

/// A place on the walkable ground.
public readonly record struct NavPoint(int Polygon, Vector3 Position);

/// Where a way along the ground ends at a border.
public readonly record struct NavHit(Vector3 Point, Vector3 Normal, float Distance);

/// The walkable ground: flat convex polygons, neighbours wherever their edges share a stretch.
/// All arithmetic but heights is done on the ground plane. As text, each line is a polygon: `x y z, x y z, x y z`.
[Asset("navmesh", Background = true)]
public sealed partial class NavMesh : EngineObject
{
    /// How far apart in height two edges may lie and still be one step.
    const float StepHeight = 0.4f;
    const float Touch = 0.001f;

    /// A stretch of an edge that leads into another polygon; left and right as seen on the way out.
    readonly record struct Gate(int To, int Edge, Vector3 Left, Vector3 Right);

    sealed class Polygon
    {
        public required Vector3[] Corners;      // clockwise from above: the inside lies to the right of each edge
        public Gate[] Gates = [];
        public Vector3 Low, High, Normal;

        public Vector3 Corner(int i) => Corners[i == Corners.Length ? 0 : i];

        public float HeightAt(float x, float z) =>
            Corners[0].Y - ((x - Corners[0].X) * Normal.X + (z - Corners[0].Z) * Normal.Z) / Normal.Y;

        public bool Holds(Vector3 p)
        {
            if (p.X < Low.X - Touch || p.Z < Low.Z - Touch || p.X > High.X + Touch || p.Z > High.Z + Touch) return false;
            for (var i = 0; i < Corners.Length; i++)
                if (Outside(Corners[i], Corner(i + 1), p) > Touch) return false;
            return true;
        }

        public Vector3 Closest(Vector3 p)
        {
            if (Holds(p)) return p with { Y = HeightAt(p.X, p.Z) };
            var (best, nearest) = (float.MaxValue, p);
            for (var i = 0; i < Corners.Length; i++)
            {
                var q = ClosestOnLine(Corners[i], Corner(i + 1), p);
                if (Vector3.DistanceSquared(p, q) is var d && d < best) (best, nearest) = (d, q);
            }
            return nearest;
        }
    }

    readonly Polygon[] polygons;

    public int PolygonCount => polygons.Length;

    /// Each polygon as its corners, in either order around.
    public NavMesh(IEnumerable<IReadOnlyList<Vector3>> areas)
    {
        polygons = [.. areas.Select(MakePolygon)];
        Connect();
    }

    public static NavMesh Read(AssetData data)
    {
        var areas = new List<Vector3[]>();
        foreach (var line in data.Text.Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
        {
            if (line[0] == '#') continue;
            try { areas.Add([.. line.Split(',').Select(ReadCorner)]); }
            catch (FormatException) { throw new ContentException([$"{data.File}: \"{line}\" is no polygon"]); }
        }
        return new(areas);
    }

    static Vector3 ReadCorner(string text)
    {
        var numbers = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (numbers.Length != 3) throw new FormatException();
        float At(int i) => float.Parse(numbers[i], CultureInfo.InvariantCulture);
        return new(At(0), At(1), At(2));
    }

    public static string Write(IEnumerable<IReadOnlyList<Vector3>> areas) =>
        string.Concat(areas.Select(area => string.Join(", ", area.Select(c => string.Create(CultureInfo.InvariantCulture, $"{c.X:0.###} {c.Y:0.###} {c.Z:0.###}"))) + "\n"));

    static Polygon MakePolygon(IReadOnlyList<Vector3> outline)
    {
        if (outline.Count < 3) throw new ArgumentException("A polygon needs three corners");
        var corners = outline.ToArray();
        Vector3 normal = default, low = corners[0], high = low;
        for (var i = 0; i < corners.Length; i++)
        {
            Vector3 a = corners[i], b = corners[(i + 1) % corners.Length];
            normal += Vector3.Cross(a - corners[0], b - corners[0]);
            (low, high) = (Vector3.Min(low, a), Vector3.Max(high, a));
        }
        if (MathF.Abs(normal.Y) < 1e-9f) throw new ArgumentException("A polygon of the ground has no area");
        if (normal.Y < 0)
        {
            Array.Reverse(corners);
            normal = -normal;
        }
        return new() { Corners = corners, Low = low, High = high, Normal = Vector3.Normalize(normal) };
    }

    // ---- neighbours

    void Connect()
    {
        var gates = new List<Gate>[polygons.Length];
        for (var i = 0; i < gates.Length; i++) gates[i] = [];

        // Sorted by their west side, only polygons that overlap there need to be compared.
        var order = Enumerable.Range(0, polygons.Length).OrderBy(i => polygons[i].Low.X).ToArray();
        for (var i = 0; i < order.Length; i++)
            for (var j = i + 1; j < order.Length && polygons[order[j]].Low.X <= polygons[order[i]].High.X + Touch; j++)
            {
                Polygon a = polygons[order[i]], b = polygons[order[j]];
                if (a.Low.Z <= b.High.Z + Touch && b.Low.Z <= a.High.Z + Touch) Connect(gates, order[i], order[j]);
            }
        for (var i = 0; i < polygons.Length; i++) polygons[i].Gates = [.. gates[i]];
    }

    void Connect(List<Gate>[] gates, int first, int second)
    {
        Polygon a = polygons[first], b = polygons[second];
        for (var i = 0; i < a.Corners.Length; i++)
            for (var j = 0; j < b.Corners.Length; j++)
                if (Shared(a.Corners[i], a.Corner(i + 1), b.Corners[j], b.Corner(j + 1)) is var (left, right))
                {
                    gates[first].Add(new(second, i, left, right));
                    gates[second].Add(new(first, j, right, left));
                }
    }

    /// The stretch that two edges have in common, if they run against each other on one line.
    static (Vector3, Vector3)? Shared(Vector3 a, Vector3 b, Vector3 c, Vector3 d)
    {
        var along = Flat(b - a);
        var length = along.Length();
        if (length < Touch) return null;
        along /= length;
        if (Vector3.Dot(along, Flat(d - c)) >= 0) return null;
        if (MathF.Abs(Outside(a, b, c)) > Touch * 5 || MathF.Abs(Outside(a, b, d)) > Touch * 5) return null;
        float from = MathF.Max(0, Vector3.Dot(Flat(d - a), along)), to = MathF.Min(length, Vector3.Dot(Flat(c - a), along));
        if (to - from < Touch * 10) return null;
        Vector3 left = Vector3.Lerp(a, b, from / length), right = Vector3.Lerp(a, b, to / length);
        var other = Vector3.Lerp(d, c, Vector3.Dot(Flat(left - d), along) / Flat(c - d).Length());
        return MathF.Abs(other.Y - left.Y) <= StepHeight ? (left, right) : null;
    }

    // ---- points

    /// The ground's nearest point to `point`, no farther than `radius`.
    public bool Sample(Vector3 point, float radius, out NavPoint nearest)
    {
        nearest = new(-1, point);
        var best = radius * radius;
        for (var i = 0; i < polygons.Length; i++)
        {
            var p = polygons[i];
            if (Vector3.DistanceSquared(point, Vector3.Clamp(point, p.Low, p.High)) > best) continue;
            var q = p.Closest(point);
            if (Vector3.DistanceSquared(point, q) is var d && d <= best && (d < best || nearest.Polygon < 0)) (best, nearest) = (d, new(i, q));
        }
        return nearest.Polygon >= 0;
    }

    /// The nearest border of the ground.
    public bool ClosestEdge(Vector3 from, out NavHit edge)
    {
        edge = default;
        if (!Sample(from, float.MaxValue, out var start)) return false;
        var best = float.MaxValue;
        foreach (var p in polygons)
            for (var i = 0; i < p.Corners.Length; i++)
            {
                Vector3 a = p.Corners[i], b = p.Corner(i + 1);
                if (FlatDistance(start.Position, ClosestOnLine(a, b, start.Position)) >= best) continue;
                foreach (var (c, d) in Borders(p, i))
                {
                    var q = ClosestOnLine(c, d, start.Position);
                    if (FlatDistance(start.Position, q) is var distance && distance < best)
                        (best, edge) = (distance, new(q, -Outward(a, b), distance));
                }
            }
        return best < float.MaxValue;
    }

    /// What is left of an edge between its gates.
    static IEnumerable<(Vector3, Vector3)> Borders(Polygon p, int edge)
    {
        Vector3 a = p.Corners[edge], b = p.Corner(edge + 1);
        foreach (var gate in p.Gates.Where(g => g.Edge == edge).OrderBy(g => FlatDistance(a, g.Left)))
        {
            if (FlatDistance(a, gate.Left) > Touch * 5) yield return (a, gate.Left);
            a = gate.Right;
        }
        if (FlatDistance(a, b) > Touch * 5) yield return (a, b);
    }

    // ---- straight ways

    /// Walks straight from a place on the ground towards `to`. True when a border stops it; `end` is where it got to either way.
    public bool Ray(NavPoint start, Vector3 to, out NavHit hit, out NavPoint end)
    {
        var from = start.Position;
        var way = Flat(to - from);
        var length = way.Length();
        var at = start.Polygon;
        hit = new(to, default, length);
        end = start;
        if (length < 1e-6f) return false;
        way /= length;

        var walked = 0f;
        var before = -1;
        for (var turn = 0; ; turn++)
        {
            var p = polygons[at];
            var (leave, edge) = (float.MaxValue, -1);
            for (var i = 0; i < p.Corners.Length; i++)
            {
                var outward = Outward(p.Corners[i], p.Corner(i + 1));
                var speed = Vector3.Dot(outward, way);
                if (speed <= 1e-6f) continue;
                if (Vector3.Dot(p.Corners[i] - from, outward) / speed is var t && t < leave) (leave, edge) = (t, i);
            }
            if (edge < 0 || leave >= length - Touch)
            {
                end = new(at, to with { Y = p.HeightAt(to.X, to.Z) });
                hit = hit with { Point = end.Position };
                return false;
            }
            walked = MathF.Max(walked, leave);
            var crossing = from + way * walked;
            if (Through(p, edge, crossing, way, before) is >= 0 and var next && turn < polygons.Length * 2)
            {
                (before, at) = (at, next);
                continue;
            }

            crossing.Y = p.HeightAt(crossing.X, crossing.Z);
            hit = new(crossing, -Outward(p.Corners[edge], p.Corner(edge + 1)), walked);
            end = new(at, crossing);
            return true;
        }
    }

    /// The polygon behind an edge at a point of it, or -1. At a corner, also one behind the edge next to it,
    /// but never the one that the way came from.
    static int Through(Polygon p, int edge, Vector3 point, Vector3 way, int before)
    {
        foreach (var gate in p.Gates)
            if (gate.Edge == edge && OnStretch(gate, point)) return gate.To;
        foreach (var gate in p.Gates)
            if (gate.Edge != edge && gate.To != before && Vector3.Dot(Outward(p.Corners[gate.Edge], p.Corner(gate.Edge + 1)), way) > -1e-5f
                && FlatDistance(point, ClosestOnLine(gate.Left, gate.Right, point)) < Touch * 2) return gate.To;
        return -1;
    }

    static bool OnStretch(in Gate gate, Vector3 point)
    {
        var along = Flat(gate.Right - gate.Left);
        var t = Vector3.Dot(Flat(point - gate.Left), along);
        var slack = Touch * along.Length();
        return t >= -slack && t <= along.LengthSquared() + slack;
    }

    /// The ground under a body that has moved a little: here, next door, else the nearest.
    public NavPoint Follow(NavPoint from, Vector3 to)
    {
        var p = polygons[from.Polygon];
        if (p.Holds(to)) return new(from.Polygon, to with { Y = p.HeightAt(to.X, to.Z) });
        foreach (var gate in p.Gates)
            if (polygons[gate.To] is var next && next.Holds(to)) return new(gate.To, to with { Y = next.HeightAt(to.X, to.Z) });
        return Sample(to with { Y = from.Position.Y }, float.MaxValue, out var nearest) ? nearest : from;
    }

    // ---- flat geometry

    static Vector3 Flat(Vector3 v) => v with { Y = 0 };

    static float FlatDistance(Vector3 a, Vector3 b) => Flat(a - b).Length();

    /// Away from the inside, for an edge that goes clockwise.
    static Vector3 Outward(Vector3 a, Vector3 b)
    {
        var d = Flat(b - a);
        return new Vector3(-d.Z, 0, d.X) / MathF.Max(d.Length(), 1e-9f);
    }

    static float Outside(Vector3 a, Vector3 b, Vector3 p) => Vector3.Dot(Flat(p - a), Outward(a, b));

    /// Nearest on the ground plane, with the line's own height there.
    static Vector3 ClosestOnLine(Vector3 a, Vector3 b, Vector3 p)
    {
        var along = Flat(b - a);
        var t = along == Vector3.Zero ? 0 : Math.Clamp(Vector3.Dot(Flat(p - a), along) / along.LengthSquared(), 0, 1);
        return Vector3.Lerp(a, b, t);
    }
}
