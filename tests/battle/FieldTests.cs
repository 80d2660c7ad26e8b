using static Client.ZERER_BaseMonster;

namespace Tests.Battle;

/// The managers of a battle with monsters that have a body and a small brain, and nobody who kills them.
public sealed class FieldTests : IDisposable
{
    const int Fish = 3001, Crab = 3002, Boss = 3065, Broken = 3003, Stranger = 3004;

    static string Body(int type) => $"""
        object monster_{type} layer=GameFish
          ZERER_MonsterReferenceNode centerPos=@Centre skillPos=@Centre
          object Centre position=0,1,0
        """;

    const string Model = """
        object actor_monster_3001 active=false
          ActorModel animator=@ bodyList=@Shape
          Animator Controller=fish
          object Shape
            SkinnedMeshRenderer
        """;

    const string Graph = """
        bools = IsRunning, Death, Exit
        floats = IdleRun, BattleMode, RunSpeed
        states
          - name=Idle length=1 loop=true
        """;

    readonly PackedGame game = WithMusic([.. from type in new[] { Fish, Crab, Boss, Broken, Stranger } select ($"units/monster_{type}.prefab", Body(type)),
        ("units/actor_monster_3001.prefab", Model), ("units/fish.controller", Graph), ("common/sound/RPGAudioControllerRuntime.prefab", "object Controller\n  AudioController\n")]);
    readonly Table table;
    readonly GameMonsterManager monsters;

    static PackedGame WithMusic(params (string, string)[] files)
    {
        var game = new PackedGame(files);
        foreach (string music in new[] { "84", "boss_84", "84_1_loop", "84_2_enter", "84_2_loop", "84_3_loop" })
            game.Write($"common/sound/sound_bgm_{music}.wav", SoundFile.ToWav(new float[800], 1, 8000));
        return game.Pack().Start();
    }

    public FieldTests()
    {
        table = new Table(world: game.World, more: [
            ("roomInfo", $"id roomId isPowerRoom minBet fishList bossAppearPos\n1 84 0 100 {Fish}|{Crab}|{Boss}|{Broken} 7,0,3\n"),
            ("monsterInfo", $"id monsterType baseMonsterType monsterGrade moveSpeed exitTime appearTipDistance appearTipTime\n1 {Fish} 3001 1 5 600\n2 {Crab} 3002 2 5 600 9 3\n3 {Boss} 3065 8 5 600\n4 {Broken} 3003 1 5 600\n5 {Stranger} 3004 1 5 600\n"),
            ("bossSkillInfo", $"id monsterType modeThreshold modeSkill attackAreaType attackDatas\n1 {Boss} 70|30 0|1|0,1 1|0 5|4,2\n")]);
        new GameObject("ground").AddComponent<NavGround>(g => g.mesh = new NavMesh([[new(-50, 0, -50), new(-50, 0, 50), new(50, 0, 50), new(50, 0, -50)]]));
        var battle = new GameObject("battle");
        battle.AddComponent<GamePlayerManager>();
        monsters = battle.AddComponent<GameMonsterManager>();
        battle.AddComponent<GameMapManager>();
        battle.AddComponent<GameManager>();
    }

    TestWorld World => game.World;
    public void Dispose() => game.Dispose();

    static MonsterGeneralInfo Record(uint id, int type = Fish, float x = 0, float z = 0, EMonsterInitStatus status = EMonsterInitStatus.Idle, uint group = 0, uint sub = 0) =>
        new() { m_iMainId = id, m_iSubID = sub, m_iGroupID = group, m_iType = type, m_fX = x, m_fZ = z, m_iInitStatus = status, m_iNowHp = 100, m_iMaxHp = 100 };

    string Ids => string.Join(" ", monsters.m_lisMonsters.Select(monster => monster.m_iMainId));

    ZERER_BaseMonster Add(uint id, int type = Fish, float x = 0, float z = 0) => World.Wait(monsters.Create(Record(id, type, x, z)))!;

    void Announce(MonsterGeneralInfo record)
    {
        monsters.AddCacheMonsterGeneralInfo(record.m_iMainId, record.m_iSubID, record.m_iInitStatus);
        monsters.AddMonsterGeneralInfo(record);
    }

