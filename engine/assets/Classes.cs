using System.Reflection;

namespace Engine;

/// The classes that content may name: components and authored records of the engine and of the game on top of it.
[NotForScripts]
public static class Classes
{
    static readonly Dictionary<string, Type> components = [];
    static readonly List<Type> all = [];
    static readonly HashSet<Assembly> added = [];

    static Classes() => Add(typeof(Classes).Assembly);

    internal static IEnumerable<Type> All => all;

    /// Makes the public classes of an assembly known, its kinds of assets too. The game calls it once at its start.
    public static void Add(Assembly assembly)
    {
        lock (added)
            if (!added.Add(assembly)) return;
        foreach (var type in assembly.GetExportedTypes())
        {
            if (type.IsAbstract || type.IsGenericTypeDefinition) continue;
            if (typeof(Component).IsAssignableFrom(type)) components[NameOf(type)] = type;
            if (AuthoredMember.IsAuthoredClass(type)) all.Add(type);
        }
        if (assembly != typeof(Classes).Assembly) AssetKind.Add(assembly);
    }

    /// A class inside another one goes by both names: "Outer.Inner".
    static string NameOf(Type type) => type.DeclaringType is { } outer ? $"{NameOf(outer)}.{type.Name}" : type.Name;

    /// Looks up what the engine wants to know of a component class, for who has time now and none when it first comes.
    public static void Know(Type component)
    {
        ComponentKind.Of(component);
        AuthoredMember.Of(component);
    }

    public static Type? Component(string name) => components.GetValueOrDefault(name);
}
