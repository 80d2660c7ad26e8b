using Peers;

namespace Tests;

/// The windows that speak before scripts are there, each where a player meets it.
public class UpdateWindowTests
{
    static void Run(string lua) => LuaManager.Need().LuaEnv.Run(lua, "test");

    /// A click on the middle of a widget that belongs to no script.
    static void Tap(RealGame game, UIBasePanel panel, string widget)
    {
        game.World.Run(1);
        var place = (RectTransform)panel.GetComponentsInChildren<Button>().First(button => button.Name == widget).transform;
        var sheet = panel.canvas!;
        Vector3 at = place.TransformPoint(new(place.rect.Center, 0));
        if (sheet.worldCamera != null) at = sheet.worldCamera.WorldToScreen(at);
        game.TapAt(new(at.X, at.Y));
        game.World.Run(1);
    }

    static string Texts(UIBasePanel panel) => string.Join(' ', panel.GetComponentsInChildren<Text>().Select(text => text.text).Where(text => text != ""));

    [Theory]
    [InlineData(null, "发现更新包:1.2.0")]
    [InlineData("更多的蟹\n更大的浪", "更多的蟹\n更大的浪")]
    public void A_newer_client_is_told_at_the_login_and_its_page_opens(string? notes, string told)
    {
        string folder = Directory.CreateTempSubdirectory("served").FullName;
        Directory.CreateDirectory(Path.Combine(folder, "desktop"));
        File.WriteAllText(Path.Combine(folder, "desktop", "version.dorv"), "1.2.0\n");
        if (notes is not null) File.WriteAllText(Path.Combine(folder, "desktop", "updateinfo.dorv"), notes);
        using var server = new ContentServer(folder);
        using var game = new RealGame();
        BuiltIn.Put("cdn", server.Url);
        var pages = new List<string>();
        Device.ShowPage = pages.Add;
        game.Until(ZERER_UICommonMsgWindow.CheckIsActive, "the message");
        var window = ZERER_UICommonMsgWindow.GetInstance()!;
        Assert.Equal($"更新提示 {told} 去更新 以后再说", Texts(window));
        Assert.Equal(window.textUpdateInfo!.preferredHeight, window.nodeScrollContent!.sizeDelta.Y);

        Tap(game, window, "Update");
        Assert.StartsWith("http://127.0.0.1:9001/client.html?timestamp=", Assert.Single(pages));
        AppSetting.clientSetting!.appWebUrl = "file:///bin/sh";
        window.OnVersionOK();
        Assert.Single(pages);
        Tap(game, window, "Later");
        Assert.False(window.IsVisible());
        Assert.True(game.Shows("LoginPanel"));
        Directory.Delete(folder, true);
    }

    /// Because of it the way out of a table leads to the login: there he learns why, and in the lobby as well.
    [Theory, InlineData(2, "以后再说"), InlineData(1, "退出游戏")]
    public void That_the_service_wants_another_client_is_told_wherever_he_is(int state, string otherwise)
    {
        const string News = "新的海域：\n一\n二\n三\n四\n五\n六";
        using var web = new WebServer();
        using var game = new RealGame(.05, web: web.Url);
        FirstRunTests.LogIn(game);
        List<string> pages = [];
        Device.ShowPage = pages.Add;
        AppSetting.clientSetting!.byInterfaceUrl = web.Url;
        web.Instead["getUpdateInfo"] = (200, $$"""{"updateState":"{{state}}","updateContent":"{{News.Replace("\n", "\\n")}}","url":"https://example.org/new","type":"0"}""");
        VersionUpdateManager.Need().GetUpdateInfo();
        foreach (string panel in new[] { "LobbyPanel", "LoginPanel" })
        {
            game.Until(() => game.Shows("UIAlertWindow"), "the notice");
            Assert.True(game.Shows(panel));
            game.World.Run(1);
            var window = UIManager.Need().FindWindow("UIAlertWindow")!;
            Assert.Equal($"更新提示 {News} 去更新 {otherwise}", Texts(window));
            Assert.All(window.GetComponentsInChildren<Text>(), text => Assert.InRange(text.preferredHeight, 0, text.rectTransform.rect.height));
            pages.Clear();
            game.Tap("UIAlertWindow", "Confirm");
            Assert.Equal(["https://example.org/new"], pages);
            game.World.Run(3);
            Assert.Equal(state == 1, game.Shows("UIAlertWindow"));
            if (state == 1 && panel == "LoginPanel")
            {
                Run("Windows.Get(LoginPanel):OnEnter()");                 // by the return key
                game.World.Run(3);
                Assert.True(game.Shows("LoginPanel") && game.Shows("UIAlertWindow"));
            }
            LorqRpgConnect.RpgExit();
            game.Until(() => game.Shows("LoginPanel"), "the login");
        }
    }

