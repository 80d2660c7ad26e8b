namespace Peers;

// What players ask for, and what they get. The server's own players do the same without asking.
public sealed partial class BattleServer
{
    /// Item skills: the status that each brings.
    static readonly Dictionary<int, int> statusOf = new()
    {
        [103] = 6, [104] = 2, [105] = 4, [108] = 11, [106] = 9, [107] = 10, [109] = 12, [114] = 2, [115] = 9,
    };

    const int StatusSeconds = 30, Able = 0b1111 << 6 | 10;

    void Hear(FrameServer.Client client, byte[] body)
    {
        if (body.Length == 0) return;
        if (body[0] == 1 && body.Length >= 32) Join(client, body);
        else if (body[0] == 98 && body.Length >= 4) TakeSeat(client, body);
        else if (client.Tag is Player player && seats[player.Seat] == player) Hear(client, player, body);
    }

    void Hear(FrameServer.Client client, Player player, byte[] body)
    {
        if (IsForbidden(body)) return;
        switch (body[0])
        {
            case 5 or 133: Shoot(player, body); break;
            case 6 or 134: Hit(player, body[0], body.U16(6), Targets(body, 28, body[1])); break;
            case 39 when player.Bells.TryDequeue(out int bell): Strike(player, 39, body.U16(8), Targets(body, 20, body[1] & 31), HitsOf(bell)); break;
            case 17 when bank[player.User] < rules.MinBet:                  // broke
                bank.Of(player.User).Give(0, rules.Relief);
                client.Send(Body.Battle(70, 12).U8(1, player.Seat).U8(2, 1).I32(4, rules.Relief));
                break;
            case 25: PickUp(player, body.U16(2)); break;
            case 96 or 132: ChangeBet(client, player, body); break;
            case 24 or 80: UseProp(client, player, body); break;
            case 84 or 172:
                if (body[0] == 172 && body.Length >= 12 && body[2] == 1) (player.X, player.Z) = (body.I32(4), body.I32(8));
                Tell(body, body[0] == 172 ? player : null);
                break;
            case 85:
                Targets(body, 8, body[2]).ForEach(Freeze);
                break;
            case 174: Call(client, player, body); break;
            case 100: Sell(client, player, body); break;
            case 97: ChangeBow(client, player, body); break;
            case 37: UseSkill(player, body[2]); break;
            case 161 or 162:
                if (monsters.TryGetValue((body.I32(4), 0), out var idle) && idle.Walked > 2 && idle.Kind.Grade != Kind.Boss) Walk(idle);
                break;
            case 164 or 165 or 166:                                         // pursue, attack, escape: as proposed
                if (monsters.TryGetValue((body.I32(4), 0), out var busy)) busy.Halt();
                Tell(Body.Battle(body[0] + 4, 8).U8(1, body[1]).I32(4, body.I32(4)));
                break;
            case 42: TellLevel(client, player); break;
            case 48: LayCards(client, player, body[1]); break;
            case 51: TakeCard(client, player); break;
            case 157: ReachIntoPot(client, player); break;
            case 159: client.Send(Records()); break;
            case 177 when body[1] == 1: Wound(player, body.I32(4)); break;
            case 252: Union(client, player, body); break;
        }
    }

    void Union(FrameServer.Client client, Player player, byte[] body)
    {
        switch (body[1])
        {
            case 2 or 3: UseHeroSkill(player, body); break;
            case 16: client.Send(Ranks(player, 17, Today)); break;
            case 23: client.Send(Ranks(player, 24, Today - 1)); break;
            case 36:                                                        // result 0, then the targets as proposed
                Tell(new Body(5 + 20 * body[3]).Put(0, [252, 36, (byte)player.Seat, 0, body[3]]).Put(5, body.AsSpan(12)));
                break;
            case 37:
                Tell(Body.Union(252, 37, 12).U8(2, player.Seat).I32(4, body.I32(8)));
                luck.Owe(player.User, player.Crumbs);
                player.Crumbs = 0;
                break;
            case 72: Leap(player, Targets(body, 20, body[3])); break;
            case 68 when SpeaksFor(player, body.I32(4)): Explode(player, Targets(body, 12, body[3]), body.I32(4)); break;
            case 82: ChangeHero(client, player, body.U16(4)); break;
            case 241 or 242: Tell(body); break;                             // he waits for it, too
        }
    }

