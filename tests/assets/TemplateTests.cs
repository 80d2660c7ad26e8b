/*
 * Turns indented template and scene text into objects and checks the fields, references and errors
 * that come out. Fish, Hook and the Reaction classes are the components and values which the texts
 * fill in. Content registers their assembly and then hands the texts to LooseAssets, from which a
 * test loads a template and may instantiate it. Scenes take another way, through BuiltIn and
 * Scenes.Load, and arrive only after frames have run.
 */
namespace Tests;

/// <summary>
/// Template text may write a value in small letters, as in mood=angry. The names are also listed,
/// in this order, in the error for an unknown one.
/// </summary>
public enum Mood { Calm, Angry }

/// <summary>
/// Not sealed, because an entry of a Reaction list may name a derived class. An entry without a
/// class name becomes a plain Reaction.
/// </summary>
[Authored]
public class Reaction
{
    public string text = "";
    public Component? target;
}

[Authored]
public sealed class LoudReaction : Reaction
{
    public float volume = 1;
}

/// <summary>
/// Has one field for each kind of value that a template can write: numbers, flags, enums, vectors,
/// colours, references, arrays, lists and nested objects. A field that the text leaves out keeps
/// the value given here, so lives is 3 unless told otherwise.
/// </summary>
public sealed class Fish : Component
{
    public string title = "";
    public int lives = 3, sightMask;
    public float speed = 1;
    public bool hungry;
    public Mood mood;
    public Vector3 home;
    public Color tint;
    public GameObject? fin, bait;
    public Transform? eye;
    public TextAsset? story;
    public string[] names = [];
    public List<Vector2> path = [];
    public List<Reaction> reactions = [];
    public Reaction? last;
    /// <summary>
    /// Counts the calls of OnCreate, which tells a sleeping template (0) from a living copy (1).
    /// The attribute keeps it out of what a text may set.
    /// </summary>
    [NotAuthored] public int created;

    public override void OnCreate() => created++;
}

public sealed class Hook : Component
{
    public Fish? prey;
}

public class TemplateTests
{
    /// <summary>
    /// The classes must be known before a text is loaded, or names such as Fish in it can't be
    /// resolved.
    /// </summary>
    static LooseAssets Content(params (string File, string Text)[] files)
    {
        Classes.Add(typeof(Fish).Assembly);
        var assets = new LooseAssets();
        foreach (var (file, text) in files) assets.Add(file, text);
        return assets;
    }

    /// <summary>
    /// Indentation carries the structure; the margin of the closing quotes is stripped, so the root
    /// stands at column 0. Two objects are called Eye, one under Head and one under Fin, which is
    /// why the reference gives the path Head/Eye. Fin and Head are named before they are declared,
    /// so references can only be resolved after the whole tree is read.
    /// </summary>
    const string Pike = """
        # A fish with everything on it.
        object Pike layer=GameFish
          position = 1 2 3
          rotation = 0 90 0
          scale = 2
          Fish lives=7 mood=angry
            title = "Old \"Jack\""
            hungry = true
            sightMask = GameGun, GameFish
            home = 1,2.5,-3
            tint = #ff8000
            fin = @Fin
            eye = @Head/Eye
            story = pike_story
            bait = worm
            names = Jack, "Pike, the", 白斑狗鱼
            path
              - 0 1
              - 2 3
            reactions
              - text=hm target=@Fin:Hook
              - LoudReaction text="oh no" volume=0.5
            last
              text = bye
          object Head tag=Soft
            object Eye
          object Fin active=false
            Hook enabled=false prey=@Pike
            object Eye
        """;

