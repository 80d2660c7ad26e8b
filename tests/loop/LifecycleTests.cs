/*
 * Pins down which callbacks a component gets, and in what order, as objects are created, switched,
 * stepped, copied, destroyed and carried through scene changes. Witness components append
 * "id.callback" to a shared diary and can run a test's own action inside a callback, which lets a
 * test act in the middle of the engine's passes. A test builds a TestWorld, arranges objects,
 * drives frames and compares the text from Taken, which also empties the diary. Where the result
 * of Taken is dropped, it clears the entries of the setup.
 */
namespace Tests;

public class LifecycleTests
{
    /// Writes down what happens to it, and does what the test asks on the way.
    class Witness : Component
    {
        /// <summary>
        /// Bound to the diary that is current when the witness is constructed, so one left over
        /// from an earlier test goes on writing into its old list.
        /// </summary>
        [NotAuthored] public List<string> log = Diary;
        public static List<string> Diary = [];
        public string id = "";
        public Action<string>? act;

        void Note(string what)
        {
            // Written before the action runs, so a callback that throws still leaves its entry.
            log.Add($"{id}.{what}");
            act?.Invoke(what);
        }

        public override void OnCreate() => Note("create");
        public override void OnEnable() => Note("enable");
        public override void OnFirstFrame() => Note("first");
        public override void OnStep() => Note("step");
        public override void OnFrame() => Note("frame");
        public override void OnLateFrame() => Note("late");
        public override void OnGui() => Note("gui");
        public override void OnDisable() => Note("disable");
        public override void OnDestroy() => Note("destroy");
    }

    /// <summary>
    /// The initialiser runs before OnCreate. Set after AddComponent, the id would be missing from
    /// the first entries and the action would miss "create" and "enable".
    /// </summary>
    static Witness Add(GameObject o, string id, Action<string>? act = null) => o.AddComponent<Witness>(w => (w.id, w.act) = (id, act));

    static string Taken()
    {
        string taken = string.Join(' ', Witness.Diary);
        // Cleared and not replaced, because living witnesses hold this same list.
        Witness.Diary.Clear();
        return taken;
    }

    /// <summary>
    /// xunit constructs the class anew for each test case, so none sees entries of another.
    /// </summary>
    public LifecycleTests() => Witness.Diary = [];

    [Fact]
    public void A_component_lives_through_its_steps_in_order()
    {
        using var world = new TestWorld(.05);
        var o = new GameObject("a");
        Add(o, "a");
        Assert.Equal("a.create a.enable", Taken());
        world.Frame();
        Assert.Equal("a.first a.step a.frame a.late a.gui", Taken());
        o.SetActive(false);
        world.Frame();
        Assert.Equal("a.disable", Taken());
        o.SetActive(true);
        EngineObject.Destroy(o);
        // Destroy waits for the frame, so the object still counts as alive here, though it is
        // already condemned.
        Assert.True(o != null);
        world.Frame();
        // The condemned object still gets step, frame and late, and is gone before gui. "first"
        // does not return after the rest, since a component gets it once.
        Assert.Equal("a.enable a.step a.frame a.late a.disable a.destroy", Taken());
        Assert.True(o == null);
        Assert.Equal("null", o!.ToString());
    }

    [Fact]
    public void An_inactive_object_waits_whole_and_wakes_components_before_children()
    {
        using var world = new TestWorld();
        var o = new GameObject("a");
        o.SetActive(false);
        Add(o, "a");
        Add(new GameObject("b", o.transform), "b");
        Add(o, "c").Enabled = false;
        Assert.Equal("", Taken());
        o.SetActive(true);
        // c sits on the parent and so comes before the child's b, though it was added later. Being
        // disabled, it is created but not enabled.
        Assert.Equal("a.create a.enable c.create b.create b.enable", Taken());
    }

