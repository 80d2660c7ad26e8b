using System.Collections;

namespace Client;

/// The instances of one template that wait to be used again.
public sealed class PrefabCacheInfo(GameObject prefab)
{
    public float lastGetTime;
    public readonly GameObject prefab = prefab;

    /// Ready: inactive, at the scene's root, oldest first.
    public readonly Queue<PrefabInstanceCacheInfo> cacheObjects = new(32);

    /// Released in this frame, still where they were.
    public readonly HashSet<PrefabInstanceCacheInfo> mDisableObjectList = [];

    public GameObject GetObject(Transform? parent, string? assetKey)
    {
        lastGetTime = (float)Time.Real;
        cacheObjects.TryDequeue(out var waiting);
        GameObject instance;
        if (waiting != null)
        {
            instance = waiting.gameObject;
            instance.transform.SetParent(parent, keepWorld: false);
        }
        else
        {
            instance = ResLoader.Instantiate(prefab, parent, assetKey);
            waiting = instance.AddComponent<PrefabInstanceCacheInfo>(c => c.cacheInfo = this);
            foreach (var part in instance.GetComponentsInChildren<TimeDestroy>(true))
                if (part.gameObject != instance) part.Stay();
        }
        waiting.destroyed = false;
        ComponentExtension.Reset(instance.transform);
        instance.SetActive(true);
        return instance;
    }

    public void DestroyObject(PrefabInstanceCacheInfo? instance)
    {
        if (instance == null || instance.destroyed) return;
        instance.destroyed = true;
        instance.gameObject.SetActive(false);
        mDisableObjectList.Add(instance);
    }

    public void UpdateDisableObject()
    {
        foreach (var instance in mDisableObjectList)
        {
            if (instance == null) continue;
            instance.transform.SetParent(null, keepWorld: true);
            cacheObjects.Enqueue(instance);
        }
        mDisableObjectList.Clear();
    }

    public void ClearCache()
    {
        foreach (var instance in cacheObjects)
            if (instance != null) ResLoader.Destroy(instance.gameObject);
        cacheObjects.Clear();
    }
}

/// On every instance that a cache has made.
public sealed class PrefabInstanceCacheInfo : Component
{
    [NotAuthored] public PrefabCacheInfo? cacheInfo;
    [NotAuthored] public bool destroyed = true;

    public override void OnDisable() => OnInstanceDisabled();

    /// Below an object that is being released, it goes back to its own cache.
    void OnInstanceDisabled()
    {
        if (cacheInfo is not null && PrefabCacheManager.CheckInstance() && PrefabCacheManager.Get()?.IsDestroyingObject() == true)
            cacheInfo.DestroyObject(this);
    }
}

/// Keeps released objects of battle scenes for the next request of the same template.
public sealed class PrefabCacheManager : SingletonObject<PrefabCacheManager>
{
    public const string UNCACHE_TAG = "Uncache";
    const double CleanEvery = 60;

    readonly Dictionary<GameObject, PrefabCacheInfo> mPrefabCacheInfos = new(256);
    readonly List<GameObject> mDestroyingUncacheObjectList = [];
    readonly HashSet<PrefabCacheInfo> mDestroyingCacheList = [];
    int mDestroyingStack;

    public bool IsDestroyingObject() => mDestroyingStack > 0;
    public int GetPrefabCount() => mPrefabCacheInfos.Count;
    public int GetInstanceCount() => mPrefabCacheInfos.Values.Sum(cache => cache.cacheObjects.Count);

    public override void OnFirstFrame() => StartRoutine(CleanLoop());
    public override void OnLateFrame() => FlushDestroyed();

    public override void UnregisterInstance()
    {
        mPrefabCacheInfos.Clear();
        mDestroyingUncacheObjectList.Clear();
        mDestroyingCacheList.Clear();
        base.UnregisterInstance();
    }

    public GameObject? Instantiate(GameObject? prefab, Transform? parent, string? assetKey)
    {
        if (prefab == null) return null;
        if (prefab.Tag != UNCACHE_TAG) return InstantiateFromCache(prefab, parent, assetKey);
        var instance = ResLoader.Instantiate(prefab, parent, assetKey);
        ComponentExtension.Reset(instance.transform);
        return instance;
    }

    public GameObject InstantiateFromCache(GameObject prefab, Transform? parent, string? assetKey) => GetCacheInfo(prefab).GetObject(parent, assetKey);

    public PrefabCacheInfo GetCacheInfo(GameObject prefab) =>
        mPrefabCacheInfos.TryGetValue(prefab, out var cache) ? cache : mPrefabCacheInfos[prefab] = new PrefabCacheInfo(prefab);

    public void DestroyObject(GameObject? o)
    {
        if (o == null) return;
        mDestroyingStack++;
        if (o.Tag == UNCACHE_TAG)
        {
            o.SetActive(false);
            mDestroyingUncacheObjectList.Add(o);
        }
        else DestroyObjectFromCache(o);
        mDestroyingStack--;
    }

    public void DestroyObjectFromCache(GameObject o)
    {
        if (o.GetComponent<PrefabInstanceCacheInfo>() is { cacheInfo: { } cache } instance)
        {
            cache.DestroyObject(instance);
            mDestroyingCacheList.Add(cache);
            return;
        }
        o.SetActive(false);
        ResLoader.Destroy(o);
    }

    void FlushDestroyed()
    {
        foreach (var cache in mDestroyingCacheList) cache.UpdateDisableObject();
        mDestroyingCacheList.Clear();
        foreach (var o in mDestroyingUncacheObjectList) ResLoader.Destroy(o);
        mDestroyingUncacheObjectList.Clear();
    }

    /// One cache a frame at most.
    IEnumerator CleanLoop()
    {
        while (true)
        {
            yield return new WaitSeconds(CleanEvery);
            if (!AppSetting.cacheTimerCleanEnabled) continue;
            int released = 0;
            foreach (var cache in mPrefabCacheInfos.Values.ToList())
            {
                if (cache.cacheObjects.Count == 0 || Time.Real - cache.lastGetTime <= CleanEvery) continue;
                released += cache.cacheObjects.Count;
                cache.ClearCache();
                yield return WaitEndOfFrame.Instance;
            }
            Log.Info("PrefabCache release:" + released);
        }
    }
}

/// For scripts: the cache by another name.
public sealed class GameObjectResPool : SingletonObject<GameObjectResPool>
{
    public readonly Dictionary<string, List<GameObject>> m_dicObjPool = [];

    public GameObject? GetGameObject(string key) => ResLoader.LoadPrefabInstance(key, null, true);
    public void ReturnGameObject(string key, GameObject o) => ResLoader.DestroyObject(o);
    public void DestroyGameObject(string key, GameObject o) => ResLoader.DestroyObject(o);
}