    [Fact]
    public void A_template_says_everything_about_its_objects()
    {
        using var world = new TestWorld();
        var assets = Content(("Pike.prefab", Pike), ("pike_story.txt", "Once"), ("worm.prefab", "object Worm"));
        var template = assets.Load<GameObject>("Pike")!;
        var asleep = template.GetComponent<Fish>()!;
        var pike = EngineObject.Instantiate(template);
        var fish = pike.GetComponent<Fish>()!;

        // Loading alone doesn't run OnCreate; Instantiate does, once.
        Assert.Equal(0, asleep.created);
        Assert.Equal(1, fish.created);
        // The text sets the layer on the root only, so Eye, two levels below, must have taken it
        // over.
        Assert.Equal(Layers.Number("GameFish"), pike.transform.Find("Head/Eye")!.gameObject.Layer);
        Assert.Equal(new Vector3(1, 2, 3), pike.transform.LocalPosition);
        // A single number for the scale counts for all three axes.
        Assert.Equal(new Vector3(2, 2, 2), pike.transform.LocalScale);
        // A turn of 90 degrees about Y lets Forward point along +X. The distance is compared
        // because the sines of floats leave tiny remainders.
        Assert.True(Vector3.Distance(Vector3.UnitX, pike.transform.Forward) < 1e-5f);
        Assert.Equal((7, Mood.Angry, "Old \"Jack\"", true), (fish.lives, fish.mood, fish.title, fish.hungry));
        Assert.Equal(Layers.Mask("GameGun", "GameFish"), fish.sightMask);
        Assert.Equal(new Vector3(1, 2.5f, -3), fish.home);
        Assert.Equal(Color.Parse("#ff8000"), fish.tint);
        // References must lead to the copy's own children, not to those of the template it was
        // made from.
        Assert.Same(pike.transform.Find("Fin")!.gameObject, fish.fin);
        Assert.Same(pike.transform.Find("Head/Eye"), fish.eye);
        Assert.Equal("Once", fish.story!.text);
        Assert.Equal("Worm", fish.bait!.Name);
        Assert.Equal(["Jack", "Pike, the", "白斑狗鱼"], fish.names);
        Assert.Equal([new Vector2(0, 1), new Vector2(2, 3)], fish.path);
        Assert.Equal("Soft", fish.eye!.Parent!.gameObject.Tag);
        // GetComponent finds the Hook although it is disabled and sits on an inactive object.
        var hook = fish.fin!.GetComponent<Hook>()!;
        Assert.Same(hook, fish.reactions[0].target);
        Assert.Equal(.5f, ((LoudReaction)fish.reactions[1]).volume);
        Assert.Equal("bye", fish.last!.text);
        Assert.False(hook.Enabled || fish.fin.ActiveSelf);
        Assert.Same(fish, hook.prey);
        Assert.Empty(world.Complaints);
    }

    [Fact]
    public void A_template_builds_on_another_and_tells_only_what_differs()
    {
        using var world = new TestWorld();
        // Boss repeats parts of Pike: a component or child that is already there is changed in
        // place, and one that isn't is added.
        var assets = Content(("Pike.prefab", Pike), ("pike_story.txt", ""), ("worm.prefab", "object Worm"), ("Boss.prefab", """
            object Boss from=Pike
              Fish lives=99
              Hook prey=@Boss
              object Fin active=true
                object Spike
              object Crown
            """), ("Pond.scene", """
            object Pond
              object Boss from=Boss position=5,0,0
            object Light
            """));
        var boss = assets.Load<GameObject>("Boss")!;
        var fish = boss.GetComponent<Fish>()!;
        // Only lives was written again; mood and hungry still come from Pike.
        Assert.Equal((99, Mood.Angry, true), (fish.lives, fish.mood, fish.hungry));
        Assert.Single(boss.GetComponents<Fish>());
        Assert.Same(boss.transform.Find("Fin")!.gameObject, fish.fin);
        Assert.True(fish.fin!.ActiveSelf);
        // Inherited children keep their order and new ones follow. Fin appears once, since the
        // text of Boss was merged into it.
        Assert.Equal(["Head", "Fin", "Crown"], boss.transform.Children.ToArray().Select(t => t.Name));
        Assert.NotNull(boss.transform.Find("Fin/Spike"));
        // Pike is still at 7, so building Boss has not written into the template beneath it.
        Assert.Equal(7, assets.Load<GameObject>("Pike")!.GetComponent<Fish>()!.lives);
    }

