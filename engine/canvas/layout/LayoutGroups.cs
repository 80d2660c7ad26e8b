namespace Engine;

/// Distances from the edges inwards.
public struct Padding(float left, float right, float top, float bottom)
{
    public float left = left, right = right, top = top, bottom = bottom;

    public Padding(float all) : this(all, all, all, all) { }

    internal readonly float Sum(int axis) => axis == 0 ? left + right : top + bottom;
}

/// What the groups have in common: they look at their active children in order.
public abstract class LayoutGroup : CanvasElement, ILayoutGroup, ILayoutSize
{
    protected readonly List<RectTransform> items = [];

    [Authored] public Padding padding { get => inset; set { inset = value; SetDirty(); } }
    [Authored] public TextAnchor childAlignment { get => anchor; set { if (anchor != value) { anchor = value; SetDirty(); } } }

    Padding inset;
    TextAnchor anchor;

    public void SetDirty()
    {
        if (IsActiveAndEnabled) LayoutQueue.Mark(rectTransform);
    }

    public override void OnEnable() => SetDirty();
    public override void OnDisable() => LayoutQueue.Mark(rectTransform);
    protected internal override void OnRectChanged() => SetDirty();

    public float GetMin(int axis) => Sum(axis, Layout.Min);
    public float GetPreferred(int axis) => Sum(axis, Layout.Preferred);
    public virtual float GetFlexible(int axis) => -1;

    protected abstract float Sum(int axis, Func<RectTransform, int, float> size);

    public void SetLayoutHorizontal() => Place(0);
    public void SetLayoutVertical() => Place(1);

    protected abstract void Place(int axis);

    protected void Collect()
    {
        items.Clear();
        foreach (var child in rectTransform.Children)
            if (child is RectTransform r && r.gameObject.ActiveSelf && r.gameObject.GetComponent<LayoutElement>() is not { ignoreLayout: true, IsActiveAndEnabled: true }) items.Add(r);
    }

    /// 0 for left and top, 1 for right and bottom.
    protected float Alignment(int axis) => (axis == 0 ? (int)anchor % 3 : (int)anchor / 3) / 2f;

    /// Puts a child at a distance from the left or top edge.
    protected static void Put(RectTransform item, int axis, float from, float? length)
    {
        Vector2 low = item.anchorMin, high = item.anchorMax;
        low[axis] = high[axis] = axis == 0 ? 0 : 1;
        (item.anchorMin, item.anchorMax) = (low, high);
        if (length is { } l) item.SetSize(axis, l);
        var at = item.anchoredPosition;
        var size = item.sizeDelta[axis];
        at[axis] = axis == 0 ? from + size * item.pivot.X : -from - size * (1 - item.pivot.Y);
        item.anchoredPosition = at;
    }
}

/// Children in a row or a column.
public abstract class LineLayoutGroup : LayoutGroup
{
    bool width = true, height = true, expandWidth, expandHeight;
    float gap;

    [Authored] public float spacing { get => gap; set { if (gap != value) { gap = value; SetDirty(); } } }

    /// Whether the group sets the children's sizes or takes them as they are.
    [Authored] public bool childControlWidth { get => width; set { if (width != value) { width = value; SetDirty(); } } }
    [Authored] public bool childControlHeight { get => height; set { if (height != value) { height = value; SetDirty(); } } }

    /// Whether children share the room that is left over, even if they did not ask for any.
    [Authored] public bool childForceExpandWidth { get => expandWidth; set { if (expandWidth != value) { expandWidth = value; SetDirty(); } } }
    [Authored] public bool childForceExpandHeight { get => expandHeight; set { if (expandHeight != value) { expandHeight = value; SetDirty(); } } }

    protected abstract int Along { get; }

    bool Controls(int axis) => axis == 0 ? width : height;
    bool Expands(int axis) => axis == 0 ? expandWidth : expandHeight;

    protected override float Sum(int axis, Func<RectTransform, int, float> size)
    {
        Collect();
        float sum = 0, most = 0;
        foreach (var item in items)
        {
            var one = Controls(axis) ? size(item, axis) : item.rect.Size[axis];
            sum += one;
            most = Math.Max(most, one);
        }
        return padding.Sum(axis) + (axis == Along ? sum + gap * Math.Max(items.Count - 1, 0) : most);
    }

