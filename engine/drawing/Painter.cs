namespace Engine;

/// One draw call as it was meant, for who wants to know what is in a picture without looking at pixels.
public readonly record struct DrawRecord(string Camera, string Pass, string Object, string Shader, string ShaderPass, RenderState State, int Triangles, Texture? Target);

/// Turns passes and command lists into calls of the device.
sealed partial class Painter(Drawing drawing)
{
    static readonly int objectToWorld = ShaderProperty.Id("ObjectToWorld"), mainTexture = ShaderProperty.Id("_MainTex");

    readonly record struct Item(Renderer? Renderer, CanvasBatch? Canvas, Material Material, int Part = 0, LooseMesh? Loose = null);

    readonly List<Item> items = [];
    // Their order, in which effects lie on the canvas. Sorted in place of the items, which are larger.
    readonly List<(long Order, int Queue, bool IsNoCanvas, float Distance, int Item)> order = [];
    readonly List<(int Id, RenderTexture Target)> taken = [];
    readonly List<(RenderTexture Target, long LastUse)> free = [];
    readonly Stack<CommandList> lists = [];
    readonly Material plain = new(Engine.Shader.Plain), effect = new(Engine.Shader.Get("Effect")), canvas = new(Engine.Shader.Get("Canvas")), copy = new(Engine.Shader.Get("Copy"));
    readonly Material cut = new(Engine.Shader.Get("CanvasMask"));
    // Those between whose two orders the drawing is.
    readonly List<SpriteMask> masks = [];

    Gpu gpu = null!;
    CameraPicture? current;
    string pass = "";
    RenderTexture? target;
    int fullScreen;
    Gpu? fullScreenOn;

    public List<DrawRecord> Records { get; } = [];
    public bool Recording;
    public bool Shadows;

    /// The picture that is being drawn.
    public CameraPicture? Current => current;
    CameraPicture picture => current!;

    VertexStream Stream => drawing.Stream;
    ShaderValues Globals => drawing.Globals;

    // ---- pictures

    public void Begin(Gpu device, CameraPicture next)
    {
        (gpu, current, pass) = (device, next, "");
        var t = next.Target;
        Globals.SetMatrix("ViewProjection", next.ViewProjection);
        Globals.SetVector("CameraPosition", next.PositionValue);
        Globals.SetVector("CameraForward", new(next.Forward, 0));
        Globals.SetVector("ScreenSize", new(t.Width, t.Height, 1f / t.Width, 1f / t.Height));
        Use(t);
    }

    public void BeginShadows(Gpu device, CameraPicture next, RenderTexture map, in Matrix4x4 matrix)
    {
        (gpu, current, pass) = (device, next, "Shadows");
        Globals.SetMatrix("ViewProjection", matrix);
        Use(map);
        gpu.Clear(null, depth: true);
    }

    /// Outside a picture; the camera's own picture is the screen then.
    public void RunNow(Gpu device, CommandList commands)
    {
        gpu = device;
        Run(commands);
    }

    public void Run(RenderPass next)
    {
        pass = next.Name;
        if (next is AttachedPass { Commands: { } commands })
        {
            Run(commands);
            return;
        }
        var list = lists.Count > 0 ? lists.Pop() : new CommandList("pass");
        try { next.Execute(list, picture); Run(list); }
        catch (Exception e) { Log.Exception(e); }
        list.Clear();
        lists.Push(list);
    }

    public void CleanUp(RenderPass done)
    {
        var list = lists.Count > 0 ? lists.Pop() : new CommandList("pass");
        try { done.CleanUp(list); Run(list); }
        catch (Exception e) { Log.Exception(e); }
        list.Clear();
        lists.Push(list);
    }

    public int TakenTargets => taken.Count;

    /// Temporary targets end with the picture that took them, released or not.
    public void End(int outerTargets)
    {
        while (taken.Count > outerTargets) Release(taken[^1].Id);
        current = null;
    }

