using Peers;

namespace Tests.Battle;

/// While a monster dies in a show, the show has the picture, the top panels and the music.
public class ShowTests
{
    static readonly string[] topPanels = ["UIBattleHpWindow", "UIBattleWindow"];

    static BattleWorld Battle()
    {
        var battle = new BattleWorld();
        LuaManager.Need().LuaEnv.Run("BattleScene.OpenPanels()", "test");
        return battle;
    }

    static ActorTimeLinePerform? Show => World.Current.FindComponents<ActorTimeLinePerform>().FirstOrDefault();
    static ActorTimeLinePerform ShowOf(ZERER_BaseMonster monster) => World.Current.FindComponents<ActorTimeLinePerform>().First(show => show.mMonster == monster);
    static int Explosions(BattleWorld battle) => battle.Sent.Count(message => message.Type == 252 && message.Bytes[1] == 68);

    static void BeginShow(BattleWorld battle, ZERER_BaseMonster bomb, params int[] bets)
    {
        battle.Kill(bomb, bets);
        battle.Game.Until(() => World.Current.FindComponents<ActorTimeLinePerform>().Any(show => show.mMonster == bomb), "the show");
        battle.Run(.5);
        Assert.False(UIManager.Need().FindWindow("UIBattleHpWindow")!.IsVisible());
        Assert.True(GameMonsterManager.Need().IsPlayingPreformBGM);
        Assert.NotNull(Camera.Main!.gameObject.GetComponentInParent<ActorTimeLinePerform>());
    }

    static void AssertAllIsGivenBack(BattleWorld battle)
    {
        Assert.NotNull(Camera.Main?.GetComponent<CameraCtrl>());
        Assert.All(topPanels, name => Assert.True(UIManager.Need().FindWindow(name)!.IsVisible(), name));
        Assert.False(GameMonsterManager.Need().IsPlayingPreformBGM);
        Assert.False(GameManager.Need().isMonsterPerforming);
        Assert.Null(Show);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(4)]
    public void One_authored_explosion_repeats_as_often_as_the_server_pays(int times)
    {
        using var battle = Battle();
        var near = battle.Monster(3001, 3, -3);
        var bomb = battle.Monster(3100, 0, -5);
        int[] bets = [.. Enumerable.Range(1, times).Select(i => 1000 * i + 1)];
        BeginShow(battle, bomb, bets);
        int answered = 0;
        battle.Game.Until(() => (answered = battle.Answer(answered)) >= 0 && Show == null, "the end of the show");
        Assert.Equal(times, Explosions(battle));
        Assert.Equal(bets.Sum(), Convert.ToInt32(RealGame.Ask("Windows.Get(UIBattleBombWindow).to"), null));       // what it says at the end is what he gets
        battle.Run(.1);
        Assert.DoesNotContain(bomb, GameMonsterManager.Need().m_lisMonsters);
        Assert.True(near.IsDeadStatus() || near.IsDestroyStatus());
        AssertAllIsGivenBack(battle);
        Assert.Equal("", battle.Game.Errors);
    }

    /// Also who is still on his way to it, where nobody else can strike him.
    [Fact]
    public void Whom_a_bomb_draws_to_itself_it_strikes()
    {
        using var battle = Battle();
        foreach (int far in new[] { 4, 9, 13 }) battle.Monster(3004, far * .8f, -5 + far * .6f);
        BeginShow(battle, battle.Monster(3100, 0, -5), 10);
        int answered = 0;
        battle.Game.Until(() => (answered = battle.Answer(answered)) >= 0 && Explosions(battle) > 0, "the explosion");
        Assert.Equal(3, battle.Sent.Last(message => message.Type == 252).Bytes[3]);
    }