    [Fact]
    public void Switching_itself_off_in_its_creation_leaves_the_rest_waiting()
    {
        using var world = new TestWorld();
        var o = new GameObject("a");
        o.SetActive(false);
        Add(o, "a");
        Add(o, "b", what => { if (what == "create") o.SetActive(false); });
        Add(o, "c");
        o.SetActive(true);
        Assert.False(o.ActiveSelf);
        // b had not been enabled when it switched the object off, so it gets no disable, and c is
        // not even created.
        Assert.Equal("a.create a.enable b.create a.disable", Taken());
        o.SetActive(true);
        // The second switching on gives each component only what it still lacks: a and b are not
        // created again, c gets both calls.
        Assert.Equal("a.enable b.enable c.create c.enable", Taken());
    }

    [Fact]
    public void Switching_off_and_on_inside_a_callback_keeps_calls_in_pairs()
    {
        using var world = new TestWorld();
        var o = new GameObject("a");
        o.SetActive(false);
        Add(o, "a");
        Add(o, "b", what => { if (what == "create") { o.SetActive(false); o.SetActive(true); } });
        o.SetActive(true);
        // a was already enabled and sees a full off and on. b was still in its creation, so it is
        // enabled once, with no disable before it.
        Assert.Equal("a.create a.enable b.create a.disable a.enable b.enable", Taken());
    }

    [Fact]
    public void A_tree_dies_switched_off_first_then_own_components_then_youngest_child()
    {
        using var world = new TestWorld();
        var o = new GameObject("a");
        Add(o, "a");
        Add(new GameObject("b", o.transform), "b");
        Add(new GameObject("c", o.transform), "c");
        var never = new GameObject("n", o.transform);
        never.SetActive(false);
        Add(never, "n");
        Taken();
        EngineObject.DestroyNow(o);
        // The whole tree is switched off from the top down before anything is destroyed.
        // Destruction then takes the own components and after them the children from the last to
        // the first, so c goes before b. n was never created and hears nothing.
        Assert.Equal("a.disable b.disable c.disable a.destroy c.destroy b.destroy", Taken());
    }

    [Fact]
    public void Who_is_destroyed_or_joins_during_a_pass_gets_no_call_in_it()
    {
        // Frames of .01 are too short to bring a step within this test, hence no step entries
        // below.
        using var world = new TestWorld(.01);
        GameObject first = new("a"), second = new("b");
        Add(first, "a", what =>
        {
            // Acts only in the second frame, when both objects have had their "first" and the pass
            // over OnFrame has just begun with a.
            if (what != "frame" || Time.FrameCount != 2) return;
            EngineObject.DestroyNow(second);
            Add(new GameObject("c"), "c");
        });
        Add(second, "b");
        world.Frame();
        Taken();
        world.Frame();
        // b is destroyed before its turn and gets no frame. c joins in the middle of that pass and
        // gets no frame either, but has its "first" in time for late and gui.
        Assert.Equal("a.frame b.disable b.destroy c.create c.enable c.first a.late c.late a.gui c.gui", Taken());
    }

    [Fact]
    public void The_old_scene_is_gone_before_the_new_one_begins()
    {
        using var world = new TestWorld();
        Add(new GameObject("a"), "a");
        Add(new GameObject("b"), "b", what =>
        {
            // Puts an object into the old scene while that is being emptied; it has to be cleared
            // away with the rest.
            if (what == "destroy") Add(new GameObject("late"), "late");
        });
        var kept = new GameObject("k");
        Add(kept, "k");
        world.World.Keep(kept);
        world.Frame();
        Taken();
        var change = world.World.ChangeScene("next", () =>
        {
            Add(new GameObject("n"), "n");
            world.Clock.Advance(3);                           // a slow one; not game time
        });
        double before = Time.Game;
        world.Frame(.01);
        Assert.True(change.IsDone);
        Assert.Equal("next", world.World.Scene.Name);
        // Roots go from the youngest to the oldest, so "late", born while b dies, goes before a.
        // The kept k gets no disable or destroy, and n joins in time for the frame pass.
        Assert.Equal("b.disable b.destroy late.create late.enable late.disable late.destroy a.disable a.destroy n.create n.enable n.first k.frame n.frame k.late n.late k.gui n.gui", Taken());
        world.Frame(.01);
        // Two frames of .01 make .02; the 3 seconds that the builder spent on the clock are left
        // out.
        Assert.Equal(before + .02, Time.Game, 6);
    }

