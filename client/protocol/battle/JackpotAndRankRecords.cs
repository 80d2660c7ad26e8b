namespace Client;

public static partial class GameNetProtocolUdp
{
    /// From server, 156: jackpot state.
    /// The three amounts are minor, major and grand.
    public class ServerJackpotInfoNotice
    {
        public byte cMsgType, cTemp;
        public ushort usTemp;
        public uint uiPlayerLotteryNeed, uiPlayerJackPotNum;
        [My(3)] public long[] iJackPotMoneyNums = new long[3];
    }

    /// From server, 163: the player's jackpot points.
    public class PlayerJackpotUpdateNotice
    {
        public byte cMsgType, cTemp;
        public short usTemp;
        public uint uiServerJPNum;
    }

    /// To server, 157: draw the jackpot.
    public class ServerJackpotLotteryReq
    {
        public byte cMsgType, cPos;
    }

    /// From server, 157: result of the draw.
    public class ServerJackpotLotteryRes
    {
        public byte cMsgType, cPos, cResult, cWinType;
        public uint uiServerJpNum;
        public long lWinMoney, lJPMoney;
        [My(20)] public int[] iLotteryMoneyNums = new int[20];
    }

    /// For scripts, 158.
    public class ServerJackpotLotteryItemReq
    {
        public byte cMsgType, cPos;
    }

    /// For scripts, 158.
    public class ServerJackpotLotteryItemRes
    {
        public byte cMsgType, cTemp;
        public ushort usTemp;
        [My(20)] public int[] iLotteryMoneyNums = new int[20];
    }

    /// To server, 159: ask for the jackpot records.
    public class ServerJackpotRecordReq
    {
        public byte cMsgType, cPos;
    }

    /// From server, 159: the records.
    /// Followed by `cRecordNum` x `ServerJPRecordItem`.
    public class ServerJackpotRecordRes
    {
        public byte cMsgType, cRecordNum;
    }

    public class ServerJPRecordItem
    {
        public int iServerID, iUserID, iVipType, iJackPotType;
        [My(8)] public string szIconUrl = "";
        [My(32)] public string szNickName = "";
        [My(32)] public string szRecordDate = "";
        public long lJackPotMoney;
        public ushort usIconID, usIconFrameID;
    }

    /// To server, 48: start a card lottery.
    public class LotteryReq
    {
        public byte cMsgType, cAwardLvl;
        public ushort usUnUsed;
    }

    /// For scripts, 49.
    public class LotteryRes
    {
        public byte cMsgType, cResult, cNeedCatchFishNum, cCatchedFishNum;
    }

    /// For scripts, 50.
    public class LotteryReadyNotice
    {
        public byte cMsgType, cPos;
        [My(6)] public ushort[] usAwardID = new ushort[6];
        public ushort usUnUsed;
        [My(6)] public uint[] uiAwardNum = new uint[6];
    }

    /// To server, 51: choose a card.
    public class LotteryChooseReq
    {
        public byte cMsgType, cPosResult, cLotteryResult, cNeedFish;
        public uint uiCurPoolAwardNum, uiPropID, uiPropNum;
    }

    /// From server, 51: the card's award.
    public class LotteryChooseRes
    {
        public byte cMsgType, cPosResult, cLotteryResult, cNeedFish;
        public uint uiCurPoolAwardNum, uiPropID, uiPropNum, uiShowOffPropID, uiShowOffPropNum;
        public byte cPos;
    }

    /// To server, 252/16: ask for today's rank.
    public class GetDailyRankInfoReq
    {
        public byte cMsgType, cSubMsgType, cPos;
    }

    /// From server, 252/17: today's rank.
    /// The six places are the 1st, 2nd, 3rd, 10th, 50th and 100th.
    public class GetDailyRankInfoRes
    {
        public byte cMsgType, cSubMsgType, cPos, cRankType;
        public int iRankDay, iSelfScore;
        [My(6)] public int[] iRankUserID = new int[6];
        [My(32)] public byte[] szFirstNickName = new byte[32];
        [My(32)] public byte[] szSecondNickName = new byte[32];
        [My(32)] public byte[] szThirdNickName = new byte[32];
        [My(32)] public byte[] szTenNickName = new byte[32];
        [My(32)] public byte[] szFiftyNickName = new byte[32];
        [My(32)] public byte[] szHundredNickName = new byte[32];
        [My(6)] public int[] iRankScore = new int[6];
        [My(8)] public byte[] cIcon = new byte[8];
        [My(6)] public ushort[] usIconId = new ushort[6];
        [My(6)] public ushort[] usIconFrameId = new ushort[6];
    }

    /// To server, 252/23: ask for the last rank.
    public class GetDailyRankLastReq
    {
        public byte cMsgType, cSubMsgType, cPos, cRankSubType;
    }

    /// From server, 252/24: the last rank.
    /// As today's, but for two icons less.
    public class GetDailyRankLastRes
    {
        public byte cMsgType, cSubMsgType, cPos, cRankSubType;
        public int iRankDay, iSelfValue;
        [My(6)] public int[] iRankUserID = new int[6];
        [My(32)] public byte[] szFirstNickName = new byte[32];
        [My(32)] public byte[] szSecondNickName = new byte[32];
        [My(32)] public byte[] szThirdNickName = new byte[32];
        [My(32)] public byte[] szTenNickName = new byte[32];
        [My(32)] public byte[] szFiftyNickName = new byte[32];
        [My(32)] public byte[] szHundredNickName = new byte[32];
        [My(6)] public int[] iRankScore = new int[6];
        [My(6)] public byte[] cIcon = new byte[6];
        [My(6)] public ushort[] usIconId = new ushort[6];
        [My(6)] public ushort[] usIconFrameId = new ushort[6];
    }

    /// From server, 252/22: the rank moved.
    public class UpdateDailyRankPDNotice
    {
        public byte cMsgType, cSubMsgType, cPos, cTmp;
        public int iIntB;
    }

    /// From server, 252/81: a seat's gold.
    public class GoldSyncRes
    {
        public byte cMsgType, cSubMsgType, cPos;
        public uint iGoldNumHigh, iGoldNumLow;
    }

    /// For scripts, 252/114: damage per member of a group match.
    public class GroupMatchHurtUpdateNotice
    {
        public byte cMsgType, cSubMsgType, cPos, cTmp;
        [My(8)] public int[] iUserIDs = new int[8];
        [My(8)] public long[] lHurt = new long[8];
    }

    /// From server, 128: furnace result.
    public class RefiningFurnaceNotice
    {
        public byte cMsgType, cPos;
        [My(15)] public byte[] cData = new byte[15];
        public byte cSubID;
        public ushort usTemp;
        public uint iMainId, iFishGold;
    }
}
