using System.Collections;
using System.Globalization;

namespace Client;

/// Covers every change of scene: fetches what the next scene needs, loads it, and shows how far that is. It hangs under
/// the root object; the next scene hides it.
public sealed class UILoadingWindow : SingletonObject<UILoadingWindow>
{
    const string Loading = "加载中...";

    public RawImage? img;
    public Slider? sliProgress;
    public Text? txtProgress, tipsText;
    public Transform? itemParent;
    public GameObject? videoParent, normalParent;

    AssetListDwnloader? mAssetListDwnloader;
    AsyncSceneLoader? mSceneLoader;
    float mFromPercent, mToPercent;
    bool mLobbyHideEnable;

    static LevelStartor.EDomain Target => ResLoader.loadingTargetDomain;

    public override void RegisterInstance()
    {
        base.RegisterInstance();
        if (LevelStartor.Get() is { domain: LevelStartor.EDomain.Login }) LoadNormalBG();
    }

    // ---- what others switch

    public void ShowInstant() => gameObject.SetActive(true);
    public void Hide() => gameObject.SetActive(false);
    public void HideInstant() => gameObject.SetActive(false);
    public bool IsVisible() => gameObject.ActiveSelf;

    /// Scripts give the player time to read, unless he taps: since when it hangs, and whether he has.
    public double HangsSince { get; private set; }
    public bool IsTapped { get; private set; }

    // A flag of the scripts.
    public void LobbyHide() => mLobbyHideEnable = true;
    public void SetLobbyHideEnable(bool enable) => mLobbyHideEnable = enable;
    public bool IsLobbyHideEnable() => mLobbyHideEnable;

    /// The bar never goes back; the label says what it is told.
    public void SetSlider(float percent, string msg, bool appendPercent)
    {
        if (sliProgress != null && percent > sliProgress.value) sliProgress.value = percent;
        if (txtProgress != null) txtProgress.text = appendPercent ? $"{msg} {(int)MathF.Floor(Math.Min(100, percent * 100))}%" : msg;
    }

    float Bar
    {
        get => sliProgress != null ? sliProgress.value : 0;
        set { if (sliProgress != null) sliProgress.value = value; }
    }

    public override void OnEnable() => AssetBundleCatalogMgr.Get()?.StopBackgroundLoad();

    public override void OnDisable()
    {
        Bar = 0;
        mAssetListDwnloader = null;         // the routine that waits for it has ended with this
        mSceneLoader?.Cancel();
        mSceneLoader = null;
        mLoading?.Stop();
    }

    // ---- pictures and tips, the same for the whole of one loading

    public void InitLoadingImg(bool changeSlider)
    {
        if (Target is LevelStartor.EDomain.Login or LevelStartor.EDomain.Lobby) LoadNormalBG();
        else LoadBattleBG();
        if (changeSlider) SetSlider(ResLoader.ConvertLoadingPercent(0), Loading, false);
    }

    void LoadBG(string name)
    {
        if (img == null) return;
        if ((ResLoader.TryGetAsset<Texture2D>(name + "_jpg") ?? ResLoader.TryGetAsset<Texture2D>(name + "_png") ?? ResLoader.TryGetAsset<Texture2D>("bg_loading_bg_jpg")) is { } picture) img.texture = picture;
        img.gameObject.SetActive(true);
    }

    public void LoadNormalBG()
    {
        if (videoParent != null) videoParent.SetActive(false);
        if (ZERER_Config.Get()?.loadingTips.FindNormalTips() is not { } row)
        {
            LoadBG("");
            return;
        }
        LoadBG(row.GetRandomLoadingPic());
        ShowTip(row, false);
    }

    void ShowTip(ZERER_ConfigLoadingTipsItem row, bool withMonsters)
    {
        if (tipsText != null) tipsText.text = row.GetRandomTips();
        if (itemParent != null) itemParent.gameObject.SetActive(withMonsters);
        if (normalParent != null) normalParent.SetActive(true);
    }

    void LoadBattleBG()
    {
        var start = Time.UtcNow;
        if (videoParent != null) videoParent.SetActive(false);
        var tips = ZERER_Config.Get()?.loadingTips;
        if ((LevelStartor.Get() is { domain: LevelStartor.EDomain.BattleGuide } ? tips?.FindGuideTips() : tips?.FindByRoomId(LorqRpgConnect.ROOM_TYPE)) is not { } row)
        {
            LoadBG("");
            return;
        }
        LoadBG(row.GetRandomLoadingPic());
        if (itemParent != null) ShowMonsters(row, itemParent);
        ShowTip(row, true);
        Report("displayRoomBG", start);
    }

