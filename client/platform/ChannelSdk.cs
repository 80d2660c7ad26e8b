using System.Text.Json;

namespace Client;

/// What a channel's account is to the web service.
public sealed record SdkAccount(string userName, string openId, int regType, int channelId, int identityType, int age, int allowonlineMinute, SdkAccount.ChannelUser channelUserInfo)
{
    public sealed record ChannelUser(string channelUserId);

    static readonly JsonSerializerOptions strict = new() { RespectNullableAnnotations = true, RespectRequiredConstructorParameters = true };

    /// Each key must be there, with its type. The log doesn't repeat what came.
    internal static bool TryRead(string? json, out SdkAccount? account)
    {
        string? where = null;
        account = null;
        try { account = JsonSerializer.Deserialize<SdkAccount>(json ?? "", strict); }
        catch (JsonException e) { where = e.Path; }
        if (account is null) Log.Error($"The channel's account can't be read {where}");
        return account is not null;
    }
}

/// What the bridges to the channel have in common: what they do with the answers of the host, and the login that follows the channel's own.
public abstract class ChannelSdk : SdkApiBase
{
    /// `szUserName` of the login holds no more. Cut, two players would share an account.
    const int LongestOpenId = 20;

    /// For operations whose failure a developer wants to see.
    protected bool SaysIfReady()
    {
        if (IsSDKInitiated()) return true;
        Log.Info("TessaraSdk isn't initialized.");
        return false;
    }

    /// The last field is a text for people, who write what they like.
    protected static string Rest(string[] fields, char separator) => string.Join(separator, fields[2..]);

    /// The name of what has happened, how it went, and what the host has to say about it.
    protected void Hear(string[] fields, char separator)
    {
        switch (fields)
        {
            case ["onTessaraSDKLoginResult", var state, var code]: OnTessaraSDKLoginResult(state, code); break;
            case ["onTessaraSDKInitResult", "success"]:
                CancelVerifyIdCheck();
                CenterServerManage.RefreshMac();
                break;
            case ["onTessaraSDKLogoutResult", "success"]: OnLoggedOut(); break;
            case ["onTessaraSdkVerifyIdentityResult", var result, _, ..]: OnIdentity(result, Rest(fields, separator)); break;
        }
    }

    static void OnLoggedOut()
    {
        string stored = PlayerPrefsUtil.GetPersistentString($"QUMOLastLoginUtc_{ZERER_GlobalData.m_iUserId}");
        if (long.TryParse(stored, out long since))
        {
            long now = new DateTimeOffset(Time.UtcNow).ToUnixTimeMilliseconds();
            UtilityReportEvent.ReportUserSet($"{{\"custom_user_total_session_time\":{(int)Math.Floor((now - since) / 1000.0)}}}");
        }
        ZERER_GlobalData.m_iSdkLogin = 0;
        if (LevelStartor.Get()?.domain != LevelStartor.EDomain.Login) ResLoader.LoadLogin();
    }

    protected virtual void OnIdentity(string result, string message)
    {
        const float Seconds = 5;
        if (result is not ("success" or "unsupported" or "failed")) return;
        ZERER_LuaUIAlertPanel.GetInstance().ShowMessage(result == "unsupported" ? "认证成功" : message, Seconds);
        if (result != "failed" && UIManager.Get()?.FindWindow("UILoginVerifyIdCheckWindow") is { } form && form.IsVisible()) form.CallFunc("OnVerifyIdSuccess");
    }

    // ---- the login

    public abstract void OnTessaraSDKLoginResult(string resultState, string authenCode);

    /// Where the one-time code is traded for the account. It stands in no log.
    protected string AccountUrl(string authenCode, string more) =>
        $"{CenterServerManage.m_urlWebUrl}/sdk/queryAccount.do?code={Uri.EscapeDataString(authenCode)}&agentId={Util.GetAgentId()}"
        + $"&channelId={Uri.EscapeDataString(GetChannelId())}{more}&appId={Uri.EscapeDataString(GetSdkAppId())}";

    /// From here on it is a login like any other.
    public void OnReceiveInterfaceLoginRes(int resultCode, string? resultJson)
    {
        const int Login = 4, ByChannel = 4;
        if (resultCode != 0 || resultJson is null || !SdkAccount.TryRead(resultJson, out var account)) return;
        if (System.Text.Encoding.UTF8.GetByteCount(account!.openId) > LongestOpenId)
        {
            Log.Error("The channel's account has too long a name");
            ZERER_LuaUIAlertPanel.GetInstance().ShowMessage("渠道账号过长，无法登录，请联系客服。");
            return;
        }
        (ZERER_GlobalData.m_iSdkLogin, ZERER_GlobalData.m_iSdkLoginOpenId) = (1, account.openId);
        DispatcherUtil.SendMsg(Login, new GameNetProtocolHttp.AppLoginReqDef
        {
            iMsgType = Login, iIsPwdGetFromPhone = ByChannel, szUserName = account.openId, szPwd = account.channelUserInfo.channelUserId,
            szNetInfo = GetNetInfo(), szOsName = GetOsName(), szOsVersion = GetOsVersion(), szScreenInfo = GetScreenResolution(), szPhoneName = GetPhoneName(),
        }, ZERER_GlobalData.httpDispatcherKey);
    }
}
