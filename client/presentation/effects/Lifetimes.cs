namespace Client;

/// Destroys its object when it has been there for so many real seconds.
public sealed class AutoDestroy : Component
{
    public float m_fLife;
    double m_fTimer;

    public override void OnFirstFrame() => m_fTimer = Time.Real;

    public override void OnFrame()
    {
        if (Time.Real > m_fTimer + m_fLife) Destroy(gameObject);
    }
}

/// Hides its object after so many real seconds. Whoever shows it again calls `Rest` and switches this on.
public sealed class AutoDisappear : Component
{
    public float m_fLife;
    double m_fTimer;

    public override void OnFirstFrame()
    {
        if (m_fTimer == 0) m_fTimer = Time.Real;
    }

    public void Rest()
    {
        m_fTimer = Time.Real;
        Enabled = false;
    }

    public override void OnFrame()
    {
        if (Time.Real <= m_fTimer + m_fLife) return;
        gameObject.SetActive(false);
        Enabled = false;
    }
}

/// Hides its object at one moment of its life.
public sealed class GameObjectAutoHide : Component
{
    public enum AutoHideType { Create, Start, Enable, Update }

    public AutoHideType autoHideType;

    public override void OnCreate() => HideAt(AutoHideType.Create);
    public override void OnFirstFrame() => HideAt(AutoHideType.Start);
    public override void OnEnable() => HideAt(AutoHideType.Enable);
    public override void OnFrame() => HideAt(AutoHideType.Update);

    void HideAt(AutoHideType moment)
    {
        if (autoHideType == moment) gameObject.SetActive(false);
    }
}

/// Others are there whenever this is.
public sealed class GameObjectFollowActive : Component
{
    public GameObject[] m_followers = [];

    public override void OnEnable() => Show(true);
    public override void OnDisable() => Show(false);

    void Show(bool shown)
    {
        foreach (var follower in m_followers)
            if (follower != null) follower.SetActive(shown);
    }
}

/// Hides what is only needed until the ground to walk on is known. Grounds come baked, so that is in the first frame.
public sealed class NavmeshBuildAutoHide : Component
{
    public GameObject? m_root;
    public NavGround? m_meshBuilder;
    public bool m_autoHide = true;

    public override void OnCreate()
    {
        if (m_root == null) m_root = gameObject;
        if (m_meshBuilder == null) gameObject.SetActive(false);
    }

    public override void OnFrame()
    {
        if (!m_autoHide || m_meshBuilder == null) return;
        if (m_root != null) m_root.SetActive(false);
        gameObject.SetActive(false);
    }
}

/// Hides its object when its particles have gone.
public sealed class ParticleAutoDeactive : Component
{
    ParticleSystem[] m_particleSystems = [];

    public override void OnFirstFrame() => m_particleSystems = [.. GetComponentsInChildren<ParticleSystem>()];

    public override void OnFrame()
    {
        foreach (var particles in m_particleSystems)
            if (particles != null && particles.IsPlaying) return;
        gameObject.SetActive(false);
    }
}
