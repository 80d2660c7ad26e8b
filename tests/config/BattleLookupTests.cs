using Tests.Battle;

namespace Tests.Configuration;

/// What the battle and the player's books ask of their tables.
public class BattleLookupTests
{
    static T Load<T>(string name, string content) where T : new()
    {
        dynamic table = new T();
        table.LoadContent(name, Table.Whole(name + "_txt", content));
        return table;
    }

    [Fact]
    public void Bets_go_up_and_down_and_are_held_to_what_the_player_has()
    {
        using var table = new Table();
        var bets = Load<ZERER_ConfigBetInfo>("betInfo", "id betIndex betValue betShow\n1 0 10 1\n2 7 20 0\n3 1 30 1\n4 2 50 1\n");
        Assert.Equal((20, 50, 10, 7, 20), (bets.GetIncreasedBet(10), bets.GetIncreasedBet(50), bets.GetDecreasedBet(10), bets.GetDecreasedBet(7), bets.GetDecreasedBet(30)));
        Assert.Equal((30, int.MaxValue, 1, 20, 50), (bets.GetBetByIndex(1), bets.GetBetByIndex(7), bets.GetBetLowerThanValue(5), bets.GetBetLowerThanValue(29), bets.GetBetLowerThanValue(9_000_000_000)));
        int Allowed(long gold, int highest)
        {
            (table.Me.m_iCurGoldNum, table.Me.m_iCurMaxBetValue) = (gold, highest);
            return bets.GetCurScopeMaxBet();
        }
        Assert.Equal((10, 30, 10, 50), (Allowed(49, 50), Allowed(1500, 50), Allowed(1500, 10), Allowed(long.MaxValue, 50)));

        var forge = Load<ZERER_ConfigBetForgeInfo>("betForgeInfo", "id betValue generalEffect\n1 100 1\n2 200 \n3 300 2|3\n");
        Assert.Equal([1], forge.getBetGenerals(250));
        Assert.Equal((200, 0, 300, -1, null), (forge.getNextLevelGeneralItem(100)!.betValue, forge.getNextLevelGeneral(100).Count, forge.getNextGeneralBetValue(100),
            forge.getNextGeneralBetValue(300), forge.getNextLevelNotEmptyGeneralItem(300)));
    }

    /// The row that repeats a key is an error, but the monsters before it explode, and bosses have their modes.
    [Fact]
    public void One_double_row_leaves_the_other_lookups_as_they_were()
    {
        using var table = new Table();
        var bombs = new ZERER_ConfigMonsterBombInfo();
        Assert.Throws<ArgumentException>(() => bombs.LoadContent("monsterBombInfo", Table.Whole("monsterBombInfo_txt",
            "id monsterType bombType bombData1 bombData2 bombData3 attractSpeed uiBombEffLevel\n1 3100 1 5 0 0 0 0\n2 3081 1 5 0 0 0 0\n3 3081 1 5 0 0 0 0\n")));
        Assert.Equal((1, 1), (bombs.GetBombInfoList(3100)?.Count, bombs.GetBombInfoList(3081)?.Count));
        var bosses = new ZERER_ConfigBossSkillInfo();
        Assert.Throws<ArgumentException>(() => bosses.LoadContent("bossSkillInfo", Table.Whole("bossSkillInfo_txt", "id monsterType modeSkill\n1 3403 0|0,1\n2 3403 0\n")));
        Assert.Equal(2, bosses.GetModeSkills(3403).Count);
        var pets = new ZERER_ConfigPetInfo();
        Assert.Throws<ArgumentException>(() => pets.LoadContent("petInfo", Table.Whole("petInfo_txt", "id petId upStarPiece followPos\n1 7 5|6 1,2\n2 7 \n")));
        Assert.Equal((2, 1), (pets.GetPetUpStarPiece(7)?.Count, pets.GetFollowPos(7)?.Count));
        var skills = new ZERER_ConfigPetSkillInfo();
        Assert.Throws<ArgumentException>(() => skills.LoadContent("petSkillInfo", Table.Whole("petSkillInfo_txt", "id skillId petId skillStarRate\n1 71 7 5\n2 71 7 \n")));
        Assert.Equal((1, 5), (skills.GetSkillInfoListByPetId(7).Count, skills.GetSkillStarRateById(1, 1)));
        var names = new ZERER_ConfigRandomNickName();
        Assert.Throws<ArgumentException>(() => names.LoadContent("randomNickName", Table.Whole("randomNickName_txt", "id firstName secondName\n1 a b\n1 c d\n")));
        Assert.Equal("ab", names.GetRandomNickName());
        var banners = new ZERER_ConfigEnterRoomBannerItemInfo();
        Assert.Throws<ArgumentException>(() => banners.LoadContent("enterRoomBanner", Table.Whole("enterRoomBanner_txt", "id groupId\n9 2\n9 3\n")));
        Assert.Equal((9, null), (banners.FindByGroupId(2)?.id, banners.FindByGroupId(3)));
    }

