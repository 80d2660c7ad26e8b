/*
 * Sets up a scene in which widgets can be built, seen by a camera and clicked, on top of a
 * TestWorld that it either makes itself or is lent. The static helpers build objects without
 * naming a world, so one has to be made before they are called. Clicks are given in world units,
 * turned into screen points by the camera and handled in the next frame. Disposal turns gathered
 * complaints into a test failure.
 */
namespace Tests;

/// Widgets before a camera of their own that shows 1280 by 720 units, pixel for unit.
sealed class WidgetWorld : IDisposable
{
    readonly TestWorld world;
    readonly bool isShared;

    public WidgetWorld(TestWorld? shared = null)
    {
        isShared = shared is not null;
        world = shared ?? new TestWorld(display: new HeadlessDisplay(1280, 720));
        // A lent world gets its interface from PanelWorld, one of its own only an event system,
        // without which no click would arrive.
        if (isShared) PanelWorld.BuildInterface();
        else new GameObject("Events").AddComponent<EventSystem>();
        Eye = new GameObject("Eye") { Tag = "MainCamera" }.AddComponent<Camera>(c =>
            (c.orthographic, c.orthographicSize, c.nearPlane, c.farPlane, c.cullingMask, c.clear, c.background) = (true, 360, -1000, 1000, Layers.Mask("Widgets"), ClearMode.Color, Color.Black));
    }

    public Camera Eye { get; }
    public TestWorld World => world;

    public static UIPanel Panel(string name, int order, Transform? parent = null, bool clips = false, float width = 1280, float height = 720)
    {
        var go = new GameObject(name, parent, new RectTransform()) { Layer = Layers.Number("Widgets") };
        ((RectTransform)go.transform).sizeDelta = new(width, height);
        return go.AddComponent<UIPanel>(p => (p.sortingOrder, p.clips) = (order, clips));
    }

    /// Its middle lies at x, y of its parent.
    public static T Add<T>(string name, Component parent, float x = 0, float y = 0, float size = 100, int depth = 0) where T : CanvasElement, IWidget, new()
    {
        // Takes over the parent's layer, so that widgets under a Panel stay visible to the camera.
        var go = new GameObject(name, parent.transform, new RectTransform()) { Layer = parent.gameObject.Layer };
        go.transform.LocalPosition = new(x, y, 0);
        ((RectTransform)go.transform).sizeDelta = new(size);
        return go.AddComponent<T>(w => w.depth = depth);
    }

    /// A sprite that takes hits and keeps count of its clicks.
    public static UISprite Target(string name, Component parent, List<string> clicks, float x = 0, float y = 0, float size = 100, int depth = 0)
    {
        var sprite = Add<UISprite>(name, parent, x, y, size, depth);
        sprite.gameObject.AddComponent<BoxCollider>();
        WidgetListener.Get(sprite.gameObject).onClick = go => clicks.Add(go.Name);
        return sprite;
    }

    public void Frame() => world.Frame();

    /// At a point of the widgets' world.
    public void Click(float x, float y)
    {
        // Press and release are both queued at one point before a single frame handles them.
        foreach (var kind in new[] { InputKind.PointerDown, InputKind.PointerUp }) Push(kind, x, y);
        Frame();
    }

    public void Push(InputKind kind, float x, float y)
    {
        var p = Eye.WorldToScreen(new(x, y, 0));
        world.World.Input.PushPointer(kind, new(p.X, p.Y));
    }

    public void Dispose()
    {
        // Read before the world is disposed, and asserted only afterwards, so that a failing check
        // does not leave the world behind. A lent world stays open for its owner.
        var complaints = string.Join("\n", world.Complaints);
        if (!isShared) world.Dispose();
        Assert.True(complaints == "", complaints);
    }
}
