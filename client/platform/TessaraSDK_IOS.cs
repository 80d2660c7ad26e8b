/*
 * Carries the game's channel SDK requests to native code on iOS and takes the native side's
 * messages back. TessaraSDK_IOS overrides ChannelSdk and hands its requests to the static wrappers
 * of IOSUtil, which call the host by method name through NativeClasses. A host failure is logged
 * there and turned into a default answer, except in _TessaraSDKPppy, which lets it through. In the
 * other direction, OnReceivedFromIOS splits a text message and passes the fields to Hear, and a
 * successful login result starts an HTTP request for the account.
 */
namespace Client;

/// The entry points of the host on iOS. Where there is none they do nothing, and answer false, 0 or "".
public static class IOSUtil
{
    /// <summary>
    /// Part of each native call, next to the method name. These are plain strings that the compiler
    /// can't check, so a rename here or in a wrapper must be matched on the host's side.
    /// </summary>
    internal const string Host = "IOSUtil";

    /// <summary>
    /// The array is handed on as it is, not wrapped in a second one, so the host gets the same
    /// arguments in the same order. An answer is dropped.
    /// </summary>
    static void Call(string name, params object?[] arguments) => Ask<object>(name, arguments);
    /// <summary>
    /// A failed call and a null answer both come out as "", so callers need no null check but can't
    /// tell the two apart.
    /// </summary>
    static string Word(string name, params object?[] arguments) => Ask<string>(name, arguments) ?? "";

    static T? Ask<T>(string name, params object?[] arguments)
    {
        // Catches whatever the call throws, so that a missing host or a failing SDK doesn't break
        // the game's flow. Callers see only the default value and must not take it as proof that
        // the host answered.
        try
        {
            return NativeClasses.Call<T>(Host, name, arguments);
        }
        catch (Exception e)
        {
            Log.Error(e.Message);
            // For a value type this is the plain default, not null: Ask<bool> gives false. For
            // string it is null, which Word turns into "".
            return default;
        }
    }

    public static void _TessaraSDKBasicSetting(int debugMode, int logMode, int cpChannelId) => Call("_TessaraSDKBasicSetting", debugMode, logMode, cpChannelId);
    public static bool _IsSDKInitiated() => Ask<bool>("_IsSDKInitiated");
    public static void _TessaraSDKLogin() => Call("_TessaraSDKLogin");
    public static void _TessaraSDKLogout() => Call("_TessaraSDKLogout");
    public static void _TessaraSDKLogOffAccount() => Call("_TessaraSDKLogOffAccount");
    public static void _NotifyTessaraSDKSwitchAccount() => Call("_NotifyTessaraSDKSwitchAccount");
    public static void _TessaraSdkAccountCenter() => Call("_TessaraSdkAccountCenter");
    public static void _TessaraCancelVerifyIdCheck() => Call("_TessaraCancelVerifyIdCheck");
    public static void _TessaraManuallyCallVerifyIdCheck() => Call("_TessaraManuallyCallVerifyIdCheck");
    public static bool _TessaraSDKExitGame() => Ask<bool>("_TessaraSDKExitGame");
    /// What the host throws here reaches the purchase, or the buyer would wait forever.
    public static void _TessaraSDKPppy(string content, int isUsingSDKLogin) => NativeClasses.Call<object>(Host, "_TessaraSDKPppy", content, isUsingSDKLogin);
    public static void _TessaraSDKSetCpUserId(int userId) => Call("_TessaraSDKSetCpUserId", userId);
    public static string _TessaraSDKHistoryOrder() => Word("_TessaraSDKHistoryOrder");
    public static void _HandleTransaction(string appOrderNo, int resType) => Call("_HandleTransaction", appOrderNo, resType);
    public static string _TessaraGetChannelId() => Word("_TessaraGetChannelId");
    public static string _TessaraGetAppId() => Word("_TessaraGetAppId");
    public static string _TessaraGetApcId() => Word("_TessaraGetApcId");
    public static void _TessaraOpenWebView(string url) => Call("_TessaraOpenWebView", url);
    public static void _TessaraSDKReportSDKUserRegister(int userId, string openId) => Call("_TessaraSDKReportSDKUserRegister", userId, openId);
    public static void _TessaraSDKReportSDKUserLogin(int userId, string openId) => Call("_TessaraSDKReportSDKUserLogin", userId, openId);
    public static void _TessaraSDKReportGameUserRegister(int cpUserId, string userName, int regType) => Call("_TessaraSDKReportGameUserRegister", cpUserId, userName, regType);
    public static void _TessaraSDKReportGameUserLogin(int cpUserId, string userName, int loginType, bool identity, bool adult, int age) =>
        Call("_TessaraSDKReportGameUserLogin", cpUserId, userName, loginType, identity, adult, age);
    public static void _TessaraSDKReportPppySuccess(string cpOrderNo, string productId, string productName, int amount) =>
        Call("_TessaraSDKReportPppySuccess", cpOrderNo, productId, productName, amount);
    public static bool _IsNotchDisplay() => Ask<bool>("_IsNotchDisplay");
    public static bool _OpenBrowser(string url) => Ask<bool>("_OpenBrowser", url);
    public static string _GetIPv6(string ip, string port) => Word("_GetIPv6", ip, port);
    public static string _GetMac() => Word("_GetMac");
}