    [Fact]
    public void Every_way_out_of_a_show_gives_back_what_it_took()
    {
        using var battle = Battle();
        ZERER_BaseMonster Bomb() => battle.Monster(3100, 0, -5);

        // Its object is taken away.
        BeginShow(battle, Bomb(), 10);
        EngineObject.Destroy(Show!.gameObject);
        battle.Run(.1);
        AssertAllIsGivenBack(battle);

        // There is none: the monster goes like any other.
        var bomb = Bomb();
        bomb.m_iType = 3199;
        battle.Kill(bomb, 10);
        battle.Run(2.5);
        AssertAllIsGivenBack(battle);
        battle.Run(4);
        Assert.DoesNotContain(bomb, GameMonsterManager.Need().m_lisMonsters);
        Assert.Equal("", battle.Game.Errors);

        // A second one begins meanwhile, and the first ends before it.
        var (first, second) = (Bomb(), Bomb());
        BeginShow(battle, first, 10);
        BeginShow(battle, second, 10);
        ShowOf(first).OnFinish();
        battle.Run(.1);
        Assert.Equal(second, Camera.Main!.gameObject.GetComponentInParent<ActorTimeLinePerform>()!.mMonster);
        Assert.False(UIManager.Need().FindWindow("UIBattleHpWindow")!.IsVisible());
        Assert.True(GameMonsterManager.Need().IsPlayingPreformBGM);
        ShowOf(second).OnFinish();
        battle.Run(.1);
        AssertAllIsGivenBack(battle);

        // The monster's killer leaves.
        BeginShow(battle, Bomb(), 10);
        battle.Self!.Leave();
        battle.Game.Until(() => Show == null, "the end of the show");
        AssertAllIsGivenBack(battle);
        Assert.Equal("", battle.Game.Errors);

        // Nothing in it could end it.
        EngineObject.DestroyNow(ResLoader.GetAsset<GameObject>("eff_bomb_3100_prefab")!.GetComponent<TimeLineTriggers>());
        battle.Kill(Bomb(), 10);
        battle.Run(2.5);
        AssertAllIsGivenBack(battle);
        Assert.Contains("a show without a timeline", battle.Game.Errors);
    }

    [Fact]
    public void A_step_that_brings_nothing_is_told_too()
    {
        using var battle = Battle();
        LuaManager.Need().LuaEnv.Run("told = '' function UIBattleBombWindow:bombCalculateBet(what) told = told .. what[0] .. ' ' .. what[1] end", "test");
        new GameObject("show").AddComponent<ActorTimeLinePerform>(show => show.mMonster = battle.Monster(3100, 0, -5)).OnStartBet();
        battle.Run(.1);
        Assert.Equal("0 0", LuaManager.Need().LuaEnv.Globals.Get<string>("told"));
    }

    /// The script that says how many blows it takes is usually quicker than the show's own template.
    [Theory]
    [InlineData(0)]
    [InlineData(3)]
    public void A_boss_goes_down_under_as_many_blows_as_the_script_says(double saidAfter)
    {
        using var battle = Battle();
        LuaManager.Need().LuaEnv.Run("blows = '' function UIBattleBombWindow:bossDeathImpact(what) blows = blows .. what[0] .. what[1] .. ' ' end", "test");
        var boss = battle.Monster(3403, 0, -14);
        battle.Run(5);
        battle.Kill(boss);
        battle.Run(saidAfter);
        BattleLink.Tell("bossDeathImpactCount", new object[] { 4, 3403 });
        battle.Run(2);
        Assert.NotNull(Camera.Main!.gameObject.GetComponentInParent<ActorBossPerform>());
        battle.Receive(252, new HBRStatusNoticeDef { cSubMsgType = 99 });       // what the boss has brought him is shown when nobody lies before it
        battle.Run(2.1);
        Assert.True(battle.Me.needPlayHbrState);
        battle.Game.Until(() => World.Current.FindComponents<ActorBossPerform>().Count == 0, "the end of the show");
        battle.Run(.1);
        Assert.False(battle.Me.needPlayHbrState || ZERER_GlobalData.isPlayingShow);
        Assert.Equal("20 21 22 23 ", LuaManager.Need().LuaEnv.Globals.Get<string>("blows"));
        Assert.DoesNotContain(boss, GameMonsterManager.Need().m_lisMonsters);
        AssertAllIsGivenBack(battle);
        Assert.Equal("", battle.Game.Errors);
    }

