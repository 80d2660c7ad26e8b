namespace Tests;

/// The trials as the lobby starts them, without a server.
public sealed class TrialTests : IDisposable
{
    RealGame game = null!;

    /// `before`: what scripts do in the lobby. The game does not begin before the test: else xunit waits in vain for what still loads
    /// at its end.
    void Enter(string trial, int firstWave, params string[] before)
    {
        game = new(.05);
        FirstRunTests.LogIn(game);
        foreach (string lua in before) RealGame.Ask(lua);
        game.Tap("LobbyPanel", "Tasks");
        game.World.Run(1);
        game.Tap("UITrialWindow", trial);
        game.Until(() => GamePlayerManager.Get()?.GetSelfCharacter() != null && Standing.Count == firstWave && !UILoadingWindow.Need().IsVisible(), "the first wave");
        game.World.Run(1);
    }

    [Fact]
    public void Who_has_won_a_stage_meets_the_next_one_with_the_bow_that_he_wears()
    {
        Enter("Boss", 7, "Wardrobe.Know(Client.GDUtil.myPlayerNode, Wardrobe.BOW, 30001, 3, true)",
            "ChallengeBossLevelStartor.Win({ stage = 1, ENDS = {}, Close = function() end })");
        Assert.Equal(201, ZERER_GlobalData.curBossChallengeWaveId);
        Assert.Equal(["weapon_30001_3_0", "weapon_30001_1"], GamePlayerManager.Need().GetSelfCharacter()!.weaponModels.Select(bow => bow!.Name));
    }

    public void Dispose() => game.Dispose();

    static List<ZERER_BaseMonster> Standing => GameMonsterManager.Get()?.m_lisMonsters.FindAll(monster => !monster.IsDeadStatus()) ?? [];
    static ChallengeBossGameMain Main => LevelStartor.Need().GetComponent<ChallengeBossGameMain>()!;

    /// Whom an explosion will reach may be shot before: then the script hears of him twice.
    [Fact]
    public void A_wave_waits_until_nobody_of_the_last_one_stands()
    {
        Enter("Boss", 7);
        int first = ZERER_GlobalData.curBossChallengeWaveId, many = Standing.Count;
        for (int i = 0; i < 2 * many; i++) Main.CountDead(3001);
        game.World.Run(5);
        Assert.Equal((first, many), (ZERER_GlobalData.curBossChallengeWaveId, Standing.Count));
        RealGame.Ask("LocalBattle.Announce('先射谁？')");
        foreach (var monster in Standing) Main.mChallengeBossMediator.KillMonsterInstantly(monster);
        game.World.Run(1);
        Assert.Equal(false, RealGame.Ask("LocalBattle.IsSpeaking()"));                  // of whom has fallen
        game.Until(() => ZERER_GlobalData.curBossChallengeWaveId != first, "the next wave");
        game.World.Run(5);
        Assert.Equal(first + 1, ZERER_GlobalData.curBossChallengeWaveId);
    }

    [Fact]
    public void What_a_skill_gives_wears_off_and_may_be_had_again()
    {
        Enter("Boss", 7);
        var me = GDUtil.myPlayerNode!;
        for (int round = 0; round < 2; round++)
        {
            game.Until(() => !GameManager.Need().isMonsterPerforming, "the end of the show");
            game.World.Run(1);
            game.Tap("UIBattleSkillWindow", "Clone");
            game.Until(me.bUsingAvatar, "the clones");
            game.World.Run(16);
            Assert.Equal((false, false), (me.bUsingAvatar(), me.bAutoFire()));
        }
    }

    [Fact]
    public void A_skill_that_is_used_again_before_its_end_lasts_as_long_as_the_first_time()
    {
        Enter("Boss", 7);
        var me = GDUtil.myPlayerNode!;
        foreach (double seconds in new[] { 12, 6 })
        {
            me.UseSkillReq(me.GetAvatar());
            game.World.Run(seconds);
            Assert.True(me.bUsingAvatar());
        }
        game.World.Run(10);
        Assert.False(me.bUsingAvatar());
    }

