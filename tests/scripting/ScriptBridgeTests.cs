namespace Tests;

public sealed class ScriptBridgeTests
{
    const string Recorder = """
        class "Recorder"
        calls = ""
        for _, name in ipairs { "Awake", "Init", "OnEnable", "Start", "Update", "LateUpdate", "FixedUpdate", "OnDisable", "___OnDisable", "OnDestroy" } do
          Recorder[name] = function(self) calls = calls .. name .. " " end
        end
        """;

    [Fact]
    public void All_that_the_game_s_scripts_name_can_be_bound_before_they_call_it()
    {
        using var w = new ScriptWorld();
        var scripts = Directory.GetFiles(Path.Combine(ScriptWorld.Root, "content/lua"), "*.lua", SearchOption.AllDirectories);
        BoundAhead.Bind(scripts.Select(File.ReadAllBytes));
        Assert.True(ScriptMembers.Find(typeof(ZERER_GamePlayerNode), "FindPendingGoldInfo", false)!.Function!.IsBound);
        Assert.Empty(w.Complaints);
    }

    [Fact]
    public void A_component_that_is_bound_by_its_maker_hears_of_its_life_from_then_on()
    {
        using var w = new ScriptWorld(("Recorder", Recorder));
        var o = w.Bound("Recorder");
        Assert.Equal("Init ", w.Eval("calls"));
        Assert.Equal(true, w.Eval("(function() calls = '' return true end)()"));
        w.Frame();
        Assert.Equal("Start Update LateUpdate ", w.Eval("calls"));
        w.Eval("(function() calls = '' end)()");
        o.SetActive(false);
        w.Frame();
        o.SetActive(true);
        EngineObject.Destroy(o);
        w.Frames(2);
        Assert.Equal("OnDisable ___OnDisable OnEnable FixedUpdate Update LateUpdate OnDisable ___OnDisable OnDestroy ", w.Eval("calls"));
        Assert.Empty(w.Complaints);
    }

    [Fact]
    public void Binding_another_class_brings_its_frame_calls_and_ends_the_former_ones()
    {
        using var w = new ScriptWorld(
            ("Still", "class 'Still'"),
            ("Busy", "class 'Busy' n = 0 function Busy:Update() n = n + 1 end"));
        var behaviour = w.Bound("Still").GetComponent<LuaBehaviour>()!;
        w.Frame();
        behaviour.BindingLua("Busy");
        w.Frames(3);
        Assert.Equal(3, w.Eval("n"));
        behaviour.BindingLua("Still");
        w.Frames(3);
        behaviour.BindingLua("Busy");
        behaviour.UnbindingLua();
        w.Frames(3);
        Assert.Equal(3, w.Eval("n"));
        Assert.Equal(("Busy", (LuaTable?)null), (behaviour.className, behaviour.luaTable));
    }

    [Fact]
    public void Functions_are_called_by_name_and_path_and_their_errors_logged()
    {
        using var w = new ScriptWorld(("Caller", """
            class "Caller"
            Caller.inner = { add = function(self, a, b) self.sum = a + b end }
            function Caller:bad()
              error("no bait")
            end
            function Caller:gold(a, b) self.gold = b - a end
            """));
        var behaviour = w.Bound("Caller").GetComponent<LuaBehaviour>()!;
        Assert.True(behaviour.CallFunc("inner.add", 2, 3));
        Assert.Equal(5, behaviour.luaTable!.Get<int>("sum"));
        Assert.True(behaviour.CallFunc("gold", 9007199254740992, 9007199254740995));
        Assert.Equal(3, behaviour.luaTable.Get<int>("gold"));
        Assert.False(behaviour.CallFunc("inner.none", 1));
        Assert.False(behaviour.CallFunc(" "));
        Assert.Empty(w.Complaints);
        Assert.True(behaviour.CallFunc("bad"));
        Assert.Contains("call func error: Caller:4: no bait", Assert.Single(w.Complaints));
    }

