using Peers;

namespace Tests;

/// The stand-in battle server, asked in the client's own records: each is the other's second opinion.
public class BattleServerTests
{
    sealed class Seat
    {
        readonly TestWorld world;
        readonly SocketDispatcher line = new("battle", new ZERER_GameAesDec(), new DefaultDataPack(), new ZERER_GameLogicDataPack(), null);
        readonly List<Decompression> heard = [];
        readonly int number;

        public Seat(TestWorld world, GameServer server, int number)
        {
            (this.world, this.number) = (world, number);
            line.Reach(world, server.Battle.Port);
            Send(1, new UdpLoginReqDef { iUserID = 40 + number, szUserToken = "token" });
            Assert.Equal(1, Hear<UdpLoginResDef>(2).cResutAndTGID & 3);
            Send(98, new SelectSeatReq { cPos = (byte)number, cSelectSeat = (sbyte)number });
        }

        public void Send(int type, params object[] records) => Assert.True(line.SendMsg([.. records], type) > 0);

        public byte[] Hear(int type, int sub = -1)
        {
            var at = -1;
            world.Until(() =>
            {
                while (line.GetMsg() is { } message) heard.Add(message);
                return (at = heard.FindIndex(m => m.iMsgType == type && (sub < 0 || m.pMsg[1] == sub))) >= 0;
            }, $"message {type}/{sub}");
            var body = heard[at].pMsg;
            heard.RemoveAt(at);
            return body;
        }

        public T Hear<T>(int type, int sub = -1) where T : class, new() => XConvert.ToObject<T>(Hear(type, sub));

        /// How many came before what was heard last.
        public int Count(int type) => heard.Count(message => message.iMsgType == type);

        /// What came of it, and the monsters that died of it.
        public (UdpShotNetReqDef Result, List<UdpShotDeadFishInfoDef> Dead) Shoot(ushort shot, uint monster, uint bet, byte times, uint aim = 0)
        {
            Send(5, new UdpShotReqDef { cPosAndShotPos = (byte)(number << 4 | 1), cShotID = shot, cShotLevel = times, usBetValue = bet, uLockedMainId = aim });
            Send(6, new UdpShotNetReqDef { cFishNum = 1, cPos = (byte)number, cShotID = shot }, new UdpShotDeadFishInfoDef { sFishType = 3001, iFishMainID = monster });
            var body = Hear(6);
            var at = 0;
            var result = XConvert.ToObject<UdpShotNetReqDef>(body, ref at, true);
            return (result, [.. Enumerable.Range(0, result.cFishNum).Select(_ => XConvert.ToObject<UdpShotDeadFishInfoDef>(body, ref at, true))]);
        }

        public void Leave() => line.Close();
    }

    /// Else who shoots from afar would never be struck.
    [Fact]
    public void A_boss_means_each_who_is_in_reach()
    {
        using var world = new TestWorld();
        using var server = new GameServer(new Rules { Crowd = 0, Speed = 0 });
        Seat one = new(world, server, 1), other = new(world, server, 2);
        one.Hear(171);
        other.Hear(171);
        server.Battle.Spawn(3403);
        server.Pass(100);
        one.Hear(169, 1);
        one.Hear(169, 2);
    }

    [Theory]
    [InlineData(false, .95, .98)]
    [InlineData(true, 1.04, 1.12)]         // all were meant for a boss, and struck who stood in the way
    public void In_the_long_run_a_little_less_comes_back_than_was_shot_and_more_from_good_prey(bool atBoss, double least, double most)
    {
        using var world = new TestWorld();
        using var server = new GameServer(new Rules { Gold = 1_000_000, Bet = 1, Crowd = 0 });
        var me = new Seat(world, server, 1);
        me.Hear(171);
        uint aim = atBoss ? (uint)server.Battle.Spawn(3403) : 0;
        var monsters = new Queue<uint>();
        for (ushort shot = 1; shot <= 10_000; shot++)
        {
            if (monsters.Count == 0) monsters.Enqueue((uint)server.Battle.Spawn(new[] { 3001, 3002, 3003, 3025, 3038, 3004 }[shot % 6]));
            if (me.Shoot(shot, monsters.Peek(), 1, 1, aim).Dead.Count > 0) monsters.Dequeue();
        }
        Assert.InRange((server.Battle.GoldOf(1)!.Value - 1_000_000 + 10_000) / 10_000.0, least, most);
    }

