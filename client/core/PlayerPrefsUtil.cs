using System.Globalization;
using System.Text;

namespace Client;

/// The player's preferences. Those called persistent are also mirrored in an INI file, which answers for keys that the
/// preferences have lost. Temporary ones live in memory only.
public static class PlayerPrefsUtil
{
    const string s_persistentHead = "persistent";

    static ConfFile? s_pFile;
    static string s_fullFilePath => Platform.GetArchivePath() + "/prefs/archive.ini";
    static readonly Dictionary<string, object> s_tmpDic = [];

    static ConfFile Mirror
    {
        get
        {
            if (s_pFile is null) ReloadConf();
            return s_pFile!;
        }
    }

    public static string ARCHIVE_PATH => s_fullFilePath;

    public static void ReloadConf()
    {
        s_pFile = new ConfFile();
        try
        {
            if (File.Exists(s_fullFilePath)) s_pFile.Load(File.ReadAllText(s_fullFilePath));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{s_fullFilePath} can't be read: {e.Message}");
        }
    }

    // ---- plain

    public static int GetInt(string key, int defaultValue = 0) => Preferences.User.GetInt(key, defaultValue);
    public static float GetFloat(string key, float defaultValue = 0) => Preferences.User.GetFloat(key, defaultValue);
    public static string GetString(string key, string defaultValue = "") => Preferences.User.GetString(key, defaultValue);
    public static bool GetBool(string key, bool defaultValue = false) => GetInt(key, defaultValue ? 1 : 0) != 0;
    public static void SetInt(string key, int value) => Preferences.User.SetInt(key, value);
    public static void SetFloat(string key, float value) => Preferences.User.SetFloat(key, value);
    public static void SetString(string key, string value) => Preferences.User.SetString(key, value);
    public static void SetBool(string key, bool value) => SetInt(key, value ? 1 : 0);
    public static void DeleteKey(string key) => Preferences.User.Delete(key);
    public static void DeleteAllWithoutPersistentFile() => Preferences.User.DeleteAll();

    // ---- mirrored

    public static int GetPersistentInt(string key, int defaultValue = 0) =>
        Preferences.User.Has(key) ? GetInt(key, defaultValue) : Mirror.GetInt(s_persistentHead, key, defaultValue);

    public static float GetPersistentFloat(string key, float defaultValue = 0) =>
        Preferences.User.Has(key) ? GetFloat(key, defaultValue) : Mirror.GetFloat(s_persistentHead, key, defaultValue);

    public static string GetPersistentString(string key, string defaultValue = "") =>
        !Preferences.User.Has(key) && Mirror.Contains(s_persistentHead, key) ? AsItWas(Mirror.GetString(s_persistentHead, key, "")) : GetString(key, defaultValue);

    public static bool GetPersistentBool(string key, bool defaultValue = false) =>
        Preferences.User.Has(key) ? GetBool(key, defaultValue) : Mirror.GetBool(s_persistentHead, key, defaultValue);

    public static void SetPersistentInt(string key, int value)
    {
        SetInt(key, value);
        Mirror.SetInt(s_persistentHead, key, value);
    }

    /// Zero is written out: an empty text would read back as the default.
    public static void SetPersistentFloat(string key, float value)
    {
        SetFloat(key, value);
        string text = value.ToString("#.#####", CultureInfo.InvariantCulture);
        Mirror.SetString(s_persistentHead, key, text is "" or "-" ? "0" : text);
    }

    public static void SetPersistentString(string key, string value)
    {
        SetString(key, value);
        Mirror.SetString(s_persistentHead, key, OnOneLine(value));
    }

    /// A line of the file can't hold a line break, and one with a "[" would read as a section.
    static string OnOneLine(string text) => text.Replace("%", "%25").Replace("[", "%5B").Replace("\r", "%0D").Replace("\n", "%0A");
    static string AsItWas(string line) => line.Replace("%0A", "\n").Replace("%0D", "\r").Replace("%5B", "[").Replace("%25", "%");

    public static void SetPersistentBool(string key, bool value)
    {
        SetBool(key, value);
        Mirror.SetInt(s_persistentHead, key, value ? 1 : 0);
    }

    public static void DeletePersistentKey(string key)
    {
        DeleteKey(key);
        Mirror.SetString(s_persistentHead, key, "");
    }

    /// With the mirror, on the disk and in memory.
    public static void DeleteAll()
    {
        Preferences.User.DeleteAll();
        s_pFile = new ConfFile();
        try { if (File.Exists(s_fullFilePath)) File.Delete(s_fullFilePath); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { Log.Error($"{s_fullFilePath} can't be deleted: {e.Message}"); }
    }

    /// The mirror is written beside the old one, which it then replaces: a crash on the way loses nothing.
    public static void SaveAll()
    {
        try
        {
            string text = Mirror.GetSerialString(), fresh = s_fullFilePath + ".new";
            Directory.CreateDirectory(Path.GetDirectoryName(s_fullFilePath)!);
            File.WriteAllText(fresh, text, new UTF8Encoding(false));
            File.Move(fresh, s_fullFilePath, overwrite: true);
            Log.Info($"SaveAll:{s_fullFilePath}");
        }
        catch (Exception e)
        {
            Log.Error($"SaveAll Error:{e.Message}");
        }
        Preferences.User.Flush();
    }

    /// Whether the plain ones will still be there next time. They are written at once.
    public static bool AreKept() => Preferences.User.Flush();

    /// Brings the plain ones that another client has written since.
    public static void Refresh() => Preferences.User.Refresh();

    // ---- for this run

    public static void SetTmpInt(string key, int value) => s_tmpDic[key] = value;
    public static void SetTmpBool(string key, bool value) => s_tmpDic[key] = value;
    public static void SetTmpFloat(string key, float value) => s_tmpDic[key] = value;
    public static void SetTmpString(string key, string value) => s_tmpDic[key] = value;
    public static int GetTmpInt(string key, int defaultValue = 0) => int.TryParse(TmpText(key), CultureInfo.InvariantCulture, out int value) ? value : defaultValue;
    public static bool GetTmpBool(string key, bool defaultValue = false) => bool.TryParse(TmpText(key), out bool value) ? value : defaultValue;
    public static float GetTmpFloat(string key, float defaultValue = 0) => float.TryParse(TmpText(key), CultureInfo.InvariantCulture, out float value) ? value : defaultValue;
    public static string GetTmpString(string key, string defaultValue = "") => TmpText(key) ?? defaultValue;
    public static void DeleteTmpKey(string key) => s_tmpDic.Remove(key);

    static string? TmpText(string key) => s_tmpDic.TryGetValue(key, out object? value) ? Convert.ToString(value, CultureInfo.InvariantCulture) : null;

    [ResetStatics]
    static void Reset()
    {
        s_pFile = null;
        s_tmpDic.Clear();
    }
}
