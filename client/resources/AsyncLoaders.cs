namespace Client;

// Routines, those of scripts above all, wait for loads by yielding one of these and then read the result from it.
// A load that fails ends the wait with nothing.

public abstract class AsyncLoader : IWait
{
    protected bool mLoadFinished;
    public bool KeepWaiting => !mLoadFinished;

    /// Starts at once and returns; an error is logged and counts as nothing loaded.
    protected void Run(Func<Task> load) => Tasks.Watch(Finish(load));

    async Task Finish(Func<Task> load)
    {
        try { await load(); }
        finally { mLoadFinished = true; }
    }
}

public class AsyncAssetLoader<T> : AsyncLoader where T : EngineObject
{
    public T? obj;

    public AsyncAssetLoader(string key) => Load(key);

    public void Load(string key) => Run(async () => obj = await ResLoader.LoadAssetAsync<T>(key));

    protected AsyncAssetLoader(string? key, bool mayBeEmpty)
    {
        if (mayBeEmpty && string.IsNullOrEmpty(key)) mLoadFinished = true;
        else Load(key!);
    }
}

public sealed class AsyncTextLoader(string key) : AsyncAssetLoader<TextAsset>(key);
public sealed class AsyncFontLoader(string key) : AsyncAssetLoader<Font>(key);
public sealed class AsyncMaterialLoader(string key) : AsyncAssetLoader<Material>(key);
public sealed class AsyncVideoLoader(string key) : AsyncAssetLoader<VideoClip>(key);

/// Without a key it is finished at once.
public sealed class AsyncTextureLoader(string? key) : AsyncAssetLoader<Texture>(key, mayBeEmpty: true);

/// Finished at once: nobody waits for a sound.
public sealed class AsyncSoundPlayer : AsyncLoader
{
    public AsyncSoundPlayer() => mLoadFinished = true;
}

/// An object; another one when the first isn't there.
public sealed class AsyncPrefabLoader : AsyncLoader
{
    public GameObject? obj;
    readonly string? mDefaultResName;

    public AsyncPrefabLoader(string key) : this(key, ResLoader.DefaultSlot(), false) { }
    public AsyncPrefabLoader(string key, Transform? slot) : this(key, slot, false) { }

    public AsyncPrefabLoader(string key, string defaultAssetName)
    {
        mDefaultResName = defaultAssetName;
        Start(key, ResLoader.DefaultSlot(), false);
    }

    public AsyncPrefabLoader(string key, Transform? slot, bool fromCache) => Start(key, slot, fromCache);

    void Start(string key, Transform? slot, bool fromCache) => Run(async () =>
    {
        obj = await ResLoader.LoadPrefabInstanceAsync(key, slot, fromCache);
        if (obj == null && mDefaultResName is not null) obj = await ResLoader.LoadPrefabInstanceAsync(mDefaultResName, slot, fromCache);
    });
}

public sealed class AsyncWaitTaskFinished : AsyncLoader
{
    public AsyncWaitTaskFinished(Task task) => Run(() => task);
}

/// Ended by hand.
public sealed class AsyncCommonWaiter : AsyncLoader
{
    public static readonly ClassObjectPool<AsyncCommonWaiter> pool = new();

    public void SetFinished() => mLoadFinished = true;
}

/// A loader that goes back to its pool when its result is taken. Take it once, after the wait.
public abstract class PooledLoader<TSelf, T> : AsyncLoader where TSelf : PooledLoader<TSelf, T>, new() where T : class
{
    public static readonly ClassObjectPool<TSelf> pool = new();

    protected T? mLoadedObject;

    protected T? Take()
    {
        var loaded = mLoadedObject;
        if (!mLoadFinished) return loaded;
        mLoadedObject = null;
        mLoadFinished = false;
        pool.Release((TSelf)this);
        return loaded;
    }
}

public sealed class AsyncPrefabInstanceLoader : PooledLoader<AsyncPrefabInstanceLoader, GameObject>
{
    public void _Load(string key, Transform? slot, bool fromCache) =>
        Run(async () => mLoadedObject = await ResLoader.LoadPrefabInstanceAsync(key, slot, fromCache));

    public GameObject? GetLoadedObject() => Take();
}

public sealed class AsyncPrefabInstanceLoader<T> : PooledLoader<AsyncPrefabInstanceLoader<T>, T> where T : Component
{
    public void _Load(string key, Transform? slot, bool fromCache) =>
        Run(async () => mLoadedObject = await ResLoader.LoadPrefabInstanceAsync<T>(key, slot, fromCache));

    public T? GetLoadedObject() => Take();
}

// ---- scenes

public class AsyncSceneLoader : IWait
{
    protected bool mLoadFinished;
    public virtual bool KeepWaiting => !mLoadFinished;
    public virtual float PercentComplete => 0;
    public virtual void Update() { }

    /// Whoever wanted the scene has given it up: it must not come over him later.
    public void Cancel() => isCancelled = true;
    internal bool isCancelled;
}

/// Half of its progress is the download, the next fifth the scene itself.
public sealed class AsyncBundleSceneLoader : AsyncSceneLoader
{
    public bool isLoading = true;
    public AssetBundleFileInfo? mMainAssetLoader;
    public SceneLoad? mAsyncOP;

    public AsyncBundleSceneLoader(AssetBundleStream stream, string key) => stream._LoadSceneAsync(this, key);

    public override bool KeepWaiting
    {
        get
        {
            mMainAssetLoader?.DwnloadUpdate();
            return isLoading;
        }
    }

    public override float PercentComplete => mMainAssetLoader is not { } record ? 0
        : record.assetBundle is null ? record.percent * .5f
        : mAsyncOP is { } load ? .5f + load.Progress * .2f : 0;
}
