namespace Pack;

/// Draws flat triangles at twice the size of the picture, which smooths their edges when it is done. y goes up.
/// `across`: the picture's width where it is smaller than what is drawn.
sealed class Facets(int width, int height, int seed, int across)
{
    readonly float scale = 2f * across / width;
    readonly int columns = 2 * across, rows = 2 * (height * across / width);
    readonly Vector3[] pixels = new Vector3[4 * across * (height * across / width)];
    readonly RandomSource random = new(seed);

    public Facets(int width, int height, int seed) : this(width, height, seed, width) { }

    public RandomSource Random => random;

    public void Triangle(Vector2 a, Vector2 b, Vector2 c, Color color)
    {
        var top = new Vector3(color.r, color.g, color.b);
        foreach (var (row, from, to) in Rows(a * scale, b * scale, c * scale, columns, rows))
            foreach (ref var pixel in pixels.AsSpan(row * columns + from, to - from)) pixel = Vector3.Lerp(pixel, top, color.a);
    }

    /// Which pixels of a picture of this size lie in a triangle: row by row, from one up to another.
    public static IEnumerable<(int Row, int From, int To)> Rows(Vector2 a, Vector2 b, Vector2 c, int width, int height)
    {
        int low = Math.Max(0, (int)MathF.Ceiling(Math.Min(a.Y, Math.Min(b.Y, c.Y)) - .5f));
        int high = Math.Min(height - 1, (int)MathF.Ceiling(Math.Max(a.Y, Math.Max(b.Y, c.Y)) - .5f) - 1);
        for (int y = low; y <= high; y++)
        {
            float left = float.MaxValue, right = float.MinValue;
            Cut(a, b);
            Cut(b, c);
            Cut(c, a);
            int from = Math.Max(0, (int)MathF.Ceiling(left - .5f)), to = Math.Min(width, (int)MathF.Ceiling(right - .5f));
            if (from < to) yield return (y, from, to);

            void Cut(Vector2 p, Vector2 q)
            {
                float at = y + .5f;
                if (p.Y > at == q.Y > at) return;
                float x = p.X + (q.X - p.X) * (at - p.Y) / (q.Y - p.Y);
                (left, right) = (Math.Min(left, x), Math.Max(right, x));
            }
        }
    }

    /// Corners in order; the shape must bulge everywhere.
    public void Polygon(Color color, params ReadOnlySpan<Vector2> at)
    {
        for (int i = 2; i < at.Length; i++) Triangle(at[0], at[i - 1], at[i], color);
    }

    /// A field of triangles between rows of points; each takes the colour that its middle asks for.
    public void Field(Vector2[][] rows, Func<Vector2, Color> color)
    {
        for (int row = 1; row < rows.Length; row++)
            for (int i = 1; i < rows[row].Length; i++)
            {
                Vector2 a = rows[row - 1][i - 1], b = rows[row - 1][i], c = rows[row][i], d = rows[row][i - 1];
                if ((row + i) % 2 == 0) (a, b, c, d) = (b, c, d, a);
                Triangle(a, b, c, color((a + b + c) / 3));
                Triangle(a, c, d, color((a + c + d) / 3));
            }
    }

    /// Points along a line from edge to edge, each moved a little.
    public Vector2[] Row(float y, int count, float stray) => [.. Enumerable.Range(0, count + 1).Select(i =>
    {
        float step = width / (count - 1f), aside = random.Range(-stray, stray) * step;
        return new Vector2((i - .5f) * step + aside, y + random.Range(-stray, stray) * stray * step);
    })];

    public Picture Finish()
    {
        var picture = new Picture(columns / 2, rows / 2);
        for (int y = 0; y < picture.Height; y++)
            for (int x = 0; x < picture.Width; x++)
            {
                int at = y * 2 * columns + x * 2;
                var color = (pixels[at] + pixels[at + 1] + pixels[at + columns] + pixels[at + columns + 1]) / 4;
                picture[x, y] = new Color(color.X, color.Y, color.Z);
            }
        return picture;
    }
}
