namespace Tests;

/// What is drawn, in which order and state, without a pixel.
public class PassTests
{
    static readonly Mesh Cube = new ShapeBuilder().Box(1, 1, 1).Build("cube");

    static MeshRenderer Thing(string name, float distance, Material? material = null, int order = 0)
    {
        var thing = new GameObject(name).AddComponent<MeshRenderer>(r => (r.mesh, r.sharedMaterials, r.sortingOrder) = (Cube, material != null ? [material] : [], order));
        thing.transform.Position = new(0, 0, distance);
        return thing;
    }

    static Camera Eye() => new GameObject("Eye") { Tag = "MainCamera" }.AddComponent<Camera>(c => c.clear = ClearMode.Color);
    static DrawRecord[] Records => [.. World.Current.Part<Drawing>().Records.Where(r => r.Camera != "")];

    static Material Glass(int queue = 3000)
    {
        var glass = new Material(Shader.Find("Lit")) { RenderQueue = queue };
        glass.SetFloat("_SrcBlend", (int)BlendFactor.SrcAlpha);
        glass.SetFloat("_DstBlend", (int)BlendFactor.OneMinusSrcAlpha);
        glass.SetFloat("_ZWrite", 0);
        return glass;
    }

    [Fact]
    public void Solid_things_come_first_and_nearest_first_blended_ones_by_order_then_farthest_first()
    {
        using var world = new TestWorld();
        Eye();
        Thing("far", 9);
        Thing("near", 3);
        Thing("glass near", 4, Glass());
        Thing("glass far", 8, Glass());
        Thing("glass on top", 12, Glass(), order: 1);
        Thing("glass early", 2, Glass(2900));
        Thing("behind", -5);
        world.Frame();
        Assert.Equal(["near", "far", "glass early", "glass far", "glass near", "glass on top"], Records.Select(r => r.Object));

        var state = Records[3].State;
        Assert.Equal((BlendFactor.SrcAlpha, BlendFactor.OneMinusSrcAlpha, false), (state.Source, state.Destination, state.DepthWrite));
        Assert.True(Records[0].State is { Blends: false, DepthWrite: true });
    }

    /// The seam between the two ways of filling it must not show.
    [Theory]
    [InlineData(60, false)]
    [InlineData(41, false)]
    [InlineData(37, true)]
    [InlineData(0, true)]
    public void The_sky_is_painted_only_where_it_has_more_than_one_colour(float down, bool painted)
    {
        using var world = new TestWorld(display: new SdlWindow("sky", 160, 90, "offscreen"));
        World.Current.Part<Drawing>().Recording = true;
        new GameObject("Air").AddComponent<Atmosphere>(a => (a.skyTop, a.skyHorizon, a.skyGround) = (Color.Blue, Color.Red, Color.Green));
        new GameObject("Eye").AddComponent<Camera>(c => c.fieldOfView = 60).transform.EulerAngles = new(down, 0, 0);
        world.Frame();
        Assert.Equal(painted, Records.Any(r => r.Shader == "Sky"));
        var picture = World.Current.Part<Drawing>().ReadScreen()!;
        Assert.Equal(new Color32(0, 255, 0), picture[80, 2]);
        Assert.Equal(painted, picture[1, 87].r > 20 || picture[1, 87].b > 20);
    }

    /// A boss comes up out of the sand.
    [Theory]
    [InlineData(-3, false)]
    [InlineData(0, true)]
    public void Only_what_stands_above_the_ground_throws_a_shadow_on_it(float height, bool throws)
    {
        using var world = new TestWorld(display: new SdlWindow("shadow", 64, 64, "offscreen"));
        new GameObject("Sun").AddComponent<Light>().transform.EulerAngles = new(50, 0, 0);
        var eye = Eye();
        (eye.background, eye.transform.Position, eye.transform.EulerAngles) = (Color.White, new(0, 9, 0), new(90, 0, 0));
        var shadow = Shader.Add(File.ReadAllText(Path.Combine(RealGame.Root(), "content/battle/stage/battle_shadow.shader")));
        var thing = Thing("thing", 0, new(shadow));
        (thing.transform.Position, thing.transform.LocalScale) = (new(0, height, 0), new(2));
        world.Frame();
        Assert.Equal(throws, World.Current.Part<Drawing>().ReadScreen()![32, 32].r < 200);
    }