    protected override void Place(int axis)
    {
        Collect();
        var room = rectTransform.rect.Size[axis] - padding.Sum(axis);
        var start = axis == 0 ? padding.left : padding.top;
        if (axis != Along)
        {
            foreach (var item in items)
            {
                var fills = Expands(axis) || Layout.Flexible(item, axis) > 0;
                var length = !Controls(axis) ? item.rect.Size[axis] : fills ? room : Math.Clamp(Layout.Preferred(item, axis), 0, Math.Max(room, Layout.Min(item, axis)));
                Put(item, axis, start + (room - length) * Alignment(axis), Controls(axis) ? length : null);
            }
            return;
        }

        // All get their least size, then a fair part of what they would like, then what is left by their shares.
        float least = 0, liked = 0, shares = 0;
        foreach (var item in items)
        {
            var min = Controls(axis) ? Layout.Min(item, axis) : item.rect.Size[axis];
            least += min;
            liked += Controls(axis) ? Math.Max(min, Layout.Preferred(item, axis)) : min;
            shares += Share(item, axis);
        }
        room -= gap * Math.Max(items.Count - 1, 0);
        var part = liked > least ? Math.Clamp((room - least) / (liked - least), 0, 1) : 1;
        var over = Math.Max(room - liked, 0);
        var at = start + (shares > 0 ? 0 : over * Alignment(axis));
        foreach (var item in items)
        {
            var min = Controls(axis) ? Layout.Min(item, axis) : item.rect.Size[axis];
            var length = Controls(axis) ? float.Lerp(min, Math.Max(min, Layout.Preferred(item, axis)), part) : min;
            var extra = shares > 0 ? over * Share(item, axis) / shares : 0;
            Put(item, axis, Controls(axis) ? at : at + extra * Alignment(axis), Controls(axis) ? length + extra : null);
            at += length + extra + gap;
        }
    }

    float Share(RectTransform item, int axis) => Math.Max(Layout.Flexible(item, axis), Expands(axis) ? 1 : 0);
}

public sealed class HorizontalLayoutGroup : LineLayoutGroup
{
    protected override int Along => 0;
}

public sealed class VerticalLayoutGroup : LineLayoutGroup
{
    protected override int Along => 1;
}

/// Children in cells of one size, row after row.
public sealed class GridLayoutGroup : LayoutGroup
{
    Vector2 cell = new(100), gap;
    int fixedColumns;

    [Authored] public Vector2 cellSize { get => cell; set { if (cell != value) { cell = value; SetDirty(); } } }
    [Authored] public Vector2 spacing { get => gap; set { if (gap != value) { gap = value; SetDirty(); } } }

    /// 0 takes as many as fit.
    [Authored] public int columns { get => fixedColumns; set { if (fixedColumns != value) { fixedColumns = value; SetDirty(); } } }

    int Columns => fixedColumns > 0 ? fixedColumns : Math.Max(1, (int)((rectTransform.rect.width - padding.Sum(0) + gap.X + .01f) / (cell.X + gap.X)));

    protected override float Sum(int axis, Func<RectTransform, int, float> size)
    {
        Collect();
        var count = axis == 0 ? Math.Min(fixedColumns > 0 ? fixedColumns : items.Count, items.Count) : (items.Count + Columns - 1) / Columns;
        return padding.Sum(axis) + count * (cell[axis] + gap[axis]) - (count > 0 ? gap[axis] : 0);
    }

    protected override void Place(int axis)
    {
        Collect();
        var columns = Columns;
        var count = axis == 0 ? Math.Min(columns, items.Count) : (items.Count + columns - 1) / columns;
        var over = rectTransform.rect.Size[axis] - padding.Sum(axis) - count * (cell[axis] + gap[axis]) + gap[axis];
        var start = (axis == 0 ? padding.left : padding.top) + over * Alignment(axis);
        for (var i = 0; i < items.Count; i++) Put(items[i], axis, start + (axis == 0 ? i % columns : i / columns) * (cell[axis] + gap[axis]), cell[axis]);
    }
}

/// Sizes that a rectangle asks its group for, in place of what its content would.
public sealed class LayoutElement : CanvasElement, ILayoutSize
{
    // Negative: no word on it.
    public float minWidth = -1, minHeight = -1, preferredWidth = -1, preferredHeight = -1, flexibleWidth = -1, flexibleHeight = -1;
    public bool ignoreLayout;

    public float GetMin(int axis) => axis == 0 ? minWidth : minHeight;
    public float GetPreferred(int axis) => axis == 0 ? preferredWidth : preferredHeight;
    public float GetFlexible(int axis) => axis == 0 ? flexibleWidth : flexibleHeight;

    public void SetDirty() => LayoutQueue.Mark(rectTransform);
    public override void OnEnable() => SetDirty();
    public override void OnDisable() => SetDirty();
}

public enum FitMode { Unconstrained, MinSize, PreferredSize }

/// Makes a rectangle as large as its content asks for.
public class ContentSizeFitter : CanvasElement, ILayoutSelfController
{
    FitMode across, up;

    [Authored] public FitMode horizontalFit { get => across; set { if (across != value) { across = value; SetDirty(); } } }
    [Authored] public FitMode verticalFit { get => up; set { if (up != value) { up = value; SetDirty(); } } }

    public void SetDirty()
    {
        if (IsActiveAndEnabled) LayoutQueue.Mark(rectTransform);
    }

    public override void OnEnable() => SetDirty();
    public override void OnDisable() => LayoutQueue.Mark(rectTransform);
    protected internal override void OnRectChanged() => SetDirty();

    public void SetLayoutHorizontal() => Fit(across, 0);
    public void SetLayoutVertical() => Fit(up, 1);

    void Fit(FitMode mode, int axis)
    {
        if (mode != FitMode.Unconstrained) rectTransform.SetSize(axis, SizeFor(mode, axis));
    }

    protected virtual float SizeFor(FitMode mode, int axis) => mode == FitMode.MinSize ? Layout.Min(rectTransform, axis) : Layout.Preferred(rectTransform, axis);
}
