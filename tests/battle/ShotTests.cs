namespace Tests;

/// Arrows and other missiles, between units that are made here.
public class ShotTests
{
    sealed class Unit : Actor
    {
        public bool Self, Monster, Fails;
        public List<string> Told = [];
        public Action<ZERER_BaseShot>? Begun, Struck;

        public Unit(string name, float z)
        {
            m_pBodyInfo = new GameObject(name);
            m_pBodyInfo.transform.Position = new(0, 0, z);
        }

        public override bool IsSelf() => Self;
        public override bool IsPlayer() => !Fails ? !Monster : throw new InvalidOperationException("stumbles");
        public override bool IsMonster() => Monster;
        public override void OnBulletInit(ZERER_BaseShot shot) { Told.Add("shot"); Begun?.Invoke(shot); }
        public override void Hurt(Actor? attacker, ZERER_BaseShot shot) => Told.Add("hurt");
        public override void OnCollision(ZERER_BaseShot shot, Actor? target)
        {
            Told.Add(target is null ? "missed" : "hit " + target.m_pBodyInfo!.Name);
            Struck?.Invoke(shot);
        }
    }

    sealed class Ground : IDisposable
    {
        public readonly TestWorld World;
        public readonly GameObject Arrow;
        public readonly Unit Hunter, Crab;
        public readonly GameShotManager Shots = null!;

        public Ground(double frame = 1 / 60.0)
        {
            World = new TestWorld(frame);
            World.BareScene(LevelStartor.EDomain.Actor);
            Shots = GameShotManager.Get()!;
            Arrow = new GameObject("arrow");
            Arrow.AddComponent<Bullet>();
            Arrow.SetActive(false);
            Hunter = new Unit("hunter", 0) { Self = true };
            Crab = new Unit("crab", 30) { Monster = true };
        }

        public ZERER_BaseShot? Shoot(Action<ShotGeneralInfo>? also = null)
        {
            var record = Shots.shotGeneralInfoPool.New();
            record.Rest();
            (record.owner, record.target, record.m_shot) = (Hunter, Crab, Arrow);
            also?.Invoke(record);
            return Shots.CreateShot(record);
        }

        public double UntilHit()
        {
            double began = Time.Game;
            World.Until(() => Hunter.Told.Count > 1, "a hit");
            return Time.Game - began;
        }

        public void Dispose() => World.Dispose();
    }

    [Theory, InlineData(20), InlineData(30), InlineData(60), InlineData(144)]
    public void An_arrow_flies_equally_fast_at_any_frame_rate_and_strikes_once(int framesASecond)
    {
        using var range = new Ground(1.0 / framesASecond);
        var shot = range.Shoot()!;
        Assert.True(shot.initFlag);
        Assert.InRange(range.UntilHit(), .48, .56);                  // 30 units at one in a sixtieth of a second
        shot.ForceExplosion();
        range.World.Run(1);
        Assert.Equal(["shot", "hit crab"], range.Hunter.Told);
        Assert.Equal(["hurt"], range.Crab.Told);
        Assert.Equal(0, range.Shots.shotCount);
    }

    [Theory]
    [InlineData("passes its aim", "hit crab", .05)]
    [InlineData("target is gone", "hit crab", .2)]
    [InlineData("target runs away", "hit crab", 3)]
    [InlineData("no projectile", "", 0)]
    [InlineData("forced", "missed", .2)]
    public void Every_flight_ends(string how, string end, double seconds)
    {
        using var range = new Ground();
        if (how == "passes its aim") range.Hunter.Begun = shot => shot.m_fSpeed = 17;
        var shot = range.Shoot(record => { if (how == "no projectile") record.m_shot = null; })!;
        double began = Time.Game;
        while (range.Shots.shotCount > 0 && !range.Hunter.Told.Exists(t => t != "shot"))
        {
            range.World.Frame();
            if (how == "target runs away") range.Crab.m_pBodyInfo!.transform.Position += Vector3.UnitZ * .95f;
            if (Time.Game - began < .19) continue;
            if (how == "target is gone") EngineObject.DestroyNow(range.Crab.m_pBodyInfo);
            if (how == "forced") range.Shots.ClearSelfShot();
        }
        Assert.InRange(Time.Game - began, seconds - .01, seconds + .05);
        Assert.Equal(end == "" ? [] : ["shot", end], range.Hunter.Told);
        range.World.Run(1);
        Assert.Equal(0, range.Shots.shotCount);
    }

