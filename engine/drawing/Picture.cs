using StbImageSharp;
using StbImageWriteSharp;

namespace Engine;

/// Pixels in memory, RGBA, rows from the bottom up as textures hold them.
public sealed class Picture(int width, int height, byte[]? pixels = null)
{
    public int Width { get; } = width;
    public int Height { get; } = height;
    public byte[] Pixels { get; } = pixels ?? new byte[width * height * 4];

    public Color32 this[int x, int y]
    {
        get => new(Pixels[At(x, y)], Pixels[At(x, y) + 1], Pixels[At(x, y) + 2], Pixels[At(x, y) + 3]);
        set => (Pixels[At(x, y)], Pixels[At(x, y) + 1], Pixels[At(x, y) + 2], Pixels[At(x, y) + 3]) = (value.r, value.g, value.b, value.a);
    }

    int At(int x, int y) => (y * Width + x) * 4;

    /// PNG or JPEG.
    public static Picture Read(byte[] file)
    {
        var image = ImageResult.FromMemory(file, StbImageSharp.ColorComponents.RedGreenBlueAlpha);
        return new(image.Width, image.Height, Flipped(image.Data, image.Width * 4));
    }

    public byte[] ToPng()
    {
        using var stream = new MemoryStream();
        new ImageWriter().WritePng(Flipped(Pixels, Width * 4), Width, Height, StbImageWriteSharp.ColorComponents.RedGreenBlueAlpha, stream);
        return stream.ToArray();
    }

    static byte[] Flipped(byte[] rows, int stride)
    {
        var flipped = new byte[rows.Length];
        for (int from = 0, to = rows.Length - stride; to >= 0; from += stride, to -= stride)
            rows.AsSpan(from, stride).CopyTo(flipped.AsSpan(to));
        return flipped;
    }
}
