using Peers;
using Slot = Client.LevelStartor.ERenderSlot;

namespace Tests;

public class SceneServiceTests
{
    [Fact]
    public void The_profiler_goes_on_recording_in_the_next_scene()
    {
        using var world = new TestWorld();
        GlobalObject.Initialize();
        world.BareScene();
        ProfileManager.Need().RECORD = true;
        world.Run(4);
        int Lines() => File.ReadAllLines(Directory.GetFiles(AppSetting.GetArchivePath() + "profile").Single()).Length;
        var change = world.World.ChangeScene("next", () => world.BareScene());
        world.Until(() => change.IsDone, "the next scene");
        world.Run(5);
        ProfileManager.Need().VISIBLE = true;
        for (int press = 0; press < 4; press++)
        {
            world.World.Input.PushKey(Key.Escape, press % 2 == 0);
            world.Frame();
        }
        world.Run(5);
        int recorded = Lines();
        Assert.InRange(recorded, 9 * 60, 15 * 60);
        world.Run(1);
        Assert.Equal(recorded, Lines());
    }

    [Fact]
    public void A_stage_is_shown_as_long_as_a_panel_holds_it()
    {
        using var world = new TestWorld();
        var scene = world.BareScene();
        var hero = new GameObject("hero stage");
        hero.SetActive(false);
        new GameObject("lobby").AddComponent<LobbyNode>(l => l.heroSlot = hero);
        UIBasePanel bag = new GameObject("bag").AddComponent<UIBasePanel>(), shop = new GameObject("shop").AddComponent<UIBasePanel>();

        scene.SetRenderSlotVisible(Slot.Hero, bag, false);      // held by nobody yet: nothing is made
        Assert.Equal(Vector3.Zero, hero.transform.LocalPosition);
        scene.SetRenderSlotVisible(Slot.Hero, bag, true);
        Assert.Equal((true, new Vector3(5000)), (hero.ActiveSelf, hero.transform.LocalPosition));
        scene.SetRenderSlotVisible(Slot.Hero, shop, true);
        scene.SetRenderSlotVisible(Slot.Hero, bag, false);
        Assert.True(hero.ActiveSelf);
        scene.SetRenderSlotVisible(Slot.Hero, shop, false);
        Assert.False(hero.ActiveSelf);

        scene.SetRenderSlotVisible(Slot.Hero, shop, true);
        scene.CloseAllRenderSlot();
        Assert.False(hero.ActiveSelf);
        scene.SetRenderSlotVisible(Slot.Hero, bag, true);
        scene.SetRenderSlotVisible(Slot.Hero, bag, false);
        Assert.False(hero.ActiveSelf);
        EngineObject.DestroyNow(hero);
        scene.SetRenderSlotVisible(Slot.Hero, null, true);
        scene.SetRenderSlotVisible(Slot.Count, null, true);
        scene.SetRenderSlotVisible(Slot.Null, bag, true);
    }

    [Fact]
    public void A_lost_network_is_told_after_every_third_failure_until_it_is_back()
    {
        string folder = Directory.CreateTempSubdirectory("page").FullName;
        File.WriteAllText(Path.Combine(folder, "page"), "here");
        using var server = new ContentServer(folder);
        server.Fail("page", Fault.NotFound, 3);
        using var game = new RealGame(.05);
        BuiltIn.Put("reachability", server.Url + "page");
        game.Until(UICommonNetMsgWindow.CheckInstance, "the message");
        Assert.InRange(server.Requests.Count, 2, 3);         // the next try is on its way already
        Assert.Contains("检查网络设置", UICommonNetMsgWindow.Need().textMsg!.text);
        game.Until(() => !UICommonNetMsgWindow.Need().gameObject.ActiveSelf, "the network");
        Assert.Equal(4, server.Requests.Count);
        game.World.Run(5);
        Assert.Equal(4, server.Requests.Count);
        Directory.Delete(folder, true);
    }

    [Fact]
    public void Maintenance_sends_the_lobby_back_to_the_login_when_it_is_meant()
    {
        string folder = Directory.CreateTempSubdirectory("maintain").FullName, file = Path.Combine(folder, "maintaintime", "global_maintain_time.txt");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        using var server = new ContentServer(folder);
        using var game = new RealGame();
        game.Until(() => game.World.World.FindComponent<LoginMain>() is not null, "the login");
        ResLoader.LoadSceneAsync("ZERER_Lobby");
        game.Until(ZERER_GlobalData.IsLobby, "the lobby");
        AppSetting.SetCDN(server.Url);

        Announce("someone else", "2029-01-01 00:00", "2031-01-01 00:00", 1);
        Assert.True(IsLobbyAfterACheck());
        Announce("all", "2029-01-01 00:00", "2031-01-01 00:00", 0);
        Assert.True(IsLobbyAfterACheck());
        Announce("all", "2029-01-01 00:00", "2029/01/02 00:00", 1);
        Assert.True(IsLobbyAfterACheck());
        File.Delete(file);
        Assert.True(IsLobbyAfterACheck());
        Announce(AppSetting.GetChannelName(), "2029-01-01 00:00", "2031-01-01 00:00", 1);
        IsLobbyAfterACheck();
        game.Until(() => !ZERER_GlobalData.IsLobby(), "the way to the login");
        Directory.Delete(folder, true);

        void Announce(string name, string from, string to, int status) => File.WriteAllText(file, $"name\tfrom\tto\tstatus\n{name}\t{from}\t{to}\t{status}\n");

        bool IsLobbyAfterACheck()
        {
            int before = Checks();
            game.World.FrameLength = 5;
            game.Until(() => Checks() > before, "the check");
            game.World.FrameLength = 1 / 60.0;
            for (int i = 0; i < 50; i++, Thread.Sleep(2)) game.World.Frame();
            return ZERER_GlobalData.IsLobby();
        }

        int Checks() => server.Requests.Count(path => path.StartsWith("maintaintime", StringComparison.Ordinal));           // it is asked for other things, too
    }
}
