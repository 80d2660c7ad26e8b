/*
 * Keeps test choices in two stores. The first window writes the server, asset and APK choices to
 * `Preferences.User` as soon as a toggle changes, but saves the CDN and hotfix toggles to
 * `FilePrefs` only when it is disabled. The second window downloads a branch table from the first
 * one's `SettingsHost`, loads it into `ZERER_Config` and builds a row per hotfix name. Each branch
 * row then requests its own catalogue and hides itself if that fails. Clicking a row stores its
 * name at once, and the window's `selectedHotfixItem` lets the row chosen before lose its
 * highlight.
 */
using System.Collections;
using WebRequest = Engine.WebRequest;

namespace Client;

// For developers and testers: other servers and other content for the next start. A build says by what code it opens, and
// where those servers are; one that says nothing never opens it.

[UIPanelInfo("ZERER_UILoginDebugWindow_prefab", 40003, 0)]
public sealed class ZERER_UILoginDebugWindow : UISingletonPanel<ZERER_UILoginDebugWindow>
{
    public const string KEY_CHECK_NEXT_ASSET = "KEY_CHECK_NEXT_ASSET", KEY_SWITCH_DEBUG_SERVER = "KEY_SWITCH_DEBUG_SERVER",
        KEY_CHECK_APK_UPDATE = "KEY_CHECK_APK_UPDATE", KEY_DEBUG_PWD = "KEY_DEBUG_PWD";

    public Toggle? toggleCheckNextAsset, toggleSwitchDebugServer1, toggleSwitchDebugServer2;
    public Text? textCurLoggyUrl;
    public Toggle? toggleApkUpdate;
    public InputField? inputPwd;
    public GameObject? content, pwdPanel;
    public Toggle? toggleUseDebugCDN, toggleHotfix;
    public GameObject? prefabHotfixItem;
    public Transform? slotHotfixRoot;
    /// <summary>
    /// True from the end of `Show` until the next disable. `ForwardDisable` saves only while it is
    /// set, so hiding the panel during its setup can't overwrite stored choices with toggles that
    /// were not filled yet.
    /// </summary>
    [NotAuthored] public bool mShowFinished;

    // ---- what the build says

    static string AccessCode => BuiltIn.Text("debugCode")?.Trim() ?? "";
    static string ContentServer => BuiltIn.Text("debugCdn")?.Trim() ?? "";
    /// <summary>
    /// `CoList` puts the file name straight behind this, so the configured text must end with its
    /// own slash.
    /// </summary>
    internal static string SettingsHost => BuiltIn.Text("debugSettings")?.Trim() ?? "";

    /// Whether it is worth showing at all.
    public static bool CanBeUnlocked() => AccessCode != "";

    // ---- what was chosen

    static Preferences Kept => Preferences.User;
    public static bool IsNextAssetMode() => Kept.GetInt(KEY_CHECK_NEXT_ASSET) == 1;
    public static bool IsDebugServer() => Kept.GetInt(KEY_SWITCH_DEBUG_SERVER) == 1;
    public static bool IsCheckApkUpdate() => Kept.GetInt(KEY_CHECK_APK_UPDATE) == 1;

    static string OwnServer => AppSetting.clientSetting?.byInterfaceUrl ?? "";

    /// <summary>
    /// Fills the toggles with `SetWithoutNotify`, since a notifying change would run the handlers
    /// below and write preferences just by opening the window.
    /// </summary>
    public override void Show()
    {
        base.Show();
        if (Kept.Has(KEY_CHECK_NEXT_ASSET)) toggleCheckNextAsset.Live?.SetWithoutNotify(IsNextAssetMode());
        toggleApkUpdate.Live?.SetWithoutNotify(IsCheckApkUpdate());
        bool isOther = UtilitySeverSelect.HasOverrideServerUrl();
        toggleSwitchDebugServer1.Live?.SetWithoutNotify(isOther && UtilitySeverSelect.IsSelectDebugServer1());
        toggleSwitchDebugServer2.Live?.SetWithoutNotify(isOther && UtilitySeverSelect.IsSelectDebugServer2());
        ShowServer(isOther ? Kept.GetString(UtilitySeverSelect.KEY_OVERRIDE_SERVER_URL) : OwnServer);
        // The stored hash is compared with that of the present code, so a build with a different
        // code asks for it again.
        SetUnlocked(CanBeUnlocked() && Kept.GetString(KEY_DEBUG_PWD) == Util.MD5Service(AccessCode));
        toggleHotfix.Live?.SetWithoutNotify(FilePrefs.FileHasKey(FilePrefs.HOTFIX_SHOW));
        mShowFinished = true;
    }

