/*
 * Tests the client's web side: signed game requests through HttpDispatcher, plain ones through
 * HttpUtil, and the older CSimpleHttp with its queue. Connect points the shared static settings at
 * a local WebServer and starts a centre whose dispatcher the test then uses. Replies reach the
 * Listener as messages, link news and errors as events, and both are awaited with TestWorld.
 * RawServer replaces WebServer where the exact bytes of an answer matter.
 */
using Peers;

namespace Tests;

public class HttpChannelTests
{
    /// <summary>
    /// The signing key, given to the server and the client alike in Connect; the two must match for
    /// a request to be understood.
    /// </summary>
    const string Salt = "eighteen letters!!";

    sealed class Listener : IGameLogicMediator
    {
        public readonly List<(int Type, byte[] Body)> Messages = [];
        public readonly List<(string Name, object? Content)> Events = [];
        public void HandleNetMsg(int iMsgType, byte[] pMsg, int iLen, string strSocketDispatcherKey) => Messages.Add((iMsgType, pMsg));
        public void HandleInsideMsg(string strMsgType, object? msgContent) => Events.Add((strMsgType, msgContent));
        public void UpdateFiftyMs() { }
        public void FixedUpdateFiftyMs() { }
        public void Dispose() { }
    }

    /// <summary>
    /// The url is only the address in the channel's settings. Requests go to server.Url, which is
    /// set through the static m_urlWebUrl before Init, as the link event in the first test shows.
    /// </summary>
    static HttpDispatcher Connect(WebServer server, Listener listener, string url = "http://192.168.0.1/")
    {
        server.Salt = HttpAesDecMD5.KEY = Salt;
        CenterServerManage.m_urlWebUrl = server.Url;
        var centre = new GameObject("http").AddComponent<SimpleMsgDispatchCenter>();
        centre.Init(new DispatcherInitInfo
        {
            m_type = DispathcerType.HTTP,
            m_dispatcherKey = "http",
            m_strURL = url,
            m_aesDec = new HttpAesDecMD5(),
            m_logicDataBale = new HttpLogicDataPackDefault(),
        });
        centre.AddMediator(listener);
        // The first argument is false here but true for the socket tests, so these tests start the
        // centre in another way.
        centre.StartAction(false, true);
        return (HttpDispatcher)centre.m_dispatcher!;
    }

    [Fact]
    public void A_signed_request_gets_its_reply()
    {
        using var world = new TestWorld();
        // Type 4 gets a plain reply; another type gets one beginning with 255, which the client
        // must turn into an error event that still names the type of the request.
        using var server = new WebServer { Reply = request => request.Type == 4 ? [1, 2, 3] : [255, 9] };
        var listener = new Listener();
        var channel = Connect(server, listener);
        world.Frame();
        Assert.Equal(("socketLinkSuccess", server.Url + "rpg/handleRpgMsg.do?hex="), listener.Events[0]);

        ZERER_GlobalData.m_iUserId = 42;
        ZERER_GlobalData.m_szUserToken = "令牌";
        Assert.Equal(196 + 100, channel.SendMsg(new GameNetProtocolHttp.AppLoginReqDef { szUserName = "me", szPwd = "secret" }, 4));
        world.Until(() => listener.Messages.Count == 1, "the reply");
        Assert.Equal((4, 3), (listener.Messages[0].Type, listener.Messages[0].Body[2]));
        var got = server.GameRequests.Single();
        Assert.Equal((4, 42, "令牌", "testMac"), (got.Type, got.User, got.Token, got.Mac));
        // The signed time may differ from the game's clock by up to a minute, which leaves room
        // for a slow run.
        Assert.Equal(new DateTimeOffset(Time.UtcNow).ToUnixTimeSeconds(), got.Time, 60d);
        Assert.Equal(196 - 40, got.Record.Length);

        channel.SendMsg(new GameNetProtocolHttp.AppLoginReqDef(), 6);
        world.Until(() => listener.Events.Count == 2, "the error");
        Assert.Equal(6, Assert.IsType<BaseErrorInfo>(listener.Events[1].Content).reqType);
    }

