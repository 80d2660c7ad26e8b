using System.Text;

namespace Client;

/// The CRC-32 of the zip format, as lower-case hexadecimal without leading zeros.
public static class CRC32Util
{
    static readonly uint[] s_crc32Table = MakeTable();

    static uint[] MakeTable()
    {
        var table = new uint[256];
        for (var i = 0u; i < 256; i++)
        {
            var c = i;
            for (var bit = 0; bit < 8; bit++) c = (c & 1) != 0 ? 0xEDB88320 ^ (c >> 1) : c >> 1;
            table[i] = c;
        }
        return table;
    }

    static uint Add(uint crc, ReadOnlySpan<byte> bytes)
    {
        foreach (var b in bytes) crc = s_crc32Table[(byte)(crc ^ b)] ^ (crc >> 8);
        return crc;
    }

    public static string GetBytes(byte[] bs) => (~Add(uint.MaxValue, bs)).ToString("x");
    public static string GetString(string content) => GetBytes(Encoding.ASCII.GetBytes(content));

    public static string GetFile([OwnPath] string path)
    {
        using var file = File.OpenRead(path);
        var block = new byte[1 << 16];
        var crc = uint.MaxValue;
        while (file.Read(block) is > 0 and var count) crc = Add(crc, block.AsSpan(0, count));
        return (~crc).ToString("x");
    }

    /// One line for each file below the folder: name|crc|size.
    public static string GetDirectory([UserPath] string inputDir, bool relativeEnable, bool renameWithCrc)
    {
        var listing = new StringBuilder();
        foreach (var path in Directory.GetFiles(inputDir, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
        {
            string crc = GetFile(path), name = relativeEnable ? Path.GetRelativePath(inputDir, path).Replace('\\', '/') : path;
            var size = new FileInfo(path).Length;
            if (renameWithCrc)
            {
                File.Move(path, $"{path}.{crc}");
                name += "." + crc;
            }
            listing.Append(name).Append('|').Append(crc).Append('|').Append(size).Append('\n');
        }
        return listing.ToString();
    }
}
