namespace Client;

/// Called with the object that has arrived and what was given along at its start.
public delegate void OnTweenPositionFinish(GameObject go, object? param);

/// What all that flies has in common.
static class Flight
{
    /// Speeds and growths "a frame" mean a frame of this many a second.
    public const float FramesASecond = 60;

    /// The way on a circle's arc: turns the direction from `a` to `b` and blends the length.
    public static Vector3 Slerp(Vector3 a, Vector3 b, float t)
    {
        t = Math.Clamp(t, 0, 1);
        float lengthA = a.Length(), lengthB = b.Length();
        if (lengthA < 1e-6f || lengthB < 1e-6f) return Vector3.Lerp(a, b, t);
        Vector3 from = a / lengthA, to = b / lengthB;
        float cosine = Math.Clamp(Vector3.Dot(from, to), -1, 1), length = float.Lerp(lengthA, lengthB, t);
        if (cosine > .9995f) return Rotations.Normal(Vector3.Lerp(from, to, t)) * length;
        var axis = Vector3.Cross(from, to);
        if (axis.LengthSquared() < 1e-9f) axis = Vector3.Cross(from, MathF.Abs(from.Y) < .9f ? Vector3.UnitY : Vector3.UnitX);
        return Vector3.Transform(from, Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), MathF.Acos(cosine) * t)) * length;
    }

    /// From one point to another on an arc whose centre lies `below` under the middle between them.
    public static Vector3 Arc(Vector3 from, Vector3 to, Vector3 below, float t)
    {
        var centre = (from + to) / 2 - below;
        return centre + Slerp(from - centre, to - centre, t);
    }

    public static Vector3 MoveTowards(Vector3 from, Vector3 to, float most)
    {
        var way = to - from;
        float length = way.Length();
        return length <= most || length < 1e-9f ? to : from + way * (most / length);
    }
}
