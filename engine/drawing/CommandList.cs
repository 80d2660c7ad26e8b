namespace Engine;

/// Names a target of commands: a texture, one of the temporary targets, or the camera's own picture.
public readonly struct TargetName
{
    internal readonly RenderTexture? Texture;
    internal readonly int Id;

    TargetName(RenderTexture? texture, int id) => (Texture, Id) = (texture, id);

    /// The picture that the camera draws.
    public static readonly TargetName Camera = new(null, ShaderProperty.Id("_CameraColorTexture"));

    public static implicit operator TargetName(RenderTexture texture) => new(texture, 0);
    public static implicit operator TargetName(string name) => new(null, ShaderProperty.Id(name));
    public static implicit operator TargetName(int id) => new(null, id);
}

/// Drawing that is written down first and done later, in order.
public sealed class CommandList(string name)
{
    internal enum Kind { Draw, Outline, DrawVisible, Copy, CopyDepth, Fill, Take, Release, Value, Texture, Use }

    internal struct Command
    {
        public Kind Kind;
        public Renderer? Renderer;
        public Material? Material;
        public Texture? Texture;
        public ObjectFilter? Filter;
        public TargetName From, To;
        public GpuTargetInfo Info;
        public Vector4 Value;
        public int Part, Pass;
    }

    internal readonly List<Command> Commands = [];

    public string Name => name;
    public int Count => Commands.Count;
    public void Clear() => Commands.Clear();

    /// A renderer in its present pose with another material; -1 takes every pass of that material.
    public void Draw(Renderer renderer, Material? material, int part = 0, int pass = -1) =>
        Commands.Add(new() { Kind = Kind.Draw, Renderer = renderer, Material = material, Part = part, Pass = pass });

    /// The same for a material that lays it flat on the ground, along the light: its outline alone, where that is known.
    public void DrawOutline(Renderer renderer, Material? material) => Commands.Add(new() { Kind = Kind.Outline, Renderer = renderer, Material = material, Pass = -1 });

    /// All that the camera sees and the filter lets through, each with its own materials.
    public void DrawVisible(ObjectFilter filter) => Commands.Add(new() { Kind = Kind.DrawVisible, Filter = filter });

    /// Fills a target with another, through a material that reads it as "_MainTex".
    public void Copy(TargetName from, TargetName to, Material? material = null, int pass = 0) =>
        Commands.Add(new() { Kind = Kind.Copy, From = from, To = to, Material = material, Pass = pass });

    /// Keeps the depth of the camera's picture as it is now, as "_CameraDepthTexture".
    internal void CopyDepth() => Commands.Add(new() { Kind = Kind.CopyDepth });

    /// Covers the whole target.
    public void Fill(Material material, int pass = 0) => Commands.Add(new() { Kind = Kind.Fill, Material = material, Pass = pass });

    /// A target for as long as the picture takes. Shaders read it under its name.
    public void Take(TargetName target, int width, int height, int depthBits = 0, TextureFilter filter = TextureFilter.Bilinear, TextureFormat format = TextureFormat.Rgba8, int samples = 1) =>
        Commands.Add(new() { Kind = Kind.Take, To = target, Info = new(width, height, format, depthBits, samples, filter) });

    public void Release(TargetName target) => Commands.Add(new() { Kind = Kind.Release, To = target });

    public void SetGlobal(string value, Vector4 to) => Commands.Add(new() { Kind = Kind.Value, Part = ShaderProperty.Id(value), Value = to });
    public void SetGlobal(string value, float to) => SetGlobal(value, new Vector4(to, 0, 0, 0));
    public void SetGlobal(string value, Texture? to) => Commands.Add(new() { Kind = Kind.Texture, Part = ShaderProperty.Id(value), Texture = to });

    /// What follows is drawn there.
    public void Use(TargetName target) => Commands.Add(new() { Kind = Kind.Use, To = target });
}

/// Picks from what a camera sees.
public sealed class ObjectFilter
{
    /// Passes of the materials, by their names.
    public string[] Passes = ["Forward"];
    public bool Transparent;
    public int LayerMask = -1;
}
