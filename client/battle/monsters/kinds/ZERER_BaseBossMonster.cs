using System.Collections;

namespace Client;

/// Stands at the room's boss point. It comes when a script lets it, fights in phases, each with skills of its own, and takes
/// its music and its camera along when it goes.
public class ZERER_BaseBossMonster : ZERER_BaseGroupMonster
{
    const float ChangeTime = 1.2f, ExitTime = 10;
    const double BeforeShow = 1;
    const float SinkFrames = 80, Depth = 15;

    public Vector3 m_vec3InitPos;

    /// For scripts: shows him from when he appears.
    public Camera? m_Camera;

    /// Its body is there, but its appearance has not begun.
    bool waits;

    /// It has just changed its phase and does nothing else.
    public bool m_hurtingAnim;

    public List<int> m_rageModeHpPercentNums = [];
    public List<List<int>> m_modeSkills = [];

    /// How many thresholds its hit points have fallen below.
    public int m_curModeIndex { get; private set; }

    public override bool IsBoss() => true;
    public virtual bool IsWorldBoss() => false;

    static ZERER_ConfigBossSkillInfo Skills => ZERER_Config.Need().bossSkillInfo;
    protected int Kind => monsterInfo.baseMonsterType;

    protected static Vector3 RoomPoint => ZERER_Config.Need().roomInfo.GetBossAppearPos(ZERER_GlobalData.m_serverRoomType);

    /// Both tutorials are played on the first one's beach, the team's in no room.
    protected virtual Vector3 BossPoint() => LevelStartor.Get()?.domain is LevelStartor.EDomain.BattleGuide or LevelStartor.EDomain.TeamUpGuide
        ? ZERER_Config.Need().newPlayerRoomInfo.GetBossAppearPos(ZERER_GlobalData.newPlayerScenes) : RoomPoint;

    // ---- it comes

    public override void Init(MonsterGeneralInfo record, GameObject parent)
    {
        if (GameMonsterManager.Get() is { } field) field.m_bossMonster = this;
        m_vec3InitPos = BossPoint();
        waits = record.m_iInitStatus == EMonsterInitStatus.Appear;
        base.Init(record, parent);
        if (IsBodyNull()) return;
        m_motion.Live?.SetNavEnabled(false);
        SetBodyPos(m_vec3InitPos);
        referenceNode?.transform.Find("effPart/eff_exit")?.gameObject.SetActive(false);
        m_hurtingAnim = false;
        m_curModeIndex = 0;
        m_rageModeHpPercentNums = Skills.GetModeThresholds(Kind);
        m_modeSkills = Skills.GetModeSkills(Kind);
        ChangeNormalDeadEffectMode(false);
        if (!waits) ShowBossView(true);
    }

    /// For scripts: now it appears.
    public void InitAfterAim()
    {
        if (!waits || IsBodyNull()) return;
        waits = false;
        SetBodyActive(true);
        ChangeStatus(MonsterStatusEnum.APPEAR);
        BeginToAppear();
        PlaySoundBossAppear();
        if (m_Camera != null) m_Camera.Enabled = true;
        ShowBossView(true);
        GameMonsterManager.Get()?.TakeBossMusic();
    }

    protected override void Appear()
    {
        if (!waits) base.Appear();
    }

    static void ShowBossView(bool on) => GamePlayerManager.Get()?.GetSelfCharacter()?.ChangeBossCamera(on);

    /// It does not walk.
    public override void Move(Vector3 target) { }

    public override void LookAtTarget(Transform? target)
    {
        if (referenceNode?.attackTurnToTarget == true) base.LookAtTarget(target);
    }

    public override void SelectAttackAim(ZERER_BaseCharacter character)
    {
        base.SelectAttackAim(character);
        m_vecBirthPos = GetBodyPos();
    }

    public override bool IsCanBeAttack() => GetStatus() != MonsterStatusEnum.EXIT && base.IsCanBeAttack();

    // ---- phases

    public override void LogicUpdate()
    {
        if (GetStatus() == MonsterStatusEnum.EXIT)                          // its own time tells when that ends
        {
            if (IsAnimatorCurrentName("Exit") && IsAnimatorActionEnd()) SetBodyBaseVisible(false);
            return;
        }
        base.LogicUpdate();
        if (GetStatus() is MonsterStatusEnum.ATTACK or MonsterStatusEnum.APPEAR) return;        // who comes back with his wounds rises first
        if (m_curModeIndex < m_rageModeHpPercentNums.Count && !m_bHasDead && m_iNowHp < (long)m_iMaxHp * m_rageModeHpPercentNums[m_curModeIndex] / 100) IncModeIndex();
    }

    public void IncModeIndex()
    {
        m_curModeIndex++;
        ChangeStatus(MonsterStatusEnum.HURT);
        ChangeNormalDeadEffectMode(true);
        ChangeAnimatorIdle(1);
        ShowBossPhase1Eff(false);
        ShowBossPhase2Eff(true);
        m_hurtingAnim = true;
        if (GetCurSkillReferenceNode(0) is { } part && GetSlotSkillPos() is { } slot)
        {
            GameHitEffectManager.Get()?.PlayEffect(Names.HitEffect, slot.Position, 90, 0, part.goEffAttack, 0, slot.gameObject);
            ComponentExtension.ReActive(part.gameObject);
            SoundManager.Get()?.PlayAudioItem($"sound_monster_hit_{Kind}");
        }
        SoundManager.Get()?.PlayAudioItem($"sound_monster_change_{Kind}");
        TimerManager.Get()?.AddEvent(() => m_hurtingAnim = false, ChangeTime);
    }

