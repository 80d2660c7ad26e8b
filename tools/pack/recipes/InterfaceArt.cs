using System.Globalization;
using System.Text;

namespace Pack;

/// Frames, buttons and icons of the interface, drawn into one sheet at twice their size on a 1080-line screen.
sealed partial class InterfaceArt : Recipe
{
    const int Width = 1024, Height = 1024, Gap = 4;
    const float Scale = 2;
    const float Corner = 14;

    readonly Picture sheet = new(Width, Height);
    readonly StringBuilder parts = new("sprites\n");
    int x = Gap, y = Gap, rowHeight;

    public override IEnumerable<(string Path, byte[] Bytes)> Make()
    {
        Frames();
        Icons();
        yield return ("builtin/ui/ui_sheet.png", sheet.ToPng());
        yield return ("builtin/ui/ui.spriteatlas", Encoding.UTF8.GetBytes(parts.ToString()));
        yield return ("builtin/ui/mouse.png", Mouse().ToPng());
        // The mini-game counts 720 lines where the interface counts 1080: the same parts, with corners to match.
        yield return ("cascade/panels/ui720.spriteatlas", Encoding.UTF8.GetBytes(parts.Replace("pixelsPerUnit=200", "pixelsPerUnit=300").ToString()));
    }

    /// An arrow's head, in the pixels of the screen. What it points at lies below the middle of its upper edge.
    static Picture Mouse()
    {
        const int Width = 25, Height = 31;
        var mouse = new Picture(Width, Height);
        var brush = new Brush(mouse, 0, 0, Width, Height, 1);
        var head = Shape.Polygon(12.5f, 28.5f, 22, 3.5f, 12.5f, 9, 3, 3.5f);
        brush.Fill(head.Grown(2), Color.Black);             // some systems add all of a soft edge's colour: any other would shine
        brush.Fill(head, Palette.Cream);
        brush.Fill(Shape.Polygon(12.5f, 28.5f, 22, 3.5f, 12.5f, 9), Palette.Cream.Lit(-.22f));
        return mouse;
    }

    /// Finds room for a part and writes it down. Sizes are units of the interface; the border is where stretching begins.
    void Part(string name, float width, float height, float border, Action<Brush> draw)
    {
        int w = (int)(width * Scale), h = (int)(height * Scale);
        if (x + w + Gap > Width) (x, y, rowHeight) = (Gap, y + rowHeight + Gap, 0);
        if (y + h + Gap > Height) throw new InvalidOperationException($"the sheet of icons is full: no room for \"{name}\"; make it higher");
        var brush = new Brush(sheet, x, y, w, h, Scale);
        draw(brush);
        brush.Bleed();
        string edge = (border * Scale).ToString(CultureInfo.InvariantCulture);
        parts.Append($"  - name={name} texture=ui_sheet rect={x},{y},{w},{h} border={edge},{edge},{edge},{edge} pixelsPerUnit={100 * Scale}\n");
        x += w + Gap;
        rowHeight = Math.Max(rowHeight, h);
    }

    // ---- frames and buttons

    void Frames()
    {
        Part("panel", 64, 64, 24, brush => Frame(brush, 64, Palette.Panel, Palette.Line));
        Part("panel_light", 64, 64, 24, brush => Frame(brush, 64, Palette.Panel.Lit(.09f), Palette.Line.Lit(.15f)));
        Part("note", 64, 64, 24, brush => Frame(brush, 64, Palette.Cream.Lit(-.04f), Palette.Gold));
        Part("button_main", 64, 64, 22, brush => Button(brush, 64, Palette.Coral));
        Part("button_quiet", 64, 64, 22, brush => Button(brush, 64, Palette.Line.Lit(-.25f)));
        Part("button_chosen", 64, 64, 22, brush =>
        {
            Button(brush, 64, Palette.Line.Lit(.12f));
            brush.Fill(Shape.Box(2.5f, 2.5f, 59, 59, Corner - 1.5f).Outline(3), Palette.Gold);
        });
        Part("input", 64, 64, 22, brush =>
        {
            var box = Shape.Box(1, 1, 62, 62, Corner);
            brush.Fill(box, Palette.DeepSea.Lit(-.2f));
            brush.Fill(Shape.Box(1, 1, 62, 58, Corner), Palette.DeepSea.Lit(.04f));         // lies deeper than its panel
            brush.Fill(box.Grown(-.75f).Outline(1.5f), Palette.Line.WithAlpha(.7f));
        });
        Part("input_focus", 64, 64, 22, brush => brush.Fill(Shape.Box(2, 2, 60, 60, Corner - 1).Outline(3), Palette.Gold));
        Part("bar_back", 32, 20, 9.5f, brush =>
        {
            brush.Fill(Shape.Box(0, 0, 32, 20, 10), Palette.DeepSea.WithAlpha(.85f));
            brush.Fill(Shape.Box(.75f, .75f, 30.5f, 18.5f, 9.25f).Outline(1.5f), Palette.Line);
        });
        Part("bar_fill", 32, 20, 9.5f, brush =>
        {
            brush.Fill(Shape.Box(3, 3, 26, 14, 7), Palette.Gold.Lit(-.12f), 3, Palette.Gold.Lit(.2f), 17);
            brush.Fill(Shape.Box(7, 12, 18, 2.5f, 1.25f), Palette.Cream.WithAlpha(.55f));
        });
        Part("round", 64, 64, 0, brush => brush.Fill(Shape.Circle(32, 32, 31.5f), Color.White));
        Part("sheet", 16, 16, 4, brush => brush.Fill(Shape.Box(1, 1, 14, 14, 1), Color.White));        // smooth when it lies askew
        Part("shade", 8, 64, 2, brush => brush.Fill(Shape.Box(-9, -9, 99, 99), Palette.DeepSea, 0, Palette.DeepSea.WithAlpha(0), 64));
    }

