namespace Client;

/// A development tool of the scene. It is switched off, object and all, until somebody wants to see it.
public abstract class DevelopmentOverlay<T> : SingletonObject<T> where T : DevelopmentOverlay<T>
{
    protected bool m_bVisible = true;

    public bool VISIBLE
    {
        get => m_bVisible;
        set
        {
            if (m_bVisible == value) return;
            m_bVisible = value;
            gameObject.SetActive(value);
        }
    }

    public override void RegisterInstance()
    {
        base.RegisterInstance();
        VISIBLE = false;
    }
}

/// A place for statistics; it draws nothing.
public sealed class StatsManager : DevelopmentOverlay<StatsManager>;

/// A place for tools of development builds.
public sealed class DevelopToolsManager : SingletonObject<DevelopToolsManager>;
