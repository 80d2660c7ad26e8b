namespace Client;

public sealed class ZERER_ConfigSeasonName : TConfigList<ZERER_ConfigSeasonNameItem>;

public sealed class ZERER_ConfigSeasonNameItem : ConfigRowAutoParse
{
    public string name = "";
}

/// What the three kinds of season task have in common.
public abstract class ZERER_ConfigSeasonSupplyChallengeTaskInfoItem : ConfigRowAutoParse
{
    public int taskId, seasonId, type;
    public string name = "";
    public int num;
    public string unit = "";
    public int awardNum;
}

/// The tasks of a season.
public sealed class ZERER_ConfigSeasonSupplySeasonChallengeTaskInfo : TConfigList<ZERER_ConfigSeasonSupplySeasonChallengeTaskInfoItem>;

public sealed class ZERER_ConfigSeasonSupplySeasonChallengeTaskInfoItem : ZERER_ConfigSeasonSupplyChallengeTaskInfoItem;

/// The tasks of a season that give activity.
public sealed class ZERER_ConfigSeasonSupplyActiveChallengeTaskInfo : TConfigList<ZERER_ConfigSeasonSupplyActiveChallengeTaskInfoItem>;

public sealed class ZERER_ConfigSeasonSupplyActiveChallengeTaskInfoItem : ZERER_ConfigSeasonSupplyChallengeTaskInfoItem;

/// The tasks of a season, week by week.
public sealed class ZERER_ConfigSeasonSupplyWeekChallengeTaskInfo : TConfigList<ZERER_ConfigSeasonSupplyWeekChallengeTaskInfoItem>;

public sealed class ZERER_ConfigSeasonSupplyWeekChallengeTaskInfoItem : ZERER_ConfigSeasonSupplyChallengeTaskInfoItem
{
    public int week;
}

/// What each level of a season awards, in the normal and in the luxury track.
public sealed class ZERER_ConfigSeasonSupplyAwardInfo : TConfigList<ZERER_ConfigSeasonSupplyAwardInfoItem>;

public sealed class ZERER_ConfigSeasonSupplyAwardInfoItem : ConfigRowAutoParse
{
    public int level, seasonId;
    public StringList normalAwardPropId = new(), normalAwardPropNum = new(), luxuryAwardPropId = new(), luxuryAwardPropNum = new();
}

/// Rewards for activity.
public sealed class ZERER_ConfigSeasonSupplySeasonActiveInfo : TConfigList<ZERER_ConfigSeasonSupplySeasonActiveInfoItem>;

public sealed class ZERER_ConfigSeasonSupplySeasonActiveInfoItem : ConfigRowAutoParse
{
    public int buyNum, seasonId, requirePoint, requireLevelGiftPackNum;
    public StringList propId = new(), propNum = new();
}

public sealed class ZERER_ConfigSeasonSupplyTreasureBoxInfo : TConfigList<ZERER_ConfigSeasonSupplyTreasureBoxInfoItem>;

public sealed class ZERER_ConfigSeasonSupplyTreasureBoxInfoItem : ConfigRowAutoParse
{
    public int boxId, seasonId;
    public string name = "";
    public int requirePoint, requireLevel, limitNum;
    public StringList propId = new(), propNum = new(), propRate = new();
}

/// The icon of a treasure box in a season.
public sealed class ZERER_ConfigSeasonSupplyTreasureBoxDisplay : TConfigList<ZERER_ConfigSeasonSupplyTreasureBoxDisplayItem>;

public sealed class ZERER_ConfigSeasonSupplyTreasureBoxDisplayItem : ConfigRowAutoParse
{
    public int boxId, seasonId;
    public string icon = "";
}

/// What a season shows of itself.
public sealed class ZERER_ConfigSeasonSupplyShowInfo : TConfigList<ZERER_ConfigSeasonSupplyShowInfoItem>;

public sealed class ZERER_ConfigSeasonSupplyShowInfoItem : ConfigRowAutoParse
{
    public int seasonId;
    public StringList item = new(), showModel = new();
    public string levelAwardDesc = "";
}

/// Awards for a verified identity.
public sealed class ZERER_ConfigSeasonSupplyVerifyIdInfo : TConfigList<ZERER_ConfigSeasonSupplyVerifyIdInfoItem>;

public sealed class ZERER_ConfigSeasonSupplyVerifyIdInfoItem : ConfigRowAutoParse
{
    public StringList awardIdList = new(), awardAmountList = new();
}
