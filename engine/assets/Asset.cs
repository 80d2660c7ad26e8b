using System.Collections.Concurrent;
using System.Reflection;
using System.Text;

namespace Engine;

/// Marks a class of assets and tells the file endings that it is read from.
///
/// The class reads itself in `public static T Read(AssetData data)`. Without that method its public fields are filled
/// from indented text, as in a template.
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class AssetAttribute(params string[] endings) : Attribute
{
    public string[] Endings => endings;

    /// `Read` touches neither the world nor other assets, so a worker thread may run it.
    public bool Background { get; set; }
}

/// Where an asset looks for the others that it names.
public interface IAssets
{
    /// The asset of that name and type, or one part of it ("atlas/sprite"). Null when there is none.
    EngineObject? Find(Type type, string name);

    /// Something that was asked for is known, but can't be had now. Whoever named it does without.
    bool HasGaps => false;
}

/// An asset with named things inside that others refer to, as an atlas with its sprites. "" asks for the thing that the
/// whole stands for, as a picture for the sprite that shows all of it.
public interface IAssetParts
{
    EngineObject? Part(Type type, string name);
}

/// One asset as it lies in its package or folder.
[NotForScripts]
public sealed class AssetData(string name, string ending, byte[] bytes, IAssets? assets = null)
{
    public string Name => name;
    public string Ending => ending;
    public byte[] Bytes => bytes;
    public string Text => TextAsset.Decode(bytes);

    /// For messages.
    public string File { get; init; } = $"{name}.{ending}";
    public IAssets? Assets => assets;

    public T? Find<T>(string other) where T : EngineObject => (T?)assets?.Find(typeof(T), other);

    /// Fills public fields from the text.
    public void Fill(object target)
    {
        var reader = new FieldReader(assets);
        reader.Fill(target, Outline.Parse(File, Text).Lines);
        if (assets is not { HasGaps: true }) reader.ThrowProblems();
    }
}

/// All classes of assets, by file ending.
[NotForScripts]
public sealed class AssetKind
{
    static readonly ConcurrentDictionary<string, AssetKind> kinds = [];

    public readonly Type Type;
    public readonly bool Background;
    readonly Func<AssetData, EngineObject> read;

    static AssetKind()
    {
        Add(typeof(AssetKind).Assembly);
        kinds["prefab"] = kinds["runtime"] = new AssetKind(typeof(GameObject), TreeReader.Template);
    }

    AssetKind(Type type, Func<AssetData, EngineObject> read) => (Type, this.read) = (type, read);

    AssetKind(Type type, AssetAttribute mark)
    {
        Type = type;
        Background = mark.Background;
        read = type.GetMethod("Read", BindingFlags.Public | BindingFlags.Static, [typeof(AssetData)]) is { } method
            ? method.CreateDelegate<Func<AssetData, EngineObject>>()
            : data =>
            {
                var asset = (EngineObject)Activator.CreateInstance(type)!;
                data.Fill(asset);
                return asset;
            };
    }

    /// The kinds that another assembly brings.
    public static void Add(Assembly assembly)
    {
        foreach (var type in assembly.GetTypes())
            if (type.GetCustomAttribute<AssetAttribute>(false) is { } mark)
            {
                var kind = new AssetKind(type, mark);
                foreach (string ending in mark.Endings) kinds[ending] = kind;
            }
    }

    public static AssetKind? Of(string ending) => kinds.GetValueOrDefault(ending);

    /// Whether a request for `type` may be answered by a file with this ending.
    public static bool Fits(string ending, Type type) => Of(ending) is { } kind && type.IsAssignableFrom(kind.Type);

    public static IEnumerable<string> Endings => kinds.Keys;

    const int MostNested = 100;
    [ThreadStatic] static int nested;

    /// An asset that names another reads that first.
    public static EngineObject Read(AssetData data)
    {
        var kind = Of(data.Ending) ?? throw new InvalidDataException($"{data.File}: no class reads this ending");
        if (nested >= MostNested) throw new ContentException([$"{data.File}: {MostNested} files need each other, one after another"]);
        nested++;
        EngineObject asset;
        try { asset = kind.read(data); }
        finally { nested--; }
        if (asset is not GameObject) asset.Name = data.Name;
        return asset;
    }
}

/// Text or plain bytes: tables, scripts, lists.
[Asset("txt", "bytes", "lua", "json", Background = true)]
public sealed class TextAsset(byte[] raw) : EngineObject
{
    string? decoded;

    public TextAsset(string text) : this(Encoding.UTF8.GetBytes(text)) { }

    public byte[] bytes => raw;
    public string text => decoded ??= Decode(raw);

    public static TextAsset Read(AssetData data) => new(data.Bytes);

    /// UTF-8, with or without a byte-order mark.
    public static string Decode(ReadOnlySpan<byte> bytes) =>
        Encoding.UTF8.GetString(bytes.StartsWith("\uFEFF"u8) ? bytes[3..] : bytes);
}
