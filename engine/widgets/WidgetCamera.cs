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
