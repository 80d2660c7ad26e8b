/*
 * Tracks which objects were made from which asset key, so that keys out of use can give up their
 * packages. `AddInstance` and `RemoveInstance` keep two maps in step, from key to record and from
 * object to record, and a record is stamped with the time when its last object goes. `ReleaseLoop`
 * starts on the first frame and sweeps out destroyed objects each round. If release is enabled, it
 * then drops idle keys, has the catalogue release packages and, at longer intervals, asks for a
 * full collection.
 */
using System.Collections;

namespace Client;

/// For scripts.
public sealed class AssetRef
{
    public string key = "";
    public int refCount;

    public void IncRef() => refCount++;
    public void DecRef() => refCount--;
}

/// Knows which living objects came from which asset key. When the release of assets is on, keys that nobody has used for
/// a while are forgotten, and packages without keys closed.
public sealed class AssetRefMgr : SceneSingletonObject<AssetRefMgr>
{
    /// <summary>
    /// In seconds. `FirstWait` comes before every round, not just the first.
    /// </summary>
    const double FirstWait = 60, Idle = 5, FullUnload = 900;

    public sealed class RefInfo
    {
        public string key = "";
        public HashSet<GameObject> instancies = [];

        /// When the last instance went; 0 while there are any.
        public float zeroRefTime;
    }

    readonly Dictionary<string, RefInfo> mRefInfoDic = new(StringComparer.Ordinal);
    readonly Dictionary<GameObject, RefInfo> mInstanceToRefInfoDic = [];
    readonly ClassObjectPool<List<string>> mClassPoolForStringList = new();
    readonly ClassObjectPool<RefInfo> mClassPoolForRefInfo = new();

    public override void OnFirstFrame() => StartRoutine(ReleaseLoop());

    public void AddInstance(GameObject instance, string key)
    {
        // An object keeps the key it was first added under.
        if (mInstanceToRefInfoDic.ContainsKey(instance)) return;
        if (!mRefInfoDic.TryGetValue(key, out var info))
        {
            // The record may be a used one. Its set is empty, since records are released only
            // without instances, and key and time are set here.
            info = mClassPoolForRefInfo.New();
            info.key = key;
            mRefInfoDic[key] = info;
        }
        info.instancies.Add(instance);
        info.zeroRefTime = 0;
        mInstanceToRefInfoDic[instance] = info;
    }

    public void RemoveInstance(GameObject instance)
    {
        if (!mInstanceToRefInfoDic.Remove(instance, out var info)) return;
        if (info.instancies.Remove(instance) && info.instancies.Count == 0) info.zeroRefTime = (float)Time.Real;
    }

    /// What went with its parent, and not through `ResLoader`.
    void RemoveDestroyed()
    {
        // Removing entries while enumerating is allowed for a .NET dictionary; adding them would
        // throw.
        foreach (var instance in mInstanceToRefInfoDic.Keys)
            if (instance.IsDestroyed) RemoveInstance(instance);
    }

    public string? FindInstanceAssetKey(GameObject instance) => mInstanceToRefInfoDic.GetValueOrDefault(instance)?.key;

    public int RemoveUnusedAssetRef(float zeroTime)
    {
        var forgotten = mClassPoolForStringList.New();
        // A pooled list may still hold the keys of its last use.
        forgotten.Clear();
        foreach (var (key, info) in mRefInfoDic)
        {
            // With a limit of 5, a key whose last object went at second 100 is dropped by a round
            // that runs after second 105.
            if (info.instancies.Count > 0 || (float)Time.Real - info.zeroRefTime <= zeroTime) continue;
            forgotten.Add(key);
            StreamMgr.Get()?.RemoveMainAsset(key);
            mClassPoolForRefInfo.Release(info);
        }
        // Removed after the loop from the collected keys; the count is read before the list
        // returns to the pool.
        foreach (string key in forgotten) mRefInfoDic.Remove(key);
        int count = forgotten.Count;
        mClassPoolForStringList.Release(forgotten);
        return count;
    }

    IEnumerator ReleaseLoop()
    {
        // Missing settings count as a development build, so the log is on.
        bool showLog = AppSetting.clientSetting?.isRelease != true;
        double lastFullUnload = Time.Real;
        while (true)
        {
            yield return new WaitSeconds(FirstWait);
            RemoveDestroyed();
            if (!AppSetting.enableAssetRelease) continue;
            long before = UsedBytes();
            int removed = RemoveUnusedAssetRef((float)Idle);
            yield return new WaitSeconds(1);
            if (AssetBundleCatalogMgr.CheckInstance()) AssetBundleCatalogMgr.Get()?.ReleaseUnused();
            Report("ReleaseMemory1", before, removed);

            // Rounds take about 61 seconds, so the first full collection comes with the fifteenth,
            // near second 915.
            if (Time.Real - lastFullUnload <= FullUnload) continue;
            lastFullUnload = Time.Real;
            yield return new WaitSeconds(1);
            before = UsedBytes();
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);          // what packages held is gone with them; this is the rest
            Report("ReleaseMemory2", before, removed);
        }

        long UsedBytes() => showLog ? GC.GetTotalMemory(false) : 0;

        void Report(string what, long before, int removed)
        {
            // The size of the change in kilobytes, without its sign: growth and shrinkage look the
            // same.
            if (showLog) Log.Info($"[release][AssetRefMgr] {what}={Math.Abs(before - UsedBytes()) / 1024f}, RemoveCount={removed}");
        }
    }
}
