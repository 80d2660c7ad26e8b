namespace Client;

public enum AreaTriggerSystemTypesEnum { Null, BossAreaCameraChange = 1001 }

/// On a collider of the map: which kind of area it is.
public sealed class AreaTriggerSystemBaseAreaTrigger : Component
{
    public int triggerType;
}

/// On the body that notices which areas it is in.
public class AreaTriggerSystemBaseController : Component
{
    public virtual bool IsInTrigger(int type) => false;
    public virtual void AddEnableTriggerType(int type) { }
    public virtual void RemoveEnableTriggerType(int type) { }
    public virtual void AddEnterCallBack(int type, Action? callback) { }
    public virtual void AddExitCallBack(int type, Action? callback) { }
}
