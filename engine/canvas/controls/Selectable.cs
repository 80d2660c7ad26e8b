namespace Engine;

/// Base of everything that the player operates: shows whether it can be used, is pointed at or is held down.
public abstract class Selectable : CanvasElement, IPointerEnter, IPointerExit, IPointerDown, IPointerUp, ISelectable
{
    bool usable = true, over, held;

    [Authored] public bool interactable { get => usable; set { if (usable != value) { usable = value; ShowState(); } } }

    /// What takes the colours below; the graphic on the object itself when none is named.
    public Graphic? targetGraphic;

    // Multiplied with the graphic's own colour.
    public Color normalColor = Color.White, highlightedColor = new(1.18f, 1.18f, 1.18f), pressedColor = new(.82f, .82f, .82f), disabledColor = new(.6f, .6f, .6f, .5f);
    public float fadeDuration = .1f;

    /// Also asks the canvas groups above.
    public bool IsInteractable() => usable && CanvasGroup.Allows(transform, static g => g.interactable);

    protected bool IsPointedAt => over;

    public virtual void OnPointerEnter(PointerData data) => Set(ref over, true);
    public virtual void OnPointerExit(PointerData data) => Set(ref over, false);

    public virtual void OnPointerDown(PointerData data)
    {
        if (data.button == 0) Set(ref held, true);
    }

    public virtual void OnPointerUp(PointerData data) => Set(ref held, false);

    public virtual void OnSelect() { }
    public virtual void OnDeselect() { }

    public override void OnEnable()
    {
        over = held = false;
        ShowState(true);
    }

    void Set(ref bool state, bool value)
    {
        if (state == value) return;
        state = value;
        ShowState();
    }

    protected void ShowState(bool atOnce = false)
    {
        if (!IsActiveAndEnabled) return;
        if (targetGraphic == null) targetGraphic = GetComponent<Graphic>();
        if (targetGraphic == null) return;
        var shade = !IsInteractable() ? disabledColor : held ? pressedColor : over ? highlightedColor : normalColor;
        targetGraphic.FadeTo(shade, atOnce ? 0 : fadeDuration);
    }
}
