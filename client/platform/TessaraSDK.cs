using System.Globalization;

namespace Client;

/// The bridge to the channel's SDK on Android: each operation is one call to the host's main activity.
public sealed class TessaraSDK : ChannelSdk
{
    bool bTryLogin;
    Action<SdkAccount?>? tryLoginCallBack;

    static void Call(string method, params object?[] arguments) => Util.CallAndroid(method, arguments);
    static int Number(string method) => Util.CallAndroid<int>(method, []);
    static string Word(string method, int most = int.MaxValue) => Util.CallAndroid<string>(method, []) is { } text ? text[..Math.Min(most, text.Length)] : "";

    void CallIfReady(string method)
    {
        if (IsSDKInitiated()) Call(method);
    }

    void Report(string method, params object?[] arguments)
    {
        if (SaysIfReady()) Call(method, arguments);
    }

    /// Numbers of reports travel as text.
    static string Dec(long number) => number.ToString(CultureInfo.InvariantCulture);

    // Start

    public override void Init()
    {
        Start("initSdkWithoutPrivacy");
        ForgetProbe();
    }

    public override void RequestPermission() => Start("onConfirmPrivacy");

    void Start(string method)
    {
        int debugMode = AppSetting.GetSDKDebugMode();
        if (!IsSDKInitiated()) Call(method, debugMode, debugMode != 0 ? 1 : 0, 0);
    }

    public override bool IsSDKInitiated() => Util.CallAndroid<bool>("isTessaraSDKInitiated", []);
    public override bool IsAgreementPassedOnSDKSide() => Util.CallAndroid<bool>("isPrivacyAgreedInInitialPage", []);
    public override bool IsSDKDoWebOpenAction() => true;
    public override bool IsSDKNeedInitBeforeDwnloadAction() => true;
    public override void InstallApk(string url) => Call("InstallApk", url);
    public override void DwnloadApk(string url) => Call("DownLoadApk", url);

    // Facts

    public override string GetChannelId() => Dec(Number("getTessaraSDKChannelId"));
    public override string GetSecondaryChannelId() => Dec(Number("getTessaraSDKSecondaryChannelId"));
    public override string GetSubChannelId() => Word("getTessaraSDKSubChannelId");
    public override int GetMediaId() => Number("getTessaraSDKMediaId");
    public override string GetSdkAppId() => Word("getTessaraSDKAppId");
    public string GetApcId() => Util.CallAndroid<int?>("getTessaraSDKApcId", []) is { } id ? Dec(id) : "";
    public override string GetMac() => Word("getTessaraSDKMac");
    public override string GetScreenResolution() => Word("getTessaraSDKScreenResolution");
    public override string GetNetInfo() => Word("getTessaraSDKNetInfo");
    public override string GetOsVersion() => Word("getTessaraSDKOsVersion", 10);
    public override string GetPhoneName() => Word("getTessaraSDKPhoneName", 40);

    public override string GetOsName() => Device.Platform switch
    {
        RunningPlatform.Android => "Android",
        RunningPlatform.IPhone => "Iphone",
        RunningPlatform.MacPlayer => "OSX",
        RunningPlatform.WindowsPlayer => "Windows",
        _ => base.GetOsName(),
    };

    // Account

    public override void CancelVerifyIdCheck() => Call("doTessaraSdkCancelVerifyIdCheck");
    public override void ManuallyCallVerifyIdCheck() => Call("doTessaraSdkVerifyIdentity");

    public override void Login()
    {
        if (!IsSDKInitiated()) return;
        ForgetProbe();
        Call("doTessaraSDKLogin");
    }

    /// Asks for the account alone; nobody is logged in. None when it can't be had.
    public void TryLogin(Action<SdkAccount?>? callBack)
    {
        if (!IsSDKInitiated()) return;
        (bTryLogin, tryLoginCallBack) = (true, callBack);
        Call("doTessaraSDKLogin");
    }

    public override void Logout()
    {
        if (!IsSDKInitiated()) return;
        ForgetProbe();
        Call("doTessaraSDKLogout");
    }

    void ForgetProbe() => (bTryLogin, tryLoginCallBack) = (false, null);

    public override void LogOffAccount() => Report("doTessaraSDKLogout");
    public override void DeleteAccount() => Call("deleteTessaraSDKAccount");
    public override void ExitGame() => CallIfReady("doExitGame");
    public override void SetSDKFloatActive(bool active) => Call(active ? "setTessaraSDKFloatView" : "setTessaraSDKFloatHide");
    public override void OpenSDKPersonalCenter() => CallIfReady("openTessaraSDKPersonalCenter");
    public override void OpenWebUrl(string url) => Call("openTessaraSDKWebView", url);

