using System.Runtime.InteropServices;

namespace Engine;

/// One draw call of a canvas.
public struct CanvasPart()
{
    /// None is the plain look of the interface.
    public Material? Material;
    /// Read as "_MainTex", over the material's own; none is white.
    public Texture? Texture;
    /// In pixels of the picture, from the bottom left.
    public Rect? Clip;
    public int First, Count;
    /// For masks: what is drawn where the stencil compares so with the value, and what it does to it.
    public Comparison StencilTest = Comparison.Always;
    public StencilAction StencilPass = StencilAction.Keep;
    public byte StencilValue;

    internal readonly bool UsesStencil => StencilTest != Comparison.Always || StencilPass != StencilAction.Keep;
}

/// A canvas, or the piece of one that lies at one place of the order: a mesh and the draw calls that it is cut into.
/// Add it to `Drawing.Canvases`; within one order earlier ones lie below later ones. The device keeps the mesh until
/// `SetMesh` brings another.
public sealed class CanvasBatch : IDisposable
{
    static readonly VertexInput[] inputs =
        [new(0, 3, 0), new(1, 3, 12), new(7, 4, 24), new(2, 4, 40, VertexData.Byte), new(3, 2, 44), new(4, 2, 52), new(5, 2, 60), new(6, 2, 68)];

    /// One order for canvases and the effects between them; higher ones lie on top. Sorting layers count from bit 32.
    public long Order;
    /// Among the effects of its order.
    public int Queue = Shader.Transparent;
    public int Layer = Layers.Ui;
    /// The one camera that shows it; none leaves it to every camera that sees the layer.
    public Camera? Camera;
    /// Drawn over all cameras; `World` then leads to the screen's pixels.
    public bool Overlay;
    /// From the mesh's space into the world.
    public Matrix4x4 World = Matrix4x4.Identity;
    public List<CanvasPart> Parts { get; } = [];
    public string Name = "canvas";

    CanvasVertex[] vertices = [];
    int[] indices = [];
    int vertexCount, indexCount, vertexBuffer, indexBuffer, array, vertexRoom, indexRoom;
    Gpu? gpu;
    bool changed;

    /// Rises with every new mesh.
    internal int Meshes { get; private set; }
    internal ReadOnlySpan<CanvasVertex> Vertices => vertices.AsSpan(0, vertexCount);
    internal ReadOnlySpan<int> Indices => indices.AsSpan(0, indexCount);

    /// For the painter, who knows what has not changed.
    internal StillParts? Still;

    public void SetMesh(ReadOnlySpan<CanvasVertex> newVertices, ReadOnlySpan<int> newIndices)
    {
        if (vertices.Length < newVertices.Length) vertices = new CanvasVertex[BitOperations.RoundUpToPowerOf2((uint)newVertices.Length)];
        if (indices.Length < newIndices.Length) indices = new int[BitOperations.RoundUpToPowerOf2((uint)newIndices.Length)];
        newVertices.CopyTo(vertices);
        // Effects may have rewritten them, and the device reads wherever an index leads.
        for (var i = 0; i < newIndices.Length; i++) indices[i] = (uint)newIndices[i] < (uint)newVertices.Length ? newIndices[i] : 0;
        (vertexCount, indexCount, changed) = (newVertices.Length, newIndices.Length, true);
        Meshes++;
    }

    internal int Array(Gpu current)
    {
        if (gpu != current) (gpu, array, vertexRoom, indexRoom, changed) = (current, 0, 0, 0, true);
        if (!changed) return array;
        changed = false;
        if (array == 0 || vertexRoom < vertexCount || indexRoom < indexCount)
        {
            Release();
            (gpu, vertexRoom, indexRoom) = (current, vertices.Length, indices.Length);
            vertexBuffer = current.CreateBuffer(vertexRoom * CanvasVertex.Size);
            indexBuffer = current.CreateBuffer(indexRoom * sizeof(int), indices: true);
            array = current.CreateVertexArray(vertexBuffer, indexBuffer, CanvasVertex.Size, inputs);
        }
        current.UpdateBuffer(vertexBuffer, 0, MemoryMarshal.AsBytes(vertices.AsSpan(0, vertexCount)));
        current.UpdateBuffer(indexBuffer, 0, MemoryMarshal.AsBytes(indices.AsSpan(0, indexCount)));
        return array;
    }

    void Release()
    {
        if (array == 0 || gpu is not { IsGone: false }) return;
        gpu.DeleteVertexArray(array);
        gpu.DeleteBuffer(vertexBuffer);
        gpu.DeleteBuffer(indexBuffer);
        array = 0;
    }

    /// Gives the device's memory back; it can be drawn again.
    public void Dispose()
    {
        Release();
        gpu = null;
        Still?.Dispose();
    }
}
