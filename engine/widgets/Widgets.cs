namespace Engine;

/// Something on a panel that is drawn in the order of its author's number: the higher, the further in front. Where numbers
/// are equal, the tree's order counts.
public interface IWidget
{
    int depth { get; set; }

    // In whole units. Content sets sizes by the rectangle.
    int width { get; set; }
    int height { get; set; }

    /// Dims everything below, too.
    float alpha { get; set; }

    /// None until it has been drawn.
    UIDrawCall? drawCall { get; }
}

/// What all widgets do alike, whatever draws them.
static class Widget
{
    public static int Size(CanvasElement w, int axis) => (int)w.rectTransform.rect.Size[axis];
    public static float Alpha(CanvasElement w) => w.GetComponent<CanvasGroup>()?.alpha ?? 1;

    public static void SetAlpha(CanvasElement w, float value)
    {
        if (w.GetComponent<CanvasGroup>() is { } group) group.alpha = value;
        else if (value != 1) w.gameObject.AddComponent<CanvasGroup>(g => g.alpha = value);
    }
}

/// A picture, by itself or by its name in an atlas.
public class UISprite : Image, IWidget
{
    int order;
    SpriteAtlas? pictures;
    string picture = "";

    [Authored] public int depth { get => order; set { if (order != value) { order = value; SetMaterialDirty(); } } }
    public int width { get => Widget.Size(this, 0); set => rectTransform.SetSize(0, value); }
    public int height { get => Widget.Size(this, 1); set => rectTransform.SetSize(1, value); }
    public float alpha { get => Widget.Alpha(this); set => Widget.SetAlpha(this, value); }
    public UIDrawCall? drawCall => DrawCall;

    [Authored] public SpriteAtlas? atlas { get => pictures.Live; set { pictures = value; Choose(); } }
    [Authored] public string spriteName { get => picture; set { picture = value ?? ""; Choose(); } }

    void Choose()
    {
        if (pictures != null && picture != "") sprite = pictures.GetSprite(picture);
    }

    public void MakePixelPerfect() => SetNativeSize();
}

/// A picture that belongs to no atlas.
public class UITexture : RawImage, IWidget
{
    int order;

    [Authored] public int depth { get => order; set { if (order != value) { order = value; SetMaterialDirty(); } } }
    public int width { get => Widget.Size(this, 0); set => rectTransform.SetSize(0, value); }
    public int height { get => Widget.Size(this, 1); set => rectTransform.SetSize(1, value); }
    public float alpha { get => Widget.Alpha(this); set => Widget.SetAlpha(this, value); }
    public UIDrawCall? drawCall => DrawCall;
}

public class UIButton : Button
{
    /// Switched off it lets pointers through, too.
    public bool isEnabled
    {
        get => interactable;
        set
        {
            interactable = value;
            if (GetComponent<BoxCollider>() is { } hit) hit.Enabled = value;
        }
    }

    /// While nobody touches it.
    public Color defaultColor { get => normalColor; set { normalColor = value; ShowState(true); } }
}