    [Fact]
    public void Monsters_come_one_after_another_newcomers_first_and_who_left_meanwhile_leaves()
    {
        World.Run(.6);
        foreach (uint id in new uint[] { 1, 2, 3 }) Announce(Record(id, x: 20));
        monsters.AddMonsterGeneralInfoForHighPriority(Record(8));
        monsters.AddMonsterGeneralInfoForHighPriority(Record(9));
        monsters.AddMonsterGeneralInfo(Record(5, Stranger));                       // not of this room
        monsters.ChangeCacheMonsterState(2, 0, EMonsterInitStatus.Leave);
        World.Until(() => monsters.GetMonsterGeneralInfoCount() == 0);
        World.Frames(3);
        Assert.Equal("9 8 1 2 3", Ids);
        Assert.Equal([MonsterStatusEnum.IDLE, MonsterStatusEnum.EXIT], new[] { monsters.GetMonster(1, 0)!.GetStatus(), monsters.GetMonster(2, 0)!.GetStatus() });
        foreach (var monster in monsters.m_lisMonsters) monster.ChangeStatus(MonsterStatusEnum.DESTROY);
        World.Frames(2);
        Assert.Empty(monsters.mCacheMonsterGeneralInfos);
    }

    /// He is near enough to be told of it first. Others are not, and shoot.
    [Theory, InlineData(true), InlineData(false)]
    public void Who_is_killed_while_it_is_announced_falls_before_his_eyes(bool killerIsKnown)
    {
        World.Frames(2);
        GameManager.Need().gameStartTime = 31;
        var crab = World.Wait(monsters.Create(Record(1, Crab, status: EMonsterInitStatus.Appear)))!;
        World.Run(1);
        Assert.False(crab.GetBodyVisible());
        if (killerIsKnown) crab.Dead(new(), 5, 10, 1, false, EMonsterDeathType.Normal);
        else crab.OnHPZeroDead();
        World.Frames(2);
        Assert.Equal((true, MonsterStatusEnum.DEAD), (crab.GetBodyVisible(), crab.GetStatus()));
        crab.SetBodyActive(false);
        World.Run(2.5);
        Assert.False(crab.GetBodyVisible());                                        // it doesn't rise again
    }

    [Fact]
    public void A_second_list_of_all_monsters_doubles_nobody()
    {
        World.Run(.6);
        for (int times = 0; times < 2; times++)
        {
            foreach (uint id in new uint[] { 1, 2, 3 }) Announce(Record(id, times == 1 && id == 2 ? Crab : Fish));
            World.Until(() => monsters.GetMonsterGeneralInfoCount() == 0);
            World.Frames(5);
        }
        Assert.Equal("1 3 2", Ids);
        Assert.Equal(Crab, monsters.GetMonster(2, 0)!.m_iType);

        var (fleeing, leaving) = (monsters.GetMonster(1, 0)!, monsters.GetMonster(3, 0)!);
        fleeing.m_vecBirthPos = new(30, 0, 0);
        fleeing.ChangeStatus(MonsterStatusEnum.ESCAPE);
        leaving.ChangeStatus(MonsterStatusEnum.EXIT);
        World.Frames(2);
        Announce(Record(1));
        Announce(Record(3, status: EMonsterInitStatus.Leave));
        World.Until(() => monsters.GetMonsterGeneralInfoCount() == 0);
        World.Frames(5);
        Assert.Equal("1 3 2", Ids);
        Assert.Same(leaving, monsters.GetMonster(3, 0));
    }

    [Fact]
    public void Who_is_gone_is_removed_within_the_frame_and_a_newer_one_of_his_ids_stays()
    {
        var (first, second, third) = (Add(1), Add(2), Add(3));
        World.Frames(2);
        first.ChangeStatus(MonsterStatusEnum.DESTROY);
        second.ChangeStatus(MonsterStatusEnum.EXIT);
        World.Frame();
        var again = Add(2);
        Assert.NotSame(second, again);
        second.ChangeStatus(MonsterStatusEnum.DESTROY);
        World.Frame();
        Assert.Equal([third, again], monsters.m_lisMonsters);
        Assert.Same(again, monsters.GetMonster(2, 0));
        Assert.True(second.IsBodyNull() && !again.IsBodyNull());
    }

    [Fact]
    public void One_failing_monster_is_told_of_once_and_the_others_go_on()
    {
        World.ForgetLog();
        monsters.m_lisMonsters.Insert(0, new Failing());
        var walker = Add(2);
        World.Frames(2);
        walker.DoPatrol(new(10, 0, 0));
        World.Run(1);
        Assert.InRange(walker.GetBodyPos().X, 3, 7);
        Assert.Single(World.Complaints);
    }

    sealed class Failing : ZERER_BaseMonster
    {
        public override void LogicUpdate() => throw new InvalidOperationException("ill");
    }

