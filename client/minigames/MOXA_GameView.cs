/*
 * Draws the player's record, held in MOXA_GamePlayerNode, on the main panel and passes button
 * clicks on to rounds, dialogs and sound. InitBase fetches the child components and wires the
 * round logic to them; OnFirstFrame then loads the tip prefabs and calls InitGameScene, which sets
 * the whole panel from the record. MOXA_Main calls InitGameScene again when a login succeeds while
 * the view is already visible, so it must also clean up after a round in progress. Amounts stay in
 * the record's own units and are multiplied by CLIENT_BET only where they become text or colour.
 */
using System.Globalization;

namespace Client;

/// The mini-game's main panel: the purse, the bet, the grid and what it gave. It starts the rounds, hears from the state
/// machine what bursts, and decides what comes when a round is over (`MOXA_GameView.Round.cs`).
public partial class MOXA_GameView : SingletonPanel<MOXA_GameView>, MOXA_IStLogicListener, IGCTimerEvent
{
    /// <summary>
    /// Must run from the highest threshold down, because MoneyColor takes the first that fits. The
    /// thresholds apply to amounts already multiplied by CLIENT_BET.
    /// </summary>
    static readonly (long From, Color Color)[] MoneyColors =
    [
        (100_000_000_000, Shade(255, 70, 253)), (10_000_000_000, Shade(255, 223, 32)), (1_000_000_000, Shade(0, 204, 255)), (100_000_000, Shade(1, 227, 137)),
    ];

    /// Of stone types 1 to 6.
    public static readonly Color[] m_tailColors =
        [Shade(100, 189, 54), Shade(16, 109, 239), Shade(243, 155, 1), Shade(230, 54, 57), Shade(189, 54, 255), Shade(243, 234, 217)];

    public UIButton btn_start = null!, btn_cancel_guaji = null!, btn_guaji = null!, btn_guaji_z = null!, btn_big_win = null!;
    public UILabel money_num = null!;
    public UIButton? btn_buy_money;
    public UISprite wdt_freeSpinObj = null!, wdt_freeSpinScore = null!;
    public UILabel freeSpinCount = null!, freeSpinScoreNun = null!;
    /// <summary>
    /// btn_music_0 is visible while music is on and turns it off; btn_music_1 takes its place while
    /// music is off.
    /// </summary>
    public UIButton btn_quit = null!, btn_music_0 = null!, btn_music_1 = null!, btn_help = null!;
    public UIButton? btn_Test;
    public UIWidget wdt_win_record = null!, wdt_carom_num = null!, wdt_stone = null!, wdt_ore = null!, wdt_FreeSpins = null!;
    public UISprite money_icon = null!;

    [NotAuthored] public GameObject? game_bg;
    [NotAuthored] public MOXA_Main? m_gameMain;
    /// Set in the tutorial's scene alone.
    [NotAuthored] public MOXA_MainGuide? m_gameMianGuide;
    [NotAuthored] public MOXA_WdtStone m_scriptWdtStone = null!;
    [NotAuthored] public MOXA_WdtOre m_scriptWdtOre = null!;
    [NotAuthored] public MOXA_StoneLogic m_scriptStoneLogic = null!;
    [NotAuthored] public MOXA_WdtWinRecord m_scriptWdtWinRecord = null!;
    [NotAuthored] public MOXA_FreeSpins m_freeSpins = null!;
    [NotAuthored] public MOXA_BetMoneyList m_scrpBetMoneyList = null!;
    [NotAuthored] public GameObject? m_prefbWinMoneyTip01, m_prefbWinMoneyTip02;
    [NotAuthored] public GCTimer m_GCTimer = null!;
    /// <summary>
    /// The level whose background and music are in place. It starts at 0, which is no valid level,
    /// so the first valid one gets loaded.
    /// </summary>
    [NotAuthored] public int m_iBgType;
    /// <summary>
    /// The last amount given to SetMoneyNum, before CLIENT_BET, from which the next roll starts.
    /// </summary>
    [NotAuthored] public long m_iShowMoney;
    [NotAuthored] public MOXA_Result m_dlgResult = null!;
    [NotAuthored] public GameObject? m_effFlyStoneTail;

    static MOXA_GamePlayerNode Node => MOXA_GamePlayerNode.GetInstance()!;
    static Color Shade(int r, int g, int b) => new(r / 255f, g / 255f, b / 255f);

    /// What stands beside the view: results, boxes and dialogs.
    Transform Around => transform.Parent!;

    // ---- creation

