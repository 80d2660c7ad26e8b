namespace Engine;

/// On a path or address: a script may only name what lies in the application's own folders, or on the web.
[AttributeUsage(AttributeTargets.Parameter)]
public class OwnPathAttribute : Attribute;

/// On a path that is written or deleted: a script may only name what lies in the user's own folder.
public sealed class UserPathAttribute : OwnPathAttribute;

static class OwnPaths
{
    /// The path itself; an error for any other.
    public static string? Check(string? path)
    {
        if (string.IsNullOrEmpty(path) || IsWeb(path)) return path;
        var full = Path.GetFullPath(path.StartsWith("file://", StringComparison.OrdinalIgnoreCase) ? Uri.UnescapeDataString(path[7..]) : path);
        string[] own = [Folders.Persistent, Folders.Data, Folders.Shipped];
        if (own.Any(folder => Lies(full, Path.GetFullPath(folder)))) return path;
        throw new ScriptUseException($"'{path}' lies outside of the game's own folders");
    }

    public static string? CheckUser(string? path)
    {
        if (string.IsNullOrEmpty(path) || Lies(Path.GetFullPath(path), Path.GetFullPath(Folders.Persistent))) return path;
        throw new ScriptUseException($"'{path}' lies outside of the user's own folder");
    }

    public static IEnumerable<string>? CheckAll(IEnumerable<string>? paths)
    {
        foreach (var path in paths ?? []) Check(path);
        return paths;
    }

    static bool IsWeb(string path) => path.StartsWith("http://", StringComparison.OrdinalIgnoreCase) || path.StartsWith("https://", StringComparison.OrdinalIgnoreCase);

    static bool Lies(string path, string folder) =>
        Path.GetRelativePath(folder, path) is var way && way != ".." && !way.StartsWith(".." + Path.DirectorySeparatorChar, StringComparison.Ordinal) && !Path.IsPathRooted(way);
}
