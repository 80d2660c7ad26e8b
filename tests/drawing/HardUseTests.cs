/*
 * Puts the renderer through failing listeners, objects at impossible places, things destroyed in
 * use and endless resizing, and checks that the rest is still drawn. Two measures carry most
 * tests: Drawn, which lists what the last frame drew, and the Living count of a HeadlessGpu, which
 * shows what the device still holds. Such a count is compared after a warm-up or between two equal
 * rounds, because the first use of a thing creates objects that stay. Where colours matter, an
 * offscreen window is read instead.
 */
namespace Tests;

/// What content and scripts do to the renderer without meaning harm.
public class HardUseTests
{
    /// <summary>
    /// It has a single pass, Forward, so drawing with it costs the device one program.
    /// </summary>
    const string OnePass = "shader Own\npass Forward\nvertex\nvoid main() { gl_Position = project(toWorld(position)); }\nfragment\nout vec4 result;\nvoid main() { result = vec4(1.0); }";

    static readonly Mesh Cube = new ShapeBuilder().Box(1, 1, 1).Build("cube");

    /// <summary>
    /// Without a material the list stays empty, and the thing is still drawn, with the Plain
    /// shader.
    /// </summary>
    static MeshRenderer Thing(string name, Vector3 at, Material? material = null)
    {
        var thing = new GameObject(name).AddComponent<MeshRenderer>(r => (r.mesh, r.sharedMaterials) = (Cube, material != null ? [material] : []));
        thing.transform.Position = at;
        return thing;
    }

    static Camera Eye() => new GameObject("Eye") { Tag = "MainCamera" }.AddComponent<Camera>();
    /// <summary>
    /// Reads the records anew at each use, so it must be asked after the frame in question. An
    /// entry looks like "Opaque own Plain".
    /// </summary>
    static string[] Drawn => [.. World.Current.Part<Drawing>().Records.Where(r => r.Pass is "Opaque" or "Shadows").Select(r => $"{r.Pass} {r.Object} {r.Shader}")];

    [Fact]
    public void What_a_shader_held_goes_with_it_and_its_material_takes_the_plain_look()
    {
        using var world = new TestWorld();
        new GameObject("Sun").AddComponent<Light>().transform.EulerAngles = new(50, 0, 0);
        Eye();
        var gpu = new HeadlessGpu();
        // Set before the first frame, so that everything drawn is counted by this device.
        world.World.Part<Drawing>().Use(gpu);
        Thing("plain", new(-1, 0, 5));
        var own = Thing("own", new(1, 0, 5), new(Shader.Find("Plain")));
        // By now all that the plain look needs exists, which makes the count a fair base to return
        // to.
        world.Frames(2);
        var before = gpu.Living;

        // An empty pass Extra is put in front of Forward. The renderer has to pick Forward by
        // name, and every pass has to go when the shader does.
        var shader = Shader.Add(OnePass.Replace("pass Forward", "pass Extra\nvertex\nvoid main() {}\nfragment\nvoid main() {}\npass Forward"));
        own.sharedMaterial!.Shader = shader;
        world.Frame();
        Assert.Contains("Opaque own Own", Drawn);
        Assert.True(gpu.Living > before);
        EngineObject.DestroyNow(shader);
        world.Frame();
        // The material still refers to the destroyed shader; it is drawn with Plain instead of
        // dropping out, and the count is back to the very number from before.
        Assert.Contains("Opaque own Plain", Drawn);
        Assert.Equal(before, gpu.Living);
        Assert.Empty(world.Complaints);
    }

    [Fact]
    public void A_built_in_shader_that_nothing_is_drawn_with_leaves_the_device_until_something_is()
    {
        using var world = new TestWorld();
        Eye();
        var gpu = new HeadlessGpu();
        world.World.Part<Drawing>().Use(gpu);
        BuiltIn.Add("own.shader", OnePass);
        var own = Thing("own", new(0, 0, 5), new(BuiltIn.Load<Shader>("own")));
        world.Frames(2);
        var drawn = gpu.Living;
        // The shader was used in the last frame, so this call must leave it alone.
        BuiltIn.ReleaseUndrawn();
        Assert.Equal(drawn, gpu.Living);
        own.gameObject.SetActive(false);
        // A frame has to pass without the thing before its shader counts as undrawn. One pass then
        // means exactly one object less, and the next draw makes it again.
        world.Frame();
        BuiltIn.ReleaseUndrawn();
        Assert.Equal(drawn - 1, gpu.Living);
        own.gameObject.SetActive(true);
        world.Frame();
        Assert.Contains("Opaque own Own", Drawn);
        Assert.Equal(drawn, gpu.Living);
    }

