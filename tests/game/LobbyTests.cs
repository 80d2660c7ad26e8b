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

    [Fact]
    public void The_hunter_on_the_pier_and_his_companion_have_one_shadow_each_at_every_quality()
    {
        using var game = new RealGame();
        FirstRunTests.LogIn(game);
        foreach (var (quality, thrown) in new[] { (EQualitySetting.middle, "hero_1"), (EQualitySetting.low, "Shade"), (EQualitySetting.high, "hero_1") })
        {
            AppSetting.SetQualitySetting(quality, false);
            game.World.Frame();
            var shadows = World.Current.Part<Drawing>().Records.Where(r => r.Object is "hero_1" or "Shade" or "pet_1" && r.Pass.Contains("Shadow"));
            Assert.Equal([thrown, "pet_1"], shadows.Select(r => r.Object).Order(StringComparer.Ordinal));
        }
    }

    [Fact]
    public void The_hunter_turns_under_a_finger_and_back_to_show_what_he_has_put_on()
    {
        using var web = new Peers.WebServer();
        var bank = new Peers.Bank(50_000);
        using var game = TableTests.Enter(bank, web);
        bank.Of(ZERER_GlobalData.m_iUserId).Own(Peers.Sort.Hero, 2, 1);
        var hero = game.World.World.FindComponent<DisplayActorModel>()!;
        var stood = hero.transform.LocalRotation;
        var input = game.World.World.Input;
        game.World.Run(1);
        foreach (var (kind, x) in new[] { (InputKind.PointerDown, 560), (InputKind.PointerMove, 640), (InputKind.PointerMove, 720), (InputKind.PointerUp, 720) })
        {
            input.PushPointer(kind, new(x, 300));
            game.World.Frame();
        }
        Assert.InRange(Quaternion.Dot(hero.transform.LocalRotation, stood), 0, .99f);

        LuaManager.Need().LuaEnv.Run("ZERER_HttpMediator.AskAccount()", "test");
        game.World.Run(1);
        LuaManager.Need().LuaEnv.Run("Windows.Show(UIBagWindow):Choose({ id = 2 })", "test");
        game.World.Run(1);
        game.Tap("UIBagWindow", "Take");
        hero = game.World.World.FindComponent<DisplayActorModel>()!;
        Assert.Equal("hero_2", hero.Name);
        Assert.True(hero.appearEffObj.ActiveInHierarchy);
        Assert.Equal("", game.Errors);
    }

    [Fact]
    public void Who_goes_on_while_the_curtain_still_lifts_gets_there()
    {
        using var game = new RealGame();
        game.Until(() => game.World.World.FindComponent<LoginMain>() is not null, "the login's main script");
        ResLoader.LoadLobby();
        var veil = UILoadingWindow.Need().GetComponent<CanvasGroup>()!;
        game.Until(() => game.Shows("LobbyPanel") && veil.alpha < .2f, "the end of the curtain's lift");
        var former = World.Current.Scene;
        ResLoader.LoadLobby();
        game.Until(() => !ReferenceEquals(World.Current.Scene, former) && game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible(), "the lobby once more");
        Assert.Equal("", game.Errors);
    }

    [Fact]
    public void A_guest_whose_name_can_not_be_kept_hears_it_before_he_owns_anything()
    {
        using var web = new Peers.WebServer();
        using var game = new RealGame(web: web.Url);
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        Directory.CreateDirectory(Path.Combine(Folders.Persistent, "preferences.json.new"));            // as good as a full disk
        game.World.Run(1);
        game.Tap("LoginPanel", "Enter");
        game.Until(() => game.Shows("UIAlertWindow"), "word of it");
        Assert.False(game.Shows("LobbyPanel"));
        game.World.Run(1);
        game.Tap("UIAlertWindow", "Close");
        game.Until(() => game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible(), "the pier");
        game.World.Run(1);
        game.Tap("LobbyPanel", "Back");
        game.Until(() => game.Shows("LoginPanel"), "the way back");
        game.World.Run(1);
        game.Tap("LoginPanel", "Enter");
        game.Until(() => game.Shows("LobbyPanel"), "the same guest, who knows it");
    }

    [Fact]
    public void Two_games_on_one_machine_have_the_same_guest()
    {
        using var web = new Peers.WebServer();
        using var game = new RealGame(web: web.Url);
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        using (var other = new Preferences(Path.Combine(Folders.Persistent, "preferences.json"))) other.SetString("GuestName", "阿海00001");
        game.World.Run(1);
        game.Tap("LoginPanel", "Enter");
        game.Until(() => game.Shows("LobbyPanel"), "the pier");
        Assert.Equal("阿海00001", Preferences.User.GetString("GuestName"));
    }

    [Theory]
    [InlineData("UITipWindow", "LuaGlobalFunc:ShowTip('')")]
    [InlineData("UIAlertWindow", "Client.ZERER_LuaUIAlertPanel.GetInstance():ShowMessageOneButton('', '', function() end)")]
    public void What_he_is_told_lies_over_the_curtain_also_where_he_was_being_told_something(string window, string tell)
    {
        using var game = new RealGame();
        FirstRunTests.LogIn(game);
        game.Until(() => !UILoadingWindow.Need().IsVisible(), "the pier");
        Say();
        Assert.False(IsAbove());
        UILoadingWindow.Need().ShowInstant();
        Say();
        Assert.True(IsAbove());

        void Say() => LuaManager.Need().LuaEnv.Run(tell, "test");
        bool IsAbove() => RealGame.Ask($"Windows.Get({window}).this.canvas.worldCamera == nil") is true;
    }

    [Fact]
    public void Who_came_while_the_service_was_away_sails_as_himself_or_not_at_all()
    {
        using var web = new Peers.WebServer { Reply = new Peers.Bank(50_000).Answer };
        web.Instead["getUpdateInfo"] = (500, "");
        using var game = new RealGame(web: web.Url);
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        game.World.Run(1);
        game.Tap("LoginPanel", "Enter");
        game.Until(() => game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible(), "the pier");
        game.World.Until(() => !game.Shows("UITipWindow"), "quiet", 30);
        game.Tap("LobbyPanel", "Start");
        game.Until(() => game.Shows("UITipWindow"), "the reason");
        Assert.True(game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible());

        web.Instead.Clear();
        game.World.Run(1);
        game.Tap("LobbyPanel", "Start");
        game.Until(() => GDUtil.myPlayerNode?.m_iCurGoldNum == 50_000, "his own gold");
        Assert.True(game.Shows("LobbyPanel"));
    }

    [Fact]
    public void The_escape_key_means_what_lies_in_front()
    {
        using var game = new RealGame();
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        game.World.Run(1);

        game.Tap("LoginPanel", "Account");
        var field = (InputField)EventSystem.Current!.currentSelected!.GetComponent<InputField>()!;
        Assert.True(field.isFocused);
        game.Escape();                                                // ends the writing, and no more
        Assert.False(field.isFocused || game.Shows("UICommonSettingWindow"));
        game.Escape();
        Assert.True(game.Shows("UICommonSettingWindow"));

        string answer = "";
        ZERER_LuaUIAlertPanel.GetInstance().ShowMessageTwoButton("?", "yes", () => answer += "yes", "no", () => answer += "no");
        game.World.Run(.5);
        game.Escape();
        Assert.Equal("no", answer);
        Assert.True(!game.Shows("UIAlertWindow") && game.Shows("UICommonSettingWindow"));
        game.Escape();
        Assert.False(game.Shows("UICommonSettingWindow"));

        UILoadingWindow.Need().ShowInstant();
        game.Escape();
        Assert.False(game.Shows("UICommonSettingWindow"));
        Assert.Equal("", game.Errors);
    }

    static RealGame InLobby()
    {
        var game = new RealGame();
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        ToLobby(game);
        return game;
    }

    static void ToLobby(RealGame game)
    {
        ResLoader.LoadLobby();
        game.Until(() => game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible(), "the lobby");
    }

    /// The scenes that come until all is quiet.
    static string Scenes(RealGame game)
    {
        var scenes = new List<Scene> { World.Current.Scene };
        for (int quiet = 0; quiet < 100; quiet++, Thread.Sleep(2))
        {
            game.World.Frame();
            if (World.Current.ComingScene != World.Current.Scene.Name || UILoadingWindow.Get()?.IsVisible() != false) quiet = 0;
            if (!ReferenceEquals(World.Current.Scene, scenes[^1])) scenes.Add(World.Current.Scene);
        }
        return string.Join(' ', scenes.Skip(1).Select(s => s.Name));
    }

    /// Logged out while a hunt is loading: at whatever moment, he stays at the login.
    [Fact]
    public void Who_is_sent_to_the_login_stays_there()
    {
        using var game = InLobby();
        for (int frames = 4; frames < 16; frames++)
        {
            ResLoader.LoadSceneFromID(84);
            game.World.Frames(frames);
            ResLoader.LoadLogin();
            string scenes = Scenes(game);
            Assert.True(scenes.EndsWith("ZERER_NewLogin", StringComparison.Ordinal), $"after {frames} frames: {scenes}");
            ToLobby(game);
        }
    }

    /// The service has taken his login back while the way to the lobby was open already.
    [Fact]
    public void Who_is_sent_back_to_the_login_from_there_stays_there_too()
    {
        using var game = new RealGame();
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        for (int frames = 0; frames < 12; frames++)
        {
            ResLoader.LoadLobby();
            game.World.Frames(frames);
            ResLoader.LoadLogin();
            string scenes = Scenes(game);
            Assert.True(scenes is "" or "ZERER_NewLogin" || scenes.EndsWith(" ZERER_NewLogin", StringComparison.Ordinal), $"after {frames} frames: {scenes}");
            Assert.True(game.Shows("LoginPanel") && !UILoadingWindow.Need().IsVisible());
        }
        FirstRunTests.LogIn(game);
        Assert.Equal("", game.Errors);
    }

    /// The player leaves the table, and its server sends him away, too.
    [Fact]
    public void A_scene_that_two_ask_for_comes_once()
    {
        using var game = InLobby();
        for (int frames = 0; frames < 12; frames++)
        {
            ResLoader.LoadLogin();
            game.Until(() => game.Shows("LoginPanel"), "the login");
            ResLoader.LoadLobby();
            game.World.Frames(frames);
            ResLoader.LoadLobby();
            string scenes = Scenes(game);
            Assert.True(scenes == "ZERER_Lobby", $"after {frames} frames: {scenes}");
        }
    }
}
