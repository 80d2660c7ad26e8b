namespace Client;

/// A global singleton whose behaviour lives in the Lua class named after it.
public abstract class LuaSingletonObject<T> : LuaBehaviourAuto where T : LuaSingletonObject<T>, new()
{
    static T? instance;

    static LuaSingletonObject() => Statics.AtReset(() => instance = null);

    /// None while there is no `GlobalObject`. Its class is bound, and has run "Init" and "Awake", when this returns.
    public static T? GetInstance()
    {
        if (instance == null && GlobalObject.CheckInstance() && !World.Current.IsQuitting)
            ComponentExtension.RegisterSingleton<T>(GlobalObject.Need().gameObject);
        return instance.Live;
    }

    public sealed override void ForwardAwake() => RegisterInstance();
    public sealed override void ForwardDestroy() => UnregisterInstance();

    /// The last one created wins.
    public virtual void RegisterInstance()
    {
        instance = (T)this;
        base.ForwardAwake();
    }

    public virtual void UnregisterInstance()
    {
        base.ForwardDestroy();
        instance = null;
    }
}
