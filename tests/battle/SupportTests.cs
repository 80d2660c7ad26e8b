using static Client.GameNetProtocolUdp;

namespace Tests.Battle;

/// The four supports: what each reports, once, and how long it stays.
public sealed class SupportTests : IDisposable
{
    readonly PackedGame game = new PackedGame([.. new[] { "eff_prop_605_fly", "eff_prop_605_attack", "eff_role_ice_0", "eff_role_release_2", "eff_starfall" }
        .Select(name => ($"effects/{name}.prefab", $"object {name}")), ("effects/support_gourd.prefab", "object support_gourd\n  object Anchor\n")]).Pack().Start();
    readonly Table table;

    public SupportTests()
    {
        table = new Table(world: game.World);
        var battle = new GameObject("battle");
        battle.AddComponent<GameSupportManager>();
        battle.AddComponent<GameMonsterManager>();
    }

    public void Dispose()
    {
        table.Dispose();
        game.Dispose();
    }

    static GameSupportManager Supports => GameSupportManager.Get()!;

    static void Call(ESupportClassType kind, int seat = 3)
    {
        var record = Supports.GetidleSupportGeneral();
        (record.supportType, record.iPos, record.iPropId, record.iPropNum, record.iPower, record.cUsetype, record.position) = (kind, seat, 605, 2, 900, 2, new(5, 0, 5));
        Supports.AddSupportGeneralInfo(record);
    }

    string Effects() => string.Join(' ', World.Current.FindComponents<Transform>().Where(t => t.Name.StartsWith("eff_") || t.Name is "support_gourd").Select(t => t.Name).Order());

    /// When it reports, and when it has gone, in seconds.
    [Theory]
    [InlineData(ESupportClassType.SUPPORT_BULLET, 1, 15, typeof(BombFishReq), "eff_prop_605_attack eff_prop_605_fly")]
    [InlineData(ESupportClassType.SUPPORT_SKILL_ICE, .15, 2.5, typeof(UdpFreezeNetReqDef), "eff_role_ice_0")]
    [InlineData(ESupportClassType.SUPPORT_GUARD, 1.2, 4.1, null, "eff_role_release_2 support_gourd")]
    [InlineData(ESupportClassType.SUPPORT_NUCLEAR, 1.2, 3, null, "eff_starfall")]
    public void It_is_seen_strikes_once_and_goes(ESupportClassType kind, double strikes, double ends, Type? report, string seen)
    {
        for (int again = 0; again < 2; again++)                 // the second is the first one, used again
        {
            Call(kind);
            table.World.Run(strikes - .1);
            Assert.Empty(table.Take());
            table.World.Run(.25);
            var sent = table.Take();
            Assert.Equal(report, sent.SingleOrDefault()?.GetType());
            if (kind == ESupportClassType.SUPPORT_BULLET) Assert.Equal((3 << 5, 605, 2), (((BombFishReq)sent[0]).cPosAndcNum, ((BombFishReq)sent[0]).sPropId, ((BombFishReq)sent[0]).cPropNum));
            if (kind == ESupportClassType.SUPPORT_SKILL_ICE) Assert.Equal((900, 3), (((UdpFreezeNetReqDef)sent[0]).cShotID, ((UdpFreezeNetReqDef)sent[0]).cPos));
            if (kind != ESupportClassType.SUPPORT_GUARD) Assert.Equal(seen, Effects());
            Assert.Single(Supports.m_lisSupports);
            table.World.Run(ends - strikes + .2);
            Assert.Empty(table.Take());
            Assert.Equal((0, ""), (Supports.m_lisSupports.Count, Effects()));
        }
    }

    [Fact]
    public void Others_report_theirs_themselves_and_an_unknown_kind_is_passed_over()
    {
        Call(ESupportClassType.SUPPORT_BULLET, seat: 5);
        Call(ESupportClassType.SUPPORT_SKILL_ICE, seat: 5);
        Call(ESupportClassType.SUPPORT_MINE);
        table.World.Run(2);
        Assert.Empty(table.Take());
        Assert.Equal(2, Supports.m_lisSupports.Count);
        Assert.Contains(table.World.Complaints, entry => entry.Contains("SUPPORT_MINE"));
    }
}
