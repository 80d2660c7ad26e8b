using Peers;

namespace Tests;

/// What the client learns and fetches from the content server beside what it needs at once.
public class AheadTests
{
    static PackedGame Game()
    {
        var game = new PackedGame(
            ("loading/bundles/Tip.txt", "tip"), ("lobby/bundles/window/Shop.prefab", "object Shop"),
            ("lists/ZERER_Lobby.txt", "Shop_prefab|3\nRock_prefab|5"), ("common/art/Rock.prefab", "object Rock"), ("other/Never.txt", "x")).Pack();
        Directory.Delete(Path.Combine(game.Out, "StreamingAssets"), recursive: true);
        return game;
    }

    static bool IsLocal(string package) => AssetBundleCatalogMgr.Need().FindInfo(package + ".assetbundle")!.IsABExistInDisk();

    [Fact]
    public void While_the_login_runs_the_lobby_is_fetched()
    {
        using var game = Game();
        using var server = new ContentServer(game.Server);
        game.Start(server.Url);
        LevelStartor.Need().domain = LevelStartor.EDomain.Login;
        var catalog = AssetBundleCatalogMgr.Need();
        catalog.StartBackgroundLoad();
        game.World.Until(() => IsLocal("loading/bundles"), "the loading list");
        Assert.DoesNotContain(server.Requests, path => path.Contains("window"));
        game.World.Until(() => game.World.LogEntries.Any(e => e.Message == "All asset dwnload finished"), "the end of the list");
        game.World.Until(() => IsLocal("common/art"), "the last package, when nothing is left to ask for");
        Assert.DoesNotContain(server.Requests, path => path.Contains("other_md5_"));

        Assert.NotNull(game.World.Wait(ResLoader.LoadPrefabInstanceAsync("Shop_prefab")));
        Assert.True(IsLocal("lobby/bundles/window"));
        Assert.Single(server.Requests, path => path.Contains("window_md5_"));
    }

    /// Minutes on the pier, with nothing shipped.
    [Fact]
    public void From_the_lobby_the_trap_the_bottles_the_windows_and_the_sounds_of_a_hunt_are_fetched_with_all_that_they_need()
    {
        using var server = new ContentServer(RealGame.Served);
        using var game = new RealGame(server: server.Url);
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        game.World.Run(1);
        game.Tap("LoginPanel", "Enter");
        game.Until(() => game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible(), "the lobby");
        game.Until(() => game.World.LogEntries.Any(entry => entry.Message == "All asset dwnload finished"), "the end of the lists");
        game.Until(() => AssetBundleCatalogMgr.Need().mDwnloadingList.Count == 0, "the last of them");
        foreach (string key in (string[])["MOXA_UILoadRoot_prefab", "MOXA_GameView_prefab", "WEKO_UILoadRoot_prefab", "WEKO_GameWindow_prefab", "UIShopWindow_prefab", "UIBagWindow_prefab", "sound_bgm_84_wav"])
        {
            var package = StreamMgr.Need().GetAssetBundleFileInfo(key)!;
            Assert.All(package.depList.Append(package), needed => Assert.False(needed.IsAssetNeedDwnload(), $"{key} lacks {needed.fileName}"));
        }
    }

    [Fact]
    public void The_queue_bounds_how_many_come_at_once()
    {
        using var game = Game();
        using var server = new ContentServer(game.Server);
        game.Start(server.Url);
        var catalog = AssetBundleCatalogMgr.Need();
        var infos = catalog.mInfoList.Where(info => info.IsAssetNeedDwnload()).ToList();
        catalog.mMaxDwnloadingCount = 1;
        Assert.True(catalog.AddDwnloadingFile(infos[0]));
        Assert.False(catalog.AddDwnloadingFile(infos[1]));
        game.World.Until(() => catalog.AddDwnloadingFile(infos[1]), "room in the queue");
        Assert.True(infos[0].IsABExistInDisk());
    }

    [Theory]
    [InlineData("1.0.2", VersionMgr.EUpdateType.Big)]
    [InlineData("1.0.0", VersionMgr.EUpdateType.None)]
    [InlineData("1.0", VersionMgr.EUpdateType.None)]
    [InlineData(" 1.10.0\n", VersionMgr.EUpdateType.Big)]
    [InlineData("0.99.9", VersionMgr.EUpdateType.None)]
    public void A_newer_client_is_told_with_what_is_new_in_it(string served, VersionMgr.EUpdateType update)
    {
        using var game = Game();
        Directory.CreateDirectory(Path.Combine(game.Server, "debug"));
        File.WriteAllText(Path.Combine(game.Server, "debug/version.dorv"), served);
        File.WriteAllText(Path.Combine(game.Server, "debug/updateinfo.dorv"), "新的海域");
        using var server = new ContentServer(game.Server);
        game.Start(server.Url);
        ComponentExtension.RegisterSingleton<VersionMgr>(LevelStartor.Need().gameObject);
        var version = VersionMgr.Need();
        var check = version.StartRoutine(version.CoCheckClientVersion())!;
        game.World.Until(() => check.IsFinished, "the version check");
        Assert.Equal((update, update == VersionMgr.EUpdateType.Big ? "新的海域" : ""), (version.updateType, version.updateInfo));
        game.NewScene();
        Assert.Same(version, VersionMgr.Get());
    }

    [Fact]
    public void A_changed_catalogue_is_noticed()
    {
        using var game = Game();
        using var server = new ContentServer(game.Server);
        game.Start(server.Url);
        var catalog = AssetBundleCatalogMgr.Need();
        Assert.False(catalog.IsCatalogChanged());
        File.WriteAllText(Path.Combine(game.Server, "asset/debug_1.0.1_FileSystemMd5.dorv"), "<html>");
        Assert.False(catalog.IsCatalogChanged());
        File.WriteAllText(Path.Combine(game.Server, "asset/debug_1.0.1_FileSystemMd5.dorv"), new string('A', 32));
        Assert.True(catalog.IsCatalogChanged());
        catalog.StartCheckRemoateCatalogChanged();
        game.World.Until(() => catalog.isCatalogChanged, "the check");
    }
}
