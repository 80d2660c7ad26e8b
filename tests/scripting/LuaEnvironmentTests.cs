using System.Runtime.CompilerServices;

namespace Tests;

public sealed class LuaEnvironmentTests : IDisposable
{
    readonly LuaEnvironment lua;

    public LuaEnvironmentTests()
    {
        ScriptClass.Show("Tests", typeof(Shop).Assembly);
        lua = new LuaEnvironment();
    }

    public void Dispose() => lua.Dispose();

    object? Eval(string text) => lua.Load(text.Contains("return") ? text : "return " + text, "test").CallWith();

    /// Long texts are searched by a matcher of our own, short ones by the language's.
    [Theory]
    [InlineData("(('ab=cd; '):rep(3000) .. 'x(y(z))=9'):gsub('(%w-)=(%w+)', '%2=%1')")]
    [InlineData("(('ab=cd; '):rep(3000)):gsub('(%w-)=(%w+);%s*', '%2<%0>%1%%', 2000)")]
    [InlineData("(('ab=cd; '):rep(3000)):gsub('%w+=?', { ['ab='] = 7, cd = false })")]
    [InlineData("(('ab=cd; '):rep(3000)):gsub('()(%a?)[=;]*', function(at, a) return a and at .. a end)")]
    [InlineData("(('ab '):rep(9000) .. 'x(y(z))-9'):match('%s*(%f[x]%w*%b())%s-%-()')")]
    [InlineData("(('ab '):rep(9000) .. 'fin'):find('[^%sa-b]+$')")]
    [InlineData("(('ab '):rep(9000) .. '[fin]'):find('([%]%[]).-([%]%[])', -5)")]
    [InlineData("(('ab '):rep(9000)):find('^b*a*c')")]
    [InlineData("(('ab '):rep(9000) .. 'c%d-'):match('((%a)%%.)(%-*)$')")]
    [InlineData("(('ab '):rep(9000) .. 'xyzyzy'):find('x([yz]+)%1')")]
    [InlineData("(('ab '):rep(9000)):gsub('%s*', '-')")]
    [InlineData("(('ab '):rep(9000)):gsub('^a*b*', '')")]
    [InlineData("(function() local all = {} for a, at in (('ab '):rep(9000)):gmatch('(%a*)()') do all[#all + 1] = a .. at end return table.concat(all, ',') end)()")]
    public void Patterns_find_the_same_in_long_texts(string search)
    {
        string script = $"local function join(...) local t = table.pack(...) for i = 1, t.n do t[i] = tostring(t[i]) end return table.concat(t, '|') end return join({search})";
        using var bare = new KeraLua.Lua();
        Assert.False(bare.DoString(script));
        Assert.Equal(bare.ToString(-1), Eval(script));
    }

    [Fact]
    public void What_the_library_refuses_is_told_with_the_script_s_own_line()
    {
        var e = Assert.Throws<LuaException>(() => lua.Run("local a = 1\ntable.insert(nil, a)", "Shop"));
        Assert.StartsWith("Shop:2: bad argument #1 to 'insert'", e.Text);
    }