    [Fact]
    public void Neighbouring_effects_of_one_look_share_a_call()
    {
        using var world = new TestWorld();
        Eye();
        var leaf = new Sprite(Texture2D.White, new(0, 0, 1, 1));
        var other = new Material(Shader.Find("Effect"));
        foreach (var distance in new float[] { 2, 8, 5, 1, 9, 7, 3, 6 })
        {
            var thing = new GameObject("leaf " + distance).AddComponent<SpriteRenderer>(r => (r.sprite, r.sharedMaterials) = (distance == 6 ? null : leaf, distance is 5 or 6 ? [other] : []));
            thing.transform.Position = new(0, 0, distance);
        }
        world.Frame();
        Assert.Equal([("leaf 9", 6), ("leaf 5", 2), ("leaf 3", 6)], Records.Select(r => (r.Object, r.Triangles)));
    }

    /// A second one that lies over it, and ends before, takes nothing from it.
    [Fact]
    public void A_sprite_mask_cuts_what_lies_between_its_two_orders_and_wants_to_be_cut()
    {
        using var world = new TestWorld(display: new SdlWindow("mask", 64, 64, "offscreen"));
        Eye().background = Color.Black;
        Sprite whole = new(Texture2D.White, new(0, 0, 1, 1)) { pixelsPerUnit = .05f }, half = new(Texture2D.White, new(0, 0, 1, 1)) { pixelsPerUnit = .05f, pivot = new(1, .5f) };
        T Flat<T>(Sprite sprite, Action<T> say) where T : FlatRenderer, new()
        {
            var flat = new GameObject("flat").AddComponent<T>(f => { f.sprite = sprite; say(f); });
            flat.transform.Position = new(0, 0, 5);
            return flat;
        }
        void Paint(int order, SpriteMasking where, Color color) => Flat<SpriteRenderer>(whole, s => (s.sortingOrder, s.masking, s.color) = (order, where, color));
        Flat<SpriteMask>(half, m => (m.backSortingOrder, m.frontSortingOrder) = (1, 3));
        Flat<SpriteMask>(half, m => (m.backSortingOrder, m.frontSortingOrder) = (2, 2));
        Paint(1, SpriteMasking.Inside, Color.Red);
        Paint(3, SpriteMasking.Outside, Color.Green);
        foreach (int order in new[] { 0, 4 }) Paint(order, SpriteMasking.Inside, Color.White);
        world.Frame();
        var picture = World.Current.Part<Drawing>().ReadScreen()!;
        Assert.Equal((new Color32(255, 0, 0), new Color32(0, 255, 0)), (picture[16, 32], picture[48, 32]));
    }

    sealed class Broken : EffectRenderer
    {
        public override Bounds Bounds => new(transform.Position, Vector3.One);
        internal override int CountQuads() => 1;
        internal override void Write(Span<MeshVertex> corners, CameraPicture picture) { }
        internal override Texture? OwnTexture => throw new InvalidOperationException("broken");
    }

    [Fact]
    public void A_sprite_mask_ends_also_where_drawing_fails()
    {
        using var world = new TestWorld();
        Eye();
        var leaf = new Sprite(Texture2D.White, new(0, 0, 1, 1));
        new GameObject("mask").AddComponent<SpriteMask>(m => (m.sprite, m.frontSortingOrder) = (leaf, 2)).transform.Position = new(0, 0, 5);
        var broken = new GameObject("broken").AddComponent<Broken>(b => b.sortingOrder = 1);
        broken.transform.Position = new(0, 0, 5);
        world.Frame();
        Assert.NotEmpty(world.Complaints);
        world.ForgetLog();
        EngineObject.DestroyNow(broken.gameObject);
        world.Frame();
        Assert.Equal([RenderState.SpriteMasks, 0], Records.Select(r => r.State.StencilValue));
    }

