using Peers;

namespace Tests;

/// Whoever comes back is greeted, and knows what tomorrow brings.
public class GreetingTests
{
    const int Puffin = 2, Lantern = 30002;

    [Fact]
    public void There_is_one_present_a_day_and_staying_away_costs_none()
    {
        int today = 20_000;
        var bank = new Bank(0, gems: 0) { Today = () => today };
        Account Hunter() => bank.Of(7);
        Assert.False(Hunter().TakePresent(1));
        for (int number = 0; number < 6; number++, today += 1 + number % 3)
        {
            Assert.True(Hunter().TakePresent(number));
            Assert.False(Hunter().TakePresent(number) || Hunter().TakePresent(number + 1));
        }
        Assert.Equal((5000, 6), (Hunter().Gold, Hunter().Gems));
        Assert.True(Hunter().TakePresent(6));
        Assert.Contains((Puffin, 1), Hunter().All(Sort.Pet));

        for (int number = 7; number < 60; number++)                        // and so on
        {
            today++;
            Assert.True(Hunter().TakePresent(number));
        }
    }

    [Fact]
    public void An_evening_with_a_clock_that_was_years_ahead_costs_no_present()
    {
        int today = 20_000;
        var bank = new Bank(0) { Today = () => today + 3650 };
        Assert.True(bank.Of(7).TakePresent(0));
        bank.Today = () => today;
        Assert.True(bank.Of(7).TakePresent(1));
        today--;                                                            // he travels
        Assert.False(bank.Of(7).TakePresent(2));
    }

    [Fact]
    public void Who_comes_back_is_greeted_wears_what_he_is_lent_and_sees_what_comes_tomorrow()
    {
        int today = 20_000;
        var bank = new Bank(50_000) { Today = () => today };
        using var web = new WebServer();
        using var game = TableTests.Enter(bank, web);
        var account = bank.Of(ZERER_GlobalData.m_iUserId);
        game.World.Run(2);
        Assert.False(game.Shows("UIGreetingWindow"));                       // a newcomer looks round first
        account.TakePresent(0);
        account.Did(Deed.Catch, 150);

        today++;
        ResLoader.LoadLobby();
        game.Until(() => game.Shows("UIGreetingWindow"), "the greeting");
        game.World.Run(.5);
        Assert.Equal("上回办到的事，谢礼也送来了：金币 ×500", Text("Brought"));
        game.Tap("UIGreetingWindow", "Take");
        game.Until(() => Text("Says") == "明天来：宝石 ×6", "what comes tomorrow");
        game.World.Run(.5);
        game.Tap("UIGreetingWindow", "Wear");
        game.Until(() => account.Worn(Sort.Bow) == Lantern, "his bow");

        today++;
        ResLoader.LoadLobby();
        game.Until(() => game.Shows("UIGreetingWindow") && Text("Says")!.StartsWith("昨晚"), "the next one");
        game.World.Run(.5);
        game.Tap("UIGreetingWindow", "Take");
        game.Until(() => Text("Says")!.StartsWith("明天来"), "his thanks");
        game.Escape();
        Assert.False(game.Shows("UIGreetingWindow"));

        today++;                                                            // midnight, and he is still there
        game.World.Run(300);
        game.Until(() => game.Shows("UIGreetingWindow"), "midnight's");
        Assert.True(game.Errors == "", TableTests.Short(game.Errors));

        static string? Text(string name) => RealGame.Ask($"Windows.Get(UIGreetingWindow).m_comps.{name}.text") as string;
    }

    [Fact]
    public void Who_has_it_already_is_promised_gold_and_gets_it()
    {
        int today = 20_000;
        var bank = new Bank(30_000) { Today = () => today };
        using var web = new WebServer();
        using var game = TableTests.Enter(bank, web);
        var account = bank.Of(ZERER_GlobalData.m_iUserId);
        Assert.Equal("海鹦从此跟着你", Promised());
        account.Buy(1, Sort.Pet, Puffin);
        RealGame.Ask("ZERER_HttpMediator.AskAccount()");
        game.Until(() => Promised() == "金币 ×30,000", "the other promise");
        for (int day = 0; day < 7; day++, today++) Assert.True(bank.Of(ZERER_GlobalData.m_iUserId).TakePresent(day));
        Assert.Equal(30_000 + 5_000, account.Gold);
        RealGame.Ask("ZERER_HttpMediator.AskAccount()");
        game.Until(() => RealGame.Ask("Greeting.Next()") is 7L or 7 or 7.0, "the week");
        today--;
        Assert.Equal("icon_gold", RealGame.Ask("({ Gifts.Icon(40002, Greeting.Week()[7].isHad) })[2]"));

        static string? Promised() => RealGame.Ask("Gifts.SayAll(Greeting.Presents(6))") as string;
    }
}