    [Fact]
    public void A_script_hears_which_materials_a_body_has_been_given()
    {
        using var w = new ScriptWorld(("Dressed", "class 'Dressed' function Dressed:OnSkeletonMatReset(new) count, second = new.Length, new[1].Name end"));
        var o = w.Bound("Dressed");
        var body = o.AddComponent<SkinnedMeshRenderer>();
        o.AddComponent<SkeletonBindMetEvent>(tells => (tells.luaBehaviour, tells.skeletonRenderer) = (o.GetComponent<LuaBehaviour>()!, body));
        w.Frame();
        body.materials = [new Material(), new Material { Name = "Gold" }];
        Assert.Equal((2, "Gold"), (w.Eval("count"), w.Eval("second")));
        Assert.Empty(w.Complaints);
    }

    [Fact]
    public void The_environment_is_made_once_and_again_after_it_was_closed()
    {
        using var w = new ScriptWorld(("Language", "starts = (starts or 0) + 1  flags = { ZERIN_ANDROID, ClientRelease }"));
        w.Frames(2);
        w.Run(40);
        Assert.DoesNotContain("[login]LoadScript Language", w.Said);      // ticking makes none
        Assert.Equal(true, w.Eval("starts == 1 and flags[1] == true and flags[2] == false"));
        var first = w.Lua.LuaEnv;
        Assert.Same(first, w.Lua.LuaEnv);
        w.Lua.DisposeLuaEnv();
        Assert.NotSame(first, w.Lua.LuaEnv);
        Assert.Equal(2, w.Said.Count(s => s == "[login]LoadScript Language"));
    }

    [Fact]
    public void A_new_start_closes_the_environment_after_everybody_has_said_goodbye()
    {
        using var w = new ScriptWorld(("LuaGlobalFunc", """
            class "LuaGlobalFunc"
            function LuaGlobalFunc:OnDestroy() print("goodbye") end
            """));
        LuaGlobalFunc.ShowTip("hello");
        var first = w.Lua.LuaEnv;
        GlobalObject.DestroyInstance();
        Assert.Contains("goodbye", w.Said);
        Assert.True(LuaGlobalFunc.GetInstance() == null);
        w.Frame();
        Assert.True(first.Closed);
        GlobalObject.Initialize();
        Assert.NotSame(first, w.Lua.LuaEnv);
    }

    [Fact]
    public void Hot_fixes_get_their_instance_and_the_version()
    {
        using var w = new ScriptWorld(
            ("CommonFix", "class 'CommonFix' function CommonFix:DoHotfix(version) fixed = self.__className .. version end"),
            ("Empty", "class 'Empty'"), ("Broken", "class 'Broken' function Broken:DoHotfix() error('x') end"));
        w.Lua.DoHotfix("CommonFix");
        Assert.Equal("CommonFix" + Util.GetVersion(), w.Eval("fixed"));
        w.Lua.DoHotfix("Empty");
        w.Lua.DoHotfix("Nowhere");
        Assert.Contains("DoHotfix hotfix fixFun Error : Empty", w.Said);
        Assert.Contains("DoHotfix hotfix Error : Nowhere", w.Said);
        Assert.Throws<LuaException>(() => w.Lua.DoHotfix("Broken"));
    }

    [Fact]
    public void A_singleton_that_fails_or_loads_others_at_its_end_keeps_none_alive()
    {
        var scripts = Enumerable.Range(0, 20).Select(i => ($"Late{i}", $"singleton 'Late{i}'"))
            .Append(("Loader", "singleton 'Loader' function Loader:OnClear() for i = 0, 19 do local late = _G['Late' .. i] end error('tired') end"));
        using var w = new ScriptWorld([.. scripts, ("Plain", "singleton 'Plain' function Plain:OnClear() cleared = true end")]);
        w.Eval("Loader.GetInstance() and Plain.GetInstance()");
        w.Lua.CallClearAllSingletonInstances();
        Assert.Equal(true, w.Eval("cleared"));
        Assert.Contains("tired", Assert.Single(w.Complaints));
    }

