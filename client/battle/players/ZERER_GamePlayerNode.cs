namespace Client;

/// The battle's form of a seated player: the whole record that handlers, characters and scripts share.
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
    public int m_iCanReliefCount, m_iCanBounty = 2, m_iWorldBossPoint;

    // Life

    public int m_iMaxBlood, m_iBlood, m_iRpgCurHp, m_iRpgMaxHp;
    public bool m_bIsDied;
    /// By the number of the status.
    public Dictionary<int, LogicGunStatus> m_dicLogicGunStatus = [];

    // Money. Power rooms count energy in place of gold.

    public long m_iServerGoldNum, m_iCurGoldNum, m_iBnkMoney, m_iEnergy, m_starMoney;
    public double goldLastChangeTime;
    /// Credited, but kept out of the display until the coins have flown to the seat; oldest first.
    public List<PendingGoldInfo> mPendingGoldList = [];
    public List<PendingEnergyInfo> mPendingEnergyList = [];
    public Queue<long> m_queShotAddMoney = new(), m_queExtraAddMoney = new();
    public int m_iCurAwardFishNum, m_iNeedAwardFishNum, m_iCurAwardPoolGoldNum;
    public bool m_bIsNeedTax = true;

    // Bets

    public int m_iCurBetValue, m_iCurMaxBetValue, m_iEnergyBet, m_iEnergyMinBet, m_iEnergyMaxBet;
    public uint m_iNextBetValue, m_iNextBetRedGemValue, m_iNextBetAwardGold;
    public bool m_bLockBet;

    // Shots

    public int m_iNowShotMainID = Random.Shared.Next(10000, 20000), m_iAllShotNum, m_iCurExistsShot, iTotalShotNum, iTotalErrorNum;
    public int m_iShotReqConfirCount, m_iRequestShotNum, m_iResponseShotNum;
    public long m_lLastUdpShotNetTime;
    /// What each unanswered shot has cost.
    public Dictionary<int, long> m_dicShotMoneyHistroy = [];
    public Dictionary<int, int> m_dicShotLevelHistroy = [];
    public Dictionary<int, float> m_dicSuperGunPos = [];
    public List<int> m_lisFailShot = [];
    /// Locked monsters, by body.
    public int[] m_iLockFishMainId = new int[4], m_iLockFishSubId = new int[4];
    public int[] m_iLastLockFishMainId = new int[3], m_iLastLockFishSunId = new int[3];
    public int m_iLastLockFishGunIndex = -1;
    public int m_iCurSpecialGunSP, m_iSpecialGunMaxSp;
    public bool m_bIsPauseFire, m_bSupport;

    // Automatic fire

    public bool m_bAutoFight, m_bHighAutoFight;
    public AutoFightData autoFightData = new();
    public List<int> m_lisTargetMonsterId = [];
    public float totalUnlimitedAvatarTime, totalUnlimitedRageTime, totalUnlimitedLockTime;

    // What he wears and owns

    public int m_iGunBasePropId, m_iWingLevel, m_iSuitFrameId = -1, m_iSuitId = -1, m_iSuitLevel, m_iSuitFrameLevel;
    public int m_iCurRoleId = 1, m_iCurSkinId = 1, m_iWeaponFuncEnergy;
    public EquipRoleNotice m_userRole = new();
    public List<UserWeapon> m_equipmentWeapons = [], m_packWeapons = [];
    public Dictionary<int, UserWeapon> m_dicAllWeapons = [];
    public List<UserPet> m_packPet = [];
    public UserPet? currentBattlePet;
    public List<UserSkill> m_packSkill = [];
    public UserSkill? tempSkill;

    // High-rate status

    public bool needPlayHbrState, isInHighRateStatus;
    public HBRStatusNoticeDef? hbrState;

    // Tasks and achievements. The node's own achievements, not those of the base, count in battle.

    public UserRevelation m_userRevelation = new();
    public new bool m_bAchEnable;
    public new Dictionary<int, int[]> m_dicUserAchInfo = [], m_dicUserAchStepInfo = [];
    public bool m_bNewTask;
    public int m_iNewTaskStep;

    // Requests under way

    public bool m_bSpendingRedGem, m_bAlreadyChangeBetReq, m_bAlreadyUsePropReq, m_bAlreadyUseSkillReq, m_bAlreadyUseViolent;
    public bool m_bAlreadyBuyReq, m_bAlreadyChangeGunReq, m_bAlreadySendReliefReq, m_bAlreadyUseEquipmentReq, m_bAlreadySignUpReq, m_bAlreadyCallBuyPanel;
    public long m_bAlreadyBuyReqTime, m_lastChangeGunTime, m_lastChangeBetTime, m_lastChangeSeatTime;
    public bool[] m_bAlreadyShotReq = new bool[3];
    public long[] m_alreadyShotReqTime = new long[3];
    public double useSkillTime;

    // Match rooms

    public int m_iMatchCurState, m_iMatchLeftShotNum, m_iMatchLeftShotNumFromServer, m_iMatchSignUpCount;
    public int m_iMatchCurPoint, m_iMatchHighestPoint, m_iCurWeekMatchPoint;

    // Jackpot and lotteries

    public int m_iJackPotLotteryNeed = 2000000, m_iJackPotNum;
    public long m_iMinorJackPotNum, m_lMajorJackPotNum, m_lGrandJackPotNum;
    public int m_iVipLotteryTimes = -1, m_iVipLotteryRandomPropId, m_iVipLotteryTotalTimes = -1;
    public List<LotteryAwardInfo> m_lisVipLotteryAwards = [], m_lisLoginLotteryAwards = [];
    public long m_iLastUseGourdTime;
    public bool m_bLockUseGourd;

    // Chat

    public int iProhibitSpeak, m_iLastSpeakerId, m_iSpeakRepeatTime;
    public List<int> m_LimitSpeakerId = [];

    // ---- money

    static bool InPowerRoom => (GDUtil.globalParams as ZERER_GameGlobalParam)?.IsPowerRoom() == true;

    public long GetMoney() => InPowerRoom ? m_iEnergy : m_iCurGoldNum;

    public void SubMoney(long amount, string reason)
    {
        if (InPowerRoom) SubCurEnergyNum(amount);
        else SubCurGoldNum(amount, reason);
        ZERER_GlobalData.subGold += amount;
    }

    public long GetCurGoldNum() => m_iCurGoldNum;

    public void SubCurGoldNum(long amount, string reason)
    {
        var old = m_iCurGoldNum;
        goldLastChangeTime = Time.Real;
        m_iCurGoldNum -= amount;
        LuaGlobalFunc.SendGameEventGoldUpdate(old, m_iCurGoldNum);
    }

    public long GetCurEnergyNum() => m_iEnergy;

    public void SubCurEnergyNum(long amount)
    {
        if (m_iEnergy < amount) Log.Warn($"{m_iDisplayPos} SubEnergy{amount}");
        m_iEnergy -= amount;
    }

    public int GetCurGemNum() => m_iIntegral;
    public void ReduceGem(int n) => m_iIntegral -= n;

    /// Replaces a record of the same weapon.
    public void UnlockWeapon(UserWeapon weapon) => m_dicAllWeapons[weapon.sPropID] = weapon;

    [ResetStatics]
    static void Reset() => m_iBloodLowerLimit = 0;
}

/// An amount kept out of the display for a while, and who asked for that.
public class PendingGoldInfo
{
    public double createTime, maxPendingTime;
    public long goldCount;
    public string module = "";
}

public class PendingEnergyInfo
{
    public double createTime, maxPendingTime;
    public long energyCount;
    public string module = "";
}

public class LotteryAwardInfo
{
    public int iAwardID, iAwardNum;
}

/// Progress through the season.
public class UserRevelation
{
    public int iExpNum, iLevelNum;
    public int[] iLevelReward = new int[3];
    public int[]? iTaskData, iTaskArchive;
}

public class AutoFightData
{
    public int m_iAutouseLock, m_iAutobuyLock, m_iAutouseKB, m_iAutobuyKB, m_iAutouseSpare, m_iAutobuySpare, m_iTargetCount;
}
