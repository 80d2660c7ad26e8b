using System.Runtime.InteropServices;

namespace Engine;

/// The mesh of one graphic while it is built: quads of four vertices, open to effects that rewrite it.
public sealed class MeshBuilder
{
    readonly List<CanvasVertex> vertices = [];
    readonly List<int> indices = [];

    public int VertexCount => vertices.Count;

    public Span<CanvasVertex> Vertices => CollectionsMarshal.AsSpan(vertices);
    public Span<int> Indices => CollectionsMarshal.AsSpan(indices);

    public CanvasVertex this[int index]
    {
        get => vertices[index];
        set => vertices[index] = value;
    }

    public void Clear()
    {
        vertices.Clear();
        indices.Clear();
    }

    public int AddVertex(in CanvasVertex v)
    {
        vertices.Add(v);
        return vertices.Count - 1;
    }

    public void AddTriangle(int a, int b, int c)
    {
        indices.Add(a);
        indices.Add(b);
        indices.Add(c);
    }

    /// Corners in the order lower left, upper left, upper right, lower right.
    public void AddQuad(in CanvasVertex a, in CanvasVertex b, in CanvasVertex c, in CanvasVertex d)
    {
        var first = AddVertex(a);
        AddVertex(b);
        AddVertex(c);
        AddVertex(d);
        AddTriangle(first, first + 1, first + 2);
        AddTriangle(first + 2, first + 3, first);
    }

    public void AddQuad(Vector2 min, Vector2 max, Vector2 uvMin, Vector2 uvMax, Color32 color, float slant = 0)
    {
        var v = new CanvasVertex { normal = new(0, 0, -1), tangent = new(1, 0, 0, -1), color = color };
        v.position = new(min, 0); v.uv0 = uvMin;
        var a = v;
        v.position = new(min.X + slant, max.Y, 0); v.uv0 = new(uvMin.X, uvMax.Y);
        var b = v;
        v.position = new(max.X + slant, max.Y, 0); v.uv0 = uvMax;
        var c = v;
        v.position = new(max.X, min.Y, 0); v.uv0 = new(uvMax.X, uvMin.Y);
        AddQuad(a, b, c, v);
    }

    /// Appends every triangle with vertices of its own: six for a quad, in the order 0 1 2 2 3 0.
    public void ReadTriangles(List<CanvasVertex> into)
    {
        foreach (var i in indices) into.Add(vertices[i]);
    }

    public void AddTriangles(List<CanvasVertex> stream)
    {
        var first = vertices.Count;
        vertices.AddRange(stream);
        for (var i = 0; i < stream.Count; i++) indices.Add(first + i);
    }
}
