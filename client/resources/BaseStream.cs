/*
 * Finds assets by key and loads them from packages or from what is built in. `LoadBundleAssets`
 * must run first: it fills `mBundleAssets`, through which `InfoOf` turns a key into a package name
 * and a name within it, and until then lookups miss. `AssetBundleStream` then registers the key
 * with the catalogue, opens the package and takes the asset out of it. Scenes load in a routine on
 * the global object, which reports through the fields of an `AsyncBundleSceneLoader` and clears
 * `isLoading` at the end.
 */
using System.Collections;

namespace Client;

/// A source of assets. The base answers nothing; `AssetBundleStream` reads packages, `ResourcesStream` what is built in.
public class BaseStream
{
    public BundleAssets? mBundleAssets;
    public BundleAssets? bundleAssets => mBundleAssets;
    public BundleAssets? GetAssetList() => mBundleAssets;

    public virtual void Init(GameObject root) => Log.Info($"CDN={AppSetting.GetCDN()}asset");
    public virtual void UnloadAll() { }
    public virtual AsyncSceneLoader? LoadSceneAsync(string key) => null;
    public virtual void LoadSceneSync(string key) { }
    public virtual T? GetAsset<T>(string key) where T : EngineObject => null;

    public virtual async Task<T?> GetAssetAsync<T>(string key) where T : EngineObject
    {
        // The delay makes the empty answer arrive asynchronously, as a real load would.
        await Task.Delay(1);
        return null;
    }

    public virtual TextAsset? GetLuaAsset(string key) => GetAsset<TextAsset>(key + "_bytes");
    /// All scripts that are at hand, read aside.
    internal virtual Task<List<byte[]>> ReadScripts() => Task.FromResult<List<byte[]>>([]);
    public virtual IEnumerator? LoadLuaScripts(float basePercent, float totalPercent, Action<float>? progress, List<TextAsset>? list) => null;
    public virtual void ReleaseAllLuaScripts() { }
    public virtual void LoadAllShaders() { }

    public virtual async Task<bool> IsAssetExistsAsync(string key)
    {
        await Task.Delay(1);
        // The base says yes without looking; `AssetBundleStream` replaces this with a look into
        // the catalogue.
        return true;
    }

    public virtual AssetBundleFileInfo? GetAssetBundleFileInfo(string key) => null;
    /// Its package isn't at hand: a miss now is none for ever.
    internal virtual bool IsAwaited(string key) => false;
    public virtual void Preload(string key) { }
    public virtual IEnumerator? GetAssetListCoroutine() => null;
    public virtual void ReleaseUnused() { }
    public virtual void RemoveMainAsset(string key) { }
    public virtual string GetSpecialStreamName(string? key) => key ?? "";
    public virtual void LoadBundleAssets() { }

    protected BundleAssetInfo? InfoOf(string? key) => mBundleAssets?.GetStreamName(key);

    public string ToFullPath(string key) => InfoOf(key)?.bundleName ?? "";

    public static void CheckStreamName(ref string name)
    {
        // Takes off one slash only: `ui/` becomes `ui`, and `ui//` becomes `ui/`.
        if (name.EndsWith('/')) name = name[..^1];
    }
}

/// What is built into the client; it answers when the packages don't.
public sealed class ResourcesStream : BaseStream
{
    /// <summary>
    /// The constraint is repeated because in an override `T?` would otherwise mean
    /// `Nullable&lt;T&gt;`. A package `ui` with the name `icon` is loaded as `ui/icon`.
    /// </summary>
    public override T? GetAsset<T>(string key) where T : class =>
        InfoOf(key) is { } info ? BuiltIn.Load<T>($"{info.bundleName}/{info.name}") : null;

    public override void LoadBundleAssets()
    {
        mBundleAssets = new BundleAssets();
        mBundleAssets.Load(BuiltIn.Load<TextAsset>("bundle_assets"));
        mBundleAssets.RemoveRootDir();
    }
}

/// Assets from the catalogue's packages, the normal source.
public sealed class AssetBundleStream : BaseStream
{
    public const string EXT = ".assetbundle";

    public static float totalUseTimeForLoadAssetAsync, totalUseTimeForLoadAssetSync;
    /// <summary>
    /// Failed records land here as well as loaded ones, so finished means only that the attempt is
    /// over.
    /// </summary>
    public readonly List<AssetBundleFileInfo> mFinishedFileList = [];

    static AssetBundleCatalogMgr? Catalog => AssetBundleCatalogMgr.Get();

    public static string Path(string streamName) => $"{Folders.Persistent}/{streamName}{EXT}";
    public void OnSuccess(AssetBundleFileInfo info) => mFinishedFileList.Add(info);
    public void OnFailed(AssetBundleFileInfo info) => mFinishedFileList.Add(info);

    /// Read once a run.
    public override void LoadBundleAssets()
    {
        var global = GlobalObject.Get();
        // A list kept on the global object is used again, so a new stream needn't read the
        // package.
        mBundleAssets = global.Live?.mBundleAssets;
        if (mBundleAssets is not null) return;
        mBundleAssets = new BundleAssets();
        // Without the package this stream is left with an empty list, which isn't stored globally,
        // so the next call tries again.
        if (Catalog?.LoadAssetBundleSync("Bundles" + EXT)?.assetBundle is not { } package) return;
        mBundleAssets.LoadBinary(package.Load<TextAsset>("bundle_assets_binary"));
        if (global != null) global.mBundleAssets = mBundleAssets;
    }

