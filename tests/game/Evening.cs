using System.Diagnostics;
using Peers;

namespace Tests;

/// Some time at the table in the real client, as fast as it can: the server's clock goes with the frames, so it is all the same how
/// busy the machine is. `evening` plays hours of it.
sealed class Evening : IDisposable
{
    public const int Purse = 100_000;
    /// How often client and server hear each other; in between each goes on by itself, as over a net.
    const double Turn = .25;

    readonly WebServer web = new();
    readonly Bank bank = new(Purse);
    readonly GameServer server;
    readonly Link link;

    public Evening(int seed, int bet, Action<Account>? dress = null, int room = 84)
    {
        server = new(new Rules { RoomType = room, Bank = bank, Bet = bet, Tides = true, Crowd = 24, Robots = 4, Speed = 0, Seed = seed });
        Game = TableTests.Enter(bank, web, server);
        dress?.Invoke(Account);
        TableTests.SitDown(Game, room);
        Game.World.World.Random.Seed(seed);
        link = new(server.Battle);
    }

    public RealGame Game { get; }
    public Account Account => bank.Of(ZERER_GlobalData.m_iUserId);

    /// Gold that was shot, and what came back of it; catches that he had a part in, wounds, those of them that a boss struck, and the
    /// longest time without a catch.
    public sealed record Sums(long Shot, long Back, int Catches, int Wounds, int OfBosses, double Wait)
    {
        public double OfHundred => 100.0 * Back / Math.Max(1, Shot);
    }

    /// `looks`: called four times a second, plays in his place; without it automatic fire does.
    public Sums Play(double seconds, Action? looks = null)
    {
        var account = Account;
        long before = account.Gold, shot = 0, lastShot = account.Shot, caught = 0;
        int catches = 0, wounds = 0, life = int.MaxValue;
        double wait = 0, last = 0;
        Game.Tap("UIBattleWindow", "Auto");
        for (double now = 0; now < seconds; now += Turn)
        {
            looks?.Invoke();
            Game.World.Run(Turn);
            link.Settle();
            server.Pass(Turn);
            link.Fetch();

            shot += account.Shot - lastShot;
            lastShot = account.Shot;
            if (account.CaughtOn(BattleServer.Today) is var all && all != caught) (caught, catches, wait, last) = (all, catches + 1, Math.Max(wait, now - last), now);
            int hp = GamePlayerManager.Need().GetSelfCharacter()?.m_iNowHp ?? life;
            if (hp < life) wounds++;
            life = hp;
        }
        int seat = GDUtil.myPlay.m_iTableNumExtra;
        LuaManager.Need().LuaEnv.Run("BattleScene.Leave()", "test");
        Game.Until(() => server.Battle.GoldOf(seat) == null, "him to leave with what he has torn out of those that still live");
        return new(shot, account.Gold - before + shot, catches, wounds - 1, link.OfBosses, wait);
    }

    public string Errors => TableTests.Short(Game.Errors);

    public void Dispose()
    {
        Game.Dispose();
        server.Dispose();
        web.Dispose();
    }

    /// The client's connection to the battle server. What both have to say is heard before time goes on.
    sealed class Link : IDispatcher
    {
        readonly FrameServer.Client there;
        readonly IDispatcher through;
        readonly Queue<Decompression> arrived = [];
        int sent, fetched;

        public int OfBosses { get; private set; }

        public Link(BattleServer server)
        {
            there = server.ClientAt(GDUtil.myPlay.m_iTableNumExtra)!;
            string key = BattleLink.Key;
            var centre = World.Current.FindComponents<SimpleMsgDispatchCenter>().Single(centre => centre.m_dispatcherInitInfo.m_dispatcherKey == key);
            through = DispatcherUtil.GetDispatcher(key)!;
            Thread.Sleep(200);                                          // time stands still: what is on its way now comes
            while (through.GetMsg() is { } message) arrived.Enqueue(message);
            (sent, fetched) = (there.Heard, there.Told);
            DispatcherUtil.m_dicDispatcher[key] = centre.m_dispatcher = this;
        }

        static void Until(Func<bool> holds)
        {
            var since = Stopwatch.StartNew();
            while (!holds())
            {
                if (since.Elapsed.TotalSeconds > 60) throw new TimeoutException("client and server have lost each other");
                Thread.Yield();
            }
        }

        public void Settle() => Until(() => there.Heard >= sent);

        public void Fetch() => Until(() =>
        {
            for (; through.GetMsg() is { } message; fetched++) arrived.Enqueue(message);
            return fetched >= there.Told;
        });

        int Sent(int result)
        {
            if (result >= 0) sent++;
            return result;
        }

        public int SendMsg(object obj, int bType)
        {
            if (obj is MonsterWantDamageReq blow && GameMonsterManager.Need().GetMonsterWithoutSubId(blow.iMainID)?.IsBoss() == true) OfBosses++;
            return Sent(through.SendMsg(obj, bType));
        }

        public int SendMsg(List<object> objs, int bType) => Sent(through.SendMsg(objs, bType));
        public int SendMsg(object obj, int bType, string otherData) => SendMsg(obj, bType);
        public int SendMsg(object obj, int bType, string otherData, int iTimeOut, int iReplayTime) => SendMsg(obj, bType);
        public int SendMsg(object obj, int bType, int iTimeOut, bool showWait) => SendMsg(obj, bType);
        public int SendMsg(List<object> objs, int bType, string otherData) => SendMsg(objs, bType);
        public int SendMsg(List<object> objs, int bType, string otherData, int iTimeout, int iReplayTime) => SendMsg(objs, bType);

        public Decompression? GetMsg() => arrived.TryDequeue(out var message) ? message : null;
        public SocketStatusInfo? GetSocketStatus() => through.GetSocketStatus();
        public bool IsConnect() => through.IsConnect();
        public bool IsProxy() => through.IsProxy();
        public void Close() => through.Close();

        public bool Connect(string strHost, uint iPort, Action? callBack = null) => through.Connect(strHost, iPort, callBack);
        public bool Connect(string strUrl, string strBakUrl) => false;
        public void ChangeConnect(string strHost, uint iPort, string strIntranetHost, uint iIntranetPort) { }
        public void ChangeConnect(string strUrl, string strBakURL) { }
        public void LockMsg() { }
        public void LockMsgType(List<int> msgTypes) { }
        public void UnlockMsg() { }
        public void SetProxyServerInfo(List<string> proxyIp, List<uint> proxyPort, string aimIp, uint aimPort) { }
    }
}
