namespace Client;

/// The check that a shot carries of its id: the id's eight pairs of bits in another order. The server knows the same order.
static class ShotCheckId
{
    public static ushort Of(ushort id)
    {
        var (check, pairs) = (0, ZERER_GlobalData.cShotIDData);
        for (var i = 0; i < pairs.Length; i++) pairs[i] = (char)(id >> (14 - 2 * i) & 3);
        foreach (var pair in ZERER_GlobalData.rankOrder) check = check << 2 | pairs[pair];
        return (ushort)check;
    }
}

public static partial class GameNetProtocolUdp
{
    /// Both ways, 5, in a power room 133: shot request.
    /// `cPosAndShotPos`: seat in the high four bits, body in the low four.
    public class UdpShotReqDef : ICustomMessage
    {
        public byte cMsgType, cPosAndShotPos, cLockedTarget, cShotLevel;
        public ushort cShotID, usCheckID, usLockedSubId, sTemp;
        public uint uLockedMainId, usBetValue;
        [My(8)] public byte[] cTmp = new byte[8];

        public void Parse(byte[] buffer, int unAlignOffset, ref int offset, ref int alignment, bool needAlign) => XConvert.ParseFields(this, buffer, unAlignOffset, ref offset);
        public void GetCheckID() => usCheckID = ShotCheckId.Of(cShotID);
    }

    /// Both ways, 6, in a power room 134: hit report and shot result.
    /// Followed by `cFishNum` x `UdpShotDeadFishInfoDef`: the monster hit on the way out, the monsters killed on the way back.
    /// Also the answer to 39, 252/68 and 142. `cType` 0 is a plain hit, whose cost is taken from the shooter.
    public class UdpShotNetReqDef : ICustomMessage
    {
        public byte cMsgType, cFishNum, cPos, cPhoneAwardFishNumAdd, cIsMatchShot, cTmp;
        public ushort cShotID;
        public uint usBetValue, uiPhoneAwardPoolAdd, uiNumbFishMainID;
        public ushort usCurMatchShotNum, usCurMatchPoint, usCheckID;
        public byte cType, cBombType;

        public void Parse(byte[] buffer, int unAlignOffset, ref int offset, ref int alignment, bool needAlign) => XConvert.ParseFields(this, buffer, unAlignOffset, ref offset);
        public void GetCheckID() => usCheckID = ShotCheckId.Of(cShotID);
        public UdpShotNetReqDef Clone() => (UdpShotNetReqDef)MemberwiseClone();
    }

    /// One monster in a hit, bomb, freeze, pet attack or client-sync message. Requests fill its type and ids only.
    public class UdpShotDeadFishInfoDef : ICustomMessage
    {
        public ushort sFishType;
        public byte cFishSubID, cTmp;
        public uint iFishMainID;
        public int iRewardGold;
        [My(8)] public byte[] cTmp2 = new byte[8];

        public void Parse(byte[] buffer, int unAlignOffset, ref int offset, ref int alignment, bool needAlign) => XConvert.ParseFields(this, buffer, unAlignOffset, ref offset);

        public static UdpShotDeadFishInfoDef Of(ZERER_BaseMonster monster) =>
            new() { sFishType = (ushort)monster.m_iType, iFishMainID = monster.m_iMainId, cFishSubID = (byte)monster.m_iSubId };

        /// Scripts print it to the error log this way.
        public override string ToString()
        {
            Log.Error($"sFishType:{sFishType} cFishSubID:{cFishSubID} cTmp:{cTmp} iFishMainID:{iFishMainID} iRewardGold:{iRewardGold}");
            return "";
        }
    }

    /// For scripts, 110: shot request of the newer form.
    public class UdpNewShotReqDef
    {
        public byte cMsgType, cPosAndShotPos, cSpecialType, cShotLevel;
        public short sAngleValue;
        public ushort usShotID;
        public uint usBetValue;
        public ushort usClientFreeShot, usCheckShotID;
        public uint uLockedMainId;
        public ushort usLockedSubId;
        public byte cLockedTarget;

        public void GetCheckID() => usCheckShotID = ShotCheckId.Of(usShotID);
    }

    /// From server, 4: failed shot.
    /// With `cFailType` 2 the real money of the seat comes along.
    public class UdpShotFailNoticeDef
    {
        public byte cMsgType, cPos, cFailType, cTemp;
        public ushort cShotID, sTemp;
        public uint iRealMoneyHigh, iRealMoneyLow;
    }

    /// To server, 39: hit report of a bullet support's explosion.
    /// `cPosAndcNum`: number of `UdpShotDeadFishInfoDef` that follow in the low five bits, seat in the high three.
    public class BombFishReq
    {
        public byte cMsgType, cPosAndcNum;
        public ushort sPropId;
        public uint iGoldNum;
        public ushort cShotId, sTemp1;
        public byte cPropNum, cTemp;
        public ushort sTemp;
        public uint iNumbFishMain;
    }

    /// To server, 252/68: hit report of an exploding monster.
    /// Followed by `cFishCount` x `UdpShotDeadFishInfoDef`; the answer is a 68.
    public class PerformBombReq
    {
        public byte cMsgType, cSubMsgType, cPos, cFishCount;
        public uint iMainID, iSubID;
    }

    /// To server, 252/72: hit report of a weapon-function bomb.
    /// Followed by `cFishCount` x `UdpShotDeadFishInfoDef`.
    public class WeaponFuncBombFishReq
    {
        public byte cMsgType, cSubMsgType, cPos, cFishCount, cType, cWeaponFuncID;
        public int iTmp1, iTmp2, iTmp3;
    }

    /// For scripts, 252/70.
    public class WeaponFuncBombReq
    {
        public byte cMsgType, cSubMsgType, cPos, cWeaponFuncID, cType;
        [My(63)] public byte[] szTmp = new byte[63];
    }

    /// For scripts, 252/70.
    public class WeaponFuncBombRes
    {
        public byte cMsgType, cSubMsgType, cPos, cResult, cType, cWeaponFuncID, cBombConfID, cBombCount;
        [My(10)] public short[] sBombBetNum = new short[10];
        public int iBombMoney, iAfterEnergy;
    }

    /// For scripts, 252/69.
    public class WeaponFuncEnergyNotice
    {
        public byte cMsgType, cSubMsgType, cPos, cTmp;
        public int iWeaponFuncEnergy;
    }

    /// Both ways, 84: freeze.
    public class UdpFreezeReqDef
    {
        public byte cMsgType, cPos;
        public ushort cShotID;
        public uint uiSpeShotExtraInfo;
    }

    /// To server, 85: hit report of an ice support.
    /// Followed by `cFishNum` x `UdpShotDeadFishInfoDef`; `cShotID` is the power of the support.
    public class UdpFreezeNetReqDef
    {
        public byte cMsgType, cPos, cFishNum, cTemp;
        public ushort cShotID, sTemp;
    }
}
