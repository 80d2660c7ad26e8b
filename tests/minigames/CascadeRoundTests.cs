namespace Tests;

public class CascadeRoundTests
{
    /// With anchors and wheels among them, and few enough types for long chains.
    static byte[] Codes(Random random, int types) => [.. Enumerable.Range(0, 400).Select(_ => (byte)(random.Next(100) switch
    {
        < 3 => MOXA_Stone.STONE_KILL,
        3 => MOXA_Stone.STONE_FREE_SPIN,
        _ => 1 + random.Next(types),
    }))];

    [Theory]
    [InlineData(20)]
    [InlineData(60)]
    [InlineData(144)]
    public void What_is_shown_is_what_was_reckoned(int framesASecond)
    {
        using var scene = new CascadeScene(1.0 / framesASecond);
        var random = new Random(framesASecond);
        for (int round = 0; round < 200; round++)
        {
            int level = 1 + round % 3;
            if (round % 10 == 0) scene.Logic.StartNewLv(level = 1 + round / 10 % 3, 5, 4);
            else level = scene.Grid.GetCurLevel();
            var codes = Codes(random, 5);
            var course = MOXA_StoneSimulation.Play(level, 4, codes);
            scene.World.ForgetLog();
            scene.Play(codes);
            Assert.Equal(course.clusters.Select(c => (c.type, c.size)), scene.Clusters);
            Assert.Equal((course.kills, course.used, course.ranOut), (scene.Kills, codes.Length - scene.Logic.m_vcStones.Count, scene.End == "ran out"));
            if (scene.End != "over") scene.Logic.StartNewLv(level, 5, 4);
        }
    }
}
