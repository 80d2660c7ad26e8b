/*
 * Times the opening and reading of a package, enciphered against plain and plain against its file
 * read whole. Read and ReadFile have Save write the file to the temporary folder first and return
 * the action to be timed, so writing stays out of it.
 */
namespace Bench;

static class PackageRows
{
    const byte Key = 0xA5;
    /// <summary>
    /// 64 assets of 131,072 bytes are the 8 MB in the rows' names.
    /// </summary>
    const int Assets = 64, AssetSize = 1 << 17;

    public static readonly BenchRow[] All =
    [
        new("8 MB enciphered package, opened and read : the plain one", 2, () => Read(true), () => Read(false)),
        new("8 MB plain package, opened and read : its file read whole", 3, () => Read(false), ReadFile),
    ];

    static string Save(bool enciphered)
    {
        var writer = new PackageWriter("bench");
        var bytes = new byte[AssetSize];
        // The fixed seed gives the same bytes in each run, and all assets hold the same ones.
        new Random(1).NextBytes(bytes);
        for (int i = 0; i < Assets; i++) writer.Add("asset" + i, "bytes", bytes);
        var file = writer.ToBytes();
        // Read hands the same Key to its stream. XOR with it twice gives the byte back: 0x01
        // becomes 0xA4, then 0x01 again.
        if (enciphered)
            for (int i = 0; i < file.Length; i++) file[i] ^= Key;
        string path = Path.Combine(Path.GetTempPath(), $"bench-{enciphered}.assetbundle");
        File.WriteAllBytes(path, file);
        return path;
    }

    /// As the client does: the index, the check of every byte, then each asset.
    static Action Read(bool enciphered)
    {
        _ = new World(new HeadlessDisplay());
        string path = Save(enciphered);
        return () =>
        {
            using var package = enciphered
                ? Package.Open(new AssetBundleEncryptStream(Key, path, FileMode.Open, FileAccess.Read, FileShare.Read, 4096, false))
                : Package.Open(path);
            // Only the length is checked, which keeps the check cheap beside the reading.
            for (int i = 0; i < Assets; i++)
                if (package.Load<TextAsset>("asset" + i)!.bytes.Length != AssetSize) throw new InvalidOperationException("cut off");
        };
    }

    static Action ReadFile()
    {
        string path = Save(false);
        return () => File.ReadAllBytes(path);
    }
}
