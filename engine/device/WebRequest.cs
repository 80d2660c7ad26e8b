using System.Net;
using System.Net.Http.Headers;

namespace Engine;

public enum WebResult
{
    Pending, Done,
    /// No answer: no connection, silence, an abort, more than was expected, or a file that could not be written.
    NetworkError,
    /// An answer that says no, or that only leads in circles.
    HttpError,
}

/// One request over http or https, to memory or straight into a file. It runs on other threads from the moment it is made,
/// so its state moves on even while the main thread waits in a loop. It ends by itself when nothing comes for a while, or
/// more than was expected.
[NotForScripts]
public sealed class WebRequest : IWait, IDisposable
{
    const int ChunkSize = 64 * 1024;

    /// Seconds without a byte after which nothing more is to be expected; who sends much may take longer to be answered.
    const double Silence = 10, SilenceAfterSending = 60;

    /// Bytes that a reply may have whose size nobody tells.
    public const long UsualMost = 16 << 20;

    static readonly HttpClient http = new(new SocketsHttpHandler
    {
        AutomaticDecompression = DecompressionMethods.All,
        PooledConnectionLifetime = TimeSpan.FromMinutes(5),
        MaxAutomaticRedirections = 5,
        Proxy = new WayOut(),
    })
    { Timeout = Timeout.InfiniteTimeSpan };

    /// The proxy that the user has set. It doesn't lead to this machine's own servers, as no browser's does.
    sealed class WayOut : IWebProxy
    {
        public ICredentials? Credentials { get => HttpClient.DefaultProxy.Credentials; set => HttpClient.DefaultProxy.Credentials = value; }
        public Uri? GetProxy(Uri destination) => HttpClient.DefaultProxy.GetProxy(destination);
        public bool IsBypassed(Uri host) => host.IsLoopback || HttpClient.DefaultProxy.IsBypassed(host);
    }

    readonly CancellationTokenSource stop = new();
    readonly string? file;
    readonly long most;
    readonly double silence, deadline;
    readonly Dictionary<string, string> headers = new(StringComparer.OrdinalIgnoreCase);
    long received, total = -1;
    volatile bool done, aborted;
    WebResult result;

    WebRequest(string address, string? file, double timeout, long most, HttpContent? body, (string Name, string Value)[] headers)
    {
        Address = address;
        this.file = file;
        this.most = most;
        silence = body is null ? Silence : SilenceAfterSending;
        deadline = timeout > 0 ? Now + timeout : double.PositiveInfinity;
        ListenOn();
        Finished = Task.Run(() => Run(body, headers));
    }

    static double Now => Environment.TickCount64 / 1000.0;

    void ListenOn() => stop.CancelAfter(TimeSpan.FromSeconds(Math.Max(0, Math.Min(silence, deadline - Now))));

    public string Address { get; }
    public bool IsDone => done;
    public bool KeepWaiting => !done;
    public WebResult Result => done ? result : WebResult.Pending;
    public bool Succeeded => Result == WebResult.Done;
    public int Status { get; private set; }
    /// Why it failed; null while it runs and after success.
    public string? Error { get; private set; }
    /// What went wrong on this machine or on the way, for who has to tell them apart.
    public Exception? Fault { get; private set; }

    public long ReceivedBytes => Volatile.Read(ref received);
    /// 0 to 1; stays 0 while the length is unknown.
    public float Progress => Succeeded ? 1
        : Volatile.Read(ref total) is > 0 and var all ? Math.Min(1, (float)((double)ReceivedBytes / all)) : 0;

    /// The body; empty for a request into a file, and until the request is done.
    public byte[] Bytes { get; private set; } = [];
    public string Text
    {
        get
        {
            using var reader = new StreamReader(new MemoryStream(Bytes));
            return reader.ReadToEnd();
        }
    }

    /// Completes with the request and never faults.
    public Task Finished { get; }

    /// A header of the answer.
    public string? Header(string name) => done ? headers.GetValueOrDefault(name) : null;

    /// `timeout`: seconds for the whole of it; 0 sets no limit but silence. `most`: bytes that the reply may have.
    public static WebRequest Get(string address, double timeout = 0, long most = UsualMost, params (string Name, string Value)[] headers) =>
        new(address, null, timeout, most, null, headers);

    /// The body goes to the file while it arrives. Whatever fails leaves no file behind.
    public static WebRequest GetToFile(string address, string file, long most, double timeout = 0) =>
        new(address, file, timeout, most, null, []);

