namespace Tests;

public sealed class CascadeGridTests : IDisposable
{
    readonly TestWorld world = new();
    readonly CascadeScene scene;

    public CascadeGridTests()
    {
        world.BareScene();
        scene = new(world);
    }

    public void Dispose() => world.Dispose();

    MOXA_WdtStone Fill(int level, int minimum, string rows)
    {
        scene.Grid.ResetLevel(level, minimum);
        var codes = rows.Where(char.IsDigit).Select(c => (byte)(c - '0')).ToList();
        Assert.Equal(codes.Count, scene.Grid.FillStone(codes));
        scene.Grid.ResetStoneUIPos(false);
        scene.Grid.ResetTopStoneUIPos(false, 0);
        return scene.Grid;
    }

    string Rows(MOXA_WdtStone grid) => string.Concat(scene.Root.GetComponentsInChildren<MOXA_Stone>().OrderBy(s => s.transform.LocalPosition.Y)
        .ThenBy(s => s.transform.LocalPosition.X).Select(s => s.GetStoneType()));

    static string Cells(DispeLineDef cluster) => string.Join(' ', cluster.vcStones.Select(s => $"{s.m_iRow}{s.m_iCol}"));

    [Theory]
    [InlineData("4123 1112 3134 4243 5555", 4, "01 11 21 10 12")]               // a plus, from its lowest cell on
    [InlineData("1234 2143 3412 4321 1111", 2, "")]                             // corners don't join, and the row above is no part of it
    [InlineData("1112 3434 4343 3434 1111", 4, "")]
    [InlineData("1112 3434 4343 3222 1111", 3, "00 01 02|31 32 33")]
    public void Clusters_are_found_from_their_lowest_cells(string rows, int minimum, string found)
    {
        var clusters = new List<DispeLineDef>();
        Fill(1, minimum, rows).FindDispeLineAll(clusters);
        Assert.Equal(found, string.Join('|', clusters.Select(Cells)));
    }

    [Fact]
    public void Gaps_close_downwards_and_what_waits_above_follows()
    {
        var grid = Fill(1, 4, "1234 2341 3412 4123 5678");
        grid.RemoveStoneByIndex(0);                                             // the lowest of the first column
        grid.RemoveStoneByIndex(5);
        grid.RemoveStoneByIndex(9);                                             // two of the second
        grid.ResetPosAfterDispe();
        Assert.Equal((15, 17), (grid.GetStoneNum(false), grid.GetStoneNum(true)));
        grid.ResetStoneUIPos(false);
        Assert.Equal("2234 3141 4612 523" + "78", Rows(grid).Insert(4, " ").Insert(9, " ").Insert(14, " "));
        Assert.Equal(3, grid.FillStone([9, 9, 9, 9]));
        grid.CleanStone();
        Assert.Equal((0, 20), (grid.GetStoneNum(true), grid.GetFillNeedStoneNum(true)));
        Assert.Equal(-2, grid.FillStone([.. Enumerable.Repeat((byte)1, 18)]));
    }

    [Fact]
    public void A_stone_that_was_thrown_out_comes_back_unharmed()
    {
        world.FrameLength = .05;
        var grid = Fill(1, 4, "1234 2341 3412 4123 5678");
        world.Run(grid.CleanStoneAnim());
        grid.CleanStone();                                                      // before the last actions are through
        Assert.Equal(20, grid.FillStone([.. "12342341341241235678".Select(c => (byte)(c - '0'))]));
        float wait = grid.ResetStoneUIPos(true);
        world.Run(grid.ResetTopStoneUIPos(true, wait) + .3);
        Assert.Equal("12342341341241235678", Rows(grid));
        Assert.Equal(20, grid.GetStoneCacheNum());
        Assert.All(scene.Root.GetComponentsInChildren<MOXA_Stone>(), s => Assert.Equal(Vector3.One, s.transform.LocalScale));
    }

    [Fact]
    public void Ores_fall_level_by_level()
    {
        scene.Wall.ResetLevel(2, 3);
        Assert.Equal("0 3 15", Shown());
        Assert.Equal((1, 0, 0), (scene.Wall.KillOre(2), scene.Wall.KillOre(5), scene.Wall.KillOre(1)));
        Assert.Null(scene.Wall.GetWaitKillOre());
        scene.Wall.ResetLevel(4, 3);
        Assert.Equal("0 0 15", Shown());

        string Shown()
        {
            var ores = scene.Wall.GetComponentsInChildren<MOXA_Ore>();
            return string.Join(' ', new[] { MOXA_Ore.ORE_TYPE_ID.ORE_RIGHT, MOXA_Ore.ORE_TYPE_ID.ORE_LEFT, MOXA_Ore.ORE_TYPE_ID.ORE_BUTTOM }.Select(t => ores.Count(o => o.m_typeID == t)));
        }
    }
}
