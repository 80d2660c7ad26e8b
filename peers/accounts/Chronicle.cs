namespace Peers;

/// What a hunter has ever done: how often by deed, and by its number how often he had a part in each kind of prey. `Taken`: of each feat,
/// the rewards that he has had. `Title` is the highest that has been paid.
sealed record Chronicle(Dictionary<int, long> Done, Dictionary<int, int> Taken, int Title = 1)
{
    /// `Of` is a deed or a kind of prey. `Index` says where it stands for the client: group times 20, and the place in it.
    public sealed record Feat(int Index, int Of, int[] Needs, int[] Points, (int Prop, int Count)[] Brings);
    public sealed record Rank(int Needs, bool GivesWings, (int Prop, int Count)[] Brings);

    const int PlacesInGroup = 20;

    static readonly Lazy<Feat[]> feats = new(() => Array.ConvertAll(Tables.Read("achievementInfo"),
        row => new Feat(row.Int("dataIndex"), row.Int("type"), row.Ints("targetNum"), row.Ints("point"), row.Pairs("awardId", "awardNum"))));

    static readonly Lazy<Rank[]> ranks = new(() => Array.ConvertAll(Tables.Read("achievementTitle"),
        row => new Rank(row.Int("point"), row["generalEffect"] != "", row.Pairs("levelReward", "num"))));

    public static Feat[] Feats => feats.Value;
    public static Rank? RankOf(int title) => title >= 1 && title <= ranks.Value.Length ? ranks.Value[title - 1] : null;

    public int Reached(Feat feat) => feat.Needs.TakeWhile(needs => Done.GetValueOrDefault(feat.Of) >= needs).Count();
    public int Points => feats.Value.Sum(feat => feat.Points.Take(Reached(feat)).Sum());

    /// His wings grow with some of his titles.
    public int Wings => ranks.Value.Take(Title).Count(rank => rank.GivesWings);

    public Chronicle Copy() => this with { Done = new(Done), Taken = new(Taken) };

    /// The groups, each with how far he is and what he has taken of it.
    public byte[] Describe()
    {
        const int Size = 4 + 2 * 4 * PlacesInGroup;
        var groups = feats.Value.GroupBy(feat => feat.Index / PlacesInGroup).ToArray();
        var body = new Body(8 + Size * groups.Length).I32(0, groups.Length).U8(4, 1);
        for (int i = 0, at = 8; i < groups.Length; i++, at += Size)
        {
            body.I32(at, groups[i].Key);
            foreach (var feat in groups[i])
            {
                int place = at + 4 + 4 * (feat.Index % PlacesInGroup);
                body.I32(place, Math.Min(int.MaxValue, Done.GetValueOrDefault(feat.Of))).I32(place + 4 * PlacesInGroup, Taken.GetValueOrDefault(feat.Index));
            }
        }
        return body;
    }
}

public sealed partial class Account
{
    Chronicle chronicle = new([], []);

    public long Times(Deed deed) { lock (door) return chronicle.Done.GetValueOrDefault((int)deed); }

    /// What he has torn loose of one that has fallen.
    public void Caught(int kind, long gold)
    {
        lock (door)
        {
            if (!chronicle.Done.ContainsKey(kind)) Did(Deed.Kind);
            chronicle.Done[kind] = chronicle.Done.GetValueOrDefault(kind) + 1;
            chronicle.Done[(int)Deed.Haul] = Math.Max(chronicle.Done.GetValueOrDefault((int)Deed.Haul), gold);
            Rise();
        }
    }

    /// He may bear a new title from now on, and gets what it brings.
    void Rise()
    {
        while (Chronicle.RankOf(chronicle.Title + 1) is { } next && next.Needs <= chronicle.Points)
        {
            chronicle = chronicle with { Title = chronicle.Title + 1 };
            foreach (var (prop, count) in next.Brings) Give(prop, count);
        }
    }

    /// By feat, in the order of the table.
    public int[] Feats { get { lock (door) return Array.ConvertAll(Chronicle.Feats, chronicle.Reached); } }

    public int Title { get { lock (door) return chronicle.Title; } }
    public int Wings { get { lock (door) return chronicle.Wings; } }

    /// The reward of a feat's stage, from 0. Asked again, because the answer was lost, it has been paid.
    public bool TakeFeat(int index, int stage)
    {
        lock (door)
        {
            if (Array.Find(Chronicle.Feats, feat => feat.Index == index) is not { } feat || stage != chronicle.Taken.GetValueOrDefault(index) || stage >= chronicle.Reached(feat)) return false;
            chronicle.Taken[index] = stage + 1;
            Give(feat.Brings[stage].Prop, feat.Brings[stage].Count);
            return true;
        }
    }

    public byte[] DescribeChronicle() { lock (door) return chronicle.Describe(); }
}