    public void Run(CommandList commands)
    {
        if (current is not null) Use(picture.Target);
        foreach (ref readonly var c in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(commands.Commands))
            switch (c.Kind)
            {
                case CommandList.Kind.Draw: Draw(c.Renderer, c.Material, c.Part, c.Pass); break;
                case CommandList.Kind.Outline: Draw(c.Renderer, c.Material, 0, c.Pass, outline: true); break;
                case CommandList.Kind.DrawVisible: DrawVisible(c.Filter!); break;
                case CommandList.Kind.Copy: Copy(c.From, c.To, c.Material, c.Pass); break;
                case CommandList.Kind.CopyDepth: CopyDepth(); break;
                case CommandList.Kind.Fill: Fill(gpu, c.Material!, null, c.Pass); break;
                case CommandList.Kind.Take: Take(c.To.Id, c.Info); break;
                case CommandList.Kind.Release: Release(c.To.Id); break;
                case CommandList.Kind.Value: Globals.Set(c.Part, c.Value); break;
                case CommandList.Kind.Texture: Globals.Set(c.Part, c.Texture); break;
                case CommandList.Kind.Use: if (Find(c.To) is { } found) Use(found); break;
            }
    }

    // ---- targets

    public void Use(RenderTexture next)
    {
        target = next;
        var whole = next.Target(gpu);
        gpu.Use(current is { IsFlat: true } && ReferenceEquals(next, picture.Target) ? gpu.Flat(whole) : whole, 0, 0, next.Width, next.Height);
    }

    RenderTexture? Find(TargetName name)
    {
        if (name.Texture != null) return name.Texture;
        foreach (var (id, texture) in taken)
            if (id == name.Id) return texture;
        return name.Id == TargetName.Camera.Id ? current?.Target : Globals.Texture(name.Id).Live as RenderTexture;
    }

    void Take(int id, in GpuTargetInfo info)
    {
        Release(id);
        var texture = Temporary(info);
        taken.Add((id, texture));
        Globals.Set(id, texture);
    }

    void Release(int id)
    {
        var at = taken.FindIndex(t => t.Id == id);
        if (at < 0) return;
        GiveBack(taken[at].Target);
        taken.RemoveAt(at);
        Globals.Set(id, (Texture?)null);
    }

    /// A texture from the pool. Who keeps it destroys it; else it is given back.
    public RenderTexture Temporary(GpuTargetInfo info)
    {
        info = info with { Width = Math.Max(1, info.Width), Height = Math.Max(1, info.Height) };
        var at = free.FindIndex(f => f.Target.Width == info.Width && f.Target.Height == info.Height && f.Target.Format == info.Format
            && f.Target.DepthBits == info.DepthBits && f.Target.Samples == info.Samples && f.Target.filter == info.Filter);
        if (at < 0) return new(info.Width, info.Height, info.DepthBits, info.Format, info.Samples) { Name = "temporary", filter = info.Filter };
        var texture = free[at].Target;
        free.RemoveAt(at);
        return texture;
    }

    public void GiveBack(RenderTexture texture)
    {
        if (texture != null) free.Add((texture, Stream.Frame));
    }

    /// What nobody has needed for a second goes.
    public void DropUnused()
    {
        if (backdropUse < Stream.Frame - 60) DropBackdrop();
        for (var i = free.Count - 1; i >= 0; i--)
            if (free[i].LastUse < Stream.Frame - 60)
            {
                EngineObject.DestroyNow(free[i].Target);
                free.RemoveAt(i);
            }
    }

    // ---- drawing

    void DrawVisible(ObjectFilter filter)
    {
        DropItems();
        AddRenderers(picture.Seen, filter);
        AddLooseMeshes(filter);
        if (filter.Transparent && filter.Passes.Contains("Forward")) AddCanvases(filter.LayerMask);
        DrawItems(filter);
    }

    void AddRenderers(List<Renderer> renderers, ObjectFilter filter)
    {
        foreach (var renderer in Ahead.Of(renderers))
        {
            if (renderer.IsDestroyed || (filter.LayerMask & 1 << renderer.gameObject.Layer) == 0) continue;
            if (renderer.DrawnIn == picture.Number && filter.Passes is ["Forward"]) continue;
            if (renderer is SpriteMask mask)
            {
                if (!filter.Transparent || mask.sprite == null || mask.frontSortingOrder < mask.backSortingOrder) continue;
                Add(mask.backSortingOrder, int.MinValue, 0, new(mask, null, cut));
                Add(mask.frontSortingOrder, int.MaxValue, 0, new(mask, null, cut, Part: 1));
                continue;
            }
            var distance = -1f;
            for (var part = 0; part < renderer.PartCount; part++)
            {
                var material = MaterialOf(renderer, part);
                var queue = material.Queue;
                if (queue >= Shader.Transparent != filter.Transparent) continue;
                if (distance < 0) distance = Math.Max(0, Vector3.Dot(renderer.Bounds.center - picture.Position, picture.Forward));
                Add(filter.Transparent ? renderer.Order : 0, queue, filter.Transparent ? -distance : distance, new(renderer, null, material, part));
            }
        }
    }

