using System.Reflection;

namespace Engine;

/// On a static method without parameters: brings its class's statics back to what they are when the client starts.
[AttributeUsage(AttributeTargets.Method)]
public sealed class ResetStaticsAttribute : Attribute;

/// Lets a test world start clean.
[NotForScripts]
public static class Statics
{
    static readonly List<Action> more = [];
    static Action[] found = [];
    static int searched;

    /// For generic classes, whose statics no attribute can reach.
    public static void AtReset(Action reset)
    {
        lock (more) more.Add(reset);
    }

    /// For a class that is little but statics: all of them as its initialisers leave them.
    public static unsafe void Restart(Type type)
    {
        foreach (var field in type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic))
            if (!field.IsLiteral && !field.IsInitOnly) field.SetValue(null, null);
        // Reflection runs an initialiser once at most; called directly, it runs again.
        if (type.TypeInitializer is { } initialiser) ((delegate*<void>)initialiser.MethodHandle.GetFunctionPointer())();
    }

    public static void Reset()
    {
        // The game may be loaded only after the first world has begun.
        var assemblies = AppDomain.CurrentDomain.GetAssemblies();
        if (searched != assemblies.Length)
        {
            searched = assemblies.Length;
            found = [.. from assembly in assemblies
                        where assembly == typeof(Statics).Assembly
                            || assembly.GetReferencedAssemblies().Any(r => r.Name == typeof(Statics).Assembly.GetName().Name)
                        from type in assembly.GetTypes()
                        where !type.ContainsGenericParameters
                        from method in type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
                        where method.IsDefined(typeof(ResetStaticsAttribute), false)
                        select method.CreateDelegate<Action>()];
        }
        foreach (var reset in found) reset();
        lock (more)
            foreach (var reset in more) reset();
    }
}