    [Fact]
    public void Searches_find_what_a_plain_loop_finds()
    {
        var random = new Random(5);
        var all = Enumerable.Range(1, 40).Select(id => Add((uint)id, id % 3 == 0 ? Crab : Fish)).ToList();
        World.Frames(3);
        var slot = new GameObject("slot").transform;
        float Any(float most) => (float)random.NextDouble() * most;
        Vector3 Place() => new(Any(40) - 20, 0, Any(40) - 20);
        for (int turn = 0; turn < 1000; turn++)
        {
            foreach (var monster in all)
            {
                monster.SetBodyPos(Place());
                monster.m_iNowHp = random.Next(5) == 0 ? 0 : 100;
            }
            slot.Position = Place();
            slot.EulerAngles = new(0, Any(360), 0);
            float radius = Any(15), angle = Any(360), width = Any(20), length = Any(20), inner = Any(5);
            Vector2 center = new(slot.Position.X, slot.Position.Z);
            Vector3 From(ZERER_BaseMonster m) => Vector3.Transform(m.GetBodyPos() - slot.Position, Quaternion.Inverse(slot.Rotation));

            Check(monsters.SearchMonsterAimInCircle(center, radius), m => (m.GetPosV2() - center).Length() <= radius);
            Check(monsters.SearchMonsterAimInSector(radius, angle, slot.gameObject), m => From(m) is var way && way.Length() < radius && Math.Abs(Math.Atan2(way.X, way.Z)) * 360 / Math.PI < angle);
            Check(monsters.SearchMonsterAimInRectangle(width, length, inner, slot.gameObject), m =>
                Vector3.Abs(From(m)) * 2 is var way && way.X < width && way.Z < length && way.Z > inner);
            Check(monsters.SearchMonsterAimInMap(), m => true);
        }

        void Check(List<ZERER_BaseMonster> found, Func<ZERER_BaseMonster, bool> inside) => Assert.Equal(all.Where(m => m.m_iNowHp > 0 && inside(m)), found);
    }

    [Fact]
    public void What_ails_a_monster_ends_with_its_time_or_its_life()
    {
        var statuses = new BY_GameFishData();
        var fish = Add(7);
        World.Frames(2);
        void Ail(EFishSpeStatus kind, byte time, int slow = 0) => statuses.AddFishSpeStatus(new() { iMainID = 7, cContinuedTime = time, iExtraData = (uint)kind << 25 | (uint)slow << 21 });
        void Ticks(int count)
        {
            for (; count > 0; count--) statuses.Update();
            World.Frames(2);
        }

        Ail(EFishSpeStatus.FREEZE_FISH_STATUS, 5);
        Ail(EFishSpeStatus.ICE_FISH_STATUS, 0x82, 2);
        Ticks(99);
        Assert.Equal((MonsterStatusEnum.FREEZE, 1f / 3), (fish.GetStatus(), statuses.GetSpeed(7, 0)));
        Ail(EFishSpeStatus.FREEZE_FISH_STATUS, 5);
        Ticks(99);
        Assert.Equal(MonsterStatusEnum.FREEZE, fish.GetStatus());
        Ticks(1);
        Assert.Equal(MonsterStatusEnum.IDLE, fish.GetStatus());
        Ticks(2400 - 199);
        Assert.Equal((0, 1f), (statuses.m_lisLogicFishs[0].m_lisLogicFishStatus.Count, statuses.GetSpeed(7, 0)));
        Ail(EFishSpeStatus.FREEZE_FISH_STATUS, 5);
        statuses.RemoveFishAllSpeStatus(7, 0);
        Assert.Empty(statuses.m_lisLogicFishs);
    }

    [Fact]
    public void Overlapping_areas_are_entered_once_and_left_once()
    {
        foreach (float x in new[] { 0f, 3f })
        {
            var area = new GameObject("area");
            area.transform.Position = new(x, 0, 0);
            area.AddComponent<BoxCollider>(box => box.size = new(4, 4, 4));
            area.AddComponent<AreaTriggerSystemBaseAreaTrigger>(a => a.triggerType = 1001);
        }
        var walker = new GameObject("walker");
        walker.AddComponent<BoxCollider>(box => box.size = new(1, 1, 1));
        var notices = walker.AddComponent<AreaTriggerSystemBaseController>();
        string said = "";
        notices.AddEnableTriggerType(1001);
        notices.AddEnterCallBack(1001, () => said += "in ");
        notices.AddExitCallBack(1001, () => said += "out ");
        for (float x = -10.2f; x < 15; x += .5f)
        {
            walker.transform.Position = new(x, 0, 0);
            World.Run(.1);
            Assert.Equal(x is > -2.5f and < 5.5f, notices.IsInTrigger(1001));
        }
        Assert.Equal("in out ", said);
    }

    // ---- bosses

    ZERER_BaseBossMonster AddBoss(uint id = 9)
    {
        var boss = (ZERER_BaseBossMonster)World.Wait(monsters.Create(Record(id, Boss, status: EMonsterInitStatus.Appear)))!;
        World.Frames(2);
        return boss;
    }

