using System.Globalization;
using System.Text;

namespace Client;

/// "[section]" lines with "key=value" lines below them. The first of two equal keys counts.
/// Keys before any section stand in the section with the empty name.
public sealed class ConfFile
{
    static readonly Dictionary<string, ConfFile> s_map = [];

    Dictionary<string, Dictionary<string, string>> m_mapLines = [];

    /// The file with this asset key, read once a run.
    public static ConfFile? GetConf(string name, bool bEncrypt)
    {
        if (s_map.TryGetValue(name, out var known)) return known;
        if (GetConf(TableSource.Load(name), bEncrypt) is not { } file) return null;
        return s_map[name] = file;
    }

    public static ConfFile? GetConf(TextAsset? ta, bool bEncrypt)
    {
        if (ta == null) return null;
        var file = new ConfFile();
        file.Load(ta.bytes, bEncrypt);
        return file;
    }

    public void Load(byte[] bytes, bool bEncrypt)
    {
        if (bytes.Length > 3 && bytes.AsSpan().StartsWith("\uFEFF"u8)) bytes = bytes[3..];
        if (bEncrypt) bytes = RC4Util.Calculate(RC4Util.RC4_KEY, bytes);
        Load(Encoding.UTF8.GetString(bytes));
    }

    public void Load(string strContent)
    {
        m_mapLines = [];
        string section = "";
        foreach (string line in strContent.Replace("\r\n", "\n").Split('\n', '\r'))
        {
            if (line == "" || line[0] == '#') continue;
            if (line.Contains('['))
            {
                int open = line.IndexOf('['), close = line.IndexOf(']');
                if (open < close) section = line[(open + 1)..close].Trim();
            }
            else if (line.Split('=', 2) is [var key, var value]) SectionOf(section).TryAdd(key.Trim(), value.Trim());
            else Log.Info("conf in bad format: " + line);
        }
    }

    Dictionary<string, string> SectionOf(string name)
    {
        if (!m_mapLines.TryGetValue(name, out var section)) m_mapLines[name] = section = [];
        return section;
    }

    string? Find(string section, string k) => m_mapLines.GetValueOrDefault(section)?.GetValueOrDefault(k);

    public bool Contains(string section, string k) => Find(section, k) != null;
    public string GetString(string section, string k, string dfValue) => Find(section, k) ?? dfValue;

    public int GetInt(string section, string k, int dfValue) =>
        int.TryParse(Find(section, k), NumberStyles.Integer, CultureInfo.InvariantCulture, out int value) ? value : dfValue;

    /// The sign may also stand behind the number.
    public float GetFloat(string section, string k, float dfValue) =>
        float.TryParse(Find(section, k), NumberStyles.Float | NumberStyles.AllowTrailingSign, CultureInfo.InvariantCulture, out float value) ? value : dfValue;

    public bool GetBool(string section, string k, bool dfValue) => Find(section, k)?.ToLowerInvariant() switch
    {
        "1" or "true" => true,
        "0" or "false" => false,
        _ => dfValue,
    };

    public List<int> GetIntList(string section, string k, char s)
    {
        var list = new List<int>();
        foreach (string piece in GetString(section, k, "").Split(s))
            if (int.TryParse(piece, NumberStyles.Integer, CultureInfo.InvariantCulture, out int value)) list.Add(value);
        return list;
    }

    public List<float> GetFloatList(string section, string k, char s)
    {
        var list = new List<float>();
        foreach (string piece in GetString(section, k, "").Split(s))
            if (CellText.TryFloat(piece, out float value)) list.Add(value);
        return list;
    }

    public void SetString(string section, string k, string v) => SectionOf(section)[k] = v;
    public void SetInt(string section, string k, int v) => SetString(section, k, v.ToString(CultureInfo.InvariantCulture));
    public void SetFloat(string section, string k, float v) => SetString(section, k, v.ToString("F3", CultureInfo.InvariantCulture));
    public void SetBool(string section, string k, bool v) => SetString(section, k, v ? "true" : "false");

    public byte[] GetSerialBytes() => Encoding.UTF8.GetBytes(GetSerialString());

    public string GetSerialString()
    {
        var text = new StringBuilder();
        foreach (var (section, lines) in m_mapLines)
        {
            text.Append('[').Append(section).Append("]\n");
            foreach (var (key, value) in lines) text.Append(key).Append('=').Append(value).Append('\n');
        }
        return text.ToString();
    }

    [ResetStatics]
    static void Reset() => s_map.Clear();
}

/// Plain texts of the same form, with a memory of their own.
public static class ConfUtil
{
    static readonly Dictionary<string, ConfFile> s_map = [];

    public static ConfFile? GetConf(string name)
    {
        if (s_map.TryGetValue(name, out var known)) return known;
        if (TableSource.Load(name) is not { } asset) return null;
        var file = new ConfFile();
        file.Load(asset.text);
        return s_map[name] = file;
    }

    [ResetStatics]
    static void Reset() => s_map.Clear();
}
