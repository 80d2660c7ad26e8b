namespace Client;

/// What a player gains with each level.
public sealed class ZERER_ConfigLevelUpInfo : TConfigList<ZERER_ConfigLevelUpInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigLevelUpInfoItem> m_dicLevelUpInfo = [];

    protected override void LoadContentEnd() => Unique(m_dicLevelUpInfo, row => row.level);

    public long GetLevelUpExp(int level) => m_dicLevelUpInfo.GetValueOrDefault(level)?.levelUpExp ?? long.MaxValue;
    public int GetMaxLevel() => values.Select(row => row.level).DefaultIfEmpty().Max();
    public bool HasBetReward(int level) => values.Exists(row => row.level >= level && row.HasBetMainReward());
    public Dictionary<int, ZERER_ConfigLevelUpInfoItem> GetLevelUpDict() => new(m_dicLevelUpInfo);

    /// The highest bet that the levels below brought.
    public int GetPreviousBet(int curLevel) => values.TakeWhile(row => row.level + 1 < curLevel).Select(row => row.GetMainRewardBet()).Append(1).Max();
}

public sealed class ZERER_ConfigLevelUpInfoItem : ConfigRowAutoParse
{
    public int level;
    public long levelUpExp;
    public StringList mainRewardType = new(); // 1 bet, 2 item, 3 function
    public StringList mainReward = new();
    public KeyValueList subRewardList = new();
    public int preview;

    const int Bet = 1, Item = 2, Function = 3;

    IEnumerable<StringVariable> Rewards(int type) => mainReward.variables.Where((_, i) => mainRewardType.At(i)?.intValue == type);

    public bool HasBetMainReward() => Rewards(Bet).Any();
    public int GetMainRewardBet() => Rewards(Bet).FirstOrDefault()?.intValue ?? 0;
    public bool HasNormalMainReward() => Rewards(Item).Any();

    /// Item and count.
    public int[] GetMainRewardNormal() => Rewards(Item).FirstOrDefault()?.stringArrayValue is [var item, var count] ? [CellText.Int(item), CountOf(count)] : [0, 0];

    public List<ZERER_ConfigFunctionUnlockItem> GetMainRewardFunction() =>
        [.. Rewards(Function).Select(reward => ZERER_Config.Get()?.functionUnlock.Find(reward.intValue)).OfType<ZERER_ConfigFunctionUnlockItem>()];

    public List<int[]> GetSubRewards()
    {
        List<int[]> rewards = [];
        foreach (var (item, count) in subRewardList.values) rewards.Add([CellText.Int(item), CountOf(count.content)]);
        return rewards;
    }

    static int CountOf(string count) => count == "MAX" ? int.MaxValue : CellText.Int(count);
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

/// The season's tasks: a few lines of them, one task of a line after the other.
public sealed class ZERER_ConfigRevelationTaskInfo : TConfigList<ZERER_ConfigRevelationTaskInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigRevelationTaskInfoItem> m_revelationTaskInfoDic = [];
    readonly Dictionary<int, List<int>> m_dicRevelationTaskParam = [];
    readonly Dictionary<int, int> m_dicRevelationTaskLineLength = [];

    protected override void LoadContentEnd()
    {
        m_dicRevelationTaskLineLength.Clear();
        foreach (var row in EachUnique(m_revelationTaskInfoDic, row => row.id))
        {
            m_dicRevelationTaskLineLength[row.taskLine] = m_dicRevelationTaskLineLength.GetValueOrDefault(row.taskLine) + 1;
            m_dicRevelationTaskParam[row.id] = row.taskParam.Ints();
        }
    }

    public int GetRevelationTaskLineLength(int revelationTaskLine) => m_dicRevelationTaskLineLength.GetValueOrDefault(revelationTaskLine);
    public List<int> GetRevelationTaskParam(int revelationTaskId) => m_dicRevelationTaskParam.GetValueOrDefault(revelationTaskId) ?? [];

