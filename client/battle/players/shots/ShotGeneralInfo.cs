namespace Client;

/// What the maker of a shot says of it.
public sealed class ShotGeneralInfo
{
    public Vector3 m_start;
    /// 1: passes by all but its target.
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
