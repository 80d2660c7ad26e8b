using System.Runtime.CompilerServices;
using static Engine.LuaNative;

namespace Engine;

/// Keeps a Lua value alive while C# refers to it. The same Lua value gives the same reference.
[NotForScripts]
public abstract class LuaReference
{
    internal readonly LuaEnvironment Environment;
    internal readonly int Reference;
    readonly nint key;

    internal LuaReference(LuaEnvironment environment, int reference, nint key)
    {
        Environment = environment;
        Reference = reference;
        this.key = key;
    }

    ~LuaReference()
    {
        if (!Environment.Closed) Environment.Release(Reference, key);
    }

    /// False when the environment is gone: reads then give nothing, writes and calls do nothing.
    public bool Usable => !Environment.Closed;
}

/// A Lua table. Reads and writes honour metatables, so an instance answers with its class's functions.
/// Functions can be read as delegates: `table.Get<Action<LuaTable>>("Update")`.
public sealed class LuaTable : LuaReference
{
    internal LuaTable(LuaEnvironment environment, int reference, nint key) : base(environment, reference, key) { }

    public T? Get<T>(string name)
    {
        if (!Usable) return default;
        var L = Enter();
        Environment.PushText(L, name);
        return Take<T>(L);
    }

    public T? Get<T>(long index)
    {
        if (!Usable) return default;
        var L = Enter();
        lua_pushinteger(L, index);
        return Take<T>(L);
    }

    /// Walks nested tables along a name with dots.
    public T? GetPath<T>(string path)
    {
        var table = this;
        int from = 0;
        for (int dot; (dot = path.IndexOf('.', from)) >= 0; from = dot + 1)
        {
            table = table.Get<object>(path[from..dot]) as LuaTable;
            if (table is null) return default;
        }
        return table.Get<T>(from == 0 ? path : path[from..]);
    }

    public void Set<T>(string name, T value)
    {
        ArgumentNullException.ThrowIfNull(name);
        if (!Usable) return;
        var L = Enter();
        Environment.PushText(L, name);
        Environment.Push(L, value);
        Put(L);
    }

    public void Set<T>(long index, T value)
    {
        if (!Usable) return;
        var L = Enter();
        lua_pushinteger(L, index);
        Environment.Push(L, value);
        Put(L);
    }

    /// The length of the list part.
    public int Length
    {
        get
        {
            if (!Usable) return 0;
            var L = Enter();
            int length = (int)lua_rawlen(L, -1);
            Pop(L, 1);
            return length;
        }
    }

    /// All entries as they are now, in Lua's order.
    public List<KeyValuePair<object, object?>> Entries()
    {
        List<KeyValuePair<object, object?>> entries = [];
        if (!Usable) return entries;
        var L = Enter();
        lua_pushnil(L);
        while (lua_next(L, -2) != 0)
        {
            entries.Add(new(Environment.ReadAny(L, -2)!, Environment.ReadAny(L, -1)));
            Pop(L, 1);
        }
        Pop(L, 1);
        return entries;
    }

    nint Enter()
    {
        Environment.CheckUse();
        var L = Environment.Running;
        lua_rawgeti(L, Registry, Reference);
        return L;
    }

    /// Table and key lie on the stack. Only what the table itself lacks can run Lua code.
    T? Take<T>(nint L)
    {
        lua_pushvalue(L, -1);
        if (lua_rawget(L, -3) == Nil && lua_getmetatable(L, -3) != 0)
        {
            Pop(L, 2);
            Environment.GetProtected(L);
        }
        T? value;
        try { value = lua_type(L, -1) is var type && (type == Nil || type != Function && typeof(T).IsSubclassOf(typeof(Delegate))) ? default : Environment.Read<T>(L, -1); }
        finally { Pop(L, 3); }
        return value;
    }

    void Put(nint L)
    {
        if (lua_getmetatable(L, -3) == 0) { lua_rawset(L, -3); Pop(L, 1); return; }
        Pop(L, 1);
        Environment.SetProtected(L);
    }
}

/// A Lua function. Calls take any number of arguments of any kind that can cross; what it returns is read as the last type.
/// Errors arrive as LuaException.
public sealed class LuaFunction : LuaReference
{
    Dictionary<Type, Delegate>? delegates;

    internal LuaFunction(LuaEnvironment environment, int reference, nint key) : base(environment, reference, key) { }

    /// This function as a delegate: the same one each time, so that it can be taken out of an event again.
    public Delegate As(Type type)
    {
        delegates ??= [];
        if (!delegates.TryGetValue(type, out var made)) delegates[type] = made = LuaDelegates.Make(this, type);
        return made;
    }

    public T As<T>() where T : Delegate => (T)As(typeof(T));

    public void Call()
    {
        if (!Usable) return;
        var L = Environment.Begin(Reference);
        Environment.End(L, 0, 0);
    }

