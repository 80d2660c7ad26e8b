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

    static void Save(TestWorld world, string name)
    {
        Directory.CreateDirectory("out");
        File.WriteAllBytes($"out/{name}.png", world.World.Part<Drawing>().ReadScreen()!.ToPng());
    }
}
