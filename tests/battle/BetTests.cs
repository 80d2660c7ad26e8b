/*
 * Checks the rules for money and bets on the player's side: whether he may shoot or use a skill,
 * what a shot costs, and when another bet is asked for. A test builds a Table for one kind of
 * room, sets the player's fields directly, makes one call and compares the answer, the messages
 * taken from the table and the events told. Gold rooms count gold and the power room counts
 * energy, each with a bet of its own. Statuses are plain numbers that multiply shots or add
 * clones.
 */
using static Client.GameNetProtocolUdp;

namespace Tests.Battle;

/// The shot gate, and what bets and statuses have to do with it.
public class BetTests
{
    /// <summary>
    /// Without dropping empty entries, the empty string of a row without statuses would reach
    /// int.Parse as one empty piece and throw.
    /// </summary>
    static int[] Numbers(string text) => [.. text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(int.Parse)];

    /// <summary>
    /// With a bet of 100, statuses 10 and 4 make a volley of 900, so 900 is just enough and 800 is
    /// not. Without the clones of status 4 it costs 300, which 800 pays. Status 6 has no part in
    /// the price and stays, until money in the bank turns answer 2 into 17 and it goes too.
    /// </summary>
    [Theory]
    [InlineData(Table.GoldRoom, 1000, 0, "10 4", 0, "4 10")]             // 3 × 3 × 100
    [InlineData(Table.GoldRoom, 900, 0, "10 4", 0, "4 10")]
    [InlineData(Table.GoldRoom, 800, 0, "10 4 6", 2, "6 10")]            // too dear: the clones go
    [InlineData(Table.GoldRoom, 80, 0, "10 4 6", 2, "6")]                // not even the lowest bet: all of it goes
    [InlineData(Table.GoldRoom, 800, 1, "10 4 6", 17, "")]
    [InlineData(Table.GoldRoom, 0, 500, "9 8", 5, "")]                   // broke comes before the bank
    [InlineData(Table.PowerRoom, 5, 500, "", 2, "")]
    [InlineData(Table.PowerRoom, 5, 500, "9 2", 2, "9")]
    [InlineData(Table.PowerRoom, 100, 0, "", 0, "")]
    [InlineData(Table.MatchRoom, 1000, 0, "", 0, "")]
    [InlineData(Table.MatchRoom, 40, 0, "", 18, "")]
    public void Who_may_shoot(int room, long money, long bank, string statuses, int answer, string left)
    {
        using var table = new Table(room, more: ("matchConfigInfo", "id m_iMatchChangeBetMin\n1 50\n"));
        // The money goes into gold and energy alike, and both bets are 100, so one column serves
        // all rooms. State 1 with a shot left keeps the match open, so that in the match room only
        // the money decides.
        var me = table.Me;
        (me.m_iCurGoldNum, me.m_iEnergy, me.m_iBnkMoney) = (money, money, bank);
        (me.m_iCurBetValue, me.m_iEnergyBet, me.m_bAutoFight) = (100, 100, true);
        (me.m_iMatchCurState, me.m_iMatchLeftShotNum) = (1, 1);
        table.Give(Numbers(statuses));
        // The judging stands first because a tuple is evaluated from left to right: statuses and
        // automatic fire are read after it has changed them. Only answer 5 stops automatic fire.
        Assert.Equal((answer, left, answer != 5), (me.JudgeLeaveGame(), string.Join(' ', me.m_dicLogicGunStatus.Keys.Order()), me.m_bAutoFight));
        // Each status that went was told once, with its number second in the event's content, and
        // nothing else was told. Where all of them stay, the list is empty.
        Assert.Equal(Numbers(statuses).Except(Numbers(left)).Order(), table.Told.Select(e => ((int[])e.Content!)[1]).Order());
    }