    /// The stand-in service sells without asking twice, so only programs of this machine may ask.
    [Theory]
    [InlineData("Origin", "https://evil.example", false)]
    [InlineData("Origin", "null", false)]
    [InlineData("Origin", "http://127.0.0.1:9001", true)]
    [InlineData("Sec-Fetch-Site", "cross-site", false)]
    [InlineData("Sec-Fetch-Site", "none", true)]
    [InlineData("Host", "evil.example:9001", false)]
    [InlineData("Host", "localhost:9001", true)]
    public async Task A_page_of_another_site_is_refused(string header, string value, bool isAnswered)
    {
        using var server = new WebServer();
        // Leaves out the machine's proxy settings, so the request goes straight to the local
        // server.
        using var browser = new HttpClient(new SocketsHttpHandler { UseProxy = false });
        using var request = new HttpRequestMessage(HttpMethod.Get, server.Url + "data/pay.do?orderNo=1001");
        // Adds the header without the library's checks, as values such as a foreign Host must go
        // out just as they are written.
        request.Headers.TryAddWithoutValidation(header, value);
        using var answer = await browser.SendAsync(request);
        // A refused request must not even be recorded, so the count is 0 and not only the status
        // bad.
        Assert.Equal((isAnswered, isAnswered ? 1 : 0), (answer.IsSuccessStatusCode, server.Requests.Count));
    }

    [Theory]
    [InlineData(500, "", "网络错误,请检查网络并重试", true)]
    [InlineData(200, "<html>Please sign in</html>", "网络错误,请检查网络并重试", true)]
    [InlineData(200, "", "网络错误,请检查网络并重试", false)]
    [InlineData(302, "", "网络错误,请检查网络并重试", true)]
    [InlineData(0, "", "请求超时,请检查网络并重试", false)]
    public void A_failed_request_is_shown_but_its_secrets_are_not_logged(int status, string page, string text, bool back)
    {
        using var world = new TestWorld();
        using var server = new WebServer();
        // Status 0 stands for a server that is too slow: it waits 60 s while the request below
        // allows 1. The other cases replace the page itself.
        if (status == 0) server.Delay = 60;
        else server.Instead["handleRpgMsg"] = (status, page);
        (string, bool)? shown = null;
        var waits = new List<bool>();
        HttpDispatcher.ShowFailure = (message, toLogin) => shown = (message, toLogin);
        HttpUtil.ShowWait = waits.Add;
        var listener = new Listener();
        Connect(server, listener).SendMsg(new GameNetProtocolHttp.AppLoginReqDef { szPwd = "secret" }, 4, status == 0 ? 1 : 30, true);
        world.Until(() => shown != null, "the message");
        Assert.Equal((text, back), shown);
        world.Frame();
        // The waiting sign goes on once and off once, however many tries lie between.
        Assert.Equal([true, false], waits);
        // An answer with status 200 is final even if its content is useless, so it is asked for
        // once. Errors, redirects and timeouts are tried three times.
        Assert.Equal(status == 200 ? 1 : 3, server.Requests.Count);
        Assert.Empty(listener.Messages);
        // The request carries its record as hex digits, so the password is looked for in that form
        // as well as in plain letters.
        var secret = Convert.ToHexString("secret"u8);
        Assert.DoesNotContain(world.LogEntries, e => e.Message.Contains(secret, StringComparison.OrdinalIgnoreCase) || e.Message.Contains("secret", StringComparison.Ordinal));
    }

    [Fact]
    public void The_third_try_may_help()
    {
        using var world = new TestWorld();
        using var server = new WebServer();
        server.Instead["pcGameRecord"] = (503, "");
        CenterServerManage.m_urlWebUrl = server.Url;
        var answers = new List<(int, string)>();
        HttpUtil.Get(CenterServerManage.GetPcGameRecordUrl(7, 9), (code, body) => answers.Add((code, body)));
        // Two requests get status 503; the condition then removes the fault, so the third gets the
        // normal page. The caller hears only the final result, with code 0 for success.
        world.Until(() => { if (server.Requests.Count == 2) server.Instead.Clear(); return answers.Count > 0; }, "an answer");
        Assert.Equal([(0, "ok")], answers);
        Assert.Equal("data/pcGameRecord.do?userId=7&recordId=9", server.Requests.Last());

        HttpUtil.Post(server.Url + "upload/uploadLog.do?id=1", "log.gz", [1, 2, 3], (code, body) => answers.Add((code, body)));
        world.Until(() => answers.Count > 1, "the upload");
        Assert.Equal("log.gz", server.Uploads.Single().Name);
        Assert.Equal([1, 2, 3], server.Uploads.Single().Bytes);
    }

