namespace Engine;

/// The picture that all glyphs are drawn into, each on first use and at its final pixel size.
/// A full atlas grows, at last it is emptied: the generation changes, and texts build their meshes again.
public sealed class GlyphAtlas
{
    /// A drawn glyph: its box around the pen in pixels (y up) and its place in the atlas in pixels.
    public readonly record struct Slot(short Left, short Bottom, short Width, short Height, short X, short Y);

    const int FirstSize = 2048, LargestSize = 4096, Gap = 1;

    // Coverage to the power of 0.8: light text on dark ground looks as bold as it was drawn.
    static readonly byte[] weight = [.. Enumerable.Range(0, 256).Select(i => (byte)Math.Round(255 * Math.Pow(i / 255.0, .8)))];

    readonly Dictionary<long, Slot> slots = [];
    readonly List<Shelf> shelves = [];
    int nextShelf;

    /// One row of glyphs of about the same height.
    sealed class Shelf(int y, int height)
    {
        public readonly int Y = y, Height = height;
        public int Used;
    }

    public int Size { get; private set; } = FirstSize;
    public byte[] Pixels { get; private set; } = new byte[FirstSize * FirstSize];

    /// Changes whenever glyphs have moved.
    public int Generation { get; private set; } = 1;

    /// Rows that changed since they were last taken: first and one past the last.
    public (int From, int To) Changed { get; private set; }

    public int Count => slots.Count;

    public void Uploaded() => Changed = default;

    /// The font size that glyphs are drawn at: close to what is asked for, but not a new set for every step of a resize.
    public static float DrawnSize(float pixels) => Math.Clamp(MathF.Round(pixels * 4) / 4, 1, 400);

    public Slot Get(FontChain chain, int rune, float pixels)
    {
        var key = (long)chain.Id << 40 | (long)(pixels * 4) << 24 | (uint)rune;
        return slots.TryGetValue(key, out var slot) ? slot : slots[key] = Draw(chain, rune, pixels);
    }

    Slot Draw(FontChain chain, int rune, float pixels)
    {
        var entry = chain.Find(rune);
        if (entry.Face is null) return default;
        entry.Face.Measure(entry.Glyph, pixels, out var left, out var top, out var width, out var height);
        if (width <= 0 || height <= 0) return default;

        if (!Place(width, height, out var x, out var y))
        {
            MakeRoom();
            if (!Place(width, height, out x, out y)) return default;
        }
        var target = Pixels.AsSpan(y * Size + x);
        entry.Face.Draw(entry.Glyph, pixels, target, width, height, Size);
        for (var row = 0; row < height; row++)
            foreach (ref var p in target.Slice(row * Size, width)) p = weight[p];

        Changed = Changed.To == 0 ? (y, y + height) : (Math.Min(Changed.From, y), Math.Max(Changed.To, y + height));
        return new((short)left, (short)-(top + height), (short)width, (short)height, (short)x, (short)y);
    }

    bool Place(int width, int height, out int x, out int y)
    {
        var rounded = (height + Gap + 3) / 4 * 4;
        var shelf = shelves.Find(s => s.Height == rounded && s.Used + width + Gap <= Size);
        if (shelf is null && nextShelf + rounded <= Size)
        {
            shelves.Add(shelf = new(nextShelf, rounded));
            nextShelf += rounded;
        }
        // No new row fits: any row that is high enough will do.
        shelf ??= shelves.Find(s => s.Height >= rounded && s.Used + width + Gap <= Size);
        (x, y) = (shelf?.Used ?? 0, shelf?.Y ?? 0);
        if (shelf is null) return false;
        shelf.Used += width + Gap;
        return true;
    }

    void MakeRoom()
    {
        if (Size < LargestSize) Size *= 2;
        Pixels = new byte[Size * Size];
        slots.Clear();
        shelves.Clear();
        nextShelf = 0;
        Changed = (0, Size);
        Generation++;
    }
}
