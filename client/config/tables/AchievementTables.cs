namespace Client;

public sealed class ZERER_ConfigAchievementInfo : BinaryConfig<ZERER_ConfigAchievementInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigAchievementInfoItem> m_dicAchievementInfoItem = [];
    readonly Dictionary<int, Dictionary<int, List<int>>> m_dicItemIds = [];                             // main group, sub group
    readonly Dictionary<(int Main, int Sub, int Item), ZERER_ConfigAchievementInfoItem> m_dicDataIndexIds = [];
    readonly Dictionary<int, string> mainNames = [];
    readonly Dictionary<(int Main, int Sub), string> subNames = [];

    protected override void LoadContentEnd()
    {
        m_dicAchievementInfoItem.Clear();
        m_dicItemIds.Clear();
        m_dicDataIndexIds.Clear();
        mainNames.Clear();
        subNames.Clear();
        foreach (var row in values)
        {
            AddUnique(m_dicAchievementInfoItem, row.dataIndex, row);
            if (!m_dicItemIds.TryGetValue(row.mainGroupId, out var groups)) m_dicItemIds[row.mainGroupId] = groups = [];
            if (!groups.TryGetValue(row.subGroupId, out var items)) groups[row.subGroupId] = items = [];
            if (m_dicDataIndexIds.TryAdd((row.mainGroupId, row.subGroupId, row.itemId), row)) items.Add(row.itemId);
            mainNames.TryAdd(row.mainGroupId, row.mainGroupName);
            subNames.TryAdd((row.mainGroupId, row.subGroupId), row.subGroupName);
        }
    }

    public List<int> GetMainGroupIds() => [.. m_dicItemIds.Keys];
    public List<int>? GetSubGroupIds(int mainGroupId) => m_dicItemIds.TryGetValue(mainGroupId, out var groups) ? [.. groups.Keys.Order()] : null;
    public List<int>? GetItemIds(int mainGroupId, int subGroupId) => m_dicItemIds.GetValueOrDefault(mainGroupId)?.GetValueOrDefault(subGroupId);

    public string GetMainGroupName(int mainGroupId) => mainNames.GetValueOrDefault(mainGroupId, "");
    public string GetSubGroupName(int mainGroupId, int subGroupId) => subNames.GetValueOrDefault((mainGroupId, subGroupId), "");

    public ZERER_ConfigAchievementInfoItem? GetAchInfo(int mainGroupId, int subGroupId, int itemId) => m_dicDataIndexIds.GetValueOrDefault((mainGroupId, subGroupId, itemId));
    public ZERER_ConfigAchievementInfoItem? GetAchInfoByDataIndex(int dataIndex) => m_dicAchievementInfoItem.GetValueOrDefault(dataIndex);
    public int GetDataIndex(int mainGroupId, int subGroupId, int itemId) => GetAchInfo(mainGroupId, subGroupId, itemId)?.dataIndex ?? 0;
}

public sealed class ZERER_ConfigAchievementInfoItem : ConfigBinaryParse
{
    public int mainGroupId, subGroupId, itemId, type, dataIndex;
    public StringList point = new(), targetNum = new(), awardId = new(), awardNum = new(), des = new();
    public string mainGroupName = "", subGroupName = "", name = "";
}

/// The awards for reaching a number of achievement points.
public sealed class ZERER_ConfigAchievementStepInfo : TConfigList<ZERER_ConfigAchievementStepInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigAchievementStepInfoItem> m_dicAchievementStepInfoItem = [];

    protected override void LoadContentEnd() => Unique(m_dicAchievementStepInfoItem, row => row.stepId);

    ZERER_ConfigAchievementStepInfoItem? Of(int iStepId) => m_dicAchievementStepInfoItem.GetValueOrDefault(iStepId);

    /// The lowest step that needs so many points or more, or else the last one.
    public int GetStepId(int iStepPoint) =>
        values.Find(row => row.stepPoint >= iStepPoint ? !(Of(row.stepId - 1)?.stepPoint >= iStepPoint) : Of(row.stepId + 1) is null)?.stepId ?? 0;

    public int GetStepPoint(int iStepId) => Of(iStepId)?.stepPoint ?? 0;
    public int GetAwardDesType(int iStepId) => Of(iStepId)?.awardDesType ?? 0;
    public List<StringVariable>? GetAwardId(int iStepId) => Of(iStepId)?.awardId.variables;
    public List<StringVariable>? GetAwardNum(int iStepId) => Of(iStepId)?.awardNum.variables;
    public List<StringVariable>? GetAwardDes1(int iStepId) => Of(iStepId)?.awardDes1.variables;
    public List<StringVariable>? GetAwardDes2(int iStepId) => Of(iStepId)?.awardDes2.variables;
}

public sealed class ZERER_ConfigAchievementStepInfoItem : ConfigRowAutoParse
{
    public int stepId, stepPoint;
    public StringList awardId = new();
    public StringList awardNum = new(); // for the award at the same place
    public int awardDesType;
    public StringList awardDes1 = new(), awardDes2 = new();
}

