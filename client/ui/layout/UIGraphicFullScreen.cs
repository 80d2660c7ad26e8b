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
        if (screen == m_screenSize || m_canvasScaler == null || m_graphic == null) return;
        m_screenSize = screen;

        m_graphic.SetNativeSize();
        float unit = CanvasScaler.ScaleFor(screen, m_canvasScaler.referenceResolution, m_canvasScaler.matchWidthOrHeight);
        var scale = screen / (unit * m_graphic.rectTransform.rect.Size);
        if (m_bUniformScale) scale = new(Math.Max(scale.X, scale.Y));
        (transform.LocalPosition, transform.LocalRotation, transform.LocalScale) = (Vector3.Zero, Quaternion.Identity, new(scale, 1));
    }
}
