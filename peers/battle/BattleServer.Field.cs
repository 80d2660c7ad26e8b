namespace Peers;

// What walks on the field, and when it comes and goes.
public sealed partial class BattleServer
{
    const double RestsSeconds = 4, WalkSeconds = 8, LeavesIn = 3.5;
    const int Edge = 24, Airship = 3094, Thief = 3092, IceSnail = 3005;

    readonly Dictionary<(int Id, int Sub), Monster> monsters = [];
    /// Who left alive, or was blown off the beach, comes back with his wounds, and with what they are worth to whom.
    readonly Dictionary<int, Queue<Hoard>> fled = [];
    int lastMonster;
    bool hadBoss;

    public int MonsterCount { get { lock (table) return monsters.Count; } }

    public bool Has(int id, int sub) { lock (table) return monsters.ContainsKey((id, sub)); }

    Monster? Boss => monsters.Values.FirstOrDefault(monster => monster.Kind.Grade == Kind.Boss);

    (int X, int Z) Somewhere() => (random.Next(-rules.Reach * 100, rules.Reach * 100), random.Next(-rules.Reach * 100, rules.Reach * 100));

    /// Animals don't rest inside each other, nor in hunters: of some places that `draw` names the first with room for all of a school, or
    /// the one that has most.
    (int X, int Z) FindRoom(int id, int school, Func<(int X, int Z)> draw)
    {
        const int Apart = 250, Tries = 16;
        (int X, int Z)[] taken = [.. monsters.Values.Where(monster => monster.Id != id).Select(monster => monster.Goal), .. seats.OfType<Player>().Select(player => (player.X, player.Z))];
        var members = Formation.Of(school).Places;
        (int X, int Z) best = default;
        long most = -1;
        for (int tries = 0; tries < Tries && most < Apart * Apart; tries++)
        {
            var place = tides.Ashore(draw());
            long room = long.MaxValue;
            foreach (var member in members)
                foreach (var other in taken)
                {
                    long x = place.X + member.X - other.X, z = place.Z + member.Z - other.Z;
                    room = Math.Min(room, x * x + z * z);
                }
            if (room > most) (best, most) = (place, room);
        }
        return best;
    }

    /// The id of the new monster.
    public int Spawn(int type) { lock (table) return Spawn(type, 1, 0, 0, rules.Tides ? BeforeSomebody : null).Id; }

    /// The first of them. A boss keeps to its place.
    Monster Spawn(int type, int count, int formation, double stays, Func<(int X, int Z)>? draw = null)
    {
        const int Beside = 400;
        var kind = Kinds.Of(type);
        int id = ++lastMonster;
        var (x, z) = kind.Grade == Kind.Boss ? (0, -1400) : FindRoom(id, formation, draw ?? Somewhere);
        if (kind.Explodes && stays > 0 && monsters.Values.Where(monster => monster.School > 0).MinBy(monster => Math.Abs(monster.X - x) + Math.Abs(monster.Z - z)) is { } company)
            (x, z) = FindRoom(id, formation, () => (company.X + random.Next(-Beside, Beside), company.Z + random.Next(-Beside, Beside)));          // bombs mix with the crowd
        for (int sub = 0; sub < count; sub++)
        {
            var monster = new Monster(id, sub, formation, kind, rules.MonsterHp, HoardOf(kind)) { X = x, Z = z, FromX = x, FromZ = z, Stays = stays, Startled = tides.Startled };
            monsters[(id, sub)] = monster;
            Tell(Body.Battle(160, 36).U16(2, type).I32(4, formation).I32(8, id).I32(12, sub).I32(16, x).I32(20, z).I32(24, monster.Hp).I32(28, monster.MaxHp).I32(32, Frames(monster)));
        }
        return monsters[(id, 0)];
    }

    Hoard HoardOf(Kind kind) =>
        fled.TryGetValue(kind.Type, out var wounded) && wounded.TryDequeue(out var hoard) ? hoard : rules.Hits > 0 ? Hoard.Of(kind, rules.Hits) : Hoard.Of(kind);

    void Flee(Monster monster)
    {
        monsters.Remove((monster.Id, monster.Sub));
        if (monster.Hoard.Left == monster.Hoard.Pieces) return;
        if (!fled.TryGetValue(monster.Type, out var wounded)) fled[monster.Type] = wounded = new();
        wounded.Enqueue(monster.Hoard);
    }

    static int Frames(Monster monster) => monster.Stays > 0 ? (int)(monster.Stays * 60) : 1_000_000;

