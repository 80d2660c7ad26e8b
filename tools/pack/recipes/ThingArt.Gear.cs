/*
 * Paints the icons for bows, heroes, pets and bow skills on a square of about 64 units with y
 * upwards. Weapons, Heroes, Pets and Skills hand Thing a name and a function that fills shapes on
 * its brush; later fills lie over earlier ones, so the order of the lines is part of the drawing.
 * Bow, Shoulders, Eyes and Arrow draw what several icons have in common. Much of the shading fills
 * an outline and then part of it again in another tone, so points that the two share must be moved
 * together.
 */
namespace Pack;

// What a hunter sails out with, and what his bow can do.
sealed partial class ThingArt
{
    // ---- weapons

    void Weapons()
    {
        Thing("weapon_30000", brush => Bow(brush, wood, gold, 7));
        Thing("weapon_30001", brush =>
        {
            Bow(brush, bone, Palette.Line.Lit(.1f), 10);
            // Sign mirrors the two bands about the middle of the bow: 15 gives ends at y 13.6 and
            // 15.2, and -15 the same below. A stroke 10 wide and about 2.5 long lies across the
            // limb, not along it.
            foreach (float at in new[] { -15f, 15 }) brush.Fill(Shape.Line(10, Turned(-7.4f, at - 1.4f * MathF.Sign(at), -5.4f, at + .2f * MathF.Sign(at))), Palette.Line.Lit(.12f));
        });
        Thing("weapon_30002", brush =>
        {
            Bow(brush, Palette.Line.Lit(.05f), copper, 8);
            // The alpha falls from .5 in the middle to 0 at the rim. Centre and 19 must match the
            // circle, or the glow ends in a hard edge or the alpha drops below 0.
            brush.Fill(Shape.Circle(45, 22, 19), p => gold.WithAlpha(.5f * (1 - Vector2.Distance(p, new(45, 22)) / 19)));
            // The lantern is not passed through Turned, so it hangs upright from a leaning bow.
            brush.Fill(Shape.Line(2.4f, 45, 38, 45, 30), copper.Lit(-.3f));
            brush.Fill(Shape.Polygon(35, 28, 45, 36, 55, 28), copper);
            brush.Fill(Shape.Box(38, 13, 14, 15), Color.Parse("ffe9a8"));
            brush.Fill(Shape.Box(45, 13, 7, 15), Color.Parse("ffd257"));
            brush.Fill(Shape.Box(36, 9.5f, 18, 4.5f, 1), copper.Lit(-.25f));
        });
    }

    /// Upright, the belly to the left, leaning a little.
    static void Bow(Brush brush, Color limb, Color tip, float width)
    {
        // These are x, y pairs from the upper tip round to the lower one, before turning. The
        // parts of the bow go through Turned, so they keep together when its angle changes.
        float[] arc = [13, 29, 8, 22, -4, 17, -12, 9, -15, 0, -12, -9, -4, -17, 8, -22, 13, -29];
        brush.Fill(Shape.Line(1.8f, Turned(13, 29, 13, -29)), cream);
        brush.Fill(Shape.Line(width, Turned(arc)), limb.Lit(-.3f));
        // Only the even entries, the x values, move: at width 7 a light stroke 3.5 wide lies 1.4
        // to the left of the limb's middle.
        brush.Fill(Shape.Line(width * .5f, Turned([.. arc.Select((v, i) => i % 2 == 0 ? v - width * .2f : v)])), limb.Lit(.25f));
        brush.Fill(Shape.Line(width + 2.5f, Turned(-14, 6, -14.8f, 0, -14, -6)), Palette.Panel.Lit(.08f));
        brush.Fill(Shape.Line(width * .8f, Turned(11, 26, 13.5f, 30)) | Shape.Line(width * .8f, Turned(11, -26, 13.5f, -30)), tip);
    }

