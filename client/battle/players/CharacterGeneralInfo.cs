namespace Client;

/// What is known of a body before it is made.
public sealed class CharacterGeneralInfo
{
    public int m_iUserId, m_iType, m_iSex, m_iVirtualPos;
    public bool m_bSelfControl;
    public int m_iPos, m_iMaxBlood, m_iBlood, m_iRoleId, m_iRoleLevel;

    public void Rest()
    {
        m_iUserId = m_iType = m_iSex = m_iVirtualPos = 0;
        m_bSelfControl = false;
        m_iPos = -1;
        m_iMaxBlood = m_iBlood = m_iRoleId = 0;
        m_iRoleLevel = 1;
    }
}
