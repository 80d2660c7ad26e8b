namespace Peers;

/// What the game server gives a player and a table.
public sealed record Rules
{
    /// 94 lets every monster in.
    public int RoomType { get; init; } = 94;
    /// Bets are paid with energy there, as much as the gold below.
    public bool PowerRoom { get; init; }
    /// Of the hunters who may sit down.
    public int FromLevel { get; init; } = 1;
    /// What a new account begins with, where no bank is given.
    public long Gold { get; init; } = 1_000_000;
    public int Gems { get; init; } = 1000;
    /// For who has lost everything.
    public int Relief { get; init; } = 5000;
    public Bank? Bank { get; init; }
    /// From 4 on a player may have clones and violent shots.
    public int Vip { get; init; } = 4;
    public int Bet { get; init; } = 100;
    public int MinBet { get; init; } = 1;
    public int MaxBet { get; init; } = 1000;

    /// Types that swim in by themselves, and how many at a time.
    public int[] Monsters { get; init; } = [];
    public int Crowd { get; init; } = 8;
    /// Schools, rich monsters, bombs and bosses come and go besides.
    public bool Tides { get; init; }
    /// The second of the tide at which the evening begins.
    public int Begins { get; init; }
    /// Seats that the server plays itself.
    public int Robots { get; init; }

    public int MonsterHp { get; init; } = 100;
    /// Of the gold that is shot, how much the monsters give back in the long run. Pets, pot and draw bring some more, and so do stars.
    public double PaysBack { get; init; } = .965;
    /// Hits that every monster takes; 0 draws them.
    public int Hits { get; init; }
    /// A player's life, where it is not his hero's, and what a monster's blow takes of it.
    public int? Life { get; init; }
    public int Blow { get; init; } = 60;
    /// Who has none left lies there for a while; without this he is sent home.
    public bool GetsUp { get; init; } = true;
    /// How much faster than the clock it plays. At 0 time stands still until `GameServer.Pass`.
    public double Speed { get; init; } = 1;
    /// Another one, another evening.
    public int Seed { get; init; } = 1;
    /// Where monsters walk: half the side of a square around the middle, in world units.
    public int Reach { get; init; } = 15;
}

/// A room server and its battle server two ports above. One table of eight seats.
public sealed class GameServer : IDisposable
{
    public const int Seats = 8;
    static readonly string[] names = ["阿潮", "老渔", "小贝", "海妹", "铁叔", "浪花", "石头"];

    readonly FrameServer room;
    readonly BattleServer battle;
    readonly Rules rules;
    readonly Bank bank;
    readonly Dictionary<int, int> lastSeats = [];
    readonly Guest?[] seated = new Guest?[Seats];
    readonly Pulse pulse;
    readonly Random random;

    /// Without a client he is one of the server's own players.
    sealed class Guest(int user, string name, FrameServer.Client? client)
    {
        public readonly int User = user;
        public readonly string Name = name;
        public readonly FrameServer.Client? Client = client;
        public int Seat = -1;
        public double Stays;
    }

    /// Port 0 takes any. The port between the two is that of a bulletin server, which is not there.
    public GameServer(Rules? rules = null, int port = 0)
    {
        this.rules = rules ?? new Rules();
        random = new(this.rules.Seed + 1);
        bank = this.rules.Bank ?? new Bank(this.rules.Gold, this.rules.Gems);
        for (var tries = 0; ; tries++)
        {
            room = new FrameServer(port);
            try
            {
                battle = new BattleServer(this.rules, bank, room.Port + 2);
                break;
            }
            catch (System.Net.Sockets.SocketException)
            {
                room.Dispose();
                if (port != 0 || tries == 20) throw;
            }
        }
        room.Received += Hear;
        room.Left += Leave;
        pulse = new Pulse(1, this.rules.Speed, Robots);
    }

    public int Port => room.Port;
    public BattleServer Battle => battle;
    public Bank Bank => bank;
    public bool StandsStill => rules.Speed == 0;

    public void Dispose()
    {
        pulse.Dispose();
        room.Dispose();
        battle.Dispose();
    }

    /// From the first call on its time passes only here: for who plays faster than any clock, and the same evening twice.
    public void Pass(double seconds)
    {
        battle.Pass(seconds);
        pulse.Pass(seconds);
    }

    /// Everybody's connections break, as when the machine behind them starts anew. Accounts and monsters stay. Where it `forgets`,
    /// its own players have gone, and a guest gets the first one's seat.
    public void Restart(bool forgets = false)
    {
        room.DropAll();
        battle.DropAll();
        if (!forgets) return;
        lock (seated)
        {
            int others = Math.Max(1, Array.FindIndex(seated, guest => guest is { Client: null }));
            foreach (var guest in seated) if (guest != null) Free(guest);
            foreach (int user in lastSeats.Keys.ToArray()) lastSeats[user] = others;
        }
    }

    void Hear(FrameServer.Client client, byte[] body)
    {
        lock (seated)
        {
            switch (body.U16(2))
            {
                case 65026: Welcome(client, body.Be32(8)); break;
                case 65028 or 7: SitDown(client); break;
                case 65032: Leave(client); break;
            }
        }
    }

