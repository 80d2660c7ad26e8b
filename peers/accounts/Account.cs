namespace Peers;

/// One player's things. Tables and the web service use it at the same time.
public sealed partial class Account
{
    const int GoldProp = 0, GemProp = 1, Day = 24 * 3600, NoSeat = -1;

    /// A newcomer has some to try.
    static readonly (int Prop, int Count)[] firstProps = [(309, 10), (606, 2), (604, 1), (318, 1), (319, 1)];
    static readonly Lazy<Dictionary<int, (int Price, int Count)>> stall = new(() => Tables.Read("shopInfo").ToDictionary(row => row.Int("goods_id"), row => (row.Int("buy_price"), row.Int("buy_group_num"))));

    readonly Lock door = new();
    readonly Dictionary<int, int> props = firstProps.ToDictionary(prop => prop.Prop, prop => prop.Count);
    /// With their stars.
    readonly Dictionary<(Sort, int), int> gear = new() { [(Sort.Hero, Gear.Hunter)] = 1, [(Sort.Bow, Gear.WoodenBow)] = 1, [(Sort.Pet, Gear.Lizard)] = 1 };
    readonly Dictionary<Sort, int> worn = new() { [Sort.Hero] = Gear.Hunter, [Sort.Bow] = Gear.WoodenBow, [Sort.Pet] = Gear.Lizard };
    /// The last ones: a lost answer is asked for soon.
    readonly Queue<int> sales = [];
    readonly Dictionary<int, long> caught = [];
    /// Bows that he has to give back, and when.
    readonly Dictionary<int, long> lent = [];
    /// The last of his own that he has laid aside; he takes it again for one that goes back.
    int ownBow = Gear.WoodenBow;
    long gold, now;

    internal Account(string name, long gold, int gems) => (Name, this.gold, props[GemProp]) = (name, gold, gems);

    /// What is kept of it. Nobody's password is here or anywhere.
    internal sealed record Kept(string Name, long Gold, Dictionary<int, int> Props, Thing[] Gear, int[] Sales, Dictionary<int, long> Caught, double Pool, int Catches, long Shot, TrapWay Trap, Shore? Shore = null,
        int Level = 1, double Experience = 0, int Bet = 0, Season? Season = null, Chronicle? Chronicle = null, Dictionary<int, long>? Lent = null, Greeting? Greeting = null, Dictionary<int, int>? Album = null, Match? Match = null, int Seat = NoSeat, int OwnBow = Gear.WoodenBow);
    internal sealed record Thing(Sort Sort, int Id, int Star, bool Worn);

    internal Kept Keep(long owed)
    {
        const int Days = 7;
        lock (door)
        {
            foreach (int day in caught.Keys.Order().SkipLast(Days)) caught.Remove(day);
            return new(Name, gold + owed, new(props), [.. gear.Select(thing => new Thing(thing.Key.Item1, thing.Key.Item2, thing.Value, worn[thing.Key.Item1] == thing.Key.Item2))],
                [.. sales], new(caught), Pool, Catches, Shot, Trap, Shore, Level, Experience, Bet, season with { Done = [.. season.Done], At = [.. season.At] }, chronicle.Copy(), new(lent), greeting, new(album), match, Seat, ownBow);
        }
    }

    internal Account(Kept? kept)
    {
        if (kept == null) throw new ArgumentException("an account is empty");
        (Name, gold, props, sales, caught) = (kept.Name, Math.Max(0, kept.Gold), kept.Props, new(kept.Sales), kept.Caught);
        (Pool, Catches, Shot, Trap, Shore, Level, Experience, Bet, Seat, ownBow) = (kept.Pool, kept.Catches, kept.Shot, kept.Trap, kept.Shore, kept.Level, kept.Experience, kept.Bet, kept.Seat, kept.OwnBow);
        if (kept.Season is { IsWhole: true }) season = kept.Season;
        if (kept.Chronicle != null) chronicle = kept.Chronicle;
        if (kept.Lent != null) lent = kept.Lent;
        if (kept.Greeting != null) greeting = kept.Greeting;
        if (kept.Album != null) album = kept.Album;
        if (kept.Match != null) match = kept.Match;
        foreach (var thing in kept.Gear)
        {
            gear[(thing.Sort, thing.Id)] = thing.Star;
            if (thing.Worn) worn[thing.Sort] = thing.Id;
        }
    }

    public string Name { get; set; }

