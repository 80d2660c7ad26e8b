/*
 * Turns a sprite, a texture or a bare colour into the mesh of a canvas graphic. The mesh setters
 * only store a changed value and mark the graphic dirty; the geometry is made later in BuildMesh,
 * from the rectangle as it is by then. Image first fits the box to the picture if asked, then
 * hands box and texture part to one builder chosen by its type. RawImage adds at most one quad and
 * does its cropping in texture coordinates alone. SetNativeSize goes the other way and changes the
 * rectangle to suit the picture.
 */
namespace Engine;

public enum ImageType { Simple, Sliced, Tiled, Filled }

public enum FillMethod { Horizontal, Vertical, Radial }

/// A sprite, or with none a plain rectangle.
public class Image : Graphic, ILayoutSize
{
    Sprite? picture;
    ImageType kind;
    FillMethod fill;
    float amount = 1;
    bool reversed, aspect, center = true;

    /// <summary>
    /// Marks more than the vertices, unlike the setters below: another sprite can change the
    /// texture and, through NativeSize, the preferred size that layout reads.
    /// </summary>
    [Authored] public Sprite? sprite { get => picture.Live; set { if (!ReferenceEquals(picture, value)) { picture = value; SetAllDirty(); } } }

    /// Simple stretches; a sprite with a border is always drawn sliced then, so that frames keep their corners.
    [Authored] public ImageType type { get => kind; set { if (kind != value) { kind = value; SetVerticesDirty(); } } }

    [Authored] public FillMethod fillMethod { get => fill; set { if (fill != value) { fill = value; SetVerticesDirty(); } } }
    /// <summary>
    /// Clamped before the comparison, so going from 1 to 1.5 changes nothing and rebuilds nothing.
    /// </summary>
    [Authored] public float fillAmount { get => amount; set { value = Math.Clamp(value, 0, 1); if (amount != value) { amount = value; SetVerticesDirty(); } } }

    /// From the right, from the top, or against the clock.
    [Authored] public bool fillReversed { get => reversed; set { if (reversed != value) { reversed = value; SetVerticesDirty(); } } }
    [Authored] public bool preserveAspect { get => aspect; set { if (aspect != value) { aspect = value; SetVerticesDirty(); } } }
    [Authored] public bool fillCenter { get => center; set { if (center != value) { center = value; SetVerticesDirty(); } } }

    public override Texture? mainTexture => sprite?.texture;

    internal override Snap Snap => Snap.Vertices;

    public float GetMin(int axis) => 0;
    public float GetPreferred(int axis) => NativeSize[axis];
    public float GetFlexible(int axis) => -1;

    /// <summary>
    /// Pixels to canvas units: 64 pixels at 200 per unit give 32. Without a sprite it is zero, and
    /// so is the preferred size.
    /// </summary>
    Vector2 NativeSize => sprite is { } s ? s.rect.Size * (100 / s.pixelsPerUnit) : default;

    public override void SetNativeSize()
    {
        if (sprite is null) return;
        // With both anchors on one point the parent's size adds nothing, so sizeDelta is the size
        // itself.
        rectTransform.anchorMax = rectTransform.anchorMin;
        rectTransform.sizeDelta = NativeSize;
    }

    protected override void BuildMesh(MeshBuilder vh)
    {
        var box = rectTransform.rect;
        if (box.width <= 0 || box.height <= 0) return;
        if (aspect && sprite is { } s && kind is ImageType.Simple or ImageType.Filled) box = Fit(box, NativeSize);
        var uv = TexturePart;
        switch (kind)
        {
            case ImageType.Filled: BuildFilled(vh, box, uv); break;
            case ImageType.Tiled when sprite is { }: BuildTiled(vh, box, uv); break;
            default:
                // Tiled without a sprite ends here too, as one plain quad. A bordered Simple
                // sprite is sliced inside the box that Fit may have narrowed.
                if (sprite is { } framed && framed.border != Vector4.Zero) BuildSliced(vh, box, uv, framed);
                else vh.AddQuad(box.Min, box.Max, uv.Min, uv.Max, color);
                break;
        }
    }

