using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// What a name means on a class: something to read, a function, or a value that never changes.
sealed record ScriptMember(ScriptCall? Getter, ScriptCall? Function, object? Constant);

/// Finds the members behind the names that scripts use. Each is looked up and bound once for the whole process.
static class ScriptMembers
{
    const BindingFlags OfObject = BindingFlags.Public | BindingFlags.Instance | BindingFlags.FlattenHierarchy;
    const BindingFlags OfClass = BindingFlags.Public | BindingFlags.Static | BindingFlags.FlattenHierarchy;

    static readonly ConcurrentDictionary<(Type, string, bool), ScriptMember?> found = new();
    static readonly ConcurrentDictionary<(Type, string, bool), ScriptCall?> writers = new();
    static readonly ConcurrentDictionary<(Type, int, char), ScriptCall> bound = new();

    public static ScriptMember? Find(Type type, string name, bool ofClass) =>
        found.GetOrAdd((type, name, ofClass), static key => Search(key.Item1, key.Item2, key.Item3));

    public static ScriptCall? Writer(Type type, string name, bool ofClass) =>
        writers.GetOrAdd((type, name, ofClass), static key => SearchWriter(key.Item1, key.Item2, key.Item3));

    /// All names by which scripts may find something.
    public static HashSet<string> Names(Type type) =>
        [.. ScriptClass.Faces(type).SelectMany(static face => face.GetMembers(OfObject | OfClass)).SelectMany(static member => new[] { member.Name, "add_" + member.Name, "remove_" + member.Name })];

    static ScriptMember? Search(Type type, string name, bool ofClass)
    {
        if (type.IsArray) return name is "Length" or "Count" ? Read(type.GetProperty("Length")!) : null;
        if (Members(type, name, ofClass ? OfClass : OfObject) is { Count: > 0 } members)
        {
            switch (members[0])
            {
                case MethodBase:
                    return new ScriptMember(null, Methods(type, members.OfType<MethodBase>(), type.Name + "." + name, ofClass ? 1 : 2), null);
                case FieldInfo { IsLiteral: true } constant:
                    var value = constant.GetRawConstantValue();
                    return new ScriptMember(null, null, value is ulong u ? (long)u : value);
                case FieldInfo:
                case PropertyInfo { GetMethod.IsPublic: true }:
                    return Read(members[0]);
                case Type nested:
                    return new ScriptMember(null, null, nested);
            }
        }
        if (Combiner(type, name, ofClass) is { } combiner) return new ScriptMember(null, combiner, null);
        return ofClass ? null : ThroughObject(type, name);
    }

    /// Statics can be had through an object too. Called with ":" they get it as first argument, and mostly have no use for it.
    static ScriptMember? ThroughObject(Type type, string name)
    {
        if (Find(type, name, true) is not { Function: { } function } member) return Find(type, name, true);
        Overload[] overloads = [.. Members(type, name, OfClass).OfType<MethodBase>().Select(m => new Overload(m, function))];
        return member with { Function = new ScriptCall(function.Name, (env, L) => { DropSelf(env, L, type, overloads); return function.Run(env, L); }) };
    }

    static void DropSelf(LuaEnvironment env, nint L, Type type, Overload[] overloads)
    {
        int count = LuaNative.lua_gettop(L);
        if (count is 0 or > 64 || LuaNative.lua_type(L, 1) != LuaNative.Userdata || !type.IsInstanceOfType(env.ObjectAt(L, 1))) return;
        Span<int> kinds = stackalloc int[count];
        for (int i = 0; i < count; i++) kinds[i] = env.KindAt(L, i + 1);
        foreach (var overload in overloads)
            if (overload.Cost(kinds) < Overload.Never) return;
        LuaNative.lua_rotate(L, 1, -1);
        LuaNative.Pop(L, 1);
    }

    static ScriptMember Read(MemberInfo member) => new(Bound(member, 'r', () => ScriptBinder.Getter(member, NameOf(member))), null, null);

    static ScriptCall? SearchWriter(Type type, string name, bool ofClass) =>
        Members(type, name, ofClass ? OfClass : OfObject) is [FieldInfo { IsInitOnly: false, IsLiteral: false } or PropertyInfo { SetMethod.IsPublic: true }, ..] members
            ? Bound(members[0], 'w', () => ScriptBinder.Setter(members[0], NameOf(members[0])))
            : ofClass ? null : Writer(type, name, true);

    /// The public members of that name that scripts may see: those of the most derived class first, and nothing that it hides.
    static List<MemberInfo> Members(Type type, string name, BindingFlags flags)
    {
        // The vectors' fields have small names in scripts.
        if (name.Length == 1 && type.Namespace == "System.Numerics") name = name.ToUpperInvariant();
        List<MemberInfo> members = [];
        foreach (var face in ScriptClass.Faces(type))
            foreach (var member in face.GetMember(name, flags).OrderByDescending(m => Depth(m.DeclaringType!)))
            {
                if (member is EventInfo || !ScriptClass.Shows(member is Type nested ? nested : member.DeclaringType!) && member is Type) continue;
                if (member is not Type && !ScriptClass.Shows(member)) continue;
                if (members.Count > 0 && (member is not MethodBase method || members[0] is not MethodBase || members.Any(m => Hides((MethodBase)m, method)))) continue;
                members.Add(member);
            }
        return members;
    }