    // ---- it strikes

    public override void PlayAttackAudio() { }

    /// The phase's own skills go before what a kind of boss has chosen.
    public override void DoAttack(ZERER_BaseCharacter character, int skillId)
    {
        if (m_hurtingAnim) return;
        if (m_curModeIndex < m_modeSkills.Count && m_modeSkills[m_curModeIndex] is { Count: > 0 } skills) m_iCurSkillIndex = skills[World.Current.Random.Range(0, skills.Count)];
        AnnouncedPlace = null;
        base.DoAttack(character, skillId);
    }

    /// Around the place that it has marked, or where the skill comes from.
    public override bool CheckHit(Vector3 target)
    {
        if (GetSlotSkillPos() is not { } slot) return false;
        int skill = m_iCurSkillIndex, area = Skills.GetAttackAreaType(Kind, skill);
        var offset = Skills.GetAttackOffset(Kind, skill);
        var (center, point) = area switch
        {
            1 => (AnnouncedPlace ?? slot.Position, target),
            2 => (default, slot.InverseTransformPoint(target)),
            _ => (slot.Position + new Vector3(offset.X, 0, offset.Y), target),
        };
        return ZERER_MonsterAttackHelper.CheckResult(center, point, area, Skills.GetAttackData(Kind, skill));
    }

    // ---- it goes

    /// The ground takes back what has lain there.
    public override void OnDeadUpdate()
    {
        if (m_bIsDelayDestroy || GetActorModel() is not { } model || FindMonsterStatus<ZERER_DeadMonsterStatus>(MonsterStatusEnum.DEAD) is not { } death) return;
        float share = 1 - (monsterInfo.deathDelayDestroy - death.m_iCurDestroyFrame) / SinkFrames;
        if (share > 0) model.transform.LocalPosition = new(0, -Depth * share * share, 0);
    }

    /// Who is leaving can only fall, or be gone.
    public override void DoChangeStatus(MonsterStatusEnum status)
    {
        if (GetStatus() == MonsterStatusEnum.EXIT && status is not (MonsterStatusEnum.DESTROY or MonsterStatusEnum.DEAD)) return;
        base.DoChangeStatus(status);
        if (status == MonsterStatusEnum.DESTROY) GiveBackTheBattle();
        else if (status == MonsterStatusEnum.EXIT) FindMonsterStatus<ZERER_ExitMonsterStatus>(status)?.HideCountdown();     // everybody sees it go
    }

    /// However it went: its camera, and the music and the panels unless they are another boss's by now.
    void GiveBackTheBattle()
    {
        ShowBossView(false);
        if (GameMonsterManager.Get() is not { } field || field.GetMapBoss() is not null) return;
        field.NeedPlayBossBGM = false;
        CloseBossPanels();
    }

    /// Who has been killed goes with his show.
    public override void DoExit(Vector3 position, int type)
    {
        if (IsKilled) return;
        waits = false;                                                      // it will not appear any more
        if (GameMonsterManager.Get() is { } field) field.NeedPlayBossBGM = false;
        if (type != 2)
        {
            ChangeStatus(MonsterStatusEnum.DESTROY);
            ExitEff();
            return;
        }
        ChangeStatus(MonsterStatusEnum.EXIT);
        SetAnimatorExit(true);
        SetColliderEnable(false);
        if (IsShadowOn())
        {
            SetShadowOn(false);
            SetVisibleProjShadow(false);
        }
        BattleLink.Tell("monsterExit", new[] { m_iType, (int)m_iMainId, (int)m_iSubId });
        TimerManager.Need().AddEvent(() =>
        {
            if (GetStatus() == MonsterStatusEnum.EXIT) ExitEnd();
        }, ExitTime);
        PlaySoundMonsterExit();
    }

    public virtual void ExitEnd()
    {
        SetColliderEnable(true);
        CloseBossPanels();
        ChangeStatus(MonsterStatusEnum.DESTROY);
    }

    static void CloseBossPanels()
    {
        if (UIManager.Get() is not { } windows) return;
        windows.FindWindow("UIBattleBossWindow")?.Hide();
        windows.FindWindow("UIBattleSkillWindow")?.CallFunc("HideBossSkill");
    }

    public override void OnHPZeroDead()
    {
        CloseBossPanels();
        base.OnHPZeroDead();
    }

    public override void OnRealDead()
    {
        base.OnRealDead();
        CloseBossPanels();
        SoundManager.Get()?.PlayAudioItem("sound_monster_dead_boss");
        SoundManager.Get()?.PlayAudioItem("sound_ui_victory");
        if (GameMonsterManager.Get() is { } field) field.NeedPlayBossBGM = false;
        Log.Info("BOSS 死亡！！！！");
        if (m_iDeadPos == GDUtil.myPlay.m_iTableNumExtra) LevelStartor.Need().StartRoutine(Show());     // that outlives the boss
    }

    IEnumerator Show()
    {
        yield return new WaitSeconds(BeforeShow);
        if (ResLoader.TryLoadPrefabInstance<ActorModel>($"actor_perform_{m_iType}_prefab") is not { } model) yield break;
        model.gameObject.SetActive(false);
        model.Init(null, null, new());
        model.bossPerform.Init(this);
    }
}