    /// Beyond the room's limits he keeps the bet that he has; 0 says so to the client.
    void ChangeBet(FrameServer.Client client, Player player, byte[] body)
    {
        int bet = body.I32(4);
        bool granted = bet >= rules.MinBet && bet <= rules.MaxBet;
        if (granted) player.Bet = bank.Of(player.User).Bet = bet;
        if (body[0] == 132) body[1] = (byte)(player.Seat << 4 | (granted ? 0 : 1));
        else if (!granted) body.AsSpan(4, 4).Clear();
        if (granted) Tell(body);
        else client.Send(body);
    }

    static readonly Lazy<Dictionary<(int Skill, int Level), int>> gemsFor = new(() => Tables.Read("skillInfo").ToDictionary(row => (row.Int("skill_type"), row.Int("skill_lev")), row => row.Int("price")));

    /// With a ticket, else for gems.
    void UseSkill(Player player, int skill)
    {
        const int Gems = 1, ForStorms = 318, ForClones = 319;
        var account = bank.Of(player.User);
        int ticket = skill is 106 or 107 or 109 ? ForStorms : ForClones, level = skill switch { 105 or 107 => 2, 108 or 109 => 3, _ => 1 };
        bool known = statusOf.TryGetValue(skill, out int status), hasTicket = known && account.Take(ticket, 1);
        bool granted = hasTicket || known && account.Take(Gems, Math.Max(1, gemsFor.Value.GetValueOrDefault((skill, level))));
        Tell(Body.Battle(38, 6).U8(1, granted ? 16 : 0).U8(2, player.Seat).U8(3, skill).U16(4, hasTicket ? ticket : Gems));
        if (!granted) return;
        account.Did(Deed.Skill);
        player.Statuses[status] = steps + (int)(StatusSeconds / StepSeconds);
        Tell(Body.Battle(34, 16).U8(1, StatusSeconds).I32(8, status << 23 | Able).U8(15, player.Seat));
    }

    /// A monster has struck him. Who has no life left drops half of what he has torn out of it, and lies there.
    void Wound(Player player, int monster)
    {
        const double LiesFor = 8;
        if (player.Life <= 0) return;
        player.Life = Math.Max(0, player.Life - rules.Blow);
        if (monsters.TryGetValue((monster, 0), out var striker)) striker.Hoard.Strike(player.User, player.Life == 0);
        player.SinceWound = 0;
        Tell(Body.Union(177, 2, 20).U8(2, player.Seat).I32(4, monster).I32(12, rules.Blow).I32(16, player.Life));
        if (player.Life > 0) return;
        if (rules.GetsUp) player.GetsUp = steps + (int)(LiesFor / StepSeconds);
        else Kick(player.Seat, 1);
    }

    // ---- shots

    void Shoot(Player player, byte[] body)
    {
        var (bet, times) = (body.I32(16), Math.Max(1, (int)body[3]));
        bool couldChoose = player.Client == null || bet >= rules.MinBet && bet <= rules.MaxBet;
        if (!couldChoose || bank[player.User] < (long)bet * times || !HasArrows(player, times))
        {
            // Too little gold, or a bet that the table does not take: the shot fails, and he is told what he really has.
            player.Client?.Send(Body.Battle(4, 16).U8(1, player.Seat).U8(2, 2).U16(4, body.U16(4)).Halves(8, bank[player.User]));
            return;
        }
        player.Shots[body.U16(4)] = (bet, times, (body.I32(12), body.U16(8)));
        Tell(body, player);
        if (player.Client != null) player.Client.Send(body);
    }

    List<Monster> Targets(byte[] body, int at, int count)
    {
        var hit = new List<Monster>();
        for (; count > 0 && at + 20 <= body.Length; count--, at += 20)
            if (monsters.TryGetValue((body.I32(at + 4), body[at + 2]), out var monster)) hit.Add(monster);
        return hit;
    }

    /// The shot is paid for now, not when it was fired; one that reached nothing costs nothing, and one that he can't pay any more
    /// reaches nothing. It is worth what it was aimed at, whoever stood in its way.
    void Hit(Player player, int type, int id, List<Monster> targets)
    {
        const int Paid = 0, Free = 1;
        if (!player.Shots.Remove(id, out var shot)) return;
        long cost = (long)shot.Bet * shot.Times;
        if (targets.Count == 0 || !HasArrows(player, shot.Times) || !Pay(player, cost))
        {
            Result(player, type, id, shot.Bet, [], Free);
            return;
        }
        Spend(player, shot.Times);
        player.Crumbs += cost * PetShare * player.Outfit.PetHelps;
        Heal(player, player.Outfit.Heals);
        Result(player, type, id, shot.Bet, Hurt(player, targets, shot.Bet, shot.Times, monsters.GetValueOrDefault(shot.Aim)), Paid);
    }

