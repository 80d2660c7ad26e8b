/*
 * Drives monsters through their statuses by orders, blows and deaths, and checks what they turn
 * into, what they drop and when they are gone. The constructor sets up the config tables, a square
 * of ground and the managers; New enters a monster with the manager, and Frames steps it by hand.
 * An order such as DoPatrol is taken up by an update, so Frames or a run of the world comes
 * between the order and the look at the status. The test class is built anew for each case, so the
 * drop count starts from zero.
 */
using static Client.ZERER_BaseMonster;
using static Client.ZERER_BaseMonster.MonsterStatusEnum;

namespace Tests.Battle;

/// Monsters with a body and no server: the test gives the orders and counts the frames.
public sealed class MonsterTests : IDisposable
{
    /// <summary>
    /// Crab has an attack row, a flinch after three hits and a deadPlay; Fish has none of these, so
    /// the random sequences meet both kinds of config.
    /// </summary>
    const int Crab = 3025, Fish = 3001;

    const string Body = """
        object monster_3025 layer=GameFish
          ZERER_MonsterReferenceNode centerPos=@Centre skillPos=@Centre
          object Centre position=0,1,0
        """;

    /// <summary>
    /// The second prefab is the same text with the number replaced, so both bodies have a centre
    /// and a skill point. This initialiser runs before the constructor, which needs the started
    /// world.
    /// </summary>
    readonly PackedGame game = new PackedGame(("units/monster_3025.prefab", Body), ("units/monster_3001.prefab", Body.Replace("3025", "3001"))).Pack().Start();
    readonly Table table;
    readonly GameObject parent;
    readonly GameMonsterManager field;
    readonly GamePropManager drops;
    uint born;

    public MonsterTests()
    {
        // Cells are parted by single blanks: the two blanks in the Fish row leave deadPlay empty,
        // and closing them up would shift exitTime into its place. Group 7 sets its members at 0,
        // 2 and -2; group 8 puts its second one at 60, beyond the ground.
        table = new Table(world: game.World, more:
        [
            ("monsterInfo", $"id monsterType baseMonsterType monsterGrade goldNum moveSpeed hasAttackAnime hasHurtAnime hurtCount deadPlay exitTime\n1 {Crab} 3025 1 60 5 1 1 3 3|1 20\n2 {Fish} 3001 1 10 5 0 0 0  0\n"),
            ("monsterAttackInfo", $"id monsterType attackDistance pursueDistance pursueRange attackAreaType attackDatas\n1 {Crab} 2 8 20 1 3\n"),
            ("monsterGroupInfo", "id groupId offSet groupMoveSpeed groupMoveAnimSpeed\n1 7 0,0|2,0|-2,0 4 1|1|1\n2 8 0,0|60,0 4 1|1\n"),
        ]);
        // A square around the origin at height 0 with its edges at 50.
        new GameObject("ground").AddComponent<NavGround>(g => g.mesh = new NavMesh([[new(-50, 0, -50), new(-50, 0, 50), new(50, 0, 50), new(50, 0, -50)]]));
        parent = new GameObject("field");
        field = parent.AddComponent<GameMonsterManager>();
        drops = parent.AddComponent<GamePropManager>();
        parent.AddComponent<GamePlayerManager>();
    }

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Without an id the monster takes the next number. Members of a school share one id and differ
    /// in sub, which is why the dictionary goes by m_lLocalMonsterId and not by the main id.
    /// </summary>
    ZERER_BaseMonster New(int type = Crab, EMonsterInitStatus status = EMonsterInitStatus.Idle, uint group = 0, uint sub = 0, uint? id = null)
    {
        var monster = new ZERER_BaseGroupMonster();
        monster.Init(new() { m_iMainId = id ?? ++born, m_iSubID = sub, m_iGroupID = group, m_iType = type, m_iInitStatus = status, m_iNowHp = 100, m_iMaxHp = 100 }, parent);
        field.m_lisMonsters.Add(monster);
        field.m_dicMonsters[monster.m_lLocalMonsterId] = monster;
        return monster;
    }

