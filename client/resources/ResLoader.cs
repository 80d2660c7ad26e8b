using System.Collections;

namespace Client;

/// Where the game and its scripts get assets and objects by key ("Login_prefab"), and change scenes.
///
/// `Load…` logs what is missing, `TryLoad…` does not. An object loaded asynchronously is made only if the scene that
/// asked is still there, and handed back when the asker has cancelled by removing its task id.
public static partial class ResLoader
{
    /// None, unless a developer's script sets one.
    public static ResParticleAnalyzer? s_ParticleAnalyzer;

    public static Dictionary<string, int> sEffects = [];
    public static int loadingRoomID, loadingRandomSeed, loadingIndex;
    public static float loadingPercent;
    public static LevelStartor.EDomain loadingTargetDomain = LevelStartor.EDomain.Null, loadingAssetUpdateDomain = LevelStartor.EDomain.Null;
    public static string loadingSceneName = "", loadingMsg = "";
    public static HashSet<string> sLoadedSceneList = [];

    static StreamMgr? Streams => StreamMgr.Get();
    static LevelStartor? CurrentStartor => LevelStartor.CheckInstance() ? LevelStartor.Get() : null;
    static PrefabCacheManager? Cache => PrefabCacheManager.CheckInstance() ? PrefabCacheManager.Get() : null;

    /// Under the scene's bootstrap object, or at the scene's root where there is none.
    public static Transform? DefaultSlot() => CurrentStartor?.transform;

    // ---- assets

    public static T? GetAsset<T>(string key) where T : EngineObject => Streams?.GetAsset<T>(key);
    public static T? LoadAssetSync<T>(string key) where T : EngineObject => GetAsset<T>(key);
    public static T? TryGetAsset<T>(string key) where T : EngineObject => Streams?.TryGetAsset<T>(key);
    public static Task<T?> LoadAssetAsync<T>(string key) where T : EngineObject => Streams?.GetAssetAsync<T>(key) ?? Task.FromResult<T?>(null);
    public static bool ContainsKey(string key) => Streams?.ContainsKey(key) == true;

    public static GameObject? GetAssetPrefab(string key) => GetAsset<GameObject>(key);
    public static TextAsset? LoadText(string key) => LoadAssetSync<TextAsset>(key);
    public static TextAsset? TryLoadText(string key) => TryGetAsset<TextAsset>(key);
    public static Task<TextAsset?> LoadTextAsync(string key) => LoadAssetAsync<TextAsset>(key);

    /// There is nothing to load: scripts come one by one.
    public static IEnumerator? LoadLuaScripts(float basePercent, float totalPercent, Action<float>? progress, List<TextAsset>? list) =>
        Streams?.LoadLuaScripts(basePercent, totalPercent, progress, list);

    // ---- objects

    public static GameObject Instantiate(GameObject template, Transform? parent, string? assetKey) =>
        InstantiateFinished(template, assetKey, GameObject.Instantiate(template, parent));

    public static GameObject Instantiate(GameObject template, Transform? parent, bool worldPositionStays, string? assetKey) =>
        worldPositionStays && parent != null
            ? InstantiateFinished(template, assetKey, GameObject.Instantiate(template, template.transform.LocalPosition, template.transform.LocalRotation, parent))
            : Instantiate(template, parent, assetKey);

    public static GameObject Instantiate(GameObject template, string? assetKey) => Instantiate(template, null, assetKey);

    /// Notes whose instance it is, so that the key counts as used while the object lives.
    public static GameObject InstantiateFinished(GameObject template, string? assetKey, GameObject instance)
    {
        string? key = string.IsNullOrEmpty(assetKey) ? Streams?.GetPrefabKey(template) : assetKey;
        if (!string.IsNullOrEmpty(key)) AssetRefMgr.Get()?.AddInstance(instance, key);
        if (s_ParticleAnalyzer is { } analyzer)
        {
            analyzer.Instantiate(template);
            analyzer.AddInstance(instance);
        }
        return instance;
    }

    public static GameObject? LoadInstance(GameObject? template) => LoadInstance(template, DefaultSlot(), false, null);

    public static GameObject? LoadInstance(GameObject? template, Transform? parent, bool loadFromCache, string? assetKey)
    {
        if (template == null) return null;
        return loadFromCache && Cache is { } cache ? cache.Instantiate(template, parent, assetKey) : Instantiate(template, parent, assetKey);
    }

    public static T? LoadInstance<T>(GameObject? template, Transform? parent, bool fromCache, string? assetKey) where T : Component =>
        LoadInstance(template, parent, fromCache, assetKey)?.GetComponent<T>();

