using System.Globalization;

namespace Engine;

/// Colour with straight alpha, 0 to 1 a channel.
public struct Color(float r, float g, float b, float a = 1) : IEquatable<Color>
{
    public float r = r, g = g, b = b, a = a;

    public static readonly Color White = new(1, 1, 1), Black = new(0, 0, 0), Clear = new(0, 0, 0, 0), Gray = new(.5f, .5f, .5f),
        Red = new(1, 0, 0), Green = new(0, 1, 0), Blue = new(0, 0, 1), Yellow = new(1, .92f, .016f);

    /// "#RGB", "#RRGGBB" or "#RRGGBBAA", with or without the "#".
    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        color = White;
        text = text.TrimStart('#');
        if (text.Length == 3)
            text = string.Create(6, (text[0], text[1], text[2]), (to, c) => (to[0], to[1], to[2], to[3], to[4], to[5]) = (c.Item1, c.Item1, c.Item2, c.Item2, c.Item3, c.Item3));
        if (text.Length is not (6 or 8) || !uint.TryParse(text, NumberStyles.HexNumber, CultureInfo.InvariantCulture, out uint bits)) return false;
        if (text.Length == 6) bits = bits << 8 | 0xFF;
        color = new Color((bits >> 24) / 255f, (bits >> 16 & 255) / 255f, (bits >> 8 & 255) / 255f, (bits & 255) / 255f);
        return true;
    }

    /// Also by the names that tags in texts know.
    public static bool TryParseHtml(ReadOnlySpan<char> text, out Color color)
    {
        uint named = text switch
        {
            "white" => 0xFFFFFF,
            "black" => 0x000000,
            "red" => 0xFF0000,
            "green" => 0x008000,
            "lime" => 0x00FF00,
            "blue" => 0x0000FF,
            "yellow" => 0xFFFF00,
            "orange" => 0xFFA500,
            "cyan" => 0x00FFFF,
            "purple" => 0x800080,
            "grey" or "gray" => 0x808080,
            "brown" => 0xA52A2A,
            _ => uint.MaxValue,
        };
        if (named == uint.MaxValue) return TryParse(text, out color);
        color = new Color32((byte)(named >> 16), (byte)(named >> 8), (byte)named, 255);
        return true;
    }

    public static Color Parse(string text) => TryParse(text, out var color) ? color : throw new FormatException($"\"{text}\" is no colour");

    public readonly string ToHex()
    {
        static int Byte(float v) => (int)MathF.Round(Math.Clamp(v, 0, 1) * 255);
        return $"{Byte(r):X2}{Byte(g):X2}{Byte(b):X2}{Byte(a):X2}";
    }

    public readonly Color WithAlpha(float alpha) => new(r, g, b, alpha);
    public static Color Lerp(Color a, Color b, float t) => a + (b - a) * Math.Clamp(t, 0, 1);
    public static Color operator +(Color a, Color b) => new(a.r + b.r, a.g + b.g, a.b + b.b, a.a + b.a);
    public static Color operator -(Color a, Color b) => new(a.r - b.r, a.g - b.g, a.b - b.b, a.a - b.a);
    public static Color operator *(Color a, Color b) => new(a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a);
    public static Color operator *(Color a, float f) => new(a.r * f, a.g * f, a.b * f, a.a * f);
    public static implicit operator Vector4(Color c) => new(c.r, c.g, c.b, c.a);
    public static implicit operator Color(Vector4 v) => new(v.X, v.Y, v.Z, v.W);
    public static bool operator ==(Color a, Color b) => a.Equals(b);
    public static bool operator !=(Color a, Color b) => !a.Equals(b);
    public readonly bool Equals(Color o) => r == o.r && g == o.g && b == o.b && a == o.a;
    public override readonly bool Equals(object? o) => o is Color c && Equals(c);
    public override readonly int GetHashCode() => HashCode.Combine(r, g, b, a);
    public override readonly string ToString() => $"#{ToHex()}";
}

/// Rectangle with its origin at the lower left.
public struct Rect(float x, float y, float width, float height) : IEquatable<Rect>
{
    public float x = x, y = y, width = width, height = height;

    public static Rect Between(Vector2 min, Vector2 max) => new(min.X, min.Y, max.X - min.X, max.Y - min.Y);

    public readonly float xMin => x;
    public readonly float yMin => y;
    public readonly float xMax => x + width;
    public readonly float yMax => y + height;
    public readonly Vector2 Min => new(x, y);
    public readonly Vector2 Max => new(x + width, y + height);
    public readonly Vector2 Size => new(width, height);
    public readonly Vector2 Center => new(x + width / 2, y + height / 2);

    /// The upper and right edges are outside, so that neighbours never share a point.
    public readonly bool Contains(Vector2 p) => p.X >= x && p.X < x + width && p.Y >= y && p.Y < y + height;
    public readonly bool Overlaps(Rect o) => o.xMax > x && o.x < xMax && o.yMax > y && o.y < yMax;
    public readonly Rect Intersect(Rect o)
    {
        var min = Vector2.Max(Min, o.Min);
        return Between(min, Vector2.Max(min, Vector2.Min(Max, o.Max)));
    }

    public static bool operator ==(Rect a, Rect b) => a.Equals(b);
    public static bool operator !=(Rect a, Rect b) => !a.Equals(b);
    public readonly bool Equals(Rect o) => x == o.x && y == o.y && width == o.width && height == o.height;
    public override readonly bool Equals(object? o) => o is Rect r && Equals(r);
    public override readonly int GetHashCode() => HashCode.Combine(x, y, width, height);
    public override readonly string ToString() => $"({x}, {y}, {width} x {height})";
}

/// Box along the axes.
public struct Bounds(Vector3 center, Vector3 size)
{
    public Vector3 center = center, extents = size / 2;

    public readonly Vector3 Min => center - extents;
    public readonly Vector3 Max => center + extents;
    public readonly Vector3 Size => extents * 2;

    public static Bounds Between(Vector3 min, Vector3 max) => new((min + max) / 2, max - min);
    public readonly bool Contains(Vector3 p) => Vector3.Clamp(p, Min, Max) == p;
    public readonly bool Overlaps(Bounds o)
    {
        var apart = Vector3.Abs(center - o.center) - extents - o.extents;
        return apart.X <= 0 && apart.Y <= 0 && apart.Z <= 0;
    }
    public readonly Bounds Including(Vector3 p) => Between(Vector3.Min(Min, p), Vector3.Max(Max, p));
    public readonly Bounds Including(Bounds o) => Between(Vector3.Min(Min, o.Min), Vector3.Max(Max, o.Max));

    /// The box along the axes that holds this one after the move.
    public readonly Bounds Moved(in Matrix4x4 m)
    {
        var e = extents;
        var reach = Vector3.Abs(new Vector3(m.M11, m.M12, m.M13)) * e.X + Vector3.Abs(new Vector3(m.M21, m.M22, m.M23)) * e.Y
            + Vector3.Abs(new Vector3(m.M31, m.M32, m.M33)) * e.Z;
        return new Bounds(Vector3.Transform(center, m), reach * 2);
    }
}

public readonly record struct Ray(Vector3 Origin, Vector3 Direction)
{
    public Vector3 At(float distance) => Origin + Direction * distance;
}
