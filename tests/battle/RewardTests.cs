using System.Runtime.InteropServices;
using static Client.GameNetProtocolUdp;

namespace Tests.Battle;

/// The moment that the game is about, in the real client: the arrow, the blow, the gold.
public class RewardTests
{
    [Fact]
    public void An_arrow_strikes_who_stands_in_its_way_and_is_reported_once()
    {
        using var battle = new BattleWorld();
        var far = battle.Monster(3025, 0, -16);
        var near = battle.Monster(3025, 0, -7);
        battle.Self!.SetPos(Vector3.Zero);
        battle.Run(.2);
        battle.Sent.Clear();
        battle.Self.AttackMonster(far);
        battle.Game.Until(() => battle.Sent.Exists(m => m.Type == UDP_SHOT_NET_REQ_MSG), "a hit");
        Assert.Equal(1, battle.Sent.Count(m => m.Type == UDP_SHOT_REQ_MSG));
        const int victimsId = 28 + 4;                                // behind the report
        Assert.Equal(near.m_iMainId, BitConverter.ToUInt32(battle.Sent.Find(m => m.Type == UDP_SHOT_NET_REQ_MSG).Bytes, victimsId));
        Assert.True(battle.Game.Errors == "", battle.Game.Errors);
    }

    [Fact]
    public void Each_moment_of_a_hunt_is_heard_and_the_gold_counts_up_as_it_arrives()
    {
        using var battle = new BattleWorld();
        var crab = battle.Monster(3025, 0, -2);
        battle.Self!.SetPos(Vector3.Zero);
        LuaManager.Need().LuaEnv.Run("Windows.Show(UIBattleWindow)", "test");
        battle.Run(3);
        var heard = new HashSet<string>();
        void Hear(Func<bool> until, string what) => battle.Game.Until(() =>
        {
            heard.UnionWith(Sounds.Current.Playing.Select(sound => sound.audioID));
            return until();
        }, what);

        static long Shown() => Convert.ToInt64(LuaManager.Need().LuaEnv.Load("return Windows.Get(UIBattleWindow).shown", "test").CallWith());

        Assert.Equal("sound_bgm_84", Sounds.Current.Music!.audioID);
        battle.Self.AttackMonster(crab);
        Hear(() => heard.Contains("sound_monster_hurt_3025"), "a hit");
        battle.Self.ChangeAttackTarget(null);                        // who is hit all the time does not strike
        Hear(() =>
        {
            if (crab.GetStatus() == ZERER_BaseMonster.MonsterStatusEnum.IDLE) crab.DoAttack(battle.Self, 0);
            return heard.Contains("sound_warning");
        }, "a warning");
        battle.Receive(UDP_SHOT_NET_REQ_MSG, new UdpShotNetReqDef { cFishNum = 1, cPos = (byte)battle.Me.m_iTableNumExtra, usBetValue = 10 },
            new UdpShotDeadFishInfoDef { sFishType = 3025, iFishMainID = crab.m_iMainId, iRewardGold = 300 });
        long before = Shown();
        Hear(() => heard.Contains("sound_prop_gold_fly"), "coins in the air");
        Assert.Equal(before, Shown());
        Hear(() => heard.Contains("sound_prop_gold"), "the first coin");
        double end = Time.Game + 2;
        Hear(() => Time.Game > end, "the last coin");
        Assert.Equal(300 - 10, Shown() - before);                      // the hit is paid for now
        string[] expected = ["sound_env_shore", "sound_bow_release", "sound_monster_dead_normal", "sound_eff_add_money_1", "sound_prop_gold_fly", "sound_prop_gold", "sound_ui_count"];
        Assert.Equal([], expected.Except(heard));
        InsideMsgUtil.SendInsideMsg("playerOnHurt", new[] { battle.Me.m_iTableNumExtra, 90, 10 }, ((ZERER_GameGlobalParam)GDUtil.globalParams).m_strFishChildKey);
        Assert.Contains(Sounds.Current.Playing, sound => sound.audioID == "sound_own_wound");
        Assert.True(battle.Game.Errors == "", battle.Game.Errors);
    }

    [Fact]
    public void Pearls_lie_fly_and_are_his_also_when_he_has_left_before()
    {
        using var battle = new BattleWorld();
        battle.Self!.SetPos(Vector3.Zero);
        battle.Run(1);
        var drops = GamePropManager.Need();
        void Drop(int seat)
        {
            var drop = drops.GetIdlePropGeneralInfo();
            (drop.iPos, drop.iPropId, drop.iPropNum, drop.position, drop.m_bIsDelayShow) = (seat, 403, 4, new(0, 0, -9), false);
            drops.CreateProp(drop);
        }
        GamePropEffect[] Pearls() => [.. drops.m_propContain.GetComponentsInChildren<GamePropEffect>().Where(piece => piece.renderObj.ActiveInHierarchy)];

        Drop(battle.Me.m_iTableNumExtra);
        battle.Run(.9);
        Assert.Equal(4, Pearls().Length);
        Assert.All(Pearls(), pearl => Assert.InRange(pearl.transform.Position.Z, -10, -8));
        Assert.Equal(0, battle.Me.GetPropNum(403));
        battle.Run(3);
        Assert.Equal((0, 0, 4), (Pearls().Length, drops.propCount, battle.Me.GetPropNum(403)));

        Drop(5);                                                     // nobody sits there
        battle.Run(1);
        Assert.Equal((0, 0, 4), (Pearls().Length, drops.propCount, battle.Me.GetPropNum(403)));
        Assert.True(battle.Game.Errors == "", battle.Game.Errors);
    }

