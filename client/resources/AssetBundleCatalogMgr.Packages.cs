namespace Client;

// Which packages are open. A package stays open while an asset key of the scene lives in it; the sweep closes the rest.
public sealed partial class AssetBundleCatalogMgr
{
    public readonly Dictionary<string, AssetBundleFileInfo> mLoadedMainAssetBundleList = new(StringComparer.Ordinal);
    public readonly Dictionary<string, AssetBundleFileInfo> mMainAssetKeyToAssetBundleDic = new(StringComparer.Ordinal);
    public readonly List<AssetBundleFileInfo> mUnloadedFileInfoList = [];
    public AssetBundleFileInfo? mSceneAssetBundle;

    readonly ClassObjectPool<List<string>> mClassPoolForStringList = new();

    /// What the scene before this one needed. The lobby leaves it open: who comes from a hunt sails again. To read all of it
    /// anew takes a third of that way, and closing it saves no memory worth that.
    AssetBundleFileInfo[] mFormerList = [];

    public AssetBundleFileInfo? LoadAssetBundleSync(string name)
    {
        name = name.ToLowerInvariant();
        if (mLoadedMainAssetBundleList.TryGetValue(name, out var loaded)) return loaded;
        return FindInfo(name) is { } info && info.LoadSync() is not null ? Remember(name, info) : null;
    }

    public async Task<AssetBundleFileInfo?> LoadAssetBundleAsync(string name)
    {
        name = name.ToLowerInvariant();
        if (mLoadedMainAssetBundleList.TryGetValue(name, out var loaded)) return loaded;
        return FindInfo(name) is { } info && await info.LoadAsync() is not null ? Remember(name, info) : null;
    }

    AssetBundleFileInfo Remember(string name, AssetBundleFileInfo info) => mLoadedMainAssetBundleList[name] = info;

    /// Starts what is missing and answers at once; the caller waits for the record.
    public AssetBundleFileInfo? LoadScene(string name)
    {
        name = name.ToLowerInvariant();
        if (mLoadedMainAssetBundleList.TryGetValue(name, out var loaded) && loaded.IsAllDependenciesLoaded()) return loaded;
        if (FindInfo(name) is not { } info) return null;
        info.LoadAllDependencies();                             // also what has failed before: the player may try again
        mSceneAssetBundle = info;
        return Remember(name, info);
    }

    public void AddMainAssetKey(string key, string abName)
    {
        if (FindInfo(abName.ToLowerInvariant()) is { } info) mMainAssetKeyToAssetBundleDic[key] = info;
    }

    public void RemoveMainAssetKey(string key) => mMainAssetKeyToAssetBundleDic.Remove(key);

    /// Forgets the package; it closes nothing.
    public void RemoveMainAsset(string name)
    {
        name = name.ToLowerInvariant();
        if (mLoadedMainAssetBundleList.Remove(name)) Log.Info("[releaseasset]RemoveMainAsset success:" + name);
        else Log.Error("[releaseasset]RemoveMainAsset failed:" + name);
    }

    /// Forgets all but the package of the current scene.
    public void Clear()
    {
        mFormerList = [.. mMainAssetKeyToAssetBundleDic.Values.Distinct()];
        mLoadedMainAssetBundleList.Clear();
        mMainAssetKeyToAssetBundleDic.Clear();
        if (mSceneAssetBundle is not { } scene) return;
        mLoadedMainAssetBundleList[scene.fileName] = scene;
        mMainAssetKeyToAssetBundleDic[scene.fileName] = scene;
    }

    public void ReleaseUnused()
    {
        int previous = GetAllLoadedABCount(), released = 0;
        foreach (var info in mInfoList) info.marked = false;
        foreach (var info in mMainAssetKeyToAssetBundleDic.Values) Mark(info);
        if (LevelStartor.Get() is { domain: LevelStartor.EDomain.Lobby })
            foreach (var info in mFormerList) Mark(info);

        foreach (var info in mInfoList)
            if (info is { marked: false, assetBundle: not null })
            {
                info.Unload();
                released++;
            }

        var closed = mClassPoolForStringList.New();
        closed.Clear();
        foreach (var (name, info) in mLoadedMainAssetBundleList)
            if (info.assetBundle is null) closed.Add(name);
        foreach (string name in closed) mLoadedMainAssetBundleList.Remove(name);
        mClassPoolForStringList.Release(closed);
        Log.Info($"release ab prevTotal={previous}, releaseCount={released}");
    }

    static void Mark(AssetBundleFileInfo info)
    {
        info.marked = true;
        foreach (var dependency in info.depList) dependency.marked = true;
    }

    public void UnloadAllAssetBundle()
    {
        foreach (var info in mInfoList) info.Unload();
    }

    public int GetAllLoadedABCount() => mInfoList.Count(info => info.assetBundle is not null);

    // ---- for scripts

    public void CollectUnloadedFiles() =>
        mUnloadedFileInfoList.AddRange(mInfoList.Where(info => !info.IsIcon() && !info.IsSound() && info.IsABNotInDisk()));

    public AssetBundleFileInfo? PopUnloadedFileInfo()
    {
        if (mUnloadedFileInfoList.Count == 0) return null;
        var first = mUnloadedFileInfoList[0];
        mUnloadedFileInfoList.RemoveAt(0);
        return first;
    }

    public int GetUnloadedFileCount() => mUnloadedFileInfoList.Count;
    public void RemoveFromUnloadedFileInfoList(AssetBundleFileInfo info) => mUnloadedFileInfoList.Remove(info);
}
