namespace Peers;

/// A kind of monster: what it pays times the bet, how rare it is (see the grades in the table), and how far it walks in a second.
public sealed record Kind(int Type, int Gold, int Grade, bool Explodes = false, double Speed = 2)
{
    public const int Boss = 8;
}

public static class Kinds
{
    static readonly Lazy<Dictionary<int, Kind>> all = new(() => Tables.Read("monsterInfo")
        .Select(row => new Kind(row.Int("monsterType"), Math.Max(1, row.Int("goldNum")), row.Int("monsterGrade"), row.Int("isBombMonster") == 1, row.Number("moveSpeed"))).ToDictionary(kind => kind.Type));

    /// One that the table does not know pays little.
    public static Kind Of(int type) => all.Value.GetValueOrDefault(type) ?? new Kind(type, 10, 1);
}