/// The bridge to the channel's SDK on iOS. What it knows of the device is what builds without an SDK say.
public sealed class TessaraSDK_IOS : ChannelSdk
{
    public override void Init()
    {
        int debugMode = AppSetting.GetSDKDebugMode();
        // The settings go out only while the host doesn't report itself initiated, so a repeated
        // Init does no second setup then. A failed query also reads as false and lets the call
        // through. The log mode follows from the debug mode: 0 sends (0, 0, 1), 2 sends (2, 1, 1).
        if (!IsSDKInitiated()) IOSUtil._TessaraSDKBasicSetting(debugMode, debugMode != 0 ? 1 : 0, 1);
    }

    public override bool IsSDKInitiated() => IOSUtil._IsSDKInitiated();
    public override string GetChannelId() => IOSUtil._TessaraGetChannelId();
    public override string GetSdkAppId() => IOSUtil._TessaraGetAppId();
    public string GetApcId() => IOSUtil._TessaraGetApcId();
    public override string GetMac() => IOSUtil._GetMac();

    public override void CancelVerifyIdCheck() => IOSUtil._TessaraCancelVerifyIdCheck();
    public override void ManuallyCallVerifyIdCheck() => IOSUtil._TessaraManuallyCallVerifyIdCheck();
    public override void Login() => IOSUtil._TessaraSDKLogin();

    public override void Logout()
    {
        (ZERER_GlobalData.m_iSdkLogin, ZERER_GlobalData.m_iSdkLoginOpenId) = (0, "");
        // Comes after the stored login is cleared. As Call swallows host errors, the game counts
        // as logged out even when the host fails.
        IOSUtil._TessaraSDKLogout();
    }

    public override void LogOffAccount() => IOSUtil._TessaraSDKLogOffAccount();
    /// <summary>
    /// The host's bool is discarded, so the caller doesn't learn whether the exit was accepted.
    /// </summary>
    public override void ExitGame() => IOSUtil._TessaraSDKExitGame();
    public override void OpenSDKPersonalCenter() => IOSUtil._TessaraSdkAccountCenter();
    public override void OpenWebUrl(string url) => IOSUtil._TessaraOpenWebView(url);
    public override void SetCpUserId(int cpUserId) => IOSUtil._TessaraSDKSetCpUserId(cpUserId);

    public override void ReportSDKUserRegister(int userId, string openId)
    {
        // As in the other reports below, nothing is sent, queued or retried when SaysIfReady
        // answers false.
        if (SaysIfReady()) IOSUtil._TessaraSDKReportSDKUserRegister(userId, openId);
    }

    public override void ReportSDKUserLogin(int userId, string openId)
    {
        if (SaysIfReady()) IOSUtil._TessaraSDKReportSDKUserLogin(userId, openId);
    }

    public override void ReportGameUserRegister(int cpUserId, string userName, int regType)
    {
        if (SaysIfReady()) IOSUtil._TessaraSDKReportGameUserRegister(cpUserId, userName, regType);
    }

    public override void ReportGameUserLogin(int cpUserId, string userName, int loginType, bool identity, bool adult, int age)
    {
        if (SaysIfReady()) IOSUtil._TessaraSDKReportGameUserLogin(cpUserId, userName, loginType, identity, adult, age);
    }

    public override void ReportSDKUserPppySuccess(string cpOrderNo, string productId, string productName, int amount, string channelPppyType) =>
        ReportPaid(cpOrderNo, productId, productName, amount);
    public override void ReportGameUserPppySuccess(string cpOrderNo, string productId, string productName, int pppyType, int currencyType, int count, string channelPppyType, int amount) =>
        ReportPaid(cpOrderNo, productId, productName, amount);

    /// <summary>
    /// Both payment reports end here, since the host has one entry point for them. Their payment
    /// type, currency type, count and channel type are not passed on.
    /// </summary>
    void ReportPaid(string cpOrderNo, string productId, string productName, int amount)
    {
        if (SaysIfReady()) IOSUtil._TessaraSDKReportPppySuccess(cpOrderNo, productId, productName, amount);
    }

    /// The log gets the name and the state: what follows may be a code that logs in.
    public override void OnReceivedFromIOS(string msg)
    {
        string[] fields = msg.Split('|');
        // Keeps only the leading ASCII letters of the first two fields: "Login|ok-1|abc" is logged
        // as "Login|ok". A field that starts with a digit is logged as empty.
        Log.Info($"OnReceivedFromIOS: {string.Join('|', fields.Take(2).Select(field => string.Concat(field.TakeWhile(char.IsAsciiLetter))))}");
        // Gets all fields uncut, unlike the log.
        Hear(fields, '|');
    }

    public override void OnTessaraSDKLoginResult(string resultState, string authenCode)
    {
        // The match is exact and case-sensitive; with any other state this override does nothing.
        // The code goes into the address, and the reply arrives later in
        // OnReceiveInterfaceLoginRes.
        if (resultState == "success") HttpUtil.Get(AccountUrl(authenCode, ""), OnReceiveInterfaceLoginRes);
    }
}