    [Fact]
    public void A_scene_starts_even_if_clearing_the_singletons_fails()
    {
        using var w = new ScriptWorld(("Language", "function ClearAllSingletonInstances() error('stuck') end"));
        var startor = w.BareScene(LevelStartor.EDomain.Lobby);
        Assert.True(startor.isAwakeFinished);
    }

    [Fact]
    public void Lua_singletons_end_with_the_scene_unless_they_stay()
    {
        using var w = new ScriptWorld(
            ("DataCenterShop", "singleton 'DataCenterShop' function DataCenterShop:ctor() self.n = 0 end"),
            ("DataCenterPrivilegeAddition", "singleton('DataCenterPrivilegeAddition', nil, true)"));
        LuaTable Get(string name) => w.Lua.GetSingletonLuaObject(name)!;
        var (shop, privilege) = (Get("DataCenterShop"), Get("DataCenterPrivilegeAddition"));
        Assert.Same(shop, Get("DataCenterShop"));
        Assert.Equal(0, shop.Get<int>("n"));
        w.Lua.CallClearAllSingletonInstances();
        Assert.NotSame(shop, Get("DataCenterShop"));
        Assert.Same(privilege, Get("DataCenterPrivilegeAddition"));
        w.Lua.ClearPrivilegeAdditionSingleton();
        Assert.NotSame(privilege, Get("DataCenterPrivilegeAddition"));
        Assert.Null(w.Lua.GetSingletonLuaObject("DataCenterNowhere"));
        Assert.Contains("Lua type DataCenterNowhere is not found", w.Said);
    }

    [Theory]
    [InlineData("", true, false)]
    [InlineData("function M:HandleNetMsgCheckCSharp(t) return t ~= 5 end", false, false)]
    [InlineData("function M:HandleNetMsgCheckLua(t) return t == 5 end", true, true)]
    [InlineData("M.handlers = { [5] = print } function M:HandleNetMsgCheckLua(t) return self.handlers[t] end", true, true)]
    [InlineData("function M:HandleNetMsgCheckLua(t) return true end function M:HandleNetMsgCheckCSharp(t) return false end", false, true)]
    public void Scripts_decide_who_handles_a_message(string filters, bool client, bool script)
    {
        using var w = new ScriptWorld(("M", $$"""
            class "M"
            function M:HandleNetMsg(type, bytes, length, key) got = type .. #bytes .. bytes:byte(2) .. key end
            function M:HandleInsideMsgCheckLua() return true end
            {{filters}}
            """));
        var mediator = new Mediator("M");
        mediator.HandleNetMsg(5, [0, 200, 0], 3, "key");
        Assert.Equal((client, script ? "53200key" : null), (mediator.Got == 5, w.Eval("got")));
        mediator.HandleInsideMsg("gold", new[] { 1 });          // accepted, with no function to take it
        mediator.UpdateFiftyMs();
        Assert.Empty(w.Complaints);
    }

    sealed class Mediator(string file) : LuaLogicMediator(file)
    {
        public int Got;
        public override void OnHandleNetMsg(int iMsgType, byte[] pMsg, int iLen, string key) => Got = iMsgType;
    }

    [Theory]
    [InlineData("Client.Util.GetDicValue(Engine.Make.Map('int', 'string', { [3] = 'pike' }))[0].Value", "pike")]
    [InlineData("Client.Util.GetDicValue(Engine.Make.Map('int', 'string'))", null)]
    [InlineData("Client.MathUtil.CheckIfListEquals(Engine.Make.List('int', { 1, 2 }), Engine.Make.List('int', { 1, 2 }))", true)]
    [InlineData("Client.MathUtil.CheckIfListEquals(Engine.Make.List('int', { 1, 2 }), Engine.Make.List('int', { 1 }))", false)]
    [InlineData("Client.MathUtil.CheckIfListEquals(nil, Engine.Make.List('int'))", false)]
    [InlineData("Client.MathUtil.CheckIfListEquals(nil, nil)", true)]
    public void Scripts_need_not_say_what_a_list_or_a_map_holds(string call, object? result)
    {
        using var w = new ScriptWorld();
        Assert.Equal(result, w.Eval(call));
    }

