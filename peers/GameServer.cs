namespace Peers;

/// What the game server gives a player and a table.
public sealed record Rules
{
    /// 94 lets every monster in.
    public int RoomType { get; init; } = 94;
    /// Bets are paid with energy there, as much as the gold below.
    public bool PowerRoom { get; init; }
    public long Gold { get; init; } = 1_000_000;
    public int Gems { get; init; } = 1000;
    public int Level { get; init; } = 10;
    public int Role { get; init; } = 1;
    public int Weapon { get; init; } = 30001;
    public int Bet { get; init; } = 100;
    public int MaxBet { get; init; } = 1000;
    /// Types that swim in by themselves, how many at a time, and what a dead one pays times the bet.
    public int[] Monsters { get; init; } = [];
    public int Crowd { get; init; } = 8;
    public int Prize { get; init; } = 20;
    public int MonsterHp { get; init; } = 100;
    public int Damage { get; init; } = 10;
    /// Where monsters walk: half the side of a square around the middle, in world units.
    public int Reach { get; init; } = 15;
}

/// A room server and its battle server two ports above. One table of eight seats.
public sealed class GameServer : IDisposable
{
    public const int Seats = 8;

    readonly FrameServer room;
    readonly BattleServer battle;
    readonly Rules rules;
    readonly FrameServer.Client?[] seated = new FrameServer.Client?[Seats];

    sealed record Guest(int User, string Name)
    {
        public int Seat = -1;
    }

    /// Port 0 takes any. The port between the two is that of a bulletin server, which is not there.
    public GameServer(Rules? rules = null, int port = 0)
    {
        this.rules = rules ?? new Rules();
        for (var tries = 0; ; tries++)
        {
            room = new FrameServer(port);
            try
            {
                battle = new BattleServer(this.rules, room.Port + 2);
                break;
            }
            catch (System.Net.Sockets.SocketException) when (port == 0 && tries < 20) { room.Dispose(); }
        }
        room.Received += Hear;
        room.Left += Leave;
    }

    public int Port => room.Port;
    public BattleServer Battle => battle;

    public void Dispose()
    {
        room.Dispose();
        battle.Dispose();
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
        var guest = new Guest(user, "玩家" + user % 10000);
        client.Tag = guest;
        client.Send(
            Body.Room(4, 20),                                               // every table's battle is on the same port
            Body.Room(5, 32).I32(12, rules.RoomType),
            Body.Room(65027, 312).Put(68, Player(guest)),
            Body.Room(79, 56).U8(16, 12).I32(20, 1).Put(24, Weapon()),
            Body.Room(79, 28).U8(16, 15));                                  // now the client sits down
    }

    byte[] Weapon() => new Body(32).I32(0, 1).U16(12, rules.Weapon).U16(14, 1).U8(16, 1);

    byte[] Player(Guest guest) => new Body(148).Be32(0, guest.User).Text(4, 16, guest.Name).Be64(24, rules.Gold)
        .U8(32, 1).U8(33, guest.Seat).Be32(52, rules.Gems);

    void SitDown(FrameServer.Client client)
    {
        if (client.Tag is not Guest guest) return;
        if (guest.Seat < 0)
        {
            // From seat 1 on, where the screen's numbers are the same as ours; 0 is the last to go.
            guest.Seat = Enumerable.Range(1, Seats).Select(s => s % Seats).FirstOrDefault(s => seated[s] == null, -1);
            if (guest.Seat < 0)
            {
                client.Send(Body.Room(65029, 20));
                return;
            }
            seated[guest.Seat] = client;
        }
        client.Send(Body.Room(65029, 20).U8(8, 1).I32(12, 1).U8(16, guest.Seat).U8(17, 1));

        var all = seated.Where(c => c != null).Select(c => Player((Guest)c!.Tag!)).ToArray();
        var notice = new Body(12 + 148 * all.Length).Put(0, (byte[])Body.Room(65038, 12).U8(8, all.Length));
        for (var i = 0; i < all.Length; i++) notice.Put(12 + 148 * i, all[i]);
        foreach (var other in seated) other?.Send(notice);
    }

    void Leave(FrameServer.Client client)
    {
        lock (seated)
        {
            if (client.Tag is not Guest { Seat: >= 0 } guest || seated[guest.Seat] != client) return;
            seated[guest.Seat] = null;
            foreach (var other in seated) other?.Send(Body.Room(65033, 24).U8(8, guest.Seat).Be32(12, guest.User));
            guest.Seat = -1;
        }
    }
}
