/*
 * Runs units on a small packed game and checks what their animator, model events, buffs, effects
 * and motion do over simulated time. Body, Model and Graph are the texts that the fixture packs;
 * Make builds a unit from them in the order the game needs and can return before the model is
 * loaded. The witnesses in the model write their names into one shared list, which Said reads and
 * empties, so each call tells only what happened since the last.
 */
namespace Tests.Battle;

/// Writes down when its moment comes.
[Authored]
public sealed class ModelEventWitness : ModelEventTimeLine
{
    /// <summary>
    /// Static because the witnesses are made from a template and can't be handed a list. All tests
    /// share it, so the constructor empties it before each.
    /// </summary>
    public static readonly List<string> Said = [];
    public override void OnTrigger(AnimatorState? state) => Said.Add(Name);
}

/// Units without a server: their body, their model, and what they show.
public sealed class ActorTests : IDisposable
{
    /// <summary>
    /// The type chooses the body to load. Types 1 and 2 both have one in the packed content, but
    /// only type 1 has a model.
    /// </summary>
    sealed class Unit(int type = 1) : Actor
    {
        public override string GetAssetKey() => $"monster_{type}_prefab";
        public override bool IsMonster() => true;
    }

    const string Body = """
        object monster_1 layer=GameFish
          ZERER_MonsterReferenceNode centerPos=@Center attackPos0=@Center goEffectBuff=@Center alwaysVisible=true
          object Center position=0,1,0
          object effPart
            object eff_slowDown
              ParticleSystem
        """;

    /// <summary>
    /// Each child is named after the word it should leave in the list when its event comes: at a
    /// time within a state, on entering a state, or, for Born, on the creation of the actor.
    /// </summary>
    const string Model = """
        object actor_monster_1 active=false
          ActorModel animator=@ bodyList=@Body
          Animator Controller=fish
          object Body
            SkinnedMeshRenderer
          object Snap
            ModelEventWitness state=Skill0 time=.3
          object Roar
            ModelEventWitness state=Appear eventType=StateEnter
          object Fall
            ModelEventWitness state=Death eventType=StateEnter
          object Loot
            ModelEventWitness state=Death time=.5 once=true
          object Born
            ModelEventWitness eventType=ActorCreate
          object Bite
            ModelEventWitness state=Skill3 time=.2
        """;

    /// <summary>
    /// The state named Dead carries a behaviour called Death. The model's events go by the
    /// behaviour's name, while GetAnimatorCurrentStateInfo gives the state's. No transition leads
    /// to Appear or Skill3, so these two must be entered by a direct call. Skill3 also has exit=1
    /// and plays to its end even after its flag is gone, whereas Skill0 may leave in mid-loop.
    /// </summary>
    const string Graph = """
        bools = IsRunning, Death, Exit, Skill0, Skill3
        floats = IdleRun, BattleMode, RunSpeed
        states
          - name=Idle length=1 loop=true
            behaviours
              - AnimatorStateIdle state=Idle
          - name=Appear length=1
            behaviours
              - AnimatorStateAppear state=Appear
            transitions
              - to=Idle exit=1
          - name=Skill0 tag=Skill length=.5 loop=true
            behaviours
              - AnimatorStateSkill state=Skill0
            transitions
              - to=Idle when=!Skill0
          - name=Skill3 tag=Skill length=1
            behaviours
              - AnimatorStateSkill state=Skill3
            transitions
              - to=Idle when=!Skill3 exit=1
          - name=Dead length=1
            behaviours
              - AnimatorStateDeath state=Death
            transitions
              - to=Idle when=!Death
        any
          - to=Dead when=Death
          - to=Skill0 when="Skill0 & !Death"
        """;

    /// <summary>
    /// Field initializers run before the constructor's body, so a started game is ready for each
    /// test and for each row of a theory.
    /// </summary>
    readonly PackedGame game = new PackedGame(("units/monster_1.prefab", Body), ("units/actor_monster_1.prefab", Model), ("units/fish.controller", Graph),
        ("units/monster_2.prefab", "object monster_2\n  ZERER_MonsterReferenceNode alwaysVisible=true"), ("units/eff_buff_1.prefab", "object eff_buff_1"), ("units/eff_buffShort_101.prefab", "object eff_buffShort_101")).Pack().Start();

    TestWorld World => game.World;

    public ActorTests() => ModelEventWitness.Said.Clear();
    public void Dispose() => game.Dispose();

    /// <summary>
    /// Empties the list as well, so a call whose result is ignored serves to drop what was said so
    /// far.
    /// </summary>
    static string Said()
    {
        string said = string.Join(", ", ModelEventWitness.Said);
        ModelEventWitness.Said.Clear();
        return said;
    }