    [Fact]
    public void Rain_strikes_a_boss_as_hard_as_the_trial_says_and_the_last_one_pays()
    {
        Enter("Boss", 7);
        static ZERER_BaseMonster? Boss() => Standing.Find(monster => monster.IsBoss());
        game.Until(() =>
        {
            foreach (var monster in Standing.Where(monster => !monster.IsBoss())) Main.mChallengeBossMediator.KillMonsterInstantly(monster);
            return Boss() != null;
        }, "the wave of the boss");
        game.World.Run(1);
        var boss = Boss()!;
        game.Until(() => boss.IsCanBeAttack() && !GameManager.Need().isMonsterPerforming, "its arrival");
        var (hp, gold) = (boss.m_iNowHp, GDUtil.myPlayerNode!.m_iCurGoldNum);
        game.Tap("UIBattleSkillWindow", "Rain");
        game.Until(() => boss.m_iNowHp < hp, "the first rain");
        Assert.Equal((10000, gold), (hp - boss.m_iNowHp, GDUtil.myPlayerNode.m_iCurGoldNum));
        game.World.Run(25);                                             // the bow rests
        game.Tap("UIBattleSkillWindow", "Rain");
        game.Until(boss.IsDeadStatus, "its end");
        Assert.InRange(GDUtil.myPlayerNode.m_iCurGoldNum - gold, 45000, 50000);          // 500 times the bet
    }

    /// Killed by arrows or by a skill, as at a table. The barrel draws the others near, the snail into itself; the ninja leaps.
    [Theory]
    [InlineData(3100, 0, ZERER_BaseMonster.MonsterStatusEnum.NORMALATTRACTED)]
    [InlineData(3083, 0, ZERER_BaseMonster.MonsterStatusEnum.ATTRACTED)]
    [InlineData(3081, 0, ZERER_BaseMonster.MonsterStatusEnum.SPECIAL)]
    [InlineData(3081, 302, ZERER_BaseMonster.MonsterStatusEnum.SPECIAL)]
    public void What_explodes_takes_the_others_along_and_pays_once(int type, int skill, ZERER_BaseMonster.MonsterStatusEnum shows)
    {
        if (type == 3100) Enter("Boss", 7);
        else Enter("Boss", 7, "ChallengeBossLevelStartor.Win({ stage = 1, ENDS = {}, Close = function() end })");
        game.Until(() =>
        {
            if (Standing.Exists(monster => monster.m_iType == type)) return true;
            foreach (var monster in Standing) Main.mChallengeBossMediator.KillMonsterInstantly(monster);
            return false;
        }, "its wave");
        game.World.Run(4);
        var bomb = Standing.Find(monster => monster.m_iType == type)!;
        var others = Standing.FindAll(monster => monster != bomb);
        long gold = GDUtil.myPlayerNode!.m_iCurGoldNum, price = bomb.m_iGold * 100;
        bool seen = false;
        object hit = skill == 0 ? new UdpShotNetReqDef { cFishNum = 1, usBetValue = 100, cType = 1 } : new UseNewSkillReq { cSubMsgType = 3, usSkillId = (ushort)skill, ucSkillLv = 1 };
        while (bomb.m_iNowHp > 0) Main.HandleInterceptObjListMsg([hit, UdpShotDeadFishInfoDef.Of(bomb)], skill == 0 ? 6 : 252);
        game.Until(() =>
        {
            seen |= GameMonsterManager.Need().m_lisMonsters.Exists(monster => monster.GetStatus() == shows);
            return GameMonsterManager.Need().m_dicBombUiMoneyIntegrate.Count == 0;
        }, "its last explosion");
        Assert.True(seen);
        if (type != 3100) price += others.Except(Standing).Sum(monster => monster.m_iGold * 100);        // the barrel's show counts them up
        Assert.InRange(GDUtil.myPlayerNode.m_iCurGoldNum - gold, price - 100, price);
    }

    /// It comes by itself, and not where nobody stands near enough.
    [Fact]
    public void The_arrow_that_splits_is_lent_like_all_skills()
    {
        Enter("Boss", 7);
        var hunter = GamePlayerManager.Need().GetSelfCharacter()!;
        GDUtil.myPlayerNode!.SendWantUseNewSkill(CharacterSkillID.SplitArrow, []);
        Assert.False(hunter.m_bOnSkillUsed);
        GDUtil.myPlayerNode.m_bAutoFight = true;
        game.Until(() => hunter is { m_bOnSkillUsed: true, m_iSkillType: CharacterSkillID.SplitArrow }, "the arrow");
        game.Tap("UIBattleSkillWindow", "Pierce");
        game.Until(() => hunter is { m_bOnSkillUsed: true, m_iSkillType: CharacterSkillID.AccurateArrow }, "one that he asked for meanwhile");
        Assert.True(game.Errors == "", game.Errors);
    }

