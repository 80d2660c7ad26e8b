using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Engine;

/// What the device reads of a corner. The last corner of a triangle gives the facet its normal and colour.
[StructLayout(LayoutKind.Sequential, Pack = 4)]
public struct MeshVertex
{
    public Vector3 position;
    uint normal;
    public Color32 color;
    public Vector2 uv;

    public const int Size = 28;
    internal static readonly VertexInput[] Inputs = [new(0, 3, 0), new(1, 4, 12, VertexData.SignedByte), new(2, 4, 16, VertexData.Byte), new(3, 2, 20)];

    public MeshVertex(Vector3 position, Vector3 normal, Color32 color, Vector2 uv)
    {
        (this.position, this.color, this.uv) = (position, color, uv);
        Normal = normal;
    }

    public Vector3 Normal
    {
        readonly get => new Vector3((sbyte)normal, (sbyte)(normal >> 8), (sbyte)(normal >> 16)) / 127;
        set => normal = (byte)(sbyte)(value.X * 127) | (uint)(byte)(sbyte)(value.Y * 127) << 8 | (uint)(byte)(sbyte)(value.Z * 127) << 16;
    }

    /// About 127 long.
    internal void SetNormal(Vector128<float> value) => normal = Pack(value);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static uint Pack(Vector128<float> value)
    {
        var whole = Vector128.ConvertToInt32Native(value);
        var half = Vector128.NarrowWithSaturation(whole, whole);
        return Vector128.NarrowWithSaturation(half, half).AsUInt32().ToScalar();
    }

    /// Elsewhere and turned, the rest as another has it.
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal void Set(Vector128<float> place, Vector128<float> turned, in MeshVertex other)
    {
        (color, uv) = (other.color, other.uv);
        Unsafe.As<Vector3, Vector128<float>>(ref position) = place.WithElement(3, BitConverter.UInt32BitsToSingle(Pack(turned)));      // both at once
    }
}

/// Up to four bones that carry a corner; the weights add up to 1.
public struct BoneWeight
{
    public byte bone0, bone1, bone2, bone3;
    public float weight0, weight1, weight2, weight3;

    public static BoneWeight On(int bone) => new() { bone0 = (byte)bone, weight0 = 1 };
}

/// Triangles, clockwise as seen from the front. `ShapeBuilder` makes them, also from text.
[Asset("mesh", Background = true)]
public sealed class Mesh : EngineObject
{
    Gpu? gpu;
    int vertexBuffer, indexBuffer, array;
    readonly (int Array, int Over)[] streamArrays = new (int, int)[2];

    public MeshVertex[] Vertices { get; private set; }
    public int[] Indices { get; private set; }
    /// First index and number of indices of each part with a material of its own.
    public (int First, int Count)[] Parts { get; private set; }
    public Bounds Bounds { get; private set; }

    // Of a mesh that bones move; else empty.
    public BoneWeight[] Weights { get; init; } = [];
    /// From the mesh's space into that of each bone, as it was built.
    public Matrix4x4[] BindPoses { get; init; } = [];
    public string[] BoneNames { get; init; } = [];
    internal Skin Skin => skin ??= new(this);
    Skin? skin;

    /// The same with fewer triangles, if bones move it and its recipe is known. Made when first asked for.
    internal Mesh Plain
    {
        get
        {
            if (recipe is null) return this;
            if (plain == null) plain = ShapeBuilder.Read(recipe, plain: true).Build(Name);
            return plain!;
        }
    }
    Mesh? plain;
    string? recipe;

    public Mesh(MeshVertex[] vertices, int[] indices, (int, int)[]? parts = null)
    {
        (Vertices, Indices, Parts) = (vertices, indices, parts ?? [(0, indices.Length)]);
        Measure();
    }

    public static Mesh Read(AssetData data)
    {
        try
        {
            var mesh = ShapeBuilder.Read(data.Text).Build(data.Name);
            if (mesh.BoneNames.Length > 0) mesh.recipe = data.Text;
            return mesh;
        }
        catch (InvalidDataException e) { throw new ContentException([$"{data.File}, {e.Message}"]); }
    }

    public int TriangleCount => Indices.Length / 3;

    public void Replace(MeshVertex[] vertices, int[] indices)
    {
        Release();
        (Vertices, Indices, Parts, skin, plain, recipe) = (vertices, indices, [(0, indices.Length)], null, null, null);
        Measure();
    }

    void Measure()
    {
        // The device reads wherever an index leads.
        foreach (var index in Indices)
            if ((uint)index >= (uint)Vertices.Length) throw new ArgumentException($"index {index} in a mesh of {Vertices.Length} corners");
        if (Vertices.Length == 0) { Bounds = default; return; }
        Vector3 min = Vertices[0].position, max = min;
        foreach (ref readonly var v in Vertices.AsSpan())
        {
            min = Vector3.Min(min, v.position);
            max = Vector3.Max(max, v.position);
        }
        Bounds = Bounds.Between(min, max);
    }

    /// Vertex array over the mesh's own corners.
    internal int Array(Gpu current)
    {
        Make(current);
        if (array != 0) return array;
        vertexBuffer = current.CreateBuffer(MemoryMarshal.AsBytes(Vertices.AsSpan()));
        return array = current.CreateVertexArray(vertexBuffer, indexBuffer, MeshVertex.Size, MeshVertex.Inputs);
    }

    /// The mesh's triangles over corners that are written anew each frame.
    internal int ArrayOver(Gpu current, VertexStream stream)
    {
        Make(current);
        stream.Send(current);
        ref var known = ref streamArrays[stream.Turn];
        if (known.Over == stream.Buffers) return known.Array;
        if (known.Array != 0) current.DeleteVertexArray(known.Array);
        known = (current.CreateVertexArray(stream.Buffer(current), indexBuffer, MeshVertex.Size, MeshVertex.Inputs), stream.Buffers);
        return known.Array;
    }

    void Make(Gpu current)
    {
        if (gpu == current) return;
        (gpu, vertexBuffer, array) = (current, 0, 0);
        System.Array.Clear(streamArrays);
        indexBuffer = current.CreateBuffer(MemoryMarshal.AsBytes(Indices.AsSpan()), indices: true);
    }

    void Release()
    {
        if (gpu is { IsGone: false })
        {
            if (array != 0) gpu.DeleteVertexArray(array);
            foreach (var (own, _) in streamArrays)
                if (own != 0) gpu.DeleteVertexArray(own);
            if (vertexBuffer != 0) gpu.DeleteBuffer(vertexBuffer);
            gpu.DeleteBuffer(indexBuffer);
        }
        gpu = null;
    }

    ~Mesh() => gpu?.ReleaseLater(Release);

    protected internal override void MarkDestroyed()
    {
        base.MarkDestroyed();
        Release();
        if (plain != null) DestroyNow(plain!);
    }
}
