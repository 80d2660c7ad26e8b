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

    /// A text with an outline keeps its kind of material, which can turn grey by itself.
    public static void ChangeToGray(Graphic graphic)
    {
        if (graphic.material is not { } own || !IsOutline(own)) graphic.material = GetGrayMat();
        else if (!own.IsKeywordEnabled(StrText2DOutlineKeyGray))
        {
            if (own.Shader?.Name == UGUIOutline.ShaderName) graphic.material = own = new Material(own);         // others may wear it, too
            own.EnableKeyword(StrText2DOutlineKeyGray);
        }
    }

    public static void RecoverFormGray(Graphic graphic)
    {
        if (graphic.material is { } own && IsOutline(own)) own.DisableKeyword(StrText2DOutlineKeyGray);
        else graphic.material = null;
    }

    static bool IsOutline(Material material) => material.Shader?.Name is StrText2DOutline or Text2DOutlineMask.OwnShader or UGUIOutline.ShaderName;

    /// An outline may come to a text that is grey already.
    internal static void Dress(Graphic graphic, Material material)
    {
        bool isGray = _grayMat != null && graphic.material == _grayMat;
        graphic.material = material;
        if (isGray) ChangeToGray(graphic);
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