    [Theory]
    [InlineData(true, "hit other")]
    [InlineData(false, "hit crab")]
    public void Only_a_monster_s_missile_strikes_whoever_runs_into_it(bool byMonster, string end)
    {
        using var range = new Ground();
        range.Hunter.Monster = byMonster;
        range.Shoot()!.OnCollideTarget(new Unit("other", 10));
        range.UntilHit();
        Assert.Equal(["shot", end], range.Hunter.Told);
    }

    [Fact]
    public void An_answer_within_the_report_may_end_all_shots_and_a_pet_leaves_its_speed_to_nobody()
    {
        using var range = new Ground();
        range.Hunter.Struck = _ => range.Shots.ClearSelfShot();
        range.Hunter.Begun = shot => shot.m_fSpeed = 3;
        for (int i = 0; i < 5; i++) range.Shoot();
        range.World.Run(1.2);
        Assert.Equal(1, range.Hunter.Told.Count(t => t == "hit crab"));
        Assert.Equal(4, range.Hunter.Told.Count(t => t == "missed"));
        range.Hunter.Begun = null;
        Assert.Equal(1, range.Shoot()!.m_fSpeed);
    }

    sealed class Failing : BulletTimeLine
    {
        public override void TriggerEvent() => throw new InvalidOperationException("a listener");
    }

    [Theory]
    [InlineData(EBulletEventType.BulletCreate), InlineData(EBulletEventType.BulletHitTarget), InlineData(EBulletEventType.BulletDestroy)]
    public void One_whose_listener_fails_strikes_all_the_same_and_goes(EBulletEventType when)
    {
        using var range = new Ground();
        range.Arrow.AddComponent<Failing>(moment => moment.eventType = when);
        int Seen() => range.World.World.Scene.RootObjects.Count(it => it.ActiveSelf);
        int objects = Seen();
        for (int i = 0; i < 3; i++) range.Shoot();
        range.World.Run(2);
        Assert.Equal((0, 3, objects), (range.Shots.shotCount, range.Hunter.Told.Count(t => t == "hit crab"), Seen()));
    }

    /// It would fail again in each frame, before those behind it have moved.
    [Fact]
    public void One_that_fails_in_mid_flight_holds_up_no_other_and_goes()
    {
        using var range = new Ground();
        var stumbler = new Unit("stumbler", 0) { Self = true };
        range.Shoot(record => record.owner = stumbler);
        for (int i = 0; i < 3; i++) range.Shoot();
        range.World.Run(.1);
        stumbler.Fails = true;
        range.World.Run(2);
        Assert.Equal((0, 3), (range.Shots.shotCount, range.Hunter.Told.Count(t => t == "hit crab")));
        Assert.Single(range.World.Complaints, complaint => complaint.Contains("stumbles"));
    }

    [Fact]
    public void A_thousand_shots_leave_nothing_behind()
    {
        using var range = new Ground();
        Volley(60);
        range.World.Run(2);
        range.World.ForgetLog();                                     // there is no content behind this scene
        int objects = range.World.World.Scene.RootObjects.Count;
        for (int i = 0; i < 17; i++) Volley(60);
        range.World.Run(2);
        Assert.Equal((0, objects), (range.Shots.shotCount, range.World.World.Scene.RootObjects.Count));
        Assert.Empty(range.World.Complaints);

        void Volley(int shots)
        {
            for (int i = 0; i < shots; i++) range.Shoot();
            range.World.Run(1.3);
        }
    }
}
