namespace Client;

/// What the client, its scripts and the purchase modules ask of the platform's SDK. As it stands here there is none:
/// nothing is done, and the answers are the neutral ones that servers know from builds without an SDK.
public abstract class SdkApiBase
{
    /// The order that the SDK last asked to replace.
    public string replaceOrderNo = "";

    public virtual void OnReceivedFromAndroid(string msg) { }
    public virtual void Init() { }
    public virtual void RequestPermission() { }
    public virtual void InstallApk(string url) { }
    public virtual void DwnloadApk(string url) { }
    public virtual bool IsSDKDoWebOpenAction() => false;
    public virtual bool IsSDKNeedInitBeforeDwnloadAction() => false;
    public virtual bool IsAgreementPassedOnSDKSide() => false;
    public virtual bool IsSDKInitiated() => false;

    // Device facts

    public virtual string GetChannelId() => "";
    public virtual string GetMac() => "testMac";
    public virtual string GetScreenResolution() => "1920x1080";
    public virtual string GetNetInfo() => "WIFI";
    public virtual string GetOsName() => "11111101";
    public virtual string GetOsVersion() => "33322211";
    public virtual string GetPhoneName() => "iphone";

    // Account

    public virtual void CancelVerifyIdCheck() { }
    public virtual void ManuallyCallVerifyIdCheck() { }
    public virtual void Login() { }
    public virtual void Logout() { }
    public virtual void DeleteAccount() { }
    public virtual void SetSDKFloatActive(bool active) { }
    public virtual string GetSdkAppId() => "";
    public virtual string GetSecondaryChannelId() => "";
    public virtual string GetSubChannelId() => "";
    public virtual int GetMediaId() => 0;
    public virtual void OpenSDKPersonalCenter() { }
    public virtual void OpenWebUrl(string url) { }

    // Reports

    public virtual void ReportGameStart() { }
    public virtual void ReportGameEnd() { }
    public virtual void ReportGameExit() { }
    public virtual void ReportCreateRole(string roleId, string roleName, int roleLevel, string serverId, string serverName, string stage, long fightingCapacity, int vipLevel) { }
    public virtual void ReportRoleLogin(string roleId, string roleName, int roleLevel, string serverId, string serverName, string stage, long fightingCapacity, int vipLevel) { }
    public virtual void ReportRoleLogout(string roleId, string roleName, int roleLevel, string serverId, string serverName, string stage, long fightingCapacity, int vipLevel) { }
    public virtual void ReportRoleSet(string roleId, string roleName, int roleLevel, string serverId, string serverName, string stage, long fightingCapacity, int vipLevel) { }
    public virtual void ReportEventCustom(string eventName) { }
    public virtual void ReportEventCustomEventWithExtraInfo(string eventName, string jsonString) { }
    public virtual void ReportEventUserSet(string jsonString) { }
    public virtual void SetSuperProperties(string jsonString) { }
    public virtual void UpdateSuperProperties(string jsonString) { }
    public virtual string GetSuperProperties() => "";
    public virtual void UnsetSuperProperties(string superPropKey) { }
    public virtual void ClearSuperProperties() { }
    public virtual void ReportGameShowStart() { }
    public virtual void ReportGameLoadStart() { }
    public virtual void ReportGameLoadEnd() { }
    public virtual void ReportSDKUserRegister(int userId, string openId) { }
    public virtual void ReportSDKUserLogin(int userId, string openId) { }
    public virtual void ReportSDKUserPppySuccess(string cpOrderNo, string productId, string productName, int amount, string channelPppyType) { }
    public virtual void ReportGameUserRegister(int cpUserId, string userName, int regType) { }
    public virtual void ReportGameUserLogin(int cpUserId, string userName, int loginType, bool identity, bool adult, int age) { }
    public virtual void ReportGameUserLogout() { }
    public virtual void ReportGameUserBindMobile(string mobile) { }
    public virtual void ReportGameUserIdentity(string idCard) { }
    public virtual void ReportGameUserPppyRequest(string cpOrderNo, string productId, string productName, int pppyType, int currencyType, int count, int amount) { }
    public virtual void ReportGameUserPppyCancel(string cpOrderNo, string productId, string productName, int pppyType, int currencyType, int count, int amount) { }
    public virtual void ReportGameUserPppySuccess(string cpOrderNo, string productId, string productName, int pppyType, int currencyType, int count, string channelPppyType, int amount) { }

    // Sharing

    public virtual void ShareWord(bool isSystem, string content) { }
    public virtual void ShareImg(bool isSystem, string imgPath) { }
    public virtual void ShareImgText(bool isSystem, string imgPath, string text) { }
    public virtual void ShareUrl(string title, string url, string imgPath, string content) { }

    public virtual void OnReceivedFromIOS(string msg) { }
    public virtual void ExitGame() { }
    public virtual void LogOffAccount() { }
    public virtual void SetCpUserId(int cpUserId) { }
}

public sealed class DefaultSDK : SdkApiBase;
