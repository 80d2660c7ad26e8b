namespace Pack;

/// What the interface of the hunt needs besides the lobby's: round buttons, marks and skills.
sealed partial class InterfaceArt
{
    void BattleIcons()
    {
        Part("round_quiet", 128, 128, 0, brush => Round(brush, Palette.Line.Lit(-.25f)));
        // Takes the colour of its state
        Part("round_white", 160, 160, 0, brush => Round(brush, new Color(.9f, .9f, .9f), 80));
        // The rim of the picture, for his own wounds
        Part("rim", 96, 96, 46, brush => brush.Fill(Shape.Box(0, 0, 96, 96), p =>
        {
            float inside = MathF.Min(MathF.Min(p.X, 96 - p.X), MathF.Min(p.Y, 96 - p.Y));
            return Color.White.WithAlpha(MathF.Pow(Math.Clamp(1 - inside / 46, 0, 1), 1.6f));
        }));
        Part("mark_down", 48, 48, 0, brush =>
        {
            brush.Fill(Shape.Polygon(3, 40, 45, 40, 24, 3), Palette.DeepSea);
            brush.Fill(Shape.Polygon(9, 36, 39, 36, 24, 10), Color.White);
        });
        Part("bar_white", 32, 20, 9.5f, brush =>
        {
            brush.Fill(Shape.Box(3, 3, 26, 14, 7), new Color(.84f, .84f, .84f), 3, Color.White, 17);
            brush.Fill(Shape.Box(7, 12, 18, 2.5f, 1.25f), Palette.Cream.WithAlpha(.55f));
        });
        Part("tap", 64, 64, 0, brush => brush.Fill(Shape.Circle(32, 32, 26).Outline(6), Color.White));
        Icon("icon_plus", brush => brush.Fill(Shape.Line(10, 14, 32, 50, 32) | Shape.Line(10, 32, 14, 32, 50), light));
        Icon("icon_minus", brush => brush.Fill(Shape.Line(10, 14, 32, 50, 32), light));
        Icon("icon_flake", brush =>
        {
            for (int i = 0; i < 3; i++)
            {
                var (sin, cos) = MathF.SinCos(i * MathF.PI / 3 + MathF.PI / 2);
                Vector2 way = new(cos, sin), side = new(-sin, cos), middle = new(32, 32);
                brush.Fill(Shape.Line(6, 32 - way.X * 27, 32 - way.Y * 27, 32 + way.X * 27, 32 + way.Y * 27), p => p.Y - p.X > 0 ? light : half);
                foreach (float end in new[] { -1f, 1 })
                {
                    Vector2 at = middle + way * end * 16, left = at + way * end * 9 + side * 9, right = at + way * end * 9 - side * 9;
                    brush.Fill(Shape.Line(4.5f, left.X, left.Y, at.X, at.Y, right.X, right.Y), light);
                }
            }
            brush.Fill(Shape.Circle(32, 32, 5), Palette.Gold);
        });
        Icon("icon_heart", brush =>
        {
            var heart = Shape.Circle(21, 40, 14) | Shape.Circle(43, 40, 14) | Shape.Polygon(8.5f, 34, 32, 6, 55.5f, 34, 32, 46);
            brush.Fill(heart, p => p.X < 32 ? Palette.Coral.Lit(.18f) : Palette.Coral.Lit(-.1f));
            brush.Fill(Shape.Circle(19, 43, 4.5f), Palette.Cream);
        });
        Icon("icon_volley", brush =>
        {
            Arrow(brush, 10, 14, 22, 56, half);
            Arrow(brush, 54, 14, 42, 56, half);
            Arrow(brush, 32, 6, 32, 60, light);
        });
        Icon("icon_storm", brush =>
        {
            brush.Fill(Shape.Polygon(36, 62, 14, 30, 29, 30, 22, 2, 50, 38, 34, 38, 46, 62), p => p.X + p.Y * .3f < 42 ? light : Palette.Gold);
        });
        Icon("icon_aim", brush =>
        {
            var mark = Shape.Circle(32, 32, 20).Outline(6);
            foreach (var (x, y) in new[] { (0f, 1f), (0, -1), (1, 0), (-1, 0) }) mark |= Shape.Line(6, 32 + x * 16, 32 + y * 16, 32 + x * 28, 32 + y * 28);
            brush.Fill(mark, light);
            brush.Fill(Shape.Circle(32, 32, 5.5f), Palette.Gold);
        });
    }

    static void Arrow(Brush brush, float x0, float y0, float x1, float y1, Color color)
    {
        Vector2 from = new(x0, y0), to = new(x1, y1), way = Vector2.Normalize(to - from), side = new(way.Y, -way.X);
        var neck = to - way * 15;
        brush.Fill(Shape.Line(5, x0, y0, neck.X, neck.Y), shade);
        Vector2 a = neck + side * 9 - way * 3, b = neck - side * 9 - way * 3;
        brush.Fill(Shape.Polygon(to.X, to.Y, a.X, a.Y, neck.X, neck.Y, b.X, b.Y), color);
        Vector2 c = from + side * 6 - way * 3, d = from - side * 6 - way * 3, e = from + way * 9;
        brush.Fill(Shape.Polygon(e.X, e.Y, c.X, c.Y, from.X, from.Y, d.X, d.Y), Palette.Coral);
    }

    static void Round(Brush brush, Color color, float middle = 64)
    {
        float r = middle - 1;
        brush.Fill(Shape.Circle(middle, middle, r), color.Lit(-.5f));
        var top = Shape.Circle(middle, middle + 3, r - 3);
        brush.Fill(top, color.Lit(-.05f), 6, color.Lit(.1f), middle * 2);
        brush.Fill(top - Shape.Circle(middle, middle, r - 3), color.Lit(.45f));
    }
}
