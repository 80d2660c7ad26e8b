using Peers;

namespace Tests;

/// The hunt with others, from the lobby's red button and back.
public class TableTests
{
    static List<ZERER_BaseMonster> Monsters => GameMonsterManager.Need().m_lisMonsters;
    static ZERER_BaseCharacter? Self => GamePlayerManager.Get()?.GetSelfCharacter();

    /// Both servers on one bank, and the client sent to them. The game server's time goes with the client's frames, or stands still where
    /// its rules say so: by the clock the two would drift apart, and how far would depend on the machine.
    internal static RealGame Enter(Bank bank, WebServer web, GameServer? server = null, bool window = false)
    {
        const int Nobody = 9;
        var game = EnterAt(server?.Port ?? Nobody, bank, web, window);
        if (server is { StandsStill: false }) game.World.Passed += server.Pass;
        return game;
    }

    static RealGame EnterAt(int port, Bank bank, WebServer web, bool window = false)
    {
        web.Reply = bank.Answer;
        var game = new RealGame(.05, web: web.Url, window: window);
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        LuaManager.Need().LuaEnv.Run("Windows.Get(LoginPanel).m_comps.Account.text = '阿海'", "test");
        foreach (var way in ZERER_Config.Need().gameServerPortList.values)
            if (way.roomId is 84 or 86 or 90) way.port = (uint)port;
        FirstRunTests.LogIn(game);
        HearWhatHeOwns(game);
        return game;
    }

    internal static string Short(string errors) => string.Join('\n', errors.Split("\n\n").Select(e => string.Join(" | ", e.Split('\n').Take(9))));

    /// Until then no click counts.
    internal static void HearWhatHeOwns(RealGame game) => game.Until(() => !UICommonHttpMsgWaitWindow.CheckIsActive(), "what he owns");