    public void Call<A>(A a)
    {
        if (!Usable) return;
        var L = Environment.Begin(Reference);
        Environment.Push(L, a);
        Environment.End(L, 1, 0);
    }

    public void Call<A, B>(A a, B b)
    {
        if (!Usable) return;
        var L = Environment.Begin(Reference);
        Environment.Push(L, a);
        Environment.Push(L, b);
        Environment.End(L, 2, 0);
    }

    public void Call<A, B, C>(A a, B b, C c)
    {
        if (!Usable) return;
        var L = Environment.Begin(Reference);
        Environment.Push(L, a);
        Environment.Push(L, b);
        Environment.Push(L, c);
        Environment.End(L, 3, 0);
    }

    public void Call<A, B, C, D>(A a, B b, C c, D d)
    {
        if (!Usable) return;
        var L = Environment.Begin(Reference);
        Environment.Push(L, a);
        Environment.Push(L, b);
        Environment.Push(L, c);
        Environment.Push(L, d);
        Environment.End(L, 4, 0);
    }

    public void Call<A, B, C, D, E>(A a, B b, C c, D d, E e)
    {
        if (!Usable) return;
        var L = Environment.Begin(Reference);
        Environment.Push(L, a);
        Environment.Push(L, b);
        Environment.Push(L, c);
        Environment.Push(L, d);
        Environment.Push(L, e);
        Environment.End(L, 5, 0);
    }

    public void Call<A, B, C, D, E, F>(A a, B b, C c, D d, E e, F f)
    {
        if (!Usable) return;
        var L = Environment.Begin(Reference);
        Environment.Push(L, a);
        Environment.Push(L, b);
        Environment.Push(L, c);
        Environment.Push(L, d);
        Environment.Push(L, e);
        Environment.Push(L, f);
        Environment.End(L, 6, 0);
    }

    public R? Ask<R>()
    {
        if (!Usable) return default;
        var L = Environment.Begin(Reference);
        return Answer<R>(L, 0);
    }

    public R? Ask<A, R>(A a)
    {
        if (!Usable) return default;
        var L = Environment.Begin(Reference);
        Environment.Push(L, a);
        return Answer<R>(L, 1);
    }

    public R? Ask<A, B, R>(A a, B b)
    {
        if (!Usable) return default;
        var L = Environment.Begin(Reference);
        Environment.Push(L, a);
        Environment.Push(L, b);
        return Answer<R>(L, 2);
    }

    public R? Ask<A, B, C, R>(A a, B b, C c)
    {
        if (!Usable) return default;
        var L = Environment.Begin(Reference);
        Environment.Push(L, a);
        Environment.Push(L, b);
        Environment.Push(L, c);
        return Answer<R>(L, 3);
    }

    public R? Ask<A, B, C, D, R>(A a, B b, C c, D d)
    {
        if (!Usable) return default;
        var L = Environment.Begin(Reference);
        Environment.Push(L, a);
        Environment.Push(L, b);
        Environment.Push(L, c);
        Environment.Push(L, d);
        return Answer<R>(L, 4);
    }

    /// For any number of arguments; gives the first result.
    public object? CallWith(params ReadOnlySpan<object?> arguments)
    {
        if (!Usable) return null;
        if (lua_checkstack(Environment.Running, arguments.Length + 8) == 0) throw new ScriptUseException($"{arguments.Length} arguments are too many");
        var L = Environment.Begin(Reference);
        foreach (var argument in arguments) Environment.PushAny(L, argument);
        return Answer<object>(L, arguments.Length);
    }

    R? Answer<R>(nint L, int arguments)
    {
        Environment.End(L, arguments, 1);
        try
        {
            // `return handlers[type]` is how a script says yes.
            if (typeof(R) == typeof(bool)) return (R)(object)(lua_toboolean(L, -1) != 0);
            return lua_type(L, -1) == Nil ? default : Environment.Read<R>(L, -1);
        }
        finally { Environment.Leave(L, 1); }
    }
}

/// Makes delegates whose target is the Lua function itself: two of one function are then equal.
static class LuaDelegates
{
    public static Delegate Make(LuaFunction function, Type type)
    {
        var invoke = type.GetMethod("Invoke")!;
        var types = invoke.GetParameters().Select(p => p.ParameterType).ToList();
        bool answers = invoke.ReturnType != typeof(void);
        if (types.Any(t => t.IsByRef || t.IsByRefLike || t.IsPointer) || types.Count > (answers ? 4 : 6))
            throw new ScriptUseException($"a function can't stand in for a {type.Name}");

        var method = typeof(LuaFunction).GetMethods().Single(m => m.Name == (answers ? "Ask" : "Call") && m.GetParameters().Length == types.Count);
        if (answers) types.Add(invoke.ReturnType);
        return Delegate.CreateDelegate(type, function, types.Count == 0 ? method : method.MakeGenericMethod([.. types]));
    }
}
