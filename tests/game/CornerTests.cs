using Peers;

namespace Tests;

public class CornerTests
{
    [Fact]
    public void Windows_hush_the_world_names_have_titles_and_the_boss_is_called_out()
    {
        var bank = new Bank(50_000);
        using var web = new WebServer();
        using var server = new GameServer(new Rules { RoomType = 84, Bank = bank, Bet = 10, Tides = true, Crowd = 8, Robots = 2, Speed = 10 });
        using var game = TableTests.Enter(bank, web, server.Port);
        TableTests.SitDown(game);
        var sounds = SoundManager.Need();
        Assert.True(sounds.mCurDefaultShapshot);
        game.Tap("UIBattlePrizeBar", "Ranks");
        game.Until(() => game.Shows("UIRankWindow"), "the ranks");
        Assert.False(sounds.mCurDefaultShapshot);
        game.World.Run(1);
        game.Tap("UIRankWindow", "Close");
        game.Until(() => !game.Shows("UIRankWindow"), "them to close");
        Assert.True(sounds.mCurDefaultShapshot);
        string said = "";
        game.Until(() =>
        {
            if (RealGame.Ask("Windows.Get(UIBattleWindow).m_comps.HintText.text") is string text && text.StartsWith("海水在退")) said = text;
            return said != "";
        }, "the call");
        game.Until(() => RealGame.Ask("(function() for _, n in pairs(Windows.Get(UIBattleHpWindow).names) do return n.luaTable.m_comps.Title.text end end)()") is string { Length: > 0 }, "a title");
    }
}
