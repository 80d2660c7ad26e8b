using System.Collections;

namespace Client;

/// Every scene has exactly one. When it is created it builds the scene by its domain: managers as its children, the main
/// script as its component. So all of them end with the scene.
public sealed partial class LevelStartor : SingletonObject<LevelStartor>
{
    public enum EDomain
    {
        Null = -2, Splash, Login, Lobby, Battle, Loading, Debug, Actor,
        BattleGuide, TeamUpGuide, OpalisGuide, MiniGame, ChallengeBoss, RoleExperience,
    }

    /// Seconds into a scene after which what the former one left behind is freed.
    const double CleaningTime = 8;

    public EDomain domain = EDomain.Null;
    public GameObject awakeOpenObject;
    public GameObject[] cachedPrefabList;
    public Component windowModelPostVolume;

    Dictionary<string, GameObject>? mCachedPrefbDic;

    public bool isAwakeFinished { get; private set; }

    /// The frame-rate overlay of development builds.
    public FrameDisplay? FrameDisplay { get; private set; }

    // ---- creation

    public override void RegisterInstance()
    {
        base.RegisterInstance();
        if (transform.Parent == null) transform.SetAsFirstSibling();        // the first ends last: who ends with the scene still finds its managers
        CollectCachedPrefabs();
        if (domain == EDomain.Login)
        {
            Util.SetResolutionForPC();
            Log.Info($"[graphic]graphicsDeviceName={Device.GraphicsName}");
        }
        else LuaManager.Get()?.Try(lua => lua.CallClearAllSingletonInstances());
        StartRoutine(DoAwakeCo());
        if (awakeOpenObject != null) awakeOpenObject.SetActive(true);
    }

    void CollectCachedPrefabs()
    {
        if (cachedPrefabList is not { Length: > 0 }) return;
        mCachedPrefbDic = [];
        foreach (var prefab in cachedPrefabList)
            if (prefab != null) mCachedPrefbDic[prefab.Name + "_prefab"] = prefab;
    }

    /// Objects that lie ready in the scene, by name and "_prefab".
    public GameObject? GetCachedPrefab(string key) => mCachedPrefbDic?.GetValueOrDefault(key).Live;

    /// Its first step, which is all its work, runs inside the creation.
    IEnumerator DoAwakeCo()
    {
        isAwakeFinished = false;
        Bracketed("Login GlobalObject.Initialize()", GlobalObject.Initialize);
        LogManager.Get();
        if (domain != EDomain.OpalisGuide) Bracketed("Login RegisterLocalSingleton()", RegisterLocalSingleton);
        SetupZERERGlobalData();
        SetUpDomain();
        isAwakeFinished = true;
        yield return null;
    }

    static void Bracketed(string label, Action step)
    {
        PerformanceRecorder.Begin(label);
        step();
        PerformanceRecorder.End();
    }

    public static void SetupZERERGlobalData() => ZERER_GlobalData.CLIENT_BET = ZERER_GlobalData.DEFAULT_CLIENT_BET;

    void SetUpDomain()
    {
        switch (domain)
        {
            case EDomain.Login:
                StartRoutine(CoCheckNet());
                UICommonMaskWindow.GetInstance();
                Bracketed("Login RegisterLoginSingleton", RegisterLoginSingleton);
                break;
            case EDomain.Lobby:
                RegisterLobbySingleton();
                gameObject.AddComponent<LobbyMain>();
                OnLobbyInit();
                StartAssetBackgroundLoad();
                StartCheckMaintainTime();
                break;
            case EDomain.Loading:
                RegisterLoadingSingleton();
                gameObject.AddComponent<LoadingLevelStartor>();
                break;
            case EDomain.Battle:
                RegisterBattleSingleton();
                gameObject.AddComponent<GameMain>();
                OnBattleInit();
                StartAssetBackgroundLoad();
                StartCheckCatalogChanged();
                break;
            case EDomain.Actor:
                RegisterActorSingleton();
                break;
            case EDomain.BattleGuide:
                RegisterBattleSingleton();
                gameObject.AddComponent<BattleGuideGameMain>();
                OnBattleGuideInit();
                StartAssetBackgroundLoad();
                break;
            case EDomain.TeamUpGuide: StartLocalBattle<TeamUpBattleGuideGameMain>(); break;
            case EDomain.ChallengeBoss: StartLocalBattle<ChallengeBossGameMain>(); break;
            case EDomain.RoleExperience: StartLocalBattle<RoleExperienceGameMain>(); break;
        }
    }

    void StartLocalBattle<T>() where T : LocalGameMain, new()
    {
        RegisterBattleSingleton();
        gameObject.AddComponent<T>();
        StartAssetBackgroundLoad();
    }

    /// False for the modes that are played by the tutorial's rules.
    public bool IsSpecialScene() => domain is not (EDomain.BattleGuide or EDomain.ChallengeBoss or EDomain.RoleExperience);

