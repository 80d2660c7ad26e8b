namespace Client;

/// As large as its content, up to a limit; 0 is none.
public sealed class ContentSizeFitterLimit : ContentSizeFitter
{
    public float maxHorizontal, maxVertical;

    protected override float SizeFor(FitMode mode, int axis)
    {
        var most = axis == 0 ? maxHorizontal : maxVertical;
        var size = base.SizeFor(mode, axis);
        return most == 0 ? size : Math.Min(most, size);
    }
}
