namespace Engine;

/// What a weaker machine may lower.
public sealed class DrawingSettings
{
    /// Of the screen's width and height, for everything below the interface.
    public float RenderScale = 1;
    /// Samples a pixel; 1 leaves the edges to `SmoothEdges`.
    public int Samples = 1;
    public bool SmoothEdges = true;
    /// Nothing further from the camera throws a shadow; 0 for none at all.
    public float ShadowDistance = 80;
    public int ShadowSize = 1024;
    /// Shadows that lie flat on the ground show round limbs: a tenth of the triangles.
    public bool PlainShadows;
    /// What bones move has fewer triangles where it reaches less far than this part of its distance.
    public float PlainBelow;
}

/// The world's pictures: every active base camera by depth, each with its stack, into a target of our own, which then
/// goes to the window.
public sealed class Drawing : IFramePart, IDisposable
{
    readonly List<Camera> cameras = [], bases = [];
    readonly List<Renderer> renderers = [];
    readonly Stack<CameraPicture> spare = [];
    readonly Painter painter;
    readonly ShadowMap shadows;
    readonly DrawObjectsPass opaque = new("Opaque", PassEvents.Opaque, transparent: false), transparent = new("Transparent", PassEvents.Transparent, transparent: true);
    readonly SkyPass sky = new();
    readonly DepthPass depth = new();
    readonly Material smooth = new(Shader.Get("Smooth")), copy = new(Shader.Get("Copy"));

    Gpu? gpu;
    int contexts;
    RenderTexture? scaled, full, screen;
    bool screenIsOld;
    long pictures, frame;

    readonly VertexStream[] streams = [new(0), new(1)];
    internal VertexStream Stream => streams[frame % 2];
    internal readonly List<Light> Lights = [];
    internal readonly List<Atmosphere> Airs = [];

    public Drawing()
    {
        painter = new(this);
        shadows = new(this, painter);
    }

    public DrawingSettings Settings { get; } = new();
    /// Values that every shader reads by name.
    public ShaderValues Globals { get; } = new();
    /// For cameras without one of their own.
    public RendererAsset Renderer { get; set; } = new();
    public List<CanvasBatch> Canvases { get; } = [];

    /// What textures and targets take of the device's memory.
    public long TextureBytes => gpu?.TextureBytes ?? 0;

    /// Gives back what the device's driver keeps for later, a few milliseconds long.
    public void Trim() => gpu?.Trim();

    /// Every draw call of the last frame. If nobody says otherwise, they are written where nothing is shown.
    public IReadOnlyList<DrawRecord> Records => painter.Records;
    public bool? Recording;

    // ---- who is there

    internal void Add(Camera camera) => cameras.Add(camera);
    internal void Remove(Camera camera) => cameras.Remove(camera);

    internal void Add(Renderer renderer)
    {
        renderer.ListIndex = renderers.Count;
        renderers.Add(renderer);
    }

    internal void Remove(Renderer renderer)
    {
        if (renderer.ListIndex < 0) return;
        var last = renderers[^1];
        renderers[last.ListIndex = renderer.ListIndex] = last;
        renderers.RemoveAt(renderers.Count - 1);
        renderer.ListIndex = -1;
    }

    /// All active renderers on these layers, seen or not.
    public void Find(List<Renderer> into, int layers)
    {
        foreach (var renderer in renderers)
            if ((layers & 1 << renderer.gameObject.Layer) != 0) into.Add(renderer);
    }

    /// Active ones, in the order in which they were switched on.
    public IReadOnlyList<Camera> Cameras => cameras;

    internal Camera? MainCamera
    {
        get
        {
            foreach (var camera in cameras)
                if (camera.gameObject.Tag == "MainCamera") return camera;
            return null;
        }
    }

    // ---- meshes without an object

    readonly List<LooseMesh> looseMeshes = [];
    int looseCount;
    internal ReadOnlySpan<LooseMesh> LooseMeshes => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(looseMeshes)[..looseCount];

    /// Shows a mesh in this frame alone. The values are copied, so one block serves many calls.
    public void DrawMesh(Mesh mesh, in Matrix4x4 world, Material material, PropertyBlock? values = null, int layer = 0)
    {
        if (looseCount == looseMeshes.Count) looseMeshes.Add(new());
        var loose = looseMeshes[looseCount++];
        (loose.Mesh, loose.World, loose.Material, loose.Layer) = (mesh, world, material, layer);
        if (values is null) loose.Block.Clear(); else loose.Block.CopyFrom(values);
    }

    // ---- the frame

