/*
 * Builds the globals that scripts start with by running a Lua boot script with C# functions as its
 * arguments. The script keeps those in locals, replaces several library functions, and returns
 * five functions that Boot stores as registry references. Later, control comes back here from Lua:
 * require reaches Find and the environment's loaders, a namespace table reaches FindClass, and the
 * coroutine functions reach Resume and CloseSuspended. Arguments and results are matched by
 * position alone, so Boot and the script's first and last statements must change together.
 */
using System.Text;
using static Engine.LuaNative;

namespace Engine;

/// What scripts find when they begin: the language's own functions, some of them in safer forms, and the way to the classes.
public sealed unsafe partial class LuaEnvironment
{
    void Boot()
    {
        var boot = Load(BootScript, "boot");
        var L = Begin(boot.Reference);
        // The pushes from here on follow the script's first line: write, isNil, find, class,
        // overdue, resume, close, search. The Lua print has already joined its arguments with
        // tabs, so a single text arrives.
        Built(L, "print", (env, l) => { env.Print(env.ReadText(l, 1) ?? ""); return 0; });
        // Also true for a C# object that was destroyed, which a comparison with nil in Lua would
        // miss, because its userdata is still there.
        Built(L, "IsNil", (env, l) => { lua_pushboolean(l, EngineObject.Alive(env.ReadAny(l, 1)) ? 0 : 1); return 1; });
        Built(L, "require", Find);
        Built(L, "class", FindClass);
        // The hook that giveUp sets asks this at each instruction. A text is raised as an error
        // again and again, so a pcall holds it only until the next step; nil makes the hook remove
        // itself.
        Built(L, "overdue", (env, l) => { env.PushText(l, env.IsOverdue ? env.overdue : null); return 1; });
        Built(L, "coroutine.resume", Resume);
        Built(L, "coroutine.close", CloseSuspended);
        Built(L, "string.find", LuaPatterns.Search);
        // Eight arguments and five results: whoever adds a function on either side has to change
        // these numbers too.
        End(L, 8, 5);
        // The script returns explain, raise, the getter, the setter and giveUp. The last lies on
        // top and TakeReference pops the top, so the fields are filled from the last result back
        // to the first.
        giveUp = TakeReference(L);
        setField = TakeReference(L);
        getField = TakeReference(L);
        raising = TakeReference(L);
        traceback = TakeReference(L);
        Pop(L, 1);
        // No argument of the script, so it is made after it: pushed, then moved at once into the
        // registry, from where later walks can fetch this same function.
        Built(L, "pairs", LuaClassView.Walk.Step);
        WalkStep = TakeReference(L);
    }

    internal int WalkStep { get; private set; }

    /// <summary>
    /// Leaves one callable on the stack, which the caller must pass on or take a reference to. The
    /// accessor returns how many results it pushed, as a C function does for Lua.
    /// </summary>
    void Built(nint L, string name, Accessor accessor) => PushCall(L, new ScriptCall(name, accessor));

    /// <summary>
    /// Finds only the source bytes; compiling, caching and the "not found" error are done by the
    /// script's require.
    /// </summary>
    static int Find(LuaEnvironment env, nint L)
    {
        var name = env.ReadText(L, 1) ?? "";
        // Loaders are asked in order and the first array wins, even an empty one: an empty text
        // counts as true in Lua, so that module is found. The three bytes of a UTF-8 byte order
        // mark are cut off because Lua's load, unlike its file loading, does not skip them.
        foreach (var loader in env.loaders)
            if (loader(name) is { } bytes) { env.PushBytes(L, bytes.AsSpan().StartsWith("\uFEFF"u8) ? bytes.AsSpan(3) : bytes); return 1; }
        lua_pushnil(L);
        return 1;
    }

    /// With a space and a name the class's table; with nothing the names of all spaces.
    static int FindClass(LuaEnvironment env, nint L)
    {
        // The script calls it so while booting, to make a namespace table in the globals for each
        // name returned.
        if (lua_gettop(L) == 0)
        {
            int count = 0;
            foreach (var space in ScriptClass.Spaces) { env.PushText(L, space); count++; }
            return count;
        }
        // Only a real string key is looked up, so a number as key gives nil. The namespace keeps a
        // class once it is found and does not ask again; nil is not kept, so a missing name is
        // looked up each time.
        if (lua_type(L, 2) == LuaNative.String && ScriptClass.Find(env.ReadText(L, 1)!, env.ReadText(L, 2)!) is { } type) env.PushClassTable(L, type);
        else lua_pushnil(L);
        return 1;
    }

    // ---- coroutines that scripts run by themselves: as Lua's own, but the watch knows of them

    static int Resume(LuaEnvironment env, nint L)
    {
        // lua_tothread gives zero for anything that is no coroutine. Without arguments count is
        // -1, but the check below throws before it is used.
        nint coroutine = lua_tothread(L, 1);
        int count = lua_gettop(L) - 1, results;
        if (coroutine == 0) throw new ScriptUseException("a coroutine was expected");
        // The coroutine has a stack of its own, and lua_xmove makes no room on it.
        if (lua_checkstack(coroutine, count) == 0) throw new ScriptUseException("too many arguments");
        lua_xmove(L, coroutine, count);
        // The coroutine runs nested in the call that resumes it, so depth counts it while Step
        // runs.
        env.depth++;
        int status = env.Step(coroutine, L, count, &results);
        env.depth--;
        env.GoOnStopping(L);
        bool well = status is Ok or Yielded;
        // After a failure what matters is the one error value on top of the coroutine.
        if (!well) results = 1;
        // One place more than the results, for the truth value in front of them. If they do not
        // fit they are dropped from the coroutine too, where they would otherwise lie in the way
        // of its next resume.
        if (lua_checkstack(L, results + 1) == 0)
        {
            Pop(coroutine, results);
            throw new ScriptUseException("too many results");
        }
        // A coroutine that yields 7 and 8 gives true, 7, 8 and the count 3; one that fails gives
        // false, the error and the count 2. The script's unwrap relies on this order.
        lua_pushboolean(L, well ? 1 : 0);
        lua_xmove(coroutine, L, results);
        return results + 1;
    }

    /// <summary>
    /// Relies on its callers for the checks: the script's coroutine.close lets only suspended and
    /// dead coroutines through, and its status call turns away other values, while unwrap comes
    /// here only with a dead one.
    /// </summary>
    static int CloseSuspended(LuaEnvironment env, nint L)
    {
        nint coroutine = lua_tothread(L, 1);
        bool well = env.Close(coroutine) == Ok;
        env.GoOnStopping(L);
        lua_pushboolean(L, well ? 1 : 0);
        if (well) return 1;
        // The error value that closing left on the coroutine becomes the second result, after
        // false.
        lua_xmove(coroutine, L, 1);
        return 2;
    }

    /// <summary>
    /// Library functions are taken into locals before their globals are replaced, so that order
    /// must stay. A pattern is heavy when the text's length, raised to the number of its
    /// repetitions and one more if it is not anchored, exceeds 1e8. For a*b* the power is 3: 100
    /// characters give 1e6 and use Lua's matcher, 1000 give 1e9 and go to search. The check
    /// function refuses counts above 1 &lt;&lt; 26, and sort stops at a sixteenth of that, 4194304.
    /// </summary>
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
