using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;
using static Engine.LuaNative;

namespace Engine;

/// One Lua state and everything that crosses its border. Scripts get the language's own libraries without files,
/// processes, bytecode or debugging, and the classes that ScriptClass shows them.
/// It belongs to the thread that made it. After Dispose, what still refers to it does nothing.
[NotForScripts]
public sealed unsafe partial class LuaEnvironment : IDisposable
{
    static readonly List<LuaEnvironment?> all = [];

    readonly int thread = Environment.CurrentManagedThreadId;
    readonly int number;                          // lies in front of each Lua state, where callbacks find it
    readonly nint main;
    readonly List<Func<string, byte[]?>> loaders = [];

    nint running;                                 // the state that runs now: the main one or a coroutine
    int depth;
    bool closing;
    ScriptCall[] calls = new ScriptCall[256];     // what C closures call, by the number that they carry
    int callCount;
    int traceback, raising, getField, setField, giveUp;   // registry places
    (string Text, Exception Cause)? raised;       // the last C# error that went into Lua

    public LuaEnvironment()
    {
        main = running = luaL_newstate();
        if (main == 0) throw new OutOfMemoryException("no memory for a Lua state");
        lock (all)
        {
            number = all.IndexOf(null);
            if (number < 0) { number = all.Count; all.Add(null); }
            all[number] = this;
            environments = [.. all];
        }
        *(nint*)(main - sizeof(nint)) = number;
        LimitMemory();

        Open(main, "base", "_G"u8);
        Open(main, "coroutine", "coroutine"u8);
        Open(main, "table", "table"u8);
        Open(main, "string", "string"u8);
        Open(main, "utf8", "utf8"u8);
        Open(main, "math", "math"u8);
        Open(main, "os", "os"u8);
        Open(main, "debug", "debug"u8);
        OpenObjects();
        Boot();
        // By itself Lua takes the second and an address: two states that follow each other may draw the same.
        Run($"math.randomseed({Random.Shared.NextInt64()}, {Random.Shared.NextInt64()})", "boot");
        watch = new Timer(_ => Watch(), null, WatchInterval, WatchInterval);
    }

    public bool Closed { get; private set; }

    /// Where `print` goes.
    public Action<string> Print { get; set; } = Log.Print;

    /// Asked by `require` for the bytes of a script, one after another until one answers.
    public void AddLoader(Func<string, byte[]?> loader) => loaders.Add(loader);

    /// Runs a text once. Its name stands in front of its errors.
    public void Run(string text, string name) => Load(text, name).Call();

    /// Turns a text into a function without running it.
    public LuaFunction Load(string text, string name) => Load(Encoding.UTF8.GetBytes(text), name);

    public LuaFunction Load(ReadOnlySpan<byte> text, string name)
    {
        CheckUse();
        if (Closed) throw new ObjectDisposedException(nameof(LuaEnvironment));
        if (text.StartsWith("\uFEFF"u8)) text = text[3..];
        int status;
        fixed (byte* t = text, n = Encoding.UTF8.GetBytes("@" + name + "\0"), mode = "t\0"u8)
            status = luaL_loadbufferx(running, t, (nuint)text.Length, n, mode);
        if (status != Ok) throw TakeError(running);
        var function = (LuaFunction)ReadAny(running, -1)!;
        Pop(running, 1);
        return function;
    }

    public LuaTable Globals => globals ??= Closed ? throw new ObjectDisposedException(nameof(LuaEnvironment)) : ReadGlobals();
    LuaTable? globals;

    LuaTable ReadGlobals()
    {
        lua_rawgeti(running, Registry, 2);        // Lua keeps the table of globals there
        var table = (LuaTable)ReadAny(running, -1)!;
        Pop(running, 1);
        return table;
    }

    public LuaTable NewTable()
    {
        CheckUse();
        lua_createtable(running, 0, 0);
        var table = (LuaTable)ReadAny(running, -1)!;
        Pop(running, 1);
        return table;
    }

    /// Lets go of what the other side has dropped. Run it every few seconds.
    public void Tick()
    {
        if (Closed) return;
        CheckUse();
        ReleaseReferences();
        Sweep();
    }

    /// Collects all garbage on the Lua side at once.
    public void Collect()
    {
        if (Closed) return;
        CheckUse();
        ReleaseReferences();
        lua_gc(running, GcCollect, 0, 0, 0);
        Sweep();
    }

    /// Memory that Lua holds, in kilobytes.
    public int MemoryInUse => Closed ? 0 : lua_gc(running, GcCount, 0, 0, 0);

    /// Closes at once, or, when a script asks for it, as soon as the last script has returned.
    public void Dispose()
    {
        if (Closed) return;
        CheckUse();
        closing = true;
        if (depth > 0) return;
        watch.Dispose();
        lua_close(main);
        Closed = true;
        lock (all)
        {
            all[number] = null;
            environments = [.. all];
        }
        DropObjects();
    }

    // ---- Lua calls C#

    static LuaEnvironment?[] environments = [];
    static readonly nint dispatcher = (nint)(delegate* unmanaged[Cdecl]<nint, int>)&Dispatch;

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int Dispatch(nint L)
    {
        var environment = environments[*(nint*)(L - sizeof(nint))]!;
        var caller = environment.running;
        environment.running = L;
        environment.depth++;
        var call = environment.calls[lua_tointegerx(L, Upvalue(1), null)];
        int results;
        try
        {
            environment.CheckMemory();
            results = call.Run(environment, L);
        }
        catch (Exception e) { results = environment.Raise(L, call, e); }
        environment.depth--;
        environment.running = caller;
        return results;
    }

