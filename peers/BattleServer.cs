/*
 * Keeps the state of one table on the server's side and relays play between the clients seated at
 * it. Messages arrive through `Hear`, which lets a client join, then take a seat, and only then
 * passes his messages on to `Play` and `Union`. A timer drives `Step`, which sends heartbeats,
 * fills up the monsters and moves them. Both paths change the same seats, monsters and purses, so
 * they run under one lock on `monsters`, and helpers such as `Tell`, `Targets` and `Result` expect
 * their caller to hold it. Kills from shots and blasts alike end in `Result`, which pays and
 * announces them.
 */
namespace Peers;

/// Runs one table: who sits there, which monsters walk, who hit what, and everybody's gold.
public sealed class BattleServer : IDisposable
{
    const double StepSeconds = .25, HeartbeatSeconds = 5, WalkSeconds = 8;

    readonly FrameServer frames;
    readonly Rules rules;
    /// <summary>
    /// The fixed seed gives the same places and types for the same order of calls. `Random` is not
    /// made for several threads, so it is used only under the lock.
    /// </summary>
    readonly Random random = new(1);
    readonly Timer timer;
    readonly FrameServer.Client?[] seats = new FrameServer.Client?[GameServer.Seats];
    readonly Dictionary<int, Monster> monsters = [];
    /// <summary>
    /// `Spawn` raises `lastMonster` before using it: ids begin at 1 and are not given out again at
    /// this table.
    /// </summary>
    int lastMonster, steps;
    double sinceHeartbeat;

    /// <summary>
    /// `Join` makes one with seat -1 that isn't `Playing`. `Seat` can't change, so `TakeSeat`
    /// replaces the whole object, and gold, bet and weapon start again from the rules.
    /// </summary>
    sealed class Player(int user, int seat, Rules rules)
    {
        public readonly int User = user, Seat = seat;
        public long Gold = rules.Gold;
        public int Bet = rules.Bet, Weapon = rules.Weapon, Role = rules.Role;
        public int Hp = 1000;
        public bool Playing;
        /// Shots on their way: what a hit of each will cost and pay.
        public readonly Dictionary<int, (int Bet, int Times)> Shots = [];
    }

    /// <summary>
    /// `Walked` starts at the full interval, so a new monster is sent walking by the next pass of
    /// `Step` over the monsters, not 8 seconds later.
    /// </summary>
    sealed class Monster(int id, int type, int hp)
    {
        public readonly int Id = id, Type = type;
        public int Hp = hp, X, Z;
        public double Walked = WalkSeconds;
    }

    internal BattleServer(Rules rules, int port)
    {
        this.rules = rules;
        frames = new FrameServer(port);
        // Messages, departures and timer steps may come on different threads. The lock lets one
        // finish before the next touches the table.
        frames.Received += (client, body) => { lock (monsters) Hear(client, body); };
        frames.Left += client => { lock (monsters) Leave(client); };
        timer = new Timer(_ => { lock (monsters) Step(); }, null, TimeSpan.FromSeconds(StepSeconds), TimeSpan.FromSeconds(StepSeconds));
    }

    public int Port => frames.Port;

    /// By seat; none when nobody sits there.
    public long? GoldOf(int seat) { lock (monsters) return (seats[seat]?.Tag as Player)?.Gold; }
    public int MonsterCount { get { lock (monsters) return monsters.Count; } }

    public void Dispose()
    {
        // The timer goes first, so that no further steps are started while the connections close.
        timer.Dispose();
        frames.Dispose();
    }

    /// <summary>
    /// Reaches seated players only, leaving out `but` if given. The cast holds because `TakeSeat`
    /// sets the tag before it puts a client into `seats`.
    /// </summary>
    void Tell(byte[] body, FrameServer.Client? but = null)
    {
        foreach (var client in seats)
            if (client != null && client != but && ((Player)client.Tag!).Playing) client.Send(body);
    }

    // ---- joining

    void Join(FrameServer.Client client, byte[] login)
    {
        // A second login on the same connection is answered with 0 and leaves the player as he
        // was.
        var refused = client.Tag != null;
        if (!refused) client.Tag = new Player(login.I32(4), -1, rules);
        client.Send(Body.Battle(2, 12).U8(1, refused ? 0 : 1));
    }

