/*
 * Answers lookups on the tables for skills, boss attacks, summoned monsters and hero talents. In
 * the table classes, LoadContentEnd turns the loaded `values` into dictionaries, and most getters
 * read only those, so they find nothing before that step has run. A missing row is answered with a
 * fallback such as -1, 0, 100000, null or an empty list, and callers have to know which one they
 * get. Prices, summoning costs and level-up checks also read live state from ZERER_GlobalData,
 * ZERER_Config or GDUtil, so the same arguments can give a different answer later.
 */
namespace Client;

/// <summary>
/// The getters go through GetSkillInfo and differ in their fallback: -1 for cooldown, function and
/// price, 1 for the display levels and the player level, 0 for the two unlock values.
/// </summary>
public sealed class ZERER_ConfigSkillInfo : TConfigList<ZERER_ConfigSkillInfoItem>
{
    /// The skill whose price counts in bets.
    const int PricedInBets = 302;

    /// <summary>
    /// Skill type first, then level. Levels must match exactly: with rows for 1 and 2, asking for 3
    /// finds nothing rather than the row of 2.
    /// </summary>
    readonly Dictionary<int, Dictionary<int, ZERER_ConfigSkillInfoItem>> m_dicSkillInfo = [];

    protected override void LoadContentEnd()
    {
        // Without this, rows of an earlier load would stay beside the new ones.
        m_dicSkillInfo.Clear();
        foreach (var row in values)
        {
            // The inner dictionary is made at the first row of a skill type and reused by later
            // ones, so rows need not be sorted by type.
            if (!m_dicSkillInfo.TryGetValue(row.skill_type, out var levels)) m_dicSkillInfo[row.skill_type] = levels = [];
            AddUnique(levels, row.skill_lev, row);
        }
    }

    /// <summary>
    /// An unknown type and a known type without that level both end in null.
    /// </summary>
    public ZERER_ConfigSkillInfoItem? GetSkillInfo(int skillType, int skillLev) => m_dicSkillInfo.GetValueOrDefault(skillType)?.GetValueOrDefault(skillLev);
    /// <summary>
    /// -1 rather than 0, so that a missing row or cooldown can be told from a cooldown of zero.
    /// </summary>
    public float GetSkillCDTime(int skillType, int skillLev) => GetSkillInfo(skillType, skillLev)?.cd_time.At(0)?.floatValue ?? -1;
    public string GetSkillName(int skillType, int skillLev) => GetSkillInfo(skillType, skillLev)?.skill_name ?? "";
    public int GetSkillLevel(int skillType, int skillLev) => GetSkillInfo(skillType, skillLev)?.skill_display_level ?? 1;
    public int GetSkillMaxLevel(int skillType, int skillLev) => GetSkillInfo(skillType, skillLev)?.skill_display_maxlevel ?? 1;
    public int GetSkillUnLockPlayerLevel(int skillType, int skillLev) => GetSkillInfo(skillType, skillLev)?.unlock_player_level ?? 1;
    public int GetUnlockLevel(int skillType, int skillLev) => GetSkillInfo(skillType, skillLev)?.unlock ?? 0;
    public int GetUnlockLevel2(int skillType, int skillLev) => GetSkillInfo(skillType, skillLev)?.unlock2 ?? 0;

    /// Only a skill with a cooldown has a function.
    public int GetSkillFuncId(int skillType, int skillLev) => GetSkillInfo(skillType, skillLev) is { cd_time.variables.Count: > 0 } row ? row.skill_func_id : -1;

    /// <summary>
    /// With a price of 5 and a bet of 100, a skill of function 302 costs 500 and any other costs 5.
    /// A missing row gives -1, which must not be taken for a price.
    /// </summary>
    public long GetSkillPrice(int skillType, int skillLev) => GetSkillInfo(skillType, skillLev) is not { } row ? -1
        : row.skill_func_id == PricedInBets ? row.price * ZERER_GlobalData.CLIENT_BET : row.price;

    /// <summary>
    /// Without a row or a description the skill type itself is shown as text, so a gap in the table
    /// appears as a bare number.
    /// </summary>
    public string GetDesString(int skillType, int skillLev) => GetSkillInfo(skillType, skillLev)?.describe.Lines() is { Length: > 0 } lines ? lines : $"{skillType}";
}

