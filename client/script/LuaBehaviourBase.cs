/*
 * Ties a Lua class instance to a component: binding stores the table, pushes the object's
 * references into it, reads its per-frame functions into delegates and then calls `Init`. Engine
 * callbacks go to the Forward methods, which call the script by name and join or leave the update
 * triggers. Those triggers call back through `CallUpdate` and its two siblings while the component
 * is joined. Code here reads either `m_luaTable`, the table as it stands, or `luaTable`, which a
 * subclass may override to bind on first use. Destruction calls the script a last time and then
 * drops the table and delegates.
 */
namespace Client;

/// Gives a scene object a Lua personality: holds one instance of a Lua class, tells it where it is, and forwards the steps
/// of its life to the functions of the same names. What the class lacks costs nothing per frame.
public abstract class LuaBehaviourBase : Component, IScriptTimelineRes
{
    string mClassName = "";
    protected LuaTable? m_luaTable;
    Action<LuaTable>? m_luaUpdate, m_luaLateUpdate, m_luaFixedUpdate;
    Action<LuaTable, bool>? m_luaAppFocus, m_luaAppPause;
    /// <summary>
    /// `mBindFinished` keeps `AddUpdate` from joining before the delegates have first been read.
    /// `mUpdateAdded` keeps it from joining twice, since both binding and enabling call it.
    /// </summary>
    bool mBindFinished, mUpdateAdded;
    LuaUpdateTrigger? mUpdateTrigger;
    LuaLateUpdateTrigger? mLateUpdateTrigger;
    LuaFixedUpdateTrigger? mFixedUpdateTrigger;

    public string className => mClassName;
    public virtual LuaTable? luaTable => m_luaTable;
    public virtual LuaTable? GetLuaTable() => luaTable;

    // ---- binding

    public virtual void BindingLua(string className)
    {
        // The name is stored before the instance is made. If creation gives null, `InitLua` logs
        // and returns, and the former table and delegates stay in use.
        mClassName = className;
        InitLua(LuaManager.Need().NewLuaTable(className));
    }

    public virtual void BindingLua(LuaTable? table)
    {
        // A table without `__className` gives an empty name. A null table leaves the name as it
        // was and ends in the error log of `InitLua`.
        if (table != null) mClassName = table.Get<string>("__className") ?? "";
        InitLua(table);
    }

    /// <summary>
    /// The order matters: the table must be in place before `PushParameters` and `BindingLuaFunc`,
    /// which use it without a null check, and `Init` comes last so that the script finds its fields
    /// already set.
    /// </summary>
    protected void InitLua(LuaTable? table)
    {
        if (table is null)
        {
            Util.LogDebugError("BindingLua Error: luaTable is null " + Name);
            return;
        }
        RemoveUpdate();                               // the former class's functions leave with it
        m_luaTable = table;
        PushParameters();
        BindingLuaFunc();
        CallFunc("Init");
    }

    public virtual void UnbindingLua()
    {
        // The triggers are not left here. `RemoveUpdate` goes by the delegates cleared below, so
        // it has to run before this to have an effect.
        m_luaTable = null;
        m_luaUpdate = m_luaLateUpdate = m_luaFixedUpdate = null;
        m_luaAppFocus = m_luaAppPause = null;
    }

    /// What the instance knows of its object.
    public virtual void PushParameters()
    {
        m_luaTable!.Set("this", this);
        m_luaTable.Set("transform", transform);
        m_luaTable.Set("gameObject", gameObject);
    }

    /// <summary>
    /// Functions are read once per binding. A script that later puts another `Update` into its
    /// table keeps the old one running until the next binding. Overrides call this first, then read
    /// their own delegates.
    /// </summary>
    public virtual void BindingLuaFunc()
    {
        m_luaUpdate = m_luaTable!.Get<Action<LuaTable>>("Update");
        m_luaLateUpdate = m_luaTable.Get<Action<LuaTable>>("LateUpdate");
        m_luaFixedUpdate = m_luaTable.Get<Action<LuaTable>>("FixedUpdate");
        m_luaAppFocus = m_luaTable.Get<Action<LuaTable, bool>>("OnApplicationFocus");
        m_luaAppPause = m_luaTable.Get<Action<LuaTable, bool>>("OnApplicationPause");
        mBindFinished = true;
        AddUpdate();
    }

    // ---- the frame's calls, through one trigger of each kind per object

