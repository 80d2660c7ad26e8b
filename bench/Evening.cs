/*
 * Plays through login, lobby and three tables in real time and prints processor use, memory and
 * the work of going to a table. Run works in two roles: the outer process starts the servers and
 * then one process for each part, and such a process recognizes itself by its arguments and goes
 * to Play. Play drives the client through Lua calls and pushed taps, and Until and Run keep the
 * frames going between the steps. The headless part prints the work, the drawn part the standing
 * still and the memory.
 */
using System.Diagnostics;

namespace Bench;

/// What the client takes of the machine from the login to the third table, in real time and against the stand-in servers.
/// Each part runs in a process of its own.
sealed class Evening : IBench
{
    const string Drawn = "drawn", Headless = "headless";
    const int Tables = 3;
    const double StandingStill = 10;

    readonly FramePacer pacer = new();
    World world = null!;
    Pace pace = null!;

    public void Run()
    {
        // This has to come first: a process started for one part would otherwise start servers and
        // further processes itself.
        if (Environment.GetCommandLineArgs()[1..] is [Measure.Alone, nameof(Evening), (Drawn or Headless) and var own])
        {
            Play(own);
            return;
        }
        Measure.Title("An evening");
        using (new BenchFolders())
            Print("all packages", Directory.EnumerateFiles(Folders.Shipped, "*", SearchOption.AllDirectories).Sum(file => new FileInfo(file).Length) / 1e6, "MB", 2.5);
        // The servers get an empty data folder of their own, so accounts from earlier runs don't
        // count and the user's own folder is left alone.
        var accounts = Directory.CreateTempSubdirectory("bench");
        using var servers = Process.Start(new ProcessStartInfo("dotnet", [Measure.Beside("peers")]) { RedirectStandardOutput = true, Environment = { ["XDG_DATA_HOME"] = accounts.FullName } })!;
        try
        {
            // Waits for the line that mentions Ctrl+C before a client is started. If the servers
            // end early, ReadLine answers null and the wait ends, too.
            while (servers.StandardOutput.ReadLine() is { } line && !line.Contains("Ctrl+C")) { }
            foreach (string part in new[] { Headless, Drawn }) Measure.Apart(nameof(Evening), part);
        }
        finally
        {
            // The servers must be gone before their folder is deleted.
            servers.Kill(entireProcessTree: true);
            servers.WaitForExit();
            accounts.Delete(recursive: true);
        }
    }

    void Play(string part)
    {
        using var folders = new BenchFolders();
        Game.ReadAhead();
        using (world = new World(part == Drawn ? new SdlWindow("bench", 1280, 720, "offscreen") : new HeadlessDisplay()))
        {
            pace = new(world);
            Game.Start();
            Until(() => Shows("LoginPanel"));
            if (part == Drawn) StandStill("login");
            Do("Windows.Get(LoginPanel).m_comps.Account.text = 'bench'; Windows.Get(LoginPanel):LogIn()");
            for (int table = 1; table <= Tables; table++)
            {
                // The lobby can be shown while a loading window or a request still covers it, so
                // all three are asked.
                Until(() => Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible() && !UICommonHttpMsgWaitWindow.CheckIsActive());
                // StandStill runs for twice ten seconds and prints; otherwise ten seconds simply
                // pass before the trip is measured.
                if (part == Drawn && table == 1) StandStill("lobby");
                else Run(StandingStill);
                double before = Spent.Here;
                Do("Windows.Get(LobbyPanel):OnStart()");
                // He knows the animals that live there, and taps: else they would be shown for a while.
                Until(() => UILoadingWindow.Need().IsVisible());
                // Pressed and released at the same point, which makes a tap.
                foreach (var kind in new[] { InputKind.PointerDown, InputKind.PointerUp }) world.Input.PushPointer(kind, new(5, 5));
                Until(() => GamePlayerManager.Get()?.GetSelfCharacter() != null && GameMonsterManager.Get()?.monsterCount > 0 && !UILoadingWindow.Need().IsVisible());
                // The first trip may take .3 seconds, the later ones .1.
                if (part == Headless) Print($"  lobby to table {table}, the main thread's work", Spent.Here - before, "s", table == 1 ? .3 : .1);
                Run(StandingStill);
                if (part == Drawn) PrintMemory($"at table {table}", 250);
                // Only asks for the lobby. The wait at the top of the next round sees it through.
                ResLoader.LoadLobby();
            }
        }
    }

    /// <summary>
    /// The first ten seconds let things settle and aren't counted. Processor time of the second
    /// ten, divided by the time that really passed, gives cores: 3 seconds of work in 10 are 0.3.
    /// </summary>
    void StandStill(string where)
    {
        Run(StandingStill);
        var (before, watch) = (Spent.Everywhere, Stopwatch.StartNew());
        Run(StandingStill);
        Print($"  the {where} standing still", (Spent.Everywhere - before) / watch.Elapsed.TotalSeconds, "cores", .5);
        PrintMemory($"in the {where}", 250);
    }

    static void PrintMemory(string where, double aim)
    {
        using var process = Process.GetCurrentProcess();
        Print($"  resident {where}", process.WorkingSet64 / 1e6, "MB", aim);
    }

    /// <summary>
    /// The last column is the figure divided by its aim: 125 MB against 250 gives 0.50x, and more
    /// than 1 misses it.
    /// </summary>
    static void Print(string what, double figure, string unit, double aim) => Console.WriteLine($"{what,-58}{figure,9:0.00} {unit,-6}{aim,8:0.0#}{figure / aim,7:0.00}x");

    static void Do(string lua) => LuaManager.Need().LuaEnv.Run(lua, "bench");

    /// <summary>
    /// Answers false as long as the Lua manager or its Windows table is missing, so it can be asked
    /// from the first frame on. The panel goes into the text as a Lua name, not as a string.
    /// </summary>
    static bool Shows(string panel) =>
        LuaManager.CheckInstance() && LuaManager.Need().LuaEnv.Load($"return Windows ~= nil and Windows.IsShown({panel})", "bench").CallWith() is true;

    /// <summary>
    /// Waits after the frame for the pace the game asks for. Without that the loop would keep a
    /// core busy, and standing still could not be measured.
    /// </summary>
    void Frame()
    {
        world.Frame();
        pacer.Wait(pace.PicturesASecond());
    }

    void Run(double seconds)
    {
        for (var watch = Stopwatch.StartNew(); watch.Elapsed.TotalSeconds < seconds;) Frame();
    }

    /// <summary>
    /// The condition is asked before the first frame, so nothing runs if it holds already. After a
    /// minute it gives up.
    /// </summary>
    void Until(Func<bool> holds)
    {
        for (var watch = Stopwatch.StartNew(); !holds(); Frame())
            if (watch.Elapsed.TotalSeconds > 60) throw new TimeoutException("the evening doesn't go on");
    }
}