public sealed class ZERER_ConfigSkillInfoItem : ConfigRowAutoParse
{
    public int skill_type, skill_lev;
    public string skill_name = "";
    public StringList describe = new();
    public StringList cd_time = new(); // the first one counts
    public int price, unlock, unlock2, skill_display_level, skill_display_maxlevel, skill_func_id, unlock_player_level;
}

/// What a skill costs and gives at each of its levels.
public sealed class ZERER_ConfigSkillExtraInfo : TConfigList<ZERER_ConfigSkillExtraInfoItem>
{
    /// <summary>
    /// Stands in for a missing cost or cooldown, so that a gap in the table reads as far too dear
    /// or slow instead of free and instant.
    /// </summary>
    const int NotToBeHad = 100000;

    readonly Dictionary<int, ZERER_ConfigSkillExtraInfoItem> m_dicSkillExtraInfo = [];

    protected override void LoadContentEnd() => Unique(m_dicSkillExtraInfo, row => row.skillType);

    ZERER_ConfigSkillExtraInfoItem? Of(int skillType) => m_dicSkillExtraInfo.GetValueOrDefault(skillType);

    /// The last level whose VIP level is reached; 0 before the first.
    public int GetSkillLev(int iSkillType, int iVipLev) => 1 + (Of(iSkillType)?.skillLev.variables.FindLastIndex(needed => needed.intValue <= iVipLev) ?? -1);

    /// <summary>
    /// Levels count from 1 and the lists from 0, hence the subtraction.
    /// </summary>
    public int GetSkillCost(int iSkillType, int iSkillLev) => Of(iSkillType)?.skillCost.At(iSkillLev - 1)?.intValue ?? NotToBeHad;
    public int GetSkillCD(int iSkillType, int iSkillLev) => Of(iSkillType)?.skillCD.At(iSkillLev - 1)?.intValue ?? NotToBeHad;
    /// <summary>
    /// Falls back to 0, unlike cost and cooldown: a missing rate or limit grants nothing.
    /// </summary>
    public int GetSkillRate(int iSkillType, int iSkillLev) => Of(iSkillType)?.skillRate.At(iSkillLev - 1)?.intValue ?? 0;
    public int GetSkillLimit(int iSkillType, int iSkillLev) => Of(iSkillType)?.skillLimit.At(iSkillLev - 1)?.intValue ?? 0;
}

public sealed class ZERER_ConfigSkillExtraInfoItem : ConfigRowAutoParse
{
    public int skillType;
    /// <summary>
    /// Lists that run side by side, with level 1 at place 0. `skillLev` holds the VIP level each
    /// level needs: with 0, 3, 6 and VIP level 4 the last fitting place is 1, so GetSkillLev gives
    /// 2, and the cost of level 2 is again read at place 1.
    /// </summary>
    public StringList skillLev = new(), skillCost = new(), skillCD = new(), skillRate = new(), skillLimit = new();
}

public sealed class ZERER_ConfigSkillIndexInfo : TConfigList<ZERER_ConfigSkillIndexInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigSkillIndexInfoItem> m_dicSkillIndexInfo = [];

    protected override void LoadContentEnd() => Unique(m_dicSkillIndexInfo, row => row.skillId);

    /// <summary>
    /// 0 is also the answer for an unknown skill, so it can't be told from a row whose index is 0.
    /// </summary>
    public int GetSkillIndexBySkillId(int skillID) => m_dicSkillIndexInfo.GetValueOrDefault(skillID)?.skillIndex ?? 0;
}

public sealed class ZERER_ConfigSkillIndexInfoItem : ConfigRowAutoParse
{
    public int skillId;
    public string name = "", desc = "";
    public int skillIndex;
}

public sealed class ZERER_SkillLevelUpItemInfo : TConfigList<ZERER_SkillLevelUpItem>
{
    readonly Dictionary<(int Skill, int Level), ZERER_SkillLevelUpItem> levels = [];
    readonly Dictionary<(int Hero, int Level), List<ZERER_SkillLevelUpItem>> ofHeroes = [];
    /// <summary>
    /// Holds row ids, not skill types.
    /// </summary>
    readonly HashSet<int> heroRows = [];

    protected override void LoadContentEnd()
    {
        FirstWins(levels, row => (row.skillType, row.skillLev));
        Group(ofHeroes, row => (row.heroId, row.skillLev));
        // UnionWith only adds, so ids of an earlier load have to be removed first.
        heroRows.Clear();
        heroRows.UnionWith(from row in values where row.heroId != 0 select row.id);
    }

