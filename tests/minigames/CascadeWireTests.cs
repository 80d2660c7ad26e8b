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

        /// Rounds that were cut off.
        public void Forget()
        {
            expected.Clear();
            clusters.Clear();
            kills = Rounds = 0;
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
            Assert.Equal("", cascade.Game.Errors);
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

    static byte[] With(byte[] message, int at, long value, int size)
    {
        BitConverter.GetBytes(value).AsSpan(0, size).CopyTo(message.AsSpan(at));
        return message;
    }

    /// Which message it spoils, and how.
    static readonly (string What, int Type, Func<byte[], IEnumerable<byte[]>> Lie)[] lies =
    [
        ("no word after the login", 129, _ => []),
        ("a refused login", 65441, m => [With(m, 12, 5, 1)]),
        ("a login that is cut short", 128, m => [m[..20]]),
        ("level 9", 128, m => [With(m, 28, 9, 4)]),
        ("debts", 128, m => [With(m, 16, -5, 8)]),
        ("no pay tables", 129, m => m[12] == 1 ? [] : [m]),
        ("a table that lies elsewhere", 129, m => [With(m, 16, 5000, 4)]),
        ("clusters that cost", 129, m => [m[12] == 1 ? With(m, 28 + 4 * 30, -100, 4) : m]),
        ("no word about a round", 131, _ => []),
        ("half a round", 131, m => [m[..100]]),
        ("a stone that does not exist", 131, m => [With(m, 30, 200, 1)]),
        ("wheels of the server's own", 131, m => [With(m, 30, 101, 1)]),
        ("ten stones", 131, m => [With(m, 38, 0, 8)]),
        ("a round without an end", 131, m => Enumerable.Repeat(With(m, 24, 0x0100, 2), 5000)),
        ("a round that never comes to its end", 131, m => [With(m, 24, 0, 1)]),
        ("more taken than there was", 131, m => [With(m, 16, -1L << 40, 8)]),
        ("more money than fits", 131, m => [With(m, 16, long.MaxValue - 5, 8)]),
        ("a removal without a word", 131, m => [MiniGameServer.Message(65284, 144)]),
    ];

    [Fact]
    public void A_server_that_lies_gets_a_message_and_the_lobby()
    {
        using var cascade = new CascadeGame();
        cascade.UntilReady();
        MOXA_GameGlobalParams.SmallGameQuit();
        cascade.UntilLobby("a first look");
        foreach (var (what, type, lie) in lies)
        {
            cascade.Server.Instead = m => BitConverter.ToUInt16(m, 4) == type ? lie(m) : [m];
            long before = cascade.Purse;
            cascade.World.ForgetLog();
            MOXA_GameUIMediator.Patience = type == 131 ? 10 : 1;
            cascade.Enter();
            if (type == 131)
            {
                cascade.UntilReady();
                cascade.World.Run(2);
                MOXA_GameUIMediator.Patience = .5;
                CascadeGame.View.OnBtnStart();
            }
            cascade.Until(() => cascade.Box != "", "a message about " + what);
            Assert.InRange(CascadeGame.Node.m_iMoney, 0, before);
            cascade.World.World.FindComponent<MOXA_MessageBox>()!.OnBtnOk();
            cascade.UntilLobby(what);
            Assert.DoesNotContain(cascade.World.Complaints, c => c.StartsWith("Exception", StringComparison.Ordinal));
        }
    }

    [Fact]
    public void A_cut_connection_tells_and_comes_back_or_leads_to_the_lobby()
    {
        using var cascade = new CascadeGame();
        var server = (CascadeServer)cascade.Server;
        cascade.UntilReady();
        var judge = new Judge(server);
        judge.Begin();
        foreach (bool inPlay in new[] { false, true })
        {
            cascade.World.Run(3);
            if (inPlay)
            {
                CascadeGame.View.OnBtnStart();
                cascade.Until(() => CascadeGame.Node.m_bPlaying, "a round");
            }
            server.Frames.DropAll();
            cascade.Until(() => cascade.Box != "", "the message");
            Assert.Contains("断开连接", cascade.Box);
            MOXA_GameUIMediator.GetInstnace().GameContinueEvent();
            cascade.Until(() => cascade.Box == "", "the server again");
            cascade.UntilReady();
            Assert.Equal(cascade.Purse, CascadeGame.Node.m_iMoney);
        }
        judge.Forget();
        cascade.World.Run(3);
        CascadeGame.View.OnBtnStart();
        cascade.Until(() => judge.Rounds == 1, "a round as before");
        cascade.UntilReady();

        cascade.Server.Dispose();
        cascade.Until(() => cascade.Box != "", "the message");
        cascade.World.World.FindComponent<MOXA_MessageBox>()!.OnBtnOk();
        cascade.UntilLobby("the end of the server");
    }
}