    [Fact]
    public void Message_boxes_and_events_reach_the_scripts()
    {
        using var w = new ScriptWorld(("LuaGlobalFunc", """
            class "LuaGlobalFunc"
            function LuaGlobalFunc:CSharpShowMessage(m) message = m end
            function LuaGlobalFunc:SendGameEventGoldUpdate(a, b) gold = math.type(b) .. b - a end
            function LuaGlobalFunc:ShowWindowInstant(name) window = name end
            function LuaGlobalFunc:GetPopupWindowList(list) list:Add("Shop") end
            function LuaGlobalFunc:IsAvatarSkillAutoUsing() return true end
            """));
        bool confirmed = false;
        ZERER_LuaUIAlertPanel.GetInstance().ShowMessageTwoButton("?", "是", () => confirmed = true, "否");
        w.Eval("message.callBackConfirm()");
        Assert.True(confirmed);
        Assert.Equal("2温馨提示是否", w.Eval("message.iMsgType .. message.strTitle .. message.strConfirm .. message.strCancel"));
        ZERER_LuaUIAlertPanel.GetInstance().ShowMessageExit("", 5);
        Assert.Equal(true, w.Eval("message.showTop"));
        ZERER_LuaUIAlertPanel.GetInstance().ShowMessageExitToLogin("", 5);
        Assert.Equal(false, w.Eval("message.showTop"));
        LuaGlobalFunc.SendGameEventGoldUpdate(long.MaxValue - 2, long.MaxValue);
        Assert.Equal("integer2", w.Eval("gold"));
        var windows = new List<string>();
        LuaGlobalFunc.GetPopupWindowList(windows);
        Assert.Equal(["Shop"], windows);
        Assert.True(LuaGlobalFunc.IsAvatarSkillAutoUsing());
        LuaGlobalFunc.TriggerTalent(3);                          // the script lacks it
        w.World.Input.Push(new InputEvent(InputKind.KeyDown) { Key = Key.Escape });
        w.Frame();
        Assert.Null(w.Eval("window"));
        w.World.Input.Push(new InputEvent(InputKind.KeyUp) { Key = Key.Escape });
        w.Frame();
        Assert.Equal("UICommonSettingWindow", w.Eval("window"));
        Assert.Empty(w.Complaints);
    }

    [Fact]
    public void Routines_written_in_Lua_wait_like_any_other_and_end_with_their_object()
    {
        using var w = new ScriptWorld(("Waiter", """
            class "Waiter"
            steps = 0
            function Waiter:Init()
              self.this:StartRoutine(function()
                while true do
                  coroutine.yield(Engine.WaitSeconds(1))
                  steps = steps + 1
                end
              end)
            end
            """));
        var o = w.Bound("Waiter");
        w.Run(3.5);
        Assert.Equal(3, w.Eval("steps"));
        o.SetActive(false);
        w.Run(3);
        Assert.Equal(3, w.Eval("steps"));
        Assert.Empty(w.Complaints);
    }

    [Theory]
    [InlineData("Client.Util.EnumToInt32(Client.LevelStartor.EDomain.Lobby)", 1)]
    [InlineData("(function() local t = Engine.Make.Text() Client.Util.TimeFormat(t, 3725) return t:ToString() end)()", "01:02:05")]
    [InlineData("Client.BaseGameLogic.PLAYER_ADD .. Client.UlmoBaseGameLogic.LOGIN_CLIP_ROOM", "playerAddCommandloginClipRoom")]
    [InlineData("(function() Client.LuaGlobalFunc.GetInstance():EnterRoom(7) return room end)()", 7)]
    [InlineData("(function() Client.LuaGlobalFunc.EnterRoom(8) return room end)()", 8)]
    public void What_scripts_are_given_can_be_used_there(string script, object expected)
    {
        using var w = new ScriptWorld(("LuaGlobalFunc", "class 'LuaGlobalFunc' function LuaGlobalFunc:EnterRoom(id) room = id end"));
        Assert.Equal(expected, w.Eval(script));
        Assert.Empty(w.Complaints);
    }