    /// <summary>
    /// Takes the id of a row and tells whether that row belongs to a hero.
    /// </summary>
    public bool FindSkillIsLevelUp(int id) => heroRows.Contains(id);
    public ZERER_SkillLevelUpItem? FindSkillLevelInfo(int skillId, int skilllLevel) => levels.GetValueOrDefault((skillId, skilllLevel));

    /// The level is that of the skills.
    public List<ZERER_SkillLevelUpItem>? FindHeroLevelSkill(int heroId, int heroLevel) => ofHeroes.TryGetValue((heroId, heroLevel), out var rows) ? [.. rows] : null;
}

public sealed class ZERER_SkillLevelUpItem : ConfigRowAutoParse
{
    public int skillType, skillLev;
    public string skill_name = "", levelUpNote = "";
    public int heroId; // 0: of no hero
    public int heroStar;
    /// <summary>
    /// IsSkillLevelUp compares every entry with what the player holds at that moment. An empty list
    /// passes, so a step without a cost can be afforded by anyone.
    /// </summary>
    public ConfigMaterialList levelUpCost = new();
    public string normalNote = "";

    /// Whether the player has what the step costs.
    public bool IsSkillLevelUp() => levelUpCost.values.TrueForAll(cost => GDUtil.myPlay.GetPropNum(cost.itemID) >= cost.itemCount);
}

/// How a boss fights. Skills count from 0.
public sealed class ZERER_ConfigBossSkillInfo : TConfigList<ZERER_ConfigBossSkillInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigBossSkillInfoItem> m_dicBossSkillInfo = [];
    /// <summary>
    /// Parsed from the row's text at load, so that lookups only have to index. The outer place is
    /// the mode.
    /// </summary>
    readonly Dictionary<int, List<List<int>>> m_dicModeSkills = [];
    /// <summary>
    /// The outer place is the skill, the inner one the number within its text.
    /// </summary>
    readonly Dictionary<int, List<List<float>>> m_dicAttackDatas = [];

    protected override void LoadContentEnd()
    {
        foreach (var row in EachUnique(m_dicBossSkillInfo, row => row.monsterType))
        {
            // The items "3,4", "x" and "5" become [3,4] and [5]: the last one is then found at
            // place 1, not 2. A bad item therefore shifts the numbering of those after it.
            m_dicModeSkills[row.monsterType] = Numbers(row.modeSkill, text => int.TryParse(text, out _), int.Parse);
            m_dicAttackDatas[row.monsterType] = Numbers(row.attackDatas, text => CellText.TryFloat(text, out _), text => CellText.Float(text));
        }
    }

    /// An item with something else than numbers is left out, and later ones move up.
    static List<List<T>> Numbers<T>(StringList items, Func<string, bool> isNumber, Func<string, T> read) =>
        [.. from item in items.variables let parts = item.content.Split(',') where parts.All(isNumber) select parts.Select(read).ToList()];

    ZERER_ConfigBossSkillInfoItem? Of(int monsterType) => m_dicBossSkillInfo.GetValueOrDefault(monsterType);

    public List<int> GetModeThresholds(int monsterType) => Of(monsterType)?.modeThreshold ?? [];
    public List<List<int>> GetModeSkills(int monsterType) => m_dicModeSkills.GetValueOrDefault(monsterType) ?? [];
    /// <summary>
    /// Gives the times of all the boss's skills; `curSkillId` has no effect here and is applied
    /// only in GetAttackTriggerTime.
    /// </summary>
    public List<float> GetAttackTriggerTimes(int monsterType, int curSkillId) => Of(monsterType)?.attackTriggerTime ?? [];
    /// <summary>
    /// A skill beyond the end of the list gets 0, as does an unknown monster.
    /// </summary>
    public float GetAttackTriggerTime(int monsterType, int curSkillId) => GetAttackTriggerTimes(monsterType, curSkillId).ElementAtOrDefault(curSkillId);
    public List<float> GetAttackData(int monsterType, int curSkillId) => m_dicAttackDatas.GetValueOrDefault(monsterType)?.ElementAtOrDefault(curSkillId) ?? [];
    public int GetAttackAreaType(int monsterType, int curSkillId) => Of(monsterType)?.attackAreaType.ElementAtOrDefault(curSkillId) ?? 0;
    public int GetSkillType(int monsterType, int curSkillId) => Of(monsterType)?.skillType.ElementAtOrDefault(curSkillId) ?? 0;

    /// <summary>
    /// The two lists are read separately, so if one is shorter only that coordinate becomes 0.
    /// </summary>
    public Vector2 GetAttackOffset(int monsterType, int curSkillId) =>
        Of(monsterType) is { } row ? new(row.attackOffsetX.ElementAtOrDefault(curSkillId), row.attackOffsetY.ElementAtOrDefault(curSkillId)) : default;
}

