using Peers;

namespace Tests;

/// What the player sees of rounds, with the test in the server's place.
public class CascadeViewTests
{
    const int Bet = 10_000;
    const long Purse = 5_000_000;

    static MOXA_GamePlayerNode Node => CascadeGame.Node;
    static MOXA_GameView View => CascadeGame.View;

    /// A round on the way to its end, and what comes then: which panels, how much more the purse shows than before the round,
    /// and after how many seconds the next may start; -1 is not before the chest has been opened.
    sealed record End(string Name, bool Wins, string Panels, double Ready)
    {
        public int Level = 1, FreeBefore, FreeAfter;
        public long Winnings;
        public bool Passes, IsAuto, HasBox, KeepsWinnings, IsLoss, CountsBet;
    }

    static readonly End[] ends =
    [
        new("nothing won", false, "", 0),
        new("won", true, "Result", 4.1),
        new("won less than he paid", true, "", 0) { IsLoss = true },
        new("won, with a question open", true, "Result", 4.1) { HasBox = true },
        new("won, playing by itself", true, "Result", 4.1) { IsAuto = true },
        new("free spins won", false, "FreeSpinStart", 4.2) { FreeAfter = 5 },
        new("free spins won that the bar has no sign for", false, "FreeSpinStart", 0) { FreeAfter = 1, IsAuto = true },
        new("free spins left", true, "", 0) { FreeBefore = 3, FreeAfter = 2, Winnings = 7000, KeepsWinnings = true },
        new("free spins left, of a server that counts their bets", false, "", 0) { FreeBefore = 3, FreeAfter = 2, Winnings = 7000, KeepsWinnings = true, CountsBet = true },
        new("free spins left and won, of the same", true, "", 0) { FreeBefore = 3, FreeAfter = 2, Winnings = 7000, KeepsWinnings = true, CountsBet = true },
        new("the last free spin won", true, "FreeSpinEnd", 0) { FreeBefore = 1, Winnings = 7000, IsAuto = true },
        new("the last free spin won nothing", false, "FreeSpinEnd", 0) { FreeBefore = 1, Winnings = 7000 },
        new("all free spins won nothing", false, "", 0) { FreeBefore = 1 },
        new("level passed", false, "AnimChangeLV", 3) { Passes = true },
        new("level passed and won", true, "Result AnimChangeLV", 7.1) { Passes = true, Level = 2, IsAuto = true },
        new("level passed with the last free spin", true, "FreeSpinEnd AnimChangeLV", 8) { Passes = true, FreeBefore = 1, Winnings = 7000 },
        new("level passed and free spins won", false, "AnimChangeLV FreeSpinStart", 3) { Passes = true, FreeAfter = 5, IsAuto = true },
        new("the last level passed", true, "Result PassAll", -1) { Passes = true, Level = 3 },
        new("the last level passed with the last free spin", true, "FreeSpinEnd PassAll", -1) { Passes = true, Level = 3, FreeBefore = 1, Winnings = 7000, IsAuto = true },
    ];

    [Fact]
    public void Each_end_of_a_round_has_its_panels_its_purse_and_its_next_start()
    {
        using var cascade = new CascadeGame();
        cascade.UntilReady();
        DispatcherUtil.m_dicDispatcher.Remove(GDUtil.globalParams.m_strKey);            // from here on the test answers
        var faults = new List<string>();
        foreach (var end in ends)
        {
            try { Check(cascade, end); }
            catch (Exception e) when (e is Xunit.Sdk.XunitException or TimeoutException) { faults.Add($"{end.Name}: {e.Message}"); }
        }
        Assert.True(faults.Count == 0, string.Join("\n\n", faults));
        Assert.Equal("", cascade.Game.Errors);
    }

