using System.Globalization;

namespace Engine;

/// One way of drawing a surface: programs for the device and the state they need.
public sealed class ShaderPass
{
    public string Name = "";
    internal string Vertex = "", Fragment = "";
    /// Each setting of the state with the value as written: a constant, or the name of a material's number.
    internal readonly List<(string Setting, string[] Values)> Settings = [];
    readonly Dictionary<int, GpuProgram?> programs = [];
    Gpu? gpu;
    bool isDrawn;

    internal RenderState State(Material material)
    {
        var state = new RenderState();
        foreach (var (setting, values) in Settings)
        {
            float Number(int i) => values[i][0] == '_' ? material.Vector(ShaderProperty.Id(values[i])).X : float.Parse(values[i], CultureInfo.InvariantCulture);
            T Choice<T>(int i) where T : struct, Enum => char.IsLetter(values[i][0]) ? Enum.Parse<T>(values[i], true) : (T)(object)(int)Number(i);

            switch (setting)
            {
                case "blend": (state.Source, state.Destination) = (Choice<BlendFactor>(0), Choice<BlendFactor>(1)); break;
                case "depthwrite": state.DepthWrite = Number(0) != 0; break;
                case "depthtest": state.DepthTest = Choice<Comparison>(0); break;
                case "depthoffset": state.DepthOffset = Number(0); break;
                case "cull": state.Cull = Choice<CullMode>(0); break;
                case "colormask": state.ColorMask = (byte)Number(0); break;
                case "stencil" when values[0][0] == '_' && Number(0) == 0: break;         // the material asks for none
                case "stencil": (state.StencilTest, state.StencilPass, state.StencilValue) = (Choice<Comparison>(0), Choice<StencilAction>(1), (byte)Number(2)); break;
            }
        }
        return state;
    }

    internal static bool IsSetting(string word) => word is "blend" or "depthwrite" or "depthtest" or "depthoffset" or "cull" or "colormask" or "stencil";

    /// Null where the source does not compile; that is logged once.
    internal GpuProgram? Program(Gpu current, Shader shader, int keywords)
    {
        isDrawn = true;
        if (gpu != current)
        {
            gpu = current;
            programs.Clear();
        }
        if (programs.TryGetValue(keywords, out var program)) return program;
        var defines = "";
        for (var i = 0; i < shader.Keywords.Count; i++)
            if ((keywords & 1 << i) != 0) defines += $"#define {shader.Keywords[i]}\n";
        try
        {
            program = current.CreateProgram($"{shader.Name}, pass {Name}", Shader.Common + defines + "#define VERTEX\n" + Shader.VertexCommon + Vertex, Shader.Common + defines + Fragment);
        }
        catch (InvalidDataException e)
        {
            Log.Error($"Shader {e.Message}");
        }
        return programs[keywords] = program;
    }

    internal void ReleaseUnlessDrawn()
    {
        if (!isDrawn) Release();
        isDrawn = false;
    }

    internal void Release()
    {
        if (gpu is { IsGone: false })
            foreach (var program in programs.Values)
                if (program is not null) gpu.DeleteProgram(program);
        gpu = null;
        programs.Clear();
    }
}

/// How materials draw, by name. Written as text:
///
///     shader Sea                      its name
///     also Water                      another name for it
///     queue 2000                      when it is drawn; from 2500 on, back to front after all others
///     keywords FOAM                   variants that materials switch on
///     _Color #3080a0                  a value that materials may set, with its default: numbers, a colour,
///     _MainTex white                  or one of the textures white, black, gray, clear
///     pass Forward                    then its state, `vertex` and GLSL, `fragment` and GLSL
///     blend SrcAlpha OneMinusSrcAlpha
///
/// Materials decide a setting of the state where a value's name stands in its place: `blend _SrcBlend _DstBlend`.
/// `#include outline.glsl` puts a file of the engine's shaders in its place.
[Asset("shader")]
public sealed class Shader : EngineObject
{
    public const int Transparent = 2500;

    internal static readonly string Common = Resource("common.glsl"), VertexCommon = Resource("vertex.glsl");
    static readonly Dictionary<string, Shader> builtIn = ReadBuiltIn(), known = new(builtIn);
    static readonly HashSet<string> missed = [];

    readonly List<string> otherNames = [];
    string name = "";

    /// The text gives it, whatever its file is called.
    public override string Name { get => name; set => name = name == "" ? value : name; }
    IEnumerable<string> Names => [name, .. otherNames];
    public int Queue { get; private set; } = 2000;
    public List<ShaderPass> Passes { get; } = [];
    internal List<string> Keywords { get; } = ["SHADOWS"];
    internal ShaderValues Defaults { get; } = new();

    /// What draws where a shader is missing.
    internal static Shader Plain => known["Plain"];
    internal static Shader Get(string name) => known[name];

    /// Null, and a line in the log the first time, when there is none of that name.
    public static Shader? Find(string name)
    {
        lock (known)
        {
            if (known.TryGetValue(name, out var shader) && shader != null) return shader;
            if (missed.Add(name)) Log.Warn($"There is no shader \"{name}\"; the plain look takes its place");
            return null;
        }
    }