    void MoveField()
    {
        if (rules.Monsters.Length > 0 && monsters.Count < rules.Crowd) Spawn(rules.Monsters[random.Next(rules.Monsters.Length)], 1, 0, 0);
        if (rules.Tides) Tide();
        foreach (var monster in monsters.Values.ToArray())
        {
            if (monster.Frozen > 0)
            {
                monster.Frozen -= StepSeconds;
                continue;
            }
            monster.Age += StepSeconds;
            if (monster.Stays > 0 && (monster.Stays -= StepSeconds) <= LeavesIn) See(monster);
            else if (monster.Kind.Grade == Kind.Boss)
            {
                if ((monster.Walked += StepSeconds) >= RestsSeconds) StrikeAtSomebody(monster);
            }
            else if ((monster.Walked += StepSeconds) % WalkSeconds < StepSeconds && monster.IsThere) Walk(monster);         // who is under way walks to the end first
        }
    }

    void Freeze(Monster monster)
    {
        const int Seconds = 5;
        monster.Frozen = Seconds;
        Tell(Body.Battle(55, 12).U8(1, Seconds).U8(2, monster.Sub).I32(4, monster.Id).I32(8, 5 << 25 | 1 << 24));
    }

    /// Half as fast until it sets out anew.
    void Slow(Monster monster)
    {
        const int Seconds = 5;
        Tell(Body.Battle(55, 12).U8(1, Seconds).U8(2, monster.Sub).I32(4, monster.Id).I32(8, 1 << 25 | 1 << 21));
    }

    /// The cold of who has fallen holds all around it, and slows those a little farther away.
    void FreezeAround(Monster snail)
    {
        const double Holds = 700, Slows = 1200;
        var (x, z) = snail.Place;
        foreach (var monster in monsters.Values)
        {
            if (monster.Kind.Grade == Kind.Boss) continue;
            double far = monster.Place is var place ? Math.Sqrt(Math.Pow(place.X - x, 2) + Math.Pow(place.Z - z, 2)) : 0;
            if (far < Holds) Freeze(monster);
            else if (far < Slows) Slow(monster);
        }
    }

    /// A boss waits for nobody's first arrow, and reaches as far as the farthest. Were it always the nearest, who shoots from afar would
    /// never be meant.
    void StrikeAtSomebody(Monster boss)
    {
        const double Reach = 3100, Comes = 6;
        boss.Walked = 0;
        if (boss.Age <= Comes) return;
        Player[] prey = [.. seats.OfType<Player>().Where(player => player.Life > 0 && Math.Sqrt(Math.Pow(player.X - boss.X, 2) + Math.Pow(player.Z - boss.Z, 2)) <= Reach)];
        if (prey.Length > 0) Tell(Body.Battle(169, 8).U8(1, prey[random.Next(prey.Length)].Seat).I32(4, boss.Id));
    }

    void Tide()
    {
        if (steps % (1 / StepSeconds) != 0) return;
        const int Before = 20;
        int second = (int)(steps * StepSeconds);
        if (tides.At(second + Before).Any(arrival => Kinds.Of(arrival.Type).Grade == Kind.Boss && !Lives(arrival.Type))) bossIsNear = true;
        foreach (var (_, type, stays, school) in tides.At(second))
            if (!Lives(type) || school > 0) Spawn(type, school > 0 ? Array.Find(tides.Schools, one => one.Formation == school).Count : 1, school, stays, BeforeSomebody);
        if (monsters.Count < rules.Crowd / 2 || monsters.Count < rules.Crowd && random.Next(3) == 0) SpawnSmall();
        var boss = Boss;
        if (boss != null && second % 5 == 0) Tell(Body.Union(177, 4, 12).I32(4, boss.Id).I32(8, Frames(boss)));
        if (boss == null && hadBoss) Dare();
        hadBoss = boss != null;
    }

    bool bossIsNear;

    /// A boss comes soon, and nobody has been told yet.
    internal bool TakeCall() { lock (table) return bossIsNear && !(bossIsNear = false); }