    /// Otherwise nobody hears which of them counts.
    [Fact]
    public void Doubles_are_told()
    {
        using var table = new Table();
        foreach (var (name, load) in new (string, Action<string, string>)[]
        {
            ("characterInfo id characterType\n1 5\n2 5", new ZERER_ConfigCharacterInfo().LoadContent),
            ("monsterGoldSacrificeRateInfo id eliminateNum score\n1 2 1|2|3|4|5\n2 2 1|2|3|4|5", new ZERER_ConfigMonsterGoldSacrificeRateInfo().LoadContent),
            ("monsterBetInfo id monsterType goldNum roomId\n1 3025 5|6 84|84", new ZERER_ConfigMonsterBetInfo().LoadContent),
        })
        {
            string[] parts = name.Split(' ', 2);
            Assert.Contains("repeats the key", Assert.Throws<ArgumentException>(() => load(parts[0], Table.Whole(parts[0] + "_txt", parts[1] + "\n"))).Message);
        }
    }

    /// An explosion that lacks a size has none; those of other monsters are as they were.
    [Fact]
    public void A_size_that_can_not_be_read_costs_no_other_monster()
    {
        using var table = new Table();
        var bombs = Load<ZERER_ConfigMonsterBombInfo>("monsterBombInfo",
            "id monsterType bombType bombData1 bombData2 bombData3 attractSpeed uiBombEffLevel\n1 3100 0|2 3.5|4 0|6 0|1.5 3|3 1|2\n2 3081 1 5|7 0 0 0 0\n");
        Assert.Equal([(0, 3.5f, 0f, 0f, 3f, 1), (2, 4f, 6f, 0f, 3f, 2)], bombs.GetBombInfoList(3100)!.Select(b => (b.type, b.data1, b.data2, b.data3, b.attractSpeed, b.uiBombEffLevel)));
        Assert.Equal(5, Assert.Single(bombs.GetBombInfoList(3081)!).data1);
        Assert.Equal([5, 7], bombs.GetBombData1(3081));                 // a size without an explosion stays for who asks
    }

    [Fact]
    public void Characters_go_by_their_type()
    {
        using var table = new Table();
        Assert.Equal(6, Load<ZERER_ConfigCharacterInfo>("characterInfo", "id characterType moveSpeed\n1 5 6\n5 6 7\n").FindCharacterInfo(5)!.moveSpeed);
    }

