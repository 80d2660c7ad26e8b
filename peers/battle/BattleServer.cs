namespace Peers;

/// Runs one table: who sits there, and what happens by the clock. What players do is in `BattleServer.Play.cs`, what swims in
/// `BattleServer.Field.cs`.
public sealed partial class BattleServer : IDisposable
{
    const double StepSeconds = .25, HeartbeatSeconds = 5;

    readonly FrameServer frames;
    readonly Rules rules;
    readonly Bank bank;
    readonly Random random;
    readonly Luck luck;
    readonly Tides tides;
    readonly Pulse pulse;
    readonly Player?[] seats = new Player?[GameServer.Seats];
    readonly object table = new();
    /// Where hunters begin, in hundredths of a world unit.
    readonly (int X, int Z) start;
    /// Of each user, where he was heard last.
    readonly Dictionary<int, FrameServer.Client> devices = [];
    int steps;
    readonly List<(int Due, Action Happens)> later = [];

    /// Without a client he is played by the server.
    sealed class Player(int user, int seat, FrameServer.Client? client, Rules rules)
    {
        public readonly int User = user, Seat = seat;
        public readonly FrameServer.Client? Client = client;
        public int Bet = rules.Bet, Life;
        public Outfit Outfit = new(0, 0, 0, 0, 0, 0);
        /// What the table knows of.
        public int Level = 1;
        public int FullLife => rules.Life ?? Outfit.Life;
        public double SinceWound, Crumbs;
        /// The step in which he gets up again, while he lies there.
        public int GetsUp;
        /// Shots on their way: what a hit of each will cost and pay, and whom it was meant for.
        public readonly Dictionary<int, (int Bet, int Times, (int Id, int Sub) Aim)> Shots = [];
        /// Statuses and the step in which each ends.
        public readonly Dictionary<int, int> Statuses = [];
        /// Until which step he is a giant, and before which he can't become one again.
        public int Giant, GiantAgain, LeapsAgain;
        /// Bells that ring: each shoots once.
        public readonly Queue<int> Bells = [];
        /// The rich animals that he has had a part in.
        public int Rarities;
        /// What he has done for the village and ever, as far as he knows; see `TellTasks`.
        public int[] Reached = [], Feats = [];
        public Dictionary<int, int> Album = [];
        /// What the table knows of.
        public int Title;
        /// The cards that lie before him.
        public (int Prop, int Count)[] Cards = [];
        /// What has fallen to him, until he has it, by the number that he picks it up with.
        public readonly Dictionary<int, (int Prop, int Count)> Loot = [];
        public int LastLoot;

        // Of the server's own
        public int Shot, X, Z, HomeX, HomeZ;
        public double Aims;
        public (int Id, int Sub) Target;
    }

    internal BattleServer(Rules rules, Bank bank, int port)
    {
        isMatch = HoldsMatch(rules.RoomType);
        (this.rules, this.bank, random, luck, tides) = (isMatch ? OfMatch(rules) : rules, bank, new(rules.Seed), new(new(rules.Seed + 2)), Tides.Of(rules.RoomType));
        if (Tables.Read("roomInfo").FirstOrDefault(row => row.Int("roomId") == rules.RoomType)?["playerAppearPos"].Split(',', '|') is [var x, _, var z, ..]) start = ((int)(100 * Tables.Number(x)), (int)(100 * Tables.Number(z)));
        steps = (int)(rules.Begins / StepSeconds);
        frames = new FrameServer(port);
        frames.Received += (client, body) => { lock (table) if (!IsStuck) Hear(client, body); };
        frames.Left += client => { lock (table) Leave(client); };
        bank.Outstanding += Torn;
        pulse = new Pulse(StepSeconds, rules.Speed, () => { lock (table) if (!IsStuck) Step(); });
    }

    public int Port => frames.Port;

    /// Connections stand, but nothing happens any more and nobody is answered.
    public bool IsStuck { get; set; }

    /// By seat; none when nobody sits there.
    public long? GoldOf(int seat) { lock (table) return seats[seat] is { } player ? bank[player.User] : null; }

    public void Dispose()
    {
        pulse.Dispose();
        frames.Dispose();
        lock (table)
            foreach (var player in seats)
                if (player != null) Stand(player);
        bank.Outstanding -= Torn;
    }

    internal void Pass(double seconds) => pulse.Pass(seconds);

    public FrameServer.Client? ClientAt(int seat) { lock (table) return seats[seat]?.Client; }

    internal void DropAll() => frames.DropAll();

    void Tell(byte[] body, Player? but = null)
    {
        foreach (var player in seats)
            if (player != but) player?.Client?.Send(body);
    }

    // ---- joining

    /// The seat is chosen in a second message; until then the tag is only his number. Who played on another device is sent out there:
    /// the two would take the seat from each other for ever. A connection that was lost hears nothing of it.
    void Join(FrameServer.Client client, byte[] login)
    {
        const int PlaysElsewhere = 2;
        int user = login.I32(4);
        var refused = client.Tag != null;
        if (!refused)
        {
            client.Tag = user;
            if (devices.GetValueOrDefault(user) is { Tag: Player former } other) other.Send(Body.Battle(26, 3).U8(1, former.Seat).U8(2, PlaysElsewhere));
            devices[user] = client;
        }
        client.Send(Body.Battle(2, 12).U8(1, refused ? 0 : 1));
    }

