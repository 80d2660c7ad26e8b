namespace Client;

/// The one object that survives scene changes. Every global singleton is its child, and the platform addresses its
/// messages to it by name.
public sealed class GlobalObject : SingletonObject<GlobalObject>
{
    /// The key map, shared by all scenes.
    public BundleAssets? mBundleAssets;
    public BundleAssets? bundleAssets => mBundleAssets;

    public static void Initialize()
    {
        if (!CheckInstance()) new GameObject("GlobalObject").AddComponent<GlobalObject>();
    }

    /// At once, with every global singleton.
    public static void DestroyInstance()
    {
        if (CheckInstance()) DestroyNow(Need().gameObject);
    }

    public override void RegisterInstance()
    {
        base.RegisterInstance();
        World.Current.Keep(gameObject);
    }

    public void OnReceivedFromAndroid(string msg) => RPG_SdkManager.Need().OnReceivedFromAndroid(msg);
    public void OnReceivedFromIOS(string msg) => RPG_SdkManager.Need().OnReceivedFromIOS(msg);

    public void RegisterGlobalSingleton() { }
}
