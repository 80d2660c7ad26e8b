namespace Engine;

/// Finds the widgets below a pointer: a box collider says whether one can be hit, its rectangle says where.
public sealed class WidgetRaycaster : CanvasRaycaster
{
    readonly List<Graphic> hits = [];

    public override void Raycast(PointerData data, List<RaycastResult> results)
    {
        if (canvas is not { } sheet || eventCamera is not { } camera) return;
        hits.Clear();
        foreach (var graphic in sheet.Root.Graphics)
            if (!graphic.culled && graphic.drawIndex >= 0 && ReferenceEquals(graphic.canvas, sheet) && graphic.GetComponent<BoxCollider>() is { IsActiveAndEnabled: true }
                && graphic.rectTransform.ContainsScreenPoint(data.position, camera) && graphic.Raycast(data.position, camera)) hits.Add(graphic);
        for (var i = hits.Count - 1; i >= 0; i--)               // the list of the canvas is in drawing order
            results.Add(new()
            {
                gameObject = hits[i].gameObject, module = this, depth = hits[i].drawIndex, index = results.Count,
                sortingLayer = sheet.Sorted.sortingLayer, sortingOrder = sheet.Sorted.sortingOrder, screenPosition = data.position,
            });
    }
}
