using System.Globalization;
using Peers;

namespace Tests;

/// The bridges to a channel's SDK, held against a host that writes down what it is asked.
public class ChannelTests
{
    internal sealed class Host : INativeHost
    {
        public bool isReady = true;
        /// Calls that throw, as a pattern.
        public string? breaksAt;
        public readonly List<string> calls = [];
        public readonly Dictionary<string, object?> answers = new()
        {
            ["getTessaraSDKChannelId"] = 21, ["getTessaraSDKMediaId"] = 5, ["getTessaraSDKAppId"] = "a&b", ["getTessaraSDKApcId"] = 9,
            ["_TessaraGetChannelId"] = "21", ["_TessaraGetAppId"] = "a&b", ["_TessaraGetApcId"] = "9",
        };

        public object? Call(string method, object?[] arguments)
        {
            if (method is "isTessaraSDKInitiated" or "_IsSDKInitiated") return isReady;
            calls.Add($"{method}({string.Join(", ", arguments.Select(Shown))})");
            if (breaksAt != null && System.Text.RegularExpressions.Regex.IsMatch(calls[^1], breaksAt)) throw new InvalidOperationException("no window");
            return answers.GetValueOrDefault(method);
        }

        static string Shown(object? argument) => argument switch { null => "null", string text => $"'{text}'", _ => Convert.ToString(argument, CultureInfo.InvariantCulture)! };

        /// A bridge to it, as the client makes one.
        public static (Host, SdkApiBase) Join(RunningPlatform platform = RunningPlatform.Android)
        {
            var host = new Host();
            Device.Platform = platform;
            NativeClasses.Register(platform == RunningPlatform.IPhone ? "IOSUtil" : "com.norvak.dorv.MainActivity", host);
            BuiltIn.Put("sdk", "Tessara");
            AppSetting.sdk = "";
            AppSetting.mClientSetting = new ConfigClientSetting { agentID = 7 };
            if (!GlobalObject.CheckInstance()) GlobalObject.Initialize();
            return (host, RPG_SdkManager.Need().GetSDK()!);
        }
    }

    /// When an operation reaches the host: always, or once it is ready, with or without a line in the log.
    enum May { Always, Silent, Logged }

