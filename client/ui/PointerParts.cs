namespace Client;

/// Shows nothing and takes the hits over its rectangle.
public sealed class UIEventTrigger : Graphic
{
    protected override void BuildMesh(MeshBuilder vh) { }
}

/// Lets a template bind calls to a drag and its end.
public sealed class UIEndDragEvent : Component, IDrag, IEndDrag
{
    [Authored]
    public sealed class DragEvent : Signal;

    public DragEvent m_OnEndDrag = new(), m_OnDrag = new();

    public DragEvent onEndDrag => m_OnEndDrag;
    public DragEvent onDrag => m_OnDrag;

    public void OnDrag(PointerData data) => m_OnDrag.Invoke();
    public void OnEndDrag(PointerData data) => m_OnEndDrag.Invoke();
}

[Authored]
public sealed class SingleIntEvent : Signal<int>;
