using System.Runtime.InteropServices;

namespace Engine;

public enum CanvasMode
{
    /// In front of everything, one unit a pixel before scaling.
    Overlay,
    /// Fills the view of a camera, at a distance. Without a camera it is an overlay.
    Camera,
    /// A board somewhere in the world.
    World,
}

/// Vertex data that a canvas hands to shaders besides position, colour and the first texture coordinate.
[Flags]
public enum ShaderChannels { None = 0, TexCoord1 = 1, TexCoord2 = 2, TexCoord3 = 4, Normal = 8, Tangent = 16 }

/// The sheet that a tree of graphics is drawn on. Nested ones belong to the root's sheet unless they have an order of their own.
public sealed class Canvas : CanvasElement
{
    CanvasMode mode;
    Camera? eye;
    int order, layer;
    bool ownOrder;
    float scale = 1;
    Canvas? root;

    [Authored] public CanvasMode renderMode { get => mode; set { mode = value; SetDirty(); } }
    [Authored] public Camera? worldCamera { get => eye; set { eye = value; SetDirty(); } }
    [Authored] public float planeDistance { get; set; } = 100;

    /// Everything under one camera is drawn by layer, then order; 3D effects too.
    [Authored] public int sortingOrder { get => order; set { if (order != value) { order = value; Root.SetDirty(); } } }
    [Authored] public int sortingLayer { get => layer; set { if (layer != value) { layer = value; Root.SetDirty(); } } }

    /// On a nested canvas: it is sorted by its own order and not as part of its parent.
    [Authored] public bool overrideSorting { get => ownOrder; set { if (ownOrder != value) { ownOrder = value; Root.SetDirty(); } } }

    /// Graphics are drawn by their own depth, equal ones in the tree's order.
    [Authored] public bool byDepth { get; set; }

    [Authored] public int targetDisplay { get; set; }
    /// What text effects ask for. Every vertex carries all of it in any case.
    [Authored] public ShaderChannels additionalShaderChannels { get; set; }

    /// Pixels to a unit for the glyphs of world canvases, which have no screen size of their own.
    [Authored] public float pixelsPerUnit { get; set; } = 1;

    public Canvas Root
    {
        get
        {
            if (root == null) root = FindRoot();
            return root;
        }
    }

    public bool IsRoot => ReferenceEquals(Root, this);

    /// Sorted on its own, as roots always are.
    public bool IsSorted => IsRoot || ownOrder;

    /// Whose order counts for it: its own, or that of the nearest above it that has one.
    public Canvas Sorted
    {
        get
        {
            if (IsSorted) return this;
            for (var t = Owner!.transform.Parent; t != null; t = t.Parent)
                if (t is RectTransform r && r.Canvas != null && r.Canvas.IsSorted) return r.Canvas;
            return Root;
        }
    }

    /// Without a camera it lies over everything, in pixels.
    public bool IsOverlay => Root is { } r && (r.mode == CanvasMode.Overlay || r.mode == CanvasMode.Camera && r.eye == null);

    /// The camera that pointers look through; none for overlays.
    public Camera? EventCamera => IsOverlay ? null : Root.eye != null ? Root.eye : Camera.Main;

    /// Place of the root in this frame's drawing, the last on top.
    public int RenderOrder { get; internal set; }

    /// Pixels to a unit. Set by the scaler on the canvases that fill the screen.
    public float scaleFactor
    {
        get => Root.scale;
        set { if (scale != value && value > 0) { scale = value; SetDirty(); } }
    }

    /// Every graphic below, nested canvases included, in the order of drawing.
    public ReadOnlySpan<Graphic> Graphics => CollectionsMarshal.AsSpan(graphics);

    /// What there is to draw: one sheet for the root, one for each nested canvas with an order of its own.
    public IReadOnlyList<CanvasSheet> Sheets => sheets;

    internal readonly List<Graphic> graphics = [];
    internal readonly List<CanvasSheet> sheets = [];
    internal bool Dirty = true;
    internal int GlyphGeneration;

    /// Its widgets have got their places.
    internal Action? Arranged;

    public void SetDirty() => Dirty = true;

    Canvas FindRoot()
    {
        var found = this;
        for (var t = Owner!.transform.Parent; t != null; t = t.Parent)
            if (t is RectTransform r && r.Canvas != null) found = r.Canvas;
        return found;
    }

    public override void OnEnable()
    {
        rectTransform.Canvas = this;
        World.Current.Part<Canvases>().Add(this);
        Regroup();
    }

    public override void OnDisable()
    {
        Root.SetDirty();
        rectTransform.Canvas = null;
        World.Current.Part<Canvases>().Remove(this);
        // The device's part of it is made again when it is drawn again.
        foreach (var sheet in sheets)
        {
            World.Current.Part<Drawing>().Canvases.Remove(sheet.batch);
            sheet.batch.Dispose();
        }
        Regroup();
    }

    protected internal override void OnCanvasMoved() => Regroup();

    void Regroup()
    {
        root = null;
        foreach (var nested in GetComponentsInChildren<Canvas>(true)) nested.root = null;
        Root.SetDirty();
    }

    /// Lays a root canvas over the screen or before its camera.
    internal void Place(Vector2 screen)
    {
        if (mode == CanvasMode.World || screen.X <= 0 || screen.Y <= 0) return;
        var t = rectTransform;
        (t.anchorMin, t.anchorMax, t.pivot) = (Vector2.Zero, Vector2.Zero, new(.5f));
        Vector3 position = new(screen / 2, 0);
        var (rotation, unit) = (Quaternion.Identity, scale);
        if (!IsOverlay)
        {
            var camera = eye!;
            if (camera.target != null) screen = new(camera.target.Width, camera.target.Height);
            rotation = camera.transform.Rotation;
            position = camera.transform.Position + camera.transform.Forward * planeDistance;
            var height = camera.orthographic ? camera.orthographicSize * 2 : 2 * planeDistance * MathF.Tan(camera.fieldOfView * MathF.PI / 360);
            unit = scale * height / screen.Y;
        }
        t.sizeDelta = screen / scale;
        if (t.Position != position) t.Position = position;
        if (t.Rotation != rotation) t.Rotation = rotation;
        var inParent = t.Parent != null ? new Vector3(unit) / t.Parent.WorldScale : new(unit);
        if (t.LocalScale != inParent) t.LocalScale = inParent;
    }
}