    [Authored]
    sealed class Twice : RendererFeature
    {
        public required string Name;
        public Renderer? Again;
        public Material? With;

        public override void AddPasses(CameraPicture picture) => picture.Add(new Pass(this));

        sealed class Pass : RenderPass
        {
            readonly Twice feature;
            public Pass(Twice feature) => ((this.feature, Name), Event) = ((feature, feature.Name), PassEvents.AfterOpaque);
            public override void Execute(CommandList commands, CameraPicture picture) => commands.Draw(feature.Again!, feature.With);
        }
    }

    [Fact]
    public void Features_draw_again_with_every_pass_of_a_material_in_the_order_they_stand()
    {
        using var world = new TestWorld();
        var camera = Eye();
        var thing = Thing("thing", 5);
        Thing("glass", 6, Glass());
        var gone = Thing("gone", 5);
        var drawing = World.Current.Part<Drawing>();
        var glow = new Material(Shader.Add("shader Glow\npass One\nvertex\nvoid main() {}\nfragment\nvoid main() {}\npass Two\nblend One One\nvertex\nvoid main() {}\nfragment\nvoid main() {}"));
        drawing.Renderer.features.AddRange([new Twice { Name = "B", Again = thing, With = glow }, new Twice { Name = "A", Again = thing, With = glow }, new Twice { Name = "C", Again = gone, With = glow }]);
        EngineObject.DestroyNow(gone.gameObject);
        var hook = new CommandList("hook");
        hook.Draw(thing, glow, pass: 1);
        camera.AddCommands(PassEvents.BeforeOpaque, hook);

        world.Frame();
        Assert.Equal(["hook Two", "Opaque Forward", "B One", "B Two", "A One", "A Two", "Transparent Forward"], Records.Select(r => $"{r.Pass} {r.ShaderPass}"));
        Assert.Empty(world.Complaints);
    }

    /// Where a processor draws, scenery is drawn only once. Nobody may see that, least of all when it changes.
    [Fact]
    public void Scenery_changes_at_once()
    {
        var window = new SdlWindow("scenery", 320, 180, "offscreen");
        using var world = new TestWorld(display: window);
        var drawing = World.Current.Part<Drawing>();
        drawing.Recording = true;
        var air = new GameObject("Air").AddComponent<Atmosphere>();
        var eye = Eye();
        var paint = new Material("Lit") { Color = Color.Red };
        MeshRenderer ground = Thing("ground", 5, paint), rock = Thing("rock", 4), walker = Thing("walker", 4.5f);
        (ground.transform.LocalScale, rock.transform.Position, walker.transform.Position) = (new(6, 3, 1), new(-1, 0, 4), new(-.3f, 0, 4.2f));
        MeshRenderer[] scenery = [ground, rock];

        (string What, Action Change)[] changes =
        [
            ("who walks behind it", () => walker.transform.Position += new Vector3(-.4f, .2f, 0)),
            ("who walks before it", () => walker.transform.Position += new Vector3(.5f, 0, -1)),
            ("its material", () => paint.Color = Color.Green),
            ("its place", () => rock.transform.Position -= new Vector3(.3f, 0, 0)),
            ("its mesh", () => rock.mesh = new ShapeBuilder().Sphere(.5f, 8, 4).Build("ball")),
            ("the light", () => air.ambientSky = air.ambientGround = Color.White),
            ("the background", () => eye.background = Color.Blue),
            ("the sky", () => eye.clear = ClearMode.Sky),
            ("the sky's colour", () => air.skyHorizon = Color.Red),
            ("what gets thin", () => { rock.sharedMaterial = Glass(); rock.sharedMaterial!.Color = new(1, 1, 1, .5f); }),
            ("the camera", () => eye.transform.Position += new Vector3(0, 0, 1)),
            ("the window", () => window.Resize(300, 200)),
            ("what goes", () => EngineObject.DestroyNow(rock.gameObject)),
        ];
        foreach (var (what, change) in changes)
        {
            Mark(true);
            world.Frames(4);
            Assert.DoesNotContain("ground", Records.Select(r => r.Object));
            Assert.Contains("walker", Records.Select(r => r.Object));
            var before = drawing.ReadScreen()!;
            change();
            world.Frame();
            var changed = drawing.ReadScreen()!;
            world.Frames(4);
            var kept = drawing.ReadScreen()!;
            Mark(false);
            world.Frame();
            var anew = drawing.ReadScreen()!;
            Assert.False(before.Pixels.AsSpan().SequenceEqual(anew.Pixels), $"{what} is not to be seen");
            Assert.True(changed.Pixels.AsSpan().SequenceEqual(anew.Pixels), $"{what} comes late");
            Assert.True(kept.Pixels.AsSpan().SequenceEqual(anew.Pixels), $"{what} does not stay");
        }
        Assert.Empty(world.Complaints);

        void Mark(bool on)
        {
            foreach (var thing in scenery)
                if (thing != null) thing.isScenery = on;
        }
    }

