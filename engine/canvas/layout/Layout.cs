namespace Engine;

/// Says how large a rectangle would like to be. Axis 0 is across, 1 is up; a negative answer is none.
public interface ILayoutSize
{
    float GetMin(int axis);
    float GetPreferred(int axis);

    /// Its share of the room that is left over.
    float GetFlexible(int axis);
}

/// Sets sizes and places during the layout pass: first across for the whole tree, then up.
public interface ILayoutController
{
    void SetLayoutHorizontal();
    void SetLayoutVertical();
}

/// Sets its own rectangle.
public interface ILayoutSelfController : ILayoutController;

/// Sets the rectangles of its children.
public interface ILayoutGroup : ILayoutController;

public static class Layout
{
    public static float Min(RectTransform rect, int axis) => Ask(rect, axis, 0);
    public static float Preferred(RectTransform rect, int axis) => Math.Max(Ask(rect, axis, 0), Ask(rect, axis, 1));
    public static float Flexible(RectTransform rect, int axis) => Ask(rect, axis, 2);

    /// A layout element's word counts before everybody else's; the others' largest wish wins.
    static float Ask(RectTransform rect, int axis, int what)
    {
        var most = 0f;
        foreach (var c in rect.gameObject.ComponentList)
        {
            if (c is not ILayoutSize wish || !c.IsActiveAndEnabled) continue;
            var value = what switch { 0 => wish.GetMin(axis), 1 => wish.GetPreferred(axis), _ => wish.GetFlexible(axis) };
            if (value < 0) continue;
            if (c is LayoutElement) return value;
            most = Math.Max(most, value);
        }
        return most;
    }
}

/// The rectangles whose layout is out of date, worked off once a frame.
public sealed class LayoutQueue
{
    readonly List<RectTransform> m_LayoutRebuildQueue = [];
    RectTransform? working;

    public IReadOnlyList<RectTransform> Pending => m_LayoutRebuildQueue;

    /// The layout around this rectangle has to be worked out again, from the topmost group that it is part of.
    public static void Mark(RectTransform rect)
    {
        if (World.Exists && !rect.IsDestroyed && rect.gameObject.ActiveInHierarchy) World.Current.Part<LayoutQueue>().Add(rect);
    }

    void Add(RectTransform rect)
    {
        var top = rect;
        var controlled = Controls<ILayoutController>(rect);
        for (var t = rect.Parent as RectTransform; t != null && Controls<ILayoutGroup>(t); t = t.Parent as RectTransform) (top, controlled) = (t, true);
        if (!controlled) return;
        if (working != null && top.IsChildOf(working)) return;              // the pass that runs gets there by itself
        if (top.AwaitsLayout) return;
        top.AwaitsLayout = true;
        m_LayoutRebuildQueue.Add(top);
    }

    static bool Controls<T>(RectTransform rect)
    {
        foreach (var c in rect.gameObject.ComponentList)
            if (c is T && c.IsActiveAndEnabled) return true;
        return false;
    }

    public void Flush()
    {
        for (var i = 0; i < m_LayoutRebuildQueue.Count && i < 10_000; i++)
            if (!m_LayoutRebuildQueue[i].IsDestroyed) Arrange(m_LayoutRebuildQueue[i]);
        foreach (var rect in m_LayoutRebuildQueue) rect.AwaitsLayout = false;
        m_LayoutRebuildQueue.Clear();
    }

    /// At once, for who needs the sizes now.
    public void Arrange(RectTransform rect)
    {
        var outer = working;
        working = rect;
        try
        {
            for (var axis = 0; axis < 2; axis++)
            {
                SizeByContent(rect, axis);
                Arrange(rect, axis);
            }
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
        working = outer;
    }

    /// From the leaves upwards: a group that takes its children's sizes as they are has to find the new ones.
    static void SizeByContent(RectTransform rect, int axis)
    {
        if (!rect.gameObject.ActiveInHierarchy) return;
        foreach (var child in rect.Children)
        {
            if (child is not RectTransform r) continue;
            SizeByContent(r, axis);
            Run<ILayoutSelfController>(r, axis);
        }
    }

    static void Arrange(RectTransform rect, int axis)
    {
        if (!rect.gameObject.ActiveInHierarchy) return;
        Run<ILayoutSelfController>(rect, axis);         // a group places its children in the size that it has got
        Run<ILayoutGroup>(rect, axis);
        foreach (var child in rect.Children)
            if (child is RectTransform r) Arrange(r, axis);
    }

    static void Run<T>(RectTransform rect, int axis) where T : ILayoutController
    {
        for (var i = 0; i < rect.gameObject.Components.Count; i++)
        {
            if (rect.gameObject.Components[i] is not T controller || !((Component)(object)controller).IsActiveAndEnabled) continue;
            if (axis == 0) controller.SetLayoutHorizontal();
            else controller.SetLayoutVertical();
        }
    }
}
