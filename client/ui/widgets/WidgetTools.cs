namespace Client;

/// A sprite that can turn grey.
public class UISprite_shader : UISprite
{
    UIPanel? panelObj;
    Material? coloured;

    [NotAuthored] public Material? GrayMaterial;

    public void SetGray()
    {
        if (GrayMaterial == null) coloured = material;
        GrayMaterial = new Material("Unlit/Transparent Colored Grey") { MainTexture = material.Live?.MainTexture };
        material = GrayMaterial;
        RefreshPanel(gameObject);
    }

    public void SetNormal()
    {
        if (GrayMaterial != null) material = coloured;
        GrayMaterial = null;
        RefreshPanel(gameObject);
    }

    /// Whether it takes hits, and has its colours.
    public void SetEnabled(bool on)
    {
        if (GetComponent<BoxCollider>() is { } hit) hit.Enabled = on;
        if (on) SetNormal();
        else SetGray();
    }

    public void SetVisible(bool v) => transform.LocalScale = v ? Vector3.One : Vector3.Zero;

    public void RefreshPanel(GameObject go)
    {
        if (panelObj == null) panelObj = go.GetComponentInParent<UIPanel>();
        panelObj.Live?.GetComponent<Canvas>()?.SetDirty();
    }
}

/// Sorts its children by the number in their names.
public class UIMyGrid : UIGrid
{
    public override void Sort(List<Transform> list)
    {
        if (sorting == UIGridSorting.Custom) list.Sort(SortByObjectName);
    }

    public static int SortByObjectName(Transform a, Transform b) => Number(a).CompareTo(Number(b));

    static int Number(Transform t) => int.TryParse(t.Name.Replace("gunBet", ""), out var number) ? number : 0;
}

/// Takes the colours from all labels and sprites below an object.
public static class WidgetGray
{
    static Material? _grayMat;

    [ResetStatics]
    static void Reset() => _grayMat = null;

    public static Material? GetGrayMat() => UIGray.Make(ref _grayMat, "Unlit/Transparent Gray", "未找到Unlit/Transparent Gray");

    public static void ChangeToGray(Transform t)
    {
        if (GetGrayMat() is { } gray) Set(t, gray);
    }

    public static void RecoverFormGray(Transform t) => Set(t, null);

    static void Set(Transform t, Material? material)
    {
        foreach (var graphic in t.GetComponentsInChildren<Graphic>(true))
            if (graphic is UILabel or UISprite) graphic.material = material;
    }
}
