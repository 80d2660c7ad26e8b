/*
 * Holds the rows that set engine work against plain code, or against a span of time: running
 * components, copying a template and mixing voices. Each method prepares its data and answers the
 * work to repeat. The rows keep only the methods, so worlds and objects are made when a row is
 * printed, not when the list is built.
 */
namespace Bench;

static class EngineRows
{
    const int Components = 10_000, Voices = 64;

    public static readonly BenchRow[] All =
    [
        new("a frame, 10,000 components on one object : plain calls", 2, () => Frame(apart: false), VirtualCalls),
        new("the same, each on an object of its own : plain calls", 2, () => Frame(apart: true), VirtualCalls),
        new("a template with 10 objects, 20 components : built in code", 3, Copy, Build),
        new("64 voices for a second : 5 % of that second", Mix, .05),
    ];

    // ---- the frame: two classes on each side, or the compiler makes plain calls of the virtual ones

    class Counter : Component
    {
        public int count;
        public override void OnFrame() => count++;
    }

    sealed class OtherCounter : Counter
    {
        public override void OnFrame() => count += 2;
    }

    /// <summary>
    /// The bare counterpart of a component: an object with one virtual method and nothing else.
    /// </summary>
    abstract class Plain { public abstract void Frame(); }
    sealed class PlainCounter : Plain
    {
        int count;
        public override void Frame() => count++;
    }

    sealed class OtherPlainCounter : Plain
    {
        int count;
        public override void Frame() => count += 2;
    }

    static World NewWorld() => new(new HeadlessDisplay());

    /// Objects of their own lie far apart in memory, and most of their frame is spent on fetching them.
    static Action Frame(bool apart)
    {
        var world = NewWorld();
        var one = new GameObject("");
        // The classes alternate, 5,000 of each, just as on the plain side.
        for (int i = 0; i < Components; i++) (apart ? new GameObject("") : one).AddComponent(i % 2 == 0 ? typeof(Counter) : typeof(OtherCounter));
        return world.Frame;
    }

    static Action VirtualCalls()
    {
        // The lambda names its return type because the two classes have no conversion to each
        // other, so the compiler could not find a common one.
        Plain[] all = [.. Enumerable.Range(0, Components).Select(Plain (i) => i % 2 == 0 ? new PlainCounter() : new OtherPlainCounter())];
        return () => { foreach (var one in all) one.Frame(); };
    }

    // ---- templates

    class Part : Component
    {
        public int number = 3;
        public float size = 1;
        public string text = "text";
        public Transform? other;
    }

    /// <summary>
    /// Both sides of the row build their tree here, so they can't drift apart. The root counts as
    /// the first object: child is called nine times, for "part 1" to "part 9", and two parts on
    /// each of ten objects make 20.
    /// </summary>
    static GameObject Tree(GameObject root, Func<string, GameObject> child)
    {
        for (int i = 0; i < 10; i++)
        {
            var o = i == 0 ? root : child("part " + i);
            for (int n = 0; n < 2; n++) o.AddComponent<Part>(p => { p.number = i; p.other = root.transform; });
        }
        return root;
    }

    static Action Copy()
    {
        NewWorld();
        var template = GameObject.NewTemplate("root");
        // The children have to be templates too, so they are made and then hung under the root by
        // hand.
        Tree(template, name =>
        {
            var o = GameObject.NewTemplate(name);
            o.transform.SetParent(template.transform, false);
            return o;
        });
        // A copy that lost some of its parts would be quicker and make the row look good, so one
        // is counted first.
        if (EngineObject.Instantiate(template).GetComponentsInChildren<Part>().Count != 20) throw new InvalidOperationException("the copy is not whole");
        // Destroying is measured along with copying, as in Build; otherwise the copies would pile
        // up from call to call.
        return () => EngineObject.DestroyNow(EngineObject.Instantiate(template));
    }

    /// <summary>
    /// Makes no world of its own: Print prepares our side first, so the one from Copy is there by
    /// then.
    /// </summary>
    static Action Build()
    {
        return () =>
        {
            var root = new GameObject("root");
            EngineObject.DestroyNow(Tree(root, name => new GameObject(name, root.transform)));
        };
    }

    // ---- sound

    static Action Mix()
    {
        NewWorld();
        var noise = new Random(1);
        // With two channels, Rate * 4 samples are two seconds. The item loops, so the voices go on
        // however often the work is repeated.
        var samples = new short[AudioClip.Rate * 4];
        for (int i = 0; i < samples.Length; i++) samples[i] = (short)noise.Next(-9000, 9000);
        var sounds = Sounds.Current;
        var item = new AudioItem { name = "x", loop = AudioLoop.LoopSubItem, subItems = [new AudioSubItem { clip = new AudioClip("x", 2, samples) }] };
        sounds.AddItem(sounds.NewCategory("all"), item);
        for (int i = 0; i < Voices; i++) sounds.Play("x", .02f);
        var block = new float[2048];
        return () =>
        {
            // Rate * 2 samples are one second of two channels, rounded up to whole blocks: at a
            // rate of 44,100, 88,200 samples take 44 blocks of 2,048.
            for (int left = AudioClip.Rate * 2; left > 0; left -= block.Length) sounds.Mixer.Mix(block);
        };
    }
}
