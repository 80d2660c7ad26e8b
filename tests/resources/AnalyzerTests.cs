namespace Tests;

public class AnalyzerTests
{
    static string[] Table(string kind) => File.ReadAllLines($"{Folders.Persistent}/checkasset/{kind}_{ResLoader.loadingSceneName}.txt");

    [Fact]
    public void A_script_that_sets_it_gets_both_tables_of_a_hunt()
    {
        using var game = new RealGame();
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        LuaManager.Need().LuaEnv.Run("Client.ResLoader.s_ParticleAnalyzer = Client.ResParticleAnalyzer()", "test");
        game.Tap("LoginPanel", "Guide");
        game.Until(() => GameMonsterManager.Get()?.m_lisMonsters.Count > 0, "a monster");
        game.World.Run(2);
        LuaManager.Need().LuaEnv.Run("Client.ResLoader.SaveParticleAnalyzer()", "test");

        string[] particles = Table("particle"), skins = Table("skin");
        Assert.Equal(("Name\tParticleCount\tInstanceCount", "Name\tSkinCount\tBoneCount"), (particles[0], skins[0]));
        foreach (var (table, column) in new[] { (particles, 1), (skins, 2) })
        {
            int[] counts = [.. table.Skip(1).Select(line => int.Parse(line.Split('\t')[column]))];
            Assert.NotEmpty(counts);
            Assert.All(counts, count => Assert.True(count > 0));
            Assert.Equal(counts.OrderDescending(), counts);
        }
        Assert.Equal("", game.Errors);
    }

    [Fact]
    public void Templates_are_known_by_name_and_told_once_that_they_lie_too_high()
    {
        using var world = new TestWorld();
        var analyzer = ResLoader.s_ParticleAnalyzer = new();
        GameObject Template(string name, int order)
        {
            var template = new GameObject(name);
            template.AddComponent<SortingGroup>(group => group.sortingOrder = order);
            new GameObject("spark", template.transform).AddComponent<ParticleSystem>();
            template.transform.GetChild(0).gameObject.SetActive(false);
            return template;
        }

        GameObject high = Template("high", 501), fine = Template("fine", 500);
        for (int i = 0; i < 3; i++) ResLoader.Instantiate(high, null);
        ResLoader.Instantiate(fine, null);
        Assert.Equal(["Error: Prefab sorting order too high:high"], world.Complaints.Select(c => c.Split('\n')[0]));
        Assert.Equal((1, 3, 4), (analyzer.mInfoList["high"].particleCount, analyzer.mInfoList["high"].instanceCount, analyzer.instanceList.Count));
        ResLoader.ClearAnalyzeInstance();
        Assert.Empty(analyzer.instanceList);

        world.ForgetLog();
        analyzer.RecordMemory("first");
        analyzer.mMemInfoList[0].mono -= 2048L << 20;
        analyzer.RecordMemoryPrefabInstance(high);
        string[] said = [.. world.LogEntries.Select(e => e.Message)];
        Assert.EndsWith("\tgpuInc=0\theapInc=0\tmonoInc=0", said[0]);
        Assert.Contains("info=[PrefabInstance]high\t", said[1]);
        Assert.True(double.Parse(said[1].Split("monoInc=")[1], System.Globalization.CultureInfo.InvariantCulture) > 1000 << 10);
    }
}
