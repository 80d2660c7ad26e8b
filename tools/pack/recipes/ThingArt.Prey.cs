/*
 * Paints the prey icons that Monsters registers through Thing. Strider, Ray, Tower and Crab are
 * whole bodies that several icons share in other colours; an icon becomes its own by what it fills
 * before the body, which then stands behind it, or after, which lies on top. These bodies finish
 * with PreyEyes, so a later shape may cover the eyes, and some icons then paint them again.
 * Coordinates run to about 64, with y upwards.
 */
namespace Pack;

// Prey: the outline from above, and the eyes.
sealed partial class ThingArt
{
    void Monsters()
    {
        Thing("monster_3001", brush => Strider(brush, Color.Parse("2f78e0"), Color.Parse("8fdcf5")));
        Thing("monster_3002", brush => Strider(brush, Color.Parse("e0405e"), Color.Parse("ffc2b4")));
        Thing("monster_3003", brush => Ray(brush, Color.Parse("8a55dc"), Color.Parse("ffd0ee")));
        Thing("monster_3094", brush =>
        {
            brush.Fill(Shape.Polygon(20, 18, 24, 2, 40, 2, 44, 18), wood.Lit(.15f));
            brush.Fill(Shape.Box(18, 14, 28, 5, 2), gold);
            Ray(brush, Color.Parse("cf5a9c"), Color.Parse("ffd9b8"));
        });
        Thing("monster_3004", brush => Tower(brush, Color.Parse("2fa882"), Color.Parse("e4f7de")));
        Thing("monster_3083", brush => Tower(brush, Color.Parse("4a6be0"), Color.Parse("e6dcff")));
        Thing("monster_3005", brush =>
        {
            Color ice = Color.Parse("1c86d4"), tip = Color.Parse("dff8ff");
            brush.Fill(Shape.Polygon(4, 8, 10, 20, 28, 20, 58, 14, 62, 6), Color.Parse("e0a05c"));
            brush.Fill(Shape.Line(3.5f, 12, 18, 8, 32) | Shape.Line(3.5f, 20, 18, 22, 31), Color.Parse("e0a05c"));
            foreach (var (x, y, wide) in new[] { (22f, 46f, 7f), (60, 42, 7), (41, 62, 9) })
            {
                // Pulls the feet together while the tips stay spread: tips at 22, 41 and 60 stand
                // on 26.4, 34 and 41.6.
                float low = 34 + (x - 41) * .4f;
                var crystal = Shape.Polygon(low - wide, 12, low + wide, 12, x + wide * .8f, y - 14, x, y, x - wide * .8f, y - 14);
                // The crystal is light to the left of a line a little beyond the middle of its
                // foot, x 37.7 for the central one. The 30 keeps the divisor above 0 for the left
                // crystal, where x - low is -4.4.
                brush.Fill(crystal, p => ice.Lit((p.X - low) / (x - low + 30) < .1f ? .2f : -.15f));
                brush.Fill(Shape.Polygon(x - wide * .8f, y - 14, x, y, x + wide * .8f, y - 14), tip);
            }
            PreyEyes(brush, 8, 22, 35);
        });
        Thing("monster_3025", brush => Crab(brush, Color.Parse("ee5a41"), Color.Parse("ffe9c9")));
        Thing("monster_3038", brush =>
        {
            Crab(brush, Color.Parse("ee5a41"), Color.Parse("ffe9c9"));
            // The plate hides the eyes that Crab drew at y 36, so a new pair goes on top of it, 3
            // higher.
            brush.Fill(Shape.Polygon(14, 30, 22, 52, 42, 52, 50, 30, 42, 26, 22, 26), p => Color.Parse("8b97a5").Lit(p.X < 32 ? .3f : 0));
            brush.Fill(Shape.Box(14, 28, 36, 4, 2), gold);
            PreyEyes(brush, 25, 39, 39);
        });
        Thing("monster_3081", brush =>
        {
            brush.Fill(Shape.Line(4, 44, 34, 60, 60), Color.Parse("dfe7ec"));
            Crab(brush, Color.Parse("4b3d74"), Color.Parse("b9b0e0"));
            brush.Fill(Shape.Box(16, 30, 32, 9, 3) | Shape.Polygon(16, 35, 2, 54, 8, 58, 20, 38), Color.Parse("ff6f59"));
            PreyEyes(brush, 26, 38, 35);
        });
        Thing("monster_3082", brush =>
        {
            foreach (float x in new[] { 24f, 32, 40 }) brush.Fill(Shape.Polygon(x - 3, 52, x - 3, 58, x, 63, x + 3, 58, x + 3, 52), gold);
            brush.Fill(Shape.Box(15, 34, 34, 20, 2), Color.Parse("7a6a3f").Lit(.1f));
            brush.Fill(Shape.Box(15, 46, 34, 4), gold.Lit(-.1f));
            Crab(brush, Color.Parse("a99a3e"), Color.Parse("f3ecc0"));
        });
        Thing("monster_3100", brush =>
        {
            // The keg and its fuse come before Crab, so the body hides the bottom of the keg and
            // it seems to ride behind.
            brush.Fill(Shape.Box(19, 28, 26, 28, 5), wood.Lit(.1f));
            brush.Fill(Shape.Box(19, 28, 9, 28, 4), wood.Lit(.35f));
            brush.Fill(Shape.Box(17, 48, 30, 3.6f), Color.Parse("4a5866"));
            brush.Fill(Shape.Line(2.6f, 34, 55, 40, 60), cream);
            Star(brush, 43, 59, 5, gold);
            Crab(brush, Color.Parse("b0683a"), Color.Parse("f2c89a"));
        });
        Thing("monster_3091", brush =>
        {
            Color shell = Color.Parse("3478e6");
            brush.Fill(Shape.Polygon(2, 10, 10, 24, 30, 22, 50, 10, 46, 4, 8, 4), Color.Parse("86b35c"));
            brush.Fill(Shape.Polygon(18, 14, 24, 40, 40, 44, 62, 52, 54, 22, 40, 8), p => shell.Lit(p.Y - p.X * .4f > 14 ? .22f : -.12f));
            // The shell's outline is repeated here to clip the three stripes with &, so a change
            // to the shell needs both lists changed.
            foreach (float at in new[] { 0f, 11, 22 }) brush.Fill(Shape.Polygon(18, 14, 24, 40, 40, 44, 62, 52, 54, 22, 40, 8) & Shape.Line(3.6f, 24 + at, 46, 38 + at, 4), cream);
            PreyEyes(brush, 8, 19, 26);
        });
        Thing("monster_3403", brush =>
        {
            brush.Fill(Shape.Polygon(36, 56, 64, 64, 64, 44, 36, 52), Color.Parse("ffe9a8").WithAlpha(.55f));
            brush.Fill(Shape.Polygon(23, 28, 27, 50, 37, 50, 41, 28), cream);
            // The sides of the band follow the taper of the wall, which stands at about x 25.4 at
            // y 41 and 26.3 at y 46.
            brush.Fill(Shape.Polygon(25.5f, 41, 26.5f, 46, 37.5f, 46, 38.5f, 41), Palette.Line);
            brush.Fill(Shape.Box(27, 50, 10, 7), Color.Parse("ffd257"));
            brush.Fill(Shape.Polygon(24, 57, 32, 64, 40, 57), Palette.Line);
            Crab(brush, Color.Parse("7c4a9c"), Color.Parse("e8c9a0"));
        });
        Thing("monster_3092", brush =>
        {
            Color sack = Color.Parse("c9a06a");
            brush.Fill(Shape.Polygon(14, 34, 18, 54, 28, 60, 38, 60, 48, 52, 50, 34), sack.Lit(-.1f));
            brush.Fill(Shape.Polygon(14, 34, 18, 54, 28, 60, 30, 34), sack.Lit(.25f));
            brush.Fill(Shape.Circle(39, 50, 5) | Shape.Circle(45, 45, 4.5f), gold);
            Crab(brush, Color.Parse("4a5f8a"), Color.Parse("cfd8ea"));
            brush.Fill(Shape.Box(17, 32, 30, 9, 3), ink);
            PreyEyes(brush, 26, 38, 36.5f);
        });
        // One head is asleep
        Thing("monster_3068", brush =>
        {
            Color skin = Color.Parse("3f8f86"), belly = Color.Parse("d9e8b8");
            // `lean` does three jobs: it bends the neck, picks the tones and, when above 0, closes
            // the eyes. The upright middle head is last so that it stands in front of the others.
            foreach (var (x, top, lean) in new[] { (14f, 40f, -7f), (50, 42, 7), (32, 52, 0) })
            {
                brush.Fill(Shape.Line(9, 32, 6, x - lean * .2f, 24, x, top), skin.Lit(lean < 0 ? .12f : lean > 0 ? -.22f : 0));
                brush.Fill(Shape.Polygon(x - 11, top - 3, x - 8, top + 7, x + 8, top + 7, x + 11, top - 3, x, top - 9), skin.Lit(lean > 0 ? -.05f : .18f));
                brush.Fill(Shape.Polygon(x - 7, top + 6, x - 4, top + 12, x - 1, top + 6), belly);
                brush.Fill(Shape.Polygon(x + 1, top + 6, x + 4, top + 12, x + 7, top + 6), belly);
                if (lean <= 0) PreyEyes(brush, x - 5, x + 5, top + 1);
                else brush.Fill(Shape.Line(2, x - 8, top + 1, x - 2, top + 1) | Shape.Line(2, x + 2, top + 1, x + 8, top + 1), ink);
            }
            // Filled after the heads, to cover the point 32, 6 where all three necks begin.
            brush.Fill(Shape.Polygon(10, 2, 16, 16, 32, 20, 48, 16, 54, 2), skin.Lit(-.1f));
            brush.Fill(Shape.Polygon(22, 2, 25, 14, 32, 17, 39, 14, 42, 2), belly);
        });
        Thing("monster_3805", brush =>
        {
            Color shell = Color.Parse("c98a3a");
            Crab(brush, Color.Parse("b05a3c"), cream);
            brush.Fill(Shape.Box(16, 34, 32, 14), shell.Lit(-.15f));
            brush.Fill(Shape.Polygon(16, 48, 20, 58, 44, 58, 48, 48), shell.Lit(.15f));
            foreach (float x in new[] { 19f, 41 }) brush.Fill(Shape.Box(x, 34, 4, 24), gold);
            brush.Fill(Shape.Box(28, 43, 8, 9, 2), gold.Lit(.3f));
        });
    }