    /// He is asked to fetch it once, and may go on.
    [Fact]
    public void Who_stays_in_the_lobby_hears_of_a_newer_client()
    {
        string folder = Directory.CreateTempSubdirectory("served").FullName;
        using var server = new ContentServer(folder);
        using var game = new RealGame();
        BuiltIn.Put("cdn", server.Url);
        FirstRunTests.LogIn(game);
        Directory.CreateDirectory(Path.Combine(folder, "desktop"));
        File.WriteAllText(Path.Combine(folder, "desktop", "version.dorv"), "1.2.0\n");
        Stay();
        game.Until(ZERER_UICommonMsgWindow.CheckIsActive, "the message");
        Tap(game, ZERER_UICommonMsgWindow.GetInstance()!, "Later");
        FirstRunTests.LogIn(game);
        Stay();
        Assert.True(game.Shows("LobbyPanel"));
        Directory.Delete(folder, true);

        void Stay()
        {
            game.World.FrameLength = 1;
            game.World.Run(660);
            game.World.FrameLength = 1 / 60.0;
            game.World.Run(2);
        }
    }

    [Fact]
    public void Nobody_gets_in_without_the_agreement_where_there_is_one()
    {
        using var game = new RealGame();
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        AppSetting.clientSetting!.userAgreementUrl = "https://example.org/agreement";
        game.World.Run(1);
        game.Tap("LoginPanel", "Enter");
        game.World.Run(1);
        game.Tap("UIAlertWindow", "Cancel");
        var refused = ZERER_UIPreLoginAgreementRefuseWindow.GetInstance()!;
        Assert.True(refused.IsVisible());
        Tap(game, refused, "Again");
        Assert.True(!refused.IsVisible() && game.Shows("LoginPanel") && !game.World.World.IsQuitting);

        game.Tap("LoginPanel", "Enter");
        game.World.Run(1);
        game.Tap("UIAlertWindow", "Confirm");
        game.Until(() => game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible(), "the lobby");
        game.World.Run(1);
        game.Tap("LobbyPanel", "Back");
        game.Until(() => game.Shows("LoginPanel"), "the way back");
        FirstRunTests.LogIn(game);                                      // he is not asked again
        Assert.True(game.Errors == "", game.Errors);
    }

    [Fact]
    public void Who_refuses_for_good_leaves_the_game()
    {
        using var game = new RealGame();
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        var window = ZERER_UIPreLoginAgreementRefuseWindow.GetInstance()!;
        window.Show();
        Tap(game, window, "Leave");
        Assert.True(game.World.World.IsQuitting);
    }

    /// As after a hunt during which the content server has got newer packages, or on the way to one that is made of former ones.
    [Theory, InlineData(false), InlineData(true)]
    public void New_packages_come_with_a_bar_and_then_he_is_in_the_lobby_by_himself(bool keptFromHunt)
    {
        using var server = new ContentServer(RealGame.Served);
        using var game = new RealGame(server: server.Url);
        FirstRunTests.LogIn(game);
        if (keptFromHunt)
        {
            Miss(() => ResLoader.LoadSceneFromID(84));
            game.World.ForgetLog();
        }
        else
        {
            ForgetPackages();
            AppSetting.autoLogin = true;
            ResLoader.LoadLogin();
        }
        game.Until(ZERER_UIInstallerWindow.CheckIsActive, "the bar");
        game.World.Frame();
        Assert.StartsWith("正在同步资源，请稍后[", ZERER_UIInstallerWindow.GetInstance()!.loadingLabel!.text);
        game.Until(() => game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible(), "the lobby");
        Assert.False(AppSetting.autoLogin);
        Assert.True(game.Errors == "", game.Errors);
        if (!keptFromHunt) return;
        ResLoader.LoadSceneFromID(84);
        game.Until(() => World.Current.Scene.Name == ResLoader.loadingSceneName, "the hunt");
        Miss(ResLoader.LoadLobby);                                      // there are newer ones again
        Assert.True(AppSetting.autoLogin);
        game.Until(() => game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible(), "the lobby");
        Miss(() => ResLoader.LoadSceneFromID(84));                      // once more he would go round in a circle
        Assert.True(UICommonMsgWindow.CheckIsActive() && !AppSetting.autoLogin);
    }