    void Welcome(FrameServer.Client client, int user)
    {
        // He has lost his old connection, and the server has not noticed yet.
        if (Array.Find(seated, guest => guest?.User == user) is { } old) Free(old);
        var account = bank.Of(user);
        var guest = new Guest(user, account.Name, client);
        client.Tag = guest;
        client.Send(
            Body.Room(4, 20),                                               // every table's battle is on the same port
            Body.Room(5, 32).I32(12, rules.RoomType),
            Body.Room(16, 12).U8(8, 1),                                     // the day's ranks are open
            Body.Room(65027, 312).Put(68, Player(guest)),
            List(Body.Room(37, 20).I32(16, account.Props.Length), account.Props, prop => new Body(16).I32(0, prop.Prop).I32(4, prop.Count)),
            Owned(12, account, Sort.Bow, (bow, isWorn) => Weapon(bow.Id, bow.Star, isWorn, account.LentUntil(bow.Id))),
            Owned(73, account, Sort.Pet, (pet, isWorn) => new Body(92).U16(4, pet.Id).U8(7, isWorn ? 1 : 0).U8(8, pet.Star)),
            Body.Room(79, 40).U8(16, 71).I32(20, 1).U16(28, 303).U8(31, 1).U8(32, 1),     // arrows that split, by chance
            Body.Room(79, 112).U8(16, 75).Put(20, account.DescribeSeason()),
            [.. (byte[])Body.Room(79, 20).U8(16, 77), .. account.DescribeChronicle()],
            Body.Room(79, 28).U8(16, 15));                                  // now the client sits down
    }

    static byte[] Owned(int list, Account account, Sort sort, Func<(int Id, int Star), bool, byte[]> entry) =>
        List(Body.Room(79, 24).U8(16, list).I32(20, account.All(sort).Length), account.All(sort), thing => entry(thing, thing.Id == account.Worn(sort)));

    static byte[] List<T>(byte[] head, IEnumerable<T> things, Func<T, byte[]> entry) => [.. head, .. things.SelectMany(entry)];

    internal static byte[] Weapon(int id, int star, bool isWorn, long until = 0) => new Body(32).I32(0, id).I32(8, until).U16(12, id).U16(14, star).U8(16, isWorn ? 1 : 0).U8(17, until == 0 ? 0 : 1);

    byte[] Player(Guest guest) => new Body(148).Be32(0, guest.User).Text(4, 16, guest.Name).Be64(24, bank[guest.User])
        .U8(32, 1).U8(33, guest.Seat).Be32(52, bank.Of(guest.User).Gems);

    void SitDown(FrameServer.Client client)
    {
        if (client.Tag is not Guest guest) return;
        if (guest.Seat < 0 && (bank.Of(guest.User).Level < rules.FromLevel || !Seat(guest)))
        {
            client.Send(Body.Room(65029, 20));
            return;
        }
        client.Send(Body.Room(65029, 20).U8(8, 1).I32(12, 1).U8(16, guest.Seat).U8(17, 1));
        Announce();
    }

    /// Where he sat before; else from seat 1 on, where the screen's numbers are the same as ours, and 0 is the last to go.
    bool Seat(Guest guest)
    {
        var free = Enumerable.Range(1, Seats).Select(s => s % Seats).Where(s => seated[s] == null).ToArray();
        if (free.Length == 0) return false;
        int last = lastSeats.GetValueOrDefault(guest.User, bank.Of(guest.User).Seat);          // servers that begin anew know it from him
        guest.Seat = free.Contains(last) ? last : free[0];
        seated[guest.Seat] = guest;
        if (guest.Client != null) lastSeats[guest.User] = bank.Of(guest.User).Seat = guest.Seat;
        return true;
    }

    void Announce()
    {
        var all = seated.OfType<Guest>().Select(Player).ToArray();
        var notice = new Body(12 + 148 * all.Length).Put(0, (byte[])Body.Room(65038, 12).U8(8, all.Length));
        for (var i = 0; i < all.Length; i++) notice.Put(12 + 148 * i, all[i]);
        foreach (var other in seated) other?.Client?.Send(notice);
    }

    void Leave(FrameServer.Client client)
    {
        lock (seated)
            if (client.Tag is Guest { Seat: >= 0 } guest) Free(guest);
    }

    void Free(Guest guest)
    {
        if (guest.Seat < 0 || seated[guest.Seat] != guest) return;
        seated[guest.Seat] = null;
        foreach (var other in seated) other?.Client?.Send(Body.Room(65033, 24).U8(8, guest.Seat).Be32(12, guest.User));
        battle.Free(guest.Seat, guest.User);
        guest.Seat = -1;
    }

    /// They come one by one once somebody is there, stay for some minutes, and leave a seat free for guests.
    void Robots()
    {
        lock (seated)
        {
            if (battle.TakeCall())
                foreach (var other in seated) other?.Client?.Send(Body.Room(65282, 212).Text(8, 199, Tides.Of(rules.RoomType).Call));
            if (rules.Robots == 0 || !Array.Exists(seated, guest => guest?.Client != null)) return;
            var robots = Array.FindAll(seated, guest => guest is { Client: null });
            foreach (var robot in robots)
                if ((robot!.Stays -= 1) <= 0) Free(robot);
            if (robots.Length >= rules.Robots || seated.Count(guest => guest == null) < 2 || random.Next(4) != 0) return;
            var name = names.Except(robots.Select(robot => robot!.Name)).First();
            var guest = new Guest(900_000 + Array.IndexOf(names, name), name, null) { Stays = random.Next(120, 480) };
            if (!Seat(guest)) return;
            Announce();
            battle.SeatRobot(guest.User, guest.Seat);
        }
    }
}
