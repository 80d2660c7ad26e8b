namespace Client;

public sealed class ZERER_ConfigPropInfo : TConfigList<ZERER_ConfigPropInfoItem>;

public sealed class ZERER_ConfigPropInfoItem : ConfigRowAutoParse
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
    public int made, itemType, sellPrice;
    public StringVariable exchangeItem = new();
}

/// The skill that using a prop triggers.
public sealed class ZERER_ConfigPropSkillInfo : TConfigList<ZERER_ConfigPropSkillInfoItem>;

public sealed class ZERER_ConfigPropSkillInfoItem : ConfigRowAutoParse
{
    public int propId;
    public string name = "", desc = "";
    public int skillIndex;
}

public sealed class ZERER_ConfigPropTipsItemInfo : TConfigList<ZERER_ConfigPropTipsItem>;

public sealed class ZERER_ConfigPropTipsItem : ConfigRowAutoParse
{
    public int prop_id;
    public string one = "";
    public int made, itemType;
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

    public string GetPropName(int iIndex) => At(props_name, iIndex)?.content ?? "";
    public int GetPropID(int iIndex) => At(props_id, iIndex)?.intValue ?? -1;
    public int GetPropNum(int iIndex) => At(props_num, iIndex)?.intValue ?? 0;

    static StringVariable? At(StringList list, int index) => list.variables.ElementAtOrDefault(index);
}
