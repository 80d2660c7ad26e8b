/*
 * Feeds hand-made messages to the handlers and checks what the seats then wear and hold, and what
 * the table was told. Body writes values at byte offsets, so the numbers in the tests are the
 * layout of each message. The player sits at seat 3; seat 5 gets a node of its own where another
 * player is needed. The last test goes the other way: it uses props and reads the requests that
 * come out.
 */
using Peers;
using static Client.GameNetProtocolUdp;

namespace Tests.Battle;

/// Heroes, weapons and pets of seats, by the server's word; and props that release something.
public class EquipmentTests
{
    /// <summary>
    /// Bytes 12 to 14 are the levels of hero, weapon and wings. They are all different, so that a
    /// mix-up shows in the test.
    /// </summary>
    static byte[] Hero(int seat, int user, int hero) => Body.Union(252, 83, 16).U8(2, seat).I32(4, user).U16(8, hero).U16(10, 30005).U8(12, 4).U8(13, 3).U8(14, 2);

    [Theory]
    [InlineData(1, 3, false, true)]
    [InlineData(0, 3, false, false)]                                     // no level: not there yet
    [InlineData(1, 8, false, false)]                                     // only looks on
    [InlineData(1, 3, true, false)]
    public void A_player_comes_with_his_hero(int level, int place, bool tutorial, bool comes)
    {
        using var table = new Table();
        GDUtil.tableItem.m_ArrSPlayers[5] = new ZERER_GamePlayerNode { m_iTableNumExtra = 5, m_iCurExpLevel = level, m_iDisplayPos = place };
        ((ZERER_GameTableItem)GDUtil.tableItem).m_bNewerGuiding = tutorial;
        new GameMessageHandlerUdpNet().HandleEquipRoleNotice(Hero(5, 11, 2));
        var node = (ZERER_GamePlayerNode)GDUtil.tableItem.m_ArrSPlayers[5]!;
        // The hero and his levels are stored in every case, even where he doesn't take his seat.
        Assert.Equal((2, 4, 3, 2, comes), (node.m_iCurRoleId, node.m_userRole.ucRoleLevel, node.curEquipWeaponLevel, node.m_iWingLevel, node.m_bAlreadySitedown));
        // He is put on the table first and the hero is announced afterwards, so whoever hears of
        // the hero finds him there.
        Assert.Equal(comes ? ["addAircraft", "equipRoleNotice"] : ["equipRoleNotice"], table.Told.Select(e => e.Name));
    }

    [Fact]
    public void Weapons_come_change_and_stay_when_refused()
    {
        using var table = new Table();
        var (handler, me) = (new GameMessageHandlerUdpNet(), table.Me);
        byte[] Weapon(int id) => new Body(32).I32(0, 1).U16(12, id).U16(14, 1);
        // The length is 12 for the head and 2 × 32 for the weapons, which begin at 12 and 44. The
        // first one listed is the one in his hands.
        handler.HandleUseEquipmentNotice(Body.Battle(106, 76).U8(1, 3).I32(4, 42).U16(8, 2).Put(12, Weapon(30001)).Put(44, Weapon(30002)));
        Assert.Equal((30001, 30001, 2), (ZERER_GlobalData.curEquipWeaponId, me.curEquipWeaponId, me.m_equipmentWeapons.Count));

        byte[] Answer(int error, int weapon) => Body.Battle(97, 24).U8(1, 3).U8(2, error).I32(12, weapon).U8(20, 6);
        me.UseEquipmentReq(30007);
        handler.HandleUseEquipmentReq(Answer(1, 30007));
        // A refusal brings back the weapon from before the request, and the level of 6 in the
        // answer is not taken over.
        Assert.Equal((30001, 30001, 0), (ZERER_GlobalData.curEquipWeaponId, me.m_equipmentWeapons[0].sPropID, me.curEquipWeaponLevel));
        me.UseEquipmentReq(30007);
        handler.HandleUseEquipmentReq(Answer(0, 30007));
        // Once accepted, the new weapon takes the first place in the list, and its level comes
        // from the answer.
        Assert.Equal((30007, 30007, 6), (ZERER_GlobalData.curEquipWeaponId, me.m_equipmentWeapons[0].sPropID, me.curEquipWeaponLevel));
    }

    /// Told twice, as by two servers one after the other.
    [Fact]
    public void Of_two_bows_of_one_kind_he_wears_one()
    {
        // Byte 16 says which is worn. Two weapons of one kind differ only by their number, 7 and
        // 8, so telling them apart by kind would mix them up. The second telling has to replace
        // the first: Single throws if either list has doubled.
        using var table = new Table();
        static byte[] Weapon(int number, bool isWorn) => new Body(32).I32(0, number).U16(12, 30001).U8(16, isWorn ? 1 : 0);
        for (int times = 0; times < 2; times++) new GameMessageHandlerHttpNet().HandleFishMain(12, new Body(68).I32(0, 2).Put(4, Weapon(7, true)).Put(36, Weapon(8, false)), 0);
        Assert.Equal((7u, 8u), (table.Me.m_equipmentWeapons.Single().iUWID, table.Me.m_packWeapons.Single().iUWID));
    }

    [Fact]
    public void Other_seats_have_pets_that_the_table_knows()
    {
        using var table = new Table(more: ("petInfo", "id petId\n1 7\n2 9\n"));
        var (handler, other) = (new GameMessageHandlerUdpNet(), new ZERER_GamePlayerNode());
        GDUtil.tableItem.m_ArrSPlayers[5] = other;
        // Pet 9 comes first and yields when 7 comes. The second 7 adds nothing, 8 is not in the
        // table's petInfo and is left out, and the last message names the player's own seat, whose
        // pack stays empty.
        foreach (var (seat, pet) in new[] { (5, 9), (5, 7), (5, 7), (5, 8), (3, 7) }) handler.HandleNewEquipedNotice(Body.Union(252, 41, 12).U8(2, seat).U8(3, 2).U16(8, pet));
        Assert.Equal(["9:0", "7:1"], other.m_packPet.Select(pet => $"{pet.sPetID}:{pet.cStatusFlag}"));      // one of them fights
        Assert.Empty(table.Me.m_packPet);
    }

    /// Bosses come to the place that the room has for them, all others near the player.
    [Theory]
    [InlineData(364, 3403, 600, 1400, -1000, -200)]
    [InlineData(364, 3001, -300, 300, -300, 300)]
    [InlineData(611, 3403, -300, 300, -300, 300)]
    public void Props_release_monsters(int prop, int monster, int left, int right, int near, int far)
    {
        using var table = new Table(more: [("roomInfo", "id roomId stageMonsterSummonPos\n1 84 10|-6|4\n"), ("monsterInfo", "id monsterType bossLevel\n1 3403 2\n2 3001 0\n")]);
        // The place is drawn at random, so fifty tries look for one outside the bounds.
        for (int i = 0; i < 50; i++) table.Me.UsePropReq(prop, 1, monster);
        Assert.All(table.Take().Cast<RealseMonsterReq>(), release =>
        {
            Assert.Equal((prop, monster, 3), (release.sPropId, release.iFishType, release.cPos));
            // Places are sent in hundredths. The room's 10|-6|4 is a middle of 1000 and -600 with
            // 400 to each side: 600 to 1400 and -1000 to -200. Prop 611 ignores it even for the
            // boss and stays within 300 of zero.
            Assert.InRange(release.iX, left, right);
            Assert.InRange(release.iZ, near, far);
        });
    }
}
