/*
 * Checks the timers that fire by number, and the sums MOXA_GamePlayerNode does with its tables:
 * what a cluster pays, which bet a purse starts with, which wins are remembered. The timer test
 * moves a world with frames of a tenth of a second and logs frame and number of each call. The
 * others fill a fresh node's tables by hand and ask it directly; the shared world gives the last
 * one its clock.
 */
namespace Tests;

/// Timers by numbers, and what the session keeps about rounds and money.
public sealed class CascadeBooksTests : IDisposable
{
    readonly TestWorld world = new(.1);

    public void Dispose() => world.Dispose();

    sealed class Ear(Action<int> hears) : IGCTimerEvent
    {
        public void OnTimer(int iTimerID) => hears(iTimerID);
    }

    [Fact]
    public void Timers_fire_once_a_frame_and_those_set_meanwhile_wait()
    {
        var timers = new GameObject("Timers").AddComponent<GCTimer>();
        var heard = new List<string>();
        var ear = new Ear(id =>
        {
            heard.Add($"{Time.FrameCount}:{id}");
            if (id == 1 && heard.Count < 4) timers.SetTimer(1, 0, 1);           // itself again
            if (id == 2) timers.KillTimer(0);                                   // one that is yet to come in this frame
        });
        timers.AddListen(ear);
        // Adding the same listener twice must not make it hear twice.
        timers.AddListen(ear);
        timers.SetTimer(0, .25f, 1);
        timers.SetTimer(1, 0, 1);
        timers.SetTimer(2, .25f, 1);
        timers.SetTimer(3, .15f, -1);
        long began = Time.FrameCount;
        world.Frames(2);
        timers.SetTimer(2, .05f, 1);                                            // begins anew
        world.Frames(4);
        // Timer 1 sets itself again until four calls are logged, and each time waits for the next
        // frame. Timer 0 was due in frame 3, but 2 kills it first. Timer 3 counts its period from
        // the frame it fired in: 0.2 + 0.15 = 0.35 gives frame 4, then 0.55 gives frame 6.
        Assert.Equal("1:1 2:1 2:3 3:1 3:2 4:3 6:3", string.Join(' ', heard.Select(h => h.Split(':') is [var frame, var id] ? $"{long.Parse(frame) - began}:{id}" : "")));
    }

    [Theory]
    [InlineData(1, 20, 2, 152)]                                                 // more than the table's last row pays that row
    [InlineData(1, 3, 2, 0)]
    [InlineData(1, 4, 1, 41)]
    [InlineData(1, 5, 7, 0)]
    [InlineData(4, 5, 1, 0)]
    public void Clusters_pay_by_size_and_type(int level, int size, int type, int multiple)
    {
        var node = new MOXA_GamePlayerNode { m_iCurLevel = level };
        (node.m_lineWinTime[0].cLineMin, node.m_lineWinTime[0].cLineMax) = (4, 15);
        // Rows are sizes and the six columns are types, so a value names its own place: size 4,
        // type 1 is index 24, which holds 41. Size 20 is cut to 15, and type 2 there is index 91,
        // which holds 152.
        for (int i = 0; i < 102; i++) node.m_lineWinTime[0].iLineWinTime[i] = i / 6 * 10 + i % 6 + 1;
        Assert.Equal(multiple, node.GetLinWinTimes(type, size));
    }

    [Theory]
    [InlineData(20000, 1)]
    [InlineData(20001, 2)]
    [InlineData(60000, 3)]
    [InlineData(0, 1)]
    public void The_first_bet_suits_the_purse(long money, int bet)
    {
        var node = new MOXA_GamePlayerNode { m_iMoney = money };
        (node.m_betPointConf.iBetLever[0], node.m_betPointConf.iBetLever[1]) = (20000, 50000);
        for (int i = 0; i < 10; i++) node.m_betPointConf.iBetPoint[i] = i + 1;
        // The bet moves up one step for each lever the money exceeds; exactly 20000 is not yet
        // above the first.
        Assert.Equal(bet, node.GetCurDefultPoint());
    }

    [Fact]
    public void Only_big_wins_that_add_up_are_kept_and_only_fifty()
    {
        var node = new MOXA_GamePlayerNode();
        Win(999, 999);
        Win(1000, 1001);
        Assert.Empty(node.m_listBigWin);
        // A win counts from 1000 times on, and only if money equals bet times multiple over 100:
        // 10000 * 1000 / 100 = 100000. Of these 51 the oldest, 1000, drops out.
        for (int times = 1000; times <= 1050; times++) Win(times, times);
        Assert.Equal((50, 1001, 1050), (node.m_listBigWin.Count, node.m_listBigWin[0].iAllWinTimes, node.m_listBigWin[^1].iAllWinTimes));
        Assert.Equal(DateTimeOffset.FromUnixTimeSeconds(node.m_listBigWin[0].iTime).UtcDateTime, world.Clock.UtcNow);

        void Win(int times, long money)
        {
            (node.m_iBetPoint, node.m_iAllWinTimes, node.m_iAllWinMoney) = (10000, times, money * 100);
            node.CheckAddBigWin();
        }
    }
}
