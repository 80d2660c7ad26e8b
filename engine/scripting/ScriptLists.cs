/*
 * Copies Lua tables into C# collections, so later changes to the table do not show in the result.
 * ScriptBinder asks CanBuild how to treat a type, and Build does the copying, with ReadAs
 * converting each key and value. Make gives scripts the same by hand: From pushes the table that a
 * LuaTable refers to and passes it to Build.
 */
using System.Collections;
using static Engine.LuaNative;

namespace Engine;

/// Lists, arrays and maps made from Lua tables.
static class ScriptLists
{
    public static bool CanBuild(Type type)
    {
        if (type.IsArray) return type.GetArrayRank() == 1;
        if (type == typeof(IEnumerable) || type == typeof(IList) || type == typeof(IDictionary)) return true;
        return type.IsGenericType && Made(type) != null;
    }

    /// <summary>
    /// The class to create for a generic type, or null if there is none: IReadOnlyList&lt;int&gt;
    /// becomes List&lt;int&gt;. The type must be generic, or GetGenericTypeDefinition throws.
    /// </summary>
    static Type? Made(Type type)
    {
        var kind = type.GetGenericTypeDefinition();
        if (kind == typeof(List<>) || kind == typeof(Dictionary<,>) || kind == typeof(HashSet<>)) return type;
        if (kind == typeof(IList<>) || kind == typeof(ICollection<>) || kind == typeof(IEnumerable<>) || kind == typeof(IReadOnlyList<>) || kind == typeof(IReadOnlyCollection<>))
            return typeof(List<>).MakeGenericType(type.GetGenericArguments());
        return kind == typeof(IDictionary<,>) || kind == typeof(IReadOnlyDictionary<,>) ? typeof(Dictionary<,>).MakeGenericType(type.GetGenericArguments()) : null;
    }

    public static object Build(LuaEnvironment environment, nint L, int index, Type type)
    {
        // A copy of the table on top lets the code below find it at -1, whether index counts from
        // the bottom or the top.
        lua_pushvalue(L, index);
        try
        {
            // Counts the list part without asking a metamethod; maps ignore it. In a table with
            // gaps Lua may report the end before any of them.
            int length = (int)lua_rawlen(L, -1);
            if (type.IsArray)
            {
                var element = type.GetElementType()!;
                var array = Array.CreateInstance(element, length);
                for (int i = 0; i < length; i++) array.SetValue(Element(environment, L, i + 1, element), i);
                return array;
            }
            if (!type.IsGenericType) type = type == typeof(IDictionary) ? typeof(Dictionary<object, object?>) : typeof(List<object?>);
            var made = Made(type)!;
            var arguments = made.GetGenericArguments();
            var collection = Activator.CreateInstance(made)!;
            if (collection is IDictionary map)
            {
                // lua_next swaps the key on top for the next key and its value. With the copy
                // pushed, the value lies at -2; popping two leaves the key for the next round. If
                // two keys convert to the same one, such as 1 and "1" for a string key, the later
                // overwrites the earlier.
                lua_pushnil(L);
                while (lua_next(L, -2) != 0)
                {
                    lua_pushvalue(L, -2);         // reading a number as a text turns it into one where it lies, and lua_next needs the key as it was
                    map[environment.ReadAs(L, -1, arguments[0])!] = environment.ReadAs(L, -2, arguments[1]);
                    Pop(L, 2);
                }
            }
            else
            {
                // HashSet<T> is no IList, so its Add is called by reflection, and duplicates in
                // the table are dropped.
                var add = made.GetMethod("Add")!;
                var list = collection as IList;
                for (int i = 1; i <= length; i++)
                    if (Element(environment, L, i, arguments[0]) is var e && list != null) list.Add(e);
                    else add.Invoke(collection, [e]);
            }
            return collection;
        }
        finally { Pop(L, 1); }
    }

    /// <summary>
    /// Expects the table on top of the stack. Lua counts from 1, so Build passes i + 1 for place i
    /// of an array.
    /// </summary>
    static object? Element(LuaEnvironment environment, nint L, int i, Type type)
    {
        lua_rawgeti(L, -1, i);
        var element = environment.ReadAs(L, -1, type);
        Pop(L, 1);
        return element;
    }
}

/// What scripts make for members that take it. A kind is a class (`Client.UserWeapon`) or the name of a simple
/// one: "int", "long", "float", "double", "bool", "byte", "short", "uint", "string", "object".
public static class Make
{
    /// `Engine.Make.Array("int", {1, 2})`, `Engine.Make.Array("byte", 16)`
    [return: Exact]
    public static Array Array(object kind, object content) =>
        content is LuaTable table ? (Array)From(table, TypeOf(kind).MakeArrayType()) : Empty(TypeOf(kind), Convert.ToInt32(content));

    /// <summary>
    /// In bytes: 67108864, which allows 16777216 elements of int. The product is taken as long,
    /// since it could overflow an int. For classes only the references count.
    /// </summary>
    const long LargestArray = 64 << 20;

    static Array Empty(Type type, int length) => (long)length * System.Runtime.CompilerServices.RuntimeHelpers.SizeOf(type.TypeHandle) <= LargestArray
        ? System.Array.CreateInstance(type, length) : throw new ScriptUseException($"an array of {length} is too large");

    /// <summary>
    /// The declared type is object, so without Exact the list would go through PushAny instead of
    /// PushObject.
    /// </summary>
    [return: Exact]
    public static object List(object kind, LuaTable? content = null)
    {
        var type = typeof(List<>).MakeGenericType(TypeOf(kind));
        return content is null ? Activator.CreateInstance(type)! : From(content, type);
    }

    [return: Exact]
    public static object Map(object key, object value, LuaTable? content = null)
    {
        var type = typeof(Dictionary<,>).MakeGenericType(TypeOf(key), TypeOf(value));
        return content is null ? Activator.CreateInstance(type)! : From(content, type);
    }

    /// A number of exactly this kind, for members that take any object: `Engine.Make.Number("long", 5)`
    [return: Exact]
    public static object Number(object kind, object value) =>
        TypeOf(kind) is { IsEnum: true } type ? Enum.ToObject(type, value) : Convert.ChangeType(value, TypeOf(kind), System.Globalization.CultureInfo.InvariantCulture);

    /// For what writes into a text: `local t = Engine.Make.Text() Client.Util.TimeFormat(t, 90) t:ToString()`
    [return: Exact]
    public static System.Text.StringBuilder Text() => new(16, LongestText);
    /// <summary>
    /// The builder's maximum capacity, 1048576 characters; appending beyond it throws.
    /// </summary>
    const int LongestText = 1 << 20;

    /// <summary>
    /// Build gets -1 because the table has just been pushed from the registry, onto the stack of
    /// the state that Running names.
    /// </summary>
    static object From(LuaTable table, Type type)
    {
        var environment = table.Environment;
        var L = environment.Running;
        lua_rawgeti(L, Registry, table.Reference);
        try { return ScriptLists.Build(environment, L, -1, type); }
        finally { Pop(L, 1); }
    }

    /// <summary>
    /// A class is taken as it is. Names must match exactly, case included; anything else, null too,
    /// throws.
    /// </summary>
    static Type TypeOf(object kind) => kind as Type ?? kind switch
    {
        "int" => typeof(int),
        "long" => typeof(long),
        "float" => typeof(float),
        "double" => typeof(double),
        "bool" => typeof(bool),
        "byte" => typeof(byte),
        "short" => typeof(short),
        "uint" => typeof(uint),
        "string" => typeof(string),
        "object" => typeof(object),
        _ => throw new ScriptUseException($"'{kind}' is no kind of value"),
    };
}
