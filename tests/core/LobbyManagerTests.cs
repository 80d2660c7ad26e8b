/*
 * Checks three managers that each decide what is current: the light of the topmost page, the
 * running tutorial and the state of the pointer. Each test builds its manager on an empty object,
 * changes the situation step by step and reads the manager's answer after each step. The tutorials
 * are Lua scripts, which the manager sees through the list in UIManager; pointer events go through
 * the world's input queue, one per frame.
 */
namespace Tests;

public class LobbyManagerTests
{
    [Fact]
    public void The_light_of_the_page_on_top_is_on()
    {
        using var world = new TestWorld();
        var all = Enumerable.Range(0, 12).Select(i => new GameObject($"{i}").AddComponent<Light>()).ToArray();
        var lights = new GameObject("lights").AddComponent<LightManager>(m => m.lights = all);
        GameObject hero = new("hero"), pet = new("pet"), stranger = new("stranger");
        Assert.Equal("", On());
        lights.OpenLight(LevelStartor.ELightNode.Hero, hero);
        lights.OpenLight(LevelStartor.ELightNode.Pet, pet);
        Assert.Equal("3", On());
        // The hero's page lies under the pet's, so closing it changes nothing visible, but it must
        // be forgotten: otherwise its light would come on when the pet's page closes at the end.
        // The stranger never opened a light and must do no harm.
        lights.ReverseLight(hero);
        lights.ReverseLight(stranger);
        Assert.Equal("3", On());
        lights.OpenLight(LevelStartor.ELightNode.SummonBoss, hero);
        Assert.Equal("11", On());
        lights.ReverseLight(hero);
        Assert.Equal("3", On());
        lights.ReverseLight(pet);
        Assert.Equal("", On());

        string On() => string.Join(' ', all.Where(l => l.gameObject.ActiveSelf).Select(l => l.Name));
    }

    /// <summary>
    /// A tutorial whose state the test steers through the fields type, idle and done. An unset
    /// field is nil, and the comparison with true turns that into false. The global Heard records
    /// the order in which tutorials begin.
    /// </summary>
    const string Guides = """
        class 'Guide'
        function Guide:IsReady() return true end
        function Guide:IsCompleted() return self.done == true end
        function Guide:IsCurAnchorEmpty() return self.idle == true end
        function Guide:GetAnchorType() return self.type end
        function Guide:GetCurAnchor() return nil end
        function Guide:OnBegin() Heard = (Heard or '') .. 'begin ' .. self.type .. ' ' end
        function Guide:UpdateAnchorList() self.updates = (self.updates or 0) + 1 end
        """;

    [Fact]
    public void One_tutorial_runs_at_a_time_and_only_an_idle_one_gives_way_to_a_more_urgent()
    {
        using var world = new ScriptWorld(("Guide", Guides));
        world.BareScene();
        var chooser = new GameObject("chooser").AddComponent<GuideStarterManager>();
        // The type is set before any frame runs, and adding the guide to UIManager's list is what
        // lets the chooser find it.
        LuaBehaviour Guide(int type)
        {
            var guide = world.Bound("Guide", $"guide {type}").GetComponent<LuaBehaviour>()!;
            guide.luaTable!.Set("type", type);
            UIManager.Need().guideStarterList.Add(guide);
            return guide;
        }

        world.Frames(2);
        Assert.False(chooser.IsGuiding());
        var calm = Guide(5);
        world.Frames(2);
        // Type 2 is more urgent than 5, but the running tutorial is not idle yet and must not be
        // interrupted.
        var urgent = Guide(2);
        world.Frames(2);
        Assert.Same(calm, chooser.GetCurStarter());
        calm.luaTable!.Set("idle", true);
        world.Frames(2);
        Assert.Same(urgent, chooser.GetCurStarter());
        Assert.Equal("begin 5 begin 2 ", world.Eval("Heard"));
        // When the urgent one is completed, the calm one is taken up again, since it was displaced
        // and not finished.
        urgent.luaTable!.Set("done", true);
        world.Frames(1);
        Assert.Same(calm, chooser.GetCurStarter());
        // The destroyed guide is not taken off the list, so the chooser has to cope with a dead
        // entry; the other one is completed, which leaves nothing to run.
        EngineObject.DestroyNow(calm.gameObject);
        world.Frames(2);
        Assert.False(chooser.IsGuiding());
        // The chooser may call only functions that the script text above defines; a missing one
        // would show up as such a line.
        Assert.DoesNotContain(world.Said, line => line.Contains("has no function"));
    }

    [Fact]
    public void The_pointer_drags_after_it_has_moved_and_a_fish_counts_only_outside_the_corner()
    {
        using var world = new TestWorld();
        var pointer = new GameObject("pointer").AddComponent<InteractiveManager>();
        var camera = new GameObject("camera").AddComponent<Camera>();
        // At 1000 units wide and 50 away, the fish is under the pointer at 300, 300 as well, so a
        // ray that misses is not what makes the last answer false.
        var fish = new GameObject("fish").AddComponent<BoxCollider>(b => b.size = new(1000, 1000, 1));
        fish.transform.Position = new(0, 0, 50);
        pointer.Init(null, camera, 1 << fish.gameObject.Layer);

        Assert.Equal("DOWN False", After(InputKind.PointerDown, 600, 500));
        // One pixel away from the press is not yet a drag; 602, 501 is about 2.2 pixels away and
        // is one. The drag still holds in the frame of the release.
        Assert.Equal("KEEP False", After(InputKind.PointerMove, 600, 501));
        Assert.Equal("KEEP True", After(InputKind.PointerMove, 602, 501));
        Assert.Same(fish.gameObject, pointer.HIT_3D_GO);
        Assert.True(pointer.IsTouchMonster());
        Assert.Equal("UP True", After(InputKind.PointerUp, 300, 300));
        Assert.False(pointer.IsTouchMonster());

        string After(InputKind kind, float x, float y)
        {
            // One event per frame, so that each state can be read before the next event replaces
            // it.
            world.World.Input.PushPointer(kind, new(x, y), 0, 0);
            world.Frame();
            return $"{pointer.MOUSE_BUTTON_STATE} {pointer.B_DRAG}";
        }
    }
}