    [Theory]
    // values and members
    [InlineData("Tests.Shop().Title", "shop")]
    [InlineData("Tests.Shop(4).Twice", 8)]
    [InlineData("Tests.Shop():Add(2, 3)", 5)]
    [InlineData("Tests.Shop():Add(6 / 2, 3)", 6)]
    [InlineData("Tests.Shop():WhatAVeryLongNameForSuchASmallFunctionThisIs()", 1)]
    [InlineData("Tests.Shop.Motto", "鱼")]
    [InlineData("Tests.Shop.Fortune", 9223372036854775807)]
    [InlineData("local s = Tests.Shop() s.bank = 9007199254740993 return s.bank + 1", 9007199254740994)]
    [InlineData("Tests.Shop.Owner = 'Wu' local o = Tests.Shop.Owner Tests.Shop.Owner = 'Li' return o", "Wu")]
    [InlineData("Tests.Shop().unheardOf", null)]
    // enumerations are integers
    [InlineData("Tests.Shop.Kind.Rod", 5)]
    [InlineData("Tests.Shop():Next(Tests.Shop.Kind.Bait)", 5)]
    [InlineData("local s = Tests.Shop() s.kind = 5 return s.kind", 5)]
    // overloads, exact match first
    [InlineData("Tests.Shop():Pick(1)", "int")]
    [InlineData("Tests.Shop():Pick(1 << 40)", "long")]
    [InlineData("Tests.Shop():Pick(1.5)", "float")]
    [InlineData("Tests.Shop():Pick(2.0)", "float")]
    [InlineData("Tests.Shop():Pick('1')", "string")]
    [InlineData("Tests.Shop():Pick(1, 2)", "int int")]
    [InlineData("Tests.Shop():Pick(print)", "function")]
    [InlineData("Tests.Shop():Pick(Tests.Shop())", "shop")]
    [InlineData("Tests.Shop():Pick(Tests.Shop.Ware())", "ware")]
    [InlineData("Tests.Shop():Pick(Tests.Shop)", "class")]
    // lists that tell their own length
    [InlineData("local t = setmetatable({ 1, 2, 3 }, { __len = function(t) return rawlen(t) end }) table.insert(t, 1, 0) table.remove(t, 2) table.sort(t, function(a, b) return a > b end) return table.concat(t)", "320")]
    // out, ref, defaults, the rest
    [InlineData("local ok, price, note = Tests.Shop():TryFind('rod') return tostring(ok) .. price .. note", "true7rod!")]
    [InlineData("Tests.Shop():Grow(3)", 4)]
    [InlineData("Tests.Shop():Greet('Wu')", "Hello Wu")]
    [InlineData("Tests.Shop():Greet('Wu', nil, 2)", "Hello Hello Wu")]
    [InlineData("Tests.Shop():Sum(1, 2, 3)", 6)]
    [InlineData("Tests.Shop():Sum({4, 5})", 9)]
    [InlineData("Tests.Shop():Sum()", 0)]
    [InlineData("Tests.Shop():CountAll('a', 1, nil, 'x')", 3)]
    [InlineData("Tests.Shop():Total({1, 2, 3})", 6)]
    // exact kinds in objects
    [InlineData("Tests.Shop():KindOf(1)", "Int32")]
    [InlineData("Tests.Shop():KindOf(Engine.Make.Number('long', 1))", "Int64")]
    [InlineData("Tests.Shop():KindOf(Engine.Make.Array('int', {1, 2}))", "Int32[]")]
    [InlineData("Tests.Shop():KindOf(Engine.Make.Array('byte', 3))", "Byte[]")]
    // bytes travel whole
    [InlineData("(Tests.Shop():Mirror('\\0\\255a') == 'a\\255\\0')", true)]
    // generic calls through a class
    [InlineData("Tests.Shop():Make(Tests.Shop.Ware).price", 0)]
    // lists and maps
    [InlineData("local s = Tests.Shop() s.wares:Add(Tests.Shop.Ware()) s.wares[0].price = 3 return s.wares[0].price + #s.wares", 4)]
    [InlineData("Tests.Shop().wares[5]", null)]
    [InlineData("Tests.Shop().prices[2]", 5)]
    [InlineData("local t = 0 for i, p in pairs(Tests.Shop().prices) do t = t + i * p end return t", 14)]
    [InlineData("local s = Tests.Shop() s.stock.bait = 4 s.stock['rod'] = 5 local t = 0 for k, n in pairs(s.stock) do t = t + n + #k end return t", 16)]
    [InlineData("local s = Tests.Shop() local w = Tests.Shop.Ware() s.byId[7] = w return s.byId[7] == w and s.byId[8] == nil", true)]
    // vectors
    [InlineData("local v = Engine.Vector3(1, 2, 3) * 2 + Engine.Vector3.One return v.x * 100 + v.y * 10 + v.z", 357.0)]
    [InlineData("local s = Tests.Shop() s.place = Engine.Vector3(1, 2, 3) local p = s.place p.y = 9 return p.y + s.place.y", 11.0)]
    [InlineData("Engine.Vector2(1, 2) == Engine.Vector2(1, 2)", true)]
    // identity
    [InlineData("local s, w = Tests.Shop(), Tests.Shop.Ware() s.best = w s.wares:Add(w) return rawequal(s.best, s.wares[0])", true)]
    // metatables count in what C# reads, dots walk
    [InlineData("Tests.Hidden", null)]
    public void Scripts_see(string script, object? expected)
    {
        for (int i = 0; i < 2; i++) Assert.Equal(expected, Eval(script));
    }

