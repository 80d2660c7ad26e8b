using System.Collections;
using System.Globalization;

namespace Client;

/// The cascade's tutorial: the same game without its server. The rounds lie ready in a table; what they pay is known before.
public sealed class MOXA_MainGuide : LuaSceneMainScript
{
    const int Bet = 1000, Ores = 14;
    /// Half of the spotlight, and the start button with the room it needs, in the game's units.
    static readonly Vector2 HalfLight = new(158, 60), Button = new(190, 78);
    const float TipAbove = 120;

    /// What a cluster of 4 to 15 stones of the first type pays; each further type pays twice as much.
    static readonly int[] base4To15 = [1, 2, 10, 50, 100, 200, 400, 600, 1000, 2000, 5000, 10000];

    [NotAuthored] public GameObject m_uiRootObj = null!, _guideObj = null!;
    /// The loading picture of the scene.
    public GameObject m_loadRoot = null!;
    [NotAuthored] public BetPointConfDef m_betConfDef = new();
    [NotAuthored] public LineWinTimeDef[] m_lineWinTime = [];
    [NotAuthored] public int HavePlayCounts;
    /// In bets.
    [NotAuthored] public float[] targetMulti = [];
    [NotAuthored] public float curMulti;
    [NotAuthored] public string cpstr = "";
    [NotAuthored] public Camera _uiCamera = null!, _guideCamera = null!;
    [NotAuthored] public Image imgGuideBG = null!;
    [NotAuthored] public GameObject _tips = null!, guideObj = null!;
    [NotAuthored] public RectTransform goldObj = null!;
    /// What else the overlay says, laid out like the game.
    Transform _words = null!;
    [NotAuthored] public ZERER_newPlayerRoomKVTRInfoItem? info;
    bool leaves, isLaidOut;
    Routine? goingOn;

    static MOXA_GamePlayerNode Node => MOXA_GamePlayerNode.GetInstance()!;
    static MOXA_GameView View => MOXA_GameView.GetInstance()!;

    public string GetLevelStartorLuaScriptName() => "OpalisGuideLevelStartor";

    // ---- the scene begins

    public override void StartScene()
    {
        cpstr = string.Create(CultureInfo.InvariantCulture, $"MOXA_GuideCount{Util.GetAgentId()}{ZERER_GlobalData.m_iUserId}");
        base.StartScene();
        ReportLog("MOXA_loadFinish");
    }

    public override void Init()
    {
        base.Init();
        CreateData();
        InitBefore();
    }

    void CreateData()
    {
        m_betConfDef = new();
        m_betConfDef.iBetLever[0] = 20000;
        m_betConfDef.iBetPoint[0] = Bet;
        m_lineWinTime = [Pays(1), Pays(2), Pays(3)];
        HavePlayCounts = PlayerPrefsUtil.GetPersistentInt(cpstr);
    }

    static LineWinTimeDef Pays(byte level)
    {
        var table = new LineWinTimeDef { cLevelID = level, cLineMin = 4, cLineMax = 15 };
        for (int i = 0; i < base4To15.Length; i++)
            for (int type = 1; type <= 5; type++) table.iLineWinTime[(4 + i) * 6 + type - 1] = base4To15[i] << type - 1;
        return table;
    }

    void InitBefore()
    {
        info = FindRoom(PlayerPrefsUtil.GetPersistentInt(ZERER_GlobalData.m_iUserId.ToString(CultureInfo.InvariantCulture) + "MOXA_NewScence"));
        ZERER_GlobalData.newPlaterGemId = info?.id ?? 0;

        GDUtil.init(typeof(MOXA_GamePlayerNode), typeof(MOXA_GameTableItem), typeof(MOXA_GameGlobalParams), false);
        var session = GDUtil.globalParams;
        (session.m_strVersionNum, session.m_iNowVerType) = ("V1.02", 3);
        (session.m_iUserId, session.m_strUserToken) = (ZERER_GlobalData.m_iUserId, ZERER_GlobalData.m_szUserToken);
        Node.m_iUserID = ZERER_GlobalData.m_iUserId;

        m_httpInitInfo = HttpChannel();
        m_httpMediatorList.Add(new ZERER_LoginLogicMediator("ZERER_HttpMediator"));
        m_backupImmediatelyLinkEnable = true;

        (Node.m_betPointConf, Node.m_lineWinTime) = (m_betConfDef, m_lineWinTime);
        (Node.m_iDiamond, Node.m_iOreLastNum, Node.m_iBetPoint, Node.m_iCurLevel) = (0, Ores, Bet, 1);
        Node.m_iMoney = info?.goldStart ?? 0;
        targetMulti = info is null ? [] : [.. info.goldScoreList.intArr.Select(hundredths => hundredths / 100f)];
    }

    /// The one that the player had before; any, when he had none or it is gone.
    static ZERER_newPlayerRoomKVTRInfoItem? FindRoom(int id)
    {
        var rooms = ZERER_Config.Need().newPlayerRoomKVTRInfo;
        return rooms.values.Find(room => room.id == id) ?? rooms.GetLevelCount();
    }

