namespace Tests;

/// The hunt that needs no server.
public class TutorialTests
{
    [Fact]
    public void The_scene_comes_up_from_the_login_panel_with_the_hunter_and_four_crabs()
    {
        using var game = new RealGame();
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        game.World.Run(1);
        game.Tap("LoginPanel", "Guide");
        game.Until(() => LevelStartor.CheckInstance() && GamePlayerManager.Get()?.GetSelfCharacter() != null && GameMonsterManager.Need().m_lisMonsters.Count == 4, "the hunter and his game");
        Assert.Equal([90, 180, 270, 360], GameMonsterManager.Need().m_lisMonsters.Select(monster => monster.m_iNowHp).Order());
        Assert.True(game.Errors == "", game.Errors);
    }
}