    /// <summary>
    /// Both pupils are shifted right and down, so the two eyes look the same way; the shift of
    /// about 1.1 plus the radius 2.6 stays within the white's 5. Equal `left` and `right` paint one
    /// eye twice, which is how Strider gets its profile.
    /// </summary>
    static void PreyEyes(Brush brush, float left, float right, float y)
    {
        foreach (float x in new[] { left, right })
        {
            brush.Fill(Shape.Circle(x, y, 5), Color.White);
            brush.Fill(Shape.Circle(x + .8f, y - .8f, 2.6f), ink.Lit(-.5f));
        }
    }

    static void Strider(Brush brush, Color body, Color fin)
    {
        brush.Fill(Shape.Line(4, 27, 20, 24, 4) | Shape.Line(4, 37, 20, 40, 4), body.Lit(-.45f));
        brush.Fill(Shape.Polygon(48, 30, 63, 42, 62, 16), fin.Lit(-.1f));
        brush.Fill(Shape.Polygon(20, 42, 30, 62, 46, 40), fin);
        // This darker fill is the whole body; the next one covers its upper part, above the line
        // from 2, 28 to 52, 30, in a lighter tone. Legs and fins come earlier so that their roots
        // are hidden.
        brush.Fill(Shape.Polygon(2, 28, 16, 43, 38, 44, 52, 30, 38, 16, 14, 16), body.Lit(-.15f));
        brush.Fill(Shape.Polygon(2, 28, 16, 43, 38, 44, 52, 30), body.Lit(.15f));
        brush.Fill(Shape.Polygon(2, 28, 10, 24, 16, 17, 14, 16), fin.Lit(.4f));
        PreyEyes(brush, 17, 17, 32);
    }

