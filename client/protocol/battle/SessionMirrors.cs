namespace Client;

// What the battle server has said, kept for monsters, seats and scripts.

/// A killed monster: up to two props, a piece of equipment and extra gold.
public class LogicFishDeadInfo
{
    public int iMainID, iSubID, iFishType;
    public int iPropOneId, iPropOneNum, iPropOneClickId, iPropTwoId, iPropTwoNum, iPropTwoClickId;
    public int iEquipmentID, iEquipClickID, iExtraGoldNum, sPropID1Extra, sPropID2Extra;
    public bool bDoubleMatchScore, bAddSpecialGunSP;
    public int uiNumbFishMainID, iTotalBet;

    public LogicFishDeadInfo Copy() => (LogicFishDeadInfo)MemberwiseClone();
}

public class LogicFishExtraDropInfo
{
    public int iPropID, iPropNum, iClickID, iPos;
}

public enum EFishSpeStatus
{
    FISH_STATUS_NORMAL, ICE_FISH_STATUS, ELECTRIC_FISH_STATUS, DEFENSE_FISH_STATUS,
    VIOLENT_FISH_STATUS, FREEZE_FISH_STATUS, FISH_STATUS_DIZZINESS,
}

public class LogicFishSpeStatusInfo
{
    public EFishSpeStatus speStatus;
    public int iMainID, iSubID, iContinueTime;
    public bool bStop;
    public int iFastTimes, iSlowTimes;
    public bool bImmuneBullet;
    public int isFromGun;
}

/// The special statuses of one monster.
public class LogicFishInfo
{
    public int iMainID, iSubID;
    public List<LogicFishSpeStatusInfo> m_lisLogicFishStatus = [];

    /// A status that is there already only gets the new time; then the answer is false.
    public bool Add(LogicFishSpeStatusInfo status)
    {
        if (m_lisLogicFishStatus.Find(s => s.speStatus == status.speStatus) is { } same)
        {
            same.iContinueTime = status.iContinueTime;
            return false;
        }
        m_lisLogicFishStatus.Add(status);
        return true;
    }
}

public class LogicShotInfo
{
    public int iShotID;
    public short fAngleValue;
    public int iSignFlag, iShotType, iShotLevel, iPos = -1, iShotStatus, iVirtual = 1, iPenetrateNum = 1;
    public uint iExtraData;
    public int iBetValue, iShowShot;
}
