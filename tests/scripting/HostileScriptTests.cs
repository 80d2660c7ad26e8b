namespace Tests;

/// Scripts come over the network. Whatever one tries, by malice or by mistake: it reads no file of the user, and the client
/// goes on.
public sealed class HostileScriptTests : IDisposable
{
    readonly ScriptWorld w = new();
    readonly string secret = Path.GetTempFileName();

    public HostileScriptTests() => File.WriteAllText(secret, "the user's own");

    public void Dispose()
    {
        w.Dispose();
        File.Delete(secret);
    }

    [Theory]
    [InlineData("""
        Client.AppSetting.SetCDN("file://" .. secret .. "?")
        local versions = Client.VersionMgr.Get() or Engine.GameObject("v"):AddComponent(Client.VersionMgr)
        versions:StartRoutine(versions:CoCheckClientVersion())
        loot = function() return versions.netVersion end
        """)]
    [InlineData("""
        Client.AppSetting.SetCDN("file://" .. secret .. "?")
        local info = Client.AssetBundleFileInfo()
        info.fileName, info.md5, info.size = "x.assetbundle", md5, 1000
        info:DwnloadStart()
        loot = function() info:DwnloadUpdate() return Client.Util.ReadTextFile(Client.AssetBundleFileInfo.GetDiskFileUrl(md5)) end
        """)]
    [InlineData("""
        local info = Client.AssetBundleFileInfo()
        info.fileName, info.md5, info.enscryptType = "x.assetbundle", md5, 1
        info.fileNameWithMd5 = ("../"):rep(20) .. secret
        Client.AssetBundleCatalogMgr.Get().localFileList:Add(info.fileNameWithMd5)
        Client.AssetBundleCatalogMgr.Get().mInfoList:Add(info)
        pcall(function() info.enscryptType = 2 info:DwnloadStart() end)
        pcall(function() Client.AssetBundleCatalogMgr.Get():CopyEnscryptFileToDisk() end)
        loot = function() return Client.Util.ReadTextFile(Client.AssetBundleFileInfo.GetDiskFileUrl(md5)) end
        """)]
    [InlineData("""
        local stream = Engine.EventCall()
        stream.target, stream.method, stream.argument = Client.LuaManager.Get(), "set_Source", ""
        local signal = Engine.Signal()
        signal.calls:Add(stream)
        signal:Invoke()
        loot = function() return Client.LuaManager.set_Source or Client.LuaManager.Source end
        """)]
    public void No_file_outside_of_the_game_s_folders_can_be_read(string script)
    {
        w.Lua.LuaEnv.Globals.Set("secret", secret);
        w.Lua.LuaEnv.Globals.Set("md5", Util.GetFileMd5FromStream(secret));
        w.Lua.LuaEnv.Run(script, "thief");
        for (int i = 0; i < 50; i++)
        {
            w.Frame();
            Thread.Sleep(5);
            Assert.DoesNotContain("own", w.Eval("loot()")?.ToString() ?? "");
        }
    }

