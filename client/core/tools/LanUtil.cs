using System.Globalization;

namespace Client;

/// Display texts by key, in the language of the moment. A key without a text stands for itself.
public static class LanUtil
{
    public const int FLAG_LAN_CN = 0, FLAG_LAN_TW = 1, FLAG_LAN_EN = 2;

    static readonly Dictionary<int, Dictionary<string, string>> s_keyValueDic = [];
    static int s_lan;
    static Dictionary<string, string>? s_curDic;

    /// Choose it once its texts are loaded.
    public static int LAN
    {
        get => s_lan;
        set => s_curDic = s_keyValueDic.GetValueOrDefault(s_lan = value);
    }

    /// Adds the texts of an asset: one "language|key|text" a line, '@' for a backslash.
    public static void LoadConfig(string path)
    {
        if (TableSource.Load(path) is not { } asset)
        {
            Log.Error("LanUtil.LoadConfig Error:" + path);
            return;
        }
        foreach (string line in asset.text.Replace("\r\n", "\n").Split('\n'))
        {
            if (line.Split('|') is not [var lan, var key, var text]) continue;
            int language = CellText.Int(lan);
            if (!s_keyValueDic.TryGetValue(language, out var texts)) s_keyValueDic[language] = texts = [];
            if (texts.ContainsKey(key)) Log.Warn($"{path}: {key} stands twice in language {language}; the later text counts");
            texts[key] = text.Replace('@', '\\');
        }
    }

    public static void Clean()
    {
        s_keyValueDic.Clear();
        LAN = FLAG_LAN_CN;
    }

    public static string Get(string key) => s_curDic?.GetValueOrDefault(key) ?? key;

    /// With "{0}", "{1}" ... in the text replaced.
    public static string Get(string key, params object?[] args) => string.Format(CultureInfo.InvariantCulture, Get(key), args);

    [ResetStatics]
    static void Reset() => Clean();
}