public sealed class ZERER_ConfigBossSkillInfoItem : ConfigRowAutoParse
{
    public int monsterType, extraModeNum;
    public List<int> modeThreshold = [];
    public StringList modeSkill = new(); // for each mode "skill,skill"
    public List<float> attackTriggerTime = [], attackOffsetX = [], attackOffsetY = [];
    public List<int> attackAreaType = [];
    public StringList attackDatas = new(); // for each skill "a,b,c"
    public List<int> skillType = [];
}

/// What summoning a particular monster costs, room by room.
public sealed class ZERER_ConfigSpecialSummonInfo : TConfigList<ZERER_ConfigSpecialSummonInfoItem>
{
    const int BulletMonster = 365;

    /// <summary>
    /// Keyed by the monster that is shown; `real` leads from the monsters behind it to the same
    /// rows.
    /// </summary>
    readonly Dictionary<int, ZERER_ConfigSpecialSummonInfoItem> m_dicSpecialSummonInfo = [];
    /// The first row that names a real monster, and its place there.
    readonly Dictionary<int, (ZERER_ConfigSpecialSummonInfoItem Row, int Place)> real = [];

    protected override void LoadContentEnd()
    {
        real.Clear();
        // A row showing 10 with real monsters 101 and 102 stores 102 with place 1. That place
        // later picks the entry in `costType` and `costNum`, so those lists must keep the order of
        // `realMonsterType`.
        foreach (var row in EachUnique(m_dicSpecialSummonInfo, row => row.showMonsterType))
            for (int i = 0; i < row.realMonsterType.Count; i++) real.TryAdd(row.realMonsterType[i], (row, i));
    }

    /// <summary>
    /// Hands out the table's own dictionary, so a change made by the caller changes later lookups
    /// too.
    /// </summary>
    public Dictionary<int, ZERER_ConfigSpecialSummonInfoItem> GetSpecialSummonInfoDic() => m_dicSpecialSummonInfo;
    public ZERER_ConfigSpecialSummonInfoItem? GetSpecialSummonInfoByType(int monsterType) => m_dicSpecialSummonInfo.GetValueOrDefault(monsterType);
    public int GetPropUseNumByRealType(int realMonsterType) => real.TryGetValue(realMonsterType, out var at) ? at.Row.GetPropUseNum(at.Place) : 0;
    /// <summary>
    /// Indexes `costType` directly: it needs an entry for every real monster of the row.
    /// </summary>
    public int GetPropUseTypeByRealType(int realMonsterType) => real.TryGetValue(realMonsterType, out var at) ? at.Row.costType[at.Place] : 0;
    /// <summary>
    /// A monster that no row names is shown as itself.
    /// </summary>
    public int GetShowTypeByRealType(int realMonsterType) => real.TryGetValue(realMonsterType, out var at) ? at.Row.showMonsterType : realMonsterType;
    /// <summary>
    /// Expects a real monster type, not a shown one. Unknown monsters have cost type 0 and so are
    /// not bullet monsters.
    /// </summary>
    public bool IsBulletMonster(int monsterType) => GetPropUseTypeByRealType(monsterType) == BulletMonster;

