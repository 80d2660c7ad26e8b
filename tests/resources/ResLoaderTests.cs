namespace Tests;

public class ResLoaderTests
{
    static PackedGame Game() => new PackedGame(
        ("common/art/Rock.prefab", "object Rock\n  Fish lives=5"),
        ("common/art/notes.txt", "sand"),
        ("lobby/bundles/window/Login.prefab", "object Login\n  Fish story=notes bait=Rock\n  object Stone from=Rock"),
        ("builtin/main/panel/Box.prefab", "object Box"),
        ("lua/ui/Hello.lua", "return 1"),
        ("scenes/Pond.scene", "object Stone from=Rock\nobject Light"),
        ("scenes/Pond.txt", "Login_prefab|3.5\n")).Pack();

    [Fact]
    public void Without_a_server_everything_comes_from_the_shipped_packages()
    {
        using var game = Game().Start();
        var login = ResLoader.LoadPrefabInstance("Login_prefab")!;
        Assert.Same(LevelStartor.Need().transform, login.transform.Parent);
        Assert.Equal("sand", login.GetComponent<Fish>()!.story!.text);
        Assert.Equal(5, login.transform.Find("Stone")!.GetComponent<Fish>()!.lives);
        Assert.Equal("return 1", StreamMgr.Need().GetLuaAsset("Hello")!.text);
        Assert.Equal("Box", ResLoader.LoadPrefabInstance("Box_prefab")!.Name);
        Assert.NotNull(ResLoader.LoadText("roomInfo_txt"));
        Assert.Empty(from e in game.World.LogEntries where e.Kind is LogKind.Error or LogKind.Exception select e.Message);
    }

    [Fact]
    public void A_miss_is_told_once_and_remembered()
    {
        using var game = Game().Start();
        Assert.Null(ResLoader.TryGetAsset<TextAsset>("nothing_txt"));
        Assert.Null(ResLoader.LoadPrefabInstance("Nothing_prefab"));
        Assert.Null(ResLoader.LoadPrefabInstance("Nothing_prefab"));
        Assert.Equal(["GetAsset failed:Nothing_prefab"], from e in game.World.LogEntries where e.Kind == LogKind.Error select e.Message);

        // What is only built in is no answer for those who wait, and stays none.
        Assert.Null(game.World.Wait(ResLoader.LoadAssetAsync<GameObject>("Box_prefab")));
        Assert.Null(ResLoader.GetAsset<GameObject>("Box_prefab"));
        game.NewScene();
        Assert.NotNull(ResLoader.GetAsset<GameObject>("Box_prefab"));
        Assert.Null(ResLoader.GetAsset<TextAsset>("Box_prefab"));
    }

    [Fact]
    public void A_late_object_is_not_made_when_nobody_waits_for_it_any_more()
    {
        using var game = Game().Start();
        int cancelled = ResLoader.GetNextAssetTaskId(), wanted = ResLoader.GetNextAssetTaskId();
        Assert.Equal((1, 2), (cancelled, wanted));
        var lost = ResLoader.LoadPrefabInstanceAsyncWithTaskId("Login_prefab", null, false, cancelled);
        var found = ResLoader.LoadPrefabInstanceAsyncWithTaskId("Login_prefab", null, false, wanted);
        ResLoader.RemoveAssetTaskId(cancelled);
        Assert.Equal("Login", game.World.Wait(found)!.Name);
        Assert.Null(game.World.Wait(lost));
        game.World.Frame();
        Assert.Single(game.World.World.FindComponents<Fish>(), fish => fish.Name == "Login");

        var slot = new GameObject("slot");
        var homeless = ResLoader.LoadPrefabInstanceAsync("Rock_prefab", slot.transform, false);
        EngineObject.DestroyNow(slot);
        Assert.Null(game.World.Wait(homeless));

        game.NewScene();
        var late = ResLoader.LoadPrefabInstanceAsync("Login_prefab");
        game.NewScene();
        Assert.Null(game.World.Wait(late));
        Assert.Empty(game.World.World.FindComponents<Fish>());
    }

    [Fact]
    public void A_scene_comes_out_of_its_package()
    {
        using var game = Game().Start();
        var load = ResLoader.LoadSceneAsync("Pond")!;
        game.World.Until(() => !load.KeepWaiting, "the scene");
        Assert.Equal("Pond", game.World.World.Scene.Name);
        Assert.Equal(5, GameObject.Find("Stone")!.GetComponent<Fish>()!.lives);

        var missing = ResLoader.LoadSceneAsync("Nowhere");
        Assert.True(missing is null || !missing.KeepWaiting);
    }

    [Fact]
    public void Packages_that_no_key_needs_are_closed_with_what_came_from_them()
    {
        using var game = Game().Start();
        var catalog = AssetBundleCatalogMgr.Need();
        var login = ResLoader.LoadPrefabInstance("Login_prefab")!;
        var notes = login.GetComponent<Fish>()!.story!;
        catalog.ReleaseUnused();
        Assert.Equal("sand", notes.text);                   // a dependency of a package in use
        StreamMgr.Need().RemoveMainAsset("Login_prefab");
        catalog.ReleaseUnused();
        Assert.True(login != null && notes == null);
        Assert.Equal("Login", ResLoader.LoadPrefabInstance("Login_prefab")!.Name);
    }
}
