namespace Tests;

public class PoolTests
{
    static PackedGame Game()
    {
        var game = new PackedGame(
            ("effects/Splash.prefab", "object Splash position=1,2,3\n  object Drop\n    Fish"),
            ("effects/Once.prefab", "object Once tag=Uncache")).Pack().Start();
        ComponentExtension.RegisterSingleton<PrefabCacheManager>(LevelStartor.Need().gameObject);
        return game;
    }

    static GameObject Splash() => ResLoader.LoadPrefabInstance("Splash_prefab", null, true)!;

    [Fact]
    public void A_released_object_serves_again_from_the_next_frame_on()
    {
        using var game = Game();
        var first = Splash();
        Assert.Equal(Vector3.Zero, first.transform.LocalPosition);
        ResLoader.DestroyObject(first);
        ResLoader.DestroyObject(first);
        Assert.False(first.ActiveSelf);
        var second = Splash();
        Assert.NotSame(first, second);
        game.World.Frame();
        Assert.Equal(1, PrefabCacheManager.Need().GetInstanceCount());
        Assert.Same(first, Splash());
        Assert.True(first.ActiveSelf);
    }

    [Fact]
    public void What_is_nested_goes_back_to_its_own_cache()
    {
        using var game = Game();
        var outer = Splash();
        var inner = ResLoader.LoadPrefabInstance("Splash_prefab", outer.transform, true)!;
        ResLoader.DestroyObject(outer);
        game.World.Frame();
        Assert.Equal(2, PrefabCacheManager.Need().GetInstanceCount());
        Assert.True(inner.transform.Parent == null);
    }

    [Fact]
    public void Templates_marked_so_are_never_kept()
    {
        using var game = Game();
        var once = ResLoader.LoadPrefabInstance("Once_prefab", null, true)!;
        ResLoader.DestroyObject(once);
        Assert.False(once.ActiveSelf);
        game.World.Frame();
        Assert.True(once == null);
    }

    [Fact]
    public void Instances_that_nobody_asks_for_are_let_go_after_a_while()
    {
        using var game = Game();
        var splash = Splash();
        ResLoader.DestroyObject(splash);
        game.World.FrameLength = .5;
        game.World.Run(125);
        Assert.True(splash == null);
        Assert.Contains(game.World.LogEntries, e => e.Message == "PrefabCache release:1");
    }

    [Fact]
    public void The_panel_pool_takes_an_object_back_once()
    {
        using var game = Game();
        var pool = ObjectPoolManager.Get() ?? Add();
        var item = pool.GetFreeGameObject("Once_prefab", null)!;
        pool.SetGameObjectFree(item);
        pool.SetGameObjectFree(item);
        Assert.Equal(1, pool.GetInstanceCount());
        Assert.Same(item, pool.GetFreeGameObject("Once_prefab", null));
        pool.SetGameObjectFree(item);
        EngineObject.DestroyNow(item);
        Assert.NotSame(item, pool.GetFreeGameObject("Once_prefab", null));

        var stranger = new GameObject("stranger");
        pool.SetGameObjectFree(stranger);
        game.World.Frame();
        Assert.Equal(0, pool.GetInstanceCount());

        static ObjectPoolManager Add()
        {
            ComponentExtension.RegisterSingleton<ObjectPoolManager>(LevelStartor.Need().gameObject);
            return ObjectPoolManager.Need();
        }
    }

    [Fact]
    public void A_key_is_forgotten_when_it_was_idle_for_long_enough()
    {
        using var game = Game();
        var references = AssetRefMgr.Need();
        GameObject a = ResLoader.LoadPrefabInstance("Splash_prefab")!, b = ResLoader.LoadPrefabInstance("Splash_prefab")!;
        Assert.Equal("Splash_prefab", references.FindInstanceAssetKey(a));
        ResLoader.Destroy(a);
        game.World.Frame(10);
        Assert.Equal(0, references.RemoveUnusedAssetRef(5));
        ResLoader.Destroy(b);
        game.World.Frame(4.9);
        Assert.Equal(0, references.RemoveUnusedAssetRef(5));
        game.World.Frame(1);
        Assert.Equal(1, references.RemoveUnusedAssetRef(5));
        AssetBundleCatalogMgr.Need().ReleaseUnused();
        Assert.Null(AssetBundleCatalogMgr.Need().FindInfo("effects.assetbundle")!.assetBundle);
    }
}
