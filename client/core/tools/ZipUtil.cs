/*
 * Packs files and folders into zip archives and unpacks them, with entry names in UTF-8 and an
 * optional password. The packing methods gather pairs of path and entry name for Write, which
 * builds the archive in a side file and moves it over the target. Unpacking goes through Open and
 * then Extract, which decides where an entry may land. Packing, UnZipFile and UnZipStream do their
 * work inside Guarded, which turns an exception into a log line; the two coroutines run outside
 * it, so there an exception reaches whoever advances them.
 */
using System.Collections;
using System.Text;
using ICSharpCode.SharpZipLib.Zip;
using Archive = ICSharpCode.SharpZipLib.Zip.ZipFile;

namespace Client;

/// Zip archives with optional passwords. Failures are logged, not thrown.
public static class ZipUtil
{
    const int BestCompression = 9, DefaultCompression = 6;

    // ---- packing

    public static void ZipFile([UserPath] string filePath, [UserPath] string zipPath, string? password, bool bDeleteFile, Action? callback)
    {
        Guarded("ZipFile", () =>
        {
            if (!File.Exists(filePath)) { Log.Error("不存在的文件：" + filePath); return; }
            // Without a separator LastIndexOfAny gives -1, so the slice starts at 0 and keeps the
            // whole string; "a/b.txt" gives "b.txt".
            var name = filePath[(filePath.LastIndexOfAny(['\\', '/']) + 1)..];
            Write(zipPath, [(filePath, name)], password, BestCompression);
            // Reached once Write has succeeded, since an exception leaves the lambda first. If
            // both paths are equal, the archive has already taken the source's place and deleting
            // would destroy it.
            if (bDeleteFile && filePath != zipPath) File.Delete(filePath);
        });
        // Runs after a failure or a missing file too, so it signals the end of the attempt and not
        // its success.
        callback?.Invoke();
    }

    public static void ZipFiles([UserPath] string zipPath, [OwnPath] IEnumerable<string> filenames, string? password, Action? callback)
    {
        // The query is lazy: File.Exists is asked when Write reaches a path, and missing files are
        // left out without a log line.
        Guarded("ZipFile", () => Write(zipPath,
            filenames.Where(File.Exists).Select(f => (f, ZipEntry.CleanName(f))), password, BestCompression));
        callback?.Invoke();
    }

    public static void ZipDir([OwnPath] string dirPath, [UserPath] string zipPath, string? password, bool bDeleteDir)
    {
        if (!Directory.Exists(dirPath)) { Log.Error("不存在的文件夹：" + dirPath); return; }
        if (zipPath == dirPath) { Log.Error("相同的zipPath路径：" + zipPath); return; }
        Guarded("ZipDir", () =>
        {
            // Ordinal order puts a folder before what it holds. The listing is done before Write
            // creates its side file, so a target inside dirPath packs neither that nor the old
            // archive. Folders get a trailing slash, which tells Write that there is no content to
            // copy: sub/x.txt yields "sub/" and "sub/x.txt".
            var content = Directory.GetFileSystemEntries(dirPath, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal)
                .Where(path => Path.GetFullPath(path) != Path.GetFullPath(zipPath))
                .Select(path => (path, Path.GetRelativePath(dirPath, path).Replace('\\', '/') + (Directory.Exists(path) ? "/" : ""))).ToList();
            Write(zipPath, content, password, DefaultCompression);
        });
    }

    /// Writes beside the target and then replaces it, so that a failure costs neither the old archive nor a file that packs itself.
    static void Write(string zipPath, IEnumerable<(string path, string name)> content, string? password, int level)
    {
        if (Path.GetDirectoryName(zipPath) is { Length: > 0 } folder) Directory.CreateDirectory(folder);
        var side = zipPath + ".tmp";
        try
        {
            // This block has to close before the move: disposing the stream writes the archive's
            // directory and releases the file.
            using (var zip = new ZipOutputStream(File.Create(side), StringCodec.FromEncoding(Encoding.UTF8)))
            {
                zip.SetLevel(level);
                if (!string.IsNullOrEmpty(password)) zip.Password = password;
                foreach (var (path, name) in content)
                {
                    zip.PutNextEntry(new ZipEntry(name) { DateTime = File.GetLastWriteTime(path), IsUnicodeText = true });
                    if (!name.EndsWith('/'))
                    {
                        using var file = File.OpenRead(path);
                        file.CopyTo(zip);
                    }
                    zip.CloseEntry();
                }
            }
            // Once moved, the side file is gone and the delete below does nothing; after a failure
            // that delete clears the partial archive.
            File.Move(side, zipPath, true);
        }
        finally { File.Delete(side); }
    }

    // ---- unpacking

    /// Replaces the target folder, once everything has been read: a damaged archive leaves the old contents.
    public static void UnZipFile([OwnPath] string zipPath, [UserPath] string dirPath, string? password, bool bDeleteZip, Func<string, string>? fileNameFunc = null)
    {
        if (!File.Exists(zipPath)) { Log.Error("不存在的Zip：" + zipPath); return; }
        Guarded("UnZipFile", () =>
        {
            // Without the trim, "out/" would put the side folder inside the target, which is
            // deleted before the move.
            var side = Path.TrimEndingDirectorySeparator(Path.GetFullPath(dirPath)) + ".unzip";
            // Leftovers of an interrupted run would otherwise end up among the new contents.
            if (Directory.Exists(side)) Directory.Delete(side, true);
            try
            {
                using (var zip = Open(File.OpenRead(zipPath), password)) ExtractAll(zip, side, fileNameFunc);
                if (Directory.Exists(dirPath)) Directory.Delete(dirPath, true);
                Directory.Move(side, dirPath);
                // The archive may have lain inside dirPath and gone with the old contents;
                // File.Delete throws if the folder of its path is missing.
                if (bDeleteZip && File.Exists(zipPath)) File.Delete(zipPath);
            }
            finally { if (Directory.Exists(side)) Directory.Delete(side, true); }
        });
    }