    void AddUpdate()
    {
        // `luaTable` is tested first on purpose: reading it may bind, and that binding comes
        // through here itself and sets `mUpdateAdded`, so the outer call then stops at the last
        // test.
        if (luaTable is null || !mBindFinished || mUpdateAdded) return;
        if (m_luaUpdate != null) (mUpdateTrigger = Trigger(mUpdateTrigger)).AddLuaBehaviour(this);
        if (m_luaLateUpdate != null) (mLateUpdateTrigger = Trigger(mLateUpdateTrigger)).AddLuaBehaviour(this);
        if (m_luaFixedUpdate != null) (mFixedUpdateTrigger = Trigger(mFixedUpdateTrigger)).AddLuaBehaviour(this);
        // Set even if the class has none of the three functions; the question is not asked again
        // until `RemoveUpdate` clears it.
        mUpdateAdded = true;
    }

    /// <summary>
    /// The delegates tell which triggers were joined, so this must run while they still belong to
    /// the class that joined. Calling it again only repeats the removal.
    /// </summary>
    void RemoveUpdate()
    {
        if (m_luaUpdate != null && mUpdateTrigger != null) mUpdateTrigger.RemoveLuaBehaviour(this);
        if (m_luaLateUpdate != null && mLateUpdateTrigger != null) mLateUpdateTrigger.RemoveLuaBehaviour(this);
        if (m_luaFixedUpdate != null && mFixedUpdateTrigger != null) mFixedUpdateTrigger.RemoveLuaBehaviour(this);
        mUpdateAdded = false;
    }

    /// <summary>
    /// Takes the remembered trigger, else one already on the object, else a new one, so several
    /// behaviours on one object share it.
    /// </summary>
    T Trigger<T>(T? known) where T : Component, new() => known != null ? known : gameObject.GetComponent<T>() ?? gameObject.AddComponent<T>();

    /// <summary>
    /// Unlike `CallFunc`, these three catch nothing: a Lua error goes on to the trigger that
    /// called.
    /// </summary>
    public void CallUpdate() { if (m_luaUpdate != null) m_luaUpdate(luaTable!); }
    public void CallLateUpdate() { if (m_luaLateUpdate != null) m_luaLateUpdate(luaTable!); }
    public void CallFixedUpdate() { if (m_luaFixedUpdate != null) m_luaFixedUpdate(luaTable!); }

    // ---- the steps of its life

    public sealed override void OnCreate() => ForwardAwake();
    /// <summary>
    /// The engine's callbacks are sealed so that subclasses change the Forward methods instead and
    /// can choose when the base step runs.
    /// </summary>
    public sealed override void OnEnable() => ForwardEnable();
    public sealed override void OnFirstFrame() => ForwardStart();
    public sealed override void OnDisable() => ForwardDisable();
    public sealed override void OnDestroy() => ForwardDestroy();
    public sealed override void OnFocus(bool focused) => ForwardFocus(focused);
    public sealed override void OnPause(bool paused) => ForwardPause(paused);

    public virtual void ForwardAwake() => CallFunc("Awake");
    public virtual void ForwardStart() => CallFunc("Start");

    public virtual void ForwardEnable()
    {
        // The script's `OnEnable` runs before the triggers are joined, so it can prepare what
        // `Update` needs.
        CallFunc("OnEnable");
        AddUpdate();
    }

    internal virtual void ForwardFocus(bool hasFocus)
    {
        // Reading `luaTable` first lets a late binding fill the delegate before it is looked at.
        if (luaTable is { } table) m_luaAppFocus?.Invoke(table, hasFocus);
    }

    internal virtual void ForwardPause(bool pauseStatus)
    {
        if (luaTable is { } table) m_luaAppPause?.Invoke(table, pauseStatus);
    }

    public virtual void ForwardDisable()
    {
        // Frame calls stop before the script hears of the disabling, so its clean-up is not
        // followed by another `Update`.
        RemoveUpdate();
        CallFunc("OnDisable");
        CallFunc("___OnDisable");
    }

    public virtual void ForwardDestroy()
    {
        // `OnDestroy` needs the table, so unbinding comes after it.
        CallFunc("OnDestroy");
        UnbindingLua();
    }

    // ---- any function by name, along a path of dots. True when there was one, even if it failed

    public bool CallFunc(string funcName)
    {
        // Reading `luaTable` may bind the class, after which `m_luaTable` holds the same table.
        // The function gets the instance as its first argument even on a path: "shop.Buy" finds
        // `Buy` inside `shop` but passes the instance, not `shop`.
        if (Find(luaTable, funcName) is not { } f) return false;
        try { f.Call(m_luaTable); }
        catch (LuaException e) { Complain(e); }
        return true;
    }

