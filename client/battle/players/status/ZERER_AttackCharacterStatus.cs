using static Client.ZERER_BaseCharacter;

namespace Client;

/// Shoots round after round. The shots themselves leave when the animation says so, one in each loop.
public sealed class ZERER_AttackCharacterStatus : ZERER_CharacterStatus
{
    const int MostHaste = 20000;
    const float HasteUnit = 10000;

    /// In steps. A round lasts a few; one whose animation never came would hold him for good.
    const int LongestRound = 60;

    /// The round is over, and each step decides about the next.
    public bool m_bCurRoundAttacked;
    int steps;

    /// Rounds that are still owed: of another seat those that the server has announced, of the player's one for each press.
    public int m_iOtherShotNum;

    public bool m_iCanAutoAttack = true;

    public override CharacterStatusEnum statusEnum => CharacterStatusEnum.ATTACK;

    public override void Init(ZERER_BaseCharacter body)
    {
        base.Init(body);
        m_iCanAutoAttack = !InDreadLordRoom;
        body.SetAnimatorBattle(0);
        body.ChangeAnimatorSpecialIdle(false);
        if (body.attackTarget is not { } target)
        {
            body.ChangeStatus(CharacterStatusEnum.IDLE);
            body.StopMove();
            return;
        }
        body.StopMove();
        if (!CheckAttack()) return;
        body.SetAnimatorCurSkillType(EActorSkill.Skill0, false);
        body.LookAtTarget(target.GetBodyTransform());
        (m_bCurRoundAttacked, m_iOtherShotNum, steps) = (false, 0, 0);
        body.SetAnimatorSpeed((Math.Min(Haste(), MostHaste) / HasteUnit + 1) * body.characterConfigInfo.attackSpeed);
    }

    /// What the player's privileges add, as the scripts reckon it.
    static int Haste() => LuaManager.Get()?.GetSingletonLuaObject("DataCenterPrivilegeAddition") is { } privileges
        ? UtilityLuaGuide.GetIntFromLuaFunc(privileges, "GetAtkSpeedAddition") : 0;

    bool MayShoot() => m_baseCharacter.IsHaveAttackTarget() && m_baseCharacter.TryShot() && m_baseCharacter.attackTarget?.IsCanBeAttack() == true;

    public bool CheckAttack()
    {
        var body = m_baseCharacter;
        if (!body.m_bSelf) return true;
        if (MayShoot() && body.CanAttackAim() && body.m_myPlayer?.m_bAutoFightFromSpecialMonster != true) return m_iCanAutoAttack;
        body.ChangeStatus(CharacterStatusEnum.IDLE);
        return false;
    }

    public override void Update()
    {
        if (!m_iCanAutoAttack) return;
        var body = m_baseCharacter;
        if (body.forceAttackTimer > 0) body.forceAttackTimer = Math.Max(0, body.forceAttackTimer - Time.StepDelta);
        if (m_bCurRoundAttacked) DecideNextRound(body);
        else if (body.IsAnimatorSkillEnd((int)EActorSkill.Skill0) || ++steps > LongestRound)
        {
            m_bCurRoundAttacked = true;
            if (body.m_bSelf) DecideNextRound(body);                        // before the next arrow would be due
        }
    }

    void DecideNextRound(ZERER_BaseCharacter body)
    {
        if (!body.m_bSelf && !ZERER_BaseCharacter.InTeamTutorial)
        {
            DecideAnnouncedRound(body);
            return;
        }
        if (!body.CanAttackAim())
        {
            if (body.m_bIsOnLock && body.attackTarget is not null)
            {
                body.ChangeStatus(CharacterStatusEnum.PURSUE);
                return;
            }
            body.ChangeAttackTarget(null);
        }
        bool fires = !body.m_bSelf || body.m_myPlayer?.bAutoFire() == true;
        if ((fires || m_iOtherShotNum > 0) && MayShoot() && body.CanAttackAim())
        {
            if (!fires) m_iOtherShotNum--;
            NextRound(body);
        }
        else if (body.forceAttackTimer <= 0)
        {
            Stop(body, true);
            if (fires && body.m_bSelf) body.m_characterStatus?.Update();    // the next one, without losing his rhythm
        }
    }

    void DecideAnnouncedRound(ZERER_BaseCharacter body)
    {
        if (!body.IsHaveAttackTarget()) Stop(body, true);
        else if (m_iOtherShotNum <= 0) Stop(body, false);
        else
        {
            m_iOtherShotNum--;
            NextRound(body);
        }
    }

    static void Stop(ZERER_BaseCharacter body, bool forgets)
    {
        if (forgets) body.ChangeAttackTarget(null);
        body.SetSlotShotEffectVisible(false);
        body.SetSlotShotKbEffectVisible(false);
        body.ChangeStatus(CharacterStatusEnum.IDLE);
    }

    /// It must play out before the next one is taken.
    void NextRound(ZERER_BaseCharacter body)
    {
        if (body.attackTarget is not { } target || target.IsBodyNull()) return;
        if (!body.CanAttackAim())
        {
            body.ChangeStatus(CharacterStatusEnum.PURSUE);
            return;
        }
        body.SetAnimatorCurSkillType(EActorSkill.Skill0, false);
        (m_bCurRoundAttacked, steps) = (false, 0);
        body.LookAtTarget(target.GetBodyTransform());
    }

    public override void Attack()
    {
        if (!m_baseCharacter.m_bSelf) m_iOtherShotNum++;
        else if (!m_iCanAutoAttack && m_baseCharacter.IsOutOfAttackRang()) m_baseCharacter.ChangeStatus(CharacterStatusEnum.PURSUE);
        else
        {
            if (m_baseCharacter.m_myPlayer?.bAutoFire() != true) m_iOtherShotNum++;
            m_baseCharacter.LookAtTarget(m_baseCharacter.attackTarget?.GetBodyTransform());
        }
    }

    public override void OnSkill()
    {
        m_bCurRoundAttacked = true;
        m_baseCharacter.SetAnimatorBattle(1);
        base.OnSkill();
    }
}
