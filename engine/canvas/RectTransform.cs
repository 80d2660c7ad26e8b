namespace Engine;

/// The transform of everything on a canvas: a rectangle that hangs on its parent's by anchors.
/// The anchored values are the only state; the local position is read from them and written to them.
public sealed class RectTransform : Transform
{
    Vector2 lower = new(.5f), upper = new(.5f), pivotPoint = new(.5f), anchored, delta = new(100), size = new(100);
    float depth;

    // What lies on this object and is switched on; the canvas asks for it at every node of its walk.
    internal Graphic? Graphic;
    internal CanvasGroup? Group;
    internal RectMask? Mask;
    internal Mask? Shape;
    internal Canvas? Canvas;
    internal List<UIWidget>? Marks;

    internal bool AwaitsLayout;

    Vector2 ParentSize => Parent is RectTransform p ? p.size : default;

    /// The point of the parent that the anchored position counts from.
    Vector2 Reference => Parent is RectTransform p ? p.size * (lower + (upper - lower) * pivotPoint - p.pivotPoint) : default;

    /// Corners of the frame that this rectangle hangs on, as shares of the parent's.
    [Authored] public Vector2 anchorMin { get => lower; set { if (lower != value) { lower = value; Reshape(); } } }
    [Authored] public Vector2 anchorMax { get => upper; set { if (upper != value) { upper = value; Reshape(); } } }

    /// The point of the rectangle that sits on its position and that it turns and grows around, as a share of its size.
    [Authored] public Vector2 pivot { get => pivotPoint; set { if (pivotPoint != value) { pivotPoint = value; Reshape(true); } } }

    [Authored] public Vector2 anchoredPosition { get => anchored; set { if (anchored != value) { anchored = value; Touch(); Redraw(); } } }

    /// What the rectangle is larger than its anchors' frame.
    [Authored] public Vector2 sizeDelta { get => delta; set { if (delta != value) { delta = value; Reshape(); } } }

    /// From the lower left anchor to the lower left corner.
    [Authored]
    public Vector2 offsetMin
    {
        get => anchored - delta * pivotPoint;
        set
        {
            var move = value - offsetMin;
            if (move == Vector2.Zero) return;
            anchored += move * (Vector2.One - pivotPoint);
            delta -= move;
            Reshape(true);
        }
    }

    /// From the upper right anchor to the upper right corner.
    [Authored]
    public Vector2 offsetMax
    {
        get => anchored + delta * (Vector2.One - pivotPoint);
        set
        {
            var move = value - offsetMax;
            if (move == Vector2.Zero) return;
            anchored += move * pivotPoint;
            delta += move;
            Reshape(true);
        }
    }

    public Vector3 anchoredPosition3D
    {
        get => new(anchored, depth);
        set
        {
            (anchored, depth) = (new(value.X, value.Y), value.Z);
            Touch();
            Redraw();
        }
    }

    /// In its own space, where the pivot is at 0, 0.
    public Rect rect => new(-size.X * pivotPoint.X, -size.Y * pivotPoint.Y, size.X, size.Y);

    public override Vector3 LocalPosition
    {
        get => new(anchored + Reference, depth);
        set => anchoredPosition3D = new(new Vector2(value.X, value.Y) - Reference, value.Z);
    }

    /// Gives the rectangle a size on one axis (0 across, 1 up) and leaves its anchors alone.
    public void SetSize(int axis, float length)
    {
        var d = delta;
        d[axis] = length - ParentSize[axis] * (upper[axis] - lower[axis]);
        sizeDelta = d;
    }

    /// Lower left, upper left, upper right, lower right.
    public void GetWorldCorners(Span<Vector3> corners)
    {
        GetLocalCorners(corners);
        ref readonly var m = ref LocalToWorld;
        for (var i = 0; i < 4; i++) corners[i] = Vector3.Transform(corners[i], m);
    }

    public void GetLocalCorners(Span<Vector3> corners)
    {
        var r = rect;
        corners[0] = new(r.xMin, r.yMin, 0);
        corners[1] = new(r.xMin, r.yMax, 0);
        corners[2] = new(r.xMax, r.yMax, 0);
        corners[3] = new(r.xMax, r.yMin, 0);
    }

    public void Fill(float left = 0, float bottom = 0, float right = 0, float top = 0)
    {
        (anchorMin, anchorMax) = (Vector2.Zero, Vector2.One);
        (offsetMin, offsetMax) = (new(left, bottom), new(-right, -top));
    }

    /// The canvas that this rectangle is drawn on, if any.
    internal Canvas? FindCanvas()
    {
        for (Transform? t = this; t != null; t = t.Parent)
            if (t is RectTransform r && r.Canvas != null) return r.Canvas;
        return null;
    }

    /// Something that the picture of the canvas depends on has changed here.
    internal void Redraw() => FindCanvas()?.Root.SetDirty();

    internal override void TakeOver(Transform former)
    {
        base.TakeOver(former);
        LocalPosition = former.LocalPosition;
        Reshape();
    }

    protected override void OnParentChanged()
    {
        if (IsDestroyed) return;
        Reshape();
        Tell(this);
        Redraw();

        static void Tell(Transform t)
        {
            foreach (var c in t.gameObject.ComponentList)
                if (c is CanvasElement e && e.IsActiveAndEnabled) e.OnCanvasMoved();
            foreach (var child in t.Children) Tell(child);
        }
    }

    protected override void OnSiblingsChanged() => Redraw();

    protected internal override void OnChildrenChanged()
    {
        if (IsDestroyed) return;
        Redraw();
        LayoutQueue.Mark(this);
    }

    protected override void OnMoved() => Redraw();
    protected override void OnPosed() => Redraw();

    /// Works out the size again, and all that follows from it.
    void Reshape(bool moved = false)
    {
        var now = delta + ParentSize * (upper - lower);
        Touch();
        Redraw();
        if (now == size && !moved) return;
        size = now;
        foreach (var c in gameObject.ComponentList)
            if (c is CanvasElement e && e.IsActiveAndEnabled) e.OnRectChanged();
        foreach (var child in Children)
            if (child is RectTransform r) r.Reshape();
    }

    // ---- the screen. No camera means an overlay, whose units are pixels.

    public static Ray RayThrough(Vector2 screen, Camera? camera) => camera != null
        ? camera.ScreenToRay(screen) : new(new(screen, -1000), Vector3.UnitZ);

    public static Vector2 WorldToScreen(Vector3 world, Camera? camera)
    {
        if (camera != null) world = camera.WorldToScreen(world);
        return new(world.X, world.Y);
    }

    /// Where the ray through a point of the screen meets the plane of the rectangle; false when it never does.
    public bool ScreenToWorld(Vector2 screen, Camera? camera, out Vector3 world)
    {
        var ray = RayThrough(screen, camera);
        var normal = Forward;
        var along = Vector3.Dot(normal, ray.Direction);
        var distance = Math.Abs(along) < 1e-6f ? -1 : Vector3.Dot(normal, Position - ray.Origin) / along;
        world = ray.At(Math.Max(distance, 0));
        return distance >= 0;
    }

    public bool ScreenToLocal(Vector2 screen, Camera? camera, out Vector2 local)
    {
        var hit = ScreenToWorld(screen, camera, out var world);
        var p = hit ? InverseTransformPoint(world) : default;
        local = new(p.X, p.Y);
        return hit;
    }

    public bool ContainsScreenPoint(Vector2 screen, Camera? camera) => ScreenToLocal(screen, camera, out var local) && rect.Contains(local);
}
