/*
 * Plays a server with its own count of gold and bet against the client's message handler, and
 * checks that both arrive at the same sums. Next draws one random event; what the server says
 * waits in a queue and is delivered a few messages at a time. Every 100 events the queue is
 * emptied and the gold compared. At the end Finish settles what is open, and the bet, the lost
 * shots and the shown sum are compared too.
 */
using Peers;

namespace Tests.Battle;

/// A long hunt against a server that loses answers, refuses, repeats itself and takes its time.
public class RandomBattleTests
{
    const int Seat = 3, Events = 100_000, SmallFish = 3001, RichFish = 3002;
    static readonly int[] bets = [10, 50, 100, 200, 500], statuses = [2, 4, 9, 10, 12, 16];

    /// What the server knows. Its own count never goes wrong.
    sealed class Server(Table table, int seed)
    {
        /// <summary>
        /// The seed fixes the whole course of events, so a failing run can be repeated.
        /// </summary>
        readonly Random random = new(seed);
        readonly GameMessageHandlerUdpNet client = new();
        /// <summary>
        /// Shots fired but not settled: their number, and the price at the moment of firing.
        /// </summary>
        readonly Dictionary<int, long> shots = [];
        readonly Queue<Action> underWay = new();
        int? askedBet;
        public int Lost;
        public long Gold = 1_000_000;
        public int Bet = 100;

        bool Chance(int percent) => random.Next(100) < percent;
        T Any<T>(IReadOnlyList<T> of) => of[random.Next(of.Count)];

        /// What it says arrives in order, but when it likes.
        void Say(Action message, int times = 1)
        {
            // Two times puts the same message in the queue twice in a row; the client has to count
            // it once.
            for (; times > 0; times--) underWay.Enqueue(message);
        }

        public void Arrive(int count = int.MaxValue)
        {
            for (; count > 0 && underWay.TryDequeue(out var message); count--) message();
        }

        public void Correct()
        {
            // Holds the whole sum as it is now, not as it is on arrival. That works because the
            // queue keeps its order: whatever is said later is counted on top.
            byte[] truth = Body.Battle(4, 16).U8(1, Seat).U8(2, 2).Halves(8, Gold);
            Say(() => client.HandleShotFailNoticeMsg(truth));
        }

        public void Next()
        {
            table.World.Clock.Advance(.05);
            Arrive(random.Next(3));
            // Of 100 draws 45 shoot, 40 settle, 5 concern the bet, 3 bring a gun status, 5 charge
            // the pet and 2 run the client's own update.
            int what = random.Next(100);
            if (what < 45) Shoot();
            else if (what < 85) Settle();
            else if (what < 90) ChangeBet();
            else if (what < 93)
            {
                byte[] status = Body.Battle(34, 16).U8(1, 1 + random.Next(20)).I32(8, Any(statuses) << 23).U8(15, Seat);
                Say(() => client.HandleGunStatusAppearNotice(status));
            }
            else if (what < 98) ChargePet();
            else client.FixedUpdateFiftyMs();
        }

        void Shoot()
        {
            var me = table.Me;
            if (me.JudgeLeaveGame() != 0) return;
            int id = me.GetShotMainID();
            // No gold moves yet. Both sides keep the price, so a change of bet before the shot is
            // settled doesn't alter its cost.
            shots[id] = me.m_dicShotMoneyHistroy[id] = me.GetOneShotCost();
        }

        /// Any of those under way, not the oldest.
        void Settle()
        {
            if (shots.Count == 0) return;
            int id = Any([.. shots.Keys]);
            shots.Remove(id, out long cost);
            // A refused shot costs nothing: the method returns before Gold is touched, and the
            // client must end up with the same sum.
            if (Chance(10))
            {
                byte[] refusal = Body.Battle(4, 16).U8(1, Seat).U8(2, 1).U16(4, id);
                Say(() => client.HandleShotFailNoticeMsg(refusal), Chance(30) ? 2 : 1);
                return;
            }
            Gold -= cost;
            int prize = Chance(20) ? Bet * random.Next(1, 60) : 0;
            Gold += prize;
            var body = new Body(prize > 0 ? 48 : 28).U8(0, 6).U8(1, prize > 0 ? 1 : 0).U8(2, Seat).U16(6, id).I32(8, Bet);
            if (prize > 0) body.U16(28, Chance(30) ? RichFish : SmallFish).I32(32, id).I32(36, prize);
            byte[] result = body;
            if (!Chance(1)) Say(() => client.HandleShotNetReqMsg(6, result), Chance(20) ? 2 : 1);
            else
            {
                // The result never goes out, only the corrected sum. The shot therefore stays in
                // the client's history, and Lost counts such shots for the last check.
                Lost++;
                Correct();
            }
        }

