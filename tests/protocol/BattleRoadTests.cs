using static Client.GameInsideMessageType;

namespace Tests;

/// What becomes of the battle server's messages, on a real field.
public class BattleRoadTests
{
    static UdpShotNetReqDef Result(int seat, ushort shot, uint bet, byte dead = 0, byte type = 0) => new() { cPos = (byte)seat, cShotID = shot, usBetValue = bet, cFishNum = dead, cType = type };
    static UdpShotDeadFishInfoDef Victim(ZERER_BaseMonster monster, int gold) => new() { sFishType = (ushort)monster.m_iType, iFishMainID = monster.m_iMainId, cFishSubID = (byte)monster.m_iSubId, iRewardGold = gold };

    [Fact]
    public void A_seat_is_taken_moves_multiplies_and_is_left()
    {
        using var battle = new BattleWorld();
        var table = GDUtil.tableItem;
        var players = GamePlayerManager.Need();
        battle.Receive(19, new PlayerExtraInfoNoticeDef { cPos = 8, iUserID = 8 });
        Assert.Null(table.m_ArrSPlayers[8]);
        battle.Receive(19, new PlayerExtraInfoNoticeDef { cPos = 3, iUserID = 55, iGoldNumHigh = 1, iGoldNumLow = 7, iRpgCurHp = 80, iRpgTotalHp = 100, cBetValue = 20, usCurExpLevel = 1, cBlueDiamondLevel = 0b011_00101 });
        var node = (ZERER_GamePlayerNode)table.m_ArrSPlayers[3]!;
        Assert.Same(node, table.m_ArrCPlayers[DealPlayerDataUtil.SChangeC(3)]);
        Assert.Equal((55, (1L << 32) + 7, 38000, 3, 5), (node.m_iUserID, node.m_iCurGoldNum, node.m_iHeadPortraitId, node.m_iBlueDiamondType, node.m_iBlueDiamondLev));

        node.m_equipmentWeapons.Add(new UserWeapon { sPropID = 30000 });
        battle.Receive(252, new EquipRoleNotice { cSubMsgType = 83, cPos = 3, cRoleLevel = 1, iUserID = 55, usRoleID = 1, usWeaponID = 30000 });
        battle.Receive(98, new SelectSeatReq { cPos = 3, cSelectSeat = 3 });                // he has come already
        battle.Game.Until(() => players.GetCharacterByPos(3) != null, "his body");
        battle.Receive(172, new PlayerSysnchInfo { cPos = 3, cVirtualPos = 1, iX = -250, iZ = 350, iTargetX = -250, iTargetZ = 350 });
        battle.Game.Until(() => (players.GetCharacterByPos(3)!.GetBodyPos() - new Vector3(-2.5f, 0, 3.5f)).Length() < .1f, "him at his place, to the hundredth");

        battle.Receive(252, new EquipRoleRes { cSubMsgType = 82, cPos = 3, usRoleID = 1, usWeaponID = 30000, ucRoleLevel = 4 });
        battle.Game.Until(() => players.GetCharacterByPos(3) != null, "him with more stars");
        battle.Receive(34, new GunStatusAppearNoticeDef { cPos = 3, cContinuedTime = 30, iExtraData = 11 << 23 });
        battle.Game.Until(() => players.m_lisCharacters.Count(body => body.m_iPos == 3) == 4, "his clones");
        Assert.All(players.m_lisCharacters.Where(body => body.m_iPos == 3), body => Assert.Equal(4, body.m_iRoleLevel));
        InsideMsgUtil.SendInsideMsg(ESCAPE_NOTICE_MSG, 3, "");
        battle.Game.Until(() => players.m_lisCharacters.TrueForAll(body => body.m_iPos != 3), "him to be gone");
        Assert.True(battle.Game.Errors == "", battle.Game.Errors);
    }

