namespace Client;

/// How files get into an installation, and what differs there from system to system.
static class InstalledFiles
{
    public enum System { Windows, Mac, Linux }

    public static System Present => OperatingSystem.IsWindows() ? System.Windows : OperatingSystem.IsMacOS() ? System.Mac : System.Linux;

    /// Where a user's own programs lie, for which nobody needs more rights than his own.
    public static string UsualFolder(System system, string home, string localData) => system switch
    {
        System.Windows => Path.Combine(localData, "Programs", App.Identifier),
        System.Mac => Path.Combine(home, "Applications", App.Identifier),
        _ => Path.Combine(home, ".local", "opt", App.Identifier),
    };

    /// The full path of what the list calls so; none when it would lie elsewhere.
    public static string? PlaceIn(string folder, string path)
    {
        if (path.AsSpan().IndexOfAny(":\0") >= 0) return null;
        string root = Path.GetFullPath(folder);
        if (!Path.EndsInDirectorySeparator(root)) root += Path.DirectorySeparatorChar;          // that of a drive has one
        string full = Path.GetFullPath(root + path.Replace('\\', '/'));
        return full.StartsWith(root, StringComparison.Ordinal) && !Path.EndsInDirectorySeparator(full) ? full : null;
    }

    /// The file that is the game: named like it, on a Mac inside its bundle.
    public static string? ProgramOf(IEnumerable<string> paths, string game, System system)
    {
        string name = game[(game.LastIndexOf('/') + 1)..];
        return system switch
        {
            System.Windows => paths.FirstOrDefault(path => path.Equals(name + ".exe", StringComparison.OrdinalIgnoreCase)),
            System.Mac => paths.FirstOrDefault(path => path.EndsWith(".app/Contents/MacOS/" + name, StringComparison.Ordinal)) ?? paths.FirstOrDefault(path => path == name),
            _ => paths.FirstOrDefault(path => path == name),
        };
    }

    /// Only Linux tells names apart by their case.
    public static StringComparison Names => OperatingSystem.IsLinux() ? StringComparison.Ordinal : StringComparison.OrdinalIgnoreCase;

    /// Files and folders of one name: such a list can't be followed.
    public static bool Collide(string root, IEnumerable<string> places)
    {
        var files = places.ToHashSet(StringComparer.FromComparison(Names));
        return files.Any(place => FoldersOf(root, place).Any(files.Contains));
    }

    /// Those between the two, the innermost first.
    static IEnumerable<string> FoldersOf(string root, string place)
    {
        int end = Path.TrimEndingDirectorySeparator(Path.GetFullPath(root)).Length;
        for (string? folder = Path.GetDirectoryName(place); folder?.Length > end; folder = Path.GetDirectoryName(folder)) yield return folder;
    }

    /// Throws where something stands in the way: the game's files lie in real folders, and replace files only. A link may lead
    /// anywhere.
    public static void CheckWay(string root, string place)
    {
        if ((FoldersOf(root, place).FirstOrDefault(folder => File.Exists(folder) || IsLink(folder)) ?? (Directory.Exists(place) ? place : null)) is { } obstacle)
            throw new ObstacleException(Path.GetRelativePath(root, obstacle));
    }

    public static bool IsLink(string path) => new FileInfo(path).LinkTarget is not null;

    /// In one step.
    public static void TakePlace(string copy, string place)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(place)!);
        File.Move(copy, place, overwrite: true);
    }

    /// Throws where somebody works with the file. Systems refuse to write to a program that runs.
    public static void CheckFree(string place)
    {
        if (!File.Exists(place)) return;
        try { new FileStream(place, FileMode.Open, FileAccess.ReadWrite, FileShare.None).Dispose(); }
        catch (IOException e) { throw new InUseException(e.Message); }
    }

    sealed class InUseException(string message) : IOException(message);
    sealed class ObstacleException(string path) : IOException(path + " is in the way") { public string Path => path; }

    /// Another installer works there.
    public sealed class OccupiedException(string message) : IOException(message);

    public static void MakeRunnable(string program)
    {
        if (OperatingSystem.IsWindows()) return;
        const UnixFileMode run = UnixFileMode.UserExecute | UnixFileMode.GroupExecute | UnixFileMode.OtherExecute;
        if ((File.GetUnixFileMode(program) & run) != run) File.SetUnixFileMode(program, File.GetUnixFileMode(program) | run);
    }

    /// What the player can do about it; "" where nobody knows.
    public static string AdviceFor(Exception fault) => fault switch
    {
        InUseException => "游戏正在运行，请先关闭游戏再重试",
        OccupiedException => "另一个安装程序正在运行，请等它结束",
        ObstacleException { Path: var path } => $"“{path}”占了游戏文件的位置，请先把它移走",
        UnauthorizedAccessException => "没有写入此文件夹的权限，请换一个文件夹",
        IOException { HResult: 28 or unchecked((int)0x80070070) } => "磁盘空间不足，请清理后重试",
        _ => "",
    };
}