    /// Violent shots and clones: the gate takes the clones, and asks for a bet that he can pay.
    [Theory]
    [InlineData(800, 0)]                                                 // with the present one he can
    [InlineData(200, 50)]
    public void Short_of_money_his_bet_never_rises(long gold, int asked)
    {
        // Both together cost 900. Without clones it is 300: 800 pays that, 200 doesn't, but 200
        // does pay 3 × 50, hence the 50.
        using var table = new Table();
        (table.Me.m_iCurGoldNum, table.Me.m_iCurBetValue, table.Me.m_iCurMaxBetValue) = (gold, 100, 100);
        table.Give(10, 4);
        // No shot leaves in either case, not even where the clones' going has made it affordable;
        // that is left to the next try.
        Assert.False(new ZERER_BaseCharacter { m_iPos = 3, m_bSelf = true }.TryShot());
        // No request counts as 0, and more than one makes SingleOrDefault throw, so this also
        // checks that he doesn't ask twice.
        Assert.Equal(asked, (int?)table.Take().OfType<ChangeBetReq>().SingleOrDefault()?.cBetValue ?? 0);
    }

    [Fact]
    public void An_ended_match_lets_nobody_shoot()
    {
        // Either sign is enough by itself: state 2 with five shots left, or state 1 with none. The
        // gold is the same 1000 that passes the gate in the table above.
        using var table = new Table(Table.MatchRoom);
        (table.Me.m_iCurGoldNum, table.Me.m_iMatchCurState, table.Me.m_iMatchLeftShotNum) = (1000, 2, 5);
        Assert.Equal(18, table.Me.JudgeLeaveGame());
        (table.Me.m_iMatchCurState, table.Me.m_iMatchLeftShotNum) = (1, 0);
        Assert.Equal(18, table.Me.JudgeLeaveGame());
    }

    [Theory]
    [InlineData("", 1, 1, 0, 0)]
    [InlineData("9 12", 4, 1, 9, 0)]
    [InlineData("17", 2, 1, 17, 0)]
    [InlineData("16 10", 3, 2, 10, 16)]
    [InlineData("2 4 11", 1, 4, 0, 2)]
    public void Statuses_multiply_shots(string statuses, int violent, int clones, int violentStatus, int cloneStatus)
    {
        // The cost counts violence but not clones: statuses 16 and 10 give two clones, yet the
        // cost is 50 × 3 = 150. The gate is what multiplies by the clones. Where several statuses
        // of one kind are held, a single one is named, as 9 is of 9 and 12.
        using var table = new Table();
        table.Give(Numbers(statuses));
        table.Me.m_iCurBetValue = 50;
        Assert.Equal((violent, clones, violentStatus, cloneStatus, 50 * violent),
            (table.Me.GetViolentShotMultiplier(), table.Me.GetAvatarShotMultiplier(), table.Me.GetViolentStatus(), table.Me.GetAvatarStatus(), table.Me.GetOneShotCost()));
    }

    /// Every credit looks at the bet. 0: nothing is asked for.
    [Theory]
    [InlineData(Table.GoldRoom, 10, 1000, 500, 100)]                     // the room's lowest
    [InlineData(Table.GoldRoom, 10, 70, 500, 10)]                        // can't pay it: the present one is asked for again
    [InlineData(Table.GoldRoom, 100, 1000, 500, 0)]
    [InlineData(Table.MatchRoom, 10, 1000, 500, 500)]
    [InlineData(Table.MatchRoom, 10, 20, 500, 50)]                       // not below the match's lowest
    [InlineData(Table.MatchRoom, 10, 1000, 40, 40)]
    [InlineData(Table.DreadLordRoom, 10, 1000, 500, 0)]
    public void A_bet_that_is_too_low_rises(int room, int bet, long gold, int highest, int asked)
    {
        using var table = new Table(room, more: ("matchConfigInfo", "id m_iMatchChangeBetMin\n1 50\n"));
        (table.Me.m_iCurBetValue, table.Me.m_iCurMaxBetValue) = (bet, highest);
        // The credit itself sets off the request. The player's highest bet caps the outcome, even
        // below the match's lowest: with a highest of 40 he asks for 40, not 50.
        table.Me.AddCurGoldNum(gold, "");
        Assert.Equal(asked, (int?)table.Take().OfType<ChangeBetReq>().SingleOrDefault()?.cBetValue ?? 0);
        // The raised bet counts at once, before the server has answered.
        Assert.Equal(asked == 0 ? bet : asked, table.Me.GetMyBet());
    }

