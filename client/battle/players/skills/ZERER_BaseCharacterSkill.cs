/*
 * Keeps the id, level, cooldown and rate of one character's skill, and decides whether and on whom
 * it is played. InitSkill has to come first, since the other methods read the character and id it
 * sets. EnableWantUseSkill tests level, ownership, cooldown and chance; Prepare finds a target and
 * faces it; PlaySkill stops the character and starts animation, sound and buff. The two derived
 * skills add nothing to this behaviour.
 */
namespace Client;

/// One of a hunter's arrow skills: the client asks for it, the server grants it, the hunter plays it.
public class ZERER_BaseCharacterSkill
{
    public enum CharacterSkillID { NULL, AccurateArrow = 301, ArrowRain, SplitArrow }

    public CharacterSkillID m_skillID;
    public int m_iSkillID;
    public ZERER_BaseCharacter m_character = null!;
    /// <summary>
    /// Read once, when the skill object is made; a later change of GDUtil.myPlayerNode is not
    /// followed.
    /// </summary>
    public ZERER_GamePlayerNode? playerNode = GDUtil.myPlayerNode;
    public float m_iSkillCD, m_iSkillCDTimer;
    public int m_iSkillCDFrame, m_iSkillCDFrameCount, m_iSkillRate, m_iSkillLevel, m_iSkillLimit;
    public bool m_bSkillActive = true;

    static LevelStartor.EDomain? Domain => LevelStartor.Get()?.domain;

    public virtual void InitSkill(ZERER_BaseCharacter character, CharacterSkillID id)
    {
        // The order matters: SetSkillID looks up the hero by this character's role, and
        // UpdateSkillInfo needs the id that SetSkillID settles.
        m_character = character;
        SetSkillID(id);
        UpdateSkillInfo();
    }

    public void SetSkillID(CharacterSkillID id)
    {
        m_skillID = id;
        var hero = ZERER_Config.Need().heroClientInfo.FindHero(m_character.m_iRoleId);
        switch (id)
        {
            // This id and the rain's come from the hero's row, so they can differ between heroes.
            // Without a row the former id stays, 0 on a new object. SplitArrow uses its enum
            // value, 303.
            case CharacterSkillID.AccurateArrow: m_iSkillID = hero?.heroNormalSkill ?? m_iSkillID; break;
            case CharacterSkillID.ArrowRain: m_iSkillID = hero?.heroSuperSkill ?? m_iSkillID; break;
            case CharacterSkillID.SplitArrow: m_iSkillID = (int)id; break;
            default: Log.Error($"SetSkillID not imlemented:{(int)id}"); break;
        }
    }

    public void UpdateSkillInfo()
    {
        m_iSkillLevel = playerNode?.GetSkillLevel(m_iSkillID) ?? 0;
        // The older cooldown and rate stay in place at level 0, but IsReady refuses that level
        // before they count.
        if (m_iSkillLevel == 0) return;
        var levels = ZERER_Config.Need().skillExtraInfo;
        m_iSkillCD = levels.GetSkillCD(m_iSkillID, m_iSkillLevel);
        // Cooldown becomes frames at 20 to the unit, fractions dropped: 2.5 gives 50, 0.33 gives
        // 6. The counters restart as well, so a change of level begins a new wait.
        m_iSkillCDFrame = (int)(m_iSkillCD * 20);
        (m_iSkillCDFrameCount, m_iSkillCDTimer) = (0, 0);
        m_iSkillRate = levels.GetSkillRate(m_iSkillID, m_iSkillLevel);
        m_iSkillLimit = levels.GetSkillLimit(m_iSkillID, m_iSkillLevel);
    }

    protected bool IsReady(bool hasCooled)
    {
        // Levels are compared at each call, so a change is picked up without a notice. Without a
        // player node the left side is null, which differs from any number; the refresh then sets
        // level 0 and the answer is false.
        if (playerNode?.GetSkillLevel(m_iSkillID) != m_iSkillLevel) UpdateSkillInfo();
        return m_iSkillLevel > 0 && m_character.m_bSelf && hasCooled;
    }

    protected bool IsLucky() => World.Current.Random.Range(0, 100) < m_iSkillRate;

