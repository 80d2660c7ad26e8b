namespace Engine;

/// What panels order by its author's number.
public interface IWidget
{
    int depth { get; set; }
    int width { get; set; }
    int height { get; set; }
    float alpha { get; set; }
}

static class Widget
{
    public static int Size(CanvasElement w, int axis) => (int)(axis == 0 ? w.rectTransform.rect.width : w.rectTransform.rect.height);
    public static void SetSize(CanvasElement w, int axis, int value) => w.rectTransform.SetSize(axis, value);
    public static float Alpha(CanvasElement w) => w.GetComponent<CanvasGroup>() is { } g ? g.alpha : 1;
    public static void SetAlpha(CanvasElement w, float value)
    {
        if (w.GetComponent<CanvasGroup>() is { } g) g.alpha = value;
        else if (value != 1) w.gameObject.AddComponent<CanvasGroup>(c => c.alpha = value);
    }
}

public class UISprite : Image, IWidget
{
    int order;
    string picture = "";
    [Authored] public int depth { get => order; set { order = value; SetMaterialDirty(); } }
    public int width { get => Widget.Size(this, 0); set => Widget.SetSize(this, 0, value); }
    public int height { get => Widget.Size(this, 1); set => Widget.SetSize(this, 1, value); }
    public float alpha { get => Widget.Alpha(this); set => Widget.SetAlpha(this, value); }
    [Authored] public SpriteAtlas? atlas { get; set; }
    [Authored] public string spriteName { get => picture; set { picture = value; if (atlas != null) sprite = atlas.GetSprite(value); } }
    public void MakePixelPerfect() => SetNativeSize();
}

public class UITexture : RawImage, IWidget
{
    int order;
    [Authored] public int depth { get => order; set { order = value; SetMaterialDirty(); } }
    public int width { get => Widget.Size(this, 0); set => Widget.SetSize(this, 0, value); }
    public int height { get => Widget.Size(this, 1); set => Widget.SetSize(this, 1, value); }
    public float alpha { get => Widget.Alpha(this); set => Widget.SetAlpha(this, value); }
}

public class UILabel : Text, IWidget
{
    int order;
    SpriteAtlas? letters;

    /// Letters that are pictures, each named by its character. None is the ordinary font.
    [Authored] public SpriteAtlas? bitmapFont { get => letters.Live; set { letters = value; SetAllDirty(); } }
    public override Texture? mainTexture => letters != null && letters.sprites.Length > 0 ? letters.sprites[0].texture : base.mainTexture;

    protected override void BuildMesh(MeshBuilder vh)
    {
        if (letters == null) { base.BuildMesh(vh); return; }
        var glyphs = text.Select(c => letters.GetSprite(c.ToString())).OfType<Sprite>().ToArray();
        if (glyphs.Length == 0) return;
        float zoom = fontSize / glyphs[0].rect.height, wide = glyphs.Sum(g => g.rect.width) * zoom;
        var box = rectTransform.rect;
        var x = box.x + ((int)alignment % 3) * (box.width - wide) / 2;
        var y = box.yMax - fontSize - ((int)alignment / 3) * (box.height - fontSize) / 2;
        foreach (var g in glyphs)
        {
            var size = g.rect.Size * zoom;
            vh.AddQuad(new(x, y), new Vector2(x, y) + size, new(g.Uv.X, g.Uv.Y), new(g.Uv.Z, g.Uv.W), color);
            x += size.X;
        }
    }

    [Authored] public int depth { get => order; set { order = value; SetMaterialDirty(); } }
    public int width { get => Widget.Size(this, 0); set => Widget.SetSize(this, 0, value); }
    public int height { get => Widget.Size(this, 1); set => Widget.SetSize(this, 1, value); }
    public float alpha { get => Widget.Alpha(this); set => Widget.SetAlpha(this, value); }
}

public class UIWidget : CanvasElement, IWidget
{
    public Renderer? effect;
    [Authored] public int depth { get; set; }
    public int width { get => Widget.Size(this, 0); set => Widget.SetSize(this, 0, value); }
    public int height { get => Widget.Size(this, 1); set => Widget.SetSize(this, 1, value); }
    public float alpha { get => Widget.Alpha(this); set => Widget.SetAlpha(this, value); }
}

public class UIButton : Button
{
    public bool isEnabled { get => interactable; set => interactable = value; }
}

public sealed class UIPanel : CanvasElement
{
    Canvas? canvas;
    public int sortingOrder;
    [Authored] public bool clips { get; set; }
    public int width => (int)rectTransform.rect.width;

    public override void OnCreate()
    {
        canvas = gameObject.Require<Canvas>();
        canvas.renderMode = CanvasMode.World;
        canvas.byDepth = true;
        canvas.overrideSorting = true;
        canvas.sortingOrder = sortingOrder;
        canvas.pixelsPerUnit = World.Current.Display.Height / 720f;
        if (clips) gameObject.Require<RectMask>();
        gameObject.Require<WidgetRaycaster>();
    }
}

/// Hits what has a collider, the topmost first.
public sealed class WidgetRaycaster : CanvasRaycaster
{
    readonly List<Graphic> hits = [];

    public override void Raycast(PointerData data, List<RaycastResult> results)
    {
        if (base.canvas is not { } sheet || eventCamera is not { } camera) return;
        hits.Clear();
        foreach (var graphic in sheet.Root.Graphics)
            if (!graphic.culled && graphic.drawIndex >= 0 && ReferenceEquals(graphic.canvas, sheet) && graphic.GetComponent<BoxCollider>() is { IsActiveAndEnabled: true }
                && graphic.rectTransform.ContainsScreenPoint(data.position, camera) && graphic.Raycast(data.position, camera)) hits.Add(graphic);
        hits.Sort(static (a, b) => b.drawIndex.CompareTo(a.drawIndex));
        foreach (var hit in hits)
            results.Add(new()
            {
                gameObject = hit.gameObject, module = this, depth = hit.drawIndex, index = results.Count,
                sortingLayer = sheet.Sorted.sortingLayer, sortingOrder = sheet.Sorted.sortingOrder, screenPosition = data.position,
            });
    }
}
