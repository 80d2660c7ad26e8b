namespace Client;

/// A player's hunter. A seat has its main body at the virtual place 1 and, while it is under a clone status, others at 0, 2 and 3.
public partial class ZERER_BaseCharacter : Actor
{
    /// Kept for scripts.
    public enum CharacterSkillType
    {
        Null = -1, Common, Calabash, Frozen, Lock, Frenzy, Clone, Transfer, WhiteGoldGun, BronzeGun, SliveGun, GoldGun, ArrowRain, AccurateArrow, SplitArrow,
    }

    const int FirstHero = 1;

    public int m_iSex, m_iUserId, m_iPos, m_iVirtualPos = 1, m_iMaxHp, m_iNowHp, m_iRoleId, m_iRoleLevel = 1;

    /// This client moves it and shoots with it.
    public bool m_bSelf;

    public bool isDead;
    public ZERER_ConfigCharacterInfoItem characterConfigInfo = new();

    /// Flash when coins reach the seat.
    public List<GameObject> glowEffectList = [];

    public int m_iNewerGuideStatus = -1;
    public bool m_bInit;
    public ZERER_GamePlayerNode? m_myPlayer = GDUtil.myPlayerNode;
    public Animator? m_gameCameraAnimator;
    public AreaTriggerSystemBaseController? m_areaTriggerSystemBaseCtrl { get; set; }

    internal bool IsMainBody => m_iVirtualPos == 1;
    internal ZERER_GamePlayerNode? SeatNode => GDUtil.tableItem.m_ArrSPlayers.ElementAtOrDefault(m_iPos) as ZERER_GamePlayerNode;
    static ZERER_GameGlobalParam? Room => GDUtil.globalParams as ZERER_GameGlobalParam;
    static bool IsIn(LevelStartor.EDomain domain) => LevelStartor.Get()?.domain == domain;

    /// The others of the team shoot from here. Scripts may play it in any scene that has no server.
    internal static bool InTeamTutorial => IsIn(LevelStartor.EDomain.TeamUpGuide) || ZERER_GlobalData.isTeamUpGuide && !IsIn(LevelStartor.EDomain.Battle);

    public override bool IsSelf() => IsMainBody && m_iPos == GDUtil.myPlay.m_iTableNumExtra;
    public override bool IsPlayer() => true;
    public override bool IsTargetEnemy(Actor target) => target.IsMonster();
    public override Actor? GetAttackTarget() => attackTarget;
    public override int GetBulletShotType() => 1000;
    public Vector3 GetPos() => m_motion.Live?.transform.Position ?? GetBodyPos();

    // ---- how it comes

    /// Ends early, and then without a status, when there is no body or no weapon for it.
    public async Task Init(CharacterGeneralInfo record, GameObject parent)
    {
        (m_iType, m_iSex, m_iUserId, m_iPos, m_iVirtualPos) = (record.m_iType, record.m_iSex, record.m_iUserId, record.m_iPos, record.m_iVirtualPos);
        (m_iMaxHp, m_iNowHp, m_bSelf, m_iRoleId) = (record.m_iMaxBlood, record.m_iBlood, record.m_bSelfControl, record.m_iRoleId);
        m_iRoleLevel = roleModelLevel = record.m_iRoleLevel;
        roleModelVirtualType = m_iVirtualPos;
        if (SeatNode is { } seat) (m_iSuitId, m_iSuitLevel) = (seat.m_iSuitId, seat.m_iSuitLevel);
        int hero = m_bSelf ? m_iRoleId : SeatNode?.m_userRole.usRoleID ?? m_iRoleId;
        Log.Info($"初始化{(m_bSelf ? "" : "其他")}模型，角色ID:{hero}");
        m_iModelType = GetPlayerModelType(hero, m_bSelf);
        if (m_iModelType < 0) m_iModelType = GetPlayerModelType(FirstHero, m_bSelf);        // a hunter whom nobody sees can't hunt
        Log.Info("初始化modelType:" + m_iModelType);
        characterConfigInfo = ZERER_Config.Need().characterInfo.FindCharacterInfo(m_iModelType) ?? throw new InvalidOperationException($"hero {hero} has no row in characterInfo");
        mMoveSpeed = characterConfigInfo.moveSpeed;

        await Arrival(GetAssetKey());
        await Arrival(GetWeaponAssetKey(0));
        if (!InitBody(parent)) return;
        InitMotion(m_bSelf);
        await InitAnimatorController();
        if (IsBodyNull()) return;                                   // it was sent away meanwhile
        mActorReferenceNode = mModel.Live?.GetComponent<ZERER_MonsterReferenceNode>();
        InitRoleEffect();
        InitSuitEffect();
        if (!InitWeapon()) return;
        UpdateEventTimeline();
        UnEquipWing();
        SetSlotShotEffectVisible(false);
        SetSlotShotKbEffectVisible(false);
        SetSlotEffectBuffVisible(true);
        SetSlotEffectBuffShortVisible(true);
        InitStatus();
        ChangeStatus(CharacterStatusEnum.IDLE);
        m_dicSkills.Clear();
        TakePlace();
        if (IsMainBody) Dress();
        bSysnch = false;
        MakeGlow();
        if (IsMainBody && SeatNode?.isInHighRateStatus == true) InitHBREffect();
        if (IsSelf()) CameraCtrl.Get()?.ChangeCameraFollowTarget(GetBodyTransform(), false);
    }

