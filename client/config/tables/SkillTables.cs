namespace Client;

public sealed class ZERER_ConfigSkillInfo : TConfigList<ZERER_ConfigSkillInfoItem>;

public sealed class ZERER_ConfigSkillInfoItem : ConfigRowAutoParse
{
    public int skill_type, skill_lev;
    public string skill_name = "";
    public StringList describe = new();
    public StringList cd_time = new(); // the first one counts
    public int price, unlock, unlock2, skill_display_level, skill_display_maxlevel, skill_func_id, unlock_player_level;
}

/// What a skill costs and gives at each of its levels.
public sealed class ZERER_ConfigSkillExtraInfo : TConfigList<ZERER_ConfigSkillExtraInfoItem>;

public sealed class ZERER_ConfigSkillExtraInfoItem : ConfigRowAutoParse
{
    public int skillType;
    public StringList skillLev = new(), skillCost = new(), skillCD = new(), skillRate = new(), skillLimit = new();
}

public sealed class ZERER_ConfigSkillIndexInfo : TConfigList<ZERER_ConfigSkillIndexInfoItem>;

public sealed class ZERER_ConfigSkillIndexInfoItem : ConfigRowAutoParse
{
    public int skillId;
    public string name = "", desc = "";
    public int skillIndex;
}

public sealed class ZERER_SkillLevelUpItemInfo : TConfigList<ZERER_SkillLevelUpItem>;

public sealed class ZERER_SkillLevelUpItem : ConfigRowAutoParse
{
    public int skillType, skillLev;
    public string skill_name = "", levelUpNote = "";
    public int heroId; // 0: of no hero
    public int heroStar;
    public ConfigMaterialList levelUpCost = new();
    public string normalNote = "";
}

public sealed class ZERER_ConfigBossSkillInfo : TConfigList<ZERER_ConfigBossSkillInfoItem>;

public sealed class ZERER_ConfigBossSkillInfoItem : ConfigRowAutoParse
{
    public int monsterType, extraModeNum;
    public List<int> modeThreshold = [];
    public StringList modeSkill = new(); // for each mode "skill,skill"
    public List<float> attackTriggerTime = [], attackOffsetX = [], attackOffsetY = [];
    public List<int> attackAreaType = [];
    public StringList attackDatas = new(); // for each skill "a,b,c"
    public List<int> skillType = [];
}

/// What summoning a particular monster costs, room by room.
public sealed class ZERER_ConfigSpecialSummonInfo : TConfigList<ZERER_ConfigSpecialSummonInfoItem>;

public sealed class ZERER_ConfigSpecialSummonInfoItem : ConfigRowAutoParse
{
    public int showMonsterType;
    public List<int> realMonsterType = [];
    public int monsterQuality;
    public List<int> roomType = [];
    public int unlockRevelationLevel, unlockVipLevel, unlockBossChallenge;
    public List<int> costType = []; // 365: a bullet monster
    public List<StringList> costNum = []; // for each kind the count in every room
}

public sealed class ZERER_TalentInfo : TConfigList<ZERER_TalentInfoItem>;

public sealed class ZERER_TalentInfoItem : ConfigRowAutoParse
{
    public int skillType, skillLev;
    public string skill_name = "", normalNote = "";
    public int cd, parameter, functionId;
    public StringList parameter1 = new(), parameter2 = new(), parameter3 = new();
    public int heroId, heroStar;
}
