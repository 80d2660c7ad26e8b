using System.Text;

namespace Client;

/// Files and folders for callers that want a log line where something fails, not an exception.
public static class IOUtil
{
    static readonly Encoding StrictUtf8 = new UTF8Encoding(false, throwOnInvalidBytes: true);

    /// The encoding of texts from older tools and servers.
    internal static readonly Encoding GB2312 = CodePagesEncodingProvider.Instance.GetEncoding(936)!;

    public static void CreateDirectory([UserPath] string fullPath)
    {
        if (Directory.Exists(fullPath)) return;
        try
        {
            var path = fullPath.Replace('\\', '/');
            if (path.Contains('/')) Directory.CreateDirectory(path);
        }
        catch (Exception e) { Log.Error("CreateDirectory Error: " + e.Message); }
    }

    public static void DeleteDirectory([UserPath] string path, bool removeSelf)
    {
        var folder = new DirectoryInfo(path);
        if (!folder.Exists) { Log.Warn("DeleteDirectory: path not existed: " + path); return; }
        folder.Attributes = FileAttributes.Normal;
        foreach (var file in folder.GetFiles()) file.Delete();
        foreach (var child in folder.GetDirectories()) child.Delete(true);
        if (removeSelf) folder.Delete();
    }

    public static void CopyDirectory([OwnPath] string sourPath, [UserPath] string destPath) => TryCopy(sourPath, destPath);

    /// The source stays where it is when not everything could be copied.
    public static void MoveDirectory([UserPath] string sourPath, [UserPath] string destPath)
    {
        if (TryCopy(sourPath, destPath)) Directory.Delete(sourPath, true);
    }

    static bool TryCopy(string from, string to)
    {
        try { Copy(from, to); return true; }
        catch (Exception e) { Log.Error("CopyDirectory Error: " + e.Message); return false; }
    }

    static void Copy(string from, string to)
    {
        var files = Directory.GetFiles(from);
        var folders = Directory.GetDirectories(from);                // read first: the target may lie inside
        Directory.CreateDirectory(to);
        foreach (var file in files) File.Copy(file, Path.Combine(to, Path.GetFileName(file)), true);
        foreach (var folder in folders) Copy(folder, Path.Combine(to, Path.GetFileName(folder)));
    }

    public static string? GetDirectoryName(string path) => path.LastIndexOf('.') > 0 ? Path.GetDirectoryName(path) : path;

    public static void WriteFile([UserPath] string Path, string content, bool bAppend)
    {
        using var writer = new StreamWriter(Path, bAppend, new UTF8Encoding(false));
        writer.WriteLine(content);
    }

    public static string ReadFile([OwnPath] string Path)
    {
        if (!File.Exists(Path)) return "不存在相应的目录";
        var bytes = File.ReadAllBytes(Path);
        try { return StrictUtf8.GetString(bytes); }
        catch (DecoderFallbackException) { return GB2312.GetString(bytes); }
    }

    public static void FileCopy([OwnPath] string OrignFile, [UserPath] string NewFile) => File.Copy(OrignFile, NewFile, true);

    public static void DeleteFile([UserPath] string Path) { if (File.Exists(Path)) File.Delete(Path); }

    public static void FileMove([UserPath] string OrignFile, [UserPath] string NewFile)
    {
        if (!File.Exists(OrignFile)) { Log.Warn("OrignFile No Exist :" + OrignFile); return; }
        File.Move(OrignFile, NewFile, true);
    }

    public static void DeleteFileByDay([UserPath] string filePath, int days)
    {
        var folder = new DirectoryInfo(filePath);
        if (!folder.Exists) return;
        var oldest = DateTime.UtcNow.AddDays(-days);
        foreach (var file in folder.GetFiles())
            try
            {
                if (file.CreationTimeUtc < oldest) file.Delete();
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException) { Log.Warn(e.Message); }
    }
}
