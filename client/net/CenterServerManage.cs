namespace Client;

/// The web service's address, and what signed requests say about this client.
public static class CenterServerManage
{
    const string KEY_INTERFACE = "qumo_interface_and_server_select_util_interface";
    const string KEY_OVERRIDE_SERVER_URL = "KEY_OVERRIDE_SERVER_URL";

    public static int m_iCodeVersion = 20210309;
    public static int m_iLoginType, m_iRunType, m_iPackageType;
    public static string m_strPackName = "";
    public static string m_fClientVersion = "", handleMsgVersion = "", bundleVersion = "";
    /// Ends with "/".
    public static string m_urlWebUrl = "";
    /// Android 0, iOS 1, PC 3.
    public static int platformType;
    public static int startMode;
    public static string mac = "testMac";

    /// What applies to this build, unless the device has chosen another server. Called before the first request.
    public static void LoadConfig()
    {
        var setting = AppSetting.clientSetting;
        m_fClientVersion = handleMsgVersion = setting?.version ?? "";
        m_urlWebUrl = setting?.byInterfaceUrl ?? "";
        if (Preferences.User.GetString(KEY_INTERFACE) is { Length: > 0 } name && ZERER_Config.Get()?.lobbyServerList.FindInterface(name) is { } chosen)
        {
            m_urlWebUrl = chosen.url;
            Log.Error("ConnectSpecialInterface");
        }
        // For developers: a player's requests go nowhere else.
        if (setting?.isRelease != true && Preferences.User.Has(KEY_OVERRIDE_SERVER_URL)) m_urlWebUrl = Preferences.User.GetString(KEY_OVERRIDE_SERVER_URL);
        platformType = setting?.device switch { EPlatform.ios => 1, EPlatform.pc => 3, _ => 0 };
        startMode = 1;

        HttpAesDecMD5.KEY = BuiltIn.Text("signSalt") ?? "";
        HttpDispatcher.DnsUrl = BuiltIn.Text("dnsUrl") ?? "";
        HttpDispatcher.DnsKey = BuiltIn.Text("dnsKey") ?? "";
    }

    /// The address of the network adapter, or what the platform's SDK says once it is ready.
    public static void RefreshMac()
    {
        if (Util.IsPC()) mac = Util.GetPCMacAddress();
        else if (RPG_SdkManager.Get()?.GetSDK() is { } sdk && sdk.IsSDKInitiated()) mac = sdk.GetMac();
    }

    public static string GetHandleRpgMsgUrl() => m_urlWebUrl + "rpg/handleRpgMsg.do?hex=";
    public static string GetAppPppyNewUrl() => m_urlWebUrl + "data/appPayNew.do";
    public static string GetSdkPppyOrderUrl() => m_urlWebUrl + "sdk/getOrderInfo.do?";
    public static string GetPcGameRecordUrl(int userID, int recordID) => $"{m_urlWebUrl}/data/pcGameRecord.do?userId={userID}&recordId={recordID}";
    public static string GetTestInfullUrl() => "";

    [ResetStatics]
    static void Reset() => Statics.Restart(typeof(CenterServerManage));
}
