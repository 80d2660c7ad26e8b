using Peers;

namespace Tests;

public class CascadeEveningTests
{
    const int Rounds = 500;

    static MOXA_GamePlayerNode Node => CascadeGame.Node;
    static MOXA_GameView View => CascadeGame.View;

    [Fact]
    public void Five_hundred_rounds_end_with_the_servers_purse_and_leave_nothing_behind()
    {
        using var cascade = new CascadeGame(seed: 3);
        cascade.UntilReady();
        // Made when they are first needed, and kept; so are the lights of the cells.
        MOXA_FreeSpinStartPanel.GetInstance();
        MOXA_FreeSpinEndPanel.GetInstance();
        MOXA_BetGuidePanel.GetInstance();
        int played = 0, free = 0;
        ((CascadeServer)cascade.Server).Played += round =>
        {
            played++;
            if (round.IsFree) free++;
        };

        View.OnBtnGua();
        var timers = new List<int>();
        for (int level = 1; played < Rounds || !View.IsFree; level = Node.m_iCurLevel)
        {
            if (played >= Rounds && Node.m_bGuaJi) View.OnBtnCancleGua();
            cascade.World.Frame();
            if (!View.btn_start.isEnabled && !Node.m_bPlaying) Thread.Sleep(1);            // the server answers in its own time
            if (level == 2 && Node.m_iCurLevel == 3) LightAllCells();
            if (level != 3 || Node.m_iCurLevel != 1) continue;
            // The chest is behind us, and all is as it was at the beginning.
            cascade.Game.Until(() => View.IsFree, "the first level");
            cascade.Game.Weigh();
            timers.Add(TimerManager.Need().GetAllEventID().Length);
        }
        Assert.Equal("", cascade.Game.Errors);
        Assert.True(free > 0, "no free round");
        Assert.True(timers.Count >= 4, $"{timers.Count} chests");
        Assert.Single(timers.Skip(1).Distinct());
        cascade.Game.AssertNothingWasLeftBehind();
        Assert.Equal(cascade.Purse, Node.m_iMoney + Node.m_iFreeSpinGoldNum);
        Assert.Equal(MOXA_GameView.GetGoldNumString(Node.m_iMoney, "，"), View.money_num.text);
    }

    static void LightAllCells()
    {
        var grid = View.m_scriptWdtStone;
        for (int cell = 0; cell < 36; cell++) grid.ShowHighStoneBg(cell / 6, cell % 6, true);
        grid.RemoveAllHighStoneBg();
    }
}
