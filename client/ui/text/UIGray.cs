namespace Client;

/// Takes the colours from what can't be used.
public static class UIGray
{
    public const string StrText2DOutline = "TextEffect/Text2DOutline", StrText2DOutlineKeyGray = "UI_GRAY";

    static Material? _grayMat;

    [ResetStatics]
    static void Reset() => _grayMat = null;

    public static Material? GetGrayMat() => Make(ref _grayMat, "UI/DefaultGray", "未找到UI/DefaultGray的shader");

    internal static Material? Make(ref Material? kept, string shader, string missing)
    {
        if (kept != null) return kept;
        if (Shader.Find(shader) is { } found) return kept = new Material(found);
        Log.Error(missing);
        return null;
    }

    /// A text with an outline keeps its material, which can turn grey by itself.
    public static void ChangeToGray(Graphic graphic)
    {
        if (graphic.material is { } own && own.Shader?.Name == StrText2DOutline) own.EnableKeyword(StrText2DOutlineKeyGray);
        else graphic.material = GetGrayMat();
    }

    public static void RecoverFormGray(Graphic graphic)
    {
        if (graphic.material is { } own && own.Shader?.Name == StrText2DOutline) own.DisableKeyword(StrText2DOutlineKeyGray);
        else graphic.material = null;
    }

    public static void ChangeToGray(Transform transform)
    {
        foreach (var graphic in transform.GetComponentsInChildren<Graphic>(true)) ChangeToGray(graphic);
    }

    public static void RecoverFormGray(Transform transform)
    {
        foreach (var graphic in transform.GetComponentsInChildren<Graphic>(true)) RecoverFormGray(graphic);
    }
}
