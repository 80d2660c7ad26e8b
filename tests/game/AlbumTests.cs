using Peers;
using static Tests.ChronicleTests;

namespace Tests;

/// Each kind of prey has a card, and a player sees which ones he has never had.
public class AlbumTests
{
    const int Sailfish = 3001, Keeper = 3403;

    [Fact]
    public void Who_has_caught_enough_of_a_kind_is_paid_once_and_who_has_not_reads_where_it_lives()
    {
        var bank = new Bank(0, gems: 0);
        using var web = new WebServer();
        using var game = TableTests.Enter(bank, web);
        var account = bank.Of(ZERER_GlobalData.m_iUserId);
        for (int i = 0; i < 29; i++) account.Caught(Sailfish, 1);
        Assert.False(account.TakeCard(Sailfish, 0));
        account.Caught(Keeper, 1);
        Assert.False(account.TakeCard(Keeper, 1) || account.TakeCard(Keeper, -1) || account.TakeCard(7, 0));

        RealGame.Ask("ZERER_HttpMediator.AskAccount()");
        game.Until(() => RealGame.Ask("Windows.Get(LobbyPanel).m_comps.Earned.gameObject.ActiveSelf") is true, "the mark");
        game.Tap("LobbyPanel", "Chronicle");
        game.World.Run(.5);
        game.Tap("UIChronicleWindow", "Album");
        game.World.Run(.5);
        Assert.StartsWith("背着一座灯塔", About());                         // what is ready comes first
        int gems = account.Gems;
        TapCell("Step", 1, "Take");
        game.Until(() => account.Gems == gems + 3, "his reward");
        Assert.False(account.TakeCard(Keeper, 0));
        TableTests.HearWhatHeOwns(game);

        TapCell("Cards", 6);
        game.World.Run(.2);
        Assert.Equal("还没抓过。它在极光冰原出没。", About());
        game.Tap("UIAlbumWindow", "Close");
        game.World.Run(.2);
        Assert.Equal(true, RealGame.Ask("Windows.Get(UIChronicleWindow).gameObject.ActiveInHierarchy"));
        Assert.True(game.Errors == "", TableTests.Short(game.Errors));

        static string? About() => RealGame.Ask("Windows.Get(UIAlbumWindow).m_comps.About.text") as string;

        void TapCell(string list, int i, string part = "") =>
            CampTests.TapOn(game, $"Windows.Get(UIAlbumWindow):CellsOf(Windows.Get(UIAlbumWindow).m_comps.{list})[{i}]{(part == "" ? "" : "." + part)}.gameObject.transform");
    }

    [Fact]
    public void The_first_rich_one_of_its_kind_is_told_at_the_table()
    {
        var bank = new Bank(50_000);
        using var web = new WebServer();
        // One at a time: three in the same second would be a level at once.
        using var server = new GameServer(new Rules { RoomType = 84, Bank = bank, Bet = 10, Monsters = [3091], Crowd = 1, Hits = 1, Reach = 4 });
        using var game = TableTests.Enter(bank, web, server);
        TableTests.SitDown(game);
        game.Tap("UIBattleWindow", "Auto");
        game.World.Until(() => Ribbon("FeatName") == "独角螺", "word of it", 60);
        Assert.Equal("头一回抓到，图鉴里添了一张", Ribbon("Says"));
        game.World.Until(() => Ribbon("FeatName") == "独角螺" && Ribbon("Says") == "图鉴升了一级，回码头领谢礼", "its level", 60);
        Assert.True(game.Errors == "", TableTests.Short(game.Errors));
    }
}