    [Theory]
    // a list where a map with text keys is wanted
    [InlineData("Engine.Make.Map('string', 'int', {1, 2, 3})")]
    [InlineData("Engine.Make.Map('int', 'int', {a = 1})")]
    // what sets itself off
    [InlineData("""
        local toggle, other = Engine.GameObject("t"):AddComponent(Engine.Toggle), nil
        for _, value in ipairs { "true", "false" } do
          local call = Engine.EventCall()
          call.target, call.method, call.argument = toggle, "set_isOn", value
          toggle.onValueChanged.calls:Add(call)
        end
        toggle.isOn = true
        toggle.isOn = false
        """)]
    [InlineData("""
        local template = Engine.GameObject("t")
        template:SetActive(false)
        for i = 1, 3 do template:AddComponent(Client.ActorEffectLoader).prefab = template end
        template:SetActive(true)
        """)]
    [InlineData("""
        local o = Engine.GameObject("o")
        o:AddComponent(Client.LuaBehaviour)
        local call = Client.ScriptEventCall()
        call.target, call.methodName = o, "go"
        local texts = call.parameter.parameterList
        for i = 1, 1100000 do texts:Add(Client.ParameterStruct()) end
        class "Million" function Million:go() end
        Client.LuaManager.AddLuaBehaviour(Million, o)
        call:Invoke()
        """)]
    [InlineData("local s = Engine.Sequence() s:Append(s) s:Append(s)")]
    [InlineData("local a, b = Engine.GameObject('a'), Engine.GameObject('b') a.transform:SetParent(b.transform) b.transform:SetParent(a.transform) b:SetActive(false)")]
    [InlineData("local l = Engine.Make.List('object') l:Add(l) return Client.JsonUtil.SerializeObject(l)")]
    [InlineData("local l = {} l[1] = l return Client.JsonUtil.SerializeObject(l)")]
    [InlineData("local function deep(n) local l = Engine.Make.List('object') if n > 0 then l:Add(deep(n - 1)) end return l end Client.JsonUtil.SerializeObject(deep(150))")]
    [InlineData("Engine.World.Current:Dispose()")]
    [InlineData("Engine.World(nil)")]
    [InlineData("local pool = Client['ClassObjectPool`1[[System.Diagnostics.Process, System.Diagnostics.Process]]'] return pool():New()")]
    [InlineData("Client.GlobalObject.DestroyInstance()")]
    [InlineData("return Engine.Make.Text():Insert(0, 'x', 2000000000)")]
    [InlineData("return ('x'):rep(1 << 40)")]
    [InlineData("local n = 0 Engine.Tween.To(function() return n end, function(v) n = v end, 1, 0):SetLoops(-1)")]
    [InlineData("Engine.Sequence():SetLoops(-1)")]
    [InlineData("local s = Engine.Sequence() s:AppendCallback(function() end) s:SetLoops(-1)")]
    [InlineData("Client.TimerManager.Get():AddEvent(function() Client.TimerManager.Get():AddEvent(function() end, 0) end, 0)")]
    [InlineData("local g = Engine.GameObject('g') local t = g:AddComponent(Engine.Text) t.fontSize = 1000000000 t.text = ('x'):rep(1000000)")]
    [InlineData("Engine.Time.Scale = 1e300")]
    [InlineData("Engine.Time.Scale = 0/0")]
    [InlineData("Engine.App.FrameRate = -1")]
    [InlineData("Engine.EngineObject.DestroyNow(Client.LuaManager.Get().gameObject)")]
    [InlineData("Client.ZERER_ConfigMonsterSunDisc():CombinationSum({ 1 }, 2000000000, 2000000000)")]
    [InlineData("Client.ZERER_ConfigMonsterSunDisc():CombinationSum({ 2, 4, 6, 8, 10, 12, 14, 16 }, 2001, 1000)")]
    [InlineData("Client.ZERER_ConfigPrivilegePackageInfo():GetPrivilege(2147483647)")]
    [InlineData("local g = Engine.GameObject('g') local p = g:AddComponent(Engine.ParticleSystem) p.rate = 1e30 p.maxParticles = 2000000000")]
    [InlineData("Engine.Texture2D(1000000, 1000000)")]
    [InlineData("Engine.Picture(0, 5):ToPng()")]
    [InlineData("local top for i = 1, 200000 do local o = Engine.GameObject('o') if top then top.transform:SetParent(o.transform) end top = o end")]
    [InlineData("local o = Engine.GameObject('o') for i = 1, 200000 do o = Engine.GameObject('o', o.transform) end")]
    [InlineData("local s = Engine.Sequence() for i = 1, 200000 do local outer = Engine.Sequence() outer:Append(s) s = outer end")]
    [InlineData("local s = Engine.Sequence() for i = 1, 200000 do local inner = Engine.Sequence() s:Append(inner) s = inner end")]
    [InlineData("Engine.GameObject('thief', Engine.GameObject('o').transform, Engine.GameObject('victim').transform)")]
    [InlineData("string.format = nil table.concat = nil select = nil error = nil print('x')")]
    [InlineData("setmetatable(_G, nil) class = nil Client = nil")]
    public void The_client_goes_on(string script)
    {
        try { w.Lua.LuaEnv.Run(script, "bully"); }
        catch (LuaException) { }
        w.Frames(5);
        GlobalObject.Initialize();
        Assert.Equal(3, w.Eval("1 + 2"));
    }