    [Theory]
    [InlineData(-1000)]
    [InlineData(100_000)]
    public void Nobody_shoots_for_what_he_could_not_choose(int bet)
    {
        const int Gold = 1_000_000;
        using var world = new TestWorld();
        using var server = new GameServer(new Rules { Gold = Gold, MinBet = 10, MaxBet = 200, Crowd = 0 });
        var me = new Seat(world, server, 1);
        me.Hear(171);
        me.Send(5, new UdpShotReqDef { cPosAndShotPos = 17, cShotID = 1, cShotLevel = 1, usBetValue = (uint)bet });
        me.Hear(4);
        me.Send(6, new UdpShotNetReqDef { cFishNum = 1, cPos = 1, cShotID = 1 }, new UdpShotDeadFishInfoDef { sFishType = 3001, iFishMainID = (uint)server.Battle.Spawn(3001) });
        me.Send(5, new UdpShotReqDef { cPosAndShotPos = 17, cShotID = 2, cShotLevel = 1, usBetValue = 10 });
        me.Hear(5);
        Assert.Equal(Gold, server.Battle.GoldOf(1));
        me.Leave();
    }

    [Fact]
    public void Of_many_arrows_in_the_air_those_strike_that_he_can_pay()
    {
        using var world = new TestWorld();
        using var server = new GameServer(new Rules { Gold = 25, Crowd = 0, Hits = 100 });
        var me = new Seat(world, server, 1);
        me.Hear(171);
        uint monster = (uint)server.Battle.Spawn(3001);
        for (ushort shot = 1; shot <= 5; shot++) me.Send(5, new UdpShotReqDef { cPosAndShotPos = 17, cShotID = shot, cShotLevel = 1, usBetValue = 10 });
        for (ushort shot = 1; shot <= 5; shot++) me.Send(6, new UdpShotNetReqDef { cFishNum = 1, cPos = 1, cShotID = shot }, new UdpShotDeadFishInfoDef { sFishType = 3001, iFishMainID = monster });
        for (int shot = 1; shot <= 5; shot++) me.Hear(6);
        Assert.Equal(5, server.Battle.GoldOf(1));
        me.Leave();
    }

    /// The clients of those who have a part in it say who stood there; the server does where there are none.
    [Theory]
    [InlineData(false, 3)]
    [InlineData(true, 0)]
    public void A_bomb_that_the_tables_own_hunters_have_felled_goes_off_once(bool hasPart, int blasts)
    {
        using var world = new TestWorld();
        using var server = new GameServer(new Rules { Crowd = 0, Hits = 2, Speed = 0 });
        var me = new Seat(world, server, 1);
        me.Hear(171);
        int bomb = server.Battle.Spawn(3100);
        if (hasPart) me.Shoot(1, (uint)bomb, 10, 1);
        server.Battle.SeatRobot(90, 2);
        while (server.Battle.Has(bomb, 0)) server.Pass(1);
        server.Pass(10);
        me.Send(96, new ChangeBetReq { cPos = 1, cBetValue = 20 });
        me.Hear(96);
        Assert.Equal(blasts, me.Count(68));
    }

    /// Each client shows it to its player, and names those who stand there.
    [Fact]
    public void A_bomb_in_which_two_players_have_a_part_goes_off_once()
    {
        using var world = new TestWorld();
        using var server = new GameServer(new Rules { Crowd = 0, Speed = 0 });
        Seat[] seats = [new(world, server, 1), new(world, server, 2)];
        foreach (var seat in seats) seat.Hear(171);
        const uint Bomb = 7;
        int[] near = [.. seats.Select(_ => server.Battle.Spawn(3001))];
        foreach (int who in new[] { 1, 0, 1 })
        {
            seats[who].Send(252, new PerformBombReq { cMsgType = 252, cSubMsgType = 68, cPos = (byte)(who + 1), cFishCount = 1, iMainID = Bomb }, new UdpShotDeadFishInfoDef { sFishType = 3001, iFishMainID = (uint)near[who] });
            seats[who].Send(96, new ChangeBetReq { cPos = (byte)(who + 1), cBetValue = 20 });
            seats[who].Hear(96);
        }
        Assert.Equal((true, false), (server.Battle.Has(near[0], 0), server.Battle.Has(near[1], 0)));
        Assert.Equal(2, seats[1].Count(68));
    }