    /// What the client's own thread has worked, whatever else the machine does.
    static double Worked()
    {
        var time = new long[2];
        _ = clock_gettime(3, time);
        return time[0] + time[1] / 1e9;
    }

    [DllImport("libc")] static extern int clock_gettime(int clock, [Out] long[] secondsAndNanoseconds);

    [Fact]
    public void Thirty_one_victims_of_an_explosion_pay_once_each_without_a_stall()
    {
        using var battle = new BattleWorld();
        var longest = new List<double>();
        for (int round = 0; round < 3; round++)
        {
            var victims = new List<ZERER_BaseMonster>();
            for (int i = 0; i < 31; i++) victims.Add(battle.Monster(3025, i % 8 * 3 - 12, -6 - i / 8 * 3));
            battle.Run(1);
            long before = battle.Me.GetMoney();
            List<object> records = [new UdpShotNetReqDef { cFishNum = 31, cPos = (byte)battle.Me.m_iTableNumExtra, usBetValue = 10, cType = 1 }];
            records.AddRange(victims.Select(victim => new UdpShotDeadFishInfoDef { sFishType = (ushort)victim.m_iType, iFishMainID = victim.m_iMainId, iRewardGold = 100 }));

            double start = Worked(), worst = 0;
            battle.Receive(UDP_SHOT_NET_REQ_MSG, records);
            Assert.Equal(31 * 100, battle.Me.GetMoney() - before);
            Assert.Equal(31, GamePropManager.Need().propCount);
            for (int frame = 0; frame < 240; frame++)
            {
                battle.Game.World.Frame();
                double now = Worked();
                worst = Math.Max(worst, now - start);
                start = now;
            }
            longest.Add(worst * 1000);
            Assert.Equal(31 * 100, battle.Me.GetMoney() - before);
            Assert.Equal((0, 0), (GamePropManager.Need().propCount, GamePropManager.Need().flights.Count));
        }
        // The first one compiles the code for all; a shipped client comes compiled. A stall of ours comes each time, one of a busy machine does not.
        Assert.True(longest[1..].Min() < 33, "longest frames, ms: " + string.Join(", ", longest.Select(ms => $"{ms:0.0}")));
        Assert.True(battle.Game.Errors == "", battle.Game.Errors);
    }

    [Fact]
    public void A_thousand_arrows_and_two_hundred_drops_leave_nothing_behind()
    {
        using var battle = new BattleWorld();
        var arrow = ResLoader.GetAssetPrefab("shot_1000_prefab");
        var crab = battle.Monster(3025, 0, -12);
        battle.Self!.SetPos(Vector3.Zero);
        battle.Run(2);
        for (int round = 0; round < 10; round++)
        {
            for (int i = 0; i < 100; i++)
            {
                battle.Self.CreateBullet(crab, arrow, null, null, 0);
                if (i % 5 == 0)
                {
                    var drop = GamePropManager.Need().GetIdlePropGeneralInfo();
                    (drop.iPos, drop.iPropNum, drop.m_iGoldNumWithoutTax, drop.position) = (battle.Me.m_iTableNumExtra, 40, 90, crab.GetBodyPos());
                    GamePropManager.Need().CreateProp(drop);
                    GameHitEffectManager.Need().AddMoneyEff(crab.GetBodyPos(), 1, battle.Me.m_iTableNumExtra);
                }
                battle.Game.World.Frame();
            }
            battle.Run(5);
            Assert.Equal((0, 0, 0), (GameShotManager.Need().shotCount, GamePropManager.Need().propCount, GameHitEffectManager.Need().effectCount));
            battle.Sent.Clear();
            battle.Game.Weigh();
        }
        battle.Game.AssertNothingWasLeftBehind();
    }

    /// A panel's script fails whenever it hears of gold or of a death. What it shows is wrong then; the hunt is not, and who is dead for
    /// the server doesn't stand on the beach for ever.
    [Theory, InlineData("addUIMoney"), InlineData("monsterDead")]
    public void A_panel_that_fails_keeps_nobody_alive(string message)
    {
        using var battle = new BattleWorld(script: $"""
            local hear = ZERER_GameUdpMediator.HandleInsideMsg
            function ZERER_GameUdpMediator:HandleInsideMsgCheckLua() return true end
            function ZERER_GameUdpMediator:HandleInsideMsg(message, content)
              if message == "{message}" then error("the panel fails") end
              hear(self, message, content)
            end
            """);
        ZERER_BaseMonster[] crabs = [battle.Monster(3025, 3, -4), battle.Monster(3001, -3, -4)];
        UdpShotDeadFishInfoDef Victim(ZERER_BaseMonster crab) => new() { sFishType = (ushort)crab.m_iType, iFishMainID = crab.m_iMainId, cFishSubID = (byte)crab.m_iSubId, iRewardGold = 100 };
        battle.Receive(6, new UdpShotNetReqDef { cShotID = 7, usBetValue = 10, cFishNum = 2, cType = 1 }, Victim(crabs[0]), Victim(crabs[1]));
        battle.Run(15);
        Assert.Equal([], GameMonsterManager.Need().m_lisMonsters.Select(crab => $"{crab.m_iType} {crab.GetStatus()}"));
        Assert.Contains(battle.Game.World.LogEntries, entry => entry.Message.Contains("the panel fails", StringComparison.Ordinal));
    }
}