    [Fact]
    public void Answers_stay_the_same_when_the_accessors_are_compiled()
    {
        Assert.Equal(true, Eval("""
            local s = Tests.Shop()
            for i = 1, 300000 do
              s.gold = i
              local ok, price, note = s:TryFind("rod")
              if s.Twice ~= 2 * i or s:Add(i, 1) ~= i + 1 or price ~= 7 or note ~= "rod!" or s:Pick(i) ~= "int" or s:Greet("a") ~= "Hello a" then return i end
              s.place = Engine.Vector3(i, 0, 0)
              if s.place.x ~= i or s.prices[1] ~= 4 or s.prices[9] ~= nil then return -i end
            end
            return true
            """));
    }

    [Theory]
    [InlineData("Tests.Shop():GetType()")]
    [InlineData("local d = Tests.Shop() d.onSale = print return d:Secret()")]
    [InlineData("os.execute('true')")]
    [InlineData("io.open('/etc/passwd')")]
    [InlineData("debug.getregistry()")]
    [InlineData("require('os').execute('true')")]
    [InlineData("dofile('/etc/passwd')")]
    [InlineData("load(string.dump(function() end))()")]
    [InlineData("load('\\27Lua')()")]
    [InlineData("assert(load(Tests.Shop():Mirror('auL\\27'), 'x', 'b'))()")]
    [InlineData("Tests.Shop().Motto.x.y")]
    [InlineData("Tests.Shop():Add(1.5, 2)")]
    [InlineData("Tests.Shop():Add(1 << 40, 2)")]
    [InlineData("Tests.Shop():Add('x', 2)")]
    [InlineData("Tests.Shop().Add(1, 2)")]
    [InlineData("Tests.Shop():Pick({})")]
    [InlineData("local s = Tests.Shop() s.unheardOf = 1 return s")]
    [InlineData("local function f() return f() + 1 end return f()")]
    [InlineData("local s = Tests.Shop() s.onSale = function() s:Sell(1) end return s:Sell(1)")]
    [InlineData("local f f = function() local x = coroutine.wrap(f)() return x end return f()")]
    [InlineData("setmetatable({}, {__index = function(t, k) return t[k] end}).x")]
    [InlineData("getmetatable(Tests.Shop()).__index(1, 2)")]
    public void Ends_in_an_error_that_names_the_line_and_leaves_the_environment_well(string script)
    {
        var e = Assert.Throws<LuaException>(() => Eval(script));
        Assert.Contains("test:1:", e.Message);
        Assert.Equal(3, Eval("1 + 2"));
    }

    [Fact]
    public void An_error_below_two_languages_tells_both_stacks()
    {
        var e = Assert.Throws<LuaException>(() => Eval("""
            local function sell(s)
              s:Fail()
            end
            sell(Tests.Shop())
            return 1
            """));
        Assert.StartsWith("test:2: Shop.Fail: InvalidOperationException: sold out", e.Text);
        Assert.Contains("in local 'sell'", e.Message);
        Assert.Contains("at Tests.Shop.Fail()", e.Message);
        Assert.IsType<InvalidOperationException>(e.InnerException);
        Assert.Equal("test:1: Shop.Fail: InvalidOperationException: sold out", Eval("select(2, pcall(function() Tests.Shop():Fail() end))"));
    }

    [Fact]
    public void Functions_go_into_events_and_out_again()
    {
        var shop = new Shop();
        lua.Globals.Set("shop", shop);
        lua.Run("""
            total = 0
            function count(n) total = total + n end
            shop:add_Sold(count)
            shop:add_onSale(function() total = total + 100 end)
            shop:Sell(3)
            shop:remove_Sold(count)
            shop:Sell(3)
            shop.priceOf = function(n) return n / 4 end
            """, "test");
        Assert.Equal(203, lua.Globals.Get<int>("total"));
        Assert.Equal(0.5f, shop.priceOf!(2));
        Assert.Equal(true, Eval("shop.priceOf(3) == 0.75 and shop.onSale ~= nil"));
    }

