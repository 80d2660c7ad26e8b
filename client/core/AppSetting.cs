namespace Client;

/// Where this build comes from, which servers and settings apply to it, and the switches of the whole client.
/// What is read is read on first use and kept for the run.
public static partial class AppSetting
{
    const string DefaultChannel = "debug", ClientSettings = "clientsetting_txt";

    // ---- switches; scripts change them too

    public static float replaceOrderWaitTime = 3;
    public static int debugRoomID;
    public static string codeVersion { get; set; } = "";
    public static bool checkLoadFromCommand, isDebugLevel, showServerPos, fullScreen = true, RecordSceneAssetList = true, text2DOutline = true;
    public static bool assetBackgroundLoad = true, assetBackgroundLoadForIOS = true, cacheTimerCleanEnabled = true, checkCatalogChanged;
    public static bool autoLoginEnabled, autoLogin, maintainTimeCheckEnabled = true;
    public static int loginType, canvasDepthDelta = 500;
    public static float createMonsterDeltaTime = 0.2f, abDownloadWaitTimeForSync = .5f, abDownloadWaitTimeForAsync = 600;
    public static bool useDynamicBone = true, asyncIconLoaderEnabled = true, asyncMonsterLoadEnabled = true, enableBlobShadow = true;
    public static bool enableWindowRelease, enableAssetRelease, enableWindowQueue, enableSoundQueue = true;
    public static int soundQueuePriorityCount = 10;
    public static bool targetFrameEnabled = true, sequenceLoadMonsterEnabled = true;
    public static string OverrideApkPatchUrl = "";
    public static int mNewAgentId;
    public static int NewAgentId { get => mNewAgentId; set => mNewAgentId = value; }

    public static bool IsAssetBackgroundLoadEnabled() => assetBackgroundLoad;

    /// Shows or hides the window with the battle's attributes.
    public static void UIBattleAttributeWindowSet() => Preferences.User.SetInt("AttributeWindow", Preferences.User.GetInt("AttributeWindow") == 1 ? 0 : 1);

    /// Called at the start of the scripts; there is nothing to load.
    public static void LoadConf() { }

    // ---- folders

    public const string assetRootDirName = "Bundles/";
    public static string assetProjFullPath = Folders.Data + "/", assetProjLocalPath = "Assets/";
    public static string currentAssetDirFullPath => assetProjFullPath + assetRootDirName;
    public static string currentAssetDirLocalPath => assetProjLocalPath + assetRootDirName;

    // ---- the channel and its row of the client settings

    public static string? mChannelName;
    public static ConfigClientSettingList mClientSettingList = new();
    public static ConfigSubChannelSettingList mSubChannelSettingList = new();
    public static ConfigClientSetting? mClientSetting;
    public static ConfigSubChannelSetting? mSubChannelSetting;
    public static int subChannelSettingCount;

    /// The channel and the table in which its row was missing; nobody needs to be told twice.
    static (string Channel, string? Table) searchedInVain = ("", null);

    public static ConfigClientSettingList clientSettingList => mClientSettingList;
    public static ConfigSubChannelSettingList subChannelSettingList => mSubChannelSettingList;
    public static ConfigSubChannelSetting? subChannelSetting => mSubChannelSetting;

    /// Where logs and profiles lie.
    public static string GetArchivePath() => Platform.GetArchivePath() + "/all_in_one/data/";

    public static string GetChannelName()
    {
        if (string.IsNullOrEmpty(mChannelName))
            mChannelName = App.IsDevelopment && Preferences.User.Has("OverrideChannel") ? Preferences.User.GetString("OverrideChannel") : BuiltIn.Text("channel") ?? DefaultChannel;
        return mChannelName;
    }

    /// None when the channel has no row; then the next reader looks whether there is another table.
    public static ConfigClientSetting? clientSetting
    {
        get
        {
            if (mClientSetting == null) ChooseClientSetting();
            if (mSubChannelSetting == null && subChannelSettingCount > 0 && LevelStartor.Get()?.domain == LevelStartor.EDomain.Login)
                SetSubChannelSetting(mClientSetting);
            return mClientSetting;
        }
    }

    static void ChooseClientSetting()
    {
        var search = (GetChannelName(), TableSource.Load(ClientSettings)?.text);
        if (search == searchedInVain) return;
        LoadClientSettingList(mClientSettingList);
        mClientSetting = FindClientSetting(GetChannelName());
        if (mClientSetting != null) Log.Info("SelectedClientSetting:" + mClientSetting);
        else
        {
            searchedInVain = search;
            Log.Error($"The client settings have no row for the channel \"{GetChannelName()}\"");
        }
        LoadSubChannelSettingList();
    }

