namespace Client;

/// The character models and how they move.
public sealed class ZERER_ConfigCharacterInfo : TConfigList<ZERER_ConfigCharacterInfoItem>;

public sealed class ZERER_ConfigCharacterInfoItem : ConfigRowAutoParse
{
    public int characterType;
    public float moveSpeed, attackEndDistance, attackeStartDistance, bossExtraRange, attackSpeed, attackSendShotTime;
    public float attackLockTime; // seconds
    public int heroId;
    public int modelSelf; // 1: for the own character, 0: for the others
    public int idleInterval, playIdleSoundRate, IdleSoundCount;
}

public sealed class ZERER_ConfigHeroClientInfo : TConfigList<ZERER_ConfigHeroClientInfoItem>;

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

    /// The display of kind 2, from its star on.
    public bool IsCommonEffectUnlock(int level) => showExternal.variables.FindIndex(kind => kind.intValue == 2) is var index and >= 0 && level >= unlockStar.At(index)?.intValue;
}

/// The effects with which a character arrives.
public sealed class ZERER_ConfigCharacterAppearInfo : TConfigList<ZERER_ConfigCharacterAppearInfoItem>;

public sealed class ZERER_ConfigCharacterAppearInfoItem : ConfigRowAutoParse
{
    public string desc = "", uiEffect = "", sceneEffect = "";
    public float shotTime;
}

/// Portraits and their frames.
public sealed class ZERER_HeadInfo : TConfigList<ZERER_HeadInfoItem>;

public sealed class ZERER_HeadInfoItem : ConfigRowAutoParse
{
    public int type;
    public string name = "";
    public int quality;
    public string finish = "", resource = "", three = "";
}

/// The banner shown when a player enters a room.
public sealed class ZERER_ConfigEnterRoomBannerItemInfo : TConfigList<ZERER_ConfigEnterRoomBannerItem>;

public sealed class ZERER_ConfigEnterRoomBannerItem : ConfigRowAutoParse
{
    public int type;
    public string name = "";
    public int quality;
    public string finish = "";
    public int groupId;
}
