using Peers;
using Host = Tests.ChannelTests.Host;

namespace Tests;

/// An order from the web service to the channel and back. Who buys hears of it once, whatever happens on the way.
public class PurchaseTests
{
    const string Order = """ok_{"appOrderNo":"77","notifyUrl":"http://n/?key=secret","returnUrl":"r"}""";

    sealed class Shop : IDisposable
    {
        public readonly WebServer Web = new();
        public readonly ScriptWorld World = new(("LuaGlobalFunc", "class 'LuaGlobalFunc'"));
        public readonly Host Host;
        public readonly List<string> Heard = [];

        public Shop(RunningPlatform platform = RunningPlatform.Android)
        {
            (Host, _) = Host.Join(platform);
            CenterServerManage.m_urlWebUrl = Web.Url;
            (ZERER_GlobalData.m_iUserId, ZERER_GlobalData.m_szUserToken) = (8, "to+ken");
            ZERER_GlobalData.SetPiboPointServerConfigData(1001, 6);
            RPG_SdkManager.Need().InitSDK();
        }

        public void Buy(string name, int item = 1001) =>
            RPG_SdkManager.Need().Pppy(6, item, why => Heard.Add($"{name} {why}"), result => Heard.Add($"{name} {result}"));

        public void Answer(string reply, int status = 200) => Web.Instead["getOrderInfo"] = (status, reply);
        public static void Tell(string text) => NativeClasses.Send("GlobalObject", "OnReceivedFromAndroid", text);
        public void Asked(string call) => World.Until(() => Host.calls.Contains(call), call);
        public void Dispose() { World.Dispose(); Web.Dispose(); }
    }

    [Theory]
    [InlineData(200, Order, "onTessaraSDKInfullResult@success@", "a 0")]
    [InlineData(200, Order, "onTessaraSDKInfullResult@fail@ask me@home", "a ask me@home")]
    [InlineData(200, "没有这个商品 to+ken http://n/?key=secret", null, "a 获取订单失败")]
    [InlineData(500, "", null, "a 获取订单失败")]
    [InlineData(200, """ok_{"appOrderNo":"a_b"}""", null, "a 获取订单失败")]
    public void Each_purchase_ends_in_one_callback(int status, string reply, string? channel, string heard)
    {
        using var shop = new Shop();
        shop.Answer(reply, status);
        shop.Buy("a");
        if (channel != null)
        {
            shop.Asked("doTessaraSDKGameUserPay('77', 600, '1001', '6元点券礼包', '其他', null, null, 'http://n/?key=secret', 'r', null, 1, 8, 0, 1, 1, '0')");
            Assert.Empty(shop.Heard);
            Shop.Tell(channel);
            Shop.Tell(channel);                                        // it comes twice
            Shop.Tell("onTessaraSDKInfullResult@success@");
        }
        shop.World.Until(() => shop.Heard.Count > 0, "an outcome");
        shop.World.Frames(5);
        Assert.Equal([heard], shop.Heard);
        Assert.DoesNotContain(shop.World.Said, line => line.Contains("to+ken") || line.Contains("to%2Bken") || line.Contains("secret"));
        if (channel != null) Assert.Equal("77", RPG_SdkManager.Need().GetOrderNoToCheck());
    }

    [Fact]
    public void Who_came_through_the_channel_pays_there_and_what_has_no_price_is_free()
    {
        using var shop = new Shop();
        shop.Answer(Order);
        ZERER_GlobalData.m_iSdkLogin = 1;
        shop.Buy("a", 5);
        shop.Asked("doTessaraSDKCpUserPay('77', 0, '5', '', '其他', null, null, 'http://n/?key=secret', 'r', null, 1, '0')");
        string query = shop.Web.Requests.Single();
        Assert.StartsWith("sdk/getOrderInfo.do?channelId=21&apcId=9&infullType=0&ItemId=5&agentId=7&userId=8&clientVersion=", query);
    }

    [Fact]
    public void A_second_purchase_leaves_the_first_its_own_answers()
    {
        using var shop = new Shop();
        shop.Answer(Order);
        shop.Buy("a");
        shop.World.Until(() => shop.Host.calls.Any(call => call.StartsWith("doTessaraSDKGameUserPay", StringComparison.Ordinal)), "the channel");
        shop.Answer("没有这个商品");
        shop.Buy("b");
        shop.World.Until(() => shop.Heard.Count == 1, "the refusal");
        Shop.Tell("onTessaraSDKInfullResult@success@");                // that is the one which the channel knows
        Assert.Equal(["b 获取订单失败", "a 0"], shop.Heard);

        shop.Host.isReady = false;
        shop.Answer(Order);
        shop.Buy("c");
        shop.World.Until(() => shop.Heard.Count == 3, "that nobody takes the money");
        Assert.Equal("c 获取订单失败", shop.Heard[^1]);
    }

