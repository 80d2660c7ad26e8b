namespace Tests.Battle;

public class BlowTests
{
    /// A strip and a ring: where a boss's blow reaches, and where it doesn't.
    [Theory]
    [InlineData(0, 0, 6.5f, true), InlineData(0, 0, 7.5f, false), InlineData(0, 1.5f, 0, true), InlineData(0, 2.5f, 0, false)]
    [InlineData(2, 0, 6, true), InlineData(2, 0, 3, false), InlineData(2, 5, 3, false), InlineData(2, 0, -6, false)]
    public void It_reaches_whom_its_area_holds(int kind, float x, float z, bool hit) =>
        Assert.Equal(hit, ZERER_MonsterAttackHelper.CheckResult(default, new(x, 0, z), kind, kind == 0 ? [4, 14] : [7, 4, 60]));
}
