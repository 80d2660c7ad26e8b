/*
 * Sits between callers that ask for assets by key and two sources: a bundle stream, asked first,
 * and a built-in resources stream as fallback. RegisterInstance makes the bundle stream and loads
 * both asset lists, so it has to run before Init or any lookup. What a lookup finds goes into a
 * cache shared by the sync and async paths, and later calls are answered from there without asking
 * a source. Most of the remaining methods hand the call on to the bundle stream, while task ids
 * and key recorders are kept here.
 */
using System.Collections;

namespace Client;

/// Turns asset keys into assets, for one scene: from its cache, from the packages, then from what is built in.
/// Misses are remembered as well.
public sealed class StreamMgr : SceneSingletonObject<StreamMgr>
{
    public static AssetRecordList? globalAssetRecorder;
    public static string KEY_AB_ENABLE = "KEY_AB_ENABLE";

    public AssetRecordList? assetRecorder;
    public string lastSpecialName = "";

    BaseStream mStream = null!;
    readonly ResourcesStream mResourcesStream = new();
    /// <summary>
    /// A null value is a remembered miss, which differs from a key that isn't in the dictionary:
    /// the first ends a lookup, the second starts one.
    /// </summary>
    readonly Dictionary<string, EngineObject?> mCachedAssetList = new(StringComparer.Ordinal);
    /// <summary>
    /// The way back from a template to its key. Only Remember fills it, so templates that came from
    /// the built-in stream have no entry and GetPrefabKey gives null for them.
    /// </summary>
    readonly Dictionary<GameObject, string> mCachedPrefabToKeyDic = [];
    int mAssetTaskId;
    readonly HashSet<int> mAssetTaskIdSet = [];

    public override void RegisterInstance()
    {
        base.RegisterInstance();
        mStream = new AssetBundleStream();
        mStream.LoadBundleAssets();
        mResourcesStream.LoadBundleAssets();
    }

    public override void UnregisterInstance()
    {
        base.UnregisterInstance();
        mStream.UnloadAll();
    }

    public override void Init() => mStream.Init(gameObject);

    // ---- assets by key

    public T? GetAsset<T>(string key) where T : EngineObject => GetAsset<T>(key, true);
    public T? TryGetAsset<T>(string key) where T : EngineObject => GetAsset<T>(key, false);

    public T? GetAsset<T>(string key, bool showErrorMsgOnFailed) where T : EngineObject
    {
        // A remembered miss ends here too, and silently: the error below is logged only by a call
        // that really searched. The cast gives null if the key was cached as an asset of another
        // type.
        if (mCachedAssetList.TryGetValue(key, out var cached)) return cached.Live as T;
        if (mStream.GetAsset<T>(key) is { } asset)
        {
            Remember(key, asset);
            return asset;
        }
        var builtIn = mResourcesStream.GetAsset<T>(key);
        // A miss is stored only when the stream isn't awaiting the key. Storing it earlier would
        // make each later call return null from the cache, even after the bundle had arrived.
        if (builtIn != null || !mStream.IsAwaited(key)) mCachedAssetList[key] = builtIn;
        if (builtIn == null && showErrorMsgOnFailed) Log.Error("GetAsset failed:" + key);
        return builtIn;
    }

    /// Never looks into what is built in, and remembers what isn't in a package as a miss.
    public async Task<T?> GetAssetAsync<T>(string key) where T : EngineObject
    {
        if (mCachedAssetList.TryGetValue(key, out var cached)) return cached.Live as T;
        var asset = await mStream.GetAssetAsync<T>(key);
        if (asset != null) Remember(key, asset);
        else if (!mStream.IsAwaited(key) && mCachedAssetList.GetValueOrDefault(key) == null) mCachedAssetList[key] = null;
        return asset;
    }

    void Remember(string key, EngineObject asset)
    {
        mCachedAssetList[key] = asset;
        if (asset is GameObject template) mCachedPrefabToKeyDic[template] = key;
    }

    /// <summary>
    /// Forgets a remembered miss as well, so the next request for the key searches the sources
    /// again.
    /// </summary>
    public void RemoveMainAsset(string key)
    {
        if (AppSetting.clientSetting?.isRelease != true) Log.Info("[release]StreamMgr.RemoveMainAsset key=" + key);
        if (mCachedAssetList.Remove(key, out var asset) && asset.Live is GameObject template) mCachedPrefabToKeyDic.Remove(template);
        mStream.RemoveMainAsset(key);
    }

    public bool ContainsKey(string key) => IsKeyExists(key);
    /// <summary>
    /// Asks only the bundle list: a key that exists just as a built-in asset gives false, and so
    /// does a list that isn't there.
    /// </summary>
    public bool IsKeyExists(string key) => mStream.mBundleAssets?.GetStreamName(key) is not null;
    public string? GetPrefabKey(GameObject template) => mCachedPrefabToKeyDic.GetValueOrDefault(template);

    public TextAsset? GetLuaAsset(string key)
    {
        if (LevelStartor.Get() is { domain: LevelStartor.EDomain.Login } startor) startor.IncLoadingSliderValue(.1f);
        return mStream.GetLuaAsset(key);
    }

    internal Task<List<byte[]>> ReadScripts() => mStream.ReadScripts();

    public string GetSpecialStreamName(string? key)
    {
        lastSpecialName = key ?? "";
        return mStream.GetSpecialStreamName(key);
    }

    // ---- task ids: who takes one can cancel its load by removing it

    public int GetNextAssetTaskId()
    {
        // Incremented before use, so the first id handed out is 1.
        mAssetTaskIdSet.Add(++mAssetTaskId);
        return mAssetTaskId;
    }

    public void RemoveAssetTaskId(int id) => mAssetTaskIdSet.Remove(id);
    public bool IsAssetTaskIdExists(int id) => mAssetTaskIdSet.Contains(id);

    public void AddLoadedAssetKey(string key)
    {
        assetRecorder?.AddKey(key);
        globalAssetRecorder?.AddKey(key);
    }

    // ---- the stream's own

    public AsyncSceneLoader? LoadSceneAsync(string key) => mStream.LoadSceneAsync(key);
    public void LoadSceneSync(string key) => mStream.LoadSceneSync(key);
    public Task<bool> IsAssetExistsAsync(string key) => mStream.IsAssetExistsAsync(key);
    public IEnumerator? LoadLuaScripts(float basePercent, float totalPercent, Action<float>? progress, List<TextAsset>? list) =>
        mStream.LoadLuaScripts(basePercent, totalPercent, progress, list);
    public void ReleaseAllLuaScripts() => mStream.ReleaseAllLuaScripts();
    public void LoadAllShaders() => mStream.LoadAllShaders();
    public IEnumerator? GetAssetListCoroutine() => mStream.GetAssetListCoroutine();
    public void ReleaseUnused() => mStream.ReleaseUnused();
    public AssetBundleFileInfo? GetAssetBundleFileInfo(string key) => mStream.GetAssetBundleFileInfo(key);
    public void UnloadAllStreams() => mStream.UnloadAll();

    [ResetStatics]
    static void Reset() => globalAssetRecorder = null;
}