/// The titles, in the order of their levels, and the effects that they add.
public sealed class ZERER_ConfigAchievementTitleInfo : TConfigList<ZERER_ConfigAchievementTitleInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigAchievementTitleInfoItem> m_dicAchievementTitleInfoItem = [];
    readonly Dictionary<int, List<int>> m_dicAwardIds = [], m_dicEffects = [];
    readonly Dictionary<int, List<StringVariable>> m_dicAwardNums = [];
    readonly Dictionary<int, Dictionary<int, int>> m_dicPropLevels = [];
    readonly List<int> m_lisPropertyAddOrder = [];
    Dictionary<int, int> m_dicLastPropLevels = [];

    protected override void LoadContentEnd()
    {
        foreach (var row in EachUnique(m_dicAchievementTitleInfoItem, row => row.id, row => row.id != 0))
        {
            int level = row.id;
            if (row.levelReward.variables.Count > 0) m_dicAwardIds[level] = [.. row.levelReward.variables.Select(award => award.intValue)];
            m_dicAwardNums[level] = row.num.variables;
            m_dicEffects[level] = [.. row.generalEffect.variables.Select(effect => effect.intValue).Where(effect => effect > 0)];

            var levels = m_dicEffects[level].Distinct().ToDictionary(effect => effect, _ => 1);
            m_lisPropertyAddOrder.AddRange(levels.Keys.Except(m_lisPropertyAddOrder).ToArray());
            AddPropertyLevel(levels, m_dicLastPropLevels);
            m_dicPropLevels[level] = m_dicLastPropLevels = levels;
        }
    }

    public ZERER_ConfigAchievementTitleInfoItem? GetTitleInfo(int infoId) => m_dicAchievementTitleInfoItem.GetValueOrDefault(infoId);
    public List<int>? GetAwardIds(int infoId) => m_dicAwardIds.GetValueOrDefault(infoId);
    public List<StringVariable>? GetAwardNums(int infoId) => m_dicAwardNums.GetValueOrDefault(infoId);
    public List<int>? GetEffects(int infoId) => m_dicEffects.GetValueOrDefault(infoId);
    public int GetAwardCount() => m_dicAwardIds.Count;
    public int GetInfoCount() => m_dicAchievementTitleInfoItem.Count;

    /// The next level that brings an award; 0 when there is none.
    public int GetNextExtraAwardLevel(int level)
    {
        while (++level <= GetInfoCount())
            if (m_dicAwardIds.ContainsKey(level)) return level;
        return 0;
    }

    /// How often each effect was granted up to this level.
    public Dictionary<int, int>? GetPropertyLevel(int level) => m_dicPropLevels.GetValueOrDefault(level);
    public bool GetNextLevelPropertyUpdate(int level, int propertyId) => m_dicEffects.GetValueOrDefault(level + 1)?.Contains(propertyId) == true;
    public List<int> GetPropertyOrderList() => m_lisPropertyAddOrder;

    public void AddPropertyLevel(Dictionary<int, int> nowDic, Dictionary<int, int> lastDic)
    {
        foreach (var (effect, level) in lastDic) nowDic[effect] = nowDic.GetValueOrDefault(effect) + level;
    }
}

public sealed class ZERER_ConfigAchievementTitleInfoItem : ConfigRowAutoParse
{
    public string name = "";
    public int point;
    public StringList generalEffect = new(); // an effect counts once a level, however often it stands here
    public StringList levelReward = new();
    public StringList num = new(); // for the reward at the same place
    public string icon = "";
}

public sealed class ZERER_ConfigAchiCardAtt : TConfigList<ZERER_ConfigAchiCardAttItem>
{
    readonly Dictionary<int, ZERER_ConfigAchiCardAttItem> m_dicAchiCardAtts = [];

    protected override void LoadContentEnd() => FirstWins(m_dicAchiCardAtts, row => row.cardid);

    public ZERER_ConfigAchiCardAttItem? getAchiCardAttItem(int cardId) => m_dicAchiCardAtts.GetValueOrDefault(cardId);
}

public sealed class ZERER_ConfigAchiCardAttItem : ConfigRowAutoParse
{
    public int cardid;
    public string name = "", desc = "";
    public int showMonsterId, show;
}

public sealed class ZERER_ConfigAchiCardLevelUp : BinaryConfig<ZERER_ConfigAchiCardLevelUpItem>
{
    /// Card, then level.
    readonly Dictionary<int, Dictionary<int, ZERER_ConfigAchiCardLevelUpItem>> m_dicAchiCardLevelUps = [];

    protected override void LoadContentEnd()
    {
        m_dicAchiCardLevelUps.Clear();
        foreach (var row in values)
        {
            if (!m_dicAchiCardLevelUps.TryGetValue(row.cardid, out var levels)) m_dicAchiCardLevelUps[row.cardid] = levels = [];
            levels.TryAdd(row.level, row);
        }
    }

    public List<ZERER_ConfigAchiCardLevelUpItem> getAchievementCardList() => values;
    public Dictionary<int, Dictionary<int, ZERER_ConfigAchiCardLevelUpItem>> getAchievementCardDic() => m_dicAchiCardLevelUps;
}

public sealed class ZERER_ConfigAchiCardLevelUpItem : ConfigBinaryParse
{
    public int cardid, level, num;
    public StringList reward = new(), rewardNum = new();
    public int achievementPoint;
}
