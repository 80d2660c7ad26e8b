using System.Text.Json;

namespace Peers;

/// Keeps what everybody owns from one evening to the next, in a file that is written whole or not at all.
public sealed class Ledger : IDisposable
{
    static readonly TimeSpan Often = TimeSpan.FromSeconds(2);
    /// A file that lacks something is as damaged as one that can't be read.
    static readonly JsonSerializerOptions format = new() { RespectNullableAnnotations = true, RespectRequiredConstructorParameters = true };

    readonly Bank bank;
    readonly string file;
    readonly Timer timer;
    readonly Lock writing = new();
    byte[] written = [];
    bool fails;

    /// In the user's own data folder.
    public static string Usual => Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "hunt-peers", "accounts.json");

    public Ledger(Bank bank, string file)
    {
        (this.bank, this.file) = (bank, file);
        Read();
        timer = new Timer(_ => Write(), null, Often, Often);
    }

    void Read()
    {
        if (!File.Exists(file)) return;
        try
        {
            written = File.ReadAllBytes(file);
            bank.Accounts = JsonSerializer.Deserialize<Dictionary<int, Account.Kept>>(written, format) ?? throw new JsonException("it is empty");
        }
        catch (Exception e) when (e is JsonException or ArgumentException)
        {
            var aside = $"{file}.{DateTime.Now:yyyyMMdd-HHmmss}.damaged";
            File.Move(file, aside, overwrite: true);
            Console.Error.WriteLine($"The accounts can't be read and everybody begins anew; the old ones lie in {aside}: {e.Message}");
        }
    }

    /// Only what has changed.
    public void Write()
    {
        lock (writing)
        {
            var now = JsonSerializer.SerializeToUtf8Bytes(bank.Accounts, format);
            if (now.AsSpan().SequenceEqual(written)) return;
            try
            {
                Directory.CreateDirectory(Path.GetDirectoryName(file)!);
                using (var fresh = File.Create(file + ".new"))
                {
                    fresh.Write(now);
                    fresh.Flush(flushToDisk: true);
                }
                File.Move(file + ".new", file, overwrite: true);
                (written, fails) = (now, false);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                if (!fails) Console.Error.WriteLine($"The accounts can't be written, tomorrow's evening begins with older ones: {e.Message}");
                fails = true;
            }
        }
    }

    public void Dispose()
    {
        timer.Dispose();
        Write();
    }
}
