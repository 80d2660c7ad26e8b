using System.Collections.Concurrent;
namespace Engine;

public enum TextureFormat
{
    Rgba8, R8, Rgba16F, Depth,
    /// For targets whose pixels lie as the window's do, so that a bare copy shows them. Shaders would read them upside down.
    Window,
    /// For pictures that are laid over such a target: with its order of colours, and the right way up.
    Laid,
}

public enum TextureFilter { Point, Bilinear, Trilinear }
public enum TextureWrap { Repeat, Clamp }

public enum BlendFactor { Zero = 0, One = 1, DstColor = 2, SrcColor = 3, OneMinusDstColor = 4, SrcAlpha = 5, OneMinusSrcColor = 6, DstAlpha = 7, OneMinusDstAlpha = 8, OneMinusSrcAlpha = 10 }
public enum Comparison { Never = 1, Less = 2, Equal = 3, LessEqual = 4, Greater = 5, NotEqual = 6, GreaterEqual = 7, Always = 8 }
public enum CullMode { Off, Front, Back }
public enum StencilAction { Keep, Zero, Replace, Increase, Decrease, Invert }

/// Everything a draw call needs besides its program, buffers and values. Every pass sets all of it.
public record struct RenderState()
{
    public BlendFactor Source = BlendFactor.One, Destination = BlendFactor.Zero;
    public bool DepthWrite = true;
    public Comparison DepthTest = Comparison.LessEqual;
    public CullMode Cull = CullMode.Back;
    /// Bits 1 red, 2 green, 4 blue, 8 alpha.
    public byte ColorMask = 15;
    /// Pushes the surface away from the camera, for decals (negative) and shadow casters (positive).
    public float DepthOffset;
    public Comparison StencilTest = Comparison.Always;
    public StencilAction StencilPass = StencilAction.Keep;
    /// The highest bit is the sprite masks' own.
    public byte StencilValue, StencilMask = SpriteMasks - 1;

    public readonly bool Blends => Source != BlendFactor.One || Destination != BlendFactor.Zero;
    public readonly bool UsesStencil => StencilTest != Comparison.Always || StencilPass != StencilAction.Keep;

    public const byte SpriteMasks = 128;
    public static readonly RenderState Opaque = new();
    public static readonly RenderState Copy = new() { DepthWrite = false, DepthTest = Comparison.Always, Cull = CullMode.Off };
}

/// One input of a vertex: floats, or bytes read as 0 to 1 (-1 to 1 when signed).
public readonly record struct VertexInput(int Location, int Count, int Offset, VertexData Data = VertexData.Float);
public enum VertexData { Float, Byte, SignedByte }

public readonly record struct GpuTextureInfo(int Width, int Height, TextureFormat Format = TextureFormat.Rgba8,
    TextureFilter Filter = TextureFilter.Bilinear, TextureWrap Wrap = TextureWrap.Clamp);

public readonly record struct GpuTargetInfo(int Width, int Height, TextureFormat Format = TextureFormat.Rgba8, int DepthBits = 24, int Samples = 1,
    TextureFilter Filter = TextureFilter.Bilinear, TextureWrap Wrap = TextureWrap.Clamp);

/// Something to draw into. Of a multisampled one the textures hold the picture after `Resolve`.
public sealed class GpuTarget
{
    public GpuTargetInfo Info { get; init; }
    public int Frame, DrawFrame, Color, Depth;
    public int ColorStore, DepthStore;
    /// The same picture, to be drawn into where nothing hides anything.
    internal GpuTarget? Flat;
}

public enum UniformKind { Float, Vector2, Vector3, Vector4, Int, Matrix, Texture }

/// A value that a program reads. `Last` is what the program holds now.
public sealed class GpuUniform
{
    public string Name = "";
    public int Property, Location, Unit;
    public UniformKind Kind;
    public bool Known;
    /// Read from the world's values only: names without an underscore.
    public bool OfWorld;
    /// "_MainTex_ST": where a texture lies.
    public bool IsPlacement;
    /// The texture that this tells the size of: "_MainTex_TexelSize".
    public int TexelSizeOf;
    public Matrix4x4 Last;
}

