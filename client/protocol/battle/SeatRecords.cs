namespace Client;

public static partial class GameNetProtocolUdp
{
    /// The head of every battle message.
    public class UdpMsgHeadDef
    {
        public byte cMsgType;
    }

    /// Reads one byte: the type, then the sub-type of a union message.
    public class CheckHaveNextByte
    {
        public byte size;
    }

    /// Reads one 32-bit value.
    public class CheckHaveNextInt
    {
        public int size;
    }

    /// To server, 1: battle login.
    /// `iTableID` counts from 0, the table number of the session from 1.
    public class UdpLoginReqDef
    {
        public byte cMsgType, cIsRoomCreater, cIsUsePropTicket, cPropMatchBetNum;
        public int iUserID;
        [My(20)] public string szUserToken = "";
        public int iTableID;
    }

    /// From server, 2: login answer.
    /// The low two bits of `cResutAndTGID` are the result, 0 = refused.
    public class UdpLoginResDef
    {
        public byte cMsgType, cResutAndTGID;
        public ushort cFishNumDataLen, cTGSwatchAndLineup, iTGNowFrameIndex;
        public uint iAutoPickLeftTime;
    }

    /// From server, 3: heartbeat.
    public class UdpHeartBeatNoticeDef
    {
        public byte cMsgType;
        public ushort iFrameInServer;
        public byte cLockStatus;
    }

    /// Both ways, 42: level result.
    /// The client answers each heartbeat with an empty one; the server reports a new level with it.
    public class CurrentPlayerLevel : ICustomMessage
    {
        public byte cMsgType, cPlayerPos;
        public ushort sBeforePlayerLevel, sAfterPlayerLevel;
        public int iPlayerExp;

        public void Parse(byte[] buffer, int unAlignOffset, ref int offset, ref int alignment, bool needAlign) => XConvert.ParseFields(this, buffer, unAlignOffset, ref offset);
    }

    /// Both ways, 98: seat selection.
    public class SelectSeatReq
    {
        public byte cMsgType, cPos;
        public sbyte cSelectSeat, cCostMoney;
    }

    /// From server, 19: one seat's player information.
    /// `cBlueDiamondLevel`: level in the low five bits, type in the high three. `usCurExpLevel` is the level, `cCurExpLevel` the old narrow one.
    public class PlayerExtraInfoNoticeDef
    {
        public byte cMsgType, cPos;
        public ushort sBlood;
        public uint iGoldNumHigh, iGoldNumLow, iUserID, iCurExpValue;
        public byte cCurExpLevel, cDisplayPos, cOnlineGiftValue, cVipType;
        public ushort sGunSeatPropId, sBloodUpperLimit;
        public uint cBetValue;
        public ushort usSetID, usBanner;
        public byte cBlueDiamondLevel;
        public ushort usMatchPoint;
        public byte cSetLevel;
        public uint iSecondMoney;
        public byte cRollId, cSkinId;
        public ushort usTitleID;
        public int iRpgCurHp, iRpgTotalHp;
        public ushort usIconID, usIconFrameID;
        public byte cCanPlayBounty, cBannerLevel;
        public ushort usCurExpLevel;
    }

    /// From server, 22: the local player's extra information.
    public class MyselfExtraRes
    {
        public byte cMsgType, cMoveSpeed;
        public ushort sTemp1;
        public uint usCurMaxBetValue;
        public ushort usFireSpeed, sTemp;
        public byte cShotMoveMaxSpeed, cShotHitFrameAddSpeed, cShotMaxNum, cCanReliefCount, cBuyFrenzySecondMoney;
        public byte cPhoneAwardStepNeedCatch, cPhoneAwardStepCatched, cTmp;
        public uint uiPhoneAwardPool, uiTotalPppyNum, uiMatchLeftShotNum, uiMatchCurPoint, uiMatchSignupCount;
        public uint uiMaxMatchPoint, uiCurWeekMatchPoint;
        public byte cTemp;
        public ushort sAllNum;
        public byte cRoleId, cSkinId;
        public ushort sBullGunRate, sBullGunBet, sBullWinValueTimes;
        public uint iMinNoticeValue, iWarehouseGoldBefore, iWarehouseGoldAfter;
    }

    /// From server, 26: removal from the battle.
    public class KickOutFishServerDef
    {
        public byte cMsgType, cPos, cType;
    }

    /// Both ways, 172: a character's movement.
    /// Positions are hundredths of a world unit, here and in every battle record.
    public class PlayerSysnchInfo
    {
        public byte cMsgType, cPos, cVirtualPos, cTemp;
        public int iX, iZ, iTargetX, iTargetZ, iMoveType;
    }

    /// To server, 17: out of money.
    public class BrokeReq
    {
        public byte cMsgType, cPos;
    }

    /// To server, 65: forced settlement.
    public class ForceAccountReq
    {
        public byte cMsgType, cPos;
    }

    /// For scripts, 30: expression.
    public class PlayerExpressionReqDef
    {
        public byte cMsgType, cPos, cExpressionIndex;
    }

    /// For scripts, 18: chat.
    public class ChatReq
    {
        public byte cMsgType, cPos;
        [My(60)] public string szChatContent = "";
        public byte cResult;
    }

    /// For scripts, 69: relief request.
    public class ReliefReq
    {
        public byte cMsgType, cPos;
    }

    /// For scripts, 70: relief answer.
    public class ReliefRes
    {
        public byte cMsgType, cPos, cReliefType;
        public uint uiAddMoney;
        public byte ucTjhlFlag;
    }

    /// For scripts: number of roles.
    public class UserRoleRes
    {
        public int iAllRoleNum;
    }

    /// For scripts: one role. It has no layout: the 16-bit characters cannot travel.
    public class UserRole
    {
        public byte cPos;
        public ushort usRoleID, usWeaponID;
        public char ucLevelNum, ucTmp;
    }
}
