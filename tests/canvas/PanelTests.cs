/*
 * Draws whole panels and boards through an offscreen window and judges the pictures or the draw
 * records. Most tests build the PanelDemo, run some frames so that it is laid out, and read the
 * screen; a change is then judged against a second picture from the same world. Pictures can
 * differ a little in rounding, so the comparisons allow a small distance. Save writes some of them
 * to disk for people to look at; no assertion rests on those.
 */
namespace Tests;

public class PanelTests
{
    /// The real window's way of drawing, without a screen.
    [Fact]
    public void A_panel_works_by_mouse_and_keyboard()
    {
        using var world = new TestWorld(display: new SdlWindow("panel", 1280, 720, "offscreen"));
        var canvas = PanelDemo.Build(1000);
        world.Frames(3);
        Save(world, "panel");

        var input = world.World.Input;
        // Moves there, presses and releases within one frame. The frames after it give the panel
        // time to answer before the next step.
        void Click(Vector2 at)
        {
            input.PushPointer(InputKind.PointerMove, at);
            input.PushPointer(InputKind.PointerDown, at);
            input.PushPointer(InputKind.PointerUp, at);
            world.Frames(12);
        }
        // The middle of a named element in pixels, with no camera, as the canvas lies flat on the
        // screen here. An unknown name ends the test with an exception.
        Vector2 Middle(string name) => GameObject.Find(name)!.transform is RectTransform r ? RectTransform.WorldToScreen(r.TransformPoint(new(r.rect.Center, 0)), null) : default;

        Click(Middle("Name"));
        input.Push(new InputEvent(InputKind.Text) { Text = "大白" });
        // The wheel acts on what the pointer is over, so the pointer goes to the list first.
        input.PushPointer(InputKind.PointerMove, Middle("List"));
        input.Push(new InputEvent(InputKind.Wheel) { Scroll = new(0, -30) });
        world.Frames(5);
        Click(Middle("Track") + new Vector2(100, 0));
        // The pointer rests on the button without a press, so the saved picture shows it pointed
        // at.
        input.PushPointer(InputKind.PointerMove, Middle("确定"));
        world.Frames(12);
        Save(world, "panel-used");
        Click(Middle("确定"));
        // The name was typed before the list was scrolled and the slider moved, so it has
        // outlasted the field's loss of the pointer.
        Assert.Equal("已记录：大白", GameObject.Find("Title")!.GetComponentInChildren<Text>()!.text);
        Click(Middle("取消"));
        // Cancelling just switches the board off. Find passes over what is switched off, hence
        // null.
        Assert.Null(GameObject.Find("Board"));
        Assert.Empty(world.Complaints);
    }

    /// Panels lie under a camera, so that effects can stand between them; that must not cost a single sharp pixel.
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Under_a_camera_a_panel_looks_the_same(bool orthographic)
    {
        using var world = new TestWorld(display: new SdlWindow("panel", 1280, 720, "offscreen"));
        var canvas = PanelDemo.Build(20);
        world.Frames(3);
        // The panel as an overlay without a camera is the measure for the second picture.
        var flat = world.World.Part<Drawing>().ReadScreen()!;

        // It clears depth alone and sees a single layer, so the canvas has to be moved to that
        // layer below or nothing of it would be drawn.
        var eye = new GameObject("Eye").AddComponent<Camera>(c => (c.orthographic, c.clear, c.cullingMask) = (orthographic, ClearMode.Depth, 1 << Layers.Ui));
        // An odd place and angle, so that the picture can be right only if the canvas goes where
        // its camera is.
        eye.transform.Position = new(3, 1000, 7);
        eye.transform.EulerAngles = new(10, 35, 0);
        canvas.gameObject.SetLayerOfTree(Layers.Ui);
        (canvas.renderMode, canvas.worldCamera) = (CanvasMode.Camera, eye);
        world.Frames(3);
        var deep = world.World.Part<Drawing>().ReadScreen()!;
        Save(world, $"panel-{orthographic}");
        var worst = 0;
        // The largest distance of any single value, not the mean: one blurred edge is enough to
        // fail.
        for (var i = 0; i < flat.Pixels.Length; i++) worst = Math.Max(worst, Math.Abs(flat.Pixels[i] - deep.Pixels[i]));
        Assert.InRange(worst, 0, 24);
    }

