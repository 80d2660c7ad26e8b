/*
 * Checks that preferences survive runs, crashes, full disks and other clients that use the same
 * file. Each test has its own temporary directory; one Preferences instance writes, and mostly a
 * second one on the same path stands for the next run or another client. A write involves two
 * neighbours of the file, one ending in .lock and one ending in .new, and the tests block either
 * of them to bring about a failure at a chosen moment. Failed writes must keep the values in
 * memory until a later flush succeeds.
 */
using System.Diagnostics;

namespace Tests;

public sealed class PreferencesTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("prefs").FullName;
    /// <summary>
    /// This property hides the class of the same name, which is why the class is written out in
    /// full in this file.
    /// </summary>
    string Path => System.IO.Path.Combine(folder, "preferences.json");

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void Values_of_every_type_come_back_in_the_next_run()
    {
        // Serves as key and as value, with quotes, a line break, brackets and separators that
        // could upset a text format.
        var odd = "账号 \"7\"=\n[x]:金币";
        // The block disposes of the first instance, and so its values are written, before the
        // second one reads the file.
        using (var first = new Preferences(Path))
        {
            first.SetInt("n", int.MinValue);
            first.SetFloat("f", 0.1f);
            first.SetFloat("inf", float.PositiveInfinity);
            first.SetString(odd, odd);
            first.SetInt("gone", 1);
            first.Delete("gone");
        }
        using var second = new Preferences(Path);
        Assert.Equal(int.MinValue, second.GetInt("n"));
        Assert.Equal(0.1f, second.GetFloat("f"));
        Assert.Equal(float.PositiveInfinity, second.GetFloat("inf"));
        Assert.Equal(odd, second.GetString(odd));
        Assert.False(second.Has("gone"));
    }

    [Fact]
    public void A_key_of_another_type_answers_the_fallback()
    {
        using var prefs = new Preferences(Path);
        prefs.SetInt("k", 5);
        Assert.Equal("none", prefs.GetString("k", "none"));
        // A key has one type at a time: the text replaces the number, and GetInt now answers its
        // fallback.
        prefs.SetString("k", "five");
        Assert.Equal(9, prefs.GetInt("k", 9));
    }

    [Fact]
    public void A_file_cut_off_in_mid_write_costs_one_line_and_no_value()
    {
        using (var prefs = new Preferences(Path))
        {
            prefs.SetInt("gold", 7);
            // Writes gold once before level exists, so gold is the value that must survive the
            // loss of half the file. What becomes of level is not checked.
            prefs.Flush();
            prefs.SetInt("level", 3);
        }
        var whole = File.ReadAllBytes(Path);
        File.WriteAllBytes(Path, whole[..(whole.Length / 2)]);

        using var log = new LogLines();
        using var after = new Preferences(Path);
        Assert.Equal(7, after.GetInt("gold"));
        Assert.Single(log.Lines);
    }

    [Fact]
    public void A_change_is_written_without_being_asked_for()
    {
        using var prefs = new Preferences(Path);
        prefs.SetInt("gold", 7);
        // Neither Flush nor Dispose is called before this check, so the write must come from the
        // instance itself.
        Assert.True(SpinWait.SpinUntil(() => File.Exists(Path), 5000));
    }

    [Fact]
    public void What_changes_while_another_client_writes_is_written_after_it()
    {
        using var prefs = new Preferences(Path);
        // Holds the lock file open without sharing, as another client would while writing. Leaving
        // the block closes and deletes it.
        using (new FileStream(Path + ".lock", FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None, 1, FileOptions.DeleteOnClose))
        {
            prefs.SetInt("gold", 7);
            prefs.Flush();
            Assert.False(File.Exists(Path));
        }
        // Nobody flushes again, so the change has to be written by itself once the lock is free.
        Assert.True(SpinWait.SpinUntil(() => File.Exists(Path), 10_000));
    }

    [Fact]
    public void Where_nothing_can_be_written_the_values_stay_in_memory_and_one_line_says_so()
    {
        // A plain file takes the place of the folder, so the folder cannot be created and each
        // write fails.
        File.WriteAllText(System.IO.Path.Combine(folder, "blocked"), "a file where the folder should be");
        using var log = new LogLines();
        using var prefs = new Preferences(System.IO.Path.Combine(folder, "blocked", "preferences.json"));
        prefs.SetInt("gold", 7);
        prefs.Flush();
        prefs.SetInt("gold", 8);
        // The second failure in a row adds no further line to the log.
        prefs.Flush();
        Assert.Equal(8, prefs.GetInt("gold"));
        Assert.Single(log.Lines);

        File.Delete(System.IO.Path.Combine(folder, "blocked"));       // the way is free again: nothing was lost
        prefs.Flush();
        Assert.True(File.Exists(System.IO.Path.Combine(folder, "blocked", "preferences.json")));
    }

    [Fact]
    public void Nobody_waits_for_the_disk()
    {
        if (OperatingSystem.IsWindows()) return;
        using var prefs = new Preferences(Path);
        // Opening a named pipe for writing blocks until somebody opens it for reading, so the
        // flush below gets stuck in the middle of its work.
        Process.Start("mkfifo", Path + ".new").WaitForExit();         // takes nothing until somebody reads it
        prefs.SetInt("gold", 7);
        var writing = Task.Run(prefs.Flush);
        // The lock file shows that the flush has begun; the short sleep after it lets it get as
        // far as the pipe.
        Assert.True(SpinWait.SpinUntil(() => File.Exists(Path + ".lock"), 5000));
        Thread.Sleep(50);
        var playing = Task.Run(() => prefs.SetInt("level", prefs.GetInt("gold")));
        // The outcome is kept and checked only after the pipe has been read, so that a failure
        // does not leave the flush hanging.
        bool isFree = playing.Wait(5000);
        using var reader = Process.Start(new ProcessStartInfo("cat", Path + ".new") { RedirectStandardOutput = true })!;
        Assert.Contains("gold", reader.StandardOutput.ReadToEnd());
        Assert.True(isFree);

        // Result waits for the stuck flush. The second one writes level, which was set while the
        // first was under way.
        Assert.True(writing.Result && prefs.Flush());                 // what changed meanwhile was not forgotten
        using var after = new Preferences(Path);
        Assert.Equal((7, 7), (after.GetInt("gold"), after.GetInt("level")));
    }

    [Fact]
    public void A_full_disk_leaves_the_file_as_it_was_and_gets_the_change_later()
    {
        if (!OperatingSystem.IsLinux()) return;
        using var log = new LogLines();
        using var prefs = new Preferences(Path);
        prefs.SetInt("gold", 7);
        prefs.Flush();
        // Writes to /dev/full fail for want of space, so the new content fails before it can
        // replace the old file.
        File.CreateSymbolicLink(Path + ".new", "/dev/full");
        prefs.SetInt("gold", 8);
        Assert.False(prefs.Flush());
        using (var other = new Preferences(Path)) Assert.Equal(7, other.GetInt("gold"));
        File.Delete(Path + ".new");
        // Another client adds a key while gold is still waiting. The flush below must write gold
        // as 8 and keep the level of 3 that this instance never read.
        using (var other = new Preferences(Path)) other.SetInt("level", 3);
        Assert.True(prefs.Flush());
        using (var after = new Preferences(Path)) Assert.Equal((8, 3), (after.GetInt("gold"), after.GetInt("level")));
    }

    [Fact]
    public void Whoever_flushes_at_once_loses_nothing()
    {
        // Disposes of the shared instance before the file is read again below.
        using (var prefs = new Preferences(Path))
            Parallel.For(0, 50, i =>
            {
                // The values start at 1, so no key is expected to hold 0.
                prefs.SetInt($"key {i}", i + 1);
                Assert.True(prefs.Flush());
            });
        using var after = new Preferences(Path);
        Assert.All(Enumerable.Range(0, 50), i => Assert.Equal(i + 1, after.GetInt($"key {i}")));
    }
}
