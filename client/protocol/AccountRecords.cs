namespace Client;

// What an account owns, as the room server sends it after the login.

/// From server, 64265. Followed by `iNum` x `PropInfoDef`.
public class UserPropInfoResDef
{
    public MsgHeadDef msgHeadInfo = new();
    public uint iNum, iUserID;
}

/// From server, 37. Followed by `iAllPropNum` x `PropInfoDef`.
public class BuYuUserPropInfoResDef
{
    public MsgHeadDef msgHeadInfo = new();
    public int iSocketIndex, iUserID, iAllPropNum;
}

/// One prop, on the wire and in the player's pack.
public class PropInfoDef
{
    public int iPropID, iPropNum, iLastTime, iPropUsed;

    public PropInfoDef() { }

    public PropInfoDef(int id, int num, int used, int time)
    {
        iPropID = id;
        iPropNum = num;
        iPropUsed = used;
        iLastTime = time;
    }
}

/// From server, 79. `cChildTypeMsg` says which of the records below follows.
public class FishMainInfoResDef
{
    public MsgHeadDef msgHeadInfo = new();
    public int iSocketIndex, iUserID;
    public byte cChildTypeMsg;
}

/// Child 12. Followed by `iAllWeaponNum` x `UserWeapon`.
public class UserWeaponRes
{
    public int iAllWeaponNum;
}

public class UserWeapon
{
    public uint iUWID;
    public int iUWType, iLastTime;
    public short sPropID, sUpgradeTimes;
    public byte cPropUsed, cHaveType, cFuncFlag, cTemp;
    public int iTemp1, iTemp2, iTemp3;
}

/// Child 15.
public class UserGameExtraInfoDef
{
    public int iProhibitSpeak, iWeaponFuncEnergy;
}

/// Child 71. Followed by `iAllSkillNum` x `UserSkill`.
public class UserSkillRes
{
    public int iAllSkillNum;
}

public class UserSkill
{
    public int iExpireTime;
    public short sSkillID;
    public byte cHaveType, cStatusFlag, cLevel, cTmp;
    public int iTmp3;
}

/// Child 73. Followed by `iAllPetNum` x `UserPet`.
public class UserPetRes
{
    public int iAllPetNum;
}

public class UserPet
{
    public int iExpireTime;
    public short sPetID;
    public byte cHaveType, cStatusFlag, cLevel, cTmp1, cTmp2, cTmp3;
    [My(10)] public int[] iTaskData = new int[10];
    [My(10)] public int[] iTaskArchive = new int[10];
}

/// Child 75. Bit i of the flag: the reward of level i + 1 is collected.
public class UserRevelationRes
{
    public int iExpNum, iLevelNum;
    [My(10)] public int[] iTaskData = new int[10];
    [My(10)] public int[] iTaskArchive = new int[10];
    public int iRewardCollectedFlag;
}

/// Child 77. Followed by `iAllNum` x `UserAchievement`.
public class UserAchievementRes
{
    public int iAllNum;
    public byte bFinish;
}

public class UserAchievement
{
    public int iGroupID;
    [My(20)] public int[] iData = new int[20];
    [My(20)] public int[] iArchive = new int[20];
}
