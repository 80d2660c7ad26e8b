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
        // The first one compiles the code for all; a shipped client comes compiled.
        Assert.True(longest[1..].TrueForAll(ms => ms < 33), "longest frames, ms: " + string.Join(", ", longest.Select(ms => $"{ms:0.0}")));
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
}
