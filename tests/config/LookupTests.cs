/*
 * Checks the answers of the configuration tables against small tables written in the tests, and
 * how `ZERER_Config` loads them on demand. Most tests feed text straight into one table through
 * `Load`; the later ones put a function into `TableSource.Instead`, or pack real files and start a
 * client. Several lookups also depend on static state such as `ZERER_GlobalData` and
 * `ResLoader.loadingRandomSeed`, which a test must set before it asks.
 */
namespace Tests.Configuration;

/// What the tables answer that start-up, lobby and loading read.
public sealed class LookupTests : IDisposable
{
    readonly TestWorld world = new();

    public void Dispose() => world.Dispose();

    static T Load<T>(string content) where T : new()
    {
        // `dynamic` finds `LoadContent` at run time, since `T` promises only a constructor. A
        // table class without that method therefore fails when the test runs, not when it
        // compiles.
        dynamic table = new T();
        // Blanks become tabs, so no cell may contain one, and blanks at the end of a row are empty
        // cells that must stay for the row to match the header's width.
        table.LoadContent(typeof(T).Name, content.Replace(' ', '\t'));
        return table;
    }

    /// <summary>
    /// Rooms 84 to 86 differ in bet, boss and fish. Room 87 is a power room and 94 has showType 2,
    /// and no lookup below chooses either.
    /// </summary>
    static ZERER_ConfigRoomInfo Rooms() => Load<ZERER_ConfigRoomInfo>("""
        id roomId isPowerRoom isOpen minBet bossChallenge fishList showType playerTransferPos playerAppearPos monsterExitPos bossAppearPos stageMonsterId stageMonsterPri stageMonsterSummonPos
        1 84 0 1 1 0 101|102 1 3.5,-7 1,2,3 0,0|4,0 1.5,0,-2 101|102|101 1|2|3 12|30|5
        2 85 0 1 100 0 101 1     101|102 5 
        3 86 0 1 100 2 103 1       
        4 87 1 1 5000 9  1       
        5 94 0 1 200 0 101 2       
        """);

    [Theory]
    [InlineData(0, 0, 84, -1, false)]
    [InlineData(50, 0, 84, 84, false)]
    [InlineData(300, 0, 85, 85, false)]
    [InlineData(300, 2, 86, 85, true)]
    public void The_highest_room_that_bet_and_boss_unlock(long bet, int bossesBeaten, int room, int roomWith101, bool all)
    {
        var rooms = Rooms();
        // Must be set before the lookups, which compare it with `bossChallenge`: at a bet of 300,
        // room 86 opens only once it is 2.
        ZERER_GlobalData.bossChallengeLastFinishId = bossesBeaten;
        // A bet of 0 still gives room 84, whose minimum is 1, while the search by monster answers
        // -1. At 300 with boss 2 beaten the best room is 86, but only 85 has monster 101. All
        // normal rooms then count as unlocked, although power room 87 asks 5000.
        Assert.Equal((room, roomWith101, all), (rooms.FindUnlockMaxBetRoomId(bet), rooms.FindUnlockMaxBetRoomIdByMonsterId(101, bet), rooms.isAllNormalRoomUnlock(bet)));
    }

    [Fact]
    public void Places_of_a_room()
    {
        var rooms = Rooms();
        // Two numbers are x and z with y left at 0; three are x, y and z. The summon position is
        // the exception: 12|30|5 is x, z, y and gives (12, 5, 30).
        Assert.Equal(new Vector3(3.5f, 0, -7), rooms.GetTransferPos(84));
        Assert.Equal(new Vector3(1, 2, 3), rooms.GetPlayerAppearPos(84));
        Assert.Equal(new Vector3(1.5f, 0, -2), rooms.GetBossAppearPos(84));
        Assert.Equal(new Vector3(12, 5, 30), rooms.GetSummmonPos(84));
        Assert.Equal(Vector3.Zero, rooms.GetExitPos(84, new(2, 0, 0)));          // as near as the other, and first
        Assert.Equal(new Vector3(4, 0, 0), rooms.GetExitPos(84, new(3, 0, 0)));
        // Room 85 exists with empty cells and room 1 does not exist; both answer with zero vectors
        // and do not throw.
        foreach (int without in new[] { 85, 1 })
            Assert.Equal(default, (rooms.GetTransferPos(without), rooms.GetPlayerAppearPos(without), rooms.GetBossAppearPos(without), rooms.GetExitPos(without, Vector3.One)));
    }