    void DrawItems(ObjectFilter filter)
    {
        order.Sort();
        for (var i = 0; i < items.Count; i++)
        {
            var item = InOrder(i);
            if (item.Canvas is not null) { Draw(item.Canvas); continue; }
            if (item.Renderer is SpriteMask mask) { Cut(mask, begins: item.Part == 0); continue; }
            var together = Together(ref i);
            foreach (var name in filter.Passes)
            {
                var index = item.Material.Look.FindPass(name);
                if (index < 0 || !item.Material.IsPassEnabled(name)) continue;
                if (item.Loose is not null) Draw(item.Loose, index);
                else Draw(item.Renderer!, together > 0 ? Stream.Quads(gpu, ((EffectRenderer)item.Renderer!).Written.First, together) : item.Renderer!.Part(item.Part, Stream, gpu), item.Material, index);
            }
        }
        DropItems();
    }

    void Add(long place, int queue, float distance, in Item item)
    {
        order.Add((place, queue, item.Canvas is null, distance, items.Count));
        items.Add(item);
    }

    Item InOrder(int i) => items[order[i].Item];

    void DropItems()
    {
        items.Clear();
        order.Clear();
        masks.Clear();
    }

    /// The quads of this effect and of those behind it that one call can draw; steps on to the last of them.
    int Together(ref int i)
    {
        if (InOrder(i).Renderer is not EffectRenderer effect || effect.IsDestroyed) return 0;
        var (first, count) = effect.Written;
        var look = InOrder(i).Material;
        for (; count > 0 && i + 1 < items.Count && InOrder(i + 1).Renderer is EffectRenderer next; i++)
        {
            if (next.Written.Count > 0 && (!ReferenceEquals(InOrder(i + 1).Material, look) || !next.Continues(effect, first, count))) break;
            count += next.Written.Count;
        }
        return count;
    }

    void AddLooseMeshes(ObjectFilter filter)
    {
        foreach (var loose in drawing.LooseMeshes)
        {
            if (loose.Mesh.IsDestroyed || loose.Material.IsDestroyed || (picture.Camera.cullingMask & filter.LayerMask & 1 << loose.Layer) == 0) continue;
            var queue = loose.Material.Queue;
            var box = loose.Mesh.Bounds.Moved(loose.World);
            if (queue >= Shader.Transparent != filter.Transparent || !picture.Frustum.Touches(box)) continue;
            var distance = Math.Max(0, Vector3.Dot(box.center - picture.Position, picture.Forward));
            Add(0, queue, filter.Transparent ? -distance : distance, new(null, null, loose.Material, Loose: loose));
        }
    }

    void AddCanvases(int layers)
    {
        var mask = picture.Camera.cullingMask & layers;
        foreach (var batch in drawing.Canvases)
            if (!batch.Overlay && (batch.Camera != null ? batch.Camera == picture.Camera : (mask & 1 << batch.Layer) != 0))
                Add(batch.Order, batch.Queue, 0, new(null, batch, canvas));
    }

    Material MaterialOf(Renderer renderer, int part) =>
        renderer.MaterialOf(part) is var own && own != null ? own! : renderer.IsEffect ? effect : plain;

    /// For commands: the renderer may be out of sight, so its pose may be missing.
    void Draw(Renderer? renderer, Material? material, int part, int passIndex, bool outline = false)
    {
        if (renderer == null || material == null || part >= renderer.PartCount) return;
        renderer.Prepare(Stream, picture);
        Stream.Send(gpu);
        var shape = outline ? renderer.Outline(Stream, gpu) : renderer.Part(part, Stream, gpu);
        for (var i = 0; i < material.Look.Passes.Count; i++)
            if (passIndex < 0 || passIndex == i) Draw(renderer, shape, material, i);
    }

    public void DrawShadow(Renderer renderer)
    {
        var material = MaterialOf(renderer, 0);
        if (material.Look.FindPass("ShadowCaster") is >= 0 and var index && material.IsPassEnabled("ShadowCaster"))
            Draw(renderer, renderer.Shadow(Stream, gpu), material, index);
    }

    void Draw(Renderer renderer, in Geometry shape, Material material, int index)
    {
        var state = material.State(index);
        if (renderer is EffectRenderer { masking: not SpriteMasking.Everywhere and var where })
            (state.StencilTest, state.StencilValue, state.StencilMask) = (Comparison.Equal, where == SpriteMasking.Inside ? RenderState.SpriteMasks : (byte)0, RenderState.SpriteMasks);
        Draw(renderer, shape, material, index, state);
    }

