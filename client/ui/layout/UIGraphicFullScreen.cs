namespace Client;

/// Lets a picture cover the whole window, whatever its shape, and keeps it so when the window changes.
public sealed class UIGraphicFullScreen : Component
{
    /// Cut rather than distorted.
    public bool m_bUniformScale = true;

    Vector2 m_screenSize;
    CanvasScaler? m_canvasScaler;
    Graphic? m_graphic;

    public override void OnEnable()
    {
        m_canvasScaler = GetComponentInParent<CanvasScaler>();
        m_graphic = GetComponent<Graphic>();
        m_screenSize = default;
    }

    public override void OnLateFrame()
    {
        var display = World.Current.Display;
        var screen = new Vector2(display.Width, display.Height);
        if (screen == m_screenSize || m_graphic == null) return;
        m_screenSize = screen;

        m_graphic.SetNativeSize();
        var place = m_graphic.rectTransform;
        var size = place.rect.Size;
        if (size.X <= 0 || size.Y <= 0) return;
        (place.anchorMax, place.sizeDelta) = (place.anchorMin, size);                   // what stretches with its parent would grow twice
        float unit = m_canvasScaler != null ? m_canvasScaler.ScaleFor(screen) : 1;
        var scale = screen / (unit * size);
        if (m_bUniformScale) scale = new(Math.Max(scale.X, scale.Y));
        (transform.LocalPosition, transform.LocalRotation, transform.LocalScale) = (Vector3.Zero, Quaternion.Identity, new(scale, 1));
    }
}
