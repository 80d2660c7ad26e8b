namespace Tests;

public class PlatformFactTests
{
    [Theory]
    [InlineData("#FF0000", 1, 0, 0, 1)]
    [InlineData("00FF0080", 0, 1, 0, 128 / 255f)]
    [InlineData("#F", 0, 0, 0, 1)]
    [InlineData("zz00FF", 0, 0, 1, 1)]
    [InlineData(null, 1, 1, 1, 1)]
    public void Colours_are_read_leniently(string? text, float r, float g, float b, float a) => Assert.Equal(new Color(r, g, b, a), Util.HexToColor(text));

    [Theory]
    [InlineData(1920, 1080, 1440, 800)]
    [InlineData(1366, 768, 1159, 643)]
    [InlineData(1280, 1024, 1024, 568)]
    [InlineData(2560, 1440, 2000, 1111)]
    [InlineData(800, 600, 800, 444)]
    public void The_window_fits_the_screen(int screenWidth, int screenHeight, int width, int height)
    {
        using var world = new TestWorld();
        (Device.ScreenWidth, Device.ScreenHeight) = (screenWidth, screenHeight);
        Util.SetResolutionForPC();
        Assert.Equal((width, height), (world.World.Display.Width, world.World.Display.Height));
    }

    [Fact]
    public void Keys_have_names()
    {
        using var world = new TestWorld();
        Assert.Equal((113, 113, 293, 0), (Util.StringToKeyCode("q"), Util.StringToKeyCode("Q"), Util.StringToKeyCode("F12"), Util.StringToKeyCode("tab")));
        Assert.Equal(("Q", "空格", null), (Util.KeyCodeToString(113), Util.KeyCodeToStringName(32), Util.KeyCodeToString(1)));
    }

    [Fact]
    public void Scripts_reach_no_file_outside_the_clients_folders()
    {
        using var world = new TestWorld();
        Folders.Persistent = Directory.CreateTempSubdirectory("user").FullName;
        Util.WriteFile(Folders.Persistent + "/note.txt", "水");
        Assert.Equal("水", Util.ReadTextFile(Folders.Persistent + "/note.txt"));
        Assert.Equal("水", Util.DescryptString(Util.EnscryptString("水")));
        string outside = Path.GetTempFileName();
        Util.WriteFile(Folders.Persistent + "/../" + Path.GetRelativePath(Path.GetDirectoryName(Folders.Persistent)!, outside), "x");
        Assert.Equal("", File.ReadAllText(outside));
        File.WriteAllText(outside, "secret");
        Assert.Equal("", Util.ReadTextFile(outside));
        File.Delete(outside);
        Directory.Delete(Folders.Persistent, recursive: true);
        Folders.Reset();
    }
}
