[assembly: CollectionBehavior(DisableTestParallelization = true)]

namespace Tests;

/// The client without a window, frame by frame, with the clock in the test's hand and every static as at the start.
sealed class TestWorld : IDisposable
{
    readonly List<LogEntry> entries = [];
    readonly string folder = Directory.CreateTempSubdirectory("hunt").FullName;

    /// No midnight falls into a run: with the new day comes a present, and it would cover what is to be tapped.
    static TestWorld()
    {
        int today = Peers.BattleServer.Today;
        Peers.BattleServer.Calendar = () => today;
    }

    public TestWorld(double frame = 1 / 60.0, Display? display = null)
    {
        if (World.Exists) World.Current.Dispose();              // a test's class may have one, too; its objects must not live on in this
        Statics.Reset();
        Device.NetworkProbe = static () => true;                // the tester's own may be down
        Folders.Persistent = folder;
        FrameLength = frame;
        Clock = new HandClock();
        Log.Echo = false;
        World = new World(display ?? new HeadlessDisplay(), Clock);
        Log.Received += entries.Add;
        World.Random.Seed(1);
    }

    public World World { get; }
    public HandClock Clock { get; }

    /// Seconds that each frame lasts.
    public double FrameLength { get; set; }

    /// For a server whose time goes with the frames, however busy the machine is.
    public event Action<double>? Passed;

    public IReadOnlyList<LogEntry> LogEntries => entries;

    /// For tests that weigh the memory.
    public void ForgetLog() => entries.Clear();

    /// What the log holds that should not be there. That there is neither a server nor a shipped file is no matter here, nor that
    /// a busy machine answers later than fast time allows.
    public IEnumerable<string> Complaints => from e in entries
                                             where e.Kind != LogKind.Log && !e.Message.StartsWith("SyncHttp error:", StringComparison.Ordinal) && e.Message != "download video catalog failed"
                                                   && !e.Message.StartsWith("retry start:", StringComparison.Ordinal)
                                             select $"{e.Kind}: {e.Message}\n{e.Stack}";

    /// A scene with its managers and nothing else. What it misses, with no content behind it, is forgotten.
    public LevelStartor BareScene(LevelStartor.EDomain domain = LevelStartor.EDomain.Splash)
    {
        int before = entries.Count;
        AppSetting.mClientSetting ??= new ConfigClientSetting();
        var scene = new GameObject("LevelStartor").AddComponent<LevelStartor>(s => s.domain = domain);
        entries.RemoveRange(before, entries.Count - before);
        return scene;
    }

    public void Frame(double? seconds = null)
    {
        // Where the world is older than the test, the runner's context lies over its own; it would wait for ever for what comes after the
        // last frame.
        SynchronizationContext.SetSynchronizationContext(World.MainThread);
        Clock.Advance(seconds ?? FrameLength);
        World.Frame();
        Passed?.Invoke(seconds ?? FrameLength);
    }

    public void Frames(int count)
    {
        for (int i = 0; i < count; i++) Frame();
    }

    public void Run(double seconds)
    {
        for (double end = Time.Frame + seconds - 1e-9; Time.Frame < end;) Frame();
    }

    /// Frames until it holds; real time passes too, so that other threads get their turn. A busy machine has longer: it may make as
    /// many frames as an idle one makes at the least.
    public void Until(Func<bool> holds, string what = "it", int seconds = 20)
    {
        const int FramesEachSecond = 50;
        int frames = 0;
        for (long end = Environment.TickCount64 + seconds * 1000L; !holds(); Thread.Sleep(1))
        {
            if (frames++ > seconds * FramesEachSecond && Environment.TickCount64 > end) throw new TimeoutException($"Waited {seconds} s for {what}.{Seen(what)} The log says: {string.Join('\n', Complaints)}");
            Frame();
        }
    }

    /// For a test that gives up: where a picture lies of what the player sees. Nothing where there is nothing to see, or no way to draw it.
    public string Seen(string what)
    {
        if (World.Part<Drawing>().Cameras.Count == 0) return "";
        try
        {
            (World.Display as HeadlessDisplay)?.Draw();
            World.Frame();
            if (World.Part<Drawing>().ReadScreen() is not { } picture) return "";
            string file = Path.Combine(AppContext.BaseDirectory, "given-up", $"{DateTime.Now:HHmmss} {string.Concat(what.Split(Path.GetInvalidFileNameChars()))}.png");
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            File.WriteAllBytes(file, picture.ToPng());
            return $" The player sees {file}.";
        }
        catch (Exception) { return ""; }                        // whatever it was, what the test waited for matters
    }

    /// Frames until the task is done, then its result; a plain `await` would wait for a frame that nobody runs.
    public T Wait<T>(Task<T> task)
    {
        Until(() => task.IsCompleted, "a task");
        return task.GetAwaiter().GetResult();
    }

    public void Wait(Task task)
    {
        Until(() => task.IsCompleted, "a task");
        task.GetAwaiter().GetResult();
    }

    public void Dispose()
    {
        DispatcherUtil.DestroyAll();                            // or the next one hears that their servers have gone
        World.Dispose();
        Folders.Reset();
        Directory.Delete(folder, recursive: true);
    }
}

sealed class HandClock : Clock
{
    double now;
    DateTime wall = new(2030, 1, 1, 12, 0, 0, DateTimeKind.Utc);

    public override double Real => now;
    public override DateTime UtcNow => wall;

    public void Advance(double seconds)
    {
        now += seconds;
        wall = wall.AddSeconds(seconds);
    }

    public void SetWall(DateTime utc) => wall = utc;
}
