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
    readonly FileStream? mine;
    readonly Timer timer;
    readonly Lock writing = new();
    byte[] written = [];
    bool fails;

    /// In the user's own data folder.
    public static string Usual => Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "hunt-peers", "accounts.json");

    /// Throws `TakenException` while other servers keep the same accounts: each would undo what the other has written.
    public Ledger(Bank bank, string file)
    {
        (this.bank, this.file) = (bank, file);
        mine = Take();
        Read();
        timer = new Timer(_ => Write(), null, Often, Often);
    }

    public sealed class TakenException(string file) : IOException($"others keep the accounts in {file}, please end them");

    /// The system gives it back however these servers end. None where nothing can be written anyway.
    FileStream? Take()
    {
        const int Blocked = 11, BlockedOnMac = 35, Shared = 32;
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            return new FileStream(file + ".lock", FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (IOException e) when ((e.HResult & 0xffff) is Blocked or BlockedOnMac or Shared) { throw new TakenException(file); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { return null; }
    }

    void Read()
    {
        if (!File.Exists(file)) return;
        try
        {
            written = File.ReadAllBytes(file);
            using var text = new StreamReader(new MemoryStream(written));               // an editor may have put a mark before it
            bank.Accounts = JsonSerializer.Deserialize<Dictionary<int, Account.Kept>>(text.ReadToEnd(), format) ?? throw new JsonException("it is empty");
        }
        catch (Exception e)                     // whatever is wrong with them, somebody wants to play
        {
            Terminal.Say($"The accounts can't be read and everybody begins anew; {PutAside()}: {e.Message}");
        }
    }

    string PutAside()
    {
        var aside = $"{file}.{DateTime.Now:yyyyMMdd-HHmmss}.damaged";
        try
        {
            File.Move(file, aside, overwrite: true);
            return $"the old ones lie in {aside}";
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { return $"the old ones stay in {file}"; }
    }

    /// Only what has changed.
    public void Write()
    {
        lock (writing)
        {
            try
            {
                var now = JsonSerializer.SerializeToUtf8Bytes(bank.Accounts, format);
                if (now.AsSpan().SequenceEqual(written)) return;
                Directory.CreateDirectory(Path.GetDirectoryName(file)!);
                using (var fresh = File.Create(file + ".new"))
                {
                    fresh.Write(now);
                    fresh.Flush(flushToDisk: true);
                }
                File.Move(file + ".new", file, overwrite: true);
                (written, fails) = (now, false);
            }
            catch (Exception e)                 // the table goes on
            {
                if (!fails) Terminal.Say($"The accounts can't be written, tomorrow's evening begins with older ones: {e.Message}");
                fails = true;
            }
        }
    }

    public void Dispose()
    {
        using (var quiet = new ManualResetEvent(false))
            if (timer.Dispose(quiet)) quiet.WaitOne();
        Write();
        mine?.Dispose();
    }
}
