/*
 * Paints the backgrounds for the title and loading windows, the moving pieces of the title and the
 * frames of a short clip, and hands them out from Make as pairs of path and bytes. Dusk and Depth
 * build a scene on one Facets canvas from back to front, so the order of their calls decides what
 * covers what. Their helpers take random numbers from that same canvas; one draw more or less
 * shifts the values that later helpers get. Shadow and Boat fill a small Picture through a Brush
 * instead. AnglerClip renders Depth repeatedly with the angler and the shoal moved.
 */
namespace Pack;

/// The pictures behind the login and the loading window: the sea at dusk, and below it.
sealed partial class SeaPictures : Recipe
{
    /// <summary>
    /// The scenes are laid out in these units with y growing upwards from the bottom edge: the sky
    /// lies above Horizon, and the light in Depth hangs at Height + 60. Depth keeps to them even
    /// when it asks for a canvas 256 across.
    /// </summary>
    const int Width = 1920, Height = 1080;

    /// <summary>
    /// Being an iterator, it paints a picture only when the caller asks for that entry, so stopping
    /// early saves the remaining work.
    /// </summary>
    public override IEnumerable<(string Path, byte[] Bytes)> Make()
    {
        yield return ("builtin/ui/bg_login.png", Dusk().ToPng());
        yield return ("builtin/ui/title_boat.png", Boat().ToPng());
        yield return ("builtin/ui/title_shadow.png", Shadow().ToPng());
        yield return ("builtin/ui/bg_loading_bg.png", Depth().ToPng());
        foreach (var place in CascadePlaces()) yield return place;
        foreach (var picture in AnglerClip()) yield return picture;
    }

    // ---- dusk

    const float Horizon = 470;
    static readonly Vector2 sun = new(1270, Horizon + 84);

    /// <summary>
    /// The sky starts 20 below Horizon, and the sea, whose first row lies on that line, then covers
    /// the strip. The high ridge with few peaks must come before the low one, or it would hide it.
    /// </summary>
    static Picture Dusk()
    {
        var draw = new Facets(Width, Height, 7);
        Sky(draw);
        Islands(draw, 0, 150, Palette.Line.Lit(.1f), 3);
        Islands(draw, 0, 78, Palette.Panel.Lit(.1f), 6);
        Sea(draw);
        Rocks(draw, 0, 330, 250);
        Rocks(draw, Width, 460, 320);
        return draw.Finish();
    }

    static void Sky(Facets draw)
    {
        (float Up, Color Color)[] bands =
            [(0, Color.Parse("ffb765")), (.17f, Color.Parse("e8977a")), (.36f, Color.Parse("7f8f97")), (.55f, Palette.Line), (1, Palette.DeepSea.Lit(.04f))];
        // Rows run from 450 to 1106 in steps of 82, past both the horizon and the top edge, so
        // that uneven rows leave no bare strip.
        var rows = Enumerable.Range(0, 9).Select(i => draw.Row(Horizon - 20 + i * 82, 17, .3f)).ToArray();
        draw.Field(rows, p =>
        {
            float up = (p.Y - Horizon) / (Height - Horizon), glow = MathF.Exp(-Vector2.Distance(p, sun) / 330);
            // Finds the two bands around `up`: .4 passes .17 and .36 and stops at band 3, a fifth
            // of the way from the third colour to the fourth. The bound keeps points above the top
            // edge on the last pair.
            int band = 1;
            while (band < bands.Length - 1 && up > bands[band].Up) band++;
            var (below, above) = (bands[band - 1], bands[band]);
            var color = Color.Lerp(below.Color, above.Color, (up - below.Up) / (above.Up - below.Up));
            return Color.Lerp(color, Palette.Cream, glow * .75f).Lit(draw.Random.Range(-.05f, .05f));
        });
        Disc(draw, sun, 78, Palette.Cream.WithAlpha(.35f));
        Disc(draw, sun, 58, Palette.Cream);
        foreach (var (x, y, size) in new[] { (330f, 850f, 210f), (1180, 930, 130), (1620, 800, 240), (1480, 660, 120) }) Cloud(draw, new(x, y), size);
    }

