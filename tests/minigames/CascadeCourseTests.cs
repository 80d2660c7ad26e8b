namespace Tests;

/// The cascade as the player meets it: from the lobby's button, by taps.
public class CascadeCourseTests
{
    static RealGame InTheLobby()
    {
        var game = new RealGame();
        game.Until(() => game.World.World.FindComponent<LoginMain>() is not null, "the login's main script");
        ResLoader.LoadLobby();
        game.Until(() => game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible(), "the lobby");
        return game;
    }

    static void Tap(RealGame game, Component widget)
    {
        var place = (RectTransform)widget.transform;
        var at = Camera.Main!.WorldToScreen(place.TransformPoint(new(place.rect.Center, 0)));
        game.TapAt(new(at.X, at.Y));
    }

    [Fact]
    public void The_lobbys_button_leads_into_the_tutorial()
    {
        using var game = InTheLobby();
        game.Tap("LobbyPanel", "Trap");
        game.Until(() => World.Current.Scene.Name == "MOXAGuide", "the tutorial");
        game.World.Run(2);
        Assert.Equal("", game.Errors);
        Tap(game, MOXA_GameView.GetInstance()!.btn_start);
    }
}
