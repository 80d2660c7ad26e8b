namespace Peers;

/// The cascade's server: plays every round itself, pays it from the bank, and keeps who has come how far.
public sealed class CascadeServer : MiniGameServer
{
    const int Account = 128, Table = 129, Start = 130, Result = 131, Open = 132, Prizes = 133;

    /// The mini-game counts a piece of gold as a hundred, so that a hundredth of the smallest bet is still a whole one.
    const int PerGold = 100;
    const int Levels = 3, MostFreeRounds = 200;
    const int Gems = 1, Gold = 2, BronzeBell = 606, SilverBell = 607;

    static readonly int[] bets = [10_000, 20_000, 50_000, 100_000, 200_000, 500_000, 1_000_000];
    /// Who owns more than the n-th of these is offered the next higher bet. A purse should last for five hundred.
    static readonly int[] purses = [10_000_000, 25_000_000, 50_000_000, 100_000_000, 250_000_000, 500_000_000];
    static readonly int[] freeRounds = [3, 3, 3, 4, 4, 5, 5, 6, 8, 16];

    readonly Bank bank;
    readonly Random random;
    readonly Dictionary<int, Player> players = [];
    readonly Timer timer;

    /// How far somebody has come. He finds it again when he returns.
    sealed class Player
    {
        public int Level = 1, Ores = Trap.Ores, FreeRounds, FreeBet;
        /// All that he has bet since the last chest.
        public long Bets;
    }

    /// What a round was and what it left, for who wants to compare.
    public sealed record Round(int Level, int Bet, bool IsFree, Trap Trap, int Ores, int FreeRounds, long Money);

    public event Action<Round>? Played;

    /// Stones in one message; 600 fit.
    public int Piece { get; set; } = 600;
    /// How many rounds of a hundred win free ones.
    public double Luck { get; set; } = 1.75;

    public CascadeServer(Bank bank, int port = 0, int? seed = null) : base(port)
    {
        (this.bank, random) = (bank, seed is { } given ? new Random(given) : new Random());
        timer = new Timer(_ => Gossip(), null, TimeSpan.FromSeconds(20), TimeSpan.FromSeconds(70));
    }

    public override void Dispose()
    {
        timer.Dispose();
        base.Dispose();
    }

    /// For who wants to begin further down.
    public void Put(int user, int level, int ores)
    {
        lock (players) players[user] = new Player { Level = level, Ores = ores };
    }

    // ---- login

    protected override void Welcome(FrameServer.Client client, int user)
    {
        lock (players)
        {
            if (!players.TryGetValue(user, out var player)) players[user] = player = new Player();
            Say(client,
                Message(Account, 48).I64(16, bank[user] * PerGold).I32(24, bank.Of(user).Gems).I32(28, player.Level).I32(32, player.Ores).I32(36, player.FreeBet).I32(40, player.FreeRounds),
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
        lock (players)
        {
            if (type == Start) Play(client, user, players[user], body.I32(16), body.I32(20));
            if (type == Open) OpenChest(client, user, players[user]);
        }
    }

    /// The answer has no place for a refusal, and the client waits for it: who can't play is told why, and goes.
    void Play(FrameServer.Client client, int user, Player player, int bet, int level)
    {
        var isFree = player.FreeRounds > 0;
        if (isFree) bet = player.FreeBet;
        if (level != player.Level || player.Ores == 0) Remove(client, "这一局对不上了，请重新进入");
        else if (!bets.Contains(bet)) Remove(client, "没有这个倍率");
        else if (!isFree && bank[user] * PerGold < bet) Remove(client, "金币不足");
        else Play(client, user, player, bet, isFree);
    }

    void Play(FrameServer.Client client, int user, Player player, int bet, bool isFree)
    {
        var level = player.Level;
        var trap = new Trap(level, (below, left) => Draw(level, below, left));
        var win = bet * trap.Times / 100;
        var change = isFree ? win : win - bet;
        bank.Of(user).Give(0, change / PerGold);
        if (!isFree) player.Bets += bet;
        var ores = player.Ores = Math.Max(0, player.Ores - trap.Kills);
        // Broken through, the trap sinks a level. Below the third there is the chest.
        if (ores == 0 && level < Levels) (player.Level, player.Ores) = (level + 1, Trap.Ores);

        if (isFree) player.FreeRounds--;
        if (random.NextDouble() * 100 < Luck) player.FreeRounds = Math.Min(player.FreeRounds + freeRounds[random.Next(freeRounds.Length)], MostFreeRounds);
        player.FreeBet = player.FreeRounds > 0 ? bet : 0;
        Played?.Invoke(new Round(level, bet, isFree, trap, ores, player.FreeRounds, bank[user] * PerGold));

        var pieces = trap.Codes.Chunk(Piece).ToArray();
        Say(client, [.. pieces.Select((stones, i) => (byte[])Message(Result, 632).I32(12, bet).I64(16, change)
            .U8(24, i == pieces.Length - 1 ? 1 : 0).U8(25, i).U8(26, player.FreeRounds).Put(28, stones))]);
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
    void OpenChest(FrameServer.Client client, int user, Player player)
    {
        if (player.Level != Levels || player.Ores > 0)
        {
            Remove(client, "宝箱还没有到手");
            return;
        }
        int Share(double of) => (int)Math.Clamp((long)(player.Bets * of) / bets[0] * bets[0], bets[0], int.MaxValue / bets[0] * bets[0]);
        (int Id, int Count)[] cards = [(Gold, Share(.12)), (SilverBell, 1), (Gold, Share(.08)), (Gems, 10), (BronzeBell, 2)];
        random.Shuffle(cards);
        var won = random.Next(cards.Length);
        if (cards[won].Id == Gold) bank.Of(user).Give(0, cards[won].Count / PerGold);
        else bank.Of(user).Give(cards[won].Id, cards[won].Count);
        (player.Level, player.Ores, player.Bets) = (1, Trap.Ores, 0);

        var prizes = Message(Prizes, 56).I32(52, won);
        for (var i = 0; i < cards.Length; i++) prizes.I32(12 + 4 * i, cards[i].Id).I32(32 + 4 * i, cards[i].Count);
        Say(client, prizes);
    }

    // ---- bulletins

    /// What others have won. The client turns gold into its own money.
    void Gossip()
    {
        string[] names = ["阿潮", "老渔", "小贝", "海妹", "铁叔", "浪花"];
        var name = names[Random.Shared.Next(names.Length)];
        Announce(Random.Shared.Next(2) == 0
            ? $"恭喜{name}在深海鱼笼中赢得{Random.Shared.Next(10, 90) * 100}金币"
            : $"恭喜{name}在深海鱼笼中达成{Random.Shared.Next(4, 9)}连击,最大{Random.Shared.Next(8, 13)}连消,赢得{Random.Shared.Next(10, 90) * 100}金币");
    }
}