    // Reports

    public override void ReportGameStart() => Report("doTessaraSDKReportGameStart");
    public override void ReportGameEnd() => Report("doTessaraSDKReportGameEnd");
    public override void ReportGameExit() => Report("doTessaraSDKReportGameExit");
    public override void ReportGameShowStart() => Report("doTessaraSDKReportGameShowStart");
    public override void ReportGameLoadStart() => Report("doTessaraSDKReportGameLoadStart");
    public override void ReportGameLoadEnd() => Report("doTessaraSDKReportGameLoadEnd");

    public override void ReportCreateRole(string roleId, string roleName, int roleLevel, string serverId, string serverName, string stage, long fightingCapacity, int vipLevel) =>
        Report("doTessaraSDKReportCreateRole", roleId, roleName, Dec(roleLevel), serverId, serverName, stage, Dec(fightingCapacity), Dec(vipLevel));
    public override void ReportRoleLogin(string roleId, string roleName, int roleLevel, string serverId, string serverName, string stage, long fightingCapacity, int vipLevel) =>
        Report("doTessaraSDKReportRoleLogin", roleId, roleName, Dec(roleLevel), serverId, serverName, stage, Dec(fightingCapacity), Dec(vipLevel));
    public override void ReportRoleLogout(string roleId, string roleName, int roleLevel, string serverId, string serverName, string stage, long fightingCapacity, int vipLevel) =>
        Report("doTessaraSDKReportRoleLogout", roleId, roleName, Dec(roleLevel), serverId, serverName, stage, Dec(fightingCapacity), Dec(vipLevel));
    public override void ReportRoleSet(string roleId, string roleName, int roleLevel, string serverId, string serverName, string stage, long fightingCapacity, int vipLevel) =>
        Report("doTessaraSDKReportRoleSet", roleId, roleName, Dec(roleLevel), serverId, serverName, stage, Dec(fightingCapacity), Dec(vipLevel));

    public override void ReportEventCustom(string eventName) => Report("doTessaraSDKReportEventCustom", eventName);
    public override void ReportEventCustomEventWithExtraInfo(string eventName, string jsonString) => Report("doTessaraSDKReportEventCustomWithExtraInfo", eventName, jsonString);
    public override void ReportEventUserSet(string jsonString) => Report("doTessaraSDKReportEventUserSet", jsonString);
    public override void SetSuperProperties(string jsonString) => Report("doTessaraSDKSetSuperProperties", jsonString);
    public override void UpdateSuperProperties(string jsonString) => Report("doTessaraSDKUpdateSuperProperties", jsonString);
    public override string GetSuperProperties() => IsSDKInitiated() ? Word("getTessaraSDKUpdateSuperProperties") : "";
    public override void UnsetSuperProperties(string superPropKey) => Report("doTessaraSDKUnsetSuperProperties", superPropKey);
    public override void ClearSuperProperties() => Report("doTessaraSDKClearSuperProperties");

    public override void ReportSDKUserRegister(int userId, string openId) => Report("doTessaraSDKReportSDKUserRegister", Dec(userId), openId);
    public override void ReportSDKUserLogin(int userId, string openId) => Report("doTessaraSDKReportSDKUserLogin", Dec(userId), openId);
    public override void ReportSDKUserPppySuccess(string cpOrderNo, string productId, string productName, int amount, string channelPppyType) =>
        Report("doTessaraSDKReportSDKUserInfullSuccess", cpOrderNo, productId, productName, Dec(amount), channelPppyType);

    public override void ReportGameUserRegister(int cpUserId, string userName, int regType) => Report("doTessaraSDKReportGameUserRegister", Dec(cpUserId), userName, Dec(regType));
    public override void ReportGameUserLogin(int cpUserId, string userName, int loginType, bool identity, bool adult, int age) =>
        Report("doTessaraSDKReportGameUserLogin", Dec(cpUserId), userName, Dec(loginType), identity.ToString(), adult.ToString(), Dec(age));
    public override void ReportGameUserLogout() => Report("doTessaraSDKReportGameUserLogout");
    public override void ReportGameUserBindMobile(string mobile) => Report("doTessaraSDKReportGameUserBindMobile", mobile);
    public override void ReportGameUserIdentity(string idCard) => Report("doTessaraSDKReportGameUserIdentity", idCard);

