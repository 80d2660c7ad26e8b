/*
 * Draws labels and windows from the calls of one frame. Gui only passes calls on to the GuiPainter
 * of the current world, which adds quads to one mesh and starts a new part when texture or clip
 * changes. Rows run inside the call that takes them and place themselves by the shared pen, inside
 * and clip. Draw has to come after the frame's callbacks, since it hands the mesh over and empties
 * it.
 */
namespace Engine;

/// Drawn anew in every frame from `OnGui`, above everything else: labels and small windows for development. Points have
/// their origin at the upper left.
public static class Gui
{
    const int DefaultSize = 14;

    static GuiPainter Painter => World.Current.Part<GuiPainter>();

    public static void Label(Rect area, string text, Color color, int size = DefaultSize) =>
        Painter.Text(text, new Vector2(area.x, area.y), area.width, color, size);

    /// A window that can be dragged by its title. Answers where it is now. Rows are laid out one below the other.
    public static Rect Window(int id, Rect area, Action rows, string title) => Painter.Window(id, area, rows, title);

    // ---- rows of a window

    public static void Row(string text, Color color) => Painter.Row(text, color);
    public static bool Button(string text) => Painter.Button(text, Color.White);
    public static bool Toggle(bool on, string text) => Painter.Button(text, on ? Color.Yellow : Color.Gray) ? !on : on;

    /// What follows stands in one line.
    public static void Horizontal(Action rows) => Painter.Horizontal(rows);

    /// Takes the wheel while the pointer is over it. Answers how far it is scrolled now.
    public static Vector2 Scroll(Vector2 position, float height, Action rows) => Painter.Scroll(position, height, rows);
}

/// Turns the calls of one frame into one mesh.
sealed class GuiPainter : IDisposable
{
    const int RowSize = 14, Indent = 6, TitleHeight = 20;

    static readonly Color32 paper = new Color(.05f, .08f, .1f, .82f), title = new Color(.1f, .3f, .36f, .95f);

    readonly CanvasBatch batch = new() { Overlay = true, Order = int.MaxValue, Name = "gui" };
    readonly MeshBuilder mesh = new();
    readonly TextLayout layout = new();
    Vector2 pen;
    Rect inside;
    /// <summary>
    /// Already turned by Up, so it can go into parts as it is; pen and inside are not.
    /// </summary>
    Rect? clip;
    bool sideways;
    /// <summary>
    /// Id of the window on the move, -1 for none; no window may therefore use -1 as its id.
    /// </summary>
    int dragged = -1;

    static int Height => World.Current.Display.Height;

    /// From the upper left, as everything here is told.
    static Vector2 Pointer => new(World.Current.Input.PointerPosition.X, Height - World.Current.Input.PointerPosition.Y);

    /// <summary>
    /// Measures from the lower edge, as the mesh does: at Height 600, y 10 and height 20 become y
    /// 570.
    /// </summary>
    static Rect Up(Rect r) => new(r.x, Height - r.y - r.height, r.width, r.height);

    public void Text(string text, Vector2 at, float width, Color color, int size)
    {
        var style = new TextStyle(Font.System, size, false, false, true, 1);
        layout.Set(text, style, width);
        var atlas = World.Current.Part<GlyphAtlas>();
        foreach (ref readonly var line in layout.Lines)
            foreach (ref readonly var letter in layout.Letters[line.Start..line.End])
            {
                if (letter.Rune <= ' ') continue;
                var glyph = atlas.Get(style.Font.Chain(letter.Bold), letter.Rune, atlas.DrawnSize(letter.Size));
                var min = new Vector2(MathF.Round(at.X + letter.X) + glyph.Left, MathF.Round(Height - at.Y - line.Baseline) + glyph.Bottom);
                var extent = new Vector2(glyph.Width, glyph.Height);
                var uv = new Vector2(glyph.X, glyph.Y) / atlas.Size;
                Quad(atlas.Texture, min, min + extent, uv, uv + extent / atlas.Size, letter.Color ?? (Color32)color);
            }
    }

    void Fill(Rect area, Color32 color)
    {
        var r = Up(area);
        Quad(null, r.Min, r.Max, Vector2.Zero, Vector2.One, color);
    }

