using System.Runtime.CompilerServices;
using static Engine.LuaNative;

namespace Engine;

/// How C# objects live on the Lua side. A userdata starts with a number. For an object it is its place in
/// `slots` and that place's generation, then its class's number; for a plain struct the first is its class's number
/// turned round, and the value follows. There are no finalizers: a sweep asks a weak table which places are still known to Lua.
public sealed unsafe partial class LuaEnvironment
{
    const int StructOffset = 8;
    const int ManyNewObjects = 256;

    struct Slot
    {
        public object? Object;
        public int Generation;
    }

    readonly Dictionary<object, int> places = new(ReferenceEqualityComparer.Instance);
    readonly Stack<int> free = [];
    Slot[] slots = new Slot[1024];
    int slotCount = 1;                            // the first stays empty
    int userdata;                                 // registry place of the weak table: place -> userdata
    int newObjects, collections;

    /// C# objects that Lua holds now.
    public int ObjectCount => places.Count;

    void OpenObjects()
    {
        lua_createtable(main, 1024, 0);
        lua_createtable(main, 0, 1);
        PushText(main, "__mode");
        PushText(main, "v");
        lua_rawset(main, -3);
        lua_setmetatable(main, -2);
        userdata = TakeReference(main);
    }

    void DropObjects()
    {
        places.Clear();
        slots = [];
        calls = [];
        views = [];
        references.Clear();
    }

    /// Pushes an object that is no text, number, function or the like: the same userdata each time.
    internal void PushObject(nint L, object? o)
    {
        if (o is null) { lua_pushnil(L); return; }
        if (o is EngineObject { IsDestroyed: true }) { lua_pushnil(L); return; }
        if (places.TryGetValue(o, out int place))
        {
            lua_rawgeti(L, Registry, userdata);
            bool known = lua_rawgeti(L, -1, place) == Userdata;
            lua_rotate(L, -2, 1);
            lua_settop(L, -2);
            if (known) return;
            lua_settop(L, -2);                    // collected, and not yet swept: gets a new one
        }
        var view = View(ScriptClass.Get(o.GetType()).Number);
        int* block = lua_newuserdatauv(L, 12, 0);
        block[0] = 0;
        block[2] = view.Class.Number;
        lua_rawgeti(L, Registry, view.Metatable);
        lua_setmetatable(L, -2);
        if (!places.TryGetValue(o, out place)) place = NewPlace(L, o);
        block[0] = place;
        block[1] = slots[place].Generation;
        lua_rawgeti(L, Registry, userdata);
        lua_pushvalue(L, -2);
        lua_rawseti(L, -2, place);
        lua_settop(L, -2);
    }

    int NewPlace(nint L, object o)
    {
        // Lua sees 40 bytes where C# may hold a megabyte, so a full collection here is a reason to collect there.
        if (++newObjects >= ManyNewObjects && GC.CollectionCount(2) != collections)
        {
            lua_gc(L, GcCollect, 0, 0, 0);
            Sweep();
        }
        if (free.Count == 0 && slotCount == slots.Length)
        {
            Sweep();
            if (free.Count < slots.Length / 4) Array.Resize(ref slots, slots.Length * 2);
        }
        int place = free.Count > 0 ? free.Pop() : slotCount++;
        slots[place].Object = o;
        places.Add(o, place);
        return place;
    }

    /// Frees the places that Lua no longer refers to, and those of destroyed objects.
    void Sweep()
    {
        newObjects = 0;
        collections = GC.CollectionCount(2);
        var L = running;
        lua_rawgeti(L, Registry, userdata);
        for (int i = 1; i < slotCount; i++)
        {
            ref var slot = ref slots[i];
            if (slot.Object is not { } o) continue;
            bool known = lua_rawgeti(L, -1, i) == Userdata;
            lua_settop(L, -2);
            if (known && o is not EngineObject { IsDestroyed: true }) continue;
            places.Remove(o);
            slot.Object = null;
            slot.Generation++;
            free.Push(i);
        }
        lua_settop(L, -2);
    }

    /// The object behind a userdata; null when its place was given to another, as a destroyed object's is.
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal object? ObjectAt(nint L, int index)
    {
        int* block = lua_touserdata(L, index);
        if (block == null || block[0] < 0) return StructAt(L, index, block);
        ref var slot = ref slots[block[0]];
        return slot.Generation == block[1] ? slot.Object : null;
    }

    object? StructAt(nint L, int index, int* block)
    {
        if (block != null) return ScriptClass.ByNumber(~block[0]).Box!((nint)block + StructOffset);
        int type = lua_type(L, index);
        return type <= Nil ? null : throw new ScriptUseException($"an object was expected, not {TypeName(type)}");
    }

