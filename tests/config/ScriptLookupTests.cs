/*
 * Loads a few rows into tables that game scripts query and compares a long list of answers in one
 * go. `Load` builds text tables from a compact notation and `Binary` writes the binary layout;
 * `Show` turns an answer into text, so that rows, lists, maps and nulls can be compared alike. The
 * single test builds its tables first, then collects the mismatches of all cases, and last checks
 * the logged errors. Duplicate keys, missing counts and unreadable numbers are in the rows on
 * purpose, because they decide which row or value wins.
 */
using System.Collections;
using System.Text;

namespace Tests.Configuration;

/// What the tables answer that only scripts read.
public sealed class ScriptLookupTests : IDisposable
{
    readonly TestWorld world = new();

    public void Dispose() => world.Dispose();

    /// Blanks part the columns, commas the rows; `_` is an empty cell and `~` a real underscore.
    static T Load<T>(string content) where T : new()
    {
        dynamic table = new T();
        // The order of the replacements matters. Comma and blank must become a line break before
        // single blanks become tabs, and `~` turns into an underscore last, or it would be taken
        // for an empty cell. The added line break lets an underscore at the very end count as
        // empty too. So `id name, 1 _` gives a header and a row whose name is empty.
        table.LoadContent(typeof(T).Name, (content + "\n").Replace(", ", "\n").Replace(' ', '\t').Replace("_\t", "\t").Replace("_\n", "\n").Replace('~', '_'));
        return table;
    }

    static T Binary<T>(string names, string types, params object[][] rows) where T : new()
    {
        // Layout: column names, type names, number of rows, then the cells of the rows one after
        // another without any mark between them.
        var stream = new MemoryStream();
        var to = new BinaryWriter(stream, Encoding.UTF8);
        to.Write(names);
        to.Write(types);
        to.Write(rows.Length);
        // The C# type of a cell decides how it is written, not the text in `types`, so the two
        // must agree: 1f for a float column, never 1. Anything that is not an int, float or string
        // must be an `int[]`, or the cast throws.
        foreach (var cell in rows.SelectMany(row => row))
            if (cell is int number) to.Write(number);
            else if (cell is float share) to.Write(share);
            else if (cell is string text) to.Write(text);
            else
            {
                to.Write(((int[])cell).Length);
                foreach (var one in (int[])cell) to.Write(one);
            }
        // Answers any key with these bytes and stays in place after the method returns, until the
        // next call or a reset.
        TableSource.Instead = _ => new(stream.ToArray());
        dynamic table = new T();
        table.LoadContent(typeof(T).Name);
        return table;
    }

    /// Rows by their id, lists in brackets.
    static string Show(object? value) => value switch
    {
        null => "none",
        string text => text,
        ConfigRow row => "#" + row.id,
        AwardItemData award => $"{award.iAwardPropID}x{award.iAwardPropNum}",
        IDictionary map => "{" + string.Join(' ', from object key in map.Keys select $"{key}:{Show(map[key])}") + "}",
        IEnumerable list => "[" + string.Join(' ', list.Cast<object?>().Select(Show)) + "]",
        _ => $"{value}",
    };

