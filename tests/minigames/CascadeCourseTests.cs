namespace Tests;

/// The cascade as the player meets it: from the lobby's button, by taps.
public class CascadeCourseTests
{
    static RealGame InTheLobby()
    {
        var game = new RealGame();
        game.Until(() => game.World.World.FindComponent<LoginMain>() is not null, "the login's main script");
        ResLoader.LoadLobby();
        UntilLobby(game);
        return game;
    }

    static void UntilLobby(RealGame game) => game.Until(() => game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible(), "the lobby");

    static void Tap(RealGame game, Component widget)
    {
        var place = (RectTransform)widget.transform;
        var at = Camera.Main!.WorldToScreen(place.TransformPoint(new(place.rect.Center, 0)));
        game.TapAt(new(at.X, at.Y));
    }

    static MOXA_GameView View => MOXA_GameView.GetInstance()!;
    static MOXA_GamePlayerNode Node => MOXA_GamePlayerNode.GetInstance()!;

    [Fact]
    public void Three_rounds_of_the_tutorial_are_played_by_taps()
    {
        using var game = InTheLobby();
        game.Tap("LobbyPanel", "Trap");
        game.Until(() => World.Current.Scene.Name == "MOXAGuide", "the tutorial");
        game.World.Run(1);

        long purse = 20000;
        foreach (int won in new[] { 3060, 0, 1240 })
        {
            Tap(game, View.btn_start);
            Assert.True(Node.m_bPlaying);
            Assert.Equal(purse - 1000, View.m_iShowMoney);
            bool result = false;
            game.Until(() => (result |= View.m_dlgResult.gameObject.ActiveInHierarchy) && !Node.m_bPlaying || !Node.m_bPlaying, "the round's end");
            Assert.Equal(won > 0, result);
            Assert.Equal(won, Node.m_iAllWinTimes * 10);
            purse += won - 1000;
            Assert.Equal((purse, purse), (Node.m_iMoney, View.m_iShowMoney));
            if (View.isGuide()) game.World.Run(2);
        }
        Assert.Equal("", game.Errors);
    }
}
