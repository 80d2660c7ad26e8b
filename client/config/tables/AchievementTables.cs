namespace Client;

public sealed class ZERER_ConfigAchievementInfo : BinaryConfig<ZERER_ConfigAchievementInfoItem>;

public sealed class ZERER_ConfigAchievementInfoItem : ConfigBinaryParse
{
    public int mainGroupId, subGroupId, itemId, type, dataIndex;
    public StringList point = new(), targetNum = new(), awardId = new(), awardNum = new(), des = new();
    public string mainGroupName = "", subGroupName = "", name = "";
}

/// The awards for reaching a number of achievement points.
public sealed class ZERER_ConfigAchievementStepInfo : TConfigList<ZERER_ConfigAchievementStepInfoItem>;

public sealed class ZERER_ConfigAchievementStepInfoItem : ConfigRowAutoParse
{
    public int stepId, stepPoint;
    public StringList awardId = new();
    public StringList awardNum = new(); // for the award at the same place
    public int awardDesType;
    public StringList awardDes1 = new(), awardDes2 = new();
}

/// The titles, in the order of their levels, and the effects that they add.
public sealed class ZERER_ConfigAchievementTitleInfo : TConfigList<ZERER_ConfigAchievementTitleInfoItem>;

public sealed class ZERER_ConfigAchievementTitleInfoItem : ConfigRowAutoParse
{
    public string name = "";
    public int point;
    public StringList generalEffect = new(); // an effect counts once a level, however often it stands here
    public StringList levelReward = new();
    public StringList num = new(); // for the reward at the same place
    public string icon = "";
}

public sealed class ZERER_ConfigAchiCardAtt : TConfigList<ZERER_ConfigAchiCardAttItem>;

public sealed class ZERER_ConfigAchiCardAttItem : ConfigRowAutoParse
{
    public int cardid;
    public string name = "", desc = "";
    public int showMonsterId, show;
}

public sealed class ZERER_ConfigAchiCardLevelUp : BinaryConfig<ZERER_ConfigAchiCardLevelUpItem>;

public sealed class ZERER_ConfigAchiCardLevelUpItem : ConfigBinaryParse
{
    public int cardid, level, num;
    public StringList reward = new(), rewardNum = new();
    public int achievementPoint;
}
