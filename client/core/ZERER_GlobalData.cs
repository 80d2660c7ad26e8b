/*
 * Holds the client's session state in public static fields, with a few small queries and helpers
 * beside them. The fields are plain storage: any caller may change them at any time, and nothing
 * announces a change. Some helpers here depend on them, as the monster price does on the current
 * room type and the card check on the days that remain. The day's relief is the exception, for it
 * lives in the user's preferences and outlasts the run. Reset hands the whole type to
 * Statics.Restart.
 */
using System.Globalization;

namespace Client;

/// The state of the session that many subsystems share. Scripts read and write it freely.
public static class ZERER_GlobalData
{
    // Who is logged in

    public static int m_iUserId, g_iUserVipType;
    public static string m_szUserToken = "", m_szPhoneNumber = "", m_szRealName = "";
    public static bool m_iNeedPwd = true;
    public static int m_iSdkLogin;
    public static string m_iSdkLoginOpenId = "", m_szPresentPwd = "";
    public static bool g_bLoginSuccess;
    public static string curLoginAccount = "", guestUserName = "", guestPassword = "";
    public static bool isGuestRegisterAgreement, isInFirstLogin;
    public static int registerDay;
    public static string nickname = "";
    /// <summary>
    /// m_newPlayerGuideBit starts at int.MaxValue, with bits 0 to 30 all set, so a test of any of
    /// these bits succeeds until a real value is written.
    /// </summary>
    public static int cachedVipLevel, roleExperienceId = 1, m_iTalkVip = 5, m_newPlayerGuideBit = int.MaxValue;

    // Servers and rooms

    public static DefaultHttpDataPack httpTran = new();
    public static string httpDispatcherKey = "", m_szIp = "";
    public static uint m_iPort;
    public static string g_szIntranetIp = "";
    public static int g_iIntranetPort;
    public static List<string> g_szProxyIp = [];
    public static List<uint> g_iProxyPort = [];
    public const string m_szServerVerserNum = "V2.0";
    /// <summary>
    /// m_serverRoomType starts as ROOM_ISLAND, which is 84, and is one of the two keys by which
    /// GetMonsterGoldNum finds a price. A change of room changes the prices from the next call on.
    /// </summary>
    public static int m_iServerID, m_iCentServerID, m_serverRoomType = SERVER_ROOM_TYPE.ROOM_ISLAND, g_iChooseTableNum;
    public static int g_matchAgentType;
    public static float HEARTBEATNOTICETIME = 30;

    // Bets and money

    public static long CLIENT_BET = 100, DEFAULT_CLIENT_BET = 5000;
    public static int curBetValue;
    /// <summary>
    /// The ceiling of 2,000,000,000 still fits an int, whose largest value is 2,147,483,647, though
    /// the field itself is a long.
    /// </summary>
    public static long MAX_MONEY = 2000000000, m_iBnkMoney, subGold;
    public static int g_iTotalPppyNum, g_iTodayInitPppyNum, g_MaxPppyNumOneDay = 5000, g_iMaxPppyNumOneDay;
    public static Dictionary<int, int> g_dicPiboPointServerConfig = [];
    public static int ifOpenExchangeTelFare, ifOpenDollarCrge;

    // What the player carries

    public static int curEquipWeaponId, curEquipWeaponLevel, curSelectHeroId = 1, curSelectPetId, curSuitId, curHeadPortraitId;
    public static int curHeadFrameId;
    public static Dictionary<int, Vector3> posForChangeHero = [];
    public const int UNLIMITED_AVATAR_PROP_ID = 95001, UNLIMITED_RAGE_PROP_ID = 95000, UNLIMITED_LOCK_PROP_ID = 95002;

    // Cards and gifts