    void TakeSeat(FrameServer.Client client, byte[] wish)
    {
        int seat = wish[1];
        if (client.Tag is not int user || seat >= seats.Length || seats[seat] is { } other && other.User != user) return;
        if (rules.Tides) Fill();
        var player = new Player(user, seat, client, rules) { Outfit = bank.Of(user).Outfit, Level = bank.Of(user).Level, X = start.X, Z = start.Z };
        player.Life = player.FullLife;
        player.Bet = BetOf(user);
        (player.Reached, player.Feats, player.Title, player.Album) = (bank.Of(user).Reached, bank.Of(user).Feats, bank.Of(user).Title, bank.Of(user).Cards);
        client.Tag = player;
        seats[seat] = player;

        foreach (var seated in seats)
            if (seated != null) client.Send(Introduce(seated));
        client.Send([
            Himself(player),
            Pots(player),
            .. rules.PowerRoom ? [Energy(player)] : Array.Empty<byte[]>(),
            wish,                                                           // creates the character: all about it is known now
            AllMonsters(),
            Heartbeat()]);
        foreach (var seated in seats)
            if (seated is { Client: null }) client.Send(Seated(seated));
        foreach (var body in Introduce(player)) Tell(body, player);
        Tell(wish, player);
    }

    /// He goes on with the bet that he chose last, where he can pay it for a while.
    int BetOf(int user)
    {
        const int Arrows = 50;
        int bet = isMatch ? 0 : bank.Of(user).Bet;
        return bet >= rules.MinBet && bet <= rules.MaxBet && bank[user] >= (long)bet * Arrows ? bet : rules.Bet;
    }

    static byte[] Seated(Player p) => Body.Battle(98, 4).U8(1, p.Seat).U8(2, p.Seat);

    /// What the others, and the player himself, need to know before a character can stand there.
    byte[][] Introduce(Player p) =>
    [
        Body.Battle(19, 68).U8(1, p.Seat).U16(2, p.Life).Halves(4, bank[p.User]).I32(12, p.User).I32(16, (int)bank.Of(p.User).Experience).U8(20, p.Level).U8(21, p.Seat).U8(23, rules.Vip).U16(24, Wings(p) > 0 ? 1 : 0).U16(26, p.FullLife)
            .I32(28, p.Bet).U16(32, p.Outfit.Set).I32(44, bank.Of(p.User).Gems).U16(50, p.Client == null ? 1 + p.User % 4 : p.Title).U8(48, p.Outfit.Hero).U8(49, 1).I32(52, p.Life).I32(56, p.FullLife).U16(66, p.Level),
        Body.Battle(106, 44).U8(1, p.Seat).I32(4, p.User).U16(8, 1).Put(12, GameServer.Weapon(p.Outfit.Bow, p.Outfit.BowStar, true)),
        Hero(p),
        Body.Union(252, 41, 12).U8(2, p.Seat).U8(3, p.Outfit.PetStar).I32(4, p.User).U16(8, p.Outfit.Pet),
    ];

    byte[] Hero(Player p) => Body.Union(252, 83, 16).U8(2, p.Seat).U8(3, p.Outfit.HeroStar).I32(4, p.User).U16(8, p.Outfit.Hero).U16(10, p.Outfit.Bow)
        .U8(12, p.Outfit.HeroStar).U8(13, p.Outfit.BowStar).U8(14, Wings(p));

    /// The server's own players show what there is to be had.
    int Wings(Player p) => p.Client == null ? p.User % 4 : bank.Of(p.User).Wings;

    /// What only he needs to know, the draw's progress among it.
    byte[] Himself(Player p) => Body.Battle(22, 72).U8(1, 5).I32(4, rules.MaxBet).U16(8, 10).U8(12, 20).U8(14, 20)
        .U8(17, CatchesForDraw).U8(18, Math.Min(CatchesForDraw, bank.Of(p.User).Catches)).I32(20, (int)bank.Of(p.User).Pool).I32(28, bank.MatchOf(p.User).Left).I32(32, bank.MatchOf(p.User).Points).U8(52, p.Outfit.Hero);

    byte[] Energy(Player p) => Body.Battle(131, 136).U8(1, p.Seat).I32(4 + 4 * p.Seat, p.Bet).I32(36 + 4 * p.Seat, rules.MaxBet).I64(72 + 8 * p.Seat, bank[p.User]);

    void Leave(FrameServer.Client client)
    {
        if (client.Tag is Player player && seats[player.Seat] == player) Stand(player);
    }

    /// What he tore out of monsters that still live goes with him.
    void Stand(Player player)
    {
        seats[player.Seat] = null;
        TakeCard(player);
        PickUpAll(player);
        foreach (var hoard in Hoards) bank.Of(player.User).Give(0, hoard.Settle(player.User));
    }

