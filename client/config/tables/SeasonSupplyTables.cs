/*
 * Indexes the tables of a season: its name, tasks, level awards, activity rewards, treasure boxes
 * and what it displays. LoadContentEnd fills a dictionary in the table classes, keyed by season,
 * by a pair of season and week or box, or by row id; the getters read it and return null for a key
 * it lacks. Award, activity and box rows are fetched by their place within the season, so row
 * order in those tables carries meaning. Their rows build award lists on first use through
 * AwardItemData.ListOf, which pairs ids with amounts and is shared by all of them.
 */
namespace Client;

public sealed class ZERER_ConfigSeasonName : TConfigList<ZERER_ConfigSeasonNameItem>
{
    readonly Dictionary<int, ZERER_ConfigSeasonNameItem> m_seasonNameDic = [];

    protected override void LoadContentEnd() => Unique(m_seasonNameDic, row => row.id);

    /// <summary>
    /// Null for a season without a row, so check before reading the name.
    /// </summary>
    public ZERER_ConfigSeasonNameItem? GetById(int seasonId) => m_seasonNameDic.GetValueOrDefault(seasonId);
}

public sealed class ZERER_ConfigSeasonNameItem : ConfigRowAutoParse
{
    public string name = "";
}

/// What the three kinds of season task have in common.
public abstract class ZERER_ConfigSeasonSupplyChallengeTaskInfoItem : ConfigRowAutoParse
{
    /// <summary>
    /// A column added here reaches the season, active and weekly task tables at once, since their
    /// row types derive from this class.
    /// </summary>
    public int taskId, seasonId, type;
    public string name = "";
    public int num;
    public string unit = "";
    public int awardNum;
}

/// The tasks of a season.
public sealed class ZERER_ConfigSeasonSupplySeasonChallengeTaskInfo : TConfigList<ZERER_ConfigSeasonSupplySeasonChallengeTaskInfoItem>
{
    readonly Dictionary<int, List<ZERER_ConfigSeasonSupplySeasonChallengeTaskInfoItem>> mInfoItemDic = [];

    protected override void LoadContentEnd() => Group(mInfoItemDic, row => row.seasonId);

    /// <summary>
    /// Gives null, not an empty list, for a season without tasks. The list is the one held in the
    /// index, so changing it would change later answers.
    /// </summary>
    public List<ZERER_ConfigSeasonSupplySeasonChallengeTaskInfoItem>? GetInfoItemList(int seasonId) => mInfoItemDic.GetValueOrDefault(seasonId);
}

/// <summary>
/// Adds no column of its own; it gives this table a row type distinct from the other task tables.
/// </summary>
public sealed class ZERER_ConfigSeasonSupplySeasonChallengeTaskInfoItem : ZERER_ConfigSeasonSupplyChallengeTaskInfoItem;

/// The tasks of a season that give activity.
public sealed class ZERER_ConfigSeasonSupplyActiveChallengeTaskInfo : TConfigList<ZERER_ConfigSeasonSupplyActiveChallengeTaskInfoItem>
{
    readonly Dictionary<int, List<ZERER_ConfigSeasonSupplyActiveChallengeTaskInfoItem>> mInfoItemDic = [];

    protected override void LoadContentEnd() => Group(mInfoItemDic, row => row.seasonId);

    public List<ZERER_ConfigSeasonSupplyActiveChallengeTaskInfoItem>? GetInfoItemList(int seasonId) => mInfoItemDic.GetValueOrDefault(seasonId);
}

public sealed class ZERER_ConfigSeasonSupplyActiveChallengeTaskInfoItem : ZERER_ConfigSeasonSupplyChallengeTaskInfoItem;

/// The tasks of a season, week by week.
public sealed class ZERER_ConfigSeasonSupplyWeekChallengeTaskInfo : TConfigList<ZERER_ConfigSeasonSupplyWeekChallengeTaskInfoItem>
{
    /// <summary>
    /// Keyed by both numbers because a week number by itself recurs in other seasons.
    /// </summary>
    readonly Dictionary<(int Season, int Week), List<ZERER_ConfigSeasonSupplyWeekChallengeTaskInfoItem>> mInfoItemDic = [];

    protected override void LoadContentEnd() => Group(mInfoItemDic, row => (row.seasonId, row.week));

    /// <summary>
    /// Takes the week first, while the key has the season first. Both are int, so the compiler
    /// would not notice swapped arguments: GetInfoItemList(3, 12) asks for week 3 of season 12.
    /// </summary>
    public List<ZERER_ConfigSeasonSupplyWeekChallengeTaskInfoItem>? GetInfoItemList(int weekNum, int seasonId) => mInfoItemDic.GetValueOrDefault((seasonId, weekNum));
}

public sealed class ZERER_ConfigSeasonSupplyWeekChallengeTaskInfoItem : ZERER_ConfigSeasonSupplyChallengeTaskInfoItem
{
    public int week;
}