    public override void OnResReady()
    {
        base.OnResReady();
        if (!CanGuide())
        {
            GuideExitToNewPlayer();
            return;
        }
        LoadObjects();
        RegisterPanels();
        MOXA_GuideRoomPanel.GetInstance()!.m_gameMianGuide = this;
        View.m_gameMianGuide = this;
        if (!Device.NetworkReachable) Tell("无法连接服务器,请检测您的网络", _ => MOXA_GameGlobalParams.SmallGameQuit());
        ToUGUIPos();
        BindingLua(GetLevelStartorLuaScriptName());
        CallFunc("SetupGuideRes", (object)this);
        CallBackLoginSuccess();
    }

    void LoadObjects()
    {
        m_uiRootObj = ResLoader.LoadPrefabInstance("MOXA_GameUI_prefab", null, false)!;
        m_uiRootObj.SetActive(true);
        MOXA_GameUIMediator.GetInstnace().m_uiRootObj = m_uiRootObj;
        _uiCamera = m_uiRootObj.transform.Find("Camera")!.GetComponent<Camera>()!;

        _guideObj = ResLoader.LoadPrefabInstance("MOXA_GuideTop_prefab", null, false)!;
        _guideObj.SetActive(true);
        _guideCamera = Part("UIRoot/guideCamera").GetComponent<Camera>()!;
        _uiCamera.Stack.Add(_guideCamera);
        imgGuideBG = Part("Canvas/guide/img_mask_guide").GetComponent<Image>()!;
        _tips = Part("Canvas/guide/tip").gameObject;
        _words = Part("Canvas/guide/words");
        guideObj = Part("Canvas/guide").gameObject;
        guideObj.SetActive(false);
        goldObj = (RectTransform)Part("Canvas/goldpos");

        Transform Part(string path) => _guideObj.transform.Find(path)!;
    }

    void RegisterPanels()
    {
        MOXA_HelpPanel.s_panelInfo = Panel("MOXA_HelpPanel_prefab");
        MOXA_GuideRoomPanel.s_panelInfo = Panel("MOXA_GuideRoomPanel_prefab");
        MOXA_GameView.s_panelInfo = Panel("MOXA_GameView_prefab");
        MOXA_GameMsgWaitPanel.s_panelInfo = Panel("MOXA_GameMsgWaitPanel_prefab");
        MOXA_BullTip.s_panelInfo = Panel("MOXA_BullTip_prefab");
        MOXA_GoLobby.s_panelInfo = Panel("MOXA_GoLobby_prefab");
        MOXA_VerifyIdCheck.s_panelInfo = Panel("MOXA_VerifyIdCheck_prefab");

        SingletonPanelInfo Panel(string key) => new(key, m_uiRootObj);
    }

    public void CallBackLoginSuccess()
    {
        _uiCamera.gameObject.SetActive(true);
        if (m_loadRoot != null) m_loadRoot.SetActive(false);
        View.Display();
    }

    // ---- the rounds

    public bool CanGuide() => InTutorial && HavePlayCounts < targetMulti.Length;

    static bool InTutorial => LevelStartor.Get() is { domain: LevelStartor.EDomain.OpalisGuide };

    /// The stones of the next round; none when there is no more, or no row that pays what it should.
    public List<byte>? GetNextData()
    {
        if (!CanGuide()) return null;
        curMulti = targetMulti[HavePlayCounts];
        int multi = (int)((decimal)curMulti * 100);             // through double, 3.06 would become 305
        Log.Info(string.Create(CultureInfo.InvariantCulture, $"curMulti:{curMulti} old:{targetMulti[HavePlayCounts]} HavePlayCounts:{HavePlayCounts}"));
        HavePlayCounts++;
        ReportLog(string.Create(CultureInfo.InvariantCulture, $"MOXA_start{HavePlayCounts}"));
        PlayerPrefsUtil.SetPersistentInt(cpstr, HavePlayCounts);
        return ZERER_Config.Need().opalisConfig.GetShowData(multi);
    }

    public float GetBextMulti()
    {
        Log.Info("当前倍率：" + curMulti.ToString(CultureInfo.InvariantCulture));
        return curMulti;
    }

    public void AddMoney(int va)
    {
        Node.m_iMoney += va;
        View.SetMoneyNum(Node.m_iMoney, 1);
    }

    // ---- the light on the start button

    public void StartGuide()
    {
        if (!InTutorial) return;
        guideObj.SetActive(true);
        (_guideCamera.Enabled, isLaidOut) = (false, false);
        View.m_scrpBetMoneyList.SetEnale(false);
        ChangPos(imgGuideBG.rectTransform);
        var start = View.btn_start.transform.Position;
        MOXA_GuidePaneL.Init(new(start.X, start.Y, Button.X, Button.Y), View.transform, () =>
        {
            guideObj.SetActive(false);
            MOXA_GuideRoomPanel.GetInstance()!.Hide();
            View.OnBtnStart();
        });
    }

