/*
 * Keeps the player's records of skills, weapons and pets, and answers what he has, at which level
 * and for how long. Skills and pets sit in lists searched by id, weapons in a dictionary. All
 * three kinds are granted in the same way: the old record becomes an Ownership, Extended works out
 * the new one from the seconds, and its HaveType and Until are written back, into a new record if
 * there was none. The variants that take days turn them into seconds first. In the boss challenge
 * the answers about skills depart from what the list holds.
 */
namespace Client;

/// What the player owns: skills, weapons and pets, some of them for a time only.
public partial class ZERER_GamePlayerNode
{
    /// <summary>
    /// An int, so that it compares with skill ids and can stand as a constant pattern in
    /// GetSkillLevel.
    /// </summary>
    const int SplitArrow = (int)CharacterSkillID.SplitArrow;

    public List<UserSkill> m_packSkill = [];
    /// Everybody has the split arrow in the boss challenge.
    public UserSkill? tempSkill;
    public List<UserWeapon> m_equipmentWeapons = [], m_packWeapons = [];
    /// <summary>
    /// By sPropID. GetWeapon looks only here, not in the two lists above.
    /// </summary>
    public Dictionary<int, UserWeapon> m_dicAllWeapons = [];
    public int m_iWeaponFuncEnergy;
    public List<UserPet> m_packPet = [];
    public UserPet? currentBattlePet;

    // ---- skills

    public UserSkill? GetUserSkill(int skill)
    {
        // The first request makes the lent record and later ones get the same object; it goes
        // before one in m_packSkill.
        if (skill == SplitArrow && InBossChallenge) return tempSkill ??= new UserSkill { sSkillID = SplitArrow };
        return m_packSkill.Find(owned => owned.sSkillID == skill);
    }

    static Ownership Of(UserSkill? skill) => skill == null ? Ownership.None : new(skill.cHaveType, skill.iExpireTime);

    /// <summary>
    /// In the boss challenge this is true even without a record, so GetSkillLeftExpireTime still
    /// has to allow for none and then gives 0.
    /// </summary>
    public bool GetHasSkill(int skill) => InBossChallenge || Of(GetUserSkill(skill)).Holds;
    public bool GetSkillEquiped(int skill) => GetUserSkill(skill)?.cStatusFlag == 1;
    public int GetSkillLeftDay(int skill) => Of(GetUserSkill(skill)).DaysLeft;
    public int GetSkillLeftExpireTime(int skill) => GetHasSkill(skill) ? GetUserSkill(skill)?.iExpireTime ?? 0 : 0;

    public void UnlockSkill(int skill, int days, bool cover) => UnlockSkilTimeStamp(skill, Ownership.Days(days), cover);

    /// A skill for a time has to be equipped by hand.
    public void UnlockSkilTimeStamp(int skill, int seconds, bool cover)
    {
        var owned = GetUserSkill(skill);
        // Worked out before a new record is made, so that a skill he lacks starts from
        // Ownership.None.
        var now = Of(owned).Extended(seconds, cover);
        if (owned == null)
        {
            owned = new UserSkill { sSkillID = (short)skill, cStatusFlag = 1 };
            if (skill == SplitArrow) NoteFirstSplitArrow();
            m_packSkill.Add(owned);
        }
        (owned.cHaveType, owned.iExpireTime) = (now.HaveType, now.Until);
        // Has to come after the new record got its flag 1: a skill for good starts equipped, one
        // for a time does not. An equipped skill whose time is merely extended is taken off too.
        if (!now.IsForGood) owned.cStatusFlag = 0;
    }

    /// <summary>
    /// The key holds the user id, so each account on the device is noted once for itself.
    /// </summary>
    static void NoteFirstSplitArrow()
    {
        var key = "HasActiveSplitArrow" + ZERER_GlobalData.m_iUserId;
        if (PlayerPrefsUtil.GetBool(key)) return;
        PlayerPrefsUtil.SetBool(key, true);
        PlayerPrefsUtil.SaveAll();
    }

