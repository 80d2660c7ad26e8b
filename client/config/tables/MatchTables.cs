namespace Client;

/// The rules of the match; only the first row counts.
public sealed class ZERER_ConfigMatchConfigInfo : TConfigList<ZERER_ConfigMatchConfigItem>
{
    public ZERER_ConfigMatchConfigItem m_matchConfAttribute = new();

    protected override void LoadContentEnd() => m_matchConfAttribute = values.FirstOrDefault(m_matchConfAttribute);

    public ZERER_ConfigMatchConfigItem GetMatchConfig() => m_matchConfAttribute;
}

public sealed class ZERER_ConfigMatchConfigItem : ConfigRowAutoParse
{
    public int m_iMinLevel, m_iMinVip, m_iMinBet, m_iMaxSignUpCount, m_iInitRedGemCost, m_iRedGemAddOnce, m_iMaxRedGemCost;
    public int m_iMaxShotNum, m_iRedGemAward;
    public string m_szOpenTime = "";
    public int m_iSignScoreAddOnce, m_iMaxSignScoreAdd, m_iMatchChangeBetMin, m_iMinSignMoney, m_iFirstRedGemAwardPoint;
    public List<int> m_lisOpenRoom = [];
}

/// What a privilege adds in the match; only the first row counts.
public sealed class ZERER_ConfigMatchPrivilegeInfo : TConfigList<ZERER_ConfigMatchPrivilegeItem>
{
    public ZERER_ConfigMatchPrivilegeItem m_matchPrivilege = new();

    protected override void LoadContentEnd() => m_matchPrivilege = values.FirstOrDefault(m_matchPrivilege);

    public ZERER_ConfigMatchPrivilegeItem GetMatchPrivilege() => m_matchPrivilege;
}

public sealed class ZERER_ConfigMatchPrivilegeItem : ConfigRowAutoParse
{
    public int m_iMinBetAdd, m_iPerBetAdd, m_iPerAdd, m_iMaxAdd;
}

public sealed class ZERER_ConfigMatchAwardInfo : RankAwards<ZERER_ConfigMatchAwardItem>
{
    public List<ZERER_ConfigMatchAwardItem> GetAwardList() => Awards;
    public ZERER_ConfigMatchAwardItem? GetAwardByRank(int rank) => ForRank(rank);
}

/// Awards by rank, for every agent or for one.
public abstract class RankAwards<T> : TConfigList<T> where T : RankAward, new()
{
    protected List<T> Awards = [];

    protected override void LoadContentEnd() => Awards = [.. values];

    protected T? ForRank(int rank) => Awards.Find(row => row.LastRank >= rank);

    /// Leaves what is for the present agent. What goes is gone: a second call can only take away more.
    public void ReflashConfig() => Awards = [.. Awards.Where(row => row.m_agentType == -1 || row.m_agentType == ZERER_GlobalData.g_matchAgentType).OrderBy(row => row.LastRank)];
}

public abstract class RankAward : ConfigRowAutoParse
{
    public int m_agentType; // -1: every agent

    /// The last one that still gets it.
    internal abstract int LastRank { get; }
}

public sealed class ZERER_ConfigMatchAwardItem : RankAward
{
    internal override int LastRank => m_iLastRank;
    public int m_iOrder, m_iAwardType, m_iLastRank;
    public int real_num;
    public int m_szAwardDescribe; // the id of a text
}

public sealed class ZERER_ConfigMatchWeekAwardInfo : RankAwards<ZERER_ConfigMatchWeekAwardItem>
{
    public List<ZERER_ConfigMatchWeekAwardItem> GetMatchWeekAwardConfig() => Awards;
    public ZERER_ConfigMatchWeekAwardItem? GetWeekAwardInfoByRank(int rank) => ForRank(rank);
}

public sealed class ZERER_ConfigMatchWeekAwardItem : RankAward
{
    internal override int LastRank => m_rank;
    public int m_rank;
    public List<int> m_awardType = [];
    public List<int> m_awardNum = []; // for the award at the same place
    public int m_realNum;
}

/// The rules of the dread-lord event; only the first row counts.
public sealed class ZERER_ConfigDreadLordConfigInfo : TConfigList<ZERER_ConfigDreadLordConfigItem>
{
    readonly ZERER_ConfigDreadLordConfigItem none = new();

    public ZERER_ConfigDreadLordConfigItem GetDreadLordConfig() => values.FirstOrDefault() ?? none;

    public int GetVipScorePercent(int vipLevel)
    {
        var rules = GetDreadLordConfig();
        return rules.vipLevels.Zip(rules.vipScorePercent).TakeWhile(step => step.First <= vipLevel).LastOrDefault().Second;
    }
}

public sealed class ZERER_ConfigDreadLordConfigItem : ConfigRowAutoParse
{
    public int m_iMinBet, m_iMaxShotNum;
    public string m_szOpenTime = "";
    public List<int> vipLevels = [];
    public List<int> vipScorePercent = []; // for the VIP level at the same place
    public int m_iMinSignMoney;
}

public sealed class ZERER_ConfigDreadLordSignUpInfo : TConfigList<ZERER_ConfigDreadLordSignUpItem>
{
    public List<ZERER_ConfigDreadLordSignUpItem> GetSignUpConfig() => values;
    public ZERER_ConfigDreadLordSignUpItem? GetConfigByLevel(int level) => values.Find(row => row.m_iLevel == level);
    public ZERER_ConfigDreadLordSignUpItem? GetConfigByBet(int bet) => values.Find(row => row.m_iGunBet == bet);
}

public sealed class ZERER_ConfigDreadLordSignUpItem : ConfigRowAutoParse
{
    public int m_iLevel, m_iSingleSkillCost, m_iPointBet, m_iGunBet, m_iSignUpGoldLimit;
}

public sealed class ZERER_ConfigDreadLordAwardInfo : TConfigList<ZERER_ConfigDreadLordAwardItem>
{
    List<ZERER_ConfigDreadLordAwardItem> m_listDayAward = [], m_listWeekAward = [];

    protected override void LoadContentEnd()
    {
        m_listDayAward = values.FindAll(row => row.m_iIsWeekAward != 1);
        m_listWeekAward = values.FindAll(row => row.m_iIsWeekAward == 1);
    }

    public List<ZERER_ConfigDreadLordAwardItem> GetDayAwardList() => m_listDayAward;
    public List<ZERER_ConfigDreadLordAwardItem> GetWeekAwardList() => m_listWeekAward;
    public ZERER_ConfigDreadLordAwardItem? GetDayAwardByRank(int rank) => m_listDayAward.Find(row => row.m_iLastRank >= rank);
    public ZERER_ConfigDreadLordAwardItem? GetWeekAwardByRank(int rank) => m_listWeekAward.Find(row => row.m_iLastRank >= rank);
}

public sealed class ZERER_ConfigDreadLordAwardItem : ConfigRowAutoParse
{
    public int m_iOrder;
    public int m_iIsWeekAward; // else of the day
    public int m_iAwardId, m_iAwardNum;
    public int m_iLastRank; // the lowest rank that still gets it
}
