namespace Peers;

// What fills while they hunt: the table's pots, everybody's own draw, the day's ranks.
public sealed partial class BattleServer
{
    const int CatchesForDraw = 5;

    public static int Today => Calendar();
    public static Func<int> Calendar { get; set; } = () => (int)(DateTime.Now.Date - DateTime.UnixEpoch).TotalDays;

    /// False, and nothing happens, when he has less.
    bool Pay(Player player, long cost)
    {
        var account = bank.Of(player.User);
        if (!account.Take(0, cost)) return false;
        account.Shot += cost;
        for (int i = 0; i < pots.Length; i++) pots[i] += cost * PotShare[i];
        return true;
    }

    // ---- the pots: who has shot enough may reach in, and now and then holds all of one

    const int NeedForPot = 100_000;

    static readonly double[] PotShare = [.004, .002, .001], PotChance = [.1, .01, .0001];
    static readonly long[] FirstPots = [2_000, 10_000, 500_000];
    /// A handful; the client shows them all.
    static readonly int[] handfuls = [200, 300, 400, 500, 600, 300, 400, 1000, 200, 500, 300, 2000, 400, 600, 200, 800, 300, 400, 500, 600];

    readonly double[] pots = Array.ConvertAll(FirstPots, pot => (double)pot);
    readonly Queue<(string Name, int Pot, long Gold)> records = new([("阿潮", 1, 5_130), ("海妹", 2, 31_200), ("老渔", 1, 6_070)]);

    /// With how far he has come.
    byte[] Pots(Player player)
    {
        var notice = Body.Battle(156, 40).I32(4, NeedForPot).I32(8, Math.Min(NeedForPot, bank.Of(player.User).Shot));
        for (int i = 0; i < pots.Length; i++) notice.I64(16 + 8 * i, (long)pots[i]);
        return notice;
    }

    void ReachIntoPot(FrameServer.Client client, Player player)
    {
        var account = bank.Of(player.User);
        if (account.Shot < NeedForPot)
        {
            client.Send(Body.Battle(157, 104).U8(1, player.Seat).U8(2, Refused).I32(4, account.Shot));
            return;
        }
        account.Shot = 0;
        int pot = Array.FindIndex(PotChance, chance => random.NextDouble() < chance);
        long gold = pot < 0 ? handfuls[random.Next(handfuls.Length)] : (long)pots[pot];
        account.Give(0, gold);
        var answer = Body.Battle(157, 104).U8(1, player.Seat).U8(3, pot + 1).I64(8, gold).I64(16, pot < 0 ? 0 : gold);
        for (int i = 0; i < handfuls.Length; i++) answer.I32(24 + 4 * i, handfuls[i]);
        client.Send(answer);
        if (pot < 0) return;
        pots[pot] = FirstPots[pot];
        records.Enqueue((account.Name, pot + 1, gold));
        if (records.Count > 10) records.Dequeue();
        client.Send(Pots(player));
    }

    byte[] Records()
    {
        const int Entry = 104;
        var all = new Body(2 + Entry * records.Count).U8(0, 159).U8(1, records.Count);
        int at = 2;
        foreach (var (name, pot, gold) in records.Reverse())
        {
            all.I32(at + 12, pot).Text(at + 24, 31, name).I64(at + 88, gold);
            at += Entry;
        }
        return all;
    }

    // ---- the draw: some catches open it, and what they have put by says for which prizes

    static readonly Lazy<Dictionary<int, (int Needs, (int, int)[] Cards)>> draws = new(() => Tables.Read("lotteryInfo").ToDictionary(
        row => row.Int("lottery_levl"), row => (row.Int("need_gold_num"), row.Ints("props_id").Zip(row.Ints("props_num")).ToArray())));

    /// Who has a part in a catch counts it.
    void Count(List<Dictionary<int, long>> shares)
    {
        foreach (int user in shares.SelectMany(share => share.Keys).Distinct())
        {
            bank.Of(user).Catches++;
            if (Array.Find(seats, player => player?.User == user) is { Client: { } client } hunter) client.Send(Himself(hunter));
        }
    }

    /// Everybody, how far his is.
    public void TellOfDraws()
    {
        lock (table)
            foreach (var player in seats)
                if (player != null) player.Client?.Send(Himself(player));
    }

    /// He sees them, then they are turned over and mixed. Those that lie there already come first.
    void LayCards(FrameServer.Client client, Player player, int level)
    {
        var account = bank.Of(player.User);
        bool lie = player.Cards.Length > 0, may = lie || account.Catches >= CatchesForDraw && draws.Value.TryGetValue(level, out var draw) && account.Pool >= draw.Needs;
        client.Send(Body.Battle(49, 4).U8(1, may ? Granted : Refused).U8(2, CatchesForDraw).U8(3, Math.Min(CatchesForDraw, account.Catches)));
        if (!may) return;
        if (!lie)
        {
            account.Pool -= draws.Value[level].Needs;
            account.Catches = 0;
            player.Cards = draws.Value[level].Cards;
        }
        var cards = Body.Battle(50, 40).U8(1, player.Seat);
        for (int i = 0; i < player.Cards.Length; i++) cards.U16(2 + 2 * i, player.Cards[i].Prop).I32(16 + 4 * i, player.Cards[i].Count);
        client.Send(cards);
    }

    /// One that lies there. Who leaves before he has chosen gets one, too.
    (int Prop, int Count)? TakeCard(Player player)
    {
        if (player.Cards.Length == 0) return null;
        var card = player.Cards[random.Next(player.Cards.Length)];
        player.Cards = [];
        return bank.Of(player.User).Give(card.Prop, card.Count);
    }

    void TakeCard(FrameServer.Client client, Player player)
    {
        var card = TakeCard(player);
        var (prop, count) = card.GetValueOrDefault();
        client.Send(Body.Battle(51, 28).U8(1, card == null ? Refused : Granted).U8(3, CatchesForDraw).I32(4, (int)bank.Of(player.User).Pool).I32(8, prop).I32(12, count).U8(24, player.Seat));
        if (bank.Of(player.User).LentUntil(prop) is > 0 and var until) client.Send([.. (byte[])Body.Union(252, 58, 4).U8(2, player.Seat), .. GameServer.Weapon(prop, 1, false, until)]);
    }

    // ---- ranks

    byte[] Ranks(Player player, int type, int day)
    {
        var best = isMatch ? bank.BestInMatch(day) : bank.Best(day, DateTime.Now);
        long mine = isMatch ? bank.Of(player.User).MatchOn(day).Points : bank.Of(player.User).CaughtOn(day);
        var ranks = Body.Union(252, type, 284).U8(2, player.Seat).I32(4, day).I32(8, Math.Min(int.MaxValue, mine));
        for (int i = 0; i < best.Length; i++) ranks.I32(12 + 4 * i, best[i].User).Text(36 + 32 * i, 31, best[i].Name).I32(228 + 4 * i, Math.Min(int.MaxValue, best[i].Gold));
        return ranks;
    }
}