    void Quad(Texture? texture, Vector2 min, Vector2 max, Vector2 uvMin, Vector2 uvMax, Color32 color)
    {
        // Read before AddQuad, whose six indices start here. Only the last part may grow, as its
        // indices must lie in one stretch and later quads must cover earlier ones.
        int first = mesh.Indices.Length;
        mesh.AddQuad(min, max, uvMin, uvMax, color);
        if (batch.Parts.Count > 0 && batch.Parts[^1] is var last && ReferenceEquals(last.Texture, texture) && last.Clip == clip)
            batch.Parts[^1] = last with { Count = last.Count + 6 };
        else batch.Parts.Add(new CanvasPart { Texture = texture, Clip = clip, First = first, Count = 6 });
    }

    // ---- windows

    public Rect Window(int id, Rect area, Action rows, string name)
    {
        var input = World.Current.Input;
        var bar = area with { height = TitleHeight };
        // A press counts only on the title bar, but the id is kept while the button is held, so
        // the pointer may leave the bar. PointerMoved counts y upward and area downward, hence the
        // minus. The caller has to pass the answer in again next time, or the window jumps back.
        if (input.PointerPressed() && bar.Contains(Pointer)) dragged = id;
        if (!input.PointerHeld()) dragged = -1;
        if (dragged == id) (area.x, area.y) = (area.x + input.PointerMoved.X, area.y - input.PointerMoved.Y);

        Fill(area, paper);
        Fill(area with { height = TitleHeight }, title);
        Text(name, new Vector2(area.x + Indent, area.y), area.width, Color.White, RowSize);
        var before = (pen, inside, clip);
        (pen, inside, clip) = (new Vector2(area.x + Indent, area.y + TitleHeight + Indent), area, Up(area));
        rows();
        (pen, inside, clip) = before;
        return area;
    }

    public void Row(string text, Color color)
    {
        float width = inside.xMax - pen.X - Indent;
        layout.Set(text, new TextStyle(Font.System, RowSize, false, false, true, 1), width);
        // Kept before Text lays out in the same layout again. Rows outside the clip are not drawn
        // but still move the pen, which Scroll needs for its length.
        float height = layout.Height;
        if (clip is not { } seen || Up(new Rect(pen.X, pen.Y, width, height)).Overlaps(seen)) Text(text, pen, width, color, RowSize);
        pen.Y += height;
    }

    /// <summary>
    /// True in the frame of the press, not of the release. Inside Horizontal the pen moves right,
    /// else down.
    /// </summary>
    public bool Button(string text, Color color)
    {
        layout.Set(text, new TextStyle(Font.System, RowSize, false, false, true, 1));
        var area = new Rect(pen.X, pen.Y, layout.Width + Indent * 2, layout.Height + 4);
        bool over = area.Contains(Pointer);
        Fill(area, over ? new Color(.2f, .5f, .56f) : new Color(.12f, .24f, .28f));
        Text(text, new Vector2(area.x + Indent, area.y + 2), area.width, color, RowSize);
        if (sideways) pen.X += area.width + Indent;
        else pen.Y += area.height + 2;
        return over && World.Current.Input.PointerPressed();
    }

    public void Horizontal(Action rows)
    {
        float left = pen.X;
        sideways = true;
        rows();
        sideways = false;
        // Buttons in a line leave pen.Y alone, so the line takes a fixed 28 downward, whatever
        // their height.
        pen = new Vector2(left, pen.Y + RowSize * 2);
    }

    public Vector2 Scroll(Vector2 position, float height, Action rows)
    {
        var area = new Rect(pen.X, pen.Y, inside.xMax - pen.X - Indent, height);
        if (area.Contains(Pointer)) position.Y -= World.Current.Input.Wheel * RowSize * 3;
        var before = clip;
        clip = Up(area);
        float top = pen.Y;
        // Rows start above the area by what is scrolled away. With height 100, position 40 and 250
        // of rows, the pen ends at top + 210, length is 250 and the answer is held between 0 and
        // 150. The clamp can only follow the rows, which tell the length.
        pen.Y -= position.Y;
        rows();
        float length = pen.Y + position.Y - top;
        (pen.Y, clip) = (top + height + Indent, before);
        return position with { Y = Math.Clamp(position.Y, 0, Math.Max(0, length - height)) };
    }

    // ---- the frame

    /// Draws what this frame's callbacks have said, and forgets it.
    public void Draw()
    {
        if (batch.Parts.Count == 0) return;
        batch.SetMesh(mesh.Vertices, mesh.Indices);
        World.Current.Part<Drawing>().DrawOver(batch);
        // Parts and mesh are emptied together, since First in a part counts indices of this mesh.
        batch.Parts.Clear();
        mesh.Clear();
    }

    public void Dispose() => batch.Dispose();
}
