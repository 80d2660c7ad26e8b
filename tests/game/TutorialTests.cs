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
        using var game = new RealGame(.05, window: window);
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        game.World.Run(1);
        game.Tap("LoginPanel", "Guide");
        game.Until(() => LevelStartor.CheckInstance() && GamePlayerManager.Get()?.GetSelfCharacter() != null && Monsters.Count == 4, "the hunter and his game");
        Assert.Equal([90, 180, 270, 360], Monsters.Select(monster => monster.m_iNowHp).Order());
        game.Until(() => !UILoadingWindow.Need().IsVisible(), "the curtain to rise");
        game.World.Run(1);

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
        game.Until(() => game.Shows("LoginPanel"), "the way back");
        Assert.True(game.Errors == "", game.Errors);
    }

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
        if (!GDUtil.myPlayerNode.m_bAutoFight) game.Tap("UIBattleWindow", "Auto");
        game.World.Until(() => game.Shows("UIAlertWindow"), "the end", 300);
        Assert.True(GDUtil.myPlayerNode.m_iCurGoldNum > gold, "he has earned nothing");
        game.World.Run(1);
        game.Tap("UIAlertWindow", "Close");
        game.Until(() => game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible(), "the lobby");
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
        Assert.True(routines.TakeLast(10).Max() <= routines.Take(10).Max(), string.Join(' ', routines));
        Assert.Null(DispatcherUtil.GetDispatcher(""));
    }
}
