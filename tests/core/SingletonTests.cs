namespace Tests;

public class SingletonTests
{
    sealed class Whole : GlobalSingletonObject<Whole>
    {
        public int inits;
        public override void Init()
        {
            inits++;
            Assert.Same(this, Get());
        }
    }

    sealed class Local : SceneSingletonObject<Local>;
    sealed class Placed : SingletonObject<Placed>
    {
        public bool ready;
        public override void Init() => ready = true;
    }

    sealed class Plain : Singleton<Plain>
    {
        public static int cleaned;
        public void Clean() => cleaned++;
    }

    [Fact]
    public void A_global_one_waits_for_the_root_object_and_goes_with_it()
    {
        using var world = new TestWorld();
        Assert.True(Whole.Get() == null);
        GlobalObject.Initialize();
        GlobalObject.Initialize();
        Assert.False(Whole.CheckInstance());
        var first = Whole.Need();
        Assert.Equal((1, "Whole", "GlobalObject"), (Whole.Need().inits, first.Name, first.transform.Parent!.Name));

        world.World.ChangeScene("next", () => { });
        world.Frame();
        Assert.Same(first, Whole.Get());

        GlobalObject.DestroyInstance();
        Assert.True(first == null);
        GlobalObject.Initialize();
        Assert.NotSame(first, Whole.Get());
        Assert.Equal(1, Whole.Need().inits);
        Assert.Empty(world.Complaints);
    }

    [Fact]
    public void A_scenes_own_ends_with_the_scene_and_is_not_made_again_while_it_ends()
    {
        using var world = new TestWorld();
        Assert.True(Local.Get() == null);
        var scene = world.BareScene();
        var first = Local.Need();
        Assert.Same(scene.transform, first.transform.Parent);
        bool asked = false;
        new GameObject("last").AddComponent<AtTheEnd>(a => a.act = () => { EngineObject.DestroyNow(first.gameObject); asked = Local.Get() == null; });
        world.World.ChangeScene("next", () => world.BareScene());
        world.Frame();
        Assert.True(asked);
        Assert.NotSame(first, Local.Get());
        Assert.Empty(world.Complaints);
    }

    [Fact]
    public void Who_ends_with_the_scene_still_finds_its_managers_though_he_came_first()
    {
        using var world = new TestWorld();
        bool found = false;
        new GameObject("first").AddComponent<AtTheEnd>(a => a.act = () => found = UIManager.Get() != null && TimerManager.Get() != null);
        world.BareScene();
        TimerManager.Get();
        world.World.ChangeScene("next", () => { });
        world.Frame();
        Assert.True(found);
    }

    sealed class AtTheEnd : Component
    {
        public Action? act;
        public override void OnDestroy() => act!();
    }

    [Fact]
    public void A_placed_one_is_initialised_by_the_first_who_asks_and_replaced_by_the_last_who_comes()
    {
        using var world = new TestWorld();
        Assert.True(Placed.Get() == null);
        var first = new GameObject("a").AddComponent<Placed>();
        Assert.True(Placed.CheckInstance() && !first.ready);
        Assert.True(Placed.Need().ready);
        var second = new GameObject("b").AddComponent<Placed>();
        Assert.Same(second, Placed.Get());
        Assert.Contains("SingletonObject multiple:Placed", world.Complaints.Single());
    }

    [Fact]
    public void A_plain_one_is_cleaned_on_release()
    {
        using var world = new TestWorld();
        var first = Plain.GetInstance();
        int before = Plain.cleaned;
        Plain.ReleaseInstance();
        Assert.Equal((before + 1, false), (Plain.cleaned, Plain.CheckInstance()));
        Assert.NotSame(first, Plain.GetInstance());
    }
}
