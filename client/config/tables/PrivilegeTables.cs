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

public sealed class ZERER_ConfigPrivilegePackageInfo : TConfigList<ZERER_ConfigPrivilegePackageInfoItem>;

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

public sealed class ZERER_ConfigPrivilegePackageBoxInfo : TConfigList<ZERER_ConfigPrivilegePackageBoxInfoItem>;

public sealed class ZERER_ConfigPrivilegePackageBoxInfoItem : ConfigRowAutoParse
{
    public int boxId;
    public string boxName = "";
}

public sealed class ZERER_ConfigPrivilegePackageAwardInfo : TConfigList<ZERER_ConfigPrivilegePackageAwardInfoItem>;

public sealed class ZERER_ConfigPrivilegePackageAwardInfoItem : ConfigRowAutoParse
{
    public int awardId;
    public string awardDes = "", privilegeIcon = "";
}
