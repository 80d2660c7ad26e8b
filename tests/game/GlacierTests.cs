using Peers;

namespace Tests;

/// The second place to hunt: a floe with a hole in its middle.
public class GlacierTests
{
    static ZERER_BaseCharacter Self => GamePlayerManager.Need().GetSelfCharacter()!;

    [Fact]
    public void He_hunts_on_the_ice_walks_around_the_hole_and_comes_home()
    {
        var bank = new Bank(50_000);
        using var web = new WebServer();
        using var server = new GameServer(new Rules { RoomType = 86, Bank = bank, Bet = 10, Tides = true, Crowd = 24, Robots = 3, Speed = 10 });
        using var game = TableTests.Enter(bank, web, 0);
        ZERER_Config.Need().gameServerPortList.values.Find(way => way.roomId == 86)!.port = (uint)server.Port;
        LuaManager.Need().LuaEnv.Run("Windows.Get(LobbyPanel):Sail(86)", "test");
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

        LuaManager.Need().LuaEnv.Run("BattleScene.Leave()", "test");
        game.Until(() => game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible(), "the lobby");
        Assert.True(game.Errors == "", TableTests.Short(game.Errors));
    }
}