    [Fact]
    public void A_stall_counts_whole_as_game_time_but_for_five_steps_at_most()
    {
        using var world = new TestWorld(.01);
        Add(new GameObject("a"), "a");
        world.Frame();
        Taken();
        world.Frame(3);
        Assert.Equal(3.01, Time.Game, 6);
        // Game time takes the whole .01 + 3 = 3.01, while the steps are cut off at five, so the
        // two do not keep pace after a stall.
        Assert.Equal("a.step a.step a.step a.step a.step a.frame a.late a.gui", Taken());
    }

    [Fact]
    public void An_exception_ends_its_callback_and_nothing_else()
    {
        using var world = new TestWorld(.05);
        var thrown = new List<string>();
        var o = new GameObject("a");
        Add(o, "a", what => { thrown.Add(what); throw new InvalidOperationException(what); });
        Add(o, "b");
        world.Frame();
        o.SetActive(false);
        EngineObject.DestroyNow(o);
        Assert.Equal(["create", "enable", "first", "step", "frame", "late", "gui", "disable", "destroy"], thrown);
        // The second word of a message is the callback's name. Equal lists show one entry for each
        // throw, in order, and nothing else logged.
        Assert.Equal(thrown, from e in world.LogEntries select e.Message.Split(' ')[1]);
        // The diary also holds a's entries, written before its throws, so only the lines of b are
        // compared: it misses none of its calls.
        Assert.Equal("b.create b.enable b.first b.step b.frame b.late b.gui b.disable b.destroy", string.Join(' ', Witness.Diary.Where(l => l[0] == 'b')));
    }

    /// <summary>
    /// The negative place puts it ahead of witnesses that have no Place attribute, whatever its
    /// age.
    /// </summary>
    [Place(-5)] sealed class Early : Witness;

    [Fact]
    public void Calls_go_by_place_then_by_age_also_after_a_rest()
    {
        using var world = new TestWorld(.01);
        var first = new GameObject("a");
        Add(first, "a");
        Add(new GameObject("b"), "b");
        new GameObject("e").AddComponent<Early>(w => w.id = "e");
        world.Frame();
        first.SetActive(false);
        world.Frame();
        first.SetActive(true);
        Taken();
        world.Frame();
        // e was added last and still leads by its place. a comes before b although it was switched
        // on again later, so age counts from creation and not from the last enable.
        Assert.Equal("e.frame a.frame b.frame e.late a.late b.late e.gui a.gui b.gui", Taken());
    }

    [Fact]
    public void A_copy_is_wired_into_itself_and_wakes_as_a_whole()
    {
        using var world = new TestWorld();
        var template = GameObject.NewTemplate("fish");
        var fin = new GameObject("fin", template.transform);
        var root = Add(template, "root");
        Add(fin, "fin");
        // Sets up the kinds of reference a copy must tell apart: a component and objects inside
        // the tree, an owned Stats, and below a template outside the tree.
        var holder = fin.AddComponent<Holder>(h => (h.body, h.parts, h.stats.speed, h.template) = (root, [fin, template], 3, null));
        var other = GameObject.NewTemplate("other");
        holder.template = other;
        // Components added to a template, or to a child of one, get no callbacks.
        Assert.Equal("", Taken());

        var copy = EngineObject.Instantiate(template);
        Assert.Equal("root.create root.enable fin.create fin.enable", Taken());
        var copied = copy.GetComponentInChildren<Holder>()!;
        Assert.Same(copy.GetComponent<Witness>(), copied.body);
        // Inner references lead to the copy's own parts and keep their order in the array.
        Assert.Equal([copied.gameObject, copy], copied.parts);
        // What lies outside the copied tree is shared, not copied.
        Assert.Same(other, copied.template);
        // An Authored class is copied by value: a separate object with the same speed of 3.
        Assert.NotSame(holder.stats, copied.stats);
        Assert.Equal(3, copied.stats.speed);
    }

