namespace Engine;

/// A picture that shaders can read. What the device holds of it is made on first use, and again on a new device.
public abstract class Texture : EngineObject
{
    public abstract int Width { get; }
    public abstract int Height { get; }
    public TextureFilter filter = TextureFilter.Bilinear;
    public TextureWrap wrap = TextureWrap.Clamp;

    internal abstract int Handle(Gpu gpu);
}

/// A picture from a file or from code.
[Asset("png", "jpg", Background = true)]
public sealed class Texture2D : Texture, IAssetParts
{
    Sprite? whole;
    readonly TextureFormat format;
    byte[]? pixels;
    /// What it was read from, until somebody writes into it. So the pixels needn't stay once the device has them.
    byte[]? file;
    Gpu? gpu;
    int handle;
    (int x0, int y0, int x1, int y1) changed;
    uint changes;

    /// Pixels as `Picture` holds them. In the format R8 one byte each, which shaders read as white of that opacity.
    public Texture2D(int width, int height, byte[]? pixels = null, TextureFormat format = TextureFormat.Rgba8)
    {
        (Width, Height, this.format) = (width, height, format);
        var bytes = width * height * PixelSize;
        if (pixels is not null && pixels.Length != bytes) throw new ArgumentException($"{pixels.Length} bytes can't be a picture of {width} × {height}");
        this.pixels = pixels ?? new byte[bytes];
    }

    public Texture2D(Picture picture) : this(picture.Width, picture.Height, picture.Pixels) { }

    public static Texture2D Read(AssetData data) => new(Picture.Read(data.Bytes)) { file = data.Bytes };

    /// Who wants a sprite where a picture is gets one of all of it.
    public EngineObject? Part(Type type, string name) =>
        type == typeof(Sprite) && name == "" ? whole != null ? whole : whole = new(this) { Name = Name } : null;

    public override int Width { get; }
    public override int Height { get; }
    int PixelSize => format == TextureFormat.R8 ? 1 : 4;

    /// The pixels in memory. After writing to them, say where with `Changed`.
    public Span<byte> Pixels
    {
        get
        {
            var held = Held;
            file = null;
            return held;
        }
    }

    byte[] Held => pixels ??= file is null ? new byte[Width * Height * PixelSize] : Picture.Read(file).Pixels;

    public void Changed() => Changed(0, 0, Width, Height);

    public void Changed(int x, int y, int width, int height)
    {
        changes++;
        var (x0, y0, x1, y1) = changed;
        changed = x1 == 0 ? (x, y, x + width, y + height) : (Math.Min(x0, x), Math.Min(y0, y), Math.Max(x1, x + width), Math.Max(y1, y + height));
    }

    public void Write(int x, int y, int width, int height, ReadOnlySpan<byte> source)
    {
        int row = width * PixelSize, stride = Width * PixelSize;
        for (var i = 0; i < height; i++) source.Slice(i * row, row).CopyTo(Pixels[((y + i) * stride + x * PixelSize)..]);
        Changed(x, y, width, height);
    }

    internal override int Handle(Gpu current)
    {
        isDrawn = true;
        var info = new GpuTextureInfo(Width, Height, format, filter, wrap);
        if (gpu != current)
        {
            gpu = current;
            handle = current.CreateTexture(info, Held);
            changed = default;
            if (file is not null) pixels = null;
        }
        else if (changed.x1 > 0) Upload(current, info);
        return handle;
    }

    void Upload(Gpu to, in GpuTextureInfo info)
    {
        // Whole rows need no copy.
        var (_, y0, _, y1) = changed;
        changed = default;
        var stride = Width * PixelSize;
        to.UpdateTexture(handle, info, 0, y0, Width, y1 - y0, Held.AsSpan(y0 * stride, (y1 - y0) * stride));
    }

    /// Rises with every change. For who shows what he has drawn of it before.
    internal uint Show()
    {
        isDrawn = true;
        return changes;
    }

    bool isDrawn;

    /// Takes a picture off the device that was not drawn since the last call, and could be read again.
    internal void ReleaseUnlessDrawn()
    {
        if (!isDrawn && file is not null) Release();
        isDrawn = false;
    }

    void Release()
    {
        if (gpu is { IsGone: false }) gpu.DeleteTexture(handle);
        gpu = null;
    }

    ~Texture2D() => gpu?.ReleaseLater(Release);

