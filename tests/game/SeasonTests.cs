using Peers;

namespace Tests;

/// What brings a player back tomorrow: the season's tasks and its level, and what the trials pay.
public class SeasonTests
{
    const int Monday = 20_000;

    static int OpenToday(Bank bank, int user) => bank.Of(user).Reached.Count(step => step >= 0);

    [Fact]
    public void Each_day_the_village_asks_for_something_else_and_nothing_is_lost()
    {
        int today = Monday;
        var bank = new Bank(0) { Today = () => today };
        var account = bank.Of(7);
        account.Did(Deed.Catch, 150 + 350);
        Assert.True(account.TakeTask(0, 0));
        Assert.False(account.TakeTask(0, 0));                              // asked for twice
        Assert.False(account.TakeTask(0, 2) || account.TakeTask(99, 0) || account.TakeTask(0, -1));
        Assert.Equal(500, account.Gold);

        var seen = new HashSet<int>();
        for (int day = 0; day < 7; day++, today++)
        {
            int[] steps = bank.Of(7).Reached;
            Assert.Equal(6, OpenToday(bank, 7));                            // four of the day, two of the season
            if (day > 0) Assert.Equal(0, steps[0]);
            seen.UnionWith(Enumerable.Range(0, steps.Length).Where(line => steps[line] >= 0));
        }
        Assert.Equal(10, seen.Count);
        Assert.Equal(500 + 700, account.Gold);                              // what he had earned on Monday and left there
    }

    [Fact]
    public void Enough_for_the_village_is_told_at_the_table_taken_in_the_lobby_and_hangs_lanterns_on_the_pier()
    {
        var bank = new Bank(50_000) { Today = () => Monday };
        using var web = new WebServer();
        using var server = new GameServer(new Rules { RoomType = 84, Bank = bank, Bet = 10, Monsters = [3001], Crowd = 4, Hits = 1, Reach = 4 });
        using var game = TableTests.Enter(bank, web, server);
        var account = bank.Of(ZERER_GlobalData.m_iUserId);
        account.Did(Deed.Catch, 149);
        Assert.False(Waits());

        TableTests.SitDown(game);
        game.Tap("UIBattleWindow", "Auto");
        game.World.Until(() => RealGame.Ask("Windows.Get(UIBattleWindow).m_comps.HintText.text") is "渔汛：打倒 150 只猎物，办到了！回码头领谢礼", "word of it", 60);
        RealGame.Ask("BattleScene.Leave()");
        game.Until(() => game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible() && Waits(), "the mark in the lobby");
        TableTests.HearWhatHeOwns(game);

        // The answer is lost; asked again, it is paid once.
        game.Tap("LobbyPanel", "Season");
        game.World.Run(.5);
        long gold = account.Gold;
        web.Reply = request => request.Type == 63 ? [.. bank.Answer(request).Take(0)] : bank.Answer(request);
        CampTests.TapCell(game, "UISeasonWindow", "打倒 150 只猎物", "Take");
        game.Until(() => account.Gold == gold + 500, "his thanks");
        CampTests.HearThatNoAnswerCame(game);
        web.Reply = bank.Answer;
        CampTests.TapCell(game, "UISeasonWindow", "打倒 150 只猎物", "Take");
        game.Until(() => !Waits(), "the answer");
        Assert.Equal(gold + 500, account.Gold);

        foreach (var deed in Enum.GetValues<Deed>()) account.Did(deed, deed == Deed.Gold ? 100_000 : 400);
        for (int line = 0; line < 8; line++) account.TakeTask(line, line == 0 ? 1 : 0);
        RealGame.Ask("ZERER_HttpMediator.AskAccount()");
        game.Until(Waits, "the level's rewards");
        Assert.Equal(0, Lanterns());
        for (int i = 1; i <= 3; i++)
        {
            TableTests.HearWhatHeOwns(game);
            int taken = BitConverter.ToInt32(account.DescribeSeason(), 88);
            CampTests.TapOn(game, $"Windows.Get(UISeasonWindow):CellsOf(Windows.Get(UISeasonWindow).m_comps.Gifts)[{i}].gameObject.transform");
            game.Until(() => BitConverter.ToInt32(account.DescribeSeason(), 88) != taken, $"reward {i}");
        }
        game.Until(() => Lanterns() == 1, "the first lantern");
        Assert.True(game.Errors == "", TableTests.Short(game.Errors));

        static bool Waits() => RealGame.Ask("Windows.Get(LobbyPanel).m_comps.Waits.gameObject.ActiveSelf") is true;
        static int Lanterns() => GameObject.Find("Lanterns")!.GetComponentsInChildren<Renderer>().Count;
    }

    [Theory]
    [InlineData(true, "icon_gold")]                                         // he had it already
    [InlineData(false, "weapon_30001")]                                     // it was lent, and is his by now
    public void A_reward_that_he_has_taken_stays_what_it_was(bool before, string icon)
    {
        const int Bow = 30001;
        var bank = new Bank(100_000) { Today = () => Monday };
        using var web = new WebServer();
        using var game = TableTests.Enter(bank, web);
        var account = bank.Of(ZERER_GlobalData.m_iUserId);
        if (before) Assert.True(account.Buy(1, Sort.Bow, Bow));
        foreach (var deed in Enum.GetValues<Deed>()) account.Did(deed, 400);
        for (int line = 0; line < Season.Lines; line++) account.TakeTask(line, 0);
        Assert.True(account.TakeReward(1, 1));
        if (!before) Assert.True(account.Buy(1, Sort.Bow, Bow));
        RealGame.Ask("ZERER_HttpMediator.AskAccount()");
        game.Until(() => RealGame.Ask("Wardrobe.IsHis(Wardrobe.BOW, 30001) and Season.Level() == 1") is true, "what he has");
        game.Tap("LobbyPanel", "Season");
        game.World.Run(.5);
        Assert.Equal(icon, RealGame.Ask("Windows.Get(UISeasonWindow):CellsOf(Windows.Get(UISeasonWindow).m_comps.Gifts)[2].Icon.sprite.Name"));
        Assert.Equal("", game.Errors);
    }

