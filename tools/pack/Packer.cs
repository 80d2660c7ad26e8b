using System.Text;
using System.Text.RegularExpressions;
using System.Text.Unicode;

namespace Pack;

public sealed record PackResult(IReadOnlyList<string> Problems, int Packages, bool IsNew);

/// From a folder of content to everything that the client starts with: the built-in files, and in LocalAssets/ the
/// packages with their catalogue.
public sealed class Packer
{
    const string BuiltInFolder = "builtin/", ScriptFolder = "lua/", TableFolder = "tables/", ClipFolder = "clips/", KeyMap = "bundles";

    readonly string content, output, served;
    readonly bool withRecipes;
    readonly List<string> problems = [];
    readonly SortedDictionary<string, byte[]> files = new(StringComparer.Ordinal);
    readonly Dictionary<string, IEnumerable<string>> named = [];

    string Shipped => Path.Combine(output, "StreamingAssets", "LocalAssets");
    string BuiltInOutput => Path.Combine(output, "builtin");
    string StampFile => Path.Combine(output, ".packed");

    bool IsComplete => File.Exists(StampFile) && Directory.Exists(Shipped) && Directory.Exists(BuiltInOutput) && Directory.Exists(served);

    Packer(string content, string output, string served, bool withRecipes) =>
        (this.content, this.output, this.served, this.withRecipes) = (content, output, served, withRecipes);

    /// Tests of small contents of their own go without the recipes.
    /// `served`: where the same lies for a content server.
    public static PackResult Run(string content, string output, string? served = null, bool withRecipes = true)
    {
        var packer = new Packer(content, output, served ?? Path.Combine(output, "server"), withRecipes);
        string stamp = packer.Stamp();
        if (packer.IsComplete && File.ReadAllText(packer.StampFile) == stamp) return new PackResult([], 0, false);

        Directory.CreateDirectory(output);
        using var world = World.Exists ? null : new World(new HeadlessDisplay());
        int packages = packer.Pack();
        if (packer.problems.Count == 0) File.WriteAllText(packer.StampFile, stamp);
        // What several name is found wrong several times.
        return new PackResult([.. packer.problems.Distinct()], packages, true);
    }

    /// Changes with every file and with the tool.
    string Stamp()
    {
        var stamp = new StringBuilder(Tool).Append('\n');
        foreach (var file in new DirectoryInfo(content).EnumerateFiles("*", SearchOption.AllDirectories).OrderBy(f => f.FullName, StringComparer.Ordinal))
            stamp.Append(file.FullName).Append('|').Append(file.Length).Append('|').Append(file.LastWriteTimeUtc.Ticks).Append('\n');
        return Util.CalcFileMd5(Encoding.UTF8.GetBytes(stamp.ToString()));
    }

    /// The builds of this tool, the client and the engine: together they decide what the same content becomes.
    static string Tool => $"{BuildOf(typeof(Packer))}-{BuildOf(typeof(Package))}-{BuildOf(typeof(Util))}";

    static string BuildOf(Type type) => type.Module.ModuleVersionId.ToString("N");

    int Pack()
    {
        Classes.Add(typeof(Util).Assembly);
        Collect();
        Check();
        if (problems.Count > 0) return 0;

        var packages = BuildPackages();
        File.Delete(StampFile);                         // until all is written
        WriteBuiltIn();
        WriteShipped(packages);
        return packages.Count;
    }

    // ---- what there is

    void Collect()
    {
        foreach (string file in Directory.EnumerateFiles(content, "*", SearchOption.AllDirectories))
        {
            string path = Path.GetRelativePath(content, file).Replace('\\', '/');
            if (path.EndsWith(".md", StringComparison.Ordinal) || Path.GetFileName(path).StartsWith('.')) continue;
            byte[] bytes = File.ReadAllBytes(file);
            if (IsText(path) && !Utf8.IsValid(bytes)) problems.Add($"{path}: is not written in UTF-8");
            if (path.StartsWith(TableFolder, StringComparison.Ordinal)) continue;
            files[path] = IsBuiltIn(path) && path.EndsWith(".txt", StringComparison.Ordinal) ? WithoutLineEnd(bytes) : bytes;
        }
        foreach (var (name, bytes) in Tables.Make(Path.Combine(content, TableFolder), problems)) files[TableFolder + name] = bytes;
        if (withRecipes)
            foreach (var (path, bytes) in Made()) files.TryAdd(path, bytes);         // a file of that path takes the recipe's place
        Grounds.Bake(files, problems);
    }