    static void Check(CascadeGame cascade, End end)
    {
        var world = cascade.World;
        EngineObject.DestroyNow(world.World.FindComponent<MOXA_PassAll>()?.gameObject);
        MOXA_FreeSpinStartPanel.GetInstance()!.gameObject.SetActive(false);
        MOXA_FreeSpinEndPanel.GetInstance()!.gameObject.SetActive(false);
        Node.Init();
        (Node.m_iMoney, Node.m_iCurLevel, Node.m_iOreLastNum) = (Purse, end.Level, end.Passes ? 1 : 15);
        (Node.m_iFreeSpinCount, Node.iFreeSpinBet, Node.m_iFreeSpinGoldNum) = (end.FreeBefore, Bet, end.Winnings);
        View.InitGameScene();
        View.m_scrpBetMoneyList.SetBetPoint(Bet);
        View.OnBtnCancleGua();
        world.Run(3);

        if (end.IsAuto) View.OnBtnGua();
        else View.OnBtnStart();
        cascade.Game.Until(() => !View.btn_start.isEnabled, "the start");
        int begun = Node.m_iBeginTime;
        var round = Find(end);
        long win = round.Times * Bet / 100;
        bool isFree = end.FreeBefore > 0;
        long change = isFree && !end.CountsBet ? win : win - Bet;
        MOXA_GameUIMediator.GetInstnace().HandleNetMsg(MOXA_Msg.START_GAME_RES, XConvert.ToByte(new StartGameResDef
        {
            iBetPoint = Bet, iWinMoney = change, cEnd = 1, cFreeSpinCount = (byte)end.FreeAfter,
            cStones = [.. round.Codes, .. new byte[600 - round.Codes.Count]],
        })!, 632, "");
        Assert.Equal(Show(isFree ? Purse : Purse - Bet), View.money_num.text);
        Assert.Equal(win, Node.m_iAllWinMoney);                                         // by which great rounds are kept
        if (end.HasBox) MOXA_MessageBox.Show(View.transform.Parent!.gameObject, "?", 0, MOXA_MessageBox.TYPE.MSG_BOX_OK, null, 0);
        cascade.Game.Until(() => View.m_scriptStoneLogic.GetState() == MOXA_StoneLogic.STATE.ST_STOP, "the grid's rest");

        // From here on it is the view's.
        double over = Time.Game, ready = -1;
        var panels = new List<string>();
        for (; Time.Game < over + 13; world.Frame())
        {
            if (ready < 0 && View.IsFree) ready = Time.Game - over;
            foreach (string panel in Panels(cascade))
                if (!panels.Contains(panel)) panels.Add(panel);
            if (Node.m_iBeginTime != begun) break;
        }
        Assert.Equal(end.Panels, string.Join(' ', panels));
        Assert.True(Math.Abs(end.Ready - ready) < .3, $"the next may start after {ready:0.0} s, not {end.Ready}");
        long expected = Purse + (isFree ? end.KeepsWinnings ? 0 : change + end.Winnings : change);
        Assert.Equal(expected, Node.m_iMoney);
        if (Node.m_iBeginTime == begun) Assert.Equal(Show(expected), View.money_num.text);
        Assert.Equal(end.KeepsWinnings ? end.Winnings + change : 0, Node.m_iFreeSpinGoldNum);
        Assert.Equal(end.IsAuto && end.Ready >= 0, Node.m_iBeginTime != begun);
        if (Node.m_iBeginTime != begun) Assert.InRange(Node.m_iBeginTime - begun, 3, 60);
        Assert.Equal(end.HasBox ? "?" : "", cascade.Box);
    }

    static string Show(long money) => MOXA_GameView.GetGoldNumString(money, "，");

    static IEnumerable<string> Panels(CascadeGame cascade)
    {
        if (View.m_dlgResult.gameObject.ActiveSelf) yield return "Result";
        if (MOXA_FreeSpinEndPanel.GetInstance()!.gameObject.ActiveSelf) yield return "FreeSpinEnd";
        if (cascade.World.World.FindComponent<MOXA_AnimChangeLV>() is not null) yield return "AnimChangeLV";
        if (MOXA_FreeSpinStartPanel.GetInstance()!.gameObject.ActiveSelf) yield return "FreeSpinStart";
        if (cascade.World.World.FindComponent<MOXA_PassAll>() is not null) yield return "PassAll";
    }

