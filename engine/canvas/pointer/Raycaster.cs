namespace Engine;

/// Finds what lies under a pointer. Without one a canvas takes no hits.
public abstract class Raycaster : Component
{
    /// The camera that the pointer looks through; none for overlays.
    public abstract Camera? eventCamera { get; }

    // Among overlays these decide; cameras are ordered by their depth.
    public virtual int sortOrderPriority => int.MinValue;
    public virtual int renderOrderPriority => int.MinValue;

    public abstract void Raycast(PointerData data, List<RaycastResult> results);

    public override void OnEnable() => World.Current.Part<Pointers>().Raycasters.Add(this);
    public override void OnDisable() => World.Current.Part<Pointers>().Raycasters.Remove(this);
}

/// Looks for hits on the canvas of the same object.
public abstract class CanvasRaycaster : Raycaster
{
    Canvas? m_Canvas;

    protected Canvas? canvas
    {
        get
        {
            if (m_Canvas == null) m_Canvas = GetComponent<Canvas>();
            return m_Canvas.Live;
        }
    }

    public override Camera? eventCamera => canvas?.EventCamera;
    public override int sortOrderPriority => canvas is { IsOverlay: true } c ? c.Sorted.sortingOrder : base.sortOrderPriority;
    public override int renderOrderPriority => canvas is { IsOverlay: true } c ? c.Root.RenderOrder : base.renderOrderPriority;
}

/// Hits the graphics, the topmost first.
public sealed class GraphicRaycaster : CanvasRaycaster
{
    readonly List<Graphic> hits = [];

    public override void Raycast(PointerData data, List<RaycastResult> results)
    {
        if (base.canvas is not { } canvas) return;
        var camera = canvas.EventCamera;
        hits.Clear();
        foreach (var graphic in canvas.Root.graphics)
            if (graphic.raycastTarget && !graphic.culled && graphic.drawIndex >= 0 && ReferenceEquals(graphic.canvas, canvas)
                && graphic.rectTransform.ContainsScreenPoint(data.position, camera) && graphic.Raycast(data.position, camera)) hits.Add(graphic);

        for (var i = hits.Count - 1; i >= 0; i--)               // the list of the canvas is in drawing order
        {
            var t = hits[i].rectTransform;
            t.ScreenToWorld(data.position, camera, out var at);
            results.Add(new()
            {
                gameObject = hits[i].gameObject, module = this, depth = hits[i].drawIndex, index = results.Count,
                sortingLayer = canvas.Sorted.sortingLayer,
                sortingOrder = canvas.Sorted.sortingOrder,
                distance = camera == null ? 0 : Vector3.Distance(camera.transform.Position, at),
                screenPosition = data.position, worldPosition = at, worldNormal = -t.Forward, displayIndex = canvas.targetDisplay,
            });
        }
    }
}
