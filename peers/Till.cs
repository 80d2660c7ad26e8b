using System.Collections.Concurrent;
using System.Globalization;

namespace Peers;

/// Orders for gems. No money moves: an order is paid when somebody says so, and one to be paid by phone after a while by itself.
public sealed class Till(Bank bank)
{
    const int GemProp = 1;

    static readonly Lazy<Dictionary<int, int>> packs = new(() => Tables.Read("shopItemInfo").ToDictionary(row => row.Int("itemId"), row => row.Int("awardNum")));

    readonly ConcurrentDictionary<string, Order> orders = new();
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
        if (byPhone) _ = Task.Delay(Phone).ContinueWith(_ => Pay(number), TaskScheduler.Default);
        return number;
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
