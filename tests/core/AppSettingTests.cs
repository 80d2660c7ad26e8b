namespace Tests.Core;

public sealed class AppSettingTests : IDisposable
{
    readonly TestWorld world = new();
    readonly string folder = Directory.CreateTempSubdirectory("settings").FullName;
    readonly Dictionary<string, string> assets = new()
    {
        ["clientsetting_txt"] = "name\tdevice\tproductName\tagentIdForUpdate\nother\tpc\tno\t1\nshop\tpc\tHunt\t7\n",
        ["SubChannelSetting_txt"] = "name\tbundleID\tsdkChannelID\tsdkSubChannelID\tsdkMediaID\tproductName\nshop\telsewhere\t\t\t0\tno\nshop\thunt\tx\t\t0\tno\nshop\thunt\t\t\t0\tHunt of the shop\n",
        ["qualitySetting_txt"] = "device\tlevel\tfps\tscreenScale\tantiAliasing\tshadowMap\npc\tlow\t30\t0.5\t1\t0\npc\tmiddle\t60\t0.8\t1\t0\npc\thigh\t60\t1\t4\t1\n",
        ["graphicDeviceLevel_txt"] = "gpu\tlevel\nFast Card 9\t1\nslow\t5\nllvmpipe\t1\n",
    };

    public AppSettingTests()
    {
        Folders.Persistent = folder;
        Preferences.User.SetString("OverrideChannel", "shop");
        TableSource.Instead = key => assets.TryGetValue(key, out string? text) ? new(text) : null;
        new GameObject("Root").AddComponent<GlobalObject>();
    }

    public void Dispose()
    {
        world.Dispose();
        Folders.Reset();
        Device.GraphicsName = "none";
        Directory.Delete(folder, true);
    }

    [Fact]
    public void The_channels_row_applies_and_its_sub_channel_refines_it()
    {
        var row = AppSetting.clientSetting!;
        Assert.Equal(("Hunt", 7), (row.productName, AppSetting.GetAgentIdForUpdate()));
        AppSetting.SetSubChannelSetting(row, "any", "any", 3);
        Assert.Equal("Hunt of the shop", AppSetting.clientSetting!.productName);
        Assert.Same(row, AppSetting.clientSetting);
    }

    [Fact]
    public void A_channel_without_a_row_has_no_settings_and_is_looked_up_again()
    {
        string rows = assets["clientsetting_txt"];
        assets["clientsetting_txt"] = "name\n";
        Assert.Null(AppSetting.clientSetting);
        Assert.Null(AppSetting.clientSetting);
        Assert.Contains("\"shop\"", Assert.Single(world.Complaints, entry => entry.StartsWith("Error")));
        Assert.Equal(("", 0), (AppSetting.GetRegisterUrl(), AppSetting.GetAgentIdForUpdate()));
        assets["clientsetting_txt"] = rows;
        Assert.NotNull(AppSetting.clientSetting);
    }

    [Theory]
    [InlineData("fastcard9", EQualitySetting.high, 1, 5, 4, true)]
    [InlineData("Slow", EQualitySetting.low, 0.5f, 0, 1, false)]
    [InlineData("unheard of", EQualitySetting.middle, 0.8f, 0, 1, true)]
    [InlineData("llvmpipe", EQualitySetting.high, 1, 5, 1, false)]
    public void The_device_chooses_the_quality_until_the_player_does(string card, EQualitySetting level, float scale, float shadows, int samples, bool smooth)
    {
        Device.GraphicsName = card;
        Assert.Equal(level, AppSetting.qualitySetting!.level);
        var picture = World.Current.Part<Drawing>().Settings;
        Assert.Equal((scale, shadows, samples, smooth), (picture.RenderScale, picture.ShadowDistance, picture.Samples, picture.SmoothEdges));

        AppSetting.SetQualitySetting(EQualitySetting.high, true);
        AppSetting.SwitchQualityToNextLevel();
        AppSetting.mQualitySetting = null;
        Assert.Equal(EQualitySetting.middle, AppSetting.qualitySetting!.level);
    }
}

public class SessionTests
{
    [Fact]
    public void The_days_relief_counts_until_midnight()
    {
        using var world = new TestWorld();
        string folder = Directory.CreateTempSubdirectory("relief").FullName;
        Folders.Persistent = folder;
        world.Clock.SetWall(new(2030, 5, 1, 23, 59, 0, DateTimeKind.Utc));
        ZERER_GlobalData.SetReliefTimestamp(7);
        Assert.Equal(world.Clock.UtcNow.Ticks / TimeSpan.TicksPerSecond, ZERER_GlobalData.GetReliefTimestamp(7));
        Assert.Equal(0, ZERER_GlobalData.GetReliefTimestamp(8));
        world.Clock.SetWall(new(2030, 5, 2, 0, 0, 0, DateTimeKind.Utc));
        Assert.Equal(0, ZERER_GlobalData.GetReliefTimestamp(7));
        Assert.False(Preferences.User.Has("ReliefTimestamp7"));
        Folders.Reset();
        Directory.Delete(folder, true);
    }

    [Fact]
    public void Texts_come_in_the_language_chosen_after_loading()
    {
        using var world = new TestWorld();
        TableSource.Instead = _ => new("0|score|得分{0}\r\n1|score|a@nb\nx|lake|湖\n1|two\n1|a|b|c\n");
        LanUtil.LoadConfig("texts");
        Assert.Equal("score", LanUtil.Get("score"));
        LanUtil.LAN = 0;
        Assert.Equal(("得分5", "湖"), (LanUtil.Get("score", 5), LanUtil.Get("lake")));
        LanUtil.LAN = 1;
        Assert.Equal(("a\\nb", "a"), (LanUtil.Get("score"), LanUtil.Get("a")));
        LanUtil.LoadConfig("texts");                // at the second login, say
        LanUtil.LAN = 0;
        Assert.Equal("湖", LanUtil.Get("lake"));
        LanUtil.Clean();
        Assert.Equal(("score", 0), (LanUtil.Get("score"), LanUtil.LAN));
    }
}