    public long Gold { get { lock (door) return gold; } set { lock (door) gold = value; } }
    public int Gems => Has(GemProp);

    public int Has(int prop) { lock (door) return prop == GoldProp ? (int)Math.Min(gold, int.MaxValue) : props.GetValueOrDefault(prop); }

    /// Gold is prop 0, gems are prop 1. A bow is lent, for so many days, a pet stays; who has it for good gets gold instead.
    /// Answers what he got.
    public (int Prop, int Count) Give(int prop, long count)
    {
        lock (door)
        {
            if (Gear.Given(prop) is { } thing)
            {
                if (!gear.ContainsKey((thing.Sort, thing.Id)) || lent.ContainsKey(prop))
                {
                    gear[(thing.Sort, thing.Id)] = 1;
                    if (thing.Sort == Sort.Bow) lent[prop] = Math.Max(now, lent.GetValueOrDefault(prop)) + Day * count;
                    return (prop, (int)count);
                }
                (prop, count) = (GoldProp, thing.Instead * count);
            }
            Add(prop, count);
            return (prop, (int)count);
        }
    }

    void Add(int prop, long count)
    {
        if (prop == GoldProp) gold += count;
        else props[prop] = (int)(props.GetValueOrDefault(prop) + count);
    }

    /// False, and nothing happens, when he has less.
    public bool Take(int prop, long count)
    {
        lock (door)
        {
            if (count < 0 || (prop == GoldProp ? gold : props.GetValueOrDefault(prop)) < count) return false;
            Add(prop, -count);
            return true;
        }
    }

    /// What was lent, and whose time is over.
    internal void GiveBack(long now)
    {
        lock (door)
        {
            this.now = now;
            foreach (int bow in lent.Where(bow => bow.Value <= now).Select(bow => bow.Key).ToArray())
            {
                lent.Remove(bow);
                gear.Remove((Sort.Bow, bow));
                if (worn[Sort.Bow] == bow) worn[Sort.Bow] = ownBow;
            }
        }
    }

    /// In seconds of Unix time; 0 for a bow that stays his.
    public long LentUntil(int bow) { lock (door) return lent.GetValueOrDefault(bow); }

    /// What monsters have paid him, by days since 1970. It also fills his pool for the draw.
    public void Catch(long pay, int day)
    {
        const double ForThePool = .02;
        lock (door)
        {
            gold += pay;
            caught[day] = caught.GetValueOrDefault(day) + pay;
            Pool += pay * ForThePool;
        }
    }

    /// How far he has come as a hunter, and what he has caught since then, in bets.
    public int Level { get; private set; } = 1;
    public double Experience { get; private set; }

    /// What each level needs, and what its end brings.
    static readonly Lazy<Dictionary<int, (int Needs, (int Prop, int Count)[] Brings)>> levels = new(() => Tables.Read("levelUpInfo").ToDictionary(row => row.Int("level"),
        row => (row.Int("levelUpExp"), ((int, int)[])[.. row.Pairs("mainReward"), .. row.Pairs("subRewardList")])));

    /// By what it was worth in bets: who plays for little rises as fast.
    public void Learn(double bets)
    {
        lock (door)
        {
            Experience += bets;
            while (levels.Value.GetValueOrDefault(Level) is { Needs: > 0 } level && Experience >= level.Needs)
            {
                foreach (var (prop, count) in level.Brings) Give(prop, count);
                (Level, Experience) = (Level + 1, Experience - level.Needs);
            }
        }
    }

    public long CaughtOn(int day) { lock (door) return caught.GetValueOrDefault(day); }

    /// The draw: what his catches have put by, and how many there were since the last one.
    public double Pool { get; set; }
    public int Catches { get; set; }
    /// What he has shot since he last reached into the pot.
    public long Shot { get; set; }
    /// The last that he chose at a table; 0 before.
    public int Bet { get; set; }
    /// Where he sat last.
    public int Seat { get; set; } = NoSeat;
    /// How far he has come in the mini-game.
    internal TrapWay Trap { get; set; } = new();
    /// The bottles that he has opened; none when he has never been there.
    internal Shore? Shore { get; set; }

    /// All but gold and gems, for the room server.
    public (int Prop, int Count)[] Props { get { lock (door) return [.. from prop in props where prop.Key != GemProp && prop.Value > 0 select (prop.Key, prop.Value)]; } }

