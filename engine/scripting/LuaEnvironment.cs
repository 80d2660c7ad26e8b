using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;
using static Engine.LuaNative;

namespace Engine;

/// One Lua state and everything that crosses its border. Scripts get the language's own libraries without files,
/// processes, bytecode or debugging, and the classes that ScriptTypes shows them.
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
        watch = new Timer(_ => Watch(), null, WatchInterval, WatchInterval);
    }

    public bool Closed { get; private set; }

    /// Where `print` goes.
    public Action<string> Print { get; set; } = Log.Info;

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

    // ---- coroutines that scripts run by themselves: as Lua's own, but the watch knows of them

    static int Resume(LuaEnvironment env, nint L)
    {
        nint coroutine = lua_tothread(L, 1);
        int count = lua_gettop(L) - 1, results;
        if (coroutine == 0) throw new ScriptUseException("a coroutine was expected");
        if (lua_checkstack(coroutine, count) == 0) throw new ScriptUseException("too many arguments");
        lua_xmove(L, coroutine, count);
        env.depth++;
        int status = env.Step(coroutine, L, count, &results);
        env.depth--;
        env.GoOnStopping(L);
        bool well = status is Ok or Yielded;
        if (!well) results = 1;
        if (lua_checkstack(L, results + 1) == 0)
        {
            Pop(coroutine, results);
            throw new ScriptUseException("too many results");
        }
        lua_pushboolean(L, well ? 1 : 0);
        lua_xmove(coroutine, L, results);
        return results + 1;
    }

    static int CloseSuspended(LuaEnvironment env, nint L)
    {
        nint coroutine = lua_tothread(L, 1);
        bool well = env.Close(coroutine) == Ok;
        env.GoOnStopping(L);
        lua_pushboolean(L, well ? 1 : 0);
        if (well) return 1;
        lua_xmove(coroutine, L, 1);
        return 2;
    }

    // ---- the part that is written in Lua

    void Boot()
    {
        var boot = Load(BootScript, "boot");
        var L = Begin(boot.Reference);
        Built(L, "print", (env, l) => { env.Print(env.ReadText(l, 1) ?? ""); return 0; });
        Built(L, "IsNil", (env, l) => { lua_pushboolean(l, EngineObject.Alive(env.ReadAny(l, 1)) ? 0 : 1); return 1; });
        Built(L, "require", Find);
        Built(L, "class", FindClass);
        Built(L, "overdue", (env, l) => { env.PushText(l, env.IsOverdue ? env.overdue : null); return 1; });
        Built(L, "coroutine.resume", Resume);
        Built(L, "coroutine.close", CloseSuspended);
        Built(L, "string.find", LuaPatterns.Search);
        End(L, 8, 5);
        giveUp = TakeReference(L);
        setField = TakeReference(L);
        getField = TakeReference(L);
        raising = TakeReference(L);
        traceback = TakeReference(L);
        Pop(L, 1);
        Built(L, "pairs", LuaClassView.Walk.Step);
        WalkStep = TakeReference(L);
    }

    internal int WalkStep { get; private set; }

    void Built(nint L, string name, Accessor accessor) => PushCall(L, new ScriptCall(name, accessor));

    static int Find(LuaEnvironment env, nint L)
    {
        var name = env.ReadText(L, 1) ?? "";
        foreach (var loader in env.loaders)
            if (loader(name) is { } bytes) { env.PushBytes(L, bytes.AsSpan().StartsWith("\uFEFF"u8) ? bytes.AsSpan(3) : bytes); return 1; }
        lua_pushnil(L);
        return 1;
    }

    /// With a space and a name the class's table; with nothing the names of all spaces.
    static int FindClass(LuaEnvironment env, nint L)
    {
        if (lua_gettop(L) == 0)
        {
            int count = 0;
            foreach (var space in ScriptClass.Spaces) { env.PushText(L, space); count++; }
            return count;
        }
        if (lua_type(L, 2) == LuaNative.String && ScriptClass.Find(env.ReadText(L, 1)!, env.ReadText(L, 2)!) is { } type) env.PushClassTable(L, type);
        else lua_pushnil(L);
        return 1;
    }

    const string BootScript = """
        -- Keeps what it needs in locals: a script may put something else in the place of any global.
        local write, isNil, find, class, overdue, resume, close, search = ...
        local error, load, tostring, select, type, setmetatable, rawget, rawset = error, load, tostring, select, type, setmetatable, rawget, rawset
        local create, status = coroutine.create, coroutine.status
        local concat, traceback, sethook, time, clock, date, difftime =
          table.concat, debug.traceback, debug.sethook, os.time, os.clock, os.date, os.difftime

        local getinfo, metatable = debug.getinfo, debug.getmetatable
        debug, dofile, loadfile = nil, nil, nil
        string.dump = nil
        os = { time = time, clock = clock, date = date, difftime = difftime }

        function print(...)
          local texts = {}
          for i = 1, select("#", ...) do texts[i] = tostring((select(i, ...))) end
          write(concat(texts, "\t"))
        end

        -- Text only: bytecode can break out of the machine.
        local function loadText(chunk, name, _, ...)
          return load(chunk, name, "t", ...)
        end
        _G.load = loadText

        coroutine.resume = resume

        function coroutine.close(co)
          local state = status(co)
          if state ~= "suspended" and state ~= "dead" then error("cannot close a " .. state .. " coroutine", 2) end
          return close(co)
        end

        local function unwrap(co, ok, ...)
          if ok then return ... end
          if status(co) == "dead" then close(co) end
          error((...), type((...)) == "string" and 2 or 0)
        end

        function coroutine.wrap(f)
          local co = create(f)
          return function(...) return unwrap(co, resume(co, ...)) end
        end

        -- Nothing can stop a finalizer that does not return, so scripts have none: an object never learns of its "__gc".
        function _G.setmetatable(t, meta)
          local gc = type(meta) == "table" and rawget(meta, "__gc")
          if not gc then return setmetatable(t, meta) end
          rawset(meta, "__gc", nil)
          setmetatable(t, meta)
          rawset(meta, "__gc", gc)
          return t
        end

        local loaded = {}
        package = { loaded = loaded, find = find }

        function require(name)
          local module = loaded[name]
          if module ~= nil then return module end
          local text = find(name)
          if not text then error("module '" .. tostring(name) .. "' not found", 2) end
          local chunk, problem = load(text, "@" .. name, "t")
          if not chunk then error(problem, 0) end
          module = chunk(name)
          if module == nil then module = loaded[name] end
          if module == nil then module = true end
          loaded[name] = module
          return module
        end

        IsNil = isNil

        -- Client.Name, Engine.Name: looked up on first use, then kept.
        local function namespace(space)
          return setmetatable({}, { __metatable = false, __index = function(t, name)
            local found = class(space, name)
            if found then rawset(t, name, found) end
            return found
          end })
        end
        for _, space in pairs({ class() }) do _G[space] = namespace(space) end

        -- Nothing can interrupt the language's own library. What might keep it busy for longer than anybody waits is done
        -- step by step, where the watch can end it, or refused.
        local MOST, HEAVY = 1 << 26, 1e8
        local find, match, gmatch, gsub, rep, sub, byte = string.find, string.match, string.gmatch, string.gsub, string.rep, string.sub, string.byte
        local insert, remove, move, sort, pack, unpack = table.insert, table.remove, table.move, table.sort, table.pack, table.unpack

        -- How often a pattern may begin anew, as a power of the text's length.
        local powers, known = {}, 0
        local function power(p)
          if known == 1000 then powers, known = {}, 0 end
          local _, marks = gsub(p, "[*+%-?]", "")
          local _, balanced = gsub(p, "%%b", "")
          local n = marks + balanced
          if n > 0 and byte(p) ~= 94 then n = n + 1 end
          powers[p], known = n, known + 1
          return n
        end

        local function isHeavy(s, p)
          if type(s) ~= "string" or type(p) ~= "string" then return false end
          if #s * #p > 1e10 then error("the pattern takes too long on this text", 3) end
          return (#s) ^ (powers[p] or power(p)) > HEAVY
        end

        local function look(s, p, init, whole)
          init = math.tointeger(init or 1) or 1
          if init < 0 then init = math.max(#s + init + 1, 1) elseif init == 0 then init = 1 end
          local anchored = byte(p) == 94
          return search(s, anchored and sub(p, 2) or p, init, anchored, nil, whole)
        end

        local function found(from, after, ...)
          if not from then return nil end
          return from, after - 1, ...
        end

        local function matched(from, _, ...)
          if not from then return nil end
          return ...
        end

        function string.find(s, p, init, plain)
          if plain or not isHeavy(s, p) then return find(s, p, init, plain) end
          return found(look(s, p, init, false))
        end

        function string.match(s, p, init)
          if not isHeavy(s, p) then return match(s, p, init) end
          return matched(look(s, p, init, true))
        end

        function string.gmatch(s, p, init)
          if not isHeavy(s, p) then return gmatch(s, p, init) end
          local at, last = init or 1, nil
          local function go(from, after, ...)
            at, last = after or #s + 2, after
            return ...
          end
          return function() return go(search(s, p, at, false, last, true)) end
        end

        function string.gsub(s, p, r, most)
          local kind = type(r)
          if not isHeavy(s, p) or kind ~= "string" and kind ~= "table" and kind ~= "function" then return gsub(s, p, r, most) end
          local anchored = byte(p) == 94
          if anchored then p = sub(p, 2) end
          local parts, count, at, last = {}, 0, 1, nil
          while count < (most or math.huge) do
            local hit = pack(search(s, p, at, anchored, last, true))
            local from, after = hit[1], hit[2]
            if not from then break end
            local whole, new = sub(s, from, after - 1), nil
            if kind == "table" then new = r[hit[3]]
            elseif kind == "function" then new = r(unpack(hit, 3, hit.n))
            else new = gsub(r, "%%(.)", function(d) return d == "0" and whole or d == "%" and d or hit[2 + d] end) end
            if new and type(new) ~= "string" and type(new) ~= "number" then error("invalid replacement value (a " .. type(new) .. ")", 2) end
            parts[#parts + 1], parts[#parts + 2] = sub(s, at, from - 1), new or whole
            count, at, last = count + 1, after, after
            if anchored then break end
          end
          parts[#parts + 1] = sub(s, at)
          return concat(parts), count
        end

        function string.rep(s, n, sep)
          if s == "" and (sep == nil or sep == "") then return s end
          return rep(s, n, sep)
        end

        local function check(count)
          if count > MOST then error("the table is too long", 3) end
        end

        -- One that tells its own length may tell another one each time.
        local function tellsLength(t)
          local meta = metatable(t)
          return meta and (type(t) ~= "table" or rawget(meta, "__len") ~= nil)
        end

        function table.insert(t, ...)
          if select("#", ...) ~= 2 or type(t) ~= "table" then return insert(t, ...) end
          local n = #t
          if not tellsLength(t) then
            check(n)
            return insert(t, ...)
          end
          local at, value = ...
          if at < 1 or at > n + 1 then error("bad argument #2 to 'insert' (position out of bounds)", 2) end
          for i = n + 1, at + 1, -1 do t[i] = t[i - 1] end
          t[at] = value
        end

        function table.remove(t, at)
          if at == nil or type(t) ~= "table" then return remove(t) end
          local n = #t
          if not tellsLength(t) then
            check(n)
            return remove(t, at)
          end
          if n + 1 ~= at and n ~= at and (at < 1 or at > n + 1) then error("bad argument #2 to 'remove' (position out of bounds)", 2) end
          local value = t[at]
          for i = at, n - 1 do t[i] = t[i + 1] end
          t[math.max(at, n)] = nil
          return value
        end

        function table.move(a, from, to, ...)
          if type(from) == "number" and type(to) == "number" then check(to - from) end
          return move(a, from, to, ...)
        end

        function table.concat(t, sep, i, j)
          if type(t) ~= "table" then return concat(t, sep, i, j) end
          j = j or #t
          if type(j) == "number" then check(j - (tonumber(i) or 1)) end
          return concat(t, sep, i, j)
        end

        function table.sort(t, before)
          if type(t) ~= "table" then return sort(t, before) end
          local n = #t
          if n > MOST >> 4 then error("the table is too long to be sorted", 2) end
          if not tellsLength(t) then return sort(t, before) end
          local copy = {}
          for i = 1, n do copy[i] = t[i] end
          sort(copy, before)
          for i = 1, n do t[i] = copy[i] end
        end

        -- What is wrong with an argument is told with the line of who gave it, not with ours.
        local function explain(message)
          local complaint = type(message) == "string" and match(message, "^boot:%d+: (bad argument.*)")
          for level = 2, complaint and 6 or 0 do
            local caller = getinfo(level, "Sl")
            if caller and caller.currentline > 0 and caller.source ~= "@boot" then
              return traceback(caller.short_src .. ":" .. caller.currentline .. ": " .. complaint, 2)
            end
          end
          return traceback(message, 2)
        end

        local raise = { __close = function(e) error(e[1], 0) end }

        -- From now on every step of the call that runs too long is an error, so that no pcall holds it.
        local function giveUp()
          sethook(function()
            local reason = overdue()
            if reason then error(reason, 2) end
            sethook()
          end, "", 1)
        end
        return explain, raise, function(t, k) return t[k] end, function(t, k, v) t[k] = v end, giveUp
        """;
}
