using System.Globalization;

namespace Client;

/// Preferences that can be changed by hand: one file a key in the persistent folder. They steer the content server,
/// the hot-fix catalogue and the quality level. Nothing here throws.
public static class FilePrefs
{
    public const string OVERRIDE_CDN = "OverrideCDN";
    public const string HOTFIX_NAME = "HotfixName";
    public const string HOTFIX_SHOW = "hotfixShow";

    public static bool FileHasKey(string key) => Try(() => File.Exists(PathOf(key)));

    public static void FileSetKeyString(string key, string s) => Try(() =>
    {
        File.WriteAllText(PathOf(key), s);
        return true;
    });

    /// "" for whatever can't be read.
    public static string FildGetKeyString(string key)
    {
        try
        {
            return File.ReadAllText(PathOf(key));
        }
        catch (Exception)
        {
            return "";
        }
    }

    /// -1 where there is no number.
    public static int FildGetKeyInt(string key) =>
        int.TryParse(FildGetKeyString(key), NumberStyles.Integer, CultureInfo.InvariantCulture, out int value) ? value : -1;

    public static void FileSetKeyInt(string key, int v) => FileSetKeyString(key, v.ToString(CultureInfo.InvariantCulture));

    public static void FileDeleteKey(string key) => Try(() =>
    {
        File.Delete(PathOf(key));
        return true;
    });

    /// A key is part of a file name and must not lead anywhere else.
    static string PathOf(string key) => key.AsSpan().IndexOfAny("/\\:\0") < 0
        ? Path.Combine(Folders.Persistent, "___FilePrefs_" + key)
        : throw new ArgumentException($"\"{key}\" can't be a preference");

    static bool Try(Func<bool> work)
    {
        try
        {
            return work();
        }
        catch (Exception e)
        {
            Log.Error(e.Message);
            return false;
        }
    }
}
