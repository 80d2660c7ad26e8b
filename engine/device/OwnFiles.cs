namespace Engine;

/// The one door to files whose names come from content, scripts or a server: it opens nothing outside of the game's own
/// folders. Paths may be written as "file://…".
[NotForScripts]
public static class OwnFiles
{
    /// The full path; an error where it leads out.
    public static string Path(string path) =>
        Find(path) ?? throw new UnauthorizedAccessException($"'{path}' lies outside of the game's own folders");

    /// The same to write, move or delete: only in the user's own folder.
    public static string UserPath(string path) =>
        Plain(path) is var full && Lies(full, Folders.Persistent) ? full
            : throw new UnauthorizedAccessException($"'{path}' lies outside of the user's own folder");

    public static byte[] Read(string path) => File.ReadAllBytes(Path(path));

    internal static string? Find(string path) =>
        Plain(path) is var full && (Lies(full, Folders.Persistent) || Lies(full, Folders.Data) || Lies(full, Folders.Shipped)) ? full : null;

    public static bool IsWeb(string path) =>
        path.StartsWith("http://", StringComparison.OrdinalIgnoreCase) || path.StartsWith("https://", StringComparison.OrdinalIgnoreCase);

    /// What lies behind "file://" is an address: escaped, and followed by what a server would be asked.
    static string Plain(string path)
    {
        if (path.StartsWith("file://", StringComparison.OrdinalIgnoreCase))
        {
            path = path[7..].Split('?')[0];
            if (OperatingSystem.IsWindows() && path.Length > 2 && path[0] == '/' && path[2] == ':') path = path[1..];
            path = Uri.UnescapeDataString(path);
        }
        return System.IO.Path.GetFullPath(path);
    }

    static bool Lies(string path, string folder) =>
        System.IO.Path.GetRelativePath(System.IO.Path.GetFullPath(folder), path) is var way && way != ".."
        && !way.StartsWith(".." + System.IO.Path.DirectorySeparatorChar, StringComparison.Ordinal) && !System.IO.Path.IsPathRooted(way);
}