    /// <summary>
    /// Runs both updates, in this order, for this one monster. The world's clock stands still
    /// meanwhile, so the durations in these tests are counts of updates, not seconds.
    /// </summary>
    static void Frames(ZERER_BaseMonster monster, int count = 1)
    {
        while (count-- > 0)
        {
            monster.LogicFastUpdate();
            monster.LogicUpdate();
        }
    }

    /// <summary>
    /// Carries one prop, so a first kill leaves two things: the gold and prop 606.
    /// </summary>
    static void Kill(ZERER_BaseMonster monster, EMonsterDeathType type = EMonsterDeathType.Normal) =>
        monster.Dead(new() { iMainID = (int)monster.m_iMainId, iPropOneId = 606, iPropOneNum = 1 }, 3, 10, 1, false, type);

    // ---- what follows what

    /// The columns of the table below. A new event wants one, and an answer in each row.
    static readonly MonsterEvent[] columns =
    [
        MonsterEvent.Attack, MonsterEvent.Pursue, MonsterEvent.Patrol, MonsterEvent.Escape, MonsterEvent.Dead, MonsterEvent.Idle,
        MonsterEvent.Freeze, MonsterEvent.Exit, MonsterEvent.Attracted, MonsterEvent.NormalAttracted, MonsterEvent.Abnormal, MonsterEvent.SpecialIdle,
    ];

    /// <summary>
    /// Without this check a new event would simply not be asked about in the table below, and
    /// nobody would notice.
    /// </summary>
    [Fact]
    public void Each_event_has_its_column() => Assert.Equal([], Enum.GetValues<MonsterEvent>().Except(columns));

    [Fact]
    public void Each_status_has_its_class_and_hears_of_death()
    {
        var monster = New();
        // DEAD, DESTROY and SPECIAL need not lead to DEAD, but they need a class like the rest.
        // Only Null is excused from both.
        foreach (var status in Enum.GetValues<MonsterStatusEnum>())
            if (status != Null && (monster.FindMonsterStatus(status) is null || status is not (DEAD or DESTROY or SPECIAL) && MonsterEvents.After(status, MonsterEvent.Dead) != DEAD))
                Assert.Fail($"{status} is missing in InitStatus, or can't die by `MonsterEvents`");
    }

    /// "-": nothing
    [Theory]
    [InlineData(IDLE, "ATTACK PURSUE PATROL ESCAPE DEAD - FREEZE EXIT ATTRACTED NORMALATTRACTED ABNORMAL SPECIALIDLE")]
    [InlineData(PATROL, "- PURSUE PATROL - DEAD IDLE FREEZE EXIT ATTRACTED NORMALATTRACTED ABNORMAL -")]
    [InlineData(ATTACK, "- PURSUE - ESCAPE DEAD - FREEZE - - - ABNORMAL -")]
    [InlineData(PURSUE, "ATTACK - - ESCAPE DEAD - FREEZE - - - ABNORMAL -")]
    [InlineData(ESCAPE, "- PURSUE - - DEAD - FREEZE - - - - -")]
    [InlineData(EXIT, "- - - - DEAD - FREEZE - - - - -")]
    [InlineData(SPECIAL, "- - - - - - - - - NORMALATTRACTED ABNORMAL -")]
    [InlineData(APPEAR, "- - - - DEAD - - - - - - -")]
    [InlineData(ABNORMAL, "- - - - DEAD - FREEZE EXIT ATTRACTED NORMALATTRACTED - -")]       // until its time is over
    [InlineData(SPECIALIDLE, "ATTACK PURSUE PATROL ESCAPE DEAD IDLE FREEZE EXIT ATTRACTED NORMALATTRACTED ABNORMAL -")]
    [InlineData(FREEZE, "- - - - DEAD - - - - - ABNORMAL -")]
    [InlineData(HURT, "- - - - DEAD - - - - - - -")]
    [InlineData(WEAK, "- - - - DEAD - - - - - - -")]
    [InlineData(ATTRACTED, "- - - - DEAD - - - - - - -")]
    [InlineData(NORMALATTRACTED, "- - - - DEAD - - - - - - -")]
    [InlineData(DEAD, "- - - - - - - - - - - -")]
    [InlineData(DESTROY, "- - - - - - - - - - - -")]
    public void Each_status_answers_each_event(MonsterStatusEnum status, string answers)
    {
        var monster = New();
        // The first update brings the monster to IDLE, so the IDLE row needs no change of status.
        Frames(monster);
        if (status != IDLE) monster.DoChangeStatus(status);
        var heard = new List<string>();
        foreach (var what in columns)
        {
            // No update runs between the event and the look, so the answer is still waiting as the
            // next status. It is wiped each time: in the PATROL row the answer to Patrol would
            // otherwise pass for one to Escape, where nothing is expected.
            monster.FindMonsterStatus(status)!.Hear(what);
            heard.Add(monster.GetNextStatus() == Null ? "-" : monster.GetNextStatus().ToString());
            monster.mNextStatus = Null;
        }
        Assert.Equal(answers, string.Join(' ', heard));
    }

