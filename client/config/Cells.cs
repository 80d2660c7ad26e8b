using System.Globalization;

namespace Client;

public enum EPlatform { all, pc, android, ios }
public enum EQualitySetting { low, middle, high }
public enum EGuideAnchorSide { Left, Right, Up, Down, RightUp, RightDown, LeftDown, LeftUp, Big, NULL }

/// How numbers and texts are read out of a cell. What cannot be read is 0.
static class CellText
{
    public const NumberStyles Decimal = NumberStyles.Float | NumberStyles.AllowThousands;

    public static int Int(ReadOnlySpan<char> text) => int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out int value) ? value : 0;
    public static uint UInt(ReadOnlySpan<char> text) => uint.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out uint value) ? value : 0;
    public static long Long(ReadOnlySpan<char> text) => long.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out long value) ? value : 0;
    public static byte Byte(ReadOnlySpan<char> text) => byte.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out byte value) ? value : (byte)0;
    public static float Float(ReadOnlySpan<char> text) => TryFloat(text, out float value) ? value : 0;
    public static bool TryFloat(ReadOnlySpan<char> text, out float value) => float.TryParse(text, Decimal, CultureInfo.InvariantCulture, out value);

    /// True for any cell with a 1 or the word true somewhere in it: "10" and "untrue" are true.
    public static bool Bool(ReadOnlySpan<char> text) => text.Contains('1') || text.Contains("true", StringComparison.OrdinalIgnoreCase);

    /// The cell as a person wrote it: \n is a line break, quotes around it and the line's own end are not part of it.
    public static string Text(ReadOnlySpan<char> text)
    {
        if (text.Contains('\\')) return text.ToString().Replace("\\n", "\n").Trim('"').TrimEnd('\r');
        return text.Trim('"').TrimEnd('\r').ToString();
    }
}

/// One token of a cell, read as whatever its reader needs.
public sealed class StringVariable
{
    public string content;
    Vector3? vector;
    Vector2? vector2;

    public StringVariable() => content = "";
    public StringVariable(string content) => this.content = content;

    public string strValue => content;
    public int intValue => CellText.Int(content);
    public float floatValue => CellText.Float(content);
    public byte byteValue => CellText.Byte(content);
    public bool boolValue => bool.TryParse(content, out bool value) && value;

    /// "x,y,z"; zero for any other number of parts.
    public Vector3 vectorValue => vector ??= content.Split(',') is [var x, var y, var z]
        ? new(CellText.Float(x), CellText.Float(y), CellText.Float(z)) : Vector3.Zero;

    /// "x,y"; zero for any other number of parts.
    public Vector2 vectorValue2 => vector2 ??= content.Split(',') is [var x, var y]
        ? new(CellText.Float(x), CellText.Float(y)) : Vector2.Zero;

    public string[] stringArrayValue => content.Split(',', '-');

    /// An empty piece is 0; a piece that is no number is an error of the table and raises one.
    public int[] intArr => [.. content.Split(',', '-', '|').Select(piece => piece == "" ? 0 : int.Parse(piece, CultureInfo.InvariantCulture))];

    public override string ToString() => content;
}

/// "a|b|c": a list of tokens; ';' and '=' separate as well.
public sealed class StringList
{
    public List<StringVariable> variables = [];
    public string initContent = "";

    public void Parse(string content) => Parse(content, "|;=");
    public void Parse(string content, char splitor) => Parse(content, [splitor]);

    void Parse(string content, ReadOnlySpan<char> separators)
    {
        initContent = content;
        foreach (var piece in content.AsSpan().SplitAny(separators))
            if (content[piece] is { Length: > 0 } token) variables.Add(new(token));
    }

    /// None past the end.
    internal StringVariable? At(int index) => variables.ElementAtOrDefault(index);
    /// Each token and a line break.
    internal string Lines() => string.Concat(variables.Select(token => token.content + Environment.NewLine));
    /// The first or the last one for an index outside; none of an empty list.
    internal StringVariable? Nearest(int index) => At(Math.Clamp(index, 0, Math.Max(0, variables.Count - 1)));
    /// Levels begin with 1; those past the end are like the last one.
    internal int OfLevel(int level) => level <= 0 ? 0 : (At(level - 1) ?? variables.LastOrDefault())?.intValue ?? 0;
    internal List<int> Ints() => variables.ConvertAll(token => token.intValue);
    /// Without what is no number.
    internal List<int> WholeNumbers() => [.. from token in variables where int.TryParse(token.content, NumberStyles.Integer, CultureInfo.InvariantCulture, out _) select token.intValue];
    internal List<float> Floats() => [.. from token in variables where CellText.TryFloat(token.content, out _) select token.floatValue];

    public bool IsExists(int v) => variables.Exists(token => token.intValue == v);
    public bool IsExists(string v) => variables.Exists(token => token.content == v);

    public override string ToString() => initContent;
}

/// "key-value;key-value": '|' separates pairs as well, '=' a key from its value.
public sealed class KeyValueList
{
    public Dictionary<string, StringVariable> values = [];

    public void Parse(string content)
    {
        foreach (string pair in content.Split(';', '|'))
            if (pair.Split('-', '=') is [var key, var value]) values[key] = new(value);
    }

    public StringVariable? GetValue(string key) => values.GetValueOrDefault(key);
    public StringVariable? GetValue(int key) => GetValue(key.ToString(CultureInfo.InvariantCulture));
}

public sealed class ConfigMaterial
{
    public int itemID;
    public int itemCount;
}

/// "item-count|item-count": ';' separates an item from its count as well.
public sealed class ConfigMaterialList
{
    public List<ConfigMaterial> values = [];

    public void Parse(string content)
    {
        foreach (string pair in content.Split('|'))
            if (pair.Split('-', ';') is [var id, var count]) values.Add(new() { itemID = CellText.Int(id), itemCount = CellText.Int(count) });
    }
}
