/*
 * Holds the small value types that drawing code works with: colours, flat rectangles, boxes along
 * the axes and rays. Color counts in floats and Color32 in bytes, and implicit conversions join
 * them, so parsing builds bytes and hands back floats. Rect keeps a corner and a size, Bounds a
 * centre and half sizes; both derive their minimum and maximum on demand and go back through
 * FromMinMax. Their edges differ: a Rect leaves out its upper edges, while a Bounds includes its
 * whole surface.
 */
using System.Globalization;
using System.Runtime.InteropServices;

namespace Engine;

/// Red, green, blue and opacity, each 0 to 1; more than 1 is allowed and glows in targets that can hold it.
public record struct Color(float R, float G, float B, float A = 1)
{
    public static readonly Color White = new(1, 1, 1), Black = new(0, 0, 0), Clear = new(0, 0, 0, 0), Gray = new(.5f, .5f, .5f),
        Red = new(1, 0, 0), Green = new(0, 1, 0), Blue = new(0, 0, 1), Yellow = new(1, .92f, .016f);

    /// <summary>
    /// Both colours turn into Vector4 and the result back by the implicit operators below; parts
    /// above 1 are kept, only t is clamped.
    /// </summary>
    public static Color Lerp(Color a, Color b, float t) => Vector4.Lerp(a, b, Math.Clamp(t, 0, 1));

    /// Reads "#RGB", "#RRGGBB" and "#RRGGBBAA"; the mark may be missing.
    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        // Set first, so a text that fails to parse leaves white behind.
        color = White;
        if (text.StartsWith("#")) text = text[1..];
        // The length is checked before parsing, so at most eight hex digits arrive and they fit
        // the 32 bits of v.
        if (text.Length is not (3 or 6 or 8) || !uint.TryParse(text, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var v)) return false;
        // Times 17 doubles a digit: c is 12, and 12 * 17 = 204 = cc. In the longer forms the cast
        // to byte drops the higher digits.
        color = text.Length switch
        {
            3 => new Color32((byte)((v >> 8 & 15) * 17), (byte)((v >> 4 & 15) * 17), (byte)((v & 15) * 17), 255),
            6 => new Color32((byte)(v >> 16), (byte)(v >> 8), (byte)v, 255),
            _ => new Color32((byte)(v >> 24), (byte)(v >> 16), (byte)(v >> 8), (byte)v),
        };
        return true;
    }

    public static implicit operator Vector4(Color c) => new(c.R, c.G, c.B, c.A);
    public static implicit operator Color(Vector4 v) => new(v.X, v.Y, v.Z, v.W);
}

/// A colour as textures and vertices store it.
[StructLayout(LayoutKind.Sequential)]
public record struct Color32(byte R, byte G, byte B, byte A)
{
    public static readonly Color32 White = new(255, 255, 255, 255);

    public static implicit operator Color(Color32 c) => new(c.R / 255f, c.G / 255f, c.B / 255f, c.A / 255f);
    public static implicit operator Color32(Color c) => new(ToByte(c.R), ToByte(c.G), ToByte(c.B), ToByte(c.A));

    /// <summary>
    /// Adding .5 rounds to the nearest step: .5 gives 128. The clamp cuts off whatever glows above
    /// 1.
    /// </summary>
    static byte ToByte(float x) => (byte)(Math.Clamp(x, 0, 1) * 255 + .5f);
}

/// A rectangle from its lower left corner, y up.
public record struct Rect(float X, float Y, float Width, float Height)
{
    public readonly float XMax => X + Width;
    public readonly float YMax => Y + Height;
    public readonly Vector2 Min => new(X, Y);
    public readonly Vector2 Max => new(XMax, YMax);
    public readonly Vector2 Size => new(Width, Height);
    public readonly Vector2 Center => new(X + Width / 2, Y + Height / 2);

    public static Rect FromMinMax(Vector2 min, Vector2 max) => new(min.X, min.Y, max.X - min.X, max.Y - min.Y);

    public readonly bool Contains(Vector2 p) => p.X >= X && p.X < XMax && p.Y >= Y && p.Y < YMax;
    public readonly bool Overlaps(Rect o) => o.X < XMax && X < o.XMax && o.Y < YMax && Y < o.YMax;

    /// The common part; of no size where there is none.
    public readonly Rect Intersect(Rect o)
    {
        var min = Vector2.Max(Min, o.Min);
        // Raising the upper corner to at least min keeps sizes from going negative: 0 to 2 against
        // 5 to 6 gives a width of 0 at 5.
        return FromMinMax(min, Vector2.Max(min, Vector2.Min(Max, o.Max)));
    }
}

/// A box along the axes, as centre and half size.
public record struct Bounds(Vector3 Center, Vector3 Extents)
{
    public readonly Vector3 Min => Center - Extents;
    public readonly Vector3 Max => Center + Extents;
    public readonly Vector3 Size => Extents * 2;

    public static Bounds FromMinMax(Vector3 min, Vector3 max) => new((min + max) / 2, (max - min) / 2);

    public static Bounds Around(ReadOnlySpan<Vector3> points)
    {
        // No points give a box of no size at the origin.
        if (points.IsEmpty) return default;
        Vector3 min = points[0], max = min;
        foreach (var p in points) { min = Vector3.Min(min, p); max = Vector3.Max(max, p); }
        return FromMinMax(min, max);
    }

    public readonly bool Contains(Vector3 p)
    {
        var d = Vector3.Abs(p - Center);
        return d.X <= Extents.X && d.Y <= Extents.Y && d.Z <= Extents.Z;
    }

    public readonly bool Overlaps(Bounds o)
    {
        // Boxes meet when their centres are no further apart on each axis than the half sizes
        // together; touching counts.
        Vector3 d = Vector3.Abs(o.Center - Center), e = o.Extents + Extents;
        return d.X <= e.X && d.Y <= e.Y && d.Z <= e.Z;
    }

    public readonly Bounds With(Bounds o) => FromMinMax(Vector3.Min(Min, o.Min), Vector3.Max(Max, o.Max));

    /// The box along the axes that holds this one after a transform.
    public readonly Bounds Transform(in Matrix4x4 m)
    {
        // Each matrix row is where an axis goes, and absolute values add up the furthest reach. A
        // unit half size turned 45 degrees about z reaches .71 + .71 = 1.41 in x.
        var e = Vector3.Abs(new(m.M11, m.M12, m.M13)) * Extents.X
              + Vector3.Abs(new(m.M21, m.M22, m.M23)) * Extents.Y
              + Vector3.Abs(new(m.M31, m.M32, m.M33)) * Extents.Z;
        return new(Vector3.Transform(Center, m), e);
    }
}

/// <summary>
/// Distances count in lengths of Direction, which need not be 1.
/// </summary>
public record struct Ray(Vector3 Origin, Vector3 Direction)
{
    public readonly Vector3 At(float distance) => Origin + Direction * distance;

    /// Where the ray meets a plane ahead of it.
    public readonly bool Hits(Plane plane, out float distance)
    {
        var along = Vector3.Dot(plane.Normal, Direction);
        // From y = 10 along (0, -2, 0) to the plane y = 0: -10 / -2 = 5. A parallel ray gives 0
        // and no hit, and so does one starting on the plane.
        distance = along == 0 ? 0 : -Plane.DotCoordinate(plane, Origin) / along;
        return along != 0 && distance > 0;
    }
}