    /// The channel's answers name no order, and a script asks the service about the one that it is told of.
    [Fact]
    public void Of_two_orders_that_are_open_at_the_channel_the_first_is_left_to_the_service()
    {
        using var shop = new Shop();
        var sdk = RPG_SdkManager.Need();
        void Buy(string name) => sdk.Pppy(6, 1001, why => shop.Heard.Add($"{name} {why}"), result => shop.Heard.Add($"{name} {result} {sdk.GetOrderNoToCheck()}"));
        shop.Answer(Order);
        Buy("a");
        shop.World.Until(() => shop.Host.calls.Any(call => call.Contains("Pay('77'")), "the channel");
        shop.Answer(Order.Replace("77", "78"));
        Buy("b");
        shop.World.Until(() => shop.Heard.Count == 1, "the first one's turn");
        Shop.Tell("onTessaraSDKInfullResult@success@");
        Assert.Equal(["a 0 77", "b 0 78"], shop.Heard);
    }

    [Theory]
    [InlineData(RunningPlatform.Android)]
    [InlineData(RunningPlatform.IPhone)]
    public void When_the_host_fails_to_ask_for_the_money_the_buyer_hears_of_it(RunningPlatform platform)
    {
        using var shop = new Shop(platform);
        shop.Answer(Order);
        shop.Host.breaksAt = "(Pay|Pppy)..77";
        shop.Buy("a");
        shop.World.Until(() => shop.Heard.Count > 0, "an outcome");
        shop.Host.breaksAt = null;
        shop.Buy("b");
        shop.World.Until(() => shop.Host.calls.Count(call => call.Contains("'77")) == 2, "the channel");
        if (platform == RunningPlatform.Android) Shop.Tell("onTessaraSDKInfullResult@success@");
        else NativeClasses.Send("GlobalObject", "OnReceivedFromIOS", "onTessaraSDKPppyResult|success|");
        Assert.Equal(["a 获取订单失败", "b 0"], shop.Heard);
    }

    [Fact]
    public void An_answer_that_comes_again_is_none_to_the_next_purchase()
    {
        using var shop = new Shop();
        shop.Answer(Order);
        shop.Buy("a");
        shop.World.Until(() => shop.Host.calls.Any(call => call.StartsWith("doTessaraSDKGameUserPay", StringComparison.Ordinal)), "the channel");
        Shop.Tell("onTessaraSDKInfullResult@success@");
        shop.Host.calls.Clear();
        shop.Buy("b");
        Shop.Tell("onTessaraSDKInfullResult@success@");                // before the second one has an order
        Assert.Equal(["a 0"], shop.Heard);
        shop.World.Until(() => shop.Host.calls.Any(call => call.StartsWith("doTessaraSDKGameUserPay", StringComparison.Ordinal)), "the channel");
        Shop.Tell("onTessaraSDKInfullResult@fail@no");
        Assert.Equal(["a 0", "b no"], shop.Heard);
    }

    [Fact]
    public void On_ios_the_store_is_asked_for_what_an_earlier_run_left_open()
    {
        using var shop = new Shop(RunningPlatform.IPhone);
        shop.Answer(Order);
        shop.Buy("a");
        shop.Asked("_TessaraSDKPppy('77|8|1001|600|http://n/?key=secret|r|6元点券礼包', 0)");
        NativeClasses.Send("GlobalObject", "OnReceivedFromIOS", "onTessaraSDKPppyResult|fail|no|way");
        Assert.Equal(["a no|way"], shop.Heard);

        var module = RPG_SdkManager.Need().pppyModule!;
        module.HandleRePppy();
        Assert.Single(shop.Web.Requests);                              // there is nothing
        shop.Host.answers["_TessaraSDKHistoryOrder"] = "71&72";
        shop.Web.Instead["appleCheck"] = (200, """{"resultType":0,"errorMsg":"","orderTypeList":[1,2],"orderNoList":["71","72"]}""");
        module.HandleRePppy();
        shop.Asked("_HandleTransaction('72', 2)");
        Assert.Contains("_HandleTransaction('71', 1)", shop.Host.calls);
        Assert.Equal("data/appleCheck.do?userId=8&userToken=to%2Bken&appOrder=71%2672", shop.Web.Requests.Last());
        shop.Web.Instead["appleCheck"] = (500, "");
        module.HandleRePppy();
        shop.World.Until(() => shop.World.Said.Any(line => line.StartsWith("httpFailed", StringComparison.Ordinal)), "the failure");
        Assert.DoesNotContain(shop.World.Said, line => line.Contains("to+ken") || line.Contains("to%2Bken") || line.Contains("secret"));
    }
}
