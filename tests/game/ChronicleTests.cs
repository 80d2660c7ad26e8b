using Peers;

namespace Tests;

/// What a hunter has ever done, what it brings him once, and what he wears for it.
public class ChronicleTests
{
    /// What a hunter reads at the table.
    internal static string? Ribbon(string text) => RealGame.Ask($"Windows.Get(UIBattleFeatWindow).m_comps.{text}.text") as string;

    [Fact]
    public void Feats_are_counted_for_good_and_each_stage_and_title_pays_once()
    {
        int today = 20_000;
        var bank = new Bank(0, gems: 0) { Today = () => today };
        var account = bank.Of(7);
        Assert.False(account.TakeFeat(60, 0));                              // one day
        today += 3;
        Assert.True(bank.Of(7).TakeFeat(60, 0));
        Assert.False(account.TakeFeat(60, 0) || account.TakeFeat(60, 1) || account.TakeFeat(60, -1) || account.TakeFeat(99, 0));
        Assert.Equal(2, account.Gems);

        account.Caught(3403, 9_000);
        account.Caught(3403, 500);                                          // not his best
        Assert.True(account.TakeFeat(40, 0) && account.TakeFeat(24, 0) && account.TakeFeat(24, 1) && !account.TakeFeat(24, 2));
        Assert.Equal((2, 0), (account.Title, account.Wings));
        Assert.Equal(2 + 2 + 2, account.Gems);                              // the second title brings some, too
        account.Did(Deed.Trial, 1000);
        Assert.Equal((3, 1), (account.Title, account.Wings));
    }

    [Fact]
    public void A_feat_is_told_at_the_table_where_he_gets_his_wings_and_its_reward_waits_in_the_lobby()
    {
        var bank = new Bank(50_000);
        using var web = new WebServer();
        using var server = new GameServer(new Rules { RoomType = 84, Bank = bank, Bet = 10, Monsters = [3001], Crowd = 4, Hits = 1, Reach = 4 });
        using var game = TableTests.Enter(bank, web, server);
        var account = bank.Of(ZERER_GlobalData.m_iUserId);
        Assert.Equal("赶海娃", Title());
        foreach (var (deed, times) in new[] { (Deed.Gold, 299_000), (Deed.Rarity, 60), (Deed.Skill, 20), (Deed.Trap, 20), (Deed.Trial, 1), (Deed.Bottle, 3), (Deed.Star, 2) }) account.Did(deed, times);
        account.Did(Deed.Gold, 1000);
        account.Did(Deed.Catch, 199);

        TableTests.SitDown(game);
        Assert.Equal(0, Wings());
        RealGame.Ask("Windows.Get(UIBattleBombWindow):Count(0, 1000)");     // what a show has brought still stands where the ribbon falls
        RealGame.Ask("Windows.Get(UIBattleFeatWindow):Tell('天天见', '', '')");
        game.World.Run(2);
        Assert.NotEqual("天天见", Ribbon("FeatName"));
        game.World.Until(() => Ribbon("FeatName") == "天天见", "its turn");
        RealGame.Ask("Windows.Get(UIBattleWindow):RaiseHint(true)");
        RealGame.Ask("Windows.Get(UIBattleWindow):ShowHint('看见红圈就走开')");
        game.World.Run(.3);
        Assert.True(Edge("UIBattleFeatWindow", "Ribbon", 1) < Edge("UIBattleWindow", "Hint", -1), "it hides what is said about a boss");
        RealGame.Ask("Windows.Get(UIBattleBombWindow):Count(0, 1000)");     // the next one comes before he has read it
        game.World.Run(.6);
        Assert.False(IsTold());
        game.World.Until(() => IsTold() && Ribbon("FeatName") == "天天见", "its turn again");
        game.Tap("UIBattleWindow", "Auto");
        game.World.Until(() => Ribbon("FeatName") == "满载而归", "word of it", 60);
        Assert.Equal(("打倒 200 只猎物", "+10"), (Ribbon("Says"), Ribbon("Points")));
        game.World.Until(() => Ribbon("FeatName") == "识潮人" && Wings() == 1, "his title", 60);
        RealGame.Ask("BattleScene.Leave()");
        game.Until(() => game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible() && Title() == "识潮人", "the lobby");
        TableTests.HearWhatHeOwns(game);

        game.Tap("LobbyPanel", "Player");
        game.World.Run(.5);
        long gold = account.Gold;
        CampTests.TapCell(game, "UIChronicleWindow", "<color=#e9d3a1>满载而归</color>  打倒 200 只猎物", "Also");
        game.Until(() => account.Gold == gold + 500, "his reward");
        game.Until(() => game.Shows("UITipWindow"), "word of it");
        Assert.True(game.Errors == "", TableTests.Short(game.Errors));

        static string? Title() => RealGame.Ask("Windows.Get(LobbyPanel).m_comps.Rank.text") as string;
        static int Wings() => GamePlayerManager.Need().GetSelfCharacter()!.GetWingSlot()!.ChildCount;
        static float Edge(string panel, string widget, int up)
        {
            var place = (RectTransform)((Component)RealGame.Ask($"Windows.Get({panel}).m_comps.{widget}")!).transform;
            return place.TransformPoint(new(place.rect.Center + new Vector2(0, up * place.rect.Size.Y / 2), 0)).Y;
        }
        static bool IsTold() => RealGame.Ask("Windows.Get(UIBattleFeatWindow).m_comps.Ribbon.gameObject.ActiveInHierarchy") is true;
    }