    /// Those that died of it. A part of a hit is a chance.
    List<Monster> Hurt(Player player, List<Monster> targets, int bet, double hits, Monster? aim = null)
    {
        var dead = new List<Monster>();
        foreach (var monster in targets)
        {
            bool falls = false;
            double worth = rules.PaysBack * player.Outfit.Worth * (player.Giant > 0 ? GiantWorth : 1) * Worth(aim ?? monster), left = hits;
            for (; left > 0 && !falls; left--)
                if (left >= 1 || random.NextDouble() < left) falls = monster.Hoard.Tear(player.User, bet, worth, luck);
            if (left > 0) luck.Owe(player.User, left * bet * rules.PaysBack);
            if (falls) dead.Add(monster);
            else Tell(Body.Battle(176, 20).U8(2, player.Seat).U8(3, 1).I32(4, monster.Hp).I32(8, monster.Id).I32(12, monster.Sub));
        }
        return dead;
    }

    double Worth(Monster prey) => prey.Worth(prey.Kind.Explodes ? CrowdAround(prey) : 0);

    int CrowdAround(Monster bomb) => Around(bomb).Count(monster => monster.Kind.Grade <= 2);

    List<Monster> Around(Monster bomb)
    {
        const double Reach = 900;
        var (x, z) = bomb.Place;
        return [.. monsters.Values.Where(m => m != bomb && m.Place is var place && Math.Abs(place.X - x) < Reach && Math.Abs(place.Z - z) < Reach)];
    }

    void Result(Player player, int type, int shot, int bet, List<Monster> dead, int kind)
    {
        // A hit tells of one at a time: each has its own sum.
        int first = type == 6 ? Math.Min(1, dead.Count) : dead.Count;
        Fall(player, type, shot, bet, kind, dead[..first]);
        foreach (var monster in dead[first..]) Fall(player, type, 0, bet, 1, [monster]);
    }

    /// Everybody gets what he tore loose. Who has a part in it sees it fall to himself, with his own sum.
    void Fall(Player killer, int type, int shot, int bet, int kind, List<Monster> dead)
    {
        var shares = dead.ConvertAll(monster => monster.Hoard.Shares());
        foreach (var monster in dead) monsters.Remove((monster.Id, monster.Sub));
        foreach (var (monster, share) in dead.Zip(shares))
            foreach (var (user, gold) in share)
            {
                var account = bank.Of(user);
                account.Catch(gold, Today);
                Score(user, gold);
                account.Learn(monster.Kind.Gold * (double)gold / Math.Max(1, share.Values.Sum()));
                account.Did(Deed.Catch);
                account.Did(Deed.Gold, gold);
                account.Caught(monster.Type, gold);
                if (monster.Kind.Grade >= 3) account.Did(monster.Kind.Grade == Kind.Boss ? Deed.Boss : Deed.Rarity);
            }
        Count(shares);
        Grow(killer, dead);
        foreach (var (bomb, share) in dead.Zip(shares))
            if (killer.Client == null && bomb.Kind.Explodes && !share.Keys.Any(user => HunterOf(user) != null)) Light(killer, bomb);
        foreach (var player in seats)
        {
            if (player?.Client is not { } client) continue;
            if (player == killer || !shares.Exists(share => share.ContainsKey(player.User)))
            {
                Report(client, killer, type, shot, bet, kind, dead, shares);
                continue;
            }
            Report(client, killer, type, shot, bet, kind, [], []);
            Report(client, player, 6, 0, bet, 1, dead, shares);
        }
        foreach (var (monster, share) in dead.Zip(shares))
        {
            foreach (int user in share.Keys) Reward(user, monster);
            Leave(monster, share);
        }
        dead.FindAll(monster => monster.Type == IceSnail).ForEach(FreezeAround);
    }

