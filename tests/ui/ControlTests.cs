/*
 * Drives interface widgets with pushed pointer and wheel events on a canvas, lets frames or
 * seconds pass, and looks at what became of them. Most tests build a CanvasWorld, add the widget
 * with its settings, and run a frame before they touch or measure it. Covered are presses,
 * scrolling and paging, sizes that follow content or screen, the grouping of canvases, the count
 * of rebuilds and the turning of a model. Where speed could matter, the same test runs at several
 * frame rates.
 */
namespace Tests;

public sealed class ControlTests
{
    [Fact]
    public void A_long_press_fires_again_and_again_and_is_no_click()
    {
        using var ui = new CanvasWorld();
        var button = ui.Add<Image>("button", 0, 0, 100, 100).gameObject.AddComponent<UILongPressButton>();
        int clicks = 0, fired = 0;
        button.onClick.AddListener(() => clicks++);
        button.onLongPress.AddListener(() => fired++);
        ui.Frame();
        ui.Click(50, 50);
        Assert.Equal((1, 0), (clicks, fired));

        ui.Push(InputKind.PointerDown, 50, 50);
        ui.Frame();
        // Nothing may fire in the first 0.9 seconds, yet by 1.45 it must have fired four or five
        // times.
        ui.World.Run(.9);
        Assert.Equal(0, fired);
        ui.World.Run(.55);
        Assert.InRange(fired, 4, 5);
        ui.Push(InputKind.PointerUp, 50, 50);
        ui.World.Run(.5);
        // The count of clicks is still 1, so letting go after a long press is no click. Half a
        // second more would have pushed fired past 5 if the release had not ended it.
        Assert.Equal((1, true), (clicks, fired <= 5));
        // The press that was swallowed must not cost the next ordinary click.
        ui.Click(50, 50);
        Assert.Equal(2, clicks);

        fired = 0;
        // Held for 1.5 seconds, longer than the hold that fired above, so only the switch can be
        // what keeps it quiet.
        button.interactable = false;
        ui.Push(InputKind.PointerDown, 50, 50);
        ui.World.Run(1.5);
        Assert.Equal(0, fired);
    }

    [Fact]
    public void The_wheel_moves_a_list_that_is_listened_to_by_one_notch()
    {
        using var ui = new CanvasWorld();
        var list = ui.Add<Image>("list", 0, 0, 100, 100);
        var content = ui.Add<Image>("content", 0, -500, 100, 600, list.transform);
        list.gameObject.AddComponent<ScrollView>(v => v.content = content.rectTransform);
        // The listener sits on the same object as the scroll view. It may neither swallow the
        // notch, which would give 0, nor let it count twice, which would give 120.
        UIEventSystemListener.Get(list.gameObject);
        ui.Frame();
        // Read after a frame, so that a first correction of the content's place is not taken for
        // scrolling.
        float before = content.rectTransform.anchoredPosition.Y;
        ui.Push(InputKind.PointerMove, 50, 50);
        ui.World.World.Input.Push(new(InputKind.Wheel) { Position = new(50, 50), Scroll = new(0, -1) });
        ui.Frame();
        Assert.Equal(60, content.rectTransform.anchoredPosition.Y - before, 1);
    }

    [Fact]
    public void Buttons_shrink_and_darken_while_they_are_held()
    {
        using var ui = new CanvasWorld();
        var image = ui.Add<Image>("button", 0, 0, 100, 100);
        image.gameObject.AddComponent<UIButtonColor>();
        image.gameObject.AddComponent<UIButtonScale>();
        ui.Frame();
        ui.Push(InputKind.PointerDown, 50, 50);
        ui.World.Run(.2);
        // The expected z of 0 is part of the rule here: the scale is compared as a whole vector,
        // both held and at rest.
        Assert.Equal((new Vector3(.9f, .9f, 0), new Color(.5f, .5f, .5f)), (image.transform.LocalScale, image.color));
        ui.Push(InputKind.PointerUp, 50, 50);
        ui.World.Run(.2);
        Assert.Equal((new Vector3(1, 1, 0), Color.White), (image.transform.LocalScale, image.color));

        // Its panel closes under the finger.
        ui.Push(InputKind.PointerDown, 50, 50);
        ui.World.Run(.2);
        // The release comes while the object is inactive, so the return to rest can't depend on
        // the button hearing it. The check follows SetActive(true) with no frame between, so the
        // old look may not even flash up.
        image.gameObject.SetActive(false);
        ui.Push(InputKind.PointerUp, 50, 50);
        ui.World.Run(.2);
        image.gameObject.SetActive(true);
        Assert.Equal((new Vector3(1, 1, 0), Color.White), (image.transform.LocalScale, image.color));
    }