    public static GameObject? LoadPrefabInstance(string key) => LoadPrefabInstance(key, DefaultSlot(), false);
    public static GameObject? LoadPrefabInstance(string key, Transform? slot, bool fromCache) => LoadInstance(LoadAssetSync<GameObject>(key), slot, fromCache, key);
    public static GameObject? TryLoadPrefabInstance(string key, Transform? slot, bool fromCache) => LoadInstance(TryGetAsset<GameObject>(key), slot, fromCache, key);

    public static T? LoadPrefabInstance<T>(string key, bool fromCache) where T : Component => LoadPrefabInstance<T>(key, DefaultSlot(), fromCache);
    public static T? LoadPrefabInstance<T>(string key, Transform? slot, bool fromCache) where T : Component => LoadPrefabInstance(key, slot, fromCache)?.GetComponent<T>();
    public static T? TryLoadPrefabInstance<T>(string key) where T : Component => TryLoadPrefabInstance<T>(key, DefaultSlot(), false);
    public static T? TryLoadPrefabInstance<T>(string key, Transform? slot, bool fromCache) where T : Component => TryLoadPrefabInstance(key, slot, fromCache)?.GetComponent<T>();

    /// At the end of the frame.
    public static void Destroy(EngineObject? o)
    {
        if (o == null) return;
        if (o is GameObject instance && AssetRefMgr.CheckInstance()) AssetRefMgr.Get()?.RemoveInstance(instance);
        EngineObject.Destroy(o);
    }

    /// Back to the scene's cache where it has one. Harmless for what is gone already.
    public static void DestroyObject(GameObject? o)
    {
        if (o == null) return;
        if (Cache is { } cache) cache.DestroyObject(o);
        else Destroy(o);
    }

    // ---- objects, later

    public static Task<GameObject?> LoadPrefabInstanceAsync(string key) => LoadPrefabInstanceAsync(key, DefaultSlot(), false);

    public static async Task<GameObject?> LoadPrefabInstanceAsync(string key, Transform? slot, bool loadFromCache) =>
        await TemplateForThisScene(key, slot) is { } template ? LoadInstance(template, slot, loadFromCache, key) : null;

    public static Task<T?> LoadPrefabInstanceAsync<T>(string key) where T : Component => LoadPrefabInstanceAsync<T>(key, DefaultSlot(), false);

    public static async Task<T?> LoadPrefabInstanceAsync<T>(string key, Transform? slot, bool fromCache) where T : Component =>
        (await LoadPrefabInstanceAsync(key, slot, fromCache))?.GetComponent<T>();

    public static async Task<GameObject?> LoadPrefabInstanceAsyncWithTaskId(string key, Transform? slot, bool loadFromCache, int taskId)
    {
        var instance = await LoadPrefabInstanceAsync(key, slot, loadFromCache);
        if (instance == null || taskId == 0) return instance;
        if (IsAssetTaskIdExists(taskId))
        {
            RemoveAssetTaskId(taskId);
            return instance;
        }
        DestroyObject(instance);
        return null;
    }

    /// None when the scene has changed meanwhile, or the place where the object should stand is gone.
    static async Task<GameObject?> TemplateForThisScene(string key, Transform? slot)
    {
        var startor = CurrentStartor;
        var template = await LoadAssetAsync<GameObject>(key);
        bool slotIsGone = !ReferenceEquals(slot, null) && slot.IsDestroyed;
        return ReferenceEquals(startor, CurrentStartor) && !slotIsGone ? template : null;
    }

    public static void LoadPrefabInstanceAsync(string key, Action<GameObject> onLoadFinished) => LoadPrefabInstanceAsync(key, DefaultSlot(), false, onLoadFinished);
    public static void LoadPrefabInstanceAsync(string key, Transform? slot, Action<GameObject> onLoadFinished) => LoadPrefabInstanceAsync(key, slot, false, onLoadFinished);
    public static void LoadPrefabInstanceAsync(string key, Transform? slot, bool fromCache, Action<GameObject> onLoadFinished) =>
        Tell(LoadPrefabInstanceAsync(key, slot, fromCache), onLoadFinished);

    public static void LoadPrefabInstanceAsync<T>(string key, Action<T> onLoadFinished) where T : Component => LoadPrefabInstanceAsync(key, DefaultSlot(), false, onLoadFinished);
    public static void LoadPrefabInstanceAsync<T>(string key, Transform? slot, Action<T> onLoadFinished) where T : Component => LoadPrefabInstanceAsync(key, slot, false, onLoadFinished);
    public static void LoadPrefabInstanceAsync<T>(string key, Transform? slot, bool fromCache, Action<T> onLoadFinished) where T : Component =>
        Tell(LoadPrefabInstanceAsync<T>(key, slot, fromCache), onLoadFinished);

    /// Calls back only with something real.
    static void Tell<T>(Task<T?> load, Action<T> callback) where T : EngineObject
    {
        Tasks.Watch(Run());

        async Task Run()
        {
            if (await load is { } instance) callback(instance);
        }
    }