    static void Report(FrameServer.Client client, Player to, int type, int shot, int bet, int kind, List<Monster> dead, List<Dictionary<int, long>> shares)
    {
        if (dead.Count == 1) bet = (int)Math.Max(1, shares[0].GetValueOrDefault(to.User) / dead[0].Kind.Gold);         // the client shows what it is worth times this
        var result = new Body(28 + 20 * dead.Count).U8(0, type).U8(1, dead.Count).U8(2, to.Seat).U16(6, shot).I32(8, bet).U8(26, kind).U8(27, type == 142 ? 1 : 0);
        for (var i = 0; i < dead.Count; i++)
        {
            var monster = dead[i];
            int prize = (int)shares[i].GetValueOrDefault(to.User);
            result.U16(28 + 20 * i, monster.Type).U8(30 + 20 * i, monster.Sub).I32(32 + 20 * i, monster.Id).I32(36 + 20 * i, monster.Kind.Explodes ? 0 : prize);
            if (monster.Kind.Explodes) client.Send(Explosions(to, monster, prize));
            if (monster.Type == Airship) client.Send(Body.Battle(108, 20).U8(1, to.Seat).U8(2, monster.Sub).I32(4, monster.Id).I32(8, monster.Kind.Gold).I32(12, bet).I32(16, prize));
            if (monster.Type == Thief) client.Send(Body.Battle(128, 28).U8(1, to.Seat).U8(17, monster.Sub).I32(20, monster.Id).I32(24, prize));
        }
        client.Send(result);
    }

    // ---- what strikes several

    /// A skill that touches so many brings more than it costs. On a single small one most of it is wasted.
    const int School = 3;
    const double WellAimed = 1.1;

    /// Of what its hunter's arrows cost, a pet that hits brings so much back, as luck. So it helps as much as he does, and nothing alone.
    const double PetShare = .005;

    const int Rain = 302, SplitsByItself = 303;

    static readonly Lazy<Dictionary<int, int[]>> skillCosts = new(() => Tables.Read("skillExtraInfo").ToDictionary(row => row.Int("skillType"), row => row.Ints("skillCost")));

    /// Every second star of a hero makes his skills stronger, and dearer.
    static int SkillLevel(Player player) => (player.Outfit.HeroStar + 1) / 2;

    /// First he asks, then it strikes and is paid for. The cost, in bets, buys as many hits; rain costs the same gold for everybody.
    void UseHeroSkill(Player player, byte[] body)
    {
        const int Asks = 2;
        int skill = body.U16(4), level = body[7];
        var costs = skillCosts.Value.GetValueOrDefault(skill, []);
        bool may = !isMatch && level >= 1 && level <= Math.Min(SkillLevel(player), costs.Length);
        long cost = !may ? 0 : skill == Rain ? costs[level - 1] : (long)costs[level - 1] * player.Bet;
        bool asks = body[1] == Asks, granted = may && (asks ? bank[player.User] >= cost : Pay(player, cost));
        byte[] answer = new Body(12).Put(0, body[..12]).U8(3, granted ? 0 : 1).I32(8, player.Bet);      // another bet may have overtaken his wish
        if (!granted)
        {
            player.Client?.Send(answer);
            return;
        }
        Tell(answer);
        if (asks) return;
        if (skill != SplitsByItself) bank.Of(player.User).Did(Deed.Skill);
        var targets = Targets(body, 12, body[6]);
        Strike(player, 6, 0, targets, (double)cost / player.Bet * (targets.Count >= School ? WellAimed : 1), 1);
    }

    /// His companion has leapt among them. What it wins his arrows lack for a while, as luck.
    void Leap(Player player, List<Monster> victims)
    {
        const int Pet = 142, Hits = 10, Rests = 5;
        if (steps < player.LeapsAgain || victims.Count == 0) return;
        player.LeapsAgain = steps + (int)(Rests / StepSeconds);
        // An answer without victims would tell of gold that it has found.
        if (Hurt(player, victims, player.Bet, (double)Hits / victims.Count) is { Count: > 0 } dead) Result(player, Pet, 0, player.Bet, dead, 0);
        luck.Owe(player.User, -Hits * player.Bet * rules.PaysBack);
    }

    /// The hits are shared by those that it touches.
    void Strike(Player player, int type, int shot, List<Monster> targets, double hits, int kind = 0) =>
        Result(player, type, shot, player.Bet, Hurt(player, targets, player.Bet, hits / Math.Max(1, targets.Count)), kind);

    // ---- bombs: the money comes with the death, the explosions only clear the beach

