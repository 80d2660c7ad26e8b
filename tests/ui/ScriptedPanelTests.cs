namespace Tests;

/// Windows as they arrive: templates and Lua classes in packages.
public sealed class ScriptedPanelTests : IDisposable
{
    const string Window = """
          Canvas
          GraphicRaycaster
          object btnBuy
            RectTransform sizeDelta=400,200
            Image
        """;

    const string Scripts = """
        class("Window")
        Window.m_compsDes = "btnBuy@Image"
        said = ""
        function Window:OnClickGo(go) said = said .. self.__className .. ":" .. go.Name .. " " end
        function Window:Show() self.this:Show() end
        function Window:___ShowFinished() said = said .. self.__className .. " shown " end
        """;

    readonly PackedGame game = new(
        ("lua/Language.lua", File.ReadAllText(Path.Combine(ScriptWorld.Root, "content/lua/Language.lua"))),
        ("lua/Window.lua", Scripts),
        ("lua/ShopWindow.lua", "class('ShopWindow', Window)"),
        ("lua/BossWindow.lua", "class('BossWindow', Window)\nBossWindow.m_mask = '3'"),
        ("lua/GoneWindow.lua", "class('GoneWindow', Window)"),
        ("lua/FishItem.lua", "class('FishItem')\nfunction FishItem:SetName(n) self.m_name = n end"),
        ("lua/UICommonToggle.lua", "class('UICommonToggle')\nfunction UICommonToggle:SetProperty(i, name, callback) self.m_name = i .. name callback(i, name) end"),
        ("windows/TabItem.prefab", "object TabItem\n  Image\n  Toggle\n"),
        ("lua/LuaGlobalFunc.lua", "class('LuaGlobalFunc')\nfunction LuaGlobalFunc:CoBattleWaitHide(window) said = (said or '') .. 'hidden ' window:HideInstant() end\nfunction LuaGlobalFunc:RemoveWindow(w) said = (said or '') .. 'removed ' end"),
        ("windows/ShopWindow.prefab", "object ShopWindow\n  UIBasePanel\n" + Window),
        ("windows/BossWindow.prefab", "object BossWindow\n  UIBasePanel excludeWindowNameList=ShopWindow\n" + Window),
        ("windows/FishItem.prefab", "object FishItem\n  Image\n"),
        ("windows/UICommonMsgWindow.prefab", """
            object UICommonMsgWindow
              Canvas
              GraphicRaycaster
              UICommonMsgWindow
              object textTitle
                Text
              object textMsg
                Text
              object btnOK
                RectTransform sizeDelta=400,200
                Image
                Button
                  onClick
                    - target=@UICommonMsgWindow:UICommonMsgWindow method=OnOK
            """),
        ("windows/UILoadingWindowRoot.prefab", """
            object UILoadingWindowRoot
              Canvas
              UILoadingWindow sliProgress=@bar txtProgress=@label
              object bar
                Slider
              object label
                Text
            """),
        ("lua/ClosedAtOnce.lua", "class('ClosedAtOnce', Window)\nfunction ClosedAtOnce:___ShowFinished() self.this:Hide() end"),
        ("lua/Turn.lua", "class('Turn', Window)\nfunction Turn:OnDisable() if next then next:Show() end end\nfunction Turn:OnClickGo() Client.UIManager.Get():DestroyPanel('Turn') end"),
        ("windows/ClosedAtOnce.prefab", "object ClosedAtOnce\n  UIBasePanel excludeWindowNameList=ShopWindow\n" + Window),
        ("windows/Turn.prefab", "object Turn\n  UIBasePanel\n" + Window),
        ("scenes/Sea.scene", "object LevelStartor\n  LevelStartor domain=Null\nobject Waves\n"),
        ("scenes/Pond.scene", "object LevelStartor\n  LevelStartor domain=Null\nobject Water\n"));

    readonly TestWorld world;

    public ScriptedPanelTests()
    {
        game.Pack().Start();
        world = game.World;
        PanelWorld.BuildInterface();
        if (!UIManager.CheckInstance()) new GameObject("Managers").AddComponent<UIManager>().gameObject.AddComponent<ObjectPoolManager>();
    }