    void TakeSeat(FrameServer.Client client, byte[] wish)
    {
        // Ignored without an answer: who hasn't joined, a seat number beyond the table, and a seat
        // that another client holds. Asking again for one's own seat is allowed.
        if (client.Tag is not Player guest || wish[1] >= seats.Length || seats[wish[1]] is { } other && other != client) return;
        var player = new Player(guest.User, wish[1], rules) { Playing = true };
        client.Tag = player;
        seats[player.Seat] = client;

        // The newcomer is already in `seats`, so this introduces him to himself as well, which has
        // to come before his `wish` is sent back below.
        foreach (var seated in seats)
            if (seated?.Tag is Player p) client.Send(Introduce(p));
        client.Send([
            Body.Battle(22, 72).U8(1, 5).I32(4, rules.MaxBet).U16(8, 10).U8(12, 20).U8(14, 20).U8(52, player.Role),
            .. rules.PowerRoom ? [Energy(player)] : Array.Empty<byte[]>(),
            wish,                                                           // creates the character: all about it is known now
            AllMonsters(),
            Heartbeat()]);
        foreach (var body in Introduce(player)) Tell(body, client);
    }

    /// What the others, and the player himself, need to know before a character can stand there.
    byte[][] Introduce(Player p) =>
    [
        Body.Battle(19, 68).U8(1, p.Seat).U16(2, p.Hp).Halves(4, p.Gold).I32(12, p.User).U8(20, rules.Level).U8(21, p.Seat).U16(26, p.Hp)
            .I32(28, p.Bet).I32(44, rules.Gems).U8(48, p.Role).U8(49, 1).I32(52, p.Hp).I32(56, p.Hp).U16(66, rules.Level),
        Body.Battle(106, 44).U8(1, p.Seat).I32(4, p.User).U16(8, 1).Put(12, (byte[])new Body(32).I32(0, 1).U16(12, p.Weapon).U16(14, 1).U8(16, 1)),
        Body.Union(252, 83, 16).U8(2, p.Seat).U8(3, 1).I32(4, p.User).U16(8, p.Role).U16(10, p.Weapon).U8(12, 1).U8(13, 1),
    ];

    /// <summary>
    /// Three arrays indexed by seat, of which only this player's entries are filled: seat 2 has its
    /// bet at 12, its highest bet at 44 and its gold at 88. Eight seats fit: the bets end at 36,
    /// the gold at 136.
    /// </summary>
    byte[] Energy(Player p) => Body.Battle(131, 136).U8(1, p.Seat).I32(4 + 4 * p.Seat, p.Bet).I32(36 + 4 * p.Seat, rules.MaxBet).I64(72 + 8 * p.Seat, p.Gold);

    /// <summary>
    /// The seat is freed only if this very client still holds it. Guests have seat -1, and the test
    /// for `Playing` keeps that from being used as an index.
    /// </summary>
    void Leave(FrameServer.Client client)
    {
        if (client.Tag is Player { Playing: true } p && seats[p.Seat] == client) seats[p.Seat] = null;
    }

    // ---- time

    void Step()
    {
        // Counted even while the table is empty, so the time in the heartbeat runs on; everything
        // after the next line waits for a player.
        steps++;
        if (seats.All(s => s == null)) return;
        // A quarter is exact in binary, so the sum reaches 5 after exactly 20 steps.
        if ((sinceHeartbeat += StepSeconds) >= HeartbeatSeconds)
        {
            sinceHeartbeat = 0;
            Tell(Heartbeat());
        }
        // At most one monster a step, so an empty table fills by four a second up to `Crowd`.
        if (rules.Monsters.Length > 0 && monsters.Count < rules.Crowd) Spawn(rules.Monsters[random.Next(rules.Monsters.Length)]);
        // `Walk` changes the monster but not the dictionary; adding one inside this loop would
        // break the enumeration.
        foreach (var monster in monsters.Values)
            if ((monster.Walked += StepSeconds) >= WalkSeconds) Walk(monster);
    }

    /// <summary>
    /// Four steps a second times 5 makes 20 units a second: 100 after five seconds. The field has
    /// 16 bits, so it starts over after about 55 minutes.
    /// </summary>
    byte[] Heartbeat() => Body.Battle(3, 6).U16(2, steps * 5);

    /// <summary>
    /// The upper bound is excluded: a `Reach` of 10 gives -1000 to 999.
    /// </summary>
    int Somewhere() => random.Next(-rules.Reach * 100, rules.Reach * 100);

    /// The id of the new monster.
    public int Spawn(int type)
    {
        // `Step` and `Play` hold this lock already. The same thread may take it again, and callers
        // from outside need it.
        lock (monsters)
        {
            var monster = new Monster(++lastMonster, type, rules.MonsterHp) { X = Somewhere(), Z = Somewhere() };
            monsters[monster.Id] = monster;
            Tell(Body.Battle(160, 36).U16(2, type).I32(8, monster.Id).I32(16, monster.X).I32(20, monster.Z)
                .I32(24, monster.Hp).I32(28, rules.MonsterHp).I32(32, 6000));
            return monster.Id;
        }
    }

