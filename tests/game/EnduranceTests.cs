using System.Diagnostics;
using Peers;

namespace Tests;

/// A long evening at a table with others, in fast time: they shoot, bosses come and go, the connection breaks, the scene
/// changes. At the end everything is as large and as quick as after the first minute.
public class EnduranceTests
{
    /// ENDURANCE=30 plays half an hour of the game, in three minutes.
    static readonly int Minutes = int.TryParse(Environment.GetEnvironmentVariable("ENDURANCE"), out int minutes) ? minutes : 4;
    const double Speed = 20;

    sealed record Weight(int Objects, int Connections, long Bytes, double LuaKilobytes, double FrameMilliseconds);

    [Fact]
    public void The_last_minute_weighs_as_much_as_the_first()
    {
        var bank = new Bank(50_000_000);
        using var web = new WebServer();
        using var server = new GameServer(new Rules { RoomType = 84, Bank = bank, Bet = 100, Tides = true, Crowd = 24, Robots = 4, Speed = Speed, Life = 30_000, Blow = 1 });
        using var game = TableTests.Enter(bank, web, server.Port);
        TableTests.SitDown(game);
        game.Tap("UIBattleWindow", "Auto");
        var first = Play(game);
        var last = first;
        for (int minute = 2; minute <= Minutes; minute++)
        {
            if (minute % 2 == 0) LoseConnection(game, server);
            else ChangeScene(game);
            last = Play(game);
        }
        string both = $"{first}\n{last}";
        Assert.True(last.Connections == first.Connections, both);
        Assert.True(last.Objects < first.Objects * 1.5, both);
        Assert.True(last.Bytes < first.Bytes + 25_000_000, both);           // a boss's music alone takes twelve, and is kept for the next
        Assert.True(last.LuaKilobytes < first.LuaKilobytes + 100, both);
        Assert.True(last.FrameMilliseconds < first.FrameMilliseconds * 2, both);
        Assert.True(game.World.Complaints.All(complaint => complaint.Contains("exception 1") || complaint.Contains("客户端断开连接")), TableTests.Short(game.Errors));
    }

    static Weight Play(RealGame game)
    {
        var frames = new List<double>();
        var watch = Stopwatch.StartNew();
        for (double began = Time.Game; Time.Game < began + 60;)
        {
            long start = Stopwatch.GetTimestamp();
            game.World.Frame();
            frames.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            if ((Time.Game - began) / Speed - watch.Elapsed.TotalSeconds is > .001 and var ahead) Thread.Sleep(TimeSpan.FromSeconds(ahead));
        }
        frames.Sort();
        double lua = Convert.ToDouble(LuaManager.Need().LuaEnv.Load("collectgarbage() collectgarbage() return collectgarbage('count')", "test").CallWith());
        return new(game.World.World.FindComponents<Transform>(true).Count, DispatcherUtil.GetSocketDispatcherCount(), GC.GetTotalMemory(true), lua, frames[frames.Count / 2]);
    }

    static void LoseConnection(RealGame game, GameServer server)
    {
        int seat = GDUtil.myPlay.m_iTableNumExtra;
        server.Restart();
        game.Until(() => server.Battle.GoldOf(seat) == null, "the loss");
        game.Until(() => server.Battle.GoldOf(seat) != null, "his seat");
    }

    static void ChangeScene(RealGame game)
    {
        LuaManager.Need().LuaEnv.Run("BattleScene.Leave()", "test");
        game.Until(() => game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible(), "the lobby");
        game.World.Run(1);
        TableTests.SitDown(game);
        game.Tap("UIBattleWindow", "Auto");
    }
}
