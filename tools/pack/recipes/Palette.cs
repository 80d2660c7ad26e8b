namespace Pack;

/// The colours of everything that is drawn here.
static class Palette
{
    public static readonly Color
        DeepSea = Color.Parse("0b2a36"), Panel = Color.Parse("12414f"), Line = Color.Parse("2f7a84"),
        Sand = Color.Parse("e9d3a1"), Gold = Color.Parse("f2b84b"), Coral = Color.Parse("ff6f59"),
        Cream = Color.Parse("fff4dc"), Quiet = Color.Parse("a9c6c4");

    /// Nearer to white or, below 0, to its own colour in the shade.
    public static Color Lit(this Color color, float by) => Color.Lerp(color, by > 0 ? Color.White.WithAlpha(color.a) : color * inShade, Math.Abs(by));

    static readonly Color inShade = new(.34f, .27f, .42f);
}