    static void Ray(Brush brush, Color hide, Color rim)
    {
        brush.Fill(Shape.Line(3.5f, 32, 20, 36, 8, 46, 2), hide.Lit(-.2f));
        brush.Fill(Shape.Polygon(2, 38, 24, 54, 40, 54, 62, 38, 38, 18, 26, 18), rim);
        brush.Fill(Shape.Polygon(9, 38, 25, 51, 32, 51, 32, 20, 27, 20), hide.Lit(.16f));
        brush.Fill(Shape.Polygon(55, 38, 39, 51, 32, 51, 32, 20, 37, 20), hide.Lit(-.12f));
        PreyEyes(brush, 26, 38, 50);
    }

    static void Tower(Brush brush, Color shell, Color band)
    {
        brush.Fill(Shape.Polygon(4, 8, 10, 20, 28, 20, 58, 14, 62, 6), Color.Parse("c9a06a"));
        brush.Fill(Shape.Line(3.5f, 12, 18, 8, 32) | Shape.Line(3.5f, 20, 18, 22, 31), Color.Parse("c9a06a"));
        for (int i = 0; i < 4; i++)
        {
            // Half widths narrow upwards: the first ring goes from 21 to 16.8 and the next starts
            // at 16.4, at y 23.5, which leaves a small step. The fourth ends at 3, at y 58; a
            // fifth would make `high` negative and cross its sides.
            float y = 12 + i * 11.5f, low = 21 - i * 4.6f, high = low - 4.2f;
            var ring = Shape.Polygon(40 - low, y, 40 + low, y, 40 + high, y + 11.5f, 40 - high, y + 11.5f);
            brush.Fill(ring, p => shell.Lit(p.X < 38 ? .2f : -.15f));
            // The & trims a bar 3 high to the slope of the ring.
            brush.Fill(ring & Shape.Box(0, y, 64, 3), band);
        }
        PreyEyes(brush, 8, 22, 35);
    }