    [Fact]
    public void What_is_done_to_it_passes_and_it_goes_on_with_what_it_did()
    {
        var monster = New();
        monster.DoPatrol(new(10, 0, 0));
        Frames(monster);
        monster.AddStatus(EFishSpeStatus.FREEZE_FISH_STATUS);
        Frames(monster, 30);
        Assert.Equal(FREEZE, monster.GetStatus());
        monster.DoAbnormal();
        Frames(monster);
        // ABNORMAL has no answer to Pursue, so this order is lost. After 1 + 69 updates the status
        // still holds, 3 more have ended it.
        monster.DoPursue(new());
        Frames(monster, 69);
        Assert.Equal(ABNORMAL, monster.GetStatus());
        Frames(monster, 3);
        // It returns to the patrol from before the ice, not to the FREEZE that ABNORMAL
        // interrupted.
        Assert.Equal(PATROL, monster.GetStatus());
        monster.RemoveStatus(EFishSpeStatus.FREEZE_FISH_STATUS);            // the ice had gone before
        Frames(monster);
        Assert.Equal(PATROL, monster.GetStatus());
    }

    [Fact]
    public void Every_third_arrow_makes_it_flinch_and_others_blows_do_not_count()
    {
        var monster = New();
        Frames(monster);
        var hunter = new ZERER_BaseCharacter { m_iPos = 5 };
        var seen = new List<MonsterStatusEnum>();
        // Each round brings one blow by the hunter and one by nobody. With a hurtCount of 3 the
        // flinch comes at hits 3 and 6; if both blows counted, it would come in round 2. The ten
        // further updates let it pass before the next round.
        for (int hit = 1; hit <= 6; hit++)
        {
            monster.Hurt(hunter, new ZERER_BaseShot());
            monster.Hurt(null, new ZERER_BaseShot());
            Frames(monster);
            seen.Add(monster.GetStatus());
            Frames(monster, 10);
        }
        Assert.Equal([IDLE, IDLE, HURT, IDLE, IDLE, HURT], seen);
        // The nameless blow came last and has not wiped out the hunter.
        Assert.Same(hunter, monster.m_pAttackMySelf);
    }

    [Fact]
    public void Whoever_is_to_go_is_kept_by_nothing_that_comes_in_the_same_frame()
    {
        var hunter = new ZERER_BaseCharacter { m_iPos = 5 };
        Action<ZERER_BaseMonster>[] ends = [m => m.DoExit(default, 0), m => m.DoExit(default, 2), m => Kill(m, EMonsterDeathType.Attracted)];
        Action<ZERER_BaseMonster>[] hindrances = [m => m.DoPatrol(new(5, 0, 5)), m => m.DoPursue(hunter), m => m.DoAbnormal(), m => m.ChangeStatus(HURT), m => m.DoAttracted(null)];
        foreach (var end in ends)
            foreach (var hindrance in hindrances)
            {
                var monster = New();
                Frames(monster);
                // Both calls come before the next update, so they compete for the same change of
                // status, and the end has to win although it came first.
                end(monster);
                hindrance(monster);
                Frames(monster, 500);
                Assert.True(monster.IsDestroyStatus(), $"{Array.IndexOf(ends, end)} {Array.IndexOf(hindrances, hindrance)} {monster.GetStatus()}");
            }
        // Only the killed ones leave something: 5 hindrances × 2 things = 10. The exits leave
        // nothing, and no hindrance makes a dead one drop twice.
        Assert.Equal(2 * hindrances.Length, drops.propCount);
    }

