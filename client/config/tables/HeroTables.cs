namespace Client;

/// The character models and how they move.
public sealed class ZERER_ConfigCharacterInfo : TConfigList<ZERER_ConfigCharacterInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigCharacterInfoItem> byType = [];
    readonly Dictionary<(int Hero, int Self), ZERER_ConfigCharacterInfoItem> byHero = [];

    protected override void LoadContentEnd()
    {
        byHero.Clear();
        foreach (var row in EachUnique(byType, row => row.characterType)) byHero.TryAdd((row.heroId, row.modelSelf), row);
    }

    public ZERER_ConfigCharacterInfoItem? FindCharacterInfo(int characterType) => byType.GetValueOrDefault(characterType);
    public ZERER_ConfigCharacterInfoItem? FindCharacterInfoFromHeroId(int heroId, int modelSelf) => byHero.GetValueOrDefault((heroId, modelSelf));
}

public sealed class ZERER_ConfigCharacterInfoItem : ConfigRowAutoParse
{
    public int characterType;
    public float moveSpeed, attackEndDistance, attackeStartDistance, bossExtraRange, attackSpeed, attackSendShotTime;
    public float attackLockTime; // seconds
    public int heroId;
    public int modelSelf; // 1: for the own character, 0: for the others
    public int idleInterval, playIdleSoundRate, IdleSoundCount;

    /// In steps; parts of a second don't count.
    public int GetAttackLockTimeForFrame() => (int)attackLockTime * 20;
}

public sealed class ZERER_ConfigHeroClientInfo : TConfigList<ZERER_ConfigHeroClientInfoItem>
{
    const short BareHands = 30000;

    readonly Dictionary<int, ZERER_ConfigHeroClientInfoItem> byHero = [];

    protected override void LoadContentEnd() => Unique(byHero, row => row.heroId);

    internal ZERER_ConfigHeroClientInfoItem? FindHero(int heroId) => byHero.GetValueOrDefault(heroId);
    public string GetHeroName(int heroId) => FindHero(heroId)?.heroName ?? "";
    public short GetDefaultWeapon(int heroId) => (short)(FindHero(heroId)?.defaultWeapon ?? BareHands);
    public ZERER_ConfigHeroClientInfoItem? GetConfigByBundleId(int bundleId) => values.Find(row => row.packageId == bundleId);
    public ZERER_ConfigHeroClientInfoItem? FindHeroFromPropId(int id) => values.Find(row => row.unlockItem.At(0)?.intValue == id);
    public ZERER_ConfigHeroClientInfoItem? FindHeroFromDebrisId(int id) => values.Find(row => row.unlockCost.At(0) is not null && row.GetHeroDebrisId() == id);
    public List<ZERER_ConfigHeroClientInfoItem> GetHerosInBundle() => values.FindAll(row => row.isHeroPackage);
}

public sealed class ZERER_ConfigHeroClientInfoItem : ConfigRowAutoParse
{
    public int heroId;
    public string heroName = "";
    public int quality, weaponType;
    public string des = "";
    public StringList heroStarDetail = new();
    public string heroNickName = "";
    public int starLimit;
    public StringList levelUpCost = new();
    public ConfigMaterialList repeatCompensate = new();
    public int isChipUnlock; // 1: with fragments
    public StringList unlockCost = new(); // "item,count"
    public StringList showExternal = new(), showExternalDes = new();
    public StringList unlockStar = new(); // for the display at the same place
    public StringList attack = new(); // these begin with level 1
    public StringList hp = new(), suckBlood = new();
    public int modelId;
    public StringList heroFunc = new(), heroFuncEffect = new(), heroFuncUnlock = new(), heroFuncDes = new(), unlockItem = new();
    public StringList propSource = new();
    public int heroNormalSkill, heroSuperSkill, passiveSkill;
    public bool isHeroPackage;
    public int packageId, defaultWeapon, defaultAvatar, groupId;
    public StringList displayModelLevel = new();

    const int NeverUnlocked = 999;

    public string? GetShowExternalDesc(int index) => index < unlockStar.variables.Count ? showExternalDes.At(index)?.content : null;
    public int GetShowExternalUnlockStar(int index) => unlockStar.At(index)?.intValue ?? NeverUnlocked;

    public int GetLevelAttack(int level) => attack.OfLevel(level);
    public int GetLevelHp(int level) => hp.OfLevel(level);
    public int GetLevelSuckBlood(int level) => suckBlood.OfLevel(level);

    /// The display of that kind, from its star on.
    bool IsUnlocked(int kind, int level) => showExternal.variables.FindIndex(shown => shown.intValue == kind) is var index and >= 0 && level >= unlockStar.At(index)?.intValue;
    public bool IsCommonEffectUnlock(int level) => IsUnlocked(2, level);
    public bool IsTurntableUnlock(int level) => IsUnlocked(3, level);

    public int GetHeroDebrisId() => unlockCost.At(0)?.stringArrayValue is [var id, ..] ? CellText.Int(id) : 0;
    public int GetHeroItemId() => unlockItem.At(0)?.intValue ?? -1;
    public List<int> GetPropSource() => propSource.Ints();
}

/// The effects with which a character arrives.
public sealed class ZERER_ConfigCharacterAppearInfo : TConfigList<ZERER_ConfigCharacterAppearInfoItem>;

public sealed class ZERER_ConfigCharacterAppearInfoItem : ConfigRowAutoParse
{
    public string desc = "", uiEffect = "", sceneEffect = "";
    public float shotTime;
}

/// Portraits and their frames.
public sealed class ZERER_HeadInfo : TConfigList<ZERER_HeadInfoItem>
{
    public List<ZERER_HeadInfoItem> GetHeadTypeList(int type) => values.FindAll(row => row.type == type);
}

public sealed class ZERER_HeadInfoItem : ConfigRowAutoParse
{
    public int type;
    public string name = "";
    public int quality;
    public string finish = "", resource = "", three = "";
}

/// The banner shown when a player enters a room.
public sealed class ZERER_ConfigEnterRoomBannerItemInfo : TConfigList<ZERER_ConfigEnterRoomBannerItem>
{
    readonly Dictionary<int, ZERER_ConfigEnterRoomBannerItem> m_dicEnterRoomBannerInfo = [];
    readonly Dictionary<int, ZERER_ConfigEnterRoomBannerItem> ofGroups = [];

    protected override void LoadContentEnd()
    {
        ofGroups.Clear();
        foreach (var row in EachUnique(m_dicEnterRoomBannerInfo, row => row.id)) ofGroups.TryAdd(row.groupId, row);
    }

    public List<ZERER_ConfigEnterRoomBannerItem> GetList() => values;
    public ZERER_ConfigEnterRoomBannerItem? FindByGroupId(int groupId) => ofGroups.GetValueOrDefault(groupId);

    public int GetTypeById(int id) => Of(id)?.type ?? -1;
    public string GetNameById(int id) => Of(id)?.name ?? "";
    public int GetQualityById(int id) => Of(id)?.quality ?? -1;
    public string GetFinishById(int id) => Of(id)?.finish ?? "";

    ZERER_ConfigEnterRoomBannerItem? Of(int id)
    {
        if (m_dicEnterRoomBannerInfo.TryGetValue(id, out var row)) return row;
        Log.Error($"获取套装横幅数据有误，请检查id :{id}是否准确");
        return null;
    }
}

public sealed class ZERER_ConfigEnterRoomBannerItem : ConfigRowAutoParse
{
    public int type;
    public string name = "";
    public int quality;
    public string finish = "";
    public int groupId;
}
