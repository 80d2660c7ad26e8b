namespace Client;

/// Chooses the SDK bridge and the purchase module by the build's SDK name, and passes on what the platform says.
public sealed class RPG_SdkManager : GlobalSingletonObject<RPG_SdkManager>
{
    /// Makes the bridge to the channel's SDK. The host application sets it before the client starts; a desktop has none.
    [NotForScripts] public static Func<SdkApiBase>? Tessara;

    PppyBase? pppyModule;
    SdkApiBase? apiModule;
    bool missingToldOnce;

    /// None in builds without a native SDK.
    public SdkApiBase? GetSDK()
    {
        if (apiModule is not null || missingToldOnce || AppSetting.GetSDK() != "Tessara") return apiModule;
        apiModule = Tessara?.Invoke();
        missingToldOnce = apiModule is null;
        if (apiModule is null) Log.Error("The channel SDK \"Tessara\" has no bridge in this build");
        else Log.Info($"getSDK: {apiModule.GetType().Name}");
        return apiModule;
    }

    public void InitSDK()
    {
        Log.Info("init pppy manager...");
        if (pppyModule is not null) return;
        pppyModule = AppSetting.GetSDK() == "PCNormal" ? new PCPppy() : new DefaultPppy();
        pppyModule.Init(AppSetting.clientSetting?.agentID ?? 0, CenterServerManage.GetAppPppyNewUrl());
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