    /// What can be summoned in this room: the best first, and of equals the one that pays more.
    public List<ZERER_ConfigSpecialSummonInfoItem> GetSpecialSummonInfo()
    {
        IEnumerable<ZERER_ConfigSpecialSummonInfoItem> rows = values;
        // An empty room list, or one that begins with 0, means every room. Without game parameters
        // no row is filtered out.
        if (GDUtil.globalParams is ZERER_GameGlobalParam { m_iRoomType: var room }) rows = rows.Where(row => row.roomType is [] or [0, ..] || row.roomType.Contains(room));
        // Sorting happens only while the player is a game player; otherwise the table's order
        // stays. A monster without info counts as paying 0, and full ties keep the table's order.
        if (GDUtil.myPlay is ZERER_GamePlayerNode)
            rows = rows.OrderByDescending(row => row.monsterQuality).ThenByDescending(row => ZERER_Config.Get()?.monsterInfo.GetMonsterInfoByType(row.showMonsterType)?.goldNumShow.At(0)?.intValue ?? 0);
        // A new list, so the caller may reorder it without touching `values`.
        return [.. rows];
    }
}

public sealed class ZERER_ConfigSpecialSummonInfoItem : ConfigRowAutoParse
{
    public int showMonsterType;
    public List<int> realMonsterType = [];
    public int monsterQuality;
    public List<int> roomType = [];
    public int unlockRevelationLevel, unlockVipLevel, unlockBossChallenge;
    public List<int> costType = []; // 365: a bullet monster
    public List<StringList> costNum = []; // for each kind the count in every room

    /// <summary>
    /// Takes the place of the real monster in its row and picks the count for the current room.
    /// </summary>
    public int GetPropUseNum(int iCostIndex)
    {
        // An empty room list costs 0 here, although GetSpecialSummonInfo reads it as every room.
        if (roomType.Count == 0 || iCostIndex >= costNum.Count) return 0;
        int current = ZERER_GlobalData.m_serverRoomType;
        // For every-room rows the place comes from the room table, otherwise from the row's own
        // list. A room not in that list gives -1, which is raised to 0, the first count.
        int room = roomType[0] == 0 ? ZERER_Config.Get()?.roomInfo.GetRoomIndex(current) ?? 0 : Math.Max(0, roomType.LastIndexOf(current));
        var costs = costNum[iCostIndex].variables;
        // Later rooms share the last count: with rooms 1, 2, 3 and counts 10, 20, room 3 has place
        // 2, is held to 1 and costs 20. At least one count is needed.
        return costs[Math.Min(room, costs.Count - 1)].intValue;
    }
}

public sealed class ZERER_TalentInfo : TConfigList<ZERER_TalentInfoItem>
{
    readonly Dictionary<int, List<ZERER_TalentInfoItem>> ofHeroes = [];
    readonly Dictionary<int, ZERER_TalentInfoItem> talents = [];

    protected override void LoadContentEnd()
    {
        Group(ofHeroes, row => row.heroId);
        FirstWins(talents, row => row.skillType);
    }

    /// <summary>
    /// A copy, and empty rather than null for an unknown hero.
    /// </summary>
    public List<ZERER_TalentInfoItem> FindAllHeroTalentList(int heroId) => [.. ofHeroes.GetValueOrDefault(heroId) ?? []];

    /// By row; none where the hero has not reached any. The last argument means nothing.
    public Dictionary<int, ZERER_TalentInfoItem>? FindUnLockTalentList(int heroId, int heroLevel, int b)
    {
        var unlocked = new Dictionary<int, ZERER_TalentInfoItem>();
        // `heroLevel` is measured against the row's `heroStar`: at 3, talents of star 1 to 3 are
        // included and star 4 is not.
        foreach (var row in ofHeroes.GetValueOrDefault(heroId) ?? [])
            if (row.heroStar <= heroLevel) unlocked[row.id] = row;
        return unlocked.Count > 0 ? unlocked : null;
    }

    /// <summary>
    /// All of the hero's talents whatever the star; empty, never null, unlike FindUnLockTalentList.
    /// </summary>
    public Dictionary<int, ZERER_TalentInfoItem> FindHeroInitTalentList(int heroId)
    {
        var all = new Dictionary<int, ZERER_TalentInfoItem>();
        foreach (var row in ofHeroes.GetValueOrDefault(heroId) ?? []) all.TryAdd(row.id, row);
        return all;
    }

    /// By the talent's skill.
    public ZERER_TalentInfoItem? FindTalent(int id) => talents.GetValueOrDefault(id);
}

public sealed class ZERER_TalentInfoItem : ConfigRowAutoParse
{
    public int skillType, skillLev;
    public string skill_name = "", normalNote = "";
    public int cd, parameter, functionId;
    public StringList parameter1 = new(), parameter2 = new(), parameter3 = new();
    public int heroId, heroStar;
}