    /// The sprite's part of its texture, 0 to 1.
    Rect TexturePart
    {
        get
        {
            if (sprite is not { } s) return new(0, 0, 1, 1);
            var uv = s.Uv;
            // Uv holds two opposite corners, while Rect takes a corner and a size.
            return new(uv.X, uv.Y, uv.Z - uv.X, uv.W - uv.Y);
        }
    }

    /// <summary>
    /// The smaller ratio wins, so the whole picture stays inside, centred: a 50 by 50 picture in a
    /// 200 by 100 box becomes 100 by 100.
    /// </summary>
    static Rect Fit(Rect box, Vector2 native)
    {
        if (native.X <= 0 || native.Y <= 0) return box;
        var size = native * Math.Min(box.width / native.X, box.height / native.Y);
        return Rect.Between(box.Center - size / 2, box.Center + size / 2);
    }

    /// Corners keep their size, edges stretch along, the middle fills. Border: left, bottom, right, top.
    void BuildSliced(MeshBuilder vh, Rect box, Rect uv, Sprite s)
    {
        var unit = 100 / s.pixelsPerUnit;
        var (low, high) = (new Vector2(s.border.X, s.border.Y), new Vector2(s.border.Z, s.border.W));
        // Texture coordinates per sprite pixel, since the border is given in pixels.
        var share = new Vector2(uv.width, uv.height) / s.rect.Size;
        // How often both borders fit into the box. The floor keeps an axis without borders from
        // dividing by zero; its huge result is then capped at 1.
        var room = box.Size / Vector2.Max((low + high) * unit, new(.001f));
        var fit = Math.Min(1, Math.Min(room.X, room.Y));                // a small box has smaller corners
        Span<Vector2> at = [box.Min, box.Min + low * unit * fit, box.Max - high * unit * fit, box.Max];
        Span<Vector2> tex = [uv.Min, uv.Min + low * share, uv.Max - high * share, uv.Max];
        for (var y = 0; y < 3; y++)
            for (var x = 0; x < 3; x++)
            {
                if (x == 1 && y == 1 && !center) continue;
                Vector2 min = new(at[x].X, at[y].Y), max = new(at[x + 1].X, at[y + 1].Y);
                // Drops strips without extent: borders of 30 and 30 in a box 40 wide shrink to 20
                // each and leave no middle.
                if (max.X <= min.X || max.Y <= min.Y) continue;
                vh.AddQuad(min, max, new(tex[x].X, tex[y].Y), new(tex[x + 1].X, tex[y + 1].Y), color);
            }
    }

    void BuildTiled(MeshBuilder vh, Rect box, Rect uv)
    {
        // At least one unit, so that the loops below advance and end.
        var step = Vector2.Max(NativeSize, Vector2.One);
        // Bounds the mesh: beyond 10,000 tiles the picture is squeezed into a grid of about 100 by
        // 100.
        if (box.width / step.X * (box.height / step.Y) > 10_000) step = box.Size / 100;
        for (var y = box.y; y < box.yMax; y += step.Y)
            for (var x = box.x; x < box.xMax; x += step.X)
            {
                var min = new Vector2(x, y);
                var max = Vector2.Min(min + step, box.Max);
                // The last tile of a row or column is cropped, not squeezed: with steps of 40 in a
                // width of 100, the third is 20 wide and shows half the picture.
                vh.AddQuad(min, max, uv.Min, uv.Min + uv.Size * (max - min) / step, color);
            }
    }

    void BuildFilled(MeshBuilder vh, Rect box, Rect uv)
    {
        if (amount <= 0) return;
        if (fill == FillMethod.Radial && amount < 1) { BuildRadial(vh, box, uv); return; }
        // A full radial fill takes the last case and is a single whole quad.
        var keep = fill switch { FillMethod.Horizontal => new Vector2(amount, 1), FillMethod.Vertical => new Vector2(1, amount), _ => Vector2.One };
        // Reversed, the kept part starts late: a horizontal amount of .25 covers .75 to 1.
        var from = reversed ? Vector2.One - keep : Vector2.Zero;
        vh.AddQuad(box.Min + box.Size * from, box.Min + box.Size * (from + keep), uv.Min + uv.Size * from, uv.Min + uv.Size * (from + keep), color);
    }

