using System.Buffers.Binary;
using System.Collections.Concurrent;
using System.IO.Compression;
using System.Numerics;
using System.Text;

namespace Engine;

/// A file of typed assets, loaded one by one and closed together with everything that was loaded from it.
///
/// Layout, little-endian: "PACK", int32 version, int32 length and uint32 checksum of the front, the front, then what of the
/// assets is no smaller for packing. The front is an int32 that tells its size unpacked, and packed by Brotli an int32 with
/// the index's length, the index, and the beginnings of the assets, most of them whole. The index: the package's name, and
/// for each asset name, ending, the length of its beginning, length and checksum of its rest, and the assets of other
/// packages that it names. In version 1, which caches and servers still hold, the front is the bare index.
[NotForScripts]
public sealed class Package : IAssets, IDisposable
{
    internal const uint Magic = 0x4B434150;          // "PACK"
    internal const int Version = 2, HeaderSize = 16;
    /// Some bytes may claim any size.
    const int LargestFront = 1 << 26;

    readonly Stream stream;
    readonly long start;
    readonly Dictionary<(string Name, string Ending), Entry> entries = [];
    readonly Dictionary<string, List<Entry>> byName = [];
    readonly HashSet<Entry> reading = [];
    readonly List<EngineObject> outgrown = [];

    sealed class Entry(string name, string ending, ReadOnlyMemory<byte> beginning, long offset, int size, uint checksum, Link[] links)
    {
        public readonly string Name = name, Ending = ending;
        public readonly ReadOnlyMemory<byte> Beginning = beginning;
        /// Where the rest lies in the file, and what it is like.
        public readonly long Offset = offset;
        public readonly int Size = size;
        public readonly uint Checksum = checksum;
        public readonly Link[] Links = links;
        public EngineObject? Asset;
        public bool IsRefused;
        /// A package that was not to be had when the asset was read.
        public string? Missing;
    }

    /// An asset in another package.
    internal readonly record struct Link(string Name, string Ending, string Package);

    public string Name { get; private set; } = "";
    public bool IsOpen { get; private set; }

    /// The names of all scenes in it.
    public IEnumerable<string> Scenes => entries.Values.Where(e => e.Ending == "scene").Select(e => e.Name);
    public IEnumerable<(string Name, string Ending)> Contents => entries.Keys;

    Package(Stream stream, long start) => (this.stream, this.start) = (stream, start);

    // ---- opening

