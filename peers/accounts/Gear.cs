namespace Peers;

/// What a hunter sails out with. The numbers are those of the requests.
public enum Sort { Prop, Hero, Bow, Pet }

/// A hero, a bow or a pet of the client's tables: what it costs, and how it changes a hunt. Lists have an entry for each star. Bows and
/// pets are given as props, too, and `Instead` is the gold for who has it: a pet's once, a bow's for each day.
sealed record Gear(Sort Sort, int Id, int[] Costs, int[] Worth, int[] Life, int[] Heals, double[] Helps, int Prop = 0, int Instead = 0)
{
    public const int Hunter = 1, WoodenBow = 30000, Lizard = 1;

    static readonly Lazy<Dictionary<(Sort, int), Gear>> all = new(() => Heroes().Concat(Bows()).Concat(Pets()).ToDictionary(gear => (gear.Sort, gear.Id)));

    static readonly Lazy<Dictionary<int, Gear>> given = new(() => all.Value.Values.Where(gear => gear.Prop > 0).ToDictionary(gear => gear.Prop));

    public static Gear? Of(Sort sort, int id) => all.Value.GetValueOrDefault((sort, id));
    public static Gear? Given(int prop) => given.Value.GetValueOrDefault(prop);

    static IEnumerable<Gear> Heroes() => from row in Tables.Read("heroClientInfo") select new Gear(Sort.Hero, row.Int("heroId"), Costly(row), row.Ints("attack"), row.Ints("hp"), row.Ints("suckBlood"), []);
    static IEnumerable<Gear> Bows() => from row in Tables.Read("weaponClientInfo") select new Gear(Sort.Bow, row.Int("weaponId"), Costly(row), row.Ints("attack"), row.Ints("hp"), row.Ints("suckBlood"), [], row.Int("weaponId"), row.Int("dayGoldValue"));

    /// Its help is what it does in a second, compared with the first one's.
    static IEnumerable<Gear> Pets()
    {
        double first = 0;
        foreach (var row in Tables.Read("petInfo"))
        {
            var helps = row.Ints("petPower").Zip(row.Ints("attackCD"), (power, rest) => (double)power / Math.Max(1, rest)).ToArray();
            if (first == 0) first = helps.FirstOrDefault(help => help > 0, 1);
            yield return new Gear(Sort.Pet, row.Int("petId"), [row.Int("unlockParam"), .. row.Ints("upStarPiece")], [], [], [], Array.ConvertAll(helps, help => help / first), row.Int("packageId"), Prices(row, "repeatCompensate").FirstOrDefault());
        }
    }

    /// Costs are written "0-30000": a prop, and how many. Gold is prop 0.
    static int[] Costly(Tables.Row row) => [Prices(row, "unlockCost").FirstOrDefault(), .. Prices(row, "levelUpCost")];
    static IEnumerable<int> Prices(Tables.Row row, string column) => row.Pairs(column).Select(cost => cost.Count);
}

/// All of it together, at the stars that it has.
sealed record Outfit(int Hero, int HeroStar, int Bow, int BowStar, int Pet, int PetStar)
{
    static double At(IReadOnlyList<double> list, int star, double otherwise) => list.Count == 0 ? otherwise : list[Math.Clamp(star - 1, 0, list.Count - 1)];
    static int At(int[]? list, int star, int otherwise) => list is not { Length: > 0 } ? otherwise : list[Math.Clamp(star - 1, 0, list.Length - 1)];

    Gear? HisHero => Gear.Of(Sort.Hero, Hero);
    Gear? HisBow => Gear.Of(Sort.Bow, Bow);

    static readonly Lazy<Tables.Row[]> sets = new(() => Tables.Read("groupInfo"));

    /// Of what belongs together he wears all; 0 when he doesn't.
    public int Set => Array.Find(sets.Value, set => set.Int("groupHeroId") == Hero && set.Int("groupWeaponId") == Bow && set.Int("groupPetId") == Pet)?.Int("groupId") ?? 0;

    public int Life => At(HisHero?.Life, HeroStar, 1000) + At(HisBow?.Life, BowStar, 0);
    /// What each hit gives back of it.
    public int Heals => At(HisHero?.Heals, HeroStar, 0) + At(HisBow?.Heals, BowStar, 0);
    /// What his arrows are worth.
    public double Worth => At(HisHero?.Worth, HeroStar, 100) * At(HisBow?.Worth, BowStar, 100) / 10_000.0;
    public double PetHelps => At(Gear.Of(Sort.Pet, Pet)?.Helps ?? [], PetStar, 0);
}