    /// Where a processor draws, what stands still is drawn only once. Nobody may see that, least of all when it changes.
    [Theory]
    [InlineData(CameraKind.Base)]
    [InlineData(CameraKind.Overlay)]
    public void What_has_stood_still_changes_at_once(CameraKind kind)
    {
        var window = new SdlWindow("still", 640, 360, "offscreen");
        using var world = new TestWorld(display: window);
        var canvas = PanelDemo.Build(20);
        // Draws no objects, as its mask is 0, just the gray behind the panel. For the base kind it
        // is the canvas's camera as well and gets a full mask below.
        var below = new GameObject("Below").AddComponent<Camera>(c => (c.orthographic, c.clear, c.background, c.cullingMask) = (true, ClearMode.Color, Color.Gray, 0));
        var eye = kind == CameraKind.Base ? below : new GameObject("Eye").AddComponent<Camera>(c => (c.orthographic, c.kind) = (true, kind));
        eye.cullingMask = -1;
        below.Stack.Add(eye);
        canvas.gameObject.SetLayerOfTree(Layers.Ui);
        (canvas.renderMode, canvas.worldCamera) = (CanvasMode.Camera, eye);
        var sea = GameObject.Find("Sea")!.GetComponent<Image>()!;
        var (title, paint, sign) = (GameObject.Find("Title")!.GetComponentInChildren<Text>()!, new Material("Canvas"), new Texture2D(8, 8));
        // Let through by a translucent sea, a change of the background behind the panel can be
        // seen.
        sea.color = sea.color with { a = .3f };
        CanvasWorld.New("Sign", canvas.transform).AddComponent<RawImage>(i => (i.texture, i.material) = (sign, paint));
        var drawing = world.World.Part<Drawing>();
        // Records are looked at below to tell whether the canvas was drawn from its kept picture.
        drawing.Recording = true;

        (string What, Action Change)[] changes =
        [
            ("a text", () => title.text = "12345"),
            ("a colour", () => sea.color = Color.Red with { a = .5f }),
            ("a texture's pixels", () => { sign.Pixels.Fill(255); sign.Changed(); }),
            ("a material", () => paint.Color = Color.Blue),
            ("the camera", () => eye.orthographicSize *= 2),
            ("what lies behind", () => below.background = Color.Green),
            ("a part that goes", () => EngineObject.DestroyNow(GameObject.Find("Sign"))),
            ("the window", () => window.Resize(700, 400)),
        ];
        // The changes pile up in one world, so their order matters: the sign has to show its
        // texture and material before it is destroyed.
        foreach (var (what, change) in changes)
        {
            // Long enough for the canvas to count as still, which the record of StillCanvas
            // confirms. Without that the change would not be put to the test.
            world.Frames(70);
            var still = drawing.ReadScreen()!;
            Assert.Contains(drawing.Records, r => r.Shader == "StillCanvas");
            change();
            // A single frame: the change has to be seen in the very next picture.
            world.Frame();
            var changed = drawing.ReadScreen()!;

            // Switched off and on, all of it is drawn anew.
            canvas.gameObject.SetActive(false);
            // The frame in between lets the canvas be gone before it returns.
            world.Frame();
            canvas.gameObject.SetActive(true);
            world.Frame();
            Assert.DoesNotContain(drawing.Records, r => r.Shader == "StillCanvas");
            var anew = drawing.ReadScreen()!;
            // A change that alters nothing could not come late either, so each has to leave a mark
            // on the picture.
            if (what != "the camera") Assert.False(still.Pixels.AsSpan().SequenceEqual(anew.Pixels), $"{what} is not to be seen");       // the canvas follows its camera
            var worst = 0;
            for (var i = 0; i < anew.Pixels.Length; i++) worst = Math.Max(worst, Math.Abs(anew.Pixels[i] - changed.Pixels[i]));
            Assert.True(worst <= 3, $"{what} comes late: {worst}");
        }
        Assert.Empty(world.Complaints);
    }

