namespace Client;

// Records of the room server. Each begins with the head, which the logic packer fills.
// Fields marked BE travel in network byte order: whoever reads or fills them turns them round.

/// To server, 65026: authenticate.
public class AuthenReqDef
{
    public MsgHeadDef msgHeadInfo = new();
    public int iUserID; // BE
    public byte cRoomNum;
    [My(32)] public string szUserToken = "";
    [My(20)] public string szIP = "";
    [My(8)] public string szVersionNum = "";
    public byte cNowVerType, cBuffer, cLoginType, cNetFlag;
    public int iServerID; // BE
}

/// From server, 65027: the result, and the local player when it is 0.
public class AuthenResBaseDef
{
    public MsgHeadDef msgHeadInfo = new();
    public byte cResult;
    [My(16)] public string szNickName = "";
    public byte cVipType;
    public int iMinPoint, iMaxPoint; // BE
    public int iPlayNum;
    public int iBasePoint, iMinTime, iMaxTime; // BE
    public int iServerID, iCenterServerID, iGameType;
    public int iServerTime; // BE
    public PlayerInfoResExtraDef PlayerInfo = new();
    public int iPropMaxNum, iIfChoiceMultiple; // BE
    public int iUserID, iBuyMonthNum;
    [My(10)] public int[] iBuyGoldNum = new int[10];
    [My(10)] public int[] iBuyRedGemNum = new int[10];
}

/// One seated player. The money is one big-endian 64-bit number in two halves.
public class PlayerInfoResExtraDef
{
    public int iUserID; // BE
    [My(16)] public string szNickName = "";
    public int iAmount; // BE
    public uint iMoneyHigh, iMoneyLow; // BE
    public sbyte cTableNum, cTableNumExtra;
    public int iWinNum, iLostNum; // BE
    public int iPunishNum;
    public sbyte cVipType, cSeeTableNumExtra, cIconNum, cIfReady;
    public int iIntegral, iAreaID; // BE
    [My(20)] public string szAreaName = "";
    public int iExpTime, iBuffA0, iBuffA1, iBuffA2, iBuffB0, iBuffB1, iBuffB2, iChitMoney; // BE
    public byte cLoginType;
    [My(32)] public byte[] szNickName2 = new byte[32];
}

/// From server, 65038: who sits at the table. Followed by `cPlayerNum` x `PlayerInfoResExtraDef`.
public class PlayerInfoNoticeDef
{
    public MsgHeadDef msgHeadInfo = new();
    public byte cPlayerNum, cIfSee;
}

/// To server, 65028: sit down at a table, 0 = any.
public class SitDownReqDef
{
    public MsgHeadDef msgHeadInfo = new();
    public int iTableNum;
    public sbyte cTableNumExtra;
    public int iGMSeeUserID, iSitType, iBindUserID;
}

/// To server, 7: sit down in a team-up room.
public class GroupSitDownReq
{
    public MsgHeadDef msgHeadInfo = new();
    public ushort sGroupID;
}

/// From server, 65029: table, seat and room.
public class SitDownResDef
{
    public MsgHeadDef msgHeadInfo = new();
    public sbyte cResult;
    public int iTableNum;
    public sbyte cTableNumExtra, cRoomNum;
}

/// To server, 65030.
public class ReadyReqDef
{
    public MsgHeadDef msgHeadInfo = new();
    [My(4)] public string szEmpty = "";
}

/// From server, 65031: a seat is ready.
public class ReadyNoticeDef
{
    public MsgHeadDef msgHeadInfo = new();
    public sbyte cTableNumExtra;
}

/// To server, 65281, on the room and the bulletin connection.
public class KeepAliveDef
{
    public MsgHeadDef msgHeadInfo = new();
    [My(4)] public string szEmpty = "";
}

/// To server, 65032: leave the table.
public class EscapeReqDef
{
    public MsgHeadDef msgHeadInfo = new();
    public sbyte cType;
}

/// From server, 65033: a player left.
public class EscapeNoticeDef
{
    public MsgHeadDef msgHeadInfo = new();
    public sbyte cTableNumExtra;
    public int iUserID; // BE
    public sbyte cType;
    public int iExpTime; // BE
}

/// From server, 65037: the server removes the player.
public class KickOutServerDef
{
    public MsgHeadDef msgHeadInfo = new();
    public sbyte cType;
    public uint iKickUserID;
    [My(16)] public string szKickName = "";
}

/// Both ways, 65025: the server's probe (0), the client's echo (2), or a report of a seat's delay.
public class TestNetMsgDef
{
    public MsgHeadDef msgHeadInfo = new();
    public sbyte cType;
    public uint iDelayTime;
    public sbyte cTableNumExtra;
}

/// From server, 65296: move to another room server. Followed by `iSeverNum` x `SeverInfoDef`; the first counts.
public class MiddleSeverNumResDef
{
    public MsgHeadDef msgHeadInfo = new();
    public int iSeverNum;
}

public class SeverInfoDef
{
    public byte cServerIpOne, cServerIpTwo, cServerIpThree, cServerIpFour;
    public ushort sServerPort, sIntranetServerPort;
    public byte cIntranetServerIpOne, cIntranetServerIpTwo, cIntranetServerIpThree, cIntranetServerIpFour;
}

/// From server, 65282, on the room and the bulletin connection.
public class BullNotice
{
    public MsgHeadDef msgHeadInfo = new();
    [My(200)] public string szBullContent = "";
    public byte cType, cVipType, cBlueDiamondLevel;
}

/// From server, 4: how the battle server's ports are laid out.
public class ServerUdpInfoRes
{
    public MsgHeadDef msgHeadInfo = new();
    public int iUdpMainPort, iMaxTableForOnePort, iClientKickLimit;
}

/// From server, 5: the room type (100 = team-up) and its limits.
public class ServerExtraInfoResDef
{
    public MsgHeadDef msgHeadInfo = new();
    public int iMinPlayerNum, iGameRoomType, iEctypeGameTime, iKickLimit, iEnterLimit, iTableRate;
}

/// From server, 8: a seat's nickname.
public class PlayerExtraInfoMsg
{
    public MsgHeadDef msgHeadInfo = new();
    public byte cPos;
    [My(50)] public string szNickName2 = "";
}

/// From server, 14.
public class ServerJackPotSyncNotice
{
    public MsgHeadDef msgHeadInfo = new();
    public long lMinorJackPotNum, lMajorJackPotNum, lGrandJackPotNum;
}

/// From server, 16: whether the daily ranking is open.
public class PlayerDailyRankInfoNotice
{
    public MsgHeadDef msgHeadInfo = new();
    public byte cOpenFlag;
}
