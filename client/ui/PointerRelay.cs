namespace Client;

/// A panel that hears what pointers do to its widgets.
public interface IUIEventSystem
{
    void OnEventClick(GameObject go);
    void OnEventHover(GameObject go, bool isHover, PointerData data);
    void OnEventPress(GameObject go, bool isPress, PointerData data);
    void OnEventBeginDrag(GameObject go, PointerData data);
    void OnEventEndDrag(GameObject go, PointerData data);
    void OnEventDrag(GameObject go, PointerData data);
    void OnEventScroll(GameObject go, PointerData data);
}

/// Turns what happens to one object into callbacks that name it. Drags and the wheel also go on to a scroll view or slider around it,
/// so that a button in a list still lets it scroll.
public sealed class UIEventSystemListener : Component, IPointerClick, IPointerDown, IPointerUp, IPointerEnter, IPointerExit, IBeginDrag, IEndDrag, IDrag, IScroll
{
    public Action<GameObject>? onClick;
    public Action<GameObject, bool, PointerData>? onHover, onPress;
    public Action<GameObject, PointerData>? onBeginDrag, onEndDrag, onDrag, onScroll;

    ScrollView? m_scrollRect;
    Slider? m_slider;

    public static UIEventSystemListener Get(GameObject go) => go.Require<UIEventSystemListener>();

    /// Whether pointers hit the object at all.
    public bool TOUCH_ENABLE { set { if (GetComponent<Graphic>() is { } graphic) graphic.raycastTarget = value; } }

    public override void OnEnable()
    {
        m_scrollRect = Around<ScrollView>();
        m_slider = Around<Slider>();
    }

    /// Those on the object itself are told by the pointer, as this is.
    T? Around<T>() where T : Component => transform.Parent.Live?.gameObject.GetComponentInParent<T>();

    public void OnPointerClick(PointerData data)
    {
        if (!data.dragging) onClick?.Invoke(gameObject);
    }

    public void OnPointerDown(PointerData data) => onPress?.Invoke(gameObject, true, data);
    public void OnPointerUp(PointerData data) => onPress?.Invoke(gameObject, false, data);
    public void OnPointerEnter(PointerData data) => onHover?.Invoke(gameObject, true, data);
    public void OnPointerExit(PointerData data) => onHover?.Invoke(gameObject, false, data);

    public void OnBeginDrag(PointerData data)
    {
        if (m_scrollRect != null) m_scrollRect.OnBeginDrag(data);
        onBeginDrag?.Invoke(gameObject, data);
    }

    public void OnEndDrag(PointerData data)
    {
        if (m_scrollRect != null) m_scrollRect.OnEndDrag(data);
        onEndDrag?.Invoke(gameObject, data);
    }

    public void OnDrag(PointerData data)
    {
        if (m_scrollRect != null) m_scrollRect.OnDrag(data);
        if (m_slider != null) m_slider.OnDrag(data);
        onDrag?.Invoke(gameObject, data);
    }

    public void OnScroll(PointerData data)
    {
        if (m_scrollRect != null) m_scrollRect.OnScroll(data);
        onScroll?.Invoke(gameObject, data);
    }
}