    void Walk(Monster monster)
    {
        monster.Walked = 0;
        (monster.X, monster.Z) = (Somewhere(), Somewhere());
        Tell(Body.Battle(167, 16).I32(4, monster.Id).I32(8, monster.X).I32(12, monster.Z));
    }

    /// <summary>
    /// A head of 4 bytes, then 48 for each monster, so the second begins at 52. The position is
    /// written into both pairs of coordinates.
    /// </summary>
    byte[] AllMonsters()
    {
        var all = new Body(4 + 48 * monsters.Count).U8(0, 171).U16(2, monsters.Count);
        var at = 4;
        foreach (var m in monsters.Values)
        {
            all.I32(at + 4, m.Id).I32(at + 12, m.X).I32(at + 16, m.Z).I32(at + 20, m.X).I32(at + 24, m.Z)
                .U16(at + 30, m.Type).I32(at + 36, m.Hp).I32(at + 40, rules.MonsterHp).I32(at + 44, 6000);
            at += 48;
        }
        return all;
    }

    // ---- playing

    void Hear(FrameServer.Client client, byte[] body)
    {
        if (body.Length == 0) return;
        // The lengths are checked here because `Join` and `TakeSeat` read at fixed offsets. Other
        // messages from somebody without a seat are dropped.
        if (body[0] == 1 && body.Length >= 32) Join(client, body);
        else if (body[0] == 98 && body.Length >= 4) TakeSeat(client, body);
        else if (client.Tag is Player { Playing: true } player) Play(client, player, body);
    }

    void Play(FrameServer.Client client, Player player, byte[] body)
    {
        switch (body[0])
        {
            case 5 or 133:
                // Nothing is paid yet; `Hit` looks the shot up by this id. Bet and count are kept
                // as fired, so a later change of bet doesn't alter them. A count of 0 is taken as
                // 1.
                player.Shots[body.U16(4)] = (body.I32(16), Math.Max(1, (int)body[3]));
                Tell(body, client);
                break;
            case 6 or 134: Hit(player, body); break;
            // Only the low five bits of the byte are the count: 67 gives 3.
            case 39: Blast(player, 39, body.U16(8), Targets(body, 20, body[1] & 31)); break;
            case 96:
                player.Bet = body.I32(4);
                Tell(body);
                break;
            case 132:
                player.Bet = body.I32(4);
                // The server writes the seat it knows over what the client sent, in the upper four
                // bits: seat 3 becomes 48.
                body[1] = (byte)(player.Seat << 4);
                Tell(body);
                break;
            case 24 or 80:
                body[1] = (byte)(player.Seat << 4);
                Tell(body);
                break;
            case 84 or 172: Tell(body, body[0] == 172 ? client : null); break;
            case 85:
                foreach (var m in Targets(body, 8, body[2])) Tell(Body.Battle(55, 12).U8(1, 5).I32(4, m.Id).I32(8, 5 << 25 | 1 << 24));
                break;
            case 174:
                client.Send(Body.Battle(99, 8).U8(1, player.Seat).U8(3, body[3]).U16(4, body.U16(4)));
                // A positive type is taken as asked; otherwise the first of the rules' monsters,
                // or 3001 if they name none.
                Spawn(body.I32(16) is > 0 and var type ? type : rules.Monsters.FirstOrDefault(3001));
                break;
            case 100:
                body[1] = 0;
                client.Send(body);
                break;
            case 97:
                player.Weapon = body.I32(12);
                body[2] = 0;
                body[20] = 1;
                Tell(body);
                break;
            case 37:
                Tell(Body.Battle(38, 6).U8(1, 16).U8(2, player.Seat).U8(3, body[2]));
                Tell(Body.Battle(34, 16).U8(1, 10).I32(8, body[2] << 23).U8(15, player.Seat));
                break;
            case 161 or 162:
                if (monsters.TryGetValue(body.I32(4), out var idle)) Walk(idle);
                break;
            case 164 or 165 or 166:                                         // pursue, attack, escape: as proposed
                // The answer's type is 4 higher: 164 becomes 168.
                Tell(Body.Battle(body[0] + 4, 8).U8(1, body[1]).I32(4, body.I32(4)));
                break;
            case 51: client.Send(Body.Battle(51, 28).U8(24, player.Seat)); break;
            case 157: client.Send(Body.Battle(157, 104).U8(1, player.Seat)); break;
            case 159: client.Send(Body.Battle(159, 2)); break;
            case 177 when body[1] == 1:
                // Health stops at 1, so a player never dies here.
                player.Hp = Math.Max(1, player.Hp - 10);
                Tell(Body.Union(177, 2, 20).U8(2, player.Seat).I32(4, body.I32(4)).I32(12, 10).I32(16, player.Hp));
                break;
            case 252: Union(client, player, body); break;
        }
    }