    static readonly (Action<TessaraSDK> Do, May When, string Call)[] operations =
    [
        (sdk => sdk.InstallApk("u"), May.Always, "InstallApk('u')"),
        (sdk => sdk.DwnloadApk("u"), May.Always, "DownLoadApk('u')"),
        (sdk => sdk.IsAgreementPassedOnSDKSide(), May.Always, "isPrivacyAgreedInInitialPage()"),
        (sdk => sdk.GetSecondaryChannelId(), May.Always, "getTessaraSDKSecondaryChannelId()"),
        (sdk => sdk.GetSubChannelId(), May.Always, "getTessaraSDKSubChannelId()"),
        (sdk => sdk.GetMac(), May.Always, "getTessaraSDKMac()"),
        (sdk => sdk.GetScreenResolution(), May.Always, "getTessaraSDKScreenResolution()"),
        (sdk => sdk.GetNetInfo(), May.Always, "getTessaraSDKNetInfo()"),
        (sdk => sdk.CancelVerifyIdCheck(), May.Always, "doTessaraSdkCancelVerifyIdCheck()"),
        (sdk => sdk.ManuallyCallVerifyIdCheck(), May.Always, "doTessaraSdkVerifyIdentity()"),
        (sdk => sdk.Login(), May.Silent, "doTessaraSDKLogin()"),
        (sdk => sdk.TryLogin(null), May.Silent, "doTessaraSDKLogin()"),
        (sdk => sdk.Logout(), May.Silent, "doTessaraSDKLogout()"),
        (sdk => sdk.LogOffAccount(), May.Logged, "doTessaraSDKLogout()"),
        (sdk => sdk.DeleteAccount(), May.Always, "deleteTessaraSDKAccount()"),
        (sdk => sdk.ExitGame(), May.Silent, "doExitGame()"),
        (sdk => sdk.SetSDKFloatActive(true), May.Always, "setTessaraSDKFloatView()"),
        (sdk => sdk.SetSDKFloatActive(false), May.Always, "setTessaraSDKFloatHide()"),
        (sdk => sdk.OpenSDKPersonalCenter(), May.Silent, "openTessaraSDKPersonalCenter()"),
        (sdk => sdk.OpenWebUrl("u"), May.Always, "openTessaraSDKWebView('u')"),
        (sdk => sdk.ReportGameStart(), May.Logged, "doTessaraSDKReportGameStart()"),
        (sdk => sdk.ReportGameEnd(), May.Logged, "doTessaraSDKReportGameEnd()"),
        (sdk => sdk.ReportGameExit(), May.Logged, "doTessaraSDKReportGameExit()"),
        (sdk => sdk.ReportGameShowStart(), May.Logged, "doTessaraSDKReportGameShowStart()"),
        (sdk => sdk.ReportGameLoadStart(), May.Logged, "doTessaraSDKReportGameLoadStart()"),
        (sdk => sdk.ReportGameLoadEnd(), May.Logged, "doTessaraSDKReportGameLoadEnd()"),
        (sdk => sdk.ReportCreateRole("r", "n", 3, "s", "sn", "st", 1L << 40, 4), May.Logged, "doTessaraSDKReportCreateRole('r', 'n', '3', 's', 'sn', 'st', '1099511627776', '4')"),
        (sdk => sdk.ReportRoleLogin("r", "n", 3, "s", "sn", "st", 5, 4), May.Logged, "doTessaraSDKReportRoleLogin('r', 'n', '3', 's', 'sn', 'st', '5', '4')"),
        (sdk => sdk.ReportRoleLogout("r", "n", 3, "s", "sn", "st", 5, 4), May.Logged, "doTessaraSDKReportRoleLogout('r', 'n', '3', 's', 'sn', 'st', '5', '4')"),
        (sdk => sdk.ReportRoleSet("r", "n", 3, "s", "sn", "st", 5, 4), May.Logged, "doTessaraSDKReportRoleSet('r', 'n', '3', 's', 'sn', 'st', '5', '4')"),
        (sdk => sdk.ReportEventCustom("e"), May.Logged, "doTessaraSDKReportEventCustom('e')"),
        (sdk => sdk.ReportEventCustomEventWithExtraInfo("e", "{}"), May.Logged, "doTessaraSDKReportEventCustomWithExtraInfo('e', '{}')"),
        (sdk => sdk.ReportEventUserSet("{}"), May.Logged, "doTessaraSDKReportEventUserSet('{}')"),
        (sdk => sdk.SetSuperProperties("{}"), May.Logged, "doTessaraSDKSetSuperProperties('{}')"),
        (sdk => sdk.UpdateSuperProperties("{}"), May.Logged, "doTessaraSDKUpdateSuperProperties('{}')"),
        (sdk => sdk.GetSuperProperties(), May.Silent, "getTessaraSDKUpdateSuperProperties()"),
        (sdk => sdk.UnsetSuperProperties("k"), May.Logged, "doTessaraSDKUnsetSuperProperties('k')"),
        (sdk => sdk.ClearSuperProperties(), May.Logged, "doTessaraSDKClearSuperProperties()"),
        (sdk => sdk.ReportSDKUserRegister(8, "o"), May.Logged, "doTessaraSDKReportSDKUserRegister('8', 'o')"),
        (sdk => sdk.ReportSDKUserLogin(8, "o"), May.Logged, "doTessaraSDKReportSDKUserLogin('8', 'o')"),
        (sdk => sdk.ReportSDKUserPppySuccess("no", "p", "pn", 600, "w"), May.Logged, "doTessaraSDKReportSDKUserInfullSuccess('no', 'p', 'pn', '600', 'w')"),
        (sdk => sdk.ReportGameUserRegister(8, "n", 2), May.Logged, "doTessaraSDKReportGameUserRegister('8', 'n', '2')"),
        (sdk => sdk.ReportGameUserLogin(8, "n", 2, true, false, 30), May.Logged, "doTessaraSDKReportGameUserLogin('8', 'n', '2', 'True', 'False', '30')"),
        (sdk => sdk.ReportGameUserLogout(), May.Logged, "doTessaraSDKReportGameUserLogout()"),
        (sdk => sdk.ReportGameUserBindMobile("1"), May.Logged, "doTessaraSDKReportGameUserBindMobile('1')"),
        (sdk => sdk.ReportGameUserIdentity("1"), May.Logged, "doTessaraSDKReportGameUserIdentity('1')"),
        (sdk => sdk.ReportGameUserPppyRequest("no", "p", "pn", 1, 2, 3, 4), May.Logged, "doTessaraSDKReportInfullRequest('no', 'p', 'pn', '1', '2', '3', '4')"),
        (sdk => sdk.ReportGameUserPppyCancel("no", "p", "pn", 1, 2, 3, 4), May.Logged, "doTessaraSDKReportInfullCancel('no', 'p', 'pn', '1', '2', '3', '4')"),
        (sdk => sdk.ReportGameUserPppySuccess("no", "p", "pn", 1, 2, 3, "w", 4), May.Logged, "doTessaraSDKReportInfullSuccess('no', 'p', 'pn', '1', '2', '3', 'w', '4')"),
        (sdk => sdk.ShareWord(true, "t"), May.Logged, "shareWord(True, 't')"),
        (sdk => sdk.ShareImg(false, "i"), May.Logged, "shareImg(False, 'i')"),
        (sdk => sdk.ShareImgText(true, "i", "t"), May.Logged, "shareImgText(True, 'i', 't')"),
        (sdk => sdk.ShareUrl("t", "u", "i", "c"), May.Logged, "shareUrl('t', 'u', 'i', 'c')"),
        (sdk => sdk.CpUserPay("no", 600, "p", "pn", "t", null, null, "n", "r", null, 1, "0"), May.Always,
            "doTessaraSDKCpUserPay('no', 600, 'p', 'pn', 't', null, null, 'n', 'r', null, 1, '0')"),
        (sdk => sdk.GameUserPppy("no", 600, "p", "pn", "t", null, null, "n", "r", null, 1, 8, 0, 1, 1, "0"), May.Always,
            "doTessaraSDKGameUserPay('no', 600, 'p', 'pn', 't', null, null, 'n', 'r', null, 1, 8, 0, 1, 1, '0')"),
    ];

