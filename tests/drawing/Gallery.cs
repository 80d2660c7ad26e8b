/*
 * Builds one fixed scene for the drawing tests through Build, which needs a current World and
 * fills it. Shapes come from ShapeBuilder, partly from text and partly from calls, and Solid turns
 * them into objects. Everything that moves takes its pose from game time alone, so a given time
 * gives the same poses however many frames led there. The pool depends on GrabScreen, which Build
 * adds to the renderer's features and which fills the texture the pool's shader reads.
 */
namespace Tests;

/// A scene with one of everything that draws: a figure that walks, ground, fog, shadow, particles, a trail, an overlay
/// camera, and a pool whose material reads a copy of the screen.
static class Gallery
{
    /// <summary>
    /// The bone lines must agree in name and place with the table in AddFigure, which makes the
    /// objects that move them. Only the left limbs and one eye are written out, between "mirror on"
    /// and "mirror off"; the right side comes from mirroring.
    /// </summary>
    const string Walker = """
        bone Hips 0 .9 0
        bone Chest 0 1.35 0
        bone Head 0 1.75 .1
        bone LeftArm .42 1.5 0
        bone RightArm -.42 1.5 0
        bone LeftHand .62 1.1 0
        bone RightHand -.62 1.1 0
        bone LeftLeg .2 .85 0
        bone RightLeg -.2 .85 0
        bone LeftShin .22 .45 0
        bone RightShin -.22 .45 0
        bone TailRoot 0 .95 -.25
        bone TailTip 0 .9 -.85

        color #d8663a
        along Hips Chest Head
        at 0 0 0 scale 1 1 .85
        lathe 9  0 .7  .26 .78  .38 1.05  .39 1.4  .26 1.72
        color #f0b25a
        on Chest
        at 0 1.2 .17 scale .75 1 .75
        sphere .34 8 4
        color #e27a45
        on Head
        at 0 1.92 .08 scale 1 .85 1.25
        sphere .34 8 6
        color #a83f2c
        at 0 2.1 -.05
        extrude .05 -.02 0  -.1 .42  .12 .36  .3 .1  .1 0
        at 0 2.2 .0 turn 0 90 0
        extrude .05 -.4 -.2  -.35 .22  -.12 .34  .12 .3  .34 -.05
        mirror on
        color #fff6e0
        at .17 1.98 .38
        sphere .09 6 4
        color #1d2430
        at .18 1.99 .455
        sphere .045 5 3
        color #d8663a
        along LeftArm LeftHand
        at .4 1.52 0 turn 0 0 -155
        lathe 5 .12 0 .09 .45
        color #f0b25a
        on LeftHand
        at .63 1.05 0
        sphere .13 5 4
        color #a83f2c
        at .66 1.15 -.1 turn 0 70 0
        extrude .04 0 0 .1 .3 .32 .2 .2 -.1
        color #b9502f
        on LeftLeg
        at .2 .42 0
        lathe 6 .1 0 .16 .48
        on LeftShin
        at .21 .06 0
        lathe 6 .08 0 .1 .4
        color #f0b25a
        at .22 .05 .08
        box .22 .1 .4
        mirror off
        color #c2552f
        along Hips TailRoot TailTip
        at 0 .95 -.15 turn -95 0 0
        lathe 6  .2 .05  .14 .35  .06 .7  0 .8
        color #a83f2c
        on TailTip
        at 0 .9 -.8 turn 0 90 0
        extrude .05 -.1 0  .35 .4  .25 0  .35 -.35
        """;

    /// <summary>
    /// A coarser body for the shadow only: no colours, fewer sides, no eyes or belly. It is moved
    /// by the same skeleton as Walker, so its bone lines have to change together with those.
    /// </summary>
    const string WalkerShadow = """
        bone Hips 0 .9 0
        bone Chest 0 1.35 0
        bone Head 0 1.75 .1
        bone LeftArm .42 1.5 0
        bone RightArm -.42 1.5 0
        bone LeftHand .62 1.1 0
        bone RightHand -.62 1.1 0
        bone LeftLeg .2 .85 0
        bone RightLeg -.2 .85 0
        bone LeftShin .22 .45 0
        bone RightShin -.22 .45 0
        bone TailRoot 0 .95 -.25
        bone TailTip 0 .9 -.85
        along Hips Chest Head
        at 0 0 0 scale 1 1 .85
        lathe 6  0 .75  .33 1.05  .34 1.4  .2 1.68
        on Head
        at 0 1.92 .08 scale 1 .85 1.25
        sphere .31 6 4
        mirror on
        along LeftArm LeftHand
        at .4 1.52 0 turn 0 0 -155
        cylinder .09 .07 .5 4
        on LeftLeg
        at .2 .42 0
        cylinder .08 .12 .45 4
        on LeftShin
        at .21 .06 0
        cylinder .06 .08 .4 4
        mirror off
        along Hips TailRoot TailTip
        at 0 .95 -.15 turn -95 0 0
        cylinder .13 .03 .75 4
        on TailTip
        at 0 .9 -.8 turn 0 90 0
        extrude .05 -.1 0  .35 .4  .25 0  .35 -.35
        """;

