using System.Collections.Concurrent;
using System.Globalization;

namespace Peers;

/// Orders for gems. No money moves: an order is paid when somebody says so, and one to be paid by phone after a while by itself.
public sealed class Till(Bank bank)
{
    const int GemProp = 1;

    static readonly Lazy<Dictionary<int, int>> packs = new(() => Tables.Read("shopItemInfo").ToDictionary(row => row.Int("itemId"), row => row.Int("awardNum")));

    readonly ConcurrentDictionary<string, Order> orders = new();
    /// What a player holds his phone to: a new code takes the place of the old one.
    readonly ConcurrentDictionary<int, string> codes = new();
    int last = 1000;

    sealed class Order(int user, int gems)
    {
        public int User => user;
        public int Gems => gems;
        public int Paid;
    }

    /// Until the phone has paid.
    public TimeSpan Phone { get; set; } = TimeSpan.FromSeconds(5);

    /// Its number; null when there is no such thing for sale.
    public string? Open(int user, int item, bool byPhone)
    {
        if (!packs.Value.TryGetValue(item, out int gems)) return null;
        string number = Interlocked.Increment(ref last).ToString(CultureInfo.InvariantCulture);
        orders[number] = new(user, gems);
        if (byPhone) _ = Scan(user, number);
        return number;
    }

    async Task Scan(int user, string number)
    {
        codes[user] = number;
        await Task.Delay(Phone);
        if (codes[user] == number) Pay(number);
    }

    /// The gems come once, however often it is told.
    public bool Pay(string number)
    {
        if (!orders.TryGetValue(number, out var order)) return false;
        if (Interlocked.Exchange(ref order.Paid, 1) == 0) bank.Of(order.User).Give(GemProp, order.Gems);
        return true;
    }

    public bool IsPaid(string number) => orders.TryGetValue(number, out var order) && Volatile.Read(ref order.Paid) == 1;
}