    [Fact]
    public void Bets_change_one_at_a_time_and_go_back_when_refused()
    {
        using var table = new Table(Table.PowerRoom);
        var me = table.Me;
        (me.m_iEnergyBet, me.m_iEnergyMaxBet) = (5, 500);
        me.AddCurEnergyNum(1000);                               // 5 is too low here: 10 at once
        Assert.Equal(10, me.GetMyBet());
        // Ignored, because the request for 10 still waits for its answer; the single message below
        // proves it.
        me.ChangeBetReq(50);
        var request = Assert.IsType<ChangePetBetReqDef>(Assert.Single(table.Take()));
        // The seat, 3, lies above the low four bits, which are left for the error.
        Assert.Equal((3 << 4, 10), (request.cPosAndErr, request.iPetBet));
        // An answer of 0 is a refusal. It brings back the 5 from before the request and frees the
        // way for the next one.
        me.OnBetAnswer(0);
        Assert.Equal(5, me.GetMyBet());
        me.ChangeBetReq(50);
        // A bet that he asks for himself counts only when the answer comes, unlike the automatic
        // rise above, which showed 10 at once.
        Assert.Equal((1, 5), (table.Take().Length, me.GetMyBet()));
        me.OnBetAnswer(50);
        Assert.Equal(50, me.GetMyBet());

        DispatcherUtil.m_dicDispatcher.Clear();                 // nobody would hear of it
        me.m_iEnergyBet = 5;
        me.AddCurEnergyNum(1);
        // The mark of a waiting request has to stay unset as well: no answer would come to clear
        // it, and later changes would be held up.
        Assert.Equal((5, false), (me.GetMyBet(), me.m_bAlreadyChangeBetReq));
    }

    [Theory]
    [InlineData(64999, 12000)]
    [InlineData(11990, 12000)]
    [InlineData(12000, 12001)]
    [InlineData(64998, 64999)]
    public void Shots_are_numbered_in_a_circle(int last, int next)
    {
        using var table = new Table();
        // The circle runs from this number to 64999. A last number outside it, such as 11990,
        // leads to its beginning and not to 11991.
        ZERER_GlobalData.g_iShotIDBeginNum = 12000;
        table.Me.m_iNowShotMainID = last;
        Assert.Equal(next, table.Me.GetShotMainID());
    }

    /// VIP level, gems, prop held, in free game.
    [Theory]
    [InlineData(106, 1, 99, 0, false, 2)]
    [InlineData(106, 2, 99, 0, false, 1)]
    [InlineData(106, 2, 1, 0, false, 3)]
    [InlineData(106, 2, 0, 318, false, 0)]
    [InlineData(106, 2, 0, 0, true, 4)]
    [InlineData(106, 2, 0, 325, true, 0)]
    [InlineData(104, 4, 99, 0, false, 4)]                                // clones have no price here
    [InlineData(104, 4, 99, 319, false, 0)]
    [InlineData(104, 4, 99, 0, true, 2)]
    [InlineData(108, 4, 99, 0, false, 2)]
    [InlineData(115, 9, 99, 0, false, 2)]
    [InlineData(115, 0, 0, 328, false, 0)]
    [InlineData(107, 0, 99, 328, false, 2)]                              // violent without end has no price for that one
    [InlineData(100, 9, 99, 0, false, 2)]
    public void Who_may_use_a_skill(int skill, int vip, int gems, int prop, bool inFreeGame, int answer)
    {
        // The only price is 20 gems for skill 106, so 99 gems pay it and 1 doesn't. A fitting prop
        // passes without gems, but it has to fit both skill and moment: 318 serves 106 outside the
        // free game and 325 within it, while 328 serves 115 and not 107.
        using var table = new Table(more: ("skillInfo", "id skill_type skill_lev price skill_func_id cd_time\n1 106 1 20 0 1\n"));
        (table.Me.m_iVipLev, table.Me.m_iIntegral) = (vip, gems);
        if (prop != 0) table.Me.AddProp(prop, 1, 0, 0);
        Assert.Equal(answer, table.Me.JudgeUseSkill(skill, inFreeGame));
    }
}
