/*
 * Finds which graphics of one canvas lie under a pointer and appends them to the caller's results,
 * topmost first. Raycast first discards pointers outside the view, then lets Collect gather and
 * sort the hits, and finally drops graphics that face away or lie behind the ray. ReplaceIn puts
 * this class where a panel had ordinary raycasters.
 */
namespace Client;

/// The desktop's raycaster: hits the graphics of its canvas, and never minds what stands before it in the scene.
public sealed class GraphicRaycasterNew : CanvasRaycaster
{
    public const int kNoEventMaskSet = -1;

    public enum BlockingObjects { None, TwoD, ThreeD, All }

    /// <summary>
    /// Scratch space shared by all instances; Collect empties it before and after use, so it keeps
    /// no graphics alive between calls.
    /// </summary>
    static readonly List<Graphic> s_SortedGraphics = [];

    public bool m_IgnoreReversedGraphics = true;
    public BlockingObjects m_BlockingObjects;
    public int m_BlockingMask = kNoEventMaskSet;

    readonly List<Graphic> m_RaycastResults = [];

    public bool ignoreReversedGraphics { get => m_IgnoreReversedGraphics; set => m_IgnoreReversedGraphics = value; }
    public BlockingObjects blockingObjects { get => m_BlockingObjects; set => m_BlockingObjects = value; }

    /// Takes the place of the ordinary raycasters of a panel.
    internal static void ReplaceIn(GameObject panel)
    {
        foreach (var ordinary in panel.GetComponentsInChildren<GraphicRaycaster>(includeInactive: true))
        {
            // The object must be read before the component is destroyed, as it is needed to add
            // the replacement.
            var go = ordinary.gameObject;
            DestroyNow(ordinary);
            go.AddComponent<GraphicRaycasterNew>();
        }
    }

    public override void Raycast(PointerData data, List<RaycastResult> results)
    {
        if (canvas is not { } sheet || sheet.Root.Graphics.IsEmpty) return;
        var camera = eventCamera;
        // Scales the position to 0..1 of the camera's view, or of the display without a camera: x
        // = 960 on a width of 1920 is 0.5, and 2000 is above 1 and rejected.
        var place = data.position / (camera != null ? new Vector2(camera.PixelWidth, camera.PixelHeight) : new(World.Current.Display.Width, World.Current.Display.Height));
        if (place.X is < 0 or > 1 || place.Y is < 0 or > 1) return;

        var ray = RectTransform.RayThrough(data.position, camera);
        Collect(sheet, data.position, camera);
        foreach (var graphic in m_RaycastResults)
        {
            var (t, forward) = (graphic.transform, graphic.transform.Forward);
            if (m_IgnoreReversedGraphics && IsReversed(t, forward, camera)) continue;
            // Distance along the ray to the graphic's plane. Facing it squarely from 10 units away
            // gives 10 / 1 = 10; a negative value means that the plane lies behind the ray's
            // origin. Without a camera it is 0.
            var distance = camera == null ? 0 : Vector3.Dot(forward, t.Position - ray.Origin) / Vector3.Dot(forward, ray.Direction);
            if (distance < 0) continue;
            results.Add(new()
            {
                gameObject = graphic.gameObject, module = this, distance = distance, screenPosition = data.position, displayIndex = sheet.targetDisplay,
                index = results.Count, depth = graphic.drawIndex, sortingLayer = sheet.Sorted.sortingLayer, sortingOrder = sheet.Sorted.sortingOrder,
                worldPosition = ray.At(distance), worldNormal = -forward,
            });
        }
    }

    /// The topmost first.
    void Collect(Canvas sheet, Vector2 position, Camera? camera)
    {
        s_SortedGraphics.Clear();
        foreach (var graphic in sheet.Root.Graphics)
        {
            // The root's list can include graphics of other canvases, so the last test keeps only
            // those of this one.
            if (!graphic.raycastTarget || graphic.culled || graphic.drawIndex == -1 || !ReferenceEquals(graphic.canvas, sheet)) continue;
            // The rectangle and far plane tests come before the graphic's own Raycast, which has
            // the final say.
            if (!graphic.rectTransform.ContainsScreenPoint(position, camera)) continue;
            if (camera != null && camera.WorldToScreen(graphic.transform.Position).Z > camera.farPlane) continue;
            if (graphic.Raycast(position, camera)) s_SortedGraphics.Add(graphic);
        }
        // Descending order: draw indices 2, 7, 5 become 7, 5, 2, and Raycast numbers its results
        // in that order.
        s_SortedGraphics.Sort(static (a, b) => b.drawIndex.CompareTo(a.drawIndex));
        m_RaycastResults.Clear();
        m_RaycastResults.AddRange(s_SortedGraphics);
        s_SortedGraphics.Clear();
    }

    static bool IsReversed(Transform t, Vector3 forward, Camera? camera)
    {
        if (camera == null) return forward.Z <= 0;
        var eye = camera.transform;
        // Measures from the near plane's centre to the graphic. With both facing the same way, a
        // near plane at 1 and the graphic at 5, the product is 4 and it is kept; below zero, its
        // back is seen.
        return Vector3.Dot(t.Position - eye.Position - eye.Forward * camera.nearPlane, forward) < 0;
    }
}
