namespace Peers;

/// What the tide has brought somebody: how many bottles he has opened on that day.
sealed record Shore(int Day = 0, int Opened = 0);

/// The tide brings everybody three bottles a day. In each there is a letter, and something that is worth keeping.
public sealed class BottleServer(Bank bank, int port = 0) : MiniGameServer(port)
{
    const int Ashore = 160, Open = 161, Letter = 162;
    const int EachDay = 3;
    const int Gold = 0, Gems = 1, Ice = 309, Gourd = 604, BronzeBell = 606;

    /// The first one pays, the next two help in the hunt. Their gold, 5,000 a day on average, makes up with pot and draw for an hour of
    /// automatic fire at 50: whoever comes back tomorrow is richer, however he plays.
    static readonly (int Prop, int Count)[][] gifts =
    [
        [(Gold, 2000), (Gold, 3000), (Gold, 5000)],
        [(BronzeBell, 1), (Ice, 3), (Gourd, 1)],
        [(Gems, 5), (Gems, 8), (Gold, 5000)],
    ];

    readonly Lock door = new();

    /// The tide turns at midnight.
    public Func<int> Today { get; set; } = () => BattleServer.Today;

    protected override void Welcome(FrameServer.Client client, int user)
    {
        lock (door) Say(client, Message(Ashore, 16).I32(12, EachDay - ShoreOf(user).Opened));
    }

    Shore ShoreOf(int user) => bank.Of(user).Shore is { } shore && shore.Day == Today() ? shore : new(Today());

    /// An answer without a letter says that there is none left.
    protected override void Hear(FrameServer.Client client, int user, int type, byte[] body)
    {
        if (type != Open) return;
        lock (door)
        {
            var shore = ShoreOf(user);
            if (shore.Opened >= EachDay)
            {
                Say(client, Message(Letter, 24 + Letters.Room + 1));
                return;
            }
            var (prop, count) = gifts[shore.Opened][Random.Shared.Next(gifts[shore.Opened].Length)];
            string letter = Letters.After(bank.Of(user).Times(Deed.Bottle));
            bank.Of(user).Shore = shore with { Opened = shore.Opened + 1 };
            bank.Of(user).Give(prop, count);
            bank.Of(user).Did(Deed.Bottle);
            Say(client, Message(Letter, 24 + Letters.Room + 1).I32(12, EachDay - shore.Opened - 1).I32(16, prop).I32(20, count).Text(24, Letters.Room, letter));
        }
    }
}