    /// Makes a shader known by its name; a later one of the same name takes its place.
    public static Shader Add(string text)
    {
        var shader = Parse(text);
        lock (known)
            foreach (var name in shader.Names) known[name] = shader;
        return shader;
    }

    public static Shader Read(AssetData data)
    {
        try { return Add(data.Text); }
        catch (Exception e) when (e is InvalidDataException or FormatException or IndexOutOfRangeException) { throw new ContentException([$"{data.File}: {e.Message}"]); }
    }

    [ResetStatics]
    static void Reset()
    {
        lock (known)
        {
            missed.Clear();
            known.Clear();
            foreach (var (name, shader) in builtIn) known.Add(name, shader);
        }
    }

    internal void ReleaseUnlessDrawn()
    {
        foreach (var pass in Passes) pass.ReleaseUnlessDrawn();
    }

    protected internal override void MarkDestroyed()
    {
        base.MarkDestroyed();
        foreach (var pass in Passes) pass.Release();
    }

    /// The first pass that carries the tag, -1 for none.
    public int FindPass(string tag)
    {
        for (var i = 0; i < Passes.Count; i++)
            if (Passes[i].Name == tag) return i;
        return -1;
    }

    public static void SetGlobal(string name, float value) => Globals.SetFloat(name, value);
    public static void SetGlobal(string name, Vector4 value) => Globals.SetVector(name, value);
    public static void SetGlobal(string name, Texture? value) => Globals.SetTexture(name, value);
    static ShaderValues Globals => World.Current.Part<Drawing>().Globals;

    // ---- reading

    static Dictionary<string, Shader> ReadBuiltIn()
    {
        var shaders = from file in typeof(Shader).Assembly.GetManifestResourceNames()
                      where file.EndsWith(".shader", StringComparison.Ordinal)
                      select Parse(Resource(file[(file.IndexOf(".shaders.", StringComparison.Ordinal) + 9)..]));
        return shaders.SelectMany(s => s.Names, (s, name) => (name, s)).ToDictionary();
    }

    static string Resource(string name)
    {
        var assembly = typeof(Shader).Assembly;
        var full = assembly.GetManifestResourceNames().FirstOrDefault(n => n.EndsWith(".shaders." + name, StringComparison.Ordinal))
            ?? throw new InvalidDataException($"The engine has no shader file \"{name}\"");
        using var reader = new StreamReader(assembly.GetManifestResourceStream(full)!);
        return reader.ReadToEnd();
    }

    static Shader Parse(string text)
    {
        var shader = new Shader();
        ShaderPass? pass = null;
        var part = 0;           // 0 head, 1 state, 2 vertex, 3 fragment
        var number = 0;
        foreach (var written in text.Split('\n').Select(l => l.TrimEnd('\r')))
        {
            number++;
            var line = part >= 2 && written.StartsWith("#include ", StringComparison.Ordinal) ? Resource(written[9..]) : written;
            var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (line.StartsWith("pass ", StringComparison.Ordinal))
            {
                shader.Passes.Add(pass = new ShaderPass { Name = words[1] });
                part = 1;
            }
            else if (pass is not null && line is "vertex" or "fragment") part = line == "vertex" ? 2 : 3;
            else if (part == 2) pass!.Vertex += line + "\n";
            else if (part == 3) pass!.Fragment += line + "\n";
            else if (words.Length == 0 || words[0][0] == '#') continue;
            else if (part == 1 && ShaderPass.IsSetting(words[0])) pass!.Settings.Add((words[0], words[1..]));
            else if (part == 0 && Head(shader, words)) continue;
            else throw new InvalidDataException($"Shader {shader.Name}, line {number}: \"{line}\" means nothing here");
        }
        if (shader.Name == "" || shader.Passes.Count == 0) throw new InvalidDataException("A shader has a name and at least one pass");
        return shader;
    }

    static bool Head(Shader shader, string[] words)
    {
        switch (words[0])
        {
            case "shader": shader.Name = string.Join(' ', words[1..]); return true;
            case "also": shader.otherNames.Add(string.Join(' ', words[1..])); return true;
            case "queue": shader.Queue = int.Parse(words[1], CultureInfo.InvariantCulture); return true;
            case "keywords": shader.Keywords.AddRange(words[1..]); return true;
        }
        if (words[0][0] != '_' || words.Length < 2) return false;
        var id = ShaderProperty.Id(words[0]);
        Texture2D? texture = words[1] switch { "white" => Texture2D.White, "black" => Texture2D.Black, "gray" => Texture2D.Gray, "clear" => Texture2D.Clear, _ => null };
        if (texture != null) shader.Defaults.Set(id, texture);
        else if (words[1][0] == '#') shader.Defaults.Set(id, Color.Parse(words[1]));
        else
        {
            var v = Vector4.Zero;
            for (var i = 1; i < Math.Min(5, words.Length); i++) v[i - 1] = float.Parse(words[i], CultureInfo.InvariantCulture);
            shader.Defaults.Set(id, v);
        }
        return true;
    }
}