    /// A package that begins `offset` bytes into a file. Throws `InvalidDataException` when it is damaged.
    public static Package Open(string path, long offset = 0)
    {
        var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.Read | FileShare.Delete, bufferSize: 0);
        return Open(file, offset);
    }

    /// Reads from any seekable stream, and closes it in the end.
    public static Package Open(Stream stream, long offset = 0)
    {
        var package = new Package(stream, offset);
        try
        {
            package.ReadIndex();
            package.CheckOnce();
        }
        catch (Exception e)
        {
            stream.Dispose();
            if (e is InvalidDataException) throw;
            throw new InvalidDataException($"no sound package: {e.Message}", e);
        }
        package.IsOpen = true;
        World.Current.Part<OpenPackages>().Add(package);
        return package;
    }

    /// Reads a package through on any thread, so that opening it afterwards takes no time. Closes the stream.
    public static void CheckAhead(Stream stream, long offset = 0)
    {
        using (stream)
        {
            var package = new Package(stream, offset);
            package.ReadIndex();
            package.CheckOnce();
        }
    }

    /// Files that have been read through, as they were then. Reopened ones are as sound as before.
    static readonly ConcurrentDictionary<(string Path, long Offset), (long Length, DateTime Written)> sound = [];

    [ResetStatics]
    static void Forget() => sound.Clear();

    void CheckOnce()
    {
        if (stream is not FileStream file)
        {
            Check();
            return;
        }
        var state = (file.Length, File.GetLastWriteTimeUtc(file.Name));
        if (sound.TryGetValue((file.Name, start), out var known) && known == state) return;
        Check();
        sound[(file.Name, start)] = state;
    }

    void ReadIndex()
    {
        long length = stream.Length - start;
        if (length < HeaderSize) throw new InvalidDataException("too short for a package");
        stream.Position = start;
        Span<byte> header = stackalloc byte[HeaderSize];
        stream.ReadExactly(header);
        if (BinaryPrimitives.ReadUInt32LittleEndian(header) != Magic) throw new InvalidDataException("no package");
        int version = BinaryPrimitives.ReadInt32LittleEndian(header[4..]), size = BinaryPrimitives.ReadInt32LittleEndian(header[8..]);
        if (version is not (1 or Version)) throw new InvalidDataException($"package version {version}, not {Version}");
        if (size < 0 || size > length - HeaderSize) throw new InvalidDataException("the index is cut off");
        var front = new byte[size];
        stream.ReadExactly(front);
        if (Checksum.Of(front) != BinaryPrimitives.ReadUInt32LittleEndian(header[12..])) throw new InvalidDataException("the index is damaged");

        if (version > 1) front = Unpack(front);
        using var reader = new BinaryReader(new MemoryStream(front), Encoding.UTF8);
        int at = version > 1 ? sizeof(int) + reader.ReadInt32() : front.Length;
        Name = reader.ReadString();
        long from = HeaderSize + size;
        for (int left = reader.ReadInt32(); left > 0; left--)
        {
            string name = reader.ReadString(), ending = reader.ReadString();
            int begun = version > 1 ? reader.ReadInt32() : 0, bytes = reader.ReadInt32();
            uint checksum = reader.ReadUInt32();
            if (bytes < 0 || bytes > length - from) throw new InvalidDataException($"{name}.{ending} is cut off");
            int linkCount = reader.ReadInt32();
            if (linkCount < 0 || linkCount > front.Length) throw new InvalidDataException("the index is damaged");
            var links = new Link[linkCount];
            for (int i = 0; i < links.Length; i++) links[i] = new Link(reader.ReadString(), reader.ReadString(), reader.ReadString());
            var entry = new Entry(name, ending, front.AsMemory(at, begun), from, bytes, checksum, links);
            at += begun;
            from += bytes;
            entries[(name, ending)] = entry;
            if (!byName.TryGetValue(name, out var same)) byName[name] = same = [];
            same.Add(entry);
        }
    }

    internal static byte[] Unpack(ReadOnlySpan<byte> packed)
    {
        int size = packed.Length < sizeof(int) ? -1 : BinaryPrimitives.ReadInt32LittleEndian(packed);
        if (size is < 0 or > LargestFront) throw new InvalidDataException($"an index of {size} bytes");
        var front = new byte[size];
        if (!BrotliDecoder.TryDecompress(packed[sizeof(int)..], front, out int written) || written != size) throw new InvalidDataException("the index is damaged");
        return front;
    }

    /// Reads it through once: a damaged package is told here, not by the asset that happens to be hit.
    void Check()
    {
        var buffer = new byte[1 << 16];
        stream.Position = start + (entries.Count > 0 ? entries.Values.Min(e => e.Offset) : 0);
        foreach (var entry in entries.Values.OrderBy(e => e.Offset))
        {
            uint sum = Checksum.Start;
            for (int left = entry.Size; left > 0;)
            {
                var part = buffer.AsSpan(0, Math.Min(left, buffer.Length));
                stream.ReadExactly(part);
                sum = Checksum.Continue(sum, part);
                left -= part.Length;
            }
            if (sum != entry.Checksum) throw new InvalidDataException($"{entry.Name}.{entry.Ending} is damaged");
        }
    }

    // ---- loading

    public bool Contains(string name, Type type) => EntryOf(name, type) is not null;

    public T? Load<T>(string name) where T : EngineObject => (T?)Load(typeof(T), name);

    /// The asset of exactly this name whose type answers the request. Null when there is none or it can't be read.
    public EngineObject? Load(Type type, string name) => IsOpen && EntryOf(name, type) is { } entry ? Load(entry) : null;

    EngineObject? Load(Entry entry)
    {
        if (entry.Asset != null)
        {
            if (entry.Missing is null || World.Current.Part<OpenPackages>().Find(entry.Missing, this) is null) return entry.Asset;
            outgrown.Add(entry.Asset);          // it has a gap that can be filled now; others may still hold it
            (entry.Asset, entry.Missing) = (null, null);
        }
        if (entry.IsRefused) return null;
        if (!reading.Add(entry))
        {
            Log.Error($"{entry.Name}.{entry.Ending} needs itself");
            return null;
        }
        try
        {
            return entry.Asset = AssetKind.Read(DataOf(entry, BytesOf(entry)));
        }
        catch (Exception e)
        {
            Log.Error($"{Name}: {entry.Name}.{entry.Ending} can't be read: {(e is ContentException ? e.Message : e)}");
            entry.IsRefused = e is ContentException && entry.Missing is null;       // it would be read again for each copy that others want
            return null;
        }
        finally
        {
            reading.Remove(entry);
        }
    }

    /// Never within the call. Reads and, where the kind allows it, decodes on a worker thread; the rest happens on the main thread.
    public async Task<T?> LoadAsync<T>(string name) where T : EngineObject
    {
        await Task.Yield();
        if (!IsOpen || EntryOf(name, typeof(T)) is not { } entry) return null;
        await Prepare(entry, []);
        return IsOpen ? (T?)Load(entry) : null;
    }

    /// Brings in what can be read aside: the asset itself or, below a template, the pictures, meshes and sounds that it names.
    async Task Prepare(Entry entry, HashSet<Entry> seen)
    {
        if (entry.Asset != null || !seen.Add(entry)) return;
        if (AssetKind.Of(entry.Ending) is { Background: true })
        {
            EngineObject? asset = null;
            try
            {
                asset = await Task.Run(() => AssetKind.Read(DataOf(entry, BytesOf(entry))));
            }
            catch (Exception e) when (e is not OutOfMemoryException)
            {
                return;                              // the load that follows meets the same fault and tells it
            }
            if (!IsOpen || entry.Asset != null) asset.MarkDestroyed();
            else entry.Asset = asset;
            return;
        }
        var all = new List<Task>();
        foreach (var link in entry.Links)
            if (World.Current.Part<OpenPackages>().Find(link.Package, this) is { } package && package.entries.TryGetValue((link.Name, link.Ending), out var other))
                all.Add(package.Prepare(other, seen));
        await Task.WhenAll(all);
    }

    /// Reads on worker threads what a scene names, as far as they may; the scene itself is read by who starts it.
    public Task PrepareScene(string name) => EntryOf(name, typeof(SceneAsset)) is { } entry ? Prepare(entry, []) : Task.CompletedTask;

    Entry? EntryOf(string name, Type type) => byName.TryGetValue(name, out var same) ? same.Find(e => AssetKind.Fits(e.Ending, type)) : null;

    byte[] BytesOf(Entry entry)
    {
        var bytes = new byte[entry.Beginning.Length + entry.Size];
        entry.Beginning.CopyTo(bytes);
        if (entry.Size == 0) return bytes;
        lock (stream)
        {
            stream.Position = start + entry.Offset;
            stream.ReadExactly(bytes, entry.Beginning.Length, entry.Size);
        }
        return bytes;
    }

    AssetData DataOf(Entry entry, byte[] bytes) => new(entry.Name, entry.Ending, bytes, new Neighbours(this, entry));

    /// What one asset sees of the others: exactly what the tool found that it names.
    sealed class Neighbours(Package package, Entry entry) : IAssets
    {
        public EngineObject? Find(Type type, string name) => AssetNames.Find(type, name, (t, n) =>
        {
            foreach (var link in entry.Links)
                if (link.Name == n && AssetKind.Fits(link.Ending, t))
                {
                    if (link.Package == BuiltIn.PackageName) return BuiltIn.Find(t, n);
                    if (World.Current.Part<OpenPackages>().Find(link.Package, package) is { } other) return other.Load(t, n);
                    if (entry.Missing is null) Log.Error($"{package.Name}: {entry.Name}.{entry.Ending} does without {n}: the package {link.Package} is not open");
                    entry.Missing ??= link.Package;
                    return null;
                }
            return package.Load(t, n);
        });

        public bool HasGaps => entry.Missing is not null;
    }

    EngineObject? IAssets.Find(Type type, string name) => AssetNames.Find(type, name, Load);

    // ---- closing

    /// Destroys everything loaded from it.
    public void Dispose()
    {
        if (!IsOpen) return;
        IsOpen = false;
        World.Current.Part<OpenPackages>().Remove(this);
        foreach (var entry in entries.Values)
        {
            EngineObject.DestroyNow(entry.Asset);
            entry.Asset = null;
        }
        foreach (var asset in outgrown) EngineObject.DestroyNow(asset);
        lock (stream) stream.Dispose();
    }
}

