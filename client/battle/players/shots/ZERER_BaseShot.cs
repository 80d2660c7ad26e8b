namespace Client;

/// What the maker of a shot says of it.
public sealed class ShotGeneralInfo
{
    public Vector3 m_start;
    public int m_iLockShot;
    public GameObject? m_shot, m_net;
    public int m_iSkillType;
    public Action<ZERER_BaseShot>? m_callback;
    public Actor? owner, target;

    public void Rest()
    {
        m_start = default;
        m_iLockShot = m_iSkillType = 0;
        m_shot = m_net = null;
        owner = target = null;
    }
}

/// One projectile in flight. It knows who shot it and whom it is meant for only as units.
public sealed class ZERER_BaseShot
{
    public uint m_iShotId;
    public int m_iSkillType;
    public Action<ZERER_BaseShot>? m_callback;
    public float m_fSpeed = 1;
    public bool initFlag;

    public Actor? owner { get; private set; }
    public Actor? target { get; private set; }
    public Bullet? bullet { get; private set; }

    public void OnCollideTarget(Actor unit) { }
    public void ForceExplosion() { }
}
