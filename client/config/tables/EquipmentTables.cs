/*
 * Holds the rows for weapons, wings, skins, titles, equipment sets, effects and artifacts, and
 * turns them into names, unlock stars and display texts. Tables that override LoadContentEnd fill
 * a dictionary there, so lookups through it find nothing earlier; the others search or return
 * values directly. Many row fields are lists read by place, where one place in several lists
 * describes the same thing, and levels or stars counted from 1 are shifted down by one first.
 * Effect texts replace "%s" piece by piece, while artifact texts use numbered places and
 * string.Format. Some getters hand out the table's own collections, which callers must not change.
 */
using System.Globalization;

namespace Client;

/// What weapons and wings tell alike: what they show from which star on, and what they give at each.
public abstract class EquipmentRow : ConfigRowAutoParse
{
    /// <summary>
    /// Given as the unlock star when unlockStar has no entry at the place looked up.
    /// </summary>
    const int NeverUnlocked = 999;

    public int weaponId;
    public string weaponName = "";
    /// <summary>
    /// showExternal, showExternalDes and unlockStar belong together by place: the kind, its text
    /// and the star that shows it. Inserting into one of them without the others shifts the pairs.
    /// </summary>
    public StringList showExternal = new(), showExternalDes = new(), unlockStar = new(), attack = new(), hp = new(), suckBlood = new(), propSource = new();

    /// <summary>
    /// Takes the last place of the kind, whereas GetShowExternalUnlockStar takes the first. With
    /// kinds 3, 5, 3, asking for 3 reads the text at place 2 and the star at place 0. A kind that
    /// is not listed gives index -1, which Math.Max turns into place 0, so the first entry answers.
    /// </summary>
    public string? GetShowExternalDesc(int type) => showExternalDes.At(Math.Max(0, showExternal.variables.FindLastIndex(kind => kind.intValue == type)))?.content;
    public int GetShowExternalUnlockStar(int type) => unlockStar.At(Math.Max(0, showExternal.variables.FindIndex(kind => kind.intValue == type)))?.intValue ?? NeverUnlocked;
    public int GetLevelHp(int level) => hp.OfLevel(level);
    public int GetLevelAttack(int level) => attack.OfLevel(level);
    public int GetLevelSuckBlood(int level) => suckBlood.OfLevel(level);
    public List<int> GetPropSource() => propSource.Ints();
}

public sealed class ZERER_ConfigWeaponClientInfo : TConfigList<ZERER_ConfigWeaponClientInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigWeaponClientInfoItem> byWeapon = [];

    protected override void LoadContentEnd() => Unique(byWeapon, row => row.weaponId);

    internal ZERER_ConfigWeaponClientInfoItem? FindWeapon(int weaponId) => byWeapon.GetValueOrDefault(weaponId);
    public string GetWeaponName(int weaponId) => FindWeapon(weaponId)?.weaponName ?? "";
}

public sealed class ZERER_ConfigWeaponClientInfoItem : EquipmentRow
{
    public int weaponType;
    public int quality;
    public string des = "";
    public int starLimit;
    public StringList levelUpCost = new();
    public int modelNum;
    public StringList weaponFunc = new(), weaponFuncEffect = new(), weaponFuncUnlock = new(), weaponFuncDes = new();
    public StringList unlockItem = new();
    public int groupId, goldValue, dayGoldValue;
    public ConfigMaterialList repeatCompensate = new();
    public int isChipUnlock;
    public StringList unlockCost = new();
    public string effectDetailCurrent = "";
}

public sealed class ZERER_ConfigWingClientInfo : TConfigList<ZERER_ConfigWingClientInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigWingClientInfoItem> byWing = [];

    /// <summary>
    /// Wings carry their id in the weaponId inherited from EquipmentRow, so that field is the key
    /// here too.
    /// </summary>
    protected override void LoadContentEnd() => Unique(byWing, row => row.weaponId);

    /// <summary>
    /// Returns the dictionary that GetWingName reads, not a copy; adding or removing entries
    /// outside would change later lookups.
    /// </summary>
    public Dictionary<int, ZERER_ConfigWingClientInfoItem> GetAll() => byWing;
    public string GetWingName(int wingId) => byWing.GetValueOrDefault(wingId)?.weaponName ?? "";
}

public sealed class ZERER_ConfigWingClientInfoItem : EquipmentRow
{
    public int quality;
    public string des = "";
    public int starLimit;
    public StringList weaponFunc = new(), weaponFuncEffect = new(), weaponFuncUnlock = new(), weaponFuncDes = new();
    public int groupId, goldValue, dayGoldValue;
    public ConfigMaterialList repeatCompensate = new();
    public string effectDetailCurrent = "";
}

