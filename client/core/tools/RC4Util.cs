namespace Client;

/// The client's byte encoding for catalogues, settings files and log copies.
/// The key stream is the one the content and log servers use; it starts one step earlier than the
/// well-known cipher's and keeps the key schedule's last index. The key is built in, so this hides
/// text from a casual reader and nothing more: no secret may rest on it.
public static class RC4Util
{
    public const string RC4_KEY = "quemvad";

    public static void Encrypt(string key, ref byte[] input, int len) => Do(key, ref input, len);
    public static void Encrypt(ref byte[] input, int len) => Do(RC4_KEY, ref input, len);
    public static void Encrypt(string key, ref byte[] input) => Do(key, ref input, -1);
    public static void Encrypt(ref byte[] input) => Do(RC4_KEY, ref input, -1);

    public static void Decrypt(string key, ref byte[] input, int len) => Do(key, ref input, len);
    public static void Decrypt(ref byte[] input, int len) => Do(RC4_KEY, ref input, len);
    public static void Decrypt(string key, ref byte[] input) => Do(key, ref input, -1);
    public static void Decrypt(ref byte[] input) => Do(RC4_KEY, ref input, -1);

    /// Turns the first `len` bytes in place; all of them when `len` is not a length of the array.
    static void Do(string key, ref byte[] input, int len)
    {
        ArgumentNullException.ThrowIfNull(input);
        if (len <= 0 || len > input.Length) len = input.Length;
        Transform(key, input.AsSpan(0, len));
    }

    public static byte[] Calculate(string key, byte[] input)
    {
        ArgumentNullException.ThrowIfNull(input);
        var output = (byte[])input.Clone();
        Transform(key, output);
        return output;
    }

    static void Transform(string key, Span<byte> data)
    {
        ArgumentException.ThrowIfNullOrEmpty(key);
        Span<byte> state = stackalloc byte[256];
        for (var n = 0; n < 256; n++) state[n] = (byte)n;

        byte j = 0;
        for (var n = 0; n < 256; n++)
        {
            j += (byte)(state[n] + key[n % key.Length]);
            (state[n], state[j]) = (state[j], state[n]);
        }

        for (var k = 0; k < data.Length; k++)
        {
            var i = (byte)k;
            j += state[i];
            (state[i], state[j]) = (state[j], state[i]);
            data[k] ^= state[(byte)(state[i] + state[j])];
        }
    }
}
