namespace Engine;

/// Shows at least so much of the widgets' world, whatever the window's shape.
public sealed class WidgetCamera : Component
{
    public float width = 1280, height = 720;

    public override void OnLateFrame()
    {
        if (GetComponent<Camera>() is not { } camera) return;
        var seen = MathF.Max(height, width / camera.Aspect) / 2;
        if (camera.orthographicSize != seen) camera.orthographicSize = seen;
    }
}

/// Covers all that the camera sees, whatever the window's shape: for backdrops.
public sealed class WidgetBackdrop : CanvasElement
{
    /// In a wide window the upper part goes beyond the screen, so that what lies at the lower edge stays whole.
    public bool keepsBottom;

    const float Wide = 16 / 9f;

    public override void OnEnable() => Fit();
    public override void OnLateFrame() => Fit();

    void Fit()
    {
        if (rectTransform.FindCanvas()?.EventCamera is not { orthographic: true } eye) return;
        var scale = transform.Parent != null ? transform.Parent.WorldScale : Vector3.One;
        if (scale.X <= 0 || scale.Y <= 0) return;
        var seen = new Vector2(eye.Aspect, 1) * (eye.orthographicSize * 2) / new Vector2(scale.X, scale.Y);
        var size = keepsBottom ? seen with { Y = MathF.Max(seen.Y, seen.X / Wide) } : seen;
        if (rectTransform.sizeDelta == size) return;
        rectTransform.sizeDelta = size;
        rectTransform.anchoredPosition = new(0, (size.Y - seen.Y) / 2);
    }
}
