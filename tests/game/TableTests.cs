using Peers;

namespace Tests;

/// The hunt with others, from the lobby's red button and back.
public class TableTests
{
    static List<ZERER_BaseMonster> Monsters => GameMonsterManager.Need().m_lisMonsters;
    static ZERER_BaseCharacter? Self => GamePlayerManager.Get()?.GetSelfCharacter();

    /// Both servers on one bank, and the client sent to them.
    internal static RealGame Enter(Bank bank, WebServer web, GameServer server)
    {
        web.Reply = bank.Answer;
        var game = new RealGame(.05, web: web.Url);
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        LuaManager.Need().LuaEnv.Run("Windows.Get(LoginPanel).m_comps.Account.text = '阿海'", "test");
        ZERER_Config.Need().gameServerPortList.values[0].port = (uint)server.Port;
        FirstRunTests.LogIn(game);
        return game;
    }

    internal static string Short(string errors) => string.Join('\n', errors.Split("\n\n").Select(e => string.Join(" | ", e.Split('\n').Take(9))));

    internal static void SitDown(RealGame game)
    {
        game.Tap("LobbyPanel", "Start");
        game.Until(() => Self != null && Monsters.Count > 0 && !UILoadingWindow.Need().IsVisible(), "the hunter at his table");
        game.World.Run(1);
    }

    [Fact]
    public void He_sits_down_between_others_hunts_leaves_and_finds_his_gold_in_the_lobby()
    {
        var bank = new Bank(50_000);
        using var web = new WebServer();
        using var server = new GameServer(new Rules { RoomType = 84, Bank = bank, Bet = 10, Tides = true, Crowd = 12, Robots = 2, Speed = 10 });
        using var game = Enter(bank, web, server);
        SitDown(game);
        var me = GDUtil.myPlayerNode!;
        Assert.Equal((50_000, 10), (me.m_iCurGoldNum, me.m_iCurBetValue));

        game.Tap("UIBattleWindow", "More");
        game.Until(() => me.m_iCurBetValue == 20, "the new bet");
        game.Tap("UIBattleWindow", "Auto");
        game.World.Until(() => me.m_iCurGoldNum != 50_000, "the first hit to be paid", 60);
        game.World.Until(() => GamePlayerManager.Need().m_lisMainCharacters.Count > 1, "another hunter", 60);
        game.World.Run(30);
        game.Tap("UIBattleWindow", "Auto");
        game.World.Run(3);

        game.Tap("UIBattleWindow", "Back");
        game.Until(() => game.Shows("UIAlertWindow"), "the question");
        game.World.Run(1);
        game.Tap("UIAlertWindow", "Confirm");
        game.Until(() => game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible(), "the lobby");
        game.Until(() => GDUtil.myPlayerNode!.m_iCurGoldNum == bank[ZERER_GlobalData.m_iUserId], "his gold");
        Assert.NotEqual(50_000, GDUtil.myPlayerNode!.m_iCurGoldNum);
        Assert.True(game.Errors == "", Short(game.Errors));
    }

    [Fact]
    public void A_lost_connection_comes_back_and_nothing_is_there_twice()
    {
        var bank = new Bank(50_000);
        using var web = new WebServer();
        using var server = new GameServer(new Rules { RoomType = 84, Bank = bank, Bet = 10, Tides = true, Crowd = 8, Robots = 1, Speed = 10 });
        using var game = Enter(bank, web, server);
        SitDown(game);
        game.World.Until(() => GamePlayerManager.Need().m_lisMainCharacters.Count == 2, "another hunter", 60);
        int seat = GDUtil.myPlay.m_iTableNumExtra;

        server.Restart();
        game.Until(() => server.Battle.GoldOf(seat) == null, "the loss");
        game.Until(() => server.Battle.GoldOf(seat) != null, "his seat");
        game.World.Run(5);
        Assert.Equal(seat, GDUtil.myPlay.m_iTableNumExtra);
        var hunters = GamePlayerManager.Need().m_lisCharacters;
        Assert.Equal(hunters.Count, hunters.DistinctBy(hunter => (hunter.m_iPos, hunter.m_iVirtualPos)).Count());
        Assert.Single(hunters, hunter => hunter.m_bSelf);
        Assert.Equal(Monsters.Count, Monsters.DistinctBy(monster => monster.m_lLocalMonsterId).Count());
        Assert.True(Monsters.Count(monster => !monster.IsDeadStatus()) <= server.Battle.MonsterCount + 3, $"{Monsters.Count} of {server.Battle.MonsterCount} monsters");

        game.Tap("UIBattleWindow", "Auto");
        game.World.Until(() => bank[ZERER_GlobalData.m_iUserId] != 50_000, "a hit after it", 60);
        Assert.DoesNotContain("Exception", game.Errors);
    }
}