    [Fact]
    public void What_moves_by_itself_leaves_the_rest_the_picture_that_it_is()
    {
        using var world = new TestWorld(display: new SdlWindow("lively", 640, 360, "offscreen"));
        var canvas = PanelDemo.Build(20);
        var eye = new GameObject("Eye").AddComponent<Camera>(c => (c.orthographic, c.clear) = (true, ClearMode.Color));
        canvas.gameObject.SetLayerOfTree(Layers.Ui);
        (canvas.renderMode, canvas.worldCamera) = (CanvasMode.Camera, eye);
        var title = GameObject.Find("Title")!.GetComponentInChildren<Text>()!;
        var drawing = world.World.Part<Drawing>();
        drawing.Recording = true;
        // The triangles drawn one by one, without those that come from a kept picture.
        int Drawn() => drawing.Records.Where(r => r.Shader != "StillCanvas").Sum(r => r.Triangles);
        title.text = "0";
        world.Frame();
        // Nothing has had time to stand still yet, so this is the cost of the whole panel.
        var all = Drawn();
        // The title changes in each frame, so the canvas as a whole is never at rest. What is kept
        // has to be the rest of it.
        for (var i = 1; i < 80; i++)
        {
            title.text = i.ToString();
            world.Frame();
        }
        // At least something, since the title itself has to be drawn, but no more than a tenth of
        // the panel.
        Assert.InRange(Drawn(), 1, all / 10);
    }

    /// <summary>
    /// Writes to a folder below the working directory, making it if need be, and replaces a picture
    /// of the same name.
    /// </summary>
    static void Save(TestWorld world, string name)
    {
        Directory.CreateDirectory("out");
        File.WriteAllBytes($"out/{name}.png", world.World.Part<Drawing>().ReadScreen()!.ToPng());
    }

    /// A board in the world, seen from the side: the mask's edges lean as the board does.
    [Fact]
    public void Masks_cut_on_boards_in_the_world_too()
    {
        using var world = new TestWorld(display: new SdlWindow("board", 640, 360, "offscreen"));
        var eye = new GameObject("Eye").AddComponent<Camera>(c => (c.orthographic, c.orthographicSize, c.clear) = (true, 180, ClearMode.Color));
        var board = CanvasWorld.New("Board").AddComponent<Canvas>(c => c.renderMode = CanvasMode.World);
        board.rectTransform.sizeDelta = new(400, 300);
        (board.transform.Position, board.transform.EulerAngles) = (new(0, 0, 500), new(0, 0, 45));
        var view = CanvasWorld.New("View", board.transform).AddComponent<RectMask>();
        view.rectTransform.sizeDelta = new(100, 100);
        // The outer mask reaches from -50 to 50 in x, this one from 0 to 100. Both together leave
        // 0 to 50, with y from -50 to 50.
        var inner = CanvasWorld.New("Inner", view.transform).AddComponent<RectMask>();
        (inner.rectTransform.sizeDelta, inner.rectTransform.anchoredPosition) = (new(100, 100), new(50, 0));
        // Far larger than the masks, so each edge that is seen is one of theirs.
        CanvasWorld.New("Wide", inner.transform).AddComponent<Image>().rectTransform.sizeDelta = new(1000, 1000);
        CanvasWorld.New("Free", board.transform).AddComponent<Image>(i => i.color = Color.Red).rectTransform.anchoredPosition = new(-150, 0);
        world.Frames(3);
        Save(world, "board");

        var picture = world.World.Part<Drawing>().ReadScreen()!;
        // Takes a point on the board, in the board's own units, to the pixel it is drawn at.
        Color32 At(float x, float y)
        {
            var at = eye.WorldToScreen(board.transform.TransformPoint(new(x, y, 0)));
            return picture[(int)at.X, (int)at.Y];
        }
        Assert.Equal(Color32.White, At(5, 0));
        Assert.Equal(Color32.White, At(45, 45));
        // One point just outside each of the four edges.
        foreach (var (x, y) in new[] { (-5, 0), (55, 0), (25, 55), (25, -55) }) Assert.NotEqual(Color32.White, At(x, y));
        Assert.Equal((Color32)Color.Red, At(-150, 40));         // nothing of the mask is left for others
    }
}
