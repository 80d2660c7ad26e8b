using System.Globalization;
using System.Text;

namespace Pack;

/// Where one can sail to, as it looks from the boat: place_84, place_86, place_90. Simple shapes on a floor of facets, far ones first.
sealed class PlacePictures : Recipe
{
    const int Width = 336, Height = 192, Gap = 4;

    public override IEnumerable<(string Path, byte[] Bytes)> Make()
    {
        (string Name, Picture Picture)[] places = [("place_84", Beach(Crab)), ("place_86", Glacier()), ("place_90", Beach(Targets))];
        var sheet = new Picture(Width, places.Length * (Height + Gap));
        var parts = new StringBuilder("sprites\n");
        for (int i = 0; i < places.Length; i++)
        {
            for (int y = 0; y < Height; y++)
                for (int x = 0; x < Width; x++) sheet[x, i * (Height + Gap) + y] = places[i].Picture[x, y];
            parts.Append(CultureInfo.InvariantCulture, $"  - name={places[i].Name} texture=places_sheet rect=0,{i * (Height + Gap)},{Width},{Height}\n");
        }
        yield return ("common/ui/places_sheet.png", sheet.ToPng());
        yield return ("common/ui/places.spriteatlas", Encoding.UTF8.GetBytes(parts.ToString()));
    }

    const string Crab = """
        color #ee5a41
        at -3.4 .9 -6 scale 1.3 .8 1
        sphere 1 7 4
        at -5 1.3 -5 turn 0 0 30 scale .9 .5 .5
        sphere 1 5 3
        at -1.8 1.3 -5 turn 0 0 -30 scale .9 .5 .5
        sphere 1 5 3
        color #ffffff
        at -3.8 1.9 -5.2
        sphere .3 6 4
        at -3 1.9 -5.2
        sphere .3 6 4
        """;

    /// For the day's match, three in a row.
    const string Targets = """
        repeat 3 by 4.6 0 -.7
        color #8a5a3c
        at -5.2 0 -1 turn 0 0 12
        cylinder .14 .12 3 4
        at -4.2 0 -1 turn 0 0 -12
        cylinder .14 .12 3 4
        color #fff4dc
        at -4.7 2.9 -.9 turn 90 0 0
        cylinder 1.7 1.7 .2 12
        color #d8472e
        at -4.7 2.9 -.7 turn 90 0 0
        cylinder 1.25 1.25 .1 12
        color #fff4dc
        at -4.7 2.9 -.6 turn 90 0 0
        cylinder .8 .8 .1 10
        color #f2b84b
        at -4.7 2.9 -.5 turn 90 0 0
        cylinder .38 .38 .1 8
        """;

    static Picture Beach(string guests)
    {
        var view = new View(4, new(-.5f, -.62f, -.6f), Color.Parse("ffd7a0"), Color.Parse("b9b0b4"), Color.Parse("e9b98f"));
        view.Sky(Color.Parse("6fa9ac"), Color.Parse("f4c58c"));
        view.Draw.Polygon(Palette.Cream, [.. Enumerable.Range(0, 14).Select(i => new Vector2(84, 158) + 17 * new Vector2(MathF.Cos(i * MathF.Tau / 14), MathF.Sin(i * MathF.Tau / 14)))]);
        // A crescent that opens towards the boat.
        float Shore(Vector2 p) => Math.Max(Vector2.Distance(p, new(0, -4)) - 17, 10 - Vector2.Distance(p, new(3, 7)));
        view.Floor(p => Shore(p) switch
        {
            < -1.2f => Color.Parse("d9b88f").Lit(view.Draw.Random.Range(-.07f, .09f)),
            < .2f => Color.Parse("efe0c0"),
            < 2.4f => Color.Parse("57a9a8").Lit(view.Draw.Random.Range(-.05f, .08f)),
            _ => Color.Parse("2f7f88").Lit(view.Draw.Random.Range(-.16f, .06f)),
        });
        view.Put("""
            color #7d8a93
            at -9 -.4 -11 turn 0 30 -8 scale 2.6 3.4 2.2
            sphere 1 6 4
            at -12.4 -.3 -8.6 turn 0 80 8 scale 1.5 1.6 1.5
            sphere 1 5 3
            color #e8dcc4
            at 3 0 -10 turn 0 10 0
            limb 5  .5 0 0 0  .42 1.6 3.4 0  .1 5 6.4 0
            limb 5  .5 3.4 0 -2  .42 5 3 -2  .1 8 5.4 -2
            color #8a5a3c
            at 4 .1 7 turn 0 28 0
            extrude 1.9  -2.6 .9  2.3 1  3 1.4  2 -.2  -2 -.2
            color #4a3430
            at 4 .1 7
            cylinder .1 .06 5.2 5
            color #fff4dc
            at 4 .1 7 turn 0 22 0
            extrude .06  .2 1.4  2.6 1.5  .2 5
            """);
        view.Put(guests);
        return view.Draw.Finish();
    }

