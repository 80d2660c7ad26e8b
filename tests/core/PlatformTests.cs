using Peers;

namespace Tests;

public class PlatformTests
{
    sealed class Bridge(bool ready) : SdkApiBase
    {
        public readonly List<string> heard = [];
        public override bool IsSDKInitiated() => ready;
        public override void ReportEventCustom(string eventName) => heard.Add(eventName);
        public override void ReportEventCustomEventWithExtraInfo(string eventName, string jsonString) => heard.Add($"{eventName} {jsonString}");
        public override void ReportEventUserSet(string jsonString) => heard.Add($"user {jsonString}");
        public override void OnReceivedFromAndroid(string msg) => heard.Add($"native {msg}");
    }

    static Bridge WithSdk(bool ready = true)
    {
        AppSetting.mClientSetting = new ConfigClientSetting { agentID = 7 };
        TableSource.Instead = key => key == "reportEventInfo_txt" ? new("id\tclientReportEventName\tsdkReportEventName\n1\tloading\tsdk_loading\n") : null;
        BuiltIn.Put("sdk", "Tessara");
        var bridge = new Bridge(ready);
        RPG_SdkManager.Tessara = () => bridge;
        GlobalObject.DestroyInstance();
        GlobalObject.Initialize();
        return bridge;
    }

    [Fact]
    public void Reports_go_out_under_the_sdks_names_and_only_to_a_ready_one()
    {
        using var world = new TestWorld();
        UtilityReportEvent.ReportEvent("before anything");
        var bridge = WithSdk();
        UtilityReportEvent.ReportEventLoadingSteps("waitSceneInit", 12);
        UtilityReportEvent.ReportEvent("click", "");
        UtilityReportEvent.ReportUserSet("");
        UtilityReportEvent.ReportUserSet("{}");
        Assert.Equal(["""sdk_loading {"load_step":"waitSceneInit","load_duration":12}""", "click", "user {}"], bridge.heard);
        Assert.Contains(world.LogEntries, e => e.Message.StartsWith("ReportSDKCustom: loading {", StringComparison.Ordinal));

        var slow = WithSdk(ready: false);
        UtilityReportEvent.ReportEvent("click");
        Assert.Empty(slow.heard);
    }

    [Fact]
    public void The_host_speaks_to_the_sdk_through_the_root_object()
    {
        using var world = new TestWorld();
        var bridge = WithSdk();
        NativeClasses.Send("GlobalObject", "OnReceivedFromAndroid", "too early");
        RPG_SdkManager.Need().GetSDK();
        NativeClasses.Send("GlobalObject", "OnReceivedFromAndroid", "login|ok");
        Assert.Equal(["native login|ok"], bridge.heard);
    }

    [Fact]
    public void A_desktop_purchase_ends_in_a_code_to_pay_by_or_in_the_fail_callback()
    {
        using var server = new WebServer();
        using var world = new ScriptWorld(("LuaGlobalFunc", """
            class 'LuaGlobalFunc'
            function LuaGlobalFunc:ShowQRCodePppyInfo(info) Shown = info.orderId .. ' ' .. info.QRstr .. ' ' .. info.itemID end
            """));
        AppSetting.mClientSetting = new ConfigClientSetting { agentID = 7 };
        BuiltIn.Put("paymentId", "p 1\n");
        BuiltIn.Put("walletId", "w2");
        var outcome = new List<string>();
        var shop = new PCPppy();
        shop.Init(7, server.Url + "data/appPayNew.do");
        shop.SetUserInfo("5", "very&secret");
        shop.SetPppyStartOrderCallBack(code => outcome.Add($"started {code}"));
        shop.SetPppyFailCallBack(outcome.Add);

        server.Instead["appPayNew"] = (200, "ok_77_pay_me_x");
        shop.Pppy(6, 1001);
        world.Until(() => world.Eval("Shown") is not null, "the code");
        Assert.Equal("77 pay_me 1001", world.Eval("Shown"));
        Assert.Equal("77", shop.GetOrderNoToCheck());
        string query = server.Requests.Single();
        Assert.Contains("userToken=very%26secret&", query);
        Assert.Contains("&pid=7&", query);
        Assert.Contains("&infullAmount=6&infullType=64&", query);
        Assert.Contains("&szCpParams=1001%7C7&", query);
        Assert.Contains("&szThirdOrderId=p%201&", query);

        server.Instead["appPayNew"] = (200, "余额不足");
        shop.ChangePppyWay(0);                      // it is that already
        shop.ChangePppyWay(1);
        world.Until(() => outcome.Count > 0, "the refusal");
        Assert.Equal(["获取订单失败"], outcome);
        Assert.Contains("&infullType=80012&", server.Requests.Last());
        Assert.Contains("&szThirdOrderId=w2&", server.Requests.Last());
        Assert.Equal(2, server.Requests.Count);
        Assert.DoesNotContain(world.Said, line => line.Contains("secret"));
    }

    [Fact]
    public void The_games_other_name_is_the_builds()
    {
        using var world = new TestWorld();
        BuiltIn.Put("aliasName", "海猎\n");
        Util.SwitchToAlias();
        Assert.Equal("海猎", PlayerPrefsUtil.GetString("changedAppName"));
    }

    [Theory]
    [InlineData(false, "ok_77_a_b", 0, "77"), InlineData(false, "ok_77_a", 1, ""), InlineData(false, "no", 1, ""), InlineData(true, "ok_77_a_b", 1, "")]
    public void Without_an_sdk_there_is_an_order_number_at_most(bool isRelease, string reply, int result, string order)
    {
        using var server = new WebServer();
        using var world = new ScriptWorld(("LuaGlobalFunc", "class 'LuaGlobalFunc'"));
        AppSetting.mClientSetting = new ConfigClientSetting { isRelease = isRelease };
        server.Instead["appPayNew"] = (200, reply);
        var shop = new DefaultPppy();
        shop.Init(7, server.Url + "data/appPayNew.do");
        int? heard = null;
        shop.SetPppyStartOrderCallBack(code => heard = code);
        shop.Pppy(6, 1001);
        world.Until(() => heard is not null, "the result");
        Assert.Equal((result, order, isRelease ? 0 : 1), (heard!.Value, shop.GetOrderNoToCheck(), server.Requests.Count));
        if (!isRelease) Assert.StartsWith("data/appPayNew.do?bxflag=0&userId=", server.Requests.Single());
    }
}