    [Fact]
    public void Pictures_and_meshes_that_nobody_holds_give_the_device_its_memory_back()
    {
        using var world = new TestWorld();
        Eye();
        var gpu = new HeadlessGpu();
        world.World.Part<Drawing>().Use(gpu);
        world.Frame();
        var before = gpu.Living;
        Make();
        // Ten textures and ten meshes, each with at least one object on the device.
        Assert.True(gpu.Living >= before + 20);
        GC.Collect();
        GC.WaitForPendingFinalizers();
        // Finalizers have run by now; the count is taken only after a further frame, in which the
        // device can give back what they left.
        world.Frame();
        Assert.InRange(gpu.Living, 0, before + 3);               // the last ones may still lie on the stack

        // Kept out of line so that its temporaries live in a stack frame of its own. Inlined, they
        // could stay reachable from the test and escape collection.
        [System.Runtime.CompilerServices.MethodImpl(System.Runtime.CompilerServices.MethodImplOptions.NoInlining)]
        void Make()
        {
            for (int i = 0; i < 10; i++)
            {
                new Texture2D(4, 4).Handle(gpu);
                new Mesh([default, default, default], [0, 1, 2]).Array(gpu);
            }
        }
    }

    [Fact]
    public void A_listener_that_fails_costs_nobody_the_picture()
    {
        using var world = new TestWorld();
        var camera = Eye();
        var thing = Thing("thing", new(0, 0, 5));
        camera.AboutToRender += _ => throw new InvalidOperationException("camera");
        camera.Finished += _ => throw new InvalidOperationException("finished");
        thing.AboutToRender += _ => throw new InvalidOperationException("thing");
        world.Frame();
        Assert.Equal(["Opaque thing Plain"], Drawn);
        // One complaint for each of the three listeners: a failure is reported, not swallowed, and
        // stops neither the frame nor the other listeners.
        Assert.Equal(3, world.Complaints.Count());
    }

    [Fact]
    public void Things_that_are_nowhere_and_cameras_that_go_while_they_draw_harm_no_other()
    {
        using var world = new TestWorld(display: new SdlWindow("test", 200, 100, "offscreen"));
        // Drawn reads the records, so they must be kept while drawing to a real window too.
        world.World.Part<Drawing>().Recording = true;
        new GameObject("Sun").AddComponent<Light>().transform.EulerAngles = new(50, 0, 0);
        var camera = Eye();
        // An empty entry in the stack has to be passed over.
        camera.Stack.Add(null!);
        Thing("here", new(0, 0, 5), new(Shader.Find("Lit")));
        Thing("nowhere", new(float.NaN, 0, 5), new(Shader.Find("Lit")));
        // Infinite scale, like NaN in a position, spoils bounds and distances; it must not upset
        // culling or sorting for "here".
        Thing("endless", new(0, 0, 5), new(Shader.Find("Lit"))).transform.LocalScale = new(float.PositiveInfinity);
        Thing("bare", new(1, 0, 5)).mesh = null;
        new GameObject("lost particles").AddComponent<ParticleSystem>().transform.Position = new(float.NaN);
        new GameObject("line").AddComponent<LineRenderer>(l => l.useWorldSpace = false);
        // A skinned renderer with neither mesh nor bones.
        new GameObject("skin").AddComponent<SkinnedMeshRenderer>();

        var first = new GameObject("first").AddComponent<Camera>(c => c.depth = -2);
        var second = new GameObject("second").AddComponent<Camera>(c => c.depth = -1);
        var overlay = new GameObject("overlay").AddComponent<Camera>(c => c.kind = CameraKind.Overlay);
        first.Stack.Add(overlay);
        // The lowest depth draws first, so this happens while the other two are still waiting
        // their turn: the camera removes itself, its overlay and the next base in the middle of
        // the frame.
        first.AboutToRender += _ => { EngineObject.DestroyNow(first.gameObject); EngineObject.DestroyNow(overlay.gameObject); EngineObject.DestroyNow(second.gameObject); };
        world.Frames(3);
        Assert.Contains("Opaque here Lit", Drawn);
        Assert.Contains("Shadows here Lit", Drawn);
        Assert.DoesNotContain(Drawn, d => d.Contains("nowhere", StringComparison.Ordinal));
        Assert.Empty(world.Complaints);
    }

