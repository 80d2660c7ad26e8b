namespace Client;

/// A monster of the battle. The server creates, moves, hurts and kills it; the client shows that, and proposes what those do
/// that are after the local player.
public partial class ZERER_BaseMonster : Actor
{
    const int HurtRest = 320;
    public static readonly Vector3 mDefaultStageScale = new(1.2f);

    public uint m_iMainId, m_iSubId, m_iGroupId;
    public long m_lLocalMonsterId;
    public int m_iMaxHp, m_iNowHp, m_iDelHp, m_iNewerGuideType;
    public MonsterGeneralInfo? generalInfo;
    public ZERER_ConfigMonsterInfoItem monsterInfo = new();
    public ZERER_ConfigMonsterAttackInfoItem? monsterAttackInfo;
    public ZERER_ConfigMonsterSoundInfoItem? monsterSoundInfo;
    public List<GameObject> effGoList = [];
    public bool m_bBulletMonster, m_bHasAttackAni;
    public float m_fMoveAnimSpeed = 1;
    public int m_specialIdleInterval, m_curSpIdleInterval;

    bool isAnnounced;

    /// Where it is at home: it flees back to here.
    public Vector3 m_vecBirthPos;
    public Vector3 m_vecPatrolPos, m_vecExitPos;
    public Vector3 m_OffSetPos;

    public Vector3 offsetPos => m_OffSetPos;
    protected MonsterNames Names => MonsterNames.Of(monsterInfo.baseMonsterType);

    public override bool IsMonster() => true;
    public override bool IsTargetEnemy(Actor target) => target.IsPlayer();
    public override Actor? GetAttackTarget() => attackTarget;
    public static string GetAssetKey(int modelType) => MonsterNames.Of(modelType).Body;
    public override string GetAssetKey() => GetAssetKey(m_iModelType);
    public Vector2 GetPosV2() => GetBodyPos() is var p ? new(p.X, p.Z) : default;

    // ---- how it comes

    public virtual void Init(MonsterGeneralInfo record, GameObject parent)
    {
        hasGoldDrop = false;
        generalInfo = record;
        m_lisExtraDropInfo.Clear();
        effGoList.Clear();
        m_iType = m_iModelType = record.m_iType;
        (m_iMainId, m_iSubId, m_iGroupId, m_iNewerGuideType) = (record.m_iMainId, record.m_iSubID, record.m_iGroupID, record.m_iNewerGuideType);
        (m_iNowHp, m_iMaxHp) = (Whole(record.m_iNowHp), Whole(record.m_iMaxHp));
        m_lLocalMonsterId = ZERER_GlobalData.CalculateLocalMonsterID(m_iMainId, m_iSubId);
        (m_iDeadType, m_iDeadPos, m_iAbnormalType, m_iCurSkillIndex) = (EMonsterDeathType.Alive, -1, -1, 0);
        m_iGold = ZERER_GlobalData.GetMonsterGoldNumWithTax(m_iType);
        attackTarget = null;
        ReadTables();

        if (!InitBody(parent)) return;
        InitMotion(true);
        if (IsBoss()) Tasks.Watch(InitAnimatorController());
        m_motion.Live?.SetPos(record.m_fX, record.m_fZ);
        PlaceSkillSlot();
        SetNormalEffectVisible(true);
        SetVisibleEffFreeze(false);
        SetVisibleEffHurt(false);
        SetVisibleEffSelect(false);
        SetSelectCircleVisible(false);
        SetAppearEffectVisible(false, 0);
        SetDeadEffectVisible(false);
        SetLockEffectVisible(false);
        InitSkillPart();
        InitStatus();
        StageMonsterLogic();
        AppearWithTip(record);
    }

    /// More hit points than that count as that many.
    internal static int Whole(uint hp) => (int)Math.Min(hp, int.MaxValue);

    void ReadTables()
    {
        var tables = ZERER_Config.Need();
        monsterInfo = tables.monsterInfo.FindMonsterInfo(m_iType) ?? new() { monsterType = m_iType, baseMonsterType = m_iType };
        monsterAttackInfo = tables.monsterAttackInfo.FindAttackInfo(m_iType);
        monsterSoundInfo = tables.monsterSoundInfo.FindSoundInfo(monsterInfo.baseMonsterType);
        mMoveSpeed = monsterInfo.moveSpeed;
        m_bHasAttackAni = monsterInfo.hasAttackAnime == 1 && monsterAttackInfo is not null;
        attackType = monsterAttackInfo?.attackType ?? 0;
        m_specialIdleInterval = m_curSpIdleInterval = monsterInfo.specialIdleInterval;
        m_bBulletMonster = tables.specialSummonInfo.IsBulletMonster(m_iType);
    }

    /// Attack type 1 leaves it where the body's makers put it.
    void PlaceSkillSlot()
    {
        if (monsterAttackInfo is not { attackType: not 1 } attack || referenceNode?.skillPos.Live is not { } slot) return;
        slot.transform.LocalPosition = new(attack.attackOffsetX, slot.transform.LocalPosition.Y, attack.attackOffsetY);
    }

