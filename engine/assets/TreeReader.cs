namespace Engine;

/// Builds object trees from indented text. They stand outside every scene: templates stay there and are copied, a
/// scene's roots are woken when all of them are wired.
sealed class TreeReader
{
    readonly AssetData data;
    readonly FieldReader fields;
    readonly List<GameObject> roots = [];
    readonly List<(GameObject Owner, Component Component, List<Outline> Lines)> unwired = [];
    readonly Dictionary<string, List<GameObject>> byName = [];

    TreeReader(AssetData data)
    {
        this.data = data;
        fields = new FieldReader(data.Assets);
    }

    /// A template: one object with all below it.
    public static GameObject Template(AssetData data)
    {
        var roots = Scene(data);
        if (roots.Count == 1) return roots[0];
        Drop(roots);
        throw new ContentException([$"{data.File}: a template has one root object, not {roots.Count}"]);
    }

    public static List<GameObject> Scene(AssetData data)
    {
        var reader = new TreeReader(data);
        try
        {
            reader.Read(Outline.Parse(data.File, data.Text));
            if (data.Assets is not { HasGaps: true }) reader.fields.ThrowProblems();       // what follows from a gap is no mistake
            return reader.roots;
        }
        catch
        {
            Drop(reader.roots);
            throw;
        }
    }

    static void Drop(List<GameObject> roots)
    {
        foreach (var root in roots) root.Die();
    }

    void Read(Outline file)
    {
        foreach (var line in file.Lines)
            if (line.Head == "object" && !line.IsField) Build(line, null, edited: false);
            else fields.Report(line, "only objects stand at the margin");

        foreach (var root in roots) Index(root);
        foreach (var (owner, component, lines) in unwired)
        {
            fields.InFile = path => Find(path, owner);
            fields.Fill(component, lines);
        }
    }

    // ---- objects

    /// `edited`: the parent was copied from another template, so a child that it has already is meant, not a new one.
    void Build(Outline line, GameObject? parent, bool edited)
    {
        var (name, settings) = line.Words();
        int from = settings.FindIndex(s => s.Head == "from");
        var own = edited && name is not null ? parent!.transform.Find(name)?.gameObject : null;
        bool copied = own != null;
        if (own == null && from >= 0)
        {
            own = CopyOf(settings[from]);
            copied = own != null;
            if (own != null && name is not null) own.Name = name;
        }
        if (from >= 0) settings.RemoveAt(from);

        if (own == null) own = GameObject.NewTemplate(name ?? data.Name, TransformFor(line, parent));
        if (parent == null) roots.Add(own);
        else if (own.transform.Parent == null)
        {
            try { own.transform.SetParent(parent.transform, keepWorld: false); }
            catch (InvalidOperationException e)
            {
                own.Die();
                throw new ContentException([line.Problem(e.Message)]);
            }
            if (!copied) own.Layer = parent.Layer;
        }

        foreach (var setting in settings) Settle(own, setting);
        var untouched = copied ? own.Components.ToList() : [];
        foreach (var below in line.Lines)
            if (below.IsField) Settle(own, below);
            else if (below.Head != "object") AddComponent(own, below, untouched);
        foreach (var below in line.Lines)
            if (below is { IsField: false, Head: "object" }) Build(below, own, copied);
    }

    /// A few templates that each copy another ten times would fill the memory.
    const int MostCopied = 20_000;
    int copiedObjects;

    static int CountOf(Transform t)
    {
        int count = 1;
        foreach (var child in t.Children) count += CountOf(child);
        return count;
    }

    GameObject? CopyOf(Outline from)
    {
        if (data.Assets?.Find(typeof(GameObject), Outline.Unquote(from.Text)) is GameObject template)
        {
            copiedObjects += CountOf(template.transform);
            return copiedObjects <= MostCopied ? Copier.Copy(template) : throw new ContentException([from.Problem($"from: more than {MostCopied} objects are copied here")]);
        }
        fields.Report(from, $"from: there is no template \"{from.Text}\"");
        return null;
    }

