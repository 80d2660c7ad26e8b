namespace Engine;

/// Takes every call and draws nothing: the device where there is no window. Pictures read from it are black.
public sealed class HeadlessGpu : Gpu
{
    int last;

    public override string Name => "none";
    public override int MaxSamples => 8;
    /// What has been made and not been deleted, to find leaks.
    public int Living { get; private set; }

    int Make() { Living++; return ++last; }
    void Drop(int handle) { if (handle != 0) Living--; }

    public override int CreateBuffer(ReadOnlySpan<byte> data, bool indices) => Make();
    public override int CreateBuffer(int bytes, bool indices) => Make();
    public override void UpdateBuffer(int buffer, int offset, ReadOnlySpan<byte> data) { }
    public override void DeleteBuffer(int buffer) => Drop(buffer);
    public override int CreateVertexArray(int vertices, int indices, int stride, ReadOnlySpan<VertexInput> inputs) => Make();
    public override void DeleteVertexArray(int array) => Drop(array);
    public override GpuProgram CreateProgram(string name, string vertex, string fragment) => new() { Name = name, Id = Make() };
    public override void DeleteProgram(GpuProgram program) => Drop(program.Id);
    public override int CreateTexture(in GpuTextureInfo info, ReadOnlySpan<byte> pixels) => Make();
    public override void UpdateTexture(int texture, in GpuTextureInfo info, int x, int y, int width, int height, ReadOnlySpan<byte> pixels) { }
    public override void DeleteTexture(int texture) => Drop(texture);
    public override GpuTarget CreateTarget(in GpuTargetInfo info) => new() { Info = info, Frame = Make(), Color = ++last, Depth = info.DepthBits > 0 ? ++last : 0 };
    public override void DeleteTarget(GpuTarget target) => Drop(target.Frame);
    public override void Resolve(GpuTarget target) { }
    public override void CopyColor(GpuTarget from, GpuTarget to) { }
    public override void CopyDepth(GpuTarget from, GpuTarget to) { }
    public override void Use(GpuTarget? target, int x, int y, int width, int height) { }
    public override void Clear(Color? color, bool depth, bool stencil) { }
    public override void Clip(Rect? area) { }
    public override void Use(GpuProgram program) { }
    public override void Use(in RenderState state) { }
    public override void Set(GpuProgram program, GpuUniform uniform, in Matrix4x4 value) { }
    public override void Bind(int unit, int texture) { }
    public override void Draw(int vertexArray, int first, int count, int baseVertex) => Draws++;
    public override void DrawArrays(int vertexArray, int first, int count) => Draws++;
    public override void Show(GpuTarget target, int width, int height) { }
    public override byte[] Read(GpuTarget target, int x, int y, int width, int height) => new byte[width * height * 4];
    public override void Dispose() => IsGone = true;
}
