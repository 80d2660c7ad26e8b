namespace Client;

/// Calls the per-frame function of the script-bound components on its object. The list may change in the middle of a pass.
public abstract class LuaTrigger : Component
{
    readonly List<LuaBehaviourBase> mUpdateList = [];

    public void AddLuaBehaviour(LuaBehaviourBase behaviour) => mUpdateList.Add(behaviour);
    public void RemoveLuaBehaviour(LuaBehaviourBase behaviour) => mUpdateList.Remove(behaviour);

    protected void Pass(Action<LuaBehaviourBase> call)
    {
        for (int i = 0; i < mUpdateList.Count; i++) call(mUpdateList[i]);
    }
}

public sealed class LuaUpdateTrigger : LuaTrigger
{
    public override void OnFrame() => TickFrame();
    public void TickFrame() => Pass(static b => b.CallUpdate());
}

public sealed class LuaLateUpdateTrigger : LuaTrigger
{
    public override void OnLateFrame() => Pass(static b => b.CallLateUpdate());
}

public sealed class LuaFixedUpdateTrigger : LuaTrigger
{
    public override void OnStep() => Pass(static b => b.CallFixedUpdate());
}
