namespace Client;

public enum AreaTriggerSystemTypesEnum { Null, BossAreaCameraChange = 1001 }

/// On a collider of the map: which kind of area it is.
public sealed class AreaTriggerSystemBaseAreaTrigger : Component
{
    public int triggerType;
}

/// On a collider that walks about: notices which areas it is in. Areas of one kind that overlap count as one.
public class AreaTriggerSystemBaseController : Component
{
    public readonly List<int> m_lisEnableTriggerType = [];

    /// Whether it is inside each area that it has met.
    public readonly Dictionary<AreaTriggerSystemBaseAreaTrigger, bool> m_dicTriggerAreaStates = [];
    public readonly Dictionary<int, Action> m_dicCallBackOnEnter = [], m_dicCallBackOnExit = [];

    public virtual bool IsInTrigger(int type)
    {
        foreach (var (area, isInside) in m_dicTriggerAreaStates)
            if (isInside && area.triggerType == type && area != null) return true;
        return false;
    }

    public virtual void AddEnableTriggerType(int type)
    {
        if (!m_lisEnableTriggerType.Contains(type)) m_lisEnableTriggerType.Add(type);
    }

    public virtual void RemoveEnableTriggerType(int type) => m_lisEnableTriggerType.Remove(type);

    // One for each kind; a missing one leaves the former.
    public virtual void AddEnterCallBack(int type, Action? callback) => Set(m_dicCallBackOnEnter, type, callback);
    public virtual void AddExitCallBack(int type, Action? callback) => Set(m_dicCallBackOnExit, type, callback);

    static void Set(Dictionary<int, Action> calls, int type, Action? callback)
    {
        if (callback is not null) calls[type] = callback;
    }

    public override void OnContactBegin(Collider other) => Meet(other, true);
    public override void OnContactEnd(Collider other) => Meet(other, false);

    void Meet(Collider other, bool isInside)
    {
        if (other != null && other.GetComponent<AreaTriggerSystemBaseAreaTrigger>() is { } area && m_lisEnableTriggerType.Contains(area.triggerType)) UpdateTrigger(area, isInside);
    }

    public virtual void UpdateTrigger(AreaTriggerSystemBaseAreaTrigger area, bool isInside)
    {
        int type = area.triggerType;
        bool wasInside = IsInTrigger(type);
        m_dicTriggerAreaStates[area] = isInside;
        if (isInside && !wasInside) OnEnterCallBack(type);
        else if (!isInside && !IsInTrigger(type)) OnExitCallBack(type);
    }

    public virtual void OnEnterCallBack(int type) => m_dicCallBackOnEnter.GetValueOrDefault(type)?.Invoke();
    public virtual void OnExitCallBack(int type) => m_dicCallBackOnExit.GetValueOrDefault(type)?.Invoke();

    /// For scripts.
    public void PrintTriggers()
    {
        foreach (var (area, isInside) in m_dicTriggerAreaStates)
            if (area != null) Log.Info($"[AreaTriggerSystem]: type:{area.triggerType} triggerName:{area.Name} triggerState:{isInside}");
    }
}
