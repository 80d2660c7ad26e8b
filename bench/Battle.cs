using System.Diagnostics;

namespace Bench;

/// A whole hunt as it is played: the tutorial's beach with monsters on it and ten hunters who shoot.
sealed class Battle : IDisposable
{
    const int Seats = 10, FrameRate = 60;
    static readonly int[] kinds = [3001, 3002, 3025];

    readonly EvenClock clock = new();
    readonly BenchFolders folders = new();
    readonly int monsters;
    int frames, mostShots, mostDrops;

    public Battle(Display display, int monsters)
    {
        this.monsters = monsters;
        World = new World(display, clock);
        World.Part<Drawing>().Recording = false;            // nobody writes draw calls down while he plays
        Game.Start();
        Until(() => LevelStartor.Get()?.domain == LevelStartor.EDomain.Login && UIManager.Get()?.FindWindow("LoginPanel") != null);
        ZERER_GlobalData.newPlayerScenes = LorqRpgConnect.ROOM_TYPE = 84;
        ResLoader.LoadBattleGuide();
        Until(() => GameMonsterManager.Get()?.monsterCount > 0);
        // The tutorial's server knows its own monsters only; a hit on any other would end in a logged error, which takes longer than the frame.
        var known = LevelStartor.Need().GetComponent<BattleGuideGameMain>()!.guideMonsterIndexDic;
        foreach (int kind in kinds) known.TryAdd(kind, 0);
        // What is seen for the first time is read then; a second wave finds it all.
        Arrive(1000);
        RunUntil(() => Field.monsterCount >= monsters);
        Run(1);
        foreach (var monster in Field.m_lisMonsters) monster.ChangeStatus(ZERER_BaseMonster.MonsterStatusEnum.DESTROY);
        RunUntil(() => Field.monsterCount == 0);
        Arrive(2000);
        LongestArrival = RunUntil(() => Field.monsterCount >= monsters);
        GDUtil.myPlayerNode!.m_iCurGoldNum = 1_000_000_000;
        for (int seat = 1; seat < Seats; seat++) SitDown(seat);
        Run(1);
        for (int seat = 1; seat < Seats; seat++) Players.OnMove(seat, 1, new(seat * 3 - 15, 0, 0), new(seat * 3 - 15, 0, 0));
    }

    public World World { get; }

    /// Of the frames in which all monsters arrived.
    public double LongestArrival { get; }

    public string Crowd => $"{Field.monsterCount} monsters, {Field.m_lisMonsters.Count(monster => monster.IsModelVisible())} seen, {Players.m_lisCharacters.Count} hunters, {mostShots} shots, {mostDrops} drops";

    static GameMonsterManager Field => GameMonsterManager.Get()!;
    static GamePlayerManager Players => GamePlayerManager.Get()!;

    /// What runs often is compiled anew, on another thread: until then everything takes four times as long.
    public void Warm(int seconds)
    {
        for (; seconds > 0; seconds--)
        {
            Run(1);
            Thread.Sleep(50);
        }
    }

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
        for (int i = 0; i < monsters; i++)
            Field.AddMonsterGeneralInfo(new()
            {
                m_iMainId = firstId + (uint)i, m_iType = kinds[i % kinds.Length], m_iNowHp = 1_000_000, m_iMaxHp = 1_000_000,
                m_fX = i % 10 * 4 - 18, m_fZ = i / 10 % 10 * 3 - 24, m_iInitStatus = EMonsterInitStatus.Idle,
            });
    }

    /// Every half second a tenth of the monsters sets out. Answers the frames' times, the longest last.
    public double[] Run(int seconds) => Frames(seconds * FrameRate);

    /// Answers how long the longest frame took until then.
    double RunUntil(Func<bool> holds)
    {
        double longest = 0;
        for (int most = monsters * 60; !holds(); most--) longest = most > 0 ? Math.Max(longest, Frames(1)[0]) : throw new TimeoutException($"{Field.monsterCount} of {monsters} monsters are there");
        return longest;
    }

    public double[] Frames(int count)
    {
        var times = new double[count];
        for (int i = 0; i < times.Length; i++, frames++)
        {
            if (frames % 30 == 0) Order(frames / 30);
            if (frames % 8 == 0) Shoot(frames / 8);
            clock.Advance();
            double before = Spent.Here;
            World.Frame();
            times[i] = Spent.Here - before;
        }
        Array.Sort(times);
        return times;
    }

    void Order(int turn)
    {
        var monsters = Field.m_lisMonsters;
        for (int i = turn % 10; i < monsters.Count; i += 10) monsters[i].DoPatrol(new(World.Random.Range(-20f, 20f), 0, World.Random.Range(-24f, 6f)));
        if (monsters.Count > 0) Players.GetSelfCharacter()?.AttackMonster(monsters[0]);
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
            World.Frame();
        }
    }

    public void Dispose()
    {
        World.Dispose();
        folders.Dispose();
    }
}