    [Fact]
    public void A_class_that_could_not_be_found_while_a_scene_ended_is_there_in_the_next()
    {
        using var w = new ScriptWorld();
        Assert.Null(w.Eval("Late"));
        LuaManager.Source = name => name == "Late" ? "class 'Late'"u8.ToArray() : null;
        w.BareScene(LevelStartor.EDomain.Lobby);
        Assert.Equal("Late", w.Eval("Late and Late.__className"));
    }

    [Fact]
    public void Content_writes_the_events_of_timelines_and_any_value_for_a_script()
    {
        using var w = new ScriptWorld(("Actor", "class 'Actor' function Actor:hit(n, text) got = n .. text end"));
        Classes.Add(typeof(LuaBehaviour).Assembly);
        var assets = new LooseAssets();
        assets.Add("actor.prefab", """
            object Actor
              LuaBehaviour
                parameters
                  - key=tint valueObject=#ff0000
              ScriptEventReceiver
                mEventDic
                  eventNameList
                    - EventName=hit BindReceiver=true
                  eventReactions
                    -
                      - target=@ methodName=hit needSelf=true
                        parameter
                          - parameterStr=3 parameterType=LuaInt
                          - parameterStr=x
            """);
        var actor = GameObject.Instantiate(assets.Load<GameObject>("actor")!);
        actor.GetComponent<LuaBehaviour>()!.BindingLua("Actor");
        actor.GetComponent<ScriptEventReceiver>()!.OnNotify(null!, new ScriptEventEmitter { eventName = "hit" }, null!);
        Assert.Equal("3x", w.Eval("got"));
        Assert.Equal(new Color(1, 0, 0, 1), actor.GetComponent<LuaBehaviour>()!.parameters[0].ColorWrapper);
        Assert.Empty(w.Complaints);
    }

    [Fact]
    public void A_scene_s_main_script_goes_on_in_Lua()
    {
        using var w = new ScriptWorld(("Pond", """
            class "Pond"
            singleton "DataCenterPond"
            function DataCenterPond:OnClear() steps = steps .. "clear " end
            steps = ""
            for _, name in ipairs { "Awake", "Init", "OnResReady", "OnEnable", "OnNetReady", "OnDestroy" } do
              Pond[name] = function() steps = steps .. name .. " " end
            end
            """));
        w.World.ChangeScene("pond", () =>
        {
            var startor = w.BareScene();
            startor.gameObject.AddComponent<LuaSceneMainScript>(m => m.m_luaScriptName = "Pond");
        });
        w.Frames(3);
        Assert.Equal("Init OnResReady OnEnable OnNetReady ", w.Eval("steps"));
        w.Eval("(function() DataCenterPond.GetInstance() steps = '' end)()");
        w.World.ChangeScene("next", () => { });
        w.Frames(2);
        Assert.Equal("OnDestroy clear ", w.Eval("steps"));
        Assert.Empty(w.Complaints);
    }

    [Fact]
    public void The_team_s_script_keeps_its_mediator_when_the_connection_is_opened_anew()
    {
        using var w = new ScriptWorld(
            ("TeamUpMain", "class 'TeamUpMain'"),
            ("TeamUpUdpMediator", "class 'TeamUpUdpMediator' function TeamUpUdpMediator:ctor() team = self end"));
        var scene = w.BareScene();
        scene.OnTeamUpInit();
        w.Frames(2);
        scene.OnTeamUpInit();
        Assert.IsType<TeamUpLogicMediator>(w.Eval("team.this"));
    }
}
