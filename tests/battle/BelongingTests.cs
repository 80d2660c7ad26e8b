using static Client.GameNetProtocolUdp;

namespace Tests.Battle;

/// What the player owns, for good or for a while, and what he asks the server for.
public class BelongingTests
{
    const int Day = 24 * 3600;

    /// In July, where the clocks are an hour ahead of what they were in the winter of 1970.
    static int Summer(Table table)
    {
        var now = new DateTime(2031, 7, 1, 12, 0, 0, DateTimeKind.Utc);
        table.World.Clock.SetWall(now);
        return (int)new DateTimeOffset(now).ToUnixTimeSeconds();
    }

    [Fact]
    public void Time_is_added_up_and_summer_changes_nothing()
    {
        string? zone = Environment.GetEnvironmentVariable("TZ");
        Environment.SetEnvironmentVariable("TZ", "Europe/Berlin");
        TimeZoneInfo.ClearCachedData();
        try
        {
            using var table = new Table();
            int now = Summer(table);
            var me = table.Me;
            me.UnlockSkill(106, 2, false);
            me.UnlockSkill(106, 2, false);
            me.UnlockWeapon(30001, 1, false);
            Assert.Equal((now + 4 * Day, 4, false), (me.GetSkillLeftExpireTime(106), me.GetSkillLeftDay(106), me.GetSkillEquiped(106)));
            Assert.Equal((now + Day, 1, true), (me.GetWeaponLastTime(30001), me.GetWeaponHaveType(30001), me.HaveWeapon(30001)));
            table.World.Clock.SetWall(Time.UtcNow.AddSeconds(Day));
            Assert.False(me.HaveWeapon(30001));                 // to the second
            Assert.True(me.GetHasSkill(106));
        }
        finally
        {
            Environment.SetEnvironmentVariable("TZ", zone);
            TimeZoneInfo.ClearCachedData();
        }
    }

    /// Seconds before the renewal (0: for good, -1: not owned), seconds, cover: what holds then.
    [Theory]
    [InlineData(-1, 100, false, 1, 100)]
    [InlineData(-1, 0, false, 0, null)]
    [InlineData(500, 100, false, 1, 600)]
    [InlineData(-500, 100, false, 1, 100)]
    [InlineData(0, 100, false, 0, null)]                                 // nobody loses what is his for good
    [InlineData(500, int.MaxValue, false, 1, null)]                      // and nothing ends before it began
    public void A_pet_keeps_what_it_has_learnt_when_its_time_is_renewed(int left, int seconds, bool cover, int type, int? until)
    {
        using var table = new Table();
        int now = Summer(table);
        var me = table.Me;
        if (left != -1) me.m_packPet.Add(new UserPet { sPetID = 7, cLevel = 5, cHaveType = (byte)(left == 0 ? 0 : 1), iExpireTime = left == 0 ? 0 : now + left });
        me.PetUnlockTimeStamp(7, seconds, cover);
        me.UpdateUserPet(7, 2, 40);
        var pet = Assert.Single(me.m_packPet);
        Assert.Equal((left == -1 ? 1 : 5, type, 40, 0), (pet.cLevel, pet.cHaveType, pet.iTaskData[2], pet.iTaskArchive[2]));
        if (until is { } end) Assert.Equal(now + end, pet.iExpireTime);
        else Assert.True(type == 0 || pet.iExpireTime > now);
    }

    [Fact]
    public void One_pet_fights()
    {
        using var table = new Table();
        var me = table.Me;
        me.m_packPet = [new() { sPetID = 3, cStatusFlag = 1 }, new() { sPetID = 5 }];
        me.UpdatePetEquipState(5, 1, 1);
        me.UpdatePetEquipState(7, 0, 4);
        Assert.Equal("3:0 5:1 7:0", string.Join(' ', me.m_packPet.Select(pet => $"{pet.sPetID}:{pet.cStatusFlag}")));
    }

    [Fact]
    public void Purchases_wait_for_their_answers()
    {
        using var table = new Table();
        var me = table.Me;
        me.m_iIntegral = 500;
        me.BuyProp(309, 1, 1, 501);                             // too dear
        me.BuyProp(309, 300, 1, 20);                            // more than the message can say
        Assert.Empty(table.Take());
        me.BuyProp(309, 2, 1, 20);
        me.BuyProp(309, 2, 1, 20);
        var buy = Assert.IsType<BuyPropReq>(Assert.Single(table.Take()));
        Assert.Equal((309, 2, 1, 20, 3), (buy.usBuyPropID, buy.cBuyPropNum, buy.usCostPropID, buy.ucCostPropNum, buy.cPos));
        me.ForgetRequests();                                    // a new connection
        me.BuyProp(309, 2, 9, 0);
        Assert.Single(table.Take());
    }

    [Fact]
    public void A_refused_weapon_is_not_in_his_hands()
    {
        using var table = new Table();
        ZERER_GlobalData.curEquipWeaponId = 30000;
        table.Me.UseEquipmentReq(30005);
        Assert.Equal(30005, ZERER_GlobalData.curEquipWeaponId);
        table.Me.OnEquipmentAnswer(false);
        Assert.Equal(30000, ZERER_GlobalData.curEquipWeaponId);
    }

    /// Progress and place on each of three lines; the task that the player sees.
    [Theory]
    [InlineData("0 0 0", "0 0 0", -1, 12)]                               // the most urgent
    [InlineData("0 0 5", "0 0 0", -1, 13)]                               // done: to be collected
    [InlineData("0 0 0", "0 0 0", 0, 11)]                                // followed
    [InlineData("0 0 0", "1 0 0", 0, 12)]                                // its line is at its end
    public void The_season_shows_one_task(string done, string places, int tracked, int shown)
    {
        using var table = new Table(more: ("revelationTaskInfo", "id taskLine taskLineIndex taskParam priority\n11 0 0 5 3\n12 1 0 5 1\n13 2 0 5 2\n"));
        var me = table.Me;
        int[] Parse(string text) => [.. text.Split(' ').Select(int.Parse)];
        (me.m_userRevelation.iTaskData, me.m_userRevelation.iTaskArchive) = (Parse(done), Parse(places));
        Assert.Equal(shown, me.GetCurNeedShowRevelationTaskInfo(tracked)?.revelationTaskInfo.id);
    }
}
