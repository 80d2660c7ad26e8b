namespace Tests;

/// The hunt that needs no server.
public class TutorialTests
{
    static List<ZERER_BaseMonster> Monsters => GameMonsterManager.Need().m_lisMonsters;

    [Theory]
    [InlineData(false)]
    [InlineData(true)]          // in the real window, with real clicks
    public void A_newcomer_plays_it_from_the_login_panel_to_its_end(bool window)
    {
        using var web = new Peers.WebServer();
        using var game = new RealGame(.05, window: window, web: web.Url);
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        game.World.Run(1);
        Assert.Equal("Guide", StandsOut());
        game.Tap("LoginPanel", "Guide");
        game.Until(() => LevelStartor.CheckInstance() && GamePlayerManager.Get()?.GetSelfCharacter() != null && Monsters.Count == 4, "the hunter and his game");
        Assert.Equal([90, 180, 270, 360], Monsters.Select(monster => monster.m_iNowHp).Order());
        game.Until(() => !UILoadingWindow.Need().IsVisible(), "the curtain to rise");
        game.World.Run(1);
        Assert.Equal(0, ((RectTransform)RealGame.Ask("Windows.Get(UIBattleWindow).m_comps.Hint")!).anchoredPosition.X);

        var crab = Monsters.MinBy(monster => monster.GetBodyPos().Length())!;
        var place = Camera.Main!.WorldToScreen(crab.GetBodyPos() + new Vector3(0, .6f, 0));
        if (window) AssertIsSeen(crab, (int)place.X, (int)place.Y);
        game.TapAt(new(place.X, place.Y));
        game.Until(() => crab.m_iNowHp < crab.m_iMaxHp, "the first arrow to strike");

        game.Tap("UIBattleWindow", "Auto");
        static bool Has(int kind) => Monsters.Exists(monster => monster.m_iType == kind && monster.m_iNowHp > 0);
        static bool Counts() => LuaManager.Need().LuaEnv.Load("return UIBattlePrizeWindow.IsCounting()", "test").CallWith() is true;
        game.World.Until(() => Has(3805), "the chest", 120);
        game.World.Until(() => Counts() || Has(3403), "what was in the chest", 120);
        Assert.False(Has(3403), "the boss did not wait for the chest to be counted");
        game.World.Until(() => Has(3403), "the boss", 120);
        Assert.False(Counts(), "the boss did not wait for the chest to be counted");
        long gold = GDUtil.myPlayerNode!.m_iCurGoldNum;
        game.World.Until(() => game.Shows("UIAlertWindow"), "the end", 120);
        Assert.True(gold > 1000 + 3768);
        Assert.Equal(2 * 30970, GDUtil.myPlayerNode!.m_iCurGoldNum);
        game.World.Run(1);
        game.Tap("UIAlertWindow", "Close");
        game.Until(() => game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible(), "the pier");
        Assert.Matches(@"^\D{3}\d{5}$", ZERER_GlobalData.nickname);
        game.Until(() => GDUtil.myPlayerNode!.m_iCurGoldNum == 8_000_000, "his own gold");
        game.World.Run(1);
        game.Tap("LobbyPanel", "Back");
        game.Until(() => game.Shows("LoginPanel"), "the way back");
        Assert.Equal("Enter", StandsOut());
        Assert.True(game.Errors == "", game.Errors);
    }

    [Fact]
    public void A_newcomer_whom_the_service_refuses_hears_why_and_finds_the_login()
    {
        using var web = new Peers.WebServer { Reply = _ => [255, .. "码头上人太多了"u8] };
        using var game = new RealGame(.05, web: web.Url);
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        game.World.Run(1);
        game.Tap("LoginPanel", "Guide");
        game.Until(() => game.Shows("UIBattleWindow") && !UILoadingWindow.Need().IsVisible(), "the tutorial");
        RealGame.Ask("GuideGameMainLevelStartor:End()");
        foreach (string says in new[] { "灯塔熄灭了，海滩归你了。\n码头上有人等你一起出海。", "码头上人太多了" })
        {
            game.Until(() => game.Shows("UIAlertWindow") && RealGame.Ask("Windows.Get(UIAlertWindow).m_comps.Content.text") as string == says, says);
            game.World.Run(1);
            game.Tap("UIAlertWindow", "Close");
        }
        game.Until(() => game.Shows("LoginPanel"), "the login panel again");
        Assert.True(game.Errors == "", game.Errors);
    }

