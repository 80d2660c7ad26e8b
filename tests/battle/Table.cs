using System.Reflection;

namespace Tests.Battle;

/// A seat at a table whose server only listens. The tables are the test's own, in lines of blank-separated cells.
sealed class Table : IDisposable
{
    public const int GoldRoom = 84, PowerRoom = 85, MatchRoom = 86, DreadLordRoom = 87;
    public const string Key = "battle";

    const string Rooms = "id roomId isPowerRoom minBet\n1 84 0 100\n2 85 1 10\n3 86 2 100\n4 87 3 100\n";
    const string Bets = "id betIndex betValue betShow\n1 0 10 1\n2 1 50 1\n3 2 100 1\n4 3 200 1\n5 4 500 1\n";

    public readonly TestWorld World;
    readonly bool ownWorld;
    public readonly List<(int Type, object Record)> Sent = [];
    public readonly List<(string Name, object? Content)> Told = [];
    readonly Dictionary<string, string> tables;

    /// In a world of its own, or in a scene that is there already.
    public Table(int room = GoldRoom, LevelStartor.EDomain domain = LevelStartor.EDomain.Battle, TestWorld? world = null, params (string Name, string Content)[] more)
    {
        (World, ownWorld) = (world ?? new(), world == null);
        tables = new() { ["roomInfo"] = Rooms, ["betInfo"] = Bets };
        foreach (var (name, content) in more) tables[name] = content;
        TableSource.Instead = key => tables.TryGetValue(key.Replace("_txt", ""), out var content) ? new(Whole(key, content)) : null;
        if (ownWorld)
        {
            new GameObject("Root").AddComponent<GlobalObject>();
            World.BareScene();
        }
        LevelStartor.Get()!.domain = domain;
        GDUtil.init(typeof(ZERER_GamePlayerNode), typeof(ZERER_GameTableItem), typeof(ZERER_GameGlobalParam), false);
        Room.m_strFishChildKey = Key;
        Room.m_iRoomType = ZERER_GlobalData.m_serverRoomType = room;
        Me.m_iTableNumExtra = Me.m_iDisplayPos = 3;
        Me.m_iUserID = 42;
        GDUtil.tableItem.m_ArrSPlayers[3] = Me;
        DispatcherUtil.RegisterDispatcher(Key, Listener<IDispatcher>.To((name, args) =>
        {
            if (name != "SendMsg") return null;
            Sent.Add(((int)args[1]!, args[0]!));
            return 0;
        }));
        InsideMsgUtil.RegisterHandleMsgDispatcher(Listener<IHandleMsgDispatcher>.To((name, args) =>
        {
            if (name == "HandleInteralMsgDispatcher") Told.Add(((string)args[0]!, args[1]));
            return name == "GetKey" ? Key : null;
        }));
    }

    /// With the columns that the test says nothing of: empty ones.
    public static string Whole(string key, string content)
    {
        string[][] lines = [.. content.TrimEnd().Split('\n').Select(line => line.Split(' '))];
        string head = Pack.Tables.HeaderOf(Pack.Tables.Known()[key]);
        var places = head.TrimEnd('\n').Split('\t').Select(column => Array.IndexOf(lines[0], column)).ToArray();
        return head + string.Concat(lines.Skip(1).Select(line => string.Join('\t', places.Select(at => line.ElementAtOrDefault(at) ?? "")) + "\n"));
    }

    public ZERER_GamePlayerNode Me => GDUtil.myPlayerNode!;
    public ZERER_GameGlobalParam Room => (ZERER_GameGlobalParam)GDUtil.globalParams;

    /// What was sent since the last look: one record, or several in one message.
    public object[] Take()
    {
        object[] records = [.. Sent.SelectMany(message => message.Record is List<object> list ? list : [message.Record])];
        Sent.Clear();
        return records;
    }

    public void Give(params int[] statuses)
    {
        foreach (int status in statuses) Me.m_dicLogicGunStatus[status] = new LogicGunStatus { iGunStatus = status, iSeconds = 99 };
    }

    public void Dispose()
    {
        if (ownWorld) World.Dispose();
    }

    /// An interface of which a test wants to hear only a few calls.
    public class Listener<T> : DispatchProxy where T : class
    {
        Func<string, object?[], object?> heard = null!;

        public static T To(Func<string, object?[], object?> heard)
        {
            var proxy = Create<T, Listener<T>>();
            ((Listener<T>)(object)proxy).heard = heard;
            return proxy;
        }

        protected override object? Invoke(MethodInfo? method, object?[]? args)
        {
            var answer = heard(method!.Name, args ?? []);
            return answer ?? (method.ReturnType.IsValueType && method.ReturnType != typeof(void) ? Activator.CreateInstance(method.ReturnType) : null);
        }
    }
}
