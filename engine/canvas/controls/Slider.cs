namespace Engine;

public enum SliderDirection { LeftToRight, RightToLeft, BottomToTop, TopToBottom }

/// A value along a line. The fill grows with it, the handle stands at it; both by their anchors inside their parents.
public class Slider : Selectable, IDrag, IBeginDrag
{
    float low, high = 1, at;
    bool whole;
    RectTransform? bar, knob;
    SliderDirection way;

    public Signal<float> onValueChanged = new();

    [Authored] public RectTransform? fillRect { get => bar.Live; set { bar = value; Show(); } }
    [Authored] public RectTransform? handleRect { get => knob.Live; set { knob = value; Show(); } }
    [Authored] public SliderDirection direction { get => way; set { way = value; Show(); } }
    [Authored] public float minValue { get => low; set { low = value; Set(at, true); Show(); } }
    [Authored] public float maxValue { get => high; set { high = value; Set(at, true); Show(); } }
    [Authored] public bool wholeNumbers { get => whole; set { whole = value; Set(at, true); } }
    [Authored] public float value { get => at; set => Set(value, true); }

    public float normalizedValue
    {
        get => high == low ? 0 : Math.Clamp((at - low) / (high - low), 0, 1);
        set => this.value = float.Lerp(low, high, Math.Clamp(value, 0, 1));
    }

    int Axis => way < SliderDirection.BottomToTop ? 0 : 1;
    bool Backwards => way is SliderDirection.RightToLeft or SliderDirection.TopToBottom;

    public void SetWithoutNotify(float next) => Set(next, false);

    void Set(float next, bool notify)
    {
        if (float.IsNaN(next)) return;
        next = Math.Clamp(next, Math.Min(low, high), Math.Max(low, high));
        if (whole) next = MathF.Round(next);
        if (next == at) return;
        at = next;
        Show();
        if (notify && IsActiveAndEnabled) onValueChanged.Invoke(at);
    }

    void Show()
    {
        var share = Backwards ? 1 - normalizedValue : normalizedValue;
        if (bar != null)
        {
            Vector2 min = Vector2.Zero, max = Vector2.One;
            if (Backwards) min[Axis] = share;
            else max[Axis] = share;
            (bar.anchorMin, bar.anchorMax) = (min, max);
        }
        if (knob != null)
        {
            Vector2 min = knob.anchorMin, max = knob.anchorMax;
            min[Axis] = max[Axis] = share;
            (knob.anchorMin, knob.anchorMax) = (min, max);
        }
    }

    public override void OnEnable()
    {
        base.OnEnable();
        Show();
    }

    public override void OnPointerDown(PointerData data)
    {
        base.OnPointerDown(data);
        Follow(data);
    }

    public void OnBeginDrag(PointerData data) { }
    public void OnDrag(PointerData data) => Follow(data);

    void Follow(PointerData data)
    {
        if (data.button != 0 || !IsInteractable()) return;
        var track = (knob != null ? knob.Parent : bar != null ? bar.Parent : null) as RectTransform ?? rectTransform;
        if (!track.ScreenToLocal(data.position, rectTransform.FindCanvas()?.EventCamera, out var local)) return;
        var r = track.rect;
        var share = r.Size[Axis] <= 0 ? 0 : (local[Axis] - r.Min[Axis]) / r.Size[Axis];
        normalizedValue = Backwards ? 1 - share : share;
    }
}
