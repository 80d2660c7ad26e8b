using System.Text;

namespace Engine;

/// What is wrong with authored content, each line with its file, line and field.
public sealed class ContentException(IReadOnlyList<string> problems) : Exception(string.Join('\n', problems))
{
    public IReadOnlyList<string> Problems => problems;
}

/// One line of indented text with the lines below it. Templates, scenes, materials, clips: whatever people write
/// for the client is written in it; content/README.md shows how.
///
///     object Bar position=0,1,0     a head, a name, and fields on the same line
///       width = 30                  one field
///       - first                     one item of a list
[NotForScripts]
public sealed class Outline
{
    const int MaxDepth = 200;

    public readonly string File;
    public readonly int Line;

    /// The first word; "" for an item of a list.
    public readonly string Head;
    /// What follows "=", else what follows the head.
    public readonly string Text;
    public readonly bool IsField;
    public readonly List<Outline> Lines = [];

    public bool IsItem => Head == "";

    Outline(string file, int line, string head, string text, bool isField) => (File, Line, Head, Text, IsField) = (file, line, head, text, isField);

    public string Problem(string what) => $"{File}:{Line}: {what}";

    /// A nameless line that holds all others.
    public static Outline Parse(string file, string text)
    {
        var root = new Outline(file, 0, "", "", false);
        var problems = new List<string>();
        var open = new List<(int Indent, Outline Line)> { (-1, root) };
        int number = 0;
        foreach (var raw in text.AsSpan().TrimStart('\uFEFF').EnumerateLines())
        {
            number++;
            var content = raw.Trim();
            if (content.IsEmpty || content[0] == '#') continue;
            int indent = raw.IndexOfAnyExcept(' ');
            if (raw[indent] == '\t')
            {
                problems.Add($"{file}:{number}: indent with spaces, not with tabs");
                continue;
            }
            while (open[^1].Indent >= indent) open.RemoveAt(open.Count - 1);
            var parent = open[^1].Line;
            if (parent.Lines.Count > 0 && open.Count <= MaxDepth && FirstIndent(parent) != indent)
                problems.Add($"{file}:{number}: indented by {indent}, but the line above it on this level by {FirstIndent(parent)}");
            if (open.Count > MaxDepth)
            {
                problems.Add($"{file}:{number}: nested too deep");
                break;
            }
            var line = Read(file, number, content);
            line.indent = indent;
            parent.Lines.Add(line);
            open.Add((indent, line));
        }
        return problems.Count == 0 ? root : throw new ContentException(problems);
    }

    int indent;
    static int FirstIndent(Outline parent) => parent.Lines[0].indent;

    static Outline Read(string file, int number, ReadOnlySpan<char> content)
    {
        if (content is "-") return new Outline(file, number, "", "", false);
        if (content.StartsWith("- ")) return new Outline(file, number, "", content[2..].Trim().ToString(), false);
        int end = content.IndexOfAny(' ', '=');
        if (end < 0) return new Outline(file, number, content.ToString(), "", false);
        var rest = content[end..].TrimStart();
        bool isField = rest.StartsWith("=");
        return new Outline(file, number, content[..end].ToString(), (isField ? rest[1..].Trim() : rest).ToString(), isField);
    }

    /// The text as words: `key=value` pairs, and the one word that has no key. A value with blanks stands in quotes.
    public (string? Name, List<Outline> Fields) Words()
    {
        string? name = null;
        var fields = new List<Outline>();
        var rest = Text.AsSpan();
        while (!(rest = rest.TrimStart()).IsEmpty)
        {
            int end = WordEnd(rest);
            if (end < 0) throw new ContentException([Problem($"the quote in {rest} has no end")]);
            var word = rest[..end];
            rest = rest[end..];
            int equals = word[0] == '"' ? -1 : word.IndexOf('=');
            if (equals > 0) fields.Add(new Outline(File, Line, word[..equals].ToString(), word[(equals + 1)..].ToString(), true));
            else if (name is null) name = Unquote(word.ToString());
            else throw new ContentException([Problem($"\"{word}\" is too much here; texts with blanks need quotes")]);
        }
        return (name, fields);
    }

    static int WordEnd(ReadOnlySpan<char> text)
    {
        bool quoted = false;
        for (int i = 0; i < text.Length; i++)
        {
            if (quoted && text[i] == '\\') i++;
            else if (text[i] == '"') quoted = !quoted;
            else if (!quoted && text[i] == ' ') return i;
        }
        return quoted ? -1 : text.Length;
    }

    /// Splits at commas outside quotes.
    public static List<string> Split(string text)
    {
        var parts = new List<string>();
        if (text.Length == 0) return parts;
        int start = 0;
        bool quoted = false;
        for (int i = 0; i < text.Length; i++)
        {
            if (quoted && text[i] == '\\') i++;
            else if (text[i] == '"') quoted = !quoted;
            else if (!quoted && text[i] == ',')
            {
                parts.Add(text[start..i].Trim());
                start = i + 1;
            }
        }
        parts.Add(text[Math.Min(start, text.Length)..].Trim());
        return parts;
    }

    /// Text as it stands, or what a quoted one means: \n, \t, \" and \\ inside.
    public static string Unquote(string text)
    {
        if (text.Length < 2 || text[0] != '"' || text[^1] != '"') return text;
        var result = new StringBuilder(text.Length);
        for (int i = 1; i < text.Length - 1; i++)
        {
            if (text[i] != '\\' || i == text.Length - 2) { result.Append(text[i]); continue; }
            i++;
            result.Append(text[i] switch { 'n' => '\n', 't' => '\t', var other => other });
        }
        return result.ToString();
    }

    public override string ToString() => IsField ? $"{Head} = {Text}" : $"{Head} {Text}";
}
