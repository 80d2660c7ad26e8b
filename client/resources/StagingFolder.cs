namespace Client;

/// The installer's own folder inside of an installation. By it one knows that a game was installed there; who works there has
/// locked it; and copies lie in it until all of them can take their places.
sealed class StagingFolder : IDisposable
{
    const string Name = ".installer", Copy = ".copy";

    readonly string root, folder;
    readonly FileStream turn;
    readonly bool isNew;
    int copies;

    /// Something lies there that no installer has brought.
    public static bool IsStrange(string root) => Directory.Exists(root) && !Directory.Exists(Path.Combine(root, Name))
        && Directory.EnumerateFileSystemEntries(root, "*", new EnumerationOptions { IgnoreInaccessible = true, AttributesToSkip = 0 }).Any();

    public StagingFolder(string root)
    {
        (this.root, folder) = (root, Path.Combine(root, Name));
        string door = Path.Combine(folder, "lock");
        InstalledFiles.CheckWay(root, door);
        isNew = !Directory.Exists(folder);
        Directory.CreateDirectory(folder);
        try { turn = new FileStream(door, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None, 1, FileOptions.DeleteOnClose); }
        catch (IOException e) when (File.Exists(door)) { throw new InstalledFiles.OccupiedException(e.Message); }
        try { Sweep(); }
        catch
        {
            turn.Dispose();
            throw;
        }
    }

    /// What an attempt has left behind, and a run that was cut off.
    public void Sweep()
    {
        foreach (string copy in Directory.GetFiles(folder, "*" + Copy)) File.Delete(copy);
    }

    /// Where nothing lies yet.
    string Free => Path.Combine(folder, Interlocked.Increment(ref copies) + Copy);

    public string Lay(string file)
    {
        string copy = Free;
        File.Copy(file, copy);
        return copy;
    }

    /// It takes its place again by `InstalledFiles.TakePlace`.
    public string TakeAside(string file)
    {
        string aside = Free;
        File.Move(file, aside);
        return aside;
    }

    /// Where nothing was installed nothing is left.
    public void Dispose()
    {
        try
        {
            Sweep();
            turn.Dispose();
            if (!isNew || Directory.EnumerateFileSystemEntries(root).Skip(1).Any()) return;
            Directory.Delete(folder);
            Directory.Delete(root);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { Log.Warn($"{folder} can't be cleaned up: {e.Message}"); }
    }
}
