using System.Diagnostics;
using Pack;

namespace Tests;

/// The program as the player starts it, in a real window, offscreen where there is no display.
public class PlayTests
{
    /// With what it plays.
    internal static string Program()
    {
        string configuration = AppContext.BaseDirectory.Contains("Release") ? "Release" : "Debug";
        string program = Path.Combine(RealGame.Root(), "desktop", "bin", configuration, "net10.0");
        Assert.Empty(Packer.Run(Path.Combine(RealGame.Root(), "content"), program).Problems);
        return Path.Combine(program, "desktop.dll");
    }

    static (int Code, string Errors) Play(params string[] arguments)
    {
        string home = Directory.CreateTempSubdirectory("home").FullName;            // not the tester's own
        try
        {
            using var process = Process.Start(new ProcessStartInfo("dotnet", [Program(), .. arguments]) { RedirectStandardError = true, Environment = { ["XDG_DATA_HOME"] = home } })!;
            string errors = process.StandardError.ReadToEnd();
            process.WaitForExit();
            return (process.ExitCode, errors);
        }
        finally { Directory.Delete(home, recursive: true); }
    }

    [Fact]
    public void It_shows_a_panel_takes_its_picture_and_ends()
    {
        string file = Path.Combine(Path.GetTempPath(), $"{Guid.NewGuid():N}.png");
        try
        {
            var (code, errors) = Play("--shot", file);
            Assert.True(code == 0, errors);
            var picture = Picture.Read(File.ReadAllBytes(file));
            Assert.True(picture.Pixels.Distinct().Take(200).Count() == 200, "an empty picture");
        }
        finally { File.Delete(file); }
    }

    /// The log is written at the end; until then its folder is empty.
    [Theory]
    [InlineData("HUP"), InlineData("TERM")]
    public void A_closed_terminal_and_a_machine_that_shuts_down_end_it_like_its_window(string signal)
    {
        if (OperatingSystem.IsWindows() || signal == "HUP" && IsDeafToHangup()) return;
        string home = Directory.CreateTempSubdirectory("home").FullName;
        try
        {
            using var process = Process.Start(new ProcessStartInfo("dotnet", [Program()]) { RedirectStandardError = true, Environment = { ["XDG_DATA_HOME"] = home, ["SDL_VIDEO_DRIVER"] = "offscreen" } })!;
            string[] Logs() => Directory.GetDirectories(home, "logs", SearchOption.AllDirectories);
            while (Logs().Length == 0 && !process.HasExited) Thread.Sleep(50);
            Process.Start("kill", [$"-{signal}", $"{process.Id}"]).WaitForExit();
            string errors = process.StandardError.ReadToEnd();
            process.WaitForExit();
            Assert.True(process.ExitCode == 0, errors);
            Assert.NotEmpty(Directory.GetFiles(Logs().Single()));
        }
        finally { Directory.Delete(home, recursive: true); }
    }

    /// Whoever is started by `nohup` outlives his terminal, and so does all that he starts.
    static bool IsDeafToHangup() =>
        File.Exists("/proc/self/status") && Convert.ToInt32(File.ReadLines("/proc/self/status").First(line => line.StartsWith("SigIgn:", StringComparison.Ordinal))[^1..], 16) % 2 == 1;

    [Fact]
    public void What_it_can_not_do_it_says_in_one_line()
    {
        var (code, errors) = Play("--shoot");
        Assert.NotEqual(0, code);
        Assert.Single(errors.Trim().Split('\n'));
    }
}
