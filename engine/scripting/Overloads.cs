/*
 * Chooses which C# method a script's call means when several share a name or the method is
 * generic. OverloadSet sorts the arguments on the Lua stack into kinds, asks each Overload what
 * they would cost it and runs the ScriptCall of the cheapest, remembering the choice for short
 * rows. GenericCall instead reads classes from the first arguments, closes the method over them
 * and keeps the bound call. In both, `first` is the stack index where the arguments begin.
 */
using System.Collections;
using System.Reflection;
using static Engine.LuaNative;

namespace Engine;

/// One of several methods of a name, and how well it takes what a script gives.
sealed class Overload(MethodBase? method, ScriptCall call)
{
    /// <summary>
    /// Costs are added up, so one argument that doesn't fit lifts the total to where Run won't
    /// choose it.
    /// </summary>
    public const int Never = 1000;

    // What an argument can be; from Kind.Object on, an object of the class with that number.
    public enum Kind { Nothing, Nil, Truth, Int, Long, WholeFloat, Float, Text, Table, Class, Function, Other, Object }

    public readonly ScriptCall Call = call;
    /// <summary>
    /// Pure out parameters are left out, since a script gives nothing for them. Without a method
    /// there are no parameters, and only an empty row costs 0.
    /// </summary>
    readonly ParameterInfo[] parameters = method?.GetParameters().Where(p => !p.IsOut || p.IsIn).ToArray() ?? [];
    readonly int typeArguments = method is MethodInfo { IsGenericMethodDefinition: true } ? method.GetGenericArguments().Length : 0;

    /// 0 for a perfect match.
    public int Cost(ReadOnlySpan<int> kinds)
    {
        // A generic method starts at 1, so a plain one that fits equally well wins.
        int cost = typeArguments > 0 ? 1 : 0, at = 0;
        for (; at < typeArguments; at++)
            if (at >= kinds.Length || kinds[at] != (int)Kind.Class) return Never;
        foreach (var p in parameters)
        {
            if (p.IsDefined(typeof(ParamArrayAttribute)))
            {
                // A single last argument may be the whole array. Otherwise each one is priced as
                // an element, on top of 2: three ints for `params int[]` cost 2, and so does
                // giving none.
                if (at == kinds.Length - 1 && Cost(p.ParameterType, kinds[at]) is < Never and var whole && kinds[at] != (int)Kind.Nil) return cost + whole + 1;
                cost += 2;
                for (; at < kinds.Length; at++) cost += Cost(p.ParameterType.GetElementType()!, kinds[at]);
                return cost;
            }
            int kind = at < kinds.Length ? kinds[at] : (int)Kind.Nothing;
            at++;
            // An optional parameter left out or given nil costs 1, so for one int `f(int)` at 0
            // beats `f(int, int = 0)` at 1. A required one that is missing costs Never.
            cost += kind <= (int)Kind.Nil && p.IsOptional ? 1 : Cost(p.ParameterType.IsByRef ? p.ParameterType.GetElementType()! : p.ParameterType, kind);
        }
        // Surplus nils are forgiven at 1 each; any other surplus argument rules the method out.
        for (; at < kinds.Length; at++) cost += kinds[at] == (int)Kind.Nil ? 1 : Never;
        return cost;
    }

