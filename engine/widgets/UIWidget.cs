namespace Engine;

/// A place and a size. It shows nothing by itself; who listens to its draw call can put something else in its place.
public class UIWidget : CanvasElement, IWidget
{
    int order;
    Action<UIDrawCall?>? changed;

    [Authored] public int depth { get => order; set { if (order != value) { order = value; rectTransform.Redraw(); } } }
    public int width { get => Widget.Size(this, 0); set => rectTransform.SetSize(0, value); }
    public int height { get => Widget.Size(this, 1); set => rectTransform.SetSize(1, value); }
    public float alpha { get => Widget.Alpha(this); set => Widget.SetAlpha(this, value); }
    public UIDrawCall? drawCall { get; private set; }

    /// Gets the draw call that the panel has for it, or none when that has gone.
    public Action<UIDrawCall?>? onDrawCallChanged
    {
        get => changed;
        set
        {
            changed = value;
            if (IsActiveAndEnabled) rectTransform.Redraw();
        }
    }

    public override void OnEnable()
    {
        (rectTransform.Marks ??= []).Add(this);
        rectTransform.Redraw();
    }

    public override void OnDisable()
    {
        rectTransform.Marks?.Remove(this);
        rectTransform.Redraw();
        if (drawCall is not { } gone) return;
        drawCall = null;
        gone.onRenderQueueDes?.Invoke();
        changed?.Invoke(null);
    }

    /// Its turn among the widgets of the panel. True where it leaves a gap between them.
    internal bool TakePlace(ref int queue)
    {
        if (drawCall is null) changed?.Invoke(drawCall = new());
        if (drawCall is not { } mine) return false;
        if (mine.IsGap) queue++;
        mine.renderQueue = queue;
        return mine.IsGap;
    }
}

/// Where in the order of its panel something is drawn.
public sealed class UIDrawCall
{
    int queue;

    /// Told each time that the panel is drawn up, changed or not.
    public Action<int>? onRenderQueueChanged;
    public Action? onRenderQueueDes;

    /// A higher one is drawn later, effects of the panel's order among them.
    public int renderQueue
    {
        get => queue;
        internal set
        {
            queue = value;
            onRenderQueueChanged?.Invoke(value);
        }
    }

    internal bool IsGap { get; private set; }

    /// Leaves the place empty, for something that is no widget.
    public void DisableMeshRenderer() => IsGap = true;
}