    /// A round that pays, or doesn't, and breaks through the wall, or doesn't touch it.
    static Trap Find(End end)
    {
        for (int seed = 0; ; seed++)
        {
            var random = new Random(seed);
            var round = new Trap(end.Level, (_, _) => end.Passes && random.Next(30) == 0 ? Trap.Kill : (byte)random.Next(1, 6));
            bool suits = end.IsLoss ? round.Times is > 0 and < 100 : end.Wins ? round.Times >= 100 : round.Times == 0;
            if (suits && round.Kills > 0 == end.Passes) return round;
        }
    }

    /// Wherever a round stands. What it changed is as before in the lobby: the music's loudness, and that effects are heard.
    [Fact]
    public void Who_leaves_in_the_middle_leaves_nothing_running()
    {
        using var cascade = new CascadeGame();
        (SoundManager.Need().MUSIC_VOLUME, SoundManager.Need().EFFECT_VOLUME) = (.5f, .25f);
        foreach (var moment in new (string Name, Func<bool> IsThere)[]
        {
            ("stones fall", () => Node.m_bPlaying),
            ("coins fly", () => View.m_dlgResult.m_iState == 50),
            ("the water rises", () => cascade.World.World.FindComponent<MOXA_AnimChangeLV>() is not null),
            ("the chest waits", () => cascade.World.World.FindComponent<MOXA_PassAll>() is not null),
        })
        {
            if (!ZERER_GlobalData.IsMOXA()) cascade.Enter();
            cascade.UntilReady();
            View.OnClick(View.btn_music_0.gameObject);
            Assert.False(View.btn_music_0.gameObject.ActiveSelf);
            if (moment.Name.StartsWith("the ", StringComparison.Ordinal))
            {
                Node.m_iCurLevel = moment.Name == "the chest waits" ? 3 : 1;
                View.CallBackPassLevel();
            }
            else View.OnBtnGua();
            cascade.Game.Until(moment.IsThere, moment.Name);
            cascade.World.Run(.5);
            Assert.Equal(0, Sounds.Current.FindCategory(SoundManager.CATEGORY_EFFECT)!.Fade.Now);

            MOXA_GameGlobalParams.SmallGameQuit();
            cascade.UntilLobby(moment.Name);
            cascade.World.Run(6);
            Assert.Equal("", cascade.Game.Errors);
            Assert.Equal((.5f, .25f), (SoundManager.Need().MUSIC_VOLUME, SoundManager.Need().EFFECT_VOLUME));
            foreach (string category in (ReadOnlySpan<string>)[SoundManager.CATEGORY_EFFECT, SoundManager.CATEGORY_MUSIC])
                Assert.Equal(1, Sounds.Current.FindCategory(category)!.Fade.Now);
            SettingManager.Need().bEnableBGMusic = true;
        }
    }

    /// Here and in the lobby: the settings know of it, and bring it back.
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Music_that_was_switched_off_here_comes_back_by_its_slider(bool leaves)
    {
        using var cascade = new CascadeGame();
        cascade.UntilReady();
        View.OnClick(View.btn_music_0.gameObject);
        if (leaves)
        {
            MOXA_GameGlobalParams.SmallGameQuit();
            cascade.UntilLobby("the trap");
        }
        LuaGlobalFunc.ShowWindowInstant("UICommonSettingWindow");
        cascade.World.Run(1);
        Assert.Equal((0f, 1f), (Slider, SoundManager.Need().MUSIC_VOLUME));
        Assert.Equal(0, Heard);

        cascade.Game.Tap("UICommonSettingWindow", "Music");
        cascade.World.Run(1);
        Assert.InRange(Slider, .4f, .6f);
        Assert.True(Heard > 0, "silence");
        Assert.True(leaves || View.btn_music_0.gameObject.ActiveSelf);
        Assert.Equal("", cascade.Game.Errors);
    }