    public void Advance()
    {
        var display = World.Current.Display;
        frame++;
        Stream.Begin(frame);
        painter.Records.Clear();
        // A minimised window has no size. The last picture stays until it comes back.
        if (display.Width <= 0 || display.Height <= 0) return;
        var device = Device();
        painter.Recording = Recording ?? !display.HasGl;
        painter.DropUnused();
        SetScreen(device, display.Width, display.Height);

        bases.Clear();
        foreach (var camera in cameras)
            if (camera.kind == CameraKind.Base) bases.Add(camera);
        SortByDepth();
        foreach (var camera in bases)
            if (camera.IsActiveAndEnabled && !camera.LostItsTarget) RenderStack(device, camera);
        if (screenIsOld) ClearScreen(device, forCanvases: true);

        foreach (var batch in Canvases)
            if (batch.Overlay)
            {
                EnterFullSize(device);
                painter.DrawOverlays(device, screen!, Canvases);
                break;
            }
    }

    /// On top of the finished picture, in this frame alone.
    internal void DrawOver(CanvasBatch batch)
    {
        if (screen == null) return;
        var device = Device();
        EnterFullSize(device);
        painter.DrawOverlays(device, screen, [batch]);
    }

    /// Brings the finished picture to the window.
    internal void Show()
    {
        looseCount = 0;
        var display = World.Current.Display;
        if (display.Width <= 0 || display.Height <= 0 || screen == null) return;
        var device = Device();
        EnterFullSize(device);
        device.Show(screen.Target(device), display.Width, display.Height);
        display.Present();
    }

    /// The last frame as it was shown.
    public Picture? ReadScreen() => screen != null ? screen.Read() : null;

    // Few, nearly always in order, and equal depths keep theirs.
    void SortByDepth()
    {
        for (var i = 1; i < bases.Count; i++)
            for (var k = i; k > 0 && bases[k - 1].depth > bases[k].depth; k--) (bases[k - 1], bases[k]) = (bases[k], bases[k - 1]);
    }

    /// The device of the present window.
    Gpu Device()
    {
        var display = World.Current.Display;
        if (gpu is not null && contexts == display.Contexts)
        {
            gpu.ReleaseUnheld();
            return gpu;
        }
        gpu?.Dispose();
        Use(display.HasGl ? new GlGpu(display.GlProc) : new HeadlessGpu());
        return gpu!;
    }

    internal void Use(Gpu device)
    {
        (gpu, contexts) = (device, World.Current.Display.Contexts);
        Engine.Device.GraphicsName = device.Name;
    }

    // ---- the screen's picture

    void SetScreen(Gpu device, int width, int height)
    {
        var scale = Math.Clamp(Settings.RenderScale, .1f, 1);
        var isFull = scale == 1 && !Smooths && Settings.Samples <= 1;
        // Where a processor draws, turning the whole picture round for the window is a ninth of the frame.
        var shown = device.DrawsInSoftware ? TextureFormat.Window : TextureFormat.Rgba8;
        Fit(ref scaled, (int)MathF.Ceiling(width * scale), (int)MathF.Ceiling(height * scale), Math.Max(1, Settings.Samples), isFull ? shown : TextureFormat.Rgba8);
        if (!isFull) Fit(ref full, width, height, 1, shown);
        else
        {
            if (full != null) EngineObject.DestroyNow(full);
            full = null;
        }
        screen = scaled;
        screenIsOld = true;
    }

    /// Where the first camera draws over what is there, or no camera draws at all, that must not be the last frame.
    /// Canvases need no smoothing and begin on the full size.
    void ClearScreen(Gpu device, bool forCanvases)
    {
        if (forCanvases && full != null) screen = full;
        device.Use(screen!.Target(device), 0, 0, screen.Width, screen.Height);
        device.Clear(Color.Black, depth: true);
        screenIsOld = false;
    }

    bool Smooths => Settings is { SmoothEdges: true, Samples: <= 1 };

    static void Fit(ref RenderTexture? texture, int width, int height, int samples, TextureFormat format)
    {
        if (texture != null && texture.Width == width && texture.Height == height && texture.Samples == samples && texture.Format == format) return;
        if (texture != null) EngineObject.DestroyNow(texture);
        texture = new(width, height, format: format, samples: samples) { Name = "screen" };
    }

    /// The interface is drawn in full size and sharp; what lies below it is finished first.
    void EnterFullSize(Gpu device)
    {
        if (full == null || ReferenceEquals(screen, full)) return;
        device.Resolve(screen!.Target(device));
        device.Use(full.Target(device), 0, 0, full.Width, full.Height);
        if (screen.Width == full.Width) smooth.EnableKeyword("SAME_SIZE"); else smooth.DisableKeyword("SAME_SIZE");
        painter.Fill(device, Smooths ? smooth : copy, screen);
        screen = full;
    }