    /// The kind that the object names, else that of its parent: what stands in a rectangle is a rectangle.
    static Transform TransformFor(Outline line, GameObject? parent)
    {
        var type = line.Lines.Where(l => !l.IsField).Select(l => Classes.Component(l.Head)).FirstOrDefault(t => t is not null && typeof(Transform).IsAssignableFrom(t))
            ?? (parent == null ? typeof(Transform) : parent.transform.GetType());
        return (Transform)ComponentMaker.New(type);
    }

    void Settle(GameObject own, Outline setting)
    {
        switch (setting.Head)
        {
            case "active" when setting.Text is "true" or "false": own.SetActive(setting.Text == "true"); break;
            case "layer" when Layers.Number(setting.Text) is >= 0 and var layer: own.Layer = layer; break;
            case "layer" when int.TryParse(setting.Text, out int layer) && layer is >= 0 and < 32: own.Layer = layer; break;
            case "tag": own.Tag = Outline.Unquote(setting.Text); break;
            case "position": Place(nameof(Transform.LocalPosition)); break;
            case "rotation": Place(nameof(Transform.LocalRotation)); break;
            case "scale": Place(nameof(Transform.LocalScale)); break;
            case "active" or "layer": fields.Report(setting, $"{setting.Head}: \"{setting.Text}\" is none"); break;
            default: fields.Report(setting, $"an object has no field \"{setting.Head}\"; it has active, layer, tag, position, rotation, scale, from"); break;
        }

        void Place(string member) => fields.Set(own.transform, setting, member);
    }

    void AddComponent(GameObject own, Outline line, List<Component> untouched)
    {
        if (Classes.Component(line.Head) is not { } type)
        {
            fields.Report(line, $"there is no component \"{line.Head}\"");
            return;
        }
        var component = typeof(Transform).IsAssignableFrom(type) ? own.transform : untouched.Find(c => c.GetType() == type);
        untouched.Remove(component!);
        if (component == null) component = own.AddComponent(type);

        var (name, lines) = line.Words();
        if (name is not null) fields.Report(line, $"\"{name}\" means nothing after {line.Head}; write field=value");
        lines.AddRange(line.Lines);
        int enabled = lines.FindIndex(l => l is { Head: "enabled", IsField: true });
        if (enabled >= 0)
        {
            component.Enabled = lines[enabled].Text != "false";
            lines.RemoveAt(enabled);
        }
        if (lines.Count > 0) unwired.Add((own, component, lines));
    }

    // ---- names

    void Index(GameObject o)
    {
        if (!byName.TryGetValue(o.Name, out var same)) byName[o.Name] = same = [];
        same.Add(o);
        foreach (var child in o.transform.Children) Index(child.gameObject);
    }

    /// The one object whose path ends so; of several, the one below `asker`.
    GameObject? Find(string path, GameObject asker)
    {
        if (path == "") return asker;
        string[] names = path.Split('/');
        if (!byName.TryGetValue(names[^1], out var candidates)) return null;
        var fitting = candidates.FindAll(o => EndsWith(o, names));
        if (fitting.Count > 1) fitting = fitting.FindAll(o => o.transform.IsChildOf(asker.transform));
        return fitting.Count == 1 ? fitting[0] : null;
    }

    static bool EndsWith(GameObject o, string[] names)
    {
        Transform? t = o.transform;
        for (int i = names.Length - 1; i >= 0; i--, t = t.Parent)
            if (t == null || t.gameObject.Name != names[i]) return false;
        return true;
    }
}

/// The objects of a scene as text, read anew for every start of it.
[Asset("scene")]
public sealed class SceneAsset(AssetData data) : EngineObject
{
    public static SceneAsset Read(AssetData data) => new(data);

    List<GameObject>? ahead;

    /// For the next start of it. Any thread may do so, before there is a world, too.
    [NotForScripts]
    public void BuildAhead() => ahead = TreeReader.Scene(data);

    /// The roots, wired and asleep.
    internal List<GameObject> Build()
    {
        var roots = ahead ?? TreeReader.Scene(data);
        ahead = null;
        return roots;
    }

    /// Throws what is wrong with it.
    public void Check()
    {
        foreach (var root in Build()) DestroyNow(root);
    }
}