public sealed class ZERER_ConfigSkinInfo : TConfigList<ZERER_ConfigSkinInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigSkinInfoItem> bySkin = [];

    protected override void LoadContentEnd() => Unique(bySkin, row => row.skinId);

    /// <summary>
    /// Searches by skinId, not by the row's id, and gives displayModel rather than model; an
    /// unknown skin gives an empty text.
    /// </summary>
    public string GetDisPlayModelById(int skinId) => bySkin.GetValueOrDefault(skinId)?.displayModel ?? "";
}

public sealed class ZERER_ConfigSkinInfoItem : ConfigRowAutoParse
{
    public int skinId, type;
    public string name = "", model = "";
    public int quality;
    public string displayModel = "", desc = "";
}

public sealed class ZERER_ConfigTitleInfo : TConfigList<ZERER_ConfigTitleInfoItem>
{
    /// <summary>
    /// Builds a new list on each call, so callers may sort or trim it; the rows in it are still the
    /// table's own.
    /// </summary>
    public List<ZERER_ConfigTitleInfoItem> GetAllTitles() => [.. values];
    public string GetTitleName(int titleId) => values.Find(row => row.id == titleId)?.titleName ?? "";
}

public sealed class ZERER_ConfigTitleInfoItem : ConfigRowAutoParse
{
    public string titleName = "";
    public int quality;
    public string des = "";
    public StringList showExternal = new(), showExternalDes = new(), titleFunc = new(), titleFuncEffect = new();
    public StringList titleFuncDes = new();
    public string finishDes = "";

    /// <summary>
    /// Takes a place in the list, unlike the method of the same name in EquipmentRow, which takes a
    /// kind.
    /// </summary>
    public string GetShowExternalDesc(int index) => showExternalDes.At(index)?.content ?? "";
    public int GetShowExternal(int index) => showExternal.At(index)?.intValue ?? 0;
    /// <summary>
    /// Titles have no list of unlock stars, so each place counts as unlocked from star 1.
    /// </summary>
    public int GetShowExternalUnlockStar(int index) => 1;
}

/// Sets of equipment and what wearing them together gives.
public sealed class ZERER_ConfigGroupInfo : TConfigList<ZERER_ConfigGroupInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigGroupInfoItem> byGroup = [];

    protected override void LoadContentEnd() => Unique(byGroup, row => row.groupId);

    public ZERER_ConfigGroupInfoItem? FindGroupById(int groupId) => byGroup.GetValueOrDefault(groupId);
    /// <summary>
    /// Hands out the table's own list; sorting it would reorder the table itself.
    /// </summary>
    public List<ZERER_ConfigGroupInfoItem> GetGroupList() => values;
}

public sealed class ZERER_ConfigGroupInfoItem : ConfigRowAutoParse
{
    public int groupId;
    public string groupName = "";
    public int quality, starLimit;
    public int groupHeroId; // the parts of the set; 0: none
    public int groupWeaponId, groupWingId, groupPetId, groupArtifactId, enterRoomBannerId;
    public StringList heroFunctionUnlockId = new(), weaponFunctionUnlockId = new(), wingFunctionUnlockId = new();
    public StringList petFunctionUnlockId = new(), artifactFunctionUnlockIdId = new(), groupFunc = new();
    public StringList groupFuncEffect = new(); // 2: works while worn
    public StringList groupFuncUnlock = new(); // the star that the function at the same place needs
    public int seasonId;
    public StringList groupShowUnlock = new(), showExternal = new(), showUnlockId = new(), showExternalTitle = new();
    public StringList showExternalDes = new(), showExternalPicture = new();
    public string effectIntro = ""; // a text for each star, '|' between them

    /// <summary>
    /// Filled on the first call of GetReverseFunctionUnlockLevelList and kept, so later changes to
    /// groupFuncUnlock do not show up in it.
    /// </summary>
    List<int> unlockLevels = [];

    public bool HasHeroPart() => groupHeroId != 0;
    public bool HasWeaponPart() => groupWeaponId != 0;
    public bool HasWingPart() => groupWingId != 0;
    public bool HasPetPart() => groupPetId != 0;
    public bool HasArtifactPart() => groupArtifactId != 0;