    /// <summary>
    /// Turns by -.42, about 24 degrees clockwise, shrinks to .94 and moves the origin to 33, 32.5:
    /// the tip 13, 29 lands at 55.3, 52.4. An odd count throws at the last pair. The result must be
    /// a new array, because Bow reads `arc` again after turning it.
    /// </summary>
    static float[] Turned(params float[] at)
    {
        var (sin, cos) = MathF.SinCos(-.42f);
        var turned = new float[at.Length];
        for (int i = 0; i < at.Length; i += 2) (turned[i], turned[i + 1]) = (33 + .94f * (at[i] * cos - at[i + 1] * sin), 32.5f + .94f * (at[i] * sin + at[i + 1] * cos));
        return turned;
    }

    // ---- heroes: head and shoulders

    void Heroes()
    {
        Thing("hero_1", brush =>
        {
            Shoulders(brush, coat, cream);
            brush.Fill(Shape.Box(19, 16, 26, 24, 9), Color.Parse("4a2f26"));
            brush.Fill(Shape.Polygon(21, 36, 43, 36, 42, 23, 36, 16, 28, 16, 22, 23), skin);
            brush.Fill(Shape.Polygon(32, 36, 43, 36, 42, 23, 36, 16, 32, 16), skin.Lit(-.12f));
            Eyes(brush, 27, 37, 28);
            brush.Fill(Shape.Polygon(2, 38, 14, 43, 50, 43, 62, 38, 48, 33, 16, 33), Palette.Sand.Lit(-.2f));
            brush.Fill(Shape.Polygon(2, 38, 14, 44, 50, 44, 62, 38, 32, 36), Color.Parse("fbe7b4"));
            brush.Fill(Shape.Polygon(17, 42, 21, 56, 32, 60, 43, 56, 47, 42), Color.Parse("fbe7b4"));
            brush.Fill(Shape.Polygon(32, 42, 32, 60, 43, 56, 47, 42), Color.Parse("fbe7b4").Lit(-.16f));
            brush.Fill(Shape.Polygon(17, 41, 18.5f, 47, 45.5f, 47, 47, 41), Color.Parse("d8604c"));
            brush.Fill(Shape.Polygon(44, 44, 56, 50, 58, 62, 50, 56), cream);
        });
        Thing("hero_2", brush =>
        {
            Shoulders(brush, Color.Parse("3c6270"), copper);
            brush.Fill(Shape.Box(14, 9, 36, 8, 4), copper.Lit(-.25f));
            Lobe(brush, 32, 35, 24, copper);
            brush.Fill(Shape.Circle(32, 33, 15), copper.Lit(-.4f));
            brush.Fill(Shape.Circle(32, 33, 12), Color.Parse("1b5566"));
            brush.Fill(Shape.Polygon(23, 38, 41, 38, 41, 26, 35, 22, 29, 22, 23, 26), skin);
            Eyes(brush, 28, 36, 32);
            brush.Fill(Shape.Polygon(23, 30, 28, 27.5f, 32, 28.5f, 36, 27.5f, 41, 30, 39, 23, 32, 20.5f, 25, 23), cream);
            brush.Fill(Shape.Line(2.4f, 25.5f, 35.5f, 30, 36) | Shape.Line(2.4f, 38.5f, 35.5f, 34, 36), cream);
            // The & cuts the shine to the glass, and it comes after the face so that the face
            // seems to be behind it.
            brush.Fill(Shape.Circle(32, 33, 12) & Shape.Polygon(18, 34, 30, 50, 36, 50, 20, 26), Color.White.WithAlpha(.35f));
            for (int i = 0; i < 8; i++)
            {
                // The half step puts the first rivet at 22.5 degrees, so none sits straight above
                // or beside the glass. At 17.5 from the centre they clear the dark ring of radius
                // 15 by .6.
                var (sin, cos) = MathF.SinCos((i + .5f) * MathF.Tau / 8);
                brush.Fill(Shape.Circle(32 + cos * 17.5f, 33 + sin * 17.5f, 1.9f), copper.Lit(.55f));
            }
            brush.Fill(Shape.Box(27, 56, 10, 6, 2), copper.Lit(-.1f));
        });
    }

    static void Shoulders(Brush brush, Color cloth, Color collar)
    {
        brush.Fill(Shape.Polygon(4, 1, 10, 13, 24, 18, 40, 18, 54, 13, 60, 1), cloth.Lit(-.22f));
        brush.Fill(Shape.Polygon(4, 1, 10, 13, 24, 18, 32, 18, 32, 1), cloth.Lit(.12f));
        brush.Fill(Shape.Polygon(24, 18, 40, 18, 32, 3), collar);
    }

