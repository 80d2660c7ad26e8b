namespace Tests;

public class AccountTests
{
    static AccountDBManager Accounts(TestWorld world)
    {
        GlobalObject.DestroyInstance();
        GlobalObject.Initialize();
        return AccountDBManager.Need();
    }

    static void LogIn(TestWorld world, string name, string password, int unixSeconds)
    {
        world.Clock.SetWall(DateTime.UnixEpoch.AddSeconds(unixSeconds));
        AccountDBManager.Need().DirectRecordTempInfoToCurAccount(name, password);
        AccountDBManager.Need().OnLoginSuccess();
    }

    [Fact]
    public void Accounts_come_back_newest_first_behind_the_pass_account()
    {
        using var world = new TestWorld();
        Assert.Empty(Accounts(world).GetAccountList());
        LogIn(world, "a", "1", 100);
        LogIn(world, "b", "2", 300);
        LogIn(world, "c", "3", 200);
        LogIn(world, "皮博通行证", "4", 50);
        LogIn(world, "c;d", "5", 400);
        var accounts = Accounts(world);
        Assert.Equal(["皮博通行证", "b", "c", "a"], accounts.GetAccountList());
        Assert.Equal(("2", "c;d"), (accounts.GetAccountDB("b")!.login.accountPwd, accounts.curAccountDB!.login.accountName));
    }

    [Fact]
    public void Who_fails_to_log_in_keeps_the_password_that_was_right()
    {
        using var world = new TestWorld();
        Accounts(world);
        LogIn(world, "a", "right", 100);
        AccountDBManager.Need().SavePppyOrderListToCurAccount("order");
        AccountDBManager.Need().DirectRecordTempInfoToCurAccount("a", "wrong");
        var known = Accounts(world).GetAccountDB("a")!.login;
        Assert.Equal(("right", "order"), (known.accountPwd, known.pppyOrderList));
        known.accountPwd = "";                          // a script forgets it
        Assert.Equal("", Accounts(world).GetAccountDB("a")!.login.accountPwd);
    }

    [Fact]
    public void No_password_lies_on_the_disk_and_a_plain_one_is_read_and_sealed()
    {
        using var world = new TestWorld();
        Accounts(world);
        LogIn(world, "a", "very secret", 100);
        Preferences.User.Flush();
        foreach (string file in Directory.GetFiles(Folders.Persistent, "*", SearchOption.AllDirectories))
            Assert.DoesNotContain("very secret", File.ReadAllText(file));
        Preferences.User.SetString("a-login:accountPwd", "from before");
        Preferences.User.SetString("QUMOAccountNameList", "a;");
        AccountDBManager.Need().DeleteAccount("a");
        Assert.False(Preferences.User.Has("a-login:accountPwd"));
        Preferences.User.SetString("a-login:accountPwd", "from before");
        EngineObject.DestroyNow(AccountDBManager.Get());
        Preferences.User.SetString("QUMOAccountNameList", "a;");
        Assert.Equal("from before", AccountDBManager.Need().GetAccountDB("a")!.login.accountPwd);
        LogIn(world, "b", "", 200);
        Assert.Equal("from before", ProtectedText.Read(Preferences.User.GetString("a-login:accountPwd")));
        Assert.True(ProtectedText.IsProtected(Preferences.User.GetString("a-login:accountPwd")));
    }

    /// Two play on one machine, each in a window of his own; both accounts are remembered there.
    [Fact]
    public void A_client_that_closes_leaves_the_others_account_as_it_is()
    {
        using var world = new TestWorld();
        string path = Path.Combine(Folders.Persistent, "preferences.json");
        Accounts(world);
        LogIn(world, "b", "old", 100);
        LogIn(world, "a", "old", 200);
        Preferences.User.Flush();
        using (var other = new Preferences(path))
        {
            other.SetString("b-login:pppyOrderList", "order");
            other.SetString("b-login:accountPwd", ProtectedText.Protect("new"));
            other.Flush();
        }
        GlobalObject.DestroyInstance();
        Preferences.User.Flush();
        using var stored = new Preferences(path);
        Assert.Equal(("order", "new"), (stored.GetString("b-login:pppyOrderList"), ProtectedText.Read(stored.GetString("b-login:accountPwd"))));
    }
}