    public int GetFunctionId(int index) => groupFunc.Nearest(index)?.intValue ?? 0;
    public int GetGroupFuncId(int index) => GetFunctionId(index);
    public int GetFunctionEffect(int index) => groupFuncEffect.Nearest(index)?.intValue ?? 0;
    /// <summary>
    /// An effect of 2 marks a function that works while worn; a place without an entry reads as 0
    /// and so counts as not worn.
    /// </summary>
    public bool IsFunctionWearActive(int index) => GetFunctionEffect(index) == 2;
    public int GetFunctionTotalCount() => groupFunc.variables.Count;
    public int GetGroupFuncCount() => GetFunctionTotalCount();
    public int GetFunctionUnlockStar(int index) => groupFuncUnlock.Nearest(index)?.intValue ?? 0;

    public List<int> GetReverseFunctionUnlockLevelList()
    {
        // Several functions may unlock at the same star, so each star is kept once, lowest first:
        // 3, 1, 3, 5 becomes 1, 3, 5. An empty result is not remembered and is worked out again on
        // the next call. Callers share the list and must leave it unchanged.
        if (unlockLevels.Count == 0) unlockLevels = [.. groupFuncUnlock.Ints().Distinct().Order()];
        return unlockLevels;
    }

    public int GetShowCount() => showExternal.variables.Count;
    public int GetShowExternal(int index) => showExternal.Nearest(index)?.intValue ?? 0;
    public int GetShowUnlockStar(int index) => groupShowUnlock.Nearest(index)?.intValue ?? 0;
    public int GetShowUnlockId(int index) => showUnlockId.Nearest(index)?.intValue ?? 0;
    public string GetShowExternalTitle(int index) => showExternalTitle.Nearest(index)?.content ?? "";
    public string GetShowExternalDesc(int index) => showExternalDes.Nearest(index)?.content ?? "";
    public string GetShowExternalPicName(int index) => showExternalPicture.Nearest(index)?.content ?? "";
    /// <summary>
    /// Star 1 is the first text. With starLimit 5, level 7 is held to 5 and reads index 4, and
    /// level 0 reads index 0. The inner Math.Max keeps the upper bound at 1 or more, since
    /// Math.Clamp throws when it lies below the lower one. Too few texts give an empty result.
    /// </summary>
    public string GetEffectIntroByLevel(int level) => effectIntro.Split('|').ElementAtOrDefault(Math.Clamp(level, 1, Math.Max(1, starLimit)) - 1) ?? "";
}

/// Effects that equipment and titles grant; what they are worth in gold has a table of its own.
public sealed class ZERER_ConfigGeneralEffectInfo : TConfigList<ZERER_ConfigGeneralEffectInfoItem>
{
    /// One text for several effects of a kind. What adds up (`riseParaAdd`) is the sum of their levels' values.
    public string GetAddPropertyContent(List<ZERER_ConfigGeneralEffectInfoItem> items, List<int> levels)
    {
        // Zip would silently drop the surplus of the longer list, so unequal counts give an empty
        // text. The tests must stay in this order, as the second binds the first effect that the
        // third reads. That effect supplies the description, the flags and the values that are not
        // added up.
        if (items.Count != levels.Count || items is not [var first, ..] || first.risepara.At(0) is not { } lowest) return "";
        string[] adds = first.riseParaAdd.At(0)?.stringArrayValue ?? [];
        var sums = new long[adds.Length];
        foreach (var (item, level) in items.Zip(levels))
        {
            // An effect's own values at its own level. Where it has fewer values than there are
            // flags, its first value stands in for the missing place.
            string[] values = item.risepara.Nearest(level - 1)?.stringArrayValue ?? [];
            // Level 0 or below adds nothing, though the effect still counts as an item.
            for (int i = 0; level > 0 && i < sums.Length; i++)
                if (adds[i] != "0") sums[i] += CellText.Long(values.ElementAtOrDefault(i) ?? values.FirstOrDefault());
        }
        // Only places flagged "1" show their sum; the rest keep the first effect's lowest value.
        // With flags 1 and 0, lowest values 5 and 10, and a second effect giving 8 and 12, the
        // sums are 13 and 0 and the text shows 13 and 10.
        return first.Fill(lowest.stringArrayValue.Select((value, i) => adds.ElementAtOrDefault(i) == "1" ? $"{sums[i]}" : value));
    }
}

public sealed class ZERER_ConfigGeneralEffectInfoItem : ConfigRowAutoParse
{
    public int type;
    public string name = "", desc = "";
    public StringList calpara = new(); // begins with level 1
    public StringList risepara = new(), riseParaAdd = new();
    public int icon, trigger;
    public string unit = "";
    public int IconBox;

    const string None = "无";

    /// <summary>
    /// Levels count from 1 and places from 0. Level 0 would ask for place -1, so the full
    /// descriptions answer it with None before coming here.
    /// </summary>
    string[] ValuesOf(int level) => risepara.Nearest(level - 1)?.stringArrayValue ?? [];
    static string In(string color, string text) => $"<color=#{color}>{text}</color>";
    static string Short(string value) => ZERER_PropManage.Long2Str(CellText.Long(value), false, false);