    [Fact]
    public void Shots_are_paid_once_and_kills_pay_who_killed()
    {
        using var battle = new BattleWorld();
        var me = battle.Me;
        me.SetCurGoldNum(10_000);
        me.m_dicShotMoneyHistroy[5] = 70;
        battle.Receive(6, Result(0, 5, 100));
        Assert.Equal(9_930, me.m_iCurGoldNum);                              // what it was shot for
        battle.Receive(6, Result(0, 5, 100));
        Assert.Equal(9_930, me.m_iCurGoldNum);                              // told twice
        battle.Receive(6, Result(0, 4, 100));
        Assert.Equal(9_830, me.m_iCurGoldNum);                              // unknown: by its bet
        me.m_dicShotMoneyHistroy[6] = 70;
        battle.Receive(6, Result(0, 6, 100, type: 1));
        Assert.Equal((9_830, 0), (me.m_iCurGoldNum, me.m_dicShotMoneyHistroy.Count));

        ZERER_BaseMonster crab = battle.Monster(3025, 3, -4), rich = battle.Monster(3091, -3, -4);
        battle.Receive(6, Result(0, 7, 10, dead: 2, type: 1), Victim(crab, 100), Victim(rich, 1500));
        Assert.Equal((11_430, 9_830), (me.m_iCurGoldNum, me.GetUIGoldCount()));       // shown when the coins have flown
        battle.Run(.1);
        Assert.True(crab.IsDeadStatus() && rich.IsDeadStatus());
        Assert.Equal([3025, 3091], battle.ToldOf(MONSTER_DEAD).Select(dead => (int)((object[])dead!)[1]));

        battle.Receive(19, new PlayerExtraInfoNoticeDef { cPos = 2, iUserID = 9, iGoldNumLow = 1_000 });
        var other = (ZERER_GamePlayerNode)GDUtil.tableItem.m_ArrSPlayers[2]!;
        battle.Receive(5, new UdpShotReqDef { cPosAndShotPos = 2 << 4 | 1, cShotID = 9, cShotLevel = 3, usBetValue = 20_000_001 });
        Assert.Equal(60_000_003, other.m_dicShotMoneyHistroy[9]);
        battle.Receive(100, new BuyPropReq { cPos = 2, usBuyPropID = 309, cBuyPropNum = 5 });
        Assert.Equal(0, me.GetPropNum(309));                                // it is not in this pack
        battle.Receive(4, new UdpShotFailNoticeDef { cPos = 2, cShotID = 9 });
        Assert.Equal(60_000_003, ((AddUIMoneyInfo)battle.ToldOf(ADD_UIMONEY).Last()!).iPlayerBet);
        Assert.Empty(other.m_dicShotMoneyHistroy);

        battle.Receive(4, new UdpShotFailNoticeDef { cPos = 0, cFailType = 2, iRealMoneyHigh = 1, iRealMoneyLow = 2 });
        Assert.Equal((1L << 32) + 2, me.m_iCurGoldNum);
        battle.Receive(252, new GoldSyncRes { cSubMsgType = 81, cPos = 0, iGoldNumLow = 3 });
        Assert.Equal(((1L << 32) + 2, 3), (me.m_iCurGoldNum, me.m_iServerGoldNum));
        Assert.True(battle.Game.Errors == "", battle.Game.Errors);
    }

    [Fact]
    public void Who_had_no_part_in_a_boss_is_told_so()
    {
        using var battle = new BattleWorld();
        RealGame.Ask("BattleScene.OpenPanels()");
        battle.Receive(19, new PlayerExtraInfoNoticeDef { cPos = 3, iUserID = 55 });
        var boss = battle.Monster(3403, 0, -10);
        battle.Run(1);
        battle.Receive(6, Result(3, 7, 10, dead: 1, type: 1), Victim(boss, 100));
        battle.Game.Until(() => RealGame.Ask("Windows.Get(UIBattleWindow).m_comps.HintText.text") is string says && says.Contains("没有你的份"), "the word");
        Assert.True(battle.Game.Errors == "", battle.Game.Errors);
    }

