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
        int user = BitConverter.ToInt32(bank.Answer(new GameRequest(Login, 0, "", 0, 0, "", 0, "", record)), 1);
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

    [Theory]
    [InlineData("utf-8")]
    [InlineData("utf-16")]
    public void An_editor_may_have_put_a_mark_before_the_text(string encoding)
    {
        var bank = new Bank(77);
        using (new Ledger(bank, Accounts)) bank.Of(7);
        File.WriteAllText(Accounts, File.ReadAllText(Accounts), Encoding.GetEncoding(encoding));
        using (new Ledger(bank = new Bank(5), Accounts)) Assert.Equal(77, bank[7]);
    }

    /// No table lets in who has less than nothing.
    [Fact]
    public void Who_was_in_debt_has_nothing()
    {
        var bank = new Bank(-50);
        using (new Ledger(bank, Accounts)) bank.Of(7);
        using (new Ledger(bank = new Bank(5), Accounts)) Assert.Equal(0, bank[7]);
    }

    [Fact]
    public void Accounts_that_can_not_be_read_are_put_aside_too()
    {
        if (OperatingSystem.IsWindows()) return;                        // there it stays where it is as long as somebody holds it
        Directory.CreateDirectory(Path.GetDirectoryName(Accounts)!);
        File.WriteAllText(Accounts, "{}");
        var bank = new Bank(77);
        using (new FileStream(Accounts, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
        using (new Ledger(bank, Accounts)) Assert.Equal(77, bank[7]);
        Assert.Contains("77", File.ReadAllText(Accounts), StringComparison.Ordinal);
        Assert.Single(Directory.GetFiles(Path.GetDirectoryName(Accounts)!, "*.damaged"));
    }

    [Fact]
    public void Of_two_who_would_undo_each_other_s_accounts_the_second_is_refused()
    {
        using (new Ledger(new Bank(), Accounts)) Assert.Throws<Ledger.TakenException>(() => new Ledger(new Bank(), Accounts));
        new Ledger(new Bank(), Accounts).Dispose();
    }

    /// The timer writes whenever it likes.
    [Fact]
    public void Newcomers_may_arrive_while_the_accounts_are_written()
    {
        var bank = new Bank();
        using var ledger = new Ledger(bank, Accounts);
        var arrive = Task.Run(() => { for (int user = 0; user < 20_000; user++) bank.Of(user); });
        while (!arrive.IsCompleted) Assert.NotNull(bank.Accounts);
        arrive.Wait();
        Assert.Equal(20_000, bank.Accounts.Count);
    }

    /// Servers that are killed ask nobody to leave the table.
    [Fact]
    public void What_somebody_has_torn_out_of_monsters_that_still_live_is_kept_with_his_gold()
    {
        const int Gold = 1_000_000, User = 42;
        var bank = new Bank(Gold);
        using var world = new TestWorld();
        using var server = new GameServer(new Rules { Bank = bank, Crowd = 0, Hits = 10 });
        var line = new System.Net.Sockets.TcpClient("127.0.0.1", server.Battle.Port);
        void Send(int type, params List<object> records)
        {
            byte[] body = XConvert.Join(records)!;
            body[0] = (byte)type;
            line.GetStream().Write(FrameServer.Client.Frame(body));
        }
        Send(1, new UdpLoginReqDef { iUserID = User, szUserToken = "token" });
        Send(98, new SelectSeatReq { cPos = 1, cSelectSeat = 1 });
        uint monster = (uint)server.Battle.Spawn(3001);
        for (ushort shot = 1; shot <= 5; shot++)
        {
            Send(5, new UdpShotReqDef { cPosAndShotPos = 17, cShotID = shot, cShotLevel = 1, usBetValue = 100 });
            Send(6, new UdpShotNetReqDef { cFishNum = 1, cPos = 1, cShotID = shot }, new UdpShotDeadFishInfoDef { sFishType = 3001, iFishMainID = monster });
        }
        Assert.True(SpinWait.SpinUntil(() => bank[User] == Gold - 500, 30_000));
        long kept = 0;
        Assert.True(SpinWait.SpinUntil(() => (kept = bank.Accounts[User].Gold) > Gold - 500, 30_000));
        line.Dispose();
        Assert.True(SpinWait.SpinUntil(() => bank[User] == kept, 30_000), $"{kept} were kept, {bank[User]} he has");
    }
}