    [Fact]
    public void What_equipment_gives_and_how_it_is_told()
    {
        using var table = new Table();
        var heroes = Load<ZERER_ConfigHeroClientInfo>("heroClientInfo", "id heroId hp showExternal unlockStar defaultWeapon unlockCost\n1 1 10|20|30 3|2 5|2 30002 77,5\n");
        Assert.Equal((30002, 30000, heroes.values[0], null), ((int)heroes.GetDefaultWeapon(1), (int)heroes.GetDefaultWeapon(9), heroes.FindHeroFromDebrisId(77), heroes.FindHeroFromDebrisId(78)));
        var hero = heroes.values[0];
        Assert.Equal((0, 30, 30, true, false, true, 999), (hero.GetLevelHp(0), hero.GetLevelHp(3), hero.GetLevelHp(9), hero.IsCommonEffectUnlock(2), hero.IsTurntableUnlock(4), hero.IsTurntableUnlock(5), hero.GetShowExternalUnlockStar(7)));

        var sets = Load<ZERER_ConfigGroupInfo>("groupInfo", "id groupId starLimit groupFunc groupFuncEffect groupFuncUnlock effectIntro\n1 4 5 11|12 1|2 5|1|5|3 a|b|c\n");
        var set = sets.FindGroupById(4)!;
        Assert.Equal((12, true, "a", ""), (set.GetFunctionId(9), set.IsFunctionWearActive(1), set.GetEffectIntroByLevel(0), set.GetEffectIntroByLevel(4)));
        Assert.Equal([1, 3, 5], set.GetReverseFunctionUnlockLevelList());

        var effects = Load<ZERER_ConfigGeneralEffectInfo>("generalEffect", "id desc calpara risepara riseParaAdd\n1 A%sB%sC 15 1|120000,7|5 1\n");
        var effect = effects.values[0];
        Assert.Equal(("无", "A1B", "A120000B7C", "A12万B7C", "A5B"), (effect.GetSelfFullDesc(0), effect.GetSelfFullDesc(1), effect.GetSelfFullDesc(2), effect.GetSelfFullDescMultiple(2), effect.GetSelfFullDesc(9)));
        Assert.Equal(("<color=#d>A1</color><color=#d>B</color>", "A: +5%", "45"), (effect.GetSelfFullDescWithColor(1, "s", "d", true), effect.GetSelfTitleDesc(3), effect.GetCalParaByLevel(3)!.content));
        Assert.Equal(("A6B", ""), (effects.GetAddPropertyContent([effect, effect, effect], [1, 3, 0]), effects.GetAddPropertyContent([effect], [])));
    }

    [Fact]
    public void Skills_by_type_and_level()
    {
        using var table = new Table();
        var extra = Load<ZERER_ConfigSkillExtraInfo>("skillExtraInfo", "id skillType skillLev skillCost skillRate\n1 301 2|3|6 10|20 30\n2 302 5|1 \n");
        Assert.Equal([0, 1, 2, 3, 2, 0], new[] { (301, 1), (301, 2), (301, 5), (301, 6), (302, 3), (999, 9) }.Select(ask => extra.GetSkillLev(ask.Item1, ask.Item2)));
        Assert.Equal((100000, 20, 100000, 30, 0), (extra.GetSkillCost(301, 0), extra.GetSkillCost(301, 2), extra.GetSkillCost(301, 3), extra.GetSkillRate(301, 1), extra.GetSkillRate(301, 2)));

        var skills = Load<ZERER_ConfigSkillInfo>("skillInfo", "id skill_type skill_lev price skill_func_id cd_time describe\n1 106 1 20 302 7.5|1 a|b\n2 106 2 20 5  \n");
        ZERER_GlobalData.CLIENT_BET = 3_000_000_000;
        Assert.Equal((60_000_000_000, 20, -1), (skills.GetSkillPrice(106, 1), skills.GetSkillPrice(106, 2), skills.GetSkillPrice(106, 3)));
        Assert.Equal((7.5f, -1f, 302, -1), (skills.GetSkillCDTime(106, 1), skills.GetSkillCDTime(106, 2), skills.GetSkillFuncId(106, 1), skills.GetSkillFuncId(106, 2)));
        Assert.Equal(("a\nb\n", "106"), (skills.GetDesString(106, 1).ReplaceLineEndings("\n"), skills.GetDesString(106, 2)));
    }