    static Picture Glacier()
    {
        var view = new View(9, new(.5f, -.7f, -.5f), Color.Parse("dfe8ff"), Color.Parse("93add6"), Color.Parse("35598a"));
        view.Sky(Color.Parse("12264a"), Color.Parse("35598a"));
        // Two curtains of light, brightest at their lower hem.
        foreach (var (from, high, hue) in new[] { (126f, 52f, Color.Parse("4fd69c")), (146f, 40f, Color.Parse("a565dc")) })
            for (int i = 0; i < 12; i++)
            {
                const float Wide = 28;
                float x = i * Wide;
                float Hem(float at) => from + 9 * MathF.Sin(at * .021f + high);
                foreach (float part in new[] { 1, .45f })
                    view.Draw.Polygon(hue.WithAlpha(i % 2 == 0 ? .3f : .42f), new(x, Hem(x)), new(x + Wide, Hem(x + Wide)), new(x + Wide, Hem(x + Wide) + high * part), new(x, Hem(x) + high * part));
            }
        static float Shore(Vector2 p) => Vector2.Distance(p, new(0, -3)) - 17 + 1.6f * MathF.Sin(p.X * .7f);
        view.Floor(p =>
        {
            if (Shore(p) > .4f) return Color.Parse("1c4a70").Lit(view.Draw.Random.Range(-.2f, .08f));
            if (Shore(p) > -1) return Color.Parse("66bccb");
            var ice = Color.Lerp(Color.Parse("9db9c6"), MathF.Sin(p.X * .5f + p.Y * .3f) > .3f ? Color.Parse("a6dccb") : Color.Parse("b4b2d8"), .5f).Lit(view.Draw.Random.Range(-.06f, .08f));
            return Color.Lerp(ice, Color.Parse("ffdd9e"), MathF.Exp(-Vector2.DistanceSquared(p, new(-3.6f, 3)) * .09f));
        });
        foreach (var (water, size) in new[] { (Color.Parse("66bccb"), 1), (Color.Parse("173f66"), .86f), (Color.Parse("245a80"), .45f) })
            view.Spot(water, [.. new Vector2[] { new(-4.2f, .3f), new(-2.2f, -2), new(1.4f, -2.4f), new(4.3f, -.9f), new(4, 1.5f), new(1.2f, 2.7f), new(-2.6f, 2.2f) }.Select(p => new Vector2(2.6f, 2.6f) + p * size)]);
        // Somebody large has just gone down again.
        view.Put("""
            color #3d6f98
            at 2.6 -.2 2.2 turn 0 -14 0
            extrude .5  -.5 0  -.35 1.6  -2.6 3.2  -2.3 3.7  -.6 3.2  0 2.7  .6 3.2  2.3 3.7  2.6 3.2  .35 1.6  .5 0
            color #94705a
            at 6 0 -8 turn 0 12 9
            extrude 2.6  -5 -.4  -5.2 2.4  -2.6 2  2 2.1  5.2 3.4  3.6 .2  2.4 -.6
            color #7d5f4c
            at 5.4 1 -8 turn 0 0 14
            limb 5  .25 0 0 0  .18 0 7 0
            color #c6cfd0
            at 5.4 1 -8 turn 0 0 14
            extrude .08  .1 6  2.4 4.6  1.4 2.6  1 3.4  .1 2.2
            color #6fa6bd
            at -9 -.3 -8 turn 8 20 -6
            lathe 5  1.7 0  1.5 2  0 6.4
            color #8cc4d4
            at -6.8 -.3 -7.4 turn 14 70 -20
            lathe 5  1.2 0  1 1.3  0 3.8
            color #5f94ae
            at -11.4 -.3 -7.6 turn 4 10 24
            lathe 5  1.3 0  1.1 1.2  0 3.6
            color #5a4436
            at -4.4 0 2.6
            limb 5  .16 0 0 0  .13 0 3.4 0
            limb 4  .1 0 3.2 0  .08 1 3.5 0
            """);
        view.Draw.Polygon(Color.Parse("ffe9a8"), new(129, 64), new(128, 73), new(134, 73), new(133, 64));
        return view.Draw.Finish();
    }

