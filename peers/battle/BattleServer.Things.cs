namespace Peers;

// What players carry: they use it up, buy more of it, and change their clothes.
public sealed partial class BattleServer
{
    const int Ice = 309, Star = 368, Gourd = 604, Horn = 364, Lamp = 365;
    const int Granted = 0, Refused = 1;

    /// Out of a gourd comes one of the rich ones.
    static readonly int[] inGourds = [3091, 3092, 3805];

    static readonly Lazy<Dictionary<int, int>> bells = new(() => Tables.Read("propInfo").Where(row => row.Int("prop_id") is >= 605 and <= 608).ToDictionary(row => row.Int("prop_id"), row => row.Int("prop_lv")));

    /// A bell's grade doubles what the ship's guns do.
    static double HitsOf(int bell) => 12 * Math.Pow(2, bells.Value.GetValueOrDefault(bell, 1) - 1);

    void UseProp(FrameServer.Client client, Player player, byte[] body)
    {
        int prop = body.U16(2);
        bool strikes = body[0] == 80, known = strikes ? prop == Star || bells.Value.ContainsKey(prop) : prop is Ice or Gourd;
        bool has = known && bank.Of(player.User).Take(prop, 1);
        body[1] = (byte)(player.Seat << 4 | (has ? Granted : Refused));
        if (!has)
        {
            client.Send(body);
            return;
        }
        Tell(body);
        bank.Of(player.User).Did(Deed.Skill);
        if (prop == Gourd) gourds.Enqueue((steps + (int)(GourdFlies / StepSeconds), player, body.Length > 20 ? body[20] : 1));
        else if (prop == Star) FallOn(player, body.I16(4) * 100, body.I16(6) * 100);
        else if (strikes) player.Bells.Enqueue(prop);
    }

    const double GuestStays = 60, GourdFlies = 1;

    /// Where one breaks, seen from who throws it: by the way he faces.
    static readonly (int X, int Z)[] throws = [(0, 300), (285, 93), (-285, 93), (176, -243), (-176, -243)];
    readonly Queue<(int Due, Player Player, int Throw)> gourds = new();

    void OpenGourds()
    {
        while (gourds.TryPeek(out var gourd) && gourd.Due <= steps)
        {
            gourds.Dequeue();
            var (x, z) = throws[Math.Clamp(gourd.Throw, 1, throws.Length) - 1];
            Spawn(inGourds[random.Next(inGourds.Length)], 1, 0, GuestStays, () => (gourd.Player.X + x, gourd.Player.Z + z));
        }
    }

    /// It is settled here, without a word from the client: as much as the best bell, for all who stand there.
    void FallOn(Player player, int x, int z)
    {
        const double Reach = 700, Hits = 48;
        var near = monsters.Values.Where(m => m.Kind.Grade != Kind.Boss && m.Place is var place && Math.Abs(place.X - x) < Reach && Math.Abs(place.Z - z) < Reach).ToList();
        Strike(player, 39, 0, near, Hits);
    }

    /// The horn calls what explodes, the lamp the boss, of whom there is one.
    void Call(FrameServer.Client client, Player player, byte[] body)
    {
        int prop = body.U16(4), type = prop switch { Horn => 3100, Lamp => 3403, _ => 0 };
        bool comes = type != 0 && !(prop == Lamp && Lives(type)) && bank.Of(player.User).Take(prop, 1);
        client.Send(Body.Battle(99, 8).U8(1, player.Seat).U8(2, comes ? Granted : Refused).U16(4, prop));
        if (comes) Spawn(type, 1, 0, prop == Lamp ? 150 : GuestStays);
    }

    /// A pack of the stall.
    void Sell(FrameServer.Client client, Player player, byte[] body)
    {
        int prop = body.U16(4);
        bool sold = bank.Of(player.User).BuyPack(prop);
        var pack = Account.PackOf(prop).GetValueOrDefault();
        client.Send(Body.Battle(100, 12).U8(1, sold ? Granted : Refused).U8(2, player.Seat).U8(3, pack.Count).U16(4, prop).U16(6, pack.Price));
    }

    // ---- now and then a great catch makes a giant of him, for a while

    const int GiantSeconds = 20, GiantRests = 180;
    const double GiantWorth = 1.1;

    void Grow(Player player, IEnumerable<Monster> dead)
    {
        if (player.Client == null || steps < player.GiantAgain || !dead.Any(monster => monster.Kind.Grade >= 3)) return;
        player.Giant = steps + (int)(GiantSeconds / StepSeconds);
        player.GiantAgain = steps + (int)(GiantRests / StepSeconds);
        Tell(GiantNotice(player, 0));
    }

    static byte[] GiantNotice(Player player, int status) => Body.Union(252, 99, 16).U8(2, player.Seat).U8(3, status).I32(4, GiantSeconds).I32(8, status == 0 ? GiantSeconds : 0).I32(12, player.Bet);

    void Shrink(Player player)
    {
        const int Leaves = 2;
        if (player.Giant == 0 || steps % (1 / StepSeconds) != 0) return;
        double left = (player.Giant - steps) * StepSeconds;
        if (left > 0) Tell(Body.Union(252, 100, 8).U8(2, player.Seat).I32(4, (int)left));
        else
        {
            player.Giant = 0;
            Tell(GiantNotice(player, Leaves));
        }
    }

    // ---- clothes

    void ChangeBow(FrameServer.Client client, Player player, byte[] body)
    {
        bool his = Dress(player, Sort.Bow, body.I32(12));
        body[2] = (byte)(his ? Granted : Refused);
        body[20] = (byte)player.Outfit.BowStar;
        if (his) Tell(body);
        else client.Send(body);
    }

    void ChangeHero(FrameServer.Client client, Player player, int hero)
    {
        bool his = Dress(player, Sort.Hero, hero);
        if (his) Tell(Introduce(player)[0]);                                // another hero, another life
        var dress = player.Outfit;
        client.Send(Body.Union(252, 82, 12).U8(2, player.Seat).U8(3, his ? Granted : Refused).U16(4, dress.Hero).U16(6, dress.Bow).U8(8, dress.HeroStar).U8(9, dress.BowStar).U8(10, Wings(player)));
        if (his) Tell(Hero(player), player);
    }

    /// His wounds stay as deep as they were.
    bool Dress(Player player, Sort sort, int id)
    {
        if (!bank.Of(player.User).Wear(sort, id)) return false;
        double whole = (double)player.Life / player.FullLife;
        player.Outfit = bank.Of(player.User).Outfit;
        player.Life = (int)(player.FullLife * whole);
        return true;
    }
}