    /// <summary>
    /// The type argument is needed in all these overloads: without it C# would prefer the
    /// non-generic method, and each would call itself without end.
    /// </summary>
    public bool CallFunc(string funcName, int a1) => CallFunc<int>(funcName, a1);
    public bool CallFunc(string funcName, float a1) => CallFunc<float>(funcName, a1);
    public bool CallFunc(string funcName, double a1) => CallFunc<double>(funcName, a1);
    public bool CallFunc(string funcName, object? a1) => CallFunc<object?>(funcName, a1);
    public bool CallFunc(string funcName, int a1, int a2) => CallFunc<int>(funcName, a1, a2);
    public bool CallFunc(string funcName, float a1, float a2) => CallFunc<float>(funcName, a1, a2);
    public bool CallFunc(string funcName, double a1, double a2) => CallFunc<double>(funcName, a1, a2);
    public bool CallFunc(string funcName, object? a1, object? a2) => CallFunc<object?>(funcName, a1, a2);
    public bool CallFunc(string funcName, int a1, int a2, int a3) => CallFunc<int>(funcName, a1, a2, a3);
    public bool CallFunc(string funcName, float a1, float a2, float a3) => CallFunc<float>(funcName, a1, a2, a3);
    public bool CallFunc(string funcName, double a1, double a2, double a3) => CallFunc<double>(funcName, a1, a2, a3);
    public bool CallFunc(string funcName, object? a1, object? a2, object? a3) => CallFunc<object?>(funcName, a1, a2, a3);
    public bool CallFunc(string funcName, int a1, int a2, int a3, int a4) => CallFunc<int>(funcName, a1, a2, a3, a4);
    public bool CallFunc(string funcName, float a1, float a2, float a3, float a4) => CallFunc<float>(funcName, a1, a2, a3, a4);
    public bool CallFunc(string funcName, double a1, double a2, double a3, double a4) => CallFunc<double>(funcName, a1, a2, a3, a4);
    public bool CallFunc(string funcName, object? a1, object? a2, object? a3, object? a4) => CallFunc<object?>(funcName, a1, a2, a3, a4);

    /// For buttons in templates: the function is called like the object that is selected now.
    public void OnButtonClick()
    {
        // With nothing selected nothing happens. A function that fails in Lua still counts as
        // found, so its error is logged once and not also as a missing method.
        if (EventSystem.Current?.currentSelected is { } selected && !CallFunc(selected.Name)) Log.Error("OnButtonClick failed method not found:" + selected.Name);
    }

    // These never bind a table that waits for its first use.

    protected bool CallFunc<T>(string funcName, T a1)
    {
        // False can also mean that no table is bound yet, as `m_luaTable` is read directly.
        if (Find(m_luaTable, funcName) is not { } f) return false;
        try { f.Call(m_luaTable, a1); }
        catch (LuaException e) { Complain(e); }
        return true;
    }

    public bool CallFunc<T>(string funcName, T a1, T a2)
    {
        if (Find(m_luaTable, funcName) is not { } f) return false;
        try { f.Call(m_luaTable, a1, a2); }
        catch (LuaException e) { Complain(e); }
        return true;
    }

    public bool CallFunc<T>(string funcName, T a1, T a2, T a3)
    {
        if (Find(m_luaTable, funcName) is not { } f) return false;
        try { f.Call(m_luaTable, a1, a2, a3); }
        catch (LuaException e) { Complain(e); }
        return true;
    }

    public bool CallFunc<T>(string funcName, T a1, T a2, T a3, T a4)
    {
        if (Find(m_luaTable, funcName) is not { } f) return false;
        try { f.Call(m_luaTable, a1, a2, a3, a4); }
        catch (LuaException e) { Complain(e); }
        return true;
    }

    /// <summary>
    /// A blank name, a missing entry and a value that is no function all give null, which callers
    /// report as false.
    /// </summary>
    static LuaFunction? Find(LuaTable? table, string funcName) =>
        table is null || string.IsNullOrWhiteSpace(funcName) ? null : table.GetPath<object>(funcName) as LuaFunction;

    static void Complain(LuaException e) => Log.Error("call func error: " + e.Message);
}

/// Who has a Lua table for the tracks of a timeline to call.
public interface IScriptTimelineRes
{
    /// <summary>
    /// `LuaBehaviourBase` answers with `luaTable`, so asking may bind the class. Null means there
    /// is no table to call.
    /// </summary>
    LuaTable? GetLuaTable();
}