    /// <summary>
    /// Built once and shared by all figures; what differs between figures is in their bones and
    /// materials.
    /// </summary>
    public static readonly Mesh Figure = ShapeBuilder.Read(Walker).Build("walker"), FigureShadow = ShapeBuilder.Read(WalkerShadow).Build("walker shadow");

    /// One figure with its bones, in step with game time.
    public static Walk AddFigure(Vector3 place, float turn, Material material)
    {
        var figure = new GameObject("Walker");
        // The root is placed and turned first, because the bones below are positioned through its
        // transform.
        figure.transform.Position = place;
        figure.transform.EulerAngles = new(0, turn, 0);
        // Places are in the space of the figure, not of the parent. A parent must stand before its
        // children: the loop looks it up in made, and a missing one throws. This relies on the
        // dictionary handing out entries as they were written, which it does while nothing is
        // removed.
        var bones = new Dictionary<string, (string Parent, Vector3 Place)>
        {
            ["Hips"] = ("", new(0, .9f, 0)), ["Chest"] = ("Hips", new(0, 1.35f, 0)), ["Head"] = ("Chest", new(0, 1.75f, .1f)),
            ["LeftArm"] = ("Chest", new(.42f, 1.5f, 0)), ["RightArm"] = ("Chest", new(-.42f, 1.5f, 0)),
            ["LeftHand"] = ("LeftArm", new(.62f, 1.1f, 0)), ["RightHand"] = ("RightArm", new(-.62f, 1.1f, 0)),
            ["LeftLeg"] = ("Hips", new(.2f, .85f, 0)), ["RightLeg"] = ("Hips", new(-.2f, .85f, 0)),
            ["LeftShin"] = ("LeftLeg", new(.22f, .45f, 0)), ["RightShin"] = ("RightLeg", new(-.22f, .45f, 0)),
            ["TailRoot"] = ("Hips", new(0, .95f, -.25f)), ["TailTip"] = ("TailRoot", new(0, .9f, -.85f)),
        };
        var made = new Dictionary<string, Transform>();
        foreach (var (name, (parent, at)) in bones)
        {
            var bone = new GameObject(name, parent == "" ? figure.transform : made[parent]);
            // Setting the world position after the parent leaves the offset to the transform:
            // LeftHand at (.62, 1.1, 0) below LeftArm at (.42, 1.5, 0) ends up with (.2, -.4, 0).
            bone.transform.Position = figure.transform.TransformPoint(at);
            made[name] = bone.transform;
        }
        figure.AddComponent<SkinnedMeshRenderer>(r => (r.mesh, r.shadowMesh, r.sharedMaterials) = (Figure, FigureShadow, [material]));
        // The bones are handed over during set-up, since OnFrame looks them up by name and would
        // throw on an empty table. The component is returned so that the caller can shift its
        // phase.
        return figure.AddComponent<Walk>(w => w.bones = made);
    }

    public sealed class Walk : Component
    {
        public Dictionary<string, Transform> bones = [];
        /// <summary>
        /// Radians added to the walking angle, to put figures out of step with each other.
        /// </summary>
        public float phase;

        public override void OnFrame()
        {
            // Six radians a second make a full pair of steps in about 1.05 seconds.
            var t = (float)Time.Game * 6 + phase;
            // Degrees. Swing runs from -38 to 38, while each shin bends by up to 45 in its own
            // half of the cycle, so never both at once. At t = 0 swing is 0, lift 45 and other 0:
            // the left leg is passing the right one on its way forward with its foot raised.
            float swing = MathF.Sin(t) * 38, lift = MathF.Max(0, MathF.Cos(t)) * 45, other = MathF.Max(0, -MathF.Cos(t)) * 45;
            Turn("LeftLeg", -swing, 0); Turn("RightLeg", swing, 0);
            Turn("LeftShin", lift, 0); Turn("RightShin", other, 0);
            // Each arm goes against the leg of its own side.
            Turn("LeftArm", swing, 0); Turn("RightArm", -swing, 0);
            // The head hangs below the chest, so its opposite turn cancels the chest's, at most
            // 7.6 degrees, and the face stays ahead.
            Turn("Chest", 4, swing * .2f); Turn("Head", 0, -swing * .2f);
            // The tip's turn adds to the root's: at full swing 22.8 + 30.4, about 53 degrees.
            Turn("TailRoot", 0, swing * .6f); Turn("TailTip", 0, swing * .8f);
        }

