/*
 * Translates between slots of the Lua stack and C# values. Read<T> and Push<T> handle five common
 * types without boxing and pass the rest to ReadAs and PushAny, which go by the type at run time;
 * ReadAs hands classes on to ReadReference. A value that does not fit ends in a
 * ScriptUseException, often one built by Mismatch. Tables and functions that C# keeps are held in
 * Lua's registry by Refer, behind a wrapper that may be collected; Release then only queues the
 * place, and a later Refer frees it.
 */
using System.Buffers;
using System.Collections;
using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using System.Text;
using static Engine.LuaNative;

namespace Engine;

/// How values change sides. Numbers, truths and texts are copied; byte arrays become texts that hold any byte;
/// enumerations are integers; tables and functions arrive as LuaTable and LuaFunction, the same one each time.
public sealed unsafe partial class LuaEnvironment
{
    static string TypeName(int type) => type switch
    {
        None => "nothing",
        Nil => "nil",
        LuaNative.Boolean => "a truth value",
        LuaNative.Number => "a number",
        LuaNative.String => "a text",
        Table => "a table",
        Function => "a function",
        LuaNative.Thread => "a coroutine",
        _ => "an object",
    };

    /// <summary>
    /// Returns the exception instead of throwing it, so that callers write throw and the compiler
    /// knows the path ends there.
    /// </summary>
    internal ScriptUseException Mismatch(nint L, int index, Type wanted)
    {
        int type = lua_type(L, index);
        var given = type == Userdata ? ObjectAt(L, index) is { } o ? $"a {o.GetType().Name}" : "a destroyed object" : TypeName(type);
        // A positive index is an argument's position and is told; a negative one counts from the
        // top of the stack and would tell the script's writer nothing.
        return new ScriptUseException($"{ScriptClass.NameOf(wanted)} was expected, not {given}{(index > 0 ? $" (value {index})" : "")}");
    }

    // ---- from Lua

    internal int ReadInt32(nint L, int index)
    {
        // lua_tointegerx also takes whole floats and texts that read as numbers: 3.0 and "3" give
        // 3, while 3.5 leaves isNumber at zero. The cast catches what does not fit an int:
        // 2147483648 would turn into -2147483648, and so differs.
        int isNumber;
        long value = lua_tointegerx(L, index, &isNumber);
        if (isNumber == 0 || value != (int)value) throw Mismatch(L, index, typeof(int));
        return (int)value;
    }

    internal long ReadInt64(nint L, int index)
    {
        int isNumber;
        long value = lua_tointegerx(L, index, &isNumber);
        if (isNumber == 0) throw Mismatch(L, index, typeof(long));
        return value;
    }

    /// <summary>
    /// Both limits are allowed values. Narrow integers and char are read through here so that their
    /// casts lose nothing: 256 for a byte is refused instead of becoming 0.
    /// </summary>
    internal long ReadRange(nint L, int index, long least, long most)
    {
        long value = ReadInt64(L, index);
        if (value < least || value > most) throw new ScriptUseException($"{value} is not between {least} and {most}");
        return value;
    }

    /// <summary>
    /// Takes integers and numeric texts too; an integer beyond 2^53 may be rounded.
    /// </summary>
    internal double ReadDouble(nint L, int index)
    {
        int isNumber;
        double value = lua_tonumberx(L, index, &isNumber);
        if (isNumber == 0) throw Mismatch(L, index, typeof(double));
        return value;
    }

    internal float ReadSingle(nint L, int index) => (float)ReadDouble(L, index);

    internal bool ReadBoolean(nint L, int index)
    {
        // The type codes begin with none, nil and boolean, so one comparison lets these three
        // through. Missing and nil read as false; 0 or a text is refused, though Lua would count
        // it as true.
        if (lua_type(L, index) > LuaNative.Boolean) throw Mismatch(L, index, typeof(bool));
        return lua_toboolean(L, index) != 0;
    }

