namespace Engine;

/// Something visible on a canvas. An empty one shows nothing and still takes hits.
public abstract class Graphic : CanvasElement
{
    static readonly MeshBuilder builder = new();

    Color tint = Color.White;
    Material? own;
    bool target = true;
    Canvas? sheet;

    // The finished mesh in the space of the rectangle, kept until something about it changes.
    internal CanvasVertex[] Vertices = [];
    internal int[] Indices = [];
    internal int VertexCount, IndexCount;
    internal Rect Bounds;
    internal bool VerticesDirty = true, Queued;
    internal UIDrawCall? DrawCall;

    [Authored] public virtual Color color { get => tint; set { if (tint != value) { tint = value; SetVerticesDirty(); } } }

    /// Its own, or else the one that all plain graphics of its world share; a template has no world. None asks for that again.
    [Authored] public Material? material { get => own.Live ?? gameObject.Scene?.World.Part<Canvases>().PlainMaterial; set { own = value; SetMaterialDirty(); } }

    /// Whether pointers hit it.
    [Authored] public bool raycastTarget { get => target; set => target = value; }

    public virtual Texture? mainTexture => null;

    /// Place in the drawing order of its canvas, -1 until it has been drawn there.
    public int drawIndex { get; internal set; } = -1;

    /// Outside of its masks or the screen.
    public bool culled { get; internal set; }

    public Canvas? canvas
    {
        get
        {
            if (sheet == null) sheet = rectTransform.FindCanvas();
            return sheet.Live;
        }
    }

    // ---- what has changed

    public void SetVerticesDirty()
    {
        VerticesDirty = true;
        if (!IsActiveAndEnabled) return;
        World.Current.Part<CanvasUpdates>().Add(this);
        canvas?.Root.SetDirty();
    }

    public void SetMaterialDirty()
    {
        if (IsActiveAndEnabled) canvas?.Root.SetDirty();
    }

    public void SetLayoutDirty()
    {
        if (IsActiveAndEnabled) LayoutQueue.Mark(rectTransform);
    }

    public void SetAllDirty()
    {
        SetLayoutDirty();
        SetVerticesDirty();
        SetMaterialDirty();
    }

    public override void OnEnable()
    {
        rectTransform.Graphic = this;
        sheet = null;
        SetAllDirty();
    }

    public override void OnDisable()
    {
        canvas?.Root.SetDirty();
        drawIndex = -1;
        if (ReferenceEquals(rectTransform.Graphic, this)) rectTransform.Graphic = null;
        LayoutQueue.Mark(rectTransform);
    }

    protected internal override void OnRectChanged()
    {
        SetVerticesDirty();
        SetLayoutDirty();
    }

    protected internal override void OnCanvasMoved()
    {
        sheet = null;
        drawIndex = -1;
        SetAllDirty();
    }

    // ---- a passing colour over its own, which costs no new mesh

    internal Color Shade = Color.White;
    Color shadeFrom, shadeTo = Color.White;
    float shadeTime, shadeLength;

    public void FadeTo(Color shade, float seconds)
    {
        if (shadeTo == shade) return;
        (shadeFrom, shadeTo, shadeTime, shadeLength) = (Shade, shade, 0, seconds);
        var fading = World.Current.Part<CanvasUpdates>().Fading;
        if (seconds <= 0) Fade(1);
        else if (!fading.Contains(this)) fading.Add(this);
    }

    /// False when it has arrived.
    internal bool Fade(float seconds)
    {
        shadeTime += seconds;
        var share = shadeLength <= 0 ? 1 : Math.Min(shadeTime / shadeLength, 1);
        Shade = Color.Lerp(shadeFrom, shadeTo, share);
        if (IsActiveAndEnabled) canvas?.Root.SetDirty();
        return share < 1;
    }

    // ---- what moves by itself

    /// It has changed while most of its canvas stood still. Where a processor draws, it then has a draw call apart from those
    /// that do, which stay the picture that they are.
    internal bool Lively;
    Matrix4x4 drawnAt;
    Color drawnWith;
    bool rebuilt;

