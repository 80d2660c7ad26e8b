namespace Peers;

/// How far somebody has come in the cascade. He finds it again when he returns.
/// `Bets`: all since the last chest.
sealed record TrapWay(int Level = 1, int Ores = Trap.Ores, int FreeRounds = 0, int FreeBet = 0, long Bets = 0);

/// The cascade's server: plays every round itself and pays it from the bank.
public sealed class CascadeServer : MiniGameServer
{
    const int Account = 128, Table = 129, Start = 130, Result = 131, Open = 132, Prizes = 133;

    const int Levels = 3, MostFreeRounds = 200;
    const int Gems = 1, Gold = 2, BronzeBell = 606, SilverBell = 607;

    /// In gold, as the lobby counts it. What pays is a hundredth of the bet at least, and so a whole piece.
    static readonly int[] bets = [100, 200, 500, 1000, 2000, 5000, 10_000];
    /// Who owns more than the n-th of these is offered the next higher bet. A purse should last for five hundred.
    static readonly int[] purses = [100_000, 250_000, 500_000, 1_000_000, 2_500_000, 5_000_000];
    static readonly int[] freeRounds = [3, 3, 3, 4, 4, 5, 5, 6, 8, 16];

    readonly Bank bank;
    readonly Random random;
    readonly Lock door = new();
    readonly Timer? gossip;

    /// What a round was and what it left, for who wants to compare.
    public sealed record Round(int Level, int Bet, bool IsFree, Trap Trap, int Ores, int FreeRounds, long Money);

    public event Action<Round>? Played;

    /// Stones in one message; 600 fit.
    public int Piece { get; set; } = 600;
    /// How many rounds of a hundred win free ones.
    public double Luck { get; set; } = 1.75;

    /// The same `seed`, the same rounds, and then nothing comes by the clock either.
    public CascadeServer(Bank bank, int port = 0, int? seed = null) : base(port)
    {
        (this.bank, random) = (bank, seed is { } given ? new Random(given) : new Random());
        if (seed is null) gossip = new Timer(_ => Gossip(), null, TimeSpan.FromSeconds(20), TimeSpan.FromSeconds(70));
    }

    public override void Dispose()
    {
        gossip?.Dispose();
        base.Dispose();
    }

    /// For who wants to begin further down.
    public void Put(int user, int level, int ores)
    {
        lock (door) bank.Of(user).Trap = new(level, ores);
    }

    // ---- login

    protected override void Welcome(FrameServer.Client client, int user)
    {
        lock (door)
        {
            var way = bank.Of(user).Trap;
            Say(client,
                Message(Account, 48).I64(16, bank[user]).I32(24, bank.Of(user).Gems).I32(28, way.Level).I32(32, way.Ores).I32(36, way.FreeBet).I32(40, way.FreeRounds),
                Pays(1), Pays(2), Pays(3), Bets());
        }
    }

    static byte[] Pays(int level)
    {
        var table = Message(Table, 24 + 412).I32(12, 1).I32(16, 24).U8(24, level).U8(25, Trap.Smallest(level)).U8(26, Trap.LargestRow);
        for (var size = Trap.Smallest(level); size <= Trap.LargestRow; size++)
            for (var type = 1; type <= 6; type++) table.I32(28 + 4 * (size * 6 + type - 1), Trap.Pays(type, size));
        return table;
    }

    static byte[] Bets()
    {
        var table = Message(Table, 24 + 76).I32(12, 2).I32(16, 24).U8(20, 1);
        for (var i = 0; i < purses.Length; i++) table.I32(24 + 4 * i, purses[i]);
        for (var i = 0; i < bets.Length; i++) table.I32(60 + 4 * i, bets[i]);
        return table;
    }

    // ---- play

    protected override void Hear(FrameServer.Client client, int user, int type, byte[] body)
    {
        lock (door)
        {
            if (type == Start) Play(client, user, bank.Of(user).Trap, body.I32(16), body.I32(20));
            if (type == Open) OpenChest(client, user, bank.Of(user).Trap);
        }
    }

    /// The answer has no place for a refusal, and the client waits for it: who can't play is told why, and goes.
    void Play(FrameServer.Client client, int user, TrapWay way, int bet, int level)
    {
        var isFree = way.FreeRounds > 0;
        if (isFree) bet = way.FreeBet;
        if (level != way.Level || way.Ores == 0) Remove(client, "这一局对不上了，请重新进入");
        else if (!bets.Contains(bet)) Remove(client, "没有这个倍率");
        else if (!isFree && bank[user] < bet) Remove(client, "金币不足");
        else Play(client, user, way, bet, isFree);
    }

