using System.Collections.Concurrent;
using Peers;

namespace Tests;

public class CascadeWireTests
{
    /// Hears what the state machine tells the view, and compares each round with what the server had reckoned.
    sealed class Judge(CascadeServer server) : MOXA_IStLogicListener
    {
        readonly ConcurrentQueue<CascadeServer.Round> expected = new();
        readonly List<(int, int)> clusters = [];
        int kills;

        public int Rounds { get; private set; }
        public HashSet<int> Levels { get; } = [];
        public int Free { get; private set; }

        public void Begin()
        {
            server.Played += expected.Enqueue;
            CascadeGame.View.m_scriptStoneLogic.SetListener(this);
        }

        public void CallBackDispeLine(int iStoneType, int iLineNum, int iCurDispeCnt)
        {
            clusters.Add((iStoneType, iLineNum));
            CascadeGame.View.CallBackDispeLine(iStoneType, iLineNum, iCurDispeCnt);
        }

        public void CallBackDispeKill(int iNum)
        {
            kills += iNum;
            CascadeGame.View.CallBackDispeKill(iNum);
        }

        public void CallBackPlayEnd()
        {
            Compare();
            CascadeGame.View.CallBackPlayEnd();
        }

        public void CallBackPassLevel()
        {
            Compare();
            CascadeGame.View.CallBackPassLevel();
        }

        void Compare()
        {
            Assert.True(expected.TryDequeue(out var round));
            var node = CascadeGame.Node;
            Assert.Equal(round.Trap.Clusters, clusters);
            Assert.Equal((round.Level, round.Trap.Kills, round.Ores), (node.m_iCurLevel, kills, CascadeGame.View.m_scriptWdtOre.GetCurLvOreNum()));
            Assert.Equal((round.Trap.Times, round.Trap.Times * round.Bet / 100), (node.m_iAllWinTimes, node.m_iAllWinMoney));
            Assert.Equal((round.Money, round.FreeRounds), (node.m_iMoney + node.m_iFreeSpinGoldNum, node.m_iFreeSpinCount));
            clusters.Clear();
            kills = 0;
            Rounds++;
            Levels.Add(round.Level);
            if (round.IsFree) Free++;
        }
    }

    [Fact]
    public void Both_sides_play_the_same_300_rounds()
    {
        using var cascade = new CascadeGame();
        var server = (CascadeServer)cascade.Server;
        server.Luck = 5;
        cascade.UntilReady();
        var judge = new Judge(server);
        judge.Begin();
        CascadeGame.View.OnBtnGua();
        for (int before = 0; judge.Rounds < 300; before = judge.Rounds)
        {
            cascade.Until(() => judge.Rounds > before, $"round {before + 1}");
            Assert.DoesNotContain(cascade.World.Complaints, c => !c.Contains("GetAsset failed:MOXA_"));
        }
        Assert.Equal(3, judge.Levels.Count);
        Assert.True(judge.Free > 20);
    }

    /// What the server has sent, with wheels among it, pays the same. Level 1 has few places for eight of them.
    [Fact]
    public void Free_spin_stones_change_nothing_but_the_picture()
    {
        using var world = new TestWorld();
        var node = new MOXA_GamePlayerNode();
        var random = new Random(1);
        int asked = 0, put = 0;
        for (int round = 0; round < 3000; round++)
        {
            int level = node.m_iCurLevel = 1 + round % 3, groups = 1 + round % 8;
            node.m_lineWinTime[level - 1].cLineMin = (byte)Trap.Smallest(level);
            byte[] sent = [.. new Trap(level, (_, _) => random.Next(25) == 0 ? Trap.Kill : (byte)random.Next(1, 6)).Codes];
            node.m_vcStone = [.. sent];
            MOXA_GameUIMediator.GetInstnace().PutWheels(groups);
            int wheels = node.m_vcStone.Count(code => code == MOXA_Stone.STONE_FREE_SPIN);
            var course = MOXA_StoneSimulation.Play(level, Trap.Smallest(level), node.m_vcStone);
            Assert.True(course.PaysLike(MOXA_StoneSimulation.Play(level, Trap.Smallest(level), sent)));
            Assert.Equal((wheels, sent.Length + wheels), (course.freeSpins, node.m_vcStone.Count));
            Assert.InRange(wheels, 0, groups);
            asked += groups;
            put += wheels;
        }
        Assert.InRange(put, asked * .95, asked);
    }
}
