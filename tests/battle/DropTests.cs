/*
 * Follows drops through simulated frames: coins appear in groups, lie for a while, fly to the
 * hunter at their seat and are cleared away. Field sets up a scene with a hunter and the drop
 * manager, and the tests let its world run and count flights and drops in between. Three tests do
 * without it and check a single flight, the sharing of money into piles, and places in rings. Time
 * passes only when a test lets the world run, so counts in frames and seconds are exact to the
 * frame.
 */
namespace Tests;

/// What a monster leaves, from its first coin to the last one's arrival.
public class DropTests
{
    /// <summary>
    /// A bare scene with one hunter at seat 2, which is also the player's own. Dispose ends the
    /// world, so a test holds it with using.
    /// </summary>
    sealed class Field : IDisposable
    {
        public readonly TestWorld World;
        public readonly GamePropManager Drops;
        public readonly ZERER_BaseCharacter Hunter;
        public readonly List<string> Told = [];

        /// <summary>
        /// The argument is the length of a frame in seconds.
        /// </summary>
        public Field(double frame = 1 / 60.0)
        {
            World = new TestWorld(frame);
            World.BareScene(LevelStartor.EDomain.Actor);
            GDUtil.init(typeof(ZERER_GamePlayerNode), typeof(ZERER_GameTableItem), typeof(ZERER_GameGlobalParam), false);
            GDUtil.myPlay.m_iTableNumExtra = 2;
            Drops = GamePropManager.Get()!;
            Hunter = Sit(2);
        }

        /// <summary>
        /// Enters the hunter in both of the manager's lists; a test that empties the seat has to
        /// clear both. Seats lie ten apart along z, so seat 2 is at 20 and seat 5 at 50.
        /// </summary>
        public ZERER_BaseCharacter Sit(int seat)
        {
            var hunter = new ZERER_BaseCharacter { m_iPos = seat, m_pBodyInfo = new GameObject("hunter") };
            hunter.m_pBodyInfo.transform.Position = new(0, 0, seat * 10);
            GamePlayerManager.Get()!.m_lisCharacters.Add(hunter);
            GamePlayerManager.Get()!.m_lisMainCharacters.Add(hunter);
            return hunter;
        }

        public void Drop(int gold, int seat = 2, Action<PropGeneralInfo>? also = null)
        {
            var record = Drops.GetIdlePropGeneralInfo();
            (record.iPos, record.iPropNum, record.m_iGoldNumWithoutTax, record.m_iExtraData) = (seat, gold, gold, 0);
            // Runs after the defaults and before the drop is made, so a test can override any of
            // them.
            also?.Invoke(record);
            Drops.CreateProp(record);
        }

        public void Dispose() => World.Dispose();
    }

    [Fact]
    public void What_flies_again_rests_a_little_longer()
    {
        using var world = new TestWorld(1 / 200.0);
        world.BareScene();
        var drop = new GameObject("drop").AddComponent<GamePropEffect>();
        var hunter = new GameObject("hunter").transform;
        // Operands are evaluated from left to right, so this is the second flight less the first:
        // the same drop takes .07 to .11 seconds longer the second time.
        Assert.InRange(-Flight() + Flight(), .07, .11);

        double Flight()
        {
            double begun = Time.Game;
            bool isThere = false;
            // Both flights start from the same place, or the distance would enter into the
            // difference.
            drop.transform.Position = new(5, 0, 0);
            StraightToTargetEffect.SetOnTweenTargetFinish(drop, hunter, (_, _) => isThere = true, null, 10, 0);
            world.Until(() => isThere, "the drop");
            return Time.Game - begun;
        }
    }

    [Theory]
    [InlineData(1, 1), InlineData(7, 3), InlineData(59, 10), InlineData(60, 20)]
    public void Coins_come_in_threes_lie_and_fly_off(int gold, int coins)
    {
        using var field = new Field();
        field.Drop(gold, also: record => record.m_bIsDelayShow = false);
        // Nothing shows for five frames; the sixth brings the first three coins, or fewer if there
        // are no more.
        field.World.Frames(5);
        Assert.Equal(0, field.Drops.flights.Count);
        field.World.Frame();
        Assert.Equal(Math.Min(3, coins), field.Drops.flights.Count);
        // Each further group takes six frames. Twenty coins come in seven groups, so the last is
        // there 19 / 3 × 6 = 36 frames after the first, by whole division.
        field.World.Frames((coins - 1) / 3 * 6);
        Assert.Equal(coins, field.Drops.flights.Count);
        field.World.Run(.6);
        // The first coins still lie here, although more than half a second has passed; the drop
        // counts as one however many coins it has.
        Assert.Equal((coins, 1), (field.Drops.flights.Count, field.Drops.propCount));
        field.World.Run(1.4);
        Assert.Equal((0, 0), (field.Drops.flights.Count, field.Drops.propCount));
    }

