using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Engine;

/// Keeps a class or member out of the scripts' sight: whatever reaches files, processes or the network freely.
[AttributeUsage(AttributeTargets.All)]
public sealed class NotForScriptsAttribute : Attribute;

/// The result reaches scripts as the object that it is, not as the number or text that it could become.
[AttributeUsage(AttributeTargets.ReturnValue)]
public sealed class ExactAttribute : Attribute;

/// What scripts may know of a C# class. Decides which classes and members they see at all.
[NotForScripts]
public sealed class ScriptClass
{
    static readonly ConcurrentDictionary<string, Assembly> spaces = new() { ["Engine"] = typeof(ScriptClass).Assembly };
    static readonly ConcurrentDictionary<Type, ScriptClass> byType = new();
    static ScriptClass[] byNumber = new ScriptClass[256];

    /// Classes of .NET that scripts may use, besides the collections.
    static readonly Dictionary<string, Type> guests = new()
    {
        ["Vector2"] = typeof(Vector2), ["Vector3"] = typeof(Vector3), ["Vector4"] = typeof(Vector4),
        ["Quaternion"] = typeof(Quaternion), ["Matrix4x4"] = typeof(Matrix4x4),
        ["DateTime"] = typeof(DateTime), ["TimeSpan"] = typeof(TimeSpan),
    };
    static readonly HashSet<Type> guestTypes = [.. guests.Values, typeof(System.Text.StringBuilder), typeof(KeyValuePair<,>),
        typeof(ValueTuple<,>), typeof(ValueTuple<,,>), typeof(ValueTuple<,,,>), typeof(Tuple<,>), typeof(Tuple<,,>)];

    internal readonly Type Type;
    internal readonly int Number;
    /// For plain structs, which lie inside their userdata.
    internal Func<nint, object>? Box;
    internal Action<LuaEnvironment, nint, object>? PushBoxed;

    ScriptClass(Type type)
    {
        Type = type;
        lock (spaces)
        {
            Number = ++lastNumber;
            if (Number == byNumber.Length) Array.Resize(ref byNumber, Number * 2);
            byNumber[Number] = this;
        }
        if (type is { IsValueType: true, IsPrimitive: false, IsEnum: false } && Nullable.GetUnderlyingType(type) is null)
            typeof(ScriptClass).GetMethod(nameof(SetUpStruct), BindingFlags.NonPublic | BindingFlags.Instance)!.MakeGenericMethod(type).Invoke(this, null);
    }
    static int lastNumber;

    /// Lets scripts reach the public classes of a namespace under its name. Call it before an environment is made.
    public static void Show(string space, Assembly assembly) => spaces[space] = assembly;

    /// All of them, each namespace under its own name.
    public static void Show(Assembly assembly)
    {
        foreach (var type in assembly.GetExportedTypes())
            if (type.Namespace is { } space) Show(space, assembly);
    }

    internal static IEnumerable<string> Spaces => spaces.Keys;

    /// Every class that scripts reach by its name, but for those that still ask for types.
    internal static IEnumerable<Type> All() =>
        spaces.Values.Distinct().SelectMany(assembly => assembly.GetExportedTypes()).Where(type => !type.ContainsGenericParameters && Shows(type));

    internal static ScriptClass Get(Type type) => byType.TryGetValue(type, out var known) ? known : byType.GetOrAdd(type, t => new ScriptClass(t));
    internal static ScriptClass ByNumber(int number) => byNumber[number];

    internal static class Of<T> { public static readonly int Number = Get(typeof(T)).Number; }

    unsafe void SetUpStruct<T>() where T : struct
    {
        if (RuntimeHelpers.IsReferenceOrContainsReferences<T>()) return;
        Box = at => Unsafe.ReadUnaligned<T>((void*)at);
        PushBoxed = (environment, L, value) => environment.PushStruct(L, (T)value);
    }

    internal bool IsPlainStruct => Box != null;

    internal static Type? Find(string space, string name)
    {
        if (space == "Engine" && guests.TryGetValue(name, out var guest)) return guest;
        // Behind a bracket could stand any class of .NET, as what a generic one is made for.
        return !name.Contains('[') && spaces.TryGetValue(space, out var assembly) && assembly.GetType(space + "." + name) is { } type && Shows(type) ? type : null;
    }

