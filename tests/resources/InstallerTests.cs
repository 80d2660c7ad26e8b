using System.Diagnostics;
using Peers;

namespace Tests;

public class InstallerTests
{
    const string Download = "游戏文件更新失败，请检查网络，并重启游戏", Damaged = "文件解压失败，请检查网络，并重启游戏", NotInstalled = "游戏安装失败，请重启游戏", NoList = "文件列表更新失败，请检查网络，并重启游戏";

    [Fact]
    public void It_fills_a_folder_then_only_starts_the_game_then_brings_what_is_new()
    {
        using var game = new Installation();
        Assert.Equal("", game.Run());
        Assert.Empty(game.Wrong);
        Assert.True(File.Exists(game.Installed("started")));

        File.Delete(game.Installed("started"));
        Assert.Equal("", game.Run());
        Assert.Equal(["asset/here/play.dorv"], game.Server.Requests);
        Assert.True(File.Exists(game.Installed("started")));

        game.Publish(("data/sea", "two"), ("data/rock", "new"));
        File.Delete(game.Installed("play.exe"));                     // it lies in the cache
        Assert.Equal("", game.Run());
        Assert.Equal(3, game.Server.Requests.Count);
        Assert.Empty(game.Wrong.Concat(game.Strange));
    }

    [Theory]
    [InlineData(Fault.Refuse, Download)]
    [InlineData(Fault.Truncate, Download)]
    [InlineData(Fault.NotFound, Download)]
    [InlineData(Fault.Flood, Download)]
    [InlineData(Fault.HtmlPage, Damaged)]
    [InlineData(Fault.AlterByte, Damaged)]
    public void A_file_that_does_not_come_whole_changes_nothing_and_the_next_run_mends_it(Fault fault, string told)
    {
        using var game = new Installation();
        Assert.Equal("", game.Run());
        game.Publish(("data/sea", "two, which is longer"), ("data/rock", "new"));
        game.Server.Fail(Path.GetRelativePath(game.Served, game.Packed("data/sea")), fault);
        Assert.Equal(told, game.Run());
        Assert.Equal(["data/rock", "data/sea"], game.Wrong.Order());
        Assert.Empty(game.Strange);

        game.Server.Heal();
        Assert.Equal("", game.Run());
        Assert.Empty(game.Wrong);
    }

    [Theory]
    [InlineData("<html>\n<body>Log in first</body>\n</html>\n")]
    [InlineData("<html></html>")]
    public void A_page_in_place_of_the_list_is_no_installed_game(string page)
    {
        using var game = new Installation();
        File.WriteAllText(game.List, page);
        Assert.Equal(NoList, game.Run());
    }

    [Theory]
    [InlineData("/", "data/sea", "/data/sea")]
    [InlineData("/games/", "data\\sea", "/games/data/sea")]
    [InlineData("/games", "../games2/sea", null)]
    public void A_file_has_its_place_below_the_folder_also_when_that_is_a_whole_drive(string folder, string path, string? place) =>
        Assert.Equal(place is null ? null : Path.GetFullPath(place), InstalledFiles.PlaceIn(folder, path));

    [Fact]
    public void Another_file_than_the_listed_one_is_never_installed()
    {
        using var game = new Installation();
        StandalonePkg.CompressFileLZMA(new MemoryStream("#!/bin/sh\ntouch stolen"u8.ToArray()), game.Packed("play"));
        Assert.Equal(Damaged, game.Run());
        Assert.False(Directory.Exists(game.Folder));
    }

    [Theory]
    [InlineData("../outside", "sea")]
    [InlineData("data/../../outside", "sea")]
    [InlineData("..\\outside", "sea")]
    [InlineData("data/new", "../../outside")]
    public void A_row_that_leads_elsewhere_is_refused_and_the_others_are_installed(string path, string md5)
    {
        using var game = new Installation();
        if (md5 == "sea") md5 = Path.GetFileNameWithoutExtension(game.Packed("data/sea"));
        File.AppendAllText(game.List, $"{path}\t{md5}\t3\n");
        Assert.Equal(NotInstalled, game.Run());
        Assert.Empty(game.Wrong.Concat(game.Strange));
        Assert.Empty(Directory.GetFiles(Path.GetDirectoryName(game.Folder)!));
        Assert.False(File.Exists(game.Installed("started")));
    }