    void Draw(Renderer renderer, in Geometry shape, Material material, int index, in RenderState state)
    {
        if (shape.Count == 0 || Program(material, index) is not { } program) return;
        gpu.Use(state);
        Apply(program, material, renderer.Block, renderer.OwnTexture, renderer.ObjectToWorld);
        gpu.Draw(shape.Array, shape.First, shape.Count, shape.BaseVertex);
        if (Recording) Record(renderer.Name, material, index, shape.Count / 3, state);
    }

    /// Where a mask ends, those that go on are drawn again: they may overlap.
    void Cut(SpriteMask mask, bool begins)
    {
        if (begins) masks.Add(mask);
        else if (masks.Remove(mask)) Mark(mask, 0);
        foreach (var open in masks) Mark(open, RenderState.SpriteMasks);

        void Mark(SpriteMask one, byte value) => Draw(one, one.Part(0, Stream, gpu), cut, 0,
            cut.State(0) with { StencilPass = StencilAction.Replace, StencilValue = value, StencilMask = RenderState.SpriteMasks });
    }

    void Draw(LooseMesh loose, int index)
    {
        if (Program(loose.Material, index) is not { } program) return;
        gpu.Use(loose.Material.State(index));
        Apply(program, loose.Material, loose.Block, null, loose.World);
        gpu.Draw(loose.Mesh.Array(gpu), 0, loose.Mesh.Indices.Length);
        if (Recording) Record(loose.Mesh.Name, loose.Material, index, loose.Mesh.TriangleCount);
    }

    void Draw(CanvasBatch batch)
    {
        var parts = Watch(batch);
        for (var i = 0; i < batch.Parts.Count; i++)
            if (parts is not null && StillFrom(batch, parts, i, out var count) is { } still)
            {
                Lay(still, batch.Name);
                i += count - 1;
            }
            else Draw(batch, batch.Parts[i]);
        gpu.Clip(null);
    }

    void Draw(CanvasBatch batch, in CanvasPart part)
    {
        var material = part.Material != null ? part.Material : canvas;
        if (part.Count == 0 || material.Look.FindPass("Forward") is not (>= 0 and var index) || Program(material, index) is not { } program) return;
        var state = material.State(index);
        if (part.UsesStencil) (state.StencilTest, state.StencilPass, state.StencilValue) = (part.StencilTest, part.StencilPass, part.StencilValue);
        if (batch.Overlay) state.DepthTest = Comparison.Always;
        gpu.Clip(part.Clip);
        gpu.Use(state);
        Apply(program, material, null, part.Texture != null ? part.Texture : null, batch.World);
        gpu.Draw(batch.Array(gpu), part.First, part.Count);
        if (Recording) Record(batch.Name, material, index, part.Count / 3, state);
    }

    /// What lies over all cameras, straight in the screen's pixels.
    public void DrawOverlays(Gpu device, RenderTexture screen, List<CanvasBatch> batches)
    {
        (gpu, pass) = (device, "Overlay");
        Use(screen);
        gpu.Clear(null, depth: true);
        Globals.SetMatrix("ViewProjection", Matrix4x4.CreateTranslation(-screen.Width / 2f, -screen.Height / 2f, 0) * Matrix4x4.CreateScale(2f / screen.Width, 2f / screen.Height, .0001f));
        Globals.SetVector("ScreenSize", new(screen.Width, screen.Height, 1f / screen.Width, 1f / screen.Height));
        DropItems();
        foreach (var batch in batches)
            if (batch.Overlay) Add(batch.Order, 0, 0, new(null, batch, canvas));
        order.Sort();
        for (var i = 0; i < order.Count; i++) Draw(InOrder(i).Canvas!);
        DropItems();
    }

    void CopyDepth()
    {
        var t = picture.Target;
        var id = ShaderProperty.Id("_CameraDepthTexture");
        Take(id, new(t.Width, t.Height, TextureFormat.R8, 24));
        var copied = taken[^1].Target;
        gpu.CopyDepth(t.Target(gpu), copied.Target(gpu));
        Globals.Set(id, new DepthTexture(copied));
    }

    public void Copy(TargetName from, TargetName to, Material? material, int index)
    {
        if (Find(from) is not { } source || Find(to) is not { } destination || ReferenceEquals(source, destination)) return;
        var isReadable = source.Format != TextureFormat.Window;
        var readable = isReadable ? source : Readable(source);
        gpu.Resolve(readable.Target(gpu));
        Use(destination);
        Fill(gpu, material != null ? material : copy, readable, index);
        if (!isReadable) GiveBack(readable);
        if (current is not null) Use(picture.Target);
    }