    /// What he gets for a great kill waits until that no longer has the picture, and says how much of it is left then.
    [Theory]
    [InlineData(3403)]
    [InlineData(3068)]
    [InlineData(3100)]
    public void He_becomes_a_giant_once_what_he_has_felled_lies_there(int type)
    {
        using var battle = Battle();
        object? Energy(string what) => RealGame.Ask($"Windows.Get(UIBattleWindow).m_comps.{what}");
        var boss = battle.Monster(type, 0, -14);
        battle.Run(6);
        battle.Kill(boss);
        battle.Receive(252, new HBRStatusNoticeDef { cSubMsgType = 99, uiEnergyFull = 20, uiEnergy = 20 });
        BattleLink.Tell("bossDeathImpactCount", new object[] { 4, type });
        battle.Run(3);
        Assert.True(ZERER_GlobalData.isPlayingShow);
        battle.Receive(252, new HBREnergyUpdateNoticeDef { cSubMsgType = 100, uiEnergy = 15 });
        battle.Game.Until(() => !ZERER_GlobalData.isPlayingShow, "the end of the show");
        Assert.Equal(false, Energy("Energy.gameObject.ActiveSelf"));
        battle.Run(2);
        Assert.Equal((true, .75), (Energy("Energy.gameObject.ActiveSelf"), Convert.ToDouble(Energy("EnergyLeft.anchorMax.X"), null)));
        Assert.Equal(1.5f, battle.Self!.GetBodyTransform()!.GetComponentsInChildren<Transform>(true).Max(part => part.LocalScale.X));
    }

    /// Its heads fall on the beach, before a camera of its own, and it pays when the oldest has.
    [Fact]
    public void The_second_boss_dies_head_by_head()
    {
        using var battle = Battle();
        var hydra = battle.Monster(3068, 0, -14);
        battle.Run(6);
        battle.Kill(hydra);
        battle.Run(2.6);
        Assert.NotNull(Camera.Main!.GetComponent<DeathView>());
        Assert.Equal(0, GamePropManager.Need().propCount);
        battle.Run(.6);
        Assert.True(GamePropManager.Need().propCount > 0);
        Assert.True(hydra.FindSlot("FallMiddle")!.gameObject.ActiveInHierarchy);
        Assert.Equal("九个头，一个不剩！", RealGame.Ask("Windows.Get(UIBattleBombWindow).m_comps.Step.text"));
        battle.Run(2.5);
        Assert.DoesNotContain(hydra, GameMonsterManager.Need().m_lisMonsters);
        AssertAllIsGivenBack(battle);
        Assert.Equal("", battle.Game.Errors);
    }

    /// Two kinds that only scripts bring to the field.
    static T Bring<T>(BattleWorld battle) where T : ZERER_BaseMonster, new()
    {
        var field = GameMonsterManager.Need();
        var monster = new T();
        monster.Init(new() { m_iMainId = 77, m_iType = 3100, m_fZ = -5, m_iNowHp = 10, m_iMaxHp = 10 }, field.monsterContain);
        field.m_lisMonsters.Add(monster);
        field.m_dicMonsters[monster.m_lLocalMonsterId] = monster;
        battle.Run(.5);
        return monster;
    }

    [Fact]
    public void A_monster_may_run_its_show_itself()
    {
        using var battle = Battle();
        var bomb = Bring<ZERER_CommonBombMonster>(battle);
        battle.Kill(bomb, 10);
        battle.Game.Until(() => bomb.IsDestroyStatus(), "the end of the show");
        battle.Run(.1);
        Assert.Equal(1, Explosions(battle));
        AssertAllIsGivenBack(battle);
        Assert.Equal("", battle.Game.Errors);
    }

    [Fact]
    public void A_show_that_an_animator_times_counts_every_step()
    {
        using var battle = Battle();
        var bomb = Bring<ZERER_BombMonster>(battle);
        battle.Kill(bomb, 10, 20, 30);
        var show = new GameObject("show").AddComponent<ActorPerform>();
        show.Init(bomb, 3);
        bomb.OnCameraStart();
        bomb.OnCameraStart();
        Assert.Equal(0, Camera.Main!.cullingMask);
        bomb.OnCameraEnd();
        Assert.NotEqual(0, Camera.Main.cullingMask);
        for (int i = 0; i < 5; i++)
        {
            show.OnStartPerform();
            show.Explosion();
        }
        Assert.Equal(2, Explosions(battle));                // the middle one of three has no entry in a row of one
        show.OnFinish();
        battle.Run(.1);
        Assert.DoesNotContain(bomb, GameMonsterManager.Need().m_lisMonsters);
        battle.Run(3);
        AssertAllIsGivenBack(battle);
        Assert.Equal("", battle.Game.Errors);
    }

