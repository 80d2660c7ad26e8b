using System.Text;
using Peers;
using Tests.Configuration;

namespace Tests;

/// What the stand-in servers keep from one evening to the next.
public sealed class LedgerTests : IDisposable
{
    const int Name = 4, Login = 4, Account = 6, Buy = 61, Wear = 62;

    readonly TempFolder folder = new();

    string Accounts => Path.Combine(folder, "below", "accounts.json");

    public void Dispose() => folder.Dispose();

    static byte[] Ask(Bank bank, int type, int user, params int[] numbers) =>
        bank.Answer(new GameRequest(type, 0, "", 0, 0, "", user, "", [.. numbers.SelectMany(BitConverter.GetBytes)]));

    [Fact]
    public void The_next_evening_begins_with_what_the_last_one_left()
    {
        var bank = new Bank(215_000, 50);
        var record = new byte[64];
        Encoding.UTF8.GetBytes("小海").CopyTo(record, Name);
        int user = BitConverter.ToInt32(bank.Answer(new GameRequest(Login, 0, "", 0, 0, "", 0, "", record)));
        byte[] owned;
        using (new Ledger(bank, Accounts))
        {
            Ask(bank, Buy, user, 5, (int)Sort.Bow, 30001);
            Ask(bank, Buy, user, 6, (int)Sort.Prop, 606);
            Ask(bank, Wear, user, (int)Sort.Bow, 30001);
            bank.Of(user).Catch(5000, 20_000);
            using (var trap = new CascadeServer(bank)) trap.Put(user, level: 2, ores: 9);
            owned = Ask(bank, Account, user);
        }

        var tomorrow = new Bank(1, 1);
        string copy = Path.Combine(folder, "copy.json");
        using (new Ledger(tomorrow, Accounts)) Assert.Equal(owned, Ask(tomorrow, Account, user));
        using (new Ledger(tomorrow, copy)) { }
        Assert.Equal(File.ReadAllText(Accounts), File.ReadAllText(copy));
        Assert.Contains("\"Level\":2,\"Ores\":9", File.ReadAllText(copy), StringComparison.Ordinal);
        Assert.Equal(("小海", 5000, 30001), (tomorrow.Of(user).Name, tomorrow.Of(user).CaughtOn(20_000), tomorrow.Of(user).Worn(Sort.Bow)));

        // The last answer got lost with the evening: asked for again, it costs nothing.
        Ask(tomorrow, Buy, user, 6, (int)Sort.Prop, 606);
        Assert.Equal(owned, Ask(tomorrow, Account, user));
    }

    [Theory]
    [InlineData("")]
    [InlineData("null")]
    [InlineData("""{"7":{"Name":"小海","Gold":5""")]
    [InlineData("""{"7":{"Name":"小海","Gold":5}}""")]
    [InlineData("""{"7":null}""")]
    public void A_damaged_file_is_put_aside_and_everybody_begins_anew(string damaged)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Accounts)!);
        File.WriteAllText(Accounts, damaged);
        var bank = new Bank(77);
        using (new Ledger(bank, Accounts)) Assert.Equal(77, bank[7]);
        Assert.Equal(damaged, File.ReadAllText(Assert.Single(Directory.GetFiles(Path.GetDirectoryName(Accounts)!, "*.damaged"))));
        using (new Ledger(bank = new Bank(5), Accounts)) Assert.Equal(77, bank[7]);
    }
}
