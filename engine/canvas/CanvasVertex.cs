using System.Runtime.InteropServices;

namespace Engine;

/// What every vertex of the interface carries. Effects use the spare channels to talk to their shaders.
[StructLayout(LayoutKind.Sequential, Pack = 4)]
public struct CanvasVertex
{
    public Vector3 position;
    public Vector3 normal;
    public Vector4 tangent;
    public Color32 color;
    public Vector2 uv0, uv1, uv2, uv3;

    public const int Size = 76;
}
