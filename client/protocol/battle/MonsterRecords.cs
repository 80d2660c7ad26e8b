namespace Client;

public static partial class GameNetProtocolUdp
{
    /// From server, 160: a monster enters.
    public class MonsterCreateNoticeDef
    {
        public byte cMsgType, cTemp;
        public ushort sFishType;
        public uint iGroupID, iMainID, iSubID;
        public int iX, iZ;
        public uint sNowHp, sMaxHp, iRemainExitFrames;
    }

    /// From server, 167: a monster's next walk target.
    public class MonsterNextAimNoticeDef
    {
        public byte cMsgType, cTemp;
        public ushort sTemp;
        public uint iMainID;
        public int iNextX, iNextZ;
    }

    /// From server, 168: a monster pursues a seat's character.
    public class MonsterPursueAimNoticeDef
    {
        public byte cMsgType, cPos;
        public ushort sTemp;
        public uint iMainID;
    }

    /// From server, 169: a monster attacks a seat's character.
    public class MonsterAttackAimNoticeDef
    {
        public byte cMsgType, cPos;
        public ushort sSkillId;
        public uint iMainID;
    }

    /// From server, 170: a monster escapes.
    public class MonsterEscapeAimNoticeDef
    {
        public byte cMsgType, cTemp;
        public ushort sTemp;
        public uint iMainID;
    }

    /// To server, 161: a monster proposes to idle.
    public class MonsterWantIdleReqDef
    {
        public byte cMsgType, cPos;
        public ushort sTemp;
        public uint iMainID;
    }

    /// To server, 162: proposes to patrol.
    public class MonsterWantPatrolReqDef
    {
        public byte cMsgType, cPos;
        public ushort sTemp;
        public uint iMainID;
    }

    /// To server, 164: proposes to pursue.
    public class MonsterWantPursueReqDef
    {
        public byte cMsgType, cPos;
        public ushort sTemp;
        public uint iMainID;
    }

    /// To server, 165: proposes to attack the local character.
    public class MonsterWantAttackReqDef
    {
        public byte cMsgType, cPos;
        public ushort sTemp;
        public uint iMainID;
    }

    /// To server, 166: proposes to escape.
    public class MonsterWantEscapeReqDef
    {
        public byte cMsgType, cPos;
        public ushort sTemp;
        public uint iMainID;
    }

    /// From server, 171: all monsters of the table.
    /// Followed by `sNum` x `MonsterSyschDetail`.
    public class AllMonsterSysnchInfo
    {
        public byte cMsgType, cTemp;
        public ushort sNum;
    }

    public class MonsterSyschDetail
    {
        public uint iGroupID, iMainId, iSubID;
        public int iStartX, iStartZ, iEndX, iEndZ;
        public ushort sContinueFrame, sType;
        public byte cStatus, cTemp;
        public ushort sTemp;
        public uint sNowHp, sMaxHp, sRemainExitFrames;
    }

    /// From server, 175: a monster is there.
    public class MonsterExitsNotice
    {
        public byte cMsgType, cTemp;
        public short sTmep;
        public int iMainID, iSubId, iNextX, iNextZ;
    }

    /// From server, 176: a monster's hit points changed.
    public class MonsterBloodChangeNotice : ICustomMessage
    {
        public byte cMsgType, cType, cPos, cVirtualPos;
        public uint sNowHp, uiMainID, iSubID;
        public ushort usPetID, usSkillID;

        public void Parse(byte[] buffer, int unAlignOffset, ref int offset, ref int alignment, bool needAlign) => XConvert.ParseFields(this, buffer, unAlignOffset, ref offset);
    }

    /// To server, 177/1: a monster's attack touched the local character.
    public class MonsterWantDamageReq
    {
        public byte cMsgType, cSubMsgType, cPos, cSkillId;
        public uint iMainID;
    }