    [Fact]
    public void Rounds_of_the_monsters_that_play_in_a_window()
    {
        // The later row of round 1 replaces the earlier one, so 5 and 6 appear and 10, 20, 30 do
        // not.
        Assert.Equal([2, 5, 6, 40], Load<ZERER_ConfigMonsterAnubisGuardBaseScoreInfo>("id round baseScore\n1 1 10|20|30\n2 2 40\n3 1 5|6\n").GetBaseScoreInfo());
        // No row has eliminateNum 7, so the highest one, 3, answers; the 4 is a place counted from
        // one, which gives 40.
        Assert.Equal(40, Load<ZERER_ConfigMonsterGoldSacrificeRateInfo>("id eliminateNum score\n1 2 1|2|3|4|5\n2 3 10|20|30|40|50\n").GetEliRate(7, 4));
        Assert.Equal([3, 5], Load<ZERER_ConfigMonsterGoldSacrificeRound>("id totalScore roundData\n1 90 5\n").GetElemTypeList(90));
        // 3 stands in the lists of line_8 and line_12, so the answer joins id 7 with 8 and with
        // 12, closing both pairs with a bar.
        var lines = Load<ZERER_ConfigMonsterLineboss>("id name line_8 line_10 line_12 line_14 line_16\n7 x 2|3 1 3|5 1 1\n");
        Assert.Equal(("7,8|7,12|", null), (lines.GetIdAndLineCount(3), lines.GetMultiList(7, 9)));
        Assert.Equal([3, 5], lines.GetMultiList(7, 12)!);
        var puppets = Load<ZERER_ConfigMonsterPuppet>("id total scores multi\n1 9 10|20 0|5|5\n").GetScoresList(1, 5);
        // Scores are sorted before they are joined, so the test fixes what a list contains but not
        // its inner order. The order of the two lists does count.
        Assert.Equal(["1 2 10 20", "1 10 20"], puppets.Select(scores => string.Join(' ', scores.Order())));
        var sums = new ZERER_ConfigMonsterSunDisc();
        // A number may be used repeatedly, and the last argument caps how many are added: with 2
        // allowed, 2+2+2 falls away and 3+3 stays.
        Assert.Equal([[2, 2, 2], [3, 3]], sums.CombinationSum([2, 3], 6, 3));
        Assert.Equal([[3, 3]], sums.CombinationSum([2, 3], 6, 2));
    }

    [Fact]
    public void Staged_monsters_of_the_room_that_the_player_is_in()
    {
        var rooms = Rooms();
        ZERER_GlobalData.m_serverRoomType = 84;
        // -1 stands for the current room, here 84. Monster 101 is listed twice there with
        // priorities 1 and 3, and the later one counts; 103 is not staged and gives 0.
        Assert.Equal((3, 2, 0), (rooms.GetStageMonsterPri(101, -1), rooms.GetStageMonsterPri(102, -1), rooms.GetStageMonsterPri(103, -1)));
        // Room 85 stages two monsters but has a single priority, 5. The second monster, 102, has
        // none at its place and so is no stage monster.
        Assert.Equal((5, false), (rooms.GetStageMonsterPri(101, 85), rooms.IsStageMonster(102, 85)));
    }

    [Fact]
    public void A_bad_position_stops_the_index_and_names_the_table()
    {
        var rooms = new ZERER_ConfigRoomInfo();
        Assert.Throws<FormatException>(() => rooms.LoadContent("roomInfo", "roomId\tplayerAppearPos\tplayerTransferPos\tmonsterExitPos\tstageMonsterSummonPos\n84\t\t\t\t\n85\t1,2\t\t\t\n86\t\t\t\t\n"));
        // Rows are indexed in table order, so room 84 is already known when the position of 85
        // throws, and 86 is never reached.
        Assert.True(rooms.IfExistRoomInfo(84) && !rooms.IfExistRoomInfo(86));
        Assert.Contains(world.Complaints, entry => entry.Contains("roomInfo: \"1,2\" has fewer than 3 parts"));
    }

    [Fact]
    public void The_tip_fits_the_picture_while_one_loading_lasts()
    {
        // The tips and pictures of row 2 are paired by place. Its third tip is empty, which is why
        // an empty tip must come with picture c.
        var row = Load<ZERER_ConfigLoadingTips>("id type roomid tips loadingPicture\n1 2 9 a x\n2 2 0 a|b||d a|b|c|d\n").FindNormalTips()!;
        var seen = new HashSet<string>();
        // This draw is expected again at the end, after `Seed(1)`. That works only while a new
        // `TestWorld` starts its generator in the same state as that seed and nothing draws before
        // this line.
        int next = World.Current.Random.Range(0, 1000);
        World.Current.Random.Seed(1);
        for (ResLoader.loadingRandomSeed = 0; ResLoader.loadingRandomSeed < 40; ResLoader.loadingRandomSeed++)
        {
            string tip = row.GetRandomTips(), picture = row.GetRandomLoadingPic();
            Assert.Equal(tip, row.GetRandomTips());
            Assert.Equal(tip == "" ? "c" : tip, picture);
            seen.Add(picture);
        }
        Assert.Equal(4, seen.Count);
        Assert.Equal(next, World.Current.Random.Range(0, 1000));       // the game's own luck is not touched
    }

