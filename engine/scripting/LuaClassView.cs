using System.Collections;
using System.Reflection;
using static Engine.LuaNative;

namespace Engine;

/// How one environment sees one C# class: the metatable of its objects, the table that stands for the class, and
/// which Lua text means which member. Texts up to 40 bytes exist once in Lua, so their address serves as the name,
/// as long as somebody keeps the text.
sealed unsafe class LuaClassView
{
    const int ShortText = 40;

    public readonly ScriptClass Class;
    public readonly int Metatable;
    public int Table;                             // 0 until a script asks for the class

    readonly LuaEnvironment environment;
    readonly Dictionary<nint, Reader> readers = [];
    readonly Dictionary<nint, ScriptCall> writers = [];
    readonly Dictionary<nint, Reader> classReaders = [];
    readonly Dictionary<nint, ScriptCall> classWriters = [];
    readonly Dictionary<string, Reader> longNames = [];
    readonly ScriptCall? indexGetter, indexSetter;
    readonly bool keyedByText;

    /// A member that is read by calling its getter, or a function that lies ready in the registry.
    readonly record struct Reader(ScriptCall? Getter, int Function);

    Type Type => Class.Type;

    public LuaClassView(LuaEnvironment environment, nint L, ScriptClass c)
    {
        this.environment = environment;
        Class = c;
        (indexGetter, indexSetter, keyedByText) = ScriptMembers.Indexer(Type);

        lua_createtable(L, 0, 12);
        Field(L, "__index", new ScriptCall(Type.Name, Index));
        Field(L, "__newindex", new ScriptCall(Type.Name, NewIndex));
        Field(L, "__tostring", new ScriptCall(Type.Name, (e, l) => { e.PushText(l, e.ObjectAt(l, 1)?.ToString() ?? "null"); return 1; }));
        if (ScriptMembers.HasLength(Type)) Field(L, "__len", new ScriptCall(Type.Name, (e, l) => { lua_pushinteger(l, Count(e.ObjectAt(l, 1))); return 1; }));
        if (typeof(IEnumerable).IsAssignableFrom(Type)) Field(L, "__pairs", new ScriptCall(Type.Name, Pairs));
        if (Type.IsSubclassOf(typeof(Delegate))) Field(L, "__call", ScriptMembers.Methods(Type, [Type.GetMethod("Invoke")!], "function", 2));
        foreach (var (name, call) in ScriptMembers.Operators(Type)) Field(L, name, call);
        if (Type.IsValueType) Field(L, "__eq", new ScriptCall(Type.Name, (e, l) => { lua_pushboolean(l, Equals(e.ObjectAt(l, 1), e.ObjectAt(l, 2)) ? 1 : 0); return 1; }));
        environment.PushText(L, "__metatable");
        lua_pushboolean(L, 0);
        lua_rawset(L, -3);
        environment.PushText(L, "__name");
        environment.PushText(L, Type.Name);
        lua_rawset(L, -3);
        Metatable = environment.TakeReference(L);
    }

    void Field(nint L, string name, ScriptCall call)
    {
        environment.PushText(L, name);
        environment.PushCall(L, call);
        lua_rawset(L, -3);
    }

    // ---- objects: o.Name, o.Name = v, o[i]

    int Index(LuaEnvironment env, nint L)
    {
        nint key = lua_topointer(L, 2);
        if (readers.TryGetValue(key, out var reader)) return Read(L, reader);
        if (lua_type(L, 2) != LuaNative.String) return indexGetter is null ? Nothing(L) : indexGetter.Run(env, L);
        var name = env.ReadText(L, 2)!;
        if (longNames.TryGetValue(name, out reader)) return Read(L, reader);
        if (IsKey(name)) return indexGetter!.Run(env, L);
        if (ScriptMembers.Find(Type, name, false) is { } member) return Read(L, Learn(L, name, readers, member));
        return keyedByText ? indexGetter!.Run(env, L) : Nothing(L);
    }

    /// Scripts look for another one each time, so nothing is remembered of it.
    bool IsKey(string name) => keyedByText && !(names ??= ScriptMembers.Names(Type)).Contains(name);

    HashSet<string>? names;

    int NewIndex(LuaEnvironment env, nint L)
    {
        nint key = lua_topointer(L, 2);
        if (!writers.TryGetValue(key, out var writer))
        {
            if (lua_type(L, 2) != LuaNative.String || IsKey(env.ReadText(L, 2)!)) writer = indexSetter;
            else if (ScriptMembers.Writer(Type, env.ReadText(L, 2)!, false) is { } found) { writer = found; if (Keep(L)) writers[key] = found; }
            else if (keyedByText) writer = indexSetter;
            if (writer is null) throw new ScriptUseException($"{Type.Name} has no '{env.ReadAny(L, 2)}' to write to");
        }
        return writer.Run(env, L);
    }

