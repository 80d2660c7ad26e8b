/*
 * Serves the shop's goods, tags and funds, and works out which bets a player may choose and what
 * forging them grants. LoadContentEnd indexes the rows by id, place or bet value, and lookups by
 * key read those dictionaries. Searches for a next, previous or best row scan values instead. In
 * the bet table that includes hidden bets, whereas GetBetByIndex and GetCurScopeMaxBet see just
 * the bets that can be chosen. The stepping methods and GetBetLowerThanValue rely on the bet rows
 * being in ascending order.
 */
using System.Globalization;

namespace Client;

/// What can be bought with gems in the midst of a hunt.
public sealed class ZERER_ConfigShopInfo : TConfigList<ZERER_ConfigShopInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigShopInfoItem> m_dicShopInfo = [];

    protected override void LoadContentEnd() => Unique(m_dicShopInfo, row => row.goods_id);

    /// <summary>
    /// -1 marks unknown goods, which keeps them apart from goods with a price of 0.
    /// </summary>
    public int GetShopItemBuyPrice(int goodID) => m_dicShopInfo.GetValueOrDefault(goodID)?.buy_price ?? -1;
    public int GetShopItemBuyGroupNum(int goodID) => m_dicShopInfo.GetValueOrDefault(goodID)?.buy_group_num ?? -1;
}

public sealed class ZERER_ConfigShopInfoItem : ConfigRowAutoParse
{
    public int goods_id, buy_price, buy_price_3d, buy_group_num;
}

public sealed class ZERER_ConfigShopItemInfo : TConfigList<ZERER_ConfigShopItemInfoItem>
{
    /// <summary>
    /// Two indexes over the same rows: the first by row id, the second by item id. The two kinds of
    /// id are both int, so take care which one a caller holds.
    /// </summary>
    readonly Dictionary<int, ZERER_ConfigShopItemInfoItem> m_dicShopTagInfo = [], m_dicItemInfo = [];

    protected override void LoadContentEnd()
    {
        // Cleared by hand because EachUnique is given just the other dictionary.
        m_dicItemInfo.Clear();
        foreach (var row in EachUnique(m_dicShopTagInfo, row => row.id)) AddUnique(m_dicItemInfo, row.itemId, row);
    }

    /// By the ids of rows, not of items. Those without a row are passed over.
    public List<ZERER_ConfigShopItemInfoItem> GetShopItemInfo(List<int>? itemId) => [.. (itemId ?? []).Select(id => m_dicShopTagInfo.GetValueOrDefault(id)).OfType<ZERER_ConfigShopItemInfoItem>()];
    public ZERER_ConfigShopItemInfoItem? GetShopItemInfoByItemId(int itemId) => m_dicItemInfo.GetValueOrDefault(itemId);
}

public sealed class ZERER_ConfigShopItemInfoItem : ConfigRowAutoParse
{
    public string name = "", icon = "";
    public int type, price, awardType, awardNum, presentPercent, itemId;
    /// <summary>
    /// 0 stands for no discount. GetDiscount writes 0 as "10", 9 as "9" and 8.5 as "8.5".
    /// </summary>
    public float discount;
    public int originalPrice, groupId;

    /// In tenths of the price, as the shop writes it; 10 is no discount.
    public string GetDiscount() => discount == 0 ? "10" : discount.ToString(discount % 1 == 0 ? "F0" : "F1", CultureInfo.InvariantCulture);
}

public sealed class ZERER_ConfigShopTagInfo : TConfigList<ZERER_ConfigShopTagInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigShopTagInfoItem> m_dicShopTagInfo = [];

    protected override void LoadContentEnd() => Unique(m_dicShopTagInfo, row => row.index);

    /// <summary>
    /// Hands out the index itself, not a copy; a caller that changes it changes the table.
    /// </summary>
    public Dictionary<int, ZERER_ConfigShopTagInfoItem> GetShopTagInfo() => m_dicShopTagInfo;
}

public sealed class ZERER_ConfigShopTagInfoItem : ConfigRowAutoParse
{
    public int index;
    public string shopUniqueIdentifier = "", name = "";
    public List<int> itemId = [];
}

/// Funds that pay back as the player rises.
public sealed class ZERER_ConfigFundInfo : TConfigList<ZERER_ConfigFundInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigFundInfoItem> m_dicFundInfoItem = [];

    protected override void LoadContentEnd() => Unique(m_dicFundInfoItem, row => row.id);

    public List<ZERER_ConfigFundInfoItem> GetAllFunds() => [.. values];
    /// <summary>
    /// The fund with the highest unlockLevel already reached: with funds at 1, 10 and 20, level 15
    /// gives the one at 10. Null if the player is below them all.
    /// </summary>
    public ZERER_ConfigFundInfoItem? GetCurMaxLevelFund(int curLevel) => values.Where(row => row.unlockLevel <= curLevel).MaxBy(row => row.unlockLevel);
}

public sealed class ZERER_ConfigFundInfoItem : ConfigRowAutoParse
{
    public string fundName = "";
    public int unlockLevel, fundType, displayModel;
    public string highFundRebate = "", superFundRebate = "";
    public int highFundGiftId, superFundGiftId;
    public string icon = "", titleIcon = "", spTips = "";
    public string highFundtips = ""; // '|' between them
    public string superFundtips = ""; // '|' between them
    public StringList highFundRewards = new(), superFundRewards = new();

    /// <summary>
    /// An empty cell gives a list with one empty string, not an empty list.
    /// </summary>
    public List<string> GetHighTips() => [.. highFundtips.Split('|')];
    public List<string> GetSuperTips() => [.. superFundtips.Split('|')];
}

