/*
 * Compares the widget's rectangle with its box collider in each frame, and copies size and centre
 * over once width or height differs by more than .01.
 */
namespace Client;

/// Keeps a collider as large as its widget.
public sealed class AutoAdjustCollider : CanvasElement
{
    BoxCollider m_boxCollider = null!;

    public override void OnCreate() => m_boxCollider = gameObject.Require<BoxCollider>();

    public override void OnFrame()
    {
        var rect = rectTransform.rect;
        if (Math.Abs(rect.width - m_boxCollider.size.X) <= .01f && Math.Abs(rect.height - m_boxCollider.size.Y) <= .01f) return;
        (m_boxCollider.center, m_boxCollider.size) = (new(rect.Center, 0), new(rect.Size, 1));
    }
}
