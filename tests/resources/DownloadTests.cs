using Peers;

namespace Tests;

public class DownloadTests
{
    static PackedGame Game()
    {
        var game = new PackedGame(
            ("common/art/Rock.prefab", "object Rock"),
            ("lobby/bundles/window/Login.prefab", "object Login\n  object Stone from=Rock"),
            ("lua/Hello.lua", "return 1")).Pack();
        Directory.Delete(Path.Combine(game.Out, "StreamingAssets"), recursive: true);      // nothing is shipped
        return game;
    }

    const string Md5Name = "asset/debug_1.0.1_FileSystemMd5.dorv", CatalogName = "asset/debug_1.0.1_FileSystem.dorv";

    static string Served(PackedGame game, string package) =>
        "asset/" + Path.GetRelativePath(Path.Combine(game.Server, "asset"), Directory.GetFiles(Path.Combine(game.Server, "asset"), package + "_md5_*", SearchOption.AllDirectories).Single());

    static GameObject? Login(PackedGame game) => game.World.Wait(ResLoader.LoadPrefabInstanceAsync("Login_prefab"));

    [Fact]
    public void An_empty_cache_fills_and_the_second_start_downloads_nothing()
    {
        using var game = Game();
        using var server = new ContentServer(game.Server);
        game.Start(server.Url);
        Assert.NotNull(Login(game)!.transform.Find("Stone"));
        Assert.Equal("return 1", StreamMgr.Need().GetLuaAsset("Hello")!.text);
        var files = game.Cached;
        Assert.Equal(5, files.Length);                              // catalogue, key map, window, art, scripts

        server.Requests.Clear();
        game.Start(server.Url);
        Assert.NotNull(Login(game));
        Assert.Equal([Md5Name], server.Requests);
        Assert.Equal(files, game.Cached);
    }

    [Theory]
    [InlineData(Fault.Refuse)]
    [InlineData(Fault.Truncate)]
    [InlineData(Fault.AlterByte)]
    [InlineData(Fault.HtmlPage)]
    [InlineData(Fault.NotFound)]
    public void What_arrives_damaged_is_fetched_again(Fault fault)
    {
        using var game = Game();
        using var server = new ContentServer(game.Server);
        server.Fail(CatalogName, fault, 2);
        game.Start(server.Url);
        server.Fail(Served(game, "lobby/bundles/window"), fault, 2);
        Assert.NotNull(Login(game)!.transform.Find("Stone"));
        Assert.DoesNotContain(game.Cached, name => !AssetBundleFileInfo.IsMd5Text(name!));
        foreach (string name in game.Cached) Assert.Equal(name, Util.GetFileMd5FromStream(Path.Combine(game.Cache, name)));
    }

    [Fact]
    public void A_package_that_never_arrives_ends_the_wait()
    {
        using var game = Game();
        using var server = new ContentServer(game.Server);
        game.Start(server.Url);
        server.Fail(Served(game, "lobby/bundles/window"), Fault.NotFound);
        Assert.Null(Login(game));
        Assert.Equal(0, AssetBundleCatalogMgr.Need().FindInfo("lobby/bundles/window.assetbundle")!.retryCount);
    }

    /// The frame waits for it, and a script may ask for any number.
    [Fact]
    public void A_text_that_is_not_there_is_asked_for_a_few_times()
    {
        using var world = new TestWorld();
        Assert.Null(AssetBundleCatalogMgr.SyncHttpText(Path.Combine(Folders.Persistent, "nothing"), "", 30));
        Assert.InRange(world.LogEntries.Count(entry => entry.Message.StartsWith("SyncHttp error:", StringComparison.Ordinal)), 2, 9);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]          // a sound package, but another one: a script has written it there
    public void A_damaged_file_in_the_cache_is_found_and_fetched_anew(bool another)
    {
        using var game = Game();
        using var server = new ContentServer(game.Server);
        game.Start(server.Url);
        Assert.NotNull(Login(game));
        byte[] art = File.ReadAllBytes(Path.Combine(game.Server, Served(game, "common/art")));
        foreach (string name in game.Cached)
        {
            string path = Path.Combine(game.Cache, name);
            var bytes = File.ReadAllBytes(path);
            bytes[bytes.Length / 2] ^= 1;
            File.WriteAllBytes(path, another ? art : bytes[..^1]);
        }
        game.Start(server.Url);
        Assert.NotNull(Login(game)!.transform.Find("Stone"));
        foreach (string name in game.Cached) Assert.Equal(name, Util.GetFileMd5FromStream(Path.Combine(game.Cache, name)));
    }

    /// Whatever a kill leaves behind (half a file under its temporary name) is gone after the next start.
    [Fact]
    public void A_start_after_a_kill_ends_with_the_same_files()
    {
        using var game = Game();
        using var server = new ContentServer(game.Server);
        game.Start(server.Url);
        Assert.NotNull(Login(game));
        var files = game.Cached;
        foreach (string name in files)
        {
            string path = Path.Combine(game.Cache, name);
            File.WriteAllBytes(Path.Combine(game.Cache, "tmp_" + name), File.ReadAllBytes(path)[..10]);
            File.WriteAllBytes(Path.Combine(game.Cache, $"tmp_{name}.1234.part"), [1]);
            File.Delete(path);
        }
        game.Start(server.Url);
        Assert.NotNull(Login(game));
        Assert.Equal(files, game.Cached);
    }