    /// From server, 177/2: damage dealt to a character.
    public class MonsterMakeDamageNotice
    {
        public byte cMsgType, cSubMsgType, cPos, cSkillId;
        public uint iMainID, iBreakOutType, iDamage, iPlayerNowHP;
    }

    /// From server, 177/3: a character regains hit points.
    public class PlayerHPRecoverNotice
    {
        public byte cMsgType, cSubMsgType, cPos, cTmp;
        public uint iAddHP, iNowHP;
    }

    /// From server, 177/4: a monster's remaining time.
    public class MonsterExitSyncNotice
    {
        public byte cMsgType, cSubMsgType;
        public ushort usTmp;
        public uint iMainID, iRemainExitFrames;
    }

    /// From server, 177/5: a monster died.
    public class MonsterDeadNotice
    {
        public byte cMsgType, cSubMsgType, cPos, cRDDropScoreType;
        public int iMainID, iSubID, iRDDropScoreValue;
    }

    /// From server, 55: a monster's special status starts.
    public class FishStatusAppearNoticeDef
    {
        public byte cMsgType, cContinuedTime, cSubID, cTriggerType;
        public uint iMainID, iExtraData;
    }

    /// For scripts: a monster's special status ends.
    public class FishStatusDisappearNoticeDef
    {
        public byte cMsgType, cRemoveFishSpeStatus, cSubID;
        public uint iMainID;
    }

    /// From server, 64: an extra drop of a monster.
    public class UdpFishExtraDropPropNoticeDef
    {
        public byte cMsgType, cSubID;
        public ushort usPropID, usPropNum;
        public byte cClickID, cPos;
        public uint iMainID;
    }

    /// From server, 108: a roller monster's result.
    public class RollerFishNotice
    {
        public byte cMsgType, cPos, cSubID, cTemp;
        public int iMainID, iValue, iBet;
        public uint iFishGold;
    }

    /// To server, 174: release a monster with a prop.
    public class RealseMonsterReq
    {
        public byte cMsgType, cPos, cErrorType, cUsetype;
        public short sPropId;
        public byte cThrowPoint, cTemp;
        public int iX, iZ, iFishType;
    }

    /// From server, 99: result of a release.
    public class RealseFishReq
    {
        public byte cMsgType, cPos, cErrorType, cUseType;
        public ushort usUseID;
        public byte cThrowPoint;
    }

    /// Both ways, 252/241: monsters put in an abnormal state.
    /// Followed by `iFishNum` x `UdpShotDeadFishInfoDef`.
    public class MonsterAbnormalNotice
    {
        public byte cMsgType, cSubMsgType, cPos;
        public uint iAbnormalType, iFishNum;
    }

    /// Both ways, 252/242: monsters attracted by a monster.
    /// Followed by `iFishNum` x `UdpShotDeadFishInfoDef`.
    public class MonsterAttractedNotice
    {
        public byte cMsgType, cSubMsgType, cPos;
        public uint iMainID, iSubID;
        public ushort usAttractSpeed;
        public uint iFishNum;
    }

    /// From server, 252/1: a special monster was killed.
    public class KillSpecialFishNoticeDef
    {
        public byte cMsgType, cSubMsgType, cPos, cSubID, cFishKind, cKindDetail;
        public uint iTotaBet, iMainID;
        [My(8)] public int[] iFishValues1 = new int[8];
        [My(8)] public int[] iFishValues2 = new int[8];
        [My(8)] public int[] iFishValues3 = new int[8];
        public uint iFishGold;
    }

    /// For scripts: the end of a show on screen.
    public class UIBulletFinishNotice
    {
        public byte cMsgType, cSubMsgType, cPos;
        public ushort sFishType;
        [My(4)] public uint[] iRewardId = new uint[4];
        [My(4)] public uint[] iRewardCount = new uint[4];
    }

    /// For scripts: the end of a show on screen.
    public class UIPerformFinishNotice
    {
        public byte cMsgType, cSubMsgType, cPos;
        public ushort sFishType;
        public uint iMainID, iSubID;
    }
}
