namespace Engine;

/// The sheet that widgets lie on. Panels lie on each other by their order.
public sealed class UIPanel : CanvasElement
{
    Canvas? sheet;
    int order;

    [Authored] public int sortingOrder { get => order; set { order = value; if (sheet != null) sheet.sortingOrder = value; } }

    /// What reaches beyond its rectangle is cut off.
    [Authored] public bool clips { get; set; }

    public int width => (int)rectTransform.rect.width;

    public override void OnCreate()
    {
        sheet = gameObject.Require<Canvas>();
        sheet.Arranged = updateUISort;
        (sheet.renderMode, sheet.byDepth, sheet.overrideSorting, sheet.sortingOrder) = (CanvasMode.World, true, true, order);
        gameObject.Require<WidgetRaycaster>();
        if (clips) gameObject.Require<RectMask>();
    }

    // ---- what follows the queues of its widgets

    public List<IUISort> container { get; } = [];

    public void addUISort(IUISort item)
    {
        if (!container.Contains(item)) container.Add(item);
    }

    public void removeUISort(IUISort item) => container.Remove(item);

    public void updateUISort()
    {
        foreach (var item in container) item.UpdateSortUI();
    }

    /// Texts have the pixels that they are seen with, also after the window has got another size.
    public override void OnLateFrame()
    {
        if (sheet == null || !sheet.IsRoot || sheet.EventCamera is not { orthographic: true } camera) return;
        var sharp = World.Current.Display.Height / (2 * camera.orthographicSize);
        if (sheet.pixelsPerUnit == sharp) return;
        sheet.pixelsPerUnit = sharp;
        sheet.SetDirty();
    }
}

/// Told when the widgets of its panel have got their places.
public interface IUISort
{
    void UpdateSortUI();
}
