using System.Diagnostics;
using Peers;

namespace Tests;

public class InstallerTests
{
    const string Download = "游戏文件更新失败，请检查网络，并重启游戏", Damaged = "文件解压失败，请检查网络，并重启游戏", NotInstalled = "游戏安装失败，请重启游戏";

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
        Assert.Equal("文件列表更新失败，请检查网络，并重启游戏", game.Run());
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
        File.CreateSymbolicLink(game.Installed("data/sea.new"), "/dev/full");
        Refused("磁盘空间不足");
        Assert.Equal("", game.Run());
        Assert.Empty(game.Wrong);

        void Refused(string advice)
        {
            string told = game.Run();
            Assert.StartsWith("游戏安装失败\n", told);
            Assert.Contains(advice, told);
            Assert.Equal(["data/rock", "data/sea"], game.Wrong.Order());
            Assert.Empty(game.Strange);
        }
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

    [Theory]
    [InlineData("Windows", "win-x64/desktop", "desktop.exe")]
    [InlineData("Linux", "linux-x64/desktop", "desktop")]
    [InlineData("Mac", "osx-arm64/desktop", "Hunt.app/Contents/MacOS/desktop")]
    [InlineData("Linux", "linux-x64/other", null)]
    public void Each_system_has_its_own_program(string system, string game, string? program) =>
        Assert.Equal(program, InstalledFiles.ProgramOf(["desktop.dll", "data/desktop", "desktop.exe", "desktop", "Hunt.app/Contents/MacOS/desktop"], game, Enum.Parse<InstalledFiles.System>(system)));
}