    public static Dictionary<int, List<PropInfoDef>> sevenDayCeremonyProps = [];
    public static int bonusExpExpireTime, weekCardRemainDays, monthCardRemainDays, seasonCardRemainDays;
    public static int monthCardRemainDaysNew, seasonCardRemainDaysNew;
    public static bool ifShowFirstChargeGift, ifCanShowFirstChargeGift, ifCanGetFirstChargeGift;
    /// <summary>
    /// Null until a subsystem puts its handler here, so a caller must check before invoking. The
    /// field keeps the handler's target alive as long as it is set.
    /// </summary>
    public static Action<List<PropInfoDef>, bool>? showAwardAction;
    public static int skyFallGiftState, g_iActivityCurState;
    public static bool g_bIsGetActivityCoin, activityCenterOpened;
    public static int threeDayCeremonyDay, threeDayCeremonyGetTimes, threeDayCeremonyGetBetToday, threeDayCeremonyTotalBet;
    public static int sevenDayCeremonyDay, sevenDayCeremonyGetToday, sevenDayCeremonyUpdate;
    public static int[] sevenDayCeremonyBaseMoneys = [], sevenDayCeremonyUpdateMoneys = [];
    public static int sevenDayHappyShowType = 1, SEVEN_DAY_TICKET_ID = 20004, SEVEN_DAY_LAST_TIME = 7;

    // Teams, tutorials, challenges

    public static bool ifOpenArenaMode, ifOpenTeamMode, ifOpenChat;
    public static string teamUpSocketIp = "";
    public static uint teamUpSocketPort;
    public static int teamUpGroupID = 19, g_iPveGroupID = -1;
    public static bool isTeamUpMode;
    public static int teamUpCost = 20, teamUpStatus;
    public static bool isTeamUpGuide, ifOpenTeamGuide, isPowerRoomGuide, ifOpenEnergyGuide;
    public static int powerRoomAttackTimes, newPlayerScenes = 1, newPlaterGemId = 1, guideLevelIndex;
    public static int bossChallengeLastFinishId, curBossChallengeWaveId, curBossChallengeRewardNum;

    // Lobby and battle

    public static bool isNewerBackToLobby, isPlayerGuideShowUI;
    public static float skillTime = 0.5f;
    public const int g_iFishBoardW = 1920, g_iFishBoardH = 1080;
    public static int m_iPerformDelayFrame = 20;
    public const int framePerSecond = 20;
    public static bool enteredLobby, isReturnTeamLobby, isStopControl, isLoginPopupWin, isChangeHead = true;
    public static int[] stateParams = [0];
    public static bool isDealShowAwardWind, isPlayingShow, isOneEnterLobby = true;
    public static float bulletMonsterAttackTipsTime;
    public static bool isBossPerform;

    /// Shots are numbered from here, so that a server can tell two runs apart.
    public static int g_iShotIDBeginNum = Random.Shared.Next(10000, 20000);

    /// In which order the check id that each shot carries takes the pairs of its number's bits, and where these lie meanwhile.
    public static int[] rankOrder = [5, 2, 7, 0, 3, 6, 1, 4];
    /// <summary>
    /// One buffer of eight places, as many as rankOrder has entries, serves the whole client. Its
    /// content is good only until the next shot is worked out, so nobody should keep a reference to
    /// it.
    /// </summary>
    public static char[] cShotIDData = new char[8];

    /// What a monster is worth in this room.
    public static int GetMonsterGoldNum(int iMonsterType) => ZERER_Config.Get() is not { } tables ? 0
        : tables.monsterBetInfo.GetMonsterGoldNum(iMonsterType, m_serverRoomType) is var here and not -1 ? here : tables.monsterInfo.GetMonsterGoldNum(iMonsterType);

    /// <summary>
    /// Goes through GetMonsterGoldNum first, so the tax falls on the room's own price where there
    /// is one, and on 0 while the tables are not loaded.
    /// </summary>
    public static int GetMonsterGoldNumWithTax(int iMonsterType) => ZERER_ConfigMonsterInfo.AfterTax(GetMonsterGoldNum(iMonsterType));

    /// <summary>
    /// Packs both ids into one number: main 12 and sub 34 give 1234. The ids stay distinct while
    /// iSubId is below 100; main 1 with sub 100 gives 200, the same as main 2 with sub 0. The
    /// factor is a long, so a large iMainId doesn't overflow.
    /// </summary>
    public static long CalculateLocalMonsterID(uint iMainId, uint iSubId) => iMainId * 100L + iSubId;

    public static string MaskWork(string szContent) => LorqRpgConnect.MaskWord(szContent);
    public static void InitClentBet() { }
    /// <summary>
    /// The three overloads do nothing, but their arguments are still evaluated at the call, so an
    /// expensive string passed here costs its full price.
    /// </summary>
    public static void MsgLog(string mediatorName, string msgName, string msgType, int handleType) { }
    public static void MsgLog(string mediatorName, string msgName, int msgType, int handleType) { }
    public static void MsgLog(string mediatorName, string msgName, int msgType, string handleType) { }

