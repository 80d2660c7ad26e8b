namespace Engine;

/// Written text. It is laid out in canvas units, the same on every screen, and drawn with glyphs of the screen's own pixels.
public class Text : Graphic, ILayoutSize
{
    static readonly TextLayout layout = new();

    string content = "";
    Font? typeface;
    int size = 24, lettersSeen = int.MaxValue;
    bool isBold, isItalic, tags = true;
    float spacing = 1;
    TextAnchor anchor = TextAnchor.UpperLeft;
    HorizontalOverflow across = HorizontalOverflow.Wrap;
    VerticalOverflow down = VerticalOverflow.Truncate;

    float drawnPixels = 1, seenPixels;
    int generation;
    Vector2? preferred;
    float preferredFor;

    [Authored]
    public string text
    {
        get => content;
        set
        {
            lettersShown = int.MaxValue;
            value ??= "";
            if (content == value) return;
            content = value;
            Reset();
        }
    }

    /// How much of the text can be seen yet; the rest has its place already. A new text is seen whole.
    public int lettersShown { get => lettersSeen; set { if (lettersSeen != value) { lettersSeen = value; SetVerticesDirty(); } } }

    [Authored] public Font font { get => typeface.Live ?? Font.System; set { if (!ReferenceEquals(typeface, value)) { typeface = value; Reset(); } } }
    [Authored] public int fontSize { get => size; set { if (size != value) { size = value; Reset(); } } }
    [Authored] public bool bold { get => isBold; set { if (isBold != value) { isBold = value; Reset(); } } }
    [Authored] public bool italic { get => isItalic; set { if (isItalic != value) { isItalic = value; Reset(); } } }

    /// Whether <color=#..>, <size=..>, <b> and <i> are read or shown.
    [Authored] public bool richText { get => tags; set { if (tags != value) { tags = value; Reset(); } } }
    [Authored] public float lineSpacing { get => spacing; set { if (spacing != value) { spacing = value; Reset(); } } }
    [Authored] public TextAnchor alignment { get => anchor; set { if (anchor != value) { anchor = value; SetVerticesDirty(); } } }
    [Authored] public HorizontalOverflow horizontalOverflow { get => across; set { if (across != value) { across = value; Reset(); } } }
    [Authored] public VerticalOverflow verticalOverflow { get => down; set { if (down != value) { down = value; SetVerticesDirty(); } } }

    public override Texture? mainTexture => World.Current.Part<GlyphAtlas>().Texture;

    /// Every character in its place, for effects that go letter by letter. Tags have no rune. Good until another text is set.
    public ReadOnlySpan<TextLayout.Letter> Letters
    {
        get
        {
            layout.Set(content, Style);
            return layout.Letters;
        }
    }

    TextStyle Style => new(font, size, isBold, isItalic, tags, spacing);

    void Reset()
    {
        preferred = null;
        SetVerticesDirty();
        SetLayoutDirty();
    }

    // ---- sizes, at any time

    /// Of the text on lines as long as they like.
    public float preferredWidth => Measure(float.PositiveInfinity).X;

    /// At the present width.
    public float preferredHeight => Measure(across == HorizontalOverflow.Wrap ? rectTransform.rect.width : float.PositiveInfinity).Y;

    public float GetMin(int axis) => 0;
    public float GetPreferred(int axis) => axis == 0 ? preferredWidth : preferredHeight;
    public float GetFlexible(int axis) => -1;

    Vector2 Measure(float width)
    {
        if (preferred is { } known && (preferredFor == width || preferredFor > width && known.X <= width)) return known;
        layout.Set(content, Style, width);
        preferredFor = width;
        preferred = new(layout.Width, layout.Height);
        return preferred.Value;
    }

    // ---- the mesh

    internal override Snap Snap => Snap.Whole;

    internal override Rect ExpectedBounds
    {
        get
        {
            var r = rectTransform.rect;
            if (across == HorizontalOverflow.Wrap && down == VerticalOverflow.Truncate) return r;
            float width = across == HorizontalOverflow.Wrap ? 0 : content.Length * size;
            var lines = 1 + content.AsSpan().Count('\n') + (across == HorizontalOverflow.Wrap ? (int)(content.Length * size / Math.Max(r.width, size)) : 0);
            var height = lines * Style.LineHeight;
            return new(r.x - width, r.y - height, r.width + width * 2, r.height + height * 2);
        }
    }