    [Fact]
    public void Each_operation_is_one_call_to_the_host_and_most_wait_until_it_is_ready()
    {
        using var world = new TestWorld();
        var (host, sdk) = Host.Join();
        foreach (bool isReady in new[] { true, false })
            foreach (var (act, when, call) in operations)
            {
                host.isReady = isReady;
                host.calls.Clear();
                world.ForgetLog();
                act((TessaraSDK)sdk);
                Assert.Equal(isReady || when == May.Always ? call : "", string.Join(" ", host.calls));
                Assert.Equal(!isReady && when == May.Logged ? ["TessaraSdk isn't initialized."] : [], world.LogEntries.Select(e => e.Message));
            }
    }

    [Fact]
    public void The_sdk_is_started_once_and_its_facts_are_cut_to_what_servers_take()
    {
        using var world = new TestWorld();
        BuiltIn.Put("sdkDebugMode", "3");
        var (host, sdk) = Host.Join();
        host.isReady = false;
        sdk.Init();
        sdk.RequestPermission();
        host.isReady = true;
        sdk.Init();
        Assert.Equal(["initSdkWithoutPrivacy(3, 1, 0)", "onConfirmPrivacy(3, 1, 0)"], host.calls);

        host.answers["getTessaraSDKOsVersion"] = "Android 19.5.1";
        host.answers["getTessaraSDKPhoneName"] = new string('x', 50);
        Assert.Equal(("Android", "Android 19", new string('x', 40)), (sdk.GetOsName(), sdk.GetOsVersion(), sdk.GetPhoneName()));
        host.answers.Clear();
        Assert.Equal(("0", "", "", 0), (sdk.GetChannelId(), sdk.GetOsVersion(), sdk.GetSdkAppId(), sdk.GetMediaId()));
        Assert.Empty(world.Complaints);
        (host.answers["getTessaraSDKApcId"], host.breaksAt) = (9, "Apc");
        Assert.Equal("", ((TessaraSDK)sdk).GetApcId());
        host.breaksAt = null;
        Assert.Equal("9", ((TessaraSDK)sdk).GetApcId());
    }

