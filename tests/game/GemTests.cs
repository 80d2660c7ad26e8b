using Peers;

namespace Tests;

/// Gems for money, by taps, with the web service that gives them.
public class GemTests
{
    static string Says(string panel, string widget) => (string)RealGame.Ask($"Windows.Get({panel}).m_comps.{widget}.text")!;

    static void AskForCode(RealGame game)
    {
        if (!game.Shows("UIShopWindow")) game.Tap("LobbyPanel", "MoreGems");
        game.World.Run(.5);
        CampTests.TapCell(game, "UIShopWindow", "一堆宝石", "Buy");
        game.Until(() => game.Shows("UIPayWindow"), "the code");
    }

    [Fact]
    public void Gems_come_once_the_phone_has_paid()
    {
        var bank = new Bank(1000, 50);
        using var web = new WebServer { Till = new Till(bank) { Phone = TimeSpan.FromMilliseconds(300) } };
        using var game = TableTests.Enter(bank, web);
        game.Tap("LobbyPanel", "MoreGems");
        game.World.Run(.5);
        Assert.Equal("50", Says("UIShopWindow", "Purse"));
        CampTests.TapCell(game, "UIShopWindow", "一堆宝石", "Buy");
        game.Until(() => game.Shows("UIPayWindow"), "the code");
        Assert.Equal("一堆宝石  ¥30", Says("UIPayWindow", "Price"));
        Assert.NotNull(((RawImage)RealGame.Ask("Windows.Get(UIPayWindow).m_comps.Code")!).texture);
        game.Until(() => !game.Shows("UIPayWindow"), "the money");
        game.Until(() => Says("UIShopWindow", "Purse") == "380", "the gems");
        Assert.Equal(380, bank.Of(ZERER_GlobalData.m_iUserId).Gems);
        Assert.True(game.Errors == "", game.Errors);
    }

    [Fact]
    public void When_the_other_service_has_no_order_the_code_keeps_its_own_and_he_may_ask_again()
    {
        var bank = new Bank(1000, 50);
        using var web = new WebServer { Till = new Till(bank) { Phone = TimeSpan.FromHours(1) } };
        using var game = TableTests.Enter(bank, web);
        AskForCode(game);
        game.World.Run(.5);

        web.Instead["appPayNew"] = (500, "");
        game.Tap("UIPayWindow", "Wallet");
        game.Until(() => game.Shows("UITipWindow"), "the refusal");
        Assert.Equal((true, false), (IsOn("Service"), IsOn("Wallet")));
        Assert.Equal(0, PlayerPrefsUtil.GetInt("pppyway"));                  // the next purchase goes by this one, too
        web.Instead.Clear();
        game.Tap("UIPayWindow", "Wallet");
        game.Until(() => (bool)RealGame.Ask("Windows.Get(UIPayWindow).way == 1")!, "its order");
        Assert.Equal((false, true), (IsOn("Service"), IsOn("Wallet")));

        // Once it has none at all, he has no code beside which he could choose the other one.
        web.Instead["appPayNew"] = (500, "");
        game.Tap("UIPayWindow", "Close");
        game.Until(() => !game.Shows("UIPayWindow") && !game.Shows("UITipWindow"), "the stall");
        CampTests.TapCell(game, "UIShopWindow", "一堆宝石", "Buy");
        game.Until(() => game.Shows("UITipWindow"), "the refusal");
        web.Instead.Clear();
        AskForCode(game);
        Assert.Contains("&infullType=64&", web.Requests.Last(request => request.Contains("appPayNew")));

        static bool IsOn(string toggle) => (bool)RealGame.Ask($"Windows.Get(UIPayWindow).m_comps.{toggle}.isOn")!;
    }

    [Fact]
    public void Who_leaves_the_code_open_and_pays_late_hears_of_it()
    {
        const int Patience = 150;                                           // questions
        var bank = new Bank(1000, 50);
        using var web = new WebServer { Till = new Till(bank) { Phone = TimeSpan.FromHours(1) } };
        using var game = TableTests.Enter(bank, web);
        AskForCode(game);
        game.World.FrameLength = .5;
        game.Until(() => web.Requests.Count(request => request.StartsWith("data/checkOrder", StringComparison.Ordinal)) > Patience + 5, "many questions");
        string scanned = (string)RealGame.Ask("Windows.Get(UIPayWindow).order")!;
        game.Tap("UIPayWindow", "Wallet");                                   // his phone has the first code
        game.Until(() => (string)RealGame.Ask("Windows.Get(UIPayWindow).order")! != scanned, "another code");
        Assert.True(web.Till.Pay(scanned));
        game.Until(() => !game.Shows("UIPayWindow") && Says("UIShopWindow", "Purse") == "380", "the gems");
        Assert.True(game.Errors == "", game.Errors);
    }

