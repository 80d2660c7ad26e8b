/*
 * Sets the engine's Lua binding against KeraLua used by hand, with the same loops on both sides.
 * BuildBareTank makes the bare objects first, because the loops that Rows writes look them up by
 * name. Rows then runs twice, once in peace and once while another thread keeps collecting
 * garbage. Others follows when that thread has ended, and compares further uses with a bound
 * method call.
 */
using System.Runtime.InteropServices;
using KeraLua;
using LuaFunction = Engine.LuaFunction;

namespace Bench;

/// <summary>
/// The object that both sides work on, with a member for each kind of access that is measured.
/// </summary>
public sealed class Tank
{
    public static int Depth;
    public int fish;
    public int Fish { get; set; } = 3;
    public Tank? next;
    public Func<int>? onFish;
    public void Take(string text, LuaTable table) { }
    public Vector3 place;
    public int Add(int a, int b) => a + b;
    /// <summary>
    /// The loop passes one integer, so this is the overload that fits; the other three make the
    /// binding choose.
    /// </summary>
    public int Pick(int x) => x;
    public int Pick(string x) => x.Length;
    public int Pick(Tank x) => 1;
    public int Pick(int x, int y) => x + y;
    public Tank Self() => this;
    public string Echo(string text) => text;
}

/// What the binding costs over bare KeraLua.
sealed unsafe class LuaCalls : IBench, IDisposable
{
    /// <summary>
    /// Goes into the C# loops and into the text of the Lua loops alike, so both sides do the same
    /// number of calls.
    /// </summary>
    const int Calls = 200_000;

    readonly Lua bare = new(openLibs: true);
    readonly LuaEnvironment environment;
    /// <summary>
    /// Lua keeps only a native pointer to these functions. Without a reference from here the
    /// collector could take the delegates, and the next call from Lua would go to freed memory.
    /// </summary>
    readonly List<KeraLua.LuaFunction> held = [];

    public LuaCalls()
    {
        ScriptClass.Show("Bench", typeof(Tank).Assembly);
        environment = new LuaEnvironment();
    }

    public void Dispose()
    {
        environment.Dispose();
        bare.Dispose();
    }

    public void Run()
    {
        environment.Globals.Set("tank", new Tank());
        BuildBareTank();
        Measure.Title("Lua");
        Rows();

        using var stop = new CancellationTokenSource();
        // Sleeps 5 ms after each collection, so it asks for 200 a second at the very most. The
        // number that really happened is printed after the rows.
        var collector = new Thread(() => { while (!stop.IsCancellationRequested) { GC.Collect(0); Thread.Sleep(5); } });
        collector.Start();
        int before = GC.CollectionCount(0);
        var watch = System.Diagnostics.Stopwatch.StartNew();
        Measure.Title("Lua, while garbage is collected all the time");
        Rows();
        Console.WriteLine($"({(GC.CollectionCount(0) - before) / watch.Elapsed.TotalSeconds:0} collections a second)");
        // Stopped and waited for before Others, whose rows are to run without the forced
        // collections.
        stop.Cancel();
        collector.Join();
        Others();
        Dispose();
    }

    void Rows()
    {
        // C# calls Lua
        bare.DoString("function f(self) end  function g(self, n) end  t = {}");
        // Ref takes the value off the stack and keeps it in the registry under a number, so the
        // loops below fetch it without looking up a name.
        bare.GetGlobal("f"); int f = bare.Ref(LuaRegistry.Index);
        bare.GetGlobal("g"); int g = bare.Ref(LuaRegistry.Index);
        bare.GetGlobal("t"); int t = bare.Ref(LuaRegistry.Index);
        environment.Run("function f(self) end  function g(self, n) end  t = {}", "bench");
        var table = environment.Globals.Get<LuaTable>("t")!;
        var update = environment.Globals.Get<Action<LuaTable>>("f")!;
        var take = environment.Globals.Get<Action<LuaTable, int>>("g")!;
        Measure.Compare("C# calls f(self)", Calls, () =>
        {
            for (int i = 0; i < Calls; i++)
            {
                // Function first, then its argument: PCall(1, 0, 0) takes both off again and
                // leaves no result, so the stack doesn't grow over the calls.
                bare.RawGetInteger(LuaRegistry.Index, f);
                bare.RawGetInteger(LuaRegistry.Index, t);
                if (bare.PCall(1, 0, 0) != LuaStatus.OK) throw new InvalidOperationException();
            }
        }, () => { for (int i = 0; i < Calls; i++) update(table); });
        Measure.Compare("C# calls f(self, int)", Calls, () =>
        {
            for (int i = 0; i < Calls; i++)
            {
                bare.RawGetInteger(LuaRegistry.Index, g);
                bare.RawGetInteger(LuaRegistry.Index, t);
                bare.PushInteger(i);
                if (bare.PCall(2, 0, 0) != LuaStatus.OK) throw new InvalidOperationException();
            }
        }, () => { for (int i = 0; i < Calls; i++) take(table, i); });

        // Lua uses C#
        Both("o:Add(int, int)", "o:Add(i, 1)");
        Both("the same, method in a local", "add(o, i, 1)", "local add = o.Add");
        Both("read a property", "local x = o.Fish");
        Both("read a field", "local x = o.fish");
        Both("write a field", "o.fish = i");
        Both("read a static field", "local x = Tank.Depth");
    }

