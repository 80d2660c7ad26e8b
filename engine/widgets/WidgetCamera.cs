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

/// A backdrop: as large as what the camera sees.
public sealed class WidgetBackdrop : CanvasElement
{
    public override void OnLateFrame()
    {
        if (GetComponentInParent<Canvas>()?.EventCamera is not { orthographic: true } camera) return;
        var seen = 2 * camera.orthographicSize * new Vector2(camera.Aspect, 1);
        if (rectTransform.sizeDelta != seen) rectTransform.sizeDelta = seen;
    }
}
