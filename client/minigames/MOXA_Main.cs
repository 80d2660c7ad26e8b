/*
 * Connects the cascade to its server, builds its panels and takes both down at the end. Init
 * prepares the session and the channels; OnResReady then loads the panel root, registers the
 * panels, joins the cameras and binds the Lua script. CallBackLoginSuccess uncovers the game view,
 * so it needs the objects that OnResReady has made. If no server was found, m_mainInitInfo is not
 * set in InitBefore, and OnResReady tests it to tell the player and leave.
 */
namespace Client;

/// The cascade's scene: its three connections and its panels. It comes last in the scene, which it builds when created.
public class MOXA_Main : LuaSceneMainScript
{
    /// <summary>
    /// Used only with the trial server, for both of its connections.
    /// </summary>
    const uint DebugPort = 24900;

    public static int m_iDebugUserId = 10316;

    /// The root of all panels.
    [NotAuthored] public GameObject m_uiRootObj = null!;
    /// The loading picture of the scene. It stays until the login is through.
    public GameObject m_loadRoot = null!;
    [NotAuthored] public Camera _uiCamera = null!, _uguiCamera = null!;
    [NotAuthored] public GameObject? goldObj;

    static MOXA_GameUIMediator Mediator => MOXA_GameUIMediator.GetInstnace();

    public override void Init()
    {
        base.Init();
        InitBefore();
    }

    // ---- connections

    public void InitBefore()
    {
        // Has to come first: the player node and the session used below are read from GDUtil after
        // this call.
        GDUtil.init(typeof(MOXA_GamePlayerNode), typeof(MOXA_GameTableItem), typeof(MOXA_GameGlobalParams), true);
        // They may be those of an earlier visit, and the tutorial has had its own since.
        MOXA_GamePlayerNode.g_pPlayerNode = (MOXA_GamePlayerNode)GDUtil.myPlay;
        MOXA_GameGlobalParams.SetPlayerNetStatus(false);
        var session = GDUtil.globalParams;
        (session.m_strVersionNum, session.m_iNowVerType) = ("V1.02", 3);
        // Without a server the main and bulletin channels are left out, while the HTTP channel
        // below is set up in either case.
        if (FindServer(session))
        {
            m_mainInitInfo = MiniGameChannels.Main(session);
            m_mainCommandList.Add(new UlmoBaseGameLogic());
            m_mainMediatorList.Add(Mediator);
            m_bullInitInfo = MiniGameChannels.Bulletins(session);
            m_bullCommandList.Add(new UlmoBulletGameLogic());
            m_backupImmediatelyLinkEnable = true;
        }
        m_httpInitInfo = HttpChannel();
        m_httpMediatorList.Add(new ZERER_LobbyLogicMediator("ZERER_HttpMediator"));
        Mediator.m_gameMain = this;
    }

    /// Without the lobby's choice, a development build may know one for trials.
    static (string Server, string Token)? Trial =>
        AppSetting.clientSetting is { isRelease: false } && BuiltIn.Text("cascadeServer")?.Trim() is { } server && BuiltIn.Text("cascadeToken")?.Trim() is { } token ? (server, token) : null;

    /// <summary>
    /// Lets the tutorial find out, before it loads this scene, whether a server is known. It
    /// changes no session, unlike FindServer.
    /// </summary>
    internal static bool KnowsServer => ZERER_GlobalData.m_szIp.Trim() != "" || Trial != null;

    static bool FindServer(FactoryGlobalParams session)
    {
        // The lobby's choice goes before the trial server, which also brings its own user id and
        // token.
        if (MiniGameChannels.TakeLobbysChoice(session)) return true;
        // Trial is null in a release build or if either text is absent; then no server is found.
        if (Trial is not var (trial, token)) return false;
        session.SetGameInfo(trial, DebugPort, trial, DebugPort);
        (session.m_iUserId, session.m_strUserToken) = (m_iDebugUserId, token);
        return true;
    }

    // ---- panels

    public override void OnResReady()
    {
        base.OnResReady();
        // The root comes before RegisterPanels, because each panel's info is given this object.
        m_uiRootObj = ResLoader.LoadPrefabInstance("MOXA_GameUI_prefab", null, false)!;
        m_uiRootObj.SetActive(true);
        Mediator.m_uiRootObj = m_uiRootObj;
        RegisterPanels();
        // The view is fetched only after its s_panelInfo has been set above.
        MOXA_GameView.GetInstance()!.m_gameMain = this;

        _uiCamera = m_uiRootObj.transform.Find("Camera")!.GetComponent<Camera>()!;
        _uguiCamera = GameObject.Find("UIRoot/UICamera")!.GetComponent<Camera>()!;
        // Stacks the UGUI camera on the panels' camera, so that its picture is laid over theirs.
        _uiCamera.Stack.Add(_uguiCamera);

        // The method does not return here: the script is still bound below after the player has
        // been told.
        if (m_mainInitInfo is null || !Device.NetworkReachable) Mediator.TellAndLeave("无法连接服务器,请检测您的网络");

        BindingLua("SmallGameMain");
        // The table is read after BindingLua. Without a table the handler is null.
        Mediator.luaHandleNetMsg = m_luaTable?.Get<Action<LuaTable, int, byte[], int, string>>("HandleNetMsg");
        CallFunc("SetGoldObj", (object?)m_uiRootObj.transform.Find("MOXA_GameView_prefab/wdt_money")?.gameObject);
    }

    /// <summary>
    /// The infos are static and the tutorial sets some of the same ones with its own root, so they
    /// are set anew for this scene's root.
    /// </summary>
    void RegisterPanels()
    {
        MOXA_HelpPanel.s_panelInfo = Panel("MOXA_HelpPanel_prefab");
        MOXA_FreeSpinStartPanel.s_panelInfo = Panel("MOXA_FreeSpinStartPanel_prefab");
        MOXA_FreeSpinEndPanel.s_panelInfo = Panel("MOXA_FreeSpinEndPanel_prefab");
        MOXA_BetGuidePanel.s_panelInfo = Panel("MOXA_BetGuidePanel_prefab");
        MOXA_ExpeditionGiftPanel.s_panelInfo = Panel("MOXA_ExpeditionGiftPanel_prefab");
        MOXA_GameView.s_panelInfo = Panel("MOXA_GameView_prefab");
        MOXA_GameMsgWaitPanel.s_panelInfo = Panel("MOXA_GameMsgWaitPanel_prefab");
        MOXA_BullTip.s_panelInfo = Panel("MOXA_BullTip_prefab");
        MOXA_MaskPanel.s_panelInfo = Panel("MOXA_MaskPanel_prefab");

        SingletonPanelInfo Panel(string key) => new(key, m_uiRootObj);
    }

    /// The last message of a login has arrived.
    public void CallBackLoginSuccess()
    {
        _uiCamera.gameObject.SetActive(true);
        if (m_loadRoot != null) m_loadRoot.SetActive(false);
        var view = MOXA_GameView.GetInstance()!;
        // A visible view means a repeated login, and it is reset in place. A view shown for the
        // first time gets to InitGameScene through its OnFirstFrame.
        if (view.gameObject.ActiveInHierarchy) view.InitGameScene();
        else view.Display();
    }

    public override void EndScene()
    {
        base.EndScene();
        MOXA_GamePlayerNode.GetInstance().OnExitGame();
        // The mediator holds this scene and its root object, so it is released with them.
        MOXA_GameUIMediator.ReleaseInstance();
        Preferences.User.Flush();
    }
}