    [Fact]
    public void Who_is_kept_from_the_lobby_hears_it_at_the_login()
    {
        using var server = new ContentServer(RealGame.Served);
        using var game = new RealGame(server: server.Url);
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        Miss(ResLoader.LoadLobby);
        Assert.True(UICommonMsgWindow.CheckIsActive() && !AppSetting.autoLogin);
    }

    static void ForgetPackages()
    {
        foreach (string file in Directory.GetFiles(Path.Combine(Folders.Persistent, "___Cache"))) File.Delete(file);
    }

    /// A scene of former packages, which nobody serves any more.
    static void Miss(Action load)
    {
        ForgetPackages();
        load();
        UILoadingWindow.Need().GiveUp();
    }

    [Fact]
    public void The_way_back_to_a_table_is_covered_and_shows_how_far_it_is()
    {
        var bank = new Bank(50_000);
        using var web = new WebServer();
        using var server = new GameServer(new Rules { RoomType = 84, Bank = bank, Bet = 10, Tides = true, Crowd = 8 });
        using var game = TableTests.Enter(bank, web, server);
        TableTests.SitDown(game);
        Assert.False(ZERER_UILoadPanel.CheckIsInstantiate());
        server.Restart();
        game.Until(ZERER_UILoadPanel.CheckIsActive, "the cover");
        var panel = ZERER_UILoadPanel.GetInstance()!;
        game.World.Frame();
        Assert.Contains("连接断了，正在重连……", Texts(panel));
        Assert.Contains("新月岛", Texts(panel));
        Assert.Contains(panel.txtGameTip!.text, ZERER_Config.Need().loadingTips.FindByRoomId(84)!.tips.Split('|'));
        game.Until(() => !panel.IsVisible(), "the table");
        Assert.Equal(0, panel.m_iEventID);

        panel.Show(null);
        Assert.Equal(("100%", 1, false), (panel.txtLoadPercent!.text, panel.sliderProgress!.value, panel.txtGameTip.gameObject.ActiveInHierarchy));
        panel.OnLoadPercent("", .999f);
        Assert.Equal("99%", panel.txtLoadPercent.text);
    }

    public sealed class WebView
    {
        public readonly List<string> calls = [];
        public void show(int top, int bottom, int left, int right) => calls.Add($"{top} {bottom} {left} {right}");
        public void loadUrl(string url) => calls.Add(url);
        public void close() => calls.Add("close");
    }

    [Fact]
    public void A_page_opens_inside_the_window_where_a_host_shows_it()
    {
        using var world = new PanelWorld();
        var area = new RectTransform();
        new GameObject("area", UIManager.ANCHOR, area);
        var browser = area.gameObject.AddComponent<ZERER_UIWebBrowser>(b => b.contentRectTransform = area);
        browser.Show();
        Assert.False(browser.mVisible);
        world.Forgive();
        var outside = new List<string>();
        Device.ShowPage = outside.Add;
        browser.LoadUrl("https://example.org/");
        Assert.Equal(["https://example.org/"], outside);

        var host = new WebView();
        NativeClasses.Register("WebView", host);
        area.sizeDelta = new(100000, 0);                                // beyond both sides
        browser.Show();
        browser.Show();
        browser.LoadUrl("file:///etc/passwd");
        browser.LoadUrl("https://example.org/");
        browser.Close();
        browser.Show();
        Assert.Equal(["360 360 1 1", "https://example.org/", "close", "360 360 1 1"], host.calls);
    }
}
