namespace Engine;

/// The picture that all glyphs are drawn into, each on first use and at its final pixel size.
/// A full atlas grows, at last it is emptied: the generation changes, and texts build their meshes again.
public sealed class GlyphAtlas
{
    /// A drawn glyph: its box around the pen in pixels (y up) and its place in the atlas, lowest row first.
    public readonly record struct Slot(short Left, short Bottom, short Width, short Height, short X, short Y);

    const int FirstSize = 1024, LargestSize = 4096, Gap = 1;

    // Coverage to the power of 0.8: light text on dark ground looks as bold as it was drawn.
    static readonly byte[] weight = [.. Enumerable.Range(0, 256).Select(i => (byte)Math.Round(255 * Math.Pow(i / 255.0, .8)))];

    readonly Dictionary<long, Slot> slots = [];
    readonly List<Shelf> shelves = [];
    byte[] drawing = new byte[64 * 64];
    int nextShelf;

    /// One row of glyphs of about the same height.
    sealed class Shelf(int y, int height)
    {
        public readonly int Y = y, Height = height;
        public int Used;
    }

    /// White with the glyphs as opacity.
    public Texture2D Texture { get; private set; } = new(FirstSize, FirstSize, null, TextureFormat.R8) { Name = "Glyphs" };

    public int Size => Texture.Width;

    /// Changes whenever glyphs have moved.
    public int Generation { get; private set; } = 1;

    public int Count => slots.Count;

    /// The font size that glyphs are drawn at: close to what is asked for, but not a new set for every step of a resize.
    public float DrawnSize(float pixels) => Math.Clamp(MathF.Round(pixels * 4) / 4, 1, largestGlyph);

    float largestGlyph = 400;
    long emptiedAt = -1;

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
        if (drawing.Length < width * height) drawing = new byte[width * height * 2];
        drawing.AsSpan(0, width * height).Clear();
        entry.Face.Draw(entry.Glyph, pixels, drawing, width, height, width);
        for (var row = 0; row < height; row++)                          // pictures have their lowest row first
        {
            var target = Texture.Pixels.Slice((y + height - 1 - row) * Size + x, width);
            for (var i = 0; i < width; i++) target[i] = weight[drawing[row * width + i]];
        }

        Texture.Changed(x, y, width, height);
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
        Generation++;
        if (Size < LargestSize)
        {
            Grow();
            return;
        }
        // More than once in a frame: what is shown has no room at this size. Stretched glyphs are better than none.
        long frame = World.Current.Clock.FrameCount;
        if (frame == emptiedAt) largestGlyph = Math.Max(largestGlyph / 2, 25);
        emptiedAt = frame;
        Texture.Pixels.Clear();
        Texture.Changed();
        slots.Clear();
        shelves.Clear();
        nextShelf = 0;
    }

    /// All glyphs keep their pixels, so none is drawn again.
    void Grow()
    {
        var former = Texture;
        Texture = new(Size * 2, Size * 2, null, TextureFormat.R8) { Name = "Glyphs" };
        for (var row = 0; row < former.Height; row++) former.Pixels.Slice(row * former.Width, former.Width).CopyTo(Texture.Pixels[(row * Size)..]);
        EngineObject.Destroy(former);
    }
}
