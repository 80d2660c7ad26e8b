namespace Client;

/// Leaves a class out of what tools list for scripts.
[AttributeUsage(AttributeTargets.Class)]
public sealed class IgnoreGen : Attribute;

/// One child object or component that an instance gets as a field.
[Authored]
public sealed class AutoInjection
{
    /// The field.
    public string nodeName = "";
    /// Below the component's object; `node` goes before it.
    public string nodePath = "";
    /// What to take from there: "Engine.GameObject", "Engine.Transform" or a component's class.
    public string nodeClass = "";
    public Transform? node;
    public string nodeLuaClass = "";
}

/// Its instance also gets the listed children and components.
public class LuaBehaviourAutoGen : LuaBehaviour
{
    /// Another one that lists this component gets its table, not the component.
    public bool AutoInjectLuaTable = true;
    public AutoInjection[]? injectList;

    public override void PushParameters()
    {
        base.PushParameters();
        LuaBehaviourExtensions.InjectPrefab(this, injectList, m_luaTable);
    }

    public override void UnbindingLua()
    {
        if (injectList != null && m_luaTable != null)
            foreach (var injection in injectList)
                if (injection != null) m_luaTable.Set<object?>(injection.nodeName, null);
        injectList = null;
        base.UnbindingLua();
    }
}

public static class LuaBehaviourExtensions
{
    static readonly Dictionary<string, Type?> types = [];

    public static void InjectPrefab(Component view, AutoInjection[]? injections, LuaTable? luaTable)
    {
        if (view == null || injections is null || luaTable is null)
        {
            Log.Info("注入时属性为null");
            return;
        }
        foreach (var injection in injections)
        {
            if (injection is null) continue;
            var node = injection.node != null ? injection.node : view.transform.Find(injection.nodePath);
            if (node == null) Log.Error($"{view.Name} {injection.nodeName} is null 请重新注入 ");
            else if (injection.nodeClass == typeof(GameObject).FullName) luaTable.Set(injection.nodeName, node.gameObject);
            else if (injection.nodeClass == typeof(Transform).FullName) luaTable.Set(injection.nodeName, node);
            else if (TypeOf(injection.nodeClass) is { } type) luaTable.Set(injection.nodeName, Taken(node.gameObject.GetComponent(type), type));
            else Log.Error($"{view.Name} 注入了无效的CLASS：{injection.nodeClass} @ {injection.nodePath}");
        }
    }

    static object? Taken(Component? component, Type type) =>
        type == typeof(LuaBehaviourAutoGen) && component is LuaBehaviourAutoGen { AutoInjectLuaTable: true } scripted ? scripted.luaTable : component;

    /// By full name, or by the simple name that templates use. Misses are remembered too.
    static Type? TypeOf(string name)
    {
        if (!types.TryGetValue(name, out var type))
            types[name] = type = typeof(LuaManager).Assembly.GetType(name) ?? typeof(LuaManager).Assembly.GetType("Client." + name) ?? typeof(Component).Assembly.GetType(name) ?? Classes.Component(name);
        return type;
    }
}