    /// A school has five.
    [Theory]
    [InlineData(84)]
    [InlineData(86)]
    public void A_newcomer_stands_in_no_heap(int room)
    {
        using var world = new TestWorld();
        for (int seed = 1; seed <= 20; seed++)
        {
            using var server = new GameServer(new Rules { RoomType = room, Tides = true, Crowd = 24, Speed = 0, Seed = seed });
            var me = new Seat(world, server, 1);
            byte[] all = me.Hear(171);
            (int X, int Z)[] places = [.. Enumerable.Range(0, BitConverter.ToInt16(all, 2)).Select(i => (BitConverter.ToInt32(all, 4 + 48 * i + 12), BitConverter.ToInt32(all, 4 + 48 * i + 16)))];
            int Around((int X, int Z) here, int reach) => places.Count(place => Math.Pow(place.X - here.X, 2) + Math.Pow(place.Z - here.Z, 2) < reach * reach);
            Assert.Equal(0, Around(room == 86 ? (0, 700) : (0, 0), 400));
            Assert.All(places, place => Assert.InRange(Around(place, 300), 1, 5));
            me.Leave();
        }
    }

    [Fact]
    public void In_a_match_each_has_his_own_arrows_and_the_points_of_what_he_tore_loose()
    {
        using var world = new TestWorld();
        using var server = new GameServer(new Rules { RoomType = 90, Gold = 100_000, Crowd = 0, Hits = 6 });
        Seat[] seats = [new(world, server, 1), new(world, server, 2)];
        foreach (var seat in seats) seat.Hear(171);
        uint prey = (uint)server.Battle.Spawn(3091);
        ushort shot = 0;
        bool falls = false;
        while (!falls)
            foreach (var seat in seats)
            {
                if (falls) break;
                falls = seat.Shoot(++shot, prey, 10, 1).Dead.Count > 0;
                seats.Single(other => other != seat).Hear(6);
            }
        Match one = server.Bank.MatchOf(41), two = server.Bank.MatchOf(42);
        Assert.Equal((200 - (shot + 1) / 2, 200 - shot / 2), (one.Left, two.Left));
        Assert.True(one.Points > 0 && two.Points > 0);
        Assert.Equal(server.Bank.Of(41).CaughtOn(BattleServer.Today) + server.Bank.Of(42).CaughtOn(BattleServer.Today), one.Points + two.Points);
    }

    [Fact]
    public void Companions_make_room_for_who_walks_into_them()
    {
        using var world = new TestWorld();
        using var server = new GameServer(new Rules { Crowd = 0 });
        world.Passed += server.Pass;
        var me = new Seat(world, server, 1);
        me.Hear(171);
        for (int seat = 2; seat < 6; seat++) server.Battle.SeatRobot(90 + seat, seat);
        var stands = new Dictionary<int, (double X, double Z)>();
        void Hear()
        {
            var walk = me.Hear<PlayerSysnchInfo>(172);
            stands[walk.cPos] = (walk.iTargetX, walk.iTargetZ);
        }
        while (stands.Count < 4) Hear();
        var (x, z) = stands[3];
        me.Send(172, new PlayerSysnchInfo { cPos = 1, cVirtualPos = 1, iX = (int)x, iZ = (int)z, iTargetX = (int)x, iTargetZ = (int)z });
        while (stands[3] == (x, z)) Hear();
        stands[1] = (x, z);
        Assert.All(stands, one => Assert.All(stands, other =>
            Assert.True(one.Key == other.Key || Math.Sqrt(Math.Pow(one.Value.X - other.Value.X, 2) + Math.Pow(one.Value.Z - other.Value.Z, 2)) >= 200)));
        me.Leave();
    }

    [Fact]
    public void When_a_boss_has_left_the_beach_is_not_empty()
    {
        const int Keeper = 3403, Crowd = 24;
        using var world = new TestWorld(.25);
        using var server = new GameServer(new Rules { Tides = true, Crowd = Crowd });
        world.Passed += server.Pass;
        var me = new Seat(world, server, 1);
        MonsterCreateNoticeDef boss;
        do boss = me.Hear<MonsterCreateNoticeDef>(160);
        while (boss.sFishType != Keeper);
        world.Until(() => !server.Battle.Has((int)boss.iMainID, 0), "the boss to leave");
        int least = Crowd;
        for (double left = Time.Real; Time.Real < left + 40; world.Frame()) least = Math.Min(least, server.Battle.MonsterCount);
        Assert.True(least >= Crowd / 4, $"{least} were left");
        MonsterNextAimNoticeDef walk;
        do walk = me.Hear<MonsterNextAimNoticeDef>(167);
        while ((walk.iNextX, walk.iNextZ) != (-1500, -900));            // small ones hurry across where he stood
        me.Leave();
    }