    public static WebRequest Post(string address, HttpContent body, double timeout = 0, params (string Name, string Value)[] headers) =>
        new(address, null, timeout, UsualMost, body, headers);

    public static string Escape(string text) => Uri.EscapeDataString(text);

    public void Abort()
    {
        if (done) return;
        aborted = true;
        try { stop.Cancel(); }
        catch (ObjectDisposedException) { }       // it ended in this very moment
    }

    public void Dispose() => Abort();

    async Task Run(HttpContent? body, (string Name, string Value)[] headers)
    {
        try
        {
            using var message = new HttpRequestMessage(body is null ? HttpMethod.Get : HttpMethod.Post, WebAddress(Address)) { Content = body };
            foreach (var (name, value) in headers) message.Headers.TryAddWithoutValidation(name, value);
            await Ask(message).ConfigureAwait(false);
        }
        catch (OperationCanceledException)
        {
            Fail(WebResult.NetworkError, aborted ? "aborted" : "timed out");
        }
        catch (Exception e)
        {
            Fault = e;
            Fail(WebResult.NetworkError, e.InnerException is { } inner ? $"{e.Message} ({inner.Message})" : e.Message);
        }
        done = true;
        stop.Dispose();
    }

    /// Files have a door of their own: <see cref="OwnFiles"/>.
    static Uri WebAddress(string address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var uri) && (uri.Scheme == Uri.UriSchemeHttp || uri.Scheme == Uri.UriSchemeHttps)
            ? uri : throw new NotSupportedException("no address on the web");

    async Task Ask(HttpRequestMessage message)
    {
        using var answer = await http.SendAsync(message, HttpCompletionOption.ResponseHeadersRead, stop.Token).ConfigureAwait(false);
        Status = (int)answer.StatusCode;
        Keep(answer.Headers);
        Keep(answer.Content.Headers);
        Volatile.Write(ref total, answer.Content.Headers.ContentLength ?? -1);
        ListenOn();
        await using var body = await answer.Content.ReadAsStreamAsync(stop.Token).ConfigureAwait(false);
        if (!answer.IsSuccessStatusCode)
        {
            Bytes = await ToMemory(body).ConfigureAwait(false);
            Fail(WebResult.HttpError, $"HTTP {Status} {answer.ReasonPhrase}");
            return;
        }
        await Take(body).ConfigureAwait(false);
    }

    async Task Take(Stream body)
    {
        if (file is null) Bytes = await ToMemory(body).ConfigureAwait(false);
        else await ToFile(body, file).ConfigureAwait(false);
        result = WebResult.Done;
    }

    async Task<byte[]> ToMemory(Stream body)
    {
        var memory = new MemoryStream();
        await Copy(body, memory).ConfigureAwait(false);
        return memory.ToArray();
    }

    async Task ToFile(Stream body, string path)
    {
        if (Path.GetDirectoryName(path) is { Length: > 0 } folder) Directory.CreateDirectory(folder);
        // A name of its own until it is whole, so that nobody takes half a file for the real one.
        var part = $"{path}.{Guid.NewGuid():N}.part";
        try
        {
            await using (var output = new FileStream(part, FileMode.CreateNew, FileAccess.Write, FileShare.Read, ChunkSize, useAsync: true))
                await Copy(body, output).ConfigureAwait(false);
            File.Move(part, path, overwrite: true);
        }
        catch
        {
            try { File.Delete(part); } catch (IOException) { }
            throw;
        }
    }

    async Task Copy(Stream from, Stream to)
    {
        var buffer = System.Buffers.ArrayPool<byte>.Shared.Rent(ChunkSize);
        try
        {
            int count;
            while ((count = await from.ReadAsync(buffer, stop.Token).ConfigureAwait(false)) > 0)
            {
                if (received + count > most) throw new InvalidDataException($"more than the {most} bytes that were expected");
                ListenOn();
                await to.WriteAsync(buffer.AsMemory(0, count), stop.Token).ConfigureAwait(false);
                Volatile.Write(ref received, received + count);
            }
        }
        finally { System.Buffers.ArrayPool<byte>.Shared.Return(buffer); }
    }

    void Fail(WebResult why, string error)
    {
        Error = error;
        result = why;
    }

    void Keep(HttpHeaders from)
    {
        foreach (var (name, values) in from) headers[name] = string.Join(", ", values);
    }
}