        /// <summary>
        /// The rotation is replaced, not added to, so errors cannot pile up from frame to frame.
        /// </summary>
        void Turn(string bone, float pitch, float yaw) => bones[bone].LocalRotation = Rotations.Euler(pitch, yaw, 0);
    }

    /// Copies the picture as it stands after the opaque things, for materials that read "_GrabScreenTexture".
    [Authored]
    sealed class GrabScreen : RendererFeature
    {
        readonly Grab pass = new() { Name = "Grab", Event = PassEvents.AfterOpaque };
        /// <summary>
        /// Overlays add no pass, so the texture keeps the copy of the base camera's picture.
        /// </summary>
        public override void AddPasses(CameraPicture picture) { if (picture.IsBase) picture.Add(pass); }

        sealed class Grab : RenderPass
        {
            public override void Execute(CommandList commands, CameraPicture picture)
            {
                // The texture must be taken under its name before Copy can write to it. Half the
                // size each way is a quarter of the pixels.
                commands.Take("_GrabScreenTexture", picture.Target.Width / 2, picture.Target.Height / 2);
                commands.Copy(TargetName.Camera, "_GrabScreenTexture");
            }
        }
    }

    /// <summary>
    /// The pool writes an alpha of 1 and gets its transparency from the copy, so it has to be drawn
    /// after the grab. Dividing by the screen size gives coordinates from 0 to 1, which fit the
    /// half-sized copy too. The wave shifts them by at most .006, and 35 per cent of the water's
    /// colour is mixed in: a red of .8 behind it becomes .8 * .65 + .1 * .35 = .555.
    /// </summary>
    const string Pool = """
        shader Pool
        queue 2900
        pass Forward
        vertex
        out vec3 world;
        void main() { world = toWorld(position); gl_Position = project(world); }
        fragment
        uniform sampler2D _GrabScreenTexture;
        in vec3 world;
        out vec4 result;
        void main()
        {
            vec2 wave = vec2(sin(world.z * 9.0 + GameTime.x), cos(world.x * 9.0)) * 0.006;
            vec3 behind = texture(_GrabScreenTexture, gl_FragCoord.xy * ScreenSize.zw + wave).rgb;
            result = vec4(mix(behind, vec3(0.1, 0.6, 0.7), 0.35), 1.0);
        }
        """;