    /// <summary>
    /// One y serves both eyes, which suits faces seen from the front; pet_2 and pet_3 are seen from
    /// the side and fill their single eye themselves.
    /// </summary>
    static void Eyes(Brush brush, float left, float right, float y)
    {
        brush.Fill(Shape.Circle(left, y, 2), ink);
        brush.Fill(Shape.Circle(right, y, 2), ink);
    }

    // ---- pets: small dark eyes, for white ones are prey's

    void Pets()
    {
        Thing("pet_1", brush =>
        {
            Color hide = Color.Parse("a89e72"), frill = Color.Parse("4b8f8b");
            brush.Fill(Shape.Polygon(6, 30, 4, 48, 18, 44, 20, 60, 32, 48, 44, 60, 46, 44, 60, 48, 58, 30, 46, 16, 18, 16), frill);
            brush.Fill(Shape.Polygon(6, 30, 4, 48, 18, 44, 20, 60, 32, 48, 32, 16, 18, 16), frill.Lit(.25f));
            brush.Fill(Shape.Polygon(32, 46, 46, 38, 50, 24, 42, 9, 32, 5, 22, 9, 14, 24, 18, 38), hide.Lit(-.15f));
            brush.Fill(Shape.Polygon(32, 46, 32, 5, 22, 9, 14, 24, 18, 38), hide.Lit(.15f));
            brush.Fill(Shape.Polygon(17, 19, 32, 24, 47, 19, 42, 9, 32, 5, 22, 9), cream);
            Eyes(brush, 22, 42, 31);
            brush.Fill(Shape.Circle(28, 19, 1.3f) | Shape.Circle(36, 19, 1.3f), hide.Lit(-.55f));
        });
        Thing("pet_2", brush =>
        {
            Color night = Color.Parse("2b3f52"), beak = Color.Parse("ee8a3a");
            brush.Fill(Shape.Polygon(14, 2, 10, 24, 16, 46, 28, 58, 42, 56, 50, 42, 52, 22, 46, 2), night);
            brush.Fill(Shape.Polygon(14, 2, 10, 24, 16, 46, 28, 58, 28, 2), night.Lit(.22f));
            brush.Fill(Shape.Polygon(24, 2, 20, 20, 28, 30, 42, 30, 48, 18, 44, 2), cream);
            brush.Fill(Shape.Polygon(26, 32, 24, 46, 34, 52, 44, 46, 44, 32, 34, 28), cream.Lit(-.06f));
            brush.Fill(Shape.Polygon(38, 46, 50, 46, 62, 34, 50, 28, 39, 30), beak);
            brush.Fill(Shape.Polygon(38, 38, 62, 34, 50, 28, 39, 30), beak.Lit(-.25f));
            brush.Fill(Shape.Polygon(39, 46, 44, 46, 44, 29, 39, 30), Color.Parse("f7d774"));
            brush.Fill(Shape.Circle(33, 42, 2.4f), ink);
            brush.Fill(Shape.Polygon(28, 45, 33, 48, 38, 45, 33, 46), ink.Lit(.2f));
        });
        Thing("pet_3", brush =>
        {
            Color shell = Color.Parse("5b7a4e"), hide = Color.Parse("c9b27a"), iron = Color.Parse("4a5866");
            brush.Fill(Shape.Polygon(2, 20, 10, 28, 20, 24, 16, 8, 8, 8), hide.Lit(-.2f));
            brush.Fill(Shape.Polygon(42, 8, 44, 22, 54, 20, 54, 6), hide.Lit(-.25f));
            brush.Fill(Shape.Polygon(44, 18, 50, 30, 60, 30, 63, 22, 56, 15), hide);
            brush.Fill(Shape.Circle(56, 24, 1.9f), ink);
            // The shell covers the inner ends of the legs and the neck, so it has to follow them;
            // the barrel in turn lies over the shell.
            brush.Fill(Shape.Polygon(6, 16, 10, 30, 22, 40, 36, 40, 47, 30, 51, 16), shell.Lit(-.12f));
            brush.Fill(Shape.Polygon(6, 16, 10, 30, 22, 40, 24, 26, 16, 16), shell.Lit(.35f));
            brush.Fill(Shape.Polygon(24, 26, 22, 40, 36, 40, 38, 26, 30, 18), shell.Lit(.12f));
            brush.Fill(Shape.Box(4, 12, 49, 6, 3), bone.Lit(-.1f));
            brush.Fill(Shape.Line(15, 20, 42, 42, 54), iron.Lit(-.2f));
            brush.Fill(Shape.Line(6, 18, 45, 41, 57.5f), iron.Lit(.3f));
            brush.Fill(Shape.Line(18, 41, 53.5f, 43, 54.5f), iron);
            brush.Fill(Shape.Circle(45, 55.5f, 5), ink.Lit(-.3f));
        });
    }