    /// The description with the values in its places, "%s". Where values run out, the text ends.
    internal string Fill(IEnumerable<string> values) => string.Concat(Segments(values));

    /// Each piece of text with the value that follows it.
    IEnumerable<string> Segments(IEnumerable<string> values)
    {
        // Values are copied into an array first, because they may be a lazy query and are needed
        // both by count and by place.
        string[] parts = desc.Split("%s"), filled = [.. values];
        // A description with two places has three parts. One value gives a count of 2: the first
        // part with its value, then the second part alone, and the third is left out. Surplus
        // values are ignored, and with no values only the text before the first place remains.
        int count = Math.Min(filled.Length + 1, parts.Length);
        for (int i = 0; i < count; i++) yield return i < count - 1 ? parts[i] + filled[i] : parts[i];
    }

    public string GetSelfFullDesc(int level) => level == 0 ? None : Fill(ValuesOf(level));
    /// <summary>
    /// Passes each value through Short, so it appears as Long2Str formats it, where GetSelfFullDesc
    /// shows the cell's text unchanged.
    /// </summary>
    public string GetSelfFullDescMultiple(int level) => level == 0 ? None : Fill(ValuesOf(level).Select(Short));
    public string GetSelfFullDescMultipleValueAddColor(int level, string effectContentColor) =>
        level == 0 ? None : Fill(ValuesOf(level).Select(value => In(effectContentColor, Short(value))));

    /// <summary>
    /// Level 0 is tested before the lock, so it shows None in the inactive color either way. A
    /// locked effect has its text and values in the inactive color, with a tag pair around each
    /// segment; otherwise only the values are colored.
    /// </summary>
    public string GetSelfFullDescWithColor(int level, string specialColor, string inactiveColor, bool isLock) =>
        level == 0 ? In(inactiveColor, None)
        : isLock ? string.Concat(Segments(ValuesOf(level)).Select(segment => In(inactiveColor, segment)))
        : Fill(ValuesOf(level).Select(value => In(specialColor, value)));

    /// <summary>
    /// Uses just the text before the first "%s" and adds the percent sign itself. A missing value
    /// is formatted as empty text, leaving "+%".
    /// </summary>
    public string GetSelfTitleDesc(int level) => $"{desc.Split("%s")[0]}: +{risepara.Nearest(level - 1)}%";
    public string GetSelfTitleDescNoParams() => desc.Split("%s")[0] + ":";
    public string GetSelfTitleRiseParams(int level) => $"{risepara.Nearest(level - 1)}%";
    public StringVariable? GetCalPara(int level) => level == 0 ? null : calpara.Nearest(level - 1);
    /// <summary>
    /// Scales the level 1 value instead of reading an entry per level as GetCalPara does: a first
    /// value of 3 at level 4 gives "12", and a missing one gives "0".
    /// </summary>
    public StringVariable? GetCalParaByLevel(int level) => level == 0 ? null : new($"{level * (calpara.At(0)?.intValue ?? 0)}");
}

public sealed class ZERER_ConfigArtifactCardInfo : TConfigList<ZERER_ConfigArtifactCardInfoItem>
{
    public List<ZERER_ConfigArtifactCardInfoItem> GetArtifactCardInfo() => values;
}

public sealed class ZERER_ConfigArtifactCardInfoItem : ConfigRowAutoParse
{
    public int cardId, monsterType;
    public string monsterName = "";
    public int cardColor, goldNum;
    public string cardInfo = "";
    public int upgradeType;
}

public sealed class ZERER_ConfigArtifactItemInfo : TConfigList<ZERER_ConfigArtifactItemInfoItem>
{
    public List<ZERER_ConfigArtifactItemInfoItem> GetArtifactItemInfo() => values;
}

public sealed class ZERER_ConfigArtifactItemInfoItem : ConfigRowAutoParse
{
    public int itemId;
    public string descInfo = "";
}

/// Artifacts that can be brought back to life, star by star.
public sealed class ZERER_ConfigArtifactResuscitation : TConfigList<ZERER_ConfigArtifactResuscitationItem>
{
    readonly Dictionary<int, ZERER_ConfigArtifactResuscitationItem> m_artifactResuscitationDic = [];

    protected override void LoadContentEnd() => Unique(m_artifactResuscitationDic, row => row.id);