    void ShowServer(string url)
    {
        if (textCurLoggyUrl != null) textCurLoggyUrl.text = url;
    }

    void SetUnlocked(bool on)
    {
        content.Live?.SetActive(on);
        pwdPanel.Live?.SetActive(!on);
    }

    public void OnPwdOK()
    {
        // The code is trimmed but the input is not: a build text of " 42 " expects "42", and
        // typing "42 " is refused. A missing input field gives null and is refused too.
        if (!CanBeUnlocked() || inputPwd.Live?.text != AccessCode) return;
        SetUnlocked(true);
        Kept.SetString(KEY_DEBUG_PWD, Util.MD5Service(AccessCode));
    }

    public void OnOK() => Hide();

    public void OnClose()
    {
        Hide();
        World.Current.Quit();
    }

    // ---- the tools

    public void OnShowLog()
    {
        if (DebugManager.Get() is { } console) console.VISIBLE = !console.VISIBLE;
    }

    /// The first press begins a recording, the next ends it.
    public void OnRecordProfile()
    {
        if (ProfileManager.Get() is { } profiler) profiler.RECORD = !profiler.RECORD;
    }

    public void OnTestRoom() => Scenes.Load("GameStart");

    // ---- the options

    public void OnToggleCheckNextAsset() => Keep(toggleCheckNextAsset, KEY_CHECK_NEXT_ASSET);
    public void OnToggleCheckApkUpdate() => Keep(toggleApkUpdate, KEY_CHECK_APK_UPDATE);
    public void OnToggleOverrideServer1() => ChangeServer(toggleSwitchDebugServer1.Live?.isOn == true, UtilitySeverSelect.DEBUG_SERVER_1_NAME);
    public void OnToggleOverrideServer2() => ChangeServer(toggleSwitchDebugServer2.Live?.isOn == true, UtilitySeverSelect.DEBUG_SERVER_2_NAME);
    /// <summary>
    /// Nothing is stored here, because `ForwardDisable` reads this toggle when the window goes.
    /// </summary>
    public void OnToggleUseDebugCDN() { }

    /// <summary>
    /// Off is stored as a missing key, which fits the readers above: they count only the value 1 as
    /// on. A missing toggle counts as off.
    /// </summary>
    static void Keep(Toggle? toggle, string key)
    {
        if (toggle.Live?.isOn == true) Kept.SetInt(key, 1);
        else Kept.Delete(key);
    }

    /// <summary>
    /// Address and name of the override are kept separately. `Show` reads the address for the
    /// label, and asks `UtilitySeverSelect` which of the two toggles is on.
    /// </summary>
    void ChangeServer(bool toggleOn, string serverName)
    {
        if (!toggleOn)
        {
            ShowServer(OwnServer);
            UtilitySeverSelect.ClearSelectDebugServer();
            return;
        }
        if (AppSetting.FindClientSetting("debug_android") is { } row)
        {
            Kept.SetString(UtilitySeverSelect.KEY_OVERRIDE_SERVER_URL, row.byInterfaceUrl);
            ShowServer(row.byInterfaceUrl);
        }
        UtilitySeverSelect.SetOverrideDebugServerName(serverName);
        LuaGlobalFunc.ShowTip("切换当前服务器到" + serverName);
    }

    /// Only who could reach the toggles has chosen by them.
    public override void ForwardDisable()
    {
        base.ForwardDisable();
        // `content` is active only when unlocked. Its own flag is read, which stays true while the
        // window around it is being switched off.
        if (mShowFinished && content.Live?.ActiveSelf == true)
        {
            // An empty address would leave the next start without content.
            Choose(toggleUseDebugCDN, FilePrefs.OVERRIDE_CDN, ContentServer, "OVERRIDE_CDN");
            // `Show` looks only for the presence of this key, so "true" is not read back there.
            Choose(toggleHotfix, FilePrefs.HOTFIX_SHOW, "true", "HOTFIX_SHOW");
        }
        mShowFinished = false;
    }

    static void Choose(Toggle? toggle, string key, string value, string label)
    {
        bool on = toggle.Live?.isOn == true && value != "";
        if (on) FilePrefs.FileSetKeyString(key, value);
        else FilePrefs.FileDeleteKey(key);
        Log.Info($"[{label}]toggle {(on ? "on" : "off")}");
    }
}