    /// <summary>
    /// The load starts before the body is made active and is awaited last. Without the wait the
    /// caller gets a unit whose model is still on its way, and can act in that gap.
    /// </summary>
    Unit Make(bool withModel = true)
    {
        World.Frame();                                          // until then the runner's context lies over the client's own
        var unit = new Unit();
        Assert.True(unit.InitBody(LevelStartor.Need().gameObject));
        unit.InitMotion(true);
        var load = unit.InitAnimatorController();
        unit.SetBodyActive(true);
        if (withModel) World.Wait(load);
        return unit;
    }

    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    [InlineData(144)]
    public void A_unit_appears_attacks_is_hidden_and_dies_and_shows_what_its_status_says(int frames)
    {
        // Set before the unit is made, so the whole course runs at this rate. The expected events
        // are the same for 30, 60 and 144 frames a second.
        World.FrameLength = 1.0 / frames;
        var unit = Make();
        World.Frames(2);
        Assert.Equal("Born", Said());
        unit.SetAnimatorAppear();
        World.Run(.5);
        // Appear lasts one second: still running after .5, and over after 1.1, when its exit has
        // led to Idle.
        Assert.True(unit.IsAnimatorAppearAction());
        World.Run(.6);
        Assert.Equal(("Roar", "Idle", false), (Said(), unit.GetAnimatorCurrentStateInfo(0).Name, unit.IsAnimatorAppearAction()));

        // Half a second each: two whole loops and the beginning of the third.
        unit.SetAnimatorCurSkillType(EActorSkill.Skill0, false);
        World.Run(.4);
        // At .4 s the first loop of .5 isn't over. Later the skill counts as ended although the
        // state goes on looping, because its flag is still set.
        Assert.False(unit.IsAnimatorSkillEnd(0));
        World.Run(.7);
        Assert.Equal("Snap, Snap", Said());
        Assert.True(unit.IsAnimatorSkillEnd(0));

        // Out of sight in mid-attack everything is over; the status ends, and the next one is idle.
        var model = unit.GetActorModel()!.gameObject;
        model.SetActive(false);
        // A hidden animator doesn't move on, so both questions must answer yes, or whoever waits
        // for the end of the blow would wait for as long as the unit is hidden.
        Assert.True(unit.IsAnimatorSkillEnd(0) && unit.IsAnimatorActionEnd());
        unit.SetAnimatorCurSkillType(EActorSkill.Null, false);
        World.Run(.3);
        model.SetActive(true);
        World.Run(.7);
        Assert.Equal(("", "Idle"), (Said(), unit.GetAnimatorCurrentStateInfo(0).Name));

        // Still attacking when it is seen again: each blow comes once, however often its events were collected.
        unit.SetAnimatorCurSkillType(EActorSkill.Skill0, false);
        World.Run(.1);
        model.SetActive(false);
        World.Run(.1);
        model.SetActive(true);
        World.Run(.4);
        Assert.Equal("Snap", Said());

        unit.SetAnimatorCurSkillType(EActorSkill.Null, false);
        unit.OnDied();
        World.Run(.8);
        // Fall comes on entering the state and Loot partway through it, both within .8 s.
        Assert.Equal("Fall, Loot", Said());
        model.SetActive(false);
        World.Run(.1);
        model.SetActive(true);
        World.Run(.1);
        // Being hidden and shown again keeps the dead unit dead, and neither event is told a
        // second time.
        Assert.Equal(("", "Dead", true), (Said(), unit.GetAnimatorCurrentStateInfo(0).Name, unit.IsAnimatorActionEnd()));
        unit.OnRevive();
        World.Run(.3);
        Assert.Equal("Idle", unit.GetAnimatorCurrentStateInfo(0).Name);
        Assert.Empty(World.Complaints);
    }

    [Fact]
    public void What_was_wanted_before_the_model_came_reaches_it()
    {
        var unit = Make(withModel: false);
        // With no model there is nothing to wait for: actions count as ended, no appearance is
        // running and the skill type is -1.
        Assert.Equal((true, false, -1), (unit.IsAnimatorActionEnd(), unit.IsAnimatorAppearAction(), unit.GetCurSkillType()));
        unit.SetAnimatorSpeed(2);
        unit.SetAnimatorHurt(true);
        unit.SetAnimatorCurSkillType(EActorSkill.Skill0, true);
        World.Until(unit.IsModelLoaded, "the model");
        var animator = unit.GetActorModel()!.animator;
        World.Frames(3);
        // Speed and skill are kept until the model is there and then reach its animator. The hurt
        // asked for in the meantime isn't shown later.
        Assert.Equal((2, false, "Skill0", 0), (animator.speed, animator.GetBool("Hurt"), animator.CurrentState.Name, unit.GetCurSkillType()));
        // The wish has been handed on and no longer counts as new.
        Assert.False(unit.mModelInfo.animatorSpeed.IsChanged());
    }

