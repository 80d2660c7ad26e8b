namespace Peers;

/// The village gives something to whoever comes to the pier, once a day: first a week for newcomers, then two others in turns. Who stays
/// away misses a day, but no present. `Had` presents he has had, the last one on `Day`. `Brought` is what he had earned on an earlier
/// day and left there. `InGold` are bits: the days of this week whose present he had for good already, and got gold for.
sealed record Greeting(int Had, int Day, Greeting.Present[] Brought, int InGold = 0)
{
    public sealed record Present(int Prop, int Count);

    static readonly Lazy<Present[][]> first = new(() => Pool("rpg_seven_day_happy_task_award_pool_config")), later = new(() => Pool("fourteenDayHappy1TaskAwardPoolConfig"));

    static Present[][] Pool(string table) => [.. Tables.Read(table).OrderBy(row => row.Int("id")).Select(row => Array.ConvertAll(row.Pairs("propIdList", "propNumList"), pair => new Present(pair.Prop, pair.Count)))];

    public const int Week = 7;

    /// From 0.
    public static Present[] Of(int number) => number < first.Value.Length ? first.Value[number] : later.Value[(number - first.Value.Length) % later.Value.Length];
}

public sealed partial class Account
{
    Greeting greeting = new(0, 0, []);

    /// Today's; asked for twice, it is given once.
    public bool TakePresent(int number)
    {
        lock (door)
        {
            if (number != greeting.Had || greeting.Day >= season.Day) return false;
            int day = number % Greeting.Week, inGold = day == 0 ? 0 : greeting.InGold;
            foreach (var present in Greeting.Of(number))
                if (Give(present.Prop, present.Count).Prop != present.Prop) inGold |= 1 << day;
            greeting = greeting with { Had = number + 1, Day = season.Day, InGold = inGold };
            return true;
        }
    }

    /// On how many days he has come, how many presents he has had, whether there is one today, from bit 8 on this week's in gold,
    /// and what was brought to him.
    Body DescribeGreeting()
    {
        var body = new Body(16 + 8 * greeting.Brought.Length).I32(0, chronicle.Done.GetValueOrDefault((int)Deed.Day)).I32(4, greeting.Had).I32(8, (greeting.Day < season.Day ? 1 : 0) | greeting.InGold << 8).I32(12, greeting.Brought.Length);
        for (int i = 0; i < greeting.Brought.Length; i++) body.I32(16 + 8 * i, greeting.Brought[i].Prop).I32(20 + 8 * i, greeting.Brought[i].Count);
        return body;
    }
}