    /// <summary>
    /// The content is 1000 wide in a list of 100, which leaves 900 to scroll. Page 5 of single
    /// items rests at 5/9, or 500; with three to a page the rests are halves, and page 1 is at 0.5.
    /// </summary>
    [Theory]
    [InlineData(1, -350, 5)]        // ten pages of one, a ninth of the way each; the drag ends at 350 of 900 and carries on
    [InlineData(3, -350, 1)]        // three pages
    [InlineData(1, 0, 0)]
    public void A_list_comes_to_rest_at_a_page(int onPage, float dragged, int page)
    {
        using var ui = new CanvasWorld();
        var list = ui.Add<Image>("list", 0, 0, 100, 100);
        var content = ui.Add<Image>("content", 0, 0, 1000, 100, list.transform);
        for (var i = 0; i < 10; i++) ui.Add<Image>("item", i * 100, 0, 100, 100, content.transform);
        // Without inertia the scroll view adds no glide of its own, so the place measured at the
        // end is the helper's doing.
        var view = list.gameObject.AddComponent<ScrollView>(v => (v.content, v.vertical, v.inertia) = (content.rectTransform, false, false));
        var pages = list.gameObject.AddComponent<UGUIScrollPaginationHelper>(p => (p.Content, p.pageCount) = (content.gameObject, onPage));
        // Starts at -1 so that being told page 0 differs from not being told at all.
        var told = -1;
        pages.OnChangeTabFinish.AddListener(i => told = i);
        pages.OnBeginDrag(new());
        content.rectTransform.anchoredPosition = new(dragged, 0);
        pages.OnEndDrag(new());
        // The page is told as soon as the drag ends, while the content may take the following
        // seconds to get there.
        Assert.Equal(page, told);
        ui.World.Run(4);
        Assert.Equal(page / (onPage == 1 ? 9f : 2), view.horizontalNormalizedPosition, 3);
    }

    /// <summary>
    /// A limit of 0 means none, so the preferred 500 stands; 300 cuts it down. The height keeps its
    /// 10 because only the horizontal fit is set.
    /// </summary>
    [Theory]
    [InlineData(0, 500)]
    [InlineData(300, 300)]
    public void A_fitter_may_have_a_limit(float most, float width)
    {
        using var ui = new CanvasWorld();
        var box = ui.Add<Image>("box", 0, 0, 10, 10);
        box.gameObject.AddComponent<LayoutElement>(e => e.preferredWidth = 500);
        box.gameObject.AddComponent<ContentSizeFitterLimit>(f => (f.horizontalFit, f.maxHorizontal) = (FitMode.PreferredSize, most));
        ui.Frame();
        Assert.Equal(new Vector2(width, 10), box.rectTransform.rect.Size);
    }

    [Fact]
    public void Widgets_are_grouped_into_canvases_by_their_order()
    {
        using var ui = new CanvasWorld();
        var panel = CanvasWorld.New("panel", ui.Canvas.transform);
        foreach (var order in new[] { 5, 2, 5 }) ui.Add<Image>("item", 30, 40, 10, 10, panel.transform).gameObject.AddComponent<Util.UGUICanvasGroupingItem>(i => i.sortingOrder = order);
        // The grouping is found by its name, so its assembly has to be registered before the
        // lookup.
        Classes.Add(typeof(Util).Assembly);
        panel.AddComponent(Classes.Component("Util.UGUICanvasGrouping")!);
        ui.Frame();
        var groups = panel.GetComponentsInChildren<Canvas>().ConvertAll(c => c.transform);
        // Groups come in the order in which their number first appears among the items, not
        // sorted: 5 before 2, and the third item joins the first group.
        Assert.Equal(["canvas5:2", "canvas2:1"], groups.Select(g => $"{g.Name}:{g.ChildCount}"));
        Assert.Equal([5, 2], groups.Select(g => g.GetComponent<Canvas>()!.sortingOrder));
        // The grouping component removes itself once its work is done.
        Assert.Null(panel.GetComponent("Util.UGUICanvasGrouping"));
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(150, 150)]
    [InlineData(300, 200)]
    public void The_interface_keeps_clear_of_notches(float notch, float inset)
    {
        using var ui = new CanvasWorld(1920, 1080);
        // Has to be set before the adapters are added, because their results are read straight
        // after AddComponent with no frame between.
        Device.SafeArea = new(notch, 0, 1920 - notch, 1080);
        T Add<T>(float anchor) where T : CanvasElement, new() => CanvasWorld.New("widget", ui.Canvas.transform).AddComponent<T>(w => (w.rectTransform.anchorMin, w.rectTransform.anchorMax) = (new(anchor), new(anchor)));
        var root = CanvasWorld.New("root", ui.Canvas.transform);
        ((RectTransform)root.transform).Fill();
        // The root gives way by the whole notch up to 200, while the single widgets below stop at
        // 120.
        Assert.Equal(new(inset, 0), root.AddComponent<UIRootAnchorAdapter>().rectTransform.offsetMin);
        var most = Math.Min(notch, 120);
        // Widgets at the left and right edges both move inwards by the same amount, though the
        // notch is only on the left; one in the middle stays.
        Assert.Equal([most, 0, -most], new[] { 0, .5f, 1 }.Select(anchor => Add<UIAnchorAdapter>(anchor).rectTransform.anchoredPosition.X));
        var filled = CanvasWorld.New("filled", ui.Canvas.transform);
        ((RectTransform)filled.transform).Fill();
        // Here the anchor moves instead of the offset: a notch of 150 counts as 120, and 120 /
        // 1920 gives 0.0625 of the width.
        Assert.Equal((most / 1920, 0), (filled.AddComponent<UIAnchorAdapterForRelative>().rectTransform.anchorMin.X, filled.GetComponent<RectTransform>()!.offsetMin.X));
    }