    [Fact]
    public void A_boss_waits_for_its_aim_changes_with_its_wounds_and_takes_ten_seconds_to_leave()
    {
        var boss = AddBoss();
        Assert.False(boss.GetBodyVisible());
        monsters.NeedPlayBossBGM = true;
        boss.InitAfterAim();
        Assert.Equal("sound_bgm_boss_84", SoundManager.Need().GetCurrentMusic()?.audioID);
        World.Frames(5);
        Assert.True(boss.GetBodyVisible());
        Assert.Equal(new Vector3(7, 0, 3), boss.GetBodyPos());

        foreach (var (hp, phase) in new[] { (70, 0), (69, 1), (69, 1), (10, 2), (1, 2) })
        {
            boss.m_iNowHp = hp;
            World.Frames(3);
            Assert.Equal(phase, boss.m_curModeIndex);
        }
        boss.DoExit(default, 2);
        World.Run(9.8);
        boss.ChangeStatus(MonsterStatusEnum.IDLE);
        World.Frame();
        Assert.Equal((MonsterStatusEnum.EXIT, false), (boss.GetStatus(), boss.IsCanBeAttack()));
        World.Run(.4);
        Assert.Empty(monsters.m_lisMonsters);
        Assert.Equal("sound_bgm_84", SoundManager.Need().GetCurrentMusic()?.audioID);
    }

    /// Taken off the field without a word, told to go before it was seen, or killed in one blow.
    [Fact]
    public void A_boss_takes_its_music_along_however_it_goes()
    {
        string? Music() => SoundManager.Need().GetCurrentMusic()?.audioID;

        var boss = AddBoss();
        boss.InitAfterAim();
        monsters.NeedPlayBossBGM = true;
        monsters.RecoverMapBGM();
        World.Frames(5);
        Assert.Equal("sound_bgm_boss_84", Music());
        monsters.m_bIsBossAppearing = true;
        boss.ChangeStatus(MonsterStatusEnum.DESTROY);
        World.Frames(2);
        Assert.Equal(("sound_bgm_84", false, false), (Music(), monsters.NeedPlayBossBGM, monsters.m_bIsBossAppearing));

        boss = AddBoss(10);
        boss.DoExit(default, 2);
        boss.InitAfterAim();
        World.Frames(3);
        Assert.Equal(MonsterStatusEnum.EXIT, boss.GetStatus());
        Assert.False(boss.GetBodyVisible());
        World.Run(10.2);
        Assert.Empty(monsters.m_lisMonsters);

        boss = AddBoss(11);
        boss.InitAfterAim();
        World.Frames(5);
        boss.m_iNowHp = 0;
        boss.OnHPZeroDead();
        World.Frames(5);
        Assert.Equal((MonsterStatusEnum.DEAD, 0), (boss.GetStatus(), boss.m_curModeIndex));
    }

    [Fact]
    public void A_stage_monster_that_vanishes_leaves_no_claim_on_the_music()
    {
        var star = Add(1);
        World.Frames(2);
        monsters.AddMonsterPriorityInfo(star, 2);
        Assert.Equal("sound_bgm_84_2_enter", SoundManager.Need().GetCurrentMusic()?.audioID);
        World.Run(.3);
        Assert.Equal("sound_bgm_84_2_loop", SoundManager.Need().GetCurrentMusic()?.audioID);
        star.ChangeStatus(MonsterStatusEnum.DESTROY);
        World.Run(15.2);
        Assert.Equal("sound_bgm_84", SoundManager.Need().GetCurrentMusic()?.audioID);
    }

    /// The last to let go leaves the music as it was.
    [Fact]
    public void Whoever_claims_the_music_and_in_whatever_order_it_ends_with_the_maps()
    {
        string? Music() => SoundManager.Need().GetCurrentMusic()?.audioID;
        var random = new Random(3);
        World.FrameLength = .05;
        for (int turn = 0; turn < 12; turn++)
        {
            var boss = AddBoss((uint)(1000 + turn));
            var claims = new List<(Action Take, Action Leave)>
            {
                (() => monsters.IsPlayingPreformBGM = true, () => monsters.IsPlayingPreformBGM = false),
                (() => monsters.NeedPlayBossBGM = true, () => monsters.NeedPlayBossBGM = false),
            };
            for (uint i = 1; i < 4; i++)
            {
                var stage = new ZERER_BaseMonster { m_lLocalMonsterId = i };
                int priority = (int)i;
                claims.Add((() => monsters.AddMonsterPriorityInfo(stage, priority), () => monsters.RemoveMonsterPriorityInfo(stage.m_lLocalMonsterId, priority, false)));
            }
            var order = claims.ToArray();
            random.Shuffle(order);
            foreach (var claim in order) claim.Take();
            random.Shuffle(order);
            foreach (var claim in order)
            {
                World.Run(random.Next(20));
                claim.Leave();
            }
            World.Run(16);
            Assert.Equal("sound_bgm_84", Music());
            boss.ChangeStatus(MonsterStatusEnum.DESTROY);
            World.Frames(2);
        }
    }
}
