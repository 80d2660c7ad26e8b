namespace Tests;

public class QualityLevelTests
{
    static EffectQualitySettingItem Item(bool[] shown, bool immediate = true)
    {
        var item = new GameObject("part").AddComponent<EffectQualitySettingItem>(i => (i.m_ArrEnableShow, i.m_ShowImmediate) = (shown, immediate));
        return item;
    }

    [Fact]
    public void Parts_follow_the_level_also_while_they_are_off()
    {
        using var world = new TestWorld();
        var part = Item([false, false, true, true, true, true]);
        var shy = Item([false, false, true, true, true, true], immediate: false);
        Assert.False(part.gameObject.ActiveSelf);
        foreach (var (level, shown) in new[] { (2, true), (0, false), (5, true), (7, true), (1, false) })
        {
            EffectQualityManager.SetEnableShowLevel(level);
            Assert.Equal((level, shown), (level, part.gameObject.ActiveSelf));
            Assert.False(shy.gameObject.ActiveSelf);
        }
        EngineObject.DestroyNow(part.gameObject);
        EngineObject.DestroyNow(shy.gameObject);
        Assert.Empty(EffectQualityManager.m_sLisEffectQualityListeners);
        Assert.Empty(world.Complaints);
    }

    sealed class Listener : IDecorationQualityListener
    {
        public readonly List<int> Told = [];
        public bool Fails;
        public int GetEnableShowLevel() => 0;

        public void OnEnableShowLevelChange(int level)
        {
            Told.Add(level);
            if (Fails) throw new InvalidOperationException("no");
        }
    }

    [Fact]
    public void Listeners_are_told_of_changes_and_one_that_fails_stops_nobody()
    {
        using var world = new TestWorld();
        DecorationQualityManager.SetEnableShowLevel(5);
        Listener bad = new() { Fails = true }, good = new();
        DecorationQualityManager.AddDecorationQualityListener(bad);
        DecorationQualityManager.AddDecorationQualityListener(good);
        DecorationQualityManager.AddDecorationQualityListener(good);
        DecorationQualityManager.SetEnableShowLevel(2);
        DecorationQualityManager.SetEnableShowLevel(2);
        DecorationQualityManager.ForceUpdateEnableShowLevel();
        DecorationQualityManager.RemoveDecorationQualityListener(good);
        DecorationQualityManager.RemoveDecorationQualityListener(good);
        Assert.Equal([5, 2, 2], good.Told);
        Assert.Equal(["Fail to add listener: no", "Fail to add listener: Listener exisits!", "Fail to change quality: no", "Fail to change quality: no",
            "Fail to remove listener: Listener not found!"], world.LogEntries.Select(e => e.Message));
    }

    [Theory]
    [InlineData(1, true, "001111", "011111")]
    [InlineData(1, false, "001100", "010000")]
    [InlineData(0, false, "110000", "100000")]
    [InlineData(9, false, "111111", "111111")]
    public void A_step_covers_its_levels(int step, bool compatible, string effect, string decoration)
    {
        using var world = new TestWorld();
        var a = new GameObject("a").AddComponent<EffectQualitySettingItem>();
        var b = new GameObject("b").AddComponent<DecorationQualitySettingItem>();
        a.SetQuality(step, compatible);
        b.SetQuality(step, compatible);
        Assert.Equal((effect, decoration), (Flags(a), Flags(b)));
        Assert.Equal([0, 0, 1, 1, 2, 2, 2], Enumerable.Range(0, 7).Select(a.GetStepNo));
        Assert.Equal([0, 1, 5, 5], new[] { -1, 1, 5, 6 }.Select(b.GetStepNo));

        static string Flags(QualitySettingItem item) => string.Concat(item.m_ArrEnableShow.Select(f => f ? '1' : '0'));
    }
}
