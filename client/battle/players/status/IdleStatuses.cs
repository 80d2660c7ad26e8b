using static Client.ZERER_BaseCharacter;

namespace Client;

/// Stands; with automatic fire it looks for somebody to shoot.
public sealed class ZERER_IdleCharacterStatus : ZERER_CharacterStatus
{
    const int SearchEvery = 5, LeavesStanceAfter = 4;

    public int m_iIdleTime, m_iStopAttackTime, m_iCurSpecialIdleWaitTime;
    public bool m_iCanAutoAttack = true;
    public float m_iSpecialIdleWaitTime = 300;

    public override CharacterStatusEnum statusEnum => CharacterStatusEnum.IDLE;

    public override void Init(ZERER_BaseCharacter body)
    {
        base.Init(body);
        body.SetAnimatorCurSkillType(EActorSkill.Null, false);
        body.ChangeAnimatorSpecialIdle(false);
        (m_iStopAttackTime, m_iIdleTime) = (0, SearchEvery);
        m_iCanAutoAttack = !InDreadLordRoom;
        int interval = body.characterConfigInfo.idleInterval;
        m_iSpecialIdleWaitTime = interval > 0 ? interval + World.Current.Random.Range(50, 100) : 0;
    }

    public override void Update()
    {
        if (m_baseCharacter.m_bSelf && m_iCanAutoAttack)
        {
            if (m_iIdleTime++ >= SearchEvery)
            {
                m_iIdleTime = 0;
                if (Search()) return;
            }
            LeaveStance();
        }
        if (m_iSpecialIdleWaitTime <= 0 || LevelStartor.Get()?.domain == LevelStartor.EDomain.BattleGuide) return;
        if (++m_iCurSpecialIdleWaitTime <= m_iSpecialIdleWaitTime) return;
        m_iCurSpecialIdleWaitTime = 0;
        SpecialIdle();
    }

    /// False when there is nothing to search for.
    bool Search()
    {
        var body = m_baseCharacter;
        if (body.m_myPlayer is not { } me) return false;
        var wanted = me.m_lisTargetMonsterId;
        bool fires = me.bAutoFire();
        if (fires && wanted.Count > 0 && !body.m_bOnSkillUsed && (GDUtil.globalParams as ZERER_GameGlobalParam)?.IsMatchRoom() == true)
        {
            body.SearchAppointAimAutoFight(wanted);
            return true;
        }
        if (body.IsHaveAttackTarget() && fires)
        {
            if (body.CanAttackAim())
            {
                body.AttackMonster(body.attackTarget);
                return true;
            }
        }
        else if (!me.m_bHighAutoFight)
        {
            if (me.bContainLockFishStatus() || me.m_bAutoFight)
            {
                body.SearchAimAutoFight();
                return true;
            }
            body.SetAnimatorRunInPlace(false);
            return false;
        }
        if (wanted.Count == 0) body.SearchAimAutoFight();
        else body.SearchAppointAimAutoFight(wanted);
        return true;
    }

    void LeaveStance()
    {
        if (m_iStopAttackTime++ <= LeavesStanceAfter) return;
        m_iStopAttackTime = 0;
        m_baseCharacter.SetAnimatorBattle(0);
    }
}

/// Passes the time.
public sealed class ZERER_SpecialIdleCharacterStatus : ZERER_CharacterStatus
{
    public const string m_sSpecialIdle = "SpecialIdle";

    public override CharacterStatusEnum statusEnum => CharacterStatusEnum.SPECIALIDLE;

    public override void Init(ZERER_BaseCharacter body)
    {
        base.Init(body);
        body.SetAnimatorCurSkillType(EActorSkill.Null, false);
        body.ChangeAnimatorSpecialIdle(true);
        PlaySpecialIdleSound();
    }

    public void PlaySpecialIdleSound()
    {
        var row = m_baseCharacter.characterConfigInfo;
        if (!m_baseCharacter.IsSelf() || row.playIdleSoundRate == 0 || row.IdleSoundCount == 0) return;
        if (World.Current.Random.Range(1, 101) <= row.playIdleSoundRate)
            SoundManager.Get()?.PlayAudioItem($"player_{row.heroId}_show_{World.Current.Random.Range(1, row.IdleSoundCount + 1)}");
    }

    /// Out of sight it is over at once.
    public override void Update()
    {
        if (m_baseCharacter.IsModelVisible() && !(m_baseCharacter.IsAnimatorCurrentName(m_sSpecialIdle) && m_baseCharacter.IsAnimatorActionTransitionEnd(.8f))) return;
        m_baseCharacter.ChangeAnimatorSpecialIdle(false);
        Idle();
    }

    void Wake() => m_baseCharacter.ChangeAnimatorSpecialIdle(false);

    public override void Attack()
    {
        Wake();
        base.Attack();
    }

    public override void Pursue()
    {
        Wake();
        base.Pursue();
    }

    public override void OnSkill()
    {
        Wake();
        base.OnSkill();
    }
}
