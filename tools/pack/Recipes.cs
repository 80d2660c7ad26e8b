namespace Pack;

/// What the recipes make. Each is kept for all folders that are packed, and made anew only when the code that it runs has changed.
public static class Recipes
{
    /// Older ones belong to code that is hardly coming back.
    const int Kept = 12;

    public static IEnumerable<Type> All => typeof(Recipe).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(Recipe)) && !type.IsAbstract);

    static string Store => Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "hunt-tools", "recipes");

    /// The folders that hold the files of all recipes.
    public static IReadOnlyList<string> Make()
    {
        var folders = new System.Collections.Concurrent.ConcurrentBag<string>();
        Parallel.ForEach(All, recipe => folders.Add(Make(recipe)));
        return [.. folders.Order(StringComparer.Ordinal)];
    }

    /// The names stay: readers look at what is in a file.
    static byte[] Pack(string path, byte[] bytes) => Path.GetExtension(path) switch
    {
        ".wav" => Vorbis.Pack(bytes, Path.GetFileName(path).StartsWith("sound_env_", StringComparison.Ordinal) ? Vorbis.Noise : Vorbis.Notes),
        ".png" => Plain(Picture.Read(bytes)).Pack(),
        _ => bytes,
    };

    /// Fewer shades than anybody sees: a tenth less to download.
    static Picture Plain(Picture picture)
    {
        const int Step = 4;
        for (int i = 0; i < picture.Pixels.Length; i++)
            if (i % 4 != 3) picture.Pixels[i] = (byte)Math.Min(255, (picture.Pixels[i] + Step / 2) / Step * Step);
        return picture;
    }

    static string Make(Type recipe)
    {
        string all = Path.Combine(Store, recipe.Name), folder = Path.Combine(all, CodeStamp.Of(recipe, typeof(Recipes), typeof(Vorbis)));
        if (Directory.Exists(folder)) return folder;

        // Several tools may run at once: whole folders appear, or none.
        string making = $"{folder}.{Environment.ProcessId}.{Environment.CurrentManagedThreadId}";
        Directory.CreateDirectory(making);
        foreach (var (path, bytes) in ((Recipe)Activator.CreateInstance(recipe)!).Make())
        {
            string file = Path.Combine(making, path);
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            File.WriteAllBytes(file, Pack(path, bytes));
        }
        try { Directory.Move(making, folder); }
        catch (IOException) when (Directory.Exists(folder)) { Directory.Delete(making, recursive: true); }
        foreach (var old in new DirectoryInfo(all).GetDirectories().OrderByDescending(d => d.CreationTimeUtc).Skip(Kept))
            try { old.Delete(recursive: true); }
            catch (IOException) { }                 // another tool reads or deletes it
        return folder;
    }
}