    [Fact]
    public void A_seat_that_is_left_gets_nothing_more_and_its_coins_are_gone()
    {
        using var field = new Field();
        field.Drop(100);
        field.Drop(100, seat: 5);
        field.World.Frames(2);
        // Nobody sits at seat 5, so only the drop for seat 2 was made.
        Assert.Equal(1, field.Drops.propCount);
        field.World.Run(1.2);
        // Makes sure that coins are really out before the seat is emptied; otherwise the zeros
        // below would prove nothing.
        Assert.NotEqual(0, field.Drops.flights.Count);
        GamePlayerManager.Get()!.m_lisCharacters.Clear();
        GamePlayerManager.Get()!.m_lisMainCharacters.Clear();
        field.World.Frames(2);
        Assert.Equal((0, 0), (field.Drops.flights.Count, field.Drops.propCount));
        field.Sit(2);
        field.Drop(2);                                              // the same drop serves again
        field.World.Frames(20);
        Assert.Equal(1, field.Drops.flights.Count);
    }

    [Theory, InlineData(1000, 3), InlineData(123, 7), InlineData(0, 4)]
    public void Piles_share_all_the_money(int total, int count)
    {
        using var world = new TestWorld();
        // All piles but the last are whole hundreds, and the last takes the rest: of 123, the odd
        // 23 ends up there. With no money at all, each pile is 20, which is why that case is left
        // out of the check for hundreds.
        int[] piles = GamePropManager.Piles(total, count);
        Assert.Equal(count, piles.Length);
        if (total == 0) Assert.All(piles, pile => Assert.Equal(20, pile));
        else Assert.Equal(total, piles.Sum());
        Assert.All(total > 0 ? piles[..^1] : [], pile => Assert.Equal(0, pile % 100));
    }

    [Theory, InlineData(0, 9, 0, 0), InlineData(1, 9, 1, 0), InlineData(2, 9, .7071f, .7071f), InlineData(9, 10, 2, 0), InlineData(24, 57, 1.8478f, -.7654f), InlineData(25, 57, 3, 0)]
    public void Rings_fill_from_the_middle(int index, int of, float x, float z)
    {
        // Index 0 is the middle. The first ring has radius 1 and eight places, 45 degrees apart,
        // so index 2 is at .7071 both ways. Index 9 begins the second ring, with radius 2 and
        // sixteen places; index 24 is its last, at 337.5 degrees: 2 × .9239 and 2 × -.3827.
        var place = GamePropEffectGroup.InRing(index, of);
        Assert.InRange(Vector3.Distance(place, new(x, 0, z)), 0, .001f);
    }

    [Fact]
    public void Two_hundred_drops_and_effects_leave_nothing_behind()
    {
        using var field = new Field(.02);
        var burst = new GameObject("burst");
        // One drop runs its whole course before the objects are counted, so that what the first
        // use creates for good isn't taken for a leftover.
        field.Drop(1);
        field.World.Run(3);
        field.World.ForgetLog();                                    // there is no content behind this scene
        int objects = field.World.World.FindComponents<Transform>(true).Count;
        for (int i = 0; i < 200; i++)
        {
            // Three frames are .06 seconds, far less than a drop lasts, so many overlap. The
            // amounts run from 0 to 89 and take in a drop without money.
            field.Drop(i % 90);
            GameHitEffectManager.Get()!.PlayEffect("nothing_prefab", default, 5, i % 3, i % 2 == 0 ? burst : null, 0);
            field.World.Frames(3);
        }
        // Long enough for the last drop and effect to end before the counting.
        field.World.Run(4);
        Assert.Equal((0, 0, 0), (field.Drops.propCount, field.Drops.flights.Count, GameHitEffectManager.Get()!.effectCount));
        // What is kept for the next effect is no more than were seen at once.
        Assert.InRange(field.World.World.FindComponents<Transform>(true).Count - objects, 0, 6);
        Assert.Empty(field.World.Complaints);
    }
}
