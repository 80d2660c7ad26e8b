using Peers;

namespace Tests;

/// The second place to hunt: a floe with a hole in its middle, which a hunter's level opens.
public class GlacierTests
{
    const int Glacier = 86;

    static ZERER_BaseCharacter Self => GamePlayerManager.Need().GetSelfCharacter()!;

    /// The card of the second place.
    static void TapPlace(RealGame game) => CampTests.TapOn(game, "Windows.Get(UIPlaceWindow):CellsOf(Windows.Get(UIPlaceWindow).m_comps.Places)[2].Label");

    [Fact]
    public void It_opens_with_his_level_he_hunts_around_the_hole_and_comes_home_to_go_there_again()
    {
        var bank = new Bank(50_000);
        using var web = new WebServer();
        using var server = new GameServer(new Rules { RoomType = Glacier, FromLevel = 4, Bank = bank, Bet = 10, Tides = true, Crowd = 24, Robots = 3 });
        using var game = TableTests.Enter(bank, web, server);
        game.Tap("LobbyPanel", "Place");
        game.World.Run(1);
        TapPlace(game);
        game.World.Run(1);
        Assert.True(game.Shows("UIPlaceWindow"));                              // still closed to him
        game.Tap("UIPlaceWindow", "Close");

        bank.Of(ZERER_GlobalData.m_iUserId).Learn(3000);
        LuaManager.Need().LuaEnv.Run("ZERER_HttpMediator.AskAccount()", "test");
        game.Until(() => RealGame.Ask("Windows.Get(LobbyPanel).m_comps.Opened.gameObject.ActiveInHierarchy") is true, "the news of another place");
        TableTests.HearWhatHeOwns(game);
        game.Tap("LobbyPanel", "Place");
        game.World.Run(1);
        TapPlace(game);
        game.Until(() => GamePlayerManager.Get()?.GetSelfCharacter() != null && GameMonsterManager.Need().m_lisMonsters.Count > 0 && !UILoadingWindow.Need().IsVisible(), "the hunter on the ice");
        Assert.Equal("ZERER_Game_Glacier", World.Current.Scene.Name);

        Vector3 hole = new(0, 0, -1.5f), far = new(0, 0, -9);
        float nearest = float.MaxValue;
        Self.Move(far);
        game.Until(() =>
        {
            nearest = Math.Min(nearest, Vector3.Distance(Self.GetBodyPos(), hole));
            return Vector3.Distance(Self.GetBodyPos(), far) < .5f;
        }, "him on the other side");
        Assert.InRange(nearest, 3.5f, 7);

        game.Tap("UIBattleWindow", "Auto");
        game.Until(() => GDUtil.myPlayerNode!.m_iCurGoldNum != 50_000, "the first hit to be paid");
        for (int second = 0; second < 60; second++)
        {
            game.World.Run(1);
            // Rays glide over water.
            Assert.DoesNotContain(GameMonsterManager.Need().m_lisMonsters, monster => monster.m_iType != 3003 && Vector3.Distance(monster.GetBodyPos() with { Y = 0 }, hole) < 3);
        }

        web.Reply = _ => [];                                                   // nobody tells his level
        LuaManager.Need().LuaEnv.Run("BattleScene.Leave()", "test");
        game.Until(() => game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible(), "the lobby");
        Assert.True(RealGame.Ask($"Places.Chosen() == {Glacier}") is true);
        Assert.True(game.Errors == "", TableTests.Short(game.Errors));
    }

    /// Only the glacier has it.
    [Fact]
    public void The_snail_of_ice_holds_all_around_it_when_it_falls()
    {
        var bank = new Bank(50_000);
        using var web = new WebServer();
        using var server = new GameServer(new Rules { RoomType = Glacier, Bank = bank, Bet = 10, Monsters = [3004], Crowd = 3, Hits = 1, Reach = 3 });
        using var game = TableTests.Enter(bank, web, server);
        TableTests.SitDown(game, Glacier);
        int id = server.Battle.Spawn(3005);
        List<ZERER_BaseMonster> monsters = GameMonsterManager.Need().m_lisMonsters;
        game.World.Until(() => monsters.Exists(monster => monster.m_iMainId == id && monster.IsCanBeAttack()), "the snail", 20);
        var snail = monsters.Find(monster => monster.m_iMainId == id)!;
        Self.AttackMonster(snail);
        game.World.Until(() => !server.Battle.Has(id, 0), "its fall", 30);
        bool IsHeld(ZERER_BaseMonster monster) => monster.GetStatus() == ZERER_BaseMonster.MonsterStatusEnum.FREEZE;
        game.World.Until(() => monsters.Exists(IsHeld), "ice", 20);
        game.World.Run(.5);
        var held = monsters.FindAll(IsHeld);
        Assert.All(monsters, other => Assert.Equal(other != snail && Vector3.Distance(other.GetBodyPos(), snail.GetBodyPos()) < 7, IsHeld(other)));
        game.World.Run(6);
        Assert.DoesNotContain(held, IsHeld);
        Assert.True(game.Errors == "", TableTests.Short(game.Errors));
    }
}