    /// A Lua error jumps, and must not jump over C# frames. So this leaves a value to be closed and returns;
    /// closing it, when the C# frame has gone, raises the error.
    int Raise(nint L, ScriptCall call, Exception e)
    {
        lua_settop(L, 0);
        luaL_where(L, 1);
        var text = ReadText(L, -1) + (e switch
        {
            LuaException lua => lua.Text,
            ScriptUseException => $"{call.Name}: {e.Message}",
            _ => $"{call.Name}: {e.GetType().Name}: {e.Message}",
        });
        raised = (text, e);
        lua_createtable(L, 1, 0);
        PushText(L, text);
        lua_rawseti(L, -2, 1);
        lua_rawgeti(L, Registry, raising);
        lua_setmetatable(L, -2);
        lua_toclose(L, -1);
        return 0;
    }

    /// Pushes a function that calls into C#.
    internal void PushCall(nint L, ScriptCall call)
    {
        if (callCount == calls.Length) Array.Resize(ref calls, callCount * 2);
        calls[callCount] = call;
        lua_pushinteger(L, callCount++);
        lua_pushcclosure(L, dispatcher, 1);
    }

    // ---- C# calls Lua: Begin, push the arguments, End, read the results, Pop(results + 1)

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal nint Begin(int function)
    {
        CheckUse();
        var L = running;
        lua_rawgeti(L, Registry, traceback);
        lua_rawgeti(L, Registry, function);
        return L;
    }

    internal void End(nint L, int arguments, int results)
    {
        Enter();
        int status = lua_pcallk(L, arguments, results, -(arguments + 2), 0, 0);
        depth--;
        if (status != Ok) Fail(L);
        if (results == 0) Leave(L, 0);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    void Enter()
    {
        if (depth++ == 0) turn++;
    }

    void Fail(nint L)
    {
        var error = TakeError(L);
        Leave(L, 0);
        throw error;
    }

    /// What a caller does when it has taken its results; without results, End does it.
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal void Leave(nint L, int results)
    {
        Pop(L, results + 1);
        if (closing && depth == 0) Dispose();
    }

    internal LuaException TakeError(nint L)
    {
        var text = lua_type(L, -1) switch
        {
            LuaNative.String => ReadText(L, -1)!,
            Userdata => ReadAny(L, -1)?.ToString() ?? "null",
            Table => "(the error is a table)",
            var type => $"(the error is {TypeName(type)})",
        };
        Pop(L, 1);
        var cause = raised is { } r && text.Contains(r.Text, StringComparison.Ordinal) ? r.Cause : null;
        raised = null;
        return new LuaException(text, cause);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal void CheckUse()
    {
        if (Environment.CurrentManagedThreadId != thread) ThrowThread();
    }

    static void ThrowThread() => throw new InvalidOperationException("scripts run on the main thread only");

    /// Table and key lie on top; the value takes the key's place above a copy of the key, as after a plain read.
    internal void GetProtected(nint L)
    {
        lua_rawgeti(L, Registry, traceback);
        lua_rawgeti(L, Registry, getField);
        lua_pushvalue(L, -4);
        lua_pushvalue(L, -4);
        Enter();
        int status = lua_pcallk(L, 2, 1, -4, 0, 0);
        depth--;
        lua_rotate(L, -2, 1);
        Pop(L, 1);
        if (status == Ok) return;
        var error = TakeError(L);
        Pop(L, 2);
        throw error;
    }

    /// Table, key and value lie on top; takes all three.
    internal void SetProtected(nint L)
    {
        lua_rawgeti(L, Registry, traceback);
        lua_rawgeti(L, Registry, setField);
        for (int i = 0; i < 3; i++) lua_pushvalue(L, -5);
        Enter();
        int status = lua_pcallk(L, 3, 0, -5, 0, 0);
        depth--;
        var error = status == Ok ? null : TakeError(L);
        Pop(L, 4);
        if (error != null) throw error;
    }

    /// Runs a coroutine up to its next yield; false when it has ended.
    internal bool Resume(nint coroutine, out object? yielded)
    {
        int results;
        yielded = null;
        Enter();
        int status = Step(coroutine, running, 0, &results);
        depth--;
        if (status is Ok or Yielded)
        {
            if (status == Yielded && results > 0) yielded = ReadAny(coroutine, -results);
            Pop(coroutine, results);
            Leave(running, -1);
            return status == Yielded;
        }
        var text = ReadAny(coroutine, -1)?.ToString() ?? "nil";
        fixed (byte* t = Encoding.UTF8.GetBytes(text + "\0")) luaL_traceback(running, coroutine, t, 0);
        var error = TakeError(running);
        Leave(running, -1);
        throw error;
    }

    /// From the state that runs: else endless recursion is not noticed. Until it returns the coroutine is what runs, and
    /// what the watch must stop.
    int Step(nint coroutine, nint from, int arguments, int* results)
    {
        running = coroutine;
        int status = lua_resume(coroutine, from, arguments, results);
        running = from;
        return status;
    }

    /// Runs what the coroutine wants to do at its end.
    internal int Close(nint coroutine)
    {
        var from = running;
        Enter();
        running = coroutine;
        int status = lua_closethread(coroutine, from);
        running = from;
        depth--;
        return status;
    }

    internal nint Running => running;
}