    [Fact]
    public void A_beacon_goes_out_for_the_player_who_reached_it()
    {
        using var world = new TestWorld();
        using var server = new WebServer();
        CenterServerManage.m_urlWebUrl = server.Url;
        // Two players reach the same record right after one another. Each needs a beacon of his
        // own, so the second must not be dropped as a repeat of the first.
        foreach (int user in new[] { 7, 8 }) GameRecord.getInstance().SendRecord(user, 1, 1);
        world.Until(() => server.Requests.Count == 2, "both beacons");
        Assert.Equal(["data/pcGameRecord.do?userId=7&recordId=401", "data/pcGameRecord.do?userId=8&recordId=401"], server.Requests);
    }

    [Theory]
    [InlineData("10.0.0.17;1.2.3;;5", 0, "10.0.0.17")]
    [InlineData("10.0.0.17", 60, "127.0.0.1")]      // too late: the host itself, after 2 seconds
    public void Addresses_may_come_from_the_dns_service(string answer, double delay, string expected)
    {
        using var world = new TestWorld(.002);                  // the service has two seconds of the game to answer
        using var dns = new WebServer { DnsKey = "12345678", DnsAnswer = answer, Delay = delay };
        using var server = new WebServer();
        (HttpDispatcher.DnsUrl, HttpDispatcher.DnsKey) = (dns.Url.TrimEnd('/'), "12345678");
        var listener = new Listener();
        var channel = Connect(server, listener, "http://game.example/");
        world.Until(() => listener.Events.Count > 0, "the link");
        if (delay > 0) Assert.InRange(Time.Game, 2, 2.2);
        // Lets three more seconds pass, so that a second link event would show. The service must
        // also have been asked just once.
        world.Run(3);
        Assert.Single(listener.Events);
        Assert.Equal([expected], channel.m_lisDplusIPS);
        Assert.Contains("id=24", dns.Requests.Single());
    }

    /// <summary>
    /// 32 pairs of digits and then 136 more make 200. The pairs are the codes of the characters 0
    /// to 9 and a to f, so the first part is itself a text of 32 hex digits.
    /// </summary>
    [Fact]
    public void A_password_reset_is_200_digits() =>
        Assert.Matches("^(3[0-9]|6[1-6]){32}[0-9A-F]{136}$", InWorld(() => HttpAesDecMD5.Encrypt(new RPG_ResetPwdReqDef { userId = 1, token = "t" })));

    /// <summary>
    /// Keeps a world alive while the function runs, and disposes it once the result is there.
    /// </summary>
    static T InWorld<T>(Func<T> act)
    {
        using var world = new TestWorld();
        return act();
    }

    // ---- the client's own requests and their queue

    sealed class RawServer : IDisposable
    {
        readonly System.Net.Sockets.TcpListener listener = new(System.Net.IPAddress.Loopback, 0);
        public readonly List<string> Requests = [];
        public string Url => $"http://127.0.0.1:{((System.Net.IPEndPoint)listener.LocalEndpoint).Port}/";

        /// <summary>
        /// The function gets the number of the connection, from 0, and returns the bare text to
        /// write, or null to leave that client waiting without an answer. Clients are served one
        /// after another, so the numbers follow the order of arrival.
        /// </summary>
        public RawServer(Func<int, string?> answer)
        {
            listener.Start();
            new Thread(() =>
            {
                try
                {
                    for (var i = 0; ; i++)
                    {
                        var client = listener.AcceptTcpClient();
                        var buffer = new byte[4000];
                        var count = client.GetStream().Read(buffer);
                        lock (Requests) Requests.Add(System.Text.Encoding.UTF8.GetString(buffer, 0, count));
                        if (answer(i) is not { } text) continue;        // stalls
                        client.GetStream().Write(System.Text.Encoding.UTF8.GetBytes(text));
                        // Closing marks the end of an answer that gives no length; without it such
                        // a body would never be complete.
                        client.Close();
                    }
                }
                catch (Exception e) when (e is System.Net.Sockets.SocketException or IOException or InvalidOperationException) { }
            })
            { IsBackground = true }.Start();
        }