    /// Those of some kinds come all at once.
    static int ExplosionsOf(Monster bomb) => bomb.Type is 3082 or 3083 ? 1 : 3;

    /// Said before the kill itself.
    static byte[] Explosions(Player player, Monster bomb, int prize)
    {
        int explosions = ExplosionsOf(bomb);
        var notice = Body.Union(252, 1, 116).U8(2, player.Seat).U8(3, bomb.Sub).U8(4, 3).I32(8, prize).I32(12, bomb.Id).I32(16, explosions).I32(112, prize);
        for (int i = 0, left = prize; i < explosions; i++)
        {
            int share = i == explosions - 1 ? left : prize * (i + 2) / 10;
            notice.I32(48 + 4 * i, share);
            left -= share;
        }
        return notice;
    }

    readonly Dictionary<int, Player> speakers = [];

    /// A bomb explodes on the client of each who has a part in it. Who is the first to say who stood there speaks for all of them, or it
    /// would go off once for each.
    bool SpeaksFor(Player player, int bomb)
    {
        const double LongestShow = 60;
        if (speakers.TryAdd(bomb, player)) Later(LongestShow, () => speakers.Remove(bomb));
        return speakers[bomb] == player;
    }

    void Explode(Player player, List<Monster> victims, int bomb)
    {
        var weak = victims.FindAll(victim => victim.Kind.Grade <= 2);
        var result = new Body(28 + 20 * weak.Count).U8(0, 68).U8(1, weak.Count).U8(2, player.Seat).I32(8, player.Bet).I32(16, bomb);
        for (var i = 0; i < weak.Count; i++)
        {
            result.U16(28 + 20 * i, weak[i].Type).U8(30 + 20 * i, weak[i].Sub).I32(32 + 20 * i, weak[i].Id);
            Flee(weak[i]);
        }
        Tell(result);
    }

    /// What players have a part in explodes on their own clients, and they say who stood there. The server's own have none.
    void Light(Player player, Monster bomb)
    {
        const double Fuse = 3, NextBlast = .75;
        for (int i = 0; i < ExplosionsOf(bomb); i++) Later(Fuse + i * NextBlast, () => Explode(player, Around(bomb), bomb.Id));
    }

    // ---- the server's own players

    /// So one sees what there is to be had.
    static readonly Outfit[] Dressed = [new(2, 3, 30002, 2, 3, 2), new(1, 2, 30001, 3, 2, 1), new(1, 5, 30000, 4, 1, 3), new(2, 1, 30001, 1, 1, 1), new(1, 1, 30002, 1, 3, 1)];

    public void SeatRobot(int user, int seat)
    {
        lock (table)
        {
            double angle = 2 * Math.PI * seat / seats.Length, far = .55 * 100 * rules.Reach;
            int x = (int)(far * Math.Cos(angle)), z = (int)(far * Math.Sin(angle));
            var robot = new Player(user, seat, null, rules) { X = x, Z = z, HomeX = x, HomeZ = z, Bet = new[] { 1, 5, 10, 20, 50, 100 }[random.Next(6)] };
            if (bank[user] < 1000 * robot.Bet) bank[user] = 1_000_000;
            robot.Outfit = Dressed[user % Dressed.Length];
            robot.Life = robot.FullLife;
            seats[seat] = robot;
            foreach (var body in Introduce(robot)) Tell(body);
            Tell(Seated(robot));
        }
    }

    /// Where he stands. A client shows him from then on, but only once it has a body for him: so it is said again and again.
    static byte[] Move(Player robot) => Body.Battle(172, 24).U8(1, robot.Seat).U8(2, 1).I32(4, robot.X).I32(8, robot.Z).I32(12, robot.X).I32(16, robot.Z);

