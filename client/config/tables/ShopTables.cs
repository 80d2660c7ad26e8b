namespace Client;

public sealed class ZERER_ConfigShopInfo : TConfigList<ZERER_ConfigShopInfoItem>;

public sealed class ZERER_ConfigShopInfoItem : ConfigRowAutoParse
{
    public int goods_id, buy_price, buy_price_3d, buy_group_num;
}

public sealed class ZERER_ConfigShopItemInfo : TConfigList<ZERER_ConfigShopItemInfoItem>;

public sealed class ZERER_ConfigShopItemInfoItem : ConfigRowAutoParse
{
    public string name = "", icon = "";
    public int type, price, awardType, awardNum, presentPercent, itemId;
    public float discount;
    public int originalPrice, groupId;
}

public sealed class ZERER_ConfigShopTagInfo : TConfigList<ZERER_ConfigShopTagInfoItem>;

public sealed class ZERER_ConfigShopTagInfoItem : ConfigRowAutoParse
{
    public int index;
    public string shopUniqueIdentifier = "", name = "";
    public List<int> itemId = [];
}

public sealed class ZERER_ConfigFundInfo : TConfigList<ZERER_ConfigFundInfoItem>;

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
}

/// The bets that a player can choose, in ascending order.
public sealed class ZERER_ConfigBetInfo : TConfigList<ZERER_ConfigBetInfoItem>;

public sealed class ZERER_ConfigBetInfoItem : ConfigRowAutoParse
{
    public int betIndex; // place among the bets shown, from 0
    public int betValue;
    public int betShow = 1; // 1: can be chosen
}

public sealed class ZERER_ConfigBetForgeInfo : TConfigList<ZERER_ConfigBetForgeInfoItem>;

public sealed class ZERER_ConfigBetForgeInfoItem : ConfigRowAutoParse
{
    public int betValue;
    public StringList generalEffect = new();
}