    IEnumerable<Hoard> Hoards => monsters.Values.Select(monster => monster.Hoard).Concat(fled.Values.SelectMany(wounded => wounded));

    /// What he would take along if he left now.
    long Torn(int user) { lock (table) return Hoards.Sum(hoard => hoard.Of(user)); }

    /// He has left the room.
    internal void Free(int seat, int user)
    {
        lock (table)
        {
            if (seats[seat] is { } player && player.User == user) Stand(player);
        }
    }

    /// Sends him out; see the client's texts for the reasons.
    public void Kick(int seat, int reason)
    {
        lock (table) seats[seat]?.Client?.Send(Body.Battle(26, 3).U8(1, seat).U8(2, reason));
    }

    // ---- time

    void Step()
    {
        if (Array.TrueForAll(seats, seat => seat?.Client == null)) return;           // the tide waits for who comes back
        steps++;
        if (steps % (HeartbeatSeconds / StepSeconds) == 0)
        {
            Tell(Heartbeat());
            foreach (var player in seats)
            {
                if (player == null) continue;
                Tell(Body.Union(252, 81, 12).U8(2, player.Seat).Halves(4, bank[player.User]));
                player.Client?.Send(Pots(player));
            }
        }
        DealArrows();
        OpenGourds();
        foreach (var (_, happens) in later.FindAll(thing => thing.Due == steps)) happens();
        later.RemoveAll(thing => thing.Due <= steps);
        MoveField();
        foreach (var player in seats)
        {
            if (player is null) continue;
            EndStatuses(player);
            Shrink(player);
            if (player.Life > 0) Heal(player);
            else GetUp(player);
            if (player.Client == null) Play(player);
            else if (steps % (1 / StepSeconds) == 0) TellTasks(player);
        }
    }

    /// His client asks at each heartbeat. A new level is everybody's business.
    void TellLevel(FrameServer.Client client, Player player)
    {
        var account = bank.Of(player.User);
        int before = player.Level;
        player.Level = account.Level;
        byte[] level = Body.Battle(42, 12).U8(1, player.Seat).U16(2, before).U16(4, player.Level).I32(8, (int)account.Experience);
        if (player.Level > before) Tell(level);
        else client.Send(level);
    }

    /// He has done enough for a step of the season's tasks, and hears it at once. A line that opens at midnight is no news.
    void TellTasks(Player player)
    {
        int[] reached = bank.Of(player.User).Reached;
        for (int line = 0; line < reached.Length; line++)
            if (reached[line] > Math.Max(0, player.Reached[line])) player.Client?.Send(Body.Battle(90, 8).U8(1, player.Seat).U8(2, line).I32(4, reached[line] - 1));
        player.Reached = reached;
        TellFeats(player);
    }

    /// The same for his chronicle and his album. A new title is everybody's business, and what he wears for it.
    void TellFeats(Player player)
    {
        var account = bank.Of(player.User);
        int[] feats = account.Feats;
        for (int i = 0; i < feats.Length; i++)
            if (feats[i] > player.Feats[i]) player.Client?.Send(Body.Union(252, 53, 12).U8(2, player.Seat).I32(4, Chronicle.Feats[i].Index).I32(8, feats[i]));
        player.Feats = feats;
        var cards = account.Cards;
        foreach (var (kind, step) in cards)
            if (step > player.Album[kind]) player.Client?.Send(Body.Union(252, 55, 12).U8(2, player.Seat).I32(4, kind).I32(8, step));
        player.Album = cards;
        while (player.Title < account.Title) Tell(Body.Union(252, 54, 12).U8(2, player.Seat).I32(4, ++player.Title).I32(8, account.Wings));
    }

    /// After some seconds, one step at the least.
    void Later(double seconds, Action happens) => later.Add((steps + Math.Max(1, (int)(seconds / StepSeconds)), happens));

    byte[] Heartbeat() => Body.Battle(3, 6).U16(2, steps * 5);

    void EndStatuses(Player player)
    {
        foreach (var (status, end) in player.Statuses.ToArray())
        {
            if (steps < end) continue;
            player.Statuses.Remove(status);
            Tell(Body.Battle(33, 3).U8(1, player.Seat).U8(2, status));
        }
    }

    /// Wounds close when nobody has struck for a while.
    void Heal(Player player)
    {
        const double Rest = 3, EachSecond = .05;
        if ((player.SinceWound += StepSeconds) >= Rest && steps % (1 / StepSeconds) == 0) Heal(player, (int)(player.FullLife * EachSecond));
    }

    /// With half his life.
    void GetUp(Player player)
    {
        if (player.GetsUp == 0 || steps < player.GetsUp) return;
        (player.GetsUp, player.Life) = (0, 1);
        Heal(player, player.FullLife / 2);
    }

    void Heal(Player player, int life)
    {
        int healed = Math.Min(player.FullLife - player.Life, life);
        if (healed <= 0 || player.Life <= 0) return;
        player.Life += healed;
        Tell(Body.Union(177, 3, 12).U8(2, player.Seat).I32(4, healed).I32(8, player.Life));
    }
}