    /// The crab that waved when the player turned away does not wave on; the boss in its second phase stands like one.
    [Fact]
    public void What_changes_out_of_sight_is_so_when_it_is_seen_again()
    {
        var unit = Make();
        World.Frames(3);
        var model = unit.GetActorModel()!;
        unit.ChangeAnimatorSpecialIdle(true);
        model.gameObject.SetActive(false);
        unit.ChangeAnimatorSpecialIdle(false);
        unit.ChangeAnimatorIdle(1);
        model.gameObject.SetActive(true);
        // No frame runs between showing the model and this line, so the values must already be
        // right at the moment it is seen.
        Assert.Equal((false, 1), (model.animator.GetBool("SpecialIdle"), model.animator.GetFloat("IdleChange")));
    }

    [Fact]
    public void A_model_that_comes_too_late_leaves_nothing_and_no_body_gets_two()
    {
        // Three ways to lose a load in flight: the model is released, the body is destroyed, or a
        // release is followed by a new load for the same unit.
        var released = Make(withModel: false);
        released.ReleaseModel();
        var gone = Make(withModel: false);
        ResLoader.DestroyObject(gone.m_pBodyInfo);
        var twice = Make(withModel: false);
        twice.ReleaseModel();
        var load = twice.InitAnimatorController();
        // While a load is running, asking again gives a finished task at once and starts no second
        // load.
        Assert.True(twice.InitAnimatorController().IsCompleted);
        World.Wait(load);
        World.Run(.3);
        Assert.Equal((false, false, true), (released.IsModelLoaded(), gone.IsModelLoaded(), twice.IsModelLoaded()));
        Assert.False(released.isModelLoading || twice.isModelLoading);
        // Inactive ones are counted too. The load that the third unit gave up must not deliver its
        // model beside the new one.
        Assert.Single(LevelStartor.Need().GetComponentsInChildren<ActorModel>(true));
        Assert.Empty(World.Complaints);
    }

    [Fact]
    public void Buffs_are_loaded_once_and_the_last_wish_counts()
    {
        var unit = Make();
        // All three calls come before the buff has loaded. They must lead to a single object, and
        // the last one leaves it switched off.
        unit.ShowBuff(1, true);
        unit.ShowBuff(1, true);
        unit.ShowBuff(1, false);
        unit.ShowShortBuff(Actor.EActorShortBuffType.TransferIn, true);
        unit.ShowPropBuff(7, true);                         // nobody has made that one
        World.Run(.3);
        // The prefix would also match eff_buffShort_101, so the list below shows too that short
        // buffs don't hang at the centre slot.
        var buffs = unit.GetSlotCenter()!.gameObject.GetComponentsInChildren<Transform>(true).Where(t => t.Name.StartsWith("eff_buff")).Select(t => (t.Name, t.gameObject.ActiveSelf));
        Assert.Equal([("eff_buff_1", false)], buffs);
        Assert.True(unit.m_dicShortBuffEff[101].Now!.ActiveSelf);
        Assert.Empty(World.Complaints);
    }

    [Fact]
    public void A_state_that_begins_anew_does_each_thing_once_in_each_run()
    {
        World.FrameLength = 1 / 30.0;
        var unit = Make();
        unit.OnDied();
        World.Run(.8);
        unit.OnDied();                                          // fades into itself
        World.Run(.9);
        // Loot is marked once=true, yet it comes twice: the mark holds for one run of the state,
        // not for the life of the unit.
        Assert.Equal("Born, Fall, Loot, Fall, Loot", Said());
        unit.OnRevive();
        World.Run(.5);

        unit.SetAnimatorCurSkillType(EActorSkill.Skill3, false);
        World.Run(1.1);
        Assert.True(unit.IsAnimatorSkillEnd(3));
        // Asking for the skill that is already set starts it anew. Half a second later it counts
        // as running again, and Bite has come a second time.
        unit.SetAnimatorCurSkillType(EActorSkill.Skill3, false);
        World.Run(.5);
        Assert.Equal((false, "Skill3", "Bite, Bite"), (unit.IsAnimatorSkillEnd(3), unit.GetAnimatorCurrentStateInfo(0).Name, Said()));
        World.Run(.7);
        Assert.True(unit.IsAnimatorSkillEnd(3));
    }

