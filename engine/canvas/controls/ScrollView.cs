namespace Engine;

/// Shows a part of something larger, moved by dragging or by the wheel. Its handlers can be called by others,
/// so that a button in the list still lets it scroll.
public class ScrollView : CanvasElement, IBeginDrag, IDrag, IEndDrag, IScroll
{
    public RectTransform? content, viewport;
    public bool horizontal = true, vertical = true, inertia = true, elastic = true;

    /// Canvas units for one notch of the wheel.
    public float scrollSensitivity = 60;

    /// Share of the speed that is left after a second of gliding.
    public float decelerationRate = .135f;

    /// They stand there while there is more than is seen.
    public Slider? horizontalScrollbar, verticalScrollbar;
    public Signal<Vector2> onValueChanged = new();

    Vector2 startPointer, startContent, speed, last, told = new(float.NaN);
    bool dragging;

    RectTransform View => viewport != null ? viewport : rectTransform;
    Camera? Eye => rectTransform.FindCanvas()?.EventCamera;

    public Vector2 velocity { get => speed; set => speed = value; }

    /// 0 shows the left and lower end, 1 the right and upper one.
    public Vector2 normalizedPosition
    {
        get => new(horizontalNormalizedPosition, verticalNormalizedPosition);
        set
        {
            horizontalNormalizedPosition = value.X;
            verticalNormalizedPosition = value.Y;
        }
    }

    public float horizontalNormalizedPosition { get => GetShare(0); set => SetShare(0, value); }
    public float verticalNormalizedPosition { get => GetShare(1); set => SetShare(1, value); }

    /// The content's edges in the space of the view.
    (Vector2 Low, Vector2 High) Edges()
    {
        var r = content!.rect;
        var p = content.LocalPosition;
        var scale = content.LocalScale;
        var origin = new Vector2(p.X, p.Y);
        return (origin + r.Min * new Vector2(scale.X, scale.Y), origin + r.Max * new Vector2(scale.X, scale.Y));
    }

    /// How much more there is than fits.
    float Hidden(int axis)
    {
        var (low, high) = Edges();
        return high[axis] - low[axis] - View.rect.Size[axis];
    }

    float GetShare(int axis)
    {
        if (content == null) return 0;
        float hidden = Hidden(axis);
        return hidden <= .01f ? axis == 0 ? 0 : 1 : (View.rect.Min[axis] - Edges().Low[axis]) / hidden;
    }

    void SetShare(int axis, float share)
    {
        if (content == null) return;
        var move = Vector2.Zero;
        move[axis] = View.rect.Min[axis] - share * Math.Max(Hidden(axis), 0) - Edges().Low[axis];
        if (Math.Abs(move[axis]) > .001f) content.anchoredPosition += move;
        speed[axis] = 0;
    }

    /// How far the content has been pulled off its edge; 0 while it covers the view.
    private protected Vector2 Overshoot()
    {
        var (low, high) = Edges();
        var view = View.rect;
        Vector2 over = default;
        for (var axis = 0; axis < 2; axis++)
        {
            var fits = high[axis] - low[axis] <= view.Size[axis];
            var atStart = axis == 0 ? low[axis] - view.Min[axis] : high[axis] - view.Max[axis];        // left or top edge
            if (fits) over[axis] = atStart;
            else if (low[axis] > view.Min[axis]) over[axis] = low[axis] - view.Min[axis];
            else if (high[axis] < view.Max[axis]) over[axis] = high[axis] - view.Max[axis];
        }
        return over;
    }

    private protected Vector2 Allowed(Vector2 v) => new(horizontal ? v.X : 0, vertical ? v.Y : 0);

    public virtual void OnBeginDrag(PointerData data)
    {
        if (data.button != 0 || content == null || !IsActiveAndEnabled) return;
        View.ScreenToLocal(data.position, Eye, out startPointer);
        startContent = last = content.anchoredPosition;
        speed = default;
        dragging = true;
    }

