using Peers;

namespace Tests;

/// The day's match: as many arrows for everybody, and nothing but arrows.
public class MatchTests
{
    const int Match = 90, Arrows = 200;

    [Fact]
    public void He_has_his_arrows_once_a_day_and_then_sees_who_was_better()
    {
        int day = 20_000;
        var bank = new Bank(50_000) { Today = () => day };
        using var web = new WebServer();
        using var server = new GameServer(new Rules { RoomType = Match, Bank = bank, Monsters = [3038], Crowd = 8, Speed = 10, Reach = 4, Blow = 1 });
        using var game = TableTests.Enter(bank, web, server.Port);
        foreach (var way in ZERER_Config.Need().gameServerPortList.values) if (way.roomId == Match) way.port = (uint)server.Port;
        TableTests.SitDown(game, Match);
        var me = GDUtil.myPlayerNode!;
        Assert.Equal((Arrows, 0, 10), (me.m_iMatchLeftShotNum, me.m_iMatchCurPoint, me.GetMyBet()));

        int star = bank.Of(ZERER_GlobalData.m_iUserId).Has(606);
        me.UesSupportPropReq(606, 1, 0, 0);
        game.Tap("UIBattleWindow", "Auto");
        game.Until(() => me.m_iMatchLeftShotNum == 0, "his last arrow");
        game.World.Run(5);
        Assert.Equal(star, bank.Of(ZERER_GlobalData.m_iUserId).Has(606));
        Assert.True(me.m_iMatchCurPoint > 0);
        Assert.False(me.m_bAutoFight);
        long gold = bank[ZERER_GlobalData.m_iUserId];
        Assert.True(TouchManager.Need().CheckMatchRoom());
        game.Until(() => game.Shows("UIBattleMatchRankWindow"), "the ranks");

        day++;
        LuaManager.Need().LuaEnv.Run("BattleScene.Leave()", "test");
        game.Until(() => game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible(), "the lobby");
        TableTests.SitDown(game, Match);
        Assert.Equal((Arrows, 0), (GDUtil.myPlayerNode!.m_iMatchLeftShotNum, GDUtil.myPlayerNode.m_iMatchCurPoint));
    }
}
