/*
 * Checks what LogManager writes to its files and when: repeats and floods are cut down, lines are
 * gathered before they are written, secrets are masked, and failures of disk or terminal do not
 * stop the client. Start brings up the global objects and returns the manager; the tests then
 * write through Log, usually force the files out with SaveAllLogFile and read them back with
 * Lines. Some tests change state of the whole process, such as Console.Error or the effective
 * user, and put it back in a finally block.
 */
using System.Runtime.InteropServices;

namespace Tests;

public class LogFileTests
{
    /// <summary>
    /// The client setting is in place before the global objects start. A domain other than Null
    /// also gives the test a bare scene of that domain.
    /// </summary>
    static LogManager Start(TestWorld world, LevelStartor.EDomain domain = LevelStartor.EDomain.Null)
    {
        AppSetting.mClientSetting = new ConfigClientSetting();
        GlobalObject.Initialize();
        if (domain != LevelStartor.EDomain.Null) world.BareScene().domain = domain;
        return LogManager.Need();
    }

    /// <summary>
    /// Returns lines only if exactly one file matches; none or several give an empty array. The
    /// default prefix does not match the error files.
    /// </summary>
    static string[] Lines(LogManager log, string kind = "OutputLog_") =>
        Directory.GetFiles(log.GetOutputLogPath(), kind + "*") is [var file] ? File.ReadAllLines(file) : [];

    [Fact]
    public void Both_files_hold_what_belongs_there_and_repeats_stop_after_the_fifth()
    {
        using var world = new TestWorld();
        var log = Start(world);
        foreach (var write in new Action<string>[] { Log.Info, Log.Error })
        {
            for (int i = 0; i < 20; i++)
            {
                // "other" at 0 and 10 splits the repeats into two runs of ten. Each run leaves the
                // first line and five repeats, so 2 × 6 = 12 lines.
                if (i % 10 == 0) write("other");
                write("again");
            }
        }
        Log.Error("broken");
        log.SaveAllLogFile(true);
        // An info line ends with the bar, whereas an error line may go on behind it, so errors are
        // looked for with Contains.
        Assert.Equal(12, Lines(log).Count(l => l.EndsWith("  Log again|", StringComparison.Ordinal)));
        Assert.Equal(12, Lines(log, "OutputErrorLog_").Count(l => l.Contains("  Error again|")));
        Assert.Contains(Lines(log), l => l.Contains("  Error broken|"));
        Assert.Contains(Lines(log, "OutputErrorLog_"), l => l.Contains("  Error broken|"));
    }

    [Fact]
    public void A_quiet_scene_writes_when_200_lines_have_come_together_and_an_exception_is_written_at_once()
    {
        using var world = new TestWorld();
        var log = Start(world, LevelStartor.EDomain.Lobby);
        // Writes out what the start has logged, so that the count of waiting lines begins at zero.
        log.SaveAllLogFile(true);
        for (int i = 0; i < 200; i++) Log.Info($"line {i}");
        Assert.DoesNotContain(Lines(log), l => l.Contains("  Log line "));
        // The 201st line sends the 200 before it to the file and waits itself. The exception
        // further down then takes it along, which makes 201.
        Log.Info("line 200");
        Assert.Equal(200, Lines(log).Count(l => l.Contains("  Log line ")));
        Log.Info("before the end");
        Log.Exception(new InvalidOperationException("the end"));
        Assert.Equal(201, Lines(log).Count(l => l.Contains("  Log line ")));
        Assert.Contains("the end", Lines(log)[^1]);
    }

    [Fact]
    public void A_terminal_that_is_gone_ends_nothing()
    {
        using var world = new TestWorld();
        var terminal = Console.Error;
        // Console.Error belongs to the whole process, so the finally block has to restore it even
        // if the warning throws. The listener must be reached although the echo fails.
        Console.SetError(new Gone());
        Log.Echo = true;
        int heard = 0;
        Log.Received += _ => heard++;
        try { Log.Warn("to nobody"); }
        finally { Console.SetError(terminal); }
        Assert.Equal(1, heard);
    }

    sealed class Gone : StringWriter
    {
        public override void WriteLine(string? value) => throw new IOException("Input/output error");
    }

    [Fact]
    public void Complaints_that_a_server_sets_off_by_the_thousand_are_counted()
    {
        using var world = new TestWorld();
        var log = Start(world);
        Log.Echo = false;
        for (int i = 0; i < 1000; i++)
        {
            // The number makes each text different, so the rule for repeats does not catch them;
            // they have to be counted as one kind. The first 99 are written, then every hundredth
            // with its count: 100, 200 and so on to 1000 give 10 more. Number 999 is the
            // thousandth, as i starts at 0.
            Log.Error($"there is no monster {i}");
            Log.Exception(new InvalidOperationException($"nor a seat {i}"));
        }
        log.SaveAllLogFile(true);
        Assert.Equal(99 + 10, Lines(log).Count(l => l.Contains("there is no monster")));
        Assert.Contains(Lines(log, "OutputErrorLog_"), l => l.Contains("there is no monster 999 (1000 times)|"));
        Assert.InRange(Lines(log).Sum(l => l.Length), 1, 200_000);         // stacks are as long as the folder's name; uncounted it would be megabytes
    }

