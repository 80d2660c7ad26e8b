using Silk.NET.OpenGL;

namespace Engine;

/// OpenGL 3.3 core. All calls must come from the thread that owns the window: from any other they silently do nothing.
public sealed unsafe class GlGpu : Gpu
{
    readonly GL gl;
    readonly bool flips;
    bool keepsMemory;

    GpuTarget? target;
    int program, vertexArray;
    readonly int[] bound = new int[32];
    int activeUnit;
    RenderState state;
    bool stateKnown, clipping;
    bool isDepthEmpty;

    /// Where a processor draws, its other cores begin with what has been handed over while this one prepares the rest:
    /// a fifth less time for a full scene.
    const int HandOver = 80_000;
    int waiting;

    public override string Name { get; }
    public override int MaxSamples { get; }
    public override bool DrawsInSoftware { get; }
    public override bool IsDepthEmpty => isDepthEmpty;

    public GlGpu(Func<string, nint> procedure)
    {
        gl = GL.GetApi(procedure);
        Name = gl.GetStringS(StringName.Renderer) ?? "OpenGL";
        DrawsInSoftware = Name.Contains("llvmpipe", StringComparison.OrdinalIgnoreCase);
        if (DrawsInSoftware && OperatingSystem.IsLinux()) KeepMemory();
        MaxSamples = gl.GetInteger(GLEnum.MaxSamples);
        flips = gl.IsExtensionPresent("GL_MESA_framebuffer_flip_y");
        // The renderer turns game space once, in the view matrix; front faces are clockwise after it.
        gl.FrontFace(FrontFaceDirection.CW);
        gl.PixelStore(PixelStoreParameter.UnpackAlignment, 1);
        gl.PixelStore(PixelStoreParameter.PackAlignment, 1);
    }

    /// Such a driver takes and frees megabytes with every draw call. Given back to the system each time, they can triple
    /// the time of a frame. What it has freed goes back in `Trim`.
    void KeepMemory()
    {
        const int trimThreshold = -1, topPad = -2, mapThreshold = -3;
        try
        {
            SetAllocator(trimThreshold, 256 << 20);
            SetAllocator(topPad, 32 << 20);
            SetAllocator(mapThreshold, 32 << 20);
            keepsMemory = true;
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException) { }     // another C library
    }

    [System.Runtime.InteropServices.DllImport("libc", EntryPoint = "mallopt")]
    static extern int SetAllocator(int parameter, int value);

    public override void Trim()
    {
        if (!keepsMemory) return;
        gl.ReleaseShaderCompiler();             // it comes back with the next shader
        ReturnFree(0);
    }

    [System.Runtime.InteropServices.DllImport("libc", EntryPoint = "malloc_trim")]
    static extern int ReturnFree(nuint kept);

    // ---- buffers

    public override int CreateBuffer(ReadOnlySpan<byte> data, bool indices)
    {
        var buffer = NewBuffer();
        fixed (byte* p = data) gl.BufferData(BufferTargetARB.CopyWriteBuffer, (nuint)data.Length, p, BufferUsageARB.StaticDraw);
        return buffer;
    }

    public override int CreateBuffer(int bytes, bool indices)
    {
        var buffer = NewBuffer();
        gl.BufferData(BufferTargetARB.CopyWriteBuffer, (nuint)bytes, null, BufferUsageARB.DynamicDraw);
        return buffer;
    }

    // The copy target leaves the vertex array in use alone.
    int NewBuffer()
    {
        var buffer = gl.GenBuffer();
        gl.BindBuffer(BufferTargetARB.CopyWriteBuffer, buffer);
        return (int)buffer;
    }

    public override void UpdateBuffer(int buffer, int offset, ReadOnlySpan<byte> data)
    {
        gl.BindBuffer(BufferTargetARB.CopyWriteBuffer, (uint)buffer);
        fixed (byte* p = data) gl.BufferSubData(BufferTargetARB.CopyWriteBuffer, offset, (nuint)data.Length, p);
    }

    public override void DeleteBuffer(int buffer) => gl.DeleteBuffer((uint)buffer);

