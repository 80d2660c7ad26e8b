namespace Pack;

/// A shape as the distance to its edge, negative inside. Shapes can be joined, cut and outlined, and have smooth edges at
/// any size.
sealed class Shape(Func<Vector2, float> distance)
{
    public float this[Vector2 p] => distance(p);

    public static Shape Circle(float x, float y, float radius) => new(p => Vector2.Distance(p, new(x, y)) - radius);

    public static Shape Box(float x, float y, float width, float height, float radius = 0)
    {
        Vector2 half = new Vector2(width, height) / 2, center = new Vector2(x, y) + half;
        return new(p =>
        {
            var beyond = Vector2.Abs(p - center) - half + new Vector2(radius);
            return Vector2.Max(beyond, Vector2.Zero).Length() + Math.Min(Math.Max(beyond.X, beyond.Y), 0) - radius;
        });
    }

    /// A line with round ends through these points: x, y, x, y ...
    public static Shape Line(float width, params float[] points)
    {
        var at = Points(points);
        return new(p =>
        {
            float nearest = float.MaxValue;
            for (int i = 1; i < at.Length; i++) nearest = Math.Min(nearest, FromLine(p, at[i - 1], at[i]));
            return nearest - width / 2;
        });
    }

    public static Shape Polygon(params float[] points) => Polygon(Points(points));

    public static Shape Polygon(Vector2[] at) => new(p =>
    {
        float nearest = float.MaxValue;
        bool inside = false;
        for (int i = 0, last = at.Length - 1; i < at.Length; last = i++)
        {
            nearest = Math.Min(nearest, FromLine(p, at[last], at[i]));
            if (at[i].Y > p.Y != at[last].Y > p.Y && p.X < at[i].X + (at[last].X - at[i].X) * (p.Y - at[i].Y) / (at[last].Y - at[i].Y)) inside = !inside;
        }
        return inside ? -nearest : nearest;
    });

    public static Shape operator |(Shape a, Shape b) => new(p => Math.Min(a[p], b[p]));
    public static Shape operator &(Shape a, Shape b) => new(p => Math.Max(a[p], b[p]));
    public static Shape operator -(Shape a, Shape b) => new(p => Math.Max(a[p], -b[p]));

    public Shape Grown(float by) => new(p => distance(p) - by);
    public Shape Outline(float width) => new(p => Math.Abs(distance(p)) - width / 2);

    static float FromLine(Vector2 p, Vector2 a, Vector2 b)
    {
        Vector2 along = b - a, to = p - a;
        return (to - along * Math.Clamp(Vector2.Dot(to, along) / along.LengthSquared(), 0, 1)).Length();
    }

    static Vector2[] Points(float[] numbers) => [.. numbers.Chunk(2).Select(pair => new Vector2(pair[0], pair[1]))];
}

/// Draws shapes into a part of a picture, in units of its own: y goes up, and a unit is `scale` pixels.
sealed class Brush(Picture picture, int x, int y, int width, int height, float scale)
{
    public void Fill(Shape shape, Color color) => Fill(shape, _ => color);

    /// From the lower colour at height `low` to the upper one at `high`.
    public void Fill(Shape shape, Color lower, float low, Color upper, float high) =>
        Fill(shape, p => Color.Lerp(lower, upper, (p.Y - low) / (high - low)));

    public void Fill(Shape shape, Func<Vector2, Color> color)
    {
        for (int row = 0; row < height; row++)
            for (int column = 0; column < width; column++)
            {
                var p = new Vector2(column + .5f, row + .5f) / scale;
                float cover = Math.Clamp(.5f - shape[p] * scale, 0, 1);
                if (cover > 0) Over(x + column, y + row, color(p), cover);
            }
    }

    void Over(int px, int py, Color top, float cover)
    {
        Color under = picture[px, py];
        float added = top.a * cover, alpha = added + under.a * (1 - added);
        picture[px, py] = ((top * added + under * (under.a * (1 - added))) * (1 / Math.Max(alpha, 1e-6f))).WithAlpha(alpha);
    }

    /// Gives clear pixels beside an edge its colour, so that the edge stays clean when the picture is scaled.
    public void Bleed()
    {
        for (int round = 0; round < 2; round++)
        {
            var found = new List<(int, int, Color32)>();
            for (int py = y; py < y + height; py++)
                for (int px = x; px < x + width; px++)
                {
                    if (picture[px, py] != default) continue;
                    foreach (var (nx, ny) in new[] { (px - 1, py), (px + 1, py), (px, py - 1), (px, py + 1) })
                        if (nx >= x && ny >= y && nx < x + width && ny < y + height && picture[nx, ny] is { } near && near != default)
                        {
                            found.Add((px, py, near with { a = 0 }));
                            break;
                        }
                }
            foreach (var (px, py, color) in found) picture[px, py] = color;
        }
    }
}
