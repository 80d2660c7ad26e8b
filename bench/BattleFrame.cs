using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Bench;

/// A whole hunt as it is played: the tutorial's beach with a hundred monsters on it and ten hunters who shoot. Once without a
/// window, then drawn, against the bare device making the calls of one of its frames again.
/// The client thread's own time counts: others on the machine don't change it.
sealed partial class BattleFrame : IBench
{
    const int Monsters = 100, Seats = 10, FrameRate = 60, Warming = 60, Seconds = 10;
    static readonly int[] kinds = [3001, 3002, 3025];

    sealed class EvenClock : Clock
    {
        double now;
        public override double Real => now;
        public void Advance() => now += 1.0 / FrameRate;
    }

    EvenClock clock = null!;
    int frames, mostShots, mostDrops;
    World world = null!;

    public void Run()
    {
        Measure.Title("A full battle");
        if (!Directory.Exists("desktop/bin/play"))
        {
            Console.WriteLine("run ./play first, and this from the project's folder");
            return;
        }
        In(new HeadlessDisplay(), Logic);
        In(new SdlWindow("bench", 1280, 720, "offscreen"), Drawn);
    }

    void In(Display display, Action measure)
    {
        Statics.Reset();
        (clock, frames, mostShots, mostDrops) = (new(), 0, 0, 0);
        Folders.Data = Path.GetFullPath("desktop/bin/play");
        var user = Directory.CreateTempSubdirectory("bench");
        Folders.Persistent = user.FullName;
        Log.Echo = false;
        using (world = new World(display, clock))
        {
            Begin();
            measure();
        }
        Folders.Reset();
        user.Delete(recursive: true);
    }

    void Begin()
    {
        Game.Start();
        Until(() => LevelStartor.Get()?.domain == LevelStartor.EDomain.Login && UIManager.Get()?.FindWindow("LoginPanel") != null);
        LorqRpgConnect.ROOM_TYPE = 84;
        ResLoader.LoadBattleGuide();
        Until(() => GameMonsterManager.Get()?.monsterCount > 0);
        // What is seen for the first time is read then; a second wave finds it all.
        Arrive(1000);
        Run(8);
        foreach (var monster in Field.m_lisMonsters) monster.ChangeStatus(ZERER_BaseMonster.MonsterStatusEnum.DESTROY);
        Run(1);
        Arrive(2000);
        var arrival = Run(2);
        if (!world.Display.HasGl) Print($"{Field.monsterCount} monsters arrive in 2 s, the longest frame", arrival[^1], .033);
        GDUtil.myPlayerNode!.m_iCurGoldNum = 1_000_000_000;
        for (int seat = 1; seat < Seats; seat++) SitDown(seat);
        Run(1);
        for (int seat = 1; seat < Seats; seat++) Players.OnMove(seat, 1, new(seat * 3 - 15, 0, 0), new(seat * 3 - 15, 0, 0));
        // What runs often is compiled anew, on another thread: until then everything takes four times as long.
        for (int second = world.Display.HasGl ? Warming - 5 : 0; second < Warming; second++)
        {
            Run(1);
            Thread.Sleep(50);
        }
    }

    void Logic()
    {
        long garbage = GC.GetAllocatedBytesForCurrentThread();
        var battle = Run(Seconds);
        garbage = GC.GetAllocatedBytesForCurrentThread() - garbage;
        Print($"battle frame: {Crowd}", battle[battle.Length / 2], .0025);
        Print("the longest of a hundred", battle[battle.Length * 99 / 100], .008);
        Console.WriteLine($"{garbage / battle.Length / 1024.0:0.0} KB of garbage a frame");
    }

    string Crowd => $"{Field.monsterCount} monsters, {Field.m_lisMonsters.Count(monster => monster.IsModelVisible())} seen, {Players.m_lisCharacters.Count} hunters, {mostShots} shots, {mostDrops} drops";

    void Drawn()
    {
        var drawing = world.Part<Drawing>();
        var gpu = new GlGpu(world.Display.GlProc);
        drawing.Use(gpu);
        Frames(20);
        var replaying = new ReplayingGpu(gpu);
        drawing.Use(replaying);
        Frames(1);
        replaying.Begin();
        Frames(1);
        drawing.Use(gpu);
        var (ours, bare) = (new List<double>(), new List<double>());
        var (wall, bareWall) = (new List<double>(), new List<double>());
        for (int i = 0; i < 200; i++)
        {
            Time(() => Frames(1), ours, wall);
            Time(() =>
            {
                replaying.Replay();
                world.Display.Present();
            }, bare, bareWall);
        }
        Print($"battle drawn: {Crowd}", Middle(ours), Middle(bare) * 1.5);
        Print("  the bare device", Middle(bare), Middle(bare));
        Print("  by the clock", Middle(wall), .033);
        Print("  the bare device by the clock", Middle(bareWall), Middle(bareWall));
        using var process = Process.GetCurrentProcess();
        var before = process.TotalProcessorTime;
        Frames(100);
        process.Refresh();
        Print($"  on all {Environment.ProcessorCount} processors together", (process.TotalProcessorTime - before).TotalSeconds / 100, .033 * Environment.ProcessorCount);

        static double Middle(List<double> times) => times.Order().ElementAt(times.Count / 2);

        static void Time(Action work, List<double> own, List<double> wall)
        {
            var (thread, clock) = (ThreadSeconds(), Stopwatch.GetTimestamp());
            work();
            own.Add(ThreadSeconds() - thread);
            wall.Add(Stopwatch.GetElapsedTime(clock).TotalSeconds);
        }
    }

