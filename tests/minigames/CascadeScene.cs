namespace Tests;

/// The cascade's grid, wall and beam with the machine that plays rounds on them, and nothing else of the mini-game.
sealed class CascadeScene : MOXA_IStLogicListener
{
    /// From bare objects, or with all that ships: `view` is the mini-game's panel.
    public CascadeScene(TestWorld world, GameObject? view = null)
    {
        World = world;
        Tools = new GameObject("Tools").AddComponent<MOXA_Tools>();
        Root = view != null ? view : Bare();
        if (Root.GetComponent<MOXA_GameView>() is { } panel) panel.Enabled = false;
        Grid = Root.GetComponentInChildren<MOXA_WdtStone>()!;
        Wall = Root.GetComponentInChildren<MOXA_WdtOre>()!;
        Bar = Root.GetComponentInChildren<MOXA_FreeSpins>()!;
        foreach (var table in Node.m_lineWinTime)
        {
            (table.cLineMin, table.cLineMax) = (4, 16);
            for (int i = 0; i < table.iLineWinTime.Length; i++) table.iLineWinTime[i] = i / 6 * 30;     // seven stones are a big cluster
        }
        Logic = Root.AddComponent<MOXA_StoneLogic>();
        Logic.Init(Grid, Wall, Bar);
        Logic.SetListener(this);
    }

    static GameObject Bare()
    {
        var view = new GameObject("View");
        new GameObject("wdt_stone", view.transform).AddComponent<MOXA_WdtStone>();
        var wall = new GameObject("wdt_ore", view.transform);
        wall.AddComponent<MOXA_WdtOre>(w => (w.org1_temp, w.org2_temp) = (new("ore", wall.transform), new("ore", wall.transform)));
        var bar = new GameObject("wdt_FreeSpins", view.transform);
        bar.AddComponent<MOXA_FreeSpins>(b => b.items = [.. Enumerable.Range(0, 8).Select(_ => new GameObject("item", bar.transform).AddComponent<MOXA_FreeSpinItem>())]);
        return view;
    }

    public TestWorld World { get; }
    public MOXA_Tools Tools { get; }
    public GameObject Root { get; }
    public MOXA_WdtStone Grid { get; }
    public MOXA_WdtOre Wall { get; }
    public MOXA_FreeSpins Bar { get; }
    public MOXA_StoneLogic Logic { get; }
    public MOXA_GamePlayerNode Node { get; } = new();

    public List<(int Type, int Size)> Clusters { get; } = [];
    public int Kills { get; private set; }
    public string End { get; private set; } = "";

    /// With anchors and wheels among them, and few enough types for long chains.
    public static byte[] Codes(Random random, int number = 400) => [.. Enumerable.Range(0, number).Select(_ => (byte)(random.Next(100) switch
    {
        < 3 => MOXA_Stone.STONE_KILL,
        3 => MOXA_Stone.STONE_FREE_SPIN,
        _ => random.Next(1, 6),
    }))];

    public void Start(IEnumerable<byte> codes)
    {
        Clusters.Clear();
        (Kills, End) = (0, "");
        Logic.StartPlay([.. codes]);
    }

    /// Up to its end, or to where the stones ran out.
    public void Play(IEnumerable<byte> codes)
    {
        World.ForgetLog();
        Start(codes);
        for (int frames = 0; End == ""; World.Frame())
        {
            if (World.LogEntries.Any(e => e.Message == "MOXA_GameGlobalParams:SmallGameQuit")) End = "out of stones";
            if (++frames > 100_000) throw new TimeoutException($"The round stands still in {Logic.GetState()}");
        }
    }

    public void CallBackDispeLine(int iStoneType, int iLineNum, int iCurDispeCnt)
    {
        Clusters.Add((iStoneType, iLineNum));
        Assert.Equal(Clusters.Count, iCurDispeCnt);
    }

    public void CallBackDispeKill(int iNum) => Kills += iNum;
    public void CallBackPlayEnd() => End = "over";
    public void CallBackPassLevel() => End = "level passed";
}