    /// Light comes from above: the upper edge catches it, the lower one lies in shade.
    static void Frame(Brush brush, float size, Color inside, Color line)
    {
        var box = Shape.Box(1, 1, size - 2, size - 2, Corner);
        brush.Fill(box, Palette.DeepSea.Lit(-.3f));
        brush.Fill(Shape.Box(1, 3, size - 2, size - 4, Corner), line.Lit(-.25f), 0, line.Lit(.1f), size);
        var field = Shape.Box(3.5f, 5.5f, size - 7, size - 9, Corner - 2.5f);
        brush.Fill(field, inside);
        brush.Fill(field - Shape.Box(3.5f, 3.5f, size - 7, size - 9, Corner - 2.5f), Palette.Quiet.WithAlpha(.28f));
    }

    /// A slab with a thick lower edge: it looks as if it could be pushed.
    static void Button(Brush brush, float size, Color color)
    {
        brush.Fill(Shape.Box(1, 1, size - 2, size - 2, Corner), color.Lit(-.5f));
        var top = Shape.Box(1, 6, size - 2, size - 7, Corner);
        brush.Fill(top, color.Lit(-.05f), 6, color.Lit(.1f), size);
        brush.Fill(top - Shape.Box(1, 3.5f, size - 2, size - 7, Corner), color.Lit(.45f));
    }

    // ---- icons, on a field of 100 × 100

    static readonly Color light = Palette.Cream, half = Palette.Sand, shade = Color.Parse("c9a66b"), ink = Palette.Panel;

    void Icon(string name, Action<Brush> draw) => Part(name, 64, 64, 0, brush => draw(brush));

    void Icons()
    {
        Icon("icon_gold", Gold);
        Icon("icon_gem", brush => Gem(brush, 0, 0, 1));
        Icon("icon_plus", brush => brush.Fill(Shape.Line(10, 14, 32, 50, 32) | Shape.Line(10, 32, 14, 32, 50), light));
        Icon("icon_settings", Settings);
        Icon("icon_back", brush => brush.Fill(Shape.Line(9, 39, 12, 19, 32, 39, 52), light));
        Icon("icon_close", brush => brush.Fill(Shape.Line(9, 16, 16, 48, 48) | Shape.Line(9, 16, 48, 48, 16), light));
        Icon("icon_fish", Fish);
        Icon("icon_bag", Bag);
        Icon("icon_task", Task);
        Icon("icon_trap", Trap);
        BattleIcons();
    }

    static void Gold(Brush brush)
    {
        Vector2 center = new(32, 32), sun = Vector2.Normalize(new(-1, 1.4f));
        brush.Fill(Shape.Circle(32, 32, 29), p =>
        {
            float facet = MathF.Floor(MathF.Atan2(p.Y - 32, p.X - 32) / MathF.Tau * 12) + .5f;
            var (sin, cos) = MathF.SinCos(facet / 12 * MathF.Tau);
            return Palette.Gold.Lit(.3f * Vector2.Dot(new(cos, sin), sun) - .1f);
        });
        brush.Fill(Shape.Circle(32, 32, 21.5f), p => Vector2.Dot(p - center, sun) > 0 ? Palette.Gold.Lit(.32f) : Palette.Gold.Lit(.18f));
        brush.Fill(Shape.Polygon(19, 32, 29, 41, 39, 36, 46, 42, 46, 22, 39, 28, 29, 23), shade.Lit(-.12f));
        brush.Fill(Shape.Circle(27, 34, 1.8f), Palette.Cream);
    }