    [Fact]
    public void A_scene_takes_the_place_of_the_one_before()
    {
        using var world = new TestWorld();
        Classes.Add(typeof(Fish).Assembly);
        BuiltIn.Add("Pond.scene", """
            object Pond
              Fish bait=@Light
            object Light
            """);
        _ = new GameObject("old");
        var load = Scenes.Load("Pond");
        // Load only begins the change: the old object is there until a later frame brings the new
        // scene.
        Assert.NotNull(GameObject.Find("old"));
        world.Until(() => load.IsDone);
        Assert.Null(GameObject.Find("old"));
        Assert.Equal(["Pond", "Light"], world.World.Scene.RootObjects.Select(o => o.Name));
        Assert.Equal(1, GameObject.Find("Pond")!.GetComponent<Fish>()!.created);

        // An unknown scene fails at once, and the frame after it shows that the current scene was
        // left alone.
        Assert.True(Scenes.Load("Nowhere").Failed);
        world.Frame();
        Assert.Equal("Pond", world.World.Scene.Name);
    }

    /// Looks for another root when it is created.
    [Authored]
    public sealed class Seeker : Component
    {
        public bool byName, byClass;

        /// <summary>
        /// Runs in the middle of scene creation, so both flags come out true only if all roots and
        /// their components are in place before the first OnCreate is called. Egg is looked for by
        /// its path and by its bare name.
        /// </summary>
        public override void OnCreate() => (byName, byClass) = (GameObject.Find("Nest/Egg") is not null && GameObject.Find("Egg") is not null, World.Current.FindComponent<Fish>() is not null);
    }

    [Fact]
    public void The_first_root_of_a_scene_finds_the_last()
    {
        using var world = new TestWorld();
        Classes.Add(typeof(Fish).Assembly);
        // The seeker stands in the first root and what it seeks in the last. The inactive root
        // between them shows that Find passes over objects below an inactive parent. A nested
        // class is written with its outer class in front.
        BuiltIn.Add("Reef.scene", "object First\n  TemplateTests.Seeker\nobject Asleep active=false\n  object Hidden\nobject Nest\n  object Egg\n    Fish\n");
        var load = Scenes.Load("Reef");
        world.Until(() => load.IsDone);
        var seeker = World.Current.FindComponent<Seeker>()!;
        Assert.True(seeker.byName && seeker.byClass);
        Assert.Null(GameObject.Find("Hidden"));
    }

    [Theory]
    [InlineData("object A\n  Fihs", "A.prefab:2: there is no component \"Fihs\"")]
    [InlineData("object A\n  Fish\n\n    livse = 3", "A.prefab:4: Fish has no field \"livse\"")]
    [InlineData("object A\n  Fish lives=many", "A.prefab:2: lives: \"many\" is no number")]
    [InlineData("object A\n  Fish mood=sad", "A.prefab:2: mood: \"sad\" is none of Calm, Angry")]
    [InlineData("object A\n  Fish fin=@B", "A.prefab:2: fin: no object \"B\" in this file")]
    [InlineData("object A\n  Fish story=b", "A.prefab:2: story: there is no TextAsset \"b\"")]
    [InlineData("object A\n  Fish home=1,2,3,4", "A.prefab:2: home: \"1,2,3,4\" has 1 numbers too many for a Vector3")]
    [InlineData("object A\n  Fish tint=red", "A.prefab:2: tint: \"red\" is no colour")]
    [InlineData("object A\n  Fish\n    last = Fish text=x", "A.prefab:3: last: \"Fish\" is no Reaction")]
    [InlineData("object A\n  layer = Nowhere", "A.prefab:2: layer: \"Nowhere\" is none")]
    [InlineData("object A from=B", "A.prefab:1: from: there is no template \"B\"")]
    [InlineData("object A\n\tobject B", "A.prefab:2: indent with spaces")]
    [InlineData("object A\n    object B\n  object C", "A.prefab:3: indented by 2")]
    [InlineData("object A\nobject B", "A.prefab: a template has one root object, not 2")]
    public void What_is_wrong_is_told_with_its_line(string text, string problem)
    {
        using var world = new TestWorld();
        var assets = Content(("A.prefab", text));
        var error = Assert.Throws<ContentException>(() => assets.Load<GameObject>("A"));
        // Only the beginning is compared, so a message may go on after the part given here.
        Assert.StartsWith(problem, error.Problems[0]);
    }
}