/// The content branches that can be tried; the choice counts from the next start.
[UIPanelInfo("ZERER_UILoginDebugHotfixWindow_prefab", 40004, 0)]
public sealed class ZERER_UILoginDebugHotfixWindow : UISingletonPanel<ZERER_UILoginDebugHotfixWindow>
{
    public GameObject? prefabHotfixItem;
    public Transform? slotHotfixRoot;
    [NotAuthored] public ZERER_UILoginDebugHotfixItem? selectedHotfixItem;

    public override void Show()
    {
        base.Show();
        StartRoutine(CoList());
    }

    public void OnOK() => Hide();

    IEnumerator CoList()
    {
        string url = ZERER_UILoginDebugWindow.SettingsHost + "HotfixSetting.txt" + Util.TimeStamp();
        Log.Info("HotfixSetting:" + url);
        using var request = WebRequest.Get(url);
        yield return request.Finished;
        // Leaving before the clearing below keeps the rows of an earlier visit when the download
        // fails.
        if (!request.Succeeded) yield break;
        var branches = ZERER_Config.Need().HotfixSetting;
        branches.LoadContent("HotfixSetting", request.Text);
        // Runs backwards because destroying at once shifts later children down: going forwards
        // over rows 0, 1, 2, removing 0 would move 1 into its place and the next step would skip
        // it.
        for (int i = slotHotfixRoot!.ChildCount - 1; i >= 0; i--) DestroyNow(slotHotfixRoot!.GetChild(i).gameObject);
        Add(ZERER_UILoginDebugHotfixItem.None, "清空测试");
        foreach (var branch in branches.values.Where(branch => AppSetting.IsHotfixName(branch.tbname))) Add(branch.tbname, branch.desc);
    }

    void Add(string name, string desc) =>
        ResLoader.LoadInstance(prefabHotfixItem, slotHotfixRoot, false, null)?.GetComponent<ZERER_UILoginDebugHotfixItem>()?.SetProperty(this, name, desc);
}

/// One branch. It stays in the list only if the content server has its catalogue.
public sealed class ZERER_UILoginDebugHotfixItem : Component
{
    /// The row that takes the choice back.
    internal const string None = "clear";

    public GameObject? selectedSprite;
    public Text? labelName, labelDesc;
    [NotAuthored] public ZERER_UILoginDebugHotfixWindow? mDebugWindow;
    [NotAuthored] public bool mCatalogFound;

    public void SetProperty(ZERER_UILoginDebugHotfixWindow debugWindow, string tbName, string desc)
    {
        (mDebugWindow, labelName!.text, labelDesc!.text) = (debugWindow, tbName, desc);
        bool isChosen = FilePrefs.FildGetKeyString(FilePrefs.HOTFIX_NAME) == tbName;
        selectedSprite!.SetActive(isChosen);
        // Tells the window which row is lit, so that `OnSelectThis` on another row can switch this
        // one off.
        if (isChosen) debugWindow.selectedHotfixItem = this;
        if (tbName != None) StartRoutine(CoCheckCatalog(tbName));
    }

    /// <summary>
    /// The row is visible and can be chosen while the request runs; only its result decides whether
    /// it stays.
    /// </summary>
    IEnumerator CoCheckCatalog(string tbName)
    {
        string url = AppSetting.GetAssetUrl() + AppSetting.GetFileSystemNameMd5WithHotfixName(tbName);
        Log.Info("CoCheckCatalog:" + url);
        using var request = WebRequest.Get(url);
        yield return request.Finished;
        mCatalogFound = request.Succeeded;
        labelName!.color = mCatalogFound ? Color.Green : Color.Red;
        gameObject.SetActive(mCatalogFound);
    }

    public void OnSelectThis()
    {
        var before = mDebugWindow!.selectedHotfixItem;
        if (before != null && before != this) before.selectedSprite!.SetActive(false);
        mDebugWindow!.selectedHotfixItem = this;
        selectedSprite!.SetActive(true);
        // The clear row deletes the key instead of storing "clear", which would otherwise be read
        // as a branch name.
        if (labelName!.text == None) FilePrefs.FileDeleteKey(FilePrefs.HOTFIX_NAME);
        else FilePrefs.FileSetKeyString(FilePrefs.HOTFIX_NAME, labelName!.text);
    }
}