    /// An answer that names a path, and a page of a gateway, are no MD5; nothing is written outside the cache.
    [Theory]
    [InlineData("../../../escape")]
    [InlineData("<html>sign in</html>")]
    [InlineData("0123456789abcdef0123456789abcdef")]
    public void What_is_no_MD5_names_no_file(string answer)
    {
        using var game = Game();
        File.WriteAllText(Path.Combine(game.Server, Md5Name), answer);
        using var server = new ContentServer(game.Server);
        game.Start(server.Url);
        Assert.Empty(game.Cached);
        Assert.DoesNotContain(CatalogName, server.Requests);
        Assert.Contains(game.World.LogEntries, e => e.Message == "catalog file not found");
    }

    [Fact]
    public void A_catalogue_can_name_no_file_outside_the_cache()
    {
        using var game = Game().Start();
        string escape = Path.Combine(Path.GetDirectoryName(game.Cache)!, "escape");
        foreach (var (name, md5) in new[] { ("a.assetbundle", "../escape"), ("../a.assetbundle", new string('A', 32)), ("/a.assetbundle", new string('A', 32)) })
        {
            var info = new AssetBundleFileInfo { fileName = name, md5 = md5 };
            info.fileNameWithMd5 = info.GetFileNameWithMd5();
            File.WriteAllText(escape, "x");
            Assert.Null(game.World.Wait(info.LoadAsync()));
            Assert.Equal((EDwnloadStatus.LoadFailed, null), (info.dwnloadStatus, info.webRequest));
        }
    }

    [Fact]
    public void A_scene_that_did_not_arrive_can_be_tried_again()
    {
        using var game = Game();
        game.Write("scenes/Pond.scene", "object Stone from=Rock");
        game.Pack();
        Directory.Delete(Path.Combine(game.Out, "StreamingAssets"), recursive: true);
        using var server = new ContentServer(game.Server);
        game.Start(server.Url);
        server.Fail("", Fault.NotFound);
        Load();
        Assert.Equal("test", game.World.World.Scene.Name);
        Assert.Contains(game.World.LogEntries, e => e.Message == "加载场景失败:Pond_zerin");
        server.Heal();
        Load();
        Assert.Equal("Pond", game.World.World.Scene.Name);

        void Load()
        {
            var load = ResLoader.LoadSceneAsync("Pond")!;
            game.World.Until(() => !load.KeepWaiting, "the scene");
        }
    }

    /// Enciphered packages are copied into the cache at the start; the server stands in for a copy that isn't sound.
    [Fact]
    public void A_damaged_shipped_package_comes_from_the_server()
    {
        using var game = new PackedGame(("lua/Hello.lua", "return 1")).Pack();
        string shipped = Directory.GetFiles(Path.Combine(game.Out, "StreamingAssets", "LocalAssets"), "lua_md5_*").Single();
        File.WriteAllBytes(shipped, File.ReadAllBytes(shipped)[..^1]);
        using var server = new ContentServer(game.Server);
        game.Start(server.Url);
        Assert.Equal("return 1", StreamMgr.Need().GetLuaAsset("Hello")!.text);
    }

    /// What the last start downloaded is newer than what was shipped with it, but not than what an update ships.
    [Fact]
    public void An_updated_client_begins_with_its_own_packages()
    {
        using var game = new PackedGame(("lua/Hello.lua", "return 1")).Pack();
        string shipped = Path.Combine(game.Out, "StreamingAssets"), first = Path.Combine(game.Out, "first");
        Directory.Move(shipped, first);
        game.Write("lua/Hello.lua", "return 2");
        game.Pack();
        Directory.Delete(shipped, recursive: true);
        Directory.Move(first, shipped);
        using (var server = new ContentServer(game.Server)) game.Start(server.Url, .002);
        Assert.Equal("return 2", StreamMgr.Need().GetLuaAsset("Hello")!.text);
        game.Start();
        Assert.Equal("return 2", StreamMgr.Need().GetLuaAsset("Hello")!.text);

        game.Write("lua/Hello.lua", "return 3");
        game.Pack().Start();
        Assert.Equal("return 3", StreamMgr.Need().GetLuaAsset("Hello")!.text);
    }

    [Fact]
    public void The_loading_screen_waits_for_what_a_scene_needs_first()
    {
        using var game = Game();
        game.Write("scenes/Pond.scene", "object Stone from=Rock");
        game.Write("common/bundles/config/Pond.txt", "Login_prefab|3.5\nLater_prefab|25\n");
        game.Write("later/Later.prefab", "object Later");
        game.Pack();
        Directory.Delete(Path.Combine(game.Out, "StreamingAssets"), recursive: true);
        using var server = new ContentServer(game.Server);
        game.Start(server.Url);
        server.Fail(Served(game, "lobby/bundles/window"), Fault.Stall, 1);

        var wait = new AssetListDwnloader();
        wait.LoadAssetList("Pond");
        Assert.Equal(["common/art.assetbundle", "lobby/bundles/window.assetbundle", "scenes/pond.assetbundle"], wait.mABCacheInfoList.Select(i => i.fileName).Order());
        wait.DwnloadStart();
        Assert.False(wait.IsAllFinished());
        game.World.Until(() => !((IWait)wait).KeepWaiting, "the scene's packages");
        Assert.Equal(1, wait.percent);
        Assert.All(wait.mABCacheInfoList, info => Assert.True(info.IsABExistInDisk()));
    }
}
