namespace Engine;

/// Turns what pointers and keys do to a widget into steps. Drags and the wheel also go on to a scroll view around it,
/// so that a button in a list still lets it scroll.
public abstract class WidgetEvents : Component, IPointerClick, IPointerDown, IPointerUp, IPointerEnter, IPointerExit,
    IBeginDrag, IDrag, IEndDrag, IDrop, IScroll, ISelectable, ITyping
{
    const double DoubleClickTime = .35;

    double lastClick = double.NegativeInfinity;

    protected virtual void Submit() { }
    protected virtual void Click() { }
    protected virtual void DoubleClick() { }
    protected virtual void Hover(bool isOver) { }
    protected virtual void Press(bool isDown) { }
    protected virtual void Select(bool isSelected) { }
    protected virtual void Wheel(float notches) { }
    protected virtual void DragStart() { }
    protected virtual void Drag(Vector2 delta) { }
    protected virtual void DragEnd() { }

    /// Something that is dragged has come over the widget, or has left it.
    protected virtual void DragOver(bool isOver) { }
    protected virtual void Drop(GameObject dropped) { }
    protected virtual void Type(Key key) { }

    ScrollView? Around => transform.Parent.Live?.gameObject.GetComponentInParent<ScrollView>();

    public void OnPointerClick(PointerData data)
    {
        if (data.button != 0) return;
        Click();
        if (Time.Frame - lastClick < DoubleClickTime) DoubleClick();
        lastClick = Time.Frame;
    }

    public void OnPointerDown(PointerData data) => Press(true);
    public void OnPointerUp(PointerData data) => Press(false);

    public void OnPointerEnter(PointerData data)
    {
        Hover(true);
        if (IsDragged(data)) DragOver(true);
    }

    public void OnPointerExit(PointerData data)
    {
        Hover(false);
        if (IsDragged(data)) DragOver(false);
    }

    bool IsDragged(PointerData data) => data.dragging && data.pointerDrag != null && data.pointerDrag != gameObject;

    public void OnBeginDrag(PointerData data)
    {
        Around?.OnBeginDrag(data);
        DragStart();
    }

    public void OnDrag(PointerData data)
    {
        Around?.OnDrag(data);
        Drag(data.delta);
    }

    public void OnEndDrag(PointerData data)
    {
        Around?.OnEndDrag(data);
        DragEnd();
    }

    public void OnDrop(PointerData data)
    {
        if (data.pointerDrag != null) Drop(data.pointerDrag);
    }

    public void OnScroll(PointerData data)
    {
        Around?.OnScroll(data);
        Wheel(data.scrollDelta.Y);
    }

    public void OnSelect() => Select(true);
    public void OnDeselect() => Select(false);

    public void OnType(in InputEvent e)
    {
        if (e.Kind != InputKind.KeyDown) return;
        Type(e.Key);
        if (e.Key == Key.Return) Submit();
    }
}

/// Tells one listener of each kind.
public sealed class WidgetListener : WidgetEvents
{
    public Action<GameObject>? onClick;
    public Action<GameObject, bool>? onHover, onPress;
    public Action<GameObject, Vector2>? onDrag;
    public Action<GameObject, GameObject>? onDrop;

    public static WidgetListener Get(GameObject go) => go.Require<WidgetListener>();

    protected override void Click() => onClick?.Invoke(gameObject);
    protected override void Hover(bool isOver) => onHover?.Invoke(gameObject, isOver);
    protected override void Press(bool isDown) => onPress?.Invoke(gameObject, isDown);
    protected override void Drag(Vector2 delta) => onDrag?.Invoke(gameObject, delta);
    protected override void Drop(GameObject dropped) => onDrop?.Invoke(gameObject, dropped);
}
