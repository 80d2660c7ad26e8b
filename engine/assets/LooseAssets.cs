namespace Engine;

/// Assets as loose files: the built-in ones, the content that the tool checks, and what a test puts together in memory.
[NotForScripts]
public sealed class LooseAssets : IAssets
{
    sealed class Item(string path, Func<byte[]> bytes)
    {
        public readonly HashSet<Item> Named = [];
        public readonly string Path = path, Name = System.IO.Path.GetFileNameWithoutExtension(path), Ending = System.IO.Path.GetExtension(path).TrimStart('.');
        public readonly Func<byte[]> Bytes = bytes;
        public EngineObject? Asset;
        public Task<EngineObject>? Ahead;
        public bool Reading;
        public ContentException? Refusal;
    }

    readonly Dictionary<string, List<Item>> byName = [], byPath = [];

    /// What an asset sees of the others, and what it has asked for.
    sealed class Neighbours(LooseAssets all, Item item) : IAssets
    {
        public EngineObject? Find(Type type, string name) => AssetNames.Find(type, name, (t, n) => all.Load(all.byName, t, n, item));
    }

    public void AddFolder(string root)
    {
        if (!Directory.Exists(root)) return;
        foreach (string file in Directory.EnumerateFiles(root, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
            Add(Path.GetRelativePath(root, file).Replace('\\', '/'), () => File.ReadAllBytes(file));
    }

    /// "windows/Login.prefab" with its text.
    public void Add(string path, string text) => Add(path, () => System.Text.Encoding.UTF8.GetBytes(text));

    public void Add(string path, Func<byte[]> bytes)
    {
        var item = new Item(path, bytes);
        Under(byName, item.Name).Add(item);
        Under(byPath, Path.ChangeExtension(path, null)).Insert(0, item);
    }

    static List<Item> Under(Dictionary<string, List<Item>> map, string key) => map.TryGetValue(key, out var list) ? list : map[key] = [];

    /// By name, as assets name each other. Throws what is wrong with it.
    public EngineObject? Find(Type type, string name) => AssetNames.Find(type, name, (t, n) => Load(byName, t, n));

    /// By path without ending.
    public T? Load<T>(string path) where T : EngineObject => (T?)Load(byPath, typeof(T), path);

    /// For tools: an asset by its whole path, and the paths of all that it names.
    public (EngineObject Asset, IEnumerable<string> Named) Read(string path)
    {
        var item = byPath[Path.ChangeExtension(path, null)].Find(i => i.Path == path)!;
        return (Read(item), item.Named.Select(n => n.Path));
    }

    /// Begins to read on other threads what may be read there. Who wants it before it is done waits for it.
    public void ReadAhead()
    {
        foreach (var item in byName.Values.SelectMany(same => same))
            if (AssetKind.Of(item.Ending) is { Background: true }) item.Ahead = Task.Run(() => AssetKind.Read(DataOf(item)));
    }

    AssetData DataOf(Item item) => new(item.Name, item.Ending, item.Bytes(), new Neighbours(this, item)) { File = item.Path };

    EngineObject? Load(Dictionary<string, List<Item>> map, Type type, string key, Item? asker = null)
    {
        if (!map.TryGetValue(key, out var same) || same.Find(i => AssetKind.Fits(i.Ending, type)) is not { } item) return null;
        asker?.Named.Add(item);
        return Read(item);
    }

    EngineObject Read(Item item)
    {
        if (item.Asset != null) return item.Asset;
        if (item.Refusal is { } known) throw known;
        if (item.Reading) throw new ContentException([$"{item.Path} needs itself"]);
        item.Reading = true;
        try
        {
            var ahead = item.Ahead;
            item.Ahead = null;
            return item.Asset = ahead is null ? AssetKind.Read(DataOf(item)) : ahead.GetAwaiter().GetResult();
        }
        catch (ContentException e)
        {
            item.Refusal = e;
            throw;
        }
        finally
        {
            item.Reading = false;
        }
    }

    internal IEnumerable<EngineObject> Loaded => byName.Values.SelectMany(same => same).Select(item => item.Asset.Live).OfType<EngineObject>();

    /// Destroys what was loaded; the next request reads anew.
    public void Unload()
    {
        foreach (var item in byName.Values.SelectMany(same => same))
        {
            EngineObject.DestroyNow(item.Asset);
            (item.Asset, item.Refusal) = (null, null);
        }
    }
}