    static void ShowMonsters(ZERER_ConfigLoadingTipsItem row, Transform parent)
    {
        for (var i = parent.ChildCount - 1; i >= 0; i--) ResLoader.DestroyObject(parent.GetChild(i).gameObject);
        for (var i = 0; i < row.monsterIcon.variables.Count; i++)
        {
            var (icon, name, desc) = (Entry(row.monsterIcon, i), Entry(row.monsterName, i), Entry(row.monsterDesc, i));
            if (icon == "" || name == "" || desc == "") continue;
            ResLoader.LoadPrefabInstance<UILoadingWindowMonsterItem>("UILoadingWindowMonsterItem_prefab", parent, false)?.SetProperty(name, desc, icon);
        }

        static string Entry(StringList list, int index) => index < list.variables.Count ? list.variables[index].content : "";
    }

    // ---- one loading

    public void OnStart()
    {
        // Whoever still lifts it from the scene before would take it away from this loading, which then never ends.
        StopAllRoutines();
        mSceneLoader?.Cancel();
        if (GetComponent<CanvasGroup>() is { } veil) veil.alpha = 1;
        (mFromPercent, mToPercent) = (0, 0);
        (HangsSince, IsTapped) = (Time.Real, false);
        ShowInstant();
        SetSlider(0, Loading, true);
        ZERER_GlobalData.subGold = 0;
        InitLoadingImg(true);
    }

    Routine? mLoading;

    /// On the root object, so that it outlives the scene. Only the latest goes on.
    internal void Begin()
    {
        mLoading?.Stop();
        mLoading = GlobalObject.Need().StartRoutine(CoStartLoading());
    }

    /// The lobby's scripts go on by themselves; after a battle scene they take over.
    public IEnumerator CoStartLoading()
    {
        OnStart();
        switch (Target)
        {
            case LevelStartor.EDomain.Login:
                yield return StartRoutine(CoLoadingWaitHide());
                yield return StartRoutine(CoLoginWaitHide());
                break;
            case LevelStartor.EDomain.Lobby:
                yield return new WaitSeconds(.1);
                LuaGlobalFunc.UILoadingWindowLoadLobby(this);
                break;
            default:
                yield return StartRoutine(CoPreWaitHide(0));
                yield return StartRoutine(CoLoadingWaitHide());
                if (World.Current.Scene.Name == ResLoader.loadingSceneName) LuaGlobalFunc.CoBattleWaitHide(this);
                break;
        }
    }

    public IEnumerator CoPreWaitHide(float unused)
    {
        (mFromPercent, mToPercent) = (0, 0);
        for (float elapsed = 0; elapsed < .1f; elapsed += Time.FrameDelta)
        {
            SetSlider(float.Lerp(mFromPercent, mToPercent, elapsed / .1f), Loading, true);
            yield return WaitEndOfFrame.Instance;
        }
    }

    public IEnumerator CoLoginWaitHide()
    {
        SetSlider(1, Loading, true);
        yield return new WaitSeconds(.2);
    }

    public IEnumerator CoLoadingWaitHide()
    {
        var sdk = RPG_SdkManager.Get()?.GetSDK();
        if (sdk?.IsSDKInitiated() == true) sdk.ReportGameLoadStart();
        yield return StartRoutine(CoDownloadAsset());
        if (sdk?.IsSDKInitiated() == true) sdk.ReportGameLoadEnd();
        yield return StartRoutine(CoLoadScene());
    }

    public IEnumerator CoDownloadAsset()
    {
        var scene = ResLoader.loadingSceneName;
        Log.Info("[res]assetlist " + scene);
        var start = Time.UtcNow;
        if (LevelStartor.CheckInstance() && !ResLoader.sLoadedSceneList.Contains(scene))
        {
            var fetch = new AssetListDwnloader();
            if (Target == LevelStartor.EDomain.BattleGuide) fetch.LoadAssetList(scene, ResLoader.GetGuideLevelAssetListName());
            else fetch.LoadAssetList(scene);
            fetch.DwnloadStart();
            mAssetListDwnloader = fetch;
            (mFromPercent, mToPercent) = (Bar, 1);
            if (fetch.IsAllFinished()) mToPercent = Bar;
            else
            {
                yield return fetch;
                Bar = 0;
            }
            ResLoader.sLoadedSceneList.Add(scene);
        }
        mAssetListDwnloader = null;
        Report("dwnloadRes", start);
    }

    public override void OnFrame()
    {
        IsTapped |= World.Current.Input.PointerPressed();
        RefreshDownloadProgress();
    }