    /// Since it was last asked. What is drawn for the first time has not.
    internal bool HasChanged(in Matrix4x4 place, Color shade)
    {
        var changed = drawnAt.M44 != 0 && (rebuilt || drawnAt != place || drawnWith != shade);
        (drawnAt, drawnWith, rebuilt) = (place, shade, false);
        return changed;
    }

    // ---- the mesh

    /// Nothing of it would be seen. A whole screen of that costs as much as any other picture.
    internal bool IsClear => (isClear || Shade.a <= 0) && ReferenceEquals(material, World.Current.Part<Canvases>().PlainMaterial);
    bool isClear;

    /// How the canvas brings the mesh to whole pixels.
    internal virtual Snap Snap => Snap.None;

    /// What the mesh may cover before it has been built.
    internal virtual Rect ExpectedBounds => rectTransform.rect;

    protected abstract void BuildMesh(MeshBuilder vh);

    internal void Rebuild()
    {
        (VerticesDirty, rebuilt) = (false, true);
        builder.Clear();
        try
        {
            BuildMesh(builder);
            foreach (var c in gameObject.ComponentList)
                if (c is MeshEffect { IsActiveAndEnabled: true } effect) effect.ModifyMesh(builder);
        }
        catch (Exception e)
        {
            Log.Exception(e);
            builder.Clear();
        }

        (VertexCount, IndexCount) = (builder.VertexCount, builder.Indices.Length);
        if (Vertices.Length < VertexCount) Vertices = new CanvasVertex[VertexCount + VertexCount / 4];
        if (Indices.Length < IndexCount) Indices = new int[IndexCount + IndexCount / 4];
        builder.Vertices.CopyTo(Vertices);
        builder.Indices.CopyTo(Indices);
        Bounds = BoundsOf(Vertices.AsSpan(0, VertexCount));
        isClear = AllClear(Vertices.AsSpan(0, VertexCount));
    }

    static bool AllClear(ReadOnlySpan<CanvasVertex> vertices)
    {
        foreach (ref readonly var v in vertices)
            if (v.color.a > 0) return false;
        return true;
    }

    static Rect BoundsOf(ReadOnlySpan<CanvasVertex> vertices)
    {
        if (vertices.IsEmpty) return default;
        Vector3 min = new(float.MaxValue), max = new(float.MinValue);
        foreach (ref readonly var v in vertices) (min, max) = (Vector3.Min(min, v.position), Vector3.Max(max, v.position));
        return new(min.X, min.Y, max.X - min.X, max.Y - min.Y);
    }

    // ---- hits

    /// Whether a point inside the rectangle counts as a hit: no filter on the way up refuses it, and its groups let it through.
    public virtual bool Raycast(Vector2 screen, Camera? camera)
    {
        if (!IsActiveAndEnabled) return false;
        var groupsCount = true;
        for (Transform? t = transform; t != null; t = t.Parent)
        {
            foreach (var c in t.gameObject.ComponentList)
                if (c is IRaycastFilter filter && c.IsActiveAndEnabled && !filter.AcceptsRaycast(screen, camera)) return false;
            if (t is not RectTransform r) continue;
            if (groupsCount && r.Group != null)
            {
                if (!r.Group.blocksRaycasts) return false;
                groupsCount = !r.Group.ignoreParentGroups;
            }
            if ((r.Mask != null || r.Shape != null) && !r.ContainsScreenPoint(screen, camera)) return false;
            if (r.Canvas != null && r.Canvas.overrideSorting) break;
        }
        return true;
    }

    public virtual void SetNativeSize() { }
}

/// Decides for the graphics on its object and below whether a point hits them.
public interface IRaycastFilter
{
    bool AcceptsRaycast(Vector2 screen, Camera? camera);
}

enum Snap
{
    None,
    /// The mesh moves as a whole: glyphs keep their places to each other.
    Whole,
    /// Every vertex by itself: edges stay sharp.
    Vertices,
}
