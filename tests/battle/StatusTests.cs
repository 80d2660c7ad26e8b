using Peers;

namespace Tests.Battle;

/// Violent shots, clones and the rest: they come with the server's word and end by themselves.
public class StatusTests
{
    static byte[] Notice(int seconds, int status, int interval = 0, int change = 0, bool heals = false, int level = 0) =>
        Body.Battle(34, 16).U8(1, seconds).I32(8, status << 23 | interval << 17 | (heals ? 1 << 16 : 0) | change << 10 | level).U8(15, 3);

    [Theory]
    [InlineData(10, 200, 10)]
    [InlineData(127, 2540, 127)]
    [InlineData(0x80 | 2, 2400, 120)]                                    // minutes
    [InlineData(0xFF, 152400, 7620)]
    public void A_notice_is_unpacked(int time, int frames, int seconds)
    {
        using var table = new Table();
        new GameMessageHandlerUdpNet().HandleGunStatusAppearNotice(Notice(time, 5, 4, 3, true, 25));
        var status = table.Me.m_dicLogicGunStatus[5];
        Assert.Equal((frames, seconds, 4, 3, 1), (status.iCurRemainFrame, status.iSeconds, status.iInteralFrame, status.iContinueBloodChange, status.iGunLevelMuch));
        Assert.Equal(new[] { 3, 5, frames }, Assert.Single(table.Told, e => e.Name == "appearGunStatus").Content);
    }

    [Fact]
    public void A_status_begins_anew_and_ends_to_the_second()
    {
        using var table = new Table();
        var handler = new GameMessageHandlerUdpNet();
        void Wait(double seconds)
        {
            for (int i = 0; i < Math.Round(seconds * 20); i++)
            {
                table.World.Clock.Advance(.05);
                handler.FixedUpdateFiftyMs();
            }
        }
        (table.Me.m_iBlood, table.Me.m_iMaxBlood) = (10, 20);
        handler.HandleGunStatusAppearNotice(Notice(10, 9, 4, 3));
        Wait(.9);
        Assert.Equal(0, table.Me.m_iBlood);                              // 3 less every fourth step, and no less than nothing
        handler.HandleGunStatusAppearNotice(Notice(10, 9));
        Wait(9.9);
        Assert.True(table.Me.bUsingViolent());
        Wait(.15);
        Assert.False(table.Me.bUsingViolent());
        handler.HandleGunStatusAppearNotice(Notice(10, 2));
        handler.HandleGunStatusDisappearNotice(Body.Battle(33, 3).U8(1, 3).U8(2, 2));
        handler.HandleGunStatusDisappearNotice(Body.Battle(33, 3).U8(1, 3).U8(2, 2));
        Assert.Equal("9 3,9|3,9|3,2,1", table.Told.Where(e => e.Name == "removeGunStatus").Select(e => string.Join(',', (int[])e.Content!)).Aggregate("9 ", (all, one) => all.EndsWith(' ') ? all + one : all + "|" + one));
    }

    [Fact]
    public void Energy_of_every_seat_and_a_refused_bet()
    {
        using var table = new Table(Table.PowerRoom);
        var (handler, me) = (new GameMessageHandlerUdpNet(), table.Me);
        var other = new ZERER_GamePlayerNode { m_iTableNumExtra = 5 };
        GDUtil.tableItem.m_ArrSPlayers[5] = other;
        handler.HandlePetEnergyInfoNotice(Body.Battle(131, 136).U8(1, 3).I32(4 + 4 * 3, 10).I32(36 + 4 * 3, 500).I64(72 + 8 * 3, 9_000_000_000).I64(72 + 8 * 5, 7));
        Assert.Equal((9_000_000_000, 10, 500, 7), (me.m_iEnergy, me.m_iEnergyBet, me.m_iEnergyMaxBet, other.m_iEnergy));
        me.ChangeBetReq(50);
        handler.HandleChangePetBetReq(Body.Battle(132, 8).U8(1, 3 << 4 | 1).I32(4, 50));
        Assert.Equal((10, false), (me.GetMyBet(), me.m_bAlreadyChangeBetReq));
        handler.HandleChangePetBetReq(Body.Battle(132, 8).U8(1, 3 << 4).I32(4, 50));
        Assert.Equal(50, me.GetMyBet());

        // Another seat's charge changes his energy and nobody's pack.
        handler.HandlePetEnergyCrge(Body.Battle(135, 24).U8(1, 5 << 4).U8(2, 1).U16(4, 309).U16(6, 8).Halves(8, 100));
        Assert.Equal((107, 0), (other.m_iEnergy, me.GetPropNum(309)));
        handler.HandlePetEnergyCrge(Body.Battle(135, 24).U8(1, 3 << 4).U8(2, 101).U16(4, 309).U16(6, 8).Halves(8, 100));
        Assert.Equal((8_999_999_900, 8), (me.m_iEnergy, me.GetPropNum(309)));
    }
}