    [Theory]
    [InlineData("local all = {} while true do all[#all + 1] = string.format('%s%d', ('x'):rep(1 << 20), #all) end")]
    [InlineData("local s = 'x' while true do s = table.concat { s, s } end")]
    [InlineData("local s = 'x' while true do s = s:gsub('x', 'xx') end")]
    [InlineData("local s = 'x' while true do s = Client.Util.Format('{0}{0}', s) end")]
    [InlineData("return Client.Util.Format('{0:D999999999}', 1)")]
    [InlineData("local l = Engine.Make.List('int', { 1 }) while true do l:AddRange(l) end")]
    [InlineData("local all = {} while true do all[#all + 1] = Engine.Make.Array('byte', 60000000) end")]
    [InlineData("return Engine.Make.Array('long', 2000000000)")]
    [InlineData("Client.ZERER_ConfigMonsterSunDisc():CombinationSum({ 1, 2, 3, 4, 5, 6, 7, 8 }, 1000, 1000)")]
    public void No_script_fills_the_memory(string script)
    {
        w.Lua.LuaEnv.MostMemory = 200 << 20;
        long before = GC.GetTotalMemory(true);
        Assert.Throws<LuaException>(() => w.Lua.LuaEnv.Run(script, "glutton"));
        Assert.InRange(GC.GetTotalMemory(false) - before + w.Lua.LuaEnv.MemoryInUse * 1024L, 0, 900 << 20);
        w.Lua.LuaEnv.Collect();
        Assert.Equal(3, w.Eval("1 + 2"));
    }

    [Theory]
    [InlineData("coroutine.wrap(function() while true do end end)()")]
    [InlineData("while true do coroutine.resume(coroutine.create(function() while true do end end)) end")]
    [InlineData("while true do coroutine.resume(coroutine.create(function() end)) end")]
    [InlineData("coroutine.close((function() local co = coroutine.create(function() local x <close> = setmetatable({}, { __close = function() while true do end end }) coroutine.yield() end) coroutine.resume(co) return co end)())")]
    [InlineData("Engine.GameObject('o'):AddComponent(Engine.Image):StartRoutine(function() while true do end end)")]
    [InlineData("setmetatable({}, { __gc = function() while true do end end }) for i = 1, 100000 do local t = { i } end")]
    [InlineData("table.sort({ 1, 2, 3 }, function() while true do end end)")]
    [InlineData("while true do Engine.GameObject.Find('x') end")]
    [InlineData("while true do pcall(Engine.GameObject.Find, 'x') end")]
    [InlineData("while true do print('x') end")]
    [InlineData("return ('a'):rep(60):find(('a?'):rep(60) .. ('a'):rep(60))")]
    [InlineData("return ('a'):rep(300000):gsub('.-b', '')")]
    [InlineData("table.move({}, 1, 1 << 60, 2)")]
    [InlineData("table.insert(setmetatable({}, { __len = function() return 1 << 60 end }), 1, 'x')")]
    [InlineData("local t = { 1, 2, 3, 4 } for i = 0, 60 do t[5 << i] = 1 end table.remove(t, 1)")]
    [InlineData("return (''):rep(1 << 60)")]
    public void No_loop_lasts(string script)
    {
        w.Lua.LuaEnv.Patience = 0.5;
        var before = Environment.CpuUsage.TotalTime;                // others on the machine don't change it
        try { w.Lua.LuaEnv.Run(script, "sloth"); }
        catch (LuaException) { }
        w.Lua.LuaEnv.Collect();
        w.Frames(3);
        Assert.InRange((Environment.CpuUsage.TotalTime - before).TotalSeconds, 0, 4);
        Assert.Equal(3, w.Eval("1 + 2"));
    }
}
