using System.Globalization;
using System.Reflection;

namespace Engine;

/// A call that content wires up: when the signal comes, this method of that component runs.
[Authored]
public class EventCall
{
    public Component? target;
    public string method = "";

    /// Read as what the method takes: a number, a text, true or false. Empty hands on the signal's own value.
    public string argument = "";

    internal void Run(object? value)
    {
        if (target == null) return;
        var found = Find(target.GetType(), method);
        if (found is null)
        {
            Log.Error($"\"{target.Name}\": {target.GetType().Name} has no method {method} that a signal can call");
            return;
        }
        var takes = found.GetParameters();
        object?[] arguments = takes.Length == 0 ? [] : [Argument(takes[0].ParameterType, value)];
        OwnPaths.CheckArguments(found, arguments);
        found.Invoke(target, arguments);
    }

    static MethodInfo? Find(Type type, string name)
    {
        MethodInfo? found = null;
        foreach (var m in type.GetMethods(BindingFlags.Public | BindingFlags.Instance))
            if (m.Name == name && !m.IsGenericMethod && m.GetParameters() is { Length: <= 1 } p && (found is null || p.Length > found.GetParameters().Length)) found = m;
        return found;
    }

    object? Argument(Type type, object? value)
    {
        if (argument.Length == 0 && value is not null && type.IsInstanceOfType(value)) return value;
        if (type == typeof(string)) return argument;
        if (type.IsEnum) return argument.Length == 0 ? Activator.CreateInstance(type) : Enum.Parse(type, argument);
        if (typeof(IConvertible).IsAssignableFrom(type)) return argument.Length == 0 ? Activator.CreateInstance(type) : Convert.ChangeType(argument, type, CultureInfo.InvariantCulture);
        return null;
    }
}

/// Something that happened to a control. Content binds calls to it, code and scripts add listeners; these are no part of copies.
[Authored]
public class Signal
{
    public List<EventCall> calls = [];

    readonly List<Action> listeners = [];

    public void AddListener(Action listener) => listeners.Add(listener);
    public void RemoveListener(Action listener) => listeners.Remove(listener);
    public void RemoveAllListeners() => listeners.Clear();

    public void Invoke()
    {
        foreach (var call in calls.ToArray()) Guard(() => call.Run(null));
        foreach (var listener in listeners.ToArray()) Guard(listener);
    }

    static readonly Nesting nesting = new(32, "signals set each other off without end");

    /// One listener's failure does not keep the event from the others.
    internal static void Guard(Action step)
    {
        try
        {
            nesting.Enter();
            try { step(); }
            finally { nesting.Leave(); }
        }
        catch (TargetInvocationException e) when (e.InnerException is { } inner) { Log.Exception(inner); }
        catch (Exception e) { Log.Exception(e); }
    }
}

/// The same with a value: where a slider stands, whether a toggle is on.
[Authored]
public class Signal<T>
{
    public List<EventCall> calls = [];

    readonly List<Action<T>> listeners = [];

    public void AddListener(Action<T> listener) => listeners.Add(listener);
    public void RemoveListener(Action<T> listener) => listeners.Remove(listener);
    public void RemoveAllListeners() => listeners.Clear();

    public void Invoke(T value)
    {
        foreach (var call in calls.ToArray()) Signal.Guard(() => call.Run(value));
        foreach (var listener in listeners.ToArray()) Signal.Guard(() => listener(value));
    }
}