    [Fact]
    public void Pets_at_their_levels_and_on_their_tasks()
    {
        using var table = new Table();
        var pets = Load<ZERER_ConfigPetInfo>("petInfo", "id petId attackCD petPower randomMoveTime followPos unlockStar showExternalDes\n1 7 5|4 3|6 2 -1.5,2|0,-1 1|3 x|y\n");
        Assert.Equal((4, 1, 1, 0, 100f, new Vector3(-1.5f, 0, 2)), (pets.GetAttackCD(7, 2), pets.GetAttackCD(7, 3), pets.GetAttackCD(8, 1), pets.GetAttackRate(7, 1), pets.GetMoveTime(7, 1), pets.GetFollowPos(7)![0]));
        var row = pets.values[0];
        Assert.Equal((0, 6, 999, null, "y"), (row.GetLevelAttack(0), row.GetLevelAttack(7), row.GetShowExternalUnlockStar(2), row.GetShowExternalDesc(2), row.GetShowExternalDesc(1)));

        var skills = Load<ZERER_ConfigPetSkillInfo>("petSkillInfo", "id skillId petId skillType attackTriggerTime skillData skillDes skillStarRate skillConsume\n1 11 7 3 .7 1|2|3|4 {0}+{1} 10|20 1|2\n2 12 7 1 .3    \n");
        Assert.Equal((.3f, .7f, .5f, 4f, 0f), (skills.GetNormalAttackTriggerTime(7), skills.GetSkillAttackTriggerTime(7), skills.GetSkillAttackTriggerTime(8), skills.GetSkillDataIndex(7, 3, 3), skills.GetSkillDataIndex(7, 3, 4)));
        Assert.Equal(("20+2", ""), (skills.values[0].GetSkillFullDesc(2), skills.values[0].GetSkillFullDesc(3)));

        var tasks = Load<ZERER_ConfigPetTaskInfo>("petTaskInfo", "id petId taskLine taskLineIndex\n1 7 0 0\n2 7 2 0\n3 7 2 1\n");
        Assert.Equal("0:1/1 2:3/2", string.Join(' ', tasks.GetPetTaskInfoListByPetId(7, [0, 0, 9]).Select(task => $"{task.Key}:{task.Value.petTaskInfo.id}/{task.Value.petTaskLineLength}")));

        var sent = Load<ZERER_ConfigPetDispatchInfo>("petDispatchInfo", "id petQualityScore\n1001 10-20-30|15-25\n");
        Assert.Equal([25, 0, 0, 0], new[] { (2, 2), (3, 2), (1, 3), (0, 1) }.Select(pet => sent.GetDispatchValue(pet.Item1, pet.Item2, 1001)));
    }

    [Fact]
    public void Levels_and_what_they_bring()
    {
        using var table = new Table();
        var levels = Load<ZERER_ConfigLevelUpInfo>("levelUpInfo", "id level levelUpExp mainRewardType mainReward subRewardList\n1 1 10 1 100 \n2 2 10 2 1001-MAX \n3 3 10 2|1 1001,5|300 1001-3|1002=MAX\n4 4 10 1 200 \n");
        Assert.Equal([1, 100, 100, 300], new[] { 1, 3, 4, 5 }.Select(levels.GetPreviousBet));
        var row = levels.Find(3)!;
        Assert.Equal((300, "1001,5", "1001,3 1002,2147483647", "1001,2147483647"), (row.GetMainRewardBet(), string.Join(',', row.GetMainRewardNormal()),
            string.Join(' ', row.GetSubRewards().Select(pair => string.Join(',', pair))), string.Join(',', levels.Find(2)!.GetMainRewardNormal())));
        Assert.Equal((long.MaxValue, 4, false), (levels.GetLevelUpExp(9), levels.GetMaxLevel(), levels.HasBetReward(5)));
    }

