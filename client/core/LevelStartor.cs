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
    /// Seconds that the collector takes in the background, at most.
    const double CollectingTime = .5;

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
        ResLoader.ClearAnalyzeInstance();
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

    /// False for the modes that are played by the tutorial's rules.
    public bool IsSpecialScene() => domain is not (EDomain.BattleGuide or EDomain.ChallengeBoss or EDomain.RoleExperience);

    // ---- the first frames

    public override void OnFirstFrame() => StartRoutine(CoStart());

    IEnumerator CoStart()
    {
        if (domain == EDomain.Login) FinishLoginStart();
        if (domain == EDomain.Splash) yield break;
        ProvideLoadingWindow();
        if (domain == EDomain.Login && AppSetting.qualitySetting is { } quality) Log.Info($"[graphic] init level={quality.level}");
        if (domain == EDomain.Login) Tasks.Watch(CompiledAhead.Done);

        BuiltIn.ReleaseUndrawn();
        while (UILoadingWindow.Get() is { } window && window.IsVisible()) yield return null;
        if (domain == EDomain.Login) Tasks.Watch(CompiledAhead.BindScripts());
        BuiltIn.ReleaseUndrawn();           // from here on its picture counts as undrawn, too
        yield return new WaitSeconds(CleaningTime);
        BuiltIn.ReleaseUndrawn();
        if (domain != EDomain.Loading) AssetBundleCatalogMgr.Get()?.ReleaseUnused();
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
        if (domain == EDomain.Battle && VideoManager.Get() is { } videos) Tasks.Watch(videos.LoadCatalog());
        if (domain == EDomain.Lobby && VideoManager.CheckInstance()) VideoManager.Need().ReleaseAllAB();
        yield return new WaitSeconds(CollectingTime);
        World.Current.Part<Drawing>().Trim();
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

    // ---- team-up, for scripts

    public void OnTeamUpInit()
    {
        if (GetComponent<TeamUpMain>() is { } main) main.ReConnect();
        else gameObject.AddComponent<TeamUpMain>();
    }

    public void OnTeamUpDestroy() => GetComponent<TeamUpMain>()?.Close();

    /// For scripts that try something out.
    public void AddMonster() => GameMonsterManager.Get()?.AddMonsterGeneralInfo(new()
    {
        m_iMainId = 1000, m_iType = 3490, m_iInitStatus = EMonsterInitStatus.Appear, m_iNowHp = 1000, m_iMaxHp = 1000, m_iRemainExitFrames = 100_000,
    });

    // ---- every frame

    public override void OnLateFrame()
    {
        if (!World.Current.Input.Pressed(Key.Escape) || AppSetting.clientSetting is not { escExitGameEnabled: true }) return;
        Log.Info("show exit dialog...");
        RPG_SdkManager.Get()?.GetSDK()?.ExitGame();
    }

    /// Tells testers what is not as shipped.
    public override void OnGui()
    {
        if (AppSetting.cdnOverrided) Gui.Label(new Rect(20, 20, 100, 50), "cdn overrided", Color.Green);
        if (AppSetting.hotfixTbName is not { Length: > 0 } name) return;
        string desc = ZERER_Config.Get()?.HotfixSetting.FindHotfixInfo(name)?.desc ?? "";
        Gui.Label(new Rect(20, 50, 100, 50), $"hotfixTB:{name} {desc}", Color.Green);
    }
}
