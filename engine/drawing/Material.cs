using System.Globalization;

namespace Engine;

/// A shader with values of its own. Many renderers may share one. As text:
///
///     shader = Lit
///     queue = 3000
///     keywords = _ALPHATEST_ON
///     _Color = #ff8040
///     _MainTex = rock
[Asset("mat")]
public sealed class Material : EngineObject
{
    readonly ShaderValues own = new();
    readonly HashSet<string> keywords = [], passesOff = [];
    readonly Dictionary<string, string> tags = [];
    Shader? shader;
    int queue = -1, keywordBits, seenVersion = -1;
    Shader? statesOf;
    RenderState[] states = [];

    public Material() { }
    public Material(Shader? shader) => this.shader = shader;

    public Material(string shaderName) : this(Shader.Find(shaderName)) { }

    /// A copy that goes its own way from here.
    public Material(Material other)
    {
        Name = other.Name;
        (shader, queue, keywordBits) = (other.shader, other.queue, other.keywordBits);
        own.CopyFrom(other.own);
        keywords.UnionWith(other.keywords);
        passesOff.UnionWith(other.passesOff);
        foreach (var (tag, value) in other.tags) tags[tag] = value;
    }

    public static Material Read(AssetData data)
    {
        var material = new Material();
        var problems = new List<string>();
        foreach (var line in Outline.Parse(data.File, data.Text).Lines)
            try { material.Read(line, data); }
            catch (FormatException e) { problems.Add(line.Problem(e.Message)); }
        return problems.Count == 0 ? material : throw new ContentException(problems);
    }

    void Read(Outline line, AssetData data)
    {
        switch (line.Head)
        {
            case "shader":
                var named = data.Find<Shader>(line.Text);
                Shader = named != null ? named : Shader.Find(line.Text);
                break;
            case "queue": queue = int.Parse(line.Text, CultureInfo.InvariantCulture); break;
            case "keywords": foreach (var keyword in line.Text.Split(' ', StringSplitOptions.RemoveEmptyEntries)) EnableKeyword(keyword); break;
            case ['_', ..]: ReadValue(line.Head, line.Text, data); break;
            default: throw new FormatException($"a material has no \"{line.Head}\"; names of shader values begin with _");
        }
    }

    void ReadValue(string name, string text, AssetData data)
    {
        if (text.StartsWith('#')) SetColor(name, Color.Parse(text));
        else if (text.Length > 0 && (char.IsAsciiDigit(text[0]) || text[0] is '-' or '.'))
        {
            var v = Vector4.Zero;
            var i = 0;
            foreach (var part in text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries)) v[i++ & 3] = float.Parse(part, CultureInfo.InvariantCulture);
            SetVector(name, v);
        }
        else
        {
            var texture = data.Find<Texture>(text);
            SetTexture(name, texture != null ? texture : throw new FormatException($"there is no picture \"{text}\""));
        }
    }

    /// Null draws with the plain look.
    public Shader? Shader
    {
        get => shader.Live;
        set
        {
            shader = value;
            FindKeywords();
        }
    }

    internal Shader Look => shader.Live ?? Shader.Plain;

    /// -1 leaves it to the shader.
    public int RenderQueue { get => queue; set => queue = value; }
    internal int Queue => queue >= 0 ? queue : Look.Queue;

    public Color Color { get => GetColor("_Color"); set => SetColor("_Color", value); }
    public Texture? MainTexture { get => GetTexture("_MainTex"); set => SetTexture("_MainTex", value); }

    public bool HasProperty(string name) => ShaderProperty.Id(name) is var id && (own.Has(id) || Look.Defaults.Has(id));

    public void SetFloat(string name, float value) => own.SetFloat(name, value);
    public void SetFloat(int property, float value) => own.Set(property, new Vector4(value, 0, 0, 0));
    public void SetInt(string name, int value) => own.SetInt(name, value);
    public void SetColor(string name, Color value) => own.SetColor(name, value);
    public void SetVector(string name, Vector4 value) => own.SetVector(name, value);
    public void SetMatrix(string name, in Matrix4x4 value) => own.SetMatrix(name, value);
    public void SetTexture(string name, Texture? value) => own.SetTexture(name, value);

    public float GetFloat(string name) => Vector(ShaderProperty.Id(name)).X;
    public int GetInt(string name) => (int)GetFloat(name);
    public Color GetColor(string name) => Vector(ShaderProperty.Id(name));
    public Vector4 GetVector(string name) => Vector(ShaderProperty.Id(name));
    public Texture? GetTexture(string name) => ShaderProperty.Id(name) is var id && own.Has(id) ? own.Texture(id).Live : Look.Defaults.Texture(id).Live;

    /// How a texture lies on the surface: "_MainTex" is read at uv × scale + offset.
    public void SetTextureOffset(string name, Vector2 offset) => SetVector(name + "_ST", Placement(name) with { Z = offset.X, W = offset.Y });
    public Vector2 GetTextureOffset(string name) => Placement(name) is var p ? new(p.Z, p.W) : default;
    Vector4 Placement(string name) => ShaderProperty.Id(name + "_ST") is var id && own.Has(id) ? own.Vector(id) : new(1, 1, 0, 0);

    public void EnableKeyword(string keyword) { if (keywords.Add(keyword)) FindKeywords(); }
    public void DisableKeyword(string keyword) { if (keywords.Remove(keyword)) FindKeywords(); }
    public bool IsKeywordEnabled(string keyword) => keywords.Contains(keyword);

    public void SetOverrideTag(string tag, string value) => tags[tag] = value;
    public string GetTag(string tag) => tags.GetValueOrDefault(tag, "");

    public void SetPassEnabled(string pass, bool enabled)
    {
        if (enabled) passesOff.Remove(pass); else passesOff.Add(pass);
    }

    public bool IsPassEnabled(string pass) => passesOff.Count == 0 || !passesOff.Contains(pass);

    // ---- for the renderer

    internal ShaderValues Own => own;
    internal int KeywordBits => keywordBits;
    internal Vector4 Vector(int id) => own.Has(id) ? own.Vector(id) : Look.Defaults.Vector(id);

    internal ref readonly RenderState State(int pass)
    {
        // The shader may have been destroyed since, and the plain one stands in.
        var look = Look;
        if (seenVersion != own.Version || !ReferenceEquals(statesOf, look))
        {
            (seenVersion, statesOf) = (own.Version, look);
            if (states.Length != look.Passes.Count) states = new RenderState[look.Passes.Count];
            for (var i = 0; i < states.Length; i++) states[i] = look.Passes[i].State(this);
        }
        return ref states[pass];
    }

    void FindKeywords()
    {
        keywordBits = 0;
        for (var i = 0; i < Look.Keywords.Count; i++)
            if (keywords.Contains(Look.Keywords[i])) keywordBits |= 1 << i;
    }
}
