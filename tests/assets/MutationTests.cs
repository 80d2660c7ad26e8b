namespace Tests;

/// Downloaded bytes are checked by MD5, but an MD5 from the same server proves nothing: whatever they hold, the client
/// must neither crash nor hang nor leave its folders.
public class MutationTests
{
    /// MUTATIONS=50000 for a thorough run.
    static readonly int Rounds = int.TryParse(Environment.GetEnvironmentVariable("MUTATIONS"), out int rounds) ? rounds : 2000;

    static byte[] Mutate(byte[] sound, Random random)
    {
        var bytes = (byte[])sound.Clone();
        for (int changes = random.Next(1, 6); changes > 0; changes--)
            switch (random.Next(4))
            {
                case 0: bytes[random.Next(bytes.Length)] = (byte)random.Next(256); break;
                case 1: bytes[random.Next(bytes.Length)] ^= (byte)(1 << random.Next(8)); break;
                case 2 when bytes.Length > 8: BitConverter.TryWriteBytes(bytes.AsSpan(random.Next(bytes.Length - 4)), random.Next(2) == 0 ? int.MaxValue : -random.Next(100)); break;
                case 3 when bytes.Length > 20: bytes = random.Next(8) == 0 ? bytes[..random.Next(1, bytes.Length)] : bytes; break;
            }
        return bytes;
    }

    [Fact]
    public void No_catalogue_leads_out_of_the_clients_folders()
    {
        using var world = new TestWorld();
        var plain = new MemoryStream();
        using (var writer = new BinaryWriter(plain))
        {
            writer.Write(AssetBundleCatalogMgr.CATALOG_VERSION);
            writer.Write(3);
            foreach (string name in new[] { "../a.assetbundle", "b/c.assetbundle", "lua.assetbundle" })
                new AssetBundleFileInfo { fileName = name, md5 = new string('A', 32), size = 5, depAssetIndexList = [1, 2] }.Export(writer);
        }
        var random = new Random(1);
        var folder = Path.GetFullPath(Folders.Persistent) + Path.DirectorySeparatorChar;
        for (int i = 0; i < Rounds; i++)
        {
            var bytes = Mutate(plain.ToArray(), random);
            RC4Util.Encrypt(ref bytes);
            var records = new List<AssetBundleFileInfo>();
            AssetBundleCatalogMgr.LoadCatalog(bytes, records, []);
            foreach (var info in records.Where(info => info.IsTrusted))
            {
                Assert.StartsWith(folder, Path.GetFullPath(AssetBundleFileInfo.GetDiskFileUrl(info.md5)));
                Assert.StartsWith("/x/", Path.GetFullPath("/x/" + info.fileNameWithMd5));
            }
        }
    }

    /// Their checksums are right again, so that the harm reaches the readers.
    [Fact]
    public void No_package_harms_the_client()
    {
        using var world = new TestWorld();
        Classes.Add(typeof(Fish).Assembly);
        (string Name, string Ending, byte[] Bytes)[] sound =
        [
            ("Pike", "prefab", "object Pike from=Worm\n  Fish lives=3 home=1,2,3 fin=@Fin story=story\n    path\n      - 1 2\n  object Fin active=false\n    Hook prey=@Pike"u8.ToArray()),
            ("Worm", "prefab", "object Worm\n  Hook"u8.ToArray()),
            ("Pond", "scene", "object A\nobject B from=Pike"u8.ToArray()),
            ("story", "txt", "Once"u8.ToArray()),
            ("rock", "mesh", "color #c8783c\nat 0 1 0 turn 0 90 0\nbox 1 2 3\nsphere .5 6 4\nlathe 8 0 0 .5 .2 0 1\nplane 10 10 4 4"u8.ToArray()),
            ("fin", "png", new Picture(9, 7).ToPng()),
            ("sand", "mat", "shader = Lit\ncolor = #ffffff"u8.ToArray()),
            ("ground", "navmesh", "0 0 0, 1 0 0, 1 0 1\n1 0 0, 2 0 0, 2 0 1"u8.ToArray()),
        ];
        var random = new Random(2);
        for (int i = 0; i < Rounds; i++)
        {
            var writer = new PackageWriter("pond");
            int victim = random.Next(sound.Length);
            for (int n = 0; n < sound.Length; n++)
                writer.Add(sound[n].Name, sound[n].Ending, n == victim ? Mutate(sound[n].Bytes, random) : sound[n].Bytes);
            var bytes = writer.ToBytes();
            if (i % 4 == 0) bytes = MutateIndex(bytes, random);
            try
            {
                using var package = Package.Open(new MemoryStream(bytes));
                foreach (var (name, _) in package.Contents) package.Load<EngineObject>(name);
                package.Load<SceneAsset>("Pond");
            }
            catch (InvalidDataException) { }
        }
    }

    static byte[] MutateIndex(byte[] package, Random random)
    {
        int end = Package.HeaderSize + BitConverter.ToInt32(package, 8);
        byte[] front = PackageWriter.Pack(Mutate(Package.Unpack(package.AsSpan(Package.HeaderSize..end)), random));
        return [.. package[..8], .. BitConverter.GetBytes(front.Length), .. BitConverter.GetBytes(Checksum.Of(front)), .. front, .. package[end..]];
    }
}