    [Fact]
    public void Tables_keep_their_identity_and_their_class()
    {
        lua.Run("""
            Base = { hello = function(self, n) return self.name .. n end }
            thing = setmetatable({ name = "pike", inner = { deep = { f = function() return "here" end } } }, { __index = Base })
            """, "test");
        var thing = lua.Globals.Get<LuaTable>("thing")!;
        Assert.Same(thing, lua.Globals.Get<LuaTable>("thing"));
        Assert.Equal("pike3", thing.Get<Func<LuaTable, int, string>>("hello")!(thing, 3));
        Assert.Equal("here", thing.GetPath<LuaFunction>("inner.deep.f")!.Ask<string>());
        Assert.Null(thing.GetPath<LuaFunction>("inner.no.f"));
        Assert.Null(thing.Get<Action>("name"));
        var shop = new Shop { anything = thing };
        lua.Globals.Set("shop", shop);
        Assert.Equal(true, Eval("shop.anything == thing"));
    }

    [Fact]
    public void A_destroyed_object_arrives_as_nil_and_one_that_is_still_held_tells_so()
    {
        var crab = new Crab { Name = "Karl" };
        lua.Globals.Set("crab", crab);
        Assert.Equal(10, Eval("crab.legs"));
        crab.Die();
        Assert.Equal(true, Eval("IsNil(crab) and tostring(crab) == 'null'"));
        Assert.Contains("destroyed", Assert.Throws<LuaException>(() => Eval("crab.legs")).Message);
        lua.Tick();
        Assert.Equal(true, Eval("IsNil(crab) and tostring(crab) == 'null'"));
        lua.Globals.Set("crab", crab);
        Assert.Equal(true, Eval("crab == nil"));
        Assert.Equal(0, lua.ObjectCount);
    }

    [Fact]
    public void A_Lua_function_runs_as_a_routine()
    {
        var shop = new Shop();
        lua.Globals.Set("shop", shop);
        lua.Run("""
            shop:Begin(function()
              for i = 1, 3 do shop.gold = i coroutine.yield(i * 0.5) end
              shop:Fail()
            end)
            """, "test");
        var waits = new List<object?>();
        var e = Assert.Throws<LuaException>(() => { while (shop.routine!.MoveNext()) waits.Add(shop.routine.Current); });
        Assert.Equal([0.5, 1.0, 1.5], waits);
        Assert.Contains("test:3:", e.Message);
        Assert.False(shop.routine!.MoveNext());
    }

    [Fact]
    public void Ending_a_routine_that_a_script_has_resumed_by_itself_lets_it_run_to_its_end()
    {
        var shop = new Shop();
        lua.Globals.Set("shop", shop);
        lua.Globals.Set("stop", () => ((IDisposable)shop.routine!).Dispose());
        lua.Run("""
            shop:Begin(function()
              co = coroutine.running()
              coroutine.yield()
              stop()
              for i = 1, 1000 do shop.gold = shop.gold + #{ i } end
              return "end"
            end)
            """, "test");
        Assert.True(shop.routine!.MoveNext());
        Assert.Equal("end", Eval("select(2, coroutine.resume(co))"));
        Assert.Equal(1000, shop.gold);
        Assert.False(shop.routine!.MoveNext());
        shop.Begin(null!);
        lua.Run("shop:Begin(function() shop.routine:MoveNext() end)", "test");
        Assert.Contains("step itself", Assert.Throws<LuaException>(() => shop.routine!.MoveNext()).Message);
    }

    [Theory]
    [InlineData("while true do end", "more than 0.5 seconds")]
    [InlineData("while true do pcall(function() while true do end end) end", "more than 0.5 seconds")]
    [InlineData("local s = Tests.Shop() while true do s:Add(1, 2) end", "more than 0.5 seconds")]
    public void A_script_that_never_returns_is_ended(string script, string reason)
    {
        lua.Patience = 0.5;
        var e = Assert.Throws<LuaException>(() => lua.Run(script, "test"));
        Assert.StartsWith("test:1: the script ran for " + reason, e.Text);
        lua.Globals.Set("shop", new Shop());
        Assert.Equal(45, Eval("local n = 0 for i = 1, 9 do n = n + shop:Add(i, 0) end return n"));
    }

