namespace Client;

/// Is a point of the ground in an area? Points are (x, z).
public static class InAreaCalculater
{
    /// A sector opens along +z.
    public static readonly Vector2 m_vec2SectorForward = new(0, 1);

    public static bool InAreaCircle(Vector2 centre, Vector2 target, float radius) => Vector2.Distance(centre, target) < radius;

    public static bool InAreaRec(Vector2 centre, Vector2 target, float width, float length)
    {
        var way = Vector2.Abs(target - centre);
        return width > 2 * way.X && 2 * way.Y < length;
    }

    /// Without the band in its middle.
    public static bool InAreaRec(Vector2 centre, Vector2 target, float width, float length, float innerLength) =>
        InAreaRec(centre, target, width, length) && innerLength < 2 * MathF.Abs(target.Y - centre.Y);

    /// `angle` is the whole opening, in degrees.
    public static bool InAreaSector(Vector2 centre, Vector2 target, float radius, float innerRadius, float angle)
    {
        var way = target - centre;
        float far = way.Length();
        if (far <= innerRadius || far >= radius) return false;
        float turned = MathF.Acos(Math.Clamp(Vector2.Dot(way, m_vec2SectorForward) / far, -1, 1));
        return 2 * float.RadiansToDegrees(turned) < angle;
    }
}