/// What each level of a season awards, in the normal and in the luxury track.
public sealed class ZERER_ConfigSeasonSupplyAwardInfo : TConfigList<ZERER_ConfigSeasonSupplyAwardInfoItem>
{
    readonly Dictionary<int, List<ZERER_ConfigSeasonSupplyAwardInfoItem>> mInfoItemDic = [];

    /// <summary>
    /// GetInfoItem reads these lists by position, so moving or removing a row shifts the awards of
    /// the levels after it. Level 1 is the first row; level 0 or one past the end gives null.
    /// </summary>
    protected override void LoadContentEnd() => Group(mInfoItemDic, row => row.seasonId);

    public List<ZERER_ConfigSeasonSupplyAwardInfoItem>? GetInfoItemList(int seasonId) => mInfoItemDic.GetValueOrDefault(seasonId);

    /// The season's rows count from 1, whatever their columns say.
    public ZERER_ConfigSeasonSupplyAwardInfoItem? GetInfoItem(int level, int seasonId) => GetInfoItemList(seasonId)?.ElementAtOrDefault(level - 1);
}

public sealed class ZERER_ConfigSeasonSupplyAwardInfoItem : ConfigRowAutoParse
{
    /// <summary>
    /// GetInfoItem does not consult level; it goes by the row's place in its season.
    /// </summary>
    public int level, seasonId;
    /// <summary>
    /// The id lists carry one closing entry more than there are awards. Ids 101, 102, 0 with
    /// amounts 5, MAX give 5 of item 101 and int.MaxValue of item 102. An id list with a single
    /// entry gives no award.
    /// </summary>
    public StringList normalAwardPropId = new(), normalAwardPropNum = new(), luxuryAwardPropId = new(), luxuryAwardPropNum = new();

    /// <summary>
    /// Null until first asked for, then kept as long as the row lives.
    /// </summary>
    List<AwardItemData>? normalAwards, luxuryAwards;

    /// <summary>
    /// Builds the list at the first call and returns that same list afterwards. Callers share it,
    /// so they should not change it, and later changes to the id or amount columns do not show.
    /// </summary>
    public List<AwardItemData> GetNormalAwardItemList() => normalAwards ??= AwardItemData.ListOf(normalAwardPropId, normalAwardPropNum);
    public List<AwardItemData> GetLuxuryAwardItemList() => luxuryAwards ??= AwardItemData.ListOf(luxuryAwardPropId, luxuryAwardPropNum);
}

/// Rewards for activity.
public sealed class ZERER_ConfigSeasonSupplySeasonActiveInfo : TConfigList<ZERER_ConfigSeasonSupplySeasonActiveInfoItem>
{
    readonly Dictionary<int, List<ZERER_ConfigSeasonSupplySeasonActiveInfoItem>> mInfoItemDic = [];

    /// <summary>
    /// As with the level awards, the order of rows within a season decides which one GetInfoItem
    /// returns.
    /// </summary>
    protected override void LoadContentEnd() => Group(mInfoItemDic, row => row.seasonId);

    public List<ZERER_ConfigSeasonSupplySeasonActiveInfoItem>? GetInfoItemList(int seasonId) => mInfoItemDic.GetValueOrDefault(seasonId);

    /// The season's rows count from 1, whatever their columns say.
    public ZERER_ConfigSeasonSupplySeasonActiveInfoItem? GetInfoItem(int taskId, int seasonId) => GetInfoItemList(seasonId)?.ElementAtOrDefault(taskId - 1);
}

public sealed class ZERER_ConfigSeasonSupplySeasonActiveInfoItem : ConfigRowAutoParse
{
    public int buyNum, seasonId, requirePoint, requireLevelGiftPackNum;
    public StringList propId = new(), propNum = new();

    List<AwardItemData>? awards;

    /// <summary>
    /// Built once and shared between callers, so treat the list as read-only.
    /// </summary>
    public List<AwardItemData> GetAwardItemList() => awards ??= AwardItemData.ListOf(propId, propNum);
}

public sealed class ZERER_ConfigSeasonSupplyTreasureBoxInfo : TConfigList<ZERER_ConfigSeasonSupplyTreasureBoxInfoItem>
{
    readonly Dictionary<int, List<ZERER_ConfigSeasonSupplyTreasureBoxInfoItem>> mInfoItemDic = [];

    /// <summary>
    /// Row order matters here too: box 2 of a season is its second row, whatever its boxId column
    /// holds.
    /// </summary>
    protected override void LoadContentEnd() => Group(mInfoItemDic, row => row.seasonId);

    public List<ZERER_ConfigSeasonSupplyTreasureBoxInfoItem>? GetInfoItemList(int seasonId) => mInfoItemDic.GetValueOrDefault(seasonId);

