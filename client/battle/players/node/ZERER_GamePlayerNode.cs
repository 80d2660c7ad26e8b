namespace Client;

/// The battle's form of a seated player: the whole record that handlers, characters and scripts share.
/// The files beside this one hold what it can do, each with its own fields.
public partial class ZERER_GamePlayerNode : FactoryPlayerNode
{
    public const int GUN_LEVEL = 1;
    public static int m_iBloodLowerLimit;

    // Who plays, and how far he has come

    /// The seat chosen on screen; handlers know the local player by it.
    public int m_iDisplayPos = -1;
    public long m_iCurExpLevel, m_iCurExpValue, m_lLastLevelTime;
    public int m_iVipLev, m_iBlueDiamondType, m_iBlueDiamondLev, m_iHeadPortraitId = 38000, m_iHeadFrameId = 38500;
    /// Whole seconds of the UTC clock since year 1.
    public long m_iEnterTime, m_activeTime;
    /// Ticks of 50 ms lived.
    public uint m_iTotalFrame;
    public bool m_bUdpLoginSuccess, m_bAlreadySitedown, m_bRankOpen;
    public uint m_iOnlineGiftValue;
    public int m_iCanBounty = 2, m_iWorldBossPoint;

    // Life

    public int m_iMaxBlood, m_iBlood, m_iRpgCurHp, m_iRpgMaxHp;
    public bool m_bIsDied;

    // Shots

    public int m_iAllShotNum, m_iCurExistsShot, iTotalShotNum, iTotalErrorNum;
    public int m_iShotReqConfirCount, m_iRequestShotNum, m_iResponseShotNum;
    public long m_lLastUdpShotNetTime;
    public Dictionary<int, int> m_dicShotLevelHistroy = [];
    public Dictionary<int, float> m_dicSuperGunPos = [];
    public List<int> m_lisFailShot = [];
    /// Locked monsters, by body.
    public int[] m_iLockFishMainId = new int[4], m_iLockFishSubId = new int[4];
    public int[] m_iLastLockFishMainId = new int[3], m_iLastLockFishSunId = new int[3];
    public int m_iLastLockFishGunIndex = -1;
    public int m_iCurSpecialGunSP, m_iSpecialGunMaxSp;
    public bool m_bIsPauseFire, m_bSupport;

    // What he wears

    public int m_iGunBasePropId, m_iWingLevel, m_iSuitFrameId = -1, m_iSuitId = -1, m_iSuitLevel, m_iSuitFrameLevel;
    public int m_iCurRoleId = 1, m_iCurSkinId = 1;
    public EquipRoleNotice m_userRole = new();

    // High-rate status

    public bool needPlayHbrState, isInHighRateStatus;
    public HBRStatusNoticeDef? hbrState;

    // Match rooms

    /// 1 while the match runs.
    public int m_iMatchCurState;
    public int m_iMatchLeftShotNum, m_iMatchLeftShotNumFromServer, m_iMatchSignUpCount;
    public int m_iMatchCurPoint, m_iMatchHighestPoint, m_iCurWeekMatchPoint;

    // Lotteries

    public int m_iVipLotteryTimes = -1, m_iVipLotteryRandomPropId, m_iVipLotteryTotalTimes = -1;
    public List<LotteryAwardInfo> m_lisVipLotteryAwards = [], m_lisLoginLotteryAwards = [];
    public long m_iLastUseGourdTime;
    public bool m_bLockUseGourd;

    // Chat

    public int iProhibitSpeak, m_iLastSpeakerId, m_iSpeakRepeatTime;
    public List<int> m_LimitSpeakerId = [];

    [ResetStatics]
    static void Reset() => m_iBloodLowerLimit = 0;

    public class LotteryAwardInfo
    {
        public int iAwardID, iAwardNum;
    }
}

public class AutoFightData
{
    public int m_iAutouseLock, m_iAutobuyLock, m_iAutouseKB, m_iAutobuyKB, m_iAutouseSpare, m_iAutobuySpare, m_iTargetCount;
}