    public static bool IsRpg() => true;
    /// <summary>
    /// The scene checks compare exact names, case included. Whoever renames a scene must change the
    /// text here too, or the answer silently becomes false.
    /// </summary>
    public static bool IsLobby() => World.Current.Scene.Name == "ZERER_Lobby";
    public static bool IsLogin() => World.Current.Scene.Name == "ZERER_NewLogin";
    public static bool IsMOXA() => World.Current.Scene.Name == "MOXA";

    /// <summary>
    /// One card with a day left is enough for false. With 0 month days, 3 week days and 0 season
    /// days the answer is false; with all three at 0 or below it is true.
    /// </summary>
    public static bool IsAristocraticExpire() => monthCardRemainDays <= 0 && weekCardRemainDays <= 0 && seasonCardRemainDays <= 0;

    public static void SetBnkMoney(long num) => m_iBnkMoney = num;
    public static long GetBnkMoney(long num) => m_iBnkMoney;
    /// <summary>
    /// The indexer adds or replaces, so a second price for the same item overwrites the first and
    /// doesn't throw.
    /// </summary>
    public static void SetPiboPointServerConfigData(int itemId, int price) => g_dicPiboPointServerConfig[itemId] = price;

    /// Draws the tutorial's level for this run.
    public static void RandGuideLevelIndex()
    {
        // This seeds the world's shared generator, not one of its own, so later draws from
        // World.Current.Random follow from this seed too. The cast keeps the low 32 bits of the
        // ticks, which change fastest.
        World.Current.Random.Seed((int)Time.UtcNow.ToLocalTime().Ticks);
        // Without loaded tables the upper bound is 0, so the tables should be there before the
        // draw.
        guideLevelIndex = World.Current.Random.Range(0, ZERER_Config.Get()?.newPlayerRoomInfo.values.Count ?? 0);
        Log.Info("RandGuideLevelIndex:" + guideLevelIndex);
    }

    // When the player last took the day's relief, in seconds since the year 1; it counts until midnight UTC

    public static string reliefTimestampKey = "ReliefTimestamp";

    /// <summary>
    /// The key ends with the user id, so accounts on one device don't share their relief. Ticks are
    /// cut to whole seconds and written in the invariant culture, as GetReliefTimestamp reads them.
    /// </summary>
    public static void SetReliefTimestamp(int iUserId)
    {
        Preferences.User.SetString(reliefTimestampKey + iUserId, (Time.UtcNow.Ticks / TimeSpan.TicksPerSecond).ToString(CultureInfo.InvariantCulture));
        Preferences.User.Flush();
    }

    /// <summary>
    /// Answers 0 when nothing usable is stored or when the stored day is over, so a caller needs
    /// only to compare with 0.
    /// </summary>
    public static long GetReliefTimestamp(int iUserId)
    {
        if (!long.TryParse(Preferences.User.GetString(reliefTimestampKey + iUserId), CultureInfo.InvariantCulture, out long seconds)) return 0;
        // Both sides are whole days since the year 1. Second 86,399 still falls on day 0 and
        // second 86,400 on day 1, so the entry expires at the change of day and not 24 hours after
        // it was made.
        if (seconds / (24 * 3600) == Time.UtcNow.Ticks / TimeSpan.TicksPerDay) return seconds;
        // Reading an entry from another day also deletes it, so this getter can write to the
        // preferences.
        ClearReliefTimestamp(iUserId);
        return 0;
    }

    public static void ClearReliefTimestamp(int iUserId)
    {
        Preferences.User.Delete(reliefTimestampKey + iUserId);
        Preferences.User.Flush();
    }

    [ResetStatics]
    static void Reset() => Statics.Restart(typeof(ZERER_GlobalData));

    /// <summary>
    /// Room ids as the tables and m_serverRoomType use them; they follow no order. They are static
    /// fields and not constants, so they can't serve as case labels.
    /// </summary>
    public static class SERVER_ROOM_TYPE
    {
        public static int ROOM_ISLAND = 84, ROOM_GREEKCOAST = 85, ROOM_LOSTPLAIN = 95, ROOM_LAVA = 87, ROOM_GLACIER = 86;
        public static int ROOM_DEEPSEA = 78, ROOM_GOLDENLAND = 79, ROOM_TEAMUP = 100, ROOM_TEST = 94;
    }
}
