namespace Peers;

/// What the tide has brought somebody: how many bottles he has opened on that day.
sealed record Shore(int Day = 0, int Opened = 0);

/// The tide brings everybody three bottles a day. In each there is a letter, and something that is worth keeping.
public sealed class BottleServer(Bank bank, int port = 0) : MiniGameServer(port)
{
    const int Ashore = 160, Open = 161, Letter = 162;
    const int EachDay = 3, Room = 300;
    const int Gold = 0, Gems = 1, Ice = 309, Gourd = 604, BronzeBell = 606;

    /// The first one pays, the next two help in the hunt. Their gold, 5,000 a day on average, makes up with pot and draw for an hour of
    /// automatic fire at 50: whoever comes back tomorrow is richer, however he plays.
    static readonly (int Prop, int Count)[][] gifts =
    [
        [(Gold, 2000), (Gold, 3000), (Gold, 5000)],
        [(BronzeBell, 1), (Ice, 3), (Gourd, 1)],
        [(Gems, 5), (Gems, 8), (Gold, 5000)],
    ];

    static readonly string[] letters =
    [
        "捡到瓶子的人：\n火药桶蟹别急着打，等它身边热闹起来，再给它一箭。\n——阿潮",
        "今天的晚霞，像刚出锅的螃蟹。\n要是你也看见了，咱们就算一起吃过饭了。\n——海妹",
        "灯塔巨蟹抬起钳子的时候，别站着看。\n我就是站着看的。\n——铁叔",
        "爷爷说，海里每一只螺都记得一个名字。\n我把你的名字告诉它们了。虽然我还不知道你叫什么。\n——小贝",
        "钟要等鱼群来了再敲。\n敲早了，船上的人只打得着水花。\n——老渔",
        "这瓶子里原来是醋。\n信要是酸，别怪我。\n——浪花",
        "逃走的猎物会带着伤回来，\n你那一份，海都记着。\n所以别骂它，等它。\n——老渔",
        "我在北边的礁石上刻了一条鱼。\n你要是路过，替它添一只眼睛。\n——海妹",
        "九头蛇有九个头，可只有一个肚子。\n别问我怎么知道的。\n——阿潮",
        "第三天没风了。船不动，海不动，只有这个瓶子肯走。\n替我跟岸上问声好。\n——一个水手",
        "鲸骨弓两根弦，一次两箭。\n金子来得快，去得也快。我爹说的是弓，我娘说的是我爹。\n——小贝",
        "渔笼沉到第三层，底下坐着一只章鱼。\n它不咬人，它只是舍不得那口箱子。\n——铁叔",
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
                Say(client, Message(Letter, 24 + Room));
                return;
            }
            var (prop, count) = gifts[shore.Opened][Random.Shared.Next(gifts[shore.Opened].Length)];
            string letter = letters[(user + shore.Day * EachDay + shore.Opened) % letters.Length];
            bank.Of(user).Shore = shore with { Opened = shore.Opened + 1 };
            bank.Of(user).Give(prop, count);
            bank.Of(user).Did(Deed.Bottle);
            Say(client, Message(Letter, 24 + Room).I32(12, EachDay - shore.Opened - 1).I32(16, prop).I32(20, count).Text(24, Room - 1, letter));
        }
    }
}
