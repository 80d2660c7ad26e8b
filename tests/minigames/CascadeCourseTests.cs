/*
 * Plays the mini-game in the whole running game, from lobby through tutorial to the server and
 * back, mostly by taps at screen positions. Tests of the tutorial alone start in the lobby without
 * logging in; those that need money or a server log in and point the game at a local
 * CascadeServer, which shares its Bank with the assertions. HavePlayed decides where the lobby's
 * button leads, so it must be called before the button is tapped and after the user is known.
 * Progress is awaited with Until on visible state, and game.Errors is usually checked last.
 */
using Peers;

namespace Tests;

/// The cascade as the player meets it: from the lobby's button, by taps.
public class CascadeCourseTests
{
    static RealGame InTheLobby(double frame = 1 / 60.0, bool window = false)
    {
        var game = new RealGame(frame, window: window);
        // The lobby is loaded past the login here, which can only be done once the login's main
        // script is up.
        game.Until(() => game.World.World.FindComponent<LoginMain>() is not null, "the login's main script");
        ResLoader.LoadLobby();
        UntilLobby(game);
        return game;
    }

    static RealGame LogIn(Bank bank, WebServer web, CascadeServer server)
    {
        var game = TableTests.Enter(bank, web);
        // Room 262 is the trap. Its port must be changed before the lobby's button is tapped, or
        // the client would call the port from its table.
        ZERER_Config.Need().gameServerPortList.values.Find(row => row.roomId == 262)!.port = (uint)server.Port;
        game.Until(() => !UICommonHttpMsgWaitWindow.CheckIsActive(), "what he owns");       // until then no click counts
        return game;
    }

    /// Who knows the trap goes straight to its server.
    static RealGame EnterTrap(Bank bank, WebServer web, CascadeServer server)
    {
        var game = LogIn(bank, web, server);
        // Three rounds are the whole tutorial; with 3 on record the button leads to the server.
        HavePlayed(3);
        game.Tap("LobbyPanel", "Trap");
        game.Until(() => ZERER_GlobalData.IsMOXA() && View.gameObject.ActiveInHierarchy, "the server's first word");
        game.World.Run(.5);
        return game;
    }

    /// The tutorial is over.
    static void HearWhoseMoneyItIs(RealGame game)
    {
        game.Until(() => Box != null, "a word about his money");
        Assert.Contains("你自己的金币", Box.m_lbTxt!.text);
        Tap(game, Box.m_btnOk!);
        // The answered box goes at the end of the frame; without this step Box could still find
        // it.
        game.World.Frame();
    }

    /// <summary>
    /// The lobby may be up while the loading window still covers it and takes the taps, so both are
    /// asked.
    /// </summary>
    internal static void UntilLobby(RealGame game) => game.Until(() => game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible(), "the lobby");

    /// <summary>
    /// Taps the screen where the widget's middle is, not the widget itself. Whatever lies on top
    /// gets the tap, which is what lets tests show that a covered button is out of reach.
    /// </summary>
    internal static void Tap(RealGame game, Component widget)
    {
        var place = (RectTransform)widget.transform;
        var at = Camera.Main!.WorldToScreen(place.TransformPoint(new(place.rect.Center, 0)));
        game.TapAt(new(at.X, at.Y));
    }

    static MOXA_GameView View => MOXA_GameView.GetInstance()!;
    static MOXA_GamePlayerNode Node => MOXA_GamePlayerNode.GetInstance()!;

    /// <summary>
    /// The key holds agent and user id, so a call before the login would write the count for
    /// somebody else.
    /// </summary>
    internal static void HavePlayed(int rounds) => PlayerPrefsUtil.SetPersistentInt($"MOXA_GuideCount{Util.GetAgentId()}{ZERER_GlobalData.m_iUserId}", rounds);

    static void EnterTutorial(RealGame game)
    {
        UntilLobby(game);                                       // its curtain takes taps, too
        game.Tap("LobbyPanel", "Trap");
        game.Until(() => World.Current.Scene.Name == "MOXAGuide", "the tutorial");
        game.World.Run(1);
    }