    public (int Id, int Star)[] All(Sort sort) { lock (door) return [.. from thing in gear where thing.Key.Item1 == sort select (thing.Key.Item2, thing.Value)]; }
    public int Worn(Sort sort) { lock (door) return worn[sort]; }

    internal Outfit Outfit
    {
        get
        {
            lock (door)
            {
                int Star(Sort sort) => gear.GetValueOrDefault((sort, worn[sort]));
                return new(worn[Sort.Hero], Star(Sort.Hero), worn[Sort.Bow], Star(Sort.Bow), worn[Sort.Pet], Star(Sort.Pet));
            }
        }
    }

    /// A present; nothing is paid.
    public void Own(Sort sort, int id, int star) { lock (door) gear[(sort, id)] = star; }

    /// Only what he has.
    public bool Wear(Sort sort, int id)
    {
        lock (door)
        {
            if (!gear.ContainsKey((sort, id))) return false;
            if (sort == Sort.Bow && !lent.ContainsKey(worn[sort])) ownBow = worn[sort];
            worn[sort] = id;
            return true;
        }
    }

    /// One more star, the first of which brings the thing itself; or a pack of the stall. Each sale has a number of the buyer's: asked
    /// again, because the answer was lost or the wish came twice, it has happened and costs nothing.
    public bool Buy(int sale, Sort sort, int id)
    {
        const int Remembered = 100;
        lock (door)
        {
            if (sales.Contains(sale)) return true;
            if (!(sort == Sort.Prop ? BuyPack(id) : Raise(sort, id))) return false;
            sales.Enqueue(sale);
            if (sales.Count > Remembered) sales.Dequeue();
            return true;
        }
    }

    /// For gems.
    public static (int Price, int Count)? PackOf(int prop) => stall.Value.TryGetValue(prop, out var pack) ? pack : null;

    public bool BuyPack(int prop)
    {
        lock (door)
        {
            if (PackOf(prop) is not { } pack || !Take(GemProp, pack.Price)) return false;
            Give(prop, pack.Count);
            return true;
        }
    }

    bool Raise(Sort sort, int id)
    {
        int star = sort == Sort.Bow && lent.ContainsKey(id) ? 0 : gear.GetValueOrDefault((sort, id));
        if (Gear.Of(sort, id) is not { } thing || star >= thing.Costs.Length || !Take(GoldProp, thing.Costs[star])) return false;
        gear[(sort, id)] = star + 1;
        if (sort == Sort.Bow) lent.Remove(id);
        Did(Deed.Star);
        return true;
    }

    /// Level, gold, gems, the sale that was asked for, then an entry for each thing: its sort, its id, how many or how many stars, and
    /// whether he wears it: 1, or 2 for the bow that he takes again when a lent one goes back. Then the season, the trials that have
    /// paid today, his chronicle, of each bow that is lent when its time ends, and in how many seconds, how he is greeted, and his album.
    internal byte[] Describe(bool done, int sale = 0)
    {
        lock (door)
        {
            var all = Props.Select(prop => (Sort: Sort.Prop, Id: prop.Prop, Count: prop.Count, Worn: 0))
                .Concat(gear.Select(thing => (Sort: thing.Key.Item1, Id: thing.Key.Item2, Count: thing.Value, Worn: worn[thing.Key.Item1] == thing.Key.Item2 ? 1 : thing.Key == (Sort.Bow, ownBow) ? 2 : 0))).ToArray();
            byte[] feats = chronicle.Describe(), greetings = DescribeGreeting(), cards = DescribeAlbum();
            int end = 24 + 16 * all.Length;
            var body = new Body(end + 96 + feats.Length + 4 + 12 * lent.Count + greetings.Length + cards.Length).U8(1, done ? 0 : 1).U16(2, Level).Halves(4, gold).I32(12, Gems).I32(16, sale).I32(20, all.Length);
            for (int i = 0, at = 24; i < all.Length; i++, at += 16)
                body.I32(at, (int)all[i].Sort).I32(at + 4, all[i].Id).I32(at + 8, all[i].Count).I32(at + 12, all[i].Worn);
            body.Put(end, DescribeSeason()).I32(end + 92, season.Won).Put(end + 96, feats).I32(end += 96 + feats.Length, lent.Count);
            foreach (var (bow, until) in lent) body.I32(end += 4, bow).I32(end += 4, until).I32(end += 4, until - now);
            return body.Put(end + 4, greetings).Put(end + 4 + greetings.Length, cards);
        }
    }
}