    /// <summary>
    /// Writes straight into dirPath: files of the same name are overwritten, others stay, and a
    /// failure leaves what was extracted so far. The stream is closed with the archive.
    /// </summary>
    public static void UnZipStream(Stream stream, [UserPath] string dirPath, string? password, Func<string, string>? fileNameFunc = null) =>
        Guarded("UnZipStream", () =>
        {
            using var zip = Open(stream, password);
            ExtractAll(zip, dirPath, fileNameFunc);
        });

    /// One entry a frame.
    public static IEnumerator UnZipFileCoro([OwnPath] string zipPath, [UserPath] string dirPath, string? password, bool bDeleteZip,
        Action<float>? callback, Action<string>? errorCallback, Func<string, string>? fileNameFunc = null)
    {
        // As an iterator, the method does nothing, not even this check, until it is first
        // advanced.
        if (!File.Exists(zipPath))
        {
            Log.Error("不存在的Zip：" + zipPath);
            errorCallback?.Invoke("不存在的Zip：" + zipPath);
            yield break;
        }
        using (var zip = Open(File.OpenRead(zipPath), password))
        {
            Directory.CreateDirectory(dirPath);
            for (var i = 0; i < zip.Count; i++)
            {
                Extract(zip, zip[i], dirPath, fileNameFunc);
                // Reports the share before this entry: four entries give 0, .25, .5 and .75, and 1
                // follows once the archive is closed and perhaps deleted.
                callback?.Invoke((float)i / zip.Count);
                yield return null;
            }
        }
        if (bDeleteZip) File.Delete(zipPath);
        callback?.Invoke(1);
    }

    public static IEnumerator UnZipStreamCoro(Stream stream, [UserPath] string dirPath, string? password,
        Action<float>? callback, Action<string>? errorCallback, Func<string, string>? fileNameFunc = null)
    {
        using (var zip = Open(stream, password))
        {
            Directory.CreateDirectory(dirPath);
            for (var i = 0; i < zip.Count; i++)
            {
                Extract(zip, zip[i], dirPath, fileNameFunc);
                // Counts this entry as done but leaves out the last, so that 1 is reported once,
                // after closing: four entries give .25, .5, .75 and then 1.
                if (i + 1 < zip.Count) callback?.Invoke((i + 1f) / zip.Count);
                yield return null;
            }
        }
        callback?.Invoke(1);
    }

    static Archive Open(Stream stream, string? password)
    {
        // The archive owns the stream from here on, so disposing it closes the caller's stream
        // too.
        var zip = new Archive(stream, leaveOpen: false, StringCodec.FromEncoding(Encoding.UTF8));
        if (!string.IsNullOrEmpty(password)) zip.Password = password;
        return zip;
    }

    static void ExtractAll(Archive zip, string dirPath, Func<string, string>? fileNameFunc)
    {
        // Needed for an archive without entries as well: UnZipFile then moves this folder into
        // place.
        Directory.CreateDirectory(dirPath);
        foreach (ZipEntry entry in zip) Extract(zip, entry, dirPath, fileNameFunc);
    }

    /// A small archive can hold any number of zeros.
    const long MostUnpacked = 1L << 30;

    static void Extract(Archive zip, ZipEntry entry, string dirPath, Func<string, string>? fileNameFunc)
    {
        // The callback renames files, not folders, and its answer goes through the same path check
        // as a stored name.
        var name = entry.IsFile && fileNameFunc is not null ? fileNameFunc(entry.Name) : entry.Name;
        var root = Path.GetFullPath(dirPath);
        var path = Path.GetFullPath(Path.Combine(root, name.Replace('\\', '/')));
        // The separator at the end matters: with root /a/out, the entry "../out2/x" becomes
        // /a/out2/x, which begins with "/a/out" but not with "/a/out/". An absolute name replaces
        // the root in Path.Combine and fails here as well.
        if (!path.StartsWith(Path.TrimEndingDirectorySeparator(root) + Path.DirectorySeparatorChar, StringComparison.Ordinal))
        {
            Log.Error($"Zip entry leaves its folder, skipped: {name}");
            return;
        }
        if (!entry.IsFile) { Directory.CreateDirectory(path); return; }
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        using var source = zip.GetInputStream(entry);
        using var file = File.Create(path);
        var buffer = new byte[1 << 16];
        // Counts the bytes really unpacked from this entry, whatever size the archive states. The
        // test comes before the block is written, so exactly 1,073,741,824 bytes pass and one more
        // throws.
        long written = 0;
        for (int count; (count = source.Read(buffer)) > 0; file.Write(buffer, 0, count))
            if ((written += count) > MostUnpacked) throw new InvalidDataException($"{name} is longer than {MostUnpacked} bytes");
    }

    static void Guarded(string what, Action action)
    {
        // The caller learns nothing of a failure; `what` merely labels the log line.
        try { action(); }
        catch (Exception e) { Log.Error($"{what} Exception: {e.Message}"); }
    }
}
