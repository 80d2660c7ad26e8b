using static Client.LevelStartor;

namespace Tests;

/// Every kind of scene, in the client with its own content.
public class SceneDomainTests
{
    static readonly string[] local =
    [
        "UIManager", "ObjectPoolManager", "StatsManager", "ProfileManager", "InteractiveManager", "DebugManager", "CurrentGameObjectManager", "TouchManager",
    ];

    const string units = "ActorHittedCommandBufferMgr ActorIceCommandBufferMgr ActorSelectCommandBufferMgr SceneProjectionShadowMgr SceneIceEffectActorMgr "
        + "SceneExitEffectActorMgr MonsterTargetManager PrefabCacheManager GameManager GamePlayerManager GameMonsterManager GameShotManager GameSupportManager "
        + "GameHitEffectManager GamePetManager GameMapManager GameMessageSender GamePropManager GameNPCManager";
    const string battle = "GuideStarterManager " + units + " BattleAudioListenerController LightManager";

    /// Those that we have come from their packages, the login by its own start-up, which makes the root object anew.
    static void Enter(RealGame game, EDomain domain)
    {
        var world = game.World.World;
        if (domain is EDomain.Login or EDomain.Lobby or EDomain.Loading)
        {
            string name = domain == EDomain.Login ? "ZERER_NewLogin" : $"ZERER_{domain}";
            if (domain == EDomain.Login) ResLoader.LoadLogin();
            else ResLoader.LoadSceneAsync(name);
            game.Until(() => world.Scene.Name == name && LevelStartor.Get()?.domain == domain && (domain != EDomain.Login || world.FindComponent<LoginMain>() is not null), name);
            return;
        }
        var change = world.ChangeScene($"a {domain} scene", () =>
        {
            EngineObject.Instantiate(BuiltIn.Load<GameObject>("UIRoot")!);
            new GameObject("LevelStartor").AddComponent<LevelStartor>(s => s.domain = domain);
        });
        game.Until(() => change.IsDone, "the scene");
    }

    /// The managers that the bootstrap makes by name; what asks for another on its way makes that one, too.
    static string[] Managers() => [.. from child in LevelStartor.Need().transform.Children.ToArray()
                                      where child.gameObject.GetComponent<SingletonBase>() is not null and not (StreamMgr or AssetRefMgr or SoundManager or TimerManager)
                                      select child.Name];

    [Theory]
    [InlineData(EDomain.Splash, "", null)]
    [InlineData(EDomain.Debug, "", null)]
    [InlineData(EDomain.MiniGame, "", null)]
    [InlineData(EDomain.Login, "", typeof(LoginMain))]
    [InlineData(EDomain.Lobby, "GuideStarterManager LightManager LobbyProjectionShadowMgr", typeof(LobbyMain))]
    [InlineData(EDomain.Loading, "Debug_CameraMgr", typeof(LoadingLevelStartor))]
    [InlineData(EDomain.Actor, units, null)]
    [InlineData(EDomain.Battle, battle, typeof(GameMain))]
    [InlineData(EDomain.BattleGuide, battle, typeof(BattleGuideGameMain))]
    [InlineData(EDomain.TeamUpGuide, battle, typeof(TeamUpBattleGuideGameMain))]
    [InlineData(EDomain.ChallengeBoss, battle, typeof(ChallengeBossGameMain))]
    [InlineData(EDomain.RoleExperience, battle, typeof(RoleExperienceGameMain))]
    public void A_scene_has_the_managers_of_its_domain_in_order(EDomain domain, string more, Type? mainScript)
    {
        using var game = new RealGame();
        game.Until(() => game.World.World.FindComponent<LoginMain>() is not null, "the login");
        Enter(game, domain);
        Assert.Equal([.. local, .. more.Split(' ', StringSplitOptions.RemoveEmptyEntries)], Managers());
        Assert.Equal(mainScript, LevelStartor.Need().GetComponent<LuaSceneMainScript>()?.GetType());
        if (mainScript?.IsAssignableTo(typeof(GameMain)) == true) return;       // until the battle's scripts and camera are in the packages
        game.World.Run(9);
        Assert.True(game.Errors == "", game.Errors);
    }

    [Fact]
    public void What_he_hunted_with_stays_open_in_the_lobby_and_nowhere_else()
    {
        using var game = new RealGame(.05);
        game.Until(() => game.World.World.FindComponent<LoginMain>() is not null, "the login");
        var load = ResLoader.LoadSceneAsync("ZERER_Game_ForestNight")!;
        game.Until(() => !load.KeepWaiting, "the table");
        var panels = AssetBundleCatalogMgr.Need().FindInfo("main/bundles/window.assetbundle")!;
        game.Until(() => panels.assetBundle is not null, "the hunt's panels");
        Enter(game, EDomain.Lobby);
        game.World.Run(9);
        Assert.NotNull(panels.assetBundle);
        Enter(game, EDomain.Debug);
        game.World.Run(9);
        Assert.Null(panels.assetBundle);
    }

    [Fact]
    public void A_development_build_has_tools_and_the_frame_rate_besides()
    {
        using var game = new RealGame();
        game.Until(() => game.World.World.FindComponent<LoginMain>() is not null, "the login");
        Assert.True(LevelStartor.Need().FrameDisplay == null);
        AppSetting.clientSetting!.isRelease = false;
        Enter(game, EDomain.Debug);
        Assert.Equal([.. local, "DevelopToolsManager"], Managers());
        Assert.True(LevelStartor.Need().FrameDisplay != null);
    }

    [Fact]
    public void The_opal_guide_brings_its_own_managers()
    {
        using var game = new RealGame();
        game.Until(() => game.World.World.FindComponent<LoginMain>() is not null, "the login");
        Enter(game, EDomain.OpalisGuide);
        Assert.Empty(Managers());
        Assert.Same(LevelStartor.Need().transform, TimerManager.Need().transform.Parent);
    }

    [Fact]
    public void A_hundred_changes_leave_nothing_behind()
    {
        using var game = new RealGame(.05);
        game.Until(() => game.World.World.FindComponent<LoginMain>() is not null, "the login");
        EDomain[] domains = [EDomain.Lobby, EDomain.Loading, EDomain.Splash, EDomain.Debug, EDomain.OpalisGuide, EDomain.MiniGame, EDomain.Login];
        var routines = new List<int>();
        for (int i = 0; i < 105; i++)
        {
            Enter(game, domains[i % domains.Length]);
            game.World.Frames(3);
            if (i % domains.Length != 5) continue;                  // the same kind of scene each time
            game.Weigh();
            routines.Add(game.World.World.Part<Routines>().Count);
        }
        game.AssertNothingWasLeftBehind();
        Assert.Single(routines.Skip(2).Distinct());
    }
}