    [Fact]
    public void Monsters_do_what_the_server_says()
    {
        using var battle = new BattleWorld();
        var field = GameMonsterManager.Need();
        var crab = battle.Monster(3025, 3, -4);
        battle.Run(2);
        battle.Receive(167, new MonsterNextAimNoticeDef { iMainID = crab.m_iMainId, iNextX = 600, iNextZ = -350 });
        battle.Game.Until(() => (crab.GetBodyPos() - new Vector3(6, 0, -3.5f)).Length() < .3f, "the walk");

        battle.Receive(176, new MonsterBloodChangeNotice { uiMainID = crab.m_iMainId, sNowHp = 400 });
        Assert.Equal(1000, crab.m_iNowHp);                                  // nobody here has hit it
        crab.m_pAttackMySelf = battle.Self;
        battle.Receive(176, new MonsterBloodChangeNotice { uiMainID = crab.m_iMainId, sNowHp = 400 });
        Assert.Equal((400, 600), (crab.m_iNowHp, crab.m_iDelHp));
        battle.Receive(176, new MonsterBloodChangeNotice { uiMainID = crab.m_iMainId, sNowHp = uint.MaxValue });
        Assert.Equal(int.MaxValue, crab.m_iNowHp);                          // and can be attacked

        battle.Receive(177, new MonsterMakeDamageNotice { cSubMsgType = 2, iDamage = 30, iPlayerNowHP = 70 });
        Assert.Equal([0, 70, 30], (int[])battle.ToldOf(PLAYER_ONHURT).Single()!);
        battle.Receive(177, new MonsterDeadNotice { cSubMsgType = 5, iMainID = (int)crab.m_iMainId, iRDDropScoreValue = 100 });
        Assert.Equal([0, 100], (int[])battle.ToldOf(RANK_REFRESH_INFO).Single()!);

        // It is told to go before it has come.
        battle.Receive(160, new MonsterCreateNoticeDef { sFishType = 3001, iMainID = 5, iX = 500, iZ = 500, sNowHp = 10, sMaxHp = 10, iRemainExitFrames = 6000 });
        battle.Receive(175, new MonsterExitsNotice { cTemp = 2, iMainID = 5, iNextX = 2000 });
        battle.Run(8);
        battle.Receive(175, new MonsterExitsNotice { cTemp = 1, iMainID = 5 });
        battle.Receive(175, new MonsterExitsNotice { cTemp = 1, iMainID = (int)crab.m_iMainId });
        battle.Game.Until(() => field.m_lisMonsters.Count == 0, "an empty beach");

        // A list of all after a lost connection: who is not on it has gone meanwhile.
        ZERER_BaseMonster stays = battle.Monster(3001, 4, 4), gone = battle.Monster(3001, -4, 4);
        var dying = battle.Monster(3001, 0, 6);                             // and another has its ids already
        battle.Receive(6, Result(0, 7, 10, dead: 1, type: 1), Victim(dying, 0));
        battle.Run(.1);
        battle.Receive(160, new MonsterCreateNoticeDef { sFishType = 3001, iMainID = dying.m_iMainId, sNowHp = 10, sMaxHp = 10, iRemainExitFrames = 6000 });
        battle.Game.Until(() => field.GetMonster(dying.m_iMainId, 0) != dying, "its successor");
        var successor = field.GetMonster(dying.m_iMainId, 0)!;
        battle.Receive(171, new AllMonsterSysnchInfo { sNum = 2 }, new MonsterSyschDetail { iMainId = stays.m_iMainId, sType = 3001, sNowHp = 10, sMaxHp = 10 },
            new MonsterSyschDetail { iMainId = successor.m_iMainId, sType = 3001, sNowHp = 10, sMaxHp = 10 });
        battle.Run(1);
        Assert.Equal([stays, dying, successor], field.m_lisMonsters);
        Assert.True(battle.Game.Errors == "", battle.Game.Errors);
    }