    // ---- cameras

    void RenderStack(Gpu device, Camera camera)
    {
        Render(device, camera, camera);
        camera.Stack.DropDead();
        for (var i = 0; i < camera.Stack.Count; i++)
            if (camera.Stack[i] is var overlay && overlay.IsActiveAndEnabled && overlay.kind == CameraKind.Overlay) Render(device, overlay, camera);
        Finish(device, camera);
    }

    /// Shaders read a picture that has several samples only once these are one.
    static void Finish(Gpu device, Camera camera)
    {
        if (camera.target != null && camera.target.Samples > 1) device.Resolve(camera.target.Target(device));
    }

    internal void RenderNow(Camera camera)
    {
        if (camera.target == null) return;
        var device = Device();
        Render(device, camera, camera);
        Finish(device, camera);
    }

    void Render(Gpu device, Camera camera, Camera owner)
    {
        var clear = camera.kind == CameraKind.Overlay ? ClearMode.Depth : camera.clear;
        var target = owner.target;
        if (target == null)
        {
            var keeps = clear is ClearMode.Depth or ClearMode.Nothing;
            if (screenIsOld && keeps) ClearScreen(device, HasCanvases(camera));
            screenIsOld = false;
            if (keeps && HasCanvases(camera)) EnterFullSize(device);
            target = screen!;
        }

        var picture = spare.Count > 0 ? spare.Pop() : new CameraPicture();
        // Somebody may ask for a picture while another one is drawn.
        var outer = painter.Current;
        var outerTargets = painter.TakenTargets;
        picture.Begin(camera, target, ++pictures);
        try
        {
            Collect(camera, picture);
            if (!camera.IsDestroyed) Paint(device, picture, clear);
        }
        catch (Exception e) { Log.Exception(e); }
        painter.End(outerTargets);
        spare.Push(picture);
        if (outer is not null) painter.Begin(device, outer);
    }

    bool HasCanvases(Camera camera)
    {
        foreach (var batch in Canvases)
            if (!batch.Overlay && (batch.Camera != null ? batch.Camera == camera : (camera.cullingMask & 1 << batch.Layer) != 0)) return true;
        return false;
    }

    void Collect(Camera camera, CameraPicture picture)
    {
        foreach (var renderer in Ahead.Of(renderers))
            if ((camera.cullingMask & 1 << renderer.gameObject.Layer) != 0 && picture.Frustum.Touches(renderer.Bounds)) picture.Seen.Add(renderer);
        foreach (var renderer in picture.Seen) renderer.Seen(camera);

        picture.Passes.Add(opaque);
        if (camera.clear == ClearMode.Sky && picture.IsBase) picture.Passes.Add(sky);
        if (camera.depthTexture) picture.Passes.Add(depth);
        picture.Passes.Add(transparent);
        foreach (var pass in camera.Attached) picture.Passes.Add(pass);       // `AddRange` would leave garbage here
        camera.RaiseAboutToRender(picture);
        foreach (var feature in (camera.renderer != null ? camera.renderer : Renderer).features) Ask(feature, picture);

        static void Ask(RendererFeature feature, CameraPicture picture)
        {
            try { if (feature.active) feature.AddPasses(picture); }
            catch (Exception e) { Log.Exception(e); }
        }
    }

    void Paint(Gpu device, CameraPicture picture, ClearMode clear)
    {
        picture.OrderEffects();
        picture.PlainBelow = Settings.PlainBelow;
        picture.Slide = Settings.PlainShadows && Lights.Count > 0 && Lights[0].transform.Forward is { Y: < -.01f } light ? new Vector2(light.X, light.Z) / light.Y : null;
        foreach (var renderer in Ahead.Of(picture.Seen))
            if (!renderer.IsDestroyed) renderer.Prepare(Stream, picture);
        SetAir();
        shadows.Draw(device, picture, renderers);
        Stream.Send(device);

        picture.IsFlat = clear == ClearMode.Depth && painter.HasOnlyCanvases(device, picture);
        painter.Begin(device, picture);
        Color? background = clear switch { ClearMode.Color => picture.Camera.background, ClearMode.Sky => SkyPass.OnlyColor(picture), _ => null };
        var above = clear == ClearMode.Sky ? sky.Paint(picture) : null;
        var isNew = clear is ClearMode.Color or ClearMode.Sky;
        if (clear != ClearMode.Nothing && !picture.IsFlat && !(isNew && painter.BeginWithScenery(background, above))) device.Clear(background, depth: true);

        var passes = picture.Passes;
        for (var i = 1; i < passes.Count; i++)          // stable: equal events keep their order
            for (var k = i; k > 0 && passes[k - 1].Event > passes[k].Event; k--) (passes[k - 1], passes[k]) = (passes[k], passes[k - 1]);
        foreach (var pass in passes) pass.Configure(picture);
        foreach (var pass in passes) painter.Run(pass);
        picture.Camera.RaiseFinished(picture);
        foreach (var pass in passes) painter.CleanUp(pass);
    }

