using System.Security.Cryptography;
using System.Text;

namespace Engine;

/// Texts that must not lie on the disk in the clear, such as passwords. Enciphered and sealed under a key that this
/// installation made for itself and that only its user can read.
[NotForScripts]
public static class ProtectedText
{
    const string Mark = "sealed1:";
    const int Nonce = 12, Tag = 16;

    static byte[]? key;

    public static bool IsProtected(string stored) => stored.StartsWith(Mark, StringComparison.Ordinal);

    public static string Protect(string text)
    {
        byte[] plain = Encoding.UTF8.GetBytes(text), whole = new byte[Nonce + Tag + plain.Length];
        RandomNumberGenerator.Fill(whole.AsSpan(0, Nonce));
        using var cipher = new AesGcm(Key(), Tag);
        cipher.Encrypt(whole.AsSpan(0, Nonce), plain, whole.AsSpan(Nonce + Tag), whole.AsSpan(Nonce, Tag));
        return Mark + Convert.ToBase64String(whole);
    }

    /// A text that was never protected is answered as it is; one sealed under another key, or damaged, as "".
    public static string Read(string stored)
    {
        if (!IsProtected(stored)) return stored;
        try
        {
            byte[] whole = Convert.FromBase64String(stored[Mark.Length..]);
            if (whole.Length < Nonce + Tag) return "";
            byte[] plain = new byte[whole.Length - Nonce - Tag];
            using var cipher = new AesGcm(Key(), Tag);
            cipher.Decrypt(whole.AsSpan(0, Nonce), whole.AsSpan(Nonce + Tag), whole.AsSpan(Nonce, Tag), plain);
            return Encoding.UTF8.GetString(plain);
        }
        catch (Exception e) when (e is FormatException or CryptographicException)
        {
            Log.Warn("A protected text can't be read any more; it counts as empty");
            return "";
        }
    }

    static byte[] Key()
    {
        if (key is not null) return key;
        string file = Path.Combine(Folders.Persistent, "seal.key");
        try
        {
            if (File.Exists(file) && File.ReadAllBytes(file) is { Length: 32 } kept) return key = kept;
            key = RandomNumberGenerator.GetBytes(32);
            var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
            if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
            using var stream = new FileStream(file, options);
            stream.Write(key);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            key ??= RandomNumberGenerator.GetBytes(32);
            Log.Error($"The key for protected texts can't be kept, they will be lost at the end: {e.Message}");
        }
        return key;
    }

    [ResetStatics] static void Reset() => key = null;
}