    /// In somebody's picture. Clients tell in a line who has come, and only who sees it can decide.
    (int X, int Z) BeforeSomebody()
    {
        const int Aside = 1100, Near = 400, Far = 1200, Tries = 8;
        var guests = seats.OfType<Player>().Where(player => player.Client != null).ToArray();
        if (guests.Length == 0) return Somewhere();
        var hunter = guests[random.Next(guests.Length)];
        int Ashore(int place) => Math.Clamp(place, -rules.Reach * 100, rules.Reach * 100);
        (int X, int Z) place = default;
        // Were they all moved out of the water, they would heap up on its edge, where he stands.
        for (int tries = 0; tries < Tries && (tries == 0 || tides.Ashore(place) != place); tries++)
            place = (Ashore(hunter.X + random.Next(-Aside, Aside)), Ashore(hunter.Z - random.Next(Near, Far)));
        return place;
    }

    /// Where a boss has stood, small ones soon hurry across.
    void Dare()
    {
        const int Aside = 1500, Ahead = -900;
        var (formation, type, count) = tides.Schools[0];
        Walk(Spawn(type, count, formation, 60, () => (Aside, Ahead)).Id, -Aside, Ahead);
    }

    void SpawnSmall(Func<(int X, int Z)>? draw = null)
    {
        if (random.Next(2) == 0) Spawn(tides.Loners[random.Next(tides.Loners.Length)], 1, 0, random.Next(50, 100), draw);
        else if (tides.Schools[random.Next(tides.Schools.Length)] is var school && (draw == null || !Lives(school.Type))) Spawn(school.Type, school.Count, school.Formation, random.Next(50, 100), draw);
    }

    /// Nobody comes to an empty beach, nor into a heap: of some places each takes the one that is farthest from the others and from where
    /// he will stand. They set out one after another, as soon as he can see them.
    void Fill()
    {
        const int Choice = 8;
        const double First = 2, Last = 4.5;
        while (monsters.Count < rules.Crowd / 2)
            SpawnSmall(() => Enumerable.Range(0, Choice).Select(_ => tides.Ashore(Somewhere()))
                .MaxBy(place => monsters.Values.Select(monster => (monster.X, monster.Z)).Append(start).Min(other => Math.Pow(other.X - place.X, 2) + Math.Pow(other.Z - place.Z, 2))));
        if (Array.Exists(seats, player => player?.Client != null)) return;          // who is there sees them on their way
        foreach (var monster in monsters.Values)
            if (monster.Kind.Grade != Kind.Boss) monster.Walked = WalkSeconds - First - monster.Id * 1.3 % (Last - First);
    }

    bool Lives(int type) => monsters.Values.Any(monster => monster.Type == type);

    /// Every second time to where somebody looks: else half the crowd would be behind him.
    void Walk(Monster monster)
    {
        var (x, z) = FindRoom(monster.Id, monster.School, rules.Tides && random.Next(2) == 0 ? BeforeSomebody : Somewhere);
        Walk(monster.Id, x, z);
    }

    /// A whole school goes to one place.
    void Walk(int id, int x, int z)
    {
        foreach (var monster in monsters.Values)
        {
            if (monster.Id != id) continue;
            (monster.FromX, monster.FromZ) = ((int)monster.Place.X, (int)monster.Place.Z);
            (monster.Walked, monster.X, monster.Z) = (0, x, z);
        }
        Tell(Body.Battle(167, 16).I32(4, id).I32(8, x).I32(12, z));
    }

    /// First it is told to leave, with a countdown that everybody sees; then it is gone.
    void See(Monster off)
    {
        const int Removed = 1, Leaves = 2;
        if (!off.Leaving)
        {
            off.Leaving = true;
            if (off.Sub == 0 || !monsters.ContainsKey((off.Id, 0))) Tell(Exit(off, Leaves));
        }
        else if (off.Stays <= 0)
        {
            Flee(off);
            Tell(Exit(off, Removed));
        }
    }

    static byte[] Exit(Monster monster, int how) => Body.Battle(175, 20).U8(1, how).I32(4, monster.Id).I32(8, monster.Sub)
        .I32(12, monster.X < 0 ? -Edge * 100 : Edge * 100).I32(16, monster.Z < 0 ? -Edge * 100 : Edge * 100);

    byte[] AllMonsters()
    {
        var all = new Body(4 + 48 * monsters.Count).U8(0, 171).U16(2, monsters.Count);
        var at = 4;
        foreach (var m in monsters.Values)
        {
            all.I32(at, m.School).I32(at + 4, m.Id).I32(at + 8, m.Sub).I32(at + 12, m.X).I32(at + 16, m.Z).I32(at + 20, m.X).I32(at + 24, m.Z)
                .U16(at + 30, m.Type).I32(at + 36, m.Hp).I32(at + 40, m.MaxHp).I32(at + 44, Frames(m));
            at += 48;
        }
        return all;
    }
}