    /// <summary>
    /// A prop id is looked up directly as a row id, so the two must be the same number in the
    /// table.
    /// </summary>
    public ZERER_ConfigArtifactResuscitationItem? GetArtifactFromPropId(int propId) => m_artifactResuscitationDic.GetValueOrDefault(propId);
    /// <summary>
    /// Gives a new list in table order, empty when the series has no artifacts.
    /// </summary>
    public List<ZERER_ConfigArtifactResuscitationItem> GetItemsFromSerie(int serieId) => values.FindAll(row => row.serieId == serieId);
}

public sealed class ZERER_ConfigArtifactResuscitationItem : ConfigRowAutoParse
{
    public int serieId;
    public string name = "";
    public StringList effectIntro = new(); // begins with star 1
    public string effectDetailCurrent = ""; // {0}, {1} ... stand for the contents below
    public string effectDetailNext = "";
    public StringList effectDetailCurrentContent = new(); // for each star "a,b"
    public StringList effectDetailNextContent = new();
    public bool dailyReward;
    public StringList reinforceMaterial = new(); // for each step "item-count"
    public StringList artifactFunc = new();
    public string artifactDes = "";
    public ConfigMaterialList repeatCompensate = new();
    public int groupId;
    public StringList propSource = new();
    public int starLimit;

    /// <summary>
    /// Caps both the star texts and the upgrade steps; entries after the fifth are not reached
    /// through OfStar or GetLevelUpMaterial.
    /// </summary>
    const int MostStars = 5;

    /// Stars count from 1; beyond the last one its text goes on.
    static StringVariable? OfStar(StringList texts, int star) => texts.At(Math.Max(1, Math.Min(star, Math.Min(MostStars, texts.variables.Count))) - 1);

    static string Fill(string text, StringList contents, int star, string color)
    {
        // A star without contents gives no parts, which suits only a text without numbered places.
        var parts = OfStar(contents, star)?.stringArrayValue ?? [];
        // string.Format throws when the text names a place that has no part, so "{1}" needs
        // contents with at least two parts for that star.
        return string.Format(CultureInfo.InvariantCulture, text, [.. parts.Select(part => color == "" ? part : $"<color=#{color}>{part}</color>")]);
    }

    public string GetEffectIntro(int star) => OfStar(effectIntro, star)?.content ?? "";
    /// <summary>
    /// A null or empty color leaves the parts without tags, the same result as
    /// GetEffectDetailCurrentWithoutColor.
    /// </summary>
    public string GetEffectDetailCurrentWithColor(int star, string effectContentColor) => Fill(effectDetailCurrent, effectDetailCurrentContent, star, effectContentColor ?? "");
    public string GetEffectDetailCurrentWithoutColor(int star) => Fill(effectDetailCurrent, effectDetailCurrentContent, star, "");
    /// <summary>
    /// Takes the current star, not the one after it: at star 2 it reads the second entry of
    /// effectDetailNextContent.
    /// </summary>
    public string GetEffectDetailNext(int star) => Fill(effectDetailNext, effectDetailNextContent, star, "35CF32");
    public string GetEffectDetailNextNotColor(int star) => Fill(effectDetailNext, effectDetailNextContent, star, "");

    /// Item and count for the step after so many stars.
    public int[] GetLevelUpMaterial(int star) =>
        reinforceMaterial.At(Math.Max(0, Math.Min(star, Math.Min(MostStars, reinforceMaterial.variables.Count) - 1)))?.content.Split('-') is [var item, var count, ..]
            ? [CellText.Int(item), CellText.Int(count)] : [0, 0];

    /// <summary>
    /// Where star texts subtract one, GetLevelUpMaterial above uses the star itself as the place,
    /// since star 0 pays for the first step. With three steps, star 2 and star 5 both read place 2.
    /// An entry "1001-20" becomes 1001 and 20; one without a dash gives two zeros.
    /// </summary>
    public List<int> GetPropSource() => propSource.Ints();
}

public sealed class ZERER_ConfigArtifactResuscitationSeries : TConfigList<ZERER_ConfigArtifactResuscitationSeriesItem>
{
    readonly Dictionary<int, ZERER_ConfigArtifactResuscitationSeriesItem> m_artifactResuscitationSeriesDic = [];

    protected override void LoadContentEnd() => Unique(m_artifactResuscitationSeriesDic, row => row.id);

    /// <summary>
    /// A new list for the caller, holding the table's own row objects.
    /// </summary>
    public List<ZERER_ConfigArtifactResuscitationSeriesItem> GetAllSeries() => [.. values];
}

public sealed class ZERER_ConfigArtifactResuscitationSeriesItem : ConfigRowAutoParse
{
    public int serieId;
    public string serieName = "", serieIcon = "";
}
