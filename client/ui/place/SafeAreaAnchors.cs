namespace Client;

/// What a notch or a round corner takes from the sides of the screen, in its pixels.
static class SideStrips
{
    public static bool Any => Device.SafeArea.width < AppSetting.DeviceScreenWidth;
    public static float Left => Device.SafeArea.x;
    public static float Right => AppSetting.DeviceScreenWidth - Device.SafeArea.xMax;

    /// For widgets, which make room on both sides alike.
    public static float Widest => Math.Min(Math.Max(Left, Right), 120);
}

/// Keeps the whole interface between the strips.
public sealed class UIRootAnchorAdapter : CanvasElement
{
    public override void OnCreate()
    {
        if (!SideStrips.Any) return;
        var unit = AppSetting.DeviceScreenHeight / 1080f;
        (rectTransform.offsetMin, rectTransform.offsetMax) = (new(Inset(SideStrips.Left), 0), new(-Inset(SideStrips.Right), 0));
        float Inset(float strip) => Math.Clamp(MathF.Ceiling(strip / unit), 0, 200);
    }
}

/// Moves a widget that hangs on the left or right edge inwards.
public sealed class UIAnchorAdapter : CanvasElement
{
    public override void OnCreate()
    {
        if (!SideStrips.Any) return;
        var side = rectTransform.anchorMin.X;
        var way = side == 0 ? 1 : Math.Abs(side - 1) < .001f ? -1 : 0;
        rectTransform.anchoredPosition += new Vector2(way * SideStrips.Widest, 0);
    }
}

/// Lets a widget that fills its parent begin beside the strip.
public sealed class UIAnchorAdapterForRelative : CanvasElement
{
    public override void OnCreate()
    {
        if (!SideStrips.Any || rectTransform.anchorMin != Vector2.Zero || rectTransform.anchorMax != Vector2.One) return;
        var before = rectTransform.offsetMin.X;
        rectTransform.anchorMin = new(SideStrips.Widest / Math.Max(World.Current.Display.Width, 1), 0);
        rectTransform.offsetMin = rectTransform.offsetMin with { X = before };
    }
}