    /// Which of the login's buttons is the coral one.
    static string StandsOut() => new[] { "Enter", "Guide" }.Single(button => ((Image)RealGame.Ask($"Windows.Get(LoginPanel).m_comps.{button}")!).sprite!.Name.EndsWith("button_main", StringComparison.Ordinal));

    /// The picture is another one where it stands once it isn't drawn.
    static void AssertIsSeen(ZERER_BaseMonster monster, int x, int y)
    {
        const int Around = 30, Clearly = 40;
        var renderers = monster.GetActorModel()!.GetRendererList();
        var with = Picture();
        foreach (var renderer in renderers) renderer!.Enabled = false;
        var without = Picture();
        foreach (var renderer in renderers) renderer!.Enabled = true;
        int changed = (from dx in Enumerable.Range(-Around, 2 * Around)
                       from dy in Enumerable.Range(-Around, 2 * Around)
                       let a = with[x + dx, y + dy]
                       let b = without[x + dx, y + dy]
                       where Math.Abs(a.r - b.r) + Math.Abs(a.g - b.g) + Math.Abs(a.b - b.b) > Clearly
                       select 1).Count();
        Assert.True(changed > 200, $"a monster of {changed} points");

        static Picture Picture()
        {
            World.Current.Frame();
            return World.Current.Part<Drawing>().ReadScreen()!;
        }
    }

    [Theory]
    [InlineData("Team", 4)]
    [InlineData("Boss", 1)]
    [InlineData("Hero", 1)]
    public void Each_trial_is_played_from_the_lobby_to_its_end(string button, int hunters)
    {
        using var game = new RealGame(.05);
        FirstRunTests.LogIn(game);
        game.Tap("LobbyPanel", "Tasks");
        game.World.Run(1);
        game.Tap("UITrialWindow", button);
        game.Until(() => GamePlayerManager.Get()?.m_lisMainCharacters.Count == hunters && Monsters.Count > 0 && !UILoadingWindow.Need().IsVisible(), "the hunters and their game");
        game.World.Run(1);
        long gold = GDUtil.myPlayerNode!.m_iCurGoldNum;
        // What would do nothing there isn't shown.
        Assert.Equal((button != "Team", false), (RealGame.Ask("Windows.Get(UIBattleSkillWindow).m_comps.Pierce.gameObject.ActiveSelf"), RealGame.Ask("Windows.Get(UIBattleWindow).m_comps.More.gameObject.ActiveSelf")));
        if (!GDUtil.myPlayerNode.m_bAutoFight) game.Tap("UIBattleWindow", "Auto");
        game.World.Until(() => game.Shows("UIAlertWindow"), "the end", 300);
        Assert.True(GDUtil.myPlayerNode.m_iCurGoldNum > gold, "he has earned nothing");
        game.World.Run(1);
        game.Tap("UIAlertWindow", "Close");
        game.Until(() => game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible(), "the lobby");
        Assert.False(ZERER_GlobalData.isTeamUpGuide);
        Assert.True(game.Errors == "", game.Errors);
    }