    public override void ReportGameUserPppyRequest(string cpOrderNo, string productId, string productName, int pppyType, int currencyType, int count, int amount) =>
        Report("doTessaraSDKReportInfullRequest", cpOrderNo, productId, productName, Dec(pppyType), Dec(currencyType), Dec(count), Dec(amount));
    public override void ReportGameUserPppyCancel(string cpOrderNo, string productId, string productName, int pppyType, int currencyType, int count, int amount) =>
        Report("doTessaraSDKReportInfullCancel", cpOrderNo, productId, productName, Dec(pppyType), Dec(currencyType), Dec(count), Dec(amount));
    public override void ReportGameUserPppySuccess(string cpOrderNo, string productId, string productName, int pppyType, int currencyType, int count, string channelPppyType, int amount) =>
        Report("doTessaraSDKReportInfullSuccess", cpOrderNo, productId, productName, Dec(pppyType), Dec(currencyType), Dec(count), channelPppyType, Dec(amount));

    // Sharing

    public override void ShareWord(bool isSystem, string content) => Report("shareWord", isSystem, content);
    public override void ShareImg(bool isSystem, string imgPath) => Report("shareImg", isSystem, imgPath);
    public override void ShareImgText(bool isSystem, string imgPath, string text) => Report("shareImgText", isSystem, imgPath, text);
    public override void ShareUrl(string title, string url, string imgPath, string content) => Report("shareUrl", title, url, imgPath, content);

    // Paying: the purchase module has asked whether the SDK is ready. What the host throws reaches it, or the buyer would wait forever.

    static void Pay(string method, params object?[] arguments) => NativeClasses.Call<object>(Util.MainActivity, method, arguments);

    public void GameUserPppy(string appOrderNo, int amount, string productId, string productName, string productType, string? productDesc, string? prePage,
        string notifyUrl, string returnUrl, string? expandData, int addictLimitFlag, int cpUserId, int pppyType, int currencyType, int count, string channelPppyType) =>
        Pay("doTessaraSDKGameUserPay", appOrderNo, amount, productId, productName, productType, productDesc, prePage, notifyUrl, returnUrl, expandData,
            addictLimitFlag, cpUserId, pppyType, currencyType, count, channelPppyType);

    public void CpUserPay(string appOrderNo, int amount, string productId, string productName, string productType, string? productDesc, string? prePage,
        string notifyUrl, string returnUrl, string? expandData, int addictLimitFlag, string channelPayType) =>
        Pay("doTessaraSDKCpUserPay", appOrderNo, amount, productId, productName, productType, productDesc, prePage, notifyUrl, returnUrl, expandData,
            addictLimitFlag, channelPayType);

    // What the host tells

    public override void OnReceivedFromAndroid(string msg)
    {
        string[] fields = msg.Split('@');
        if (fields is ["onReplaceOrder", var order]) CheckOrderStatus(order);
        else if (fields is ["onTessaraSDKInfullResult", var type, _, ..]) OnPaid(type, Rest(fields, '@'));
        else Hear(fields, '@');
    }

    static void OnPaid(string type, string message)
    {
        if (RPG_SdkManager.Get() is not { } manager) return;
        if (type == "success") manager.DoPppyStartOrderResultAction(0);
        else manager.DoPppyFailAction(message);
    }

    /// An order of an earlier run: the scripts ask what has become of it once they are there.
    public void CheckOrderStatus(string orderNo)
    {
        Log.Info($"CheckOrderStatus....{orderNo}");
        replaceOrderNo = orderNo;
        GlobalObject.Need().StartRoutine(Tell());

        System.Collections.IEnumerator Tell()
        {
            yield return new WaitSeconds(AppSetting.replaceOrderWaitTime);
            while (!LuaManager.CheckInstance() || LuaGlobalFunc.GetInstance() is null) yield return null;
            LuaGlobalFunc.OnReplaceOrder(orderNo);
        }
    }

    protected override void OnIdentity(string result, string message)
    {
        Log.Info($"OnTessaraSDKVerifyIdentityResult:result={result}, msg={message}, channelid={GetChannelId()}");
        if (LevelStartor.Get()?.domain == LevelStartor.EDomain.OpalisGuide) MOXA_GameUIMediator.GetInstnace()?.OnVerifyIdResult(result, message);
        else base.OnIdentity(result, message);
    }

    public override void OnTessaraSDKLoginResult(string resultState, string authenCode)
    {
        if (resultState == "success") HttpUtil.Get(AccountUrl(authenCode, $"&mediaId={GetMediaId()}"), bTryLogin ? OnReceiveInterfaceTryLoginRes : OnReceiveInterfaceLoginRes);
    }

    public void OnReceiveInterfaceTryLoginRes(int resultCode, string? resultJson)
    {
        var callBack = tryLoginCallBack;
        ForgetProbe();
        SdkAccount? account = null;
        if (resultCode != 0 || SdkAccount.TryRead(resultJson, out account)) callBack?.Invoke(account);
    }
}