        public void Dispose() => listener.Stop();
    }

    [Theory]
    [InlineData("HTTP/1.1 200 OK\r\nContent-Length: 3\r\n\r\nabcdef", "abc", null)]
    [InlineData("HTTP/1.1 200 OK\r\n\r\nabcdef", "abcdef", null)]
    [InlineData("HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\n4\r\nabcd\r\n3\r\nefg\r\n0\r\n\r\n", "abcdefg", null)]
    [InlineData("HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nabc", null, "3 bytes of 9")]
    [InlineData("HTTP/1.1 200 OK\r\nContent-Length: -9\r\n\r\nabc", null, "of -9")]
    [InlineData("HTTP/1.1 404 Gone\r\n\r\nabc", null, "Exception: Error StatusCode 404url:http")]
    [InlineData("HTTP/1.1 302 Away\r\nLocation: /again\r\n\r\n", null, "redirects")]
    [InlineData("nonsense", null, "head")]
    [InlineData("", null, "said nothing")]
    public void Own_requests_read_what_servers_send(string answer, string? body, string? error)
    {
        // A length decides where the body ends: 3 cuts "abcdef" to "abc", and 9 with only 3 bytes
        // sent is an error. Without one the body runs until the line closes. On an error the text
        // stays null, and isDone is true either way.
        using var server = new RawServer(_ => answer);
        var request = new CSimpleHttp { Connection = ConnectionType.POST, PostData = "a=1" };
        request.SyncVisit(server.Url + "x?y=1");
        Assert.True(request.isDone);
        Assert.Equal(body, request.text);
        if (error == null) Assert.Null(request.error);
        else Assert.Contains(error, request.error);
        Assert.StartsWith("POST /x?y=1 HTTP/1.1\r\n", server.Requests[0]);
        Assert.EndsWith("\r\n\r\na=1", server.Requests[0]);
    }

    [Fact]
    public void The_queue_tries_again_then_asks_the_backup()
    {
        using var world = new TestWorld();
        const int Unhurried = 500;                              // seconds of the game, which pass quickly here
        using var bad = new RawServer(_ => "HTTP/1.1 500 No\r\n\r\n");
        // The first answer is hex for two bytes, the later one is no hex at all. This relies on
        // the queue's order: the backup call of request 5 must arrive before request 6.
        using var good = new RawServer(i => "HTTP/1.1 200 OK\r\n\r\n" + (i == 0 ? "0A0b" : "<html>"));
        var listener = new Listener();
        using var web = new WebServer();
        var channel = Connect(web, listener);
        // Two repeats are allowed, so the bad server is asked three times before the backup gets
        // the same query, "?m=1" joined with "&o=2".
        channel.m_readyHttpReq.Add(new CHttpRequest(bad.Url, good.Url, "?m=1", channel.GetNextRequestId(), 5, "&o=2", Unhurried, 2, null));
        channel.m_readyHttpReq.Add(new CHttpRequest(good.Url, null, "", channel.GetNextRequestId(), 6, "", Unhurried, 0, null));
        channel.m_readyHttpReq.Add(new CHttpRequest(bad.Url, null, "", channel.GetNextRequestId(), 7, "", Unhurried, 0, null));
        // The condition also works the queue, by calling ListenerRequest on each check. The three
        // events are the link at the start and the failures of requests 6 and 7.
        world.Until(() => { channel.ListenerRequest(); return listener.Events.Count == 3; }, "all three");
        Assert.Equal((5, 2), (listener.Messages.Single().Type, listener.Messages.Single().Body.Length));
        // Three tries for request 5 and a single one for request 7, which has no repeats and no
        // backup.
        Assert.Equal(3 + 1, bad.Requests.Count);
        Assert.Contains("GET /?m=1&o=2 ", good.Requests[0]);
        Assert.Equal(["socketLinkSuccess", "socketError", "socketNotLink"], listener.Events.Select(e => e.Name));
    }
}
