/*
 * Checks the ComponentExtension helpers on small object trees: searching by exact name, path or
 * part of a name, giving an object a limited life, and looking up a component that may be a script
 * or a class. The last needs a ScriptWorld with a Lua class; the others do with a plain TestWorld.
 */
namespace Tests;

public class ExtensionTests
{
    [Fact]
    public void Objects_are_found_by_name_from_the_top_and_near_ones_first()
    {
        using var world = new TestWorld();
        // The name arm_1 occurs twice: deep inside the first child and directly under the root. An
        // exact name must find the nearer one, although the deeper comes first when walking branch
        // by branch; a path picks its branch, and the fuzzy search returns the deeper.
        Transform root = New("root"), left = New("left", root), deep = New("arm_1", left), right = New("arm_1", root);
        Assert.Same(right, ComponentExtension.FindObjectByName(root, "arm_1"));
        Assert.Same(deep, ComponentExtension.FindObjectByName(root, "left/arm_1"));
        Assert.Same(deep, ComponentExtension.FuzzyFindChild(root, "arm"));
        Assert.Same(root, ComponentExtension.FuzzyFindChild(root, "oo"));
        Assert.True(ComponentExtension.FindObject(root, "leg") == null && ComponentExtension.FuzzyFindChild(root, "leg") == null);

        static Transform New(string name, Transform? parent = null) => new GameObject(name, parent!).transform;
    }

    [Fact]
    public void What_is_sure_to_be_destroyed_goes_after_its_time_and_keeps_the_time_it_had()
    {
        using var world = new TestWorld(.1);
        world.BareScene();
        var template = new GameObject("effect");
        // The template stays inactive so that its own time does not run; only the activated copy
        // may go.
        template.SetActive(false);
        ComponentExtension.MakeSureDestroy(template, 1);
        template.GetComponent<TimeDestroy>()!.Enabled = false;
        // The component is already there, switched off and set to 1 s. The second call must bring
        // it back into effect without taking over the 5 s, or the copy would still exist at 1.2 s.
        ComponentExtension.MakeSureDestroy(template, 5);
        var copy = EngineObject.Instantiate(template);
        copy.SetActive(true);
        world.Run(.8);
        Assert.True(copy != null);
        world.Run(.4);
        // The variable still holds a reference; a destroyed engine object merely compares equal to
        // null, which is why == is used here.
        Assert.True(copy == null && template != null);
    }

    [Fact]
    public void A_script_goes_before_a_component_of_the_same_name()
    {
        using var world = new ScriptWorld(("TimeDestroy", "class 'TimeDestroy'"));
        var thing = world.Bound("TimeDestroy");
        var component = thing.AddComponent<TimeDestroy>();
        Assert.IsType<LuaTable>(ComponentExtension.GetAnyComponentToLua(thing, "TimeDestroy"));
        Assert.IsType<LuaBehaviour>(ComponentExtension.GetAnyComponent(thing, "TimeDestroy"));
        // With the script gone at once, the same lookup must fall through to the component that it
        // had hidden.
        EngineObject.DestroyNow(thing.GetComponent<LuaBehaviour>()!);
        Assert.Same(component, ComponentExtension.GetAnyComponentToLua(thing, "TimeDestroy"));
        Assert.Null(ComponentExtension.GetAnyComponentToLua(thing, "Nothing"));
    }
}
