using Peers;
using Tests.Battle;

namespace Tests;

/// A player at a table whose server says what it should not. He hunts on, or is told; and no gold is his that was not paid.
public sealed class BadBattleServerTests : IDisposable
{
    const int Gold = 50_000, Bet = 100;

    readonly WebServer web = new();
    readonly GameServer server;
    readonly RealGame game;

    public BadBattleServerTests()
    {
        var bank = new Bank(Gold);
        server = new GameServer(new Rules { RoomType = 84, Bank = bank, Bet = Bet });
        server.Battle.Spawn(3001);
        game = TableTests.Enter(bank, web, server);
        TableTests.SitDown(game);
    }

    public void Dispose()
    {
        game.Dispose();
        server.Dispose();
        web.Dispose();
    }

    static ZERER_GamePlayerNode Me => GDUtil.myPlayerNode!;
    static int Seat => Me.m_iTableNumExtra;

    static void Say(byte[] body) => InsideMsgUtil.SendNetMsg(body.Length > 0 ? body[0] : 0, body, BattleLink.Key);

    static byte[] Create(int id, int type) => Body.Battle(160, 36).U16(2, type).I32(8, id).I32(24, 100).I32(28, 100).I32(32, 1_000_000);

    static byte[] Kill(int shot, int id, int prize) =>
        Body.Battle(6, 48).U8(1, 1).U8(2, Seat).U16(6, shot).I32(8, Bet).U16(28, 3001).I32(32, id).I32(36, prize);

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Whatever_it_says_the_hunt_goes_on(int seed)
    {
        var babble = new Babble(seed);
        for (int i = 0; i < 4000; i++)
        {
            var (type, bytes) = babble.Next();
            InsideMsgUtil.SendNetMsg(type, bytes, BattleLink.Key);
            if (i % 5 == 0) game.World.Frame();
        }
        Assert.Equal(LevelStartor.EDomain.Battle, LevelStartor.Get()!.domain);
        // Refused as a whole: what is shorter than it says.
        string[] fallen = [.. from e in game.World.LogEntries
                              where e.Kind == LogKind.Exception && !e.Message.Contains(nameof(RecordException))
                              select e.Message + "\n" + e.Stack];
        Assert.True(fallen.Length == 0, string.Join("\n\n", fallen.Take(3)));

        // The truth again: he sits there, a monster comes, and its death pays.
        server.Restart();
        game.Until(() => server.Battle.GoldOf(Seat) == null, "the loss");
        game.Until(() => server.Battle.GoldOf(Seat) != null && Me.m_iCurGoldNum == Gold, "his seat and his gold");
        int frames = 0;
        game.Until(() =>
        {
            if (frames++ % 100 == 0) Say(Create(7777, 3001));           // the list of all monsters may come a moment later, without it
            return GameMonsterManager.Need().GetMonster(7777, 0) != null;
        }, "a monster");
        Say(Kill(0, 7777, 500));
        Assert.Equal(Gold - Bet + 500, Me.m_iCurGoldNum);
        game.Until(() => GameMonsterManager.Need().GetMonster(7777, 0) == null, "its death");
    }

    [Fact]
    public void A_death_pays_once_and_a_list_longer_than_its_message_changes_nothing()
    {
        Say(Create(50, 3001));
        Me.m_dicShotMoneyHistroy[9] = Bet;
        byte[] cut = Kill(9, 50, 700);
        cut[1] = 200;
        Say(cut);
        Assert.Equal(Gold, Me.m_iCurGoldNum);
        for (int times = 0; times < 3; times++) Say(Kill(9, 50, 700));
        Assert.Equal(Gold - Bet + 700, Me.m_iCurGoldNum);

        Say(Create(50, 3001));                                  // another one under the same number
        Say(Kill(10, 50, 700));
        Assert.Equal(Gold - 2 * Bet + 1400, Me.m_iCurGoldNum);
    }

    [Fact]
    public void A_hero_whom_nobody_knows_looks_like_the_first_and_the_right_one_comes_back()
    {
        void Stands(int hero, int look)
        {
            Say(Body.Union(252, 83, 16).U8(2, Seat).I32(4, Me.m_iUserID).U16(8, hero).U16(10, 30005).U8(12, 1));
            game.Until(() => GamePlayerManager.Get()!.GetSelfCharacter() is { } me && me.m_iRoleId == hero && me.IsModelVisible(), $"hero {hero}");
            Assert.Equal(look, GamePlayerManager.Get()!.GetSelfCharacter()!.characterConfigInfo.heroId);
        }
        Stands(999, 1);
        Stands(2, 2);
    }

    [Fact]
    public void Support_that_he_has_not_asked_for_costs_nothing()
    {
        Say(Body.Battle(80, 24).U8(1, Seat << 4).I32(8, 1_000_000_000));
        Assert.Equal(Gold, Me.m_iCurGoldNum);
    }

    [Fact]
    public void Who_hears_nothing_for_a_minute_comes_again()
    {
        int seat = Seat;
        server.Battle.IsStuck = true;
        double since = Time.Real;
        game.World.Until(() => RealGame.Ask("Windows.Get(UIBattleWindow).m_comps.HintText.text") is "猎场那头没有回音，再等等……", "a word about it", 15);
        float heard = GameManager.Need().mHandleHeartBeatNoticeMsgReceiveTime;
        game.Until(() => GameManager.Get()?.mHandleHeartBeatNoticeMsgReceiveTime != heard, "the client to give the server up");
        Assert.InRange(Time.Real - since, 50, 70);
        game.Until(() => server.Battle.GoldOf(seat) == null, "his empty seat");             // on a busy machine it notices later
        server.Battle.IsStuck = false;
        game.Until(() => server.Battle.GoldOf(seat) != null, "his seat");
    }

    [Fact]
    public void A_boss_that_leaves_takes_its_music_along()
    {
        string? Music() => SoundManager.Get()!.GetCurrentMusic()?.audioID;
        string? before = Music();
        Say(Create(60, 3403));
        game.Until(() => Music() != before, "its music");
        Say(Body.Battle(175, 20).U8(1, 2).I32(4, 60));
        game.World.Until(() => Music() == before, "the map's music", 30);
    }
}
