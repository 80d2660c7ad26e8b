/*
 * Exercises the client's start-up and its world-level managers in simulated worlds, and checks
 * what a player or the log would notice. Most tests open a world or a whole game, step it by
 * frames or seconds, and then read the managers' state. The start-up test drives the splash
 * through an SDK double whose readiness it controls, while the others cover reading ahead, the
 * drop in effects quality at low frame rates, and the debug console. Settings are changed between
 * steps on the same managers, so the order of the steps within a test matters.
 */
namespace Tests;

public class StartTests
{
    sealed class SlowSdk : SdkApiBase
    {
        public bool ready;
        /// <summary>
        /// The start fails, but ready alone decides what IsSDKInitiated answers, so the test can
        /// tell a failed start from an SDK that is not ready.
        /// </summary>
        public override void Init() => throw new InvalidOperationException("no network");
        public override bool IsSDKNeedInitBeforeDwnloadAction() => true;
        public override bool IsSDKInitiated() => ready;
    }

    [Fact]
    public void The_splash_waits_for_an_sdk_that_must_be_ready_first_whatever_became_of_its_start()
    {
        using var game = new RealGame();
        var sdk = new SlowSdk();
        BuiltIn.Put("sdk", "Tessara");
        // The factory hands out this one instance, so setting sdk.ready later reaches the object
        // that the game is asking.
        RPG_SdkManager.Tessara = () => sdk;
        game.Until(GlobalObject.CheckInstance, "the root object");
        game.World.Run(3);
        // After three seconds the bar is still at 0 and the catalogue manager does not exist: the
        // start has not gone past the SDK.
        Assert.Equal((1, false, 0), (Preferences.User.GetInt("QUMOUserAgreementAgreed"), AssetBundleCatalogMgr.CheckInstance(), ZERER_Start.Need().slider.value));
        Assert.StartsWith("Error: InitSDK failed:System.InvalidOperationException: no network", game.World.Complaints.Single());

        sdk.ready = true;
        game.World.Run(.5);
        // Half a second after the SDK is ready the bar stands near the middle, so it fills with
        // time and does not jump.
        Assert.InRange(ZERER_Start.Need().slider.value, .4f, .55f);
        game.Until(() => game.World.World.FindComponent<LoginMain>() is not null, "the login");
        // The loading image outlasts the arrival of the login and goes within the next 0.6
        // seconds.
        Assert.True(ZERER_Start.Need().loadingImage.ActiveSelf);
        game.World.Run(.6);
        Assert.False(ZERER_Start.Need().loadingImage.ActiveSelf);
    }

    /// Another thread does so, while the window opens.
    [Fact]
    public async Task The_first_scene_is_read_without_a_world()
    {
        string content = RealGame.Packed;
        // The world is disposed of before the reading starts, so ReadAhead has to manage with none
        // alive. Awaiting Game.Ahead rethrows whatever went wrong there.
        using (new TestWorld()) { }
        Folders.Data = content;
        BuiltIn.Reset();
        foreach (bool installer in new[] { false, true })
        {
            Game.ReadAhead(installer);
            await Game.Ahead;
        }
    }

    [Fact]
    public void A_slow_device_gives_up_the_high_effects_quality_once()
    {
        // With this length 150 frames fill five seconds, which is 30 a second. The 151 frames
        // below go just past that and the quality stays high.
        using var world = new TestWorld(5 / 150.0);
        world.BareScene();
        GlobalObject.Initialize();
        var settings = SettingManager.Need();
        Assert.Equal((1, 1), (Preferences.User.GetInt("BY_GameBGMusic"), Preferences.User.GetInt("BY_GameSound")));
        int calls = 0;
        settings.action = () => calls++;
        world.Frames(151);
        Assert.True(settings.bEffectsQualityLevel);
        // Now 148 frames fill five seconds, about 29.6 a second, and that is too few. The 450
        // frames last some 15 seconds, yet the action is called once.
        world.FrameLength = 5 / 148.0;
        world.Frames(450);
        Assert.Equal((false, 1), (settings.bEffectsQualityLevel, calls));

        // Where nobody needs more pictures, or may have them, few say nothing about the device.
        settings.bEffectsQualityLevel = true;
        var pace = new Pace(world.World);
        foreach (var (domain, most) in new[] { (LevelStartor.EDomain.Lobby, 60), (LevelStartor.EDomain.Battle, 30) })
        {
            (LevelStartor.Need().domain, App.FrameRate) = (domain, most);
            for (int i = 0; i < 450; i++)
            {
                pace.PicturesASecond();
                world.Frame();
            }
            Assert.True(settings.bEffectsQualityLevel);
        }

        settings.bEffectsQualityLevel = true;
        world.World.Input.PushKey(Key.K, true);
        // With isRelease set, pressing K leaves the quality alone.
        AppSetting.clientSetting!.isRelease = true;
        world.Frame();
        Assert.True(settings.bEffectsQualityLevel);
    }

    [Fact]
    public void The_console_collects_while_it_is_shown_and_folds_repeats()
    {
        using var world = new TestWorld();
        world.BareScene();
        var console = DebugManager.Need();
        Log.Info("unseen");
        console.VISIBLE = true;
        world.Frames(2);
        // Drops whatever was logged while the console opened, so that the list holds just the
        // texts below.
        console.logs.Clear();
        foreach (string text in new[] { "a", "a", "a", "b", "a" }) Log.Info(text);
        Log.Warn("w");
        Log.Error("e");
        Assert.Equal("a a a b a w e", Shown());
        // Folding joins equal neighbours only: a a a b a becomes a b a, and the last a stays
        // because b stands before it.
        console.collapse = true;
        Assert.Equal("a b a w e", Shown());
        console.errorEnable = false;
        Assert.Equal("a b a w", Shown());
        (console.restrictLogCount, console.maxLogs) = (true, 3);
        // The limit of 3 counts the hidden error too. Of all the entries w, e and c remain, and e
        // shows again once errors are enabled.
        Log.Info("c");
        console.errorEnable = true;
        Assert.Equal("w e c", Shown());
        world.World.Input.PushPointer(InputKind.PointerDown, new(36, 66), 0, 0);     // "Clear", at the lower left
        world.Frame();
        Assert.Empty(console.logs);
        console.VISIBLE = false;
        Log.Info("unseen");
        Assert.Empty(console.logs);

        string Shown() => string.Join(' ', console.ShownLogs().Select(l => l.message));
    }
}