    static void Disc(Facets draw, Vector2 center, float radius, Color color)
    {
        Span<Vector2> rim = stackalloc Vector2[18];
        for (int i = 0; i < rim.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / rim.Length);
            rim[i] = center + radius * new Vector2(cos, sin);
        }
        draw.Polygon(color, rim);
    }

    /// <summary>
    /// The four pieces are translucent and meet along shared edges; an overlap would show as a
    /// denser patch. They reach from -1 to 1.05 sizes, so size 210 gives a cloud about 430 wide.
    /// </summary>
    static void Cloud(Facets draw, Vector2 at, float size)
    {
        var warm = Color.Parse("f3c9a0");
        Vector2 P(float x, float y) => at + new Vector2(x, y) * size;
        draw.Polygon(warm.WithAlpha(.55f), P(-1, 0), P(-.55f, .13f), P(-.1f, .2f), P(.1f, 0));
        draw.Polygon(warm.Lit(.25f).WithAlpha(.6f), P(-.1f, .2f), P(.4f, .12f), P(.55f, 0), P(.1f, 0));
        draw.Polygon(warm.Lit(-.2f).WithAlpha(.45f), P(-1, 0), P(.1f, 0), P(-.3f, -.06f));
        draw.Polygon(warm.Lit(-.1f).WithAlpha(.5f), P(.1f, 0), P(1.05f, 0), P(.4f, -.05f), P(-.3f, -.06f));
    }

    /// A ridge of peaks: the sides that face the sun are warm.
    static void Islands(Facets draw, float drop, float height, Color color, int count)
    {
        float x = -80;
        while (x < Width + 80)
        {
            float half = draw.Random.Range(.5f, 1.15f) * Width / count / 2, tall = height * draw.Random.Range(.35f, 1f);
            Vector2 peak = new(x + half, Horizon + drop + tall), ridge = new(x + half * draw.Random.Range(.9f, 1.3f), Horizon + drop);
            Vector2 left = new(x, Horizon + drop), right = new(x + half * 2, Horizon + drop);
            // A peak to the left of the sun is bright on its right face, and one to the right of
            // it the other way round.
            bool lit = peak.X < sun.X;
            var (bright, dark) = (Color.Lerp(color, Palette.Gold, .22f), color.Lit(-.12f));
            draw.Triangle(left, peak, ridge, lit ? dark : bright);
            draw.Triangle(ridge, peak, right, lit ? bright : dark);
            draw.Triangle(peak, right, new(x + half * 1.5f, Horizon + drop + tall * .62f), lit ? bright.Lit(.1f) : dark.Lit(-.1f));
            // A peak is 2 halves wide, so a step of 1.2 overlaps the next one and 2.6 leaves a gap
            // of open horizon.
            x += half * draw.Random.Range(1.2f, 2.6f);
        }
    }

    /// Facets grow towards the viewer; below the sun they carry its light.
    static void Sea(Facets draw)
    {
        var rows = new List<Vector2[]>();
        // The steps grow with depth: rows fall at 470, 447, 422, 395 and so on, down to about
        // -127, well under the bottom edge.
        for (float depth = 0; depth < 1.25f; depth += .045f + depth * .09f)
            rows.Add(draw.Row(Horizon - depth * (Horizon + 40), 26, depth == 0 ? 0 : .34f));
        draw.Field([.. rows], p =>
        {
            float near = Math.Clamp((Horizon - p.Y) / Horizon, 0, 1);
            var water = Color.Lerp(Palette.Line.Lit(.12f), Palette.DeepSea, MathF.Sqrt(near)).Lit(draw.Random.Range(-.12f, .09f));
            // The sun's track fades over 70 units to either side at the horizon, at full strength,
            // and over 280 at the bottom, at a quarter of it. The random factor in the next step
            // breaks it into glints.
            float path = MathF.Exp(-MathF.Abs(p.X - sun.X) / (70 + near * 210)) * (1 - near * .75f);
            return Color.Lerp(water, Color.Parse("ffd79a"), path * draw.Random.Range(.15f, 1f));
        });
    }

    // What moves on the title is a picture of its own; `title_sea.prefab` puts them together.

    /// Something large passes below the surface.
    static Picture Shadow()
    {
        var picture = new Picture(800, 224);
        var brush = new Brush(picture, 0, 0, picture.Width, picture.Height, 1);
        // Takes x, y pairs, so the count must be even or p[1] throws. With x from -1 to 1.32 the
        // body spans 15 to 781 of the 800 pixels, and y is squashed to .42.
        Shape Part(params float[] at) => Shape.Polygon([.. at.Chunk(2).Select(p => new Vector2(345, 112) + new Vector2(p[0], p[1] * .42f) * 330)]);
        brush.Fill(Part(-1, 0, -.72f, .24f, -.25f, .36f, .3f, .22f, .86f, 0, .3f, -.24f, -.25f, -.34f, -.72f, -.22f)
            | Part(.8f, 0, 1.32f, .46f, 1.14f, 0, 1.32f, -.4f) | Part(-.2f, .33f, .18f, .72f, .16f, .25f) | Part(-.3f, -.32f, .05f, -.75f, .05f, -.3f), Palette.DeepSea.Lit(-.75f));
        brush.Bleed();
        return picture;
    }

    static Picture Boat()
    {
        const int scale = 2;
        var picture = new Picture(180 * scale, 180 * scale);
        var brush = new Brush(picture, 0, 0, picture.Width, picture.Height, scale);
        void Part(Color color, params float[] at) => brush.Fill(Shape.Polygon([.. at.Chunk(2).Select(p => new Vector2(84 + p[0], 24 + p[1]))]), color);
        Part(Color.Parse("4a3430"), -3, 12, 3, 12, 3, 140, -1, 140);
        Part(Palette.Cream, 7, 26, 7, 134, 66, 34);
        Part(Palette.Sand, 7, 26, 7, 134, 30, 30);
        Part(Palette.Sand.Lit(-.15f), -6, 30, -6, 118, -46, 36);
        // The hull comes after the mast, whose foot at y 12 it hides up to about 23.
        Part(Color.Parse("7a4a34"), -66, 20, -46, -6, 44, -6, 72, 26);
        Part(Color.Parse("a86a43"), -66, 20, 0, 12, 72, 26, 0, 6);
        brush.Fill(Shape.Circle(154, 62, 20), Palette.Gold.WithAlpha(.25f));
        brush.Fill(Shape.Circle(154, 62, 7), Palette.Gold);
        brush.Bleed();
        return picture;
    }

    /// A heap of boulders in a lower corner.
    static void Rocks(Facets draw, float corner, float reach, float height)
    {
        float side = corner == 0 ? 1 : -1;
        for (int i = 0; i < 7; i++)
        {
            // The slots come as 0, 3, 6, 2, 5, 1, 4, so near and far stones cover one another in
            // mixed order, while the height factor falls from 1.05 at the corner towards .25.
            float along = (i * 3 % 7 + draw.Random.Value) / 7;         // not in a row
            Stone(draw, new(corner + side * along * reach, -40), height * (1.05f - along * .8f) * draw.Random.Range(.75f, 1.1f));
        }
    }

    static void Stone(Facets draw, Vector2 at, float size)
    {
        Color color = Palette.DeepSea.Lit(.07f), evening = Color.Parse("e8977a");
        // P gives a new random point on every call, so the six corners are taken once and kept;
        // calling it again inside a triangle would pull neighbouring facets apart.
        Vector2 P(float x, float y) => at + new Vector2(x + draw.Random.Range(-.1f, .1f), y + draw.Random.Range(-.08f, .08f)) * size;
        Vector2 left = P(-.85f, 0), shoulder = P(-.6f, .62f), top = P(-.05f, 1), slope = P(.5f, .66f), right = P(.85f, 0), middle = P(.05f, .42f);
        draw.Triangle(left, shoulder, middle, color.Lit(-.15f));
        draw.Triangle(shoulder, top, middle, color.Lit(.08f));
        draw.Triangle(top, slope, middle, Color.Lerp(color, evening, .42f));
        draw.Triangle(slope, right, middle, Color.Lerp(color, evening, .2f));
        draw.Triangle(left, middle, right, color.Lit(-.35f));
    }

    // ---- below the surface

    /// Two seconds in which the angler snaps at the shoal, and falls back.
    static IEnumerable<(string Path, byte[] Bytes)> AnglerClip()
    {
        const int count = 24;
        string[] names = [.. Enumerable.Range(0, count).Select(i => $"angler_{i:00}")];
        // The rate is half of count, so changing count makes the motion finer or coarser but keeps
        // the length. An odd count rounds the rate down.
        yield return ("clips/angler/angler.video", System.Text.Encoding.UTF8.GetBytes($"rate = {count / 2}\npictures = {string.Join(", ", names)}\n"));
        for (int i = 0; i < count; i++)
        {
            // Half a sine wave: after squaring it is 0 at i = 0, .5 at 6, 1 at 12 and .017 at 23,
            // so the step back to the first picture is small. Squaring also makes the start
            // gentle.
            float snap = MathF.Sin(i * MathF.PI / count);
            yield return ($"clips/angler/{names[i]}.png", Depth(snap * snap, 256).ToPng());
        }
    }

    /// `snap`: how far the angler has come out, from 0 to 1.
    static Picture Depth(float snap = 0, int across = Width)
    {
        // The number of random draws below does not depend on `snap`, so frames that begin with
        // the same random state differ only in the angler and the shoal. A draw made for some
        // values of `snap` only would make weed and bubbles jump about.
        var draw = new Facets(Width, Height, 21, across);
        Vector2 light = new(640, Height + 60);
        var rows = Enumerable.Range(0, 12).Select(i => draw.Row(-40 + i * 108, 18, .32f)).ToArray();
        draw.Field(rows, p =>
        {
            float up = p.Y / Height, glow = MathF.Exp(-Vector2.Distance(p, light) / 420);
            return Color.Lerp(Color.Lerp(Palette.DeepSea.Lit(-.35f), Palette.Line, up * up), Palette.Quiet.Lit(.3f), glow * .8f).Lit(draw.Random.Range(-.07f, .05f));
        });
        foreach (var (x, width, slant) in new[] { (420f, 70f, -260f), (560, 110, -90), (730, 60, 70), (860, 120, 260) })
            draw.Polygon(Palette.Cream.WithAlpha(.07f), new(x, Height), new(x + width, Height), new(x + width * 3 + slant, 160), new(x + slant, 160));

        Hills(draw, 190, 150, Palette.Panel.Lit(-.1f));
        // At snap 1 the angler has come 420 to the left and the shoal has fled 180, so the gap
        // closes by 240.
        Angler(draw, new(1400 - 420 * snap, 590 + 30 * snap), 330);
        for (int i = 0; i < 26; i++)
        {
            // 2.4 radians is close to the golden angle, so the fish spread in a loose spiral and
            // do not line up in spokes.
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            Vector2 at = new Vector2(560 - 180 * snap, 560) + new Vector2(cos * 1.7f, sin) * (30 + i * 7) * (1 + .35f * snap);
            Swimmer(draw, at, draw.Random.Range(20f, 34f), Palette.Sand.Lit(-.1f), Palette.Cream);
        }
        Hills(draw, 60, 130, Palette.DeepSea);
        for (int i = 0; i < 22; i++) Weed(draw, new(draw.Random.Range(0f, Width), draw.Random.Range(-10f, 60f)), draw.Random.Range(70f, 190f));
        for (int i = 0; i < 40; i++)
            Disc(draw, new(draw.Random.Range(0f, Width), draw.Random.Range(120f, Height)), draw.Random.Range(1.5f, 6f), Palette.Cream.WithAlpha(.3f));
        return draw.Finish();
    }

    /// A fish that swims to the left.
    static void Swimmer(Facets draw, Vector2 at, float size, Color below, Color above)
    {
        Vector2 P(float x, float y) => at + new Vector2(x, y) * size;
        draw.Polygon(below, P(-1, 0), P(.75f, 0), P(.2f, -.26f), P(-.4f, -.34f));
        draw.Polygon(above, P(-1, 0), P(-.45f, .34f), P(.15f, .28f), P(.75f, 0));
        draw.Triangle(P(.62f, 0), P(1.15f, .4f), P(.98f, 0), below);
        draw.Triangle(P(.62f, 0), P(.98f, 0), P(1.15f, -.36f), above);
        draw.Triangle(P(-.25f, .32f), P(.2f, .56f), P(.2f, .26f), below);
        Disc(draw, P(-.66f, .07f), .045f * size, Palette.DeepSea.Lit(-.6f));
    }

    /// It has teeth, and a lantern for those who like light.
    static void Angler(Facets draw, Vector2 at, float size)
    {
        Color skin = Palette.Panel.Lit(.06f), dark = Palette.DeepSea.Lit(-.5f);
        Vector2 P(float x, float y) => at + new Vector2(x, y) * size;
        Vector2 upper = P(-.92f, .12f), lower = P(-.98f, -.28f), corner = P(-.3f, -.04f), brow = P(-.66f, .46f), crown = P(-.2f, .68f), hump = P(.34f, .5f),
            root = P(.86f, .06f), belly = P(.36f, -.46f), chin = P(-.34f, -.62f), flank = P(.12f, .05f);

        draw.Triangle(P(.78f, .08f), P(1.34f, .5f), P(1.16f, .04f), skin.Lit(-.25f));
        draw.Triangle(P(.78f, .02f), P(1.16f, .04f), P(1.3f, -.4f), skin.Lit(-.4f));
        draw.Triangle(crown, P(.22f, .96f), hump, skin.Lit(-.3f));
        draw.Polygon(dark, upper, corner, lower);
        draw.Triangle(upper, brow, corner, skin);
        draw.Triangle(brow, crown, corner, skin.Lit(.12f));
        draw.Triangle(crown, flank, corner, skin.Lit(.03f));
        draw.Triangle(crown, hump, flank, skin.Lit(.16f));
        draw.Triangle(hump, root, flank, skin.Lit(.02f));
        draw.Triangle(root, belly, flank, skin.Lit(-.25f));
        draw.Triangle(flank, belly, corner, skin.Lit(-.14f));
        draw.Triangle(corner, belly, chin, skin.Lit(-.32f));
        draw.Triangle(lower, corner, chin, skin.Lit(-.2f));
        draw.Triangle(P(.02f, -.1f), P(.42f, -.3f), P(.36f, .02f), skin.Lit(.2f));
        for (int i = 0; i < 6; i++)
        {
            Vector2 gum = Vector2.Lerp(upper, corner, i / 6.5f + .03f), jaw = Vector2.Lerp(lower, corner, i / 6.5f + .06f);
            float tooth = (.13f - i * .014f) * size;
            draw.Triangle(gum, gum + new Vector2(.07f * size, -.02f * size), gum + new Vector2(.045f * size, -tooth), Palette.Cream);
            draw.Triangle(jaw, jaw + new Vector2(.07f * size, .025f * size), jaw + new Vector2(.03f * size, tooth * 1.1f), Palette.Sand);
        }
        Disc(draw, P(-.5f, .3f), .085f * size, Palette.Cream);
        Disc(draw, P(-.52f, .3f), .045f * size, dark);

        Vector2[] rod = [P(-.4f, .58f), P(-.62f, .92f), P(-.96f, 1.02f), P(-1.2f, .84f)];
        for (int i = 1; i < rod.Length; i++)
        {
            // `across` is at right angles to the segment. Half widths run 7 to 4.9, 5 to 3.5 and 3
            // to 2.1, so one piece begins about as wide as the last ended. Two equal neighbours in
            // `rod` would give NaN.
            var across = Vector2.Normalize(new Vector2(rod[i - 1].Y - rod[i].Y, rod[i].X - rod[i - 1].X)) * (9 - i * 2);
            draw.Polygon(skin.Lit(-.1f), rod[i - 1] - across, rod[i - 1] + across, rod[i] + across * .7f, rod[i] - across * .7f);
        }
        foreach (var (radius, glow) in new[] { (150f, .06f), (95, .1f), (52, .2f), (24, 1) }) Disc(draw, rod[^1], radius, Palette.Gold.Lit(.3f).WithAlpha(glow));
    }

    static void Hills(Facets draw, float y, float height, Color color)
    {
        var foot = draw.Row(-60, 14, 0);
        var ridge = draw.Row(y, 14, .3f);
        var middle = draw.Row(y * .4f, 14, .3f);
        // Only the ridge gets this extra unevenness, and it must have it before Field runs. Row
        // returns an array, which lets Y be changed in place; the elements of a List could not be.
        for (int i = 0; i < ridge.Length; i++) ridge[i].Y += draw.Random.Range(-.5f, .5f) * height;
        draw.Field([foot, middle, ridge], p => color.Lit(draw.Random.Range(-.18f, .1f)));
    }

    static void Weed(Facets draw, Vector2 at, float tall)
    {
        var color = (draw.Random.Value < .3f ? Palette.Gold.Lit(-.45f) : Palette.Line.Lit(-.3f)).Lit(draw.Random.Range(-.2f, .1f));
        for (int leaf = -1; leaf <= 1; leaf++)
        {
            // For tall 100 the side leaves end 30 out, give or take 12, and 72 up; `bend` pushes
            // their middle out by 10 so that they curve.
            Vector2 tip = at + new Vector2(leaf * tall * .3f + draw.Random.Range(-12f, 12f), tall * (leaf == 0 ? 1 : .72f)), bend = Vector2.Lerp(at, tip, .5f) + new Vector2(leaf * 10, 0);
            draw.Triangle(at - new Vector2(5, 0), bend, tip, color);
            draw.Triangle(at + new Vector2(7, 0), bend, tip, color.Lit(.12f));
        }
    }
}