    internal string? ReadText(nint L, int index)
    {
        nuint length;
        byte* text;
        switch (lua_type(L, index))
        {
            case LuaNative.String: text = lua_textof(L, index, &length); break;
            // lua_tolstring changes the number in its stack slot into a text, so a later look at
            // that slot finds a string.
            case LuaNative.Number: text = lua_tolstring(L, index, &length); break;
            case <= Nil: return null;
            case Userdata when ObjectAt(L, index) is string s: return s;
            default: throw Mismatch(L, index, typeof(string));
        }
        // The bytes belong to Lua and are copied at once. Those that are not valid UTF-8 become
        // replacement characters, so binary data has to go through ReadBytes.
        return Encoding.UTF8.GetString(text, (int)length);
    }

    internal byte[]? ReadBytes(nint L, int index)
    {
        // ReadReference sends texts back here, but the two cannot loop, since a text does not take
        // this branch.
        if (lua_type(L, index) != LuaNative.String) return (byte[]?)ReadReference(L, index, typeof(byte[]));
        nuint length;
        byte* text = lua_textof(L, index, &length);
        return new ReadOnlySpan<byte>(text, (int)length).ToArray();
    }

    /// Whatever lies there, as C# would hold it.
    internal object? ReadAny(nint L, int index)
    {
        switch (lua_type(L, index))
        {
            case LuaNative.Boolean: return lua_toboolean(L, index) != 0;
            case LuaNative.Number:
                // Lua keeps integers and floats apart, and so does the result: 5 gives an int, 5.0
                // a double, and 2147483648 a long.
                if (lua_isinteger(L, index) == 0) return lua_tonumberx(L, index, null);
                long value = lua_tointegerx(L, index, null);
                if (value == (int)value) return (int)value;
                return value;
            case LuaNative.String: return ReadText(L, index);
            case Table: return (object?)ClassAt(L, index) ?? Refer(L, index, Table);
            case Function: return Refer(L, index, Function);
            case Userdata: return ObjectAt(L, index);
            // Nil and a missing value end here, and so does a coroutine.
            default: return null;
        }
    }

    internal T? Read<T>(nint L, int index)
    {
        // For a value type the JIT compiles a version of its own and keeps just the matching
        // branch. Unsafe.As then reinterprets the value without boxing, which is valid because
        // both types are the same there.
        if (typeof(T) == typeof(int)) { var v = ReadInt32(L, index); return Unsafe.As<int, T>(ref v); }
        if (typeof(T) == typeof(bool)) { var v = ReadBoolean(L, index); return Unsafe.As<bool, T>(ref v); }
        if (typeof(T) == typeof(float)) { var v = ReadSingle(L, index); return Unsafe.As<float, T>(ref v); }
        if (typeof(T) == typeof(double)) { var v = ReadDouble(L, index); return Unsafe.As<double, T>(ref v); }
        if (typeof(T) == typeof(long)) { var v = ReadInt64(L, index); return Unsafe.As<long, T>(ref v); }
        return (T?)ReadAs(L, index, typeof(T));
    }