    [Fact]
    public void What_is_announced_for_it_later_falls_once()
    {
        var monster = New();
        Frames(monster);
        foreach (int prop in new[] { 606, 607, 608 })
        {
            monster.AddExtraDrop(new() { iPropID = prop, iPropNum = 1, iClickID = prop });
            monster.DropExtraItems();
        }
        // Each call drops only what was added since the last one. If dropped props stayed on the
        // list, the count would be 1 + 2 + 3 = 6.
        Assert.Equal(3, drops.propCount);
    }

    // ---- death

    [Theory]
    [InlineData(IDLE), InlineData(PATROL), InlineData(APPEAR), InlineData(FREEZE), InlineData(HURT), InlineData(ABNORMAL), InlineData(EXIT), InlineData(ATTRACTED)]
    public void Whatever_it_did_it_dies_leaves_its_things_once_and_goes(MonsterStatusEnum status)
    {
        foreach (var type in new[] { EMonsterDeathType.Normal, EMonsterDeathType.Attracted })
        {
            var monster = New();
            Frames(monster);
            if (status != IDLE) monster.DoChangeStatus(status);
            Kill(monster, type);
            Frames(monster, 3);
            Assert.Equal((DEAD, true), (monster.GetStatus(), monster.m_bHasDead));
            // A second death and an order to idle must change nothing. Counted from the kill, the
            // body is still there after 3 + 298 = 301 updates and gone after 305.
            monster.OnHPZeroDead();
            monster.ChangeStatus(IDLE);
            Frames(monster, 298);
            Assert.False(monster.IsDestroyStatus());
            Frames(monster, 4);
            Assert.True(monster.IsDestroyStatus());
        }
        Assert.Equal(4, drops.propCount);                                   // each its gold and its prop
    }

    [Fact]
    public void Without_a_killer_it_leaves_nothing_until_he_is_named()
    {
        var monster = New();
        Frames(monster);
        // Empty HP alone leads to DEAD without a drop. The later Dead call must still be heard in
        // that status, because it names the killer, and only then do gold and prop fall.
        monster.m_iNowHp = 0;
        monster.OnHPZeroDead();
        Frames(monster, 2);
        Assert.Equal((DEAD, 0), (monster.GetStatus(), drops.propCount));
        Kill(monster);
        Assert.Equal(2, drops.propCount);
    }

    // ---- schools

    [Fact]
    public void A_school_goes_together_and_its_leader_speaks_for_all()
    {
        uint id = ++born;
        var school = new[] { 0u, 1u, 2u }.Select(sub => New(group: 7, sub: sub, id: id)).ToArray();
        foreach (var member in school) Frames(member);
        // The order goes to the second member, not the first, and still holds for all three after
        // one update each.
        school[1].DoPatrol(new(10, 0, 0));
        foreach (var member in school) Frames(member);
        Assert.All(school, member => Assert.Equal(PATROL, member.GetStatus()));
        game.World.Run(5);
        // The goal is the school's: each member ends at 10 plus its own offset of 0, 2 or -2.
        Assert.Equal([10, 12, 8], school.Select(member => (int)Math.Round(member.GetBodyPos().X)));
        // Here the last member is told, and again the whole school goes, within 30 updates.
        school[2].DoExit(default, 2);
        foreach (var member in school) Frames(member, 30);
        Assert.All(school, member => Assert.True(member.IsDestroyStatus()));
    }

    [Fact]
    public void What_is_left_of_a_school_sets_out_at_once_whoever_hears_the_order()
    {
        uint id = ++born;
        var school = new[] { 0u, 1u, 2u }.Select(sub => New(group: 7, sub: sub, id: id)).ToArray();
        foreach (var member in school) Frames(member);
        Kill(school[2]);
        // One dead member has left the dictionary; the other is still in it and even receives the
        // order. Neither may hold up the survivor, who has to set out in his next update.
        field.m_dicMonsters.Remove(school[2].m_lLocalMonsterId);            // long ago
        Kill(school[0]);
        school[0].DoPatrol(new(10, 0, 0));
        Frames(school[1]);
        Assert.Equal(PATROL, school[1].GetStatus());
    }

