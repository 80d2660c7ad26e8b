using System.Diagnostics;
using System.Globalization;
using Microsoft.AspNetCore.Http;

namespace Peers;

/// The games for whose sake the servers run, by their processes. Each tells its own again and again; so it also learns whether anybody
/// serves. Without a `first` one the servers run for their own sake.
sealed class Company(int port, int? first) : WebPeer(port)
{
    /// What no other program would answer; `play` knows it, too.
    const int Welcome = StatusCodes.Status204NoContent;

    readonly HashSet<int> games = first is { } game ? [game] : [];
    bool hasLeft;

    /// The last of them has gone, however it ended. Who comes now is sent away, and brings servers of his own.
    public bool HasLeft()
    {
        lock (games)
        {
            games.RemoveWhere(game => !Plays(game));
            return hasLeft = first != null && games.Count == 0;
        }
    }

    protected override Task Answer(HttpContext context)
    {
        lock (games)
        {
            if (hasLeft) context.Response.StatusCode = StatusCodes.Status503ServiceUnavailable;
            else
            {
                context.Response.StatusCode = Welcome;
                if (int.TryParse(context.Request.Path.Value!.Trim('/'), CultureInfo.InvariantCulture, out int game)) games.Add(game);
            }
        }
        return Task.CompletedTask;
    }

    public static bool Plays(int game)
    {
        try
        {
            // A dead one keeps its number until somebody asks how it ended. Its state follows its name, which may hold anything.
            if (OperatingSystem.IsLinux()) return File.ReadAllText($"/proc/{game}/stat").Split(')')[^1] is not [' ', 'Z' or 'X', ..];
            using var process = Process.GetProcessById(game);
            return !process.HasExited;
        }
        catch (Exception e) when (e is ArgumentException or IOException or UnauthorizedAccessException) { return false; }
    }

    /// Others serve at that port, and know of this game from now on.
    public static bool TakesIn(int game, int port)
    {
        using var web = new HttpClient(new SocketsHttpHandler { UseProxy = false }) { Timeout = TimeSpan.FromSeconds(2) };
        try
        {
            using var answer = web.Send(new HttpRequestMessage(HttpMethod.Get, $"http://127.0.0.1:{port}/{game}"), HttpCompletionOption.ResponseHeadersRead);
            return (int)answer.StatusCode == Welcome;
        }
        catch (Exception e) when (e is HttpRequestException or OperationCanceledException) { return false; }
    }
}