    [Fact]
    public void What_began_and_ended_out_of_sight_is_never_played()
    {
        var unit = Make();
        World.Frames(3);
        // Drops the Born from the model's arrival, so that the empty string below speaks only of
        // what follows.
        Said();
        var model = unit.GetActorModel()!.gameObject;
        model.SetActive(false);
        unit.SetAnimatorCurSkillType(EActorSkill.Skill3, false);
        unit.SetAnimatorCurSkillType(EActorSkill.Null, false);
        unit.OnDied();
        unit.OnRevive();
        model.SetActive(true);
        World.Run(.7);
        // A skill and a death both came and went while the model was hidden, and neither leaves an
        // event or a state behind.
        Assert.Equal(("", "Idle"), (Said(), unit.GetAnimatorCurrentStateInfo(0).Name));
    }

    [Fact]
    public void Models_that_are_missing_keep_nobody_else_waiting()
    {
        new GameObject("eye").AddComponent<CameraCtrl>();
        // Three units whose model doesn't exist stand in front of the one whose model does, so a
        // failed load that kept its turn would hold up the last.
        List<Unit> units = [new(2), new(2), new(2), new(1)];
        foreach (var unit in units)
        {
            unit.InitBody(LevelStartor.Need().gameObject);
            unit.InitMotion(true);
            unit.SetBodyActive(true);
        }
        for (int i = 0; i < 60 && !units[3].IsModelLoaded(); i++)
        {
            // InitAnimatorController isn't called here as it is in Make; the test drives the
            // visibility update in each frame instead.
            foreach (var unit in units) unit.UpdateActorModelVisible();
            World.Frame();
        }
        Assert.True(units[3].IsModelLoaded());
    }

    [Fact]
    public void A_buff_for_who_has_no_body_any_more_is_not_left_in_the_scene()
    {
        var unit = Make();
        unit.ShowBuff(1, true);
        World.Run(.3);
        ResLoader.DestroyObject(unit.m_pBodyInfo);
        // Lets the destruction of the body take effect before the buffs are asked for again.
        World.Frames(2);
        unit.ShowBuff(1, true);
        unit.ShowShortBuff(Actor.EActorShortBuffType.TransferIn, true);
        World.Run(.3);
        // Looks through the whole world with inactive objects included, since a buff without an
        // owner could lie anywhere.
        Assert.DoesNotContain(World.World.FindComponents<Transform>(true), place => place.Name.StartsWith("eff_buff"));
    }

    [Fact]
    public void A_released_unit_is_in_no_set_of_highlights()
    {
        var sets = new GameObject("sets");
        sets.AddComponent<ActorHittedCommandBufferMgr>();
        sets.AddComponent<SceneIceEffectActorMgr>();
        sets.AddComponent<SceneProjectionShadowMgr>();
        var unit = Make();
        unit.ShowMonsterHitEffect();
        unit.SetVisibleEffHurt(true);
        unit.SetVisibleEffFreeze(true);
        Assert.Equal((1, 1, 1), Sizes());
        // Hiding takes the model out of the shadow set only; the hit and ice sets let go of it on
        // release.
        unit.GetActorModel()!.gameObject.SetActive(false);
        Assert.Equal((1, 1, 0), Sizes());
        unit.ReleaseModel();
        Assert.Equal((0, 0, 0), Sizes());

        static (int, int, int) Sizes() =>
            (ActorHittedCommandBufferMgr.Need().rendererList.Count, SceneIceEffectActorMgr.Need().modelList.Count, SceneProjectionShadowMgr.Need().modelList.Count);
    }