    /// <summary>
    /// Measures one line of Lua on both sides. The loop itself runs within Lua, so the step from C#
    /// into Lua is paid once for 200,000 uses and hardly counts.
    /// </summary>
    void Both(string what, string line, string before = "")
    {
        // For "o.fish = i" the bare side becomes: local Tank, o = Tank, tank; return function()
        // for i = 1, 200000 do o.fish = i end end. What is in before runs once, outside the loop.
        string Loop(string tank, string o) => $"local Tank, o = {tank}, {o}; {before} return function() for i = 1, {Calls} do {line} end end";
        // "dd(" is found in "o:Add(" and in "add(" alike. These lines need the object with the
        // method, as the other one answers any read with a number. DoString answers true on
        // failure and leaves the message on top.
        if (bare.DoString(Loop("Tank", line.Contains("dd(") ? "methods" : "tank"))) throw new InvalidOperationException(bare.ToString(-1));
        // The chunk has returned its loop function onto the stack, and Ref takes it from there.
        int plain = bare.Ref(LuaRegistry.Index);
        var ours = environment.Load(Loop("Bench.Tank", "tank"), "bench").Ask<LuaFunction>()!;
        Measure.Compare(what, Calls, () =>
        {
            bare.RawGetInteger(LuaRegistry.Index, plain);
            if (bare.PCall(0, 0, 0) != LuaStatus.OK) throw new InvalidOperationException(bare.ToString(-1));
        }, ours.Call);
    }

    /// What has no plain counterpart: against an empty Lua loop.
    void Others()
    {
        Measure.Title("Lua, others (plain: one method call)");
        foreach (var (what, line) in new[]
        {
            ("one of 4 overloads", "o:Pick(i)"), ("a known object comes back", "o:Self()"), ("a new object", "Bench.Tank()"),
            ("a struct", "local p = o.place"), ("a text in and out", "o:Echo('a text')"), ("a static constant", "local x = Engine.Key.A"),
            ("a vector made and set", "o.place = Engine.Vector3(i, 2, 3)"),
        })
        {
            // The plain side goes through the same binding: o:Add(i, 1). The figures therefore
            // tell how a line compares with one bound method call, not with bare KeraLua.
            var plain = environment.Load($"local o = tank return function() for i = 1, {Calls} do o:Add(i, 1) end end", "bench").Ask<LuaFunction>()!;
            var ours = environment.Load($"local o = tank return function() for i = 1, {Calls} do {line} end end", "bench").Ask<LuaFunction>()!;
            Measure.Compare(what, Calls, plain.Call, ours.Call);
        }
    }

    /// Objects with one method, or with one property and field, bound by hand: a handle in a userdata, a function for each member.
    void BuildBareTank()
    {
        // The userdata's eight bytes hold a GCHandle, which leads back to the object and keeps it
        // alive. The first argument has to be one of the userdata made below.
        static Tank Self(Lua lua) => (Tank)GCHandle.FromIntPtr(*(nint*)lua.ToUserData(1)).Target!;

        // With o:Add(i, 1) the object itself is argument 1, so the numbers are 2 and 3. What is
        // returned is the count of results left on the stack.
        KeraLua.LuaFunction add = state =>
        {
            var lua = Lua.FromIntPtr(state)!;
            lua.PushInteger(Self(lua).Add((int)lua.ToInteger(2), (int)lua.ToInteger(3)));
            return 1;
        };
        // The key is argument 2 and isn't looked at: any read answers Fish, so the bare side reads
        // the property in the row for the field, too.
        KeraLua.LuaFunction index = state =>
        {
            var lua = Lua.FromIntPtr(state)!;
            lua.PushInteger(Self(lua).Fish);
            return 1;
        };
        // Lua passes object, key and value, so the value is argument 3.
        KeraLua.LuaFunction newIndex = state =>
        {
            var lua = Lua.FromIntPtr(state)!;
            Self(lua).fish = (int)lua.ToInteger(3);
            return 0;
        };
        KeraLua.LuaFunction depth = state =>
        {
            Lua.FromIntPtr(state)!.PushInteger(Tank.Depth);
            return 1;
        };
        held.AddRange([add, index, newIndex, depth]);

        *(nint*)bare.NewUserData(8) = GCHandle.ToIntPtr(GCHandle.Alloc(new Tank()));
        // The new table lies above the userdata and becomes its metatable. While a function is on
        // top, the table is at -2; once the function is stored, the userdata is. SetGlobal takes
        // off the last value, so the stack ends as it began.
        bare.NewTable();
        bare.PushCFunction(index);
        bare.SetField(-2, "__index");
        bare.PushCFunction(newIndex);
        bare.SetField(-2, "__newindex");
        bare.SetMetaTable(-2);
        bare.SetGlobal("tank");
        *(nint*)bare.NewUserData(8) = GCHandle.ToIntPtr(GCHandle.Alloc(new Tank()));
        bare.NewTable();
        // A second table, for the methods, goes in as __index. Lua finds Add in it by itself,
        // without a call to C#.
        bare.NewTable();
        bare.PushCFunction(add);
        bare.SetField(-2, "Add");
        bare.SetField(-2, "__index");
        bare.SetMetaTable(-2);
        bare.SetGlobal("methods");
        // This table stays empty, so a read of Depth always misses and reaches the function in its
        // metatable.
        bare.NewTable();
        bare.NewTable();
        bare.PushCFunction(depth);
        bare.SetField(-2, "__index");
        bare.SetMetaTable(-2);
        bare.SetGlobal("Tank");
    }
}