    public override int CreateVertexArray(int vertices, int indices, int stride, ReadOnlySpan<VertexInput> inputs)
    {
        var array = gl.GenVertexArray();
        UseArray((int)array);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, (uint)vertices);
        if (indices != 0) gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, (uint)indices);
        foreach (var input in inputs)
        {
            gl.EnableVertexAttribArray((uint)input.Location);
            var type = input.Data switch { VertexData.Byte => VertexAttribPointerType.UnsignedByte, VertexData.SignedByte => VertexAttribPointerType.Byte, _ => VertexAttribPointerType.Float };
            gl.VertexAttribPointer((uint)input.Location, input.Count, type, input.Data != VertexData.Float, (uint)stride, (void*)input.Offset);
        }
        return (int)array;
    }

    public override void DeleteVertexArray(int array)
    {
        if (vertexArray == array) UseArray(0);
        gl.DeleteVertexArray((uint)array);
    }

    void UseArray(int array)
    {
        if (vertexArray == array) return;
        vertexArray = array;
        gl.BindVertexArray((uint)array);
    }

    // ---- programs

    public override GpuProgram CreateProgram(string name, string vertex, string fragment)
    {
        uint v = Compile(name, ShaderType.VertexShader, vertex), f = 0;
        try { f = Compile(name, ShaderType.FragmentShader, fragment); }
        finally { if (f == 0) gl.DeleteShader(v); }

        var id = gl.CreateProgram();
        gl.AttachShader(id, v);
        gl.AttachShader(id, f);
        gl.LinkProgram(id);
        gl.DeleteShader(v);
        gl.DeleteShader(f);
        if (gl.GetProgram(id, ProgramPropertyARB.LinkStatus) == 0)
        {
            var log = gl.GetProgramInfoLog(id);
            gl.DeleteProgram(id);
            throw new InvalidDataException($"{name} does not link: {log.Trim()}");
        }
        var made = new GpuProgram { Name = name, Id = (int)id };
        Use(made);
        made.Uniforms = Uniforms(id);
        return made;
    }

    uint Compile(string name, ShaderType type, string source)
    {
        var shader = gl.CreateShader(type);
        gl.ShaderSource(shader, source);
        gl.CompileShader(shader);
        if (gl.GetShader(shader, ShaderParameterName.CompileStatus) != 0) return shader;
        var log = gl.GetShaderInfoLog(shader);
        gl.DeleteShader(shader);
        throw new InvalidDataException($"{name} does not compile: {log.Trim()}");
    }

    GpuUniform[] Uniforms(uint id)
    {
        var found = new List<GpuUniform>();
        int count = gl.GetProgram(id, ProgramPropertyARB.ActiveUniforms), unit = 0;
        for (uint i = 0; i < count; i++)
        {
            var name = gl.GetActiveUniform(id, i, out _, out UniformType type);
            var location = gl.GetUniformLocation(id, name);
            if (location < 0) continue;
            var uniform = new GpuUniform
            {
                Name = name, Property = ShaderProperty.Id(name), Location = location,
                OfWorld = name[0] != '_', IsPlacement = name.EndsWith("_ST", StringComparison.Ordinal),
                TexelSizeOf = name.EndsWith("_TexelSize", StringComparison.Ordinal) ? ShaderProperty.Id(name[..^10]) : 0,
                Kind = type switch
                {
                    UniformType.Float => UniformKind.Float,
                    UniformType.FloatVec2 => UniformKind.Vector2,
                    UniformType.FloatVec3 => UniformKind.Vector3,
                    UniformType.FloatVec4 => UniformKind.Vector4,
                    UniformType.FloatMat4 => UniformKind.Matrix,
                    UniformType.Sampler2D or UniformType.Sampler2DShadow => UniformKind.Texture,
                    _ => UniformKind.Int,
                },
            };
            if (uniform.Kind == UniformKind.Texture) gl.Uniform1(location, uniform.Unit = unit++);
            found.Add(uniform);
        }
        return [.. found];
    }

    public override void DeleteProgram(GpuProgram program)
    {
        if (this.program == program.Id) { gl.UseProgram(0); this.program = 0; }
        gl.DeleteProgram((uint)program.Id);
    }

    public override void Use(GpuProgram program)
    {
        if (this.program == program.Id) return;
        this.program = program.Id;
        gl.UseProgram((uint)program.Id);
    }

    public override void Set(GpuProgram program, GpuUniform uniform, in Matrix4x4 value)
    {
        if (uniform.Known && uniform.Last == value) return;
        uniform.Known = true;
        uniform.Last = value;
        Use(program);
        fixed (Matrix4x4* m = &value)
        {
            var f = (float*)m;
            switch (uniform.Kind)
            {
                case UniformKind.Float: gl.Uniform1(uniform.Location, *f); break;
                case UniformKind.Vector2: gl.Uniform2(uniform.Location, 1, f); break;
                case UniformKind.Vector3: gl.Uniform3(uniform.Location, 1, f); break;
                case UniformKind.Vector4: gl.Uniform4(uniform.Location, 1, f); break;
                case UniformKind.Int: gl.Uniform1(uniform.Location, (int)*f); break;
                case UniformKind.Matrix: gl.UniformMatrix4(uniform.Location, 1, false, f); break;
            }
        }
    }

    // ---- textures

    readonly Dictionary<int, long> textureSizes = [];

    public override long TextureBytes => textureSizes.Values.Sum();

    public override int CreateTexture(in GpuTextureInfo info, ReadOnlySpan<byte> pixels)
    {
        var texture = (int)gl.GenTexture();
        textureSizes[texture] = (long)info.Width * info.Height * (info.Format switch { TextureFormat.R8 => 1, TextureFormat.Rgba16F => 8, _ => 4 });
        Bind(0, texture);
        fixed (byte* p = pixels) Store(info, p);
        Filter(info.Filter, info.Wrap);
        // One byte a pixel is coverage: white, more or less of it.
        if (info.Format == TextureFormat.R8 && !pixels.IsEmpty)
        {
            Parameter(TextureParameterName.TextureSwizzleR, GLEnum.One);
            Parameter(TextureParameterName.TextureSwizzleG, GLEnum.One);
            Parameter(TextureParameterName.TextureSwizzleB, GLEnum.One);
            Parameter(TextureParameterName.TextureSwizzleA, GLEnum.Red);
        }
        if (info.Filter == TextureFilter.Trilinear) gl.GenerateMipmap(TextureTarget.Texture2D);
        return texture;
    }

    void Store(in GpuTextureInfo info, void* pixels)
    {
        var (inner, format, type) = Formats(info.Format);
        gl.TexImage2D(TextureTarget.Texture2D, 0, inner, (uint)info.Width, (uint)info.Height, 0, format, type, pixels);
    }

    static (InternalFormat, PixelFormat, PixelType) Formats(TextureFormat format) => format switch
    {
        TextureFormat.R8 => (InternalFormat.R8, PixelFormat.Red, PixelType.UnsignedByte),
        TextureFormat.Rgba16F => (InternalFormat.Rgba16f, PixelFormat.Rgba, PixelType.HalfFloat),
        TextureFormat.Depth => (InternalFormat.Depth24Stencil8, PixelFormat.DepthStencil, PixelType.UnsignedInt248),
        TextureFormat.Window or TextureFormat.Laid => (InternalFormat.Rgba, PixelFormat.Bgra, PixelType.UnsignedInt8888Rev),
        _ => (InternalFormat.Rgba8, PixelFormat.Rgba, PixelType.UnsignedByte),
    };

    void Filter(TextureFilter filter, TextureWrap wrap)
    {
        var min = filter switch { TextureFilter.Point => GLEnum.Nearest, TextureFilter.Trilinear => GLEnum.LinearMipmapLinear, _ => GLEnum.Linear };
        Parameter(TextureParameterName.TextureMinFilter, min);
        Parameter(TextureParameterName.TextureMagFilter, filter == TextureFilter.Point ? GLEnum.Nearest : GLEnum.Linear);
        var edge = wrap == TextureWrap.Repeat ? GLEnum.Repeat : GLEnum.ClampToEdge;
        Parameter(TextureParameterName.TextureWrapS, edge);
        Parameter(TextureParameterName.TextureWrapT, edge);
    }

    void Parameter(TextureParameterName name, GLEnum value) => gl.TexParameter(TextureTarget.Texture2D, name, (int)value);

    public override void UpdateTexture(int texture, in GpuTextureInfo info, int x, int y, int width, int height, ReadOnlySpan<byte> pixels)
    {
        Bind(0, texture);
        var (_, format, type) = Formats(info.Format);
        fixed (byte* p = pixels) gl.TexSubImage2D(TextureTarget.Texture2D, 0, x, y, (uint)width, (uint)height, format, type, p);
        if (info.Filter == TextureFilter.Trilinear) gl.GenerateMipmap(TextureTarget.Texture2D);
    }

    public override void DeleteTexture(int texture)
    {
        // The number may be given again at once; what is cached of it must not survive.
        for (var i = 0; i < bound.Length; i++)
            if (bound[i] == texture) bound[i] = 0;
        gl.DeleteTexture((uint)texture);
        textureSizes.Remove(texture);
    }

    public override void Bind(int unit, int texture)
    {
        if (bound[unit] == texture && unit != 0) return;
        if (activeUnit != unit) gl.ActiveTexture(TextureUnit.Texture0 + (activeUnit = unit));
        if (bound[unit] == texture) return;
        bound[unit] = texture;
        gl.BindTexture(TextureTarget.Texture2D, (uint)texture);
    }

    // ---- targets

    const FramebufferParameterName FlipY = (FramebufferParameterName)0x8BBB;

    public override GpuTarget CreateTarget(in GpuTargetInfo info)
    {
        var made = new GpuTarget { Info = info with { Samples = Math.Clamp(info.Samples, 1, MaxSamples) } };
        made.Frame = made.DrawFrame = (int)gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, (uint)made.Frame);
        var onlyDepth = info.Format == TextureFormat.Depth;
        if (!onlyDepth)
        {
            made.Color = CreateTexture(new(info.Width, info.Height, info.Format, info.Filter, info.Wrap), default);
            gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, (uint)made.Color, 0);
        }
        if (onlyDepth || info.DepthBits > 0)
        {
            made.Depth = CreateTexture(new(info.Width, info.Height, TextureFormat.Depth, onlyDepth ? TextureFilter.Bilinear : TextureFilter.Point), default);
            gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthStencilAttachment, TextureTarget.Texture2D, (uint)made.Depth, 0);
        }
        if (onlyDepth)
        {
            // A shadow map: the sampler compares, four neighbours at once.
            Parameter(TextureParameterName.TextureCompareMode, GLEnum.CompareRefToTexture);
            Parameter(TextureParameterName.TextureCompareFunc, GLEnum.Lequal);
            gl.DrawBuffer(DrawBufferMode.None);
            gl.ReadBuffer(ReadBufferMode.None);
        }
        if (info.Format == TextureFormat.Window) Flip();
        if (made.Info.Samples > 1) AddSamples(made);
        var complete = gl.CheckFramebufferStatus(FramebufferTarget.Framebuffer) == GLEnum.FramebufferComplete;
        Rebind();
        if (complete) return made;
        DeleteTarget(made);
        throw new InvalidOperationException($"the device offers no target like {info}");
    }

    void Flip()
    {
        if (flips) gl.FramebufferParameter(FramebufferTarget.Framebuffer, FlipY, 1);
    }

    public override GpuTarget Flat(GpuTarget whole)
    {
        if (whole.Depth == 0 || whole.Info.Samples > 1) return whole;
        if (whole.Flat is not null) return whole.Flat;
        var frame = (int)gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, (uint)frame);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, (uint)whole.Color, 0);
        if (whole.Info.Format == TextureFormat.Window) Flip();
        Rebind();
        return whole.Flat = new() { Info = whole.Info with { DepthBits = 0 }, Frame = frame, DrawFrame = frame, Color = whole.Color };
    }

    void AddSamples(GpuTarget made)
    {
        var info = made.Info;
        made.DrawFrame = (int)gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, (uint)made.DrawFrame);
        made.ColorStore = Storage(Formats(info.Format).Item1, FramebufferAttachment.ColorAttachment0);
        if (info.DepthBits > 0) made.DepthStore = Storage(InternalFormat.Depth24Stencil8, FramebufferAttachment.DepthStencilAttachment);

        int Storage(InternalFormat format, FramebufferAttachment place)
        {
            var store = gl.GenRenderbuffer();
            gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, store);
            gl.RenderbufferStorageMultisample(RenderbufferTarget.Renderbuffer, (uint)info.Samples, format, (uint)info.Width, (uint)info.Height);
            gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, place, RenderbufferTarget.Renderbuffer, store);
            return (int)store;
        }
    }

    public override void DeleteTarget(GpuTarget dead)
    {
        if (target == dead || target is not null && target == dead.Flat) { target = null; Rebind(); }
        gl.DeleteFramebuffer((uint)dead.Frame);
        if (dead.Flat is not null) gl.DeleteFramebuffer((uint)dead.Flat.Frame);
        if (dead.DrawFrame != dead.Frame) gl.DeleteFramebuffer((uint)dead.DrawFrame);
        if (dead.ColorStore != 0) gl.DeleteRenderbuffer((uint)dead.ColorStore);
        if (dead.DepthStore != 0) gl.DeleteRenderbuffer((uint)dead.DepthStore);
        if (dead.Color != 0) DeleteTexture(dead.Color);
        if (dead.Depth != 0) DeleteTexture(dead.Depth);
    }

    public override void Resolve(GpuTarget from)
    {
        if (from.DrawFrame == from.Frame) return;
        var what = ClearBufferMask.ColorBufferBit | (from.DepthStore != 0 ? ClearBufferMask.DepthBufferBit : 0);
        Blit((uint)from.DrawFrame, (uint)from.Frame, from.Info, from.Info.Width, from.Info.Height, what, BlitFramebufferFilter.Nearest);
    }

    public override void CopyColor(GpuTarget from, GpuTarget to) => Copy(from, to, ClearBufferMask.ColorBufferBit);
    // They lie in the same memory. Together it is copied as it is, which takes a fiftieth of the time.
    public override void CopyDepth(GpuTarget from, GpuTarget to) => Copy(from, to, ClearBufferMask.DepthBufferBit | ClearBufferMask.StencilBufferBit);

    void Copy(GpuTarget from, GpuTarget to, ClearBufferMask what)
    {
        Resolve(from);
        Blit((uint)from.Frame, (uint)to.Frame, from.Info, to.Info.Width, to.Info.Height, what, BlitFramebufferFilter.Nearest);
    }

    public override void Show(GpuTarget from, int width, int height)
    {
        Resolve(from);
        var same = from.Info.Width == width && from.Info.Height == height;
        Blit((uint)from.Frame, 0, from.Info, width, height, ClearBufferMask.ColorBufferBit, same ? BlitFramebufferFilter.Nearest : BlitFramebufferFilter.Linear);
    }

    void Blit(uint from, uint to, in GpuTargetInfo info, int width, int height, ClearBufferMask what, BlitFramebufferFilter filter)
    {
        Clip(null);
        gl.ColorMask(true, true, true, true);
        gl.DepthMask(true);
        stateKnown = false;
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, from);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, to);
        gl.BlitFramebuffer(0, 0, info.Width, info.Height, 0, 0, width, height, what, filter);
        isDepthEmpty = false;
        Rebind();
    }

    void Rebind() => gl.BindFramebuffer(FramebufferTarget.Framebuffer, (uint)(target?.DrawFrame ?? 0));

    public override void Use(GpuTarget? next, int x, int y, int width, int height)
    {
        if (target != next)
        {
            target = next;
            isDepthEmpty = next is { Depth: 0, DepthStore: 0 };
            Rebind();
        }
        gl.Viewport(x, y, (uint)width, (uint)height);
    }

    public override void Clear(Color? color, bool depth, bool stencil)
    {
        Clip(null);
        gl.ColorMask(true, true, true, true);
        gl.DepthMask(true);
        gl.StencilMask(255);
        stateKnown = false;
        ClearBufferMask what = 0;
        if (color is { } c) { gl.ClearColor(c.r, c.g, c.b, c.a); what |= ClearBufferMask.ColorBufferBit; }
        if (depth) what |= ClearBufferMask.DepthBufferBit;
        if (stencil) what |= ClearBufferMask.StencilBufferBit;
        gl.Clear(what);
        isDepthEmpty |= depth;
    }

    public override byte[] Read(GpuTarget from, int x, int y, int width, int height)
    {
        Resolve(from);
        var pixels = new byte[width * height * 4];
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, (uint)from.Frame);
        fixed (byte* p = pixels) gl.ReadPixels(x, y, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, p);
        Rebind();
        return pixels;
    }

    // ---- state and drawing

    public override void Clip(Rect? area)
    {
        if (area is not { } a)
        {
            if (clipping) gl.Disable(EnableCap.ScissorTest);
            clipping = false;
            return;
        }
        if (!clipping) gl.Enable(EnableCap.ScissorTest);
        clipping = true;
        int x = (int)MathF.Round(a.x), y = (int)MathF.Round(a.y);
        gl.Scissor(x, y, (uint)Math.Max(0, (int)MathF.Round(a.xMax) - x), (uint)Math.Max(0, (int)MathF.Round(a.yMax) - y));
    }

    public override void Use(in RenderState wanted)
    {
        var next = wanted;
        // Where a processor draws, asking costs a fifth of what most of the interface does.
        if (isDepthEmpty && next is { DepthWrite: false, DepthTest: Comparison.LessEqual }) next.DepthTest = Comparison.Always;
        isDepthEmpty &= !next.DepthWrite;
        if (stateKnown && next == state) return;
        var all = !stateKnown;
        if (all || next.Source != state.Source || next.Destination != state.Destination)
        {
            Switch(EnableCap.Blend, next.Blends);
            // Opacity adds up as coverage, so that a transparent target can be drawn over others.
            if (next.Blends) gl.BlendFuncSeparate(Factor(next.Source), Factor(next.Destination), next.Source == BlendFactor.SrcAlpha ? BlendingFactor.One : Factor(next.Source), Factor(next.Destination));
        }
        if (all || next.DepthWrite != state.DepthWrite || next.DepthTest != state.DepthTest)
        {
            Switch(EnableCap.DepthTest, next.DepthWrite || next.DepthTest != Comparison.Always);
            gl.DepthMask(next.DepthWrite);
            gl.DepthFunc((DepthFunction)Compare(next.DepthTest));
        }
        if (all || next.Cull != state.Cull)
        {
            Switch(EnableCap.CullFace, next.Cull != CullMode.Off);
            gl.CullFace(next.Cull == CullMode.Front ? TriangleFace.Front : TriangleFace.Back);
        }
        if (all || next.ColorMask != state.ColorMask)
            gl.ColorMask((next.ColorMask & 1) != 0, (next.ColorMask & 2) != 0, (next.ColorMask & 4) != 0, (next.ColorMask & 8) != 0);
        if (all || next.DepthOffset != state.DepthOffset)
        {
            Switch(EnableCap.PolygonOffsetFill, next.DepthOffset != 0);
            gl.PolygonOffset(next.DepthOffset, next.DepthOffset);
        }
        if (all || next.UsesStencil || state.UsesStencil)
        {
            Switch(EnableCap.StencilTest, next.UsesStencil);
            gl.StencilMask(next.StencilMask);
            gl.StencilFunc((StencilFunction)Compare(next.StencilTest), next.StencilValue, next.StencilMask);
            gl.StencilOp(GLEnum.Keep, GLEnum.Keep, next.StencilPass switch
            {
                StencilAction.Zero => GLEnum.Zero,
                StencilAction.Replace => GLEnum.Replace,
                StencilAction.Increase => GLEnum.Incr,
                StencilAction.Decrease => GLEnum.Decr,
                StencilAction.Invert => GLEnum.Invert,
                _ => GLEnum.Keep,
            });
        }
        state = next;
        stateKnown = true;
    }

    void Switch(EnableCap what, bool on)
    {
        if (on) gl.Enable(what); else gl.Disable(what);
    }

    static BlendingFactor Factor(BlendFactor f) => f switch
    {
        BlendFactor.Zero => BlendingFactor.Zero,
        BlendFactor.DstColor => BlendingFactor.DstColor,
        BlendFactor.SrcColor => BlendingFactor.SrcColor,
        BlendFactor.OneMinusDstColor => BlendingFactor.OneMinusDstColor,
        BlendFactor.SrcAlpha => BlendingFactor.SrcAlpha,
        BlendFactor.OneMinusSrcColor => BlendingFactor.OneMinusSrcColor,
        BlendFactor.DstAlpha => BlendingFactor.DstAlpha,
        BlendFactor.OneMinusDstAlpha => BlendingFactor.OneMinusDstAlpha,
        BlendFactor.OneMinusSrcAlpha => BlendingFactor.OneMinusSrcAlpha,
        _ => BlendingFactor.One,
    };

    // The numbers follow OpenGL's, one apart.
    static GLEnum Compare(Comparison c) => GLEnum.Never + ((int)c - 1);

    public override void Draw(int array, int first, int count, int baseVertex)
    {
        Draws++;
        UseArray(array);
        if (baseVertex == 0) gl.DrawElements(PrimitiveType.Triangles, (uint)count, DrawElementsType.UnsignedInt, (void*)(first * sizeof(int)));
        else gl.DrawElementsBaseVertex(PrimitiveType.Triangles, (uint)count, DrawElementsType.UnsignedInt, (void*)(first * sizeof(int)), baseVertex);
        if (DrawsInSoftware && (waiting += count) > HandOver)
        {
            gl.Flush();
            waiting = 0;
        }
    }

    public override void DrawArrays(int array, int first, int count)
    {
        Draws++;
        UseArray(array);
        gl.DrawArrays(PrimitiveType.Triangles, first, (uint)count);
    }

    public override void Dispose()
    {
        IsGone = true;
        gl.Dispose();
    }
}