    /// The slow, general way: elements of lists, results of Lua functions.
    internal object? ReadAs(nint L, int index, Type type)
    {
        if (!type.IsValueType) return ReadReference(L, index, type);
        if (Nullable.GetUnderlyingType(type) is { } inner) return lua_type(L, index) <= Nil ? null : ReadAs(L, index, inner);
        // Has to come before the switch: GetTypeCode gives an enumeration the code of its
        // underlying type, and the result would be a boxed int instead. Numbers without a named
        // member are accepted.
        if (type.IsEnum) return Enum.ToObject(type, ReadEnum(L, index));
        switch (Type.GetTypeCode(type))
        {
            case TypeCode.Boolean: return ReadBoolean(L, index);
            case TypeCode.Int32: return ReadInt32(L, index);
            case TypeCode.Int64: return ReadInt64(L, index);
            case TypeCode.Single: return ReadSingle(L, index);
            case TypeCode.Double: return ReadDouble(L, index);
            // The 64 bits stay as they are: -1 becomes the largest ulong. PushAny does the
            // reverse, so a value goes there and back unchanged.
            case TypeCode.UInt64: return (ulong)ReadInt64(L, index);
            case TypeCode.Char: return ReadChar(L, index);
            case TypeCode.Decimal: return (decimal)ReadDouble(L, index);
            case TypeCode.SByte: return (sbyte)ReadRange(L, index, sbyte.MinValue, sbyte.MaxValue);
            case TypeCode.Byte: return (byte)ReadRange(L, index, 0, byte.MaxValue);
            case TypeCode.Int16: return (short)ReadRange(L, index, short.MinValue, short.MaxValue);
            case TypeCode.UInt16: return (ushort)ReadRange(L, index, 0, ushort.MaxValue);
            case TypeCode.UInt32: return (uint)ReadRange(L, index, 0, uint.MaxValue);
        }
        // Other structs come only as userdata, boxed by ObjectAt. Null is no instance of any type,
        // so nil ends in Mismatch too.
        var value = lua_type(L, index) == Userdata ? ObjectAt(L, index) : null;
        return type.IsInstanceOfType(value) ? value : throw Mismatch(L, index, type);
    }

    internal long ReadEnum(nint L, int index) =>
        lua_type(L, index) == Userdata && ObjectAt(L, index) is Enum e ? ScriptClass.NumberOf(e) : ReadInt64(L, index);

    internal T? ReadClass<T>(nint L, int index) where T : class
    {
        // ObjectAt throws for a value that is neither userdata nor nil. Null comes out both for
        // nil and for an object whose place was freed.
        var o = ObjectAt(L, index);
        return o is null ? null : o as T ?? throw Mismatch(L, index, typeof(T));
    }

    /// <summary>
    /// A nil passed on purpose counts as not given, like an argument past the top.
    /// </summary>
    internal bool Given(nint L, int index) => lua_type(L, index) > Nil;

    /// <summary>
    /// The Lua type decides: the number 7 is the character with code 7, the text "7" is the digit.
    /// A text must be exactly one UTF-16 unit, so a character beyond U+FFFF, which takes two, is
    /// refused.
    /// </summary>
    internal char ReadChar(nint L, int index) =>
        lua_type(L, index) == LuaNative.Number ? (char)ReadRange(L, index, 0, char.MaxValue)
        : ReadText(L, index) is { Length: 1 } text ? text[0] : throw Mismatch(L, index, typeof(char));

    /// Anything that a C# variable of this class can refer to. Tables become lists, arrays and maps where these are wanted.
    internal object? ReadReference(nint L, int index, Type type)
    {
        // The first case that fits wins. A userdata of another class and a value without a case,
        // such as a truth where a string is wanted, reach the Mismatch at the end.
        switch (lua_type(L, index))
        {
            case <= Nil:
                return null;
            case Userdata:
                var o = ObjectAt(L, index);
                if (o is null || type.IsInstanceOfType(o)) return o;
                break;
            case LuaNative.String or LuaNative.Number or LuaNative.Boolean when type == typeof(object) || type == typeof(IConvertible) || type == typeof(IComparable):
                return ReadAny(L, index);
            case LuaNative.String or LuaNative.Number when type == typeof(string):
                return ReadText(L, index);
            case LuaNative.String when type == typeof(byte[]):
                return ReadBytes(L, index);
            case Function when type.IsSubclassOf(typeof(Delegate)):
                return ((LuaFunction)Refer(L, index, Function)).As(type);
            case Function when type == typeof(IEnumerator):
                return new LuaRoutine((LuaFunction)Refer(L, index, Function));
            // Fits LuaFunction and whatever it derives from, object among them.
            case Function when type.IsAssignableFrom(typeof(LuaFunction)):
                return Refer(L, index, Function);
            case Table when type == typeof(Type):
                return ClassAt(L, index) ?? throw Mismatch(L, index, type);
            case Table when type == typeof(object):
                return ReadAny(L, index);
            case Table when type == typeof(LuaTable):
                return Refer(L, index, Table);
            case Table when ScriptLists.CanBuild(type):
                return ScriptLists.Build(this, L, index, type);
        }
        throw Mismatch(L, index, type);
    }

