namespace Client;

/// Free panels and list items by asset key. Who takes one gives it back; it is never reset but for its pose.
public sealed class ObjectPoolManager : SingletonObject<ObjectPoolManager>
{
    readonly Dictionary<string, Queue<GameObject>> m_freeGameObjectPool = new(StringComparer.Ordinal);

    public int GetPrefabCount() => m_freeGameObjectPool.Count;
    public int GetInstanceCount() => m_freeGameObjectPool.Values.Sum(free => free.Count);

    public GameObject? GetFreeGameObject(string assetName, Transform? parent) =>
        GetFromPool(assetName, parent) ?? ResLoader.LoadPrefabInstance(assetName, parent, false);

    public async Task<GameObject?> GetFreeGameObjectAsync(string assetName, Transform? parent) =>
        GetFromPool(assetName, parent) ?? await ResLoader.LoadPrefabInstanceAsync(assetName, parent, false);

    public async Task<GameObject?> GetFreeGameObjectAsyncWithTaskId(string assetName, Transform? parent, int loadTaskId) =>
        GetFromPool(assetName, parent) ?? await ResLoader.LoadPrefabInstanceAsyncWithTaskId(assetName, parent, false, loadTaskId);

    /// The first request of a key opens its pool, so that what is loaded for it can come back.
    public GameObject? GetFromPool(string assetName, Transform? parent)
    {
        if (!m_freeGameObjectPool.TryGetValue(assetName, out var free)) m_freeGameObjectPool[assetName] = free = new Queue<GameObject>();
        while (free.TryDequeue(out var instance))
        {
            if (instance == null) continue;
            instance.transform.SetParent(parent, keepWorld: false);
            instance.transform.Position = Vector3.Zero;
            instance.transform.Rotation = Quaternion.Identity;
            instance.transform.LocalScale = Vector3.One;
            instance.SetActive(true);
            return instance;
        }
        return null;
    }

    public void SetGameObjectFree(GameObject? instance)
    {
        if (instance == null) return;
        string? key = AssetRefMgr.Get()?.FindInstanceAssetKey(instance);
        var free = key is null ? null : m_freeGameObjectPool.GetValueOrDefault(key);
        if (free?.Contains(instance) == true) return;
        instance.transform.SetParent(transform, keepWorld: false);
        instance.SetActive(false);
        if (free is not null) free.Enqueue(instance);
        else
        {
            Util.LogEditorError($"对象池使用错误 {instance.Name} 此对象并没有对象池,检查创建方式或者回收方式");
            ResLoader.DestroyObject(instance);
        }
    }
}
