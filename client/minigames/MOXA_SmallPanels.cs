/*
 * Holds the mini-game's small panels, which share the SingletonPanel base but do not depend on
 * each other. Those that react to presses do so in OnClick, comparing the pressed object with
 * their own buttons and ignoring or passing on the rest. The wait panel runs on frames instead,
 * and the click guide is built by its own Init from a cached prefab. The room mask and the exit
 * button hand their press to the tutorial, if there is one.
 */
namespace Client;

/// Turns while an answer is awaited, but not for a short moment.
public sealed class MOXA_GameMsgWaitPanel : SingletonPanel<MOXA_GameMsgWaitPanel>
{
    /// <summary>
    /// Seconds an answer may take before the turning picture appears.
    /// </summary>
    const float Patience = .6f;

    public UISprite loading_spr = null!;
    [NotAuthored] public float timer;
    /// <summary>
    /// True only while the picture is still held back. It goes false once the picture turns, so it
    /// does not tell whether the panel is visible.
    /// </summary>
    [NotAuthored] public bool bOpen;

    public override void InitBase()
    {
        base.InitBase();
        SetVisible(false);
    }

    public void SetVisible(bool bVisible)
    {
        // Hidden on the way out only, so the next show starts without the picture and OnFrame
        // decides when it comes.
        if (!bVisible) loading_spr.gameObject.SetActive(false);
        gameObject.SetActive(bVisible);
        bOpen = bVisible;
    }

    public override void OnFrame()
    {
        if (!bOpen || (timer += Time.Delta) < Patience) return;
        timer = 0;
        // Stops the count; the picture then stays until SetVisible(false).
        bOpen = false;
        loading_spr.gameObject.SetActive(true);
    }
}

/// Points once at the bet, which most leave as it is.
public sealed class MOXA_BetGuidePanel : SingletonPanel<MOXA_BetGuidePanel>
{
    public UISprite onClick = null!;

    public override void Display()
    {
        base.Display();
        // Marked when shown, not when pressed, so a player who leaves without pressing has seen it
        // too.
        PlayerPrefsUtil.SetPersistentBool("IsShowMOXABetGuid", true);
    }

    public override void OnClick(GameObject go)
    {
        if (go == onClick.gameObject) Hide();
    }
}

/// Three pages: the rules, the special stones, the way to the chest.
public sealed class MOXA_HelpPanel : SingletonPanel<MOXA_HelpPanel>
{
    /// <summary>
    /// Tabs are counted from 1, so this is the page of the special stones.
    /// </summary>
    const int FirstSeen = 2;

    /// <summary>
    /// The tab that is shown, from 1; 0 until the first is chosen.
    /// </summary>
    [NotAuthored] public int curActTab;
    public UISprite btn_Close = null!;
    public UISprite btn_GameRule_choose = null!, btn_GameRule_no_choose = null!, btn_SkillRule_choose = null!, btn_SkillRule_no_choose = null!;
    public UISprite btn_PassAward_choose = null!, btn_PassAward_no_choose = null!;
    public UITexture tex_Help1 = null!, tex_Help2 = null!, tex_Help3 = null!;

    (UISprite Chosen, UISprite Other, UITexture Page)[] Tabs =>
        [(btn_GameRule_choose, btn_GameRule_no_choose, tex_Help1), (btn_SkillRule_choose, btn_SkillRule_no_choose, tex_Help2), (btn_PassAward_choose, btn_PassAward_no_choose, tex_Help3)];

    public override void Display()
    {
        base.Display();
        // Goes back to the second page whichever was open last. If that is still the current one,
        // ChooseTab returns at once and the pages stay as they were.
        ChooseTab(FirstSeen);
    }

    public override void OnClick(GameObject go)
    {
        // For a press that hits no tab FindIndex gives -1, which becomes 0 and is ignored by
        // ChooseTab. A press on btn_PassAward_no_choose has index 2 and so opens tab 3.
        if (go == btn_Close.gameObject) gameObject.SetActive(false);
        else ChooseTab(Array.FindIndex(Tabs, tab => go == tab.Chosen.gameObject || go == tab.Other.gameObject) + 1);
    }

    public void ChooseTab(int t)
    {
        if (t == 0 || t == curActTab) return;
        curActTab = t;
        for (int i = 0; i < Tabs.Length; i++)
        {
            var (chosen, other, page) = Tabs[i];
            // The tab's number is one more than its index: t = 3 lights the button and page at
            // index 2 and turns the others off.
            chosen.gameObject.SetActive(i == t - 1);
            other.gameObject.SetActive(i != t - 1);
            page.gameObject.SetActive(i == t - 1);
        }
    }
}

