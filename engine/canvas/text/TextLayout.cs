using System.Globalization;
using System.Runtime.InteropServices;

namespace Engine;

public enum TextAnchor { UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft, LowerCenter, LowerRight }

public enum HorizontalOverflow { Wrap, Overflow }

public enum VerticalOverflow { Truncate, Overflow }

/// How a text is set, apart from what it says.
public record struct TextStyle(Font Font, float Size, bool Bold, bool Italic, bool Tags, float LineSpacing)
{
    public readonly float LineHeight => Size * Font.LineHeight * LineSpacing;
}

/// Sets a text in lines: pure arithmetic in the units of the canvas, the same at every resolution.
/// Holds one text at a time and is meant to be used again, so that setting a text makes no garbage.
public sealed class TextLayout
{
    /// One UTF-16 unit of the text. Everything keeps its place in the list, tags and line feeds too:
    /// text effects count characters.
    public struct Letter
    {
        public int Rune;              // 0: takes no room and shows nothing
        public float X, Width, Size;  // X from the left end of its line
        public bool Bold, Italic;
        public Color32? Color;        // of a tag; null takes the colour of the text
    }

    /// Letters from Start to End (exclusive), Width without the blanks at its end, the baseline below the top of the text.
    public record struct Line(int Start, int End, float Width, float Top, float Height, float Baseline);

    record struct Look(Color32? Color, float Size, bool Bold, bool Italic);

    // What must not begin a line: closing marks hang on to the character before them.
    const string Closing = "，。、；：？！）】》〉」』”’…—％,.;:?!)]}%";
    const string Opening = "（【《〈「『“‘([{";

    // What figures are written with. Without its end a figure is another one, so it hangs over rather than being broken.
    const string Digits = "0123456789", Signs = "+-−×x/.,:%¥万亿KMB";

    readonly List<Letter> letters = [];
    readonly List<Line> lines = [];
    readonly Stack<(char Kind, Look Before)> open = [];

    public ReadOnlySpan<Letter> Letters => CollectionsMarshal.AsSpan(letters);
    public ReadOnlySpan<Line> Lines => CollectionsMarshal.AsSpan(lines);

    /// The widest line.
    public float Width { get; private set; }

    public float Height { get; private set; }

    public void Set(string text, in TextStyle style, float wrapWidth = float.PositiveInfinity)
    {
        letters.Clear();
        lines.Clear();
        open.Clear();
        Read(text, style);
        Break(style, IsFigure() ? float.PositiveInfinity : wrapWidth);
    }

    bool IsFigure()
    {
        var hasDigit = false;
        foreach (ref readonly var letter in Letters)
            if (letter.Rune < 0x10000 && Digits.Contains((char)letter.Rune)) hasDigit = true;
            else if (letter.Rune != 0 && (letter.Rune >= 0x10000 || !Signs.Contains((char)letter.Rune))) return false;
        return hasDigit;
    }

    void Read(string text, in TextStyle style)
    {
        var look = new Look(null, style.Size, style.Bold, style.Italic);
        for (var i = 0; i < text.Length; i++)
        {
            if (style.Tags && text[i] == '<' && ReadTag(text, i, ref look) is > 0 and var length)
            {
                for (var k = 0; k < length; k++) letters.Add(new() { Size = look.Size });
                i += length - 1;
                continue;
            }
            var pair = char.IsHighSurrogate(text[i]) && i + 1 < text.Length && char.IsLowSurrogate(text[i + 1]);
            var rune = pair ? char.ConvertToUtf32(text[i], text[i + 1]) : text[i];
            var width = rune == '\n' ? 0 : style.Font.Chain(look.Bold).Find(rune).Advance * look.Size;
            letters.Add(new() { Rune = rune, Width = width, Size = look.Size, Bold = look.Bold, Italic = look.Italic, Color = look.Color });
            if (!pair) continue;
            letters.Add(new() { Size = look.Size });
            i++;
        }
    }