    /// In small steps: the client gives up a server that says nothing for 15 s, and a busy machine's may need the time of many frames.
    /// Answers what was heard meanwhile.
    internal static HashSet<string> SitDown(RealGame game, int room = 84)
    {
        var heard = new HashSet<string>();
        HearWhatHeOwns(game);
        double step = game.World.FrameLength;
        game.World.FrameLength = Math.Min(step, 1 / 60.0);
        if (room == 84) game.Tap("LobbyPanel", "Start");
        else LuaManager.Need().LuaEnv.Run($"Places.Sail({room})", "test");
        game.Until(() => Listen() && Self != null && Monsters.Count > 0 && !UILoadingWindow.Need().IsVisible(), "the hunter at his table");
        game.World.FrameLength = step;
        double sits = Time.Real;
        game.Until(() => Listen() && Time.Real - sits > 1, "a second there");
        return heard;

        bool Listen()
        {
            heard.UnionWith(Sounds.Current.Playing.Select(sound => sound.audioID));
            return true;
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]          // in the real window, with real clicks
    public void He_sits_down_between_others_hunts_leaves_and_finds_his_gold_in_the_lobby(bool window)
    {
        var bank = new Bank(50_000);
        using var web = new WebServer();
        using var server = new GameServer(new Rules { RoomType = 84, Bank = bank, Bet = 10, Tides = true, Crowd = 12, Robots = 2 });
        using var game = Enter(bank, web, server, window);
        SitDown(game);
        var me = GDUtil.myPlayerNode!;
        Assert.Equal((50_000, 10), (me.m_iCurGoldNum, me.m_iCurBetValue));

        game.Tap("UIBattleWindow", "More");
        game.Until(() => me.m_iCurBetValue == 20, "the new bet");
        game.Tap("UIBattleWindow", "Auto");
        game.World.Until(() => me.m_iCurGoldNum != 50_000, "the first hit to be paid", 60);
        game.World.Until(() => GamePlayerManager.Need().m_lisMainCharacters.Count > 1, "another hunter", 60);
        game.World.Run(30);
        // While a show has the picture there is nothing to press, and the last arrows may bring one.
        void Quiet() => game.World.Until(() => !GameManager.Need().isMonsterPerforming, "the end of the show", 60);
        Quiet();
        game.Tap("UIBattleWindow", "Auto");
        game.World.Run(5);
        Quiet();

        game.Tap("UIBattleWindow", "Back");
        game.Until(() => game.Shows("UIAlertWindow"), "the question");
        game.World.Run(1);
        game.Tap("UIAlertWindow", "Confirm");
        game.Until(() => game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible(), "the lobby");
        game.Until(() => GDUtil.myPlayerNode!.m_iCurGoldNum == bank[ZERER_GlobalData.m_iUserId], "his gold");

        Assert.Equal([], SitDown(game).Intersect(["sound_ui_count", "sound_ui_bet_up", "sound_ui_bet_down"]));       // he has won nothing
        Assert.Equal(20, GDUtil.myPlayerNode!.m_iCurBetValue);             // as he left it
        Assert.Contains(web.Requests, request => request.StartsWith("data/pcGameRecord.do", StringComparison.Ordinal) && request.EndsWith("recordId=520", StringComparison.Ordinal));         // how far a newcomer came
        Assert.True(game.Errors == "", Short(game.Errors));
    }

    [Fact]
    public void Who_sails_reads_whom_he_will_meet_until_he_taps()
    {
        using var web = new WebServer();
        using var server = new GameServer(new Rules { RoomType = 84, Tides = true });
        using var game = Enter(new Bank(50_000), web, server);
        var curtain = UILoadingWindow.Need();
        game.World.World.Display.Resize(960, 720);                          // a narrow window has room for all of them
        game.World.Run(.5);
        foreach (bool taps in new[] { false, true })
        {
            game.World.FrameLength = 1 / 60.0;
            game.Tap("LobbyPanel", "Start");
            game.Until(curtain.IsVisible, "the curtain");
            if (taps) game.TapAt(new(480, 360));
            game.Until(() => curtain.txtProgress!.text == "点一下就上岸", "the hunter behind the curtain");
            double since = Time.Real;
            var cards = curtain.GetComponentsInChildren<UILoadingWindowMonsterItem>();
            Assert.Equal(["帆鱼", "赤钳蟹", "火药桶蟹", "灯塔巨蟹"], cards.Select(card => card.monsterName!.text));
            Assert.All(cards, card => Assert.True(card.icon!.sprite != null));
            var last = (RectTransform)cards[^1].transform;
            Assert.InRange(last.TransformPoint(new(last.rect.Center + last.rect.Size / 2, 0)).X, 0, 960);
            game.Until(() => !curtain.IsVisible(), "the beach");
            if (taps) Assert.InRange(Time.Real - since, 0, 1);
            else Assert.True(Time.Real - curtain.HangsSince >= 4);
            LuaManager.Need().LuaEnv.Run("BattleScene.Leave()", "test");
            game.Until(() => game.Shows("LobbyPanel") && !curtain.IsVisible(), "the lobby");
            HearWhatHeOwns(game);
        }
    }

    /// He has skipped the first hunt. Somebody who stands still and hunts isn't told for ever that he could walk.
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_does_not_know_how_to_hunt_is_told_until_he_has_done_it(bool walks)
    {
        using var web = new WebServer();
        using var server = new GameServer(new Rules { RoomType = 84, Monsters = [3001], Crowd = 1, Reach = 4 });
        using var game = Enter(new Bank(50_000), web, server);
        SitDown(game);
        Hears("点一下猎物，射它一箭");
        Press(game, Monsters[0].GetCenterPos());
        Hears("点一下地面，你就走过去");
        var here = Self!.GetBodyPos();
        if (walks) Press(game, here + 3 * Vector3.Normalize(here - Monsters[0].GetBodyPos()));
        Hears("按住一个按钮，它会说自己做什么");

        void Hears(string line) => game.World.Until(() => RealGame.Ask("Windows.Get(UIBattleWindow).m_comps.HintText.text") as string == line, line, 60);
    }

    static void Press(RealGame game, Vector3 place)
    {
        var at = Camera.Main!.WorldToScreen(place);
        game.TapAt(new(at.X, at.Y));
    }

    /// Only scripts show there who has come.
    [Fact]
    public void Where_a_dread_lord_lives_there_is_somebody_to_hunt()
    {
        const int DreadLord = 3;
        var bank = new Bank(50_000);
        using var web = new WebServer();
        using var server = new GameServer(new Rules { RoomType = 84, Bank = bank, Bet = 10, Monsters = [3001], Crowd = 4, Reach = 4 });
        using var game = Enter(bank, web, server);
        ZERER_Config.Need().roomInfo.GetRoomInfo(84)!.isPowerRoom = DreadLord;
        SitDown(game);
        game.Until(() => Monsters[0].IsCanBeAttack(), "somebody to be seen");
        Press(game, Monsters[0].GetCenterPos());
        game.World.Until(() => bank[ZERER_GlobalData.m_iUserId] != 50_000, "his arrows to strike", 30);
        Assert.True(game.Errors == "", Short(game.Errors));
    }

    /// Wheels for what some held aboard, blows for a boss; and ice holds them all.
    [Fact]
    public void Rich_monsters_and_a_boss_have_their_own_ways_to_pay()
    {
        var bank = new Bank(50_000);
        using var web = new WebServer();
        using var server = new GameServer(new Rules { RoomType = 84, Bank = bank, Bet = 10, Monsters = [3001], Crowd = 1, Hits = 3, Reach = 6 });
        using var game = Enter(bank, web, server);
        SitDown(game);
        int ice = GDUtil.myPlayerNode!.GetPropNum(309);
        game.Tap("UIBattleSkillWindow", "Freeze");
        game.World.Until(() => Monsters.Exists(monster => ((ZERER_GameTableItem)GDUtil.tableItem).m_fishSpeStatusData.GetPause((int)monster.m_iMainId, (int)monster.m_iSubId)), "ice", 20);
        Assert.Equal(ice - 1, GDUtil.myPlayerNode.GetPropNum(309));

        game.Tap("UIBattleWindow", "Auto");
        foreach (int kind in new[] { 3092, 3094, 3805 })
        {
            server.Battle.Spawn(kind);
            string prize = (Kinds.Of(kind).Gold * 10).ToString("0000000");
            game.World.Until(() => RealGame.Ask("Windows.Get(UIBattlePrizeWindow).began and Windows.Get(UIBattlePrizeWindow).digits") as string == prize, $"the wheels of {kind}", 60);
            game.World.Until(() => RealGame.Ask("Windows.Get(UIBattlePrizeWindow).began") is null, "the wheels to stop", 30);
        }
        LuaManager.Need().LuaEnv.Run("told, rise = 0, UIBattleGold.Rise function UIBattleGold.Rise(panel, parent, place, gold, bets) told = math.max(told, gold) rise(panel, parent, place, gold, bets) end", "test");
        server.Battle.Spawn(3403);
        game.World.Until(() => RealGame.Ask("Windows.Get(UIBattleBombWindow).m_comps.Bet.text") as string == "6 连击", "six blows", 60);
        game.World.Until(() => RealGame.Ask("Windows.Get(UIBattleBombWindow).m_comps.Step.text") as string == "灯塔熄了！", "what it brings", 10);
        Assert.True(RealGame.Ask("told < Windows.Get(UIBattleBombWindow).to") is true, "the sum was told before its show");
        game.World.Run(5);
        server.Battle.Spawn(3403);                              // the killer sees the next one, too
        game.World.Until(() => Monsters.Exists(monster => monster.IsBoss() && !monster.IsDeadStatus()), "the next boss", 30);
        game.World.Until(() => !Monsters.Exists(monster => monster.IsBoss()), "the boss to go", 60);
        // An arrow on its way is paid here before the server hears of it.
        game.World.Until(() => GDUtil.myPlayerNode.m_iCurGoldNum == bank[ZERER_GlobalData.m_iUserId], "the same gold in both books", 30);
        Assert.True(game.Errors == "", Short(game.Errors));
    }

    /// The first time, and when he comes back.
    [Fact]
    public void Animals_soon_set_out_before_somebody_who_has_just_come()
    {
        var bank = new Bank(50_000);
        using var web = new WebServer();
        using var server = new GameServer(new Rules { RoomType = 84, Bank = bank, Bet = 10, Tides = true, Crowd = 24 });
        using var game = Enter(bank, web, server);
        var came = new Dictionary<ZERER_BaseMonster, Vector3>();            // where: on a busy machine the first are there before he sits
        game.World.Passed += _ =>
        {
            foreach (var monster in GameMonsterManager.Get()?.m_lisMonsters ?? []) came.TryAdd(monster, monster.GetBodyPos());
        };
        game.World.FrameLength = 1 / 240.0;                                 // word of those who set out is on its way for some frames
        for (int time = 0; time < 2; time++)
        {
            came.Clear();
            SitDown(game);
            var seen = Monsters.ToArray();
            game.World.Run(3.5);
            int walk = seen.Count(monster => (monster.GetBodyPos() - came[monster]).Length() > .5);
            Assert.True(walk * 2 > seen.Length, $"{walk} of {seen.Length} walk");
            RealGame.Ask("BattleScene.Leave()");
            game.Until(() => game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible(), "the lobby");
        }
    }

    [Fact]
    public void Animals_leave_each_other_room()
    {
        using var web = new WebServer();
        using var server = new GameServer(new Rules { RoomType = 84, Monsters = [3025], Crowd = 20, Speed = 0, Reach = 10 });
        using var game = Enter(new Bank(50_000), web, server);
        for (int i = 0; i < 20; i++) server.Battle.Spawn(3025);
        SitDown(game);
        game.Until(() => Monsters.Count == 20, "all of them");
        var places = Monsters.ConvertAll(monster => monster.GetBodyPos());
        Assert.All(places, place => Assert.Single(places, other => Vector3.Distance(place, other) < 1.5f));
    }

    [Fact]
    public void A_boss_is_called_out_counts_down_and_is_pointed_at_when_he_is_out_of_the_picture()
    {
        var bank = new Bank(50_000);
        using var web = new WebServer();
        using var server = new GameServer(new Rules { RoomType = 84, Bank = bank, Bet = 10, Tides = true, Begins = 100, Crowd = 8 });
        using var game = Enter(bank, web, server);
        SitDown(game);
        game.World.Until(() => RealGame.Ask("Windows.Get(UIBattleWindow).m_comps.HintText.text") is "海水在退……大家伙就快来了", "the call", 60);
        double called = Time.Game;
        game.World.Until(() => RealGame.Ask("Windows.Get(UIBattleBossWindow).boss") is ZERER_BaseMonster, "the boss", 60);
        Assert.InRange(Time.Game - called, 15, 25);

        game.World.Until(() => Stays() is > 0 and < 150, "how long he stays", 20);
        int before = Stays();
        game.World.Run(2);
        Assert.InRange(before - Stays(), 1, 3);                             // the server says it every five seconds

        var boss = Monsters.Find(monster => monster.IsBoss())!.GetBodyPos();
        var where = (RectTransform)RealGame.Ask("Windows.Get(UIBattleBossWindow).m_comps.Where")!;
        Self!.SetPos(boss + new Vector3(21, 0, 20));                        // from there he still sees him
        game.World.Run(3);
        Assert.False(where.gameObject.ActiveInHierarchy);
        foreach (int side in new[] { -1, 1 })
        {
            Self!.SetPos(boss + new Vector3(side * 20, 0, 28));
            game.World.Run(3);
            Assert.True(where.gameObject.ActiveInHierarchy);
            var tip = where.Find("Back/Tip")!.Position - where.Position;
            Assert.True(tip.Y > 0 && tip.X * side > 0, $"{tip}");
        }
        Assert.True(game.Errors == "", Short(game.Errors));

        static int Stays() => ((string)RealGame.Ask("Windows.Get(UIBattleBossWindow).m_comps.Stays.text")!).Split(':') is [var minutes, var seconds] ? 60 * int.Parse(minutes) + int.Parse(seconds) : 0;
    }

    /// What falls besides gold, what the companion brings down by its leap, and what a skill costs at a bet that was just chosen.
    [Fact]
    public void Loot_a_leap_and_a_skill_are_in_both_books()
    {
        var bank = new Bank(50_000);
        using var web = new WebServer();
        using var server = new GameServer(new Rules { RoomType = 84, Bank = bank, Bet = 10, Monsters = [3092, 3038, 3001], Crowd = 12, Hits = 2, Reach = 5 });
        using var game = Enter(bank, web, server);
        SitDown(game);
        var me = GDUtil.myPlayerNode!;
        var account = bank.Of(ZERER_GlobalData.m_iUserId);
        int gems = account.Gems;
        LuaManager.Need().LuaEnv.Run("leaps, leap = 0, UIBattleWindow.petPassiveSkill function UIBattleWindow:petPassiveSkill() leaps = leaps + 1 leap(self) end", "test");
        game.Tap("UIBattleWindow", "Auto");
        game.World.Until(() => RealGame.Ask("Windows.IsShown(UITipWindow) and Windows.Get(UITipWindow).m_comps.Text.text") is "宝石 X1", "a gem", 120);
        game.World.Until(() => RealGame.Ask("leaps > 0") is true, "a leap", 120);
        game.World.Until(() => Self!.attackTarget != null, "somebody to strike", 20);
        me.ChangeBetReq(20);
        me.SendUseNewSkill(CharacterSkillID.AccurateArrow, null);
        game.Tap("UIBattleWindow", "Auto");
        game.World.Run(10);
        Assert.True(account.Gems > gems);
        Assert.Equal((account.Gems, account.Gold), (me.GetCurGemNum(), me.m_iCurGoldNum));
        Assert.True(game.Errors == "", Short(game.Errors));
    }

    /// The types of what the server says to somebody who sits down and says this.
    static HashSet<int> Hear(GameServer server, params byte[][] says)
    {
        const int Seat = 7, Records = 159;
        using var connection = new System.Net.Sockets.TcpClient("127.0.0.1", server.Battle.Port);
        var client = new FrameServer.Client(connection, 200);
        var heard = new HashSet<int>();
        client.Send([Body.Battle(1, 32).I32(4, 7), Body.Battle(98, 4).U8(1, Seat), .. says, Body.Battle(Records, 4)]);
        while (!heard.Contains(Records)) heard.Add(client.Read()![0]);
        return heard;
    }

    /// An answer without victims would tell of gold that it has found.
    [Fact]
    public void A_leap_that_fells_nobody_is_not_answered()
    {
        const int Leap = 142, Wounded = 176;
        using var server = new GameServer(new Rules { RoomType = 84, Hits = 1000, Speed = 0 });
        var heard = Hear(server, Body.Union(252, 72, 40).U8(3, 1).I32(24, server.Battle.Spawn(3038)));
        Assert.True(heard.Contains(Wounded) && !heard.Contains(Leap));
    }

    /// No client of theirs can say who stands there.
    [Fact]
    public void A_bomb_that_the_tables_own_hunters_have_felled_takes_its_neighbours_along_and_pays_nobody_else()
    {
        var bank = new Bank(50_000);
        using var web = new WebServer();
        using var server = new GameServer(new Rules { RoomType = 84, Bank = bank, Bet = 10, Monsters = [3001, 3001, 3100], Crowd = 10, Hits = 2, Robots = 2, Reach = 6 });
        using var game = Enter(bank, web, server);
        SitDown(game);
        game.World.Until(() => Monsters.Exists(monster => monster.m_iDeadType == ZERER_BaseMonster.EMonsterDeathType.Bomb), "a neighbour to fall", 120);
        game.World.Run(5);
        Assert.Equal((50_000, 50_000), (GDUtil.myPlayerNode!.m_iCurGoldNum, bank[ZERER_GlobalData.m_iUserId]));
        Assert.True(game.Errors == "", Short(game.Errors));
    }

    [Fact]
    public void Behind_open_windows_the_hunt_is_hushed_until_the_last_has_closed()
    {
        var bank = new Bank(50_000);
        using var web = new WebServer();
        using var server = new GameServer(new Rules { RoomType = 84, Bank = bank, Bet = 10, Monsters = [3001], Crowd = 4 });
        using var game = Enter(bank, web, server);
        SitDown(game);
        foreach (var (lua, isHushed) in new[]
        {
            ("Show(UIAimWindow)", false), ("Hide(UIAimWindow)", false), ("Show(UIRankWindow)", true), ("Show(UICommonSettingWindow)", true), ("Hide(UIRankWindow)", true),
            ("Hide(UICommonSettingWindow)", false), ("Show(UIRankWindow)", true),
        })
        {
            LuaManager.Need().LuaEnv.Run("Windows." + lua, "test");
            game.World.Run(.5);
            Assert.True(isHushed != SoundManager.Need().mCurDefaultShapshot, lua);
        }
        Assert.True(Sounds.Current.BusVolume("world") < 1);
        LuaManager.Need().LuaEnv.Run("BattleScene.Leave()", "test");
        game.Until(() => game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible(), "the lobby");
        Assert.Equal(1, Sounds.Current.BusVolume("world"));

        SitDown(game);
        LuaManager.Need().LuaEnv.Run("Windows.Show(UIRankWindow)", "test");
        game.World.Run(.5);
        Assert.False(SoundManager.Need().mCurDefaultShapshot, "the next hunt");
        Assert.True(game.Errors == "", Short(game.Errors));
    }

    [Fact]
    public void Who_has_caught_enough_rises_and_is_given_something()
    {
        var bank = new Bank(50_000);
        using var web = new WebServer();
        using var server = new GameServer(new Rules { RoomType = 84, Bank = bank, Bet = 10, Monsters = [3038], Crowd = 4, Hits = 1, Reach = 6 });
        using var game = Enter(bank, web, server);
        var account = bank.Of(ZERER_GlobalData.m_iUserId);
        Assert.Equal("1", RealGame.Ask("Windows.Get(LobbyPanel).m_comps.Level.text"));
        account.Learn(299);
        SitDown(game);
        var me = GDUtil.myPlayerNode!;
        Assert.Equal((1, 299), (me.m_iCurExpLevel, me.m_iCurExpValue));
        var (tickets, gems) = (account.Has(318), account.Gems);

        game.Tap("UIBattleWindow", "Auto");
        game.World.Until(() => RealGame.Ask("Windows.Get(UIBattleWindow).m_comps.HintText.text") as string == "升到 2 级！狂暴券 ×1，宝石 ×5。新玩法：大奖赛！", "the next level", 60);
        Assert.Equal(false, RealGame.Ask("LocalBattle.Announce('somebody comes ashore')"));
        game.Tap("UIBattleWindow", "Auto");
        game.World.Until(() => me.GetCurGemNum() == gems + 5, "the gems", 20);
        Assert.Equal((2, 2, tickets + 1, tickets + 1, gems + 5), (account.Level, me.m_iCurExpLevel, account.Has(318), me.GetPropNum(318), account.Gems));
        Assert.Equal("2", RealGame.Ask("Windows.Get(UIBattleWindow).m_comps.Level.text"));
        Assert.True(game.Errors == "", Short(game.Errors));
    }

    [Theory]
    [InlineData(10)]
    [InlineData(20)]            // the last arrow but one leaves too little for another at this bet
    public void Who_has_shot_away_everything_is_helped_on(int bet)
    {
        var bank = new Bank(30);
        using var web = new WebServer();
        using var server = new GameServer(new Rules { RoomType = 84, Bank = bank, Bet = bet, Monsters = [3038], Crowd = 4, Hits = 1000, Reach = 6 });
        using var game = Enter(bank, web, server);
        SitDown(game);
        game.Tap("UIBattleWindow", "Auto");
        game.World.Until(() => GDUtil.myPlayerNode!.m_iCurGoldNum == 5000, "relief", 60);
        Assert.Equal(5000, bank[ZERER_GlobalData.m_iUserId]);
        Assert.True(game.Errors == "", Short(game.Errors));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_boss_strikes_back_and_who_falls_gets_up_or_goes_home(bool getsUp)
    {
        using var web = new WebServer();
        using var server = new GameServer(new Rules { RoomType = 84, Bank = new Bank(50_000), Bet = 10, Monsters = [3403], Crowd = 1, Life = 300, Blow = 100, GetsUp = getsUp });
        using var game = Enter(new Bank(50_000), web, server);
        SitDown(game);
        game.World.Until(() => Monsters.Exists(monster => monster.IsBoss() && monster.IsCanBeAttack()) && !ZERER_GlobalData.isBossPerform, "the boss", 60);
        Self!.SetMoveSpeed(.1f);                                // too slow to step aside
        game.Tap("UIBattleWindow", "Auto");
        game.World.Until(() => Self!.m_iNowHp == 200, "the first blow", 60);
        game.World.Until(() => Self is not { isDead: false }, "the last one", 60);            // he may be on his way home in the same frame
        if (getsUp)
        {
            game.World.Until(() => Self is { isDead: false, m_iNowHp: >= 100 } && Self.GetStatus() != ZERER_BaseCharacter.CharacterStatusEnum.DEAD, "him to get up", 60);
            Assert.True(GDUtil.myPlayerNode!.m_bAutoFight);
            Assert.True(game.Errors == "", Short(game.Errors));
            return;
        }
        Assert.Equal(0, Self?.m_iNowHp ?? 0);
        game.Until(() => game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible(), "the lobby");
        Assert.True(game.Errors == "", Short(game.Errors));
    }

    /// What stands over the hunter there.
    static object? NameAt(int seat) => RealGame.Ask($"Windows.Get(UIBattleHpWindow).names[{seat}]");

    [Theory]
    [InlineData(false)]
    [InlineData(true)]          // he gets the other one's seat, and all others have gone
    public void A_lost_connection_comes_back_and_nothing_is_there_twice(bool forgets)
    {
        var bank = new Bank(50_000);
        using var web = new WebServer();
        using var server = new GameServer(new Rules { RoomType = 84, Bank = bank, Bet = 10, Tides = true, Crowd = 8, Robots = 1 });
        using var game = Enter(bank, web, server);
        SitDown(game);
        game.World.Until(() => GamePlayerManager.Need().m_lisMainCharacters.Count == 2, "another hunter", 60);
        int seat = GDUtil.myPlay.m_iTableNumExtra, others = GamePlayerManager.Need().m_lisMainCharacters.Find(hunter => !hunter.m_bSelf)!.m_iPos;
        game.Until(() => NameAt(others) != null, "the other one's name");

        server.Restart(forgets);
        game.Until(() => server.Battle.GoldOf(seat) == null, "the loss");
        if (forgets) seat = others;
        game.Until(() => server.Battle.GoldOf(seat) != null, "his seat");
        game.Until(() => Self != null && GDUtil.myPlay.m_iTableNumExtra == seat, "his hunter there");
        game.World.Run(5);
        Assert.Equal(seat, GDUtil.myPlay.m_iTableNumExtra);
        var hunters = GamePlayerManager.Need().m_lisCharacters;
        game.Until(() => hunters.TrueForAll(hunter => server.Battle.GoldOf(hunter.m_iPos) != null), "nobody at an empty seat");
        Assert.Equal(hunters.Count, hunters.DistinctBy(hunter => (hunter.m_iPos, hunter.m_iVirtualPos)).Count());
        Assert.Single(hunters, hunter => hunter.m_bSelf);
        Assert.Null(NameAt(seat));
        Assert.Equal(Monsters.Count, Monsters.DistinctBy(monster => monster.m_lLocalMonsterId).Count());
        game.World.Until(() => Monsters.TrueForAll(monster => monster.IsDeadStatus() || server.Battle.Has((int)monster.m_iMainId, (int)monster.m_iSubId)), "no ghosts", 30);

        game.Tap("UIBattleWindow", "Auto");
        game.World.Until(() => bank[ZERER_GlobalData.m_iUserId] != 50_000, "a hit after it", 60);
        Assert.DoesNotContain(game.World.LogEntries, entry => entry.Kind == LogKind.Exception);
    }

    [Fact]
    public void Who_leaves_a_trial_finds_his_own_gold_in_the_lobby()
    {
        using var web = new WebServer();
        using var game = Enter(new Bank(50_000), web);
        int ice = GDUtil.myPlayerNode!.GetPropNum(309);
        game.Tap("LobbyPanel", "Tasks");
        game.World.Run(1);
        game.Tap("UITrialWindow", "Hero");
        game.Until(() => GDUtil.myPlayerNode?.m_iCurGoldNum > 900_000 && !UILoadingWindow.Need().IsVisible(), "the gold to practise with");
        game.Until(() => Monsters.Count > 0, "the first to try them on");
        game.World.Run(1);
        Self!.SetPos(Monsters[0].GetBodyPos() + new Vector3(0, 0, 2));
        foreach (string skill in new[] { "Clone", "Freeze", "Violent" }) game.Tap("UIBattleSkillWindow", skill);     // all that it promises
        bool freezes = false;
        game.World.Until(() => (freezes |= Monsters.Exists(monster => monster.GetStatus() == ZERER_BaseMonster.MonsterStatusEnum.FREEZE))
            && GDUtil.myPlayerNode is { } me && me.bUsingAvatar() && me.bUsingViolent(), "ice, clones and violent shots", 20);
        game.Tap("UIBattleWindow", "Back");
        game.World.Run(1);
        game.Tap("UIAlertWindow", "Confirm");
        game.Until(() => game.Shows("LobbyPanel") && GDUtil.myPlayerNode?.m_iCurGoldNum == 50_000, "his own");
        Assert.Equal(ice, GDUtil.myPlayerNode!.GetPropNum(309));
    }

    /// What a server sends that knows the layout only from its description, in the bytes that it was given.
    [Fact]
    public void Ready_made_frames_bring_a_monster_walk_it_and_kill_it()
    {
        static byte[] Hex(string hex) => Convert.FromHexString(hex);
        using var web = new WebServer();
        FrameServer? room = null, battle = null;
        for (int tries = 0; battle is null; tries++)
        {
            room = new FrameServer();
            try { battle = new FrameServer(room.Port + 2); }
            catch (System.Net.Sockets.SocketException) when (tries < 20) { room.Dispose(); }
        }
        using var ended = room!;
        using var endedToo = battle;
        int user = 0;
        FrameServer.Client? seat = null;
        room!.Received += (client, body) =>
        {
            if (body[2] == 2 && body[3] == 0xFE)
            {
                user = System.Buffers.Binary.BinaryPrimitives.ReadInt32BigEndian(body.AsSpan(8));
                client.SendRaw(Hex("030100180300040000000000000000000a00000000000000"));
                client.SendRaw(Hex("030100240300050000000000000000005e00000000000000000000000000000000000000"));
                client.Send(Body.Room(65027, 312).Be32(68, user));
                client.SendRaw(Hex("0301002003004f000000000000000000000000000f0000000000000000000000"));
            }
            else if (body[2] == 4 && body[3] == 0xFE) client.SendRaw(Hex("03010018030005fe00000000010000000100000001010000"));
        };
        battle.Received += (client, body) =>
        {
            if (body[0] == 1) client.SendRaw(Hex("03010010020100000000000000000000"));
            if (body[0] != 98) return;
            client.Send(
                Body.Battle(19, 68).U8(1, 1).Halves(4, 5000).I32(12, user).U8(21, 1).I32(28, 100).I32(52, 100).I32(56, 100).U16(66, 1),
                Body.Battle(106, 44).U8(1, 1).I32(4, user).U16(8, 1).Put(12, (byte[])new Body(32).I32(0, 1).U16(12, 30000).U8(16, 1)),
                Body.Union(252, 83, 16).U8(2, 1).U8(3, 1).I32(4, user).U16(8, 1).U16(10, 30000).U8(12, 1));
            client.SendRaw(Hex("0301000862010100"));
            client.SendRaw(Hex("0301000a030001000000"));
            client.SendRaw(Hex("03010028a000b90b000000000700000000000000e2040000d4feffff6400000064000000b0040000"));
            seat = client;
        };
        using var game = EnterAt(room.Port, new Bank(), web);
        SitDown(game);
        var monster = Monsters.Single();
        Assert.Equal((3001, 7u, 100), (monster.m_iType, monster.m_iMainId, monster.m_iMaxHp));
        Assert.InRange((monster.GetBodyPos() - new Vector3(12.5f, 0, -3)).Length(), 0, 1);

        seat!.SendRaw(Hex("03010014a700000007000000f4010000f4010000"));
        game.World.Until(() => (monster.GetBodyPos() - new Vector3(5, 0, 5)).Length() < 1, "the monster to arrive", 30);
        var me = GDUtil.myPlayerNode!;
        seat.SendRaw(Hex("0301002006000100000039306400000000000000000000000000000000000000"));
        game.Until(() => me.m_iCurGoldNum == 4900, "the hit to be paid");
        seat.SendRaw(Hex("0301003406010100000039306400000000000000000000000000000000000000b90b000007000000d00700000000000000000000"));
        game.Until(() => me.m_iCurGoldNum == 6800, "the kill to pay");
        game.World.Until(() => Monsters.Count == 0, "the body to go", 30);
        Assert.True(game.Errors == "", Short(game.Errors));
    }

    [Fact]
    public void Evening_after_evening_leaves_nothing_behind()
    {
        var bank = new Bank();
        using var web = new WebServer();
        // The same each evening: who comes late in a tide would be met for the first time in one of the last, and weigh from then on.
        using var server = new GameServer(new Rules { RoomType = 84, Bank = bank, Bet = 10, Monsters = [3001, 3038, 3092], Crowd = 10, Robots = 2 });
        using var game = Enter(bank, web, server);
        for (int evening = 0; evening < 16; evening++)
        {
            game.World.Run(9);                              // until the scene has cleaned up after the last one
            game.Weigh();
            Assert.Equal(1, DispatcherUtil.GetSocketDispatcherCount());         // the web service
            SitDown(game);
            game.Tap("UIBattleWindow", "Auto");
            game.World.Run(15);
            LuaManager.Need().LuaEnv.Run("BattleScene.Leave()", "test");
            game.Until(() => game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible(), "the lobby");
        }
        game.AssertNothingWasLeftBehind();
    }

    [Theory]
    [InlineData(false, false)]          // nobody answers
    [InlineData(true, false)]           // the room lets him in, the battle does not
    [InlineData(true, true)]            // the server sends him out
    public void Who_can_not_stay_is_told_why_and_led_back_to_the_lobby(bool online, bool battle)
    {
        var bank = new Bank();
        using var web = new WebServer();
        using var server = new GameServer(new Rules { RoomType = 84, Bank = bank, Tides = true });
        using var game = Enter(bank, web, online ? server : null);
        if (battle)
        {
            SitDown(game);
            game.Tap("UIBattleWindow", "Back");                 // an open question: he is told all the same
            game.Until(() => game.Shows("UIAlertWindow"), "the question");
            server.Battle.Kick(GDUtil.myPlay.m_iTableNumExtra, 9);
            game.Until(() => (RealGame.Ask("Windows.Get(UIAlertWindow).m_comps.Content.text") as string)!.Contains("Code(9)"), "the reason");
        }
        else
        {
            if (online) server.Battle.Dispose();
            game.Tap("LobbyPanel", "Start");
        }
        game.Until(() => game.Shows("UIAlertWindow"), "the reason");
        game.World.Run(1);
        game.Tap("UIAlertWindow", "Close");
        Assert.Equal(LevelStartor.EDomain.Lobby, ResLoader.loadingTargetDomain);                 // he saw it, and need not wait until it goes by itself
        game.Until(() => game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible(), "the lobby");
    }

    [Fact]
    public void Who_goes_on_playing_on_another_device_is_told_so_on_the_first()
    {
        var bank = new Bank();
        using var web = new WebServer();
        using var server = new GameServer(new Rules { RoomType = 84, Bank = bank, Tides = true });
        using var game = Enter(bank, web, server);
        SitDown(game);
        game.Tap("UIBattleWindow", "Back");                     // an open question: he is told all the same
        game.Until(() => game.Shows("UIAlertWindow"), "the question");
        using var other = new System.Net.Sockets.TcpClient("127.0.0.1", server.Battle.Port);
        other.GetStream().Write(FrameServer.Client.Frame(Body.Battle(1, 32).I32(4, ZERER_GlobalData.m_iUserId)));
        game.Until(() => (RealGame.Ask("Windows.Get(UIAlertWindow).m_comps.Content.text") as string)!.Contains("其它设备"), "word of it");
        game.World.Run(1);
        game.Tap("UIAlertWindow", "Close");
        game.Until(() => game.Shows("LoginPanel"), "the login");
    }
}