    [Fact]
    public void In_a_crowd_a_body_whose_limbs_rest_is_still_drawn_where_it_has_gone()
    {
        HashSet<int>[] alone = Pictures(0), among = Pictures(100);
        foreach (var (one, other) in alone.Zip(among))
            Assert.True(one.Count > 1000 && one.Except(other).Count() + other.Except(one).Count() < one.Count / 100, $"{one.Count} pixels, {one.Except(other).Count()} missing");

        static HashSet<int>[] Pictures(int others)
        {
            using var world = new TestWorld(display: new SdlWindow("crowd", 320, 180, "offscreen"));
            Eye().transform.Position = new(0, 1, -4);
            var figure = Gallery.AddFigure(default, 30, new("Lit"));
            figure.Enabled = false;
            var still = new AnimatorGraph { states = [new() { name = "Idle", clip = new("idle", 1, true, new ClipTrack("Hips/LeftLeg", "LocalRotation", "0: 40 0 0")) }] };
            figure.gameObject.AddComponent<Animator>(a => a.Controller = still);
            for (; others > 0; others--) new GameObject("other").AddComponent<Animator>(a => a.Controller = still);
            return [.. Enumerable.Range(0, 6).Select(_ =>
            {
                figure.transform.SetPose(figure.transform.Position + new Vector3(.2f, 0, .1f), figure.transform.Rotation * Rotations.Euler(0, 9, 0));
                world.Frame();
                var picture = world.World.Part<Drawing>().ReadScreen()!;
                return Enumerable.Range(0, 320 * 180).Where(i => picture[i % 320, i / 320] != picture[0, 0]).ToHashSet();
            })];
        }
    }

    [Fact]
    public void A_plain_shadow_covers_what_the_whole_figure_would()
    {
        using var world = new TestWorld(display: new SdlWindow("shadow", 320, 180, "offscreen"));
        var drawing = World.Current.Part<Drawing>();
        drawing.Recording = true;
        new GameObject("Sun").AddComponent<Light>(l => l.shadows = ShadowKind.None).transform.EulerAngles = new(50, 248, 0);
        var eye = Eye();
        eye.background = Color.Black;
        eye.transform.Position = new(.6f, 6, 0);
        eye.transform.EulerAngles = new(90, 0, 0);
        var figure = Gallery.AddFigure(default, 30, new("Lit"));
        world.Frame();
        figure.Enabled = false;                                         // it stands still in the middle of a step
        var flat = new Material(Shader.Add("""
            shader Flat
            pass Forward
            vertex
            void main() { vec3 w = toWorld(position); w.xz -= LightDirection.xz / LightDirection.y * w.y; w.y = 0.0; gl_Position = project(w); }
            fragment
            out vec4 result;
            void main() { result = vec4(1.0); }
            """));
        figure.GetComponent<SkinnedMeshRenderer>()!.sharedMaterial!.SetPassEnabled("Forward", false);
        var hook = new CommandList("hook");
        hook.DrawOutline(figure.GetComponent<SkinnedMeshRenderer>()!, flat);
        eye.AddCommands(PassEvents.AfterTransparent, hook);

        var (whole, triangles) = Drawn(false);
        var (plain, fewer) = Drawn(true);
        Assert.True(whole.Count > 1000 && fewer < triangles / 3, $"{whole.Count} pixels, {triangles} triangles, then {fewer}");
        Assert.True(whole.Except(plain).Count() < whole.Count / 50 && plain.Except(whole).Count() < whole.Count / 5, $"{whole.Count} pixels: {whole.Except(plain).Count()} missing, {plain.Except(whole).Count()} too many");

        (HashSet<int> Pixels, int Triangles) Drawn(bool plain)
        {
            drawing.Settings.PlainShadows = plain;
            world.Frame();
            var picture = drawing.ReadScreen()!;
            return ([.. Enumerable.Range(0, 320 * 180).Where(i => picture[i % 320, i / 320].r > 127)], Records.Single(r => r.Shader == "Flat").Triangles);
        }
    }