    void Union(FrameServer.Client client, Player player, byte[] body)
    {
        switch (body[1])
        {
            case 2 or 3:
                body[3] = 0;
                // Both are confirmed with the first 12 bytes; sub-type 3 also carries targets
                // behind them, which are blasted after that.
                Tell(body[..12]);
                if (body[1] == 3) Blast(player, 6, 0, Targets(body, 12, body[6]), 1);
                break;
            case 16 or 23: client.Send(Body.Union(252, body[1] + 1, 284).U8(2, player.Seat)); break;
            case 36:                                                        // result 0, then the targets as proposed
                Tell(new Body(5 + 20 * body[3]).Put(0, [252, 36, (byte)player.Seat, 0, body[3]]).Put(5, body.AsSpan(12)));
                break;
            case 37:
                Tell(Body.Union(252, 37, 12).U8(2, player.Seat).I32(4, body.I32(8)));
                Blast(player, 6, 0, Targets(body, 12, body[3]), 1);
                break;
            case 68: Blast(player, 68, 0, Targets(body, 12, body[3])); break;
            case 82:
                player.Role = body.U16(4);
                client.Send(Body.Union(252, 82, 12).U8(2, player.Seat).U16(4, player.Role).U16(6, player.Weapon).U8(8, 1).U8(9, 1));
                break;
            case 241 or 242: Tell(body, client); break;
        }
    }

    /// <summary>
    /// Entries take 20 bytes, with the id at 4. An entry cut short by the end of the body is left
    /// out, and so are unknown ids: from 28, a body of 60 bytes yields one at most, whatever
    /// `count` says.
    /// </summary>
    List<Monster> Targets(byte[] body, int at, int count)
    {
        var hit = new List<Monster>();
        for (; count > 0 && at + 20 <= body.Length; count--, at += 20)
            if (monsters.TryGetValue(body.I32(at + 4), out var monster)) hit.Add(monster);
        return hit;
    }

    /// The shot is paid for now, not when it was fired.
    void Hit(Player player, byte[] body)
    {
        var id = body.U16(6);
        // Removing the shot lets it count once; a second report of it, or one never fired, does
        // nothing.
        if (!player.Shots.Remove(id, out var shot)) return;
        // Widened before multiplying, so that a large bet can't overflow an `int`. A bet of 50
        // fired twofold costs 100, however many monsters it meets.
        player.Gold -= (long)shot.Bet * shot.Times;
        var dead = new List<Monster>();
        foreach (var monster in Targets(body, 28, body[1]))
        {
            monster.Hp -= rules.Damage * shot.Times;
            if (monster.Hp <= 0) dead.Add(monster);
            else Tell(Body.Battle(176, 20).U8(2, player.Seat).U8(3, 1).I32(4, monster.Hp).I32(8, monster.Id));
        }
        Result(player, body[0], id, shot.Bet, dead, 0);
    }

    /// Bombs, skills and pets kill what they touch.
    void Blast(Player player, int type, int shot, List<Monster> dead, int kind = 0) => Result(player, type, shot, player.Bet, dead, kind);

    /// <summary>
    /// Each dead monster pays `Prize` times the bet and leaves the table here. The message goes out
    /// even if nothing died, with a count of 0. Two dead make 68 bytes, the second entry starting
    /// at 48.
    /// </summary>
    void Result(Player player, int type, int shot, int bet, List<Monster> dead, int kind)
    {
        var prize = rules.Prize * bet;
        var result = new Body(28 + 20 * dead.Count).U8(0, type).U8(1, dead.Count).U8(2, player.Seat).U16(6, shot).I32(8, bet).U8(26, kind);
        for (var i = 0; i < dead.Count; i++)
        {
            result.U16(28 + 20 * i, dead[i].Type).I32(32 + 20 * i, dead[i].Id).I32(36 + 20 * i, prize);
            monsters.Remove(dead[i].Id);
            player.Gold += prize;
        }
        Tell(result);
    }
}
