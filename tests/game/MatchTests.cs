using Peers;

namespace Tests;

/// The day's match: as many arrows for everybody, and nothing but arrows.
public class MatchTests
{
    const int Match = 90, Arrows = 200, Bell = 606;

    [Fact]
    public void He_has_his_arrows_once_a_day_and_then_sees_who_was_better()
    {
        int day = 20_000;
        var bank = new Bank(50_000) { Today = () => day };
        using var web = new WebServer();
        using var server = new GameServer(new Rules { RoomType = Match, Bank = bank, Monsters = [3038], Crowd = 8, Reach = 4, Blow = 1 });
        using var game = TableTests.Enter(bank, web, server);
        TableTests.SitDown(game, Match);
        var (me, account) = (GDUtil.myPlayerNode!, bank.Of(ZERER_GlobalData.m_iUserId));
        Assert.Equal((Arrows, 0, 10), (me.m_iMatchLeftShotNum, me.m_iMatchCurPoint, me.GetMyBet()));

        Assert.NotEqual("新的一天，又发了 200 支箭", Hint());
        int bells = account.Has(Bell), gems = account.Gems;
        account.InMatch(day, match => match with { Points = 1999 });
        me.UesSupportPropReq(Bell, 1, 0, 0);
        game.Tap("UIBattleWindow", "Auto");
        game.Until(() => account.Gems == gems + 10, "the gems to come to him");
        game.Until(() => me.m_iMatchLeftShotNum == 0, "his last arrow");
        game.World.Run(5);
        Assert.Equal((bells, gems + 10, gems + 10), (account.Has(Bell), account.Gems, me.GetCurGemNum()));
        Assert.True(me.m_iMatchCurPoint > 2000);
        Assert.False(me.m_bAutoFight);
        Assert.True(TouchManager.Need().CheckMatchRoom());
        game.Until(() => game.Shows("UIBattleMatchRankWindow"), "the ranks");
        RealGame.Ask("Windows.Hide(UIBattleMatchRankWindow)");
        game.Tap("UIBattleWindow", "Auto");
        game.Until(() => Hint() is "箭射完了，明天再发", "why he does not shoot");

        day++;                                                              // it is midnight
        game.Until(() => Hint() is "新的一天，又发了 200 支箭", "the new day's arrows");
        Assert.Equal((Arrows, 0), (me.m_iMatchLeftShotNum, me.m_iMatchCurPoint));
        game.Tap("UIBattleWindow", "Auto");
        game.Until(() => me.m_iMatchLeftShotNum < Arrows, "the first of them to strike");
        game.Tap("UIBattleWindow", "Auto");
        game.World.Run(3);

        day++;
        LuaManager.Need().LuaEnv.Run("BattleScene.Leave()", "test");
        game.Until(() => game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible(), "the lobby");
        TableTests.SitDown(game, Match);
        Assert.Equal((Arrows, 0), (GDUtil.myPlayerNode!.m_iMatchLeftShotNum, GDUtil.myPlayerNode.m_iMatchCurPoint));
        Assert.True(game.Errors == "", TableTests.Short(game.Errors));

        static string? Hint() => RealGame.Ask("Windows.Get(UIBattleWindow).m_comps.HintText.text") as string;
    }
}
