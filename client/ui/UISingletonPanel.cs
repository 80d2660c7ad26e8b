using System.Reflection;

namespace Client;

/// Where a panel comes from that no script loads.
[AttributeUsage(AttributeTargets.Class)]
public sealed class UIPanelInfo(string assetKey, int order, int mask) : Attribute
{
    public string m_assetKey = assetKey;
    public int m_order = order, m_mask = mask;

    /// For scripts.
    public int m_match = -1;
    public int[]? m_resolution;
}

/// A window that works before and without scripts. The first request makes it from the template that its class names.
public abstract class UISingletonPanel<T> : UIBasePanel where T : UISingletonPanel<T>, new()
{
    static T? instance;

    public static bool CheckIsInstantiate() => instance != null;
    public static bool CheckIsActive() => instance != null && instance.gameObject.ActiveInHierarchy;

    /// None where the class or the scene lacks what it takes; a later call tries again.
    public static T? GetInstance()
    {
        if (instance != null) return instance;
        if (typeof(T).GetCustomAttribute<UIPanelInfo>() is not { } info)
        {
            Log.Error("UISingletonPanel UIPanelInfo NULL Error:" + typeof(T).Name);
            return null;
        }
        if (UIManager.Get()?.LoadPanelGameObject(info) is not { } go) return null;
        go.Name = typeof(T).Name;
        instance = go.Require<T>();
        instance.sortOrder = info.m_order * 100;
        instance.maskFlag = info.m_mask;
        TransUtil.AutoBindingFieldsAndGraphics(instance, instance);
        return instance;
    }
}

/// A panel whose template says which of its children the Lua instance gets.
public class UIBasePanelAuto : UIBasePanel
{
    public AutoInjection[]? injectList;

    public override void PushParameters()
    {
        base.PushParameters();
        LuaBehaviourExtensions.InjectPrefab(this, injectList, m_luaTable);
    }

    public override void UnbindingLua()
    {
        foreach (var injection in injectList ?? []) m_luaTable?.Set<object?>(injection.nodeName, null);
        injectList = null;
        base.UnbindingLua();
    }
}
