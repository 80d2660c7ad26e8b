namespace Engine;

/// A typeface as texts know it: one identity, drawn by a chain of faces that is asked per character.
public sealed class Font : EngineObject
{
    /// The share of the font size above and below the baseline that a line takes. Fixed, so that a layout
    /// does not depend on the font of the machine; the middle of a line is the middle of a Chinese character.
    public const float Ascent = 1.03f, Descent = .27f, LineHeight = Ascent + Descent;

    static readonly Lazy<Font> system = new(() => new(SystemFonts.Find(false), SystemFonts.Find(true)) { Name = "System" });

    readonly FontChain regular, bold;

    Font(List<FontFace> regular, List<FontFace> bold)
    {
        this.regular = new(regular);
        this.bold = new(bold);
    }

    /// The fonts of this machine. Everything is written in it unless a text names another.
    public static Font System => system.Value;

    /// A font file of our own; characters that it lacks come from the system's.
    public static Font Read(byte[] file, string name)
    {
        var face = FontFace.Read(file);
        return new([face, .. SystemFonts.Find(false)], [face, .. SystemFonts.Find(true)]) { Name = name };
    }

    public FontChain Chain(bool isBold) => isBold ? bold : regular;
}

/// Which face draws a character, and how wide it is. Known once, for all sizes.
public sealed class FontChain(List<FontFace> faces)
{
    public readonly record struct Entry(FontFace? Face, int Glyph, float Advance);

    static int lastId;

    readonly Dictionary<int, Entry> entries = [];

    /// Small number that tells chains apart in the keys of the glyph atlas.
    public int Id { get; } = ++lastId;

    public Entry Find(int rune)
    {
        if (entries.TryGetValue(rune, out var entry)) return entry;
        return entries[rune] = Look(rune);
    }

    Entry Look(int rune)
    {
        if (rune is '\t') return new(null, 0, Look(' ').Advance * 4);
        if (rune < ' ' || rune is >= 0x200B and <= 0x200F or 0xFEFF) return default;   // nothing to see, no width
        foreach (var face in faces)
            if (face.Find(rune) is > 0 and var glyph) return new(face, glyph, face.Advance(glyph));
        return faces.Count > 0 ? new(faces[0], 0, faces[0].Advance(0)) : new(null, 0, rune < 0x2E80 ? .5f : 1);
    }
}