    /// The hero's own skills rise with the hero, which the scripts know; all others with the VIP level.
    public int GetSkillLevel(int skill)
    {
        var level = ZERER_Config.Get()?.skillExtraInfo.GetSkillLev(skill, m_iVipLev) ?? 0;
        // Only for the local player and these three functions. If the script system or its
        // FindSkillLevel is missing, the level from the table stays.
        if (this == GDUtil.myPlay && ZERER_Config.Get()?.skillInfo.GetSkillFuncId(skill, 0) is (int)CharacterSkillID.AccurateArrow or (int)CharacterSkillID.ArrowRain or SplitArrow
            && LuaManager.Get()?.GetSingletonLuaObject("DataCenterHeroSystem") is { } heroes && heroes.GetPath<object>("FindSkillLevel") is LuaFunction find)
            level = find.Ask<LuaTable, int, int>(heroes, skill);
        // The boss challenge lends at least level 1: 0 becomes 1, while 2 and above stay.
        return InBossChallenge && level < 2 ? 1 : level;
    }

    // ---- weapons

    static Ownership Of(UserWeapon? weapon) => weapon == null ? Ownership.None : new(weapon.cHaveType, weapon.iLastTime);

    public UserWeapon? GetWeapon(int weapon) => m_dicAllWeapons.GetValueOrDefault(weapon);
    public int GetWeaponLastTime(int weapon) => GetWeapon(weapon)?.iLastTime ?? 0;
    /// <summary>
    /// -1 means no record, which keeps it apart from a have type of 0.
    /// </summary>
    public int GetWeaponHaveType(int weapon) => GetWeapon(weapon)?.cHaveType ?? -1;
    public bool HaveWeapon(int weapon) => Of(GetWeapon(weapon)).Holds;

    /// Replaces a record of the same weapon.
    public void UnlockWeapon(UserWeapon weapon) => m_dicAllWeapons[weapon.sPropID] = weapon;
    public void UnlockWeapon(int weapon, int days, bool cover) => UnlockWeaponTimeStamp(weapon, Ownership.Days(days), cover);

    public void UnlockWeaponTimeStamp(int weapon, int seconds, bool cover)
    {
        var now = Of(GetWeapon(weapon)).Extended(seconds, cover);
        // A new record gets only its id here; type and time follow below, for old and new alike.
        if (GetWeapon(weapon) is not { } owned) m_dicAllWeapons[weapon] = owned = new UserWeapon { sPropID = (short)weapon };
        (owned.cHaveType, owned.iLastTime) = (now.HaveType, now.Until);
    }

    public void UpdateWeapon(int weapon, int level, bool cover)
    {
        // With cover the level replaces the old one, otherwise it is added: 3 and 2 give 2 or 5. A
        // weapon that HaveWeapon denies is left alone.
        if (HaveWeapon(weapon)) m_dicAllWeapons[weapon].sUpgradeTimes = (short)(cover ? level : m_dicAllWeapons[weapon].sUpgradeTimes + level);
    }

    public void SetWeaponPropUsed(int weapon, int value)
    {
        if (HaveWeapon(weapon)) m_dicAllWeapons[weapon].cPropUsed = (byte)value;
    }

    public void UpdateWeaponFuncEnergy(int value) => m_iWeaponFuncEnergy = value;

    // ---- pets

    public UserPet? GetUserPet(int pet) => m_packPet.Find(owned => owned.sPetID == pet);

    /// Every pet there is, with the player's own record of those that he has.
    public List<UserPetVo> GetUserPetVoList() => (ZERER_Config.Get()?.petInfo.values ?? []).ConvertAll(row => new UserPetVo
    {
        iPetId = row.petId,
        userPet = GetUserPet(row.petId),
        sPetName = row.petName,
        lisPetUpStarPiece = row.upStarPiece.Ints(),
        iPieceId = row.pieceId,
        iUnlockType = row.unlockType,
        iUnlockParam = row.unlockParam,
    });

