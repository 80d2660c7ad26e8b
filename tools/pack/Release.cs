using System.Runtime.InteropServices;
using System.Text;
using System.Text.Json;

namespace Pack;

/// Lays a published client on a content server: a list of its files for each system and processor, and each file packed
/// under the name of its MD5, so that what two versions share lies there once.
public static class Release
{
    const string Packed = ".lzma", List = ".dorv";

    /// Not for the packer of content to clean up.
    public static bool Owns(string assets, string file) => file.EndsWith(Packed, StringComparison.Ordinal)
        || file.EndsWith(List, StringComparison.Ordinal) && Path.GetDirectoryName(Path.GetDirectoryName(file)) == Path.GetFullPath(assets);

    public static int Run(string published, string served)
    {
        if (NameOf(published) is not { } game)
        {
            Console.Error.WriteLine($"There is no published client in \"{published}\"");
            return 2;
        }
        string assets = Path.Combine(served, "asset"), channel = TextAsset.Decode(File.ReadAllBytes(Path.Combine(published, "builtin", "channel.txt"))).Trim();
        File.WriteAllText(Path.Combine(published, "StreamingAssets", channel + ".gamename"), game);        // its installer looks for the same system

        var files = FilesOf(published).Order(StringComparer.Ordinal).Select(path => (Path: path, Md5: Util.GetFileMd5FromStream(Path.Combine(published, path)))).ToList();
        Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(assets, game))!);
        Parallel.ForEach(files.DistinctBy(file => file.Md5).Where(file => !File.Exists(Path.Combine(assets, file.Md5 + Packed))), file =>
        {
            string target = Path.Combine(assets, file.Md5 + Packed);
            StandalonePkg.CompressFileLZMA(File.OpenRead(Path.Combine(published, file.Path)), target + ".part");
            File.Move(target + ".part", target, overwrite: true);
        });

        var list = new StringBuilder("localFilePath\tmd5\tsize\n");
        foreach (var (path, md5) in files) list.Append($"{path}\t{md5}\t{new FileInfo(Path.Combine(published, path)).Length}\n");
        File.WriteAllText(Path.Combine(assets, game + List), list.ToString());
        DeleteForgotten(assets);

        // By this an older client learns that there is a newer one.
        Directory.CreateDirectory(Path.Combine(served, channel));
        File.Copy(Path.Combine(published, "builtin", "localversion.txt"), Path.Combine(served, channel, "version.dorv"), overwrite: true);
        Console.WriteLine($"{game}: {files.Count} files");
        return 0;
    }

    /// "linux-x64/desktop": the system that it was published for, and the program.
    static string? NameOf(string published)
    {
        if (!Directory.Exists(published) || Directory.GetFiles(published, "*.deps.json") is not [var description, ..]) return null;
        using var json = JsonDocument.Parse(File.ReadAllBytes(description));
        string target = json.RootElement.GetProperty("runtimeTarget").GetProperty("name").GetString()!;
        string system = target.Contains('/') ? target[(target.IndexOf('/') + 1)..] : RuntimeInformation.RuntimeIdentifier;
        return $"{system}/{Path.GetFileName(description)[..^".deps.json".Length]}";
    }

    /// Without the tools' own notes, which begin with a dot.
    static IEnumerable<string> FilesOf(string folder) => Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories)
        .Select(file => Path.GetRelativePath(folder, file).Replace('\\', '/')).Where(path => !path.Split('/').Any(part => part.StartsWith('.')));

    /// What no list names any more.
    static void DeleteForgotten(string assets)
    {
        string all = string.Concat(Directory.GetFiles(assets, "*" + List, SearchOption.AllDirectories).Where(file => Owns(assets, Path.GetFullPath(file))).Select(File.ReadAllText));
        foreach (string file in Directory.GetFiles(assets, "*" + Packed))
            if (!all.Contains(Path.GetFileNameWithoutExtension(file), StringComparison.Ordinal)) File.Delete(file);
    }
}
