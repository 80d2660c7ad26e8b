/*
 * Works out from VIP level, props and timers which violent and clone skill the player has, and
 * whether one may be used now. GetViolent and GetAvatar pick the skill's id, which the level
 * methods reduce to a number from 0 to 3. JudgeUseSkill compares that id with the wanted one and
 * leaves tickets and gems to Judge, which JudgeUseProp shares. Nothing is spent or sent here: the
 * caller gets a number, whose meaning depends on the method and the skill.
 */
namespace Client;

/// Violent shots and clones: which of these skills the player has, and whether he may use one.
public partial class ZERER_GamePlayerNode
{
    const int CloneSkill = 104, CloneSkill2 = 105, ViolentSkill = 106, ViolentSkill2 = 107, CloneSkill3 = 108, ViolentSkill3 = 109;
    const int EndlessClone = 114, EndlessViolent = 115;

    const int ViolentTicket = 318, CloneTicket = 319, FreeGameViolentTicket = 325, FreeGameCloneTicket = 326, EndlessViolentProp = 328, EndlessCloneProp = 329;

    /// What `JudgeUseSkill` and `JudgeUseProp` answer. A missing price has a number of its own for each of them.
    const int FreeToUse = 0, CanPay = 1, NotAllowed = 2, TooFewGems = 3, PropHasNoPrice = 3, CloneHasNoPrice = 4, NoViolentTicket = 4, PropTooDear = 2;

    public float totalUnlimitedAvatarTime, totalUnlimitedRageTime, totalUnlimitedLockTime;

    public int GetViolent()
    {
        // A running timer grants the endless skill everywhere; the prop does so only outside the
        // boss challenge.
        if (totalUnlimitedRageTime > 0 || (IsHasFreeViolent() && !InBossChallenge)) return EndlessViolent;
        // The arms are tried from the top, so the highest limit must stay first: VIP 7 fails > 8
        // and gets ViolentSkill2. Levels 0 and 1 have the skill only in a trial.
        return m_iVipLev switch { > 8 => ViolentSkill3, > 5 => ViolentSkill2, > 1 => ViolentSkill, _ => InTrial ? ViolentSkill : 0 };
    }

    public int GetAvatar()
    {
        if (totalUnlimitedAvatarTime > 0 || (IfHasFreeAvatar() && !InBossChallenge)) return EndlessClone;
        return m_iVipLev switch { > 9 => CloneSkill3, > 7 => CloneSkill2, > 3 => CloneSkill, _ => InTrial ? CloneSkill : 0 };
    }

    static bool InBossChallenge => Domain == LevelStartor.EDomain.ChallengeBoss;
    static bool InTrial => Domain is LevelStartor.EDomain.ChallengeBoss or LevelStartor.EDomain.RoleExperience;

    /// <summary>
    /// The endless skill counts as level 1, even for a VIP level that would otherwise give 3.
    /// </summary>
    public int GetViolentLevel() => GetViolent() switch { ViolentSkill or EndlessViolent => 1, ViolentSkill2 => 2, ViolentSkill3 => 3, _ => 0 };
    public int GetAvatarLevel() => GetAvatar() switch { CloneSkill or EndlessClone => 1, CloneSkill2 => 2, CloneSkill3 => 3, _ => 0 };
    public bool IsHasFreeViolent() => GetPropNum(EndlessViolentProp) > 0;
    public bool IfHasFreeAvatar() => GetPropNum(EndlessCloneProp) > 0;

    /// <summary>
    /// Looks at the VIP level alone, not at trials, timers or props. The limits repeat those of
    /// GetViolent and GetAvatar and have to change with them.
    /// </summary>
    public bool IsReachVipLevelForSkill(int skill) => skill switch
    {
        CloneSkill => m_iVipLev > 3,
        CloneSkill2 => m_iVipLev > 7,
        ViolentSkill => m_iVipLev > 1,
        ViolentSkill2 => m_iVipLev > 5,
        CloneSkill3 => m_iVipLev > 9,
        ViolentSkill3 => m_iVipLev > 8,
        EndlessClone or EndlessViolent => true,
        _ => false,
    };