    [Fact]
    public void The_lottery_level_ends_at_the_first_need_not_met()
    {
        var table = Load<ZERER_ConfigLotteryInfo>("id room_id lottery_levl need_gold_num props_id props_num\n1 84 1 0 7 1\n2 84 2 1000 8|9 5\n3 84 3 5000  \n4 84 4 10  \n");
        // With 1000 the level is 2: level 4 needs only 10, but the climb stops at level 3, which
        // needs 5000. Less than nothing, and a room without rows, both give level 1.
        Assert.Equal([1, 1, 2, 4, 1], new[] { -1, 999, 1000, 1000000 }.Select(gold => table.GetCurLotteryLev(84, gold)).Append(table.GetCurLotteryLev(1, 9999)));
        var row = table.GetLotteryInfoItem(84, 2)!;
        Assert.Equal((-1, 9, -1, 5, 0), (row.GetPropID(-1), row.GetPropID(1), row.GetPropID(2), row.GetPropNum(0), row.GetPropNum(1)));
    }

    [Fact]
    public void Conversions_are_rounded_up_and_the_last_way_counts()
    {
        var table = Load<ZERER_ConversionInfo>("id consume target\n1 2002-9 1001-1\n2 2002-3 1001-5\n");
        var row = table.TargetFindId(1001)!;
        // Row 2 makes 5 for 3 consumed. For 12 that is 12/5 rounded up, 3 conversions, consuming
        // 3*3 = 9; for 10 it is exactly 2.
        Assert.Equal((3, 9, 2, 0), (row.NeedConversionCount(12), row.NeedConversionConsumeCount(12), row.NeedConversionCount(10), row.NeedConversionCount(0)));
        Assert.Null(table.TargetFindId(1));
    }

    [Fact]
    public void Tables_load_once_when_asked_and_may_read_each_other()
    {
        var asked = new List<string>();
        TableSource.Instead = key =>
        {
            asked.Add(key);
            return key switch
            {
                "dialogueGroupInfo_txt" => new("id\tdialogueGroupId\tdialogueIdList\n1\t40\t5|9|7\n"),
                "dialogueInfo_txt" => new("id\tdialogueId\tdialogueContent\tspeakerId\tspeakerName\taudioFileName\n1\t5\thi\t1\t\t\n2\t7\told\t1\t\t\n3\t7\tnew\t1\t\t\n"),
                _ => null,
            };
        };
        // The source is replaced before the owner is made, so that `asked` records the loads from
        // the first one on.
        var tables = Owner();
        var group = tables.dialogueGroupInfo.Find(40)!;
        // Id 9 has no row and is skipped; id 7 has two, and the later one counts.
        Assert.Equal(["hi", "new"], group.GetDialogueInfoList().Select(row => row.dialogueContent));
        Assert.Same(group.GetDialogueInfoList(), group.GetDialogueInfoList());
        Assert.Same(tables.generalEffect, tables.generalEffect);
        Assert.NotSame(tables.generalEffect, tables.generalEffectGold);
        Assert.Null(tables.GetOverrideAnimationList("pike_AnimationList"));
        Assert.Null(tables.GetOverrideAnimationList("pike_AnimationList"));
        // The order shows that a table is fetched on first use, the dialogue rows only when the
        // group asks for them. Tables that were not found are remembered too: the animation list
        // is asked for twice but fetched once.
        Assert.Equal(["dialogueGroupInfo_txt", "dialogueInfo_txt", "generalEffect_txt", "generalEffectGold_txt", "pike_AnimationList_txt"], asked);
    }

    static ZERER_Config Owner()
    {
        new GameObject("Root").AddComponent<GlobalObject>();
        return ZERER_Config.Need();
    }
}

public class PackedTableTests
{
    [Fact]
    public void Tables_come_to_the_client_in_their_package()
    {
        // Three cells and 23 tabs make 26 columns. A new column in `ZERER_ConfigRoomInfoItem`
        // needs another tab here, or the row no longer matches the header and is left out.
        using var game = new PackedGame(
            ("tables/roomInfo.txt", Pack.Tables.HeaderOf(typeof(ZERER_ConfigRoomInfoItem)) + "9\t84\t新月岛" + new string('\t', 23) + "\n"),
            ("tables/audioKeyValue.txt", "audioItemName\tcategoryIndex\titemIndex\tsubItemIndex\tsubItemClipName\nsplash\t1\t2\t3\twater\n")).Pack().Start();
        int before = game.World.Complaints.Count();      // there is no content server
        var tables = ZERER_Config.Need();
        Assert.Equal("新月岛", tables.roomInfo.GetRoomName(84));
        Assert.Equal("water", Assert.Single(tables.audioKeyValue.GetClipInfo("splash")!).subItemClipName);
        // This table was not packed. It must come back empty and, as the next line checks, without
        // a further complaint.
        Assert.Empty(tables.monsterInfo.values);
        Assert.Equal(before, game.World.Complaints.Count());
    }
}