    /// Its lower left corner, and how large it is of the whole field.
    internal static void Gem(Brush brush, float x, float y, float size)
    {
        var water = Color.Parse("5fd0c5");
        void Facet(float light, params float[] corners) =>
            brush.Fill(Shape.Polygon([.. corners.Select((at, i) => at * size + (i % 2 == 0 ? x : y))]), water.Lit(light));

        Facet(-.2f, 4, 40, 16, 56, 48, 56, 60, 40, 32, 6);
        Facet(.35f, 4, 40, 16, 56, 22, 40);
        Facet(.55f, 16, 56, 48, 56, 42, 40, 22, 40);
        Facet(.1f, 48, 56, 60, 40, 42, 40);
        Facet(.1f, 4, 40, 22, 40, 32, 6);
        Facet(-.05f, 22, 40, 42, 40, 32, 6);
    }

    static void Settings(Brush brush)
    {
        var wheel = Shape.Circle(32, 32, 20);
        for (int i = 0; i < 8; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 8);
            wheel |= Shape.Line(10, 32, 32, 32 + 23 * cos, 32 + 23 * sin);
        }
        wheel -= Shape.Circle(32, 32, 9);
        brush.Fill(wheel, p => p.Y - p.X > 0 ? light : half);
    }

    static void Fish(Brush brush)
    {
        brush.Fill(Shape.Polygon(44, 32, 61, 49, 57, 32, 61, 15), shade);
        brush.Fill(Shape.Polygon(3, 30, 22, 48, 48, 32, 22, 17), half);
        brush.Fill(Shape.Polygon(3, 30, 22, 48, 48, 32), light);
        brush.Fill(Shape.Polygon(22, 48, 32, 56, 37, 39), shade);
        brush.Fill(Shape.Circle(17, 35, 2.8f), ink);
    }

    static void Bag(Brush brush)
    {
        brush.Fill(Shape.Box(22, 40, 20, 20, 9).Outline(5), shade);
        brush.Fill(Shape.Box(8, 5, 48, 43, 10), half);
        brush.Fill(Shape.Box(8, 5, 48, 43, 10) & Shape.Box(0, 0, 32, 64), light);
        brush.Fill(Shape.Polygon(8, 42, 8, 30, 32, 22, 56, 30, 56, 42), shade);
        brush.Fill(Shape.Box(27, 18, 10, 12, 3), Palette.Gold);
    }

    static void Task(Brush brush)
    {
        brush.Fill(Shape.Box(10, 3, 44, 54, 6), half);
        brush.Fill(Shape.Box(10, 3, 44, 54, 6) & Shape.Polygon(0, 0, 0, 64, 54, 64), light);
        brush.Fill(Shape.Box(22, 51, 20, 10, 4), Palette.Gold);
        foreach (float row in new[] { 41f, 28, 15 })
        {
            brush.Fill(Shape.Line(3.6f, 17, row, 20, row - 3.5f, 25, row + 3.5f), Palette.Line);
            brush.Fill(Shape.Line(3.6f, 32, row, 46, row), shade);
        }
    }

    /// A fisher's trap with its catch: the way to the cascade.
    static void Trap(Brush brush)
    {
        brush.Fill(Shape.Box(20, 42, 24, 20, 10).Outline(4.5f), shade);
        brush.Fill(Shape.Box(5, 3, 54, 48, 8), half);
        brush.Fill(Shape.Box(5, 3, 54, 48, 8) & Shape.Polygon(0, 0, 0, 64, 54, 64), light);
        brush.Fill(Shape.Box(12, 9, 40, 36, 4), ink);
        foreach (var (x, y, color) in new[] { (22f, 18f, "69c241"), (42, 18, "f58d22"), (22, 36, "ee4a45"), (42, 36, "3b7df2") })
        {
            brush.Fill(Shape.Circle(x, y, 7.5f), Color.Parse(color));
            brush.Fill(Shape.Circle(x - 2, y + 2.5f, 2.2f), Palette.Cream.WithAlpha(.7f));
        }
    }
}
