using System.Diagnostics;
using System.Globalization;
using Peers;

namespace Tests;

/// Evenings with everything that the game holds, in fast time: the tutorial, the lobby's windows, a purchase, a trial, the trap,
/// the bottles, and a table with others where bosses come and go, the connection breaks and newer packages arrive. After the last
/// one everything is as large and as quick as after the second.
public sealed class EnduranceTests : IDisposable
{
    /// ENDURANCE=120 plays two hours of the game in a quarter of an hour, with a whole tide at the table each evening, and tells
    /// in `endurance.txt` beside the tests what each one weighs.
    static readonly double Minutes = double.TryParse(Environment.GetEnvironmentVariable("ENDURANCE"), CultureInfo.InvariantCulture, out double minutes) ? minutes : 0;
    static bool IsLong => Minutes > 0;

    const int FewestEvenings = 4;

    static readonly string[] trials = ["Team", "Boss", "Hero"];
    static readonly (string Button, string Window, string Close)[] windows =
        [("Settings", "UICommonSettingWindow", "Close"), ("Bag", "UIBagWindow", "Back"), ("Tasks", "UITrialWindow", "Close"), ("Shop", "UIShopWindow", "Close")];

    readonly Bank bank = new(50_000_000, 100_000);
    readonly WebServer web;
    readonly string served = Directory.CreateTempSubdirectory("served").FullName;
    readonly ContentServer content;
    readonly GameServer table;
    readonly CascadeServer trap;
    readonly MiniGameServer bottles = new();
    readonly RealGame game;
    readonly HeadlessGpu device = new();
    readonly List<double> frames = [];

