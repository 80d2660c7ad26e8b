using System.Runtime.InteropServices;

namespace Client;

/// Gives a text an outline, a shadow that has an outline too, and colours that run from top to bottom. Widths are in the
/// units of the text. Every text gets a material of its own, which knows the colours of the outlines.
public abstract class TextOutline : MeshEffect
{
    // Meshes are built one after another.
    static readonly List<CanvasVertex> letters = [], shadow = [];

    [Authored] public bool BUseTextGradient { get; set { field = value; Refresh(); } }
    [Authored] public Gradient? TextGradient { get; set { field = value; Refresh(); } }
    [Authored] public Color OutlineColor { get; set { field = value; Refresh(); } } = Color.White;
    [Authored] public float OutlineWidth { get; set { field = value; Refresh(); } }

    [Authored] public bool BUseShadow { get; set { field = value; Refresh(); } }
    /// The shadow is as dense as its colour says, however faint the text is.
    [Authored] public bool BShadowAlphaStand { get; set { field = value; Refresh(); } }
    [Authored] public bool BUseShadowGradient { get; set { field = value; Refresh(); } }
    /// Its first colour is the shadow's.
    [Authored] public Gradient? ShadowGradient { get; set { field = value; Refresh(); } }
    [Authored] public Color ShadowOutlineColor { get; set { field = value; Refresh(); } } = Color.White;
    [Authored] public Vector2 ShadowOutlineOffset { get; set { field = value; Refresh(); } }
    [Authored] public float ShadowOutlineWidth { get; set { field = value; Refresh(); } }

    bool isDressed;

    protected abstract string ShaderName { get; }

    public override void OnCreate()
    {
        if (!CheckShader()) return;
        UIGray.Dress(graphic!, new Material(ShaderName));
        isDressed = true;
        SetShaderChannels();
        Refresh();
    }

    public override void OnDestroy()
    {
        if (graphic is { } shown) shown.material = null;
    }

    public bool CheckShader()
    {
        if (graphic is not null) return true;
        Log.Error("No Graphic Component !");
        return false;
    }

    public void SetShaderChannels()
    {
        if (graphic?.canvas is { } canvas) canvas.additionalShaderChannels |= ShaderChannels.TexCoord1 | ShaderChannels.TexCoord2 | ShaderChannels.TexCoord3;
    }

    public void Refresh()
    {
        if (!isDressed) return;
        SetShaderParams();
        graphic?.SetVerticesDirty();
    }

    public void SetShaderParams()
    {
        // Greyed out, the graphic may wear a material that all share.
        if (graphic?.material is { } material && material.Shader?.Name == ShaderName) SetShaderParams(material);
    }

    protected virtual void SetShaderParams(Material material)
    {
        material.SetColor("_OutlineColor", OutlineColor);
        material.SetFloat("_OutlineWidth", OutlineWidth);
        material.SetVector("_OutlineOffset", new(ShadowOutlineOffset, 0, 0));
        material.SetColor("_ShadowOutlineColor", ShadowOutlineColor);
        material.SetFloat("_ShadowOutlineWidth", ShadowOutlineWidth);
    }

    public override void ModifyMesh(MeshBuilder vh)
    {
        letters.Clear();
        shadow.Clear();
        vh.ReadTriangles(letters);
        if (BUseShadow)
        {
            shadow.AddRange(letters);
            OutlineRoom._ProcessVertices(shadow, ShadowOutlineWidth);
            ApplayShadow(shadow, ShadowGradient is { keys: [var first, ..] } ? first.color : Color.Black);
            if (BUseShadowGradient) ApplyGradient(shadow, ShadowGradient);
        }
        OutlineRoom._ProcessVertices(letters, OutlineWidth);
        if (BUseTextGradient) ApplyGradient(letters, TextGradient);

        vh.Clear();
        vh.AddTriangles(shadow);
        vh.AddTriangles(letters);
    }

    /// The shader knows the shadow by its mark.
    void ApplayShadow(List<CanvasVertex> list, Color32 color)
    {
        foreach (ref var v in CollectionsMarshal.AsSpan(list))
        {
            v.position += new Vector3(ShadowOutlineOffset, 0);
            v.color = color with { a = BShadowAlphaStand ? color.a : (byte)(v.color.a * color.a / 255) };
            v.uv3.X = -1;
        }
    }

    static void ApplyGradient(List<CanvasVertex> list, Gradient? gradient)
    {
        if (list.Count == 0 || gradient is null) return;
        float top = float.MinValue, bottom = float.MaxValue;
        foreach (ref readonly var v in CollectionsMarshal.AsSpan(list)) (top, bottom) = (Math.Max(top, v.position.Y), Math.Min(bottom, v.position.Y));
        var height = Math.Max(top - bottom, 1e-6f);
        foreach (ref var v in CollectionsMarshal.AsSpan(list))
        {
            Color32 color = gradient.Evaluate((top - v.position.Y) / height);
            v.color = color with { a = (byte)(color.a * v.color.a / 255) };
        }
    }
}

/// The outline for texts below a mask.
public sealed class Text2DOutlineMask : TextOutline
{
    [Authored] public float StencilId { get; set { field = value; Refresh(); } }

    internal const string OwnShader = "TextEffect/Text2DOutlineMask";
    protected override string ShaderName => OwnShader;

    protected override void SetShaderParams(Material material)
    {
        base.SetShaderParams(material);
        material.SetFloat("_Stencil", StencilId);
    }
}

/// The outline that can turn grey with its text.
public sealed class Text2DOutline : TextOutline
{
    [Authored]
    public bool BUseGray
    {
        get;
        set
        {
            if (field && !value && graphic is { } shown) UIGray.RecoverFormGray(shown);
            field = value;
            Refresh();
        }
    }

    protected override string ShaderName => UIGray.StrText2DOutline;

    protected override void SetShaderParams(Material material)
    {
        base.SetShaderParams(material);
        if (BUseGray) material.EnableKeyword(UIGray.StrText2DOutlineKeyGray);               // what others have turned grey stays so
        material.SetFloat("_UseUIGray", BUseGray ? 1 : 0);
    }
}
