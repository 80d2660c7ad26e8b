using System.Reflection;

namespace Engine;

/// Calls to make after some game time; see `Component.DelayCall`.
sealed class DelayedCalls
{
    readonly List<Call> calls = [];

    sealed class Call
    {
        public required Component? Owner;
        public required bool IsOwned;
        public Action? Action;
        public string? Method;
        public double Due;
        public bool Over;
    }

    public void Add(Component? owner, Action? action, string? method, double seconds) =>
        calls.Add(new Call { Owner = owner, IsOwned = !ReferenceEquals(owner, null), Action = action, Method = method, Due = Time.Game + seconds });

    public void Cancel(Component owner, string? method)
    {
        foreach (var call in calls)
            if (ReferenceEquals(call.Owner, owner) && (method is null || call.Method == method || call.Action?.Method.Name == method)) call.Over = true;
    }

    public void Advance()
    {
        int count = calls.Count;
        if (count == 0) return;
        for (int i = 0; i < count; i++)
        {
            var call = calls[i];
            if (call.IsOwned && call.Owner == null) call.Over = true;
            if (call.Over || call.Due > Time.Game) continue;
            call.Over = true;
            try
            {
                if (call.Action is { } action) action();
                else Messages.Invoke(call.Owner!, call.Method!);
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
        calls.RemoveAll(static c => c.Over);
    }
}

/// Calls to a public method by its name, as content, delayed calls and the platform's texts make them.
[NotForScripts]
public static class Messages
{
    /// False, with a log line, when the component has no such method. The method's own exceptions reach the caller.
    public static bool Invoke(Component target, string method, params object?[] arguments)
    {
        foreach (var candidate in target.GetType().GetMethods(BindingFlags.Public | BindingFlags.Instance))
        {
            if (candidate.Name != method || candidate.GetParameters().Length != arguments.Length) continue;
            OwnPaths.CheckArguments(candidate, arguments);
            candidate.Invoke(target, BindingFlags.DoNotWrapExceptions, null, arguments, null);
            return true;
        }
        Log.Error($"{target.GetType().Name} has no method \"{method}\" with {arguments.Length} arguments");
        return false;
    }

    /// To every component of the object that has such a method. False when nobody has.
    public static bool Send(GameObject target, string method, params object?[] arguments)
    {
        bool heard = false;
        foreach (var component in target.GetComponents<Component>())
            if (!component.IsDestroyed && Array.Exists(component.GetType().GetMethods(), m => m.Name == method && m.GetParameters().Length == arguments.Length))
                heard |= Invoke(component, method, arguments);
        return heard;
    }
}