    [Fact]
    public void He_can_buy_them_in_the_midst_of_a_hunt_and_spend_them_there()
    {
        var bank = new Bank(50_000, 0);
        using var web = new WebServer { Till = new Till(bank) { Phone = TimeSpan.FromMilliseconds(300) } };
        using var server = new GameServer(new Rules { RoomType = 84, Bank = bank, Bet = 10, Monsters = [3001], Crowd = 1 });
        using var game = TableTests.Enter(bank, web, server);
        TableTests.SitDown(game);
        RealGame.Ask("Windows.Show(UIShopWindow)");
        game.World.Run(.5);
        game.Tap("UIShopWindow", "Gems");
        game.World.Frames(2);
        CampTests.TapCell(game, "UIShopWindow", "一把宝石", "Buy");
        game.Until(() => Says("UIShopWindow", "Purse") == "60", "the gems");
        Assert.Equal(50_000, GDUtil.myPlayerNode!.m_iCurGoldNum);
        game.Until(() => !game.Shows("UIPayWindow"), "the stall");
        game.World.Run(.5);
        game.Tap("UIShopWindow", "Props");
        game.World.Frames(2);
        for (int click = 0; click < 2; click++) CampTests.TapCell(game, "UIShopWindow", ZERER_Config.Need().propInfo.GetPropName(606), "Buy");
        game.Until(() => Says("UIShopWindow", "Purse") == "52", "the price");
        game.World.Run(1);
        Assert.Equal("52", Says("UIShopWindow", "Purse"));                  // of one
        Assert.True(game.Errors == "", TableTests.Short(game.Errors));
    }

    [Fact]
    public void With_a_channel_he_logs_in_there_pays_there_and_an_answer_that_was_lost_is_made_up_for_at_the_next_start()
    {
        var bank = new Bank(1000, 50);
        using var web = new WebServer { Till = new Till(bank), Reply = bank.Answer };
        string user = Directory.CreateTempSubdirectory("hunt").FullName;
        using (var game = Start())
        {
            BuyGems(game);
            game.Tap("UIAlertWindow", "Confirm");
            game.Until(() => Says("UIShopWindow", "Purse") == "110", "the gems");
            BuyGems(game);
            game.Tap("UIAlertWindow", "Cancel");
            game.Until(() => game.Shows("UITipWindow") && Says("UITipWindow", "Text") == "支付已取消", "the refusal");
            BuyGems(game);
            game.Tap("UIAlertWindow", "Never");                        // he has paid, and nobody says so
            game.Until(() => Preferences.User.Has(ChannelStandIn.OpenOrder), "the money");
            Assert.Equal(170, bank.Of(ZERER_GlobalData.m_iUserId).Gems);
            game.World.Run(1);
            Assert.Equal("110", Says("UIShopWindow", "Purse"));
            Assert.True(game.Errors == "", game.Errors);
        }
        int asked = web.Requests.Count;
        using (var game = Start())
        {
            game.Until(() => web.Requests.Skip(asked).Contains("data/checkOrder.do?orderNo=1003"), "the order of the earlier run");
            game.Until(() => Says("LobbyPanel", "Gems") == "170", "the gems, once");
            Assert.True(game.Errors == "", game.Errors);
        }
        Directory.Delete(user, true);

        RealGame Start()
        {
            var game = new RealGame(.05, user: user, web: web.Url);
            ChannelStandIn.Register();
            game.Until(() => game.Shows("LoginPanel"), "the login panel");
            game.Tap("LoginPanel", "Channel");
            LuaManager.Need().LuaEnv.Run("Windows.Get(LoginPanel):LogInByChannel()", "test");        // impatient
            game.Until(() => game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible(), "the lobby");
            TableTests.HearWhatHeOwns(game);
            return game;
        }

        static void BuyGems(RealGame game)
        {
            if (!game.Shows("UIShopWindow")) game.Tap("LobbyPanel", "MoreGems");
            game.World.Run(.5);
            for (int click = 0; click < 3; click++) CampTests.TapCell(game, "UIShopWindow", "一把宝石", "Buy");
            game.Until(() => game.Shows("UIAlertWindow"), "the channel's question");
            game.World.Run(.5);
        }
    }
}
