namespace Client;

/// What the cascade's client and server say to each other.
public static class MOXA_Msg
{
    public const int MOXA_USER_LOGIN_RES = 128;
    public const int GAME_CONF_RES = 129;
    public const int START_GAME_REQ = 130;
    public const int START_GAME_RES = 131;
    public const int OPEN_BAOHE_REQ = 132;
    public const int OPEN_BAOHE_RES = 133;
    public const int REFRESH_USER_MSG = 144;
    public const int SAVE_INFO_REQ = 145;
    public const int SYNC_REDIS_REQ = 146;
    public const int HANDLE_RPG_USER_PARAMS = 1305;

    /// As many stones fit into one piece of a round.
    public const int MAX_SEND_STONE_NUM = 600;
}

/// From server, 128: what the player owns, and where he stopped playing.
public class MOXAUserLoginResDef
{
    public UlmoMsgHeadDef msgHeadInfo = new();
    public long iMoney;
    public int iDiamond;
    public int iCurLevel, iOreLastNum;
    public int iFreeSpinBet, iFreeSpinCount;
}

/// From server, 129. A table follows at byte `iSize`: the bets (2), or what one level pays (1).
public class GameConfResDef
{
    public UlmoMsgHeadDef msgHeadInfo = new();
    public int iConfType, iSize;
    /// 1 on the last of the login.
    public byte cEnd;
}

public class BetPointConfDef
{
    /// Who owns more than n of these, up to the first 0, is offered bet n.
    [My(9)] public int[] iBetLever = new int[9];
    [My(10)] public int[] iBetPoint = new int[10];
}

public class LineWinTimeDef
{
    public byte cLevelID;
    /// The smallest cluster that pays, and the largest that has a row of its own.
    public byte cLineMin, cLineMax;
    /// Hundredths of the bet, six types to a row.
    [My(102)] public int[] iLineWinTime = new int[102];
}

/// To server, 130.
public class StartGameReqDef
{
    public UlmoMsgHeadDef msgHeadInfo = new();
    public int iUserID, iBetPoint, iCurLevel;
}

/// From server, 131: a round, or a piece of it.
public class StartGameResDef
{
    public UlmoMsgHeadDef msgHeadInfo = new();
    public int iBetPoint;
    /// What the player's money changes by.
    public long iWinMoney;
    /// 1 on the last piece; the first has the index 0.
    public byte cEnd, cMsgIndex;
    /// What is left of them after this round.
    public byte cFreeSpinCount;
    public byte ctmp;
    /// In the order in which they fall, up to the first 0.
    [My(MOXA_Msg.MAX_SEND_STONE_NUM)] public byte[] cStones = new byte[MOXA_Msg.MAX_SEND_STONE_NUM];
}

/// To server, 132.
public class OpenBaoheReqDef
{
    public UlmoMsgHeadDef msgHeadInfo = new();
    public int iUserID;
}

/// From server, 133: the five cards of the treasure box, and the one that is won.
public class OpenBaoheResDef
{
    public UlmoMsgHeadDef msgHeadInfo = new();
    [My(5)] public int[] iPropID = new int[5];
    [My(5)] public int[] iPropNum = new int[5];
    public int iAwardIndex;
}

/// From server, 146; for scripts.
public class SyncRedisDef
{
    public UlmoMsgHeadDef msgHeadInfo = new();
    public byte cType, cResult;
    [My(2048)] public string cStringResponse = "";
}

/// The bulletin as scripts know it.
public class MOXACommBullMsgDef : CommBullMsgDef;
