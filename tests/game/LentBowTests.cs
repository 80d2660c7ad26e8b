using Peers;

namespace Tests;

/// A bow for some days: a prize that one sails out with, and misses when it is gone.
public class LentBowTests
{
    const int Bone = 30001, Lantern = 30002, Day = 24 * 3600;

    [Fact]
    public void It_is_his_until_its_days_are_over_unless_he_buys_it()
    {
        long now = 1_800_000_000;
        var bank = new Bank(50_000) { Now = () => now };
        Account Hunter() => bank.Of(7);
        Hunter().Give(Bone, 3);
        Assert.True(Hunter().Wear(Sort.Bow, Bone));
        now += Day;
        Hunter().Give(Bone, 3);
        Assert.Equal(now + 5 * Day, Hunter().LentUntil(Bone));
        now += 5 * Day - 1;
        Assert.Equal(Bone, Hunter().Worn(Sort.Bow));
        now++;
        Assert.Equal((30000, 1), (Hunter().Worn(Sort.Bow), Hunter().All(Sort.Bow).Length));
        Assert.False(Hunter().Wear(Sort.Bow, Bone));

        Hunter().Give(Bone, 1);
        Assert.True(Hunter().Buy(1, Sort.Bow, Bone));                      // at its full price, and for good
        now += 100 * Day;
        Assert.Equal((0, 2), (Hunter().Gold, Hunter().All(Sort.Bow).Length));
        Hunter().Give(Bone, 3);
        Assert.Equal((1500, 0), (Hunter().Gold, Hunter().LentUntil(Bone)));

        Hunter().Wear(Sort.Bow, Bone);
        Hunter().Give(Lantern, 1);
        Hunter().Wear(Sort.Bow, Lantern);
        bank = new Bank { Now = () => now, Accounts = bank.Accounts };
        now += Day;
        Assert.Equal(Bone, Hunter().Worn(Sort.Bow));                       // his own, as before
    }

    [Fact]
    public void The_bag_says_how_long_the_table_knows_it_and_he_hears_when_it_is_over()
    {
        long now = 0;
        var bank = new Bank(50_000) { Now = () => now };
        using var web = new WebServer();
        using var server = new GameServer(new Rules { RoomType = 84, Bank = bank, Bet = 10, Monsters = [3001], Crowd = 4 });
        using var game = TableTests.Enter(bank, web, server);
        now = new DateTimeOffset(Time.UtcNow).ToUnixTimeSeconds();
        var account = bank.Of(ZERER_GlobalData.m_iUserId);

        // From the table's draw, sooner or later.
        TableTests.SitDown(game);
        var me = GDUtil.myPlayerNode!;
        for (int i = 0; i < 100 && account.LentUntil(Bone) == 0; i++)
        {
            (account.Pool, account.Catches, me.m_iCurAwardFishNum) = (8000, 5, 5);
            me.LotteryReq(2);
            game.Until(() => account.Catches == 0, "the cards");
            me.ChooseLotteryAward(0);
            game.Until(() => me.m_iCurAwardFishNum == 0, "his card");
        }
        game.Until(() => me.HaveWeapon(Bone), "the bow");
        Assert.Equal(account.LentUntil(Bone), me.GetWeaponLastTime(Bone));

        account.Own(Sort.Bow, Lantern, 1);
        account.Wear(Sort.Bow, Lantern);
        RealGame.Ask("BattleScene.Leave()");
        game.Until(() => game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible(), "the lobby");
        TableTests.HearWhatHeOwns(game);
        game.Tap("LobbyPanel", "Bag");
        game.World.Run(.5);
        game.Tap("UIBagWindow", "Bows");
        game.World.Run(.2);
        CampTests.TapCell(game, "UIBagWindow", "鲸骨弓");
        game.World.Run(.2);
        Assert.Equal("借来的，还剩 3 天；买下就归你。", RealGame.Ask("Windows.Get(UIBagWindow).card.Next.text"));

        const int Soon = 200;
        now += 3 * Day - Soon;
        game.Tap("UIBagWindow", "Take");
        game.Until(() => RealGame.Ask($"Wardrobe.Left({Bone})") is "1 小时", "word that it is soon over");
        Assert.Equal((Bone, Bone), (account.Worn(Sort.Bow), Worn()));
        game.World.Frame(Soon + 1);
        Assert.Equal(Lantern, Worn());                                      // nobody has told him yet

        now += Soon;
        for (int visit = 0; visit < 2; visit++)                            // the first time he is off again before he can read it
        {
            ResLoader.LoadLobby();
            game.Until(() => RealGame.Ask("ZERER_HttpMediator.hasTold") is false, "the way");
            game.Until(() => RealGame.Ask("ZERER_HttpMediator.hasTold") is true, "what he owns");
        }
        game.Until(() => game.Shows("UITipWindow") && RealGame.Ask("Windows.Get(UITipWindow).m_comps.Text.text") is "鲸骨弓借期到了，已经还回去。现在带着灯笼弓", "the end of it");
        Assert.True(game.Errors == "", TableTests.Short(game.Errors));

        static int Worn() => Convert.ToInt32(RealGame.Ask("Wardrobe.Worn(Wardrobe.BOW)"));
    }
}