/// The packages open in a world, by name.
sealed class OpenPackages
{
    readonly Dictionary<string, Package> packages = [];

    public void Add(Package package) => packages[package.Name] = package;

    public void Remove(Package package)
    {
        if (packages.GetValueOrDefault(package.Name) == package) packages.Remove(package.Name);
    }

    public Package? Find(string name, Package asker) => name == "" || name == asker.Name ? asker : packages.GetValueOrDefault(name);

    public SceneAsset? Scene(string name)
    {
        foreach (var package in packages.Values)
            if (package.Load<SceneAsset>(name) is { } scene) return scene;
        return null;
    }
}

/// How content names assets: "frame", "frame.png" where the type leaves it open, "icons/coin" for a part of one.
static class AssetNames
{
    public static EngineObject? Find(Type type, string name, Func<Type, string, EngineObject?> load)
    {
        int slash = name.LastIndexOf('/');
        if (slash > 0) return load(typeof(IAssetParts), name[..slash]) is IAssetParts whole ? whole.Part(type, name[(slash + 1)..]) : null;
        int dot = name.LastIndexOf('.');
        if (dot > 0 && AssetKind.Of(name[(dot + 1)..]) is { } kind && type.IsAssignableFrom(kind.Type)) (type, name) = (kind.Type, name[..dot]);
        var found = load(type, name);
        if (found != null) return found;
        return load(typeof(IAssetParts), name) is IAssetParts holder ? holder.Part(type, "") : null;
    }
}

/// CRC-32C, which processors compute.
static class Checksum
{
    public const uint Start = uint.MaxValue;

    public static uint Of(ReadOnlySpan<byte> bytes) => Continue(Start, bytes);

    public static uint Continue(uint sum, ReadOnlySpan<byte> bytes)
    {
        while (bytes.Length >= 8)
        {
            sum = BitOperations.Crc32C(sum, BinaryPrimitives.ReadUInt64LittleEndian(bytes));
            bytes = bytes[8..];
        }
        foreach (byte b in bytes) sum = BitOperations.Crc32C(sum, b);
        return sum;
    }
}
