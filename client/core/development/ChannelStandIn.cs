#if DEBUG
namespace Client;

/// Plays the host of a channel's SDK, so that its login and its purchases can be tried on a desktop. No money moves. In
/// development builds only.
[NotForScripts]
public sealed class ChannelStandIn : INativeHost
{
    internal const string OpenOrder = "ChannelStandIn.OpenOrder";

    bool isReady;

    /// Before the client starts.
    internal static void Register()
    {
        NativeClasses.Register(Util.MainActivity, new ChannelStandIn());
        BuiltIn.Put("sdk", "Tessara");
    }

    public object? Call(string method, object?[] arguments)
    {
        switch (method)
        {
            case "isTessaraSDKInitiated": return isReady;
            case "isPrivacyAgreedInInitialPage": return true;
            case "getTessaraSDKChannelId" or "getTessaraSDKSecondaryChannelId" or "getTessaraSDKMediaId" or "getTessaraSDKApcId": return 1;
            case "getTessaraSDKSubChannelId" or "getTessaraSDKAppId": return "1";
            case "getTessaraSDKMac": return "channelMac";
            case "getTessaraSDKScreenResolution": return $"{Device.ScreenWidth}x{Device.ScreenHeight}";
            case "getTessaraSDKNetInfo": return "WIFI";
            case "getTessaraSDKOsVersion": return Device.OperatingSystem;
            case "getTessaraSDKPhoneName": return Device.Model;

            case "initSdkWithoutPrivacy" or "onConfirmPrivacy": Start(); break;
            case "doTessaraSDKLogin": Answer("onTessaraSDKLoginResult@success@" + Guid.NewGuid()); break;
            case "doTessaraSDKLogout": Answer("onTessaraSDKLogoutResult@success"); break;
            case "doTessaraSdkVerifyIdentity": Answer("onTessaraSdkVerifyIdentityResult@unsupported@"); break;
            case "doTessaraSDKGameUserPay" or "doTessaraSDKCpUserPay": AskToPay((string)arguments[0]!, (int)arguments[1]!, (string)arguments[7]!); break;
        }
        return null;
    }

    /// A frame later, as from outside.
    static void Answer(string text) => World.Current.MainThread.Post(() => NativeClasses.Send("GlobalObject", "OnReceivedFromAndroid", text));

    /// An order that was left without an answer is told again, as a channel does.
    void Start()
    {
        isReady = true;
        Answer("onTessaraSDKInitResult@success");
        if (Preferences.User.GetString(OpenOrder) is not { Length: > 0 } order) return;
        Preferences.User.Delete(OpenOrder);
        Answer("onReplaceOrder@" + order);
    }

    static void AskToPay(string order, int fen, string notifyUrl)
    {
        // The web service hears of the money first.
        void Pay(Action then) => HttpUtil.Get($"{notifyUrl}?orderNo={Uri.EscapeDataString(order)}", (_, _) => then());
        ZERER_LuaUIAlertPanel.GetInstance().ShowMessageTwoButton($"订单 {order}，共 {fen / 100m:0.##} 元。\n这是测试渠道，不会真的扣钱。",
            "支付", () => Pay(() => Answer("onTessaraSDKInfullResult@success@")), "拒绝", () => Answer("onTessaraSDKInfullResult@fail@支付已取消"),
            "测试渠道", "付了钱，但不回答", () => Pay(() => Preferences.User.SetString(OpenOrder, order)));
    }
}
#endif