    [Fact]
    public void A_mesh_without_an_object_lasts_one_frame()
    {
        using var world = new TestWorld();
        Eye();
        var lit = new Material(Shader.Find("Lit"));
        foreach (var distance in (float[])[9, 4, -3]) World.Current.Part<Drawing>().DrawMesh(Cube, Matrix4x4.CreateTranslation(0, 0, distance), lit);
        world.Frame();
        Assert.Equal(["cube", "cube"], Records.Select(r => r.Object));
        world.Frame();
        Assert.Empty(Records);

        var array = new GameObject("array").AddComponent<ArrayDrawer>(a => (a._mesh, a._material) = (Cube, lit));
        array.transform.Position = new(0, 0, 20);
        world.Frame();
        Assert.Equal(121, Records.Length);
    }

    [Fact]
    public void A_missing_shader_is_told_once_and_the_plain_look_takes_its_place()
    {
        using var world = new TestWorld();
        Eye();
        Thing("a", 4, new Material("No/Such Shader"));
        Thing("b", 5, new Material("No/Such Shader"));
        world.Frames(3);
        Assert.Equal(["Plain", "Plain"], Records.Select(r => r.Shader));
        Assert.Single(world.Complaints);
    }

    [Fact]
    public void Canvases_and_effects_share_one_order()
    {
        using var world = new TestWorld();
        Eye();
        Thing("effect", 4, Glass(), order: 10);
        world.Frame();
        var drawing = World.Current.Part<Drawing>();
        foreach (var (name, order) in new[] { ("top", 20), ("middle", 10), ("bottom", 0), ("middle too", 10) })
        {
            var batch = new CanvasBatch { Name = name, Order = order, Layer = 0 };
            batch.SetMesh(new CanvasVertex[3], [0, 1, 2]);
            batch.Parts.Add(new() { Count = 3, Clip = new(0, 0, 5, 5) });
            drawing.Canvases.Add(batch);
        }
        drawing.Advance();
        Assert.Equal(["bottom", "middle", "middle too", "effect", "top"], Records.Select(r => r.Object));
        Assert.Empty(world.Complaints);
    }

    [Fact]
    public void Materials_are_shared_until_somebody_asks_for_his_own()
    {
        using var world = new TestWorld();
        var shared = new Material(Shader.Find("Lit")) { Color = Color.Red };
        MeshRenderer a = Thing("a", 1, shared), b = Thing("b", 2, shared);
        a.material.Color = Color.Green;
        Assert.Same(a.material, a.sharedMaterial);
        Assert.Same(shared, b.sharedMaterial);
        Assert.Equal((Color.Red, Color.Green), (shared.Color, a.material.Color));

        // One block serves many; each keeps what it was given.
        var block = new PropertyBlock();
        block.SetColor("_Color", Color.Blue);
        a.SetPropertyBlock(block);
        block.Clear();
        block.SetFloat("_Alpha", .5f);
        b.SetPropertyBlock(block);
        a.GetPropertyBlock(block);
        Assert.Equal((Color.Blue, 0f), (block.GetColor("_Color"), block.GetFloat("_Alpha")));
    }
}