    /// The object that a member is used on.
    internal T Self<T>(nint L) where T : class
    {
        var o = ObjectAt(L, 1) as T;
        if (o is null) ThrowNoSelf(L, typeof(T));
        return o!;
    }

    internal T Living<T>(nint L) where T : class
    {
        var o = ObjectAt(L, 1) as T;
        if (o is null || Unsafe.As<EngineObject>(o).IsDestroyed) ThrowNoSelf(L, typeof(T));
        return o!;
    }

    void ThrowNoSelf(nint L, Type type)
    {
        int given = lua_type(L, 1);
        if (given == Userdata && !EngineObject.Alive(ObjectAt(L, 1))) throw new ScriptUseException($"this {type.Name} was destroyed");
        throw new ScriptUseException(given == Userdata
            ? $"called on a {ObjectAt(L, 1)!.GetType().Name}, not a {type.Name}"
            : $"called without its {type.Name}: write o:Name(), not o.Name()");
    }

    // ---- plain structs lie inside their userdata

    internal void PushStruct<T>(nint L, T value) where T : struct
    {
        int* block = lua_newuserdatauv(L, (nuint)(StructOffset + Unsafe.SizeOf<T>()), 0);
        block[0] = ~ScriptClass.Of<T>.Number;
        block[1] = 0;
        Unsafe.WriteUnaligned(block + 2, value);
        lua_rawgeti(L, Registry, View(ScriptClass.Of<T>.Number).Metatable);
        lua_setmetatable(L, -2);
    }

    internal T ReadStruct<T>(nint L, int index) where T : struct
    {
        int* block = lua_touserdata(L, index);
        if (block != null && block[0] == ~ScriptClass.Of<T>.Number) return Unsafe.ReadUnaligned<T>(block + 2);
        if (block != null && ObjectAt(L, index) is T boxed) return boxed;
        throw Mismatch(L, index, typeof(T));
    }

    /// After a script has set a field of a struct, or called something that may have.
    internal void WriteBack<T>(nint L, T value) where T : struct
    {
        int* block = lua_touserdata(L, 1);
        if (block[0] == ~ScriptClass.Of<T>.Number) { Unsafe.WriteUnaligned(block + 2, value); return; }
        ref var slot = ref slots[block[0]];
        places.Remove(slot.Object!);
        slot.Object = value;
        places.Add(slot.Object, block[0]);
    }

    /// What an argument is, as far as the choice of an overload goes.
    internal int KindAt(nint L, int index)
    {
        switch (lua_type(L, index))
        {
            case LuaNative.Number:
                if (lua_isinteger(L, index) != 0) return lua_tointegerx(L, index, null) is var n && n == (int)n ? (int)Overload.Kind.Int : (int)Overload.Kind.Long;
                return double.IsInteger(lua_tonumberx(L, index, null)) ? (int)Overload.Kind.WholeFloat : (int)Overload.Kind.Float;
            case Userdata:
                int* block = lua_touserdata(L, index);
                if (block[0] < 0) return (int)Overload.Kind.Object + ~block[0];
                return ObjectAt(L, index) is null ? (int)Overload.Kind.Nil : (int)Overload.Kind.Object + block[2];
            case <= Nil: return (int)Overload.Kind.Nil;
            case LuaNative.Boolean: return (int)Overload.Kind.Truth;
            case LuaNative.String: return (int)Overload.Kind.Text;
            case Table: return (int)(ClassAt(L, index) is null ? Overload.Kind.Table : Overload.Kind.Class);
            case Function: return (int)Overload.Kind.Function;
            default: return (int)Overload.Kind.Other;
        }
    }

    // ---- classes

    LuaClassView?[] views = new LuaClassView?[256];
    readonly Dictionary<nint, Type> classTables = [];

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    LuaClassView View(int number) => number < views.Length && views[number] is { } view ? view : NewView(number);

    LuaClassView NewView(int number)
    {
        if (number >= views.Length) Array.Resize(ref views, Math.Max(views.Length * 2, number + 1));
        return views[number] = new LuaClassView(this, running, ScriptClass.ByNumber(number));
    }

    internal void PushClassTable(nint L, Type type) => View(ScriptClass.Get(type).Number).PushTable(L);

    internal void RememberClass(nint table, Type type) => classTables[table] = type;

    /// The class that a table stands for.
    internal Type? ClassAt(nint L, int index) => classTables.GetValueOrDefault(lua_topointer(L, index));
}
