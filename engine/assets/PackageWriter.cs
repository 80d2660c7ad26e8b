using System.Text;

namespace Engine;

/// Writes what `Package` reads. The same assets give the same bytes.
[NotForScripts]
public sealed class PackageWriter(string name)
{
    readonly List<(string Name, string Ending, byte[] Bytes, List<Package.Link> Links)> assets = [];

    public string Name => name;
    public bool IsEmpty => assets.Count == 0;

    /// `links`: what it names of other packages.
    public void Add(string asset, string ending, byte[] bytes, IEnumerable<(string Name, string Ending, string Package)>? links = null) =>
        assets.Add((asset, ending, bytes, [.. (links ?? []).Select(l => new Package.Link(l.Name, l.Ending, l.Package))]));

    public byte[] ToBytes()
    {
        assets.Sort((a, b) => string.CompareOrdinal(a.Name, b.Name) is not 0 and var order ? order : string.CompareOrdinal(a.Ending, b.Ending));
        var index = new MemoryStream();
        using (var writer = new BinaryWriter(index, Encoding.UTF8, leaveOpen: true))
        {
            writer.Write(name);
            writer.Write(assets.Count);
            foreach (var (asset, ending, bytes, links) in assets)
            {
                writer.Write(asset);
                writer.Write(ending);
                writer.Write(bytes.Length);
                writer.Write(Checksum.Of(bytes));
                writer.Write(links.Count);
                foreach (var link in links)
                {
                    writer.Write(link.Name);
                    writer.Write(link.Ending);
                    writer.Write(link.Package);
                }
            }
        }
        var file = new MemoryStream();
        using (var writer = new BinaryWriter(file, Encoding.UTF8, leaveOpen: true))
        {
            writer.Write(Package.Magic);
            writer.Write(Package.Version);
            writer.Write((int)index.Length);
            writer.Write(Checksum.Of(index.GetBuffer().AsSpan(0, (int)index.Length)));
            index.WriteTo(file);
            foreach (var asset in assets) writer.Write(asset.Bytes);
        }
        return file.ToArray();
    }
}