    /// What others wear may still be on its way from the network. Without a body or a weapon nobody would ever see them.
    static Task Arrival(string key) => ResLoader.TryGetAsset<GameObject>(key) is null ? ResLoader.LoadAssetAsync<GameObject>(key) : Task.CompletedTask;

    public int GetPlayerModelType(int heroId, bool isSelf)
    {
        Log.Info($"获取角色模型类型：{heroId},is self:{isSelf}");
        if (ZERER_Config.Need().characterInfo.FindCharacterInfoFromHeroId(heroId, isSelf ? 1 : 0) is { } row) return row.id;
        Log.Error("获取角色资源名错误，请检查角色id和配置是否正确");
        return -1;
    }

    /// Others stay hidden until their own client says where they are.
    void TakePlace()
    {
        bool chosen = ZERER_GlobalData.posForChangeHero.TryGetValue(m_iPos, out var place) && IsMainBody;
        if (!m_bSelf && !InTeamTutorial)
        {
            if (chosen) SetPos(Navigation.OnGround(place));
            return;
        }
        if (!chosen || !m_bSelf) place = GetInitPos() + ZERER_Config.Need().roomInfo.GetPlayerAppearPos(ZERER_GlobalData.m_serverRoomType);
        m_bInit |= m_bSelf;
        SetPos(Navigation.OnGround(place));
        SetBodyActive(true);
        if (m_bSelf)
        {
            FindBossCamera();
            if (IsMainBody)
            {
                NewPet();
                WatchBossAreas();
            }
        }
        BattleLink.Tell("initPlayer", this);
    }

    /// Around the place where the room's hunters appear.
    public Vector3 GetInitPos() => m_iPos switch
    {
        1 => new(-1, 0, 1),
        2 => new(0, 0, 1),
        3 => new(1, 0, 1),
        4 => new(1, 0, 0),
        5 => new(1, 0, -1),
        6 => new(0, 0, -1),
        7 => new(-1, 0, -1),
        8 => new(-1, 0, 0),
        _ => default,
    };

    /// The newcomer learns where the local player stands, too.
    void Dress()
    {
        SetEffectCureVisible(false);
        if (SeatNode is { } seat) EquipWing(seat.m_iGunBasePropId, seat.m_iWingLevel);
        GamePlayerManager.Get()?.GetSelfCharacter()?.ForceSysnchInfo();
    }

    void MakeGlow()
    {
        for (int i = 0; i < 3; i++)
        {
            if (ResLoader.TryLoadPrefabInstance("eff_jinbi_net_prefab", GetSlotAttacked(), false) is not { } glow) return;
            glow.transform.LocalPosition = default;
            glow.SetActive(false);
            glowEffectList.Add(glow);
        }
    }

    // ---- the boss's area: another camera, other music

    void FindBossCamera()
    {
        m_gameCameraAnimator = m_gameCameraAnimator.Live ?? CameraCtrl.Get()?.transform.Parent.Live?.GetComponent<Animator>();
        if (m_gameCameraAnimator == null || Room is not { } room) return;
        string key = $"cameraBoss_{room.m_iRoomType}_overrideController";
        if (ResLoader.ContainsKey(key) && ResLoader.LoadAnimatorOverrideController(key) is { } clips) m_gameCameraAnimator.Controller = clips;
    }

