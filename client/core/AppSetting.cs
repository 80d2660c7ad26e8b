namespace Client;

/// Where this build comes from, which servers and settings apply to it, and the switches of the whole client.
/// What is read is read on first use and kept for the run.
public static partial class AppSetting
{
    const string DefaultChannel = "debug";

    // Switches; scripts change them too

    public static float replaceOrderWaitTime = 3;
    public static int debugRoomID;
    public static string codeVersion { get; set; } = "";
    public static bool checkLoadFromCommand, isDebugLevel, showServerPos, fullScreen = true, RecordSceneAssetList = true, text2DOutline = true;
    public static bool assetBackgroundLoad = true, assetBackgroundLoadForIOS = true, cacheTimerCleanEnabled = true, checkCatalogChanged;
    public static bool autoLoginEnabled, autoLogin, maintainTimeCheckEnabled = true;
    public static int loginType, canvasDepthDelta = 500;
    public static float createMonsterDeltaTime = 0.2f, abDownloadWaitTimeForSync = 120, abDownloadWaitTimeForAsync = 600;
    public static bool useDynamicBone = true, asyncIconLoaderEnabled = true, asyncMonsterLoadEnabled = true, enableBlobShadow = true;
    public static bool enableWindowRelease, enableAssetRelease, enableWindowQueue, enableSoundQueue = true;
    public static int soundQueuePriorityCount = 10;
    public static bool targetFrameEnabled = true, sequenceLoadMonsterEnabled = true;
    public static string OverrideApkPatchUrl = "";
    public static int mNewAgentId;
    public static int NewAgentId { get => mNewAgentId; set => mNewAgentId = value; }

    // The build

    static string? mChannelName;

    public static string GetChannelName()
    {
        if (string.IsNullOrEmpty(mChannelName))
            mChannelName = Preferences.User.Has("OverrideChannel") ? Preferences.User.GetString("OverrideChannel") : BuiltIn.Text("channel") ?? DefaultChannel;
        return mChannelName;
    }

    // The row of the client settings that applies

    public static ConfigClientSettingList mClientSettingList = new();
    public static ConfigClientSetting? mClientSetting;

    public static ConfigClientSettingList clientSettingList => mClientSettingList;

    public static ConfigClientSetting? clientSetting
    {
        get
        {
            if (mClientSetting != null) return mClientSetting;
            LoadClientSettingList(mClientSettingList);
            mClientSetting = FindClientSetting(GetChannelName());
            if (mClientSetting != null) Log.Info("SelectedClientSetting:" + mClientSetting);
            return mClientSetting;
        }
    }

    public static ConfigClientSetting? FindClientSetting(string channelName) => mClientSettingList.FindClientSetting(channelName);

    public static void LoadClientSettingList(ConfigClientSettingList clientSettingList)
    {
        if (TableSource.Load("clientsetting_txt") is { } bytes) clientSettingList.LoadContent("clientsetting", TableSource.TextOf(bytes));
    }

    [ResetStatics]
    static void Reset() => Statics.Restart(typeof(AppSetting));
}
