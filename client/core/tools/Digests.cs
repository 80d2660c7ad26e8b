using System.Security.Cryptography;
using System.Text;

namespace Client;

// Digest texts. Their letter cases are what files, servers and packages are compared with.
public static partial class Util
{
    /// Upper case; "" for a file that isn't there or can't be read.
    public static string GetFileMd5FromStream([OwnPath] string fileName)
    {
        try
        {
            if (!File.Exists(fileName)) return "";
            using var file = new FileStream(fileName, FileMode.Open, FileAccess.Read, FileShare.Read | FileShare.Delete, 1 << 16);
            return Convert.ToHexString(MD5.HashData(file));
        }
        catch (Exception e)
        {
            Log.Error($"Md5Util.GetMD5HashFromFile({fileName}) has error:{e}");
            return "";
        }
    }

    /// Lower case, of the trimmed text.
    public static string MD5Service(string strInput) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(strInput.Trim())));

    /// Upper case.
    public static string CalcFileMd5(byte[] bytes) => Convert.ToHexString(MD5.HashData(bytes));

    /// Lower case.
    public static string CalcFileMd5(byte[] bytes, int offset, int count) => Convert.ToHexStringLower(MD5.HashData(bytes.AsSpan(offset, count)));

    public static string CalcFileMd5(MD5 mMd5Provider, byte[] bytes) => CalcFileMd5(bytes);
    public static string CalcFileMd5(MD5 mMd5Provider, byte[] bytes, int offset, int count) => CalcFileMd5(bytes, offset, count);

    /// 0 and "" for a file that can't be read.
    public static void CalcFileSizeAndMd5(MD5 mMd5Provider, [OwnPath] string fileName, out long size, out string md5)
    {
        var bytes = Tried<byte[]?>(null, () => File.ReadAllBytes(fileName));
        (size, md5) = bytes is null ? (0, "") : (bytes.Length, CalcFileMd5(bytes));
    }

    /// SHA-1, upper case.
    public static string GetImUserKey(string str) => Convert.ToHexString(SHA1.HashData(Encoding.UTF8.GetBytes(str)));

    public static string DeviceUID() => MD5Service(Device.UniqueId);
}
