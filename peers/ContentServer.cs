using System.Collections.Concurrent;
using Microsoft.AspNetCore.Http;

namespace Peers;

/// What may go wrong on the way of a file.
public enum Fault
{
    /// The connection is cut before any answer.
    Refuse,
    /// Half the file comes, then nothing more, and the connection stays.
    Stall,
    /// Not even a head comes, and the connection stays.
    Silence,
    /// Zeros, without end.
    Flood,
    /// Ten bytes a second.
    Drip,
    /// Half the file comes, then the connection is cut.
    Truncate,
    /// One byte is another.
    AlterByte,
    /// A page of some gateway in place of the file, with status 200.
    HtmlPage,
    NotFound,
}

/// Serves a folder, and fails as it is told.
public sealed class ContentServer(string folder, int port = 0) : WebPeer(port)
{
    readonly string root = Path.GetFullPath(folder) + Path.DirectorySeparatorChar;
    readonly ConcurrentDictionary<string, (Fault Fault, int Times)> faults = new();

    /// Paths asked for, in order.
    public ConcurrentQueue<string> Requests { get; } = new();

    /// Seconds before each answer, as on a far or busy network.
    public double Delay { get; set; }

    /// For the next requests of a path (relative to the folder), or of every path ("").
    public void Fail(string path, Fault fault, int times = int.MaxValue) => faults[path] = (fault, times);
    public void Heal() => faults.Clear();

    protected override async Task Answer(HttpContext context)
    {
        var path = context.Request.Path.Value!.TrimStart('/');
        if (Remembers) Requests.Enqueue(path);
        if (Delay > 0) await Task.Delay(TimeSpan.FromSeconds(Delay));
        var fault = Next(path) ?? Next("");
        var file = Path.GetFullPath(Path.Combine(root, path));
        var response = context.Response;

        if (fault == Fault.Refuse)
        {
            context.Abort();
            return;
        }
        if (fault == Fault.Silence)
        {
            await Task.Delay(Timeout.Infinite, context.RequestAborted).ContinueWith(_ => { });
            return;
        }
        if (fault == Fault.Flood)
        {
            for (var zeros = new byte[1 << 20]; !context.RequestAborted.IsCancellationRequested;) await response.Body.WriteAsync(zeros, context.RequestAborted);
            return;
        }
        if (fault == Fault.HtmlPage)
        {
            response.ContentType = "text/html";
            await response.WriteAsync("<html><body>Please sign in to this network</body></html>");
            return;
        }
        if (fault == Fault.NotFound || !file.StartsWith(root, StringComparison.Ordinal) || !File.Exists(file))
        {
            response.StatusCode = 404;
            return;
        }

        var bytes = await File.ReadAllBytesAsync(file);
        if (fault == Fault.AlterByte && bytes.Length > 0) bytes[bytes.Length / 2] ^= 1;
        response.ContentLength = bytes.Length;
        for (int i = 0; fault == Fault.Drip && i < bytes.Length; i++)
        {
            await response.Body.WriteAsync(bytes.AsMemory(i, 1), context.RequestAborted);
            await Task.Delay(100, context.RequestAborted);
        }
        if (fault == Fault.Drip) return;
        if (fault is not (Fault.Stall or Fault.Truncate))
        {
            await response.Body.WriteAsync(bytes);
            return;
        }
        await response.Body.WriteAsync(bytes.AsMemory(0, bytes.Length / 2));
        await response.Body.FlushAsync();
        if (fault == Fault.Stall) await Task.Delay(Timeout.Infinite, context.RequestAborted).ContinueWith(_ => { });
        context.Abort();
    }

    Fault? Next(string path)
    {
        // Others ask at the same time, and it may be healed meanwhile.
        while (faults.TryGetValue(path, out var next) && next.Times > 0)
            if (faults.TryUpdate(path, next with { Times = next.Times - 1 }, next)) return next.Fault;
        return null;
    }
}
