using System.Collections.Concurrent;

namespace Engine;

/// Small files shipped inside the application, by path without extension ("sdk", "ui/splash").
/// They are there before any package is loaded; what is missing answers null.
public static class BuiltIn
{
    static readonly ConcurrentDictionary<string, byte[]?> put = new();

    /// The bytes, without a byte order mark for texts: use <see cref="Text"/>.
    public static byte[]? Bytes(string path)
    {
        if (put.TryGetValue(path, out var bytes)) return bytes;
        return Find(path) is { } file ? File.ReadAllBytes(file) : null;
    }

    public static string? Text(string path)
    {
        if (Bytes(path) is not { } bytes) return null;
        using var reader = new StreamReader(new MemoryStream(bytes));
        return reader.ReadToEnd();
    }

    public static bool Has(string path) => put.TryGetValue(path, out var bytes) ? bytes is not null : Find(path) is not null;

    /// The file behind a path, extension and all: its kind tells how to read it.
    public static string? Find(string path)
    {
        if (path.Length == 0) return null;
        var root = Path.GetFullPath(Folders.Resources) + Path.DirectorySeparatorChar;
        var full = Path.GetFullPath(Path.Combine(root, path));
        if (!full.StartsWith(root, StringComparison.Ordinal)) return null;
        if (Path.GetDirectoryName(full) is not { } folder || !Directory.Exists(folder)) return null;
        var name = Path.GetFileName(full);
        return Directory.EnumerateFiles(folder)
            .Where(file => Path.GetFileNameWithoutExtension(file.AsSpan()).SequenceEqual(name))
            .Order(StringComparer.Ordinal).FirstOrDefault();
    }

    /// Lays a text over what is shipped; null hides the shipped one. For tests and for starts with settings.
    public static void Put(string path, string? text) =>
        put[path] = text is null ? null : System.Text.Encoding.UTF8.GetBytes(text);

    [ResetStatics]
    public static void Reset() => put.Clear();
}