    /// What a `params` argument takes: one list as it is, or all that follows.
    internal T[] ReadRest<T>(nint L, int index)
    {
        int top = lua_gettop(L);
        // A lone array of the right type is handed over itself, not copied, so changes to it are
        // seen by the script.
        if (top == index && lua_type(L, index) is Userdata && ObjectAt(L, index) is T[] whole) return whole;
        // A lone table is taken as the list, except where it may be a single element: for object
        // and LuaTable, and when it stands for a class.
        if (top == index && typeof(T) != typeof(object) && lua_type(L, index) == Table && ClassAt(L, index) is null
            && typeof(T) != typeof(LuaTable)) return (T[])ScriptLists.Build(this, L, index, typeof(T[]));
        // With index 3 and top 5, three values are read. If arguments before the list were left
        // out too, top may be 1, and the -1 becomes an empty array.
        var values = new T[Math.Max(0, top - index + 1)];
        for (int i = 0; i < values.Length; i++) values[i] = Read<T>(L, index + i)!;
        return values;
    }

    // ---- to Lua

    [SkipLocalsInit]
    internal void PushText(nint L, string? text)
    {
        if (text is null) { lua_pushnil(L); return; }
        // The bound is three bytes for each character and for one more, so up to 340 characters,
        // 1023 bytes, fit the buffer on the stack; longer texts use a rented array.
        int most = Encoding.UTF8.GetMaxByteCount(text.Length);
        if (most <= 1024)
        {
            byte* bytes = stackalloc byte[1024];
            lua_pushlstring(L, bytes, (nuint)Encoding.UTF8.GetBytes(text, new Span<byte>(bytes, 1024)));
            return;
        }
        var rented = ArrayPool<byte>.Shared.Rent(most);
        // A rented array may be longer than asked, so only the written part is pushed. Lua copies
        // it, so the array can go back right after.
        PushBytes(L, rented.AsSpan(0, Encoding.UTF8.GetBytes(text, rented)));
        ArrayPool<byte>.Shared.Return(rented);
    }

