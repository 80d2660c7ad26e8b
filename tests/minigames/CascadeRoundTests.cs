namespace Tests;

public class CascadeRoundTests
{
    [Theory]
    [InlineData(20)]
    [InlineData(60)]
    [InlineData(144)]
    public void What_is_shown_is_what_was_reckoned(int framesASecond)
    {
        using var world = new TestWorld(1.0 / framesASecond);
        world.BareScene();
        var scene = new CascadeScene(world);
        var random = new Random(framesASecond);
        var ends = new HashSet<string>();
        for (int round = 0; round < 200; round++)
        {
            if (round % 10 == 0 || scene.End != "over") scene.Logic.StartNewLv(1 + random.Next(3), 5, 4);
            var codes = CascadeScene.Codes(random, round % 20 == 7 ? 45 : 400);
            var course = MOXA_StoneSimulation.Play(scene.Grid.GetCurLevel(), 4, codes);
            scene.Play(codes);
            Assert.Equal(course.clusters.Select(c => (c.type, c.size)), scene.Clusters);
            Assert.Equal((course.kills, course.ranOut), (scene.Kills, scene.End == "out of stones"));
            if (!course.ranOut) Assert.Equal(course.used, codes.Length - scene.Logic.m_vcStones.Count);
            ends.Add(scene.End);
        }
        Assert.Equal(3, ends.Count);
    }

    /// The server goes, or the player does. Both with the pictures, effects and sounds that ship.
    [Fact]
    public void A_round_may_end_in_the_middle_of_anything()
    {
        using var game = new RealGame();
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        var change = game.World.World.ChangeScene("cascade", () => game.World.BareScene());
        game.World.Until(() => change.IsDone, "the scene");
        MOXA_Sound.Init();
        var random = new Random(1);
        int? objects = null;
        for (int round = 0; round < 60; round++)
        {
            var scene = new CascadeScene(game.World, ResLoader.LoadPrefabInstance("MOXA_GameView_prefab", null, false)!);
            scene.Logic.StartNewLv(1 + round % 3, 1 + random.Next(3), 4);
            scene.Start(CascadeScene.Codes(random));
            Run(random.NextDouble() * 12);
            if (round % 2 == 0)
            {
                string end = scene.End;
                int level = 1 + random.Next(3);
                scene.Logic.StartNewLv(level, 15, 4);                           // a new login
                Assert.Equal((0, MOXA_StoneLogic.STATE.ST_STOP), (scene.Grid.GetStoneNum(true), scene.Logic.GetState()));
                Run(3);
                Assert.Equal(0, scene.Grid.GetStoneNum(true));
                Assert.All(scene.Root.GetComponentsInChildren<MOXA_Stone>(includeInactive: true), stone => Assert.False(stone.gameObject.ActiveSelf));
                Assert.Empty(scene.Root.GetComponentsInChildren<ParticleSystem>());
                Assert.Equal(end, scene.End);

                scene.Start(CascadeScene.Codes(random));
                Run(1.8);
                foreach (var stone in scene.Grid.GetComponentsInChildren<MOXA_Stone>())
                {
                    var picture = stone.GetComponent<UISprite>()!;
                    if (!stone.Flies) Assert.Equal(20, picture.depth);
                    if (stone.GetStoneType() < MOXA_Stone.STONE_KILL) Assert.Equal($"moxa_obj_{stone.GetStoneType() + 10 * (level - 1)}", picture.spriteName);
                }
            }
            EngineObject.Destroy(scene.Root);
            EngineObject.Destroy(scene.Tools.gameObject);
            Run(2);
            game.World.Until(() => !Sounds.Current.Playing.Any(sound => sound.audioID.StartsWith("moxa")), "silence");
            Assert.Equal(objects ??= Count(), Count());
        }
        Assert.True(game.Errors == "", game.Errors);

        static int Count() => World.Current.FindComponents<Transform>(true).Count;

        void Run(double seconds)
        {
            for (double end = Time.Game + seconds; Time.Game < end; MOXA_Sound.OnUpdate(Time.Delta)) game.World.Frame();
        }
    }
}