    public void Dispose() => game.Dispose();

    static UIManager Manager => UIManager.Need();
    static LuaTable Class(string name) => LuaManager.Need().GetLuaTable(name)!;
    static string Said => LuaManager.Need().LuaEnv.Globals.Get<string>("said") ?? "";

    void Click()
    {
        var middle = new Vector2(world.World.Display.Width, world.World.Display.Height) / 2;
        world.World.Input.PushPointer(InputKind.PointerDown, middle);
        world.World.Input.PushPointer(InputKind.PointerUp, middle);
        world.Frame();
    }

    [Fact]
    public void A_window_of_a_script_hears_its_clicks_and_gives_way_to_one_that_it_does_not_go_with()
    {
        var shop = Manager.LoadLuaPanel(Class("ShopWindow"))!;
        var boss = Manager.LoadLuaPanel(Class("BossWindow"))!;
        Assert.Equal(3, Manager.FindWindow("BossWindow")!.maskFlag);
        shop.Get<Action<LuaTable>>("Show")!(shop);
        boss.Get<Action<LuaTable>>("Show")!(boss);
        world.Frames(2);
        Assert.Equal(["ShopWindow"], Manager.GetShowPanelList().Select(p => p.windowName));
        Click();
        Assert.Equal("ShopWindow shown ShopWindow:btnBuy ", Said);

        Manager.FindWindow("ShopWindow")!.Hide();
        Assert.Equal(["BossWindow"], Manager.GetShowPanelList().Select(p => p.windowName));
        Manager.DestroyPanel("BossWindow");
        Assert.EndsWith("BossWindow shown removed ", Said);
        Assert.Null(Manager.FindWindow("BossWindow"));
    }

    [Fact]
    public void A_missing_window_is_told_to_whoever_waits_for_it()
    {
        Assert.Null(Manager.LoadLuaPanel(Class("GoneWindow")));
        Assert.Contains(world.Complaints, c => c.Contains("GoneWindow_prefab not found!"));
        var called = 0;
        Manager.LoadLuaPanelAsync(Class("GoneWindow"), t => called += t is null ? 1 : 100);
        Manager.LoadLuaPanelAsync(Class("ShopWindow"), t => called += t is null ? 100 : 10);
        world.Until(() => called == 11, "both answers");
    }

    [Fact]
    public void Widgets_come_from_the_pool_with_their_script()
    {
        var item = Manager.LoadWidgetInstanceReturnLuaTable(Class("FishItem"), null, UIManager.ANCHOR, null)!;
        var go = item.Get<GameObject>("gameObject")!;
        Assert.Equal(Layers.Ui, go.Layer);
        Manager.SetGameObjectFree(go);
        Assert.False(go.ActiveInHierarchy);
        var loader = Manager.CoLoadWidgetInstanceReturnLuaTable(Class("FishItem"), null, UIManager.ANCHOR, null);
        world.Until(() => !loader.KeepWaiting);
        Assert.Same(go, loader.GetLuaTable()!.Get<GameObject>("gameObject"));
    }

    [Fact]
    public void The_loading_window_covers_a_change_of_scene_and_never_leaves_the_player_behind()
    {
        ResLoader.LoadPrefabInstance("UILoadingWindowRoot_prefab", GlobalObject.Need().transform, false);
        var window = UILoadingWindow.Need();
        window.HideInstant();
        window.SetSlider(.5f, "x", true);
        window.SetSlider(.3f, "x", true);
        Assert.Equal((.5f, "x 30%"), (window.sliProgress!.value, window.txtProgress!.text));

        ResLoader.LoadSceneWithLoading("Nowhere", LevelStartor.EDomain.Battle);
        Assert.True(window.IsVisible());
        world.Until(() => !window.IsVisible(), "the window to give up");
        Assert.Contains(world.Complaints, c => c.Contains("\"Nowhere\" could not be loaded"));
        Assert.True(UICommonMsgWindow.CheckIsActive());
        world.Frame();
        Click();
        Assert.False(UICommonMsgWindow.CheckIsActive());
        Assert.Equal("", Said);

        ResLoader.LoadSceneWithLoading("Pond", LevelStartor.EDomain.Battle);
        world.Until(() => Said != "", "the scene's scripts");
        Assert.Equal(("Pond", "hidden ", false), (world.World.Scene.Name, Said, window.IsVisible()));
    }

