/*
 * Duplicates a tree of objects in three passes over the original. `Build` makes sleeping
 * counterparts and notes each in `Twin`, `Wire` then copies the authored members and looks up
 * `Twin` to redirect references, and `Forget` clears the notes. The member copying is generated
 * per type from `AuthoredMember.Of` and kept in a table. The result belongs to no scene until the
 * caller wakes it.
 */
using System.Collections.Concurrent;
using System.Linq.Expressions;
using System.Reflection;

namespace Engine;

/// Makes living copies of object trees. The copy is wired whole, with references inside the original pointing into the
/// copy, before its first callback runs.
static class Copier
{
    static readonly ConcurrentDictionary<Type, Action<object, object>> copiers = [];

    public static GameObject Copy(GameObject original)
    {
        // `Twin` must be cleared even when a constructor or setter throws: a stale one would send
        // references in a later copy to this one.
        try
        {
            var copy = Build(original);
            Wire(original, copy);
            return copy;
        }
        finally
        {
            Forget(original);
        }
    }

    /// <summary>
    /// Keeps components and children in the original's order, because `Wire` pairs the two trees by
    /// index alone.
    /// </summary>
    static GameObject Build(GameObject original)
    {
        var from = original.Components;
        var copy = GameObject.NewAsleep(original.Name, (Transform)ComponentMaker.New(original.transform.GetType()), original.ActiveSelf);
        copy.Layer = original.Layer;
        copy.Tag = original.Tag;
        original.Twin = copy;
        for (int i = 0; i < from.Count; i++)
        {
            // The copy got its transform on creation, so only the link is noted here.
            if (from[i] is Transform) from[i].Twin = copy.transform;
            else
            {
                var component = ComponentMaker.New(from[i].GetType());
                copy.Adopt(component);
                from[i].Twin = component;
            }
        }
        foreach (var child in original.transform.Children) Build(child.gameObject).transform.Attach(copy.transform);
        return copy;
    }

    /// <summary>
    /// Needs the whole tree built first: a reference to a later sibling would find no `Twin` yet
    /// and keep pointing at the original.
    /// </summary>
    static void Wire(GameObject original, GameObject copy)
    {
        IReadOnlyList<Component> from = original.Components, to = copy.Components;
        for (int i = 0; i < from.Count; i++)
        {
            CopierOf(from[i].GetType())(from[i], to[i]);
            // Runs no callbacks, as the copy is not active yet; the flag counts once it wakes.
            to[i].Enabled = from[i].Enabled;
        }
        for (int i = 0; i < original.transform.ChildCount; i++)
            Wire(original.transform.GetChild(i).gameObject, copy.transform.GetChild(i).gameObject);
    }

    static void Forget(GameObject original)
    {
        original.Twin = null;
        foreach (var component in original.Components) component.Twin = null;
        foreach (var child in original.transform.Children) Forget(child.gameObject);
    }

    // ---- fields

    static Action<object, object> CopierOf(Type type) => copiers.GetOrAdd(type, static type =>
    {
        // The callback overwrites this type's table entry with the compiled delegate, so later
        // lookups bypass `first`.
        var first = new MadeMethod<Action<object, object>>(Write(type), compiled => copiers[type] = compiled);
        return (from, to) => first.Next(from, to);
    });

    static Expression<Action<object, object>> Write(Type type)
    {
        ParameterExpression from = Expression.Parameter(typeof(object)), to = Expression.Parameter(typeof(object));
        ParameterExpression a = Expression.Variable(type), b = Expression.Variable(type);
        var steps = new List<Expression> { Expression.Assign(a, Expression.Convert(from, type)), Expression.Assign(b, Expression.Convert(to, type)) };
        // A number `Speed` becomes `b.Speed = a.Speed`, a component `Target` becomes `b.Target =
        // Counterpart(a.Target)`.
        foreach (var member in AuthoredMember.Of(type))
            steps.Add(Expression.Assign(Expression.MakeMemberAccess(b, member.Member), CopyOf(Expression.MakeMemberAccess(a, member.Member), member.Type)));
        steps.Add(Expression.Empty());
        return Expression.Lambda<Action<object, object>>(Expression.Block([a, b], steps), from, to);
    }

    static Expression CopyOf(Expression value, Type type) => HowToCopy(type) is { } method ? Expression.Call(method, value) : value;

    /// Null for plain values.
    static MethodInfo? HowToCopy(Type type)
    {
        // Plain assignment is the whole copy here, so references within a struct or an `object`
        // member are carried over unredirected.
        if (type.IsValueType || type == typeof(string) || type == typeof(object)) return null;
        string how = typeof(EngineObject).IsAssignableFrom(type) ? nameof(Counterpart)
            : type.IsSZArray ? nameof(CopyArray)
            : AuthoredMember.ItemType(type) is not null ? nameof(CopyList) : nameof(CopyAuthored);
        return typeof(Copier).GetMethod(how, BindingFlags.NonPublic | BindingFlags.Static)!.MakeGenericMethod(AuthoredMember.ItemType(type) ?? type);
    }

    /// <summary>
    /// Objects outside the copied tree, such as assets, have no `Twin` and stay shared.
    /// </summary>
    static T? Counterpart<T>(T? original) where T : EngineObject => original is null ? null : original.Twin as T ?? original;

    static T[]? CopyArray<T>(T[]? original)
    {
        if (original is null) return null;
        var copy = (T[])original.Clone();
        // The clone is shallow; items that need it are replaced one by one, nested lists included.
        if (CopyItem<T>.How is { } how)
            for (int i = 0; i < copy.Length; i++) copy[i] = how(copy[i]);
        return copy;
    }

    static List<T>? CopyList<T>(List<T>? original)
    {
        if (original is null) return null;
        var copy = new List<T>(original);
        if (CopyItem<T>.How is { } how)
            for (int i = 0; i < copy.Count; i++) copy[i] = how(copy[i]);
        return copy;
    }

    /// Of one record, apart from any tree.
    internal static T? CopyAuthored<T>(T? original) where T : class
    {
        if (original is null) return null;
        // Goes by the runtime type, so a subclass keeps its own members. A record held by two
        // members becomes two records.
        var copy = ComponentMaker.NewObject(original.GetType());
        CopierOf(original.GetType())(original, copy);
        return (T)copy;
    }

    /// <summary>
    /// Looks the method up once per item type.
    /// </summary>
    static class CopyItem<T>
    {
        /// Null where items are plain values.
        public static readonly Func<T, T>? How = HowToCopy(typeof(T))?.CreateDelegate<Func<T, T>>();
    }
}

static class ComponentMaker
{
    public static Component New(Type type) => (Component)NewObject(type);

    /// <summary>
    /// Accepts a non-public parameterless constructor, and lets its exceptions through unwrapped.
    /// </summary>
    public static object NewObject(Type type) =>
        Activator.CreateInstance(type, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DoNotWrapExceptions, null, null, null)!;
}