    /// <summary>
    /// The spread hands over a fresh collection, not the pet's own archive; ten zeros serve when
    /// there is no pet or no archive.
    /// </summary>
    public Dictionary<int, PetTaskInfoVo> GetCurPetTaskInfoVoList(int pet) =>
        ZERER_Config.Get()?.petTaskInfo.GetPetTaskInfoListByPetId(pet, [.. GetUserPet(pet)?.iTaskArchive ?? new int[10]]) ?? [];

    public UserPet? UpdateUserPet(int pet, int taskLine, int value)
    {
        var owned = GetUserPet(pet);
        // The cast turns a negative line into a huge number, so one comparison checks both ends.
        // Outside the range nothing is written, but the pet is still returned.
        if (owned != null && (uint)taskLine < owned.iTaskData.Length) owned.iTaskData[taskLine] = value;
        return owned;
    }

    /// State 1: this one fights and no other does.
    public void UpdatePetEquipState(int pet, int state, int level)
    {
        // Any state but 1 only clears this pet's flag and leaves the others as they are.
        foreach (var owned in m_packPet)
            if (owned.sPetID == (short)pet) owned.cStatusFlag = (byte)(state == 1 ? 1 : 0);
            else if (state == 1) owned.cStatusFlag = 0;
        // The level counts only for a pet added here; one already in the list keeps its own.
        if (GetUserPet((short)pet) == null) m_packPet.Add(new UserPet { sPetID = (short)pet, cStatusFlag = (byte)state, cLevel = (byte)level });
        // Comes last, so that the character renews its pet after the flags are set.
        if (!ZERER_GlobalData.IsLobby()) GamePlayerManager.Get()?.GetCharacterByPos(m_iTableNumExtra)?.NewPet();
    }

    public UserPet PetUnlock(int pet, int level, int expiry, int[] taskData, int[] taskArchive, bool cover)
    {
        var owned = OwnPet(pet, expiry, cover);
        (owned.cLevel, owned.iTaskData, owned.iTaskArchive) = ((byte)level, taskData, taskArchive);
        return owned;
    }

    public void PetUnlockDay(int pet, int days, bool cover) => PetUnlockTimeStamp(pet, Ownership.Days(days), cover);

    /// More time for a pet that he has leaves it as far as it has come.
    public void PetUnlockTimeStamp(int pet, int seconds, bool cover) => OwnPet(pet, seconds, cover);

    UserPet OwnPet(int pet, int seconds, bool cover)
    {
        var owned = GetUserPet((short)pet);
        var now = (owned == null ? Ownership.None : new(owned.cHaveType, owned.iExpireTime)).Extended(seconds, cover);
        // Level 1 is only a start: PetUnlock overwrites it, PetUnlockTimeStamp lets it stand. The
        // flag below becomes 0 for old pets too, so a fighting pet stops counting as such until
        // UpdatePetEquipState sets it again.
        if (owned == null) m_packPet.Add(owned = new UserPet { sPetID = (short)pet, cLevel = 1 });
        (owned.cHaveType, owned.iExpireTime, owned.cStatusFlag) = (now.HaveType, now.Until, 0);
        return owned;
    }
}

/// A pet as the panels show it; `userPet` is none while the player does not have it.
public class UserPetVo
{
    public int iPetId;
    /// <summary>
    /// The same object as in m_packPet, so a write here changes the player's own pet.
    /// </summary>
    public UserPet? userPet;
    public string sPetName = "";
    public List<int> lisPetUpStarPiece = [];
    public int iPieceId, iUnlockType;
    public long iUnlockParam;
}

/// A weapon as the panels show it; they fill it themselves.
public class DataWeaponInfo
{
    public int weaponId, nowLevel, haveType, deadLineTimestamp;
    public bool equip;
    public List<LuaTable> unlockCost = [], levelUpCost = [];
    public ZERER_ConfigWeaponClientInfoItem? config;
}