    public static ConfigClientSetting? FindClientSetting(string channelName) => mClientSettingList.FindClientSetting(channelName);

    public static void LoadClientSettingList(ConfigClientSettingList clientSettingList)
    {
        if (TableSource.Load(ClientSettings) is { } asset) clientSettingList.LoadContent("clientsetting", asset.text);
    }

    public static void LoadSubChannelSettingList()
    {
        if (TableSource.Load("SubChannelSetting_txt") is not { } asset)
        {
            Log.Error("子渠道列表加载失败");
            return;
        }
        mSubChannelSettingList = new();
        mSubChannelSettingList.LoadContent("SubChannelSetting", asset.text);
        subChannelSettingCount = mSubChannelSettingList.FindSubChannelCount(GetChannelName());
        Log.Info("subChannelSettingCount:" + subChannelSettingCount);
    }

    /// The trial fixes that lie in the project's own folder; for tools and scripts.
    public static void LoadHotfixSettingList(ZERER_HotfixInfoList hotfixSettingList)
    {
        string file = Folders.Data + "/Bundles/script/bundles/HotfixSetting/HotfixSetting.txt";
        if (File.Exists(file) && File.ReadAllText(file) is { Length: > 0 } text) hotfixSettingList.LoadContent("hotfixsetting", text);
    }

    /// What the platform's SDK says of where the player comes from refines the channel's row.
    public static void SetSubChannelSetting(ConfigClientSetting? clientSetting)
    {
        if (clientSetting != null && RPG_SdkManager.CheckInstance() && RPG_SdkManager.Need().GetSDK() is { } sdk)
            SetSubChannelSetting(clientSetting, sdk.GetChannelId(), sdk.GetSubChannelId(), sdk.GetMediaId());
    }

    public static void SetSubChannelSetting(ConfigClientSetting clientSetting, string sdkChannelID, string sdkSubChannelID, int sdkMediaID)
    {
        if (mSubChannelSettingList.FindSubChannelSetting(clientSetting.name, sdkChannelID, sdkSubChannelID, sdkMediaID) is not { } found) return;
        found.OverrideClientSetting(clientSetting);
        Log.Info("subsetting " + found);
        mSubChannelSetting = found;
    }

    public static bool IsReleaseLobbyUrlOverrided() => UtilitySeverSelect.HasOverrideServerUrl();

    /// Apart while update checks are tried out.
    public static int GetAgentIdForUpdate() => (clientSetting?.agentIdForUpdate ?? 0) + (Preferences.User.GetInt("KEY_CHECK_APK_UPDATE") == 1 ? 100000 : 0);

    // Pages; empty while the channel has no row

    public static string GetVersion() => clientSetting?.GetVersion() ?? "";
    public static string GetUserAgreementUrl() => clientSetting?.GetUserAgreementUrl() ?? "";
    public static string GetPrivacyPolicyUrl() => clientSetting?.GetPrivacyPolicyUrl() ?? "";
    public static string GetThirdPartyShareListUrl() => clientSetting?.GetThirdPartyShareListUrl() ?? "";
    public static string GetLogoutUrl() => clientSetting?.GetLogoutUrl() ?? "";
    public static string GetCustomerServiceUrl() => clientSetting?.GetCustomerServiceUrl() ?? "";
    public static string GetCustomerServiceKey() => clientSetting?.GetCustomerServiceKey() ?? "";
    public static string GetPersonalUrl() => clientSetting?.GetPersonalUrl() ?? "";
    public static string GetRegisterUrl() => clientSetting?.GetRegisterUrl() ?? "";
    public static string GetRegisterVerificationCodeUrl() => clientSetting?.GetRegisterVerificationCodeUrl() ?? "";
    public static string GetChangePwdUrl() => clientSetting?.GetChangePwdUrl() ?? "";
    public static string GetChangePwdMsgUrl() => clientSetting?.GetChangePwdMsgUrl() ?? "";
    public static string GetResetPwdUrl() => clientSetting?.GetResetPwdUrl() ?? "";
    public static string GetResetPwdMsgUrl() => clientSetting?.GetResetPwdMsgUrl() ?? "";
    public static string GetBindAccountUrl() => clientSetting?.GetBindAccountUrl() ?? "";
    public static string GetBindAccountMsgUrl() => clientSetting?.GetBindAccountMsgUrl() ?? "";
    public static string GetCancelBindAccountUrl() => clientSetting?.GetCancelBindAccountUrl() ?? "";
    public static string GetSetSecondPwdUrl() => clientSetting?.GetSetSecondPwdUrl() ?? "";

    [ResetStatics]
    static void Reset() => Statics.Restart(typeof(AppSetting));
}