    /// <summary>
    /// Offset 60 lies off the ground, which ends at 50, so the member is put on the edge.
    /// </summary>
    [Fact]
    public void Who_has_his_place_in_the_water_stands_at_its_edge() => Assert.Equal(50, New(group: 8, sub: 1).GetBodyPos().X, 2);

    [Fact]
    public void A_school_waits_for_those_who_are_still_to_come_though_its_first_falls_meanwhile()
    {
        // The tuple is built from left to right, so `born` already holds the first one's number
        // when the second takes it as its id.
        var (first, second) = (New(group: 7), New(group: 7, sub: 1, id: born));
        // A third member is announced but has no body yet, and while it is awaited the order stays
        // pending. ForgetWaiting ends the wait; by then the first, who was given the order, is
        // disabled, so the order must outlive him.
        field.AddMonsterGeneralInfo(new() { m_iMainId = born, m_iSubID = 2, m_iGroupID = 7, m_iType = Crab });
        first.DoPatrol(new(10, 0, 0));
        game.World.Run(.4);
        Assert.Equal(IDLE, second.GetStatus());
        first.Disable();
        field.ForgetWaiting(born, 2);
        game.World.Run(.4);
        Frames(second);
        Assert.Equal(PATROL, second.GetStatus());
    }

    // ---- nobody stays

    [Fact]
    public void Whatever_the_server_says_in_whatever_order_nobody_stays_for_good()
    {
        // The fixed seed repeats the same run, so a failure can be replayed. The message names
        // orders by their index in the list, 5 being the freeze; a new order in the list changes
        // the whole run.
        var random = new Random(1);
        var hunter = new ZERER_BaseCharacter { m_iPos = 5 };
        var other = New();
        Frames(other);
        Action<ZERER_BaseMonster>[] orders =
        [
            m => m.DoPatrol(new(3, 0, 3)), m => m.DoPursue(hunter), m => m.DoAttack(hunter, 0), m => m.DoEscape(), m => m.DoAbnormal(),
            m => m.AddStatus(EFishSpeStatus.FREEZE_FISH_STATUS), m => m.RemoveStatus(EFishSpeStatus.FREEZE_FISH_STATUS), m => m.DoExit(default, 2),
            m => m.DoNormalAttracted(other, 1), m => m.Hurt(hunter, new ZERER_BaseShot()), m => m.OnHPZeroDead(), m => Kill(m), m => m.DoAttracted(null),
        ];
        Action<ZERER_BaseMonster>[] ends = [m => m.DoExit(default, 1), m => Kill(m), m => Kill(m, EMonsterDeathType.Attracted), m => Kill(m, EMonsterDeathType.Bomb)];
        var starts = Enum.GetValues<EMonsterInitStatus>();
        for (int sequence = 0; sequence < 10_000; sequence++)
        {
            var told = new List<int>();
            var monster = New(random.Next(2) == 0 ? Crab : Fish, starts[random.Next(starts.Length)]);
            // One to eight orders, each followed by zero to three updates, so several can meet in
            // the same frame.
            for (int i = random.Next(8); i >= 0; i--)
            {
                told.Add(random.Next(orders.Length));
                orders[told[^1]](monster);
                Frames(monster, random.Next(4));
            }
            int end = random.Next(ends.Length);
            ends[end](monster);
            // A death can take some 305 updates, so 320 leave a little room. Whoever is still
            // there after that is stuck.
            for (int frame = 0; frame < 320 && !monster.IsDestroyStatus(); frame++) Frames(monster);
            Assert.True(monster.IsDestroyStatus(), $"{monster.GetStatus()} after {monster.generalInfo!.m_iInitStatus} {string.Join(' ', told)}, end {end}");
            // Monsters and messages are cleared after each sequence, or those of 10,000 would pile
            // up within one test.
            monster.Disable();
            field.m_lisMonsters.Remove(monster);
            field.m_dicMonsters.Remove(monster.m_lLocalMonsterId);
            table.Sent.Clear();
            table.Told.Clear();
            if (sequence % 200 == 0) game.World.Frame();
        }
    }
}