    [Fact]
    public void The_result_of_an_unfinished_task_is_an_error_not_a_wait()
    {
        var shop = new Shop();
        lua.Globals.Set("shop", shop);
        Assert.Contains("yield it first", Assert.Throws<LuaException>(() => Eval("shop:Catch().Result")).Text);
        shop.catching.SetResult(3);
        Assert.Equal(3, Eval("shop:Catch().Result"));
    }

    [Fact]
    public void Require_asks_the_loaders_once()
    {
        var asked = new List<string>();
        lua.AddLoader(name => { asked.Add(name); return name == "a.b" ? "\uFEFFreturn { n = 1, name = ... }"u8.ToArray() : null; });
        Assert.Equal(true, Eval("require('a.b') == require('a.b') and require('a.b').name == 'a.b'"));
        Assert.Equal(["a.b"], asked);
        Assert.Contains("module 'c' not found", Assert.Throws<LuaException>(() => Eval("require('c')")).Text);
    }

    [Fact]
    public void What_outlives_its_environment_does_nothing()
    {
        var shop = new Shop();
        var old = new LuaEnvironment();
        old.Globals.Set("shop", shop);
        old.Run("shop.onSale = function() shop.gold = 1 end  shop.priceOf = function() return 5 end  t = { a = 1 }", "test");
        var table = old.Globals.Get<LuaTable>("t")!;
        old.Globals.Set("stop", old.Dispose);
        old.Run("stop() shop.gold = 7", "test");              // closes when the script has returned
        Assert.True(old.Closed);
        shop.Sell(1);
        Assert.Equal((7, 0f, 0), (shop.gold, shop.priceOf!(1), table.Get<int>("a")));
        lua.Globals.Set("foreign", table);
        Assert.Equal(true, Eval("foreign == nil"));
    }

    /// A script that looks players up by their names asks for another key each time.
    [Fact]
    public void Keys_that_scripts_look_for_in_a_map_are_not_kept_for_ever()
    {
        lua.Globals.Set("map", new Dictionary<string, int>());
        lua.Run("for i = 1, 100 do map['first' .. i] = i end", "test");
        lua.Collect();
        long before = GC.GetTotalMemory(true);
        lua.Run("for i = 1, 20000 do local _ = map['key' .. i] end for i = 1, 20000 do map['key' .. i] = 1 map:Remove('key' .. i) end", "test");
        lua.Collect();
        Assert.InRange(GC.GetTotalMemory(true) - before, long.MinValue, 2_000_000);
    }

    [Fact]
    public void A_million_calls_each_way_leave_memory_where_it_was()
    {
        lua.Patience = 600;                         // a busy machine is no endless script
        var shop = new Shop();
        lua.Globals.Set("shop", shop);
        lua.Run("""
            function rounds(n)
              for i = 1, n do
                local w = Tests.Shop.Ware()
                w.name = "w" .. i
                shop.best = w
                shop.anything = { i }
                shop.onSale = function() return i end
                shop:Total({ i })
              end
            end
            function take(ware, text, t) return ware end
            """, "test");
        var rounds = lua.Globals.Get<LuaFunction>("rounds")!;
        var take = lua.Globals.Get<LuaFunction>("take")!;
        (long, int) Round()
        {
            rounds.Call(250_000);
            for (int i = 0; i < 250_000; i++) take.Call(new Shop.Ware(), "text" + i, lua.NewTable());
            GC.Collect(); GC.WaitForPendingFinalizers(); lua.Collect();
            GC.Collect(); GC.WaitForPendingFinalizers(); lua.Collect();
            return (GC.GetTotalMemory(true), lua.MemoryInUse);
        }
        Round();                                    // until the tables have their size
        var (managed, inLua) = Round();
        var (managedAfter, inLuaAfter) = Round();
        // What other tests left behind may go meanwhile, and the tables grow once more where a collection comes late. What leaks does so in
        // every round.
        for (int more = 0; more < 8 && Math.Abs(managedAfter - managed) > 2_000_000; more++)
            ((managed, inLua), (managedAfter, inLuaAfter)) = ((managedAfter, inLuaAfter), Round());
        Assert.InRange(managedAfter - managed, -2_000_000, 2_000_000);
        Assert.InRange(inLuaAfter - inLua, -100_000, 1_000);
        Assert.InRange(lua.ObjectCount, 1, 10);
    }
}
