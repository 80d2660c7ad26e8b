namespace Client;

/// Base of the battle managers: one fast and then one slow update. Who calls it says how often: the battle's frame, or the
/// steps of 0.05 s.
public abstract class GameContainManager<T> : SingletonObject<T> where T : GameContainManager<T>
{
    public virtual void TickFrame()
    {
        OnFastUpdate();
        OnUpdate();
    }

    public virtual void OnUpdate() { }
    public virtual void OnFastUpdate() { }

    /// One that fails is logged, and the others go on.
    protected static bool Guard<TThing>(TThing thing, Action<TThing> step)
    {
        try
        {
            step(thing);
            return true;
        }
        catch (Exception e)
        {
            Log.Exception(e);
            return false;
        }
    }
}