    /// Who comes near the player is announced first, and only then seen.
    void AppearWithTip(MonsterGeneralInfo record)
    {
        m_vecBirthPos = GetBodyPos();
        if (GDUtil.globalParams is ZERER_GameGlobalParam room && room.IsDreadLordRoom() && LevelStartor.Get()?.domain != LevelStartor.EDomain.RoleExperience)
        {
            BattleLink.Tell("createMonsterTips", new object[] { monsterInfo, this });
            return;                                                 // a script shows it
        }
        if (!TakesTip(record))
        {
            Appear();
            return;
        }
        BattleLink.Tell("createMonsterTips", new object[] { monsterInfo });
        isAnnounced = true;
        if ((int)monsterInfo.appearTipTime is > 0 and var seconds) TimerManager.Need().AddEvent(EndAnnouncement, seconds, 1, true);
        else EndAnnouncement();
    }

    /// When its time is up; or somebody farther off has killed it, and all shall see it fall.
    void EndAnnouncement()
    {
        if (!isAnnounced) return;
        isAnnounced = false;
        Appear();
    }

    bool TakesTip(MonsterGeneralInfo record)
    {
        if (GameManager.Get() is not { } battle || battle.gameStartTime <= ZERER_GlobalData.HEARTBEATNOTICETIME) return false;
        if (GameMonsterManager.Get() is not { } field || GamePlayerManager.Get() is not { } players) return false;
        if (Vector3.Distance(new(record.m_fX, 0, record.m_fZ), players.GetSelfCharacterCenterPos()) > monsterInfo.appearTipDistance) return false;
        float now = (float)Time.SinceScene;
        if (field.sameMonsterAppearTime.TryGetValue(monsterInfo.monsterType, out float last) && now - last < monsterInfo.appearIntervalTime) return false;
        field.sameMonsterAppearTime[monsterInfo.monsterType] = now;
        return true;
    }

    protected override void OnModel() => BeginToAppear();

    /// Its status would do so a picture later, and until then it would stand there as if it had always done.
    protected void BeginToAppear()
    {
        bool appears = (mNextStatus == MonsterStatusEnum.Null ? GetStatus() : mNextStatus) == MonsterStatusEnum.APPEAR;
        if (appears && HasAppearAnimation() && GetBodyVisible()) SetAnimatorAppear();
    }

    protected virtual void Appear()
    {
        if (IsBodyNull()) return;                                   // it went before it was seen
        if (monsterInfo.monsterGrade == 1) SetUseBlobShadow(true);
        bool isSeen = GetBodyVisible();                             // a boss is called in while he is announced
        SetBodyActive(true);
        m_vecBirthPos = GetBodyPos();
        if (!isSeen) BeginToAppear();
    }

    // ---- monsters that the room puts on its stage

    int StagePriority() => ZERER_Config.Get() is not { } tables ? 0
        : LevelStartor.Get()?.domain == LevelStartor.EDomain.BattleGuide ? tables.newPlayerRoomInfo.GetStageMonsterPri(m_iType, -1)
        : tables.roomInfo.GetStageMonsterPri(m_iType, -1);

    public void StageMonsterLogic()
    {
        int priority = StagePriority();
        ChangeScale(priority > 0 ? mDefaultStageScale : Vector3.One);
        if (priority <= 0) return;
        GameMonsterManager.Get()?.AddMonsterPriorityInfo(this, priority);
        Tasks.Watch(LoadStageEffect());
    }

    async Task LoadStageEffect()
    {
        if (referenceNode?.goEffNormal.Live is not { } under) return;
        if (await ResLoader.LoadPrefabInstanceAsync("eff_m_MainStageMonster_prefab", under.transform, false) is not { } effect) return;
        if (IsBodyNull()) ResLoader.DestroyObject(effect);
        else effGoList.Add(effect);
    }

    public void RemoveSelfStagePriorityInfo(bool isKill)
    {
        if (StagePriority() is > 0 and var priority) GameMonsterManager.Get()?.RemoveMonsterPriorityInfo(m_lLocalMonsterId, priority, isKill);
    }

    // ---- each battle frame

    public override void LogicUpdate()
    {
        if (mCurrentStatus is null) return;
        if (m_iLastHurtSpeakTime < monsterInfo.GetSpeakTimeByFrameCount()) m_iLastHurtSpeakTime++;
        if (m_iLastHurtTime < HurtRest) m_iLastHurtTime++;
        mCurrentStatus.Update();
    }

    public virtual void Move(Vector3 target)
    {
        SetAnimatorSpeed(m_fMoveAnimSpeed);
        StartMove(target);
    }

    public virtual void LookAtTarget(Transform? target)
    {
        if (target != null) TurnToTargetPos(target.Position);
    }

    public bool HasAppearAnimation() => referenceNode?.appearAnimation == true;

    // What a kind of monster does in the status that is its own.
    public virtual void OnSpecialStatusInit() { }
    public virtual void OnSpecialStatusUpdate() { }

    // ---- how it goes

    public virtual void ExitEff()
    {
        string effect = monsterInfo.exitEffLevel == 0 ? "eff_lichang_prefab" : $"eff_m_lichang_{monsterInfo.exitEffLevel}_prefab";
        GameHitEffectManager.Get()?.PlayEffect(effect, GetBodyPos(), 50);
    }

    public void AddEffGo(GameObject? effect)
    {
        if (effect != null) effGoList.Add(effect);
    }

    public void ReleaseEffGo()
    {
        foreach (var effect in effGoList) ResLoader.DestroyObject(effect);
        effGoList.Clear();
    }

    public virtual void Disable()
    {
        if (m_pBodyInfo == null) return;
        SetLockEffectVisible(false);
        ReleaseModel();
        ReleaseEffGo();
        m_pBodyInfo.SetActive(false);
        ResLoader.DestroyObject(m_pBodyInfo);
        m_pBodyInfo = null;
    }
}