    [Fact]
    public void Released_textures_read_as_black()
    {
        using var world = new TestWorld(display: new SdlWindow("test", 60, 60, "offscreen"));
        Eye();
        var shown = new RenderTexture(8, 8);
        // Depth -1 puts it ahead of the main camera, so the texture is already green when the
        // screen shows it in the same frame.
        var rig = new GameObject("Rig").AddComponent<Camera>(c => (c.clear, c.background, c.target, c.depth) = (ClearMode.Color, Color.Green, shown, -1));
        var paint = new Material(Shader.Find("Plain")) { MainTexture = shown };
        Thing("screen", new(0, 0, 2), paint);
        world.Frame();
        Assert.Equal(new Color32(0, 255, 0), Middle(world));
        rig.Enabled = false;
        // The rig is off, so nothing fills the texture again and the paint reads one without
        // contents.
        shown.Release();
        world.Frame();
        Assert.Equal(new Color32(0, 0, 0), Middle(world));

        // Nor does who drew into it spill over the screen.
        (rig.Enabled, rig.depth) = (true, 1);
        // The rig now draws after the main camera. If a destroyed target were taken for none, its
        // green would cover the window.
        EngineObject.DestroyNow(shown);
        world.Frame();
        Assert.NotEqual(new Color32(0, 255, 0), Middle(world));
        Assert.Empty(world.Complaints);

        static Color32 Middle(TestWorld world) => world.World.Part<Drawing>().ReadScreen()![30, 30];
    }

    [Fact]
    public void A_window_resized_in_every_frame_leaves_nothing_behind()
    {
        var display = new HeadlessDisplay(300, 200);
        using var world = new TestWorld(display: display);
        var drawing = world.World.Part<Drawing>();
        var gpu = new HeadlessGpu();
        drawing.Use(gpu);
        Eye().depthTexture = true;
        new GameObject("Sun").AddComponent<Light>();
        for (var i = 0; i < 300; i++)
        {
            var paint = new Material(Shader.Find("Lit")) { Color = new(i / 300f, 0, 0) };
            // Every second material asks for another variant of the shader, so both kinds are in
            // use throughout.
            if (i % 2 == 0) paint.EnableKeyword("_ALPHATEST_ON");
            Thing("thing", new(i % 10 - 5, i / 10 % 10 - 5, 12), paint);
        }
        // The first round makes every shader that is needed.
        int first = Round(), second = Round();
        // Equal counts mean that the second round of 60 sizes added nothing that stayed.
        Assert.Equal(first, second);
        Assert.Empty(world.Complaints);

        int Round()
        {
            for (var i = 0; i < 60; i++)
            {
                // Every seventh frame has no width at all; the others differ in size from the
                // frame before. Scale and samples change in cycles of 3 and 4, so all twelve pairs
                // come up.
                display.Resize(i % 7 == 0 ? 0 : 300 + i, 200 + i * 3);
                drawing.Settings.RenderScale = i % 3 == 0 ? .5f : 1;
                drawing.Settings.Samples = 1 + i % 4;
                world.Frame();
            }
            // Time at one size for what earlier sizes needed to be let go. Each round ends with
            // the same settings, 359 by 377, full scale and 4 samples, so the counts can be
            // compared.
            world.Frames(70);
            return gpu.Living;
        }
    }

    [Fact]
    public void What_the_device_held_of_a_window_goes_with_it()
    {
        using var world = new TestWorld();
        var gpu = new HeadlessGpu();
        world.World.Part<Drawing>().Use(gpu);
        // What the first opening creates for good, such as shaders, is in both counts; only what a
        // closed window leaves behind would tell them apart.
        int first = OpenAndClose(), second = OpenAndClose();
        Assert.Equal(first, second);
        Assert.Empty(world.Complaints);

        int OpenAndClose()
        {
            var window = new GameObject("window");
            window.AddComponent<Canvas>();
            new GameObject("below", window.transform).AddComponent<Image>();
            var above = new GameObject("above", window.transform);
            // With a sorting order of its own the inner canvas is drawn apart from the outer one,
            // hence the two records expected below.
            above.AddComponent<Canvas>(c => (c.overrideSorting, c.sortingOrder) = (true, 5));
            new GameObject("picture", above.transform).AddComponent<Image>();
            world.Frame();
            Assert.Equal(2, world.World.Part<Drawing>().Records.Count(r => r.Object == "canvas"));
            // The inner canvas goes first and a frame runs in between, so each is released by
            // itself and not just as part of the whole window.
            EngineObject.DestroyNow(above);
            world.Frame();
            EngineObject.DestroyNow(window);
            world.Frame();
            return gpu.Living;
        }
    }
}
