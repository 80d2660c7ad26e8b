/*
 * Ties a script's table to a component, so that the engine's callbacks reach the script's
 * functions. BindLuaTable fetches those functions and marks the table as bound; OnFrame then leads
 * it through "Awake" and "Start" to the regular updates. The script can ask for delayed, repeated
 * or awaited calls, which run as routines and can be cancelled by method name or by instruction
 * and function. OnDestroy tells the script a last time and then cuts the links in both directions.
 * At the end stand the component that starts such a script and the panel that loads its scene.
 */
using System.Collections;

namespace Client;

/// The component behind a mini-game that is a script: tells it of the steps of its life, and calls it back later.
public class WEKOLuaBehaviour : Component
{
    /// <summary>
    /// The steps of iIsLuaReady, in this order; OnFrame moves it on by one step a frame until
    /// Running.
    /// </summary>
    const short Unbound = 0, Bound = 1, Created = 2, Running = 100;

    public bool usingUpdate = true, usingFixedUpdate = true, usingLateUpdate = true;
    [NotAuthored] public short iIsLuaReady;
    [NotAuthored] public LuaTable? luaTable;
    public string strBindLuaFile = "";

    // Functions that the script lacks stay empty.
    public Action<LuaTable>? luaAwake, luaStart, luaUpdate, luaFixedUpdate, luaLateUpdate, luaOnDisable, luaOnEnable, luaOnApplicationQuit, luaOnDestroy;
    public Func<LuaTable, int, string, string>? luaCommeEvent;

    /// What is to be called later, by the method's name.
    public readonly Dictionary<string, List<Routine>> invokeDict = [];
    public readonly Dictionary<string, LuaFunction> invokeFunc = [];
    /// <summary>
    /// Kept apart from invokeDict, because these calls have no name and are found again by their
    /// instruction and function.
    /// </summary>
    readonly List<(object? Instruction, LuaFunction Func, Routine Routine)> waits = [];

    // ---- binding

    public void BindLuaTable(LuaTable table)
    {
        // Has to be set before the lines below, since Step reads from it.
        luaTable = table;
        table.Set("this", this);
        table.Set("transform", transform);
        table.Set("gameObject", gameObject);
        luaAwake = Step("Awake");
        luaStart = Step("Start");
        luaUpdate = Step("Update");
        luaFixedUpdate = Step("FixedUpdate");
        luaLateUpdate = Step("LateUpdate");
        luaOnDisable = Step("OnDisable");
        luaOnEnable = Step("OnEnable");
        luaOnApplicationQuit = Step("OnApplicationQuit");
        luaOnDestroy = Step("OnDestroy");
        luaCommeEvent = table.Get<Func<LuaTable, int, string, string>>("OnCommeEvent");
        iIsLuaReady = Bound;
        // The hook for derived classes to fetch their own functions; by now the table and the base
        // functions are ready.
        OnBindLuaTableEnd();
    }

    protected Action<LuaTable>? Step(string name) => luaTable!.Get<Action<LuaTable>>(name);

    public virtual void OnBindLuaTableEnd() { }
    public virtual void DestroyLuaDelegate() { }

    public LuaTable? GetChunk() => luaTable;
    public void DestroyMe() => ResLoader.Destroy(gameObject);
    /// <summary>
    /// The script gets an empty string back to its caller when there is no table, no function or no
    /// answer.
    /// </summary>
    public string SendCommeEvent(int eventId, string info) => luaTable is null ? "" : luaCommeEvent?.Invoke(luaTable, eventId, info) ?? "";

    // ---- its life

    protected void Tell(Action<LuaTable>? function)
    {
        // Without a table nothing is called, so engine callbacks before binding or after OnDestroy
        // pass silently. An OnEnable missed that way is not made up for later.
        if (luaTable != null) function?.Invoke(luaTable);
    }

    /// Its first frame is for "Awake" alone, the second for "Start".
    public override void OnFrame()
    {
        switch (iIsLuaReady)
        {
            case Bound:
                // Moves on before the call, so an "Awake" that throws is not called again in the
                // next frame.
                iIsLuaReady = Created;
                Tell(luaAwake);
                break;
            case Created:
                iIsLuaReady = Running;
                Tell(luaStart);
                break;
            default:
                // Also reached while unbound, where Tell finds no table and does nothing.
                if (usingUpdate) Tell(luaUpdate);
                break;
        }
    }

    public override void OnStep()
    {
        if (usingFixedUpdate) Tell(luaFixedUpdate);
    }

    public override void OnLateFrame()
    {
        if (usingLateUpdate) Tell(luaLateUpdate);
    }

    public override void OnEnable() => Tell(luaOnEnable);
    public override void OnDisable() => Tell(luaOnDisable);
    public override void OnQuit() => Tell(luaOnApplicationQuit);

    public override void OnDestroy()
    {
        // The script's "OnDestroy" still finds the table and its fields whole; the finally block
        // clears them even if it throws.
        try { Tell(luaOnDestroy); }
        finally
        {
            // The script and this hold each other; neither collector sees both.
            foreach (var name in (ReadOnlySpan<string>)["this", "transform", "gameObject"]) luaTable?.Set<object?>(name, null);
            luaTable = null;
            luaAwake = luaStart = luaUpdate = luaFixedUpdate = luaLateUpdate = luaOnDisable = luaOnEnable = luaOnApplicationQuit = luaOnDestroy = null;
            luaCommeEvent = null;
            iIsLuaReady = Unbound;
            // Comes last and lets derived classes drop the functions they fetched in
            // OnBindLuaTableEnd.
            DestroyLuaDelegate();
        }
    }

