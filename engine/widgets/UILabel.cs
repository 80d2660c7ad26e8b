namespace Engine;

/// Text, written or set in letters that are pictures.
public class UILabel : Text, IWidget
{
    int order;
    SpriteAtlas? letters;

    [Authored] public int depth { get => order; set { if (order != value) { order = value; SetMaterialDirty(); } } }

    /// That of the text where this may be longer than its rectangle.
    public int width
    {
        get => horizontalOverflow == HorizontalOverflow.Overflow ? (int)(letters != null ? Measure().X : preferredWidth) : Widget.Size(this, 0);
        set => rectTransform.SetSize(0, value);
    }

    public int height { get => Widget.Size(this, 1); set => rectTransform.SetSize(1, value); }
    public float alpha { get => Widget.Alpha(this); set => Widget.SetAlpha(this, value); }
    public UIDrawCall? drawCall => DrawCall;

    /// Pictures named by their characters. None is the ordinary font.
    [Authored] public SpriteAtlas? bitmapFont { get => letters.Live; set { if (!ReferenceEquals(letters, value)) { letters = value; SetAllDirty(); } } }

    public override Texture? mainTexture => letters != null && letters.sprites.Length > 0 ? letters.sprites[0].texture : base.mainTexture;

    /// All letters are as high as the font's size says.
    Vector2 Measure()
    {
        float wide = 0;
        foreach (var c in text)
            if (Letter(c) is { } letter) wide += letter.rect.width * fontSize / letter.rect.height;
        return new(wide, fontSize);
    }

    Sprite? Letter(char c) => letters!.GetSprite(c.ToString());

    protected override void BuildMesh(MeshBuilder vh)
    {
        if (letters == null)
        {
            base.BuildMesh(vh);
            return;
        }
        var box = rectTransform.rect;
        var room = box.Size - Measure();
        var at = new Vector2(box.x + (int)alignment % 3 * room.X / 2, box.y + (2 - (int)alignment / 3) * room.Y / 2);
        foreach (var c in text)
        {
            if (Letter(c) is not { } letter) continue;
            var size = letter.rect.Size * fontSize / letter.rect.height;
            vh.AddQuad(at, at + size, new(letter.Uv.X, letter.Uv.Y), new(letter.Uv.Z, letter.Uv.W), color);
            at.X += size.X;
        }
    }
}
