using Pack;

namespace Tests;

/// A small game in packages: its own content, folders and world. `Restart` is the next start on the same machine.
sealed class PackedGame : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("game").FullName;

    public PackedGame(params (string File, string Text)[] files)
    {
        Classes.Add(typeof(Fish).Assembly);
        Write("builtin/channel.txt", "debug");
        Write("builtin/localversion.txt", "1.0.1");
        Write("builtin/cdn.txt", "http://127.0.0.1:9/");
        foreach (var (file, text) in files) Write(file, text);
    }

    public string Content => Path.Combine(folder, "content");
    public string Out => Path.Combine(folder, "out");
    public string Cache => Path.Combine(folder, "user", "___Cache");
    public string Server => Path.Combine(Out, "server");
    public TestWorld World { get; private set; } = null!;

    public void Write(string file, string text)
    {
        string path = Path.Combine(Content, file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }

    public void Write(string file, byte[] bytes)
    {
        Write(file, "");
        File.WriteAllBytes(Path.Combine(Content, file), bytes);
    }

    public PackedGame Pack()
    {
        var result = Packer.Run(Content, Out, withRecipes: false);
        Assert.Empty(result.Problems);
        return this;
    }

    /// Up to the catalogue, with a scene to load things in. Short frames leave a server on a busy machine time to answer.
    public PackedGame Start(string? cdn = null, double frame = 1 / 60.0)
    {
        World?.Dispose();
        World = new TestWorld(frame);
        Folders.Data = Out;
        Folders.Persistent = Path.Combine(folder, "user");
        BuiltIn.Reset();
        if (cdn is not null) BuiltIn.Put("cdn", cdn);
        GlobalObject.Initialize();
        var boot = GlobalObject.Need().StartRoutine(AssetBundleCatalogMgr.Need().LoadFileSystem())!;
        World.Until(() => boot.IsOver, "the catalogue");
        NewScene();
        return this;
    }

    public void NewScene()
    {
        var change = World.World.ChangeScene("test", () => World.BareScene());
        World.Until(() => change.IsDone, "the scene");
    }

    public string[] Cached => Directory.Exists(Cache) ? [.. Directory.GetFiles(Cache).Select(Path.GetFileName).Order()!] : [];

    public void Dispose()
    {
        World?.Dispose();
        Folders.Reset();
        Directory.Delete(folder, recursive: true);
    }
}