    /// <summary>
    /// The second number is how many rounds count as played already; with 2 only the last round
    /// remains.
    /// </summary>
    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 2)]       // its last round, in the real window with real clicks
    public void The_tutorial_is_played_by_taps_and_leads_back_without_a_server(bool window, int played)
    {
        using var game = InTheLobby(window ? .05 : 1 / 60.0, window);
        HavePlayed(played);
        EnterTutorial(game);

        // The tutorial's purse starts at 20000 however many rounds are on record, and each round
        // costs 1000. Played in full it goes 22060, 21060, 21300; the last round alone ends at
        // 20240.
        long purse = 20000;
        foreach (int won in new[] { 3060, 0, 1240 }.Skip(played))
        {
            Tap(game, View.btn_start);
            Assert.True(Node.m_bPlaying);
            // The stake leaves the shown money at once, before the round has a result.
            Assert.Equal(purse - 1000, View.m_iShowMoney);
            bool result = false;
            // The condition comes down to the round being over; the first half is there to note at
            // each look whether the result window was ever open, since it may be gone by the end.
            game.Until(() => (result |= View.m_dlgResult.gameObject.ActiveInHierarchy) && !Node.m_bPlaying || !Node.m_bPlaying, "the round's end");
            Assert.Equal(won > 0, result);
            // A multiple is in hundredths of the stake, so 306 times at 1000 is 3060.
            Assert.Equal(won, Node.m_iAllWinTimes * 10);
            purse += won - 1000;
            Assert.Equal((purse, purse), (Node.m_iMoney, View.m_iShowMoney));
            // While the tutorial goes on, the next round needs a moment before its button can be
            // pressed.
            if (View.isGuide()) game.World.Run(2);
        }

        game.Until(() => Box != null, "a word about servers");
        game.World.Run(.5);
        Assert.Contains("学会了", Box.m_lbTxt!.text);
        Tap(game, Box.m_btnOk!);
        UntilLobby(game);
        EnterTutorial(game);                                    // who has no server plays it again
        game.Escape();
        UntilLobby(game);
        Assert.Equal("", game.Errors);
    }

    [Fact]
    public void Escape_closes_what_lies_open_in_the_trap_and_then_lays_the_settings_over_it()
    {
        var bank = new Bank(50_000);
        using var web = new WebServer();
        using var server = new CascadeServer(bank, seed: 3);
        using var game = EnterTrap(bank, web, server);
        // The second halves are functions because most of these windows exist only after the tap.
        foreach (var (button, open) in new (UIButton, Func<bool>)[]
        {
            (View.btn_quit, () => Box != null), (View.btn_big_win, () => MOXA_DlgBigWin.g_dlgBigWin != null),
            (View.btn_help, () => MOXA_HelpPanel.GetInstance()!.gameObject.ActiveInHierarchy), (View.m_scrpBetMoneyList.btn_open!, () => View.m_scrpBetMoneyList.bOpen),
        })
        {
            Tap(game, button);
            Assert.True(open(), button.Name);
            game.Escape();
            // One press of escape closes one thing. The settings must not appear along with it,
            // only at the next press, when nothing else is open.
            Assert.False(open() || game.Shows("UICommonSettingWindow"), button.Name);
        }
        game.Escape();
        Assert.True(game.Shows("UICommonSettingWindow") && UICommonMaskWindow.CheckIsActive());
        // The start button lies below the settings, so this tap must not begin a round.
        Tap(game, View.btn_start);
        Assert.False(Node.m_bPlaying);
        game.Escape();
        Assert.False(game.Shows("UICommonSettingWindow"));
        Assert.Equal("", game.Errors);
    }

    /// The way on begins half a second after the last round. Who is faster gets where he wants.
    [Theory]
    [InlineData(.05)]
    [InlineData(.2)]
    public void Who_leaves_at_the_tutorials_end_comes_to_the_lobby_and_stays(double after)
    {
        using var game = InTheLobby(.05);
        HavePlayed(2);
        EnterTutorial(game);
        Tap(game, View.btn_start);
        game.Until(() => !Node.m_bPlaying, "the last round's end");
        game.World.Run(after);
        Tap(game, MOXA_GoLobby.GetInstance()!.OnClickEnter);
        UntilLobby(game);
        // Longer than the half second after which the tutorial would go on by itself; if that step
        // were still pending, it would pull the player out of the lobby here.
        game.World.Run(3);
        Assert.True(ZERER_GlobalData.IsLobby());
        Assert.Equal("", game.Errors);
    }

    [Fact]
    public void Who_does_not_get_away_from_the_tutorial_may_try_again()
    {
        using var game = InTheLobby(.05);
        EnterTutorial(game);
        Tap(game, MOXA_GoLobby.GetInstance()!.OnClickEnter);
        Assert.True(UILoadingWindow.Need().IsVisible());
        // Stands for a load that fails: the curtain goes, the player is told why, and the button
        // must work a second time.
        UILoadingWindow.Need().GiveUp();
        game.Until(() => Box != null, "why");
        Assert.Contains("网络错误", Box.m_lbTxt!.text);
        Tap(game, Box.m_btnOk!);
        game.World.Run(1);
        Tap(game, MOXA_GoLobby.GetInstance()!.OnClickEnter);
        UntilLobby(game);
    }

    [Fact]
    public void Coming_and_going_leaves_nothing_behind()
    {
        using var game = InTheLobby(.05);
        for (int visit = 1; visit <= 8; visit++)
        {
            EnterTutorial(game);
            if (visit % 2 == 0) Tap(game, View.btn_start);      // and leaves in the middle of a round
            // The stay varies from 1 to 4 seconds, so that he leaves at different moments of a
            // round.
            game.World.Run(visit % 4 + 1);
            Tap(game, MOXA_GoLobby.GetInstance()!.OnClickEnter);
            UntilLobby(game);
            // A round begun may have been counted; back at 0, each visit finds the same tutorial
            // and the weights can be compared.
            HavePlayed(0);
            game.World.Run(9);                                  // until the scene has cleaned up after the last one
            game.Weigh();
        }
        game.AssertNothingWasLeftBehind();
    }

    /// The scenes' lists name what a round needs; what is missing when it is asked for stays away.
    [Theory]
    [InlineData(0)]
    [InlineData(.8)]            // longer than anybody may stop the picture for a package
    public void A_client_that_has_nothing_fetches_what_a_round_needs(double delay)
    {
        using var server = new ContentServer(RealGame.Served);
        using var game = new RealGame(server: server.Url);
        FirstRunTests.LogIn(game);
        UntilLobby(game);
        // Only now, so that login and lobby load quickly and the delay hits the mini-game alone.
        server.Delay = delay;
        EnterTutorial(game);
        // From here on the list must stay empty: whatever the round shows has to have arrived with
        // the scene.
        server.Requests.Clear();
        Tap(game, View.btn_start);
        game.Until(() => !Node.m_bPlaying, "the round's end");
        // 20000 - 1000 + 3060, the first round of the tutorial.
        Assert.Equal(22060, View.m_iShowMoney);
        Assert.Empty(server.Requests);
        Assert.Equal("", game.Errors);
    }

    [Fact]
    public void On_a_slow_net_the_way_from_the_tutorial_to_the_server_waits_for_what_is_missing()
    {
        using var server = new ContentServer(RealGame.Served);
        using var cascade = new CascadeServer(new Bank(50_000), seed: 3);
        using var game = new RealGame(server: server.Url);
        FirstRunTests.LogIn(game);
        // One round is left, so the way on to the server begins right after it.
        HavePlayed(2);
        server.Delay = .8;
        EnterTutorial(game);
        (ZERER_GlobalData.m_szIp, ZERER_GlobalData.m_iPort) = ("127.0.0.1", (uint)cascade.Port);
        Tap(game, View.btn_start);
        game.Until(() => ZERER_GlobalData.IsMOXA() && View.gameObject.ActiveInHierarchy, "the server's first word");
        // What was missing may be fetched on the way; once the server has spoken, box and round
        // must do without requests.
        server.Requests.Clear();
        HearWhoseMoneyItIs(game);
        game.World.Run(1);
        Tap(game, View.btn_start);
        game.Until(() => Node.m_bPlaying, "a round");
        game.Until(() => !Node.m_bPlaying, "its end");
        Assert.Empty(server.Requests);
        Assert.Equal("", game.Errors);
    }

    [Fact]
    public void Without_the_net_he_hears_why_the_tutorial_does_not_go_on()
    {
        using var server = new ContentServer(RealGame.Served);
        using var cascade = new CascadeServer(new Bank(50_000), seed: 3);
        using var game = new RealGame(server: server.Url);
        FirstRunTests.LogIn(game);
        HavePlayed(2);
        EnterTutorial(game);
        (ZERER_GlobalData.m_szIp, ZERER_GlobalData.m_iPort) = ("127.0.0.1", (uint)cascade.Port);
        // The tutorial has loaded by now, so only the way on meets the refusal.
        server.Fail("", Fault.Refuse);
        Tap(game, View.btn_start);
        var curtain = game.World.World.FindComponent<MOXA_MainGuide>()!.m_loadRoot;
        game.Until(() => curtain.ActiveSelf && curtain.GetComponentInChildren<UILabel>()!.text.Contains("网络已断开"), "word of it");
        // Nobody taps after this; the game has to try again by itself and get through.
        server.Heal();
        game.Until(() => ZERER_GlobalData.IsMOXA() && View.gameObject.ActiveInHierarchy, "the server's first word");
    }

    /// <summary>
    /// Typed as if it were always there, but null when no box is open. Callers wait for it or
    /// compare it first.
    /// </summary>
    internal static MOXA_MessageBox Box => World.Current.FindComponent<MOXA_MessageBox>()!;

    [Fact]
    public void After_a_channels_login_the_tutorial_asks_first_who_one_is()
    {
        using var game = InTheLobby();
        ZERER_GlobalData.m_iSdkLogin = 1;
        EnterTutorial(game);
        var form = MOXA_VerifyIdCheck.GetInstance()!;
        Assert.True(form.objSDKVerify.gameObject.ActiveInHierarchy && !form.objNormalVerify.gameObject.ActiveInHierarchy);
        Tap(game, View.btn_start);                              // lies below the form
        Assert.False(Node.m_bPlaying);

        // A refusal leaves the form open after its message is confirmed; success closes it, but
        // only with the press on OK.
        MOXA_GameUIMediator.GetInstnace().OnVerifyIdResult("fail", "再试一次");
        game.World.Frame();
        Tap(game, Box.m_btnOk!);
        Assert.True(form.gameObject.ActiveInHierarchy);
        MOXA_GameUIMediator.GetInstnace().OnVerifyIdResult("success", "好了");
        game.World.Frame();
        Tap(game, Box.m_btnOk!);
        Assert.False(form.gameObject.ActiveInHierarchy);

        // The form of the game's own looks at what is written, and says what is wrong.
        ZERER_GlobalData.m_iSdkLogin = 0;
        form.Display();
        // An empty name is caught before the number is looked at; 17 characters are too few, and
        // 18 with an X at the end will do.
        foreach (var (name, number, complaint) in new[] { ("", "", "真实姓名不能为空"), ("阿海", "11010119900307123", "身份证号格式错误"), ("阿海", "11010119900307123X", "") })
        {
            (form.InputFields.text, form.InputFieldsId.text) = (name, number);
            game.World.Frame();
            Tap(game, form.btn_normalVerify);
            // No box means no complaint, and the form closes.
            Assert.Equal(complaint, Box.Live?.m_lbTxt!.text ?? "");
            if (complaint != "") Tap(game, Box.m_btnOk!);
        }
        Assert.False(form.gameObject.ActiveInHierarchy);
        Tap(game, View.btn_start);
        Assert.True(Node.m_bPlaying);
    }

    /// From the tutorial's last round to the server, then as a player goes on: whatever asks for a press gets it.
    [Fact]
    public void Online_come_free_rounds_and_the_chest_and_the_gold_is_right_in_the_lobby()
    {
        var bank = new Bank(50_000);
        using var web = new WebServer();
        using var server = new CascadeServer(bank, seed: 3) { Luck = 100 };
        using var game = LogIn(bank, web, server);
        int user = ZERER_GlobalData.m_iUserId;
        // Puts the player close to the chest before he connects, so that the test need not play
        // through the levels below.
        server.Put(user, level: 3, ores: 2);
        HavePlayed(2);
        EnterTutorial(game);
        Tap(game, View.btn_start);
        game.Until(() => ZERER_GlobalData.IsMOXA() && View.gameObject.ActiveInHierarchy, "the server's first word");
        Assert.Equal(50_000, View.m_iShowMoney);                // as in the lobby
        HearWhoseMoneyItIs(game);

        var met = new HashSet<string>();
        // The condition itself plays: at each look it presses what asks for it and lets half a
        // second pass. It ends when level 1 is back, no free rounds are left and the start button
        // is what asks.
        game.Until(() =>
        {
            // The luck has done its work once free rounds are won; left at 100 it could go on
            // winning more of them.
            if (Node.m_iFreeSpinCount > 0) server.Luck = 0;
            if (Asking() is { } button)
            {
                met.Add(button.Name);
                Tap(game, button);
            }
            game.World.Run(.5);
            return Node.m_iCurLevel == 1 && View.IsFree && Node.m_iFreeSpinCount == 0 && Asking() == View.btn_start;
        }, "the way through the chest");
        // The first set is the least that must have been pressed; further buttons do no harm. It
        // proves that free rounds, level end and chest were all passed.
        Assert.Superset(new HashSet<string> { "btn_start", "btn_Begin", "butReturn", "btn_pass_all", "baohe_card2", "m_btnContine" }, met);
        Assert.Equal(bank[user], Node.m_iMoney);

        Tap(game, View.btn_quit);
        game.World.Run(.5);
        Tap(game, Box.m_btnOk!);
        UntilLobby(game);
        // The lobby gets its gold separately, so it is awaited and held against the bank, too.
        game.Until(() => GDUtil.myPlayerNode!.m_iCurGoldNum == bank[user], "his gold");
        Assert.True(game.Errors == "", TableTests.Short(game.Errors));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_leaves_the_chest_before_he_has_seen_his_prize_reads_in_the_lobby_what_it_was(bool draws)
    {
        var bank = new Bank(50_000);
        using var web = new WebServer();
        using var server = new CascadeServer(bank, seed: 3);
        using var game = EnterTrap(bank, web, server);
        // The background of the chest level is put in by hand, and the old one must be gone at
        // once, or two would stand in the view.
        if (View.game_bg != null) EngineObject.DestroyNow(View.game_bg);
        View.game_bg = ResLoader.LoadPrefabInstance("game_bg03_prefab", View.transform, false);
        // The server's answer is handed over directly. Index 2 picks id 2 and number 700, which is
        // the prize the lobby must name later.
        View.HandleOpenBaoheRes(new() { iPropID = [2, 607, 2, 1, 606], iPropNum = [500, 1, 700, 10, 2], iAwardIndex = 2 });
        // The chest needs this long before its cards can be drawn.
        game.World.Run(9);
        if (draws) View.game_bg!.GetComponent<MOXA_BaoHe>()!.OnBtnCard(0);
        game.Escape();                                          // beside the chest there is no other way out
        game.World.Run(.5);
        game.Tap("UICommonSettingWindow", "ToLogin");
        game.Until(() => game.Shows("LoginPanel"), "the login");
        game.World.Run(1);
        FirstRunTests.LogIn(game);
        if (draws)
        {
            // Who has drawn has seen his prize, so the lobby gets time to speak up and must stay
            // silent.
            game.World.Run(2);
            Assert.False(game.Shows("UIAlertWindow"));
            return;
        }
        game.Until(() => game.Shows("UIAlertWindow"), "word of his prize");
        Assert.EndsWith("金币 ×700", (string)RealGame.Ask("Windows.Get(UIAlertWindow).m_comps.Content.text")!);
        Assert.Equal("", game.Errors);
    }

    [Fact]
    public void Who_can_not_pay_is_asked_whether_he_wants_back_to_the_hunt()
    {
        // Far below the price of a round.
        var bank = new Bank(50);
        using var web = new WebServer();
        using var server = new CascadeServer(bank, seed: 3);
        using var game = EnterTrap(bank, web, server);
        Tap(game, View.btn_start);
        game.World.Frame();
        Assert.Equal("亲,您的星源不足哦！", Box.m_lbTxt!.text);
        game.Until(() => GameObject.Find("eff_UI_dianji_commonSmallGame") != null, "the ring that answers a tap");
        // The ring must appear at the tapped place, not merely somewhere; 60 units allow for its
        // offset.
        Assert.InRange(Vector3.Distance(GameObject.Find("eff_UI_dianji_commonSmallGame")!.transform.Position, View.btn_start.transform.Position), 0, 60);
        // The first box only states the lack; confirming it brings up the question whether to go
        // back, and the second OK leads to the lobby.
        Tap(game, Box.m_btnOk!);
        game.World.Frame();
        Assert.Contains("狩猎", Box.m_lbTxt!.text);
        Tap(game, Box.m_btnOk!);
        UntilLobby(game);
        Assert.True(game.Errors == "", TableTests.Short(game.Errors));
    }

    /// What stands in front and wants to be pressed.
    internal static Component? Asking()
    {
        // The order matters, for several of these can be active at once: what lies in front is
        // asked first, the start button last.
        if (MOXA_PassAll.g_dlgBig != null) return MOXA_PassAll.g_dlgBig.GetComponentInChildren<UIButton>();
        if (MOXA_FreeSpinStartPanel.GetInstance() is { gameObject.ActiveInHierarchy: true } won) return won.btn_Begin;
        if (MOXA_FreeSpinEndPanel.GetInstance() is { gameObject.ActiveInHierarchy: true } total) return total.butReturn;
        // While the chest's clock runs, a card is to be drawn; afterwards the continue button is
        // wanted, and between the two there is nothing to press, so the caller waits.
        if (View.game_bg.Live?.GetComponent<MOXA_BaoHe>() is { } chest && chest.bg_03.ActiveInHierarchy)
            return chest.m_objClock.ActiveInHierarchy ? chest.m_listBtnCard[1] : chest.m_btnContine.gameObject.ActiveInHierarchy ? chest.m_btnContine : null;
        // IsFree here tells whether the view is ready for a new round, not whether the round costs
        // nothing.
        return View.IsFree ? View.btn_start : null;
    }
}