    /// The eye is above the boat, and looks over the place to the horizon.
    sealed class View(int seed, Vector3 light, Color sun, Color shade, Color haze)
    {
        const float Horizon = 126, Near = 2, Zoom = 255;
        static readonly Vector3 eye = new(0, 8.5f, 25);

        public readonly Facets Draw = new(Width, Height, seed);

        /// One that lies too near has no place in the picture.
        static Vector2? Seen(Vector3 p) =>
            eye.Z - p.Z is >= Near and var far ? new(Width / 2f + p.X * Zoom / far, Horizon + (p.Y - eye.Y) * Zoom / far) : null;

        public void Sky(Color top, Color below)
        {
            var rows = Enumerable.Range(0, 6).Select(i => Draw.Row(Horizon - 24 + i * 20, 7, .3f)).ToArray();
            Draw.Field(rows, p => Color.Lerp(below, top, Math.Clamp((p.Y - Horizon) / (Height - Horizon), 0, 1)).Lit(Draw.Random.Range(-.04f, .04f)));
        }

        public void Floor(Func<Vector2, Color> color)
        {
            const int Cells = 30;
            Vector3 At(int x, int z)
            {
                var stray = new RandomSource(seed * 1000 + z * 40 + x);
                // Facets grow towards the horizon as they do on the sea.
                float far = 2.4f + z * 1.05f + z * z * z * .004f, wide = Math.Max(1.7f, far * .075f);
                return new((x - Cells / 2 + stray.Range(-.25f, .25f)) * wide, 0, eye.Z - far * (1 + stray.Range(-.012f, .012f)));
            }
            for (int z = Cells; z-- > 0;)
                for (int x = 0; x < Cells; x++)
                {
                    Vector3 a = At(x, z), b = At(x, z + 1), c = At(x + 1, z + 1), d = At(x + 1, z);
                    Fill(a, b, c);
                    Fill(a, c, d);
                }

            void Fill(Vector3 a, Vector3 b, Vector3 c)
            {
                var middle = (a + b + c) / 3;
                Face(a, b, c, Hazy(color(new(middle.X, middle.Z)), middle));
            }
        }

        Color Hazy(Color color, Vector3 at) => Color.Lerp(color, haze, Math.Clamp((eye.Z - at.Z - 30) / 110, 0, .85f));

        void Face(Vector3 a, Vector3 b, Vector3 c, Color color)
        {
            if (Seen(a) is { } x && Seen(b) is { } y && Seen(c) is { } z) Draw.Triangle(x, y, z, color);
        }

        public void Spot(Color color, Vector2[] rim)
        {
            for (int i = 2; i < rim.Length; i++) Face(new(rim[0].X, 0, rim[0].Y), new(rim[i - 1].X, 0, rim[i - 1].Y), new(rim[i].X, 0, rim[i].Y), color);
        }

        public void Put(string shapes)
        {
            var mesh = ShapeBuilder.Read(shapes).Build();
            var corners = mesh.Vertices;
            var faces = mesh.Indices.Chunk(3).Select(face => (A: corners[face[0]].position, B: corners[face[1]].position, C: corners[face[2]].position, Own: corners[face[2]]));
            foreach (var (a, b, c, own) in faces.OrderByDescending(face => Vector3.Distance((face.A + face.B + face.C) / 3, eye)))
            {
                if (Vector3.Dot(own.Normal, eye - a) <= 0) continue;
                Color paint = own.color;
                float lit = Math.Max(0, -Vector3.Dot(own.Normal, Vector3.Normalize(light)));
                Color by = Color.Lerp(shade, sun, lit);
                Face(a, b, c, Hazy(new(paint.r * by.r, paint.g * by.g, paint.b * by.b), a));
            }
        }
    }
}
