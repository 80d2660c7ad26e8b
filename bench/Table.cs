/*
 * Runs the whole client in this process beside its game and web servers, signs in and sits down at
 * a table, after which Play can run frames. The constructor goes the way of a player: it makes
 * frames until a panel shows, taps a widget found through Lua and waits for the next panel. The
 * client's clock moves one sixtieth of a second a frame, and Play holds it back when it gets ahead
 * of real time multiplied by speed.
 */
using System.Diagnostics;
using Peers;

namespace Bench;

/// An evening at the table: the client with its servers beside it, and a hunter who shoots by himself. The servers' time
/// runs by the clock, so the client keeps up with it.
sealed class Table : IDisposable
{
    const double FrameLength = 1 / 60.0;

    readonly double speed;
    /// <summary>
    /// Made before the constructor's body runs, so the folders are set before the servers and the
    /// world exist.
    /// </summary>
    readonly BenchFolders folders = new();
    readonly EvenClock clock = new(FrameLength);
    readonly FramePacer pacer = new();
    readonly GameServer server;
    readonly WebServer web;

    public Table(Display display, double speed)
    {
        this.speed = speed;
        var bank = new Bank(1_000_000_000);
        web = new() { Reply = bank.Answer };
        server = new(new Rules { RoomType = 84, Bank = bank, Bet = 10, Tides = true, Crowd = 24, Robots = 4, Speed = speed });
        World = new World(display, clock);
        BuiltIn.Reset();
        BuiltIn.Put("cdn", "http://127.0.0.1:9/");
        Game.Start();
        Until(() => Shows("LoginPanel"));
        Do("Windows.Get(LoginPanel).m_comps.Account.text = 'bench'");
        // Both addresses must point to the servers made above before Enter is tapped.
        CenterServerManage.m_urlWebUrl = web.Url;
        ZERER_Config.Need().gameServerPortList.values[0].port = (uint)server.Port;
        Play(1);
        Tap("LoginPanel", "Enter");
        Until(() => Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible() && !UICommonHttpMsgWaitWindow.CheckIsActive());
        Play(1);
        Tap("LobbyPanel", "Start");
        Until(() => GamePlayerManager.Get()?.GetSelfCharacter() != null && GameMonsterManager.Get()!.monsterCount > 0 && !UILoadingWindow.Need().IsVisible());
        Tap("UIBattleWindow", "Auto");
    }

    public World World { get; }

    /// Answers the frames' own times in order.
    public List<double> Play(double seconds)
    {
        var times = new List<double>();
        var watch = Stopwatch.StartNew();
        // Counts game time, not real time: a quarter of a second is about 15 frames, however long
        // they take.
        for (double played = 0; played < seconds; played += FrameLength)
        {
            // At speed 5, after 2 real seconds, frames up to game second 10 follow without a rest,
            // and each one beyond gets one first.
            if (played > watch.Elapsed.TotalSeconds * speed) Rest();
            times.Add(Frame());
        }
        return times;
    }

    /// As the client does between two frames.
    void Rest()
    {
        pacer.Sweep();
        Thread.Sleep(1);
    }

    double Frame()
    {
        clock.Advance();
        // On Linux this is the processor time of this thread, so rests and other threads don't
        // count; elsewhere Spent falls back to elapsed time.
        double before = Spent.Here;
        World.Frame();
        return Spent.Here - before;
    }

    void Until(Func<bool> holds)
    {
        // Tested before the first frame, so a condition that holds already costs none. The limit
        // is in real seconds.
        for (var watch = Stopwatch.StartNew(); !holds(); Rest())
        {
            if (watch.Elapsed.TotalSeconds > 60) throw new TimeoutException("Nobody sat down at the table");
            Frame();
        }
    }

    /// <summary>
    /// Early frames may have no Lua yet, so that is tested before it is asked. Any answer but true,
    /// null included, counts as not shown.
    /// </summary>
    static bool Shows(string panel) => LevelStartor.Get() != null && LuaManager.Get() != null && Ask($"Windows ~= nil and Windows.IsShown({panel})") is true;
    static void Do(string lua) => LuaManager.Need().LuaEnv.Run(lua, "bench");
    static object? Ask(string lua) => LuaManager.Need().LuaEnv.Load("return " + lua, "bench").CallWith();

    void Tap(string panel, string widget)
    {
        var place = (RectTransform)((Component)Ask($"Windows.Get({panel}).m_comps.{widget}")!).transform;
        var at = UIManager.UI_CAMERA!.WorldToScreen(place.TransformPoint(new(place.rect.Center, 0)));
        // Each event gets a frame of its own, so the press is handled before the release arrives.
        foreach (var kind in new[] { InputKind.PointerDown, InputKind.PointerUp })
        {
            World.Input.PushPointer(kind, new(at.X, at.Y));
            Frame();
        }
    }

    public void Dispose()
    {
        // The client goes first, while its servers still run, and the folders last, because that
        // deletes the player's files.
        World.Dispose();
        server.Dispose();
        web.Dispose();
        folders.Dispose();
    }
}