    static float Slider => Convert.ToSingle(RealGame.Ask("Windows.Get(UICommonSettingWindow).m_comps.Music.value"));
    static float Heard => Sounds.Current.Music is { IsPlaying: true } music ? music.Volume : 0;

    /// Whatever the connection broke into, the next login finds a view that can be played.
    [Fact]
    public void A_new_login_puts_everything_in_its_place()
    {
        using var cascade = new CascadeGame();
        cascade.UntilReady();
        var place = View.money_num.transform.Position;
        View.OnBtnGua();
        View.m_freeSpins.SetShow(3);
        View.HideUIAnim(true);
        cascade.World.Run(1);
        Assert.NotEqual(place, View.money_num.transform.Position);

        cascade.Server.Frames.DropAll();
        cascade.Until(() => cascade.Box != "", "the message");
        MOXA_GameUIMediator.GetInstnace().GameContinueEvent();
        cascade.Until(() => cascade.Box == "", "the server again");
        cascade.World.Run(1);
        Assert.Equal(place, View.money_num.transform.Position);
        Assert.True(View.btn_start.gameObject.ActiveInHierarchy && !View.btn_cancel_guaji.gameObject.ActiveInHierarchy);
        Assert.Empty(View.m_freeSpins.GetOpenFreeSpinList());
    }

    /// In whatever frame it comes.
    [Fact]
    public void A_new_login_while_the_water_rises_counts_no_level()
    {
        using var cascade = new CascadeGame();
        cascade.UntilReady();
        for (int frames = 17; frames < 23; frames++)
        {
            Node.m_iCurLevel = 1;
            View.CallBackPassLevel();
            cascade.Game.Until(() => cascade.World.World.FindComponent<MOXA_AnimChangeLV>() is not null, "the water");
            cascade.World.Frames(frames);
            int level = Node.m_iCurLevel;
            View.InitGameScene();
            cascade.World.Frames(3);
            Assert.Equal(level, Node.m_iCurLevel);
        }
    }

    [Fact]
    public void Bets_lie_above_each_other_and_records_roll_down()
    {
        using var cascade = new CascadeGame();
        cascade.UntilReady();
        var bets = View.m_scrpBetMoneyList;
        Node.m_betPointConf.iBetPoint = [10, 20, 50, 0, 100, 0, 0, 0, 0, 0];
        bets.ResetConf();
        float first = bets.objChoseIterm.transform.LocalPosition.Y;
        Assert.Equal([first, first + 40, first + 80], bets.m_listBtnChoseIterm.Select(item => item.transform.LocalPosition.Y));
        bets.OnBtnOpen();
        cascade.World.Frame();
        CascadeCourseTests.Tap(cascade.Game, bets.m_listBtnChoseIterm[1].transform);
        Assert.Equal((20, false, "x20"), (bets.GetBetPoint(), bets.bOpen, bets.lb_money_num.text));
        CascadeCourseTests.Tap(cascade.Game, bets.btn_open);
        Assert.True(bets.bOpen);
        bets.SetEnale(false);
        Assert.False(bets.bOpen);

        var record = View.m_scriptWdtWinRecord;
        for (int size = 4; size <= 10; size++) record.AddRecord(1, 3, size, 1000, size * 20);
        cascade.World.Run(1);
        Assert.Equal(7, record.m_iCaromCnt);
        Assert.Equal([10, 9, 8, 7, 6], record.m_listShow.Select(item => item.m_iLineNum));
        Assert.Equal([0, -40, -80, -120, -160], record.m_listShow.Select(item => item.transform.LocalPosition.Y - record.m_objRecordIterm.transform.LocalPosition.Y));
        Assert.Equal([true, false], record.m_listShow.Take(2).Select(item => item.m_lbNumLine.bitmapFont != null));
        record.Clean(true);
        Assert.Empty(record.m_listShow);
        Assert.False(record.m_objCaromNum.ActiveSelf);
    }