        void ChangeBet()
        {
            // Takes turns: if a request is open the server answers it, otherwise the client is
            // made to send one.
            if (askedBet is { } bet)
            {
                askedBet = null;
                bool refused = Chance(30);
                if (!refused) Bet = bet;
                if (Chance(10))
                {
                    // What is under way arrives first, so no old answer can reach the client after
                    // it has forgotten its requests.
                    Arrive();
                    table.Me.ForgetRequests();                      // lost with its connection; the new one begins with the seat's bet
                    table.Me.m_iCurBetValue = Bet;
                    return;
                }
                // A bet of 0 is the refusal; the server's own Bet has then stayed as it was.
                byte[] answer = Body.Battle(96, 8).U8(1, Seat).I32(4, refused ? 0 : Bet);
                Say(() => client.HandleChangeBetReq(answer), Chance(20) ? 2 : 1);
                return;
            }
            table.Me.ChangeBetReq((uint)Any(bets));
            Hear();
        }

        void ChargePet()
        {
            int power = random.Next(1, 9);
            if (Gold < (long)Bet * power) return;
            bool refused = Chance(20);
            if (!refused) Gold -= (long)Bet * power;
            byte[] charge = Body.Union(252, 37, 12).U8(2, Seat).U8(3, refused ? 1 : 0).I32(4, Bet).U16(8, power);
            Say(() => client.HandleNewPetAtkRes(charge));
        }

        /// Credits, too, make the client ask for another bet.
        public void Hear()
        {
            // A later request overwrites an earlier one, so only the last is answered.
            foreach (var request in table.Take().OfType<GameNetProtocolUdp.ChangeBetReq>()) askedBet = (int)request.cBetValue;
        }

        public void Finish()
        {
            while (shots.Count > 0) Settle();
            // A delivery can make the client ask for another bet, so this goes round until no
            // request is open. The first round runs in any case, to deliver what the last shots
            // left in the queue.
            do
            {
                if (askedBet != null) ChangeBet();
                Arrive();
                Hear();
            } while (askedBet != null);
        }
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Client_and_server_count_the_same(int seed)
    {
        using var table = new Table(more: ("monsterInfo", $"id monsterType monsterGrade\n1 {SmallFish} 1\n2 {RichFish} 2\n"));
        var server = new Server(table, seed);
        var me = table.Me;
        (me.m_iCurGoldNum, me.m_iCurBetValue, me.m_iCurMaxBetValue) = (server.Gold, server.Bet, 500);
        ZERER_GlobalData.g_iShotIDBeginNum = me.m_iNowShotMainID = 10_000;          // no number comes twice: the lost ones are counted by theirs
        for (int i = 0; i < Events; i++)
        {
            server.Next();
            server.Hear();
            if (i % 100 != 0) continue;
            // In between, the two sums differ by whatever is still queued; they must agree only
            // when all of it has arrived.
            server.Arrive();
            Assert.Equal(server.Gold, me.m_iCurGoldNum);
            if (server.Gold < 10_000) { server.Gold += 1_000_000; server.Correct(); }   // he went to the bank
            table.World.ForgetLog();
            table.Told.Clear();
        }
        server.Finish();
        Assert.Equal((server.Gold, server.Bet), (me.m_iCurGoldNum, me.m_iCurBetValue));
        // Each other shot has been settled and reported by now, so only those whose result was
        // lost may be left.
        Assert.Equal(server.Lost, me.m_dicShotMoneyHistroy.Count);
        // After 41 seconds no prize is held back any more, so the shown sum has to equal the real
        // one.
        table.World.Clock.Advance(41);
        Assert.Equal(server.Gold, me.GetUIGoldCount());
    }
}
