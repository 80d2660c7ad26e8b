using Peers;

namespace Tests;

public class CascadeWireTests
{
    [Fact]
    public void A_round_is_played()
    {
        using var cascade = new CascadeGame();
        cascade.UntilReady();
        Assert.Equal(cascade.Purse, CascadeGame.Node.m_iMoney);
        CascadeServer.Round? played = null;
        ((CascadeServer)cascade.Server).Played += round => played = round;
        cascade.World.Run(3);
        CascadeGame.View.OnBtnStart();
        cascade.Game.Until(() => played != null && CascadeGame.Node.m_bPlaying, "the round");
        cascade.UntilReady();
        Assert.Equal(cascade.Purse, CascadeGame.Node.m_iMoney);
        Assert.Equal("", cascade.Game.Errors);
    }
}