    /// He would pay for what he doesn't mean any more.
    [Fact]
    public void Who_asked_for_an_arrow_and_has_lost_his_prey_or_looks_elsewhere_keeps_it()
    {
        Enter("Boss", 7);
        var hunter = GamePlayerManager.Need().GetSelfCharacter()!;
        foreach (var monster in Standing) monster.m_iNowHp = 9000;                      // nobody falls by himself
        foreach (var happens in new Action[]
        {
            () => Main.mChallengeBossMediator.KillMonsterInstantly(hunter.attackTarget),
            () => RealGame.Ask("Windows.Show(UICommonSettingWindow)"),
            hunter.PlayDead,
        })
        {
            hunter.AttackMonster(Standing.MinBy(monster => Vector3.Distance(monster.GetBodyPos(), hunter.GetBodyPos())));
            game.Until(() => hunter is { m_bOnSkillUsed: true, m_iSkillType: CharacterSkillID.SplitArrow }, "another arrow");
            game.Tap("UIBattleSkillWindow", "Pierce");
            happens();
            game.World.Run(1);
            Assert.Null(RealGame.Ask("Windows.Get(UIBattleSkillWindow).used.Pierce"));
            RealGame.Ask("Windows.Hide(UICommonSettingWindow)");
            game.World.Run(1);
        }
    }

    /// One splits each second: every third step would be lost.
    [Fact]
    public void Who_is_told_to_walk_does_so_while_an_arrow_splits()
    {
        Enter("Boss", 7);
        var hunter = GamePlayerManager.Need().GetSelfCharacter()!;
        GDUtil.myPlayerNode!.m_bAutoFight = true;
        game.Until(() => hunter is { m_bOnSkillUsed: true, m_iSkillType: CharacterSkillID.SplitArrow }, "the arrow");
        game.World.Run(.2);                                             // it strikes while he walks
        var place = hunter.GetBodyPos() + new Vector3(3, 0, 0);
        hunter.OnClickTerrain(place);
        game.World.Run(1);
        Assert.InRange(Vector3.Distance(hunter.GetBodyPos(), place), 0, .5f);
    }

    /// For some seconds nothing else is told over a line that matters.
    [Fact]
    public void The_next_battle_is_not_silenced_by_the_last_one()
    {
        Enter("Boss", 7);
        RealGame.Ask("LocalBattle.Announce('你倒下了', true)");
        Assert.Equal(false, RealGame.Ask("LocalBattle.Announce('帆鱼来了')"));
        game.World.FrameLength = .002;
        ResLoader.LoadSceneWithLoading("ZERER_TeamUpGuide", LevelStartor.EDomain.TeamUpGuide);
        game.Until(() => LevelStartor.Get()?.domain == LevelStartor.EDomain.TeamUpGuide && game.Shows("UIBattleWindow"), "the next battle");
        Assert.Equal(true, RealGame.Ask("LocalBattle.Announce('帆鱼来了')"));
    }

    /// From the first frame in which one sees them.
    [Fact]
    public void Who_hunts_in_a_team_does_not_stand_in_the_others()
    {
        game = new(.05);
        FirstRunTests.LogIn(game);
        ResLoader.LoadSceneWithLoading("ZERER_TeamUpGuide", LevelStartor.EDomain.TeamUpGuide);
        game.Until(() =>
        {
            var seen = Enumerable.Range(0, 4).Select(seat => GamePlayerManager.Get()?.GetCharacterByPos(seat)).Where(hunter => hunter?.GetBodyTransform()?.gameObject.ActiveInHierarchy == true)
                .Select(hunter => hunter!.GetBodyPos()).ToArray();
            for (int i = 0; i < seen.Length; i++)
                for (int k = 0; k < i; k++) Assert.True((seen[i] - seen[k]).Length() > 3, $"{seen[i]} {seen[k]}");
            return seen.Length == 4;
        }, "all four");
    }

    /// His body, his bow, what burns about him: all of it.
    [Fact]
    public void Nothing_of_the_hunter_stands_before_a_show()
    {
        Enter("Boss", 7);
        var hunter = GamePlayerManager.Need().GetSelfCharacter()!;
        int Seen() => hunter.GetBodyTransform()!.GetComponentsInChildren<Renderer>().Count(part => part.Enabled);
        int all = Seen();
        game.Tap("UIBattleSkillWindow", "Violent");
        GDUtil.myPlayerNode!.m_bAutoFight = true;
        game.Until(() => ShowStage.Get()?.HasPicture == true, "a show");
        hunter.SetPos(Camera.Main!.transform.Position with { Y = 0 });
        game.World.Run(.2);
        Assert.Equal(0, Seen());
        game.Until(() => !GameManager.Need().isMonsterPerforming, "its end");
        game.World.Run(1);
        Assert.True(Seen() >= all, $"{Seen()} of {all} parts have come back");
    }

    [Fact]
    public void Who_presses_the_dark_goes_on_without_the_lesson()
    {
        Enter("Hero", 3);
        game.Until(() => game.Shows("UIGuideWindow"), "the first lesson");
        game.World.Run(1);
        game.TapAt(new(300, 400));
        game.World.Run(.2);
        Assert.False(game.Shows("UIGuideWindow"));
    }
}
