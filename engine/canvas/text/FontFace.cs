using System.IO.MemoryMappedFiles;
using System.Runtime.InteropServices;
using StbTrueTypeSharp;

namespace Engine;

/// One face of one font file: which characters it has, how wide they are, how they look at a size.
/// The file is mapped, not read: Chinese faces weigh 20 MB and a panel needs a hundred glyphs of them.
[NotForScripts]
public sealed unsafe class FontFace
{
    readonly StbTrueType.stbtt_fontinfo info = new();
    readonly float unitsPerEm;
    readonly bool thickens;

    FontFace(byte* data, int index, bool thickens = false)
    {
        this.thickens = thickens;
        var offset = StbTrueType.stbtt_GetFontOffsetForIndex(data, index);
        if (offset < 0 || StbTrueType.stbtt_InitFont(info, data, offset) == 0) throw new InvalidDataException("not a font that can be drawn");
        unitsPerEm = 1 / StbTrueType.stbtt_ScaleForMappingEmToPixels(info, 1);
    }

    /// `thickens`: the face has no bold sister, and its strokes are drawn wider instead.
    public static FontFace Open(string path, int index, bool thickens = false)
    {
        using var file = MemoryMappedFile.CreateFromFile(path, FileMode.Open, null, 0, MemoryMappedFileAccess.Read);
        byte* data = null;
        file.CreateViewAccessor(0, 0, MemoryMappedFileAccess.Read).SafeMemoryMappedViewHandle.AcquirePointer(ref data);
        return new(data, index, thickens);
    }

    /// A face from memory; it stays for the life of the process, as faces do.
    public static FontFace Read(byte[] bytes, int index = 0)
    {
        var data = (byte*)NativeMemory.Alloc((nuint)bytes.Length);
        bytes.CopyTo(new Span<byte>(data, bytes.Length));
        return new(data, index);
    }

    /// The face's own number for a character, 0 when it has none.
    public int Find(int rune) => StbTrueType.stbtt_FindGlyphIndex(info, rune);

    /// How far the pen moves, as a share of the font size.
    public float Advance(int glyph)
    {
        int advance, left;
        StbTrueType.stbtt_GetGlyphHMetrics(info, glyph, &advance, &left);
        return advance / unitsPerEm;
    }

    /// The box of the drawn glyph in whole pixels around the pen, y down.
    public void Measure(int glyph, float pixels, out int left, out int top, out int width, out int height)
    {
        var scale = StbTrueType.stbtt_ScaleForMappingEmToPixels(info, pixels);
        int x0, y0, x1, y1;
        StbTrueType.stbtt_GetGlyphBitmapBox(info, glyph, scale, scale, &x0, &y0, &x1, &y1);
        (left, top, width, height) = (x0, y0, x1 - x0, y1 - y0);
        if (!thickens || width == 0) return;
        var (right, down) = Thicker(pixels);
        (left, top) = (left - (int)right / 2, top - (int)down / 2);
        (width, height) = (width + (int)MathF.Ceiling(right), height + (int)MathF.Ceiling(down));
    }

    /// How many pixels a stroke grows to the right and downwards.
    static (float Right, float Down) Thicker(float pixels) => (pixels * .036f, pixels * .018f);

    public void Draw(int glyph, float pixels, Span<byte> target, int width, int height, int stride)
    {
        var scale = StbTrueType.stbtt_ScaleForMappingEmToPixels(info, pixels);
        fixed (byte* p = target) StbTrueType.stbtt_MakeGlyphBitmap(info, p, width, height, stride, scale, scale, glyph);
        if (!thickens) return;
        var (right, down) = Thicker(pixels);
        for (var y = 0; y < height; y++) Smear(target[(y * stride)..], width, 1, right);
        for (var x = 0; x < width; x++) Smear(target[x..], height, stride, down);
    }

    /// Each of the `count` pixels takes over what lies up to `far` before it.
    static void Smear(Span<byte> pixels, int count, int step, float far)
    {
        var whole = (int)far;
        for (var i = count - 1; i >= 0; i--)
        {
            float sum = 0;
            for (var back = 0; back <= whole + 1 && back <= i; back++) sum += pixels[(i - back) * step] * (back <= whole ? 1 : far - whole);
            pixels[i * step] = (byte)Math.Min(sum, 255);
        }
    }
}
