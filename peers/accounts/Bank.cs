using System.Collections.Concurrent;

namespace Peers;

/// What everybody owns, at the table, in the lobby and in the mini-game.
public sealed class Bank(long gold = 8_000_000, int gems = 300)
{
    readonly ConcurrentDictionary<int, Account> accounts = new();

    public Account Of(int user)
    {
        var account = accounts.GetOrAdd(user, _ => new Account("玩家" + user % 10000, gold, gems));
        account.GiveBack(Now());
        account.Wake(Today());
        return account;
    }

    /// In seconds of Unix time: what is lent has an end.
    public Func<long> Now { get; set; } = DateTimeOffset.UtcNow.ToUnixTimeSeconds;

    /// In days since 1970; at midnight the village has other wishes.
    public Func<int> Today { get; set; } = () => BattleServer.Today;

    /// Gold that is a player's, but lies at a table until he leaves it. Servers that break down don't ask him to.
    internal event Func<int, long>? Outstanding;

    long Owed(int user) => Outstanding?.GetInvocationList().Sum(table => ((Func<int, long>)table)(user)) ?? 0;

    /// All there are, to be kept. Newcomers may arrive meanwhile.
    internal Dictionary<int, Account.Kept> Accounts
    {
        get => accounts.ToArray().OrderBy(account => account.Key).ToDictionary(account => account.Key, account => account.Value.Keep(Owed(account.Key)));
        set
        {
            foreach (var (user, kept) in value.ToDictionary(one => one.Key, one => new Account(one.Value))) accounts[user] = kept;
        }
    }

    /// His gold.
    public long this[int user] { get => Of(user).Gold; set => Of(user).Gold = value; }

    /// For the web service: it lets everybody in, tells him what he has, and sells him more of it.
    public byte[] Answer(GameRequest request)
    {
        const int Login = 4, Account = 6, Buy = 61, Wear = 62, TakeTask = 63, TakeReward = 64, WinTrial = 65, TakeFeat = 66, TakePresent = 67, TakeCard = 68;
        var (account, asked) = (Of(request.User), request.Record);
        return request.Type switch
        {
            Login => Enter(request),
            Account => account.Describe(true),
            Buy when asked.Length >= 12 => account.Describe(account.Buy(asked.I32(0), (Sort)asked.I32(4), asked.I32(8)), asked.I32(0)),
            Wear when asked.Length >= 8 => account.Describe(account.Wear((Sort)asked.I32(0), asked.I32(4))),
            TakeTask when asked.Length >= 8 => account.Describe(account.TakeTask(asked.I32(0), asked.I32(4))),
            TakeReward when asked.Length >= 8 => account.Describe(account.TakeReward(asked.I32(0), asked.I32(4))),
            WinTrial when asked.Length >= 4 => account.Describe(account.WinTrial(asked.I32(0))),
            TakeFeat when asked.Length >= 8 => account.Describe(account.TakeFeat(asked.I32(0), asked.I32(4))),
            TakeCard when asked.Length >= 8 => account.Describe(account.TakeCard(asked.I32(0), asked.I32(4))),
            TakePresent when asked.Length >= 4 => account.Describe(account.TakePresent(asked.I32(0))),
            _ => [],
        };
    }

    byte[] Enter(GameRequest request)
    {
        var welcome = WebServer.Welcome(request);
        Of(welcome.I32(1)).Name = request.Record.Text(4, 20);
        return welcome;
    }

    public Match MatchOf(int user) => Of(user).MatchOn(Today());

    /// The first of a hundred and twenty has luck and a good eye, the last shoots at whatever is near.
    public (string Name, int User, long Gold)[] BestInMatch(int day) =>
        Ranked(accounts.Select(account => (account.Value.Name, account.Key, (long)account.Value.MatchOn(day).Points)), day, place => (long)(3300 - 260 * Math.Log(place)));

    /// Of the day's best catches, the places that the client shows, and his own. Most hunters are people of the village.
    internal (string Name, int User, long Gold)[] Best(int day, DateTime now)
    {
        const double First = 1_284_000;
        double tide = now.Date == DateTime.UnixEpoch.AddDays(day) ? .15 + .85 * now.TimeOfDay.TotalDays : 1;
        return Ranked(accounts.Select(account => (account.Value.Name, account.Key, account.Value.CaughtOn(day))), day, place => (long)(First * (.85 + day % 7 * .05) * tide / Math.Sqrt(place)));
    }

    static (string, int, long)[] Ranked(IEnumerable<(string, int, long)> players, int day, Func<int, long> village)
    {
        const int Villagers = 120;
        var all = players.Concat(Enumerable.Range(1, Villagers).Select(place => (Villager(place + day), 0, village(place)))).OrderByDescending(hunter => hunter.Item3).ToArray();
        return Array.ConvertAll([1, 2, 3, 10, 50, 100], place => all[place - 1]);
    }

    static string Villager(int number)
    {
        string[] first = ["海", "潮", "贝", "礁", "帆", "浪", "渔", "沙", "鸥", "汐", "岛"], last = ["生", "妹", "叔", "伯", "娃", "婶", "哥"];
        return first[number % first.Length] + last[number % last.Length];
    }
}