    internal void PushBytes(nint L, ReadOnlySpan<byte> bytes)
    {
        // An empty span is pinned as a null pointer, which lua_pushlstring accepts with length
        // zero.
        fixed (byte* b = bytes) lua_pushlstring(L, b, (nuint)bytes.Length);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal void Push<T>(nint L, T value)
    {
        // The types must match exactly: an enumeration is not its underlying int here, and goes to
        // PushAny, which has a case for it.
        if (typeof(T) == typeof(int)) lua_pushinteger(L, Unsafe.As<T, int>(ref value));
        else if (typeof(T) == typeof(long)) lua_pushinteger(L, Unsafe.As<T, long>(ref value));
        else if (typeof(T) == typeof(float)) lua_pushnumber(L, Unsafe.As<T, float>(ref value));
        else if (typeof(T) == typeof(double)) lua_pushnumber(L, Unsafe.As<T, double>(ref value));
        else if (typeof(T) == typeof(bool)) lua_pushboolean(L, Unsafe.As<T, bool>(ref value) ? 1 : 0);
        else PushAny(L, value);
    }

    internal void PushAny(nint L, object? value)
    {
        switch (value)
        {
            case null: lua_pushnil(L); break;
            case LuaTable table: PushReference(L, table); break;
            case LuaFunction function: PushReference(L, function); break;
            case string text: PushText(L, text); break;
            case bool truth: lua_pushboolean(L, truth ? 1 : 0); break;
            case int number: lua_pushinteger(L, number); break;
            case long number: lua_pushinteger(L, number); break;
            case float number: lua_pushnumber(L, number); break;
            case double number: lua_pushnumber(L, number); break;
            case byte[] bytes: PushBytes(L, bytes); break;
            case Enum e: lua_pushinteger(L, ScriptClass.NumberOf(e)); break;
            // A delegate around one LuaFunction goes back as that function. With several targets
            // it goes as an object, since the function alone would drop the others.
            case Delegate { HasSingleTarget: true, Target: LuaFunction function }: PushReference(L, function); break;
            case Type type when ScriptClass.Shows(type): PushClassTable(L, type); break;
            case ulong number: lua_pushinteger(L, (long)number); break;
            case char c: PushText(L, c.ToString()); break;
            case decimal number: lua_pushnumber(L, (double)number); break;
            case byte or sbyte or short or ushort or uint: lua_pushinteger(L, Convert.ToInt64(value)); break;
            // Numbers, char and enumerations are ValueTypes as well, so this has to stay below
            // their cases. A struct without PushBoxed goes on to PushObject in its box.
            case ValueType when ScriptClass.Get(value.GetType()).PushBoxed is { } push: push(this, L, value); break;
            default: PushObject(L, value); break;
        }
    }

    internal void PushNullable<T>(nint L, T? value) where T : struct
    {
        if (value is { } v) Push(L, v);
        else lua_pushnil(L);
    }

    void PushReference(nint L, LuaReference reference)
    {
        // A place means something only in the registry it came from; elsewhere the same number
        // could name another value.
        if (reference.Environment == this) lua_rawgeti(L, Registry, reference.Reference);
        else lua_pushnil(L);                      // of an environment that is gone
    }

    // ---- tables and functions that C# refers to

    readonly Dictionary<nint, WeakReference<LuaReference>> references = [];

    LuaReference Refer(nint L, int index, int type)
    {
        // The address can serve as key while the wrapper lives, because the registry then keeps
        // the table or function from being collected and its address from being used again.
        nint key = lua_topointer(L, index);
        if (references.TryGetValue(key, out var known) && known.TryGetTarget(out var reference)) return reference;
        // Freeing waits until more than 10,000 places have gathered, and happens here because this
        // thread is the one using Lua.
        if (releasedCount > ManyReleased) ReleaseReferences();
        // TakeReference pops what it stores, so a copy is pushed to leave the caller's stack as it
        // was.
        lua_pushvalue(L, index);
        int place = TakeReference(L);
        reference = type == Table ? new LuaTable(this, place, key) : new LuaFunction(this, place, key);
        references[key] = new WeakReference<LuaReference>(reference);
        return reference;
    }

    const int ManyReleased = 10_000;
    readonly ConcurrentQueue<(int Place, nint Key)> released = new();
    int releasedCount;

    internal int TakeReference(nint L) => luaL_ref(L, Registry);

    /// From any thread: the garbage collector's finalizers end here.
    internal void Release(int place, nint key)
    {
        // Only notes the place, because a Lua state must not be used by two threads at once.
        released.Enqueue((place, key));
        Interlocked.Increment(ref releasedCount);
    }

    void ReleaseReferences()
    {
        while (released.TryDequeue(out var gone))
        {
            Interlocked.Decrement(ref releasedCount);
            luaL_unref(running, Registry, gone.Place);
            // The entry goes only if its wrapper is dead. Say a table's wrapper at place 7 died,
            // and Refer made a new one at place 9 for the same address before 7 was freed: place 7
            // is freed here, but the entry now leads to the living wrapper and stays.
            if (references.TryGetValue(gone.Key, out var known) && !known.TryGetTarget(out _)) references.Remove(gone.Key);
        }
    }
}
