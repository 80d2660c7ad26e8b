using System.Reflection;

namespace Engine;

/// A host that takes each call as it comes, whatever the method.
[NotForScripts]
public interface INativeHost
{
    object? Call(string method, object?[] arguments);
}

/// Classes of the host that started the client, by name: each an object whose methods are called by name.
/// On an ordinary desktop there are none; then nothing is called and the answer is false, 0 or null.
[NotForScripts]
public static class NativeClasses
{
    static readonly Dictionary<string, object> instances = [];

    public static void Register(string className, object instance) => instances[className] = instance;
    [ResetStatics]
    public static void Reset() => instances.Clear();

    /// What the class keeps as its "instance".
    public static object? Instance(string className) => instances.GetValueOrDefault(className);

    public static void Call(string className, string method, params object?[] arguments) =>
        Invoke(className, method, arguments);

    public static T? Call<T>(string className, string method, params object?[] arguments) =>
        Invoke(className, method, arguments) is T result ? result : default;

    /// The way back: the host sends a text to a method of every component of the object with that name. From any thread.
    public static void Send(string objectName, string method, string text)
    {
        if (!World.IsMainThread)
        {
            World.Current.MainThread.Post(() => Send(objectName, method, text));
            return;
        }
        if (GameObject.Find(objectName) is not { } target) Log.Warn($"There is no object \"{objectName}\" to take \"{method}\"");
        else if (!Messages.Send(target, method, text)) Log.Warn($"\"{objectName}\" has no method \"{method}\" for a text");
    }

    static object? Invoke(string className, string name, object?[] arguments)
    {
        if (Instance(className) is not { } instance) return null;
        if (instance is INativeHost host) return host.Call(name, arguments);
        var method = instance.GetType().GetMethods(BindingFlags.Public | BindingFlags.Instance)
            .FirstOrDefault(m => m.Name == name && Takes(m.GetParameters(), arguments));
        if (method is not null) return method.Invoke(instance, BindingFlags.DoNotWrapExceptions, null, arguments, null);
        Log.Error($"{className} has no method {name} for {arguments.Length} such arguments");
        return null;
    }

    static bool Takes(ParameterInfo[] parameters, object?[] arguments) =>
        parameters.Length == arguments.Length && parameters.Zip(arguments).All(static pair =>
            pair.Second is null ? !pair.First.ParameterType.IsValueType : pair.First.ParameterType.IsInstanceOfType(pair.Second));
}