/// The bets that a player can choose, in ascending order.
public sealed class ZERER_ConfigBetInfo : TConfigList<ZERER_ConfigBetInfoItem>
{
    /// A bet may be chosen by whoever has this many times as much gold.
    const long ShotsInReserve = 50;

    /// Those that can be chosen, by their place.
    readonly Dictionary<int, ZERER_ConfigBetInfoItem> m_betInfoDic = [];

    protected override void LoadContentEnd() => Unique(m_betInfoDic, row => row.betIndex, row => row.betShow == 1);

    /// <summary>
    /// An index without a bet gives int.MaxValue, so it compares as higher than any real bet
    /// instead of as a free one.
    /// </summary>
    public int GetBetByIndex(int index) => m_betInfoDic.GetValueOrDefault(index)?.betValue ?? int.MaxValue;

    // Steps go through hidden bets as well; at the ends and between two bets the present one stays.

    public int GetIncreasedBet(int curBetValue) => BetAt(values.FindIndex(row => row.betValue == curBetValue), 1) ?? curBetValue;
    /// <summary>
    /// With bets 1, 5, 10, a bet of 5 becomes 1, while 1 stays at the lower end and 7 stays because
    /// no row has it.
    /// </summary>
    public int GetDecreasedBet(int curBetValue) => BetAt(values.FindLastIndex(row => row.betValue == curBetValue), -1) ?? curBetValue;
    /// <summary>
    /// A place below 0 means that the present bet was not found. Without this test, -1 plus a step
    /// of 1 would be 0 and wrongly return the first bet.
    /// </summary>
    int? BetAt(int place, int step) => place < 0 ? null : values.ElementAtOrDefault(place + step)?.betValue;

    /// <summary>
    /// Includes the value itself, despite the name: with bets 1, 5, 10, both 7 and 5 give 5.
    /// Searching from the end finds the highest match because the rows ascend. The fallback is 1.
    /// </summary>
    public int GetBetLowerThanValue(long iValue) => values.FindLast(row => row.betValue <= iValue)?.betValue ?? 1;
    public int GetBetLowerThanValue(ZERER_GamePlayerNode? playerNode) => playerNode?.GetBetLowerThanValue() ?? 1;

    /// The highest bet that the local player's gold allows.
    public int GetCurScopeMaxBet()
    {
        if (GDUtil.myPlayerNode is not { } player) return 0;
        var gold = player.m_iCurGoldNum;
        // Whoever has less than 50 gold still gets the first bet shown, since the loop below would
        // hardly offer any.
        var highest = gold < ShotsInReserve ? GetBetByIndex(0) : 0;
        // The dictionary promises no order, hence Math.Max. With 500 gold a bet of 10 passes, as
        // 50 times 10 is 500, and one of 11 does not. ShotsInReserve is long, so the product
        // cannot overflow int.
        foreach (var row in m_betInfoDic.Values)
            if (gold >= ShotsInReserve * row.betValue) highest = Math.Max(highest, row.betValue);
        // Gold alone does not decide; the player's own maximum bet caps the result.
        return Math.Min(player.m_iCurMaxBetValue, highest);
    }
}

public sealed class ZERER_ConfigBetInfoItem : ConfigRowAutoParse
{
    public int betIndex; // place among the bets shown, from 0
    public int betValue;
    public int betShow = 1; // 1: can be chosen
}

/// What forging a higher bet grants besides.
public sealed class ZERER_ConfigBetForgeInfo : TConfigList<ZERER_ConfigBetForgeInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigBetForgeInfoItem> m_betForgeInfoDic = [];

    protected override void LoadContentEnd() => Unique(m_betForgeInfoDic, row => row.betValue);

    public Dictionary<int, ZERER_ConfigBetForgeInfoItem> getAllBetForgeInfo() => m_betForgeInfoDic;
    public ZERER_ConfigBetForgeInfoItem? getBetForgeInfo(int betValue) => m_betForgeInfoDic.GetValueOrDefault(betValue);
    /// <summary>
    /// Gathers the effects of all rows up to and including betValue, in table order, so an effect
    /// listed in two rows appears twice.
    /// </summary>
    public List<int> getBetGenerals(int betValue) => [.. values.Where(row => row.betValue <= betValue).SelectMany(row => row.generalEffect.Ints())];
    /// <summary>
    /// The nearest row strictly above betValue, whatever the order of rows; null at the top.
    /// </summary>
    public ZERER_ConfigBetForgeInfoItem? getNextLevelGeneralItem(int betValue) => values.Where(row => row.betValue > betValue).MinBy(row => row.betValue);
    /// <summary>
    /// Empty both at the top and when the next row grants nothing.
    /// </summary>
    public List<int> getNextLevelGeneral(int betValue) => getNextLevelGeneralItem(betValue)?.generalEffect.Ints() ?? [];
    public int getNextGeneralBetValue(int betValue) => getNextLevelNotEmptyGeneralItem(betValue)?.betValue ?? -1;
    /// <summary>
    /// Passes over rows without effects. With effects at 10 and 50 but none at 20, a bet of 10
    /// leads to 50 here, whereas getNextLevelGeneralItem returns the row of 20.
    /// </summary>
    public ZERER_ConfigBetForgeInfoItem? getNextLevelNotEmptyGeneralItem(int betValue) =>
        values.Where(row => row.betValue > betValue && row.generalEffect.variables.Count > 0).MinBy(row => row.betValue);
}

public sealed class ZERER_ConfigBetForgeInfoItem : ConfigRowAutoParse
{
    public int betValue;
    public StringList generalEffect = new();
}