    static LuaTable Load(string name)
    {
        var window = Manager.LoadLuaPanel(Class(name))!;
        LuaManager.Need().LuaEnv.Globals.Set(name + "1", window);
        return window;
    }

    static void Show(LuaTable window) => window.Get<Action<LuaTable>>("Show")!(window);

    static string[] Shown => [.. Manager.GetShowPanelList().Select(p => p.windowName)];

    [Fact]
    public void Windows_may_close_and_open_others_from_their_own_callbacks()
    {
        LuaTable shop = Load("ShopWindow"), brief = Load("ClosedAtOnce"), boss = Load("BossWindow"), turn = Load("Turn");
        Show(shop);
        Show(brief);                                            // both wait for the shop to close
        Show(boss);
        Assert.Equal(["ShopWindow"], Shown);
        Manager.FindWindow("ShopWindow")!.Hide();                // the first to come closes itself at once, which looks at the waiting again
        Assert.Equal(["BossWindow"], Shown);
        Assert.Equal(1, Said.Split("BossWindow shown").Length - 1);
        Manager.FindWindow("BossWindow")!.Hide();
        Assert.Empty(Shown);

        LuaManager.Need().LuaEnv.Run("next = ShopWindow1", "test");
        Show(turn);
        world.Frames(2);
        Click();                                                // destroys the window in its own click; going, it opens the next
        world.Frames(2);
        Assert.Equal(["ShopWindow"], Shown);
        Assert.Null(Manager.FindWindow("Turn"));
        Assert.Empty(world.Complaints);
    }

    [Fact]
    public void A_window_that_arrives_after_its_scene_has_gone_is_let_go()
    {
        var called = 0;
        Manager.LoadLuaPanelAsync(Class("ShopWindow"), _ => called++);
        ResLoader.LoadSceneAsync("Pond");
        world.Until(() => world.World.Scene.Name == "Pond");
        world.Frames(20);
        Assert.Equal("", string.Join("\n", world.Complaints));
        Assert.Equal(1, called);
    }

    [Fact]
    public void The_last_of_two_changes_of_scene_wins()
    {
        ResLoader.LoadPrefabInstance("UILoadingWindowRoot_prefab", GlobalObject.Need().transform, false);
        var window = UILoadingWindow.Need();
        window.HideInstant();
        for (var frames = 0; frames < 8; frames += 2)
        {
            LuaManager.Need().LuaEnv.Run("said = ''", "test");
            ResLoader.LoadSceneWithLoading("Pond", LevelStartor.EDomain.Battle);
            world.Frames(frames);
            ResLoader.LoadSceneWithLoading("Sea", LevelStartor.EDomain.Battle);
            world.Until(() => !window.IsVisible(), "the window to go");
            world.Run(1);
            Assert.Equal(("Sea", "hidden ", false, frames), (world.World.Scene.Name, Said, window.IsVisible(), frames));
        }
        Assert.DoesNotContain(world.Complaints, c => !c.Contains("GetAsset failed:"));
    }

    [Fact]
    public void A_list_of_toggles_is_filled_by_scripts_and_its_first_one_is_on()
    {
        var tabs = CanvasWorld.New("Tabs");
        var group = tabs.AddComponent<ToggleGroup>();
        var list = tabs.AddComponent<UIToggleList>(l => (l.toggleAssetName, l.toggleNames) = ("TabItem", ["fish", "boss"]));
        var told = new List<string>();
        var loader = list.CoLoadToggleList(null, null, (i, name) => told.Add(i + name));
        world.Until(() => !loader.KeepWaiting, "the toggles");
        Assert.Equal(["0fish", "1boss"], loader.GetLoadedList().Select(t => t!.Get<string>("m_name")));
        Assert.Equal(["0fish", "0fish", "1boss"], told);
        Assert.Equal([true, false], list.GetComponentsInChildren<Toggle>().Select(t => t.isOn));
        Assert.Same(group.Active, list.GetComponentsInChildren<Toggle>()[0]);
    }
}