    /// Where a line stands once its task is done. At its end it stays, begins anew or goes on counting, as the world's parameters say.
    public int GetRevelationNextTaskLineIndex(int taskLine, int taskLineIndex)
    {
        const int Stay = 0, StayToo = 1, BeginAnew = 2;
        var length = GetRevelationTaskLineLength(taskLine);
        if (taskLineIndex < length) return taskLineIndex + 1;
        return ZERER_Config.Get()?.worldparamInfo.GetKeyValue("revelationTask")?.value.At(taskLine)?.intValue switch
        {
            Stay or StayToo => length - 1,
            BeginAnew => 0,
            _ => taskLineIndex + 1,
        };
    }

    /// The line's present task, when the local player is far enough for it; past its end a line stays at its last task.
    public RevelationTaskInfoVo? GetRevelationTaskInfoByRevelationLevel(int taskLine, int taskLineIndex)
    {
        var length = GetRevelationTaskLineLength(taskLine);
        if (taskLineIndex < 0 || length == 0 || GDUtil.myPlayerNode is not { m_userRevelation: { } season } player) return null;
        var wanted = Math.Min(taskLineIndex, length - 1);
        var row = values.Find(row => row.taskLine == taskLine && row.taskLineIndex == wanted
            && row.revelationLevel <= season.iLevelNum && row.taskVIP <= player.m_iVipLev && row.roleLevel <= player.m_iCurExpLevel);
        return row == null ? null : new RevelationTaskInfoVo { revelationTaskInfo = row, revelationTaskParam = GetRevelationTaskParam(row.id), revelationTaskLineLength = length };
    }

    /// How far the player has come on each line, from line 0 on.
    public Dictionary<int, RevelationTaskInfoVo> GetRevelationTaskInfoListByRevelationLevel(List<int> taskLineIndex)
    {
        var tasks = new Dictionary<int, RevelationTaskInfoVo>();
        for (var line = 0; line < taskLineIndex.Count; line++)
            if (GetRevelationTaskInfoByRevelationLevel(line, taskLineIndex[line]) is { } task) tasks[line] = task;
        return tasks;
    }
}

public sealed class RevelationTaskInfoVo
{
    public required ZERER_ConfigRevelationTaskInfoItem revelationTaskInfo;
    /// The first is how much has to be done.
    public required List<int> revelationTaskParam;
    public required int revelationTaskLineLength;
}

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

public sealed class ZERER_ConfigRevelationLevelInfo : TConfigList<ZERER_ConfigRevelationLevelInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigRevelationLevelInfoItem> m_revelationLevelInfoDic = [];

    protected override void LoadContentEnd() => Unique(m_revelationLevelInfoDic, row => row.level);

    ZERER_ConfigRevelationLevelInfoItem? Of(int level) => m_revelationLevelInfoDic.GetValueOrDefault(level);

    public int GetRevelationLevelNeedExp(int revelationLevel) => Of(revelationLevel)?.needExp ?? int.MaxValue;
    public string GetRevelationLevelFuncName(int revelationLevel) => Of(revelationLevel)?.funcName ?? "";
    public List<int> GetRevelationRewardPoint(int revelationLevel) => Of(revelationLevel)?.rewardPoint ?? [];
    public Dictionary<int, ZERER_ConfigRevelationLevelInfoItem> GetRevelationLevelInfoDic() => m_revelationLevelInfoDic;
    public int GetRevelationMaxLevel() => values.Count;
}

public sealed class ZERER_ConfigRevelationLevelInfoItem : ConfigRowAutoParse
{
    public int level, needExp, awardType;
    public string funcName = "";
    public int vipUnlock;
    public List<int> awardData = [], rewardPoint = [], rewardID = [], num = [];
}

public sealed class ZERER_HuntingGiftInfo : TConfigList<ZERER_HuntingGiftInfoItem>
{
    readonly HashSet<int> bets = [];

    protected override void LoadContentEnd()
    {
        bets.Clear();
        bets.UnionWith(values.Select(row => row.betValue));
    }

    /// Whether the gift can be had at this bet.
    public bool GetIsActive(int bet) => bets.Contains(bet);
}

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
