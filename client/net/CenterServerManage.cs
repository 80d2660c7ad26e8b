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

    public static string GetHandleRpgMsgUrl() => m_urlWebUrl + "rpg/handleRpgMsg.do?hex=";
    public static string GetAppPppyNewUrl() => m_urlWebUrl + "data/appPayNew.do";
    public static string GetSdkPppyOrderUrl() => m_urlWebUrl + "sdk/getOrderInfo.do?";
    public static string GetPcGameRecordUrl(int userID, int recordID) => $"{m_urlWebUrl}/data/pcGameRecord.do?userId={userID}&recordId={recordID}";
    public static string GetTestInfullUrl() => "";
}
