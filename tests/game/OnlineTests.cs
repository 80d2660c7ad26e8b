using Peers;

namespace Tests;

public class OnlineTests
{
    [Fact]
    public void Who_gives_no_name_has_an_account_of_his_own_and_finds_it_again()
    {
        string[] homes = [.. Enumerable.Range(0, 2).Select(_ => Directory.CreateTempSubdirectory("user").FullName)];
        using var web = new WebServer();
        int[] users = [.. new[] { 0, 0, 1 }.Select(home =>
        {
            using var game = new RealGame(.05, user: homes[home], web: web.Url);
            FirstRunTests.LogIn(game);
            Assert.Equal("", game.Errors);
            return ZERER_GlobalData.m_iUserId;
        })];
        Assert.Equal((users[0], false), (users[1], users[2] == users[0]));
        foreach (string home in homes) Directory.Delete(home, recursive: true);
    }

    [Fact]
    public void With_an_empty_cache_everything_comes_from_the_content_server_once()
    {
        string user = Directory.CreateTempSubdirectory("user").FullName;
        using var server = new ContentServer(RealGame.Served);
        Walk();
        Assert.Contains(server.Requests, path => path.Contains("lua_md5_"));

        server.Requests.Clear();
        Walk();
        Assert.All(server.Requests, path => Assert.True(path.EndsWith("FileSystemMd5.dorv") || path.EndsWith("/version.dorv"), path));
        Directory.Delete(user, recursive: true);

        void Walk()
        {
            using var game = new RealGame(server: server.Url, user: user);
            FirstRunTests.LogIn(game);
            Assert.Equal("", game.Errors);
        }
    }

    [Fact]
    public void A_loading_screen_tells_of_a_lost_network_and_goes_on_when_it_is_back()
    {
        using var server = new ContentServer(RealGame.Served);
        // The rest may come while he reads the login panel.
        server.Fail(FirstOnlineStartTests.PathOf("lobby/zerer_lobby"), Fault.Refuse);
        using var game = new RealGame(.05, server.Url);
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        server.Fail("", Fault.Refuse);
        var fetch = new AssetListDwnloader();
        fetch.PreloadAsset("ZERER_Lobby_zerin");
        Assert.NotEmpty(fetch.mABCacheInfoList);
        fetch.DwnloadStart();
        game.Until(() => ((IWait)fetch).KeepWaiting && ZERER_UICommonMsgWindow.CheckIsActive(), "the message");
        Assert.True(fetch.isNetworkLost);
        server.Heal();
        // The last bytes may be there a moment before their request is over.
        game.Until(() => !((IWait)fetch).KeepWaiting && fetch.mABCacheInfoList.All(info => info.IsABExistInDisk()), "the packages");
        game.Until(() => !ZERER_UICommonMsgWindow.CheckIsActive(), "the message to go");
    }

    [Fact]
    public void No_loading_ends_without_a_word()
    {
        using var server = new ContentServer(RealGame.Served);
        // The rest may come while he reads the login panel.
        server.Fail(FirstOnlineStartTests.PathOf("lobby/zerer_lobby"), Fault.Refuse);
        using var game = new RealGame(.05, server.Url);
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        ResLoader.LoadLobby();
        game.Until(() => UILoadingWindow.Need().IsVisible(), "the curtain");
        game.World.Run(40);
        Assert.True(UILoadingWindow.Need().IsVisible() || UICommonMsgWindow.CheckIsActive());
        server.Heal();
        game.Until(() =>
        {
            if (UICommonMsgWindow.CheckIsActive())                  // it was given up, and he tries again
            {
                UICommonMsgWindow.GetInstance()!.OnOK();
                ResLoader.LoadLobby();
            }
            return game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible();
        }, "the lobby");

        ResLoader.loadingSceneName = "nowhere";
        UILoadingWindow.Need().ShowInstant();
        game.World.Run(31);
        Assert.False(UILoadingWindow.Need().IsVisible());
        Assert.True(UICommonMsgWindow.CheckIsActive());
    }

    [Theory]
    [InlineData(true, 8_000_000, 300)]
    [InlineData(false, 0, 0)]           // nobody there: the game goes on by itself
    public void The_login_goes_through_the_web_service_where_there_is_one(bool online, long gold, int gems)
    {
        using var web = new WebServer();
        using var game = new RealGame(web: online ? web.Url : "http://127.0.0.1:9/");
        void Run(string lua) => LuaManager.Need().LuaEnv.Run(lua, "test");
        bool Shown(string panel) => LuaManager.Get() is { } lua && LevelStartor.CheckInstance() && lua.LuaEnv.Load($"return Windows.IsShown({panel})", "test").CallWith() is true;

        game.Until(() => Shown("LoginPanel"), "the login panel");
        if (online)
        {
            web.Reply = _ => [255, .. "密码错误"u8];
            Run("Windows.Get(LoginPanel):OnEnter()");
            game.Until(() => Shown("UITipWindow"), "the refusal");
            Assert.True(Shown("LoginPanel"));
            web.Reply = WebServer.Welcome;
        }
        Run("Windows.Get(LoginPanel).m_comps.Account.text = ' 阿海 ' Windows.Get(LoginPanel):OnEnter()");
        game.Until(() => Shown("LobbyPanel"), "the lobby");
        game.Until(() => GDUtil.myPlayerNode!.m_iCurGoldNum == gold, "his gold");
        game.World.Run(1);
        Assert.Equal(("阿海", gems), (ZERER_GlobalData.nickname, GDUtil.myPlayerNode!.m_iIntegral));
        Assert.Equal("", game.Errors);
    }