    void Play(FrameServer.Client client, int user, TrapWay way, int bet, bool isFree)
    {
        var trap = new Trap(way.Level, (below, left) => Draw(way.Level, below, left));
        var win = bet * trap.Times / 100;
        var change = isFree ? win : win - bet;
        var ores = Math.Max(0, way.Ores - trap.Kills);
        var free = isFree ? way.FreeRounds - 1 : way.FreeRounds;
        if (random.NextDouble() * 100 < Luck) free = Math.Min(free + freeRounds[random.Next(freeRounds.Length)], MostFreeRounds);
        // Broken through, the trap sinks a level. Below the third there is the chest.
        var sinks = ores == 0 && way.Level < Levels;
        bank.Of(user).Give(0, change);
        bank.Of(user).Did(Deed.Trap);
        bank.Of(user).Trap = new(sinks ? way.Level + 1 : way.Level, sinks ? Trap.Ores : ores, free, free > 0 ? bet : 0, isFree ? way.Bets : way.Bets + bet);
        Played?.Invoke(new Round(way.Level, bet, isFree, trap, ores, free, bank[user]));

        var pieces = trap.Codes.Chunk(Piece).ToArray();
        Say(client, [.. pieces.Select((stones, i) => (byte[])Message(Result, 632).I32(12, bet).I64(16, change)
            .U8(24, i == pieces.Length - 1 ? 1 : 0).U8(25, i).U8(26, free).Put(28, stones))]);
    }

    /// Drawn evenly, the levels would give back 21, 62 and 130 of a hundred. So some stones take after a neighbour on the first
    /// two, and on the third some are pearls, which pay nothing. With free rounds and chests it comes to 96.
    byte Draw(int level, byte below, byte left)
    {
        if (random.Next(100) < 2) return Trap.Kill;
        var neighbour = random.Next(2) == 0 ? below : left;
        if (neighbour is > 0 and < Trap.Kill && random.NextDouble() < (level switch { 1 => .167, 2 => .031, _ => 0 })) return neighbour;
        return (byte)(level == 3 && random.NextDouble() < .057 ? 6 : random.Next(1, 6));
    }

    /// Two of the five cards are gold, by what was bet on the way: 4 % of it on average.
    void OpenChest(FrameServer.Client client, int user, TrapWay way)
    {
        if (way.Level != Levels || way.Ores > 0)
        {
            Remove(client, "宝箱还没有到手");
            return;
        }
        int Share(double of) => (int)Math.Clamp((long)(way.Bets * of) / bets[0] * bets[0], bets[0], int.MaxValue / bets[0] * bets[0]);
        (int Id, int Count)[] cards = [(Gold, Share(.12)), (SilverBell, 1), (Gold, Share(.08)), (Gems, 10), (BronzeBell, 2)];
        random.Shuffle(cards);
        var won = random.Next(cards.Length);
        if (cards[won].Id == Gold) bank.Of(user).Give(0, cards[won].Count);
        else bank.Of(user).Give(cards[won].Id, cards[won].Count);
        bank.Of(user).Trap = way with { Level = 1, Ores = Trap.Ores, Bets = 0 };

        var prizes = Message(Prizes, 56).I32(52, won);
        for (var i = 0; i < cards.Length; i++) prizes.I32(12 + 4 * i, cards[i].Id).I32(32 + 4 * i, cards[i].Count);
        Say(client, prizes);
    }

    // ---- bulletins

    /// What others have won. The client shows a hundred times the number.
    void Gossip()
    {
        string[] names = ["阿潮", "老渔", "小贝", "海妹", "铁叔", "浪花"];
        var name = names[Random.Shared.Next(names.Length)];
        Announce(Random.Shared.Next(2) == 0
            ? $"恭喜{name}在渔笼中赢得{Random.Shared.Next(10, 90)}金币"
            : $"恭喜{name}在渔笼中达成{Random.Shared.Next(4, 9)}连击,最大{Random.Shared.Next(8, 13)}连消,赢得{Random.Shared.Next(10, 90)}金币");
    }
}
