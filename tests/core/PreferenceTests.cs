namespace Tests;

public class PreferenceTests
{
    [Fact]
    public void The_mirror_answers_where_the_preferences_hold_nothing_but_the_default()
    {
        using var world = new TestWorld();
        PlayerPrefsUtil.SetPersistentBool("BY_GameChat", false);
        PlayerPrefsUtil.SetPersistentFloat("music_volume", 0);
        PlayerPrefsUtil.SetPersistentFloat("effect_volume", .25f);
        PlayerPrefsUtil.SetPersistentString("name", "红鱼 [1] = 100%\n");
        PlayerPrefsUtil.SaveAll();
        PlayerPrefsUtil.DeleteAllWithoutPersistentFile();
        PlayerPrefsUtil.ReloadConf();
        Assert.False(PlayerPrefsUtil.GetPersistentBool("BY_GameChat", true));
        Assert.True(PlayerPrefsUtil.GetBool("BY_GameChat", true));
        Assert.Equal((0, .25f, "红鱼 [1] = 100%\n"), (PlayerPrefsUtil.GetPersistentFloat("music_volume", 1), PlayerPrefsUtil.GetPersistentFloat("effect_volume", 1), PlayerPrefsUtil.GetPersistentString("name")));
        PlayerPrefsUtil.DeletePersistentKey("effect_volume");
        Assert.Equal(1, PlayerPrefsUtil.GetPersistentFloat("effect_volume", 1));
    }

    [Fact]
    public void Who_minimises_the_window_has_saved_his_settings()
    {
        using var world = new TestWorld();
        AppSetting.mClientSetting = new ConfigClientSetting();
        GlobalObject.Initialize();
        ApplicationManager.Get();
        PlayerPrefsUtil.SetPersistentInt("volume", 7);
        world.World.Display.Resize(0, 0);
        world.Frame();
        PlayerPrefsUtil.DeleteAllWithoutPersistentFile();
        PlayerPrefsUtil.ReloadConf();
        Assert.Equal(7, PlayerPrefsUtil.GetPersistentInt("volume"));
    }

    [Fact]
    public void What_was_deleted_stays_deleted_and_later_settings_are_kept()
    {
        using var world = new TestWorld();
        PlayerPrefsUtil.SetPersistentInt("old", 5);
        PlayerPrefsUtil.SaveAll();
        PlayerPrefsUtil.DeleteAll();
        Assert.Equal(0, PlayerPrefsUtil.GetPersistentInt("old"));
        PlayerPrefsUtil.SetPersistentInt("new", 7);
        PlayerPrefsUtil.SaveAll();
        PlayerPrefsUtil.DeleteAllWithoutPersistentFile();
        PlayerPrefsUtil.ReloadConf();
        Assert.Equal((0, 7), (PlayerPrefsUtil.GetPersistentInt("old"), PlayerPrefsUtil.GetPersistentInt("new")));
        Assert.Empty(world.Complaints);
    }

    [Fact]
    public void A_mirror_that_cant_be_written_costs_one_log_line_and_nothing_else()
    {
        using var world = new TestWorld();
        File.WriteAllText(Folders.Persistent + "/prefs", "in the way");
        PlayerPrefsUtil.SetPersistentInt("n", 3);
        PlayerPrefsUtil.SaveAll();
        Assert.StartsWith("Error: SaveAll Error:", world.Complaints.Single());
        Assert.Equal(3, PlayerPrefsUtil.GetPersistentInt("n"));
    }

    [Fact]
    public void Two_clients_at_once_keep_what_each_has_changed()
    {
        using var world = new TestWorld();
        var file = Path.Combine(Folders.Persistent, "shared.json");
        using Preferences one = new(file), other = new(file);
        one.SetInt("old", 1);
        one.Flush();
        other.SetString("b", "his");
        other.Flush();
        one.SetInt("a", 2);
        one.Delete("old");
        one.Flush();
        using var later = new Preferences(file);
        Assert.Equal((2, "his", false), (later.GetInt("a"), later.GetString("b"), later.Has("old")));
    }

    [Fact]
    public void A_setting_put_back_to_its_default_stays_there()
    {
        using var world = new TestWorld();
        PlayerPrefsUtil.SetPersistentBool("chat", true);
        PlayerPrefsUtil.SaveAll();
        PlayerPrefsUtil.SetBool("chat", false);
        Assert.False(PlayerPrefsUtil.GetPersistentBool("chat"));
    }
}
