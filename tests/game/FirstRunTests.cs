namespace Tests;

/// The way of a newcomer, by taps: splash, login, loading, lobby, and back.
public class FirstRunTests
{
    /// A panel is deaf while it comes.
    const double Arriving = 1;

    internal static void LogIn(RealGame game)
    {
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        game.World.Run(Arriving);
        game.Tap("LoginPanel", "Enter");
        game.Until(() => game.Shows("LobbyPanel") && !UILoadingWindow.Get().IsVisible(), "the lobby");
        game.World.Run(Arriving);
    }

    [Fact]
    public void Ten_rounds_leave_no_error_and_nothing_behind()
    {
        using var game = new RealGame(.05);
        (int Objects, long Bytes) first = default, last = default;
        for (int round = 1; round <= 10; round++)
        {
            LogIn(game);
            game.World.Run(9);                                  // until the scene has cleaned up after the last one
            Assert.True(game.Errors == "", game.Errors);
            game.World.ForgetLog();
            // A sound grows while it unpacks on its own thread.
            Task.WaitAll([.. game.World.World.Part<Sounds>().Playing.Select(sound => sound.SubItem.clip!.Unpacked)]);
            last = (game.World.World.FindComponents<Transform>(true).Count, GC.GetTotalMemory(true));
            if (round == 3) first = last;
            game.Tap("LobbyPanel", "Back");
            game.Until(() => !game.Shows("LobbyPanel"), "the way back");
        }
        Assert.Equal(first.Objects, last.Objects);
        Assert.True(last.Bytes - first.Bytes < 1_000_000, $"{first.Bytes} bytes grew to {last.Bytes}");
    }

    [Fact]
    public void The_settings_open_over_the_lobby_and_close_with_Escape()
    {
        using var game = new RealGame();
        LogIn(game);
        game.Tap("LobbyPanel", "Settings");
        Assert.True(game.Shows("UICommonSettingWindow"));
        game.World.World.Input.PushKey(Key.Escape, true);
        game.World.World.Input.PushKey(Key.Escape, false);
        game.Until(() => !game.Shows("UICommonSettingWindow"), "the settings to close");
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
}