    [Fact]
    public void Who_goes_on_tapping_takes_the_thanks_and_does_not_sail_out()
    {
        var bank = new Bank(50_000) { Today = () => Monday };
        using var web = new WebServer();
        using var game = TableTests.Enter(bank, web);
        var account = bank.Of(ZERER_GlobalData.m_iUserId);
        account.Did(Deed.Catch, 150);
        RealGame.Ask("ZERER_HttpMediator.AskAccount()");
        game.Until(() => RealGame.Ask("Season.HasReward()") is true, "the mark in the lobby");
        game.Tap("LobbyPanel", "Season");
        game.World.Run(.5);
        CampTests.TapCell(game, "UISeasonWindow", "打倒 150 只猎物", "Take");
        game.Until(() => account.Gold == 50_500 && RealGame.Ask("Season.HasReward()") is false, "his thanks");
        TableTests.HearWhatHeOwns(game);
        for (int tap = 0; tap < 3; tap++)
        {
            CampTests.TapCell(game, "UISeasonWindow", "打倒 350 只猎物", "Go");     // has come in its place
            Assert.True(game.Shows("UISeasonWindow"));
            game.World.Run(.3);
        }
        game.World.Run(.5);
        CampTests.TapCell(game, "UISeasonWindow", "打倒 350 只猎物", "Go");
        game.World.Run(.5);
        Assert.False(game.Shows("UISeasonWindow"));
    }

    [Fact]
    public void A_trial_pays_once_a_day_and_says_so_before_and_after()
    {
        int today = Monday;
        var bank = new Bank(50_000) { Today = () => today };
        using var web = new WebServer();
        using var game = TableTests.Enter(bank, web);
        var account = bank.Of(ZERER_GlobalData.m_iUserId);
        int heard = 0;
        web.Reply = request => bank.Answer(request) is var answer && request.Type == 65 ? (++heard, answer).answer : answer;
        Assert.Equal("×1,000", Shown());
        Assert.Equal("好箭法\n今天的谢礼：金币 ×1,000", Win());
        game.Until(() => account.Gold == 51_000 && Shown() == "明天再来", "his thanks");
        Assert.Equal("好箭法", Win());
        game.Until(() => heard == 2, "the second answer");
        Assert.Equal(51_000, account.Gold);

        today++;
        RealGame.Ask("ZERER_HttpMediator.AskAccount()");
        game.Until(() => Shown() == "×1,000", "the next day");
        web.Reply = _ => [];
        Win();                                                              // nobody hears it, nor when he is back
        game.World.Run(1);
        ResLoader.LoadLobby();
        game.Until(() => UILoadingWindow.Need().IsVisible(), "the curtain");
        game.Until(() => game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible(), "the pier");
        game.World.Run(1);
        web.Reply = bank.Answer;
        game.Until(() => account.Gold == 51_000 + 800 + 1000, "what he has won, and yesterday's thanks for a task won");

        game.Until(() => RealGame.Ask("select(3, Season.Thanks(1))") is true, "word of it");

        today++;                                                            // in the midst of a trial
        long gold = account.Gold;
        Win();
        game.Until(() => account.Gold >= gold + 1000, "the new day's thanks");
        Assert.True(game.Errors == "", TableTests.Short(game.Errors));

        static object? Win() => RealGame.Ask("Season.Win(1, '好箭法')");

        string? Shown()
        {
            if (!game.Shows("UITrialWindow"))
            {
                game.Tap("LobbyPanel", "Tasks");
                game.World.Run(.5);
            }
            return RealGame.Ask("Windows.Get(UITrialWindow).trials[1]['Thanks/Count'].text") as string;
        }
    }

    /// The service is newer than the player's tables.
    [Fact]
    public void A_level_that_nobody_here_knows_hides_the_season_and_nothing_else()
    {
        var bank = new Bank(50_000);
        using var web = new WebServer();
        using var game = TableTests.Enter(bank, web);
        game.Tap("LobbyPanel", "Season");
        game.World.Run(.5);
        web.Reply = request =>
        {
            byte[] answer = bank.Answer(request);
            BitConverter.TryWriteBytes(answer.AsSpan(24 + 16 * BitConverter.ToInt32(answer, 20) + 4), 99);
            return answer;
        };
        bank[ZERER_GlobalData.m_iUserId] = 70_000;
        RealGame.Ask("ZERER_HttpMediator.AskAccount()");
        game.Until(() => RealGame.Ask("Windows.Get(LobbyPanel).m_comps.Gold.text") is "70,000", "his gold");
        game.World.Run(.5);
        Assert.False(game.Shows("UISeasonWindow"));
        game.Tap("LobbyPanel", "Present");
        game.World.Run(.5);
        game.Tap("UIGreetingWindow", "Take");
        game.Until(() => RealGame.Ask("Greeting.HasPresent()") is false, "his present");
        game.Escape();
        game.Tap("LobbyPanel", "Season");
        Assert.Equal((true, false), (game.Shows("UITipWindow"), game.Shows("UISeasonWindow")));
        Assert.True(game.Errors == "", TableTests.Short(game.Errors));
    }
}