    public override T? GetAsset<T>(string key) where T : class
    {
        // An unknown key ends here, before anything is registered or opened.
        if (InfoOf(key) is not { } info) return null;
        AddMainAssetKey(key);
        return Catalog?.LoadAssetBundleSync(info.bundleName + EXT)?.assetBundle?.Load<T>(info.name);
    }

    public override async Task<T?> GetAssetAsync<T>(string key) where T : class
    {
        if (InfoOf(key) is not { } info || Catalog is not { } catalog) return null;
        // Registered before the first await, so that a `ReleaseUnused` in between already finds
        // the key holding its package.
        AddMainAssetKey(key);
        var package = (await catalog.LoadAssetBundleAsync(info.bundleName + EXT))?.assetBundle;
        return package is null ? null : await package.LoadAsync<T>(info.name);
    }

    /// Keeps the package open until the key is removed.
    public void AddMainAssetKey(string key)
    {
        if (InfoOf(key) is { } info) Catalog?.AddMainAssetKey(key, info.bundleName + EXT);
    }

    public override void RemoveMainAsset(string key) => Catalog?.RemoveMainAssetKey(key);
    public override void ReleaseUnused() => Catalog?.ReleaseUnused();

    /// Scripts go by their bare names.
    public override TextAsset? GetLuaAsset(string key) => Scripts?.Load<TextAsset>(key);

    /// <summary>
    /// Goes through the catalogue at each use, and synchronously, so the caller waits for the
    /// package.
    /// </summary>
    Package? Scripts => Catalog?.LoadAssetBundleSync("lua" + EXT)?.assetBundle;

    internal override async Task<List<byte[]>> ReadScripts()
    {
        List<byte[]> texts = [];
        if (Scripts is not { } package) return texts;
        // Runs over a copy of the contents, so it doesn't depend on them staying unchanged across
        // the awaits. A script that can't be loaded is left out, and the result may be shorter
        // than the contents.
        foreach (var (name, _) in package.Contents.ToList())
            if (await package.LoadAsync<TextAsset>(name) is { } script) texts.Add(script.bytes);
        return texts;
    }

    /// <summary>
    /// It is enough that the catalogue knows the package; it needn't be downloaded or open.
    /// </summary>
    public override Task<bool> IsAssetExistsAsync(string key) => Task.FromResult(GetAssetBundleFileInfo(key) is not null);

    /// <summary>
    /// The record is looked up by its lowercase name: `UI/Icons` is searched as
    /// `ui/icons.assetbundle`.
    /// </summary>
    public override AssetBundleFileInfo? GetAssetBundleFileInfo(string key) =>
        InfoOf(key) is { } info ? Catalog?.FindInfo(info.bundleName.ToLowerInvariant() + EXT) : null;

    /// <summary>
    /// True only for a record that exists and has no open package. An unknown key gives false, as
    /// waiting wouldn't help it.
    /// </summary>
    internal override bool IsAwaited(string key) => GetAssetBundleFileInfo(key) is { assetBundle: null };

    public override string GetSpecialStreamName(string? key) => GetIconStreamName(key);

    public string GetIconStreamName(string? key)
    {
        if (key is null) return "";
        try
        {
            // Lowercased first, so that keys differing only in case get the same name. If hashing
            // fails, the key itself is returned.
            return Util.MD5Service(key.ToLowerInvariant());
        }
        catch (Exception e)
        {
            Log.Exception(e);
            return key;
        }
    }

    public override void UnloadAll()
    {
        if (AssetBundleCatalogMgr.CheckInstance()) Catalog?.Clear();
        AssetBundleFileInfo.profilerAssetBundleLoadedCount = 0;
    }

    // ---- scenes

    public override AsyncSceneLoader LoadSceneAsync(string key) => new AsyncBundleSceneLoader(this, key);

    /// On the root object, so that it outlives the scene that asked.
    public void _LoadSceneAsync(AsyncBundleSceneLoader loader, string key)
    {
        // When the routine can't be started, nobody else would clear `isLoading`, and whoever
        // waits for the loader would wait for ever.
        if (GlobalObject.Get()?.StartRoutine(CoLoadScene(loader, key)) is null) loader.isLoading = false;
    }

    IEnumerator CoLoadScene(AsyncBundleSceneLoader loader, string key)
    {
        // Every way out, whether unknown key, cancel or failure, passes the `finally`, so the
        // waiting side is always let go.
        try
        {
            if (InfoOf(key) is not { } info) yield break;
            AddMainAssetKey(key);
            loader.mMainAssetLoader = Catalog?.LoadScene(info.bundleName + EXT);
            if (loader.mMainAssetLoader is { } record) yield return record;
            // Cancelling is checked after each wait and before the next step. Once `Scenes.Load`
            // has been called, it no longer stops anything here.
            if (loader.isCancelled) yield break;
            // Only the first scene of a package is loaded. A missing package and one without
            // scenes both end in the logged error.
            if (loader.mMainAssetLoader?.assetBundle is { } bundle && bundle.Scenes.FirstOrDefault() is { } scene)
            {
                yield return bundle.PrepareScene(scene);
                if (loader.isCancelled) yield break;
                // Stored before the wait, so that `PercentComplete` can follow it: half-way
                // through this load it gives .5 + .5 * .2 = .6.
                yield return loader.mAsyncOP = Scenes.Load(scene);
            }
            else Log.Error("加载场景失败:" + key);
        }
        finally
        {
            loader.isLoading = false;
        }
    }
}
