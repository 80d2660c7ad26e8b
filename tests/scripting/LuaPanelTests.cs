namespace Tests;

public sealed class LuaPanelTests
{
    const string Shop = """
        class "Shop"
        Shop.m_compsDes = "buy @ Image, price@Text"
        log = ""
        function Shop:Init() self.m_comps.price.text = "5" end
        function Shop:OnClickGo(go) log = log .. "click " .. go.Name .. " " end
        function Shop:OnPressGo(go, down, data) log = log .. (down and "down " or "up ") .. data.button .. " " end
        function Shop:buy() log = log .. "buy " end
        """;

    [Fact]
    public void A_panel_gets_its_widgets_and_hears_their_pointers()
    {
        using var ui = new CanvasWorld();
        ScriptWorld.Give(("Shop", Shop));
        var panel = CanvasWorld.New("panel", ui.Canvas.transform);
        ui.Add<Image>("buy", 0, 0, 100, 100, panel.transform);
        var price = ui.Add<Text>("price", 200, 0, 100, 100, panel.transform);
        var behaviour = LuaManager.AddLuaBehaviour(LuaManager.Need().GetLuaTable("Shop")!, panel);
        Assert.Equal("5", price.text);
        ui.Frame();
        ui.Click(640, 360);                                    // the middle, where the panel lies
        Assert.Equal("down 0 up 0 click buy ", LuaManager.Need().LuaEnv.Globals.Get<string>("log"));
        EventSystem.Current!.SetSelected(panel.transform.Find("buy")!.gameObject);
        behaviour.OnButtonClick();
        Assert.EndsWith("buy buy ", LuaManager.Need().LuaEnv.Globals.Get<string>("log"));
    }

    [Fact]
    public void A_panel_with_a_look_of_its_own_takes_the_fields_away_meanwhile()
    {
        using var w = new ScriptWorld();
        w.BareScene(LevelStartor.EDomain.Actor);
        var field = new GameObject("field").AddComponent<SceneNode>();
        var panel = new GameObject("panel");
        panel.AddComponent<LuaBehaviour>(b => b.useUIModelPostInRoom = true);
        Assert.True(field.hideEffectGlobalVolume);
        panel.SetActive(false);
        Assert.False(field.hideEffectGlobalVolume);
    }

    [Fact]
    public void What_a_panel_asks_for_in_vain_is_told()
    {
        using var w = new ScriptWorld(("Poor", "class 'Poor' Poor.m_compsDes = 'none@Image, odd,'"));
        w.Bound("Poor");
        Assert.Equal(["thing comp missing:none", "LuaBinding m_compsDes Error:odd", "LuaBinding m_compsDes Error:"], w.Said.TakeLast(3));
    }

    [Fact]
    public void Authored_values_and_children_become_fields_on_first_use()
    {
        using var w = new ScriptWorld(("Card", "class 'Card' function Card:Awake() self.woke = self.this ~= nil end"), ("Child", "class 'Child'"));
        var o = new GameObject("card");
        var child = new GameObject("child", o.transform);
        child.AddComponent<LuaBehaviourAutoGen>(c => c.code = new TextAsset("") { Name = "Child" });
        var card = o.AddComponent<LuaBehaviourAutoGen>(c =>
        {
            c.code = new TextAsset("") { Name = "Card" };
            c.parameters =
            [
                new() { key = "int", intValue = 5 }, new() { key = "text", strValue = "x", intValue = 0 }, new() { key = "no", boolValue = -1 },
                new() { key = "colour", valueObject = Color.White }, new() { key = "enum", enumValue = 2 }, new() { key = "nothing" },
                new() { key = "list", arrayObjects = [child, null] },
            ];
            c.injectList =
            [
                new() { nodeName = "go", nodePath = "child", nodeClass = "Engine.GameObject" },
                new() { nodeName = "script", nodePath = "child", nodeClass = "LuaBehaviourAutoGen" },
                new() { nodeName = "lost", nodePath = "nowhere", nodeClass = "Engine.Transform" },
            ];
        });
        var t = card.luaTable!;
        w.Lua.LuaEnv.Globals.Set("t", t);
        Assert.Equal(true, w.Eval("t.woke and t.int == 5 and t.text == 'x' and t.no == false and t.enum == 2 and t.nothing == nil and t.colour.r == 1"));
        Assert.Equal(true, w.Eval("t.list[0] == t.go and t.list[1] == nil and #t.list == 2 and t.script.__className == 'Child'"));
        Assert.Contains("card lost is null 请重新注入 ", Assert.Single(w.Complaints));
        card.UnbindingLua();
        Assert.Equal(true, w.Eval("t.go == nil and t.int == 5"));
    }

    [Fact]
    public void Only_the_calls_without_arguments_bind_a_waiting_table()
    {
        using var w = new ScriptWorld(("Late", "class 'Late' function Late:f(n) end function Late:Go() self.went = true end"));
        var o = new GameObject("late");
        o.SetActive(false);
        var late = o.AddComponent<LuaBehaviour>(c => c.code = new TextAsset("") { Name = "Late" });
        Assert.False(late.CallFunc("f", 1));
        Assert.True(late.CallFunc("Go"));
        Assert.True(late.luaTable!.Get<bool>("went"));
        Assert.True(late.CallFunc("f", 1));
    }
}
