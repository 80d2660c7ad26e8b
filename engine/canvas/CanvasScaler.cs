namespace Engine;

public enum ScaleMode { ConstantPixelSize, ScaleWithScreenSize }

/// Lets a canvas be laid out for one screen size and fit them all.
public sealed class CanvasScaler : CanvasElement
{
    public ScaleMode scaleMode = ScaleMode.ScaleWithScreenSize;
    public Vector2 referenceResolution = new(1920, 1080);

    /// 0 follows the width of the screen, 1 its height.
    public float matchWidthOrHeight = 1;

    /// A screen that is more upright counts as no higher than this, and has room above: else what hangs at its sides would meet.
    public float leastAspect = 4 / 3f;

    public float scaleFactor = 1;

    public static float ScaleFor(Vector2 screen, Vector2 reference, float match) =>
        MathF.Pow(2, float.Lerp(MathF.Log2(screen.X / reference.X), MathF.Log2(screen.Y / reference.Y), match));

    public float ScaleFor(Vector2 screen) => scaleMode == ScaleMode.ConstantPixelSize ? scaleFactor
        : ScaleFor(screen with { Y = Math.Min(screen.Y, screen.X / leastAspect) }, referenceResolution, matchWidthOrHeight);
}
