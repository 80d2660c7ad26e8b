namespace Client;

// What a scene of each domain has: its managers, its main script, and how it begins.
public sealed partial class LevelStartor
{
    void SetUpDomain()
    {
        switch (domain)
        {
            case EDomain.Login:
                StartRoutine(CoCheckNet());
                UICommonMaskWindow.GetInstance();
                Bracketed("Login RegisterLoginSingleton", RegisterLoginSingleton);
                if (App.IsDevelopment && FilePrefs.FileHasKey(FilePrefs.HOTFIX_SHOW)) ZERER_UILoginDebugHotfixWindow.GetInstance()?.Show();
                break;
            case EDomain.Lobby:
                RegisterLobbySingleton();
                gameObject.AddComponent<LobbyMain>();
                OnLobbyInit();
                StartAssetBackgroundLoad();
                StartCheckMaintainTime();
                break;
            case EDomain.Loading:
                RegisterLoadingSingleton();
                gameObject.AddComponent<LoadingLevelStartor>();
                break;
            case EDomain.Battle:
                RegisterBattleSingleton();
                gameObject.AddComponent<GameMain>();
                OnBattleInit();
                StartAssetBackgroundLoad();
                StartCheckCatalogChanged();
                break;
            case EDomain.Actor:
                RegisterActorSingleton();
                break;
            case EDomain.BattleGuide:
                RegisterBattleSingleton();
                gameObject.AddComponent<BattleGuideGameMain>();
                OnBattleGuideInit();
                StartAssetBackgroundLoad();
                break;
            case EDomain.TeamUpGuide: StartLocalBattle<TeamUpBattleGuideGameMain>(); break;
            case EDomain.ChallengeBoss: StartLocalBattle<ChallengeBossGameMain>(); break;
            case EDomain.RoleExperience: StartLocalBattle<RoleExperienceGameMain>(); break;
        }
    }

    void StartLocalBattle<T>() where T : LocalGameMain, new()
    {
        RegisterBattleSingleton();
        gameObject.AddComponent<T>();
        StartAssetBackgroundLoad();
    }

    // ---- who is in the scene, in this order

    void Register<T>() where T : Component, new() => ComponentExtension.RegisterSingleton<T>(gameObject);

    void RegisterLocalSingleton()
    {
        Bracketed("login RegisterLocalSingleton UIManager", Register<UIManager>);
        Register<ObjectPoolManager>();
        Register<StatsManager>();
        Register<ProfileManager>();
        Register<InteractiveManager>();
        Register<DebugManager>();
        Register<CurrentGameObjectManager>();
        Register<TouchManager>();
        if (AppSetting.clientSetting is not { isRelease: false }) return;
        Register<DevelopToolsManager>();
        FrameDisplay = gameObject.AddComponent<FrameDisplay>();
    }

    void RegisterLoginSingleton() => Register<VersionMgr>();

    void RegisterLobbySingleton()
    {
        Register<GuideStarterManager>();
        ResLoader.LoadPrefabInstance("LightManager_prefab");
        Register<LobbyProjectionShadowMgr>();
    }

    void RegisterBattleSingleton()
    {
        ZERER_GlobalData.posForChangeHero.Clear();
        Register<GuideStarterManager>();
        RegisterActorSingleton();
        Register<BattleAudioListenerController>();
        ResLoader.LoadPrefabInstance("LightManager_prefab");
    }

    /// What units need to stand on a field.
    void RegisterActorSingleton()
    {
        Register<ActorHittedCommandBufferMgr>();
        Register<ActorIceCommandBufferMgr>();
        Register<ActorSelectCommandBufferMgr>();
        Register<SceneProjectionShadowMgr>();
        Register<SceneIceEffectActorMgr>();
        Register<SceneExitEffectActorMgr>();
        Register<MonsterTargetManager>();
        Register<PrefabCacheManager>();
        Register<GameManager>();
        Register<GamePlayerManager>();
        Register<GameMonsterManager>();
        Register<GameShotManager>();
        Register<GameSupportManager>();
        Register<GameHitEffectManager>();
        Register<GamePetManager>();
        Register<GameMapManager>();
        Register<GameMessageSender>();
        Register<GamePropManager>();
        Register<GameNPCManager>();
    }

    void RegisterLoadingSingleton() => Register<Debug_CameraMgr>();

    // ---- how it begins

    void OnLobbyInit()
    {
        OnRoomInit(isLobby: true);
        SetRenderSlotVisible(ERenderSlot.Hero, null, true);
    }

    void OnBattleInit()
    {
        Log.Info("init battle------------");
        OnRoomInit(isLobby: false);
    }

    /// Behind the loading window every stage is built once, and then hidden.
    void OnRoomInit(bool isLobby)
    {
        // Far below everything that is seen
        if (ResLoader.LoadPrefabInstance("UICommonModelControllerNode_prefab") is { } models) models.transform.Position = new Vector3(0, -1000, 0);
        AppSetting.autoLogin = false;
        RPG_SdkManager.Get()?.SetSDKFloatViewActive(isLobby);
        SettingManager.Get()?.Init();
        UILoadingWindow.Get()?.ShowInstant();
        for (var slot = ERenderSlot.Hero; slot < ERenderSlot.Count; slot++) SetRenderSlotVisible(slot, null, true);
        CloseAllRenderSlot();
        if (LightManager.Get() is not { } lights) return;
        lights.CloseAllLights();
        lights.OpenHeroLightShadow(isLobby);
    }

    static void OnBattleGuideInit()
    {
        AppSetting.autoLogin = false;
        RPG_SdkManager.Get()?.SetSDKFloatViewActive(false);
    }
}
