/*
 * Checks what canvases hand over for drawing: when they rebuild, how their quads are gathered into
 * the parts of a sheet, and how glyphs get from the atlas to the screen. Most tests add graphics
 * to a CanvasWorld, run frames and then read the vertices and parts of the canvas's sheet. Sheets
 * and atlas are brought up to date by frames, so each change needs one before the next look.
 */
namespace Tests;

public class DrawingUpTests
{
    [Fact]
    public void An_unchanged_canvas_is_not_drawn_up_again_and_makes_no_garbage()
    {
        using var ui = new CanvasWorld();
        var text = ui.Add<Text>("text", 0, 0, 300, 40);
        text.text = "不变的文字";
        ui.Add<Image>("image", 0, 50, 300, 40);
        // Lets the first drawing and whatever is allocated once be over before anything is
        // counted.
        for (var i = 0; i < 30; i++) ui.Frame();
        var before = ui.Canvases.Rebuilds;
        var garbage = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++)
        {
            // These two parts are advanced by themselves, since a whole frame would count the
            // garbage of the rest of the world too.
            ui.World.World.Part<Pointers>().Advance();
            ui.Canvases.Advance();
        }
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - garbage);
        Assert.Equal(before, ui.Canvases.Rebuilds);
        text.text = "新";
        ui.Frame();
        Assert.Equal(before + 1, ui.Canvases.Rebuilds);
    }

    [Fact]
    public void Rows_of_a_list_share_their_draw_calls_and_hidden_ones_cost_none()
    {
        using var ui = new CanvasWorld();
        var view = ui.Add<RectMask>("view", 0, 0, 200, 100);
        // The rows reach up to 1000 in a view of 100. Those at 0, 20, 40, 60 and 80 are seen, the
        // sixth begins at the edge: 5 quads of 6 indices make the 30 below.
        for (var i = 0; i < 50; i++)
        {
            var row = ui.Add<Image>("row", 0, i * 20, 200, 19, view.transform);
            ui.Add<Text>("label", 0, 0, 200, 19, row.transform).text = $"第{i}行";
        }
        ui.Frame();
        var sheet = ui.Canvas.Sheets.Single();
        // One part for the images and one for the texts. They can be gathered so because no label
        // reaches into another row.
        Assert.Equal(2, sheet.Parts.Length);
        Assert.Equal(5 * 6, sheet.Parts[0].Count);
        Assert.Equal(new Rect(0, 0, 200, 100), sheet.Parts[0].Clip);
    }

    [Fact]
    public void Order_is_kept_where_things_overlap()
    {
        using var ui = new CanvasWorld();
        ui.Add<Image>("back", 0, 0, 100, 100);
        ui.Add<Text>("middle", 0, 0, 100, 100).text = "中";
        ui.Add<Image>("front", 0, 0, 100, 100);
        ui.Frame();
        // Drawing both images in one go would put the text above or below the two of them, so
        // three parts are the fewest that keep the order.
        Assert.Equal(3, ui.Canvas.Sheets.Single().Parts.Length);
    }

    [Fact]
    public void Every_character_is_a_quad_on_whole_pixels_and_effects_may_rewrite_them()
    {
        using var ui = new CanvasWorld(1280, 720);
        ui.Canvas.gameObject.AddComponent<CanvasScaler>();
        var text = ui.Add<Text>("text", 3.3f, 7.7f, 400, 100);
        text.text = "鱼 大\n<b>吃</b>";
        ui.Frame();
        var sheet = ui.Canvas.Sheets.Single();
        // Blanks, the line break and the letters of tags have their four vertices too: 12
        // characters, 48 vertices.
        Assert.Equal(text.text.Length * 4, sheet.Vertices.Length);
        var scale = ui.Canvas.scaleFactor;
        Assert.Equal(2 / 3f, scale, 4);
        foreach (var v in sheet.Vertices)
        {
            // Vertices are measured from the middle of the canvas in its own units. Scale and half
            // the window turn them into pixels.
            var pixel = new Vector2(v.position.X, v.position.Y) * scale + new Vector2(640, 360);
            Assert.Equal(MathF.Round(pixel.X), pixel.X, 2);
            Assert.Equal(MathF.Round(pixel.Y), pixel.Y, 2);
        }

        text.gameObject.AddComponent<Doubler>();
        ui.Frame();
        // As triangles a quad takes 6 vertices instead of 4, and Doubler adds them twice, hence 12
        // for each character.
        Assert.Equal(text.text.Length * 12, ui.Canvas.Sheets.Single().Vertices.Length);
    }

    [Fact]
    public void Enlarged_text_is_drawn_anew_when_it_has_come_to_rest()
    {
        using var ui = new CanvasWorld();
        var text = ui.Add<Text>("text", 0, 0, 300, 40);
        text.text = "鱼";
        var glyphs = ui.World.World.Part<GlyphAtlas>();
        // The scale grows from .1 to 2 with a change in every frame, so the text does not rest
        // before the loop is over.
        for (var i = 1; i <= 20; i++)
        {
            text.transform.LocalScale = new(i / 10f, i / 10f, 0);
            ui.Frame();
        }
        Assert.Equal(1, glyphs.Count);                       // none for the sizes on the way
        for (var i = 0; i < 3; i++) ui.Frame();
        Assert.Equal(2, glyphs.Count);
        var before = ui.Canvases.Rebuilds;
        ui.Frame();
        Assert.Equal(before, ui.Canvases.Rebuilds);
        var sheet = ui.Canvas.Sheets.Single();
        var glyph = glyphs.Get(text.font.Chain(false), '鱼', 48);
        // Corners 0 and 2 lie opposite each other. One glyph width between them means that the
        // picture is shown unstretched.
        Assert.Equal(glyph.Width, sheet.Vertices[2].position.X - sheet.Vertices[0].position.X, 3);
    }

    [Fact]
    public void Text_looks_as_before_when_the_picture_of_all_glyphs_has_grown()
    {
        using var ui = new CanvasWorld();
        ui.Add<Text>("text", 0, 0, 300, 40).text = "深";
        var glyphs = ui.World.World.Part<GlyphAtlas>();
        // Cuts the glyph out of the atlas by the texture coordinates of its quad, as drawing
        // would. They are fractions of the atlas's size, so the same ones point elsewhere once it
        // has grown.
        byte[] Shown()
        {
            var corners = ui.Canvas.Sheets.Single().Vertices;
            Vector2 min = corners[0].uv0 * glyphs.Size, max = corners[2].uv0 * glyphs.Size;
            return [.. Enumerable.Range((int)min.Y, (int)(max.Y - min.Y)).SelectMany(y => glyphs.Texture.Pixels.Slice(y * glyphs.Size + (int)min.X, (int)(max.X - min.X)).ToArray())];
        }
        ui.Frame();
        var (before, size) = (Shown(), glyphs.Size);
        // Two empty cuttings would be equal as well, so there has to be some ink in the first.
        Assert.Contains(byte.MaxValue, before);
        // Adds one character after the other until the atlas changes its size, which is what ends
        // the loop.
        for (var rune = '一'; glyphs.Size == size; rune++) glyphs.Get(Font.System.Chain(false), rune, 60);
        ui.Frame();
        Assert.Equal(before, Shown());
    }

    /// Some machines have Chinese in one weight only.
    [Theory, InlineData(20), InlineData(96)]
    public void Bold_text_is_heavier_whatever_fonts_there_are(int size)
    {
        using var ui = new CanvasWorld();
        var glyphs = ui.World.World.Part<GlyphAtlas>();
        double Ink(bool bold)
        {
            var slot = glyphs.Get(Font.System.Chain(bold), '猎', size);
            double ink = 0;
            for (var y = 0; y < slot.Height; y++)
                foreach (var pixel in glyphs.Texture.Pixels.Slice((slot.Y + y) * glyphs.Size + slot.X, slot.Width)) ink += pixel;
            return ink;
        }
        // Were the bold glyph the regular one again, the ratio would be 1 and miss the lower
        // bound.
        Assert.InRange(Ink(true) / Ink(false), 1.15, 2);
    }

    sealed class Closes : Component { public override void OnFirstFrame() => gameObject.SetActive(false); }

    sealed class ClosesLate : Component
    {
        public override void OnLateFrame()
        {
            // Switched off first, so that it adds a single Closes. That one's first frame can then
            // come no sooner than the late step of this frame.
            Enabled = false;
            gameObject.AddComponent<Closes>();
        }
    }

    /// Its meshes are laid ready already, and would be drawn once more.
    [Fact]
    public void A_canvas_that_closes_right_before_it_is_drawn_leaves_nothing_on_the_device()
    {
        using var ui = new CanvasWorld();
        var device = new HeadlessGpu();
        ui.World.World.Part<Drawing>().Use(device);
        new GameObject("Camera").AddComponent<Camera>();
        // The first round is not judged: what the device keeps for good is made in it. After that,
        // a mesh left behind by each round would show as five too many.
        OpenAndClose();
        int before = device.Living;
        for (int i = 0; i < 5; i++) OpenAndClose();
        Assert.Equal(before, device.Living);

        void OpenAndClose()
        {
            var panel = CanvasWorld.New("Panel");
            panel.AddComponent<Canvas>();
            ui.Add<Image>("picture", 0, 0, 10, 10, panel.transform);
            ui.World.Frames(2);
            panel.AddComponent<ClosesLate>();
            ui.World.Frames(2);
            EngineObject.Destroy(panel);
            ui.World.Frames(2);
        }
    }

    /// Draws everything twice, through the stream of triangles that text effects use.
    public class Doubler : MeshEffect
    {
        public override void ModifyMesh(MeshBuilder vh)
        {
            var stream = new List<CanvasVertex>();
            // Has to be read before Clear, which empties the builder.
            vh.ReadTriangles(stream);
            vh.Clear();
            vh.AddTriangles(stream);
            vh.AddTriangles(stream);
        }
    }
}
