using System.Runtime.InteropServices;

namespace Engine;

/// All canvases of the world. Once a frame they take their places, their layout is worked off and what changed is drawn up anew.
public sealed class Canvases : IFramePart
{
    readonly List<Canvas> all = [];
    readonly List<Canvas> roots = [];

    public IReadOnlyList<Canvas> All => all;

    /// Root canvases in their drawing order.
    public IReadOnlyList<Canvas> Roots => roots;

    public Material PlainMaterial { get; } = new("Canvas") { Name = "Plain canvas" };

    /// Counts drawings-up since the start: an unchanged frame adds none.
    public long Rebuilds { get; private set; }

    internal void Add(Canvas canvas) => all.Add(canvas);
    internal void Remove(Canvas canvas) => all.Remove(canvas);

    public void Advance()
    {
        FindRoots();
        var screen = new Vector2(World.Current.Display.Width, World.Current.Display.Height);
        foreach (var canvas in roots)
        {
            if (canvas.GetComponent<CanvasScaler>() is { IsActiveAndEnabled: true } scaler && canvas.renderMode != CanvasMode.World) canvas.scaleFactor = scaler.ScaleFor(screen);
            canvas.Place(screen);
        }
        World.Current.Part<LayoutQueue>().Flush();
        World.Current.Part<CanvasUpdates>().Fade();
        World.Current.Part<CanvasUpdates>().Flush();

        var glyphs = World.Current.Part<GlyphAtlas>();
        for (var round = 0; round < 3; round++)
        {
            var generation = glyphs.Generation;
            foreach (var canvas in roots)
            {
                if (!canvas.Dirty && canvas.GlyphGeneration == glyphs.Generation) continue;
                canvas.GlyphGeneration = glyphs.Generation;
                canvas.Dirty = false;
                World.Current.Part<CanvasWalk>().Draw(canvas);
                Rebuilds++;
            }
            if (generation == glyphs.Generation) break;         // else glyphs moved on the way: texts drawn before must follow
        }
        HandOver();
    }

    void HandOver()
    {
        var drawing = World.Current.Part<Drawing>().Canvases;
        drawing.Clear();
        foreach (var canvas in roots)
            foreach (var sheet in canvas.sheets)
            {
                sheet.Place();
                drawing.Add(sheet.batch);
            }
    }

    void FindRoots()
    {
        roots.Clear();
        foreach (var canvas in all)
            if (canvas.IsRoot) roots.Add(canvas);
        // Few and nearly sorted; equal ones keep their age.
        for (var i = 1; i < roots.Count; i++)
            for (var k = i; k > 0 && Above(roots[k - 1], roots[k]); k--) (roots[k - 1], roots[k]) = (roots[k], roots[k - 1]);
        for (var i = 0; i < roots.Count; i++) roots[i].RenderOrder = i;
    }

    static bool Above(Canvas a, Canvas b) =>
        a.IsOverlay != b.IsOverlay ? a.IsOverlay : a.sortingLayer != b.sortingLayer ? a.sortingLayer > b.sortingLayer : a.sortingOrder > b.sortingOrder;
}

/// The graphics whose meshes wait to be built.
public sealed class CanvasUpdates
{
    readonly List<CanvasElement> m_GraphicRebuildQueue = [];

    public IReadOnlyList<CanvasElement> Pending => m_GraphicRebuildQueue;

    internal void Add(Graphic graphic)
    {
        if (graphic.Queued) return;
        graphic.Queued = true;
        m_GraphicRebuildQueue.Add(graphic);
    }

    internal readonly List<Graphic> Fading = [];

    internal void Fade()
    {
        for (var i = Fading.Count - 1; i >= 0; i--)
            if (Fading[i].IsDestroyed || !Fading[i].Fade((float)Time.FrameDelta)) Fading.RemoveAt(i);
    }

    /// Building itself waits until the canvas knows that the graphic is in sight.
    internal void Flush()
    {
        foreach (var element in m_GraphicRebuildQueue) ((Graphic)element).Queued = false;
        m_GraphicRebuildQueue.Clear();
    }
}

/// What is drawn at one place of the order: one mesh, cut into draw calls.
public sealed class CanvasSheet
{
    internal CanvasVertex[] vertices = new CanvasVertex[256];
    internal int[] indices = new int[384];
    internal int vertexCount, indexCount;
    internal readonly List<CanvasRun> runs = [];
    internal readonly CanvasBatch batch = new();

    internal CanvasSheet(Canvas canvas) => Canvas = canvas;

    public Canvas Canvas { get; internal set; }
    internal readonly UIDrawCall DrawCall = new();

    /// In the space of the root canvas.
    public ReadOnlySpan<CanvasVertex> Vertices => vertices.AsSpan(0, vertexCount);
    public ReadOnlySpan<int> Indices => indices.AsSpan(0, indexCount);
    public ReadOnlySpan<CanvasPart> Parts => CollectionsMarshal.AsSpan(batch.Parts);

    /// Where the sheet lies now; cheap, and done in every frame.
    internal void Place()
    {
        var root = Canvas.Root;
        var sorted = Canvas.IsSorted ? Canvas : root;
        batch.Order = ((long)sorted.sortingLayer << 32) + sorted.sortingOrder;
        batch.Queue = DrawCall.renderQueue;
        batch.Layer = Canvas.gameObject.Layer;
        batch.Overlay = root.IsOverlay;
        batch.Camera = root.IsOverlay || root.renderMode == CanvasMode.World ? null : root.worldCamera;
        batch.World = root.rectTransform.LocalToWorld;
    }
}

/// Graphics that one draw call can take.
struct CanvasRun
{
    public Material? Material;
    public Texture? Texture;
    public Rect? Clip;
    public int Mask;
    public StencilUse Stencil;
    public bool Lively;
    public Rect Bounds;
    public int FirstItem, LastItem;
}

/// What masks by shape do: raise the stencil where the mask is, draw below it only there, lower it again.
enum StencilUse { None, Test, Raise, Lower }
