/*
 * Defines the type numbers and record layouts for the mini-game connections. UlmoBaseSendMsg fills
 * the requests, and the main and bulletin logic have XConvert turn received bytes into the answer
 * records, then use the numbers as they come. Field order, field widths and the My sizes therefore
 * describe the message itself and must agree with the server.
 */
namespace Client;

/// Messages of the shared network library, which the mini-games' servers speak.
public static class UlmoFactoryMessage
{
    /// <summary>
    /// The records below give these numbers in decimal: 0xFF01 is 255 * 256 + 1 = 65281.
    /// </summary>
    public const int KEEP_ALIVE_MSG = 0xFF01;
    public const int COMMON_KICKOUT_MSG = 0xFF04;
    public const int CENTER_CLIENT_GET_CSERVER_LIST_MSG = 0xFF12;
    public const int COMM_BULL_MSG = 0xFF30;
    public const int AUTHEN_REQ_MSG = 0xFFA0;
    public const int AUTHEN_RES_MSG = 0xFFA1;
    /// <summary>
    /// UlmoBaseGameLogic.HandleNetMsg has no case for this number or the next; an override has to
    /// take them if a game needs them.
    /// </summary>
    public const int AGAIN_LOGIN_RES_MSG = 0xFFA2;
    public const int ACTIVITY_INFO_CLINENT_MSG = 0xFFA3;
}

/// To server, 65281: the head alone.
public class UlmoCommonKeepAliveMsgDef
{
    public UlmoMsgHeadDef msgHeadInfo = new();
}

/// To server, 65440.
public class UlmoAuthenReqDef
{
    /// <summary>
    /// SendAuthenReq leaves the head at its defaults and hands the type number to SendMsg
    /// separately.
    /// </summary>
    public UlmoMsgHeadDef msgHeadInfo = new();
    public int iUserID, iServerID;
    [My(32)] public string szUserToken = "";
    /// <summary>
    /// Twelve long, against 8 in AuthenReqDef, and the four bytes below stand in another order too,
    /// so the two requests are not interchangeable.
    /// </summary>
    [My(12)] public string szVersionNum = "";
    public byte cNetFlag, cVipType, cLoginType, cNowVerType;
}

/// From server, 65441.
public class UlmoAuthenResDef
{
    public UlmoMsgHeadDef msgHeadInfo = new();
    public byte cError;
    /// <summary>
    /// The play server stands before the centre server here, while RoomLogic.TellResult is given
    /// the centre first; both are ints, so a swap would compile unnoticed.
    /// </summary>
    public int iUserID, iGameID, iPlayServerID, iCenterServerID;
    [My(20)] public string szPlayServerName = "";
    /// <summary>
    /// HandleAuthenRes copies the first six of these to the table. iTableMoney, iOnetimeMaxWin and
    /// the three limits below stay in the record.
    /// </summary>
    public int iServerTime, iMinTime, iMaxTime, iBasePoint, iMinPoint, iMaxPoint, iTableMoney, iOnetimeMaxWin;
    public long iIntoMoneyLimit, iKickMoney, iMaxMoneyLimit;
}

/// From server, 65284: why the player has to go.
public class UlmoCommonClientResDef
{
    public UlmoMsgHeadDef msgHeadInfo = new();
    public short iResult, iFlag;
    [My(128)] public string strErrorMsg = "";
}

/// From server, 65298: move to another server. Followed by `iNum` x `UlmoClientServerInfoDef`; the first counts.
public class UlmoCenterServerResDef
{
    public UlmoMsgHeadDef msgHeadInfo = new();
    public int iNum;
}

/// <summary>
/// Each address is followed by its own 32-bit port, 16 bytes in all. SeverInfoDef puts two 16-bit
/// ports side by side and takes 12, so reading one as the other would garble the second address.
/// </summary>
public class UlmoClientServerInfoDef
{
    public byte cServerIpOne, cServerIpTwo, cServerIpThree, cServerIpFour;
    public int iPort;
    public byte cIntranetServerIpOne, cIntranetServerIpTwo, cIntranetServerIpThree, cIntranetServerIpFour;
    public int iPort2;
}

/// From the bulletin server, 65328.
public class CommBullMsgDef
{
    public UlmoMsgHeadDef msgHeadInfo = new();
    public int iGameID, iCommPriority;
    public byte cCommType, cSubType;
    [My(32)] public string szNickName = "";
    public byte cVip, cBuleType, cBuleLv;
    [My(128)] public string szBullContent = "";
}

/// From server, 65442; for scripts, like those below.
public class UlmoAgainLoginResBaseDef
{
    /// <summary>
    /// From iServerTime on, the same run of fields as in UlmoAuthenResDef, without the result, the
    /// ids and the server name.
    /// </summary>
    public UlmoMsgHeadDef msgHeadInfo = new();
    public int iServerTime, iMinTime, iMaxTime, iBasePoint, iMinPoint, iMaxPoint, iTableMoney, iOnetimeMaxWin;
    public long iIntoMoneyLimit, iKickMoney, iMaxMoneyLimit;
}

public class UlmoAgainLoginResBaseDef_Lorq
{
    public UlmoMsgHeadDef msgHeadInfo = new();
    public int iServerTime, iMinTime, iMaxTime, iBasePoint, iMinPoint, iMaxPoint, iTableMoney, iOnetimeMaxWin;
    /// <summary>
    /// Ints where UlmoAgainLoginResBaseDef has longs: the limits take 12 bytes instead of 24, so
    /// the right record must be chosen before unpacking.
    /// </summary>
    public int iIntoMoneyLimit, iKickMoney, iMaxMoneyLimit;
}

public class UlmoActivityInfoToClientMsgDef
{
    public UlmoMsgHeadDef msgHeadInfo = new();
    public int iType, iActivityNum;
}

public class UlmoActivityMsgNoticeClientDef
{
    public UlmoMsgHeadDef msgHeadInfo = new();
    public int iType, iGetNum, iBuffer;
    [My(64)] public string szContent = "";
}

/// A mini-game's request that consists of the head.
public class SaveUserInfoReq
{
    public UlmoMsgHeadDef msgHeadInfo = new();
}

/// A player as the library keeps him; never sent.
public class UlmoPlayerNodeDef
{
    /// <summary>
    /// There is no head and no My size here, so fields can be added or moved without changing a
    /// message.
    /// </summary>
    public int iUserID;
    public string szNickName = "";
    public int iAmount, iMoney;
    public byte cTableNum, cTableNumExtra;
    public int iWinNum, iLostNum, iDisNum;
    public byte cVipType, cSeeTableNumExtra, cIconNum, cIfReady;
    public int iLastResult, iHistoryResult, iIntegral, iAreaID;
    public string szAreaName = "";
    public int iExpTime, iBuffA0, iBuffA1, iBuffA2, iBuffB0, iBuffB1, iBuffB2, iCompeteAmount;
    public byte[] szMoneyLevel = new byte[20];
    public byte cLoginType;
    public int iBnkIntergral;
    public bool bOffLine;
    public string szNickName2 = "";
}