    /// Whoever still names it holds no picture.
    protected internal override void MarkDestroyed()
    {
        base.MarkDestroyed();
        Release();
        (pixels, file) = (null, null);
    }

    // ---- always there

    internal static readonly Texture2D White = Plain("white", 255, 255, 255, 255), Black = Plain("black", 0, 0, 0, 255),
        Gray = Plain("gray", 128, 128, 128, 255), Clear = Plain("clear", 0, 0, 0, 0);

    /// A round soft spot, what particles look like when nobody says otherwise.
    internal static readonly Texture2D Dot = MakeDot(32);

    static Texture2D MakeDot(int size)
    {
        var dot = new Texture2D(size, size, format: TextureFormat.R8) { Name = "dot" };
        for (var i = 0; i < size * size; i++)
        {
            var away = new Vector2(i % size + .5f, i / size + .5f) / size * 2 - Vector2.One;
            dot.Held[i] = (byte)(Math.Clamp((1 - away.Length()) * 2.5f, 0, 1) * 255);
        }
        return dot;
    }

    static Texture2D Plain(string name, params byte[] pixel) => new(1, 1, pixel) { Name = name };
}

/// A texture to draw into. It holds its memory until it is released or destroyed.
public sealed class RenderTexture : Texture
{
    Gpu? gpu;
    GpuTarget? made;

    public RenderTexture(int width, int height, int depthBits = 24, TextureFormat format = TextureFormat.Rgba8, int samples = 1)
    {
        (Width, Height, DepthBits, Format, Samples) = (Math.Max(1, width), Math.Max(1, height), depthBits, format, samples);
    }

    public override int Width { get; }
    public override int Height { get; }
    public int DepthBits { get; }
    public TextureFormat Format { get; }
    public int Samples { get; }

    internal GpuTarget Target(Gpu current)
    {
        if (gpu == current && made is not null) return made;
        gpu = current;
        // Smaller copies would not follow what is drawn.
        var smooth = filter == TextureFilter.Trilinear ? TextureFilter.Bilinear : filter;
        var info = new GpuTargetInfo(Width, Height, Format, DepthBits, Samples, smooth, wrap);
        return made = current.CreateTarget(info);
    }

    /// Black where nothing has been drawn: new memory holds anything.
    internal override int Handle(Gpu current) =>
        gpu != current || made is null ? Texture2D.Black.Handle(current) : Format == TextureFormat.Depth ? made.Depth : made.Color;
    internal int DepthHandle(Gpu current) => Target(current).Depth;

    /// Gives the memory back; drawing into it again takes new memory.
    public void Release()
    {
        if (gpu is { IsGone: false } && made is not null) gpu.DeleteTarget(made);
        gpu = null;
        made = null;
    }

    ~RenderTexture() => gpu?.ReleaseLater(Release);

    /// What it shows now. Null where nothing has been drawn.
    public Picture? Read() => gpu is { IsGone: false } && made is not null ? new(Width, Height, gpu.Read(made, 0, 0, Width, Height)) : null;

    protected internal override void MarkDestroyed()
    {
        base.MarkDestroyed();
        Release();
    }
}

/// What a target knows of distance, for shaders to read.
sealed class DepthTexture(RenderTexture of) : Texture
{
    public override int Width => of.Width;
    public override int Height => of.Height;
    internal override int Handle(Gpu gpu) => of.DepthHandle(gpu);
}

/// A part of a texture, as images and sprites show it.
public sealed class Sprite : EngineObject
{
    public Texture2D? texture;
    /// In pixels of the texture, from its bottom left.
    public Rect rect;
    /// Left, bottom, right and top: what keeps its size when the picture is stretched.
    public Vector4 border;
    /// 0 to 1 within the rectangle.
    public Vector2 pivot = new(.5f, .5f);
    public float pixelsPerUnit = 100;

    public Sprite() { }

    public Sprite(Texture2D texture, Rect? rect = null, Vector4 border = default)
    {
        (this.texture, this.border) = (texture, border);
        this.rect = rect ?? new(0, 0, texture.Width, texture.Height);
    }

    /// The corners in the texture, 0 to 1: left, bottom, right, top.
    public Vector4 Uv => texture == null ? new(0, 0, 1, 1)
        : new Vector4(rect.x, rect.y, rect.xMax, rect.yMax) / new Vector4(texture.Width, texture.Height, texture.Width, texture.Height);
}