    [Fact]
    public void Levels_skills_and_prizes_reach_the_player()
    {
        using var battle = new BattleWorld();
        var me = battle.Me;
        foreach (var row in ZERER_Config.Need().levelUpInfo.values)         // a server may let bets rise with levels
        {
            (row.mainRewardType, row.mainReward) = (new(), new());
            row.mainRewardType.Parse("1");
            row.mainReward.Parse($"{row.level}0");
        }
        battle.Receive(42, new CurrentPlayerLevel { sBeforePlayerLevel = 2, sAfterPlayerLevel = 5, iPlayerExp = 9 });
        var rise = (object[])battle.ToldOf(PLAYER_LEVELUP).Single()!;
        Assert.Equal([4, 4, 4], ((List<List<int[]>>)rise[1]).Select(rewards => rewards.Count));
        Assert.Equal([20, 30, 40], (List<int>)rise[2]);
        Assert.Equal(5, me.m_iCurExpLevel);

        me.SetCurGemNum(100);
        me.m_iVipLev = 2;
        battle.Receive(38, new UseSkillNoticeDef { cMsgInfo = 16, SkillId = 106, usCostPropID = 1 });
        Assert.Equal(95, me.GetCurGemNum());                                // by the table
        me.AddProp(309, 2, 0, 0);
        battle.Receive(24, new UsePropReq { cPosResult = 1, iPropID = 309 });               // refused
        battle.Receive(24, new UsePropReq { iPropID = 309 });
        Assert.Equal((1, 1), (me.GetPropNum(309), battle.SentAs<UdpFreezeReqDef>(84).Count()));
        battle.Receive(80, new UsePropReq { cPosResult = 1, iPropID = 309, iExtraDataC = 1 });      // a refused support costs nothing
        Assert.Equal(1, me.GetPropNum(309));

        me.SetCurGoldNum(1_000);
        me.m_iCurBetValue = 10;
        battle.Receive(252, new UseNewSkillReq { cSubMsgType = 3, usSkillId = 301, ucSkillLv = 1, uiBetValue = 10 });
        Assert.Equal(900, me.m_iCurGoldNum);
        battle.Receive(51, new LotteryChooseRes { cNeedFish = 7, uiPropID = 1, uiPropNum = 20 });
        Assert.Equal((115, 7), (me.GetCurGemNum(), me.m_iNeedAwardFishNum));

        // High burst comes with a little show, unless it is over before.
        battle.Receive(252, new HBRStatusNoticeDef { cSubMsgType = 99 });
        battle.Run(1);
        battle.Receive(252, new HBRStatusNoticeDef { cSubMsgType = 99, cStatus = 2 });
        battle.Run(6);
        Assert.Empty(battle.ToldOf(SHOW_HBR_ENERGY));
        battle.Receive(252, new HBRStatusNoticeDef { cSubMsgType = 99 });
        battle.Run(8);
        Assert.Single(battle.ToldOf(SHOW_HBR_ENERGY));
        Assert.True(battle.Game.Errors == "", battle.Game.Errors);
    }

    [Fact]
    public void The_login_is_asked_for_once_a_second_after_the_link()
    {
        using var battle = new BattleWorld();
        var handler = new GameMessageHandlerUdpNet();
        battle.Sent.Clear();
        handler.UpdateFiftyMs();
        handler.linkSuccess = true;
        for (int tick = 0; tick < 19; tick++) handler.UpdateFiftyMs();
        Assert.Empty(battle.Sent);
        for (int tick = 0; tick < 302; tick++) handler.UpdateFiftyMs();
        Assert.Equal([1], battle.Sent.Select(sent => sent.Type));
        Assert.True(battle.Game.Shows("UIAlertWindow"));                    // nobody has answered for 15 s
        handler.HandleLoginResMsg([2, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0]);
        Assert.Equal([1, 98], battle.Sent.Select(sent => sent.Type));
    }
}