    public override void InitBase()
    {
        base.InitBase();
        MOXA_Sound.Init();
        m_GCTimer = gameObject.Require<GCTimer>();
        m_GCTimer.AddListen(this);

        m_dlgResult = ResLoader.LoadPrefabInstance<MOXA_Result>("MOXA_Result_prefab", Around, false)!;
        m_dlgResult.gameObject.SetActive(false);
        m_effFlyStoneTail = MOXA_Asset.GetAsset("eff_lizi_fly_prefab");

        m_scrpBetMoneyList = TransforUtil.GetBone("MOXA_BetMoneyList", transform, false)!.GetComponent<MOXA_BetMoneyList>()!;
        Show(btn_cancel_guaji, false);
        Show(btn_guaji_z, false);
        Show(wdt_carom_num, false);

        m_scriptWdtStone = wdt_stone.GetComponent<MOXA_WdtStone>()!;
        m_freeSpins = wdt_FreeSpins.GetComponent<MOXA_FreeSpins>()!;
        m_scriptWdtOre = wdt_ore.GetComponent<MOXA_WdtOre>()!;
        // Init receives the stone, ore and free-spin components, so the three lookups above have
        // to come first.
        m_scriptStoneLogic = gameObject.Require<MOXA_StoneLogic>();
        m_scriptStoneLogic.Init(m_scriptWdtStone, m_scriptWdtOre, m_freeSpins);
        m_scriptStoneLogic.SetListener(this);
        m_scriptWdtWinRecord = wdt_win_record.GetComponent<MOXA_WdtWinRecord>()!;
    }

    public override void OnFirstFrame()
    {
        m_prefbWinMoneyTip01 = MOXA_Asset.GetAsset("win_money_num_tip01_prefab");
        m_prefbWinMoneyTip02 = MOXA_Asset.GetAsset("win_money_num_tip02_prefab");
        SetSoundOpen(MusicIsOn);
        InitGameScene();
    }

    /// The scene as the player's record has it: after the login, and after a later one.
    public void InitGameScene()
    {
        // On a repeated login the view may still show a result, a box or half a round. These go
        // before anything is set from the record.
        m_dlgResult.gameObject.SetActive(false);
        MOXA_MessageBox.CloseTips();
        ForgetRound();
        Show(btn_quit, !InTutorial);
        Show(btn_help, !InTutorial);
        Show(wdt_FreeSpins, !InTutorial);

        SetMoneyNum(Node.m_iMoney, 0);
        m_scrpBetMoneyList.ResetConf();
        ShowGameLevel(Node.m_iCurLevel);
        btn_start.isEnabled = btn_guaji.isEnabled = true;
        m_scrpBetMoneyList.SetEnale(true);
        m_scriptStoneLogic.StartNewLv(Node.m_iCurLevel, Node.m_iOreLastNum, Node.GetMinDispelNum());
        // On the last level with no ore left there is nothing to play on. This follows the
        // enabling of the controls above, which would otherwise override whatever OnPassAll does
        // to them.
        if (Node.m_iCurLevel == LastLevel && Node.m_iOreLastNum <= 0) OnPassAll();
        SetFreeSpinShow();
        MOXA_BullTip.GetInstance()?.Display();
    }

    // ---- what is seen

    static void Show(Component? part, bool visible) => part.Live?.gameObject.SetActive(visible);

    /// <summary>
    /// Jumps to the recorded amount without a roll.
    /// </summary>
    public void FlushUserInfo() => SetMoneyNum(Node.m_iMoney, 0);

    /// <summary>
    /// Takes the amount before CLIENT_BET. A positive time rolls the label from the last amount to
    /// the new one; zero or less sets text and colour at once.
    /// </summary>
    public void SetMoneyNum(long iMoney, float fAnimTime)
    {
        var roll = money_num.gameObject.Require<AnimNumRoll>();
        if (fAnimTime > 0) roll.StartRoll(m_iShowMoney, iMoney, fAnimTime, null);
        else
        {
            // A roll still under way would go on changing the label after the text is set here.
            roll.StopRoll();
            long shown = iMoney * ZERER_GlobalData.CLIENT_BET;
            money_num.text = GetGoldNumString(shown, "，");
            money_num.color = MoneyColor(shown);
        }
        // Stored at once, even while the label is still rolling, so a second call in mid-roll
        // starts from the first call's target, not from the figure on screen.
        m_iShowMoney = iMoney;
    }

    /// <summary>
    /// Returns the colour of the first threshold reached: 2,000,000,000 misses the first two and
    /// gets the third, Shade(0, 204, 255). Below 100,000,000 it is white.
    /// </summary>
    internal static Color MoneyColor(long shown)
    {
        foreach (var (from, color) in MoneyColors)
            if (shown >= from) return color;
        return Color.White;
    }

    /// Two separators at most.
    public static string GetGoldNumString(long n, string comma)
    {
        string s = n.ToString(CultureInfo.InvariantCulture);
        // Groups by four digits from the right, and whatever exceeds eight digits stays together
        // in front: 1234 is unchanged, 12345 gives 1，2345 and 1234567890123 gives 12345，6789，0123.
        return s.Length < 5 ? s : s.Length < 9 ? s[..^4] + comma + s[^4..] : s[..^8] + comma + s[^8..^4] + comma + s[^4..];
    }

    /// <summary>
    /// Same factor as in SetMoneyNum, but without separators.
    /// </summary>
    internal static string MoneyText(long money) => (money * ZERER_GlobalData.CLIENT_BET).ToString(CultureInfo.InvariantCulture);

