/*
 * Dresses a graphic in the outline shader, unless it wears that already, and has the canvas pass
 * on the extra channels that carry the outline. Each rebuild then grows the triangles and writes
 * colour and width into their corners. The two fields are plain, so a change shows only after
 * Refresh or another rebuild.
 */
using System.Runtime.InteropServices;

namespace Client;

/// An outline whose colour and width travel in the mesh, so that texts with different ones can share a material.
public sealed class UGUIOutline : MeshEffect
{
    internal const string ShaderName = "Unlit/UGUIOutline";

    static readonly List<CanvasVertex> m_VetexList = [];

    public Color OutlineColor = Color.White;
    public float OutlineWidth;

    public override void OnCreate()
    {
        if (graphic is not { } shown) return;
        if (shown.material?.Shader?.Name != ShaderName) UIGray.Dress(shown, new Material(ShaderName));
        if (shown.canvas is { } canvas)
            canvas.additionalShaderChannels |= ShaderChannels.TexCoord1 | ShaderChannels.TexCoord2 | ShaderChannels.TexCoord3 | ShaderChannels.Tangent | ShaderChannels.Normal;
        Refresh();
    }

    public void Refresh() => graphic?.SetVerticesDirty();

    public override void ModifyMesh(MeshBuilder vh)
    {
        m_VetexList.Clear();
        vh.ReadTriangles(m_VetexList);
        OutlineRoom._ProcessVertices(m_VetexList, OutlineWidth);
        foreach (ref var v in CollectionsMarshal.AsSpan(m_VetexList))
        {
            // The colour is split over uv3 and the tangent, as uv1 and uv2 already hold the
            // triangle's texture bounds.
            v.uv3 = new(OutlineColor.r, OutlineColor.g);
            (v.tangent.Z, v.tangent.W, v.normal.Z) = (OutlineColor.b, OutlineColor.a, OutlineWidth);
        }
        vh.Clear();
        vh.AddTriangles(m_VetexList);
    }
}
