namespace Engine;

/// On a text parameter: scripts may only name what lies in the application's own folders.
[AttributeUsage(AttributeTargets.Parameter)]
public sealed class OwnPathAttribute : Attribute;

static class OwnPaths
{
    /// The path itself; an error for any other.
    public static string? Check(string? path)
    {
        if (string.IsNullOrEmpty(path)) return path;
        var full = Path.GetFullPath(path);
        string[] own = [Folders.Persistent, Folders.Data, Folders.Shipped];
        if (own.Any(folder => Lies(full, Path.GetFullPath(folder)))) return path;
        throw new ScriptUseException($"'{path}' lies outside of the game's own folders");
    }

    static bool Lies(string path, string folder) =>
        Path.GetRelativePath(folder, path) is var way && way != ".." && !way.StartsWith(".." + Path.DirectorySeparatorChar) && !Path.IsPathRooted(way);
}
