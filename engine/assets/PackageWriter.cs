using System.IO.Compression;
using System.Text;

namespace Engine;

/// Writes what `Package` reads. The same assets give the same bytes.
[NotForScripts]
public sealed class PackageWriter(string name)
{
    /// As much as files of one kind have in common at their beginning.
    const int AlwaysPacked = 4096;
    /// What doesn't become smaller than this is packed already.
    const double Worthwhile = .9;
    const int BestQuality = 11, LargestWindow = 24;

    readonly List<(string Name, string Ending, byte[] Bytes, List<Package.Link> Links)> assets = [];

    public string Name => name;
    public bool IsEmpty => assets.Count == 0;

    /// `links`: what it names of other packages.
    public void Add(string asset, string ending, byte[] bytes, IEnumerable<(string Name, string Ending, string Package)>? links = null) =>
        assets.Add((asset, ending, bytes, [.. (links ?? []).Select(l => new Package.Link(l.Name, l.Ending, l.Package))]));

    public byte[] ToBytes()
    {
        assets.Sort((a, b) => string.CompareOrdinal(a.Name, b.Name) is not 0 and var order ? order : string.CompareOrdinal(a.Ending, b.Ending));
        int[] begun = [.. assets.Select(asset => Beginning(asset.Bytes))];
        var index = new MemoryStream();
        using (var writer = new BinaryWriter(index, Encoding.UTF8, leaveOpen: true))
        {
            writer.Write(name);
            writer.Write(assets.Count);
            for (int i = 0; i < begun.Length; i++)
            {
                var (asset, ending, bytes, links) = assets[i];
                writer.Write(asset);
                writer.Write(ending);
                writer.Write(begun[i]);
                writer.Write(bytes.Length - begun[i]);
                writer.Write(Checksum.Of(bytes.AsSpan(begun[i])));
                writer.Write(links.Count);
                foreach (var link in links)
                {
                    writer.Write(link.Name);
                    writer.Write(link.Ending);
                    writer.Write(link.Package);
                }
            }
        }
        byte[] front = Pack([.. BitConverter.GetBytes((int)index.Length), .. index.ToArray(), .. assets.SelectMany((asset, i) => asset.Bytes.Take(begun[i]))]);
        var file = new MemoryStream();
        using (var writer = new BinaryWriter(file, Encoding.UTF8, leaveOpen: true))
        {
            writer.Write(Package.Magic);
            writer.Write(Package.Version);
            writer.Write(front.Length);
            writer.Write(Checksum.Of(front));
            writer.Write(front);
            for (int i = 0; i < begun.Length; i++) writer.Write(assets[i].Bytes.AsSpan(begun[i]));
        }
        return file.ToArray();
    }

    /// How much of an asset is packed with the index.
    static int Beginning(byte[] bytes)
    {
        if (bytes.Length <= AlwaysPacked) return bytes.Length;
        var trial = new byte[bytes.Length];
        bool isSmaller = BrotliEncoder.TryCompress(bytes, trial, out int size, quality: 4, LargestWindow) && size < bytes.Length * Worthwhile;
        return isSmaller ? bytes.Length : AlwaysPacked;
    }

    internal static byte[] Pack(byte[] front)
    {
        var packed = new byte[BrotliEncoder.GetMaxCompressedLength(front.Length)];
        if (!BrotliEncoder.TryCompress(front, packed, out int size, BestQuality, LargestWindow)) throw new InvalidOperationException($"{front.Length} bytes can't be packed");
        return [.. BitConverter.GetBytes(front.Length), .. packed.AsSpan(0, size)];
    }
}
