/*
 * Fetches a URL by speaking HTTP/1.1 over its own TCP connection, so the address connected to, the
 * Host header and the URL's host can differ. SyncVisit repeats Visit for each redirect; Visit
 * connects through CAsyncTcpClient, sends Request, collects the answer with Read and splits it in
 * TakeAnswer. AsyncVisit does the same on a pool thread, and its caller polls isDone before
 * looking at bytes or error. Failures below SyncVisit are thrown and end up as text in error.
 */
using System.Globalization;
using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Text;
using System.Text.RegularExpressions;

namespace Client;

public enum ConnectionType { GET, POST }

/// One request over a connection of its own, for scripts that need to choose the address it goes to.
public sealed partial class CSimpleHttp
{
    const int MostRedirects = 10;

    public ConnectionType Connection = ConnectionType.GET;
    public string? Host;
    public Encoding Encoding = Encoding.UTF8;
    public string? PostData;
    public bool KeepAlive;
    public int StatusCode;
    /// Connect here instead of to the URL's host.
    public string? DplusIP;
    public WebHeaderCollection responseHeaders = [];
    public int ConnectTimeOut = 3;

    TcpClient? m_sTcpClient;
    volatile bool m_bCancelAsync, m_bIsDone;

    public byte[]? bytes { get; private set; }
    public string? text => bytes == null ? null : Encoding.GetString(bytes);
    public string? error { get; private set; }
    public bool isDone => m_bIsDone;

    public void AsyncVisit([OwnPath] string url)
    {
        // Cleared here and not on the worker, so that a CancelRequest right after this call is not
        // lost.
        m_bCancelAsync = false;
        Tasks.Watch(Task.Run(() => SyncVisit(url)));
    }

    public void CancelRequest()
    {
        // The flag stops the next Visit, while closing the connection breaks a read or write in
        // which the worker is blocked.
        m_bCancelAsync = true;
        m_sTcpClient?.Close();
    }

    /// The body; null, with `error` set, when there is none to be had.
    public byte[]? SyncVisit([OwnPath] string url)
    {
        m_bIsDone = false;
        error = null;
        bytes = null;
        try
        {
            var redirects = 0;
            while (Visit(url) is { } elsewhere)
            {
                if (++redirects > MostRedirects) throw new IOException($"more than {MostRedirects} redirects");
                // Lets Visit take the Host name from the new URL instead of keeping the previous
                // server's.
                Host = null;
                // Location may be relative: "c" seen from the path /a/b becomes /a/c.
                url = new Uri(new Uri(url), elsewhere).ToString();
            }
        }
        catch (Exception e)
        {
            error = "Exception: " + e.Message;
            bytes = null;
        }
        // Set last: the field is volatile, so a thread that sees true also sees the finished bytes
        // and error.
        m_bIsDone = true;
        return bytes;
    }

    /// Where to look instead, or null when this was it.
    string? Visit(string url)
    {
        if (m_bCancelAsync) throw new OperationCanceledException("user cancelled http request.");
        var secure = url.StartsWith("https://", StringComparison.OrdinalIgnoreCase);
        UrlUtil.ParseUrl(url, out var host, out var port, out var path);
        Host ??= host;

        // The limit covers the connecting only. Disposal on return closes the connection even when
        // KeepAlive is set, which changes just the header.
        using var client = m_sTcpClient = CAsyncTcpClient.Connect(DplusIP ?? host, port, ConnectTimeOut * 1000);
        Stream stream = client.GetStream();
        if (secure)
        {
            var tls = new SslStream(stream);
            // The certificate has to match the URL's host, not DplusIP or the Host header.
            tls.AuthenticateAsClient(host);
            stream = tls;
        }
        stream.Write(Request(path));
        if (Read(stream) is not { } answer) throw new IOException("the server said nothing");
        TakeAnswer(answer);

        if (StatusCode == 302 && responseHeaders["Location"] is { } location) return location;
        // A 302 without Location ends here too. SyncVisit then drops the body that TakeAnswer has
        // stored.
        if (StatusCode is < 200 or > 299) throw new IOException($"Error StatusCode {StatusCode}url:{url}");
        return null;
    }

    byte[] Request(string path)
    {
        var body = Connection == ConnectionType.POST && !string.IsNullOrEmpty(PostData) ? Encoding.GetBytes(PostData) : [];
        var head = $"{Connection} {path} HTTP/1.1\r\nAccept: */*\r\nAccept-Language: zh-cn\r\nUser-Agent: Browser/4.0 (compatible; desktop)\r\nHost: {Host}\r\n";
        if (body.Length > 0) head += $"Content-Length: {body.Length}\r\nContent-Type: application/x-www-form-urlencoded\r\n";
        head += $"Connection: {(KeepAlive ? "keep-alive" : "close")}\r\n\r\n";
        return [.. Encoding.GetBytes(head), .. body];
    }