    [Fact]
    public void Without_a_host_nobody_waits_for_the_sdk()
    {
        using var world = new TestWorld();
        BuiltIn.Put("sdk", "Tessara");
        GlobalObject.Initialize();
        Assert.Null(RPG_SdkManager.Need().GetSDK());
        Assert.Null(RPG_SdkManager.Need().GetSDK());
        Assert.Single(world.Complaints);
    }

    const string Account = """{"userName":"u","openId":"hunter","regType":1,"channelId":21,"identityType":0,"age":30,"allowonlineMinute":60,"channelUserInfo":{"channelUserId":"pw"}}""";

    /// The client at its login, with a channel and the web service.
    static RealGame AtLogin(WebServer web, out Host host, RunningPlatform platform = RunningPlatform.Android)
    {
        var game = new RealGame(web: web.Url);
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        (host, _) = Host.Join(platform);
        CenterServerManage.m_urlWebUrl = web.Url;
        game.World.ForgetLog();
        return game;
    }

    static void Tell(string text, string separator = "@") =>
        NativeClasses.Send("GlobalObject", separator == "@" ? "OnReceivedFromAndroid" : "OnReceivedFromIOS", text.Replace("@", separator));

    [Theory]
    [InlineData(RunningPlatform.Android, "@", "&mediaId=5")]
    [InlineData(RunningPlatform.IPhone, "|", "")]
    public void The_channels_code_becomes_a_login_like_any_other_and_stands_in_no_log(RunningPlatform platform, string separator, string media)
    {
        using var web = new WebServer();
        web.Instead["queryAccount"] = (200, Account);
        using var game = AtLogin(web, out _, platform);
        Tell("onTessaraSDKLoginResult@success", separator);                          // neither of these is the answer
        Tell("onTessaraSDKLoginResult@success@secret@x", separator);
        Tell("onTessaraSDKLoginResult@cancelled@secret", separator);
        Tell("onTessaraSDKLoginResult@success@sec+ret&x=1", separator);
        game.Until(() => game.Shows("LobbyPanel"), "the lobby");

        Assert.Equal($"sdk/queryAccount.do?code=sec%2Bret%26x%3D1&agentId={Util.GetAgentId()}&channelId=21{media}&appId=a%26b", web.Requests.Single(r => r.StartsWith("sdk/", StringComparison.Ordinal)));
        var login = web.GameRequests.Single(r => r.Type == 4);
        string Text(int at, int size) => System.Text.Encoding.UTF8.GetString(login.Record, at, size).TrimEnd('\0');
        Assert.Equal((4, "hunter", "pw", ""), (BitConverter.ToInt32(login.Record), Text(4, 20), Text(24, 32), login.Token));
        Assert.Equal((1, "hunter"), (ZERER_GlobalData.m_iSdkLogin, ZERER_GlobalData.m_iSdkLoginOpenId));
        Assert.DoesNotContain(game.World.LogEntries, e => e.Message.Contains("ret", StringComparison.Ordinal) && e.Message.Contains("sec", StringComparison.Ordinal));
    }

