/*
 * Tells the battle what kind of room it is in and how its server is reached. The room type picks a
 * row of the room table, looked up on demand and then kept, and the room tests compare one number
 * of that row. SetFishChildInfo stores both addresses and builds from the first the key by which
 * the player's node finds its connection.
 */
namespace Client;

/// The battle's form of the global parameters: which room this is, and how the battle server is reached.
public partial class ZERER_GameGlobalParam : FactoryGlobalParams
{
    public const int m_iNeedTaxFishGold = 50, m_iTaxFishPercent = 10, m_iAwardPoolMaxValue = 2000000;
    public const int m_iMatchGemAwardPoint = 2400, m_iMatchGemAwardTipPoint = 1200;
    public const int g_iBaofuMinGoldNum = 30000, g_iBaofuMinFishPointNum = 30;
    public const int g_iNBombMaxBetValue = 300, g_iNBombNeedVipLev = 2;

    // Monsters that the battle knows by name.
    public const int
        g_iArmorKnight = 3038, g_iNinja = 3081, g_iChomper = 3065, g_iHydra = 3068, g_iOgreCowboy = 3069, g_iMageDean = 3070,
        g_iKraken = 3403, g_IceFishDragon = 3404, g_iGunMerchant = 3082, g_iMystery = 3083, g_iUnicorn = 3091, g_iThief = 3092,
        g_iAirship = 3094, g_iDragonKing = 3601, g_iTreasureChestMonster = 3602, g_iMussel = 3603, g_iOnix = 3605,
        g_iIceGradon = 3501, g_iThunderBeast = 3502, g_iBullDemon = 3504, g_iLavaLord = 3405, g_iWaterKing = 3406,
        g_DragonQueen = 3408, g_iBossMonkey = 3409, g_Waerjili = 3411, g_Pharaoh = 3414, g_iGoldCasleMaster = 3407,
        g_iMagicMaster = 3498, g_iSpecialMagicMaster = 3499, g_SpiderKing = 3412, g_iAxeChief = 3413,
        g_iSpecialArmorKnight = 3838, g_iSpecialThief = 3892, g_iSpecialAirship = 3894, g_iSpecialIceFishDragon = 3891,
        g_iSpecialKraken = 3898, g_iSpecialHydra = 3899, g_iSpecialLavaLord = 3895, g_iSpecialWaterKing = 3896;

    public ServerUdpInfoRes serverUdpInfo = new();
    public int m_iRoomType = ZERER_GlobalData.SERVER_ROOM_TYPE.ROOM_ISLAND;
    /// <summary>
    /// Kept only while its roomId equals m_iRoomType: after the type changes, the next read of
    /// currentRoomInfo looks the row up again, and a lookup that found nothing is repeated at each
    /// read.
    /// </summary>
    public ZERER_ConfigRoomInfoItem? m_CurrentRoomInfo;

    // The battle server.
    public string m_strFishChildIp = "";
    public uint m_iFishChildPort;
    public string m_strFishChildKey = "", m_strFishChildIntranetIp = "";
    public uint m_iFishChildIntranetPort;

    /// The row of the current room; null when the table does not know it.
    public ZERER_ConfigRoomInfoItem? currentRoomInfo => m_CurrentRoomInfo?.roomId == m_iRoomType ? m_CurrentRoomInfo
        : m_CurrentRoomInfo = ZERER_Config.Get()?.roomInfo.GetRoomInfo(m_iRoomType);

    /// <summary>
    /// These four compare the same number, so at most one of them is true. A room without a row
    /// answers false to all four, and its money is then gold.
    /// </summary>
    public bool IsPowerRoom() => currentRoomInfo?.isPowerRoom == 1;
    public bool IsMatchRoom() => currentRoomInfo?.isPowerRoom == 2;
    public bool IsDreadLordRoom() => currentRoomInfo?.isPowerRoom == 3;
    public bool IsHighRateRoom() => currentRoomInfo?.isPowerRoom == 4;

    public void SetFishChildInfo(string ip, uint port, string intranetIp, uint intranetPort)
    {
        (m_strFishChildIp, m_iFishChildPort) = (ip, port);
        (m_strFishChildIntranetIp, m_iFishChildIntranetPort) = (intranetIp, intranetPort);
        // The key is a copy made at this moment: setting the address or port fields alone would
        // leave it naming the earlier server.
        m_strFishChildKey = $"{ip}:{port}";
    }

    public bool IsWorldBoss(int monsterId) => false;

    /// <summary>
    /// The limit itself is not spared: a monster worth 1000 gold can be hit, one worth 1001 cannot.
    /// </summary>
    const int SparedFromGold = 1000;

    /// Bombs spare what is rare or worth much.
    public static bool IsAvoidBombDamageMonster(int monsterType) =>
        ZERER_Config.Get()?.monsterInfo.IsAvoidBombDamageMonster(monsterType) == true || ZERER_GlobalData.GetMonsterGoldNum(monsterType) > SparedFromGold;

    /// <summary>
    /// Without tables the comparison yields false, so no monster then counts as immune to ice.
    /// </summary>
    public static bool IsAvoidIceMonster(int monsterType) => ZERER_Config.Get()?.monsterInfo.IsBossMonster(monsterType) == true;
}