    static void Crab(Brush brush, Color body, Color tip)
    {
        foreach (int side in new[] { -1, 1 })
        {
            // Measures from the middle of the body: X(12) is 20 on the left and 44 on the right,
            // so one set of numbers makes both sides.
            float X(float x) => 32 + side * x;
            brush.Fill(Shape.Line(3.6f, X(12), 20, X(24), 18, X(27), 6) | Shape.Line(3.6f, X(8), 16, X(16), 12, X(17), 3), body.Lit(-.35f));
            brush.Fill(Shape.Line(6, X(14), 26, X(24), 30), body.Lit(-.15f));
            brush.Fill(Shape.Polygon(X(17), 30, X(31), 28, X(31), 42, X(26), 48, X(25), 38, X(18), 46), body.Lit(side < 0 ? .2f : -.05f));
            brush.Fill(Shape.Polygon(X(26), 48, X(31), 42, X(28), 38) | Shape.Polygon(X(18), 46, X(21.5f), 42, X(18), 38), tip);
        }
        // Comes after the limbs to hide where they join. The eyes sit on its upper edge and reach
        // from y 31 to 41, so a shape that an icon lays over the crab at that height touches them.
        brush.Fill(Shape.Polygon(12, 26, 22, 36, 42, 36, 52, 26, 42, 12, 22, 12), body.Lit(-.18f));
        brush.Fill(Shape.Polygon(12, 26, 22, 36, 42, 36, 52, 26, 32, 24), body.Lit(.18f));
        PreyEyes(brush, 26, 38, 36);
    }
}