    [Theory]
    [InlineData("恭喜海妹在鱼笼中赢得5金币", "恭喜海妹在鱼笼中赢得500星源")]
    [InlineData("恭喜海妹在鱼笼中达成6连击,最大9连消,赢得72金币", "恭喜海妹在鱼笼中达成6连击,最大9连消,赢得7200星源")]
    [InlineData("恭喜老渔在 深海猎场 中击败炎魔BOSS,获得30玉石", "恭喜老渔在 深海猎场 中击败炎魔BOSS,获得3000玉石")]
    [InlineData("恭喜老渔在 深海猎场 中打出8连击,获得30金币", "恭喜老渔在 深海猎场 中打出8连击,获得3000星源")]
    [InlineData("今晚维护", "今晚维护")]
    public void News_tell_the_cascades_money(string sent, string shown) => Assert.Equal(shown, MOXA_BullTip.Rewrite(sent));

    [Fact]
    public void Seven_news_wait_and_run_by_one_after_another()
    {
        using var cascade = new CascadeGame();
        cascade.UntilReady();
        var news = MOXA_BullTip.GetInstance()!;
        news.AddBull("0");
        cascade.Game.Until(() => news.lb_txt!.text == "0", "the first");
        for (int i = 1; i <= 8; i++) news.AddBull(i.ToString());
        var seen = new List<(string Text, double Since)>();
        cascade.Game.Until(() =>
        {
            if (seen.Count == 0 || seen[^1].Text != news.lb_txt!.text) seen.Add((news.lb_txt!.text, Time.Game));
            return news.container_tip!.transform.LocalScale.Y == 0;
        }, "the last");
        Assert.Equal("01234567", string.Concat(seen.Select(s => s.Text)));
        // With many waiting it hurries.
        Assert.InRange((seen[7].Since - seen[6].Since) / (seen[2].Since - seen[1].Since), 1.4, 1.7);
    }

    [Fact]
    public void The_hint_at_the_bet_waits_until_somebody_plays_by_hand()
    {
        using var cascade = new CascadeGame();
        cascade.UntilReady();
        PlayerPrefsUtil.SetPersistentInt(Node.m_iUserID + "MOXABetGuide", 10);
        var hint = MOXA_BetGuidePanel.GetInstance()!;
        hint.gameObject.SetActive(false);
        View.OnBtnGua();
        cascade.Until(() => Node.m_bPlaying, "a round by itself");
        cascade.Until(() => !Node.m_bPlaying, "its end");
        Assert.False(hint.gameObject.ActiveSelf);
        View.OnBtnCancleGua();
        cascade.UntilReady();
        cascade.World.Run(3);
        View.OnBtnStart();
        cascade.Until(() => Node.m_bPlaying, "a round by hand");
        cascade.Until(() => !Node.m_bPlaying, "its end");
        Assert.True(hint.gameObject.ActiveSelf);
    }

    [Fact]
    public void A_tutorial_without_another_round_gives_the_button_back_and_counts_none()
    {
        using var game = new RealGame();
        game.Until(() => game.World.World.FindComponent<LoginMain>() is not null, "the login");
        ResLoader.LoadSceneAsync("MOXAGuide");
        game.Until(() => MOXA_GameView.GetInstance() is { } view && view.btn_start.isEnabled, "the tutorial");
        View.m_gameMianGuide!.HavePlayCounts = 99;
        View.OnBtnStart();
        Assert.True(View.btn_start.isEnabled);
        Assert.Equal(0, PlayerPrefsUtil.GetPersistentInt(Node.m_iUserID + "MOXABetGuide"));
    }
}