    /// <summary>
    /// Call it once for each world: every call adds another GrabScreen and a second set of objects.
    /// </summary>
    public static void Build()
    {
        var drawing = World.Current.Part<Drawing>();
        drawing.Renderer.features.Add(new GrabScreen());
        var lit = new Material(Shader.Find("Lit")) { Name = "lit" };

        var eye = new GameObject("Eye") { Tag = "MainCamera" };
        eye.transform.Position = new(1.6f, 4f, -8);
        eye.transform.EulerAngles = new(19, -9, 0);
        var camera = eye.AddComponent<Camera>(c => c.fieldOfView = 45);

        var sun = new GameObject("Sun");
        sun.transform.EulerAngles = new(48, 35, 0);
        sun.AddComponent<Light>();
        new GameObject("Air").AddComponent<Atmosphere>(a => (a.fogStart, a.fogEnd) = (12, 60));

        // The two waves together reach from -2 to 2 and are scaled by the distance from the
        // middle: by .04 at the centre, so the figures stand on nearly flat ground, and by .8 from
        // about 19.5 outwards, which gives dunes of up to 1.6.
        Solid("Ground", new ShapeBuilder().Paint(Color.Parse("#cfa66c")).At(.7f, 0, .4f).Plane(140, 140, 56, 56, (x, z) => (MathF.Sin(x * .5f + MathF.Sin(z * .7f)) + MathF.Cos(z * .43f + x * .21f)) * MathF.Min(.8f, .04f + (x * x + z * z) * .002f)), lit).castShadows = false;
        var rocks = new ShapeBuilder().Paint(Color.Parse("#7d8791"));
        // Remainders scatter the rocks without chance, so each run has the same ones. For i = 1, x
        // is (7 - 6) * 2.3 = 2.3 and z is 6.6.
        for (var i = 0; i < 14; i++) rocks.At(new Vector3((i * 7 % 13 - 6) * 2.3f, .2f, 4 + i * 2.6f), new(i * 40, i * 70, 0), new(1 + i % 3 * .5f, 1 + i % 4 * .4f, 1)).Sphere(.8f, 6, 4);
        Solid("Rocks", rocks.Build(), lit);

        AddFigure(new(-1.1f, 0, 0), 160, lit);
        AddFigure(new(1.6f, 0, 2.5f), -130, lit).phase = 2;

        var pool = Solid("Pool", new ShapeBuilder().At(2.4f, .12f, -1.6f).Cylinder(1.1f, 1.1f, .02f, 24).Build(), new Material(Shader.Add(Pool)));
        // Otherwise the disc would throw its shadow on the ground and pebbles that are to be seen
        // through it.
        pool.castShadows = false;
        // Under its surface: seen through the copy of the screen only.
        var pebbles = new ShapeBuilder().Paint(Color.Parse("#f2e9d8"));
        // A spiral: each pebble is 2.4 radians further round and .1 further out, at most .8,
        // inside the pool's radius of 1.1. Flattened by half, the largest rises to .095, below the
        // surface at .12.
        for (var i = 0; i < 9; i++) pebbles.At(new Vector3(2.4f + MathF.Sin(i * 2.4f) * i * .1f, 0, -1.6f + MathF.Cos(i * 2.4f) * i * .1f), new(0, i * 50, 0), new(1, .5f, 1)).Sphere(.13f + i % 3 * .03f, 6, 4);
        Solid("Pebbles", pebbles, lit);

        var fire = new GameObject("Sparks");
        fire.transform.Position = new(-3.4f, .2f, 1);
        // Forward now points up, so the sparks rise.
        fire.transform.EulerAngles = new(-90, 0, 0);
        fire.AddComponent<ParticleSystem>(p =>
        {
            (p.rate, p.startLifetime, p.startSpeed, p.startSize, p.gravity) = (60, new(.8f, 1.4f), new(2, 3.4f), new(.08f, .2f), .35f);
            // The last key has an alpha of 00: sparks fade out instead of vanishing.
            p.colorOverLife = new Gradient(new ColorKey(0, Color.Parse("#fff2a0")), new(.5f, Color.Parse("#ff8830")), new(1, Color.Parse("#ff305000")));
        });

        var comet = new GameObject("Comet");
        comet.AddComponent<Circle>();
        comet.AddComponent<TrailRenderer>(t => (t.startWidth, t.endWidth, t.startColor, t.endColor, t.time) = (.35f, .02f, Color.Parse("#ffffffff"), Color.Parse("#40c0ff00"), .7f));

        // Shown only by an overlay camera, over everything.
        var badge = Solid("Badge", new ShapeBuilder().Paint(Color.Parse("#ffcf4a")).Extrude(.3f, Star()).Build(), lit);
        badge.gameObject.Layer = Layers.Ui;
        // Far from the scene, so that no other object gets between the badge and its camera.
        badge.transform.Position = new(100, 0, 5);
        badge.transform.EulerAngles = new(10, 25, 0);
        // The masks of the two cameras exclude each other: this one leaves out the Ui layer, the
        // overlay below draws nothing else.
        camera.cullingMask = ~(1 << Layers.Ui);
        var over = new GameObject("Over");
        // The badge is 3.2 to the left of this camera and 1.6 above it. With 2.4 units to half of
        // 720 pixels, a unit is 150 pixels, so in a window of 1280 the badge sits at x = 640 - 480
        // = 160 and y = 360 + 240 = 600.
        over.transform.Position = new(103.2f, -1.6f, 0);
        camera.Stack.Add(over.AddComponent<Camera>(c => (c.kind, c.orthographic, c.orthographicSize, c.cullingMask) = (CameraKind.Overlay, true, 2.4f, 1 << Layers.Ui)));
    }

    static MeshRenderer Solid(string name, ShapeBuilder shapes, Material material) => Solid(name, shapes.Build(name), material);
    static MeshRenderer Solid(string name, Mesh mesh, Material material) => new GameObject(name).AddComponent<MeshRenderer>(r => (r.mesh, r.sharedMaterials) = (mesh, [material]));

    /// <summary>
    /// Ten corners 36 degrees apart, starting at the top, alternate between the radii .7 and .32,
    /// which gives five points.
    /// </summary>
    static Vector2[] Star() => [.. Enumerable.Range(0, 10).Select(i => new Vector2(MathF.Sin(i * MathF.PI / 5), MathF.Cos(i * MathF.PI / 5)) * (i % 2 == 0 ? .7f : .32f))];

    sealed class Circle : Component
    {
        public override void OnFrame()
        {
            // A round takes about 2.1 seconds. Height uses twice the angle, so it rises and falls
            // twice a round, between 1.9 and 2.9.
            var t = (float)Time.Game * 3;
            transform.Position = new(MathF.Cos(t) * 2.6f, 2.4f + MathF.Sin(t * 2) * .5f, 1 + MathF.Sin(t) * 2);
        }
    }
}