    public void ChangPos(RectTransform rectTo)
    {
        // Where the button is smaller than on 1080 lines, the overlay shrinks with it; else its units are pixels.
        float button = Display.Height / (2 * _uiCamera.orthographicSize), pixels = Math.Min(1, button / 1.5f), zoom = button / pixels;
        if (imgGuideBG.canvas is { } sheet) sheet.Root.scaleFactor = pixels;
        var center = OnOverlay(View.btn_start.transform.Position, rectTo);
        var half = Vector2.Max(HalfLight * Math.Max(1, Display.Height / 1080), Button / 2 * zoom);
        if (imgGuideBG.material is { } hole)
        {
            hole.SetVector("_Center", new(center, 0, 0));
            hole.SetFloat("_SliderX", half.X);
            hole.SetFloat("_SliderY", half.Y);
        }
        _tips.transform.LocalPosition = new(center.X, center.Y + TipAbove, 0);
        _tips.transform.LocalScale = _words.LocalScale = new(zoom);
    }

    public void ToUGUIPos()
    {
        goldObj.LocalPosition += new Vector3(OnOverlay(View.money_icon.transform.Position, goldObj), 0);
    }

    /// Where a point of the game lies on the overlay, which has a camera of its own.
    Vector2 OnOverlay(Vector3 point, RectTransform sheet)
    {
        var at = _uiCamera.WorldToScreen(point);
        sheet.ScreenToLocal(new(at.X, at.Y), _guideCamera, out var local);
        return local;
    }

    static Display Display => World.Current.Display;

    /// The light stays on the button while cameras find their places and windows their sizes.
    public override void OnLateFrame()
    {
        if (guideObj == null || !guideObj.ActiveSelf) return;
        ToUGUIPos();
        ChangPos(imgGuideBG.rectTransform);
        // Its sheet has a size only after a first frame: until then the words would stand anywhere.
        (_guideCamera.Enabled, isLaidOut) = (isLaidOut, true);
    }

    // ---- for the scripts and the small panels

    public void ReportLog(string events) => UtilityReportEvent.ReportEvent(events);
    public void StartVerifyId() => MOXA_VerifyIdCheck.GetInstance()!.Display();

    public void HelpUGUIClick()
    {
        Log.Error("Help UGUI to show MOXA_GuideRoomPanel");
        MOXA_GuideRoomPanel.GetInstance()!.Display();
    }

    public void CallLuaVerifyOk() => CallFunc("ReportBattleGuideOk");
    public void CallLuaHideAward() => CallFunc("HideAwardWindow");

    // ---- the ways out

    /// To the game with its server, unless the player is already on his way to the lobby. Without one he has learned it for later.
    internal void GoOn()
    {
        if (leaves || goingOn is { IsOver: false }) return;
        if (MOXA_Main.KnowsServer) goingOn = StartRoutine(CoGoOn());
        else Tell("渔笼的门道，你都学会了！\n连上服务器，就能用自己的金币来玩", _ => GuideExitToNewPlayer());
    }

    /// As long as something is missing he may leave.
    IEnumerator CoGoOn()
    {
        m_loadRoot.SetActive(true);
        var (words, fetch) = (m_loadRoot.GetComponentInChildren<UILabel>(), new AssetListDwnloader());
        var fetching = StartRoutine(fetch.CoFetch("MOXA"));
        while (fetching is { IsOver: false })
        {
            if (words != null && fetch.totalSize > 0) words.text = UILoadingWindow.DownloadText(fetch);
            yield return null;
        }
        leaves = true;
        yield return ResLoader.LoadSceneAsync("MOXA");
        Stay();
    }

    public void GuideExitToNewPlayer()
    {
        if (leaves) return;
        goingOn?.Stop();
        ReportLog("MOXA_goBattleGuide");
        ReportLog("MOXA_exit");
        StartRoutine(CoLeave());
    }

    IEnumerator CoLeave()
    {
        leaves = true;
        ResLoader.LoadLobby();
        while (UILoadingWindow.Get()?.IsVisible() == true) yield return null;
        Stay();
    }

    /// The scene that he was to come to can't be had. The common windows, which would tell him, are missing here.
    void Stay()
    {
        leaves = false;
        if (m_uiRootObj == null) GuideExitToNewPlayer();                // nothing is left to be played
        else
        {
            m_loadRoot.SetActive(false);
            Tell("网络错误,请检查网络并重试", null);
        }
    }

    void Tell(string text, MOXA_MessageBox.CallBackFunc? answer) => MOXA_MessageBox.Show(m_uiRootObj, text, 0, MOXA_MessageBox.TYPE.MSG_BOX_OK, answer, 1);

    public override void EndScene()
    {
        base.EndScene();
        Node.OnExitGame();
        MOXA_GameUIMediator.ReleaseInstance();
        Preferences.User.Flush();
    }
}
