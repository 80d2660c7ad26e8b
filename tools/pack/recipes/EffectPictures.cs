namespace Pack;

/// Small white pictures for the particles of the battle, a file each: particles take a whole texture. Their colour comes
/// from the effect that uses them.
sealed class EffectPictures : Recipe
{
    public override IEnumerable<(string Path, byte[] Bytes)> Make()
    {
        yield return Draw("glow", 64, brush => brush.Fill(Shape.Box(0, 0, 64, 64), p => Color.White.WithAlpha(MathF.Pow(Math.Clamp(1 - Vector2.Distance(p, new(32, 32)) / 31, 0, 1), 1.7f))));
        // Facets, as everything has them: one half catches the light.
        yield return Draw("spark", 32, brush => brush.Fill(Shape.Polygon(16, 1, 25, 16, 16, 31, 7, 16), p => p.X + p.Y * .2f < 19 ? Color.White : new Color(.8f, .8f, .84f)));
        yield return Draw("dust", 64, brush => brush.Fill(Shape.Polygon(22, 4, 46, 6, 60, 24, 56, 46, 38, 60, 14, 54, 3, 32), p => p.Y + p.X * .4f > 44 ? Color.White : new Color(.84f, .84f, .88f)));
        yield return Draw("star", 96, brush => brush.Fill(Star(48, 8, 46, 34, 15), Color.White));
        yield return Draw("ring", 128, brush => brush.Fill(Shape.Circle(64, 64, 56).Outline(9), Color.White));
        yield return Draw("streak", 64, brush => brush.Fill(Shape.Box(24, 0, 16, 64), p => Color.White.WithAlpha(p.Y / 64)));
        yield return Draw("coin", 64, brush =>
        {
            Vector2 middle = new(32, 32), sun = Vector2.Normalize(new(-1, 1.4f));
            brush.Fill(Shape.Circle(32, 32, 31), Color.Parse("8a4a1e"));
            brush.Fill(Shape.Circle(32, 33, 25), p => Color.Parse("ffc23d").Lit(Vector2.Dot(p - middle, sun) > 0 ? .22f : 0));
            brush.Fill(Shape.Polygon(17, 33, 28, 43, 38, 37, 47, 43, 47, 22, 38, 29, 28, 23), Color.Parse("c97f22"));
            brush.Fill(Shape.Circle(26, 35, 2.6f), Palette.Cream);
        });
        yield return Draw("flake", 48, brush =>
        {
            var flake = Shape.Circle(24, 24, 5);
            for (int i = 0; i < 6; i++)
            {
                var (sin, cos) = MathF.SinCos(i * MathF.Tau / 6);
                flake |= Shape.Line(5, 24, 24, 24 + 21 * cos, 24 + 21 * sin);
            }
            brush.Fill(flake, Color.White);
        });
    }

    static (string, byte[]) Draw(string name, int size, Action<Brush> draw)
    {
        var picture = new Picture(size, size);
        var brush = new Brush(picture, 0, 0, size, size, 1);
        draw(brush);
        brush.Bleed();
        return ($"battle/effects/{name}.png", picture.ToPng());
    }

    /// With long and short points in turn.
    public static Shape Star(float middle, int points, float far, float near, float within)
    {
        var at = new float[points * 4];
        for (int i = 0; i < points * 2; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / points / 2 + .2f);
            float r = i % 2 == 1 ? within : i % 4 == 0 ? far : near;
            (at[i * 2], at[i * 2 + 1]) = (middle + r * cos, middle + r * sin);
        }
        return Shape.Polygon(at);
    }
}