    sealed class Holder : Component
    {
        public Witness? body;
        public GameObject[] parts = [];
        public Stats stats = new();
        public GameObject? template;
    }

    [Authored] sealed class Stats { public int speed; }
    [Theory, InlineData("object"), InlineData("parent")]
    public void Who_destroys_its_tree_while_being_switched_off_leaves_nobody_running(string what)
    {
        using var world = new TestWorld(.05);
        GameObject parent = new("p"), o = new("a", parent.transform);
        // Destroys the object or its parent while the switching off is still under way, with b and
        // c yet to be told.
        Add(o, "a", step => { if (step == "disable") EngineObject.DestroyNow(what == "object" ? o : parent); });
        Add(o, "b");
        Add(new GameObject("c", o.transform), "c");
        world.Frame();
        Taken();
        o.SetActive(false);
        // The switching off reaches b and c before the first destroy. The parent has no witness,
        // so both cases read the same.
        Assert.Equal("a.disable b.disable c.disable a.destroy b.destroy c.destroy", Taken());
        world.Frame();
        Assert.Equal("", Taken());
        Assert.Empty(world.Complaints);
    }

    [Fact]
    public void A_child_wakes_also_when_its_sister_has_just_made_it_a_rectangle()
    {
        using var world = new TestWorld();
        var parent = new GameObject("p");
        parent.SetActive(false);
        GameObject first = new("a", parent.transform), second = new("b", parent.transform);
        // Gives the sister a new transform while the parent is going through its children to wake
        // them; she must be neither skipped nor woken twice.
        Add(first, "a", step => { if (step == "create") second.AddComponent<RectTransform>(); });
        Add(second, "b");
        parent.SetActive(true);
        Assert.Equal("a.create a.enable b.create b.enable", Taken());
        EngineObject.DestroyNow(parent);
        // b still goes first as the younger child, so the rectangle kept her place among the
        // children.
        Assert.Equal("a.disable b.disable b.destroy a.destroy", Taken());
    }

    [Fact]
    public void A_component_on_its_way_out_can_neither_wake_again_nor_start_a_routine()
    {
        using var world = new TestWorld(.05);
        var o = new GameObject("a");
        Witness? leaving = null;
        leaving = Add(o, "a", step =>
        {
            // Runs in both last callbacks of a and tries each way back to life: its own switch,
            // the object's switch, a second destruction and a new routine.
            if (step is not ("disable" or "destroy")) return;
            leaving!.Enabled = false;
            leaving.Enabled = true;
            o.SetActive(false);
            o.SetActive(true);
            EngineObject.DestroyNow(leaving);
            leaving.StartRoutine(Forever());
        });
        Add(o, "b");
        world.Frame();
        Taken();
        EngineObject.DestroyNow(leaving);
        // The object goes off and on once in each of a's two callbacks, which gives b a disable
        // and enable each time. a gets no further call in between.
        Assert.Equal("a.disable b.disable b.enable a.destroy b.disable b.enable", Taken());
        world.Frame();
        // b runs on undisturbed, and the absence of "routine" shows that Forever was not started.
        Assert.Equal("b.step b.frame b.late b.gui", Taken());

        System.Collections.IEnumerator Forever()
        {
            while (true)
            {
                Witness.Diary.Add("routine");
                yield return null;
            }
        }
    }

