/*
 * Reaches Lua's C API through imports and holds the numbers that go with it. Values cross on the
 * stack of a Lua state: a caller pushes them, calls, looks at the status, reads the results by
 * index and pops what is left. No state is kept here but one library handle, and no status becomes
 * an exception; LuaEnvironment does that in TakeError. Open takes another way in: it looks up a
 * library's opener by name through the handle.
 */
using System.Runtime.InteropServices;

namespace Engine;

/// The Lua 5.4 library that KeraLua brings along. The short names are Lua's own.
/// What only reads or pushes a number runs without the transition that lets the garbage collector in; a function
/// that may allocate or run Lua must not.
static unsafe class LuaNative
{
    /// <summary>
    /// The imports and the handle below must name the same library, or Open would register
    /// functions from another copy of Lua.
    /// </summary>
    const string Library = "lua54";

    /// <summary>
    /// A pseudo-index, not a place on the stack, so pushing and popping don't shift it.
    /// </summary>
    public const int Registry = -1_001_000;
    /// <summary>
    /// After lua_resume both mean success; other statuses leave an error value on top.
    /// </summary>
    public const int Ok = 0, Yielded = 1;
    /// <summary>
    /// GcCount answers in whole kilobytes, so LimitMemory multiplies by 1024 to get bytes.
    /// </summary>
    public const int GcCollect = 2, GcCount = 3;
    /// <summary>
    /// A bit of the hook mask, not a count. How many instructions pass between calls is
    /// lua_sethook's last argument.
    /// </summary>
    public const int HookCount = 8;

    /// <summary>
    /// What lua_type returns. None is for an index that holds nothing, Nil for a nil that is there.
    /// </summary>
    public const int None = -1, Nil = 0, Boolean = 1, Number = 3, String = 4, Table = 5, Function = 6, Userdata = 7, Thread = 8;

    /// <summary>
    /// Upvalues count from 1 and lie below the registry: Upvalue(1) is -1_001_001, where Dispatch
    /// finds the number of its call.
    /// </summary>
    public static int Upvalue(int i) => Registry - i;

    // short ones
    [DllImport(Library), SuppressGCTransition] public static extern int lua_gettop(nint L);
    [DllImport(Library), SuppressGCTransition] public static extern void lua_settop(nint L, int index);
    [DllImport(Library), SuppressGCTransition] public static extern void lua_pushvalue(nint L, int index);
    /// <summary>
    /// With n = 1 the top value moves down to index. GetProtected turns traceback, value into
    /// value, traceback this way, then pops the traceback.
    /// </summary>
    [DllImport(Library), SuppressGCTransition] public static extern void lua_rotate(nint L, int index, int n);
    [DllImport(Library), SuppressGCTransition] public static extern int lua_type(nint L, int index);
    [DllImport(Library), SuppressGCTransition] public static extern int lua_status(nint L);
    [DllImport(Library), SuppressGCTransition] public static extern int lua_isinteger(nint L, int index);
    [DllImport(Library), SuppressGCTransition] public static extern int lua_toboolean(nint L, int index);
    [DllImport(Library), SuppressGCTransition] public static extern long lua_tointegerx(nint L, int index, int* isNumber);
    [DllImport(Library), SuppressGCTransition] public static extern double lua_tonumberx(nint L, int index, int* isNumber);
    [DllImport(Library), SuppressGCTransition] public static extern int* lua_touserdata(nint L, int index);
    [DllImport(Library), SuppressGCTransition] public static extern nint lua_tothread(nint L, int index);
    [DllImport(Library), SuppressGCTransition] public static extern nint lua_topointer(nint L, int index);
    [DllImport(Library), SuppressGCTransition] public static extern ulong lua_rawlen(nint L, int index);
    [DllImport(Library), SuppressGCTransition] public static extern void lua_pushnil(nint L);
    [DllImport(Library), SuppressGCTransition] public static extern void lua_pushboolean(nint L, int value);
    [DllImport(Library), SuppressGCTransition] public static extern void lua_pushinteger(nint L, long value);
    [DllImport(Library), SuppressGCTransition] public static extern void lua_pushnumber(nint L, double value);
    /// <summary>
    /// Raw: no metamethod runs, so no script code does either. Pushes the value, or nil, and
    /// returns its type.
    /// </summary>
    [DllImport(Library), SuppressGCTransition] public static extern int lua_rawgeti(nint L, int index, long n);
    [DllImport(Library), SuppressGCTransition] public static extern int lua_rawget(nint L, int index);
    [DllImport(Library), SuppressGCTransition] public static extern int lua_getmetatable(nint L, int index);
    [DllImport(Library), SuppressGCTransition] public static extern int lua_setmetatable(nint L, int index);
    /// Only for what is a text already: a number would be turned into one, which allocates.
    [DllImport(Library, EntryPoint = "lua_tolstring"), SuppressGCTransition] public static extern byte* lua_textof(nint L, int index, nuint* length);

