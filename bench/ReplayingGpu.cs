/*
 * Stands in front of another Gpu, passes every call on and records those that make up a frame, so
 * that the device's share of the frame can be repeated alone. Begin empties the record, the
 * frame's calls then pass through Do, and Replay makes them again in the same order. Creating,
 * deleting, texture updates and reading back are passed on without a record, so a replay works
 * with the resources as they are by then.
 */
namespace Bench;

/// Passes every call on and keeps those of the last frame, to make them again with nothing above the device.
sealed class ReplayingGpu(Gpu inner) : Gpu
{
    /// <summary>
    /// The order has to be kept, since a draw depends on the program, state and bindings set before
    /// it.
    /// </summary>
    readonly List<Action> calls = [];

    /// <summary>
    /// To be called before each frame that is to be kept; otherwise the frames pile up and Replay
    /// makes them all.
    /// </summary>
    public void Begin() => calls.Clear();

    /// <summary>
    /// The closures call inner and not this object, so the list doesn't grow while it is walked,
    /// and a frame can be replayed many times. What the frame used must not have been deleted
    /// since.
    /// </summary>
    public void Replay()
    {
        foreach (var call in calls) call();
    }

    /// <summary>
    /// Recorded first, so a call that throws is in the list too.
    /// </summary>
    void Do(Action call)
    {
        calls.Add(call);
        call();
    }

    public override string Name => inner.Name;
    public override int MaxSamples => inner.MaxSamples;

    // What is made stays, so making it is no part of the frame.
    public override int CreateBuffer(ReadOnlySpan<byte> data, bool indices) => inner.CreateBuffer(data, indices);
    public override int CreateBuffer(int bytes, bool indices) => inner.CreateBuffer(bytes, indices);
    public override void DeleteBuffer(int buffer) => inner.DeleteBuffer(buffer);
    public override int CreateVertexArray(int vertices, int indices, int stride, ReadOnlySpan<VertexInput> inputs) => inner.CreateVertexArray(vertices, indices, stride, inputs);
    public override void DeleteVertexArray(int array) => inner.DeleteVertexArray(array);
    public override GpuProgram CreateProgram(string name, string vertex, string fragment) => inner.CreateProgram(name, vertex, fragment);
    public override void DeleteProgram(GpuProgram program) => inner.DeleteProgram(program);
    public override int CreateTexture(in GpuTextureInfo info, ReadOnlySpan<byte> pixels) => inner.CreateTexture(info, pixels);
    /// <summary>
    /// Left out of the record: a replay finds the pixels of the last update and doesn't pay for the
    /// upload.
    /// </summary>
    public override void UpdateTexture(int texture, in GpuTextureInfo info, int x, int y, int width, int height, ReadOnlySpan<byte> pixels) => inner.UpdateTexture(texture, info, x, y, width, height, pixels);
    public override void DeleteTexture(int texture) => inner.DeleteTexture(texture);
    public override GpuTarget CreateTarget(in GpuTargetInfo info) => inner.CreateTarget(info);
    public override void DeleteTarget(GpuTarget target) => inner.DeleteTarget(target);
    public override byte[] Read(GpuTarget target, int x, int y, int width, int height) => inner.Read(target, x, y, width, height);

    public override void UpdateBuffer(int buffer, int offset, ReadOnlySpan<byte> data)
    {
        // A lambda can't capture a span, and the caller may reuse its memory after the call, so
        // the closure gets bytes of its own. The copy is paid for while recording, not in the
        // replay.
        var copy = data.ToArray();
        Do(() => inner.UpdateBuffer(buffer, offset, copy));
    }

    public override void Resolve(GpuTarget target) => Do(() => inner.Resolve(target));
    public override void CopyColor(GpuTarget from, GpuTarget to) => Do(() => inner.CopyColor(from, to));
    public override void CopyDepth(GpuTarget from, GpuTarget to) => Do(() => inner.CopyDepth(from, to));
    public override void Use(GpuTarget? target, int x, int y, int width, int height) => Do(() => inner.Use(target, x, y, width, height));
    public override void Clear(Color? color, bool depth, bool stencil) => Do(() => inner.Clear(color, depth, stencil));
    public override void Clip(Rect? area) => Do(() => inner.Clip(area));
    public override void Use(GpuProgram program) => Do(() => inner.Use(program));
    /// <summary>
    /// A lambda can't capture an in parameter, hence the local.
    /// </summary>
    public override void Use(in RenderState state) { var s = state; Do(() => inner.Use(s)); }
    /// <summary>
    /// The matrix is a struct, so v keeps the value of this call, whatever the caller writes to its
    /// own later.
    /// </summary>
    public override void Set(GpuProgram program, GpuUniform uniform, in Matrix4x4 value) { var v = value; Do(() => inner.Set(program, uniform, v)); }
    public override void Bind(int unit, int texture) => Do(() => inner.Bind(unit, texture));
    public override void Draw(int array, int first, int count, int baseVertex) => Do(() => inner.Draw(array, first, count, baseVertex));
    public override void DrawArrays(int array, int first, int count) => Do(() => inner.DrawArrays(array, first, count));
    public override void Show(GpuTarget target, int width, int height) => Do(() => inner.Show(target, width, height));
    /// <summary>
    /// The wrapper owns inner and ends it, so neither may be used afterwards, nor the record
    /// replayed.
    /// </summary>
    public override void Dispose() => inner.Dispose();
}