    /// Sees to it that the glyphs have the pixels they are shown with, once these stand still: while a window grows into
    /// its place, the glyphs of its final size grow with it. False while there is more to come.
    internal bool Sharpen(float atRest, float now)
    {
        var still = seenPixels == now;
        seenPixels = now;
        var want = now == atRest || still ? now : VerticesDirty ? atRest : drawnPixels;
        if (drawnPixels != want || generation != World.Current.Part<GlyphAtlas>().Generation) VerticesDirty = true;
        drawnPixels = want;
        return want == now;
    }

    /// Every character yields a quad, blanks, line feeds and tags too: effects count on it.
    protected override void BuildMesh(MeshBuilder vh)
    {
        var atlas = World.Current.Part<GlyphAtlas>();
        generation = atlas.Generation;
        if (content.Length == 0) return;

        var box = rectTransform.rect;
        var style = Style;
        layout.Set(content, style, across == HorizontalOverflow.Wrap ? box.width : float.PositiveInfinity);
        var lines = layout.Lines;
        if (down == VerticalOverflow.Truncate)
            while (lines.Length > 1 && lines[^1].Top + lines[^1].Height > box.height + size * .25f) lines = lines[..^1];

        var height = lines[^1].Top + lines[^1].Height;
        var top = box.yMax - ((int)anchor / 3) switch { 0 => 0, 1 => (box.height - height) / 2, _ => box.height - height };
        Color32 plain = color;
        foreach (ref readonly var line in lines)
        {
            var left = ((int)anchor % 3) switch { 0 => 0, 1 => (box.width - line.Width) / 2, _ => box.width - line.Width };
            // Whole pixels from the lower left corner, which the canvas puts on one.
            var start = MathF.Round(left * drawnPixels);
            var baseline = MathF.Round((top - line.Baseline - box.y) * drawnPixels);
            for (var i = line.Start; i < line.End; i++)
            {
                ref readonly var letter = ref layout.Letters[i];
                Add(vh, atlas, letter, start + MathF.Round(letter.X * drawnPixels), baseline, box.Min, letter.Color is { } c ? c with { a = (byte)(c.a * plain.a / 255) } : plain, i < lettersSeen);
            }
        }
    }

    void Add(MeshBuilder vh, GlyphAtlas atlas, in TextLayout.Letter letter, float x, float y, Vector2 corner, Color32 ink, bool isShown)
    {
        GlyphAtlas.Slot glyph = default;
        var pixels = atlas.DrawnSize(letter.Size * drawnPixels);
        if (letter.Rune > ' ') glyph = atlas.Get(font.Chain(letter.Bold), letter.Rune, pixels);
        if (!isShown) glyph = default;                          // drawn already: what fills by and by is ready when it begins
        var zoom = letter.Size * drawnPixels / pixels;
        if (Math.Abs(zoom - 1) < .2f) zoom = 1;                 // only sizes beyond the atlas are stretched
        var min = new Vector2(x + glyph.Left * zoom, y + glyph.Bottom * zoom);
        var max = min + new Vector2(glyph.Width, glyph.Height) * zoom;
        var uv = new Vector2(glyph.X, glyph.Y) / atlas.Size;
        var slant = letter.Italic ? (max.Y - min.Y) * .2f / drawnPixels : 0;
        vh.AddQuad(min / drawnPixels + corner, max / drawnPixels + corner, uv, uv + new Vector2(glyph.Width, glyph.Height) / atlas.Size, ink, slant);
    }

    /// The place before the character with this index, in the space of the rectangle: where a caret stands. For one line.
    internal float CaretAt(int index)
    {
        layout.Set(content, Style);
        var letters = layout.Letters;
        if (letters.Length == 0 || index <= 0) return 0;
        return index < letters.Length ? letters[index].X : letters[^1].X + letters[^1].Width;
    }

    /// The character boundary nearest to a distance from the start of the line.
    internal int IndexAt(float x)
    {
        layout.Set(content, Style);
        var letters = layout.Letters;
        for (var i = 0; i < letters.Length; i++)
            if (letters[i].Rune != 0 && x < letters[i].X + letters[i].Width / 2) return i;
        return letters.Length;
    }
}