    /// The template itself; the slot and the cache are of no use here.
    public static Task<GameObject?> LoadPrefabAsync(string key, Transform? slot, bool loadFromCache) => LoadAssetAsync<GameObject>(key);

    public static void LoadPrefabAsync(string key, Transform? slot, Action<GameObject?> onLoadFinished) => TellAll(LoadPrefabAsync(key, slot, false), onLoadFinished);

    static void TellAll<T>(Task<T?> load, Action<T?> callback) where T : EngineObject
    {
        Tasks.Watch(Run());

        async Task Run() => callback(await load);
    }

    public static AsyncPrefabInstanceLoader CoLoadPrefabInstanceAsync(string key, Transform? slot, bool fromCache)
    {
        var loader = AsyncPrefabInstanceLoader.pool.New();
        loader._Load(key, slot, fromCache);
        return loader;
    }

    public static AsyncPrefabInstanceLoader<T> CoLoadPrefabInstanceAsync<T>(string key, Transform? slot, bool fromCache) where T : Component
    {
        var loader = AsyncPrefabInstanceLoader<T>.pool.New();
        loader._Load(key, slot, fromCache);
        return loader;
    }

    /// Has the template at hand before it is needed.
    public static void PrecacheInstance(string key) => LoadPrefabInstanceAsync(key, DestroyObject);

    public static int GetNextAssetTaskId() => Streams?.GetNextAssetTaskId() ?? 0;
    public static void RemoveAssetTaskId(int id) => Streams?.RemoveAssetTaskId(id);
    public static bool IsAssetTaskIdExists(int id) => Streams?.IsAssetTaskIdExists(id) == true;

    // ---- scenes

    /// Behind the loading window, which reads what is set here.
    public static void LoadSceneWithLoading(string name, LevelStartor.EDomain targetDomain)
    {
        loadingSceneName = name;
        loadingTargetDomain = targetDomain;
        loadingRandomSeed++;
        loadingPercent = 0;
        if (UILoadingWindow.CheckInstance()) UILoadingWindow.Need().Begin();
        else Log.Error("There is no loading window");
    }

    public static void LoadLobby()
    {
        Log.Info("[LoadLobby] begin");
        loadingRoomID = 0;
        LoadSceneWithLoading("ZERER_Lobby", LevelStartor.EDomain.Lobby);
        Log.Info("[LoadLobby] end");
    }

    public static void LoadSceneFromID(int id)
    {
        loadingRoomID = id;
        if (ZERER_Config.Need().roomExtraInfo.GetRoomSceneName(id) is { Length: > 0 } scene) LoadSceneWithLoading(scene, LevelStartor.EDomain.Battle);
    }

    public static void LoadBattleGuide() => LoadSceneWithLoading("ZERER_BattleGuide", LevelStartor.EDomain.BattleGuide);
    public static void LoadLogin() => LoadScene("ZERER_NewLogin");

    /// A scene built into the client, without a loading window.
    public static void LoadScene(string name)
    {
        bool isThere = World.Current.ComingScene == name;
        if (!isThere) PartingPicture.Show();
        UILoadingWindow.Get()?.HideInstant();          // what it was loading must not come afterwards
        if (isThere) return;
        Scenes.Load(name);
        Log.Info("LoadScene:" + name);
    }

    public static AsyncSceneLoader? LoadSceneAsync(string name) => Streams?.LoadSceneAsync(name + "_zerin");

    public static float ConvertLoadingPercent(float p) => loadingPercent + (1 - loadingPercent) * p;
    public static string GetGuideLevelAssetListName() => $"{loadingSceneName}_{ZERER_GlobalData.guideLevelIndex}";
    public static void ClearAnalyzeInstance() => s_ParticleAnalyzer?.mObjectList.Clear();
    public static void SaveParticleAnalyzer() => s_ParticleAnalyzer?.Save();
    public static void LoadReturn() { }
    public static void UnloadAllAssets() { }

    // ---- paths, for scripts

    public static bool SplitStreamNameAssetName(string fullName, out string streamName, out string assetName)
    {
        var parts = SplitFilName(fullName);
        (streamName, assetName) = parts is null ? ("", "") : (parts[0], parts[1]);
        return parts is not null;
    }

    public static string[]? SplitFilName(string fullName)
    {
        fullName = fullName.Replace('\\', '/');
        int slash = fullName.LastIndexOf('/');
        return slash < 0 ? null : [fullName[..slash], fullName[(slash + 1)..]];
    }

    [ResetStatics]
    static void Reset()
    {
        s_ParticleAnalyzer = null;
        sEffects = [];
        sLoadedSceneList = [];
        loadingRoomID = loadingRandomSeed = loadingIndex = 0;
        loadingPercent = 0;
        loadingTargetDomain = loadingAssetUpdateDomain = LevelStartor.EDomain.Null;
        loadingSceneName = loadingMsg = "";
    }
}
