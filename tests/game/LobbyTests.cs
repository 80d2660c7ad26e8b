namespace Tests;

public class LobbyTests
{
    [Fact]
    public void The_lobby_opens_with_the_hero_on_its_deck()
    {
        using var game = new RealGame();
        game.Until(() => game.World.World.FindComponent<LoginMain>() is not null, "the login's main script");
        ResLoader.LoadSceneAsync("ZERER_Lobby");
        DisplayActorModel? hero = null;
        game.Until(() => (hero = game.World.World.FindComponent<DisplayActorModel>()) is not null, "the lobby's hero");
        game.World.Run(1);
        Assert.Equal(0, hero!.transform.Position.Y, 0.001f);
        Assert.Equal("Appear", hero.animator.CurrentState.Name);
        Assert.Equal("", game.Errors);
    }
}
