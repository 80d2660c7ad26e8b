using System.Diagnostics;
using Pack;
using Peers;

namespace Tests;

/// A content server with a published game, and a folder to install it in. The game is a script: it leaves a file "started".
sealed class Installation : IDisposable
{
    readonly string home = Directory.CreateTempSubdirectory("install").FullName;

    public Installation()
    {
        Publish(("play.deps.json", """{"runtimeTarget":{"name":".NETCoreApp,Version=v10.0/here"}}"""), ("builtin/channel.txt", "desktop"), ("builtin/localversion.txt", "1.0.1"), ("StreamingAssets/x", ""),
            ("play", "#!/bin/sh\ntouch started\n"), ("play.exe", ""), ("data/sea", "one"));
        Server = new ContentServer(Served);
    }

    public ContentServer Server { get; }
    public string Served => Path.Combine(home, "served");
    public string Assets => Path.Combine(Served, "asset");
    public string List => Path.Combine(Assets, "here", "play.dorv");
    public string Folder => Path.Combine(home, "games", "hunt");
    public string Published => Path.Combine(home, "published");

    public void Publish(params (string Path, string Text)[] files)
    {
        foreach (var (path, text) in files)
        {
            string file = Path.Combine(Published, path);
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            File.WriteAllText(file, text);
        }
        Assert.Equal(0, Release.Run(Published, Served));
    }

    public string Installed(string path) => Path.Combine(Folder, path);
    public string Packed(string path) => Path.Combine(Assets, Util.GetFileMd5FromStream(Path.Combine(Published, path)) + ".lzma");

    /// What differs between the published and the installed game.
    public IEnumerable<string> Wrong => from file in Directory.GetFiles(Published, "*", SearchOption.AllDirectories)
                                        let path = Path.GetRelativePath(Published, file)
                                        where !File.Exists(Installed(path)) || File.ReadAllText(file) != File.ReadAllText(Installed(path))
                                        select path.Replace('\\', '/');

    /// What lies there that nobody published.
    public IEnumerable<string> Strange => Directory.GetFiles(Folder, "*", SearchOption.AllDirectories).Select(file => Path.GetRelativePath(Folder, file))
        .Where(path => path != "started" && !File.Exists(Path.Combine(Published, path)));

    /// Where the installer of this user keeps what it has fetched.
    public string Cache => Path.Combine(home, "user", "___Cache");

    /// One run of the installer, to its end: the started game, or what it tells. "" when all went well.
    public string Run(bool agrees = false, double? patience = null)
    {
        Server.Requests.Clear();
        using var world = new TestWorld();
        StandalonePkg.Patience = patience ?? StandalonePkg.Patience;
        Folders.Data = RealGame.Packed;
        Folders.Shipped = Path.Combine(Published, "StreamingAssets");
        Folders.Persistent = Path.Combine(home, "user");
        BuiltIn.Reset();
        BuiltIn.Put("cdn", Server.Url);
        Game.Install(Folder);
        world.Frame();
        var page = world.World.FindComponent<InstallerPage>()!;
        if (agrees)
        {
            Assert.Equal("继续", page.again!.text);
            page.Begin();
        }
        world.Until(() => world.World.IsQuitting || page.failure!.ActiveSelf, "the installer's end");
        if (!world.World.IsQuitting)
        {
            Assert.Empty(Directory.Exists(Folder) ? Directory.GetFiles(Folder, "*.copy", SearchOption.AllDirectories) : []);         // he may try again and again
            return page.error!.text.Trim();
        }
        page.pkg!.mCurrentProcess!.WaitForExit();
        return "";
    }

    /// The real program at the same work.
    public Process Start()
    {
        string user = Directory.CreateDirectory(Path.Combine(home, App.Identifier)).FullName;
        File.WriteAllText(Path.Combine(user, "___FilePrefs_" + FilePrefs.OVERRIDE_CDN), Server.Url);
        File.WriteAllText(Path.Combine(Assets, "desktop.gamename"), "here/play");
        return Process.Start(new ProcessStartInfo("dotnet", [PlayTests.Program(), "--install", Folder])
        {
            Environment = { ["XDG_DATA_HOME"] = home, ["SDL_VIDEO_DRIVER"] = "offscreen" },
        })!;
    }

    public void Dispose()
    {
        Server.Dispose();
        Directory.Delete(home, recursive: true);
    }
}