public sealed class GpuProgram
{
    public string Name = "";
    public int Id;
    public GpuUniform[] Uniforms = [];
    /// Version of the world's values that it holds.
    public int SeenGlobals = -1;
}

/// The thin device below the renderer: buffers, programs, textures, targets, one draw call.
/// Handles are numbers, 0 is none; they belong to the device that gave them.
[NotForScripts]
public abstract class Gpu : IDisposable
{
    /// The device's own name for itself.
    public abstract string Name { get; }
    public abstract int MaxSamples { get; }
    /// A processor does: there each pixel costs.
    public virtual bool DrawsInSoftware => false;
    /// Nothing has been drawn into the target's depth since it was cleared: everything is near enough.
    public virtual bool IsDepthEmpty => false;
    public bool IsGone { get; protected set; }
    /// Draw calls since the start.
    public long Draws { get; protected set; }

    readonly ConcurrentQueue<Action> unheld = new();

    /// For finalizers, which run on a thread of their own: nobody holds the thing any more, so its memory goes back with the next frame.
    internal void ReleaseLater(Action release) => unheld.Enqueue(release);

    internal void ReleaseUnheld()
    {
        while (unheld.TryDequeue(out var release)) release();
    }

    public abstract int CreateBuffer(ReadOnlySpan<byte> data, bool indices = false);
    /// A buffer to be rewritten: its content is undefined until updated.
    public abstract int CreateBuffer(int bytes, bool indices = false);
    public abstract void UpdateBuffer(int buffer, int offset, ReadOnlySpan<byte> data);
    public abstract void DeleteBuffer(int buffer);

    /// Indices are 32 bits wide; a vertex array without them draws its vertices in order.
    public abstract int CreateVertexArray(int vertices, int indices, int stride, ReadOnlySpan<VertexInput> inputs);
    public abstract void DeleteVertexArray(int array);

    /// Throws an `InvalidDataException` with the compiler's words when the source is wrong.
    public abstract GpuProgram CreateProgram(string name, string vertex, string fragment);
    public abstract void DeleteProgram(GpuProgram program);

    /// Gives back what a driver keeps for later, a few milliseconds long.
    public virtual void Trim() { }

    /// Memory that textures take, without copies for samples and smaller sizes.
    public virtual long TextureBytes => 0;

    /// Rows from the bottom up.
    public abstract int CreateTexture(in GpuTextureInfo info, ReadOnlySpan<byte> pixels);
    public abstract void UpdateTexture(int texture, in GpuTextureInfo info, int x, int y, int width, int height, ReadOnlySpan<byte> pixels);
    public abstract void DeleteTexture(int texture);

    public abstract GpuTarget CreateTarget(in GpuTargetInfo info);
    public abstract void DeleteTarget(GpuTarget target);
    /// The same picture without its depth. A processor has half the work with it.
    public virtual GpuTarget Flat(GpuTarget target) => target;
    public abstract void Resolve(GpuTarget target);
    /// Between targets of one size.
    public abstract void CopyColor(GpuTarget from, GpuTarget to);
    public abstract void CopyDepth(GpuTarget from, GpuTarget to);

    /// Null is the window itself.
    public abstract void Use(GpuTarget? target, int x, int y, int width, int height);
    public abstract void Clear(Color? color, bool depth, bool stencil = true);
    /// In pixels of the target, from the bottom left.
    public abstract void Clip(Rect? area);
    public abstract void Use(GpuProgram program);
    public abstract void Use(in RenderState state);
    public abstract void Set(GpuProgram program, GpuUniform uniform, in Matrix4x4 value);
    public abstract void Bind(int unit, int texture);
    public abstract void Draw(int vertexArray, int first, int count, int baseVertex = 0);
    public abstract void DrawArrays(int vertexArray, int first, int count);

    /// Copies a target to the window's buffer, stretched to its size.
    public abstract void Show(GpuTarget target, int width, int height);
    /// RGBA, rows from the bottom up.
    public abstract byte[] Read(GpuTarget target, int x, int y, int width, int height);

    public abstract void Dispose();
}