    [Fact]
    public void Tables_answer_scripts()
    {
        var names = Load<ZERER_ConfigSeasonName>("id name, 1 spring, 2 summer");
        // `GetInfoItemList` takes the week first and the season second. A week without rows gives
        // null, not an empty list.
        var weeks = Load<ZERER_ConfigSeasonSupplyWeekChallengeTaskInfo>("id seasonId week, 1 1 2, 2 1 1, 3 1 2");
        // MAX reads as 2147483647. Normal awards stop after the first pair and luxury awards after
        // the second; a luxury cell with only one award gives an empty list.
        var awards = Load<ZERER_ConfigSeasonSupplyAwardInfo>("id level seasonId normalAwardPropId normalAwardPropNum luxuryAwardPropId luxuryAwardPropNum, 1 50 4 7|8 MAX|3 1|2|3 5|6|7, 2 1 4 7|8|9 3 7 1");
        // Box 5 of season 1 stands twice and the later icon, b, counts. Shows follow the same
        // rule, but the default awards come from the first row.
        var boxes = Load<ZERER_ConfigSeasonSupplyTreasureBoxDisplay>("id boxId seasonId icon, 1 5 1 a, 2 5 1 b");
        var shows = Load<ZERER_ConfigSeasonSupplyShowInfo>("id seasonId, 1 3, 2 3");
        var verified = Load<ZERER_ConfigSeasonSupplyVerifyIdInfo>("id awardIdList, 1 8, 1 9");

        var tasks = Load<ZERER_ConfigSevenDayHappyTaskInfo>("id taskParams, 4 5|x|7");
        var pool = Load<ZERER_ConfigSevenDayHappyTaskAwardInfo>("id propIdList propNumList, 1 _ 1|2, 2 9 3");
        // Day 10 is there because the first argument counts sevens: (2, 3) means day 7+3 = 10,
        // while (3, 3) would be 17, which has no row and gives an empty text. An item without a
        // count, like 2001 on day 4, gives two zeros.
        var bubbles = Load<ZERER_ConfigSevenDayHappyBubbleInfo>("id day taskBubbleDes activeBubbleDes nextDayBubbleItemId, 1 3 t{0} a{0} 2001-5, 2 10 T{0} A{0} 2001-MAX, 3 4 _ _ 2001");

        // Main groups come in order of appearance, 3 before 1, but sub groups are sorted, 2 before
        // 5. The name of group 3 and the data index of (3, 5, 1) come from the first fitting row,
        // so they are sea and 40.
        var achievements = Binary<ZERER_ConfigAchievementInfo>("mainGroupId|subGroupId|itemId|dataIndex|mainGroupName", "int|int|int|int|string",
            [3, 5, 1, 40, "sea"], [1, 1, 1, 42, "sky"], [3, 2, 1, 43, "late"], [3, 5, 1, 41, "late"]);
        // A score belongs to the first step whose points reach it: 150 and 200 give step 2, and
        // 999, beyond them all, gives the last step.
        var steps = Load<ZERER_ConfigAchievementStepInfo>("id stepId stepPoint awardId, 1 1 100 7|8, 2 2 200 9, 3 3 300 9");
        // For card 9 at level 2 the map keeps the first row, with num 1, while the list keeps all
        // three rows.
        var cards = Binary<ZERER_ConfigAchiCardLevelUp>("cardid|level|num", "int|int|int", [9, 2, 1], [9, 2, 5], [9, 3, 7]);

        // Levels are held between the first and the fifth entry, even where more are listed: level
        // 10 gives 5-50, not 6-6, and -1 gives 1-1. Item 71 has three intros, so its last one, c,
        // answers for level 9.
        var artifacts = Load<ZERER_ConfigArtifactResuscitation>("id serieId effectIntro effectDetailCurrent effectDetailNext effectDetailCurrentContent effectDetailNextContent reinforceMaterial propSource, "
            + "70 1 a|b|c|d|e|f|g now{0}/{1} next{0}/{1} 1-2|3,4 10,20 1-1|2-2|3-3|4-4|5-50|6-6 3|x, 71 2 a|b|c _ _ x x 7 _");
        var (rich, poor) = (artifacts.GetArtifactFromPropId(70)!, artifacts.GetArtifactFromPropId(71)!);

        // Either row may answer for a score of 500, so the case draws 40 times and expects to see
        // both. `Distinct` compares lists by reference, so the lookup must return the same list
        // object for a row each time; a fresh copy per call would break the case.
        var chariots = Load<ZERER_ConfigElephantChariotConfig>("id score values, 1 500 1|2, 2 500 3|4");
        // The cell is really 1|2_3, and both signs part the scores.
        var ladders = Load<ZERER_ConfigFairyDragonScoresInfo>("id level scores, 1 0 1|2~3");
        var sums = Load<ZERER_ConfigFairyDragonScoresCombinationInfo>("id score combination, 1 300 1, 2 300 100|200");

        // A row fits when all its pearl numbers are among those given, and the first that fits
        // wins. So 1, 2, 3 takes row 1 with one path, 1 and 5 takes row 2 with two, and 2 alone
        // fits none and gives null. The paths themselves come back as null here.
        var paths = Binary<ZERER_ConfigMusselPathInfo>("id|launchIndex|shellIndex|pearlBigNum|pathIds", "int|int|int|List@int|List@int",
            [1, 1, 2, new[] { 1, 2 }, new[] { 10 }], [2, 1, 2, new[] { 1 }, new[] { 10, 11 }], [3, 7, 7, new int[0], new int[0]]);
        // The expected sizes 2 and 1 fit paths that close at a point of type 3: points 1 and 2,
        // then point 3. Point 4 follows without such an end and is in no path.
        var points = Binary<ZERER_ConfigMusselTempPointInfo>("id|type|index|speedX|speedY|nextId", "int|int|int|float|float|int",
            [1, 1, 0, 1.5f, 0f, 2], [2, 3, 0, 1f, 0f, 0], [3, 3, 0, 1f, 0f, 0], [4, 1, 0, 1f, 0f, 0]);
        // Ends the answers that `Binary` left behind, so that nothing below is given the bytes of
        // the mussel points.
        TableSource.Instead = null;

        // Function 5 stands at levels 1 and 2 and maps to 2, 7 only at level 1 and maps to 1;
        // function 0 is skipped. Among the parameters x-2 is dropped before counting, so index 1
        // is 3-300. Levels with a button text have a suit part, numbered from one: level 4 is the
        // second, and level 3 gives 0.
        var vip = Load<ZERER_ConfigPrivilegePackageInfo>("id vipId boxItemId awardIdList awardParamList vipFuncIds btnDescribe, 1 1 8 2|6 1-5|4-30007 5|7 _, 2 2 9 1 1-100|x-2|3-300 5|0 set, 3 3 9 1 1 9 _, 4 4 9 1 1 9 set");

        var skills = Load<ZERER_SkillLevelUpItemInfo>("id skillType skillLev heroId, 1 50 3 7, 2 50 4 7, 3 60 1 0");
        // Id 1 stands twice for hero 7. At the start it is talent 80; with two stars it is 82.
        var talents = Load<ZERER_TalentInfo>("id skillType heroId heroStar, 1 80 7 1, 2 81 7 3, 1 82 7 2");

        // Group 2 answers with its first row in the table, 9, and not with its lowest id.
        var banners = Load<ZERER_ConfigEnterRoomBannerItemInfo>("id type name groupId, 9 3 nine 2, 4 3 four 2");
        var gifts = Load<ZERER_HuntingGiftInfo>("id betValue, 1 100, 2 100");
        // The overall maximum is 3, not the largest pushLimit, 5. Group 2 gives 2, the number of
        // its rows.
        var pushed = Load<ZERER_PushInfo>("id group activityId pushLimit, 1 2 8 3, 2 2 8 5, 3 1 7 5");

        (string Expected, object? Answer)[] cases =
        [
            ("summer", names.GetById(2)?.name), ("none", names.GetById(3)),
            ("[#1 #3]", weeks.GetInfoItemList(2, 1)), ("none", weeks.GetInfoItemList(3, 1)),
            ("#1", awards.GetInfoItem(1, 4)), ("none", awards.GetInfoItem(0, 4)), ("none", awards.GetInfoItem(3, 4)), ("none", awards.GetInfoItem(1, 5)),
            ("[7x2147483647]", awards.values[0].GetNormalAwardItemList()), ("[1x5 2x6]", awards.values[0].GetLuxuryAwardItemList()),
            ("[7x3]", awards.values[1].GetNormalAwardItemList()), ("[]", awards.values[1].GetLuxuryAwardItemList()),
            ("b", boxes.GetItem(1, 5)?.icon), ("#2", shows.GetInfoItemList(3)), ("8", verified.GetDefaultAwards()?.awardIdList),

            ("[5 0 7]", tasks.GetSevenDayHappyTaskParam(4)), ("#4", tasks.GetSevenDayHappyTaskInfo(4)?.sevenDayTaskInfo), ("none", tasks.GetSevenDayHappyTaskInfo(5)),
            ("none", pool.GetAwardIds(1)), ("[1 2]", pool.GetAwardNums(1)), ("[9]", pool.GetAwardIds(2)), ("none", pool.GetAwardNums(3)),
            ("T10", bubbles.GetTaskBubbleDes(2, 3, 10)), ("a5", bubbles.GetActiveBubbleDes(1, 3, 5)), ("", bubbles.GetTaskBubbleDes(3, 3, 10)),
            ("[2001 5]", bubbles.GetNextDayBubbleItem(1, 3)), ("[2001 2147483647]", bubbles.GetNextDayBubbleItem(2, 3)), ("[0 0]", bubbles.GetNextDayBubbleItem(1, 4)),

            ("[3 1]", achievements.GetMainGroupIds()), ("[2 5]", achievements.GetSubGroupIds(3)), ("none", achievements.GetSubGroupIds(9)), ("[1]", achievements.GetItemIds(3, 5)),
            ("sea", achievements.GetMainGroupName(3)), ("", achievements.GetMainGroupName(9)), ("40", achievements.GetDataIndex(3, 5, 1)), ("late", achievements.GetAchInfoByDataIndex(41)?.mainGroupName),
            ("[2 2 1 3]", new[] { 150, 200, 50, 999 }.Select(steps.GetStepId)), ("0", new ZERER_ConfigAchievementStepInfo().GetStepId(1)), ("[7 8]", steps.GetAwardId(1)), ("none", steps.GetAwardId(9)),
            ("1", cards.getAchievementCardDic()[9][2].num), ("3", cards.getAchievementCardList().Count),

            ("[a e c]", new[] { rich.GetEffectIntro(0), rich.GetEffectIntro(7), poor.GetEffectIntro(9) }),
            ("now3/4", rich.GetEffectDetailCurrentWithoutColor(2)), ("now<color=#fff>1</color>/<color=#fff>2</color>", rich.GetEffectDetailCurrentWithColor(1, "fff")),
            ("next<color=#35CF32>10</color>/<color=#35CF32>20</color>", rich.GetEffectDetailNext(1)),
            ("[5 50]", rich.GetLevelUpMaterial(10)), ("[1 1]", rich.GetLevelUpMaterial(-1)), ("[0 0]", poor.GetLevelUpMaterial(0)), ("[3 0]", rich.GetPropSource()), ("[]", artifacts.GetItemsFromSerie(3)),

            ("[[1 2] [3 4]]", Enumerable.Range(0, 40).Select(_ => chariots.GetValuesByScore(500)).Distinct().OrderBy(set => set![0])), ("none", chariots.GetValuesByScore(501)),
            ("[1 2 3]", ladders.GetScores(0)), ("[100 200]", sums.GetCombine(300)),

            ("[none]", paths.GetPathPointInfoList(1, 2, [1, 2, 3])), ("[none none]", paths.GetPathPointInfoList(1, 2, [1, 5])), ("none", paths.GetPathPointInfoList(1, 2, [2])), ("[]", paths.GetPathPointInfoList(7, 7, [])),
            ("2\t1\t2\t1\t10|11", paths.values[1]), ("[2 1]", points.tempPathData.Select(path => path.Count)), ("4", points.GetItem(4)?.id), ("900\t1\t0\t1.5\t0", points.GetItem(1)?.Convert(900)), ("1\t1\t0\t1.5\t0\t2", points.GetItem(1)),

            ("{5:2 7:1}", vip.GetPrivilege(2)), ("{}", vip.GetPrivilege(0)), ("30007", vip.HaveSpecialWeapon(1)), ("0", vip.HaveSpecialWeapon(2)),
            ("[3 300]", vip.GetAwardParams(2, 1)), ("none", vip.GetAwardParams(2, 2)), ("[2 4]", vip.GetHaveSuitPartLevel()), ("[2 0]", new[] { vip.GetSuitPartIndex(4), vip.GetSuitPartIndex(3) }), ("[]", vip.GetAwardList(9)),

            ("[True False]", new[] { skills.FindSkillIsLevelUp(1), skills.FindSkillIsLevelUp(3) }), ("#2", skills.FindSkillLevelInfo(50, 4)), ("[#1]", skills.FindHeroLevelSkill(7, 3)), ("none", skills.FindHeroLevelSkill(7, 9)),
            ("80", talents.FindHeroInitTalentList(7)[1].skillType), ("82", talents.FindUnLockTalentList(7, 2, 0)![1].skillType), ("none", talents.FindUnLockTalentList(7, 0, 0)), ("#2", talents.FindTalent(81)),

            ("#9", banners.FindByGroupId(2)), ("four", banners.GetNameById(4)), ("[True False]", new[] { gifts.GetIsActive(100), gifts.GetIsActive(1) }),
            ("3", pushed.GetPushMaxCount()), ("2", pushed.GetGroupMaxCount(2)), ("[#3]", pushed.GetGroupList(1)), ("#1", pushed.FindActivityBy(8)), ("0", new ZERER_PushInfo().GetPushMaxCount()),
        ];
        // Mismatches are gathered before the assertion, so one run shows them all. An answer that
        // throws still ends the test, because all of them are worked out while the array is built.
        var wrong = from c in cases where Show(c.Answer) != c.Expected select $"{c.Expected}, not {Show(c.Answer)}";
        Assert.Equal([], wrong);

        Assert.Equal((-1, ""), (banners.GetTypeById(1), banners.GetFinishById(1)));
        Assert.Null(ladders.GetScores(3));
        Assert.Null(sums.GetCombine(1));
        string[] told = ["获取套装横幅数据有误，请检查id :1是否准确", "获取套装横幅数据有误，请检查id :1是否准确", "read config error, level=3", "read config error. score=1"];
        // The log must hold these errors and no others, in the order of the calls above. A new
        // case that logs an error, or a change in that order, breaks this line.
        Assert.Equal(told, from e in world.LogEntries where e.Kind == LogKind.Error select e.Message);
        Assert.Same(awards.values[0].GetNormalAwardItemList(), awards.values[0].GetNormalAwardItemList());
        // Unlike the tables above that settle for one of two equal keys, this one refuses them.
        // Keep it after the check of the log, which covers what was logged up to there.
        Assert.Throws<ArgumentException>(() => Load<ZERER_ConfigSeasonName>("id name, 1 a, 1 b"));
    }
}
