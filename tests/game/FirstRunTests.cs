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
    public void A_picture_that_the_device_is_too_slow_for_gets_plainer_until_the_player_chooses()
    {
        const double Long = 21;
        using var game = new RealGame();
        LogIn(game);
        game.World.Frame(30);                                   // somebody has stopped the client, and lets it go on
        game.World.Run(6);
        game.World.FrameLength = .05;
        game.World.Run(6);
        UILoadingWindow.Need().ShowInstant();                   // whatever is being loaded costs pictures anywhere
        game.World.Run(Long);
        Assert.True(AppSetting.IsCurrentQualitySettingMiddle());
        UILoadingWindow.Need().HideInstant();
        game.World.Run(Long);
        Assert.Equal((true, true), (AppSetting.IsCurrentQualitySettingLow(), game.Shows("UITipWindow")));
        game.Tap("LobbyPanel", "Settings");
        game.World.Run(Arriving);
        game.Tap("UICommonSettingWindow", "High");
        game.World.Run(Long);
        game.Tap("UICommonSettingWindow", "ToLogin");
        game.Until(() => game.Shows("LoginPanel"), "the login, which starts the client anew");
        game.World.Run(Long);
        Assert.True(AppSetting.IsCurrentQualitySettingHigh());
        Assert.True(game.Errors == "", game.Errors);
    }

    [Fact]
    public void Who_has_chosen_his_picture_in_an_older_client_keeps_it()
    {
        using var game = new RealGame(.05);
        FilePrefs.FileSetKeyInt("QualitySetting", (int)EQualitySetting.high);
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        game.World.Run(21);
        Assert.True(AppSetting.IsCurrentQualitySettingHigh());
        Assert.True(game.Errors == "", game.Errors);
    }

    [Fact]
    public void Everybody_who_plays_on_this_device_finds_his_name_until_he_is_forgotten()
    {
        using var game = new RealGame();
        ChannelStandIn.Register();
        Preferences.User.SetString("QUMOAccountNameList", "小鱼;a;b;c;d;阿海;");
        Preferences.User.SetString("QUMOSelectedAccountName", "小鱼");
        Preferences.User.SetString("阿海-login:accountPwd", "salt");
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        game.World.Run(Arriving);
        Assert.Equal("小鱼 ", Form());
        game.Tap("LoginPanel", "Others");
        game.Escape();
        Assert.Equal((false, false), (IsThere("Known"), game.Shows("UICommonSettingWindow")));
        game.Tap("LoginPanel", "Others");
        game.Tap("LoginPanel", "Password");
        Assert.Equal(true, RealGame.Ask("Windows.Get(LoginPanel).m_comps.Password.isFocused"));        // the list is not in the way
        ((ScrollView)RealGame.Ask("Windows.Get(LoginPanel).m_comps.Names")!).verticalNormalizedPosition = 0;
        game.World.Run(Arriving);
        CampTests.TapCell(game, "LoginPanel", "阿海");
        game.Tap("LoginPanel", "Channel");                      // twice, and it is there by now
        game.World.Run(Arriving);
        Assert.Equal(("阿海 salt", false), (Form(), game.Shows("UITipWindow")));
        game.Tap("LoginPanel", "Others");
        Forget("阿海", "Cancel");                               // his finger slipped
        Assert.Equal("阿海 salt", Form());
        Forget("阿海", "Confirm");
        Assert.Equal((" ", "小鱼;a;b;c;d;"), (Form(), Preferences.User.GetString("QUMOAccountNameList")));
        foreach (string name in new[] { "小鱼", "a", "b", "c", "d" }) Forget(name, "Confirm");
        Assert.Equal((false, false), (IsThere("Known"), IsThere("Others")));
        Assert.True(game.Errors == "", game.Errors);

        void Forget(string name, string answer)
        {
            CampTests.TapCell(game, "LoginPanel", name, "Forget");
            game.World.Run(Arriving);
            game.Tap("UIAlertWindow", answer);
            game.World.Run(Arriving);
        }
        static string Form() => $"{RealGame.Ask("Windows.Get(LoginPanel).m_comps.Account.text .. ' ' .. Windows.Get(LoginPanel).m_comps.Password.text")}";
        static bool IsThere(string widget) => RealGame.Ask($"Windows.Get(LoginPanel).m_comps.{widget}.gameObject.ActiveSelf") is true;
    }

    [Fact]
    public void The_mouse_clicks_where_its_tip_is()
    {
        using var game = new RealGame();
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        var mouse = CursorManager.Need().platform_PC_Cursor!;
        int top = (mouse.Height - 1) * mouse.Width;
        int[] tip = [.. Enumerable.Range(0, mouse.Width).Where(x => mouse.Pixels[(top + x) * 4 + 3] > 127)];
        Assert.Contains(12, tip);
        Assert.InRange(tip.Length, 1, 3);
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