    /// Whether scripts may see a class and what it declares.
    internal static bool Shows(Type type)
    {
        if (type.IsGenericType && !type.IsGenericTypeDefinition) type = type.GetGenericTypeDefinition();
        if (!type.IsVisible || type.IsDefined(typeof(NotForScriptsAttribute), true)) return false;
        if (type.DeclaringType is { } outer) return Shows(outer);
        if (type.Namespace is { } space && spaces.TryGetValue(space, out var assembly) && type.Assembly == assembly) return true;
        return guestTypes.Contains(type) || IsCollection(type);
    }

    static bool IsCollection(Type type) =>
        type.Namespace is "System.Collections.Generic" or "System.Collections" or "System.Collections.ObjectModel"
        && (type.Assembly == typeof(List<>).Assembly || type.Assembly == typeof(Stack<>).Assembly);

    /// Whether scripts may use a member. What it returns may still be something that they can only hand on.
    internal static bool Shows(MemberInfo member)
    {
        if (IsHidden(member) || member is MethodBase { IsSpecialName: true } accessor && Owner(accessor) is { } owner && IsHidden(owner)) return false;
        if (member.DeclaringType is { } task && (task == typeof(Task) || task.IsGenericType && task.GetGenericTypeDefinition() == typeof(Task<>)))
            return member.Name is "IsCompleted" or "IsFaulted" or "IsCanceled" or "Result";
        if (!Shows(member.DeclaringType!)) return false;
        return member switch
        {
            MethodBase method => method.GetParameters().All(p => Carries(p.ParameterType)) && (method is not MethodInfo { ReturnType: var r } || !r.IsByRef && Carries(r)),
            PropertyInfo property => !property.PropertyType.IsByRef && Carries(property.PropertyType) && property.GetIndexParameters().All(p => Carries(p.ParameterType)),
            FieldInfo field => Carries(field.FieldType),
            _ => true,
        };
    }

    /// Also where it overrides what is hidden.
    static bool IsHidden(MemberInfo member) => Attribute.IsDefined(member, typeof(NotForScriptsAttribute), true);

    /// The property or event that a `get_`, `set_`, `add_` or `remove_` belongs to.
    static MemberInfo? Owner(MethodBase accessor) =>
        accessor.Name.IndexOf('_') is > 0 and var end && !accessor.IsConstructor
            ? accessor.DeclaringType!.GetMember(accessor.Name[(end + 1)..], MemberTypes.Property | MemberTypes.Event,
                BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static).FirstOrDefault()
            : null;

    /// No addresses, and nothing that may only live on the stack.
    static bool Carries(Type type)
    {
        if (type.IsByRef) type = type.GetElementType()!;
        return !type.IsPointer && !type.IsFunctionPointer && !type.IsByRefLike && type != typeof(nint) && type != typeof(nuint);
    }

    /// Where an object's members are looked up: its own class, or what is public of a hidden one.
    internal static IEnumerable<Type> Faces(Type type)
    {
        if (Shows(type) || type.IsArray) return [type];
        var shown = type;
        while (shown != null && !Shows(shown) && !typeof(Task).IsAssignableFrom(shown)) shown = shown.BaseType;
        return shown is null || shown == typeof(object) ? type.GetInterfaces().Where(Shows) : [shown, .. type.GetInterfaces().Where(Shows)];
    }

    internal static string NameOf(Type type) => type switch
    {
        _ when type == typeof(int) || type == typeof(long) => "a whole number",
        _ when type == typeof(float) || type == typeof(double) => "a number",
        _ when type == typeof(bool) => "a truth value",
        _ when type == typeof(string) => "a text",
        _ when type.IsSubclassOf(typeof(Delegate)) => "a function",
        _ when type == typeof(LuaTable) => "a table",
        _ when type.IsArray => "a list of " + type.GetElementType()!.Name,
        _ => type.IsGenericType ? type.Name[..Math.Max(1, type.Name.IndexOf('`'))] : type.Name,
    };

    internal static long NumberOf(Enum e) => Convert.GetTypeCode(e) == TypeCode.UInt64 ? (long)Convert.ToUInt64(e) : Convert.ToInt64(e);
}
