using System.Diagnostics;
using System.Globalization;
using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;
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

    /// No two runs of the tests on one machine may meet there.
    static int FreePorts()
    {
        const int Block = 60, Blocks = 300, Lowest = 12_000;            // below those that the system gives away
        int[] taken = [.. IPGlobalProperties.GetIPGlobalProperties().GetActiveTcpListeners().Select(door => door.Port)];
        int port;
        do port = Lowest + Block * Random.Shared.Next(Blocks);
        while (taken.Any(other => other >= port && other < port + Block));
        return port;
    }

    Process Serve(int port, Process game) =>
        Start("dotnet", Path.Combine(AppContext.BaseDirectory, "peers.dll"), folder, port.ToString(CultureInfo.InvariantCulture), game.Id.ToString(CultureInfo.InvariantCulture));

    static void WaitFor(Process servers, int port, Process game)
    {
        using var web = new HttpClient(new SocketsHttpHandler { UseProxy = false });
        bool Welcomes()
        {
            try { return web.GetAsync($"http://127.0.0.1:{port + 2}/{game.Id}").Result.StatusCode == HttpStatusCode.NoContent; }
            catch (AggregateException) { return false; }
        }
        Assert.True(SpinWait.SpinUntil(() => Welcomes() || servers.HasExited, 60_000) && !servers.HasExited, "they did not start");
    }

    [Fact]
    public void They_serve_as_long_as_anybody_plays_and_nobody_longer()
    {
        if (!OperatingSystem.IsLinux()) return;                             // elsewhere they are started by hand
        int port = FreePorts();
        // Nobody asks how the second one's game ended, so that it keeps its number.
        Process first = Start("sleep", "600"), second = Start("sh", "-c", "sleep 600 & echo $!; exec sleep 600");
        using var game = Process.GetProcessById(int.Parse(second.StandardOutput.ReadLine()!, CultureInfo.InvariantCulture));
        var servers = Serve(port, first);
        WaitFor(servers, port, game);
        first.Kill();
        Assert.False(servers.WaitForExit(3000), "they left the second player alone");
        game.Kill();
        Assert.True(servers.WaitForExit(30_000), "they run on for nobody");
        Assert.Equal((0, ""), (servers.ExitCode, servers.StandardError.ReadToEnd()));
    }

    [Fact]
    public void Who_has_one_of_their_ports_is_told_and_as_soon_as_he_has_gone_they_serve()
    {
        if (!OperatingSystem.IsLinux()) return;
        int port = FreePorts(), taken = port + 12;
        using var other = new TcpListener(IPAddress.Loopback, taken);
        other.Start();
        var game = Start("sleep", "600");
        var servers = Serve(port, game);
        Assert.Contains($"another program has port {taken},", servers.StandardError.ReadLine());
        other.Stop();
        WaitFor(servers, port, game);
        game.Kill();
        Assert.True(servers.WaitForExit(30_000), "they run on for nobody");
        Assert.Equal((0, ""), (servers.ExitCode, servers.StandardError.ReadToEnd()));
    }
}
