using Tests.Battle;

namespace Tests;

/// What the player sees of a hunt: his hunter in the middle, and whom he points at.
public class BattleCameraTests
{
    /// It leaves late, arrives late, and never jumps; and the way is the same at every frame rate.
    [Fact]
    public void The_camera_follows_the_hunter_smoothly()
    {
        var usual = Follow(60);
        foreach (int frames in new[] { 30, 144 })
            Assert.All(Follow(frames).Zip(usual), both => Assert.InRange(Vector3.Distance(both.First, both.Second), 0, .4f));
    }

    /// Where the camera is in each tenth of a second.
    static List<Vector3> Follow(int frames)
    {
        using var battle = new BattleWorld(1.0 / frames);
        var rig = CameraCtrl.Need().transform.Parent!;
        battle.Run(1);
        var start = rig.Position;
        battle.Self!.OnClickTerrain(new(9, 0, 4));
        var way = new List<Vector3>();
        Vector3 before = rig.Position, speed = default;
        for (int tenth = 0; tenth < 40; tenth++)
        {
            battle.Run(.1);
            var now = (rig.Position - before) / .1f;
            Assert.InRange((now - speed).Length(), 0, 3.5f);
            (before, speed) = (rig.Position, now);
            way.Add(rig.Position - start);
        }
        Assert.InRange(Vector3.Distance(new(9, 0, 4), way[^1]), 0, .3f);
        return way;
    }

    [Fact]
    public void A_held_pointer_marks_a_monster_until_it_is_let_go()
    {
        using var battle = new BattleWorld();
        var crab = battle.Monster(3025, 2, -8);
        battle.Game.Until(crab.IsModelVisible, "its model");
        var input = battle.Game.World.World.Input;
        var at = Camera.Main!.WorldToScreen(crab.GetBodyPos() + new Vector3(0, .7f, 0));
        input.PushPointer(InputKind.PointerDown, new(at.X, at.Y));
        battle.Run(.1);
        Assert.Same(crab, GameMonsterManager.Need().GetSelectMonster());
        Assert.True(GameObject.Find("eff_lock") is { } mark && Vector3.Distance(mark.transform.Position, crab.GetBodyPos()) < 1);
        input.PushPointer(InputKind.PointerUp, new(at.X, at.Y));
        battle.Run(.1);
        Assert.Null(GameMonsterManager.Need().GetSelectMonster());
        Assert.Null(GameObject.Find("eff_lock"));
        Assert.True(battle.Game.Errors == "", battle.Game.Errors);
    }

    const float WidestBlow = 7, BarsTop = 120 / 1080f;

    /// From the very first picture, also when it has fallen before.
    [Fact]
    public void Night_falls_from_the_light_of_the_day()
    {
        using var battle = new BattleWorld(.05);
        battle.Run(1);
        var node = SceneNode.Need();
        Color Light(string ground) => node.transform.Find($"bg_bc_01/bg_bc_01/{ground}/Sun")!.GetComponent<Light>()!.color;
        var day = Light("normalGround");
        for (int turn = 0; turn < 2; turn++)
        {
            node.ChangeBossGround(null, true);
            battle.Game.World.Frame();
            Assert.Equal(day.g, Light("boss_02/bossGround").g, .01f);
            battle.Run(3);
            Assert.NotEqual(day.g, Light("boss_02/bossGround").g, .1f);
            node.ChangeBossGround(null, false);
        }
    }

    /// It brings a camera that stands farther off, another light and its music. All of that goes with it, and comes again with the next.
    [Fact]
    public void A_boss_takes_along_what_it_brought()
    {
        using var battle = new BattleWorld(.05);
        battle.Run(2);
        (int Height, bool Night, string? Music) Mood() =>
            ((int)MathF.Round(CameraCtrl.Need().transform.Position.Y), SceneNode.Need().isBossGround, SoundManager.Need().GetCurrentMusic()?.audioID);
        var quiet = Mood();
        for (int turn = 0; turn < 2; turn++)
        {
            var boss = battle.Monster(3403, 0, -14);
            battle.Game.Until(boss.IsModelLoaded, "its model");
            battle.Run(8);
            Assert.Equal((37, true, "sound_bgm_84_2_loop"), Mood());
            var rim = Camera.Main!.WorldToScreen(battle.Self!.GetBodyPos() + new Vector3(0, 0, WidestBlow));
            Assert.True(rim.Y > World.Current.Display.Height * BarsTop, $"the bet's bar hides where the boss strikes, at {rim}");
            boss.DoExit(default, 2);
            battle.Run(30);                                     // it leaves in ten seconds, and its music goes on for 15
            Assert.Equal(quiet, Mood());
        }
        Assert.Equal((17, false, "sound_bgm_84"), quiet);
        Assert.True(battle.Game.Errors == "", battle.Game.Errors);
    }

