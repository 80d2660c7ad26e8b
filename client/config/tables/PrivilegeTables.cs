using System.Globalization;

namespace Client;

/// The VIP levels, lowest first, and the recharge that each needs.
public sealed class ZERER_ConfigVipInfo : TConfigList<ZERER_ConfigVipInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigVipInfoItem> m_dicVipInfo = [];

    protected override void LoadContentEnd() => Unique(m_dicVipInfo, row => row.level);

    public bool IsMaxLevel(int level) => values.Count == 0 || level >= values[^1].level;
    public int GetCrgeNum(int level) => m_dicVipInfo.GetValueOrDefault(level)?.crgeNum ?? 0;
}

public sealed class ZERER_ConfigVipInfoItem : ConfigRowAutoParse
{
    public int level, crgeNum;
}

public sealed class ZERER_ConfigPrivilegeInfo : TConfigList<ZERER_ConfigPrivilegeInfoItem>;

public sealed class ZERER_ConfigPrivilegeInfoItem : ConfigRowAutoParse
{
    public StringList sourceId = new();
    public string desc = "", helpdesc = "";
}

public sealed class ZERER_ConfigPrivilegeSource : TConfigList<ZERER_ConfigPrivilegeSourceItem>;

public sealed class ZERER_ConfigPrivilegeSourceItem : ConfigRowAutoParse
{
    public int functionId;
    public string desc = "";
}

public sealed class ZERER_ConfigPrivilegePackageInfo : TConfigList<ZERER_ConfigPrivilegePackageInfoItem>
{
    const int SpecialWeapon = 6;

    readonly Dictionary<int, ZERER_ConfigPrivilegePackageInfoItem> m_dicPackInfo = [];
    readonly Dictionary<int, List<List<long>>> m_dicAwardParam = [];

    protected override void LoadContentEnd()
    {
        m_dicPackInfo.Clear();
        m_dicAwardParam.Clear();
        foreach (var row in values)
        {
            AddUnique(m_dicPackInfo, row.vipId, row);
            m_dicAwardParam[row.vipId] = [.. row.awardParamList.variables.Select(token => Numbers(token.content)).OfType<List<long>>()];
        }
    }

    /// None where any part is no number.
    static List<long>? Numbers(string token)
    {
        var numbers = new List<long>();
        foreach (var part in token.Split('-'))
            if (long.TryParse(part, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number)) numbers.Add(number);
            else return null;
        return numbers;
    }

    public ZERER_ConfigPrivilegePackageInfoItem? GetPrivilegePackageInfoItem(int vipId) => m_dicPackInfo.GetValueOrDefault(vipId);
    public List<int> GetAwardList(int vipId) => GetPrivilegePackageInfoItem(vipId)?.awardIdList ?? [];
    public List<int> GetVipAwardList(int vipId) => GetPrivilegePackageInfoItem(vipId)?.vipAwardIdList ?? [];
    public List<long>? GetAwardParams(int vipId, int curAwardIndex) => m_dicAwardParam.GetValueOrDefault(vipId)?.ElementAtOrDefault(curAwardIndex);
    public int GetBoxItemId(int vipId) => GetPrivilegePackageInfoItem(vipId)?.boxItemId ?? 0;
    public int GetBoxItemIcon(int vipId) => GetPrivilegePackageInfoItem(vipId)?.boxIconIndex ?? 0;

    /// The weapon that the level gives, 0 for none.
    public long HaveSpecialWeapon(int vipId) => GetAwardParams(vipId, GetAwardList(vipId).IndexOf(SpecialWeapon)) is [_, var weapon, ..] ? weapon : 0;

    /// How many levels up to this one grant each function.
    public Dictionary<int, int> GetPrivilege(int nowLevel)
    {
        var granted = new Dictionary<int, int>();
        foreach (var row in m_dicPackInfo.Values.Where(row => row.vipId >= 1 && row.vipId <= nowLevel))
            foreach (var function in row.vipFuncIds)
                if (function != 0) granted[function] = granted.GetValueOrDefault(function) + 1;
        return granted;
    }

    /// The levels whose package is a part of a suit.
    public List<int> GetHaveSuitPartLevel() => [.. from row in values where row.btnDescribe != "" select row.vipId];

    /// Counted from 1; 0 for a level without one.
    public int GetSuitPartIndex(int id) => GetHaveSuitPartLevel().IndexOf(id) + 1;
}

public sealed class ZERER_ConfigPrivilegePackageInfoItem : ConfigRowAutoParse
{
    public int vipId, boxItemId, boxIconIndex, boxMaxCoinNum;
    public List<int> awardIdList = []; // 6: the special weapon
    public StringList awardParamList = new();
    public List<int> vipFuncIds = [], vipAwardIdList = [];
    public ConfigMaterialList itemAwardList = new();
    public StringList privilegeDescribeType = new(), privilegeDescribe = new(), middleShowType = new(), middleShowID = new();
    public StringList middleShowDescribe = new();
    public string btnDescribe = "";
}

public sealed class ZERER_ConfigPrivilegePackageBoxInfo : TConfigList<ZERER_ConfigPrivilegePackageBoxInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigPrivilegePackageBoxInfoItem> m_dicPackBoxInfo = [];

    protected override void LoadContentEnd() => Unique(m_dicPackBoxInfo, row => row.boxId);

    public string? GetBoxName(int boxId) => m_dicPackBoxInfo.GetValueOrDefault(boxId)?.boxName;
}

public sealed class ZERER_ConfigPrivilegePackageBoxInfoItem : ConfigRowAutoParse
{
    public int boxId;
    public string boxName = "";
}

public sealed class ZERER_ConfigPrivilegePackageAwardInfo : TConfigList<ZERER_ConfigPrivilegePackageAwardInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigPrivilegePackageAwardInfoItem> m_dicPackAwardInfo = [];

    protected override void LoadContentEnd() => Unique(m_dicPackAwardInfo, row => row.awardId);

    public ZERER_ConfigPrivilegePackageAwardInfoItem? GetAwardItem(int awardId) => m_dicPackAwardInfo.GetValueOrDefault(awardId);
}

public sealed class ZERER_ConfigPrivilegePackageAwardInfoItem : ConfigRowAutoParse
{
    public int awardId;
    public string awardDes = "", privilegeIcon = "";
}
