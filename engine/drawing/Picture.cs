using System.Buffers.Binary;
using System.IO.Compression;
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

    /// 4096 × 4096, which takes 64 MB. A file of some kilobytes may claim any size.
    const long MostPixels = 1 << 24;
    static ReadOnlySpan<byte> PngHead => [0x89, (byte)'P', (byte)'N', (byte)'G'];
    static ReadOnlySpan<byte> PackedHead => "RGBA"u8;
    const int PackedHeadSize = 12;

    /// PNG, JPEG or what `Pack` makes. Its head is read first: the unpacker would take memory for any size that it claims,
    /// and look for the end of a photo that is cut off for ever.
    public static Picture Read(byte[] file)
    {
        bool isPacked = file.AsSpan().StartsWith(PackedHead);
        var (width, height) = isPacked ? SizeOfPacked(file) : file.AsSpan().StartsWith(PngHead) ? SizeOfPng(file) : SizeOfJpeg(file);
        if (width <= 0 || height <= 0 || (long)width * height > MostPixels) throw new InvalidDataException($"a picture of {width} × {height}");
        if (isPacked) return Unpack(width, height, file.AsSpan(PackedHeadSize));
        var image = ImageResult.FromMemory(file, StbImageSharp.ColorComponents.RedGreenBlueAlpha);
        return new(image.Width, image.Height, Flipped(image.Data, image.Width * 4));
    }

    static Picture Unpack(int width, int height, ReadOnlySpan<byte> packed)
    {
        var picture = new Picture(width, height);
        if (!BrotliDecoder.TryDecompress(packed, picture.Pixels, out int size) || size != picture.Pixels.Length) throw new InvalidDataException("the picture is damaged");
        return picture;
    }

    static (int, int) SizeOfPacked(ReadOnlySpan<byte> file) =>
        file.Length > PackedHeadSize ? (BinaryPrimitives.ReadInt32LittleEndian(file[4..]), BinaryPrimitives.ReadInt32LittleEndian(file[8..])) : throw new InvalidDataException("the picture is cut off");

    /// Walks from part to part, since each may claim any length, and the unpacker would believe it.
    static (int, int) SizeOfPng(ReadOnlySpan<byte> file)
    {
        const long Head = 8, Around = 12;
        for (var i = Head; i + Around <= file.Length;)
        {
            if (i > Head && file.Slice((int)i + 4, 4).SequenceEqual("IEND"u8)) return (BinaryPrimitives.ReadInt32BigEndian(file[16..]), BinaryPrimitives.ReadInt32BigEndian(file[20..]));
            i += Around + BinaryPrimitives.ReadUInt32BigEndian(file[(int)i..]);
        }
        throw new InvalidDataException("the picture is cut off");
    }

    /// Walks from part to part until the first that holds pixels.
    static (int, int) SizeOfJpeg(ReadOnlySpan<byte> file)
    {
        if (!file.StartsWith((ReadOnlySpan<byte>)[0xFF, 0xD8])) throw new InvalidDataException("neither PNG nor JPEG");
        var size = (0, 0);
        for (var i = 2; i + 9 < file.Length;)
        {
            if (file[i] != 0xFF) throw new InvalidDataException("the photo is damaged");
            var kind = file[i + 1];
            if (kind == 0xDA) return size;
            if (kind is >= 0xC0 and <= 0xCF and not (0xC4 or 0xC8 or 0xCC)) size = (BinaryPrimitives.ReadUInt16BigEndian(file[(i + 7)..]), BinaryPrimitives.ReadUInt16BigEndian(file[(i + 5)..]));
            // What fills up has one byte, some marks have two.
            i += kind == 0xFF ? 1 : kind is 1 or >= 0xD0 and <= 0xD8 ? 2 : 2 + BinaryPrimitives.ReadUInt16BigEndian(file[(i + 2)..]);
        }
        throw new InvalidDataException("the photo is cut off");
    }

    public byte[] ToPng()
    {
        if (Width <= 0 || Height <= 0) throw new InvalidOperationException($"a picture of {Width} × {Height}");
        using var stream = new MemoryStream();
        new ImageWriter().WritePng(Flipped(Pixels, Width * 4), Width, Height, StbImageWriteSharp.ColorComponents.RedGreenBlueAlpha, stream);
        return stream.ToArray();
    }

    /// For packages: half as large as a PNG and unpacked five times as fast, but it takes seconds to make.
    /// "RGBA", width, height, then the pixels packed by Brotli.
    public byte[] Pack()
    {
        var file = new byte[PackedHeadSize + BrotliEncoder.GetMaxCompressedLength(Pixels.Length)];
        PackedHead.CopyTo(file);
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(4), Width);
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(8), Height);
        if (!BrotliEncoder.TryCompress(Pixels, file.AsSpan(PackedHeadSize), out int size, quality: 10, window: 22)) throw new InvalidOperationException("the picture can't be packed");
        return file[..(PackedHeadSize + size)];
    }

    static byte[] Flipped(byte[] rows, int stride)
    {
        var flipped = new byte[rows.Length];
        for (int from = 0, to = rows.Length - stride; to >= 0; from += stride, to -= stride)
            rows.AsSpan(from, stride).CopyTo(flipped.AsSpan(to));
        return flipped;
    }
}