    /// A clock hand from the top: a fan over the corners that it has passed.
    void BuildRadial(MeshBuilder vh, Rect box, Rect uv)
    {
        // Shares of a turn at which the hand points into a corner of the box; one slice between
        // two of them has a straight outer edge.
        Span<float> corners = [.125f, .375f, .625f, .875f];
        var last = Rim(0);
        foreach (var corner in corners)
        {
            // A corner exactly at the amount is left to the final slice. At .5 the slices end at
            // .125, .375 and .5.
            if (corner >= amount) break;
            Slice(vh, last, Rim(corner), box, uv);
            last = Rim(corner);
        }
        Slice(vh, last, Rim(amount), box, uv);

        // A point of the square's edge, by its share of the full turn.
        Vector2 Rim(float turn)
        {
            var (sin, cos) = MathF.SinCos(turn * MathF.Tau);
            var p = new Vector2(reversed ? -sin : sin, cos);
            // Dividing by the larger coordinate pushes the point from the circle out to the
            // square: .125 of a turn gives 1, 1 and .25 gives 1, .5.
            return new Vector2(.5f) + p / Math.Max(Math.Abs(p.X), Math.Abs(p.Y)) * .5f;
        }
    }

    /// <summary>
    /// Points are shares of the box, used for position and texture alike. Each slice adds three
    /// vertices of its own, so a radial mesh doesn't come in fours.
    /// </summary>
    void Slice(MeshBuilder vh, Vector2 a, Vector2 b, Rect box, Rect uv)
    {
        CanvasVertex At(Vector2 p) => new()
        {
            position = new(box.Min + box.Size * p, 0), uv0 = uv.Min + uv.Size * p, color = color, normal = new(0, 0, -1), tangent = new(1, 0, 0, -1),
        };
        var first = vh.AddVertex(At(new(.5f)));
        vh.AddVertex(At(a));
        vh.AddVertex(At(b));
        vh.AddTriangle(first, first + 1, first + 2);
    }
}

/// A whole texture, or a part of it: pictures that belong to no atlas, camera pictures, video.
public class RawImage : Graphic
{
    Texture? picture;
    Rect part = new(0, 0, 1, 1);
    bool covers;

    [Authored] public Texture? texture { get => picture.Live; set { if (!ReferenceEquals(picture, value)) { picture = value; SetVerticesDirty(); } } }
    [Authored] public Rect uvRect { get => part; set { if (part != value) { part = value; SetVerticesDirty(); } } }

    /// Fills the rectangle without distortion; what is too much is cut off on both sides.
    [Authored] public bool cover { get => covers; set { if (covers != value) { covers = value; SetVerticesDirty(); } } }

    public override Texture? mainTexture => texture;
    internal override Snap Snap => Snap.Vertices;

    public override void SetNativeSize()
    {
        if (texture is not { } t) return;
        rectTransform.anchorMax = rectTransform.anchorMin;
        rectTransform.sizeDelta = new(t.Width, t.Height);
    }

    protected override void BuildMesh(MeshBuilder vh)
    {
        var box = rectTransform.rect;
        if (box.width <= 0 || box.height <= 0) return;
        var uv = part;
        if (covers && texture is { } t)
        {
            // Canvas units per texel on each axis. The larger one fills the box and shows its axis
            // whole: a 200 by 100 texture in a square box of 100 gives .5 and 1, so x runs from
            // .25 to .75.
            var fits = box.Size / (new Vector2(t.Width, t.Height) * part.Size);
            var seen = part.Size * fits / Math.Max(fits.X, fits.Y);
            uv = Rect.Between(part.Center - seen / 2, part.Center + seen / 2);
        }
        vh.AddQuad(box.Min, box.Max, uv.Min, uv.Max, color);
    }
}
