namespace Tests;

/// The way of a newcomer, by taps: splash, login, loading, lobby, and back.
public class FirstRunTests
{
    /// A panel is deaf while it comes.
    const double Arriving = 1;

    const string TheUsual = "http://127.0.0.1:9001/";

    internal static void LogIn(RealGame game)
    {
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        game.World.Run(Arriving);
        if (CenterServerManage.m_urlWebUrl == TheUsual) CenterServerManage.m_urlWebUrl = "http://127.0.0.1:9/";      // not that of somebody who plays on this machine
        game.Tap("LoginPanel", "Enter");
        game.Until(() => game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible(), "the lobby");
        game.World.Run(Arriving);
    }

    [Fact]
    public void Ten_rounds_leave_no_error_and_nothing_behind()
    {
        using var game = new RealGame(.05);
        for (int round = 1; round <= 10; round++)
        {
            LogIn(game);
            game.World.Run(9);                                  // until the scene has cleaned up after the last one
            game.Weigh();
            game.Tap("LobbyPanel", "Back");
            game.Until(() => !game.Shows("LobbyPanel"), "the way back");
        }
        game.AssertNothingWasLeftBehind();
    }

    [Fact]
    public void The_settings_open_over_the_lobby_and_close_with_Escape()
    {
        using var game = new RealGame();
        LogIn(game);
        game.Tap("LobbyPanel", "Settings");
        Assert.True(game.Shows("UICommonSettingWindow"));
        game.World.Run(Arriving);
        game.Tap("LobbyPanel", "Back");                         // behind the window nothing can be clicked
        game.World.Run(Arriving);
        Assert.True(game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible());
        game.Tap("UICommonSettingWindow", "Whole");
        Assert.True(game.World.World.Display.FullScreen);
        game.Tap("UICommonSettingWindow", "Framed");
        Assert.False(game.World.World.Display.FullScreen);
        foreach (var (answer, ends) in new[] { ("Cancel", false), ("Confirm", true) })
        {
            game.Tap("UICommonSettingWindow", "Quit");
            game.World.Run(Arriving);
            game.Tap("UIAlertWindow", answer);
            game.World.Run(Arriving);
            Assert.Equal(ends, game.World.World.IsQuitting);
        }
        game.Escape();
        Assert.False(game.Shows("UICommonSettingWindow"));
        Assert.True(game.Errors == "", game.Errors);
    }

    [Fact]
    public void The_same_in_the_real_window_with_real_clicks()
    {
        using var game = new RealGame(window: true);
        LogIn(game);
        var picture = game.World.World.Part<Drawing>().ReadScreen()!;
        int colours = System.Runtime.InteropServices.MemoryMarshal.Cast<byte, int>(picture.Pixels).ToArray().Distinct().Count();
        Assert.True(colours > 1000, $"the lobby shows {colours} colours");
        game.Tap("LobbyPanel", "Back");
        game.Until(() => game.Shows("LoginPanel"), "the way back");
        Assert.True(game.Errors == "", game.Errors);
    }

    [Fact]
    public void Messages_lie_over_the_loading_window_and_wait_for_their_answer()
    {
        using var game = new RealGame();
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        UIManager.Need().FindWindow("LoginPanel")!.HideInstant();            // between two scenes there are no panels
        UILoadingWindow.Need().ShowInstant();
        var message = UICommonMsgWindow.GetInstance()!;
        message.maskFlag = 1;
        message.ShowMsgInfo("请求超时,请检查网络并重试");
        game.World.Run(Arriving);
        game.World.World.Input.PushKey(Key.Escape, true);
        game.World.World.Input.PushKey(Key.Escape, false);
        game.World.Run(Arriving);
        Assert.True(message.IsVisible() && UICommonMaskWindow.CheckIsActive());

        var hits = new List<RaycastResult>();
        var display = game.World.World.Display;
        EventSystem.Current!.RaycastAll(new() { position = new(display.Width / 2, display.Height / 2) }, hits);
        Assert.True(hits[0].gameObject!.transform.IsChildOf(message.transform));
        message.OnOK();
        Assert.False(UILoadingWindow.Need().IsVisible());
    }
}