    /// Whoever is hit falls: one show runs into the next, and in the end the client and the server count the same gold.
    [Theory]
    [InlineData(3100)]
    [InlineData(3081, 3082, 3083, 3092, 3094)]
    public void At_a_table_where_everybody_explodes(params int[] types)
    {
        var bank = new Bank(50_000);
        using var web = new WebServer();
        using var server = new GameServer(new() { RoomType = 84, Bank = bank, Bet = 10, Monsters = types, Crowd = 7, Hits = 1 });
        using var game = TableTests.Enter(bank, web, server);
        TableTests.SitDown(game);
        game.Tap("UIBattleWindow", "Auto");
        if (types is [3100]) game.World.Until(() => Show != null, "the first show", 60);
        game.World.Run(45);
        GDUtil.myPlayerNode!.m_bAutoFight = false;
        game.World.Run(30);
        Assert.True(bank[ZERER_GlobalData.m_iUserId] > 50_000);
        var me = GDUtil.myPlayerNode;
        game.Until(() => bank[ZERER_GlobalData.m_iUserId] == me.m_iCurGoldNum && me.m_iCurGoldNum == me.GetUIGoldCount() && Show == null, "the server's last word, and what it shows");
        Assert.NotNull(Camera.Main?.GetComponent<CameraCtrl>());
        Assert.False(GameManager.Need().isMonsterPerforming);
        Assert.Null(Show);
        Assert.True(game.Errors == "", TableTests.Short(game.Errors));
    }

    sealed class Wakings : Component
    {
        public int Count;
        public override void OnEnable() => Count++;
    }

    [Fact]
    public void Whoever_stands_by_goes_on_with_what_he_does()
    {
        using var battle = Battle();
        var bystander = battle.Monster(3001, 12, 12);
        battle.Game.World.Wait(bystander.InitAnimatorController());
        BeginShow(battle, battle.Monster(3100, 0, -5), 10);
        var wakings = bystander.GetActorModel()!.gameObject.AddComponent<Wakings>();
        battle.Run(.5);
        Assert.Equal((1, true), (wakings.Count, bystander.IsModelVisible()));
    }

    /// His model arrives after him, and the next time with him. After half a minute of hunting he is announced, too.
    [Fact]
    public void Nobody_sees_a_boss_before_he_rises_and_he_rises_once()
    {
        using var battle = Battle();
        GameManager.Need().gameStartTime = ZERER_GlobalData.HEARTBEATNOTICETIME + 1;
        for (int time = 1; time <= 2; time++)
        {
            var boss = battle.Monster(3403, 0, -5);
            battle.Game.Until(() => boss.IsModelLoaded() && boss.GetBodyVisible(), "his model");
            Assert.True(boss.IsAnimatorAppearAction() && boss.GetActorModel()!.goBossComingCamera.ActiveInHierarchy, $"time {time}");
            battle.Run(6);
            Assert.Equal(time, battle.ToldOf("bossAppearState").Count(content => ((object[])content!)[0] is 0));
        }
    }

    /// What somebody has won is told to its end: a boss that comes meanwhile comes without his own camera.
    [Theory, InlineData(3805), InlineData(3403), InlineData(3068)]
    public void Nobodys_prize_is_cut_short_by_a_boss(int fallen)
    {
        using var battle = Battle();
        var rich = battle.Monster(fallen, 0, -5);
        battle.Run(7);
        battle.Kill(rich, 10);
        BattleLink.Tell("bossDeathImpactCount", new object[] { 4, fallen });
        battle.Run(3);
        var boss = battle.Monster(fallen == 3068 ? 3403 : 3068, 0, -14);
        battle.Game.Until(() => boss.IsModelLoaded() && boss.GetBodyVisible(), "his model");
        Assert.True(boss.IsAnimatorAppearAction());
        Assert.False(boss.GetActorModel()!.goBossComingCamera.ActiveInHierarchy);
        Assert.Equal("", battle.Game.Errors);
    }