    /// One blow may bring two.
    [Fact]
    public void At_the_table_each_title_is_told_and_what_it_brings_hangs_on_his_belt()
    {
        const int Bell = 606, Ice = 309;
        var bank = new Bank(50_000);
        using var web = new WebServer();
        using var server = new GameServer(new Rules { RoomType = 84, Bank = bank, Bet = 10, Monsters = [3001], Crowd = 1 });
        using var game = TableTests.Enter(bank, web, server);
        var account = bank.Of(ZERER_GlobalData.m_iUserId);
        account.Did(Deed.Trial, 8);
        TableTests.SitDown(game);
        web.Reply = _ => [];
        account.Did(Deed.Bottle, 180);
        foreach (string title in new[] { "浅滩猎手", "识潮人" }) game.World.Until(() => Ribbon("FeatName") == title, title, 60);
        var me = GDUtil.myPlayerNode!;
        Assert.Equal((account.Has(Bell), account.Has(Ice), account.Gems), (me.GetPropNum(Bell), me.GetPropNum(Ice), me.GetCurGemNum()));
        Assert.True(game.Errors == "", TableTests.Short(game.Errors));
    }

    [Fact]
    public void A_title_that_he_did_not_reach_at_a_table_is_told_on_the_pier_once()
    {
        var bank = new Bank(0);
        using var web = new WebServer();
        using var game = TableTests.Enter(bank, web);
        var account = bank.Of(ZERER_GlobalData.m_iUserId);
        account.Did(Deed.Bottle, 60);
        RealGame.Ask("ZERER_HttpMediator.AskAccount()");
        game.Until(() => game.Shows("UIAlertWindow"), "word of it");
        ResLoader.LoadLobby();                                              // he was on his way already
        game.Until(() => !game.Shows("UIAlertWindow"), "the way");
        game.Until(() => game.Shows("UIAlertWindow"), "word of it where he can read it");
        Assert.Equal(("浅滩猎手", "大伙都这么叫你了。\n铜钟 ×1，宝石 ×2"), (Text("Title"), Text("Content")));
        game.Escape();
        RealGame.Ask("ZERER_HttpMediator.AskAccount()");
        game.World.Run(3);
        Assert.False(game.Shows("UIAlertWindow"));
        Assert.True(game.Errors == "", TableTests.Short(game.Errors));

        static string? Text(string name) => RealGame.Ask($"Windows.Get(UIAlertWindow).m_comps.{name}.text") as string;
    }
}
