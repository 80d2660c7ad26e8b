/*
 * Holds the numbers and permissions of one seat status, and can write them all into another object
 * of its kind.
 */
namespace Client;

/// One status of a seat. It began at `iCurTimes` and lasts `iSeconds`.
public class LogicGunStatus
{
    public int iGunStatus, iCurRemainFrame, iInteralFrame, iContinueBloodChange;
    public bool bAbleSkill = true, bAbleCard = true, bAbleShot = true, bAbleChangeGun = true;
    public int iGunLevelMuch, iChangeFireFreq, iCostOff;
    public double iCurTimes;
    public int iSeconds;

    /// <summary>
    /// Fills an object that already exists, so whoever holds it sees the new values. A field added
    /// to the class has to be added here too, or the target keeps its old value.
    /// </summary>
    internal void CopyTo(LogicGunStatus other)
    {
        (other.iGunStatus, other.iCurRemainFrame, other.iInteralFrame, other.iContinueBloodChange) = (iGunStatus, iCurRemainFrame, iInteralFrame, iContinueBloodChange);
        (other.bAbleSkill, other.bAbleCard, other.bAbleShot, other.bAbleChangeGun) = (bAbleSkill, bAbleCard, bAbleShot, bAbleChangeGun);
        (other.iGunLevelMuch, other.iChangeFireFreq, other.iCostOff, other.iCurTimes, other.iSeconds) = (iGunLevelMuch, iChangeFireFreq, iCostOff, iCurTimes, iSeconds);
    }
}
