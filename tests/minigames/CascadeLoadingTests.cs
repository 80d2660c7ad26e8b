namespace Tests;

public class CascadeLoadingTests
{
    [Fact]
    public void A_scene_that_is_not_to_be_had_leaves_the_player_where_he_was()
    {
        using var game = new RealGame();
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        Load("Nowhere");
        game.Until(() => UICommonMsgWindow.CheckIsActive(), "the message");
        Assert.False(MOXA_UILoadRoot.CheckIsInstantiate());
        Assert.True(game.Shows("LoginPanel"));
        UICommonMsgWindow.GetInstance()!.Hide();

        Load("MOXAGuide");
        Assert.Contains("加载中", MOXA_UILoadRoot.GetInstance()!.lb_progress!.text);
        game.Until(() => World.Current.Scene.Name == "MOXAGuide", "the scene");
        game.World.Run(1);
        Assert.Contains(game.World.LogEntries, e => e.Message == "Scene load finished:MOXAGuide");

        void Load(string scene)
        {
            MOXA_UILoadRoot.GetInstance()!.SetSceneName(scene);
            MOXA_UILoadRoot.GetInstance()!.Show();
            game.World.Frames(3);
        }
    }
}
