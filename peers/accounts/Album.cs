namespace Peers;

/// A card for each kind of prey. It rises by how often somebody had a part in one, and each level brings something, once.
static class Album
{
    public sealed record Level(int Needs, (int Prop, int Count)[] Brings);

    static readonly Lazy<Dictionary<int, Level[]>> cards = new(() => Tables.Read("achiCardLevelUp").GroupBy(row => row.Int("cardid")).ToDictionary(
        card => card.Key, card => card.OrderBy(row => row.Int("level")).Select(row => new Level(row.Int("num"), row.Pairs("reward", "rewardNum"))).ToArray()));

    public static Dictionary<int, Level[]> Cards => cards.Value;
}

public sealed partial class Account
{
    /// Of each card, the levels that he has been paid.
    readonly Dictionary<int, int> album = [];

    /// By kind of prey: 0 where he has never had one, then 1, and 1 more for each level that he has reached.
    public Dictionary<int, int> Cards
    {
        get
        {
            lock (door) return Album.Cards.ToDictionary(card => card.Key, card => chronicle.Done.GetValueOrDefault(card.Key) is > 0 and var has ? 1 + card.Value.Count(level => has >= level.Needs) : 0);
        }
    }

    /// The reward of a card's level, from 0. Asked again, because the answer was lost, it has been paid.
    public bool TakeCard(int kind, int level)
    {
        lock (door)
        {
            if (!Album.Cards.TryGetValue(kind, out var levels) || level != album.GetValueOrDefault(kind) || level >= levels.Length || chronicle.Done.GetValueOrDefault(kind) < levels[level].Needs) return false;
            album[kind] = level + 1;
            foreach (var (prop, count) in levels[level].Brings) Give(prop, count);
            return true;
        }
    }

    /// How many cards there are; of each its kind, how many he has had a part in, and the levels that he has been paid.
    Body DescribeAlbum()
    {
        var body = new Body(4 + 12 * Album.Cards.Count).I32(0, Album.Cards.Count);
        int at = 4;
        foreach (int kind in Album.Cards.Keys)
        {
            body.I32(at, kind).I32(at + 4, Math.Min(int.MaxValue, chronicle.Done.GetValueOrDefault(kind))).I32(at + 8, album.GetValueOrDefault(kind));
            at += 12;
        }
        return body;
    }
}
