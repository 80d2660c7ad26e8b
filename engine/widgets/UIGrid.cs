namespace Engine;

public enum UIGridSorting { None = 0, Custom = 4 }

/// Lays its children out in equal cells, from the upper left, and is as high as they need.
public class UIGrid : CanvasElement
{
    public float cellWidth = 200, cellHeight = 40;
    public int columns = 1;
    public UIGridSorting sorting;

    public override void OnFirstFrame() => Reposition();

    public void Reposition()
    {
        var shown = new List<Transform>();
        foreach (var child in transform.Children)
            if (child.gameObject.ActiveSelf) shown.Add(child);
        Sort(shown);

        var across = Math.Max(1, columns);
        rectTransform.SetSize(1, (shown.Count + across - 1) / across * cellHeight);
        var box = rectTransform.rect;
        var left = box.Center.X - across * cellWidth / 2;
        for (var i = 0; i < shown.Count; i++)
            shown[i].LocalPosition = new(left + (i % across + .5f) * cellWidth, box.yMax - (i / across + .5f) * cellHeight, 0);
    }

    /// For those whose order is not the tree's.
    public virtual void Sort(List<Transform> list) { }
}
