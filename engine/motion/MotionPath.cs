namespace Engine;

/// A line through points, walked at an even speed.
public sealed class MotionPath
{
    readonly Vector3[] points;          // a curve is walked as short straight pieces
    readonly float[] reached;           // way from the start to each of them

    public float Length => reached[^1];

    public MotionPath(IReadOnlyList<Vector3> through, PathKind kind, int resolution = 10)
    {
        points = kind == PathKind.CatmullRom && through.Count > 2 ? Smooth(through, Math.Max(1, resolution)) : [.. through];
        reached = new float[points.Length];
        for (var i = 1; i < points.Length; i++) reached[i] = reached[i - 1] + Vector3.Distance(points[i - 1], points[i]);
    }

    static Vector3[] Smooth(IReadOnlyList<Vector3> p, int pieces)
    {
        var smooth = new List<Vector3> { p[0] };
        for (var i = 0; i + 1 < p.Count; i++)
        {
            // The ends go on as they came.
            Vector3 a = i > 0 ? p[i - 1] : p[0] * 2 - p[1], b = p[i], c = p[i + 1], d = i + 2 < p.Count ? p[i + 2] : c * 2 - b;
            for (var n = 1; n <= pieces; n++)
            {
                var t = (float)n / pieces;
                smooth.Add(n == pieces ? c : 0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t * t * t));
            }
        }
        return [.. smooth];
    }

    /// The point after the share `t` of the way. Outside 0 to 1 the first and last pieces go on.
    public Vector3 At(float t)
    {
        if (Length == 0) return points[^1];
        var (i, share) = Piece(t);
        return Vector3.Lerp(points[i], points[i + 1], share);
    }

    public Vector3 DirectionAt(float t)
    {
        if (Length == 0) return default;
        var i = Piece(t).index;
        return Rotations.Normal(points[i + 1] - points[i]);
    }

    (int index, float share) Piece(float t)
    {
        var way = t * Length;
        var i = Array.BinarySearch(reached, way);
        i = Math.Clamp(i >= 0 ? i - 1 : ~i - 1, 0, points.Length - 2);
        while (i > 0 && reached[i + 1] == reached[i]) i--;
        while (reached[i + 1] == reached[i]) i++;
        return (i, (way - reached[i]) / (reached[i + 1] - reached[i]));
    }

    /// Flat pictures turn only in their plane, with their right side ahead; seen from the side they are mirrored, not overturned.
    internal static Quaternion Facing(Vector3 way, PathMode mode)
    {
        if (mode == PathMode.Full3D) return Rotations.Look(way);
        var angle = MathF.Atan2(way.Y, way.X) / Rotations.Degree;
        return mode == PathMode.SideScroller2D && way.X < 0 ? Rotations.Euler(0, 180, 180 - angle) : Rotations.Euler(0, 0, angle);
    }
}
