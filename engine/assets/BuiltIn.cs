using System.Text;

namespace Engine;

/// Assets shipped inside the application, by path without ending ("sdk", "ui/splash"). They are there before any
/// package is loaded; what is missing answers null.
[NotForScripts]
public static class BuiltIn
{
    /// What assets in packages call it.
    public const string PackageName = "builtin";

    static readonly Dictionary<string, string?> put = [];
    static LooseAssets? assets;

    static LooseAssets Assets
    {
        get
        {
            if (assets is not null) return assets;
            assets = new LooseAssets();
            assets.AddFolder(Folders.Resources);
            return assets;
        }
    }

    /// Pictures unpack while the window opens.
    public static void ReadAhead() => Assets.ReadAhead();

    public static T? Load<T>(string path) where T : EngineObject
    {
        if (put.TryGetValue(path, out string? text) && typeof(T).IsAssignableFrom(typeof(TextAsset)))
            return text is null ? null : (T)(EngineObject)new TextAsset(text) { Name = path };
        try
        {
            return Assets.Load<T>(path);
        }
        catch (Exception e) when (e is ContentException or IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Log.Error($"the built-in {path} can't be read: {e.Message}");
            return null;
        }
    }

    /// Frees what the device holds of pictures and shaders that nobody has drawn with since the last call, as the login's in a hunt.
    public static void ReleaseUndrawn()
    {
        foreach (var asset in Assets.Loaded)
            if (asset is Texture2D picture) picture.ReleaseUnlessDrawn();
            else if (asset is Shader shader) shader.ReleaseUnlessDrawn();
    }

    /// Any built-in asset by its name alone.
    public static T? Find<T>(string name) where T : EngineObject => (T?)Find(typeof(T), name);
    internal static EngineObject? Find(Type type, string name) => Assets.Find(type, name);

    public static string? Text(string path) => Load<TextAsset>(path)?.text;
    public static byte[]? Bytes(string path) => Load<TextAsset>(path)?.bytes;
    public static bool Has(string path) => Load<TextAsset>(path) is not null;

    /// Lays a text over what is shipped; null hides the shipped one. For tests and for starts with settings.
    public static void Put(string path, string? text) => put[path] = text;

    /// Adds an asset as its file would: "main/panel/Box.prefab".
    public static void Add(string file, string text) => Assets.Add(file, text);

    [ResetStatics]
    public static void Reset()
    {
        put.Clear();
        assets = null;
    }
}
