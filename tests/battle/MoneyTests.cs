/*
 * Checks the player's purse on a Table: how much gold and energy is shown while sums are held
 * back, how held sums are cancelled or replaced, and which currency a room takes. Time moves only
 * through the world's clock, so entries run out by Advance and not by waiting.
 */
namespace Tests.Battle;

/// Not one coin more or less.
public class MoneyTests
{
    /// Amount, seconds it is held, seconds since.
    [Theory]
    [InlineData(-5, "", -5)]
    [InlineData(-5, "0 10 0", 0)]
    [InlineData(1000, "300 10 5, 200 10 12", 700)]
    [InlineData(1000, "300 10 10", 1000)]
    [InlineData(1000, "900 40 1, 200 40 0", 0)]
    public void What_is_pending_stays_out_of_sight(long money, string pending, long shown)
    {
        using var table = new Table();
        var me = table.Me;
        (me.m_iCurGoldNum, me.m_iEnergy) = (money, money);
        var entries = pending.Split(", ", StringSplitOptions.RemoveEmptyEntries).Select(e => e.Split(' ').Select(int.Parse).ToArray()).OrderByDescending(e => e[2]).ToArray();
        // Entries go in oldest first, with the clock moved by the gap to the next. For "300 10 5,
        // 200 10 12" the 200 is added, 7 seconds pass, the 300 is added, 5 pass: the 200 has run
        // out and 1000 - 300 = 700 shows.
        foreach (var (entry, next) in entries.Zip(entries.Skip(1).Append([0, 0, 0])))
        {
            me.AddPendingGold(entry[0], entry[1], "KillMonster");
            me.AddPendingEnergy(entry[0], entry[1], "KillMonster");
            table.World.Clock.Advance(entry[2] - next[2]);
        }
        Assert.Equal((shown, shown), (me.GetUIGoldCount(), me.GetUIEnergyCount()));
        // An entry that has run out still counts as pending, as in the row "300 10 10", where the
        // full 1000 is shown.
        Assert.Equal((entries.Length > 0, entries.Length > 0), (me.HavePendingGold(), me.HavePendingEnergy()));
    }

    [Fact]
    public void Pending_money_is_cancelled_by_its_amount_and_replaced_by_its_maker()
    {
        using var table = new Table();
        var me = table.Me;
        me.m_iCurGoldNum = 1000;
        me.AddPendingGold(300, "a");
        me.AddPendingGold(300, "b");
        me.CancelPendingGold(300, "a");                         // the newest goes, whoever made it
        Assert.Equal(("a", null), (me.FindPendingGoldInfo("a")?.module, me.FindPendingGoldInfo("b")));
        me.CancelPendingGold(299, "a");
        me.AddPendingGoldKeepSingle(100, 10, null);
        table.World.Clock.Advance(9);
        me.AddPendingGoldKeepSingle(150, 10, null);
        table.World.Clock.Advance(9);                           // the first has run out, the second began anew
        // 1000 - 150 = 850. The list holds the 150 and the expired 300 of "a"; the 100 was
        // replaced.
        Assert.Equal((850, 2), (me.GetUIGoldCount(), me.mPendingGoldList.Count));
    }

    [Theory]
    [InlineData(Table.GoldRoom, 900, 1000)]
    [InlineData(Table.PowerRoom, 1000, 900)]
    public void The_room_says_what_pays(int room, long gold, long energy)
    {
        using var table = new Table(room);
        var me = table.Me;
        (me.m_iCurGoldNum, me.m_iEnergy) = (1000, 1000);
        me.SubMoney(150, "");
        me.AddMoney(50, "");
        // 1000 - 150 + 50 = 900 in the room's own currency, the other untouched. subGold counts
        // what was spent and ignores what came in.
        Assert.Equal((gold, energy, 900, 150), (me.m_iCurGoldNum, me.m_iEnergy, me.GetMoney(), ZERER_GlobalData.subGold));
    }
}