    // all others
    [DllImport(Library)] public static extern byte* lua_tolstring(nint L, int index, nuint* length);
    [DllImport(Library)] public static extern byte* lua_pushlstring(nint L, byte* text, nuint length);
    [DllImport(Library)] public static extern void lua_pushcclosure(nint L, nint function, int upvalues);
    [DllImport(Library)] public static extern void lua_createtable(nint L, int array, int fields);
    [DllImport(Library)] public static extern int* lua_newuserdatauv(nint L, nuint size, int values);
    /// <summary>
    /// Takes the value off the top, but index counts while it still lies there: in Raise, -2 is the
    /// table below the text.
    /// </summary>
    [DllImport(Library)] public static extern void lua_rawseti(nint L, int index, long n);
    [DllImport(Library)] public static extern void lua_rawset(nint L, int index);
    [DllImport(Library)] public static extern int lua_next(nint L, int index);
    [DllImport(Library)] public static extern int lua_checkstack(nint L, int n);
    /// <summary>
    /// The handler is a stack index, 0 for none. End passes -(arguments + 2): with two arguments
    /// -4, below them and the function.
    /// </summary>
    [DllImport(Library)] public static extern int lua_pcallk(nint L, int arguments, int results, int handler, nint context, nint continuation);
    [DllImport(Library)] public static extern int lua_resume(nint L, nint from, int arguments, int* results);
    [DllImport(Library)] public static extern int lua_closethread(nint L, nint from);
    [DllImport(Library)] public static extern nint lua_newthread(nint L);
    [DllImport(Library)] public static extern void lua_xmove(nint from, nint to, int n);
    /// <summary>
    /// A hook belongs to one coroutine, so GoOnStopping has to set it again on another.
    /// </summary>
    [DllImport(Library)] public static extern void lua_sethook(nint L, nint hook, int mask, int count);
    [DllImport(Library)] public static extern void lua_toclose(nint L, int index);
    [DllImport(Library)] public static extern int lua_gc(nint L, int what, int a, int b, int c);
    [DllImport(Library)] public static extern void lua_close(nint L);
    [DllImport(Library)] public static extern nint luaL_newstate();
    [DllImport(Library)] public static extern nint lua_getallocf(nint L, nint* data);
    [DllImport(Library)] public static extern void lua_setallocf(nint L, nint allocate, nint data);
    [DllImport(Library)] public static extern void luaL_requiref(nint L, byte* name, nint open, int global);
    [DllImport(Library)] public static extern int luaL_loadbufferx(nint L, byte* text, nuint length, byte* name, byte* mode);
    [DllImport(Library)] public static extern int luaL_ref(nint L, int table);
    [DllImport(Library)] public static extern void luaL_unref(nint L, int table, int reference);
    [DllImport(Library)] public static extern void luaL_traceback(nint L, nint of, byte* message, int level);
    [DllImport(Library)] public static extern void luaL_where(nint L, int level);

    /// <summary>
    /// Pop(L, 1) sets the top to -2, the second value from above. Pop(L, 0) gives -1 and changes
    /// nothing, which Leave relies on when called with -1 results.
    /// </summary>
    public static void Pop(nint L, int n) => lua_settop(L, -n - 1);

    static readonly nint handle = NativeLibrary.Load(Library, typeof(LuaNative).Assembly, null);

    /// <summary>
    /// The name goes over as a bare pointer, so a zero byte must follow it, as it does after a u8
    /// literal; a slice would be read past its end.
    /// </summary>
    public static void Open(nint L, string library, ReadOnlySpan<byte> name)
    {
        // "base" becomes luaopen_base; GetExport throws if there is no such export. The 1 also
        // makes the library a global, and the copy left on the stack is popped.
        fixed (byte* n = name) luaL_requiref(L, n, NativeLibrary.GetExport(handle, "luaopen_" + library), 1);
        Pop(L, 1);
    }
}
