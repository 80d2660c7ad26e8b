namespace Tests;

public class RectTransformTests
{
    [Fact]
    public void Rectangles_follow_their_parents_by_their_anchors()
    {
        using var ui = new CanvasWorld(800, 600);
        ui.Frame();
        var panel = (RectTransform)CanvasWorld.New("Panel", ui.Canvas.transform).transform;
        panel.Fill(10, 20, 30, 40);
        Assert.Equal(new Vector2(760, 540), panel.rect.Size);

        var corner = (RectTransform)CanvasWorld.New("Corner", panel).transform;
        (corner.anchorMin, corner.anchorMax, corner.pivot) = (Vector2.One, Vector2.One, Vector2.One);
        (corner.anchoredPosition, corner.sizeDelta) = (new(-5, -5), new(50, 20));

        Span<Vector3> corners = stackalloc Vector3[4];
        corner.GetWorldCorners(corners);
        Assert.Equal([new(715, 535, 0), new(715, 555, 0), new(765, 555, 0), new(765, 535, 0)], corners.ToArray());

        panel.offsetMax = new(-130, -40);                   // the right edge moves in, and the corner with it
        Assert.Equal(660, panel.rect.width);
        Assert.Equal(665, corner.Position.X);
    }

    [Fact]
    public void The_local_and_the_anchored_position_are_one_state_and_the_last_word_wins()
    {
        using var ui = new CanvasWorld(800, 600);
        ui.Frame();
        var r = ui.Add<Image>("Title", 10, 10, 100, 30).rectTransform;
        r.anchoredPosition = new(50, 60);
        r.LocalPosition = new(-400, -300, 3);               // the lower left corner, as the canvas's pivot is its middle
        Assert.Equal(Vector2.Zero, r.anchoredPosition);
        Assert.Equal(new Vector3(0, 0, 3), r.Position);
        r.anchoredPosition = new(7, 8);
        Assert.Equal(new Vector3(-393, -292, 3), r.LocalPosition);
    }

    [Fact]
    public void An_axis_scaled_to_nothing_leaves_points_and_hits_right()
    {
        using var ui = new CanvasWorld();
        var r = ui.Add<Image>("Map", 100, 100, 200, 200).rectTransform;
        r.LocalScale = new(2, 2, 0);
        ui.Frame();
        Assert.True(r.ScreenToLocal(new(300, 200), null, out var local));
        Assert.Equal(new Vector2(100, 50), local);
        Assert.True(r.ContainsScreenPoint(new(490, 490), null));
        Assert.False(r.ContainsScreenPoint(new(510, 490), null));
    }

    [Fact]
    public void A_copy_of_a_stretched_template_takes_the_size_of_its_new_parent()
    {
        using var ui = new CanvasWorld(800, 600);
        var template = GameObject.NewTemplate("Row", new RectTransform());
        ((RectTransform)template.transform).Fill(5, 5, 5, 5);
        template.AddComponent<Image>();
        ui.Frame();
        var copy = EngineObject.Instantiate(template, ui.Canvas.transform);
        Assert.Equal(new Vector2(790, 590), copy.GetComponent<Image>()!.rectTransform.rect.Size);
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(1, 1)]
    [InlineData(8000, 20)]
    public void A_canvas_comes_through_any_window(int width, int height)
    {
        using var ui = new CanvasWorld(width, height);
        ui.Canvas.gameObject.AddComponent<CanvasScaler>();
        ui.Add<Text>("text", 0, 0, 300, 40).text = "文字";
        ui.Frame();
        ui.Click(0, 0);
        ui.World.World.Display.Resize(1280, 720);
        ui.Frame();
        Assert.Equal(new Vector2(1920, 1080), ui.Canvas.rectTransform.rect.Size);
    }
}
