using System.Runtime.InteropServices;

namespace Engine;

/// A piece of the interface: quads that share material, texture and clip. Add it to `Drawing.Canvases`; within one order
/// earlier ones lie below later ones. The device keeps its mesh until `SetMesh` brings another.
public sealed class CanvasBatch : IDisposable
{
    static readonly VertexInput[] inputs =
        [new(0, 3, 0), new(1, 3, 12), new(7, 4, 24), new(2, 4, 40, VertexData.Byte), new(3, 2, 44), new(4, 2, 52), new(5, 2, 60), new(6, 2, 68)];

    /// One order for canvases and the effects between them; higher ones lie on top.
    public int Order;
    public int Layer = Layers.Ui;
    /// The one camera that shows it; none leaves it to every camera that sees the layer.
    public Camera? Camera;
    /// From the mesh's space into the world.
    public Matrix4x4 World = Matrix4x4.Identity;
    /// None is the plain look of the interface.
    public Material? Material;
    /// Read as "_MainTex", over the material's own; none is white.
    public Texture? Texture;
    /// In pixels of the camera's picture, from the bottom left.
    public Rect? Clip;
    public string Name = "canvas";

    CanvasVertex[] vertices = [];
    int[] indices = [];
    int vertexCount, indexCount, vertexBuffer, indexBuffer, array, vertexRoom, indexRoom;
    Gpu? gpu;
    bool changed;

    internal int IndexCount => indexCount;

    public void SetMesh(ReadOnlySpan<CanvasVertex> newVertices, ReadOnlySpan<int> newIndices)
    {
        if (vertices.Length < newVertices.Length) vertices = new CanvasVertex[BitOperations.RoundUpToPowerOf2((uint)newVertices.Length)];
        if (indices.Length < newIndices.Length) indices = new int[BitOperations.RoundUpToPowerOf2((uint)newIndices.Length)];
        newVertices.CopyTo(vertices);
        newIndices.CopyTo(indices);
        (vertexCount, indexCount, changed) = (newVertices.Length, newIndices.Length, true);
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
    }
}
