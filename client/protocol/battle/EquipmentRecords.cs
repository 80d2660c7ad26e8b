namespace Client;

public static partial class GameNetProtocolUdp
{
    /// To server, 37: use a common skill.
    public class UseSkillReqDef
    {
        public byte cMsgType, cPos, cSkillId, cIfExtraShotInfo;
    }

    /// From server, 38: a seat used a skill.
    public class UseSkillNoticeDef
    {
        public byte cMsgType, cMsgInfo, cPos, SkillId;
        public ushort usCostPropID;
    }

    /// For scripts, 73.
    public class UseSkillPropFailMsg
    {
        public byte cMsgType, cPos, cTemp, cFailReason;
        public int iPropNum, iPropID;
    }

    /// From server, 252/2: a seat is about to use a role skill.
    public class WantUseNewSkillReq
    {
        public byte cMsgType, cSubMsgType, cPos, cResult;
        public ushort usSkillId;
        public byte ucFishNum, ucSkillLv;
        public uint uiBetValue;
    }

    /// Both ways, 252/3: use a role skill.
    public class UseNewSkillReq
    {
        public byte cMsgType, cSubMsgType, cPos, cResult;
        public ushort usSkillId;
        public byte ucFishNum, ucSkillLv;
        public uint uiBetValue;
    }

    /// Both ways, 24 a prop, 80 a support: use one.
    /// `cPosResult`: the seat on the way out; seat in the high four bits, result in the low four on the way back.
    public class UsePropReq
    {
        public byte cMsgType, cPosResult;
        public ushort iPropID;
        public short sExtraDataA, sExtraDataB;
        public int iExtraDataC, iX, iZ;
        public byte cThrowPoint;
    }

    /// Both ways, 100: buy a prop.
    public class BuyPropReq
    {
        public byte cMsgType, cErrorType, cPos, cBuyPropNum;
        public ushort usBuyPropID, usCostMoney, usCostPropID;
        public byte ucCostPropNum, ucTmp;
    }

    /// To server, 25: pick up a drop.
    /// Only the low 8 bits of `iClickId` count.
    public class PickPropReq
    {
        public byte cMsgType, cPos;
        public short iClickId;
    }

    /// Both ways, 97: change the equipped weapon.
    public class UseEquipmentReq
    {
        public byte cMsgType, cPos, cErrorType;
        public int iWillUseEquipUWID, iUnUseEquipUWID, iWillUseEquipmentID, iUnUseEquipmentID;
        public byte ucWeaponLevel;
    }

    /// From server, 106: a seat's equipment, entries of `UserWeapon` follow.
    public class UseEquipmentNotice
    {
        public byte cMsgType, cPos;
        public uint iUserID;
        public ushort usEquipmentNum;
    }

    /// To server, 252/82: equip a role.
    public class EquipRoleReq
    {
        public byte cMsgType, cSubMsgType, cPos, cTmp;
        public ushort usRoleID;
        public byte cTmp2;
    }

    /// From server, 252/82: answer to the role request.
    public class EquipRoleRes
    {
        public byte cMsgType, cSubMsgType, cPos, cResult;
        public ushort usRoleID, usWeaponID;
        public byte ucRoleLevel, ucWeaponLevel, ucWingLevel;
    }

    /// From server, 252/83: a seat's equipped role.
    public class EquipRoleNotice
    {
        public byte cMsgType, cSubMsgType, cPos, cRoleLevel;
        public uint iUserID;
        public ushort usRoleID;
        public short usWeaponID;
        public byte ucRoleLevel, ucWeaponLevel, ucWingLevel;
    }

    /// From server, 252/58: weapon unlocked.
    public class UnlockWeaponRes
    {
        public byte cMsgType, cSubMsgType, cPos, cResult;
    }

    /// From server, 34: a seat status starts.
    public class GunStatusAppearNoticeDef
    {
        public byte cMsgType, cContinuedTime;
        public short sInstantBloodChange, sInstantEnergyChange;
        public uint iExtraData;
        public short sExtraDataB;
        public byte cExtraDataC, cPos;
    }

    /// From server, 33: a seat status ends.
    public class GunStatusDisappearNoticeDef
    {
        public byte cMsgType, cPos, cRemoveGunStatus;
    }

    /// Both ways, 96: change the bet.
    public class ChangeBetReq
    {
        public byte cMsgType, cPos;
        public uint cBetValue;
    }

    /// Both ways, 132: change the bet in a power room.
    /// `cPosAndErr`: seat in the high four bits, result in the low four.
    public class ChangePetBetReqDef
    {
        public byte cMsgType, cPosAndErr, cChangeBet, cNextOrPre;
        public int iPetBet;
    }

    /// To server, 252/36: a pet proposes an attack.
    /// Followed by `ucFishNum` x `UdpShotDeadFishInfoDef`.
    public class NewPetWantAtkReq
    {
        public byte cMsgType, cSubMsgType, cPos, ucFishNum;
        public ushort usPetID;
        public uint uiBetValue;
    }

    /// From server, 252/36: answer.
    /// Followed by `ucFishNum` x `UdpShotDeadFishInfoDef`.
    public class NewPetWantAtkRes
    {
        public byte cMsgType, cSubMsgType, cPos, cResult, ucFishNum;
    }

    /// To server, 252/37: a pet's attack hits.
    /// Followed by `ucFishNum` x `UdpShotDeadFishInfoDef`.
    public class NewPetAtkReq
    {
        public byte cMsgType, cSubMsgType, cPos, ucFishNum;
        public ushort usPetID;
        public uint uiBetValue;
    }

    /// From server, 252/37: answer.
    public class NewPetAtkRes
    {
        public byte cMsgType, cSubMsgType, cPos, cResult;
        public uint uiBetValue;
        public ushort usPetAtkPower;
    }

    /// From server, 252/41: a seat's pet.
    public class NewPetEquipedNotice
    {
        public byte cMsgType, cSubMsgType, cPos, cPetLevel;
        public uint iUserID;
        public ushort usPetID;
    }

    /// For scripts, 135: charge pet energy.
    public class PetEnergyCrgeReqDef
    {
        public byte cMsgType, cPosAndErr, cType, cNum;
    }

    /// From server, 135: answer.
    /// `cPosAndErr`: seat in the high four bits, result in the low four.
    public class PetEnergyCrgeResDef
    {
        public byte cMsgType, cPosAndErr, cType, cNum;
        public short sPropId, sAfterPropNum;
        public uint iAddPetMoneyHigh, iAddPetMoneyLow, iAfterPetMoneyHigh, iAfterPetMoneyLow;
    }

    /// From server, 131: a seat's pet bets and money.
    public class PetEnergyInfoNoticeDef
    {
        public byte cMsgType, cNewPos, cTemp1, cTemp2;
        [My(8)] public int[] cPetCurBet = new int[8];
        [My(8)] public int[] cPetMaxBet = new int[8];
        [My(8)] public long[] iPetMoney = new long[8];
    }

    /// From server, 252/99: a seat's high-burst state.
    public class HBRStatusNoticeDef
    {
        public byte cMsgType, cSubMsgType, cPos, cStatus;
        public uint uiEnergyFull, uiEnergy, uiBetValue;
    }

    /// From server, 252/100: high-burst energy.
    public class HBREnergyUpdateNoticeDef
    {
        public byte cMsgType, cSubMsgType, cPos, cTmp;
        public uint uiEnergy;
    }
}
