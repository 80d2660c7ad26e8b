namespace Tests;

public class FirstRunTests
{
    [Fact]
    public void The_login_scene_comes_up()
    {
        using var game = new RealGame();
        game.Until(() => game.World.World.FindComponent<LoginMain>() is not null, "the login's main script");
        game.World.Frames(60);
    }
}