    RenderTexture Readable(RenderTexture window)
    {
        var copied = Temporary(new(window.Width, window.Height, TextureFormat.Rgba8, 0, 1));
        gpu.CopyColor(window.Target(gpu), copied.Target(gpu));
        return copied;
    }

    /// Covers the whole target.
    public void Fill(Gpu device, Material material, Texture? source, int index = 0)
    {
        gpu = device;
        if (index >= material.Look.Passes.Count || Program(material, index) is not { } program) return;
        if (fullScreenOn != gpu)
        {
            fullScreenOn = gpu;
            MeshVertex[] corners = [new(new(-1, -1, 0), default, Color32.White, default), new(new(-1, 3, 0), default, Color32.White, default), new(new(3, -1, 0), default, Color32.White, default)];
            var buffer = gpu.CreateBuffer(System.Runtime.InteropServices.MemoryMarshal.AsBytes(corners.AsSpan()));
            fullScreen = gpu.CreateVertexArray(buffer, 0, MeshVertex.Size, MeshVertex.Inputs);
        }
        gpu.Use(material.State(index));
        Apply(program, material, null, source, Matrix4x4.Identity);
        gpu.DrawArrays(fullScreen, 0, 3);
        if (Recording) Record("screen", material, index, 1);
    }

    void Record(string name, Material material, int index, int triangles) => Record(name, material, index, triangles, material.State(index));

    void Record(string name, Material material, int index, int triangles, in RenderState state) =>
        Records.Add(new(current?.Camera.Name ?? "", pass, name, material.Look.Name, material.Look.Passes[index].Name, state, triangles, target));

    GpuProgram? Program(Material material, int index) =>
        material.Look.Passes[index].Program(gpu, material.Look, material.KeywordBits | (Shadows ? 1 : 0));

    // ---- values

    /// Who sets a value nearest to the drawn thing wins: the renderer, its material, the world, the shader's default.
    void Apply(GpuProgram program, Material material, ShaderValues? block, Texture? ownTexture, in Matrix4x4 world)
    {
        gpu.Use(program);
        var unchanged = program.SeenGlobals == Globals.Version;
        program.SeenGlobals = Globals.Version;
        var defaults = material.Look.Defaults;
        foreach (var u in program.Uniforms)
        {
            var id = u.Property;
            if (u.Kind == UniformKind.Texture)
            {
                gpu.Bind(u.Unit, id == mainTexture && ownTexture != null ? Handle(ownTexture) : Handle(TextureOf(material, block, id)));
                continue;
            }
            if (id == objectToWorld) { gpu.Set(program, u, world); continue; }
            if (u.OfWorld && unchanged) continue;
            int at;
            if (u.TexelSizeOf != 0)
            {
                var texture = u.TexelSizeOf == mainTexture && ownTexture != null ? ownTexture : TextureOf(material, block, u.TexelSizeOf);
                if (texture != null) gpu.Set(program, u, new Matrix4x4 { M11 = 1f / texture.Width, M12 = 1f / texture.Height, M13 = texture.Width, M14 = texture.Height });
            }
            else if (block is not null && (at = block.Find(id)) >= 0) gpu.Set(program, u, block.ValueAt(at));
            else if ((at = material.Own.Find(id)) >= 0) gpu.Set(program, u, material.Own.ValueAt(at));
            else if ((at = Globals.Find(id)) >= 0) gpu.Set(program, u, Globals.ValueAt(at));
            else if ((at = defaults.Find(id)) >= 0) gpu.Set(program, u, defaults.ValueAt(at));
            else gpu.Set(program, u, u.IsPlacement ? new Matrix4x4 { M11 = 1, M12 = 1 } : default);
        }
    }

    Texture? TextureOf(Material material, ShaderValues? block, int id)
    {
        int at;
        if (block is not null && (at = block.Find(id)) >= 0) return block.TextureAt(at);
        if ((at = material.Own.Find(id)) >= 0 && material.Own.TextureAt(at) is var own && own != null) return own;
        if ((at = Globals.Find(id)) >= 0) return Globals.TextureAt(at);
        return material.Look.Defaults.Texture(id);
    }

    /// A texture that is gone reads as black.
    int Handle(Texture? texture) => (texture != null ? texture : Texture2D.Black).Handle(gpu);
}