    /// The season's rows count from 1, whatever their columns say.
    public ZERER_ConfigSeasonSupplyTreasureBoxInfoItem? GetInfoItem(int boxId, int seasonId) => GetInfoItemList(seasonId)?.ElementAtOrDefault(boxId - 1);
}

public sealed class ZERER_ConfigSeasonSupplyTreasureBoxInfoItem : ConfigRowAutoParse
{
    public int boxId, seasonId;
    public string name = "";
    public int requirePoint, requireLevel, limitNum;
    /// <summary>
    /// propId ends with an entry that is no award, and propNum is paired with the rest by position.
    /// propRate plays no part in the award list.
    /// </summary>
    public StringList propId = new(), propNum = new(), propRate = new();

    List<AwardItemData>? awards;

    /// <summary>
    /// Covers ids and amounts; whoever needs the rates must read propRate from the row.
    /// </summary>
    public List<AwardItemData> GetAwardItemList() => awards ??= AwardItemData.ListOf(propId, propNum);
}

/// The icon of a treasure box in a season.
public sealed class ZERER_ConfigSeasonSupplyTreasureBoxDisplay : TConfigList<ZERER_ConfigSeasonSupplyTreasureBoxDisplayItem>
{
    /// <summary>
    /// Boxes are found here by the boxId column, unlike in the treasure box table, where the place
    /// of the row counts. The two agree as long as that table numbers its rows 1, 2, 3 within a
    /// season.
    /// </summary>
    readonly Dictionary<(int Season, int Box), ZERER_ConfigSeasonSupplyTreasureBoxDisplayItem> mInfoItemDic = [];

    protected override void LoadContentEnd() => LastWins(mInfoItemDic, row => (row.seasonId, row.boxId));

    /// <summary>
    /// The season comes first here, but second in GetInfoItem of the treasure box table; swapped
    /// arguments would still compile.
    /// </summary>
    public ZERER_ConfigSeasonSupplyTreasureBoxDisplayItem? GetItem(int seasonId, int boxId) => mInfoItemDic.GetValueOrDefault((seasonId, boxId));
}

public sealed class ZERER_ConfigSeasonSupplyTreasureBoxDisplayItem : ConfigRowAutoParse
{
    public int boxId, seasonId;
    public string icon = "";
}

/// What a season shows of itself.
public sealed class ZERER_ConfigSeasonSupplyShowInfo : TConfigList<ZERER_ConfigSeasonSupplyShowInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigSeasonSupplyShowInfoItem> mInfoItemDic = [];

    /// <summary>
    /// Keeps a single row per season, which is why the getter below returns an item and no list.
    /// </summary>
    protected override void LoadContentEnd() => LastWins(mInfoItemDic, row => row.seasonId);

    /// One row and no list, whatever scripts call it.
    public ZERER_ConfigSeasonSupplyShowInfoItem? GetInfoItemList(int seasonId) => mInfoItemDic.GetValueOrDefault(seasonId);
}

public sealed class ZERER_ConfigSeasonSupplyShowInfoItem : ConfigRowAutoParse
{
    public int seasonId;
    public StringList item = new(), showModel = new();
    public string levelAwardDesc = "";
}

/// Awards for a verified identity.
public sealed class ZERER_ConfigSeasonSupplyVerifyIdInfo : TConfigList<ZERER_ConfigSeasonSupplyVerifyIdInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigSeasonSupplyVerifyIdInfoItem> mInfoItemDic = [];

    protected override void LoadContentEnd() => FirstWins(mInfoItemDic, row => row.id);

    /// <summary>
    /// The default awards are the row with id 1; null if the table has none.
    /// </summary>
    public ZERER_ConfigSeasonSupplyVerifyIdInfoItem? GetDefaultAwards() => mInfoItemDic.GetValueOrDefault(1);
}

public sealed class ZERER_ConfigSeasonSupplyVerifyIdInfoItem : ConfigRowAutoParse
{
    /// <summary>
    /// The two columns stay raw here; this row has no method that pairs them into AwardItemData.
    /// </summary>
    public StringList awardIdList = new(), awardAmountList = new();
}

/// An award: so many of an item.
public sealed class AwardItemData
{
    public int iAwardPropID, iAwardPropNum;

    /// <summary>
    /// "MAX" must match exactly, in capitals, and becomes int.MaxValue; adding to such an amount in
    /// int arithmetic would overflow. Other text goes through CellText.Int.
    /// </summary>
    public static int Amount(string text) => text == "MAX" ? int.MaxValue : CellText.Int(text);

    /// The last id ends the list and is no award.
    internal static List<AwardItemData> ListOf(StringList ids, StringList amounts) =>
        [.. ids.variables.SkipLast(1).Zip(amounts.variables, (id, amount) => new AwardItemData { iAwardPropID = id.intValue, iAwardPropNum = Amount(amount.content) })];
}