    public bool IsReachVipLevelForProp(int prop) => true;

    /// What the local trials grant, where no server does.
    public int GetViolentStatusInChallengeBoss() => (int)(m_iVipLev switch
    {
        >= 9 => EGunStatus.GUNBASE_VIOLENT_THREE_STATUS,
        < 6 => EGunStatus.GUNBASE_VIOLENT_ONE_STATUS,
        _ => EGunStatus.GUNBASE_VIOLENT_TWO_STATUS,
    });

    /// <summary>
    /// The steps of GetAvatar, but with no empty answer: up to 7 double, 8 and 9 triple, from 10 on
    /// four shots.
    /// </summary>
    public int GetAvatarStatusInChallengeBoss() => (int)(m_iVipLev switch
    {
        >= 10 => EGunStatus.GUNBASE_FOURSHOT_STATUS,
        < 8 => EGunStatus.GUNBASE_DOUBLESHOT_STATUS,
        _ => EGunStatus.GUNBASE_TRIBLESHOT_STATUS,
    });

    /// 0 free, 1 for gems, 2 not allowed, 3 too few gems, 4 not to be had.
    public int JudgeUseSkill(int skill, bool inFreeGame)
    {
        // Comes before the switch, so in the boss challenge even an unknown skill number is free.
        if (InBossChallenge) return FreeToUse;
        switch (skill)
        {
            case CloneSkill or CloneSkill2 or CloneSkill3:
                if (inFreeGame) return GetPropNum(FreeGameCloneTicket) > 0 ? FreeToUse : NotAllowed;
                // Comparing ids works because they rise with the rank: 104, 105, 108, and the
                // endless 114 above them all. The violent skills follow the same pattern. The
                // price is asked for the level he has, not for the one wanted.
                return GetAvatar() < skill ? NotAllowed : Judge(CloneTicket, PriceOf(skill, GetAvatarLevel()), m_iIntegral, withoutPrice: CloneHasNoPrice, tooDear: TooFewGems);
            case ViolentSkill or ViolentSkill2 or ViolentSkill3:
                // A missing ticket answers 4 here, but 2 for the clones above.
                if (inFreeGame) return GetPropNum(FreeGameViolentTicket) > 0 ? FreeToUse : NoViolentTicket;
                return GetViolent() < skill ? NotAllowed : Judge(ViolentTicket, PriceOf(skill, GetViolentLevel()), m_iIntegral, withoutPrice: NotAllowed, tooDear: TooFewGems);
            case EndlessClone: return GetAvatar() == EndlessClone && (IfHasFreeAvatar() || totalUnlimitedAvatarTime > 0) ? FreeToUse : NotAllowed;
            case EndlessViolent: return GetViolent() == EndlessViolent && (IsHasFreeViolent() || totalUnlimitedRageTime > 0) ? FreeToUse : NotAllowed;
            default: return NotAllowed;
        }
    }

    /// 0 he has it, 1 he can buy it, 2 too few gems, 3 not for sale.
    public int JudgeUseProp(int prop) => Judge(prop, ZERER_Config.Get()?.shopInfo.GetShopItemBuyPrice(prop) ?? -1, GetPropNum(1), withoutPrice: PropHasNoPrice, tooDear: PropTooDear);

    /// <summary>
    /// The order matters: owning the prop beats any price, and -1 must be caught before the
    /// comparison, as any balance from 0 up would seem to cover it. At a price of 50, 30 gems give
    /// tooDear and 50 give CanPay.
    /// </summary>
    int Judge(int prop, long price, int gems, int withoutPrice, int tooDear) =>
        GetPropNum(prop) > 0 ? FreeToUse : price == -1 ? withoutPrice : gems < price ? tooDear : CanPay;

    /// <summary>
    /// Missing tables yield -1, which Judge reads as having no price.
    /// </summary>
    static long PriceOf(int skill, int level) => ZERER_Config.Get()?.skillInfo.GetSkillPrice(skill, level) ?? -1;
}