    [Theory]
    [InlineData("\"openId\":\"hunter\"", "\"openId\":\"12345678901234567890x\"", "渠道账号过长")]
    [InlineData("\"openId\":\"hunter\"", "\"openId\":\"我的名字有七个字\"", "渠道账号过长")]
    [InlineData("\"age\":30,", "", null)]
    [InlineData("\"age\":30", "\"age\":\"30\"", null)]
    [InlineData("\"openId\":\"hunter\"", "\"openId\":null", null)]
    [InlineData("{", "", null)]
    public void An_account_that_is_not_whole_or_would_be_cut_logs_nobody_in(string part, string instead, string? says)
    {
        using var web = new WebServer();
        web.Instead["queryAccount"] = (200, Account.Replace(part, instead));
        using var game = AtLogin(web, out _);
        Tell("onTessaraSDKLoginResult@success@code");
        game.World.Until(() => game.World.Complaints.Any(), "the refusal");
        game.World.Run(.5);
        Assert.DoesNotContain(web.GameRequests, r => r.Type == 4);
        Assert.Equal(0, ZERER_GlobalData.m_iSdkLogin);
        Assert.Equal(says != null, game.Shows("UIAlertWindow"));
        if (says != null) Assert.StartsWith(says, (string)RealGame.Ask("Windows.Get(UIAlertWindow).m_comps.Content.text")!);
    }

    [Fact]
    public void A_probe_hears_of_the_account_and_logs_nobody_in_unless_a_login_follows()
    {
        using var web = new WebServer();
        using var world = new TestWorld();
        world.BareScene();
        var (_, bridge) = Host.Join();
        var sdk = (TessaraSDK)bridge;
        CenterServerManage.m_urlWebUrl = web.Url;
        var heard = new List<string?>();
        void Probe(int status, string reply)
        {
            web.Instead["queryAccount"] = (status, reply);
            sdk.TryLogin(account => heard.Add(account?.openId));
            Tell("onTessaraSDKLoginResult@success@code");
        }

        Probe(200, Account);
        world.Until(() => heard.Count == 1, "the account");
        Probe(500, "");
        world.Until(() => heard.Count == 2, "that there is none");
        Assert.Equal(["hunter", null], heard);
        Assert.Equal(0, ZERER_GlobalData.m_iSdkLogin);

        web.Instead["queryAccount"] = (200, Account);
        sdk.TryLogin(account => heard.Add("too late"));
        sdk.Login();
        Tell("onTessaraSDKLoginResult@success@code");
        world.Until(() => ZERER_GlobalData.m_iSdkLogin == 1, "the login");
        Assert.Equal(2, heard.Count);
    }

    [Fact]
    public void A_logout_tells_how_long_he_played_and_leads_to_the_login()
    {
        using var web = new WebServer();
        web.Instead["queryAccount"] = (200, Account);
        using var game = AtLogin(web, out var host);
        Tell("onTessaraSDKLoginResult@success@code");
        game.Until(() => game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible(), "the lobby");
        string since = "QUMOLastLoginUtc_" + ZERER_GlobalData.m_iUserId;
        Assert.NotEqual("", PlayerPrefsUtil.GetPersistentString(since));
        PlayerPrefsUtil.SetPersistentString(since, (new DateTimeOffset(Time.UtcNow).ToUnixTimeMilliseconds() - 90_500).ToString(CultureInfo.InvariantCulture));

        game.Tap("LobbyPanel", "Back");
        Assert.Equal("doTessaraSDKLogout()", host.calls[^1]);
        Tell("onTessaraSDKLogoutResult@failed");
        Assert.Equal(1, ZERER_GlobalData.m_iSdkLogin);
        Tell("onTessaraSDKLogoutResult@success");
        Assert.Equal("""doTessaraSDKReportEventUserSet('{"custom_user_total_session_time":90}')""", host.calls[^1]);
        game.Until(() => game.Shows("LoginPanel"), "the login");
        Assert.Equal(0, ZERER_GlobalData.m_iSdkLogin);
    }

