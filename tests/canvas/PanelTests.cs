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
        void Click(Vector2 at)
        {
            input.PushPointer(InputKind.PointerMove, at);
            input.PushPointer(InputKind.PointerDown, at);
            input.PushPointer(InputKind.PointerUp, at);
            world.Frames(12);
        }
        Vector2 Middle(string name) => GameObject.Find(name)!.transform is RectTransform r ? RectTransform.WorldToScreen(r.TransformPoint(new(r.rect.Center, 0)), null) : default;

        Click(Middle("Name"));
        input.Push(new InputEvent(InputKind.Text) { Text = "大白" });
        input.PushPointer(InputKind.PointerMove, Middle("List"));
        input.Push(new InputEvent(InputKind.Wheel) { Scroll = new(0, -30) });
        world.Frames(5);
        Click(Middle("Track") + new Vector2(100, 0));
        input.PushPointer(InputKind.PointerMove, Middle("确定"));
        world.Frames(12);
        Save(world, "panel-used");
        Click(Middle("确定"));
        Assert.Equal("已记录：大白", GameObject.Find("Title")!.GetComponentInChildren<Text>()!.text);
        Click(Middle("取消"));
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
        var flat = world.World.Part<Drawing>().ReadScreen()!;

        var eye = new GameObject("Eye").AddComponent<Camera>(c => (c.orthographic, c.clear, c.cullingMask) = (orthographic, ClearMode.Depth, 1 << Layers.Ui));
        eye.transform.Position = new(3, 1000, 7);
        eye.transform.EulerAngles = new(10, 35, 0);
        canvas.gameObject.SetLayerOfTree(Layers.Ui);
        (canvas.renderMode, canvas.worldCamera) = (CanvasMode.Camera, eye);
        world.Frames(3);
        var deep = world.World.Part<Drawing>().ReadScreen()!;
        Directory.CreateDirectory("out");
        File.WriteAllBytes($"out/panel-{orthographic}.png", deep.ToPng());
        var worst = 0;
        for (var i = 0; i < flat.Pixels.Length; i++) worst = Math.Max(worst, Math.Abs(flat.Pixels[i] - deep.Pixels[i]));
        Assert.InRange(worst, 0, 24);
    }

    static void Save(TestWorld world, string name)
    {
        Directory.CreateDirectory("out");
        File.WriteAllBytes($"out/{name}.png", world.World.Part<Drawing>().ReadScreen()!.ToPng());
    }
}