    // ---- skills of the bow

    void Skills()
    {
        Thing("skill_301", brush =>
        {
            brush.Fill(Shape.Circle(38, 38, 20).Outline(5.5f), Palette.Sand);
            brush.Fill(Shape.Line(10, 8, 8, 42, 42), Palette.Line.Lit(-.25f));
            Arrow(brush, 4, 4, 60, 60, cream, 1.35f);
        });
        Thing("skill_302", brush =>
        {
            Arrow(brush, 22, 60, 10, 24, Palette.Sand);
            Arrow(brush, 60, 58, 48, 22, Palette.Sand);
            Arrow(brush, 42, 56, 28, 8, cream);
            foreach (var (x, y) in new[] { (9f, 14f), (47, 12), (28, 2.5f) }) brush.Fill(Shape.Box(x - 8, y - 1.5f, 16, 3, 1.5f), gold.WithAlpha(.9f));
        });
        Thing("skill_303", brush =>
        {
            Arrow(brush, 32, 4, 6, 46, Palette.Sand);
            Arrow(brush, 32, 4, 58, 46, Palette.Sand);
            // The straight arrow is last so that its feathers cover those of the other two at the
            // common start.
            Arrow(brush, 32, 4, 32, 61, cream);
        });
        // Away from here, with the tide
        Thing("skill_step", brush =>
        {
            brush.Fill(Shape.Line(7, 6, 14, 16, 20, 26, 14, 36, 20, 46, 14, 58, 20), Palette.Quiet);
            brush.Fill(Shape.Line(6, 12, 34, 20, 48, 34, 53, 48, 44), cream);
            brush.Fill(Shape.Polygon(60, 32, 42, 38, 54, 54), cream);
        });
    }

    static void Arrow(Brush brush, float x0, float y0, float x1, float y1, Color color, float width = 1)
    {
        // `way` is the unit vector from tail to tip and `side` is at right angles to it. Equal
        // ends would give NaN, so the two points must differ.
        Vector2 from = new(x0, y0), to = new(x1, y1), way = Vector2.Normalize(to - from), side = new(way.Y, -way.X);
        var neck = to - way * 13 * width;
        // For an arrow from 0, 0 to 50, 0 of width 1, the neck is at x 37 and the barbs at x 34,
        // 8.5 to either side; the neck lies ahead of them, which notches the head.
        Vector2 a = neck + side * 8.5f * width - way * 3, b = neck - side * 8.5f * width - way * 3;
        brush.Fill(Shape.Line(4.4f * width, x0, y0, neck.X, neck.Y), Color.Parse("c9a66b"));
        brush.Fill(Shape.Polygon(to.X, to.Y, a.X, a.Y, neck.X, neck.Y, b.X, b.Y), color);
        // The feathers are notched at `from` in the same way and reach 9 widths forward. With the
        // 13 of the head, an arrow shorter than 22 widths would have the two overlap.
        Vector2 c = from + side * 5.5f * width - way * 2, d = from - side * 5.5f * width - way * 2, e = from + way * 9 * width;
        brush.Fill(Shape.Polygon(e.X, e.Y, c.X, c.Y, from.X, from.Y, d.X, d.Y), Color.Parse("d8604c"));
    }
}
