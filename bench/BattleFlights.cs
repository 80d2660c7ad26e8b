/*
 * Prices two kinds of flight by themselves: arrows through the shot manager, and coins through the
 * gold flights. Shots and Coins each build their scene once and answer the work of a single frame,
 * which the row then repeats. The world has to be made first, as Shots runs frames of
 * World.Current.
 */
namespace Bench;

/// What flies over the field in its fullest moment.
sealed class BattleFlights : IBench
{
    /// <summary>
    /// Coins hands this step to the flights itself, as it runs no world frame.
    /// </summary>
    const double FrameTime = 1 / 60.0;

    /// <summary>
    /// Says yes to both questions, so whatever asks the arrow's owner takes him for the player
    /// himself.
    /// </summary>
    sealed class Hunter : Actor
    {
        public override bool IsPlayer() => true;
        public override bool IsSelf() => true;
    }

    readonly EvenClock clock = new();

    public void Run()
    {
        _ = new World(new HeadlessDisplay(), clock);
        Measure.Title("A full battle's flights, a frame without anything else in it");
        // The last number is the limit in seconds: .0001 is the 0.1 ms of the name.
        new BenchRow("60 arrows : 0.1 ms", Shots, .0001).Print();
        new BenchRow("100 drops, 2,000 coins : 0.4 ms", Coins, .0004).Print();
    }

    static T Manager<T>() where T : Component, new() => new GameObject(typeof(T).Name).AddComponent<T>();

    /// Each one that strikes is shot anew.
    Action Shots()
    {
        Manager<PrefabCacheManager>();
        var shots = Manager<GameShotManager>();
        var arrow = new GameObject("arrow") { Layer = Layers.Number("GameGun") };
        arrow.AddComponent<Bullet>();
        arrow.AddComponent<TrailRenderer>();
        arrow.SetActive(false);
        var hunter = new Hunter { m_pBodyInfo = new GameObject("hunter") };
        var crab = new Actor { m_pBodyInfo = new GameObject("crab") };
        crab.m_pBodyInfo.transform.Position = new(0, 0, 30);
        int due = 0;
        return () =>
        {
            clock.Advance();
            World.Current.Frame();
            // The loop leaves due at zero, so two arrows leave in each frame, 120 a second at
            // sixty frames. Sixty are in the air when each flies for half a second.
            for (due += 2; due > 0; due--)
            {
                var record = shots.shotGeneralInfoPool.New();
                record.Rest();
                (record.owner, record.target, record.m_shot) = (hunter, crab, arrow);
                shots.CreateShot(record);
            }
        };
    }

    Action Coins()
    {
        var flights = new GoldFlights();
        GoldPieces[] drops = [.. Enumerable.Range(0, 100).Select(_ => new GoldPieces())];
        var picture = new GameObject("GoldFlights");
        // The limit of 4,000 leaves room for twice the coins in the row's name.
        foreach (string name in new[] { "Faces", "Streaks" })
            new GameObject(name, picture.transform).AddComponent<ParticleSystem>(p => (p.rate, p.maxParticles, p.stretch) = (0, 4000, .2f));
        var seat = new GameObject("seat").transform;
        flights.Show(picture);
        int frame = 0;
        return () =>
        {
            // The drops take turns, one a frame. 1.7 seconds are 102 frames, and 102 times 20
            // coins are 2,040, the row's 2,000.
            var drop = drops[frame % 100];
            // A coin lives 1.7 seconds: that many drops begin in each frame.
            for (int coin = 0; coin < 20; coin++) flights.Throw(drop, 0, coin, 20, default);
            flights.FlyTo(drop, seat);
            frame++;
            flights.Advance((float)FrameTime);
            flights.Draw((float)FrameTime);
        };
    }
}