    /// At its end a line stays, begins anew or goes on counting; the lines say which, one after the other.
    [Theory]
    [InlineData(0, 1, 2)]
    [InlineData(0, 2, 1)]
    [InlineData(1, 2, 0)]
    [InlineData(2, 2, 3)]
    [InlineData(3, 2, 3)]
    public void A_line_of_the_season_ends_as_the_world_says(int line, int place, int next)
    {
        using var world = new Table(more: [("worldparamInfo", "id key value\n1 revelationTask 1|2|5\n"),
            ("revelationTaskInfo", "id taskLine taskLineIndex\n" + string.Concat(Enumerable.Range(0, 8).Select(i => $"{i + 1} {i / 2} {i % 2}\n")))]);
        Assert.Equal(next, ZERER_Config.Get()!.revelationTaskInfo.GetRevelationNextTaskLineIndex(line, place));
    }

    [Fact]
    public void Match_awards_by_rank_for_one_agent()
    {
        using var table = new Table();
        var awards = Load<ZERER_ConfigMatchAwardInfo>("matchAwardInfo", "id m_iLastRank m_agentType\n1 10 2\n2 1 -1\n3 3 5\n");
        Assert.Equal(1, awards.GetAwardByRank(2)!.id);
        ZERER_GlobalData.g_matchAgentType = 2;
        awards.ReflashConfig();
        Assert.Equal((2, 1, null), (awards.GetAwardByRank(1)!.id, awards.GetAwardByRank(2)!.id, awards.GetAwardByRank(11)));
    }

    [Fact]
    public void Goods_and_props()
    {
        using var table = new Table();
        var goods = Load<ZERER_ConfigShopItemInfo>("shopItemInfo", "id itemId discount\n5 50 8\n6 60 8.5\n7 70 0\n");
        Assert.Equal([5, 5], goods.GetShopItemInfo([5, 99, 5]).Select(row => row.id));
        Assert.Equal(["8", "8.5", "10"], goods.values.Select(row => row.GetDiscount()));
        var props = Load<ZERER_ConfigPropInfo>("propInfo", "id prop_id bag_type five propSource itemType\n1 604 0   10\n2 605 2 a|b 7|x 9\n3 606 -1   1\n");
        Assert.Equal(("604", "a\nb\n", "暂无描述", -1), (props.GetSkillDesString(604), props.GetSkillDesString(605).ReplaceLineEndings("\n"), props.GetPropDes(9), props.GetPropUseCDTime(9)));
        Assert.Equal([1, 2, 2], props.GetPropInfoItemsByBagType(-3).Concat(props.GetPropInfoItemsByBagType(2)).Select(row => row.id));
        Assert.Equal([7, 0], props.GetPropSource(605));
    }

    [Fact]
    public void What_a_monster_is_worth()
    {
        using var room = new Table(more: [("monsterInfo", "id monsterType monsterGrade goldNum goldNumShow\n1 3001 2 1001 800|300\n2 3002 2 1000 800\n3 3003 3 105 \n"), ("monsterBetInfo", "id monsterType roomId goldNum\n1 3002 84|85|86 50|1001\n")]);
        var monsters = ZERER_Config.Get()!.monsterInfo;
        Assert.Equal((300, 300, 800, 0, 0), (monsters.GetMonsterMinGoldNumShow(3001), monsters.GetMonsterMinGoldNum(3001), monsters.GetMonsterMinGoldNumShow(3002), monsters.GetMonsterMinGoldNum(3002), monsters.GetMonsterMinGoldNumShow(3003)));
        Assert.Equal((1001, 50, 45, 95), (ZERER_GlobalData.GetMonsterGoldNum(3001), ZERER_GlobalData.GetMonsterGoldNum(3002), ZERER_GlobalData.GetMonsterGoldNumWithTax(3002), ZERER_GlobalData.GetMonsterGoldNumWithTax(3003)));
        bool[] Spared() => [.. new[] { 3001, 3002, 3003 }.Select(ZERER_GameGlobalParam.IsAvoidBombDamageMonster)];
        Assert.Equal([true, false, true], Spared());
        ZERER_GlobalData.m_serverRoomType = 85;
        Assert.Equal([true, true, true], Spared());
        ZERER_GlobalData.m_serverRoomType = 86;
        Assert.Equal([true, false, true], Spared());
    }
}