    void SetAir()
    {
        var air = Airs.Count > 0 ? Airs[0] : null;
        Globals.SetVector("GameTime", new((float)Time.Game, 0, 0, 0));
        Globals.SetColor("AmbientSky", air != null ? air.ambientSky : new(.45f, .52f, .62f));
        Globals.SetColor("AmbientGround", air != null ? air.ambientGround : new(.22f, .24f, .3f));
        Globals.SetColor("RimColor", air != null ? air.rim : Color.Black);
        Globals.SetColor("FogColor", air != null && air.fog ? air.fogColor : Color.Clear);
        if (air != null) Globals.SetVector("FogRange", new(air.fogStart, 1 / MathF.Max(.01f, air.fogEnd - air.fogStart), 0, 0));
        var light = Lights.Count > 0 ? Lights[0] : null;
        Globals.SetVector("LightDirection", new(light != null ? light.transform.Forward : -Vector3.UnitY, 0));
        Globals.SetColor("LightColor", light != null ? light.color * light.intensity : Color.Black);
    }

    /// Runs commands now: inside a camera's callbacks, or between two frames.
    public void Run(CommandList commands) => painter.RunNow(Device(), commands);

    [NotForScripts]
    public void Dispose()
    {
        gpu?.Dispose();
        gpu = null;
    }
}

sealed class LooseMesh
{
    public Mesh Mesh = null!;
    public Material Material = null!;
    public readonly ShaderValues Block = new();
    public Matrix4x4 World;
    public int Layer;
}

/// Lets what is drawn later read how far the opaque things are.
sealed class DepthPass : RenderPass
{
    public DepthPass() => (Name, Event) = ("Depth", PassEvents.AfterOpaque - 1);
    public override void Execute(CommandList commands, CameraPicture picture) => commands.CopyDepth();
}

/// Fills what is still empty behind the opaque things.
sealed class SkyPass : RenderPass
{
    readonly Material plain = new(Shader.Get("Sky")) { Name = "sky" };

    public SkyPass() => (Name, Event) = ("Sky", PassEvents.Sky);

    /// Far enough below the horizon the sky has one colour. Who sees nothing else of it needs no more than that: a tenth of
    /// a frame where a processor draws.
    public static Color? OnlyColor(CameraPicture picture)
    {
        const float low = -1 / 8f;          // as in Sky.shader
        var airs = World.Current.Part<Drawing>().Airs;
        if (airs.Count == 0 || airs[0].sky != null || picture.PositionValue.W == 0) return null;
        Matrix4x4.Invert(picture.ViewProjection, out var back);
        // All directions that low fill a cone, so the corners answer for what lies between them.
        foreach (var corner in (ReadOnlySpan<Vector4>)[new(-1, -1, 1, 1), new(1, -1, 1, 1), new(-1, 1, 1, 1), new(1, 1, 1, 1)])
        {
            var far = Vector4.Transform(corner, back);
            if (Vector3.Normalize(far.AsVector3() / far.W - picture.Position).Y > low) return null;
        }
        return airs[0].skyGround;
    }

    public override void Execute(CommandList commands, CameraPicture picture)
    {
        if (!picture.HasSky && Paint(picture) is { } paint) commands.Fill(paint);
    }

    /// What fills this picture; none where one colour does.
    public Material? Paint(CameraPicture picture)
    {
        if (OnlyColor(picture) is not null) return null;
        var airs = World.Current.Part<Drawing>().Airs;
        var material = plain;
        if (airs.Count > 0)
        {
            var air = airs[0];
            if (air.sky != null) material = air.sky;
            plain.SetColor("_Top", air.skyTop);
            plain.SetColor("_Horizon", air.skyHorizon);
            plain.SetColor("_Ground", air.skyGround);
        }
        Matrix4x4.Invert(picture.ViewProjection, out var back);
        material.SetMatrix("ScreenToWorld", back);
        return material;
    }
}