    [Fact]
    public void Walkers_stop_where_they_are_told_and_flyers_hang_in_the_air_while_they_are_frozen()
    {
        // A square floor at height 2, 50 on each side. SetPos takes x and z, and the height comes
        // from this mesh.
        new GameObject("room").AddComponent<NavGround>(g => g.mesh = new NavMesh([[new(0, 2, 0), new(0, 2, 50), new(50, 2, 50), new(50, 2, 0)]]));
        var walker = Make(withModel: false);
        walker.m_motion!.SetPos(5, 5);
        Assert.Equal(new(5, 2, 5), walker.GetBodyPos());            // a server knows no heights
        walker.StartMove(new(5, 0, 15));
        World.Run(1);
        // From z = 5 to about 10 in one second, so the walker makes some 5 units a second.
        Assert.InRange(walker.GetBodyPos().Z, 9.8f, 10.1f);
        // Speed 0 is how a unit is frozen. It stays where it is and refuses a new goal, but keeps
        // the old one.
        walker.SetMoveSpeed(0);
        World.Run(.5);
        Assert.False(walker.m_motion.StartMove(new(9, 0, 9)));
        // GetMoveSpeed still gives the unit's own speed, not the 0 set above. The 5 units left to
        // z = 15 then take about one second of the 1.2.
        walker.SetMoveSpeed(walker.GetMoveSpeed());
        World.Run(1.2);
        Assert.True(walker.IsNeedToStop() && !walker.m_motion.IsRunning());

        var bird = new GameObject("bird").AddComponent<ZERER_MotionFly>();
        bird.Init(bird.gameObject, true, 5, 0);
        bird.StartMove(new(10, 0, 0));
        World.Run(1);
        bird.SetSpeed(0);
        World.Run(3);
        // One second at speed 5 has brought it to x = 5, and the three frozen seconds neither move
        // it nor turn it away from its goal.
        Assert.InRange(bird.GetPos().X, 4.9f, 5.1f);
        Assert.InRange(Vector3.Dot(bird.transform.Forward, Vector3.UnitX), .99f, 1.01f);
        bird.SetSpeed(5);
        World.Run(1.1);
        // The remaining 5 units take one second; it has stopped at most .2 from the goal.
        Assert.False(bird.IsRunning());
        Assert.InRange(bird.GetRemainingDistance(), 0, .2f);
    }

    [Fact]
    public void A_crowd_in_battle_leaves_no_garbage()
    {
        LevelStartor.Need().FrameDisplay!.EnablePerfMem = false;        // for developers; it looks through the whole process now and then
        // A floor of 100 by 100 holds all starting places (x up to 87) and the goals at z = 99.
        new GameObject("room").AddComponent<NavGround>(g => g.mesh = new NavMesh([[new(0, 0, 0), new(0, 0, 100), new(100, 0, 100), new(100, 0, 0)]]));
        for (int i = 0; i < 30; i++)
        {
            var unit = Make();
            unit.m_motion!.SetPos(i * 3, 1);
            // One half attacks and the other walks, so animation events and motion are both
            // measured.
            if (i % 2 == 0) unit.SetAnimatorCurSkillType(EActorSkill.Skill0, true);
            else unit.StartMove(new(i * 3, 0, 99));
        }
        // A list that grew during the measurement would allocate and be counted against the game.
        ModelEventWitness.Said.EnsureCapacity(10000);
        // Lets loading, first calls and caches settle before the count begins.
        World.Frames(100);
        long before = GC.GetAllocatedBytesForCurrentThread();
        World.Frames(200);
        // Counts this thread only, as an average per frame. The integer division rounds down, so
        // up to 10,199 bytes over the 200 frames still pass.
        Assert.InRange((GC.GetAllocatedBytesForCurrentThread() - before) / 200, 0, 50);
    }

    [Fact]
    public void Events_of_a_units_life_are_told_to_its_body_only()
    {
        var unit = Make();
        World.Frames(3);
        Said();
        unit.TriggerModelEvent((int)EModelEventType.ActorCreate);
        Assert.Equal("Born", Said());
        Assert.Empty(World.Complaints);
        // Code 0 means a time event, which can't be triggered directly and has its own message.
        // The other three are turned down as wrong input, and the errors come in the order of the
        // calls.
        foreach (int wrong in new[] { 0, 1, 99, 200 }) unit.TriggerModelEvent(wrong);
        Assert.Equal(["时间事件不能直接触发", "状态事件输入错误", "状态事件输入错误", "状态事件输入错误"], World.LogEntries.Where(e => e.Kind == LogKind.Error).Select(e => e.Message));
    }

    /// <summary>
    /// The cases fit five sectors of 72 degrees, the first centred on 0. The points aren't numbered
    /// in the order of the turn: 1, 2, 4, 5, 3.
    /// </summary>
    [Theory]
    [InlineData(0, 1)]
    [InlineData(36, 2)]
    [InlineData(108, 4)]
    [InlineData(180, 5)]
    [InlineData(262, 3)]
    [InlineData(334.5f, 1)]
    public void Gourds_fly_to_the_point_that_the_unit_faces(float yaw, int point)
    {
        var unit = new Unit { m_pBodyInfo = new GameObject("body") };
        // The added .01 moves the angle just past a border, so 36 falls clearly into the sector of
        // point 2 whatever the rounding.
        unit.m_pBodyInfo.transform.LocalEulerAngles = new(0, yaw + .01f, 0);
        Assert.Equal(point, unit.GetThrowGourdPoint());
        // The body stands at the origin, so the length of the position is its distance from the
        // unit: 3 for each point.
        Assert.InRange(unit.GetThrowGourdPointPos(point).Length(), 2.99f, 3.01f);
    }
}
