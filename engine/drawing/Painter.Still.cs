namespace Engine;

// Where a processor draws, each pixel costs, and most of the interface stands still. So parts of a canvas that have not
// changed for a while are drawn into a picture, once; from then on only that is laid over the scene.
sealed partial class Painter
{
    /// In frames. What changes more often is drawn straight away.
    const int Patience = 60;

    static readonly int viewProjection = ShaderProperty.Id("ViewProjection");

    readonly Material laid = new(Engine.Shader.Get("StillCanvas"));

    /// Where a processor draws, emptying the depth and asking it is worth sparing.
    public bool HasOnlyCanvases(Gpu device, CameraPicture next)
    {
        if (!device.DrawsInSoftware || next.Seen.Count > 0 || next.Camera.depthTexture || next.Camera.Attached.Count > 0) return false;
        foreach (var loose in drawing.LooseMeshes)
            if ((next.Camera.cullingMask & 1 << loose.Layer) != 0) return false;
        foreach (var batch in drawing.Canvases)
        {
            if (batch.Overlay) continue;
            foreach (ref readonly var part in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(batch.Parts))
            {
                var material = part.Material != null ? part.Material : canvas;
                if (part.UsesStencil || material.Look.FindPass("Forward") is >= 0 and var pass && material.State(pass) is var state && (state.UsesStencil || state.DepthWrite)) return false;
            }
        }
        return true;
    }

    /// None where it makes no difference, or would be seen: behind things of the scene, and where edges are smooth.
    StillParts? Watch(CanvasBatch batch)
    {
        if (batch.Overlay || batch.Camera == null || !gpu.DrawsInSoftware || !gpu.IsDepthEmpty || picture.Target.Samples > 1) return null;
        var still = batch.Still ??= new(batch);
        still.Begin(batch.World * picture.ViewProjection, picture.Target, Stream.Frame);
        for (var i = 0; i < batch.Parts.Count; i++) still.See(LookOf(batch.Parts[i], still, i), Stream.Frame);
        return still;
    }

    /// None where it may be different in each frame, or where the part does more than to cover what lies below.
    PartLook? LookOf(in CanvasPart part, StillParts still, int index)
    {
        var material = part.Material != null ? part.Material : canvas;
        if (part.UsesStencil || material.Look.FindPass("Forward") is not (>= 0 and var pass) || Program(material, pass) is not { } program) return null;
        if (material.State(pass) is not { Source: BlendFactor.SrcAlpha, Destination: BlendFactor.OneMinusSrcAlpha, DepthWrite: false, UsesStencil: false }) return null;
        ulong pictures = 0;
        foreach (var u in program.Uniforms)
        {
            if (u.Kind == UniformKind.Texture)
            {
                var shown = u.Property == mainTexture && part.Texture != null ? part.Texture : TextureOf(material, null, u.Property);
                if (shown == null) continue;
                if (shown is not Texture2D known) return null;
                pictures = pictures * 31 + ((ulong)known.Id << 32) + known.Show();
            }
            else if (u.OfWorld ? u.Property != viewProjection && u.Property != objectToWorld : Globals.Has(u.Property)) return null;
        }
        return new(still.Print(index), part.Clip, material.Look.Id, material.KeywordBits, material.Id, material.Own.Version, pictures);
    }

    /// The picture of the parts from this one on, as far as they stand still.
    StillPicture? StillFrom(CanvasBatch batch, StillParts parts, int first, out int count)
    {
        count = parts.From(first, Stream.Frame - Patience);
        if (count == 0) return null;
        var still = parts.PictureOf(first, count);
        if (still.DrawnOn != gpu) Draw(still, batch, first, count, parts.Place);
        (still.DrawnOn, still.LastUse) = (gpu, Stream.Frame);
        return still;
    }

    void Draw(StillPicture still, CanvasBatch batch, int first, int count, in Matrix4x4 place)
    {
        var screen = picture.Target;
        still.Measure(batch, first, place, new(screen.Width, screen.Height));
        gpu.Use(still.Picture!.Target(gpu), -still.Left, -still.Bottom, screen.Width, screen.Height);
        gpu.Clear(Color.Clear, depth: false, stencil: false);
        for (var i = first; i < first + count; i++)
        {
            var part = batch.Parts[i];
            if (part.Clip is { } clip) part.Clip = new(clip.x - still.Left, clip.y - still.Bottom, clip.width, clip.height);
            Draw(batch, part);
        }
        Use(screen);
    }

    void Lay(StillPicture still, string name)
    {
        if (still.Corners == 0 || Program(laid, 0) is not { } program) return;
        gpu.Clip(null);
        gpu.Use(laid.State(0));
        Apply(program, laid, null, still.Picture, Matrix4x4.Identity);
        gpu.Draw(still.Cover(gpu), 0, still.Corners);
        if (Recording) Record(name, laid, 0, still.Corners / 3);
    }
}