    [Fact]
    public void Rebuilt_widgets_are_counted_by_window_canvas_and_name()
    {
        using var ui = new CanvasWorld();
        var text = ui.Add<Text>("score", 0, 0, 100, 40);
        var check = new GameObject("check").AddComponent<CanvasCheck>();
        // Each round writes a different text, so each frame has something to rebuild.
        for (var i = 0; i < 3; i++)
        {
            text.text = $"{i}";
            ui.Frame();
        }
        // One record stands for the widget, however often it was rebuilt; the 3 appears only in
        // the file. The columns there are window, canvas, node and count, with noWindow for a
        // widget that belongs to none.
        Assert.Equal("LayoutRecord:0 GraphicRecord:1", check.GetInfo());
        check.Record();
        Assert.Equal("GraphicRebuild\nwindows名 \t canvas名 \t 节点名 \t 次数\nnoWindow\tCanvas\tscore\t3\n\n", File.ReadAllText(AppSetting.GetArchivePath() + "logs/CanvasRebuild.txt"));
    }

    [Theory]
    [InlineData(30)]
    [InlineData(144)]
    public void A_model_turns_half_a_degree_a_pixel_with_the_finger_on_its_widget(int frames)
    {
        using var ui = new CanvasWorld();
        ui.World.FrameLength = 1.0 / frames;
        var model = new GameObject("model").AddComponent<UIRotateModel>();
        ui.Add<UIEventTrigger>("touch", 0, 0, 400, 400).gameObject.AddComponent<UITouchModel>(t => t.rotateModel = model);
        ui.Frame();
        ui.Drag(new(100, 100), new(300, 100));
        // 200 pixels to the right turn the model by -100 degrees. Euler angles may come back as
        // 260, which (260 + 180) % 360 - 180 brings to -100.
        Assert.Equal(-100f, (model.transform.EulerAngles.Y + 180) % 360 - 180, 1);
        var before = model.transform.LocalRotation;
        // With this flag set the same drag must leave the rotation exactly as it was.
        model.isTargetStateRotate = true;
        ui.Drag(new(100, 100), new(300, 100));
        Assert.Equal(before, model.transform.LocalRotation);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_picture_covers_the_window_however_it_hangs_and_whatever_becomes_of_it(bool scaled)
    {
        var display = new HeadlessDisplay(1280, 720);
        using var world = new TestWorld(display: display);
        var canvas = CanvasWorld.New("Canvas").AddComponent<Canvas>();
        if (scaled) canvas.gameObject.AddComponent<CanvasScaler>();
        var image = CanvasWorld.New("sky", canvas.transform).AddComponent<Image>();
        image.rectTransform.Fill();
        image.gameObject.AddComponent<UIGraphicFullScreen>();
        // One size as created, one much wider and one square, so that covering the window asks for
        // more width once and for more height once.
        foreach (var (width, height) in new[] { (1280, 720), (2560, 720), (900, 900) })
        {
            display.Resize(width, height);
            world.Frames(3);
            // The rect is in canvas units; the world scale turns it into pixels, which makes the
            // runs with and without a scaler comparable.
            var seen = image.rectTransform.rect.Size * new Vector2(image.transform.LocalToWorld.M11, image.transform.LocalToWorld.M22);
            Assert.True(seen.X > width - 1 && seen.Y > height - 1, $"{seen} of {width} x {height}");
        }
    }

    [Fact]
    public void A_bubble_keeps_the_size_of_its_text()
    {
        using var ui = new CanvasWorld();
        var bubble = ui.Add<Image>("bubble", 0, 0, 10, 10);
        var text = ui.Add<Text>("text", 0, 0, 10, 10, bubble.transform);
        (text.text, text.transform.LocalScale) = ("你好", new(2, 1, 1));
        bubble.gameObject.AddComponent<UIImageFitterText>();
        ui.Frame();
        // The width counts the text's own scale of 2 and adds 32; the height adds 8.
        Assert.Equal(new Vector2(text.preferredWidth * 2 + 32, text.preferredHeight + 8), bubble.rectTransform.sizeDelta);
        bubble.DelayCall(() => text.text = "你好，深海猎场", 0);            // most lines come out of some wait
        ui.Frame();
        // Makes sure the delayed call has run. Otherwise the next check could pass with the old
        // text and the old width. Both must be right after the same frame, with no frame of a
        // stale bubble.
        Assert.Equal("你好，深海猎场", text.text);
        Assert.Equal(text.preferredWidth * 2 + 32, bubble.rectTransform.sizeDelta.X);
    }
}
