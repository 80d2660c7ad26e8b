/*
 * Tests tables that describe a player's progress, where an answer often builds on several rows:
 * effects summed over titles, functions opened between two levels, waves gathered for a boss
 * stage. The first two tests load small tables through `Load`. The last one starts a `RealGame`
 * and waits for the login before it asks for the shipped tables, so its numbers follow the game's
 * own data.
 */
namespace Tests.Configuration;

/// Titles, unlocked functions, and the stages of the boss challenge.
public sealed class ProgressTableTests : IDisposable
{
    readonly TestWorld world = new();

    public void Dispose() => world.Dispose();

    static T Load<T>(string content) where T : new()
    {
        dynamic table = new T();
        table.LoadContent(typeof(T).Name, content.Replace(' ', '\t'));
        return table;
    }

    [Fact]
    public void Titles_add_up_their_effects()
    {
        var titles = Load<ZERER_ConfigAchievementTitleInfo>("""
            id name point generalEffect levelReward num icon
            0 none 0 9 9 9 
            1 a 10 3|3|5   
            2 b 20 3|4|0 7|8 1|2 
            3 c 30    
            """);
        // Title 0 is not counted, and its effect 9 appears in no sum below.
        Assert.Equal((3, 1), (titles.GetInfoCount(), titles.GetAwardCount()));
        Assert.Equal([3, 3, 5], titles.GetEffects(1)!);
        // An effect counts once per title: 3 stands twice in title 1 and once in title 2, which
        // makes 2. The effect 0 in title 2 is left out.
        Assert.Equal(new Dictionary<int, int> { [3] = 2, [4] = 1, [5] = 1 }, titles.GetPropertyLevel(3));
        Assert.Equal([3, 5, 4], titles.GetPropertyOrderList());
        Assert.Equal((2, 0), (titles.GetNextExtraAwardLevel(0), titles.GetNextExtraAwardLevel(2)));
        // The question is whether the next title has the effect: title 2 has 4 but not 5, and
        // there is none after title 3.
        Assert.Equal((true, false, false), (titles.GetNextLevelPropertyUpdate(1, 4), titles.GetNextLevelPropertyUpdate(1, 5), titles.GetNextLevelPropertyUpdate(3, 3)));
        Assert.Null(titles.GetAwardIds(1));
    }

    [Fact]
    public void Functions_open_between_two_levels()
    {
        var functions = Load<ZERER_ConfigFunctionUnlock>("""
            id desc sourceDesc name bundleId defaultShow unlockType unlockLevel unlockVipLevel bossChallenge unLockBet showDisplay showAnim showWindow showGuide
            1 - - late 70 0 0 12 0 0 0 0 0 0 0
            2 - - both 70|71 0 0 5 2 0 0 0 0 0 0
            3 - - never  0 0 0 0 0 0 0 0 0 0
            """);
        // The answer is sorted by unlock level, 5 before 12, not by table order. The lower level
        // is exclusive and the upper one inclusive, so 5 to 11 opens nothing. The row named never
        // stays out although its 0 lies above -1.
        Assert.Equal(["both", "late"], functions.GetUnlockListByLevel(-1, 12).Select(row => row.name));
        Assert.Empty(functions.GetUnlockListByLevel(5, 11));
        Assert.Equal("both", functions.GetUnlockListByVipLevel(1, 2).Single().name);
        Assert.Equal("late", functions.FindByBundleId(70)!.name);
    }

    [Fact]
    public void A_stage_has_the_waves_that_exist_and_a_wave_scores_its_monsters()
    {
        using var game = new RealGame();
        game.Until(() => game.World.World.FindComponent<LoginMain>() is not null, "the login");
        var tables = ZERER_Config.Need();
        var first = tables.bossChallenge.GetWaveConfig(1);
        Assert.Equal([101, 102, 103], first.Select(wave => wave.id));
        // The answer is one shared list that is refilled on every call. Asking for the unknown
        // stage 99 empties the list that `first` still holds, so a caller must finish with it, or
        // copy it, before asking again.
        Assert.Same(first, tables.bossChallenge.GetWaveConfig(99));
        Assert.Empty(first);
        Assert.Equal((20, 0, 0), (tables.bossChallengeMonsterWave.GetPoint(102, 3038), tables.bossChallengeMonsterWave.GetPoint(101, 1), tables.bossChallengeMonsterWave.GetPoint(9, 3038)));

        // Two monsters stand against one entry in the other columns. Even monster 5, which has a
        // 10 at its place, then scores 0.
        var shorter = Load<ZERER_ConfigBossChallengeMonsterWaveInfo>("id monsterId monsterNum monsterHP monsterPosition isBoss normalValue\n1 5|6 2 1 1 0 10\n");
        Assert.Equal(0, shorter.GetPoint(1, 5));
    }
}