    static int Depth(Type type) => type.BaseType is { } up ? Depth(up) + 1 : 0;

    static bool Hides(MethodBase a, MethodBase b) =>
        a.IsGenericMethod == b.IsGenericMethod && a.GetParameters().Select(p => p.ParameterType).SequenceEqual(b.GetParameters().Select(p => p.ParameterType));

    static ScriptCall? Combiner(Type type, string name, bool ofClass)
    {
        bool adds = name.StartsWith("add_", StringComparison.Ordinal);
        if (!adds && !name.StartsWith("remove_", StringComparison.Ordinal)) return null;
        return Members(type, name[(adds ? 4 : 7)..], ofClass ? OfClass : OfObject) is [var member, ..]
            && (member is FieldInfo { IsInitOnly: false } f && f.FieldType.IsSubclassOf(typeof(Delegate))
                || member is PropertyInfo { CanRead: true, SetMethod.IsPublic: true } p && p.PropertyType.IsSubclassOf(typeof(Delegate)))
            ? Bound(member, adds ? '+' : '-', () => ScriptBinder.Combiner(member, adds, NameOf(member)))
            : null;
    }

    static string NameOf(MemberInfo member) => member.DeclaringType!.Name + "." + member.Name;

    static ScriptCall Bound(MemberInfo member, char use, Func<ScriptCall> bind) =>
        bound.GetOrAdd((member.DeclaringType!, member.MetadataToken, use), _ => bind());

    /// Binds all members that were found so far.
    public static void Bind()
    {
        foreach (var call in bound.Values) call.Bind();
    }

    // ---- functions

    public static ScriptCall Methods(Type type, IEnumerable<MethodBase> methods, string name, int first)
    {
        Overload[] overloads = [.. methods.Select(m => new Overload(m, m is MethodInfo { IsGenericMethodDefinition: true }
            ? new ScriptCall(name, new GenericCall((MethodInfo)m, first).Run)
            : Bound(m, 'c', () => ScriptBinder.Method(m, name, first))))];
        return overloads.Length == 1 ? overloads[0].Call : new ScriptCall(name, new OverloadSet(overloads, first).Run);
    }

    public static ScriptCall? Constructors(Type type)
    {
        if (type.IsAbstract || type.IsEnum || !ScriptClass.Shows(type) || type.IsSubclassOf(typeof(Delegate)) || type.ContainsGenericParameters) return null;
        var constructors = type.GetConstructors().Where(ScriptClass.Shows).ToList();
        if (type.IsValueType && constructors.All(c => c.GetParameters().Length > 0))
        {
            var zero = new Overload(null, new ScriptCall(type.Name, (env, L) => { env.PushAny(L, Activator.CreateInstance(type)); return 1; }));
            Overload[] all = [zero, .. constructors.Select(c => new Overload(c, Bound(c, 'c', () => ScriptBinder.Method(c, type.Name, 2))))];
            return new ScriptCall(type.Name, new OverloadSet(all, 2).Run);
        }
        return constructors.Count == 0 ? null : Methods(type, constructors, type.Name, 2);
    }

    static readonly Dictionary<string, string> operators = new()
    {
        ["op_Addition"] = "__add", ["op_Subtraction"] = "__sub", ["op_Multiply"] = "__mul", ["op_Division"] = "__div", ["op_Modulus"] = "__mod",
        ["op_UnaryNegation"] = "__unm", ["op_LessThan"] = "__lt", ["op_LessThanOrEqual"] = "__le",
    };

    public static IEnumerable<(string, ScriptCall)> Operators(Type type) =>
        from o in operators
        let methods = Members(type, o.Key, OfClass)
        where methods.Count > 0
        select (o.Value, Methods(type, methods.Cast<MethodBase>(), type.Name, 1));

    // ---- lists and maps

    public static (ScriptCall? Getter, ScriptCall? Setter, bool ByText) Indexer(Type type)
    {
        if (type.IsArray)
            return type.GetArrayRank() > 1 ? default : (ScriptBinder.IndexGetter(type, null, type.Name), ScriptBinder.IndexSetter(type, null, type.Name), false);
        foreach (var face in ScriptClass.Faces(type))
            if (face.GetProperties(OfObject).Where(p => p.GetIndexParameters().Length == 1 && ScriptClass.Shows(p)).OrderByDescending(p => Depth(p.DeclaringType!)).FirstOrDefault() is { } indexer)
                return (indexer.GetMethod is { IsPublic: true } ? ScriptBinder.IndexGetter(indexer.DeclaringType!, indexer, type.Name) : null,
                    indexer.SetMethod is { IsPublic: true } ? ScriptBinder.IndexSetter(indexer.DeclaringType!, indexer, type.Name) : null,
                    indexer.GetIndexParameters()[0].ParameterType is var key && (key == typeof(string) || key == typeof(object)));
        return default;
    }

    public static bool HasLength(Type type) => typeof(ICollection).IsAssignableFrom(type) || typeof(IEnumerable).IsAssignableFrom(type) && type.GetProperty("Count") != null;
}
