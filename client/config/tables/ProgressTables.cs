namespace Client;

/// What a player gains with each level.
public sealed class ZERER_ConfigLevelUpInfo : TConfigList<ZERER_ConfigLevelUpInfoItem>;

public sealed class ZERER_ConfigLevelUpInfoItem : ConfigRowAutoParse
{
    public int level;
    public long levelUpExp;
    public StringList mainRewardType = new(); // 1 bet, 2 item, 3 function
    public StringList mainReward = new();
    public KeyValueList subRewardList = new();
    public int preview;
}

/// When a function of the game opens: at a level, a VIP level, a bet or after a boss challenge.
public sealed class ZERER_ConfigFunctionUnlock : TConfigList<ZERER_ConfigFunctionUnlockItem>
{
    readonly Dictionary<int, ZERER_ConfigFunctionUnlockItem> m_dicFunctionUnlock = [];

    protected override void LoadContentEnd() => Unique(m_dicFunctionUnlock, row => row.id);

    public ZERER_ConfigFunctionUnlockItem? GetFunctionUnlockItem(int functionId) => m_dicFunctionUnlock.GetValueOrDefault(functionId);
    public ZERER_ConfigFunctionUnlockItem? FindByBundleId(int id) => values.Find(row => row.bundleId.IsExists(id));

    // What opens on the way from one value to another, in the order in which it does

    public List<ZERER_ConfigFunctionUnlockItem> GetUnlockListByLevel(int prev, int cur) => Between(prev, cur, row => row.unlockLevel);
    public List<ZERER_ConfigFunctionUnlockItem> GetUnlockListByVipLevel(int prev, int cur) => Between(prev, cur, row => row.unlockVipLevel);
    public List<ZERER_ConfigFunctionUnlockItem> GetUnlockListByBet(int prev, int cur) => Between(prev, cur, row => row.unLockBet);
    public List<ZERER_ConfigFunctionUnlockItem> GetUnlockListByBossChallenge(int prev, int cur) => Between(prev, cur, row => row.bossChallenge);

    List<ZERER_ConfigFunctionUnlockItem> Between(int prev, int cur, Func<ZERER_ConfigFunctionUnlockItem, int> at) =>
        [.. values.Where(row => at(row) != 0 && at(row) > prev && at(row) <= cur).OrderBy(at)];
}

public sealed class ZERER_ConfigFunctionUnlockItem : ConfigRowAutoParse
{
    public string desc = "", sourceDesc = "", name = "";
    public StringList bundleId = new();
    public int defaultShow, unlockType;
    public int unlockLevel; // 0 in these four: not by that
    public int unlockVipLevel, bossChallenge, unLockBet;
    public bool showDisplay, showAnim, showWindow, showGuide;
}

public sealed class ZERER_ConfigTaskInfo : TConfigList<ZERER_ConfigTaskInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigTaskInfoItem> m_taskInfoDic = [];

    protected override void LoadContentEnd() => Unique(m_taskInfoDic, row => row.taskId);

    public ZERER_ConfigTaskInfoItem? GetTaskInfoById(int taskId) => m_taskInfoDic.GetValueOrDefault(taskId);
}

public sealed class ZERER_ConfigTaskInfoItem : ConfigRowAutoParse
{
    public int taskId;
    public string taskDes = "";
    public int taskType;
}

public sealed class ZERER_ConfigRevelationTaskInfo : TConfigList<ZERER_ConfigRevelationTaskInfoItem>;

public sealed class ZERER_ConfigRevelationTaskInfoItem : ConfigRowAutoParse
{
    public int revelationLevel, taskVIP, roleLevel;
    public int taskLine; // from 0
    public int taskLineIndex; // from 0
    public int taskId;
    public StringList taskParam = new();
    public List<int> taskAwardId = [], taskAwardNum = [];
    public int taskAwardExp, playerExp, loop, priority;
}

public sealed class ZERER_ConfigRevelationLevelInfo : TConfigList<ZERER_ConfigRevelationLevelInfoItem>;

public sealed class ZERER_ConfigRevelationLevelInfoItem : ConfigRowAutoParse
{
    public int level, needExp, awardType;
    public string funcName = "";
    public int vipUnlock;
    public List<int> awardData = [], rewardPoint = [], rewardID = [], num = [];
}

public sealed class ZERER_HuntingGiftInfo : TConfigList<ZERER_HuntingGiftInfoItem>;

public sealed class ZERER_HuntingGiftInfoItem : ConfigRowAutoParse
{
    public int betValue;
}

/// Named numbers and lists that concern the whole game.
public sealed class ZERER_ConfigWorldParamInfo : TConfigList<ZERER_ConfigWorldParamInfoItem>
{
    readonly Dictionary<string, ZERER_ConfigWorldParamInfoItem> mWorldParamInfo = [];

    protected override void LoadContentEnd() => Unique(mWorldParamInfo, row => row.key);

    public ZERER_ConfigWorldParamInfoItem? GetKeyValue(string key) => mWorldParamInfo.GetValueOrDefault(key);
}

public sealed class ZERER_ConfigWorldParamInfoItem : ConfigRowAutoParse
{
    public string key = "";
    public StringList value = new();
    public int index;

    public override void Parse(CSV csv, int line)
    {
        csv.GetRowValue(line, "key", out key);
        csv.GetRowValue(line, "value", out value);
    }
}
