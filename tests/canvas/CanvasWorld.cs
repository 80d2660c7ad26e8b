/*
 * Builds the scene that the canvas tests play in and feeds it with input. Pushed events wait in
 * the input until Frame runs, which is why the gestures Click, Drag, Type and Press each end with
 * a frame. Dispose turns what the world complained about into a failed assertion, so a test has to
 * hold the object in a using for such errors to count.
 */
namespace Tests;

/// A world with an event system and one overlay canvas in front of the player.
sealed class CanvasWorld : IDisposable
{
    readonly TestWorld world;

    public CanvasWorld(int width = 1280, int height = 720)
    {
        world = new TestWorld(display: new HeadlessDisplay(width, height));
        new GameObject("Events").AddComponent<EventSystem>();
        Canvas = New("Canvas").AddComponent<Canvas>();
        Canvas.gameObject.AddComponent<GraphicRaycaster>();
    }

    public Canvas Canvas { get; }
    public TestWorld World => world;
    public Canvases Canvases => world.World.Part<Canvases>();

    public static GameObject New(string name, Transform? parent = null) => new(name, parent, new RectTransform());

    /// A graphic whose lower left corner lies at x, y on the canvas.
    public T Add<T>(string name, float x, float y, float width, float height, Transform? parent = null) where T : Component, new()
    {
        var o = New(name, parent.Live ?? Canvas.transform);
        // Anchors and pivot are zero, so the position counts from the lower left corner of the
        // parent, which is the canvas when none is given.
        var r = (RectTransform)o.transform;
        (r.anchorMin, r.anchorMax, r.pivot) = (default, default, default);
        (r.anchoredPosition, r.sizeDelta) = (new(x, y), new(width, height));
        return o.AddComponent<T>();
    }

    public void Frame() => world.Frame();

    public void Push(InputKind kind, float x, float y, int pointer = 0) => world.World.Input.PushPointer(kind, new(x, y), 0, pointer);

    public void Click(float x, float y)
    {
        Push(InputKind.PointerDown, x, y);
        Push(InputKind.PointerUp, x, y);
        Frame();
    }

    /// In steps, a frame each.
    public void Drag(Vector2 from, Vector2 to, int steps = 4)
    {
        Push(InputKind.PointerDown, from.X, from.Y);
        Frame();
        for (var i = 1; i <= steps; i++)
        {
            // The cast keeps this from being a division of integers: 4 steps stop at .25, .5, .75
            // and 1 of the way.
            var at = Vector2.Lerp(from, to, i / (float)steps);
            Push(InputKind.PointerMove, at.X, at.Y);
            Frame();
        }
        Push(InputKind.PointerUp, to.X, to.Y);
        Frame();
    }

    public void Type(string text)
    {
        world.World.Input.Push(new InputEvent(InputKind.Text) { Text = text });
        Frame();
    }

    public void Press(Key key)
    {
        world.World.Input.PushKey(key, true);
        world.World.Input.PushKey(key, false);
        Frame();
    }

    public void Dispose()
    {
        // Read while the world still lives and judged after it is gone, so that a failure does not
        // leave it undisposed.
        var complaints = string.Join("\n", world.Complaints);
        world.Dispose();
        Assert.True(complaints == "", complaints);
    }
}