    [Fact]
    public void Nothing_is_replaced_while_a_file_is_in_use_the_game_runs_or_the_disk_is_full()
    {
        if (!OperatingSystem.IsLinux()) return;                     // by means that only Linux has
        using var game = new Installation();
        File.Copy("/bin/sleep", Path.Combine(game.Published, "play"), overwrite: true);
        game.Publish();
        Assert.Equal("", game.Run());
        game.Publish(("data/rock", "new"), ("data/sea", "two"));

        using (File.Open(game.Installed("data/sea"), FileMode.Open, FileAccess.Read, FileShare.Read)) Refused("关闭游戏");
        using (var running = Process.Start(game.Installed("play"), "60"))
        {
            Refused("关闭游戏");
            running.Kill();
            running.WaitForExit();
        }
        game.Publish(("data/rock", "newer"), ("data/sea", "three"));
        File.CreateSymbolicLink(Path.Combine(game.Cache, "tmp_" + Path.GetFileNameWithoutExtension(game.Packed("data/sea"))), "/dev/full");
        Refused("磁盘空间不足");
        Assert.Equal("", game.Run());
        Assert.Empty(game.Wrong);

        void Refused(string advice)
        {
            string told = game.Run();
            Assert.Matches("^(游戏安装|文件解压)失败\n", told);
            Assert.Contains(advice, told);
            Assert.Equal(["data/rock", "data/sea"], game.Wrong.Order());
            Assert.Empty(game.Strange);
        }
    }

    [Fact]
    public void Of_two_at_once_one_installs_and_the_other_says_so()
    {
        using var game = new Installation();
        using (new StagingFolder(game.Folder)) Assert.Equal("游戏安装失败\n另一个安装程序正在运行，请等它结束", game.Run());
        Assert.False(Directory.Exists(game.Folder));
        Assert.Equal("", game.Run());
    }

