/*
 * Plays the debug window of the login screen in a whole running game: opening it by taps, entering
 * the code, and using its buttons and switches. Game brings up a login panel with a given code,
 * Open taps the version label and fetches the window, and Enter hands in a code. The tests then
 * compare what the window shows with what it leaves in preferences, file preferences and other
 * managers. Servers that a test needs run in the same process as the game.
 */
using Peers;

namespace Tests;

public class LoginDebugWindowTests
{
    const string Cdn = "http://127.0.0.1:9/other/";

    /// At the login of a build that has a code, or none.
    static RealGame Game(string? code = "246810")
    {
        var game = new RealGame();
        // Put in before the login panel is awaited, so the code is there by the time anything can
        // be tapped.
        BuiltIn.Put("debugCode", code);
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        game.World.Run(1);
        return game;
    }

    static ZERER_UILoginDebugWindow Open(RealGame game)
    {
        // Five taps are what opens it; the second that follows gives the window time to appear.
        for (int i = 0; i < 5; i++) game.Tap("LoginPanel", "Version");
        game.World.Run(1);
        return ZERER_UILoginDebugWindow.GetInstance()!;
    }

    /// <summary>
    /// Calls the confirm handler directly, so the code is checked without a tap on the button.
    /// </summary>
    static void Enter(ZERER_UILoginDebugWindow window, string code)
    {
        window.inputPwd!.text = code;
        window.OnPwdOK();
    }

    [Fact]
    public void The_code_opens_it_and_is_remembered_as_a_digest()
    {
        using var game = Game();
        var window = Open(game);
        Assert.True(window.IsVisible());
        // An empty and a wrong entry come first: neither may show the content, and neither may
        // keep the right code from working afterwards.
        Enter(window, "");
        Enter(window, "123456");
        Assert.False(window.content!.ActiveSelf);
        Enter(window, "246810");
        Assert.True(window.content.ActiveSelf && !window.pwdPanel!.ActiveSelf);
        Assert.DoesNotContain("246810", Preferences.User.GetString(ZERER_UILoginDebugWindow.KEY_DEBUG_PWD));
        window.OnOK();
        // No code is entered this time; what was remembered has to be enough after closing and
        // opening again.
        Assert.True(Open(game).content!.ActiveSelf);
    }

    [Fact]
    public void It_shows_the_log_records_what_is_slow_and_leads_into_a_test_room()
    {
        var bank = new Bank(50_000);
        using var web = new WebServer { Reply = bank.Answer };
        using var server = new GameServer(new Rules { RoomType = 84, Bank = bank, Tides = true });
        // Declared last and therefore disposed first, so the game is gone before the servers it
        // talks to.
        using var game = Game();
        // The game server's time moves on with the game's own, so waiting in Until drives both.
        game.World.Passed += server.Pass;
        BuiltIn.Put("testServer", web.Url);
        var window = Open(game);
        Enter(window, "246810");
        game.World.Run(1);
        Press("Log");
        Press("Profile");
        // Written after the log was switched on, since only then is something listening for it.
        Log.Info("heard");
        game.World.Run(.5);
        Assert.Contains(DebugManager.Need().logs, entry => entry.message == "heard");
        Assert.True(ProfileManager.Need().VISIBLE && ProfileManager.Need().RECORD);
        Press("Log");                                   // it shines through
        Assert.False(DebugManager.Need().VISIBLE);
        Press("TestRoom");
        GameStart? launcher = null;
        // The assignment inside the condition keeps the launcher that ended the wait, which is why
        // it can be used without a null check below.
        game.Until(() => (launcher = game.World.World.FindComponent<GameStart>()) != null, "the launcher");
        // The address is already filled in; only port, user and room are typed by the test. Room
        // 84 matches the RoomType of the server's rules.
        Assert.Equal("127.0.0.1", launcher!.ipInput.text);
        (launcher.portInput.text, launcher.userIdInput.text, launcher.roomIdInput.text) = ($"{server.Port}", "77", "84");
        launcher.imgConfirmButton.onClick.Invoke();
        // The character is looked for first, so the loading window is only asked for once the
        // player exists.
        game.Until(() => GamePlayerManager.Get()?.GetSelfCharacter() != null && !UILoadingWindow.Need().IsVisible(), "the hunter at the table");
        Assert.Equal(77, ZERER_GlobalData.m_iUserId);

        void Press(string button)
        {
            // Turns the button's place into screen pixels and taps there, so the press goes the
            // way of a real finger and whatever covers the button would catch it.
            var place = UIManager.UI_CAMERA!.WorldToScreen(TransUtil.GetChild(window.transform, button)!.Position);
            game.TapAt(new(place.X, place.Y));
        }
    }

