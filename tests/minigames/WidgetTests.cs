/*
 * Tries out widgets from the outside: which one hears a click, in what order they are drawn,
 * whether moving them allocates memory, and how tweens, scrolling lists and picture letters
 * behave. Each test first makes a WidgetWorld and then builds its scene with the static helpers
 * imported from it. Time stands still until a test advances it by a frame or a span of seconds, so
 * results are read only after such a step or after a call that acts at once. Disposing the world
 * at the end also fails the test if complaints were gathered on the way.
 */
namespace Tests;

using static WidgetWorld;

public class WidgetTests
{
    /// Two targets lie on each other; what is changed about them decides which one hears the click.
    [Theory]
    [InlineData("nothing", "above")]
    [InlineData("the upper one has no collider", "below")]
    [InlineData("its collider is off", "below")]
    [InlineData("its button is off", "below")]
    [InlineData("the lower one has a higher number", "below")]
    [InlineData("another panel lies below both", "above")]
    [InlineData("another panel lies over both", "other")]
    [InlineData("the click goes beside", null)]
    [InlineData("the upper one is scrolled out", "below")]
    [InlineData("a group lets pointers through", "below")]
    public void The_topmost_widget_with_a_collider_is_hit(string change, string? expected)
    {
        using var world = new WidgetWorld();
        // The listeners write the names of clicked targets here. Comparing the whole list shows
        // that one target was hit once and that the other heard nothing.
        var clicks = new List<string>();
        var panel = Panel("panel", 3);
        var below = Target("below", panel, clicks);
        var list = Panel("list", 4, panel.transform, clips: true, 400, 200);
        // Both targets have depth 0 and the same place, so the one added later covers the other.
        // Only the scrolled case puts it into the clipping list instead.
        var above = Target("above", change.Contains("scrolled") ? list : panel, clicks);
        var click = new Vector2(10, 10);
        switch (change)
        {
            case "the upper one has no collider": EngineObject.DestroyNow(above.GetComponent<BoxCollider>()!); break;
            case "its collider is off": above.GetComponent<BoxCollider>()!.Enabled = false; break;
            case "its button is off": above.gameObject.AddComponent<UIButton>().isEnabled = false; break;
            // 1 against the 0 of the other target, which outweighs the order in the tree.
            case "the lower one has a higher number": below.depth = 1; break;
            case "another panel lies below both": Target("other", Panel("next", 2), clicks); break;
            case "another panel lies over both": Target("other", Panel("next", 5), clicks); break;
            // Targets are 100 units wide around 0, so they end at 50 and 60 misses both.
            case "the click goes beside": click = new(60, 0); break;
            case "the upper one is scrolled out":
                // The targets now reach from 90 to 190, but the list is 200 high and clips at 100.
                // A click at 120 lies within both squares, yet the upper one is cut away there.
                below.transform.LocalPosition = above.transform.LocalPosition = new(0, 140, 0);
                click = new(0, 120);
                break;
            case "a group lets pointers through": above.gameObject.AddComponent<CanvasGroup>(g => g.blocksRaycasts = false); break;
        }
        world.Frame();
        world.Click(click.X, click.Y);
        Assert.Equal(expected is null ? [] : [expected], clicks);
    }

    [Fact]
    public void Widgets_are_drawn_by_their_numbers_and_equal_ones_in_the_order_of_the_tree()
    {
        using var world = new WidgetWorld();
        var panel = Panel("panel", 0);
        // The letters are the expected places. "c" and "d" share 20, so only their order in the
        // tree can part them.
        foreach (var (name, depth) in new[] { ("c", 20), ("a", -100), ("d", 20), ("b", 0), ("e", 30) }) Add<UISprite>(name, panel, depth: depth);
        var inner = Add<UILabel>("f", panel.transform.Find("a")!.GetComponent<UISprite>()!, depth: 31);
        world.Frame();
        string Order() => string.Concat(panel.GetComponent<Canvas>()!.Graphics.ToArray().Select(g => g.Name));
        Assert.Equal("abcdef", Order());
        // One less than the -100 of its parent "a": a child can be drawn before its parent, as
        // numbers count across the whole panel.
        inner.depth = -101;
        world.Frame();
        Assert.Equal("fabcde", Order());
    }