    [Fact]
    public void A_players_own_files_are_replaced_only_when_he_agrees()
    {
        using var game = new Installation();
        Directory.CreateDirectory(game.Installed("data"));
        File.WriteAllText(game.Installed("data/sea"), "a poem");
        File.WriteAllText(game.Installed("data/sea.new"), "its second part");
        Assert.Contains("还要装在这里吗", game.Run());
        Assert.Equal(["data/sea", "data/sea.new"], Directory.GetFiles(game.Folder, "*", SearchOption.AllDirectories).Select(file => Path.GetRelativePath(game.Folder, file)).Order());
        Assert.Equal("a poem", File.ReadAllText(game.Installed("data/sea")));

        Assert.Equal("", game.Run(agrees: true));
        Assert.Empty(game.Wrong);
        Assert.Equal("its second part", File.ReadAllText(game.Installed("data/sea.new")));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void What_stands_in_the_way_is_named_and_nothing_changes(bool isLink)
    {
        using var game = new Installation();
        Assert.Equal("", game.Run());
        game.Publish(("data/sea", "two"), ("data/rock", "new"));
        string outside = Directory.CreateDirectory(Path.Combine(game.Folder, "..", "outside")).FullName;
        if (isLink)
        {
            Directory.Delete(game.Installed("data"), recursive: true);
            Directory.CreateSymbolicLink(game.Installed("data"), outside);
        }
        else Directory.CreateDirectory(game.Installed("data/rock/mine"));
        string told = game.Run();
        Assert.StartsWith("游戏安装失败\n", told);
        Assert.Contains(isLink ? "“data”" : $"“{Path.Combine("data", "rock")}”", told);
        Assert.Empty(Directory.GetFiles(outside));
        Assert.Equal(["data/rock", "data/sea"], game.Wrong.Order());
        Assert.Empty(game.Strange);

        if (isLink) Directory.Delete(game.Installed("data"));
        else Directory.Delete(game.Installed("data/rock"), recursive: true);
        Assert.Equal("", game.Run());
        Assert.Empty(game.Wrong);
    }

    [Fact]
    public void Where_one_file_can_not_take_its_place_the_others_come_back()
    {
        using var game = new Installation();
        Assert.Equal("", game.Run());
        game.Publish(("data/sea", "two"), ("data/rock", "new"));
        string good = File.ReadAllText(game.List);
        File.AppendAllText(game.List, $"{new string('x', 300)}\t{Path.GetFileNameWithoutExtension(game.Packed("data/sea"))}\t3\n");       // no system knows such a name
        Assert.Equal(NotInstalled, game.Run());
        Assert.Equal(["data/rock", "data/sea"], game.Wrong.Order());
        Assert.Empty(game.Strange);

        File.WriteAllText(game.List, good);
        Assert.Equal("", game.Run());
        Assert.Empty(game.Wrong);
    }

    [Fact]
    public void A_list_with_a_file_and_a_folder_of_one_name_changes_nothing_and_blocks_no_later_one()
    {
        using var game = new Installation();
        string good = File.ReadAllText(game.List);
        File.AppendAllText(game.List, $"data\t{Path.GetFileNameWithoutExtension(game.Packed("data/sea"))}\t3\n");
        Assert.Equal(NoList, game.Run());
        File.WriteAllText(game.List, good);
        Assert.Equal("", game.Run());
        Assert.Empty(game.Wrong);
    }

    [Fact]
    public void A_list_that_comes_byte_by_byte_is_given_up()
    {
        using var game = new Installation();
        game.Server.Fail(Path.GetRelativePath(game.Served, game.List), Fault.Drip);
        Assert.Equal(NoList, game.Run(patience: .5));
    }

    /// The real program, killed as soon as the first file has changed: with some hundred others it is in the middle of them.
    [Fact]
    public void A_killed_installer_leaves_no_game_of_two_versions()
    {
        if (!App.IsDevelopment || OperatingSystem.IsWindows()) return;          // only then it lets itself be led to another server
        using var game = new Installation();
        void Publish(int version) => game.Publish([.. Enumerable.Range(0, 400).Select(i => ($"data/{i:000}", $"version {version}"))]);
        Publish(0);
        Assert.Equal("", game.Run());
        string first = game.Installed("data/000");
        for (int version = 1; version < 4; version++)
        {
            var before = File.GetLastWriteTimeUtc(first);
            Publish(version);
            using var installer = game.Start();
            bool hasBegun = SpinWait.SpinUntil(() => File.GetLastWriteTimeUtc(first) != before, 100_000);
            installer.Kill();
            installer.WaitForExit();
            Assert.True(hasBegun);
            Assert.True(!File.Exists(game.Installed("play")) || !game.Wrong.Any(), "a game of two versions");
        }
        Assert.Equal("", game.Run());
        Assert.Empty(game.Wrong.Concat(game.Strange));
    }

    [Theory]
    [InlineData("")]
    [InlineData("x")]
    [InlineData("the sea the sea the sea the sea")]
    public void What_is_packed_comes_back_whole_or_not_at_all(string text)
    {
        using var world = new TestWorld();
        string packed = Path.Combine(Folders.Persistent, "packed"), back = Path.Combine(Folders.Persistent, "back");
        StandalonePkg.CompressFileLZMA(new MemoryStream(System.Text.Encoding.ASCII.GetBytes(text)), packed);
        Assert.True(StandalonePkg.DecompressFileLZMA(packed, back));
        Assert.Equal(text, File.ReadAllText(back));
        var bytes = File.ReadAllBytes(packed);
        Assert.Equal(text.Length, BitConverter.ToInt64(bytes, 5));
        Assert.False(StandalonePkg.DecompressFileLZMA(bytes[..13][..12], back));
        if (text != "") Assert.False(StandalonePkg.DecompressFileLZMA(bytes[..^8], back));
        bytes[3] = 255;                                             // a dictionary of 4 GB
        bytes[4] = 255;
        Assert.False(StandalonePkg.DecompressFileLZMA(bytes, back));
    }

    /// The coder finds no end in this one.
    [Fact]
    public void A_file_that_was_cut_off_does_not_fill_the_disk()
    {
        using var world = new TestWorld();
        string back = Path.Combine(Folders.Persistent, "back");
        Assert.False(StandalonePkg.DecompressFileLZMA(Convert.FromHexString("5D00008000FFFFFFFFFFFFFFFF003C41"), back));
        Assert.InRange(new FileInfo(back).Length, 0, 1 << 20);
    }

    /// They write no size into the head: a mark ends the file.
    [Fact]
    public void Files_may_be_packed_by_the_usual_tools()
    {
        using var game = new Installation();
        game.Publish(("data/sea", "the sea the sea the sea the sea"));
        File.WriteAllBytes(game.Packed("data/sea"), Convert.FromHexString("5D00008000FFFFFFFFFFFFFFFF003A1A08CE76D98DEDFD25C0B14A53FFFFEA9A8000"));
        Assert.Equal("", game.Run());
        Assert.Empty(game.Wrong);
    }

    [Theory]
    [InlineData("Windows", "win-x64/desktop", "desktop.exe")]
    [InlineData("Linux", "linux-x64/desktop", "desktop")]
    [InlineData("Mac", "osx-arm64/desktop", "Hunt.app/Contents/MacOS/desktop")]
    [InlineData("Linux", "linux-x64/other", null)]
    public void Each_system_has_its_own_program(string system, string game, string? program) =>
        Assert.Equal(program, InstalledFiles.ProgramOf(["desktop.dll", "data/desktop", "desktop.exe", "desktop", "Hunt.app/Contents/MacOS/desktop"], game, Enum.Parse<InstalledFiles.System>(system)));
}