    int Read(nint L, Reader reader)
    {
        if (reader.Getter is { } getter) return getter.Run(environment, L);
        lua_rawgeti(L, Registry, reader.Function);
        return 1;
    }

    Reader Learn(nint L, string name, Dictionary<nint, Reader> readers, ScriptMember member)
    {
        var reader = new Reader(member.Getter, 0);
        if (member.Function != null)
        {
            environment.PushCall(L, member.Function);
            reader = new Reader(null, environment.TakeReference(L));
        }
        if (Keep(L)) readers[lua_topointer(L, 2)] = reader;
        else if (readers == this.readers) longNames[name] = reader;
        return reader;
    }

    /// Keeps the text at 2 alive, so that nothing else gets its address.
    bool Keep(nint L)
    {
        if (lua_rawlen(L, 2) > ShortText) return false;
        lua_pushvalue(L, 2);
        environment.TakeReference(L);
        return true;
    }

    static int Nothing(nint L)
    {
        lua_pushnil(L);
        return 1;
    }

    // ---- classes: Client.Name.Member, Client.Name(...)

    public void PushTable(nint L)
    {
        if (Table != 0) { lua_rawgeti(L, Registry, Table); return; }
        lua_createtable(L, 0, 8);
        lua_createtable(L, 0, 5);
        Field(L, "__index", new ScriptCall(Type.Name, ClassIndex));
        Field(L, "__newindex", new ScriptCall(Type.Name, ClassNewIndex));
        Field(L, "__tostring", new ScriptCall(Type.Name, (e, l) => { e.PushText(l, Type.Name); return 1; }));
        if (ScriptMembers.Constructors(Type) is { } constructors) Field(L, "__call", constructors);
        environment.PushText(L, "__metatable");
        lua_pushboolean(L, 0);
        lua_rawset(L, -3);
        lua_setmetatable(L, -2);
        environment.RememberClass(lua_topointer(L, -1), Type);
        lua_pushvalue(L, -1);
        Table = environment.TakeReference(L);
    }

    /// Runs when the class table itself lacks the name: what never changes is then put there.
    int ClassIndex(LuaEnvironment env, nint L)
    {
        nint key = lua_topointer(L, 2);
        if (classReaders.TryGetValue(key, out var reader)) return Read(L, reader);
        if (lua_type(L, 2) != LuaNative.String) return Nothing(L);
        var name = env.ReadText(L, 2)!;
        if (ScriptMembers.Find(Type, name, true) is not { } member) return Nothing(L);
        if (member.Getter != null) return Read(L, Learn(L, name, classReaders, member));
        lua_pushvalue(L, 2);
        if (member.Function != null) env.PushCall(L, member.Function);
        else env.PushAny(L, member.Constant);
        lua_pushvalue(L, -1);
        lua_rotate(L, -3, 1);
        lua_rawset(L, 1);
        return 1;
    }

    int ClassNewIndex(LuaEnvironment env, nint L)
    {
        nint key = lua_topointer(L, 2);
        if (!classWriters.TryGetValue(key, out var writer))
        {
            writer = lua_type(L, 2) == LuaNative.String ? ScriptMembers.Writer(Type, env.ReadText(L, 2)!, true) : null;
            if (writer is null) throw new ScriptUseException($"{Type.Name} has no static '{env.ReadAny(L, 2)}' to write to");
            if (Keep(L)) classWriters[key] = writer;
        }
        return writer.Run(env, L);
    }

    // ---- lists and maps

    static int Count(object? o) => o switch
    {
        ICollection c => c.Count,
        null => 0,
        _ => Convert.ToInt32(o.GetType().GetProperty("Count")?.GetValue(o) ?? 0),
    };

    /// `for i, x in pairs(list)`, from 0 as in C#; `for key, value in pairs(map)`
    static int Pairs(LuaEnvironment env, nint L)
    {
        lua_rawgeti(L, Registry, env.WalkStep);
        env.PushObject(L, new Walk(env.Self<IEnumerable>(L)));
        return 2;
    }

    /// Lists are walked by place, so a script may change them on the way.
    public sealed class Walk(IEnumerable all)
    {
        readonly IList? list = all as IList;
        readonly IDictionaryEnumerator? map = (all as IDictionary)?.GetEnumerator();
        IEnumerator? rest;
        int i;

        public static int Step(LuaEnvironment env, nint L) => env.Self<Walk>(L).Next(env, L);

        int Next(LuaEnvironment env, nint L)
        {
            if (map != null)
            {
                if (!map.MoveNext()) return Nothing(L);
                env.PushAny(L, map.Key);
                env.PushAny(L, map.Value);
                return 2;
            }
            if (list is null) rest ??= all.GetEnumerator();
            if (list != null ? i >= list.Count : !rest!.MoveNext()) return Nothing(L);
            lua_pushinteger(L, i);
            env.PushAny(L, list != null ? list[i] : rest!.Current);
            i++;
            return 2;
        }
    }
}