    /// The length of the tag that starts here, 0 when it is none of ours and so plain text.
    int ReadTag(string text, int start, ref Look look)
    {
        var end = text.IndexOf('>', start);
        if (end < 0 || end - start > 40) return 0;
        var tag = text.AsSpan(start + 1, end - start - 1);
        if (tag is ['/', ..])
        {
            char kind = tag[1..] switch { "color" => 'c', "size" => 's', "b" => 'b', "i" => 'i', _ => '\0' };
            if (kind == 0 || !open.TryPeek(out var last) || last.Kind != kind) return 0;
            look = open.Pop().Before;
            return end - start + 1;
        }

        var before = look;
        if (tag is "b") { look.Bold = true; open.Push(('b', before)); }
        else if (tag is "i") { look.Italic = true; open.Push(('i', before)); }
        else if (tag.StartsWith("color=") && TryColor(tag[6..].Trim("\"'"), out var color)) { look.Color = color; open.Push(('c', before)); }
        else if (tag.StartsWith("size=") && float.TryParse(tag[5..].Trim("\"'"), CultureInfo.InvariantCulture, out var size) && size is > 0 and < 1000) { look.Size = size; open.Push(('s', before)); }
        else return 0;
        return end - start + 1;
    }

    static bool TryColor(ReadOnlySpan<char> name, out Color32 color)
    {
        var known = Color.TryParseHtml(name, out var found) && (name.StartsWith("#") || !Color.TryParse(name, out _));
        color = found;
        return known;
    }

    void Break(in TextStyle style, float wrapWidth)
    {
        wrapWidth += .01f * style.Size;                         // a box made to measure must hold its text
        int start = 0, breakAt = -1;
        float x = 0;
        var all = CollectionsMarshal.AsSpan(letters);
        for (var i = 0; i < all.Length; i++)
        {
            ref var letter = ref all[i];
            if (letter.Rune == '\n')
            {
                letter.X = x;
                Add(start, i + 1, style);
                (start, breakAt, x) = (i + 1, -1, 0);
                continue;
            }
            if (i > start && letter.Rune != 0 && CanBreakBefore(all, i)) breakAt = i;
            if (x + letter.Width > wrapWidth && i > start && letter.Rune is not (0 or ' '))
            {
                var next = breakAt > start ? breakAt : i;       // a word wider than the box breaks where it must
                Add(start, next, style);
                (start, breakAt, x) = (next, -1, 0);
                for (var k = next; k < i; k++) { all[k].X = x; x += all[k].Width; }
            }
            letter.X = x;
            x += letter.Width;
        }
        Add(start, all.Length, style);

        Width = Height = 0;
        foreach (var line in lines) Width = Math.Max(Width, line.Width);
        if (lines.Count > 0) Height = lines[^1].Top + lines[^1].Height;
    }

    static bool CanBreakBefore(ReadOnlySpan<Letter> all, int i)
    {
        var (before, here) = (all[i - 1].Rune, all[i].Rune);
        for (var k = i - 1; before == 0 && k > 0; k--) before = all[k - 1].Rune;
        if (here == ' ' || before == 0) return false;
        if (here < 0x10000 && Closing.Contains((char)here) || before < 0x10000 && Opening.Contains((char)before)) return false;
        if (before is ' ' or '\t' or '-') return true;
        return here >= 0x2E80 || before >= 0x2E80;              // between Chinese characters anywhere
    }

    void Add(int start, int end, in TextStyle style)
    {
        float width = 0, size = 0;
        foreach (ref readonly var letter in Letters[start..end])
        {
            if (letter.Rune is 0) continue;
            size = Math.Max(size, letter.Size);
            if (letter.Rune is not (' ' or '\n')) width = letter.X + letter.Width;
        }
        if (size == 0) size = style.Size;
        var top = lines.Count > 0 ? lines[^1].Top + lines[^1].Height * style.LineSpacing : 0;
        lines.Add(new(start, end, width, top, size * Font.LineHeight, top + size * Font.Ascent));
    }
}
