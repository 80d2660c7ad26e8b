namespace Engine;

/// Tells one listener what pointers do to a widget.
public class WidgetListener : Component, IPointerClick, IPointerDown, IPointerUp, IPointerEnter, IPointerExit, IDrag, IDrop
{
    public Action<GameObject>? onClick;
    public Action<GameObject, bool>? onHover, onPress;
    public Action<GameObject, Vector2>? onDrag;
    public Action<GameObject, GameObject>? onDrop;

    public static WidgetListener Get(GameObject go) => go.Require<WidgetListener>();

    protected virtual void Click() => onClick?.Invoke(gameObject);
    protected virtual void Hover(bool isOver) => onHover?.Invoke(gameObject, isOver);
    protected virtual void Press(bool isDown) => onPress?.Invoke(gameObject, isDown);
    protected virtual void Drag(Vector2 delta) => onDrag?.Invoke(gameObject, delta);
    protected virtual void Drop(GameObject dropped) => onDrop?.Invoke(gameObject, dropped);

    public void OnPointerClick(PointerData data) { if (data.button == 0) Click(); }
    public void OnPointerDown(PointerData data) => Press(true);
    public void OnPointerUp(PointerData data) => Press(false);
    public void OnPointerEnter(PointerData data) => Hover(true);
    public void OnPointerExit(PointerData data) => Hover(false);
    public void OnDrag(PointerData data) => Drag(data.delta);
    public void OnDrop(PointerData data) { if (data.pointerDrag != null) Drop(data.pointerDrag); }
}