    /// They break off him, wherever he has turned to.
    [Theory, InlineData(3403), InlineData(3068)]
    public void A_half_beaten_boss_flinches_loses_plates_and_stands_still_no_more(int type)
    {
        using var battle = Battle();
        var boss = battle.Monster(type, 0, -5);
        battle.Run(7);
        string calm = boss.GetAnimatorCurrentStateInfo(0).Name;
        boss.PlayAttackEffect(boss);
        battle.Run(.2);
        Assert.Null(Plates());
        boss.TurnToTargetPos(boss.GetBodyPos() - Vector3.UnitZ);
        boss.m_iNowHp = 400;
        battle.Run(.2);
        Assert.Equal("Hurt", boss.GetAnimatorCurrentStateInfo(0).Name);
        Assert.InRange(Vector3.Distance(boss.GetCenterPos(), Plates()!.transform.Position), 0, 5);
        battle.Run(2);
        Assert.DoesNotContain(boss.GetAnimatorCurrentStateInfo(0).Name, new[] { calm, "Hurt" });
        Assert.Equal("", battle.Game.Errors);
    }

    static ParticleSystem? Plates() => World.Current.FindComponents<ParticleSystem>().Find(particles => particles.Name == "Shards");

    [Fact]
    public void A_boss_who_comes_back_half_beaten_rises_before_his_wounds_open()
    {
        using var battle = Battle();
        battle.Server.AddMonster(3403, 1, 0, 0, 0, -1400, 400, 1000, 1000000);
        battle.Game.Until(() => ZERER_GlobalData.isBossPerform, "his entrance");
        battle.Run(2.5);
        Assert.True(ZERER_GlobalData.isBossPerform && GameMonsterManager.Need().m_bossMonster!.IsAnimatorAppearAction());
        Assert.Null(Plates());
        battle.Game.Until(() => Plates() != null, "his wounds");
    }

    [Fact]
    public void A_fallen_boss_sinks_before_he_is_gone()
    {
        using var battle = Battle();
        var boss = battle.Monster(3403, 0, -5);
        battle.Game.Until(() => boss.IsModelLoaded(), "his model");
        battle.Run(4);
        battle.Kill(boss, 10);
        battle.Game.Until(() => boss.IsDeadStatus(), "his fall");
        var model = boss.GetActorModel()!;
        battle.Run(3);
        Assert.Equal(0, model.transform.LocalPosition.Y);
        battle.Game.Until(() => !model.bodyList[0].ActiveSelf || model.bodyList[0].GetComponent<SkinnedMeshRenderer>()?.Enabled == false, "his end");
        Assert.InRange(model.transform.LocalPosition.Y, -20, -13);
    }

    [Fact]
    public void A_boss_that_goes_while_its_appearance_fades_out_leaves_the_stage_to_others()
    {
        using var battle = Battle();
        var boss = battle.Monster(3403, 0, -5);
        battle.Game.Until(() => GameMonsterManager.Need().m_bIsBossAppearing, "the appearance");
        battle.Game.Until(() => boss.GetActorModel()!.animator.IsInTransition, "its end");
        battle.Run(.05);
        Assert.True(boss.IsAnimatorAppearAction());
        boss.ReleaseModel();
        battle.Run(.1);
        Assert.False(GameMonsterManager.Need().m_bIsBossAppearing);
        Assert.Equal([0, 2], battle.ToldOf("bossAppearState").Select(content => ((object[])content!)[0]));
    }

    /// A lost connection ends there, too.
    [Fact]
    public void A_show_ends_with_its_scene()
    {
        using var battle = Battle();
        BeginShow(battle, battle.Monster(3100, 0, -5), 10);
        ResLoader.LoadLogin();
        battle.Game.Until(() => battle.Game.Shows("LoginPanel"), "the login panel");
        battle.Run(3);
        Assert.Null(Show);
        Assert.Equal("", battle.Game.Errors);
    }
}
