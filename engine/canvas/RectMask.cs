namespace Engine;

/// Cuts everything below off at the edges of its rectangle.
public sealed class RectMask : CanvasElement
{
    public override void OnEnable()
    {
        rectTransform.Mask = this;
        rectTransform.Redraw();
    }

    public override void OnDisable()
    {
        rectTransform.Mask = null;
        rectTransform.Redraw();
    }
}

/// Cuts everything below off where the graphic on the same object is empty: round portraits, slanted frames.
public sealed class Mask : CanvasElement
{
    /// Whether the graphic itself is seen too.
    public bool showMaskGraphic = true;

    public override void OnEnable()
    {
        rectTransform.Shape = this;
        rectTransform.Redraw();
    }

    public override void OnDisable()
    {
        rectTransform.Shape = null;
        rectTransform.Redraw();
    }
}