    /// The first is the tutorial itself.
    [Theory]
    [InlineData("")]
    [InlineData("Team")]
    [InlineData("Boss")]
    public void Who_strays_is_found_again_by_his_game(string button)
    {
        using var game = new RealGame(.05);
        if (button == "")
        {
            game.Until(() => game.Shows("LoginPanel"), "the login panel");
            game.World.Run(1);
            game.Tap("LoginPanel", "Guide");
        }
        else
        {
            FirstRunTests.LogIn(game);
            game.Tap("LobbyPanel", "Tasks");
            game.World.Run(1);
            game.Tap("UITrialWindow", button);
        }
        game.Until(() => GamePlayerManager.Get()?.GetSelfCharacter() != null && Monsters.Count > 3 && !UILoadingWindow.Need().IsVisible(), "the hunter and his game");
        foreach (var place in new Vector3[] { new(16, 0, 18), new(-18, 0, -20), new(25, 0, 0) })
        {
            var hunter = GamePlayerManager.Need().GetSelfCharacter()!;
            hunter.OnClickTerrain(place);
            game.World.Run(20);
            Assert.InRange(Vector3.Distance(hunter.GetBodyPos(), place), 0, 3);
            foreach (var monster in Monsters.Where(monster => !monster.IsDeadStatus()))
            {
                var seen = Camera.Main!.WorldToScreen(monster.GetCenterPos());
                Assert.True(seen.X > 0 && seen.X < World.Current.Display.Width && seen.Y > 0 && seen.Y < World.Current.Display.Height, $"{monster.m_iType} stays at {monster.GetBodyPos()}, the hunter at {place}");
            }
            var resting = Monsters.Where(monster => monster.GetStatus() is ZERER_BaseMonster.MonsterStatusEnum.IDLE or ZERER_BaseMonster.MonsterStatusEnum.SPECIALIDLE).ToList();
            var inside = from a in resting from b in resting where a != b && Vector3.Distance(a.GetBodyPos(), b.GetBodyPos()) < 1.5f select $"{a.m_iType} in {b.m_iType} at {a.GetBodyPos()}";
            Assert.Equal([], inside);
        }
    }

    /// A show hides the names for a while, and hunters come and go meanwhile.
    [Fact]
    public void No_name_stays_without_its_hunter()
    {
        using var game = new RealGame(.05);
        FirstRunTests.LogIn(game);
        game.Tap("LobbyPanel", "Tasks");
        game.World.Run(1);
        game.Tap("UITrialWindow", "Team");
        string Names() => string.Join(' ', from text in UIManager.Get()?.FindWindow("UIBattleHpWindow")?.GetComponentsInChildren<Text>() ?? [] where text.gameObject.Name == "PlayerName" orderby text.text select text.text);
        game.Until(() => GamePlayerManager.Get()?.m_lisMainCharacters.Count == 4 && !UILoadingWindow.Need().IsVisible(), "the hunters");
        game.Until(() => Names().Split(' ').Length == 3, "their names");
        var panel = UIManager.Need().FindWindow("UIBattleHpWindow")!;
        panel.Hide();
        game.World.Run(1);
        string gone = GDUtil.tableItem.m_ArrSPlayers[2]!.m_strNickName;
        GamePlayerManager.Need().RemoveOtherPlayer(2);
        game.World.Run(1);
        panel.Show();
        game.World.Run(1);
        Assert.Equal(2, Names().Split(' ').Length);
        Assert.DoesNotContain(gone, Names());
        Assert.True(game.Errors == "", game.Errors);
    }

    [Fact]
    public void Battle_after_battle_leaves_nothing_behind()
    {
        using var game = new RealGame(.05);
        var routines = new List<int>();
        for (int round = 0; round < 20; round++)
        {
            game.Until(() => game.Shows("LoginPanel"), "the login panel");
            game.World.Run(9);                              // until the scene has cleaned up after the last one
            game.Weigh();
            routines.Add(game.World.World.Part<Routines>().Count);
            game.Tap("LoginPanel", "Guide");
            game.Until(() => LevelStartor.CheckInstance() && GamePlayerManager.Get()?.GetSelfCharacter() != null && Monsters.Count == 4 && !UILoadingWindow.Need().IsVisible(), "the battle");
            game.World.Run(1);
            game.Tap("UIBattleWindow", "Auto");
            game.World.Run(12);
            ResLoader.LoadLogin();
        }
        game.Until(() => game.Shows("LoginPanel"), "the way back");
        game.AssertNothingWasLeftBehind();
        Assert.True(Middle(routines[10..]) <= Middle(routines[..10]), string.Join(' ', routines));
        Assert.Null(DispatcherUtil.GetDispatcher(""));

        static int Middle(List<int> counts) => counts.Order().ElementAt(counts.Count / 2);
    }
}
