namespace Tests;

public class SessionTests
{
    sealed class Tiny() : FactoryTableItem(1);

    static void Sit(int seat)
    {
        GDUtil.init(typeof(ZERER_GamePlayerNode), typeof(ZERER_GameTableItem), typeof(ZERER_GameGlobalParam), false);
        GDUtil.myPlay.m_iTableNumExtra = seat;
    }

    [Theory]
    [InlineData(3, "8 9 0 1 2 3 4 5 6 7")]
    [InlineData(0, "1 2 3 4 5 6 7 8 9 0")]
    [InlineData(1, "0 1 2 3 4 5 6 7 8 9")]
    public void The_table_turns_until_the_player_sits_at_one(int own, string expected)
    {
        using var world = new TestWorld();
        Sit(own);
        Assert.Equal(expected, string.Join(' ', Enumerable.Range(0, 10).Select(DealPlayerDataUtil.SChangeC)));
        Assert.All(Enumerable.Range(0, 10), seat => Assert.Equal(seat, DealPlayerDataUtil.CChangeS(DealPlayerDataUtil.SChangeC(seat))));
    }

    [Fact]
    public void A_scene_keeps_its_records_or_starts_anew()
    {
        using var world = new TestWorld();
        Sit(1);
        var (table, player) = (GDUtil.tableItem, GDUtil.myPlay);
        GDUtil.init(typeof(ZERER_GamePlayerNode), typeof(Tiny), typeof(ZERER_GameGlobalParam), true);
        Assert.Same(player, GDUtil.myPlay);
        Assert.Equal((1, 1), (GDUtil.tableItem.GetMaxPlayerNum(), GDUtil.tableItem.m_ArrCPlayers.Length));
        GDUtil.init(null, null, null, false);
        Assert.NotSame(player, GDUtil.myPlay);
        Assert.Null(GDUtil.myPlayerNode);
        Assert.Equal(typeof(FactoryTableItem), GDUtil.tableItem.GetType());

        world.World.ChangeScene("other", () => { });
        world.Frame();
        GDUtil.init(null, null, null, true);
        Assert.Equal(2, GDUtil.tableItemAll.Count);
    }

    [Fact]
    public void Props_come_and_go_and_are_told()
    {
        using var world = new TestWorld();
        Sit(1);
        var told = new List<(int, int, int)>();
        PlayerNodePropList.ItemUpdated += (id, old, now) => told.Add((id, old, now));
        FactoryPlayerNode me = GDUtil.myPlay, other = new();
        Assert.True(other.AddProp(7, 5, 0, 0));
        Assert.False(me.AddProp(7, -1, 0, 0));
        me.UseProp(7, 9);                               // more than there is
        me.UseProp(7, 2);
        me.TransPropToWarehouse(7, 99);                 // all three that are left, and no more
        Assert.Equal((0, 3L), (me.GetPropNum(7), me.GetWarehousePropNum(7)));
        me.TransPropToPack(7, 99);
        Assert.Equal((3, 0L), (me.GetPropNum(7), me.GetWarehousePropNum(7)));
        Assert.Empty(me.m_dicUserBnkProp);
        me.RefreshProp(7, 0, 0, 0);
        Assert.Null(me.GetPropIDInfo(7));
        Assert.Equal([(7, 0, 5), (7, 5, 5), (7, 5, 3), (7, 3, 0), (7, 0, 3), (7, 3, 0)], told);
    }

    [Fact]
    public void Money_and_gems_are_props_too()
    {
        using var world = new TestWorld();
        Sit(1);
        var me = GDUtil.myPlayerNode!;
        (me.m_iCurGoldNum, me.m_iIntegral) = (5_000_000_000, 10);
        Assert.Equal((int.MaxValue, 10), (me.GetPropNum(0), me.GetPropNum(1)));     // as much as the number can say
        me.UseProp(0, 1000);
        me.UseProp(1, 3);
        Assert.Equal((4_999_999_000, 7), (me.m_iCurGoldNum, me.m_iIntegral));
    }

    [Fact]
    public void A_server_has_its_bulletins_next_door()
    {
        var parameters = new FactoryGlobalParams();
        parameters.SetGameInfo("10.0.0.7", 9000, "1.1.1.1", 80);
        Assert.Equal(("10.0.0.7:9000", "10.0.0.7:9001", 81u), (parameters.m_strKey, parameters.m_strBullKey, parameters.m_iIntranetBullPort));
        parameters.SetOnlyGameInfo("10.0.0.8", 70, "", 0);
        Assert.Equal(("10.0.0.7:9000", 71u), (parameters.m_strKey, parameters.m_iBullPort));
    }
}
