namespace Engine;

/// The folders that the client reads and writes. Tests and tools point them elsewhere.
[NotForScripts]
public static class Folders
{
    static string? data, shipped, builtIn, persistent;

    /// Where the application itself lies.
    public static string Data
    {
        get => data ?? Trim(AppContext.BaseDirectory);
        set => data = Trim(value);
    }

    /// Read-only packages shipped with the application; "LocalAssets/" lies in it.
    public static string Shipped
    {
        get => shipped ?? Path.Combine(Data, "StreamingAssets");
        set => shipped = Trim(value);
    }

    /// Texts and templates that are there before any package is, see <see cref="BuiltIn"/>.
    public static string Resources
    {
        get => builtIn ?? Path.Combine(Data, "builtin");
        set => builtIn = Trim(value);
    }

    /// The user's own folder: caches, preferences, logs.
    public static string Persistent
    {
        get => persistent ??= Made(Path.Combine(
            Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
            App.Identifier));
        set
        {
            persistent = Made(Trim(value));
            Preferences.Forget();
        }
    }

    /// Back to the folders of an ordinary start.
    [ResetStatics]
    public static void Reset()
    {
        data = shipped = builtIn = persistent = null;
        Preferences.Forget();
    }

    static string Trim(string path) => path.Length > 1 ? path.TrimEnd('/', '\\') : path;

    static string Made(string path)
    {
        try { Directory.CreateDirectory(path); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"the folder {path} cannot be made, nothing will be kept: {e.Message}");
        }
        return path;
    }
}