    public virtual void WantUseSkill() { }
    /// <summary>
    /// Chance is drawn only after the other conditions hold.
    /// </summary>
    public virtual bool EnableWantUseSkill() => IsReady(m_iSkillCDFrameCount >= m_iSkillCDFrame) && IsLucky();
    public virtual void LogicUpdate() { }
    public int GetRealSkillID() => m_iSkillID;
    public void SetSkillActive(bool active) => m_bSkillActive = active;

    /// The rain falls on the strongest one there is.
    public ZERER_BaseMonster? GetSkillTarget()
    {
        // Other skills stay with the character's current target; only the rain chooses by the
        // level's domain, and an unknown domain takes the last arm.
        if (m_skillID != CharacterSkillID.ArrowRain) return m_character.attackTarget;
        return Domain switch
        {
            LevelStartor.EDomain.ChallengeBoss => GameMonsterManager.Get()?.GetBossChallengeBossMonster(),
            LevelStartor.EDomain.RoleExperience => GameMonsterManager.Get()?.GetRoleExperienceMonster(),
            _ => GameMonsterManager.Get()?.GetBossLevelMonster(),
        };
    }

    /// False without anybody to play it on.
    public bool Prepare()
    {
        // Comparing with true lets missing or different global parameters count as an ordinary
        // room. In a Dread Lord room the rain is played on the current target, like the other
        // skills.
        bool rains = m_skillID == CharacterSkillID.ArrowRain && (GDUtil.globalParams as ZERER_GameGlobalParam)?.IsDreadLordRoom() != true;
        if ((rains ? GetSkillTarget() : m_character.attackTarget) is not { } target) return false;
        m_character.LookAtTarget(target.GetMonsterAttackedSlot2());
        // The others already aim at attackTarget; only the rain may have picked somebody else and
        // has to switch the character over.
        if (!rains) return true;
        m_character.ChangeAttackTarget(target);
        target.m_pAttackMySelf = m_character;
        return true;
    }

    public void PlaySkill()
    {
        m_character.SetMoveSpeed(0);
        m_character.m_bOnSkillUsed = true;
        PlaySkillAnimation();
        PlaySkillAudio();
        PlaySkillBuff();
    }

    public void PlaySkillAnimation() => m_character.SetAnimatorCurSkillType(m_skillID switch
    {
        CharacterSkillID.AccurateArrow => EActorSkill.Skill4,
        CharacterSkillID.ArrowRain => EActorSkill.Skill5,
        _ => EActorSkill.Skill3,
    }, false);

    public void PlaySkillAudio()
    {
        // The key is built from the enum member's name, ArrowRain giving sound_skill_arrowrain, so
        // renaming a member changes which sound is asked for.
        if (m_character.IsSelf()) SoundManager.Get()?.PlayAudioItem($"sound_skill_{m_skillID.ToString().ToLowerInvariant()}");
    }

    public void PlaySkillBuff()
    {
        if (m_skillID == CharacterSkillID.ArrowRain) m_character.ShowShortBuff(Actor.EActorShortBuffType.ArrowRain, true);
    }
}

public sealed class ZERER_CharacterSkillAccurateArrow : ZERER_BaseCharacterSkill;
public sealed class ZERER_CharacterSkillArrowRain : ZERER_BaseCharacterSkill;

/// Kept for scripts: the skills by name.
public sealed class ZERER_SkillProfiles : Component
{
    public enum ActiveSkill
    {
        /// <summary>
        /// Unnumbered members count on from the one before: this run ends at 115, the arrows are
        /// 301 to 303 as in CharacterSkillID, and SKILL_SUPPORT is 21011. Inserting a member shifts
        /// the rest of its run.
        /// </summary>
        SKILL_LOCKFISH = 100, SKILL_FREEZE, SKILL_PENETRATE, SKILL_ADD_SEED, SKILL_TWO_SHOT, SKILL_THREE_SHOT, SKILL_VIOLENT_ONE, SKILL_VIOLENT_TWO,
        SKILL_FOURE_SHOT, SKILL_VIOLENT_THREE, SKILL_JIJI, SKILL_DIZZINESS, SKILL_LIGHT, SKILL_LASER, SKILL_FREE_TWO_SHOT, SKILL_FREE_VIOLENT_ONE,
        SKILL_SPECIALSUMMON = 201, SKILL_ACCURATEARROW = 301, SKILL_ARROWRAIN, SKILL_SPLITARROW, SKILL_RAPID_FIRE = 21010, SKILL_SUPPORT,
    }
}
