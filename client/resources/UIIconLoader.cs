namespace Client;

/// Makes its effect below itself when it is enabled: the given template, or the one named like the object.
public sealed class ActorEffectLoader : Component
{
    public GameObject? prefab;
    [NotAuthored] public GameObject? mObj;

    public override void OnEnable() => LoadPrefab();

    public void LoadPrefab()
    {
        if (mObj == null) mObj = prefab != null ? ResLoader.LoadInstance(prefab, transform, false, null) : ResLoader.LoadPrefabInstance(gameObject.Name, transform, false);
        if (mObj != null) PrefabCacheInfo.ResetPose(mObj.transform);
    }
}
