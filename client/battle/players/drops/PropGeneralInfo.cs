/*
 * Plain data that the drop and interface code hand around, with no logic beyond a reset and a text
 * dump. A drop keeps the reference to the record it is given and reads it until it closes, so
 * changing or resetting that record meanwhile changes the running drop as well.
 */
namespace Client;

/// What a monster leaves, and for whom.
public sealed class PropGeneralInfo
{
    public Vector3 position;
    public int iPos, iPropId, iPropNum, iShotId, iClickId, iBetValue;
    public bool m_bFountain, m_bDisplayGoldNum = true;
    public int m_iExtraData, m_iGoldNumWithoutTax;
    public bool m_bIsDelayShow = true;
    public int m_iExtraDelayTime, m_iShowLayer, iMonsterType, iMainID, iSubID;
    public bool m_bUseNewDropDistribution;

    public void Rest()
    {
        position = default;
        iPos = iPropId = iPropNum = iShotId = iClickId = iBetValue = 0;
        m_bFountain = m_bUseNewDropDistribution = false;
        m_bDisplayGoldNum = m_bIsDelayShow = true;
        m_iGoldNumWithoutTax = m_iExtraDelayTime = iMonsterType = iMainID = iSubID = 0;
    }

    /// <summary>
    /// Reflection lists the public fields, so a new field turns up here by itself, while a property
    /// would not.
    /// </summary>
    public override string ToString() => string.Concat(GetType().GetFields().Select(field => $"{field.Name}={field.GetValue(this)};"));
}

/// Items that the scripts tell one another of.
public sealed class AddUIPropInfo
{
    public int iUIPropType, iPropID, iPropNum, iMonsterType, iPos;
}

/// Money that the interface is to count up.
public sealed class AddUIMoneyInfo
{
    public int iUIMoneyType;
    public long iFishBet, iPlayerBet;
    public int iMonsterType;
    public Vector3 vMonsterPos;
    public int iPos;
}
