/*
 * Starts the whole client on damaged user files or tables and demands the login anyway. One test
 * uses the same user folder for two starts and cuts the cached copies short between them. The
 * other plants one bad file or table per case, waits for the login script, forces settings and
 * logs out, and then compares the error entries of the game's world with the expected complaint.
 */
namespace Tests;

/// Whatever lies broken on the player's disk or in a table: the login comes, and the log says what it was, once.
public class DamagedStartTests
{
    /// A power cut after an update leaves such files.
    [Theory]
    [InlineData(0)]
    [InlineData(.5)]
    public void Where_the_copies_on_the_disk_are_damaged_the_same_start_takes_the_shipped_ones(double left)
    {
        string user = Directory.CreateTempSubdirectory("user").FullName;
        // The first pass fills the cache and damages it, the second has to start on the damaged
        // copies. With a single pass no start would ever meet them.
        for (int starts = 0; starts < 2; starts++)
        {
            using (var game = new RealGame(user: user)) game.Until(() => game.Shows("LoginPanel"), "the login");
            string[] copies = Directory.GetFiles(Path.Combine(user, "___Cache"));
            Assert.NotEmpty(copies);
            foreach (string copy in copies)
            {
                using var file = File.OpenWrite(copy);
                // OpenWrite does not truncate, so Length is still the full size here: with .5 a
                // copy of 1001 bytes keeps 500, with 0 it stays as an empty file.
                file.SetLength((long)(file.Length * left));
            }
        }
        Directory.Delete(user, recursive: true);
    }

    [Theory]
    [InlineData("preferences.json", "{\"ints\":null}", "preferences.json is damaged")]
    [InlineData("all_in_one", "a file where a folder should be", "CreateDirectory Error")]
    [InlineData("prefs", "another", "SaveAll Error")]
    [InlineData("___Cache", "no room for the scripts' package", "File write to disk failed")]
    [InlineData("___FilePrefs_QualitySetting", "the best", null)]
    [InlineData("clientsetting_txt", "name\tdevice\nelsewhere\tpc\n", "no row for the channel")]
    [InlineData("SubChannelSetting_txt", null, "子渠道列表加载失败")]
    [InlineData("reportEventInfo_txt", "id\tclientReportEventName\n1\tloading\n2\tloading\n", "reportEventInfo: row 2 repeats the key loading")]
    [InlineData("newPlayerRoomInfo_txt", "id\n1\n1\n", "newPlayerRoomInfo: row 2 repeats the key 1")]
    public void The_login_comes_all_the_same(string what, string? content, string? complaint)
    {
        using var game = new RealGame();
        // Names ending in _txt are tables: the source is replaced for that key alone, and null
        // content stands for a table that can't be loaded. Other names become plain files in the
        // persistent folder, where a file can also block a folder of the same name.
        if (what.EndsWith("_txt", StringComparison.Ordinal))
            TableSource.Instead = key => key != what ? ResLoader.LoadText(key) : content is null ? null : new(content);
        else File.WriteAllText(Path.Combine(Folders.Persistent, what), content);

        game.Until(() => game.World.World.FindComponent<LoginMain>() is not null, "the login's main script");
        game.World.Run(1);
        // Saving is forced before the errors are read, so that a failure to write preferences or
        // logs is among them.
        PlayerPrefsUtil.SaveAll();
        LogManager.Need().SaveAllLogFile(true);

        string[] errors = [.. from e in game.World.LogEntries where e.Kind == LogKind.Error select e.Message];
        // Single makes a second error fail the case too, even a repetition of the expected one.
        if (complaint is null) Assert.Empty(errors);
        else Assert.Contains(complaint, Assert.Single(errors));
        if (what != "clientsetting_txt") Assert.Equal(EQualitySetting.middle, AppSetting.mQualitySetting?.level);
    }
}
