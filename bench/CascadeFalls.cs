/*
 * Builds the cascade's panel once and times whole world frames on it, first with falling stones
 * and then with resting ones. Both rows share the one grid, and their order matters: the stones
 * that lie still are those that the falling row left behind. Each measured frame steps the clock
 * and then runs the world.
 */
namespace Bench;

/// The cascade's largest level with all that lies on its panel: 42 stones, 36 cells, 45 ores, and the controls around them.
sealed class CascadeFalls : IBench
{
    const int Controls = 50;

    readonly EvenClock clock = new();
    /// <summary>
    /// Filled in by Build, which must therefore run before either row is printed.
    /// </summary>
    MOXA_WdtStone grid = null!;

    public void Run()
    {
        Statics.Reset();
        Classes.Add(typeof(MOXA_Stone).Assembly);
        Log.Echo = false;
        using var world = new World(new HeadlessDisplay(), clock);
        Build();
        Measure.Title("The cascade, a whole frame with its canvas");
        new BenchRow("42 stones fall : 1 ms", Fall, .001).Print();
        new BenchRow("42 stones lie still : 0.02 ms", Lie, .00002).Print();
    }

    /// From above, again and again.
    Action Fall()
    {
        // A fixed seed, so that the same stones fall in each run of the bench.
        var random = new Random(1);
        int frame = 0;
        return () =>
        {
            // True in frames 0, 60, 120 and so on: each filling gets sixty frames to fall. The
            // cost of refilling is part of the row, spread over those frames.
            if (frame++ % 60 == 0)
            {
                grid.CleanStone();
                // The upper bound of Next is exclusive, so the stones are of kinds 1 to 5.
                grid.FillStone([.. Enumerable.Range(0, 42).Select(_ => (byte)random.Next(1, 6))]);
                // The inner call runs first, and its result is what the outer one starts from.
                grid.ResetTopStoneUIPos(true, grid.ResetStoneUIPos(true));
            }
            Frame();
        };
    }

    Action Lie()
    {
        // These frames are not measured. They give the last stones of the falling row time to
        // land; without them the row would count movement as rest.
        for (int i = 0; i < 300; i++) Frame();
        return Frame;
    }

    void Frame()
    {
        clock.Advance();
        World.Current.Frame();
    }

    /// <summary>
    /// The templates and the list that names them are put in place before the grid's component is
    /// added and its level set.
    /// </summary>
    void Build()
    {
        Template("stone", "depth=20", "\n  MOXA_Stone");
        Template("stone_bg", "depth=5");
        BuiltIn.Put("bundle_assets", "stone_prefab|stone|prefab|x/cascade\nstone_bg_prefab|stone_bg|prefab|x/cascade");
        AppSetting.mClientSetting = new() { isRelease = true };
        new GameObject("LevelStartor").AddComponent<LevelStartor>(s => s.domain = LevelStartor.EDomain.Splash);
        new GameObject("Eye") { Tag = "MainCamera" }.AddComponent<Camera>(c => (c.orthographic, c.orthographicSize) = (true, 360));
        var view = Rectangle("View", null);
        view.AddComponent<UIPanel>();
        grid = Rectangle("wdt_stone", view.transform).AddComponent<MOXA_WdtStone>();
        var wall = Rectangle("wdt_ore", view.transform);
        // Called twice below, so that the two templates are separate objects.
        GameObject Ore() => Picture("ore", wall.transform, 30);
        wall.AddComponent<MOXA_WdtOre>(w => (w.org1_temp, w.org2_temp) = (Ore(), Ore())).ResetLevel(1, 15);
        // Every fifth control is a text, so 50 make 10 texts and 40 pictures.
        for (int i = 0; i < Controls; i++)
            if (i % 5 == 0) Rectangle("text", view.transform).AddComponent<UILabel>(t => t.text = "12，8450");
            else Picture("control", view.transform, 32);
        grid.ResetLevel(3, 4);
    }

    /// <summary>
    /// Writes a prefab as text. What is passed as more follows right after the sprite's line, so it
    /// has to bring its own line break and indent, as the stone's script does.
    /// </summary>
    static void Template(string name, string sprite, string more = "") =>
        BuiltIn.Add($"cascade/{name}.prefab", $"object {name} layer=Widgets\n  RectTransform sizeDelta=70,70\n  UISprite {sprite}{more}\n");

    static GameObject Rectangle(string name, Transform? parent) => new(name, parent, new RectTransform()) { Layer = Layers.Number("Widgets") };

    static GameObject Picture(string name, Transform parent, int depth)
    {
        var go = Rectangle(name, parent);
        go.AddComponent<UISprite>(s => s.depth = depth);
        return go;
    }
}