    /// Until the answer is whole, or the server closes.
    byte[]? Read(Stream stream)
    {
        var all = new MemoryStream();
        var buffer = new byte[10240];
        while (stream.Read(buffer) is > 0 and var count)
        {
            all.Write(buffer, 0, count);
            // Without this check, a server that keeps the connection open would leave Read
            // waiting.
            if (IsWhole(all.GetBuffer().AsSpan(0, (int)all.Length))) break;
        }
        return all.Length == 0 ? null : all.ToArray();
    }

    bool IsWhole(ReadOnlySpan<byte> answer)
    {
        var head = answer.IndexOf("\r\n\r\n"u8);
        if (head < 0) return false;
        ReadHead(answer[..head]);
        // With the blank line found at index 100 and a Content-Length of 20, the answer is whole
        // at 124 bytes.
        if (responseHeaders["Content-Length"] is { } length) return answer.Length - head - 4 >= int.Parse(length, CultureInfo.InvariantCulture);
        // The pattern begins with the line break before the last chunk; for an empty body the end
        // of the head supplies it. With neither header, the answer lasts until the server closes.
        return IsChunked && answer.EndsWith("\r\n0\r\n\r\n"u8);
    }

    bool IsChunked => string.Equals(responseHeaders["Transfer-Encoding"], "chunked", StringComparison.OrdinalIgnoreCase);

    void ReadHead(ReadOnlySpan<byte> head)
    {
        var lines = Encoding.GetString(head).Split("\r\n");
        // Takes the first three digits in a row: "HTTP/1.1 200 OK" gives 200, as "1.1" has no such
        // run. Without one the status is 0, which Visit rejects.
        StatusCode = ThreeDigits().Match(lines[0]) is { Success: true } status ? int.Parse(status.Value, CultureInfo.InvariantCulture) : 0;
        responseHeaders = [];
        foreach (var line in lines.Skip(1))
        {
            if (line.IndexOf(':') is not (> 0 and var colon)) continue;
            // A repeated header replaces the earlier value. One that the collection refuses is
            // skipped, so the rest of the answer still counts.
            try { responseHeaders[line[..colon].Trim()] = line[(colon + 1)..].Trim(); }
            catch (ArgumentException) { }
        }
    }

    void TakeAnswer(byte[] answer)
    {
        var head = answer.AsSpan().IndexOf("\r\n\r\n"u8);
        if (head < 0) throw new IOException("the answer has no end of its head");
        ReadHead(answer.AsSpan(0, head));
        var body = answer[(head + 4)..];
        if (responseHeaders["Content-Length"] is { } length)
        {
            var size = int.Parse(length, CultureInfo.InvariantCulture);
            if (size < 0 || size > body.Length) throw new IOException($"{body.Length} bytes of {size} arrived");
            bytes = body[..size];
        }
        else if (IsChunked) bytes = Unchunk(body);
        else
        {
            bytes = body;
            responseHeaders["Content-Length"] = body.Length.ToString(CultureInfo.InvariantCulture);
        }
    }

    static byte[] Unchunk(ReadOnlySpan<byte> body)
    {
        var whole = new MemoryStream();
        // Each round takes a hexadecimal size, a line break, the data and another line break:
        // "4\r\nabcd\r\n0\r\n\r\n" writes 4 bytes, moves on by 6 and stops at the size 0.
        while (body.IndexOf("\r\n"u8) is >= 0 and var end)
        {
            var digits = body[..end];
            if (digits.IndexOf((byte)';') is >= 0 and var extension) digits = digits[..extension];
            if (!long.TryParse(digits.Trim((byte)' '), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var size) || size <= 0) break;
            body = body[(end + 2)..];
            // Has to come before the casts to int below, which it keeps in range.
            if (size > body.Length) throw new IOException("the last chunk is not whole");
            whole.Write(body[..(int)size]);
            body = body[Math.Min(body.Length, (int)size + 2)..];
        }
        return whole.ToArray();
    }

    [GeneratedRegex(@"\d{3}")]
    private static partial Regex ThreeDigits();
}

/// Connects with a time limit, to the kind of address that the dispatch centre finds right.
public static class CAsyncTcpClient
{
    static IGetIpType? m_sGetIpType;

    public static void SetIGetIpType(IGetIpType ipType) => m_sGetIpType = ipType;

    public static TcpClient Connect(string host, int port, int timeoutMSec)
    {
        var family = AddressFamily.InterNetwork;
        // The finder may replace the address as well as its family, and the two must fit for the
        // socket to connect. Without a finder, IPv4 is used.
        if (EngineObject.Alive(m_sGetIpType)) m_sGetIpType.GetIPType(host, port.ToString(CultureInfo.InvariantCulture), out host, out family);
        var client = new TcpClient(family);
        using var patience = new CancellationTokenSource(timeoutMSec);
        try
        {
            client.ConnectAsync(host, port, patience.Token).AsTask().GetAwaiter().GetResult();
            return client;
        }
        catch (Exception e)
        {
            client.Dispose();
            // A cancelled token means that the time ran out, so CSimpleHttp reports that in its
            // error instead of a cancellation.
            throw e is OperationCanceledException ? new TimeoutException("Connection TimeOut") : e;
        }
    }

    [ResetStatics]
    static void Reset() => m_sGetIpType = null;
}
