/*
 * Checks the web request class against a small HTTP server that runs inside the test on the
 * loopback address. The constructor starts the server, Serve accepts connections, and Answer
 * replies by path: a short text, a body in two halves, or 404. The second half waits for the event
 * goOn, so a test can look at a request in mid-transfer, abort it or let it time out. Requests go
 * on in the background, and Wait spins until they are done.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using WebRequest = Engine.WebRequest;

namespace Tests;

public sealed class WebRequestTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("web").FullName;
    readonly HttpListener server = new();
    readonly string root;
    /// <summary>
    /// Holds back the second half of /halves until a test or Dispose sets it.
    /// </summary>
    readonly ManualResetEventSlim goOn = new();

    public WebRequestTests()
    {
        var port = FreePort();
        root = $"http://127.0.0.1:{port}/";
        server.Prefixes.Add(root);
        server.Start();
        // The loop is not awaited; it ends when Dispose closes the server.
        _ = Serve();
    }

    public void Dispose()
    {
        // Frees the answers that still wait for their second half, which aborted and timed-out
        // requests leave behind.
        goOn.Set();
        server.Close();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void The_body_arrives_while_the_main_thread_spins()
    {
        var request = WebRequest.Get(root + "text");
        Wait(request);
        Assert.Equal((WebResult.Done, 200, "鱼"), (request.Result, request.Status, request.Text));
        // The server names no length for this text, and the progress is still 1 at the end.
        Assert.Equal(1, request.Progress);
    }

    [Fact]
    public void This_machine_s_own_servers_are_asked_without_the_proxy()
    {
        var usual = HttpClient.DefaultProxy;
        // Nobody listens on this port, so whatever goes through the proxy fails. The near request
        // succeeds because it goes around it.
        HttpClient.DefaultProxy = new WebProxy($"http://127.0.0.1:{FreePort()}");
        try
        {
            WebRequest near = WebRequest.Get(root + "text"), far = WebRequest.Get("http://game.example/");
            Wait(near);
            Wait(far);
            Assert.Equal((WebResult.Done, WebResult.NetworkError), (near.Result, far.Result));
            // The error names the proxy's address and not the host asked for, which shows which
            // way the request went.
            Assert.Contains("127.0.0.1", far.Error);
        }
        finally { HttpClient.DefaultProxy = usual; }
    }

    [Fact]
    public void Progress_is_seen_and_the_file_appears_only_when_it_is_whole()
    {
        // The folder new does not exist yet; the request has to create it.
        var file = Path.Combine(folder, "new", "body");
        var request = WebRequest.GetToFile(root + "halves", file, 1 << 20);
        // The server stops after 50_000 of 100_000 bytes, so the progress stays at one half until
        // goOn is set.
        Assert.True(SpinWait.SpinUntil(() => request.ReceivedBytes == 50_000, 5000));
        Assert.Equal(0.5f, request.Progress);
        Assert.False(request.IsDone || File.Exists(file));
        goOn.Set();
        Wait(request);
        Assert.Equal(100_000, new FileInfo(file).Length);
    }

    [Fact]
    public void An_abort_ends_the_request_and_leaves_no_file()
    {
        var request = WebRequest.GetToFile(root + "halves", Path.Combine(folder, "body"), 1 << 20);
        Assert.True(SpinWait.SpinUntil(() => request.ReceivedBytes > 0, 5000));
        request.Abort();
        Wait(request);
        Assert.Equal(WebResult.NetworkError, request.Result);
        // Neither the target nor a partly written file under another name may be left.
        Assert.Empty(Directory.GetFiles(folder));
    }

    [Fact]
    public void Failures_are_told_apart()
    {
        var missing = WebRequest.Get(root + "missing");
        // The first half does arrive, so the time limit must cover the body and not just the wait
        // for an answer.
        var late = WebRequest.Get(root + "halves", timeout: 0.2);
        var nobody = WebRequest.Get($"http://127.0.0.1:{FreePort()}/");
        // An address without a host ends as a failed request, not as an exception from Get.
        var unreadable = WebRequest.Get("http://");
        foreach (var request in new[] { missing, late, nobody, unreadable }) Wait(request);
        Assert.Equal((WebResult.HttpError, 404), (missing.Result, missing.Status));
        Assert.Equal((WebResult.NetworkError, "timed out"), (late.Result, late.Error));
        Assert.Equal(WebResult.NetworkError, nobody.Result);
        Assert.Equal(WebResult.NetworkError, unreadable.Result);
    }

    [Fact]
    public void It_reads_no_files()
    {
        var file = Path.Combine(folder, "目 录.txt");
        File.WriteAllText(file, "mine");
        // A plain path and both spellings of a file address must fail with an empty text, although
        // the file is there and readable.
        foreach (var address in new[] { file, "file://" + file, "FILE://localhost" + file })
        {
            var request = WebRequest.Get(address);
            Wait(request);
            Assert.Equal((WebResult.NetworkError, ""), (request.Result, request.Text));
        }
    }

    /// <summary>
    /// The limit turns a request that never ends into a failed test instead of a hanging one.
    /// </summary>
    static void Wait(WebRequest request) => Assert.True(SpinWait.SpinUntil(() => request.IsDone, 10_000));

    static int FreePort()
    {
        // Port 0 lets the system choose a free one. The probe is closed on return, so the port can
        // be used, or left without a listener to get a refused connection.
        using var probe = new TcpListener(IPAddress.Loopback, 0);
        probe.Start();
        return ((IPEndPoint)probe.LocalEndpoint).Port;
    }

    async Task Serve()
    {
        while (server.IsListening)
        {
            HttpListenerContext context;
            // Closing the server makes the pending call throw, and that is how the loop ends.
            try { context = await server.GetContextAsync(); }
            catch (Exception e) when (e is HttpListenerException or ObjectDisposedException) { return; }
            // Each answer has a task of its own, so one that waits in /halves does not hold up
            // other requests.
            _ = Task.Run(() => Answer(context));
        }
    }

    void Answer(HttpListenerContext context)
    {
        try
        {
            var output = context.Response;
            switch (context.Request.Url!.AbsolutePath)
            {
                case "/text":
                    output.OutputStream.Write(Encoding.UTF8.GetBytes("鱼"));
                    break;
                case "/halves":
                    output.ContentLength64 = 100_000;
                    output.OutputStream.Write(new byte[50_000]);
                    // Sends the first half off before the wait; otherwise the client might not see
                    // it until goOn is set.
                    output.OutputStream.Flush();
                    goOn.Wait();
                    output.OutputStream.Write(new byte[50_000]);
                    break;
                default:
                    output.StatusCode = 404;
                    break;
            }
            // Completes the response. If the client has aborted or timed out, this or a write
            // before it may throw, which is expected here and ignored.
            output.Close();
        }
        catch (Exception e) when (e is HttpListenerException or ObjectDisposedException or IOException) { }
    }
}