    [Fact]
    public void Destroying_again_what_is_just_being_destroyed_skips_nobody()
    {
        using var world = new TestWorld(.05);
        GameObject parent = new("p"), o = new("a", parent.transform);
        Witness? a = null;
        // From inside its own destruction, asks again for itself, for its object and for the
        // parent above.
        a = Add(o, "a", step => { if (step == "destroy") { EngineObject.DestroyNow(a); EngineObject.DestroyNow(o); EngineObject.DestroyNow(parent); } });
        var b = Add(o, "b");
        Taken();
        EngineObject.DestroyNow(o);
        // b still gets its one destroy after a's, and nobody is told twice.
        Assert.Equal("a.disable b.disable a.destroy b.destroy", Taken());
        Assert.True(a == null && b == null && o == null && parent == null);
        Assert.Empty(world.World.Scene.RootObjects);
        Assert.Empty(world.Complaints);
    }

    [Fact]
    public void The_copy_of_a_component_is_found_though_its_first_steps_change_the_object()
    {
        using var world = new TestWorld();
        var template = GameObject.NewTemplate("t");
        Add(template, "a", step => throw new InvalidOperationException());
        var wanted = template.AddComponent<Holder>();
        template.AddComponent<Leaver>();
        // Waking the copy makes its Witness throw and then has Leaver remove it. The Witness stood
        // ahead of the Holder, so a lookup by position made after the waking would miss. The
        // template's own Holder must not be found in the world.
        Assert.Same(EngineObject.Instantiate(wanted).gameObject.GetComponent<Holder>(), world.World.FindComponent<Holder>());
    }

    sealed class Leaver : Component
    {
        public override void OnCreate() => DestroyNow(GetComponent<Witness>());
    }

    [Theory, InlineData("create"), InlineData("enable"), InlineData("first"), InlineData("step"), InlineData("frame"), InlineData("late"), InlineData("gui"),
     InlineData("disable"), InlineData("destroy")]
    public void Any_step_may_ask_for_another_scene_twice_and_destroy_its_object(string when)
    {
        using var world = new TestWorld(.05);
        SceneChange? dropped = null, done = null;
        var o = new GameObject("a");
        Add(o, "a", step =>
        {
            // The check on done keeps it to one request, as the DestroyNow below can lead back
            // into this action.
            if (step != when || done is not null) return;
            // The later request replaces this one, whose builder must not run.
            dropped = world.World.ChangeScene("dropped", () => Assert.Fail("dropped"));
            done = world.World.ChangeScene("next", () => Add(new GameObject("n"), "n"));
            EngineObject.Destroy(o);
            EngineObject.DestroyNow(o);
        });
        // In the cases "create" and "enable" the action has already run inside Add and destroyed
        // the object.
        if (o != null) Add(o, "b");
        world.Frame();
        // "disable" and "destroy" do not come by themselves in a frame, so they are brought about
        // here.
        if (done is null) EngineObject.DestroyNow(o);
        world.Frame();
        // The dropped change is not done, yet does not keep anyone waiting, so a routine that
        // waits on it would not hang.
        Assert.True(done!.IsDone && !dropped!.IsDone && !dropped.KeepWaiting);
        Assert.True(o == null);
        Assert.Equal("n", world.World.Scene.RootObjects.Single().Name);
        Taken();
        world.Frame();
        Assert.Equal("n.step n.frame n.late n.gui", Taken());
        Assert.Empty(world.Complaints);
    }

    [Fact]
    public void Who_joins_a_dying_tree_ends_with_it_or_wakes_when_taken_out()
    {
        using var world = new TestWorld();
        GameObject root = new("root"), child = new("child", root.transform), saved = new("saved", root.transform);
        Witness? late = null;
        // Joins the root when that has already had its own destroy.
        Add(child, "c", step => { if (step == "destroy") late = Add(root, "late"); });
        Add(root, "r", step =>
        {
            if (step != "disable") return;
            // The tree is being switched off, so s is not created yet; taking its object out to
            // the top level wakes it at once.
            Add(saved, "s");
            saved.transform.SetParent(null);
        });
        Taken();
        EngineObject.DestroyNow(root);
        // AddComponent did return an object, but one that already compares equal to null, and the
        // diary shows no call for it.
        Assert.True(!ReferenceEquals(late, null) && late == null);
        Assert.Equal("r.disable s.create s.enable c.disable r.destroy c.destroy", Taken());
    }
}
