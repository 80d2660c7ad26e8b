namespace Client;

public enum EMonsterInitStatus { Appear = -1, Idle, Patrol, Trace, Attack, Death, Escape, Leave, WaitingDestroy }

/// What the server, or a local mode, says of a monster that is to come.
public sealed class MonsterGeneralInfo
{
    public uint m_iMainId, m_iGroupID, m_iSubID;
    public int m_iType;
    public float m_fX, m_fZ, m_fEndX, m_fEndZ;
    public EMonsterInitStatus m_iInitStatus;
    public int m_iCurFrame, m_iNewerGuideType;
    public uint m_iNowHp, m_iMaxHp, m_iRemainExitFrames;

    public void Rest()
    {
        m_iMainId = m_iGroupID = m_iSubID = 0;
        m_iType = 0;
        m_fX = m_fZ = m_fEndX = m_fEndZ = 0;
        m_iInitStatus = EMonsterInitStatus.Appear;
        m_iCurFrame = m_iNewerGuideType = 0;
        m_iNowHp = m_iMaxHp = 0;
    }
}