    /// Four impatient clicks and the return key are one login. Its answer holds the id 255, the byte that marks errors at the
    /// beginning, and nobody on the way learns the password.
    [Fact]
    public void A_slow_login_shows_that_it_runs_and_asks_once()
    {
        using var clicked = new ManualResetEventSlim();
        using var web = new WebServer();
        web.Reply = request =>
        {
            if (request.Type != 4) return [];
            clicked.Wait(TimeSpan.FromMinutes(1));
            return [0, 255, 0, 0, 0, .. "token\0王老渔夫\0"u8];
        };
        using var game = new RealGame(web: web.Url);
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        game.World.Run(1);
        var comps = (LuaTable)LuaManager.Need().LuaEnv.Load("return Windows.Get(LoginPanel).m_comps", "test").CallWith()!;
        comps.Get<InputField>("Account")!.text = "王老渔夫王老渔夫";
        comps.Get<InputField>("Password")!.text = "sesame";
        for (int i = 0; i < 4; i++)
        {
            game.Tap("LoginPanel", "Enter");
            comps.Get<InputField>("Password")!.onSubmit.Invoke("sesame");
            game.World.Run(.05);
        }
        Assert.True(UICommonHttpMsgWaitWindow.CheckIsActive());
        clicked.Set();
        game.Until(() => game.Shows("LobbyPanel"), "the lobby");
        var login = Assert.Single(web.GameRequests, request => request.Type == 4);
        Assert.Equal("王老渔夫王老", TextAt(4, 20));
        Assert.Equal(Util.MD5Service(Util.MD5Service("sesame") + login.Token), TextAt(24, 32));
        Assert.Equal((255, "王老渔夫"), (ZERER_GlobalData.m_iUserId, ZERER_GlobalData.nickname));
        Assert.Equal("", game.Errors);

        string TextAt(int offset, int size) => System.Text.Encoding.UTF8.GetString(login.Record, offset, size).TrimEnd('\0');
    }

    /// What he claims is still his when the service is back, and so is his place on the pier.
    [Fact]
    public void Where_the_service_is_away_a_claim_says_so_once_and_can_be_tried_again()
    {
        var bank = new Bank(50_000);
        using var web = new WebServer();
        using var game = TableTests.Enter(bank, web);
        game.Tap("LobbyPanel", "Present");
        game.World.Run(1);
        web.Instead["handleRpgMsg"] = (503, "");
        int asked = web.Requests.Count;
        foreach (int tries in new[] { 3, 6 })
        {
            game.Tap("UIGreetingWindow", "Take");
            CampTests.HearThatNoAnswerCame(game);
            Assert.Equal(tries, web.Requests.Count - asked);
            Assert.False(UICommonMsgWindow.CheckIsActive());
        }
        web.Instead.Clear();
        game.Tap("UIGreetingWindow", "Take");
        game.Until(() => RealGame.Ask("Greeting.HasPresent()") is false, "his present");

        // From a hunt he comes back to his pier, and it knows him again as soon as it can.
        web.Instead["handleRpgMsg"] = (503, "");
        ResLoader.LoadLobby();
        game.Until(() => RealGame.Ask("ZERER_HttpMediator.hasTold") is false, "the way");
        CampTests.HearThatNoAnswerCame(game);
        Assert.Equal("-", Gold());
        Assert.Equal("-", RealGame.Ask("Windows.Show(UIShopWindow).m_comps.Purse.text"));
        game.Escape();

        // However long that takes, it is asked no more often: who waits for midnight leaves it to who asks already.
        Run("service, again, times = ZERER_HttpMediator, ZERER_HttpMediator.AskAgain, 0 function service.AskAgain() times = times + 1 end");
        game.World.Run(310);
        game.Until(() => Times() > 0, "the last refusal");
        game.World.Run(310);
        Assert.Equal(1, Times());
        Run("service.AskAgain = again again()");

        web.Instead.Clear();
        game.Until(() => Gold() == "50,000", "his gold");
        Assert.Equal("", game.Errors);

        static string? Gold() => RealGame.Ask("Windows.Get(LobbyPanel).m_comps.Gold.text") as string;
        static void Run(string lua) => LuaManager.Need().LuaEnv.Run(lua, "test");
        static int Times() => Convert.ToInt32(RealGame.Ask("times"));
    }

    /// Not even where the service can't tell what he owns himself. But who is told to log in again, since a room still holds him, finds it.
    [Fact]
    public void Who_logs_in_after_somebody_else_has_nothing_of_his()
    {
        using var web = new WebServer();
        using var game = new RealGame(.05, web: web.Url);
        Enter("a");
        ZERER_GlobalData.m_iServerID = 7;
        Enter("a");
        Assert.Equal(7, ZERER_GlobalData.m_iServerID);
        Enter("b");
        Assert.Equal(0, ZERER_GlobalData.m_iServerID);

        GDUtil.myPlayerNode!.AddProp(1001, 5, 0, 0);
        web.Instead["getUpdateInfo"] = (500, "");
        Enter("c");
        Assert.Equal(0, GDUtil.myPlayerNode!.GetPropNum(1001));

        void Enter(string name)
        {
            if (game.Shows("LobbyPanel")) ResLoader.LoadLogin();
            game.Until(() => game.Shows("LoginPanel"), "the login");
            LuaManager.Need().LuaEnv.Run($"ZERER_HttpMediator.Login('{name}', '', Client.ResLoader.LoadLobby)", "test");
            game.Until(() => game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible(), "the lobby");
        }
    }
}
