namespace Client;

public sealed class ZERER_ConfigPropInfo : TConfigList<ZERER_ConfigPropInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigPropInfoItem> m_dicPropInfo = [];

    protected override void LoadContentEnd() => Unique(m_dicPropInfo, row => row.prop_id);

    ZERER_ConfigPropInfoItem? Of(int propID) => m_dicPropInfo.GetValueOrDefault(propID);

    public bool HasProp(int propID) => Of(propID) != null;
    public int GetPropUseCDTime(int propID) => Of(propID)?.use_cd_time ?? -1;
    public string GetPropName(int propID) => Of(propID)?.one ?? "";
    public int GetPropMaxNum(int propID) => Of(propID)?.max_num ?? 0;
    internal int GetDropDelay(int propID) => Of(propID)?.drop_delay ?? 0;
    public int GetPropLv(int propID) => Of(propID)?.prop_lv ?? 0;
    public string GetPropDes(int propID) => Of(propID)?.three ?? "暂无描述";
    public string GetSkillDesString(int propID) => Of(propID)?.five.Lines() is { Length: > 0 } lines ? lines : $"{propID}";
    public bool IsPropBagTypeFit(int propId, int bagType) => Of(propId)?.bag_type == bagType;
    public List<int> GetPropSource(int propId) => Of(propId)?.GetPropSource() ?? [];

    /// 0 or less: every tab.
    public List<ZERER_ConfigPropInfoItem> GetPropInfoItemsByBagType(int iBagType) => values.FindAll(row => iBagType >= 1 ? row.bag_type == iBagType : row.bag_type >= 0);
    public List<ZERER_ConfigPropInfoItem> GetCanSavePropInfo() => values.FindAll(row => row is { warehouse_type: 1, bag_type: >= 0 });
}

/// What kind of thing an item is.
public abstract class ItemRow : ConfigRowAutoParse
{
    public int itemType;

    public bool ItemIsHeroOrHeroDebris() => itemType is 1 or 2;
    public bool ItemIsWeaponOrWeaponDebris() => itemType is 3 or 4;
    public bool ItemIsPyxOrPyxDebris() => itemType is 5 or 6;
    public bool ItemIsPetOrPetDebris() => itemType is 7 or 8;
    public bool ItemIsWingOrWingDebris() => itemType == 9;
    public bool ItemIsTitle() => itemType == 11;
    public bool ItemIsHead() => itemType == 12;
}

public sealed class ZERER_ConfigPropInfoItem : ItemRow
{
    public int prop_id, prop_type, max_num, in_pack;
    public StringList operations = new();
    public int use_cd_time;
    public string one = "", two = "", three = "", four = "";
    public StringList five = new();
    public string prompt = "";
    public int bag_type, bag_decompose;
    public StringList bag_use = new();
    public int prop_lv;
    public int warehouse_type; // 1: can be stored
    public int warehouse_base;
    public StringList propSource = new();
    public int drop_delay; // milliseconds until a drop flies to its seat
    public int made, sellPrice;
    public StringVariable exchangeItem = new();

    public List<int> GetPropSource() => propSource.Ints();
}

/// The skill that using a prop triggers.
public sealed class ZERER_ConfigPropSkillInfo : TConfigList<ZERER_ConfigPropSkillInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigPropSkillInfoItem> m_dicPropSkillInfo = [];

    protected override void LoadContentEnd() => Unique(m_dicPropSkillInfo, row => row.propId);

    public int GetSkillIndexByPropId(int propID) => m_dicPropSkillInfo.GetValueOrDefault(propID)?.skillIndex ?? 0;
}

public sealed class ZERER_ConfigPropSkillInfoItem : ConfigRowAutoParse
{
    public int propId;
    public string name = "", desc = "";
    public int skillIndex;
}

public sealed class ZERER_ConfigPropTipsItemInfo : TConfigList<ZERER_ConfigPropTipsItem>
{
    public readonly Dictionary<int, ZERER_ConfigPropTipsItem> m_dicPropInfo = [];

    protected override void LoadContentEnd() => Unique(m_dicPropInfo, row => row.prop_id);
}

public sealed class ZERER_ConfigPropTipsItem : ItemRow
{
    public int prop_id;
    public string one = "";
    public int made;
}

/// How many of one prop make how many of another.
public sealed class ZERER_ConversionInfo : TConfigList<ZERER_ConversionInfoItem>
{
    /// The last of several ways to make it.
    public ZERER_ConversionInfoItem? TargetFindId(int itemId) => values.FindLast(row => row.target.variables[0].intArr[0] == itemId);
}

public sealed class ZERER_ConversionInfoItem : ConfigRowAutoParse
{
    public StringList consume = new(); // "item-count"
    public StringList target = new(); // "item-count"
    public int maxNum;

    public int NeedConversionCount(int needCount) => (int)Math.Ceiling(needCount / (double)target.variables[0].intArr[1]);
    public int NeedConversionConsumeCount(int needCount) => NeedConversionCount(needCount) * consume.variables[0].intArr[1];
}

/// The lottery levels of a room.
public sealed class ZERER_ConfigLotteryInfo : TConfigList<ZERER_ConfigLotteryInfoItem>
{
    readonly Dictionary<int, Dictionary<int, ZERER_ConfigLotteryInfoItem>> m_dicLotteryInfos = [];
    int m_iMaxLev;

    protected override void LoadContentEnd()
    {
        m_dicLotteryInfos.Clear();
        m_iMaxLev = 0;
        foreach (var row in values)
        {
            if (!m_dicLotteryInfos.TryGetValue(row.room_id, out var levels)) m_dicLotteryInfos[row.room_id] = levels = [];
            AddUnique(levels, row.lottery_levl, row);
            m_iMaxLev = Math.Max(m_iMaxLev, row.lottery_levl);
        }
    }

    public ZERER_ConfigLotteryInfoItem? GetLotteryInfoItem(int roomId, int iLevl) => m_dicLotteryInfos.GetValueOrDefault(roomId)?.GetValueOrDefault(iLevl);
    public int GetLevNeedGoldNum(int roomId, int iLevel) => GetLotteryInfoItem(roomId, iLevel)?.need_gold_num ?? 0;
    public int GetMaxLev() => m_iMaxLev;

    /// The last level before the first one that needs more gold.
    public int GetCurLotteryLev(int roomId, long iCurGoldNum) => m_dicLotteryInfos.GetValueOrDefault(roomId)?.Values
        .TakeWhile(row => iCurGoldNum >= row.need_gold_num).LastOrDefault()?.lottery_levl ?? 1;
}

public sealed class ZERER_ConfigLotteryInfoItem : ConfigRowAutoParse
{
    public int room_id, lottery_levl, need_gold_num;
    public StringList props_name = new(), props_id = new(), props_num = new();

    public string GetPropName(int iIndex) => props_name.At(iIndex)?.content ?? "";
    public int GetPropID(int iIndex) => props_id.At(iIndex)?.intValue ?? -1;
    public int GetPropNum(int iIndex) => props_num.At(iIndex)?.intValue ?? 0;
}