    [Fact]
    public void Entering_the_login_anew_loses_no_line()
    {
        using var world = new TestWorld();
        var log = Start(world);
        Log.Info("from the last battle");
        // Asked for while the manager still exists. The line above has not been saved explicitly,
        // so destroying the global object has to write it.
        string folder = log.GetOutputLogPath();
        GlobalObject.DestroyInstance();
        Assert.Contains("from the last battle", File.ReadAllText(Directory.GetFiles(folder).Single()));
    }

    [Fact]
    public void No_secret_of_an_address_reaches_a_file()
    {
        using var world = new TestWorld();
        var log = Start(world);
        // Masking must end with each value: userId stays readable, and so do the words after the
        // address.
        Log.Error("no answer from https://host/upload.do?userId=5&userToken=abc123&password=hunter2 in time");
        log.SaveAllLogFile(true);
        string text = string.Concat(Lines(log));
        Assert.Contains("userId=5&userToken=***&password=*** in time", text);
        Assert.DoesNotContain("abc123", text);
    }

    [DllImport("libc")] static extern uint geteuid();
    [DllImport("libc")] static extern int seteuid(uint user);

    /// Started once as somebody else, or open in another program: the log of a past day may be there to stay.
    [Fact, System.Runtime.Versioning.UnsupportedOSPlatform("windows")]
    public void An_old_log_that_can_not_be_deleted_does_not_keep_the_client_away()
    {
        // Deleting a file needs write permission on its folder, not on the file. ReadOnly still
        // lets everybody list and enter the folder.
        const UnixFileMode All = (UnixFileMode)0b111_111_111, ReadOnly = (UnixFileMode)0b101_101_101;
        const uint Nobody = 65534;
        using var world = new TestWorld();
        string logs = Folders.Persistent + "/all_in_one/data/logs/", old = logs + "OutputLog_2020-01-01.txt";
        Directory.CreateDirectory(logs);
        File.WriteAllText(old, "");
        File.SetLastWriteTimeUtc(old, DateTime.UtcNow.AddDays(-9));
        // The client will run as another user, who must be able to pass through these folders and
        // create things in them.
        foreach (string folder in new[] { "", "/all_in_one", "/all_in_one/data" }) File.SetUnixFileMode(Folders.Persistent + folder, All);
        File.SetUnixFileMode(logs, ReadOnly);
        uint user = geteuid();
        // Permission bits do not hold root back, so as root the test has to step down first, or
        // the deletion would simply succeed.
        if (user == 0 && seteuid(Nobody) != 0) return;       // root can delete it, and there is nobody else
        try { Start(world, LevelStartor.EDomain.Lobby); }
        finally
        {
            // The old user comes back first, because only the owner or root may change the
            // folder's mode.
            if (user == 0) seteuid(0);
            File.SetUnixFileMode(logs, All);
        }
        // The file that is still there shows that deletion was really prevented; the UIManager
        // shows that the start went on regardless.
        Assert.True(File.Exists(old) && UIManager.CheckInstance(), string.Join('\n', world.Complaints));
    }

    [Fact]
    public void A_full_disk_gives_one_line_and_the_lines_wait()
    {
        // On Linux, every write to this device fails as if the disk were full; systems without it
        // skip the test.
        if (!File.Exists("/dev/full")) return;
        using var world = new TestWorld();
        var log = Start(world, LevelStartor.EDomain.Lobby);
        // Has to be the very name the manager uses for today, so that its writes go through the
        // link to the full device.
        string file = Path.Combine(log.GetOutputLogPath(), $"OutputLog_{Time.Now:yyyy-MM-dd}.txt");
        File.CreateSymbolicLink(file, "/dev/full");
        // A thousand lines pass the limit of 200 several times, so several writes fail, yet only
        // one complaint may come.
        for (int i = 0; i < 1000; i++) Log.Info($"line {i}");
        log.SaveAllLogFile(true);
        Assert.StartsWith("Error: LogManager SaveLogFile Error: ", world.Complaints.Single());
        // Removing the link makes room again. The next save must bring all the waiting lines, each
        // of them once.
        File.Delete(file);
        log.SaveAllLogFile(true);
        Assert.Equal(1000, Lines(log).Count(l => l.Contains("  Log line ")));
    }
}