    /// He chooses a monster of his part of the beach, shoots until it falls or he has had enough, and walks on. A boss is everybody's business.
    void Play(Player robot)
    {
        const double ShotEvery = .75, Flight = .5;
        if (steps % (2 / StepSeconds) == 0) Tell(Move(robot));
        if ((robot.Aims -= StepSeconds) > 0) return;
        if (robot.Shots.Count > 0)
        {
            var id = robot.Shots.Keys.First();
            Hit(robot, 6, id, monsters.TryGetValue(robot.Target, out var struck) ? [struck] : []);
            robot.Aims = ShotEvery - Flight;
            return;
        }
        if (Clear(robot, robot.X, robot.Z) is var clear && clear != (robot.X, robot.Z))
        {
            Go(robot, clear);
            return;
        }
        if (!monsters.TryGetValue(robot.Target, out var monster) || random.Next(12) == 0)
        {
            var near = monsters.Values.OrderBy(m => Math.Abs(m.X - robot.HomeX) + Math.Abs(m.Z - robot.HomeZ)).Take(4).ToArray();
            if (near.Length == 0) return;
            monster = Boss is { } boss && random.Next(8) != 0 ? boss : near[random.Next(near.Length)];
            robot.Target = (monster.Id, monster.Sub);
            Step(robot, monster);
        }
        if (monster.School > 0 && random.Next(60) == 0)
        {
            Pierce(robot, monster);
            return;
        }
        robot.Shot = robot.Shot % 5000 + 1;
        Shoot(robot, Body.Battle(5, 28).U8(1, robot.Seat << 4 | 1).U8(2, 1).U8(3, 1).U16(4, robot.Shot).U16(8, monster.Sub).I32(12, monster.Id).I32(16, robot.Bet));
        robot.Aims = Flight;
    }

    /// His skill, for a whole school.
    void Pierce(Player robot, Monster monster)
    {
        const int Skill = 301, Draws = 1;
        Monster[] school = [.. monsters.Values.Where(other => other.Id == monster.Id)];
        var wish = Body.Union(252, 2, 12 + 20 * school.Length).U8(2, robot.Seat).U16(4, Skill).U8(6, school.Length).U8(7, 1).I32(8, robot.Bet);
        for (int i = 0; i < school.Length; i++) wish.U16(12 + 20 * i, school[i].Type).U8(14 + 20 * i, school[i].Sub).I32(16 + 20 * i, school[i].Id);
        UseHeroSkill(robot, wish);
        Later(Draws, () => UseHeroSkill(robot, wish.U8(1, 3)));
        robot.Aims = 2 * Draws;
    }

    /// To where his arrows reach it. Before a boss they stand in an arc: so each is seen, and each name can be read.
    void Step(Player robot, Monster monster)
    {
        const double Near = 700, BeforeBoss = 1200, Apart = Math.PI / 6;
        if (monster.Kind.Grade == Kind.Boss)
        {
            Player[] robots = [.. seats.OfType<Player>().Where(player => player.Client == null)];
            double angle = (Array.IndexOf(robots, robot) - (robots.Length - 1) / 2.0) * Apart;
            Go(robot, Clear(robot, monster.X + (int)(BeforeBoss * Math.Sin(angle)), monster.Z + (int)(BeforeBoss * Math.Cos(angle))));
            return;
        }
        double dx = monster.X - robot.X, dz = monster.Z - robot.Z, far = Math.Sqrt(dx * dx + dz * dz);
        if (far <= Near) return;
        Go(robot, Clear(robot, robot.X + (int)(dx * (1 - Near / far)), robot.Z + (int)(dz * (1 - Near / far))));
    }

    void Go(Player robot, (int X, int Z) to)
    {
        Tell(Body.Battle(172, 24).U8(1, robot.Seat).U8(2, 1).I32(4, robot.X).I32(8, robot.Z).I32(12, to.X).I32(16, to.Z));
        (robot.X, robot.Z) = to;
        robot.Aims = 1;
    }

    /// Hunters don't stand inside each other, nor hide one another from their players, who look from the south: this place, or the
    /// next one that is two metres from everybody else, and four where it lies before him.
    (int X, int Z) Clear(Player robot, int x, int z)
    {
        const int Apart = 200, Ways = 8, Rings = 3;
        for (int i = Ways - 1; i < Ways * (Rings + 1); i++)
        {
            double far = 1.1 * Apart * (i / Ways), angle = 2 * Math.PI * i / Ways;
            (int X, int Z) place = (x + (int)(far * Math.Cos(angle)), z + (int)(far * Math.Sin(angle)));
            if (Math.Max(Math.Abs(place.X), Math.Abs(place.Z)) <= Edge * 100 && tides.Ashore(place) == place
                && !Array.Exists(seats, other => other != null && other != robot && Math.Pow(other.X - place.X, 2) + Math.Pow((other.Z - place.Z) * (other.Z > place.Z ? .5 : 1), 2) < Apart * Apart)) return place;
        }
        return tides.Ashore((x, z));
    }
}