    public virtual void OnDrag(PointerData data)
    {
        if (!dragging || content == null || !View.ScreenToLocal(data.position, Eye, out var now)) return;
        content.anchoredPosition = startContent + Allowed(now - startPointer);
        var over = Allowed(Overshoot());
        if (over == Vector2.Zero) return;
        if (!elastic) content.anchoredPosition -= over;
        else content.anchoredPosition -= over - new Vector2(Rubber(over.X, View.rect.width), Rubber(over.Y, View.rect.height));
    }

    /// The further it is pulled, the less it gives.
    static float Rubber(float over, float room) => room <= 0 ? 0 : (1 - 1 / (Math.Abs(over) * .55f / room + 1)) * room * Math.Sign(over);

    public virtual void OnEndDrag(PointerData data) => dragging = false;

    public virtual void OnScroll(PointerData data)
    {
        if (content == null) return;
        var notches = data.scrollDelta;
        if (!vertical || notches.X != 0 && notches.Y == 0) notches = new(notches.X + (vertical ? 0 : notches.Y), 0);
        speed = default;
        content.anchoredPosition -= Allowed(new(-notches.X, notches.Y)) * scrollSensitivity;
        content.anchoredPosition -= Allowed(Overshoot());
    }

    public override void OnDisable()
    {
        dragging = false;
        speed = default;
        if (horizontalScrollbar != null) horizontalScrollbar.onValueChanged.RemoveListener(ScrollAcross);
        if (verticalScrollbar != null) verticalScrollbar.onValueChanged.RemoveListener(ScrollUp);
    }

    public override void OnLateFrame()
    {
        if (content == null) return;
        var time = (float)Time.FrameDelta;
        if (dragging)
        {
            if (time > 0 && inertia) speed = Vector2.Lerp(speed, (content.anchoredPosition - last) / time, Math.Min(time * 10, 1));
            last = content.anchoredPosition;
        }
        else Glide(time);
        ShowBar(horizontalScrollbar, 0);
        ShowBar(verticalScrollbar, 1);
        Report();
    }

    void ShowBar(Slider? bar, int axis)
    {
        if (bar == null) return;
        bool has = Hidden(axis) > .01f;
        if (bar.gameObject.ActiveSelf != has) bar.gameObject.SetActive(has);
    }

    void Glide(float time)
    {
        var over = Allowed(Overshoot());
        if (over == Vector2.Zero && speed == Vector2.Zero) return;
        var move = Vector2.Zero;
        for (var axis = 0; axis < 2; axis++)
        {
            if (over[axis] != 0)
            {
                speed[axis] = 0;
                move[axis] = Math.Abs(over[axis]) < .5f || !elastic ? -over[axis] : -over[axis] * (1 - MathF.Exp(-time * 14));
            }
            else if (inertia)
            {
                speed[axis] *= MathF.Pow(decelerationRate, time);
                if (Math.Abs(speed[axis]) < 4) speed[axis] = 0;
                move[axis] = speed[axis] * time;
            }
        }
        content!.anchoredPosition += Allowed(move);
    }

    void Report()
    {
        var now = normalizedPosition;
        if (now == told) return;
        var first = float.IsNaN(told.X);
        told = now;
        if (horizontalScrollbar != null) horizontalScrollbar.SetWithoutNotify(now.X);
        if (verticalScrollbar != null) verticalScrollbar.SetWithoutNotify(now.Y);
        if (!first) onValueChanged.Invoke(now);
    }

    public override void OnEnable()
    {
        if (horizontalScrollbar != null) horizontalScrollbar.onValueChanged.AddListener(ScrollAcross);
        if (verticalScrollbar != null) verticalScrollbar.onValueChanged.AddListener(ScrollUp);
    }

    void ScrollAcross(float share) => horizontalNormalizedPosition = share;
    void ScrollUp(float share) => verticalNormalizedPosition = share;
}
