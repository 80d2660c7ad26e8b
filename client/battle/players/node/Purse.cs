namespace Client;

/// Gold or energy, and how much of it stays out of the display until the coins have flown to the seat.
public sealed class Purse<T>(string name) where T : PendingMoney, new()
{
    const double UsualTime = 10;

    public long Money;

    /// Oldest first. What is past its time no longer counts, but stays until it is cancelled.
    internal List<T> Pending = [];

    /// What the player sees.
    public long Shown
    {
        get
        {
            if (Pending.Count == 0) return Money;
            var shown = Money;
            foreach (var held in Pending)
                if (Time.Real - held.createTime < held.maxPendingTime) shown -= held.Amount;
            return Math.Max(0, shown);
        }
    }

    internal void Hold(long amount, string? module) => Hold(amount, UsualTime, module);

    internal void Hold(long amount, double seconds, string? module)
    {
        Log.Info($"[pending]add {name}:{amount}");
        Pending.Add(Made(new T(), amount, seconds, module));
    }

    /// One entry for each module: the new amount takes the place of the old one.
    internal void HoldOnly(long amount, double seconds, string? module)
    {
        if (Find(module) is { } held) Made(held, amount, seconds, module);
        else Pending.Add(Made(new T(), amount, seconds, module));
    }

    static T Made(T held, long amount, double seconds, string? module)
    {
        (held.createTime, held.maxPendingTime, held.Amount, held.module) = (Time.Real, seconds, amount, module);
        return held;
    }

    public T? Find(string? module) => Pending.Find(held => held.module == module);

    /// The newest entry of exactly this amount goes, whoever made it.
    public void Release(long amount, string? module)
    {
        Log.Info($"[pending]cancel:{amount}, {module}");
        var newest = Pending.FindLastIndex(held => held.Amount == amount);
        if (newest >= 0) Pending.RemoveAt(newest);
    }
}

/// An amount kept out of the display for a while, and who asked for that.
public abstract class PendingMoney
{
    public double createTime, maxPendingTime;
    public string? module;
    internal long Amount;
}