    void RefreshDownloadProgress()
    {
        if (mAssetListDwnloader is not { } fetch) return;
        SetSlider(float.Lerp(mFromPercent, mToPercent, fetch.percent), DownloadText(fetch), false);
    }

    internal static string DownloadText(AssetListDwnloader fetch) => fetch.isNetworkLost ? "网络已断开，正在重试请稍后..."
        : string.Create(CultureInfo.InvariantCulture, $"正在同步资源，请稍后[{MathF.Ceiling(fetch.percent * 100)}%]"
            + $" 总大小[{AssetListDwnloader.GetTotalSizeInString(fetch.totalSize)}] 更新速度[{AssetListDwnloader.GetTotalSizeInString(fetch.dwnloadSpeed)}]");

    public IEnumerator CoLoadScene()
    {
        var scene = ResLoader.loadingSceneName;
        var start = Time.UtcNow;
        (mFromPercent, mToPercent) = (Bar, .8f);
        if (Target == LevelStartor.EDomain.Login)
        {
            Log.Info("Login from pkg");
            for (var load = Scenes.Load(scene); load.KeepWaiting; SetSlider(float.Lerp(mFromPercent, mToPercent, load.Progress), Loading, true)) yield return null;
        }
        else if ((mSceneLoader = ResLoader.LoadSceneAsync(scene)) is { } load)
            for (; load.KeepWaiting; SetSlider(float.Lerp(mFromPercent, mToPercent, load.PercentComplete), Loading, true)) yield return null;

        if (World.Current.Scene.Name != scene)
        {
            Fail(scene);
            yield break;
        }
        Log.Info("Scene load finished:" + scene);
        wasLed &= Target == LevelStartor.EDomain.Lobby;         // the login leads there; who gets farther lacks nothing any more
        Report("loadScene", start);
    }

    /// He has been led to the login for newer packages. Who still lacks some hears it, or he would go round in a circle.
    static bool wasLed;

    [ResetStatics]
    static void Forget() => wasLed = false;

    /// The old scene is still there: the player must not be left behind this window.
    void Fail(string scene)
    {
        Log.Error($"Scene \"{scene}\" could not be loaded");
        HideInstant();
        // The server may have newer packages only. They come with the login, and who was on his way into the game goes on from there.
        wasLed = !wasLed && LevelStartor.Get()?.domain != LevelStartor.EDomain.Login && AssetBundleCatalogMgr.Get()?.IsCatalogChanged() == true;
        if (wasLed)
        {
            ResLoader.LoadLogin();
            AppSetting.autoLogin = Target != LevelStartor.EDomain.BattleGuide;
        }
        else UICommonMsgWindow.ShowFailure("网络错误,请检查网络并重试", false);
    }

    /// Something is on its way or being read, or a lost network is waited for, which the window tells.
    internal bool IsFetching => mAssetListDwnloader is not null
        || mSceneLoader is AsyncBundleSceneLoader { isLoading: true, mMainAssetLoader: { } scene } && (scene.IsFetching || scene.assetBundle is not null);

    /// Nothing comes any more. Who is still in the old scene hears why the new one stays away.
    internal void GiveUp()
    {
        var scene = ResLoader.loadingSceneName;
        if (World.Current.Scene.Name == scene) HideInstant();
        else Fail(scene);
    }

    static void Report(string step, DateTime start) => UtilityReportEvent.ReportEventLoadingSteps(step, (int)(Time.UtcNow - start).TotalMilliseconds);
}

/// A card of the loading window: what the player will meet.
public sealed class UILoadingWindowMonsterItem : Component
{
    public Text? monsterName, desc;
    public Image? icon;

    public void SetProperty(string name, string description, string iconName)
    {
        if (monsterName != null) monsterName.text = name;
        if (desc != null) desc.text = description;
        if (icon != null) UIIconLoader.__GetSpriteFromAtlasSync(icon, "Atlas_UIMonsterIcon_spriteatlas", iconName);
    }
}

/// Ends the loading window when nobody else does and nothing has been fetched for a while.
public sealed class UILoadingWindowAutoHide : Component
{
    public UILoadingWindow? loadingWindow;
    public float maxTime = 30;
    float mCurTime;

    public override void OnEnable() => mCurTime = 0;

    public override void OnFrame()
    {
        if (loadingWindow == null) return;
        mCurTime = loadingWindow.IsFetching ? 0 : mCurTime + Time.FrameDelta;
        if (mCurTime >= maxTime) loadingWindow.GiveUp();
    }
}