    /// Newer packages lead him from his table through the login and back, without a click. He is still who he was, also where his
    /// channel knows him, and no name was ever typed.
    [Theory, InlineData(false), InlineData(true)]
    public void Who_comes_back_with_newer_packages_is_the_same_player(bool byChannel)
    {
        using var web = new WebServer { Reply = new Bank(50_000).Answer };
        using var game = AtLogin(web, out var host);
        if (byChannel) Tell("onTessaraSDKLoginResult@success@code");
        else
        {
            game.World.Run(1);
            LuaManager.Need().LuaEnv.Run("Windows.Get(LoginPanel).m_comps.Account.text = '阿海'", "test");
            game.Tap("LoginPanel", "Enter");
        }
        game.Until(InLobby, "the lobby");
        var before = (ZERER_GlobalData.m_iUserId, ZERER_GlobalData.nickname);
        AppSetting.autoLogin = true;
        ResLoader.LoadLogin();
        game.Until(() => !game.Shows("LobbyPanel"), "the way");
        game.Until(() =>
        {
            if (host.calls.Remove("doTessaraSDKLogin()")) Tell("onTessaraSDKLoginResult@success@code");
            return InLobby();
        }, "the lobby again");
        Assert.Equal(before, (ZERER_GlobalData.m_iUserId, ZERER_GlobalData.nickname));

        bool InLobby() => game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible();
    }

    [Theory]
    [InlineData("success@well@done", "well@done", 1), InlineData("unsupported@no", "认证成功", 1), InlineData("failed@no", "no", 0), InlineData("else@no", null, 0)]
    public void An_identity_check_is_answered_to_the_player_and_to_the_form(string answer, string? says, int told)
    {
        using var world = new ScriptWorld(
            ("LuaGlobalFunc", "class 'LuaGlobalFunc' function LuaGlobalFunc:CSharpShowMessage(m) Says = m.strContent .. ' ' .. m.fShowTime end"),
            ("UILoginVerifyIdCheckWindow", "class 'UILoginVerifyIdCheckWindow' function UILoginVerifyIdCheckWindow:OnVerifyIdSuccess() Told = (Told or 0) + 1 end"));
        world.BareScene();
        PanelWorld.BuildInterface();
        if (!UIManager.CheckInstance()) new GameObject("UIManager").AddComponent<UIManager>();
        var form = new GameObject("form", UIManager.ANCHOR, new RectTransform()).AddComponent<UIBasePanel>();
        form.windowName = "UILoginVerifyIdCheckWindow";
        form.BindingLua(world.Lua.NewLuaTable(form.windowName));
        form.ShowInstant();
        Host.Join();
        Tell("onTessaraSdkVerifyIdentityResult@" + answer);
        Assert.Equal(says is null ? null : says + " 5.0", world.Eval("Says"));
        Assert.Equal(told, Convert.ToInt32(world.Eval("Told or 0"), CultureInfo.InvariantCulture));
    }

    [Fact]
    public void Orders_of_an_earlier_run_reach_the_scripts_once_these_are_there()
    {
        using var world = new ScriptWorld(("LuaGlobalFunc", "class 'LuaGlobalFunc' function LuaGlobalFunc:OnReplaceOrder(order) Orders = (Orders or '') .. order .. ' ' end"));
        var (_, sdk) = Host.Join();
        Tell("onReplaceOrder@71");
        Tell("onReplaceOrder@72");
        Tell("onReplaceOrder");
        Assert.Equal("72", sdk.replaceOrderNo);
        world.Run(2.9);
        Assert.Null(world.Eval("Orders"));
        world.Run(.2);
        Assert.Equal("71 72 ", world.Eval("Orders"));
    }
}
