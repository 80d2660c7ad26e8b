using System.Diagnostics;
using Peers;

namespace Tests;

/// The first start of a client that has nothing but itself: every package comes from a content server, which fails.
public sealed class FirstOnlineStartTests
{
    /// Long enough for what silence costs (10 s), on a machine that has other things to do.
    const int Patience = 60;

    static readonly string[] wanted = ["FileSystemMd5", "FileSystem.", "bundles_md5", "lua_md5", "tables_md5", "login_md5", "common/bundles/window_md5", "common/sound_md5", "lobby_md5", "lobby/zerer_lobby_md5", "lobby/bundles/window_md5"];

    public static TheoryData<string, Fault> Each()
    {
        var each = new TheoryData<string, Fault>();
        var faults = new[] { Fault.Refuse, Fault.Truncate, Fault.AlterByte, Fault.HtmlPage, Fault.NotFound, Fault.Flood, Fault.Stall, Fault.Silence };
        for (int i = 0; i < wanted.Length; i++) each.Add(wanted[i], faults[i % faults.Length]);
        return each;
    }

    internal static string PathOf(string part) =>
        Directory.GetFiles(RealGame.Served, "*", SearchOption.AllDirectories).Select(file => Path.GetRelativePath(RealGame.Served, file).Replace('\\', '/'))
            .First(file => file.Contains((part.Contains('/') ? "" : part.StartsWith("File") ? "_" : "asset/") + part, StringComparison.Ordinal));

    [Theory, MemberData(nameof(Each))]
    public void Whichever_request_fails_once_the_player_reaches_the_lobby(string part, Fault fault)
    {
        using var server = new ContentServer(RealGame.Served);
        using var game = new RealGame(server: server.Url);
        server.Fail(PathOf(part), fault, 1);
        var longest = Play(game, () => game.Shows("LoginPanel"));
        game.World.Run(1);
        game.Tap("LoginPanel", "Enter");
        longest = Math.Max(longest, Play(game, () => game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible()));
        Assert.InRange(longest, 0, 5000);                       // it waits for no answer; a busy machine may take a second
    }

    [Theory]
    [InlineData("FileSystemMd5", Fault.NotFound)]
    [InlineData("tables_md5", Fault.AlterByte)]
    public void Where_it_fails_for_good_the_player_is_told_and_can_try_again(string part, Fault fault)
    {
        using var server = new ContentServer(RealGame.Served);
        using var game = new RealGame(server: server.Url);
        server.Fail(PathOf(part), fault);
        Play(game, () => UICommonNetMsgWindow.CheckInstance() && UICommonNetMsgWindow.Need().gameObject.ActiveSelf);
        Assert.False(game.Shows("LoginPanel"));
        server.Heal();
        UICommonNetMsgWindow.Need().OnOK();
        Play(game, () => game.Shows("LoginPanel"));
    }

    /// The loading window waits for what a hunt begins with. What came later would be a beach without light, and a hunter without a body.
    [Theory]
    [InlineData("")]
    [InlineData("Team")]
    [InlineData("Boss")]
    [InlineData("Hero")]
    public void The_first_hunt_begins_with_everything_that_is_seen(string trial)
    {
        using var server = new ContentServer(RealGame.Served);
        using var game = new RealGame(server: server.Url);
        if (trial != "") FirstRunTests.LogIn(game);
        Play(game, () => game.Shows(trial == "" ? "LoginPanel" : "LobbyPanel"));
        game.World.Run(1);
        server.Delay = .3;
        int before = game.World.LogEntries.Count;
        if (trial != "")
        {
            game.Tap("LobbyPanel", "Tasks");
            game.World.Run(1);
            game.Tap("UITrialWindow", trial);
        }
        else game.Tap("LoginPanel", "Guide");
        Play(game, () => GamePlayerManager.Get()?.GetSelfCharacter() != null && GameMonsterManager.Need().m_lisMonsters.Count > 0 && !UILoadingWindow.Need().IsVisible());
        Assert.DoesNotContain(game.World.LogEntries.Skip(before), entry => entry.Message.StartsWith("GetAsset failed", StringComparison.Ordinal) && !entry.Message.EndsWith("_wav", StringComparison.Ordinal));
    }

    /// Frames until it holds; gives the longest, in milliseconds.
    static long Play(RealGame game, Func<bool> holds)
    {
        long longest = 0, since = Environment.TickCount64;
        while (!holds())
        {
            Assert.True(Environment.TickCount64 - since < Patience * 1000, "it never came: " + game.Errors);
            var frame = Stopwatch.StartNew();
            game.World.Frame();
            longest = Math.Max(longest, frame.ElapsedMilliseconds);
            Thread.Sleep(5);
        }
        return longest;
    }
}
