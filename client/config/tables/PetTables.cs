namespace Client;

public sealed class ZERER_ConfigPetInfo : TConfigList<ZERER_ConfigPetInfoItem>;

public sealed class ZERER_ConfigPetInfoItem : ConfigRowAutoParse
{
    public int petId;
    public string petName = "";
    public StringList petPower = new(); // these begin with level 1
    public StringList attackCD = new(), attackRate = new();
    public float moveSpeed, moveAnimSpeed, followDistance;
    public StringList followPos = new();
    public StringList randomMoveTime = new(); // shortest, longest
    public float shotSpeed;
    public StringList upStarPiece = new();
    public int pieceId, unlockType, unlockParam;
    public string des = "";
    public int starLimit;
    public bool isChipUnlock, isPetPackage;
    public int packageId;
    public ConfigMaterialList repeatCompensate = new();
    public int quality;
    public StringList showExternal = new(), showExternalDes = new(), unlockStar = new(), petFunc = new(), petFuncUnlock = new();
    public StringList propSource = new(), petFuncEffect = new(), access = new();
    public int groupId;
}

public sealed class ZERER_ConfigPetSkillInfo : TConfigList<ZERER_ConfigPetSkillInfoItem>;

public sealed class ZERER_ConfigPetSkillInfoItem : ConfigRowAutoParse
{
    public int skillId, petId;
    public string skillName = "", skillDes = "";
    public int skillType = 1;
    public StringList skillData = new();
    public int unlockStar = 1;
    public StringList skillStarRate = new(); // begins with star 1
    public float attackTriggerTime;
    public string skillContent = "";
    public StringList skillConsume = new(); // begins with level 1
    public int passiveSkillRate, killMonsterGrade;
    public bool skillFix;
}

public sealed class ZERER_ConfigPetTaskInfo : TConfigList<ZERER_ConfigPetTaskInfoItem>;

public sealed class ZERER_ConfigPetTaskInfoItem : ConfigRowAutoParse
{
    public int petId;
    public int taskLine; // from 0
    public int taskLineIndex; // from 0
    public int taskId;
    public StringList taskParam = new();
    public int taskAward;
}

public sealed class ZERER_ConfigPetDispatchInfo : TConfigList<ZERER_ConfigPetDispatchInfoItem>;

public sealed class ZERER_ConfigPetDispatchInfoItem : ConfigRowAutoParse
{
    public int dispatchTime;
    public StringList petQualityScore = new();
    public int bigRewardTime;
}

public sealed class ZERER_ConfigPetDispatchTeamInfo : TConfigList<ZERER_ConfigPetDispatchTeamInfoItem>;

public sealed class ZERER_ConfigPetDispatchTeamInfoItem : ConfigRowAutoParse
{
    public int star;
    public StringList score = new();
    public ConfigMaterialList freeReward = new();
    public float bigRewardRate, showBigRewardRate;
    public ConfigMaterialList bigReward = new(), loseReward = new();
    public float openRateLow, openRateHigh;
    public int openMoneyNumLow, openMoneyNumHigh;
}