    [Fact]
    public void Falling_stones_make_no_garbage()
    {
        using var world = new WidgetWorld();
        var panel = Panel("panel", 0);
        // Six columns 70 apart and rows 20 apart with sprites of 100, so neighbours overlap, and
        // depths from 0 to 4 are mixed among them.
        var stones = Enumerable.Range(0, 170).Select(i => Add<UISprite>("stone", panel, i % 6 * 70, i / 6 * 20, depth: i * 7 % 5)).ToArray();
        var canvases = world.World.World.Part<Canvases>();
        void Fall(int frames)
        {
            for (var i = 0; i < frames; i++)
            {
                foreach (var stone in stones) stone.transform.LocalPosition -= Vector3.UnitY;
                // Advances the canvases alone, so that the rest of a frame does not count towards
                // the garbage.
                canvases.Advance();
            }
        }
        world.Frame();
        // Warms up first: what is allocated once, such as buffers that grow, must be there before
        // counting starts.
        Fall(5);
        var garbage = GC.GetAllocatedBytesForCurrentThread();
        Fall(100);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - garbage);
    }

    [Fact]
    public void A_tween_plays_to_its_end_and_back_and_tells_each_time()
    {
        using var world = new WidgetWorld();
        var sprite = Add<UISprite>("bar", Panel("panel", 0));
        var told = 0;
        var tween = MoveTween.On(sprite.gameObject);
        Assert.Same(tween, MoveTween.On(sprite.gameObject));
        (tween.from, tween.to, tween.duration, tween.onFinished) = (new(10, 0, 0), new(30, 0, 0), .5f, () => told++);
        world.World.Run(1);
        Assert.Equal(0, sprite.transform.LocalPosition.X);          // it waits until it is played

        tween.ResetToBeginning();
        Assert.Equal(10, sprite.transform.LocalPosition.X);
        tween.PlayForward();
        // Half of the .5 seconds leads halfway from 10 to 30. The tolerance of .7 leaves room for
        // the length of a frame.
        world.World.Run(.25);
        Assert.Equal(20, sprite.transform.LocalPosition.X, .7);
        world.World.Run(.3);
        Assert.Equal((30f, 1), (sprite.transform.LocalPosition.X, told));
        tween.PlayReverse();
        world.World.Run(.6);
        Assert.Equal((10f, 2), (sprite.transform.LocalPosition.X, told));

        tween.ResetToBeginning();                                   // after the way back, too, it begins at its beginning
        tween.PlayForward();
        world.World.Run(.6);
        Assert.Equal((30f, 3), (sprite.transform.LocalPosition.X, told));
    }

    [Fact]
    public void A_list_stands_in_rows_and_springs_to_its_end()
    {
        using var world = new WidgetWorld();
        var panel = Panel("list", 1, clips: true, width: 300, height: 200);
        var rows = new GameObject("rows", panel.transform, new RectTransform());
        var place = (RectTransform)rows.transform;
        (place.anchorMin, place.anchorMax, place.pivot, place.sizeDelta) = (new(.5f, 1), new(.5f, 1), new(.5f, 1), new(300, 10));
        var grid = rows.AddComponent<UIGrid>(g => g.cellWidth = 300);
        var view = panel.gameObject.AddComponent<UIScrollView>(v => (v.content, v.horizontal) = (place, false));
        for (var i = 0; i < 12; i++) Add<UISprite>($"row{i}", grid, size: 36);
        grid.Reposition();
        view.ResetPosition();
        float Height(int row) => rows.transform.GetChild(row).Position.Y;
        // Rows are 40 apart, so the first has its middle 20 below the top edge: 100 - 20 = 80.
        Assert.Equal((80f, 40f), (Height(0), Height(1)));
        // Asks for far more than there is. Twelve rows take 480, of which 200 are seen, so the
        // list may move by 280 at most: the last row goes from -360 to -80, which is 20 above the
        // bottom edge.
        view.SpringTo(new(2, 4000, 0), 10);
        world.World.Run(1.5);
        Assert.Equal(-80, Height(11), .01);
    }

    [Fact]
    public void Letters_that_are_pictures_have_their_width()
    {
        using var world = new WidgetWorld();
        var label = Add<UILabel>("sum", Panel("panel", 0), size: 50);
        var page = new Texture2D(64, 32);
        label.bitmapFont = new SpriteAtlas
        {
            sprites = [.. "x12".Select((c, i) => new SpriteAtlas.Entry { name = c.ToString(), texture = page, rect = new(i * 16, 0, c == 'x' ? 8 : 16, 32) })],
        };
        (label.text, label.fontSize, label.horizontalOverflow) = ("x12", 64, HorizontalOverflow.Overflow);
        world.Frame();
        // The pictures are 32 high and the font size is 64, so widths double: 2 * 40 = 80.
        Assert.Equal(2 * (8 + 16 + 16), label.width);
        // Four corners for each of the three letters.
        Assert.Equal(3 * 4, label.canvas!.Sheets[0].Vertices.Length);
    }
}