    static GameMonsterManager Field => GameMonsterManager.Get()!;
    static GamePlayerManager Players => GamePlayerManager.Get()!;

    static void SitDown(int seat)
    {
        var node = new ZERER_GamePlayerNode { m_iUserID = 100 + seat, m_iTableNumExtra = seat };
        node.m_userRole.usRoleID = 1;
        node.m_equipmentWeapons.AddRange(GDUtil.myPlayerNode!.m_equipmentWeapons);
        GDUtil.tableItem.m_ArrSPlayers[seat] = node;
        Players.AddCharacterGeneralInfo(new() { m_iPos = seat, m_iVirtualPos = 1, m_iRoleId = 1, m_iRoleLevel = 1, m_iBlood = 100, m_iMaxBlood = 100, m_iUserId = 100 + seat });
    }

    void Arrive(uint firstId)
    {
        for (int i = 0; i < Monsters; i++)
            Field.AddMonsterGeneralInfo(new()
            {
                m_iMainId = firstId + (uint)i, m_iType = kinds[i % kinds.Length], m_iNowHp = 1_000_000, m_iMaxHp = 1_000_000,
                m_fX = i % 10 * 4 - 18, m_fZ = i / 10 * 3 - 24, m_iInitStatus = EMonsterInitStatus.Idle,
            });
    }

    /// Every half second a tenth of the monsters sets out. Answers the frames' times, the longest last.
    double[] Run(int seconds) => Frames(seconds * FrameRate);

    double[] Frames(int count)
    {
        var times = new double[count];
        for (int i = 0; i < times.Length; i++, frames++)
        {
            if (frames % 30 == 0) Order(frames / 30);
            if (frames % 8 == 0) Shoot(frames / 8);
            clock.Advance();
            double before = ThreadSeconds();
            world.Frame();
            times[i] = ThreadSeconds() - before;
        }
        Array.Sort(times);
        return times;
    }

    void Order(int turn)
    {
        var monsters = Field.m_lisMonsters;
        for (int i = turn % 10; i < monsters.Count; i += 10) monsters[i].DoPatrol(new(world.Random.Range(-20f, 20f), 0, world.Random.Range(-24f, 6f)));
        if (monsters.Count == 0) return;
        if (monsters.Find(monster => monster.m_iType == kinds[^1]) is { } crab) Players.GetSelfCharacter()?.AttackMonster(crab);     // the tutorial's script knows no others
    }

    /// And each hunter is paid for something.
    void Shoot(int turn)
    {
        if (Field.m_lisMonsters is not { Count: > 0 and var count } monsters) return;
        for (int seat = 1; seat < Seats; seat++)
        {
            if (Players.GetCharacterByPos(seat) is null) continue;
            var monster = monsters[(seat * 7 + turn / 5) % count];
            Players.OnShot(seat, 1, monster);
            GamePropManager.Get()?.AddDropColdEff(seat, monster.m_iType, 0, 20, 1, true, false, monster.GetBodyPos(), false);
        }
        (mostShots, mostDrops) = (Math.Max(mostShots, GameShotManager.Get()!.shotCount), Math.Max(mostDrops, GamePropManager.Get()!.propCount));
    }

    /// Packages are read on other threads, so real time has to pass, too.
    void Until(Func<bool> holds)
    {
        for (var watch = Stopwatch.StartNew(); !holds(); Thread.Sleep(1))
        {
            if (watch.Elapsed.TotalSeconds > 60) throw new TimeoutException("The battle did not begin");
            clock.Advance();
            world.Frame();
        }
    }

    static void Print(string what, double seconds, double aim) => Console.WriteLine($"{what,-58}{seconds * 1e3,9:0.00} ms{aim * 1e3,9:0.0} ms{seconds / aim,7:0.00}x");

    // ---- the processor time of this thread

    internal static double ThreadSeconds()
    {
        if (!OperatingSystem.IsLinux()) return Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;
        ReadClock(3, out var time);
        return time.Seconds + time.Nanoseconds * 1e-9;
    }

    struct TimeSpec
    {
        public nint Seconds, Nanoseconds;
    }

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int ReadClock(int clock, out TimeSpec time);
}