    /// Free rounds stand where the bet stood.
    public void SetFreeSpinShow()
    {
        bool free = Node.m_iFreeSpinCount > 0;
        Show(wdt_freeSpinObj, free);
        Show(wdt_freeSpinScore, free);
        Show(m_scrpBetMoneyList, !free);
        freeSpinCount.text = Node.m_iFreeSpinCount.ToString(CultureInfo.InvariantCulture);
        // Without free rounds the bet list keeps its own choice, and the hidden score label keeps
        // its old text.
        if (!free) return;
        // The list is hidden now but is still set to the bet that belongs to the free rounds.
        m_scrpBetMoneyList.SetBetPoint(Node.iFreeSpinBet);
        SetFreeSpinGoldNum(Node.m_iFreeSpinGoldNum);
    }

    public void SetFreeSpinGoldNum(long m) => freeSpinScoreNun.text = MoneyText(m);

    void ShowGameLevel(int level)
    {
        // Levels outside 1 to LastLevel are ignored. The level already shown is skipped too, so
        // that neither its picture is reloaded nor its music started again.
        if (level is < 1 or > LastLevel || level == m_iBgType) return;
        Destroy(game_bg);
        game_bg = ResLoader.LoadPrefabInstance($"game_bg0{level}_prefab", transform, false);
        if (game_bg != null)
        {
            // The first sibling is drawn first, which puts the picture behind the panel's other
            // children.
            game_bg.transform.SetAsFirstSibling();
            game_bg.SetActive(true);
        }
        m_iBgType = level;
        // Relies on the background tracks having consecutive ids: level 3 plays MSC_BG_1 + 2.
        MOXA_Sound.PlayMusic(MOXA_Sound.SOUND_ID.MSC_BG_1 + level - 1);
    }

    public void HideUIAnim(bool bHide)
    {
        if (GetComponent<MOXA_AnimUIHideShow>() is not { } controls) return;
        if (bHide) controls.StartHideAnim();
        else controls.StartShowAnim();
    }

    // ---- the buttons

    public override void OnClick(GameObject go)
    {
        // Handled before the common click sound below, so OnBtnStart runs without it.
        if (go == btn_start.gameObject)
        {
            OnBtnStart();
            return;
        }
        if (go == btn_guaji_z.gameObject) return;
        MOXA_Sound.PlayEffect(MOXA_Sound.SOUND_ID.EFT_BTN);
        if (go == btn_cancel_guaji.gameObject) OnBtnCancleGua();
        else if (go == btn_guaji.gameObject) OnBtnGua();
        else if (go == btn_big_win.gameObject) MOXA_DlgBigWin.Show(Around);
        else if (go == btn_quit.gameObject) Ask("确定退出游戏吗?", 0, MOXA_MessageBox.TYPE.MSG_BOX_OK_CANCLE, QuitWhenSure, 0);
        else if (go == btn_music_0.gameObject) OnBtnSound(false);
        else if (go == btn_music_1.gameObject) OnBtnSound(true);
        else if (go == btn_help.gameObject) MOXA_HelpPanel.GetInstance()?.Display();
    }

    /// <summary>
    /// The box is placed under the view's parent, beside the view and not inside it.
    /// </summary>
    void Ask(string text, int clock, MOXA_MessageBox.TYPE type, MOXA_MessageBox.CallBackFunc answer, int autoButton) =>
        MOXA_MessageBox.Show(Around.gameObject, text, clock, type, answer, autoButton);

    /// <summary>
    /// The box passes 1 for OK; Cancel passes 0 and the game just goes on.
    /// </summary>
    static void QuitWhenSure(int iBtnType)
    {
        if (iBtnType == 1) MOXA_GameGlobalParams.SmallGameQuit();
    }

    /// <summary>
    /// Counts as on when there is no SettingManager to ask.
    /// </summary>
    static bool MusicIsOn => SettingManager.Get()?.bEnableBGMusic ?? true;

    /// <summary>
    /// Applies the choice and also stores it, so that MusicIsOn finds it at the next start.
    /// SetSoundOpen alone stores nothing.
    /// </summary>
    public void OnBtnSound(bool on)
    {
        SetSoundOpen(on);
        if (SettingManager.Get() is { } settings) settings.bEnableBGMusic = on;
    }

    /// For this scene alone: the player's own volumes stay as they are.
    void SetSoundOpen(bool on)
    {
        Show(btn_music_0, on);
        Show(btn_music_1, !on);
        // The two buttons have changed places by now, even if there is no SoundManager.
        if (SoundManager.Get() is not { } sound) return;
        // Effects come back only if the player's own sound setting allows them or no settings
        // exist. With bEnableSound false, turning this on resumes the music alone.
        if (on && SettingManager.Get() is null or { bEnableSound: true }) sound.ResumeSound();
        else sound.PauseSound();
        if (on) sound.ResumeMusic();
        else sound.PauseMusic();
    }

    /// Who can't pay is asked by the scripts what he wants to do about it.
    public void OnBtnBuyMoney() => GetComponent<LuaBehaviour>()?.CallFunc("SendExpeditionActiveMessage");
}
