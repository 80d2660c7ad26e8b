/*
 * Prepares a battle scene once its resources are ready. OnResReady takes the steps in a fixed
 * order: SetRunData fills the shared session GDUtil.globalParams from ZERER_GlobalData,
 * ConnectBull reads its announcement channel from that session, and BeforeStart brings the camera
 * that later steps ask for as Camera.Main. The channels are only described here, as init infos
 * with their mediators or commands in the base class's members. ForwardStart comes in separately
 * and passes on to LorqRpgConnect.
 */
namespace Client;

/// The battle's main script: describes the three channels, brings the camera, the lights and the sounds. The connection to
/// the battle server itself opens when the player sits down.
public class GameMain : LuaSceneMainScript
{
    /// <summary>
    /// A mode that starts with another script overrides this; OnResReady binds whatever name comes
    /// back.
    /// </summary>
    public virtual string GetLevelStartorLuaScriptName() => "GameLevelStartor";

    public override void OnResReady()
    {
        base.OnResReady();
        BindingLua(GetLevelStartorLuaScriptName());
        UICommonMaskWindow.GetInstance();
        // Must come before ConnectBull, which copies addresses, ports and the key out of the
        // session filled here.
        SetRunData();
        ConnectBull();
        // Loads the main camera, so it has to precede the two steps below that use Camera.Main.
        BeforeStart();
        if (SoundManager.Get() is { } sound)
        {
            sound.SetAudioMixer(ResLoader.LoadAudioMixer("RPGAudioMixer_mixer"));
            sound.ResetAudioController("RPGAudioControllerRuntime_prefab");
        }
        SettingManager.Get();
        InteractiveManager.Get()?.Init(UIManager.UI_CAMERA, Camera.Main, Layers.Mask("GameFish", "GameBoss", "GameExtra", "GameScene"));
        SetProjectorCamera();
        ZERER_LuaUIAlertPanel.GetInstance().Init();
        LuaManager.Need().Try(lua => lua.DoHotfix("CommonFix"));
    }

    public override void OnFrame()
    {
        if (DevelopmentKeys.Released(Key.L)) GamePlayerManager.Get()?.GetSelfCharacter()?.SetVisibleEffFreeze(true);
    }

    /// The local modes bring their own.
    public virtual void SetRunData()
    {
        // Stored back before use, because the same text goes into the address, the dispatcher's
        // key and the session.
        ZERER_GlobalData.m_szIp = StringUtil.EraseZeroTail(ZERER_GlobalData.m_szIp);
        string ip = ZERER_GlobalData.m_szIp;
        uint port = ZERER_GlobalData.m_iPort;
        // Both routes get the same address and port here; the session below is given the separate
        // intranet ones.
        m_mainInitInfo = new DispatcherInitInfo { m_strIp = ip, m_strIntranetIp = ip, m_iPort = port, m_iIntranetPort = port, m_dispatcherKey = $"{ip}:{port}" };
        GDUtil.init(typeof(ZERER_GamePlayerNode), typeof(ZERER_GameTableItem), typeof(ZERER_GameGlobalParam), false);
        m_mainMediatorList.Add(new ZERER_GameLogicMediator("ZERER_GameLogicMediator"));

        var session = GDUtil.globalParams;
        session.SetGameInfo(ip, port, ZERER_GlobalData.g_szIntranetIp, (uint)ZERER_GlobalData.g_iIntranetPort);
        session.m_iUserId = ZERER_GlobalData.m_iUserId;
        session.m_strUserToken = ZERER_GlobalData.m_szUserToken;
        session.m_iServerId = ZERER_GlobalData.m_iServerID;
        session.m_strVersionNum = ZERER_GlobalData.m_szServerVerserNum;
        // Only this kind of session has a room type; with another kind the step is skipped.
        if (session is ZERER_GameGlobalParam battle) battle.m_iRoomType = LorqRpgConnect.ROOM_TYPE;
        ZERER_GlobalData.InitClentBet();

        m_httpInitInfo = HttpChannel();
        m_httpMediatorList.Add(new ZERER_LobbyLogicMediator("ZERER_HttpMediator"));
    }

    /// Announcements of the whole server.
    public virtual void ConnectBull()
    {
        var session = GDUtil.globalParams;
        m_bullInitInfo = new DispatcherInitInfo
        {
            m_dispatcherKey = session.m_strBullKey,
            m_strIp = session.m_strIP, m_iPort = session.m_iBullPort,
            m_strIntranetIp = session.m_strIntranetIP, m_iIntranetPort = session.m_iIntranetBullPort,
            m_strProxyIp = session.m_strProxyIP, m_iProxyPort = session.m_iProxyPort,
            m_aesDec = new ZERER_GameAesDec(),
        };
        m_bullCommandList.Add(new BulletGameLogic());
    }

    /// The camera outlives what hangs under the scene's bootstrap; a room may have lights of its own.
    public void BeforeStart()
    {
        // Kept in a static of GameManager, and null if the prefab could not be loaded.
        GameManager.sceneMainCameraObj = ResLoader.LoadPrefabInstance("ZERER_MainCamera_prefab");
        if (GameManager.sceneMainCameraObj != null) GameManager.sceneMainCameraObj.transform.SetParent(null);
        // The room type is part of the name: type 3 asks for light_actual_3_prefab.
        ResLoader.TryLoadPrefabInstance($"light_actual_{LorqRpgConnect.ROOM_TYPE}_prefab", null, false);
    }

    /// What a projector's camera sees lies over the battle's picture, unless it draws into one of its own.
    public void SetProjectorCamera()
    {
        // Leaves everything as it is without a projector, without a camera on it, without a main
        // camera, or when the projector's camera already has a target.
        if (World.Current.FindComponent<Projector>()?.GetComponent<Camera>() is not { } thrown || thrown.target != null || Camera.Main is not { } eye) return;
        thrown.kind = CameraKind.Overlay;
        eye.Stack.Add(thrown);
    }

    public override void ForwardStart()
    {
        base.ForwardStart();
        LorqRpgConnect.RpgEnterDelay();
    }
}