/// Lets only one place of the screen be clicked, once.
public sealed class MOXA_GuidePaneL : SingletonPanel<MOXA_GuidePaneL>
{
    /// <summary>
    /// Loaded by the first Init and shared by later ones.
    /// </summary>
    static GameObject? s_template;

    [NotAuthored] public Rect clickRect;
    [NotAuthored] public UITexture? clickRectTex;
    [NotAuthored] public Image? ug;
    [NotAuthored] public UITexture? clickBtnTex;
    [NotAuthored] public bool isClicked;
    [NotAuthored] public Action? ClickCallBack;

    /// <summary>
    /// Makes a new panel on every call, with `rect` placed in world space. Throws when the prefab
    /// cannot be loaded.
    /// </summary>
    public static MOXA_GuidePaneL Init(Rect rect, Transform parent, Action? callBack)
    {
        if (s_template == null) s_template = MOXA_Asset.GetAsset("MOXA_Guide_prefab");
        if (s_template == null) throw new InvalidOperationException("加载预制体错误，请检查预制体是否存在！NewUserGuide_GuideClickPanel_prefab");
        var go = Instantiate(s_template, parent);
        var panel = go.AddComponent<MOXA_GuidePaneL>();
        panel.clickRectTex = go.transform.Find("ClickRect_Tex")?.GetComponent<UITexture>();
        panel.clickBtnTex = go.transform.Find("ClickRect_Tex/ClickBtn_Tex")?.GetComponent<UITexture>();
        go.transform.LocalScale = Vector3.One;
        panel.SetRect(rect, true);
        panel.ClickCallBack = callBack;
        panel.m_status = PanelStatus.ALREADY_ENTER_SCREEN;
        // The press is registered only if the button has a BoxCollider.
        if (panel.clickBtnTex.Live?.GetComponent<BoxCollider>() is { } button) panel.AddClick(button.gameObject);
        return panel;
    }

    /// <summary>
    /// The rect's x and y become the position of the texture, in the world or in its parent. Width
    /// and height are taken as they are in both cases and cut to whole numbers: 120.7 becomes 120.
    /// The rect is remembered even when there is no texture to place.
    /// </summary>
    public void SetRect(Rect rect, bool worldSpace)
    {
        clickRect = rect;
        if (clickRectTex == null) return;
        var place = new Vector3(rect.x, rect.y, 0);
        if (worldSpace) clickRectTex.transform.Position = place;
        else clickRectTex.transform.LocalPosition = place;
        (clickRectTex.width, clickRectTex.height) = ((int)rect.width, (int)rect.height);
    }

    public override void OnClick(GameObject go)
    {
        if (clickBtnTex == null || go != clickBtnTex.gameObject) return;
        isClicked = true;
        // Hidden before the callback, so that whatever the callback shows next does not find this
        // panel still in front.
        gameObject.SetActive(false);
        ClickCallBack?.Invoke();
    }

    [ResetStatics] static void Reset() => s_template = null;
}

/// Takes every press until the tutorial begins.
public sealed class MOXA_GuideRoomPanel : SingletonPanel<MOXA_GuideRoomPanel>
{
    public UITexture mask = null!;
    /// <summary>
    /// Set from outside. Until then, or once the guide is destroyed, a press on the mask is only
    /// logged.
    /// </summary>
    [NotAuthored] public MOXA_MainGuide? m_gameMianGuide;

    public override void OnClick(GameObject go)
    {
        if (go != mask.gameObject) return;
        Log.Error("MOXA_GuideRoomPanel OnClick");
        m_gameMianGuide.Live?.CallLuaHideAward();
    }
}

/// The tutorial's way out.
public sealed class MOXA_GoLobby : SingletonPanel<MOXA_GoLobby>
{
    public UIButton OnClickEnter = null!;

    public override void OnClick(GameObject go)
    {
        // Without an open game view or a living guide the press does nothing.
        if (go == OnClickEnter.gameObject) MOXA_GameView.GetInstance()?.m_gameMianGuide.Live?.GuideExitToNewPlayer();
    }
}

/// Registered by the scenes; scripts may show them.
public sealed class MOXA_ExpeditionGiftPanel : SingletonPanel<MOXA_ExpeditionGiftPanel>;
public sealed class MOXA_MaskPanel : SingletonPanel<MOXA_MaskPanel>;