    // ---- calls that come later

    public void LuaInvoke(float delay, LuaFunction func, object?[]? args = null) => StartRoutine(Later(new WaitSeconds(delay), func, args));

    public void LuaInvoke(float delay, string methodName, object?[]? args = null)
    {
        // The function is looked up now, not when the delay ends: if the script replaces it
        // meanwhile, the old one is called.
        if (Find(methodName, "LuaBehaviour LuaInvoke() 未获得到调用方法：") is { } func) Record(methodName, StartRoutine(Later(new WaitSeconds(delay), func, args)));
    }

    public void LuaInvokeRepeating(float delay, float repeatRate, string methodName, object?[]? args = null)
    {
        if (Find(methodName, "LuaBehaviour LuaInvokeRepeating() 未获得到调用方法：") is { } func) Record(methodName, StartRoutine(Repeat(delay, repeatRate, func, args)));
    }

    public void CancelLuaInvoke(string methodName)
    {
        // Takes the whole list out at once; an unknown name, or one already cancelled, does
        // nothing.
        if (!invokeDict.Remove(methodName, out var routines)) return;
        foreach (var routine in routines) StopRoutine(routine);
    }

    /// The function is called when what the instruction stands for has come to pass.
    public void RunCoroutine(object? instruction, LuaFunction func, object?[]? args = null)
    {
        // Finished waits are swept out here, so the list does not grow with each call.
        waits.RemoveAll(static wait => wait.Routine.IsOver);
        if (StartRoutine(Later(instruction, func, args)) is { } routine) waits.Add((instruction, func, routine));
    }

    /// Takes back what was asked for with the same instruction and function.
    public void CancelCoroutine(object? instruction, LuaFunction func, object?[]? args = null)
    {
        // Goes through a copy, so the list may change while routines are stopped. Both must be the
        // very same objects, not merely equal ones; the arguments are not compared. Stopped
        // entries stay until RunCoroutine next sweeps the list.
        foreach (var wait in waits.ToArray())
            if (ReferenceEquals(wait.Instruction, instruction) && ReferenceEquals(wait.Func, func)) StopRoutine(wait.Routine);
    }

    LuaFunction? Find(string methodName, string complaint)
    {
        // Read as a plain object first, so a field that is missing or holds something else ends in
        // the log entry and null.
        if (luaTable?.Get<object>(methodName) is LuaFunction func) return func;
        Log.Error(complaint + methodName);
        return null;
    }

    void Record(string methodName, Routine? routine)
    {
        // No routine, nothing to cancel later.
        if (routine is null) return;
        if (!invokeDict.TryGetValue(methodName, out var routines)) invokeDict[methodName] = routines = [];
        // Drops the finished ones of this name before adding, so that a method invoked again and
        // again keeps a short list.
        routines.RemoveAll(static r => r.IsOver);
        routines.Add(routine);
    }

    static IEnumerator Later(object? instruction, LuaFunction func, object?[]? args)
    {
        // The scheduler resumes here once the instruction is done; only then is the function
        // called, once.
        yield return instruction;
        func.CallWith(args ?? []);
    }

    static IEnumerator Repeat(float delay, float rate, LuaFunction func, object?[]? args)
    {
        yield return new WaitSeconds(delay);
        // Ends only when the routine is stopped. With a delay of 2 and a rate of 0.5 the calls
        // come at about 2, 2.5 and 3 seconds.
        while (true)
        {
            func.CallWith(args ?? []);
            yield return new WaitSeconds(rate);
        }
    }

    // ---- the web

    /// The method hears whether all went well, which a good answer says itself by "ok_", and the answer or what went wrong.
    public void SendHttpRequest(string url, string methodName)
    {
        if (Find(methodName, "LuaBehaviour SendHttpRequest() 未获得到调用方法：") is { } func) StartRoutine(Ask(url, func));
    }

    static IEnumerator Ask(string url, LuaFunction func)
    {
        // Disposed when the routine has run to its end, after the script has had its answer.
        using var request = WebRequest.Get(url);
        while (!request.IsDone) yield return null;
        var text = request.Succeeded ? request.Text : request.Error ?? "";
        // The prefix stays in the text: "ok_7" gives true and "ok_7", a delivered "busy" gives
        // false and "busy", and a failed request gives false and its error.
        func.Call(request.Succeeded && text.StartsWith("ok_", StringComparison.Ordinal), text);
    }
}

/// In the scene of such a mini-game: its script does the rest.
public sealed class NivoGame_StartUp : Component
{
    public override void OnFirstFrame() => LuaManager.Need().Try(lua =>
    {
        // Loading comes first, since the next line calls a function of the table that this script
        // defines.
        lua.LoadScript("WEKO_GameMain");
        lua.LuaEnv.Run("WEKO_GameMain:StartUp()", "chunk");
    });
}

/// The way into the third mini-game. Its assets stand in the cascade's list.
[UIPanelInfo("WEKO_UILoadRoot_prefab", 40004, 0)]
public sealed class WEKO_UILoadRoot : MiniGameLoadPanel<WEKO_UILoadRoot>
{
    public Text? Lab_percent;
    public Image? tex_Fill;

    protected override string Scene => "WEKO";
    protected override string AssetList => "MOXA";

    public override void SetProgress(string msg, float fRate, bool appendPercent)
    {
        if (Lab_percent != null) Lab_percent.text = Text(msg, fRate, appendPercent);
        // The last frame can carry the time past its limit, say 0.21 of 0.2, so the rate of 1.05
        // is cut to 1.
        if (tex_Fill != null) tex_Fill.fillAmount = Math.Min(1, fRate);
    }
}