    void WatchBossAreas()
    {
        const int area = (int)AreaTriggerSystemTypesEnum.BossAreaCameraChange;
        m_areaTriggerSystemBaseCtrl = m_areaTriggerSystemBaseCtrl.Live ?? FindSlot("playerBox")?.GetComponent<AreaTriggerSystemBaseController>();
        if (m_areaTriggerSystemBaseCtrl == null) return;
        m_areaTriggerSystemBaseCtrl.AddEnableTriggerType(area);
        m_areaTriggerSystemBaseCtrl.AddEnterCallBack(area, () =>
        {
            if (GameMonsterManager.Get() is not { } field) return;
            field.NeedPlayBossBGM = true;
            field.PlayBossSound();
            ChangeBossCamera(true);
        });
        m_areaTriggerSystemBaseCtrl.AddExitCallBack(area, () =>
        {
            ChangeBossCamera(false);
            if (GameMonsterManager.Get() is { } field && field.BossExistState()) field.NeedPlayBossBGM = false;
        });
    }

    /// Only what fits: into it while a boss lives and the hunter is near, out of it while not.
    internal bool SeesBoss => m_gameCameraAnimator != null && m_gameCameraAnimator.GetBool("InBoss");

    public virtual void ChangeBossCamera(bool inBossArea)
    {
        if (m_gameCameraAnimator == null) return;
        bool isThere = GameMonsterManager.Get()?.m_bossMonster is { } boss && !boss.IsDeadStatus() && !boss.IsDestroyStatus()
            && m_areaTriggerSystemBaseCtrl.Live?.IsInTrigger((int)AreaTriggerSystemTypesEnum.BossAreaCameraChange) == true;
        if (inBossArea == isThere) m_gameCameraAnimator.SetBool("InBoss", inBossArea);
    }

    // ---- twenty times a second

    public override void LogicUpdate()
    {
        if (!m_bSelf) UpdateActorModelVisible();
        StepAside();
        MakeRoom();
        Evade();
        if (m_iSysnchTime++ >= ReportEvery) SendSysnchInfo();
        if (IsMainBody) m_iLastAttackTime++;
        AvatarUpdate();
        UpdateTransfer();
        m_characterStatus?.Update();
        foreach (var skill in m_dicSkills.Values) skill.LogicUpdate();
    }

    bool standsAside;
    readonly List<Renderer> unseen = [];

    /// Neither he nor his companion stands between a show and its camera, with all that they wear. He goes on with what he does.
    void StepAside()
    {
        bool inTheWay = IsBeforeShow;
        if (inTheWay == standsAside) return;
        standsAside = inTheWay;
        if (inTheWay)
            foreach (var body in new[] { GetBodyTransform(), m_followPet?.GetBodyTransform() })
                unseen.AddRange(body.Live?.GetComponentsInChildren<Renderer>().Where(part => part.Enabled) ?? []);
        foreach (var part in unseen)
            if (part != null) part.Enabled = !inTheWay;
        if (!inTheWay) unseen.Clear();
    }

    // ---- death, and the end

    /// His company rests with him.
    public void PlayDead()
    {
        foreach (var clone in Clones)
        {
            clone.ChangeAttackTarget(null);
            clone.ChangeStatus(CharacterStatusEnum.IDLE);
        }
        ChangeStatus(CharacterStatusEnum.DEAD);
        OnDied();
        isDead = true;
    }

    public void PlayRevive() => OnRevive();

    /// He may walk at once, whether or not he is seen getting up.
    public override void SetReviveParam()
    {
        OnRevive();
        if (!isDead) return;
        isDead = false;
        SetNavEnable();
        ChangeStatus(CharacterStatusEnum.IDLE);
    }

    public virtual void Disable()
    {
        m_bInit = false;
        m_noumenon = null;
        AvatarHide();
        foreach (var buff in buffs.Values) buff.Release();
        buffs.Clear();
        ReleaseModel();
        if (m_pBodyInfo != null) ResLoader.DestroyObject(m_pBodyInfo);
        m_pBodyInfo = null;
        foreach (var glow in glowEffectList) ResLoader.DestroyObject(glow);
        glowEffectList.Clear();
    }
}