    [Fact]
    public void It_refuses_ends_statuses_heals_and_sends_out()
    {
        using var world = new TestWorld();
        using var server = new GameServer(new Rules { Gold = 50, MaxBet = 200, Life = 100, Blow = 50, GetsUp = false });
        var me = new Seat(world, server, 1);
        me.Hear(171);
        me.Send(96, new ChangeBetReq { cPos = 1, cBetValue = 500 });
        Assert.Equal(0u, me.Hear<ChangeBetReq>(96).cBetValue);                                      // he keeps what he has
        me.Send(5, new UdpShotReqDef { cPosAndShotPos = 17, cShotID = 9, cShotLevel = 1, usBetValue = 100 });
        var fail = me.Hear<UdpShotFailNoticeDef>(4);
        Assert.Equal((2, 50u), (fail.cFailType, fail.iRealMoneyLow));

        me.Send(37, new UseSkillReqDef { cPos = 1, cSkillId = 106 });
        Assert.Equal(16, me.Hear<UseSkillNoticeDef>(38).cMsgInfo);
        Assert.Equal(9u, me.Hear<GunStatusAppearNoticeDef>(34).iExtraData >> 23);

        me.Send(177, new MonsterWantDamageReq { cSubMsgType = 1, cPos = 1, iMainID = 3 });
        Assert.Equal(50u, me.Hear<MonsterMakeDamageNotice>(177, 2).iPlayerNowHP);
        Assert.Equal(55u, me.Hear<PlayerHPRecoverNotice>(177, 3).iNowHP);
        me.Send(177, new MonsterWantDamageReq { cSubMsgType = 1, cPos = 1, iMainID = 3 });
        me.Send(177, new MonsterWantDamageReq { cSubMsgType = 1, cPos = 1, iMainID = 3 });
        Assert.Equal(1, me.Hear<KickOutFishServerDef>(26).cType);
    }

    [Fact]
    public void Two_players_hunt_at_one_table()
    {
        using var world = new TestWorld();
        using var server = new GameServer(new Rules { Gold = 5_000_000_000, MonsterHp = 20, Hits = 2 });
        var monster = (uint)server.Battle.Spawn(3001);
        var me = new Seat(world, server, 1);
        var player = me.Hear<PlayerExtraInfoNoticeDef>(19);
        Assert.Equal((1, 41u, 5_000_000_000), (player.cPos, player.iUserID, XConvert.ChangeHighAndLow(player.iGoldNumLow, player.iGoldNumHigh, false)));
        Assert.Equal(1, me.Hear<EquipRoleNotice>(252, 83).cRoleLevel);
        Assert.Equal(1, me.Hear<SelectSeatReq>(98).cSelectSeat);
        var all = me.Hear(171);
        var at = 0;
        Assert.Equal(1, XConvert.ToObject<AllMonsterSysnchInfo>(all, ref at, true).sNum);
        Assert.Equal((monster, 3001), (XConvert.ToObject<MonsterSyschDetail>(all, ref at, true).iMainId, 3001));

        var other = new Seat(world, server, 2);
        Assert.Equal(2, me.Hear<PlayerExtraInfoNoticeDef>(19).cPos);

        var (result, dead) = me.Shoot(100, monster, 50, 1);
        Assert.Equal((1, 100, 50u, 0), (result.cPos, result.cShotID, result.usBetValue, dead.Count));
        Assert.Equal(10u, other.Hear<MonsterBloodChangeNotice>(176).sNowHp);
        (_, dead) = me.Shoot(101, monster, 50, 2);
        Assert.Equal((monster, 200), (dead.Single().iFishMainID, dead.Single().iRewardGold));       // 4 by the client's table
        Assert.Equal(5_000_000_000 - 50 - 100 + 200, server.Battle.GoldOf(1));
        Assert.Equal(5_000_000_000, server.Battle.GoldOf(2));

        other.Send(96, new ChangeBetReq { cPos = 2, cBetValue = 200 });
        Assert.Equal(200u, me.Hear<ChangeBetReq>(96).cBetValue);
        other.Send(172, new PlayerSysnchInfo { cPos = 2, iX = -100 });
        Assert.Equal(-100, me.Hear<PlayerSysnchInfo>(172).iX);
        other.Send(174, new RealseMonsterReq { cPos = 2, sPropId = 364, iFishType = 3403 });       // he has no horn
        Assert.Equal(1, other.Hear<RealseFishReq>(99).cErrorType);
        other.Send(100, new BuyPropReq { cPos = 2, usBuyPropID = 364 });
        Assert.Equal((0, 18), (other.Hear<BuyPropReq>(100).cErrorType, 1000 - server.Bank.Of(42).Gems));
        other.Send(174, new RealseMonsterReq { cPos = 2, sPropId = 364, iFishType = 3403 });       // and it calls no boss
        Assert.Equal(3100, me.Hear<MonsterCreateNoticeDef>(160).sFishType);
        other.Leave();
        world.Until(() => server.Battle.GoldOf(2) == null, "the seat to be free");
        me.Leave();
    }
}