    /// Editors end a text with a line break, but the client takes "channel" and its like as they stand.
    static byte[] WithoutLineEnd(byte[] text) => Encoding.UTF8.GetBytes(TextAsset.Decode(text).TrimEnd('\r', '\n'));

    /// What people write. Spreadsheets and old editors save it in the machine's own letters.
    static bool IsText(string path) => EndingOf(path) != "bytes" && AssetKind.Of(EndingOf(path))?.Type is { } kind && kind != typeof(Texture2D) && kind != typeof(AudioClip);

    static IEnumerable<(string Path, byte[] Bytes)> Made() =>
        from folder in Recipes.Make()
        from file in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories)
        select (Path.GetRelativePath(folder, file).Replace('\\', '/'), File.ReadAllBytes(file));

    // ---- is it sound?

    /// Reads every asset as the client will, which finds every name that leads nowhere.
    void Check()
    {
        foreach (var same in files.Keys.GroupBy(KeyOf).Where(same => same.Count() > 1))
            problems.Add($"{string.Join(" and ", same)} share the name {same.Key}");
        foreach (string path in files.Keys.Where(path => !path.Contains('/')))
            problems.Add($"{path}: has to lie in a folder, for folders become packages");
        foreach (var same in files.Keys.Select(PackageOf).Distinct().GroupBy(name => name.ToLowerInvariant()))
            if (same.Key == KeyMap) problems.Add($"{same.First()}/: the client's own package has this name; call the folder otherwise");
            else if (same.Count() > 1) problems.Add($"{string.Join("/ and ", same)}/ would become one package; its name is in lower case");
        foreach (string clip in files.Keys.Where(IsClip).Select(PackageOf).Distinct().Where(clip => !files.ContainsKey($"{clip}/{clip[ClipFolder.Length..].ToLowerInvariant()}.video")))
            problems.Add($"{clip}/: needs a .video of its own name, in lower case");
        foreach (string path in files.Keys.Where(path => AssetKind.Fits(EndingOf(path), typeof(AnimatorOverride)) && !Regex.IsMatch(TextAsset.Decode(files[path]), @"^ *controller *= *(?!none\s*$)\S", RegexOptions.Multiline)))
            problems.Add($"{path}: needs a line \"controller = \" that names whose clips it exchanges");
        CheckAssetLists();
        if (problems.Count > 0) return;

        Log.Received += Hear;
        var assets = new LooseAssets();
        foreach (var (path, bytes) in files) assets.Add(path, () => bytes);
        foreach (string path in files.Keys)
        {
            if (AssetKind.Of(EndingOf(path)) is null) problems.Add($"{path}: no class reads this ending");
            else if (path.StartsWith(ScriptFolder, StringComparison.Ordinal)) CheckScript(path);
            else CheckAsset(assets, path);
        }
        if (problems.Count == 0) CheckRelations(assets);
        assets.Unload();
        Log.Received -= Hear;

        // Some readers only log what is wrong.
        void Hear(LogEntry entry)
        {
            if (entry.Kind != LogKind.Log) problems.Add(entry.Message);
        }
    }

    void CheckRelations(LooseAssets assets)
    {
        var written = Directory.EnumerateFiles(content, "*", SearchOption.AllDirectories).Select(file => Path.GetRelativePath(content, file).Replace('\\', '/')).ToHashSet();
        var all = new Relation.Content(written, path => written.Contains(path) ? TextAsset.Decode(File.ReadAllBytes(Path.Combine(content, path))) : null, assets.Find);
        foreach (var kind in typeof(Relation).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(Relation))))
            problems.AddRange(((Relation)Activator.CreateInstance(kind)!).Faults(all));
    }

    void CheckAsset(LooseAssets assets, string path)
    {
        try
        {
            var (asset, others) = assets.Read(path);
            if (asset is SceneAsset scene) scene.Check();
            named[path] = [.. others];
            if (IsBuiltIn(path))
                foreach (string other in named[path].Where(other => !IsBuiltIn(other))) problems.Add($"{path}: names {other}, which is not built in");
            foreach (string other in named[path].Where(other => (IsClip(path) || IsClip(other)) && PackageOf(other) != PackageOf(path)))
                problems.Add($"{path}: names {other}, but a clip comes by itself");
        }
        catch (ContentException e)
        {
            problems.AddRange(e.Problems);
        }
        catch (Exception e)
        {
            problems.Add($"{path}: {e.Message}");
        }
    }

    /// What a loading screen fetches first, beside the scene of that name.
    void CheckAssetLists()
    {
        var keys = files.Keys.Select(KeyOf).ToHashSet();
        foreach (string path in files.Keys.Where(IsAssetList))
        {
            string[] lines = TextAsset.Decode(files[path]).Split('\n');
            for (int i = 0; i < lines.Length; i++)
                if (lines[i].Trim() != "" && !keys.Contains(lines[i].Split('|')[0])) problems.Add($"{path}:{i + 1}: there is no asset \"{lines[i].Split('|')[0].Trim('\r')}\"");
        }
    }

    void CheckScript(string path)
    {
        using var lua = new KeraLua.Lua(openLibs: false);
        if (lua.LoadBuffer(files[path], "@" + path) != KeraLua.LuaStatus.OK) problems.Add(lua.ToString(-1));
    }

    // ---- packages

    sealed record Built(string Name, byte[] Bytes, EscryptType Cipher, int Parameter, FileType Kind)
    {
        public readonly HashSet<string> Needs = [];
        public string FileName => Name.ToLowerInvariant() + AssetBundleStream.EXT;
    }

    static bool IsBuiltIn(string path) => path.StartsWith(BuiltInFolder, StringComparison.Ordinal);
    /// What comes only when it is played.
    static bool IsClip(string path) => path.StartsWith(ClipFolder, StringComparison.Ordinal);
    static string NameOf(string path) => Path.GetFileNameWithoutExtension(path);
    static string EndingOf(string path) => Path.GetExtension(path).TrimStart('.');

    /// Scenes go by another ending in the game.
    static string KeyOf(string path) => $"{NameOf(path)}_{(EndingOf(path) == "scene" ? "zerin" : EndingOf(path))}";

    /// What a scene's loading screen fetches lies beside the scene. The tutorial has one for each of its levels.
    bool IsAssetList(string path) => EndingOf(path) == "txt" && files.ContainsKey(Regex.Replace(path, @"(_\d+)?\.txt$", ".scene"));

    /// What the client fetches ahead, it knows by a part of the package's name: what loading shows, the windows of the lobby (from there
    /// one goes to the trap and to the bottles), those of the hunt, and those of both.
    static readonly (string Folder, string Name)[] ahead =
    [
        ("scenes/ZERER_Loading", "loading/bundles"), ("lobby/ui", "lobby/bundles/window"), ("cascade", "lobby/bundles/window/cascade"),
        ("bottles", "lobby/bundles/window/bottles"), ("battle/ui", "main/bundles/window"), ("common/ui", "common/bundles/window"),
    ];

    string PackageOf(string path)
    {
        string folder = FolderOf(path);
        var (from, name) = Array.Find(ahead, one => folder == one.Folder || folder.StartsWith(one.Folder + "/", StringComparison.Ordinal));
        return from is null ? folder : name + folder[from.Length..];
    }

    string FolderOf(string path)
    {
        if (IsBuiltIn(path)) return BuiltIn.PackageName;
        if (IsAssetList(path)) return TableFolder.TrimEnd('/');          // at hand before any scene's package is
        if (path.StartsWith(ScriptFolder, StringComparison.Ordinal)) return "lua";
        string folder = Path.GetDirectoryName(path)!.Replace('\\', '/');
        return EndingOf(path) == "scene" ? $"{folder}/{NameOf(path)}" : folder;
    }

    List<Built> BuildPackages()
    {
        var packages = new List<Built>();
        var needs = new Dictionary<string, HashSet<string>>();
        foreach (var group in files.Keys.Where(path => !IsBuiltIn(path) && !IsClip(path)).GroupBy(PackageOf))
        {
            var writer = new PackageWriter(group.Key);
            var direct = needs[group.Key] = [];
            foreach (string path in group)
            {
                var links = named.GetValueOrDefault(path, []).Where(other => PackageOf(other) != group.Key)
                    .Order(StringComparer.Ordinal).Select(other => (NameOf(other), EndingOf(other), PackageOf(other))).ToList();
                direct.UnionWith(links.Select(link => link.Item3));
                writer.Add(NameOf(path), EndingOf(path), files[path], links);
            }
            direct.Remove(BuiltIn.PackageName);
            packages.Add(Store(group.Key, writer.ToBytes(), [.. group]));
        }
        var keys = new PackageWriter(KeyMap);
        keys.Add("bundle_assets_binary", "bytes", WriteKeyMap());
        packages.Add(Store(KeyMap, keys.ToBytes(), []));

        // The client opens what a record lists and looks no further, so each lists all that it needs.
        foreach (var package in packages) AddAll(package.Needs, package.Name);
        foreach (var package in packages) package.Needs.Remove(package.Name);
        packages.Sort((a, b) => string.CompareOrdinal(a.FileName, b.FileName));
        return packages;

        void AddAll(HashSet<string> all, string name)
        {
            foreach (string other in needs.GetValueOrDefault(name, []))
                if (all.Add(other)) AddAll(all, other);
        }
    }

    /// Scripts are enciphered, tables begin behind some bytes that mean nothing; the rest lies open.
    static Built Store(string name, byte[] bytes, string[] paths)
    {
        const byte key = 0xA5;
        const int offset = 64;
        var kind = Array.TrueForAll(paths, path => EndingOf(path) is "ogg" or "mp3" or "wav") && paths.Length > 0 ? FileType.Sound
            : name.Contains("/window", StringComparison.Ordinal) ? FileType.UI
            : name.Contains("icon", StringComparison.Ordinal) ? FileType.Icon : FileType.Unknown;
        return name switch
        {
            "lua" => new Built(name, [.. bytes.Select(b => (byte)(b ^ key))], EscryptType.Xor, key, kind),
            "tables" => new Built(name, [.. Enumerable.Range(0, offset).Select(i => (byte)(i * 37)), .. bytes], EscryptType.Offset, offset, kind),
            _ => new Built(name, bytes, EscryptType.Null, 0, kind),
        };
    }

    byte[] WriteKeyMap()
    {
        var infos = files.Keys.Where(path => !IsBuiltIn(path) && !IsClip(path) && PackageOf(path) != "lua").Select(path =>
            new BundleAssetInfo { key = KeyOf(path), name = NameOf(path), ext = KeyOf(path)[(NameOf(path).Length + 1)..], bundleName = PackageOf(path) }).ToList();
        var bytes = new MemoryStream();
        using var writer = new BinaryWriter(bytes);
        writer.Write(infos.Count);
        foreach (var info in infos) info.WriteBinary(writer);
        return bytes.ToArray();
    }

    // ---- files

    /// Everything at its path, and the key map that leads there; the client cuts the first folder off.
    void WriteBuiltIn()
    {
        var written = new HashSet<string>();
        var keys = new StringBuilder();
        foreach (var (path, bytes) in files.Where(file => IsBuiltIn(file.Key)))
        {
            string inside = path[BuiltInFolder.Length..];
            Write(inside, bytes);
            if (Path.GetDirectoryName(inside) is { Length: > 0 } folder)
                keys.Append($"{KeyOf(path)}|{NameOf(path)}|{EndingOf(path)}|resources/{folder.Replace('\\', '/')}\n");
        }
        Write("bundle_assets.txt", Encoding.UTF8.GetBytes(keys.ToString()));
        DeleteOthers(BuiltInOutput, written);

        void Write(string path, byte[] bytes) => written.Add(Save(Path.Combine(BuiltInOutput, path), bytes));
    }

    void WriteShipped(List<Built> packages)
    {
        var written = new HashSet<string>();
        var positions = packages.Select((package, i) => (package.Name, i)).ToDictionary();
        var catalog = new MemoryStream();
        var list = new StringBuilder();
        using (var writer = new BinaryWriter(catalog))
        {
            writer.Write(AssetBundleCatalogMgr.CATALOG_VERSION);
            writer.Write(packages.Count);
            for (int i = 0; i < packages.Count; i++)
            {
                var package = packages[i];
                var info = new AssetBundleFileInfo
                {
                    index = i, fileName = package.FileName, size = package.Bytes.Length, md5 = Util.CalcFileMd5(package.Bytes),
                    fileType = package.Kind, enscryptType = package.Cipher, enscryptParameter = package.Parameter,
                    depAssetIndexList = [.. package.Needs.Select(name => positions[name]).Order()],
                };
                info.Export(writer);
                string served = info.GetFileNameWithMd5();
                list.Append(served).Append('\n');
                Write(served, package.Bytes);
            }
        }
        var bytes = catalog.ToArray();
        RC4Util.Encrypt(ref bytes);
        Write("FileSystem.dorv", bytes);
        Write("FileSystemMd5.dorv", Encoding.ASCII.GetBytes(Util.CalcFileMd5(bytes)));
        Write("filelist.dorv", Encoding.UTF8.GetBytes(list.ToString()));
        DeleteOthers(Shipped, written);
        WriteServed(written);

        void Write(string name, byte[] content) => written.Add(Save(Path.Combine(Shipped, name), content));
    }

    /// The same as a content server has it: catalogues are named by channel and version.
    void WriteServed(HashSet<string> shipped)
    {
        string build = $"{TextOf("channel") ?? "debug"}_{TextOf("localversion") ?? App.Version}_", folder = Path.Combine(served, "asset");
        var written = new HashSet<string>();
        foreach (string file in shipped)
        {
            string name = Path.GetRelativePath(Shipped, file);
            if (name == "filelist.dorv") continue;
            written.Add(Save(Path.Combine(folder, name.EndsWith(".dorv", StringComparison.Ordinal) ? build + name : name), File.ReadAllBytes(file)));
        }
        WriteClips((name, bytes) => written.Add(Save(Path.Combine(folder, name), bytes)));
        DeleteOthers(folder, written, file => Release.Owns(folder, file));
    }

    /// Each clip is a package of its own, named after its folder; a list tells which there are.
    void WriteClips(Action<string, byte[]> write)
    {
        var list = new StringBuilder("key\tmd5\n");
        foreach (var clip in files.Keys.Where(IsClip).GroupBy(PackageOf))
        {
            string key = clip.Key[ClipFolder.Length..];
            var writer = new PackageWriter(clip.Key);
            foreach (string path in clip) writer.Add(NameOf(path), EndingOf(path), files[path]);
            byte[] bytes = writer.ToBytes();
            list.Append($"{key}\t{Util.CalcFileMd5(bytes)}\n");
            write($"{key}_{Util.CalcFileMd5(bytes)}{AssetBundleStream.EXT}", bytes);
        }
        var build = new ConfigClientSetting { name = TextOf("channel") ?? "debug", version = TextOf("localversion") ?? App.Version };
        write(AppSetting.GetFileSystemNameRuntimeForVideo(build), Encoding.UTF8.GetBytes(list.ToString()));
    }

    string? TextOf(string name) => files.TryGetValue($"{BuiltInFolder}{name}.txt", out var bytes) ? TextAsset.Decode(bytes).Trim() : null;

    /// Leaves a file alone that is right already.
    static string Save(string path, byte[] bytes)
    {
        path = Path.GetFullPath(path);
        if (File.Exists(path) && new FileInfo(path).Length == bytes.Length && File.ReadAllBytes(path).AsSpan().SequenceEqual(bytes)) return path;
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllBytes(path, bytes);
        return path;
    }

    static void DeleteOthers(string folder, HashSet<string> kept, Func<string, bool>? spare = null)
    {
        foreach (string file in Directory.EnumerateFiles(Path.GetFullPath(folder), "*", SearchOption.AllDirectories))
            if (!kept.Contains(file) && spare?.Invoke(file) != true) File.Delete(file);
    }
}
