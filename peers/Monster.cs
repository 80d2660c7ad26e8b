namespace Peers;

/// One monster, or one of a school: they share the id. How many hits it takes is drawn when it comes.
sealed class Monster(int id, int sub, int school, Kind kind, int hp, double hits)
{
    public readonly int Id = id, Sub = sub, School = school, MaxHp = hp;
    public readonly Kind Kind = kind;
    public int X, Z;
    /// Seconds since its last walk, and until it leaves.
    public double Walked, Stays;
    public bool Leaving;
    double wounds;

    public int Type => Kind.Type;
    public double Wounds => wounds;
    public int Hp => Math.Max(1, (int)(MaxHp * (1 - wounds / hits)));

    /// True when it dies of them.
    public bool Hurt(double by) => (wounds += by) >= hits;
}

/// Draws how tough monsters are. On average their hits pay for them and a little more: that is the house's share. A poor one may
/// die of the first hit; the rich vary less, or a few of them would decide the evening.
sealed class Luck(Random random, double paysBack)
{
    /// The wounds of those that left come to the next of their kind.
    readonly Dictionary<int, double> carried = [];

    public double Draw(Kind kind)
    {
        double fair = kind.Gold / paysBack, spread = Math.Min(.8, 4 / Math.Sqrt(kind.Gold));
        carried.Remove(kind.Type, out double left);
        return Math.Max(.5, fair * (1 + spread * (2 * random.NextDouble() - 1)) - .5 - left);
    }

    public void Carry(Monster gone) => carried[gone.Type] = carried.GetValueOrDefault(gone.Type) + gone.Wounds;
}
