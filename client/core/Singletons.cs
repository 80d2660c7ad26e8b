using System.Reflection;

namespace Client;

/// Base of every manager that is reached through `Get`. `Init` runs once, at the first `Get`, not at creation.
public abstract class SingletonBase : Component
{
    internal bool __mInited;

    /// Subclasses put their set-up here.
    public virtual void Init() { }
}

/// One registered component of class T; what the three kinds below share.
public abstract class SingletonBase<T> : SingletonBase where T : SingletonBase<T>
{
    static T? instance;

    /// An instance is registered. Never creates one and never runs `Init`.
    public static bool CheckInstance() => instance != null;

    /// Marked as done before it runs, so that `Init` may ask for its own singleton.
    private protected static T? Registered()
    {
        if (instance != null && !instance.__mInited)
        {
            instance.__mInited = true;
            instance.Init();
        }
        return instance.Live;
    }

    private protected static InvalidOperationException Missing() => new($"There is no {typeof(T).Name} here");

    /// The last one created wins; the earlier one stays where it is.
    public virtual void RegisterInstance()
    {
        if (instance != null) Log.Error($"SingletonObject multiple:{typeof(T).Name}");
        instance = (T)this;
    }

    public virtual void UnregisterInstance() => instance = null;

    public sealed override void OnCreate() => RegisterInstance();
    public sealed override void OnDestroy() => UnregisterInstance();
}

/// Placed in a scene or added by code. `Get` never creates one.
public abstract class SingletonObject<T> : SingletonBase<T> where T : SingletonObject<T>
{
    /// None until somebody has added one.
    public static T? Get() => Registered();
    public static T? GetInstance() => Get();

    /// For those who can't go on without it.
    public static T Need() => Get() ?? throw Missing();
}

/// Lives under `GlobalObject` for the whole run; the first `Get` makes it.
public abstract class GlobalSingletonObject<T> : SingletonBase<T> where T : GlobalSingletonObject<T>, new()
{
    /// None while there is no `GlobalObject`.
    public static T? Get()
    {
        if (!CheckInstance() && GlobalObject.CheckInstance() && !World.Current.IsQuitting)
            ComponentExtension.RegisterSingleton<T>(GlobalObject.Need().gameObject);
        return Registered();
    }

    public static T? GetInstance() => Get();

    /// For those who can't go on without it.
    public static T Need() => Get() ?? throw Missing();
}

/// Lives and dies with its scene, under the scene's `LevelStartor`; the first `Get` makes it.
public abstract class SceneSingletonObject<T> : SingletonBase<T> where T : SceneSingletonObject<T>, new()
{
    /// None while there is no `LevelStartor`, and from the first moment of the scene's end.
    public static T? Get()
    {
        if (!CheckInstance() && LevelStartor.CheckInstance() && !World.Current.SceneIsDying && !World.Current.IsQuitting)
            ComponentExtension.RegisterSingleton<T>(LevelStartor.Need().gameObject);
        return Registered();
    }

    public static T? GetInstance() => Get();

    /// For those who can't go on without it.
    public static T Need() => Get() ?? throw Missing();
}

/// A plain object, made on first use and kept until it is released.
public abstract class Singleton<T> where T : Singleton<T>, new()
{
    static T? s_ist;

    static Singleton() => Statics.AtReset(() => s_ist = null);

    public static T GetInstance() => s_ist ??= new T();
    public static bool CheckInstance() => s_ist is not null;

    /// Calls its public `Clean` when it has one.
    public static void ReleaseInstance()
    {
        if (s_ist is null) return;
        typeof(T).GetMethod("Clean", BindingFlags.Public | BindingFlags.Instance, [])?.Invoke(s_ist, null);
        s_ist = null;
    }
}
