namespace Client;

/// Chooses the SDK bridge and the purchase module by the build's SDK name, and passes on what the platform says.
public sealed class RPG_SdkManager : GlobalSingletonObject<RPG_SdkManager>
{
    /// Makes the bridge to the channel's SDK where a host application brings one of its own.
    [NotForScripts] public static Func<SdkApiBase>? Tessara;

    /// None until `InitSDK`.
    public PppyBase? pppyModule { get; set; }
    /// None until `GetSDK`.
    public SdkApiBase? apiModule { get; set; }
    bool missingToldOnce;

    /// None in builds without a native SDK.
    public SdkApiBase? GetSDK()
    {
        if (apiModule is not null || missingToldOnce || AppSetting.GetSDK() != "Tessara") return apiModule;
        apiModule = Tessara is null ? OfHost() : Tessara();
        missingToldOnce = apiModule is null;
        if (apiModule is null) Log.Error("The channel SDK \"Tessara\" has no bridge in this build");
        else Log.Info($"getSDK: {apiModule.GetType().Name}");
        return apiModule;
    }

    /// Without a host there is nobody who would ever say that the SDK is ready.
    static SdkApiBase? OfHost() => IsApple
        ? NativeClasses.Instance(IOSUtil.Host) is null ? null : new TessaraSDK_IOS()
        : NativeClasses.Instance(Util.MainActivity) is null ? null : new TessaraSDK();

    static bool IsApple => Device.Platform == RunningPlatform.IPhone;

    public void InitSDK()
    {
        Log.Info("init pppy manager...");
        if (pppyModule is not null) return;
        bool hasChannel = AppSetting.GetSDK() == "Tessara";
        pppyModule = AppSetting.GetSDK() switch
        {
            "Tessara" => IsApple ? new TessaraSDKPppy_IOS() : new TessaraSDKPppy(),
            "PCNormal" => new PCPppy(),
            _ => new DefaultPppy(),
        };
        pppyModule.Init(AppSetting.clientSetting?.agentID ?? 0, hasChannel ? CenterServerManage.GetSdkPppyOrderUrl() : CenterServerManage.GetAppPppyNewUrl());
    }

    public void SetSDKFloatViewActive(bool f)
    {
        if (GetSDK() is { } sdk && sdk.IsSDKInitiated()) sdk.SetSDKFloatActive(f);
    }

    /// Without a purchase module nothing happens, and nobody is called back.
    public void Pppy(int pppyAmount, int itemId, Action<string>? onPppyFailCallback, Action<int>? onPppyStartOrderCallback)
    {
        if (pppyModule is null) return;
        pppyModule.SetUserInfo(ZERER_GlobalData.m_iUserId.ToString(), ZERER_GlobalData.m_szUserToken);
        pppyModule.SetPppyStartOrderCallBack(onPppyStartOrderCallback);
        pppyModule.SetPppyFailCallBack(onPppyFailCallback);
        pppyModule.Pppy(pppyAmount, itemId);
    }

    public void ChangePppyWay(int iPppyWay) => pppyModule?.ChangePppyWay(iPppyWay);

    /// Without ordering again.
    public void SetPppyWay(int pppyWay)
    {
        if (pppyModule is not null) pppyModule.pppyWay = pppyWay;
    }

    public void DoPppyStartOrderResultAction(int result) => pppyModule?.DoPppyStartOrderResultAction(result);
    public void DoPppyFailAction(string failMsg) => pppyModule?.DoPppyFailAction(failMsg);
    public string? GetOrderNoToCheck() => pppyModule?.GetOrderNoToCheck();

    public void OnReceivedFromAndroid(string msg) => apiModule?.OnReceivedFromAndroid(msg);

    public void OnReceivedFromIOS(string msg)
    {
        apiModule?.OnReceivedFromIOS(msg);
        pppyModule?.OnReceivedFromIOS(msg);
    }

    [ResetStatics] static void Reset() => Tessara = null;
}