    /// He may stand where a boss comes, and may walk around him.
    [Fact]
    public void A_boss_and_the_hunter_share_the_picture_wherever_he_stands()
    {
        using var battle = new BattleWorld(.05);
        battle.Self!.SetPos(new(1, 0, -17));
        var boss = battle.Monster(3403, 0, -14);
        battle.Game.Until(boss.IsModelLoaded, "its model");
        battle.Run(9);
        Assert.True(battle.Self.GetBodyPos().Z > boss.GetBodyPos().Z + 3, $"the hunter stands in or behind the boss, at {battle.Self.GetBodyPos()}");
        foreach (var place in new Vector3[] { new(0, 0, 6), new(14, 0, -14), new(12, 0, -25), new(0, 0, -25), new(-14, 0, -14) })
        {
            battle.Self.OnClickTerrain(place);
            battle.Run(9);
            Assert.InRange(Vector3.Distance(battle.Self.GetBodyPos() with { Y = 0 }, boss.GetBodyPos() with { Y = 0 }), 8, 30);
            Assert.InRange(FromThinPlace(battle.Self), 0, .5f);
            foreach (var point in new[] { battle.Self.GetCenterPos(), boss.GetBodyPos() + new Vector3(0, 3, 0) })
            {
                var seen = Camera.Main!.WorldToScreen(point);
                var size = new Vector2(World.Current.Display.Width, World.Current.Display.Height);
                Assert.True(seen.Z > 0 && seen.X > size.X * .05f && seen.X < size.X * .95f && seen.Y > size.Y * .1f && seen.Y < size.Y * .95f, $"{point} is at {seen} of {size} while the hunter stands at {place}");
            }
        }
    }

    /// What turns thin between him and the player asks where he is; and a rock right before the eye is seen through.
    [Fact]
    public void Nothing_hides_the_hunter()
    {
        using var battle = new BattleWorld(.05);
        var drawing = World.Current.Part<Drawing>();
        battle.Self!.OnClickTerrain(new(6, 0, 4));
        battle.Run(5);
        Assert.InRange(FromThinPlace(battle.Self), 0, .5f);

        var rock = GameObject.Find("East")!;
        Assert.Equal(BlendFactor.One, Drawn().Source);
        var usual = Camera.Main!;
        var show = new GameObject("Show").AddComponent<Camera>(c => (c.renderer, c.cullingMask) = (usual.renderer, usual.cullingMask));
        show.transform.Position = rock.transform.Position + new Vector3(0, 1, -8);
        usual.Enabled = false;
        battle.Run(.1);
        Assert.Equal((BlendFactor.SrcAlpha, false), (Drawn().Source, Drawn().DepthWrite));
        Assert.True(battle.Game.Errors == "", battle.Game.Errors);

        RenderState Drawn() => Assert.Single(drawing.Records, record => record.Object == rock.Name).State;
    }

    [Fact]
    public void Who_wants_to_see_no_boss_come_any_more_says_so_once_and_may_think_better_of_it()
    {
        using var battle = new BattleWorld();
        battle.Monster(3403, 0, -14);
        battle.Game.Until(() => ZERER_GlobalData.isBossPerform, "his entrance");
        var show = World.Current.FindComponent<SkipBossPerformCamera>()!;
        foreach (var widget in new Component[] { show.skipAllToggle, show.skipBtn })
        {
            var place = (RectTransform)widget.transform;
            var at = place.FindCanvas()!.EventCamera!.WorldToScreen(place.TransformPoint(new(place.rect.Center, 0)));
            battle.Game.TapAt(new(at.X, at.Y));
        }
        Assert.False(IsShown());
        Assert.False(ComesAgain());
        ZERER_GlobalData.m_iUserId++;                                       // somebody else on this machine
        Assert.True(ComesAgain());
        ZERER_GlobalData.m_iUserId--;
        Assert.False(ComesAgain());
        battle.Game.Escape();
        battle.Game.Tap("UICommonSettingWindow", "Watch");
        Assert.True(ComesAgain());

        bool IsShown() => ZERER_GlobalData.isBossPerform && show.hideBaseCamera.gameObject.ActiveSelf;
        bool ComesAgain()
        {
            show.hideBaseCamera.gameObject.SetActive(false);
            show.hideBaseCamera.gameObject.SetActive(true);
            return IsShown();
        }
    }

    /// It is about the boss, who stays whole wherever the hunter is.
    [Fact]
    public void In_a_show_nothing_turns_thin()
    {
        using var battle = new BattleWorld(.05);
        var boss = battle.Monster(3403, 0, -14);
        battle.Game.Until(() => ZERER_GlobalData.isBossPerform, "its entrance");
        AssertIsWhole();
        battle.Game.Until(() => !ZERER_GlobalData.isBossPerform, "its end");
        battle.Run(.1);
        Assert.InRange(FromThinPlace(battle.Self!), 0, .5f);
        battle.Kill(boss);
        BattleLink.Tell("bossDeathImpactCount", new object[] { 1, 3403 });
        battle.Game.Until(() => ShowStage.Need().HasPicture, "its fall");
        AssertIsWhole();

        void AssertIsWhole()
        {
            battle.Run(.1);
            Assert.True(FromThinPlace(battle.Self!) > 100);
        }
    }

    /// How far he is from where things turn thin.
    static float FromThinPlace(ZERER_BaseCharacter hunter) =>
        Vector3.Distance(hunter.GetBodyPos() + Vector3.UnitY, World.Current.Part<Drawing>().Globals.Vector(ShaderProperty.Id("_CharacterPos")).AsVector3());
}
