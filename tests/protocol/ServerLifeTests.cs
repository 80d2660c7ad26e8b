using System.Diagnostics;
using System.Globalization;
using System.Net;
using Tests.Configuration;

namespace Tests;

/// The stand-in servers as `./play` starts them, in a process of their own.
public sealed class ServerLifeTests : IDisposable
{
    readonly TempFolder folder = new();
    readonly List<Process> started = [];

    Process Start(string program, params string[] arguments)
    {
        var start = new ProcessStartInfo(program, arguments) { RedirectStandardError = true, RedirectStandardOutput = true };
        start.Environment["XDG_DATA_HOME"] = folder;
        var process = Process.Start(start)!;
        started.Add(process);
        return process;
    }

    public void Dispose()
    {
        foreach (var process in started)
        {
            process.Kill();
            process.WaitForExit();
            process.Dispose();
        }
        folder.Dispose();
    }

    [Fact]
    public void They_serve_as_long_as_anybody_plays_and_nobody_longer()
    {
        if (!OperatingSystem.IsLinux()) return;                             // elsewhere they are started by hand
        int port = Random.Shared.Next(200, 300) * 100;
        // Nobody asks how the second one's game ended, so that it keeps its number.
        Process first = Start("sleep", "600"), second = Start("sh", "-c", "sleep 600 & echo $!; exec sleep 600");
        using var game = Process.GetProcessById(int.Parse(second.StandardOutput.ReadLine()!, CultureInfo.InvariantCulture));
        var servers = Start("dotnet", Path.Combine(AppContext.BaseDirectory, "peers.dll"), folder, port.ToString(CultureInfo.InvariantCulture), first.Id.ToString(CultureInfo.InvariantCulture));
        using var web = new HttpClient();
        bool Serves()
        {
            try { return web.GetAsync($"http://127.0.0.1:{port + 2}/{game.Id}").Result.StatusCode == HttpStatusCode.NoContent; }
            catch (AggregateException) { return false; }
        }
        Assert.True(SpinWait.SpinUntil(() => Serves() || servers.HasExited, 60_000) && !servers.HasExited, "they did not start");
        first.Kill();
        Assert.False(servers.WaitForExit(3000), "they left the second player alone");
        game.Kill();
        Assert.True(servers.WaitForExit(30_000), "they run on for nobody");
        Assert.Equal((0, ""), (servers.ExitCode, servers.StandardError.ReadToEnd()));
    }
}
