namespace Engine;

/// Base of the components that live on a canvas. Their object always has a rectangle.
public abstract class CanvasElement : Component
{
    public RectTransform rectTransform => (RectTransform)transform;

    internal override void OnJoin()
    {
        if (transform is not RectTransform) gameObject.AddComponent<RectTransform>();
    }

    /// The size or the pivot of the rectangle has changed.
    protected internal virtual void OnRectChanged() { }

    /// The object has come under another parent, and so perhaps on to another canvas.
    protected internal virtual void OnCanvasMoved() { }
}
