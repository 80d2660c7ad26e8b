using System.Collections;

namespace Client;

// What tells the player of updates: that there is one, and how far it is.

/// The network is gone, or there is a newer client.
[UIPanelInfo("ZERER_UICommonMsgWindow_prefab", 40002, 0)]
public sealed class ZERER_UICommonMsgWindow : UISingletonPanel<ZERER_UICommonMsgWindow>
{
    public enum EType { Normal, Version }

    public Text? textTitle, textMsg;
    public GameObject? nodeNet, nodeVersion, nodeScroll;
    public Text? textUpdateInfo;
    public RectTransform? nodeScrollContent;
    [NotAuthored] public EType mType;

    GameObject? back;

    public override void ForwardAwake()
    {
        base.ForwardAwake();
        SetType(EType.Normal);
    }

    public void SetType(EType t)
    {
        mType = t;
        bool isNet = t == EType.Normal;
        textMsg.Live?.gameObject.SetActive(isNet);
        nodeScroll.Live?.SetActive(!isNet);
        nodeNet.Live?.SetActive(isNet);
        nodeVersion.Live?.SetActive(!isNet);
        if (textMsg != null && isNet) textMsg.text = "检查网络情况后重试";
        if (textTitle != null) textTitle.text = isNet ? "提示" : "更新提示";
    }

    public override void Show()
    {
        base.Show();
        MessageTexts.LiftOverAll(this);
        RefreshUpdateInfo();
    }

    public void RefreshUpdateInfo()
    {
        if (mType == EType.Normal) return;
        if (textUpdateInfo != null)
        {
            textUpdateInfo.text = VersionMgr.Get()?.updateInfo is { Length: > 0 } notes ? notes : "发现更新包:" + VersionMgr.Get()?.netVersion;
            float height = textUpdateInfo.preferredHeight;
            textUpdateInfo.rectTransform.sizeDelta = textUpdateInfo.rectTransform.sizeDelta with { Y = height };
            if (nodeScrollContent != null) nodeScrollContent.sizeDelta = nodeScrollContent.sizeDelta with { Y = height };
        }
        if (showBG || back != null) return;
        back = ResLoader.LoadPrefabInstance("UIWindowBG_prefab", transform, false);
        if (back != null) back.transform.SetAsFirstSibling();
    }

    public void OnOK() => Hide();

    public void OnClose()
    {
        Hide();
        World.Current.Quit();
    }

    /// A bridge that is not ready would swallow the call.
    public void OnVersionOK()
    {
        try
        {
            if (RPG_SdkManager.Get()?.GetSDK() is { } sdk && sdk.IsSDKInitiated())
            {
                sdk.DwnloadApk(WebUrl);
                return;
            }
        }
        catch (Exception e) { Log.Exception(e); }
        Log.Info("OnVersionOK: AppSetting.clientSetting.appWebUrl + Util.TimeStamp()");
        OnOpenUrl();
    }

    public void OnOpenUrl() => Device.OpenPage(WebUrl + Util.TimeStamp());

    static string WebUrl => AppSetting.clientSetting?.appWebUrl ?? "";

    /// While a loading screen waits for the network.
    internal static void SwitchNetworkLost(bool on)
    {
        if (!on)
        {
            if (CheckIsInstantiate()) GetInstance()!.Hide();
            return;
        }
        GetInstance()?.SetType(EType.Normal);
        GetInstance()?.Show();
    }
}

/// Shows how far a download is, and what it brings.
[UIPanelInfo("ZERER_UIInstallerWindow_prefab", 40001, 0)]
public sealed class ZERER_UIInstallerWindow : UISingletonPanel<ZERER_UIInstallerWindow>
{
    public GameObject? updateInfoObject;
    public Text? updateInfo, loadingLabel, loadingProgressLabel;
    public Slider? loadingSlider;
    public GameObject? loadingNode;
    public Text? txtForIOS;

    /// Whose progress is shown.
    [NotAuthored] public AssetListDwnloader? mAssetListDwnloader;

    public override void ForwardAwake()
    {
        base.ForwardAwake();
        if (AppSetting.clientSetting is not { device: EPlatform.ios }) return;
        loadingLabel.Live?.gameObject.SetActive(false);
        loadingSlider.Live?.gameObject.SetActive(false);
        txtForIOS.Live?.gameObject.SetActive(true);
    }

    public override void ForwardEnable()
    {
        base.ForwardEnable();
        SetUpdateInfoActive(false);
        SetUpdateInfo("更新信息");
    }

    /// Everything is there: the login's main script may come, unless the start-up has added it.
    public IEnumerator CoStart()
    {
        LevelStartor.OnInstallFinished();
        UtilityReportEvent.ReportEventLoadingSteps("preloadAssets", 0);
        if (LevelStartor.Need().GetComponent<LoginMain>() is null) LevelStartor.LoadLoginMainScript();
        yield return null;
        HideInstant();
    }

    public override void OnFrame() => RefreshProgress();

    /// For scripts; the figures are those of the download.
    public void SetPercent(float totalSize, float basePercent, float totalPercent, float percent) => RefreshProgress();

    void RefreshProgress()
    {
        if (mAssetListDwnloader is not { } fetch) return;
        SetLoadingNodeVisible(true);
        SetLabel(UILoadingWindow.DownloadText(fetch));
        if (loadingSlider != null) loadingSlider.value = fetch.percent;
    }

    public void SetLoadingNodeVisible(bool v) => loadingNode.Live?.SetActive(v);
    public void SetUpdateInfoActive(bool f) => updateInfoObject.Live?.SetActive(f);

    public void SetUpdateInfo(string? updateInfoMsg)
    {
        if (updateInfo != null && updateInfoMsg is not null) updateInfo.text = updateInfoMsg;
    }

    public void SetLabel(string label)
    {
        if (loadingLabel != null) loadingLabel.text = label;
        if (loadingProgressLabel != null) loadingProgressLabel.text = label;
    }
}

/// A clip behind a download.
[UIPanelInfo("UIInstallerVideoPlayer_prefab", 0, 0)]
public sealed class UIInstallerVideoPlayer : UISingletonPanel<UIInstallerVideoPlayer>
{
    public RawImage? image;

    public override void ForwardAwake()
    {
        base.ForwardAwake();
        if (GetComponentInChildren<VideoPlayer>(includeInactive: true) is { } player && SettingManager.Get() is { } settings)
            player.volume = settings.bEnableBGMusic ? settings.fBGMusicVolume : 0;
    }

    public static void LoadVideo() => GetInstance()?.Show();
}

/// Who refuses the agreement can only leave, or think again.
[UIPanelInfo("ZERER_UIPreLoginAgreementRefuseWindow_prefab", 40004, 1)]
public sealed class ZERER_UIPreLoginAgreementRefuseWindow : UISingletonPanel<ZERER_UIPreLoginAgreementRefuseWindow>
{
    public void OnConfirm()
    {
        Hide();
        World.Current.Quit();
    }

    public void OnCancel() => Hide();
}