    [Fact]
    public void A_build_without_a_code_never_opens_it()
    {
        using var game = Game("");
        for (int i = 0; i < 10; i++) game.Tap("LoginPanel", "Version");
        // Has to be asked before GetInstance, which would bring the window into being and make the
        // question pointless.
        Assert.False(ZERER_UILoginDebugWindow.CheckIsInstantiate());
        var window = ZERER_UILoginDebugWindow.GetInstance()!;
        // Shown by hand with a remembered digest that fits the entry, the window must still keep
        // its content hidden.
        Preferences.User.SetString(ZERER_UILoginDebugWindow.KEY_DEBUG_PWD, Util.MD5Service(""));
        window.Show();
        Enter(window, "");
        Assert.False(window.content!.ActiveSelf);
    }

    [Theory]
    [InlineData(false, Cdn, true, "before")]            // whoever only looks changes nothing
    [InlineData(true, Cdn, true, Cdn)]
    [InlineData(true, Cdn, false, null)]
    [InlineData(true, "", true, null)]                  // the next start needs an address
    public void Closing_it_keeps_the_choice_of_who_had_one(bool unlocked, string cdn, bool on, string? kept)
    {
        using var game = Game();
        BuiltIn.Put("debugCdn", cdn);
        // An earlier choice is stored first, so that leaving it alone, replacing it and removing
        // it can be told apart.
        FilePrefs.FileSetKeyString(FilePrefs.OVERRIDE_CDN, "before");
        var window = Open(game);
        if (unlocked) Enter(window, "246810");
        window.toggleUseDebugCDN!.isOn = on;
        window.OnOK();
        // Null stands for a key that is gone, as opposed to one that holds a text.
        Assert.Equal(kept, FilePrefs.FileHasKey(FilePrefs.OVERRIDE_CDN) ? FilePrefs.FildGetKeyString(FilePrefs.OVERRIDE_CDN) : null);
    }

    [Fact]
    public void Its_switches_are_what_others_read()
    {
        using var game = Game();
        var window = Open(game);
        Enter(window, "246810");
        // The server entry has to be in the list before the switch is thrown, because the switch
        // takes its address from there.
        AppSetting.mClientSettingList.values.Add(new ConfigClientSetting { name = "debug_android", byInterfaceUrl = "http://127.0.0.1:9/test/" });
        window.toggleCheckNextAsset!.isOn = true;
        window.toggleSwitchDebugServer2!.isOn = true;
        Assert.True(ZERER_UILoginDebugWindow.IsNextAssetMode() && UtilitySeverSelect.IsSelectDebugServer2());
        // The address on display and the one stored for others must be the same text.
        Assert.Equal(window.textCurLoggyUrl!.text, Preferences.User.GetString(UtilitySeverSelect.KEY_OVERRIDE_SERVER_URL));
        window.toggleSwitchDebugServer2.isOn = false;
        window.toggleCheckNextAsset.isOn = false;
        // Both must be off: the override is removed and not merely ignored.
        Assert.False(ZERER_UILoginDebugWindow.IsNextAssetMode() || UtilitySeverSelect.HasOverrideServerUrl());
    }

    [Fact]
    public void The_branches_are_those_that_the_server_has()
    {
        string folder = Directory.CreateTempSubdirectory("branches").FullName;
        Directory.CreateDirectory(Path.Combine(folder, "asset"));
        // Three branches are listed, but only new.crab gets a file in the asset folder below; the
        // others must not get a row.
        File.WriteAllText(Path.Combine(folder, "HotfixSetting.txt"), "tbname\tdesc\tstate\tdeadline\nnew.crab\t新蟹\t1\t\ngone\t没有了\t1\t\n../etc\tx\t1\t\n");
        using var server = new ContentServer(folder);
        using var game = Game();
        BuiltIn.Put("debugSettings", server.Url);
        AppSetting.SetCDN(server.Url);
        File.WriteAllText(Path.Combine(folder, "asset", AppSetting.GetFileSystemNameMd5WithHotfixName("new.crab")), "x");
        var window = ZERER_UILoginDebugHotfixWindow.GetInstance()!;
        // Opened twice, because a second opening must replace the rows and not add to them.
        for (int i = 0; i < 2; i++)
        {
            window.Hide();
            game.World.Run(1);
            window.Show();
            // Two rows are expected: the first stands for no branch, the second for new.crab, the
            // only one with a catalog.
            game.Until(() => Rows().Count(row => row.mCatalogFound) == 1 && Rows().Length == 2, "the branches");
        }
        Rows()[1].OnSelectThis();
        Assert.Equal("new.crab", FilePrefs.FildGetKeyString(FilePrefs.HOTFIX_NAME));
        // Choosing the first row removes the stored name and takes the mark off the other row.
        Rows()[0].OnSelectThis();
        Assert.False(FilePrefs.FileHasKey(FilePrefs.HOTFIX_NAME) || Rows()[1].selectedSprite!.ActiveSelf);
        Directory.Delete(folder, true);

        ZERER_UILoginDebugHotfixItem[] Rows() => [.. window.slotHotfixRoot!.GetComponentsInChildren<ZERER_UILoginDebugHotfixItem>()];
    }
}