    // ---- who is in the scene, in this order

    void Register<T>() where T : Component, new() => ComponentExtension.RegisterSingleton<T>(gameObject);

    void RegisterLocalSingleton()
    {
        Bracketed("login RegisterLocalSingleton UIManager", Register<UIManager>);
        Register<ObjectPoolManager>();
        Register<StatsManager>();
        Register<ProfileManager>();
        Register<InteractiveManager>();
        Register<DebugManager>();
        Register<CurrentGameObjectManager>();
        Register<TouchManager>();
        if (AppSetting.clientSetting is not { isRelease: false }) return;
        Register<DevelopToolsManager>();
        FrameDisplay = gameObject.AddComponent<FrameDisplay>();
    }

    void RegisterLoginSingleton() => Register<VersionMgr>();

    void RegisterLobbySingleton()
    {
        Register<GuideStarterManager>();
        ResLoader.LoadPrefabInstance("LightManager_prefab");
        Register<LobbyProjectionShadowMgr>();
    }

    void RegisterBattleSingleton()
    {
        Register<GuideStarterManager>();
        RegisterActorSingleton();
        Register<BattleAudioListenerController>();
        ResLoader.LoadPrefabInstance("LightManager_prefab");
    }

    /// What units need to stand on a field.
    void RegisterActorSingleton()
    {
        Register<ActorHittedCommandBufferMgr>();
        Register<ActorIceCommandBufferMgr>();
        Register<ActorSelectCommandBufferMgr>();
        Register<SceneProjectionShadowMgr>();
        Register<SceneIceEffectActorMgr>();
        Register<SceneExitEffectActorMgr>();
        Register<MonsterTargetManager>();
        Register<PrefabCacheManager>();
        Register<GameManager>();
        Register<GamePlayerManager>();
        Register<GameMonsterManager>();
        Register<GameShotManager>();
        Register<GameSupportManager>();
        Register<GameHitEffectManager>();
        Register<GamePetManager>();
        Register<GameMapManager>();
        Register<GameMessageSender>();
        Register<GamePropManager>();
        Register<GameNPCManager>();
    }

    void RegisterLoadingSingleton() => Register<Debug_CameraMgr>();

    // ---- the first frames

    public override void OnFirstFrame() => StartRoutine(CoStart());

    IEnumerator CoStart()
    {
        if (domain == EDomain.Login) FinishLoginStart();
        if (domain == EDomain.Splash) yield break;
        ProvideLoadingWindow();
        if (domain == EDomain.Login && AppSetting.qualitySetting is { } quality) Log.Info($"[graphic] init level={quality.level}");

        yield return new WaitSeconds(CleaningTime);
        if (domain != EDomain.Loading) AssetBundleCatalogMgr.Get()?.ReleaseUnused();
        GC.Collect();
        if (domain == EDomain.Battle && VideoManager.Get() is { } videos) Tasks.Watch(videos.LoadCatalog());
        if (domain == EDomain.Lobby && VideoManager.CheckInstance()) VideoManager.Need().ReleaseAllAB();
    }

    /// Whatever fails here, a broken table perhaps: the splash must give way to the login.
    void FinishLoginStart()
    {
        var sdk = RPG_SdkManager.Get()?.GetSDK();
        try
        {
            ZERER_GlobalData.RandGuideLevelIndex();
            if (sdk?.IsSDKInitiated() == true) sdk.ReportGameLoadStart();
            Bracketed("login OnInstallFinished()", OnInstallFinished);
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
        ZERER_Start.Get()?.ShowVideo();
        if (sdk?.IsSDKInitiated() == true) sdk.ReportGameLoadEnd();
    }

    /// It hangs under the root object, so it outlives the scene that it covers.
    static void ProvideLoadingWindow()
    {
        if (UILoadingWindow.CheckInstance()) return;
        ResLoader.LoadPrefabInstance("UILoadingWindowRoot_prefab", GlobalObject.Need().transform, false);
        if (UILoadingWindow.Get() is { } window) window.HideInstant();
        else Log.Error("UILoadingWindow load failed");
    }

    public static void LoadLoginMainScript()
    {
        var start = Time.UtcNow;
        Need().gameObject.AddComponent<LoginMain>();
        UtilityReportEvent.ReportEventLoadingSteps("waitSceneInit", MillisecondsSince(start));
    }

    public static void OnInstallFinished()
    {
        var start = Time.UtcNow;
        VersionUpdateManager.Get()?.GetUpdateInfo();
        Log.Info("https: asset list dwnload start");
        UtilityReportEvent.ReportEventLoadingSteps("obtainUpdateInfo", MillisecondsSince(start));
    }

    static int MillisecondsSince(DateTime start) => (int)(Time.UtcNow - start).TotalMilliseconds;
}