    static int Cost(Type type, int kind)
    {
        if (type.ContainsGenericParameters) return kind == (int)Kind.Nothing ? Never : 6;
        // A nullable value type takes nil as object does, for 1, and is otherwise judged by what
        // it wraps.
        type = Nullable.GetUnderlyingType(type) is { } inner ? kind == (int)Kind.Nil ? typeof(object) : inner : type;
        // GetTypeCode would give an enum's underlying type; DBNull marks it instead, so that a
        // whole number prefers int at 0 to an enum at 2.
        var code = type.IsEnum ? TypeCode.DBNull : Type.GetTypeCode(type);
        switch ((Kind)Math.Min(kind, (int)Kind.Object))
        {
            case Kind.Nil: return type.IsValueType ? Never : type == typeof(object) ? 1 : 0;
            case Kind.Truth: return code == TypeCode.Boolean ? 0 : Any(type);
            case Kind.Int:
                return code switch
                {
                    TypeCode.Int32 => 0,
                    TypeCode.Int64 => 1,
                    TypeCode.UInt32 or TypeCode.UInt64 or TypeCode.DBNull => 2,
                    TypeCode.Int16 or TypeCode.UInt16 or TypeCode.Byte or TypeCode.SByte => 3,
                    TypeCode.Single => 4,
                    TypeCode.Double => 5,
                    TypeCode.Decimal => 6,
                    TypeCode.String => 12,
                    _ => Any(type),
                };
            case Kind.Long: return code switch { TypeCode.Int64 => 0, TypeCode.UInt64 => 1, TypeCode.UInt32 => 2, TypeCode.Double => 5, TypeCode.Single => 6, TypeCode.String => 12, _ => Any(type) };
            case Kind.WholeFloat:
                return code switch { TypeCode.Single => 0, TypeCode.Double => 1, TypeCode.Decimal => 2, TypeCode.Int32 => 4, TypeCode.Int64 => 5, TypeCode.DBNull => 7, TypeCode.String => 12, _ => Any(type) };
            case Kind.Float: return code switch { TypeCode.Single => 0, TypeCode.Double => 1, TypeCode.Decimal => 2, TypeCode.String => 12, _ => Any(type) };
            case Kind.Text: return code == TypeCode.String ? 0 : type == typeof(byte[]) ? 2 : code == TypeCode.Char ? 3 : Any(type);
            case Kind.Table: return type == typeof(LuaTable) ? 0 : ScriptLists.CanBuild(type) ? 1 : Any(type);
            case Kind.Class: return type == typeof(Type) ? 0 : type == typeof(LuaTable) ? 3 : Any(type);
            case Kind.Function: return type.IsSubclassOf(typeof(Delegate)) || type == typeof(LuaFunction) ? 0 : type == typeof(IEnumerator) ? 1 : Any(type);
            case Kind.Object:
                var given = ScriptClass.ByNumber(kind - (int)Kind.Object).Type;
                if (given == type) return 0;
                if (!type.IsAssignableFrom(given)) return type.IsEnum && given.IsEnum ? 3 : Never;
                if (type.IsInterface) return 7;
                int steps = 0;
                // Counts the steps up to the parameter's class: a grandparent costs 2. The cap of
                // 6 keeps classes ahead of interfaces at 7 and object at 8.
                for (var t = given; t != null && t != type; t = t.BaseType) steps++;
                return type == typeof(object) ? 8 : Math.Min(steps, 6);
            default: return Never;
        }
    }

    static int Any(Type type) => type == typeof(object) ? 8 : Never;

    public override string ToString() => $"({string.Join(", ", parameters.Select(p => ScriptClass.NameOf(p.ParameterType)))})";
}

/// Methods of one name. Which one a row of argument kinds means is worked out once.
sealed class OverloadSet(Overload[] overloads, int first)
{
    /// <summary>
    /// Eight kinds of 15 bits and the count fit into the 128 bits of a row; nine would not. Each
    /// kind must stay below 32768.
    /// </summary>
    const int Remembered = 8;

    readonly Dictionary<UInt128, ScriptCall> chosen = [];

    public int Run(LuaEnvironment environment, nint L)
    {
        int count = Math.Max(0, lua_gettop(L) - first + 1);
        Span<int> kinds = stackalloc int[Math.Min(count, 64)];
        // The count leads the row, so rows of different lengths differ. Two ints give ((2 << 15 |
        // 3) << 15) | 3.
        UInt128 row = (uint)count;
        for (int i = 0; i < kinds.Length; i++)
        {
            kinds[i] = environment.KindAt(L, first + i);
            row = (row << 15) | (uint)kinds[i];
        }
        if (count <= Remembered && chosen.TryGetValue(row, out var call)) return call.Run(environment, L);

        Overload? best = null;
        int least = Overload.Never;
        // Only a lower cost replaces the best, so on a tie the earlier overload wins. A failure
        // throws before anything is remembered.
        foreach (var overload in overloads)
            if (overload.Cost(kinds) is var cost && cost < least) (best, least) = (overload, cost);
        if (best is null) throw new ScriptUseException($"nothing takes these {count} arguments; there is {string.Join(", ", overloads.Select(o => o.ToString()))}");
        if (count <= Remembered) chosen[row] = best.Call;
        return best.Call.Run(environment, L);
    }
}

/// A generic method: the classes come first, `o:Get(Client.Shop, ...)`.
sealed class GenericCall(MethodInfo method, int first)
{
    readonly Dictionary<string, ScriptCall> closed = [];

    public int Run(LuaEnvironment environment, nint L)
    {
        var types = new Type[method.GetGenericArguments().Length];
        for (int i = 0; i < types.Length; i++)
            types[i] = environment.ClassAt(L, first + i) ?? throw new ScriptUseException($"a class is wanted as argument {i + 1}");
        // One bound call is kept for each combination of classes. Its own arguments begin behind
        // them: with `first` 2 and two classes, at 4.
        var key = string.Join(",", types.Select(t => t.FullName));
        if (!closed.TryGetValue(key, out var call))
            closed[key] = call = ScriptBinder.Method(method.MakeGenericMethod(types), method.Name, first + types.Length);
        return call.Run(environment, L);
    }
}
