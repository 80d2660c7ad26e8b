namespace Tests;

/// The cascade's grid, wall and beam with the machine that plays rounds on them, and nothing else of the mini-game.
sealed class CascadeScene : MOXA_IStLogicListener, IDisposable
{
    public CascadeScene(double frame = 1 / 60.0)
    {
        World = new(frame);
        World.BareScene();
        new GameObject("Tools").AddComponent<MOXA_Tools>();
        Root = new GameObject("View");
        Grid = new GameObject("wdt_stone", Root.transform).AddComponent<MOXA_WdtStone>();
        var ores = new GameObject("wdt_ore", Root.transform);
        GameObject Ore() => new("ore", ores.transform);
        Wall = ores.AddComponent<MOXA_WdtOre>(w => (w.org1_temp, w.org2_temp) = (Ore(), Ore()));
        var bar = new GameObject("wdt_FreeSpins", Root.transform);
        Bar = bar.AddComponent<MOXA_FreeSpins>(b => b.items = [.. Enumerable.Range(0, 8).Select(_ => new GameObject("item", bar.transform).AddComponent<MOXA_FreeSpinItem>())]);
        Node = new();
        foreach (var table in Node.m_lineWinTime)
        {
            (table.cLineMin, table.cLineMax) = (4, 16);
            for (int i = 0; i < table.iLineWinTime.Length; i++) table.iLineWinTime[i] = i / 6 * 20;     // ten stones are a big cluster
        }
        Logic = Root.AddComponent<MOXA_StoneLogic>();
        Logic.Init(Grid, Wall, Bar);
        Logic.SetListener(this);
    }

    public TestWorld World { get; }
    public GameObject Root { get; }
    public MOXA_WdtStone Grid { get; }
    public MOXA_WdtOre Wall { get; }
    public MOXA_FreeSpins Bar { get; }
    public MOXA_StoneLogic Logic { get; }
    public MOXA_GamePlayerNode Node { get; }

    public List<(int Type, int Size)> Clusters { get; } = [];
    public int Kills { get; private set; }
    public string End { get; private set; } = "";

    /// Up to its end, or to where the stones ran out.
    public void Play(IEnumerable<byte> codes)
    {
        Clusters.Clear();
        (Kills, End) = (0, "");
        Logic.StartPlay([.. codes]);
        for (int frames = 0; End == ""; World.Frame())
        {
            if (World.LogEntries.Any(e => e.Message == "MOXA_GameGlobalParams:SmallGameQuit")) End = "ran out";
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

    public void Dispose() => World.Dispose();
}
