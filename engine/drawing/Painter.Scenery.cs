using System.Runtime.InteropServices;

namespace Engine;

// Where a processor draws, each pixel costs, and most of what a player sees is scenery. While he stands still it is drawn
// once and kept with its depth: a table that begins with a copy of it takes nearly a third less time.
sealed partial class Painter
{
    /// How often in a second time changes scenery. What it does there is slow.
    const int SceneryRate = 8;

    static readonly int gameTime = ShaderProperty.Id("GameTime");
    static readonly ObjectFilter solid = new();

    readonly List<Renderer> scenery = [];
    RenderTexture? backdrop;
    Gpu? backdropOn;
    long backdropUse;
    int seenLook;
    int? keptLook;

    /// Fills the picture with its scenery, which then counts as drawn. False where that has just changed, and nothing is drawn yet.
    public bool BeginWithScenery(Color? background, Material? sky)
    {
        if (!gpu.DrawsInSoftware || !picture.IsBase || picture.Camera.target != null || picture.Target.Samples > 1) return false;
        var look = new HashCode();
        Add(ref look, picture.ViewProjection);
        look.Add(background);
        scenery.Clear();
        foreach (var renderer in picture.Seen)
            if (renderer is MeshRenderer { isScenery: true, IsDestroyed: false } && LookOf(renderer) is { } own)
            {
                look.Add(own);
                scenery.Add(renderer);
            }
        if (scenery.Count == 0) return false;
        if (sky != null && LookOf(sky) is { } above) look.Add(above);
        else sky = null;
        var stands = look.ToHashCode() == seenLook;
        seenLook = look.ToHashCode();
        if (!stands) return false;

        var target = picture.Target;
        if (backdrop == null || backdropOn != gpu || backdrop.Width != target.Width || backdrop.Height != target.Height)
        {
            DropBackdrop();
            (backdrop, backdropOn, keptLook) = (new(target.Width, target.Height, format: target.Format) { Name = "scenery" }, gpu, null);
        }
        if (keptLook == seenLook) Copy(backdrop, target);
        else Keep(background, sky);
        backdropUse = Stream.Frame;
        picture.HasSky = sky != null;
        foreach (var renderer in scenery) renderer.DrawnIn = picture.Number;
        return true;
    }

    void Keep(Color? background, Material? sky)
    {
        keptLook = seenLook;
        gpu.Clear(background, depth: true);
        DropItems();
        AddRenderers(scenery, solid);
        DrawItems(solid);
        if (sky != null) Fill(gpu, sky, null);
        Copy(picture.Target, backdrop!);
    }

    void DropBackdrop()
    {
        if (backdrop != null) EngineObject.DestroyNow(backdrop);
        backdrop = null;
    }

    void Copy(RenderTexture from, RenderTexture to)
    {
        gpu.CopyColor(from.Target(gpu), to.Target(gpu));
        gpu.CopyDepth(from.Target(gpu), to.Target(gpu));
    }

    /// Another number for another look; none where it may be different in each picture, or lets something through.
    int? LookOf(Renderer renderer)
    {
        if (renderer.Block is not null) return null;
        var look = new HashCode();
        look.Add(((MeshRenderer)renderer).mesh.Live?.Vertices);
        Add(ref look, renderer.ObjectToWorld);
        for (var part = 0; part < renderer.PartCount; part++)
        {
            var material = MaterialOf(renderer, part);
            if (material.Queue >= Shader.Transparent || !material.IsPassEnabled("Forward")) return null;
            if (material.Look.FindPass("Forward") is not (>= 0 and var pass) || Program(material, pass) is not { } program) return null;
            look.Add((material.Id, material.Own.Version, program.Id));
            foreach (var u in program.Uniforms)
                if (u.Kind == UniformKind.Texture)
                {
                    if (TextureOf(material, null, u.Property) is not Texture2D shown) return null;
                    look.Add((shown.Id, shown.Show()));
                }
                else if (u.Property == gameTime) look.Add((int)(Time.Game * SceneryRate));
                else if (u.Property != objectToWorld && Globals.Find(u.Property) is >= 0 and var at) Add(ref look, Globals.ValueAt(at));
        }
        return look.ToHashCode();
    }

    /// None for a sky that moves.
    int? LookOf(Material sky)
    {
        if (Program(sky, 0) is not { } program) return null;
        var look = new HashCode();
        look.Add((sky.Id, program.Id));
        foreach (var u in program.Uniforms)
            if (u.Kind == UniformKind.Texture || u.Property == gameTime) return null;
            else if (sky.Own.Find(u.Property) is >= 0 and var own) Add(ref look, sky.Own.ValueAt(own));
            else if (Globals.Find(u.Property) is >= 0 and var at) Add(ref look, Globals.ValueAt(at));
        return look.ToHashCode();
    }

    static void Add(ref HashCode look, in Matrix4x4 value) => look.AddBytes(MemoryMarshal.AsBytes(new ReadOnlySpan<Matrix4x4>(in value)));
}