    public EnduranceTests()
    {
        web = new() { Reply = bank.Answer, Till = new Till(bank) { Phone = TimeSpan.FromMilliseconds(50) } };
        table = new(new Rules { RoomType = 84, Bank = bank, Bet = 100, Tides = true, Crowd = 24, Robots = 4, Life = 30_000, Blow = 1 });
        trap = new(bank, seed: 3);
        // The client asks for what is there for its channel, and only a developer's may choose the web service.
        foreach (string file in Directory.GetFiles(RealGame.Served, "*", SearchOption.AllDirectories))
        {
            string copy = Path.Combine(served, Path.GetRelativePath(RealGame.Served, file).Replace("desktop_", "debug_"));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy);
        }
        content = new(served);
        game = new(.05, server: content.Url, web: web.Url);
        game.World.Passed += table.Pass;
        game.World.World.Part<Drawing>().Use(device);
    }

    public void Dispose()
    {
        game.Dispose();
        foreach (var server in new IDisposable[] { bottles, trap, table, content, web }) server.Dispose();
        Directory.Delete(served, recursive: true);
    }

    [Fact]
    public void Evening_after_evening_everything_stays_as_large_and_as_quick()
    {
        var weights = new List<Weight>();
        for (int evening = 0; evening < FewestEvenings || Time.Game < Minutes * 60; evening++)
        {
            PlayTheTutorial();
            LogIn();
            LookAround();
            PlayATrial(trials[evening % trials.Length]);
            LowerTheTrap();
            OpenBottles();
            Hunt();
            Play(9);                                            // until the scene has cleaned up after the last one
            game.Until(() => AssetBundleCatalogMgr.Need().HasFetchedAhead, "what is fetched ahead");
            weights.Add(Weigh());
            if (IsLong) File.AppendAllText(Path.Combine(AppContext.BaseDirectory, "endurance.txt"), $"{Time.Game / 60:0} min: {weights[^1]}{More(weights[0], weights[^1])}\n");
            game.Tap("LobbyPanel", "Back");
        }
        var (early, late) = (weights[1], weights[^1]);
        string both = $"{early}\n{late}";
        Assert.True(More(early, late) == "", More(early, late));
        Assert.True(late.Device < early.Device * 1.2, both);
        Assert.True(late.Megabytes < early.Megabytes + 25, both);           // a boss's music alone takes twelve, and is kept for the next
        Assert.True(late.LuaKilobytes < early.LuaKilobytes + 100, both);
        if (IsLong) Assert.True(late.Frame < early.Frame * 1.5, both);
    }

    static string More(Weight early, Weight late) => string.Concat(late.Things.Where(thing => thing.Value > early.Things.GetValueOrDefault(thing.Key))
        .Select(thing => $", {thing.Key} {early.Things.GetValueOrDefault(thing.Key)} → {thing.Value}"));

    // ---- an evening

    void PlayTheTutorial()
    {
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        game.World.Run(1);
        game.Tap("LoginPanel", "Guide");
        game.Until(() => GamePlayerManager.Get()?.GetSelfCharacter() != null && !UILoadingWindow.Need().IsVisible(), "the tutorial");
        Play(1);
        game.Tap("UIBattleWindow", "Auto");
        if (IsLong) game.World.Until(() => game.Shows("UIAlertWindow"), "its end", 120);
        else Play(5);
        bool goesOn = IsLong && RealGame.Ask("LoginPanel.IsGuest()") is true;              // a newcomer, straight to the pier
        Leave(goesOn ? "LobbyPanel" : "LoginPanel");
        if (!goesOn) return;
        game.Tap("LobbyPanel", "Back");
        Arrive("LoginPanel");
    }

    void LogIn()
    {
        LuaManager.Need().LuaEnv.Run("Windows.Get(LoginPanel).m_comps.Account.text = '阿海'", "test");
        Unhurried(() =>
        {
            FirstRunTests.LogIn(game);
            TableTests.HearWhatHeOwns(game);
        });
    }

    /// Else the web service would seem to be silent for seconds.
    void Unhurried(Action talk)
    {
        double former = game.World.FrameLength;
        game.World.FrameLength = .005;
        talk();
        game.World.FrameLength = former;
    }

    void LookAround()
    {
        foreach (var (button, window, close) in windows)
        {
            game.Tap("LobbyPanel", button);
            game.Until(() => game.Shows(window), window);
            Play(1);
            game.Tap(window, close);
            game.Until(() => !game.Shows(window), window + " to close");
            Play(1);
        }
        int gems = bank.Of(ZERER_GlobalData.m_iUserId).Gems;
        game.Tap("LobbyPanel", "MoreGems");
        Play(.5);
        Unhurried(() =>
        {
            CampTests.TapCell(game, "UIShopWindow", "一堆宝石", "Buy");
            game.Until(() => game.Shows("UIPayWindow"), "the code");
            game.Until(() => !game.Shows("UIPayWindow") && GDUtil.myPlayerNode!.GetCurGemNum() > gems, "the gems");
        });
        Play(.5);
        game.Tap("UIShopWindow", "Close");
        Play(1);
    }

    void PlayATrial(string which)
    {
        game.Tap("LobbyPanel", "Tasks");
        Play(1);
        game.Tap("UITrialWindow", which);
        game.Until(() => GamePlayerManager.Get()?.GetSelfCharacter() != null && !UILoadingWindow.Need().IsVisible(), which);
        Play(1);
        if (!GDUtil.myPlayerNode!.m_bAutoFight) game.Tap("UIBattleWindow", "Auto");
        if (IsLong) game.World.Until(() => game.Shows("UIAlertWindow"), "its end", 300);
        else Play(5);
        Leave("LobbyPanel");
    }

    /// By the battle's own end, or in the middle of it.
    void Leave(string to)
    {
        if (!game.Shows("UIAlertWindow"))
        {
            game.Until(() =>
            {
                game.Tap("UIBattleWindow", "Back");                 // the first press may only end a lesson
                Play(.5);
                return game.Shows("UIAlertWindow");
            }, "the question");
            Play(1);
            game.Tap("UIAlertWindow", "Confirm");
        }
        else
        {
            Play(1);
            game.Tap("UIAlertWindow", "Close");
        }
        Arrive(to);
    }

    void Arrive(string panel)
    {
        game.Until(() => game.Shows(panel) && !UILoadingWindow.Need().IsVisible(), panel);
        Unhurried(() => TableTests.HearWhatHeOwns(game));
        Play(1);
    }

    void LowerTheTrap()
    {
        ZERER_Config.Need().gameServerPortList.values.Find(row => row.roomId == 262)!.port = (uint)trap.Port;
        CascadeCourseTests.HavePlayed(3);
        game.Tap("LobbyPanel", "Trap");
        game.Until(() => ZERER_GlobalData.IsMOXA() && MOXA_GameView.GetInstance() is { gameObject.ActiveInHierarchy: true }, "the trap");
        double end = Time.Game + (IsLong ? 60 : 8);
        game.Until(() =>
        {
            if (!ZERER_GlobalData.IsMOXA() || MOXA_GameView.GetInstance() is not { } view) return game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible();
            var asking = CascadeCourseTests.Box != null ? CascadeCourseTests.Box.m_btnOk : CascadeCourseTests.Asking();
            if (Time.Game > end && asking == view.btn_start) asking = view.btn_quit;
            if (asking != null) CascadeCourseTests.Tap(game, asking);
            Play(.5);
            return false;
        }, "the lobby");
        Arrive("LobbyPanel");
    }

    void OpenBottles()
    {
        (ZERER_GlobalData.m_szIp, ZERER_GlobalData.m_iPort) = ("127.0.0.1", (uint)bottles.Port);
        WEKO_UILoadRoot.GetInstance()!.Show();
        game.Until(() => game.Shows("WEKO_GameWindow"), "the bottles");
        bottles.Announce("恭喜阿潮");
        Play(5);
        game.Tap("WEKO_GameWindow", "Close");
        Arrive("LobbyPanel");
    }

    void Hunt()
    {
        ZERER_Config.Need().gameServerPortList.values[0].port = (uint)table.Port;
        // As if the content server had got newer packages: from the table he comes to the lobby by way of the login, which fetches them.
        foreach (string file in Directory.GetFiles(Path.Combine(Folders.Persistent, "___Cache"))) File.Delete(file);
        TableTests.SitDown(game);
        game.Tap("UIBattleWindow", "Auto");
        Play(IsLong ? 300 : 10);
        int seat = GDUtil.myPlay.m_iTableNumExtra;
        table.Restart();
        game.Until(() => table.Battle.GoldOf(seat) == null, "the loss");
        game.Until(() => table.Battle.GoldOf(seat) != null, "his seat");
        Play(IsLong ? 300 : 10);
        int asked = content.Requests.Count;
        Leave("LobbyPanel");
        Assert.Contains(content.Requests.Skip(asked), path => path.Contains("/lobby"));
    }

    /// No faster than the servers can answer; every frame is timed.
    void Play(double seconds)
    {
        const double Speed = 20;
        var watch = Stopwatch.StartNew();
        for (double began = Time.Game; Time.Game < began + seconds;)
        {
            long start = Stopwatch.GetTimestamp();
            game.World.Frame();
            frames.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            if ((Time.Game - began) / Speed - watch.Elapsed.TotalSeconds is > .001 and var ahead) Thread.Sleep(TimeSpan.FromSeconds(ahead));
        }
    }

    // ---- the scales

    /// `Things` are the scene's, by their kinds, and what else is counted; `Device` is what textures and meshes hold of it.
    sealed record Weight(Dictionary<string, int> Things, int Device, double Megabytes, double LuaKilobytes, double Frame, double LongestFrame, double ProcessMegabytes, int Threads, int Sockets)
    {
        public override string ToString() => string.Create(CultureInfo.InvariantCulture,
            $"{Megabytes:0.0} of {ProcessMegabytes:0} MB, Lua {LuaKilobytes:0} KB, device {Device}, {Threads} threads, {Sockets} sockets, a frame {Frame:0.00} ms, the longest {LongestFrame:0}");
    }

    Weight Weigh()
    {
        Assert.DoesNotContain(game.World.LogEntries, entry => entry.Kind == LogKind.Exception);
        game.Settle();
        var world = game.World.World;
        var things = world.FindComponents<Component>(true).CountBy(component => component.GetType().Name).ToDictionary();
        things["routines"] = world.Part<Routines>().Count;
        things["tweens"] = world.Part<Tweens>().Count;
        things["timers"] = TimerManager.Need().GetAllEventID().Length;
        things["connections"] = DispatcherUtil.GetSocketDispatcherCount();
        AssetBundleCatalogMgr.Need().ReleaseUnused();           // what was fetched ahead is open until then, and how much that is by now is chance
        things["packages"] = AssetBundleCatalogMgr.Need().mInfoList.Count(package => package.assetBundle is not null);
        frames.Sort();
        var (middle, longest) = (frames[frames.Count / 2], frames[^1]);
        frames.Clear();
        using var process = Process.GetCurrentProcess();
        int sockets = OperatingSystem.IsLinux() ? Directory.GetFiles("/proc/self/fd").Count(file => new FileInfo(file).LinkTarget?.StartsWith("socket:", StringComparison.Ordinal) == true) : 0;
        return new(things, device.Living, GC.GetTotalMemory(true) / 1e6, Convert.ToDouble(RealGame.Ask("collectgarbage('count')")), middle, longest, process.WorkingSet64 / 1e6, process.Threads.Count, sockets);
    }
}
