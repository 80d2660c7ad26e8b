using System.Collections;
using System.Text;

namespace Client;

/// Owns the one Lua environment of the client. It is made on first use, out of the script "Language", and goes with the
/// root object when the client starts anew.
public sealed class LuaManager : GlobalSingletonObject<LuaManager>
{
    const double FirstTick = 10, TickInterval = 5;

    LuaEnvironment? mLuaEnv;
    Action<LuaTable>? mCopyComps;

    /// Where scripts come from, by name.
    [NotForScripts]
    public static Func<string, byte[]?> Source { get; set; } = FromPackage;

    static byte[]? FromPackage(string name) => StreamMgr.Get()?.GetLuaAsset(name)?.bytes;

    [NotForScripts]
    public LuaEnvironment LuaEnv
    {
        get
        {
            if (mLuaEnv is { Closed: false }) return mLuaEnv;
            ScriptClass.Show(typeof(LuaManager).Assembly);
            mLuaEnv = new LuaEnvironment();
            mLuaEnv.AddLoader(LuaLoaderFunc);
            SetGlobal();
            LoadScript("Language");
            return mLuaEnv;
        }
    }

    public void SetGlobal()
    {
        LuaEnv.Globals.Set("ZERIN_ANDROID", true);
        LuaEnv.Globals.Set("ClientRelease", AppSetting.clientSetting?.isRelease == true);
        Log.EchoPrints |= AppSetting.clientSetting is { isRelease: false };
    }

    /// Runs a script once, for what it defines.
    public void LoadScript(string scriptName)
    {
        Log.Info("[login]LoadScript " + scriptName);
        if (Source(scriptName) is not { } text)
        {
            Log.Error("Lua LoadScript failed:" + scriptName);
            return;
        }
        try { LuaEnv.Load(text, scriptName).Call(); }
        catch (LuaException e) { Log.Error(e.Message); }
    }

    /// Serves `require`.
    public static byte[]? LuaLoaderFunc(string file)
    {
        var text = Source(file);
        if (text is null) Log.Warn("LuaLoaderFunc Not Found Warning:" + file);
        return text;
    }

    // ---- classes and their instances

    /// A new instance; the name may be any expression that gives a class table.
    public LuaTable? NewLuaTable(string className)
    {
        try
        {
            return LuaEnv.Load($"return new({className})", "chunk").Ask<LuaTable>();
        }
        catch (Exception e)
        {
            Log.Error(e.Message);
            return null;
        }
    }

    public void DoHotfix(string file)
    {
        if (NewLuaTable(file) is not { } t)
        {
            Log.Error("DoHotfix hotfix Error : " + file);
            return;
        }
        if (t.Get<LuaFunction>("DoHotfix") is not { } fixFun)
        {
            Log.Error("DoHotfix hotfix fixFun Error : " + file);
            return;
        }
        fixFun.Call(t, Util.GetVersion());
    }

    public LuaTable? GetSingletonLuaObject(string className)
    {
        if (GetLuaTable(className) is not { } type)
        {
            Log.Error($"Lua type {className} is not found");
            return null;
        }
        if (type.GetPath<LuaFunction>("GetInstance") is { } getInstance) return getInstance.Ask<LuaTable>();
        Log.Error($"Lua type {className} has no GetInstance");
        return null;
    }

    public LuaTable? GetLuaTable(string className) => LuaEnv.Globals.Get<object>(className) as LuaTable;

    public void ForeachLuaTable(LuaTable LT, Action<object, object?>? ff)
    {
        foreach (var (key, value) in LT.Entries()) ff?.Invoke(key, value);
    }

    /// Makes sure that the object carries a component bound to that class. One that is bound already keeps its table.
    public static LuaBehaviour AddLuaBehaviour(LuaTable luaTableType, GameObject luaUIItemObj)
    {
        var className = luaTableType.Get<string>("__className");
        var behaviour = luaUIItemObj.GetComponent<LuaBehaviour>() ?? luaUIItemObj.AddComponent<LuaBehaviour>();
        if (behaviour.luaTable is null) behaviour.BindingLua(Need().NewLuaTable(className ?? "nil"));
        return behaviour;
    }

    public static LuaTable? AddLuaClass(LuaTable luaClassType, GameObject obj) => AddLuaBehaviour(luaClassType, obj).luaTable;

    // ---- global functions

    public void CallClearAllSingletonInstances() => LuaEnv.Run("ClearAllSingletonInstances()", "chunk");
    public void ClearPrivilegeAdditionSingleton() => LuaEnv.Run("ClearPrivilegeAdditionSingleton()", "chunk");

    public void CopyComps(LuaTable table)
    {
        mCopyComps ??= LuaEnv.Globals.Get<Action<LuaTable>>("copy_comps");
        mCopyComps?.Invoke(table);
    }

    /// For steps after which a scene must go on, whatever its scripts do.
    [NotForScripts]
    internal void Try(Action<LuaManager> step)
    {
        try { step(this); }
        catch (LuaException e) { Log.Error(e.Message); }
    }

    // ---- its life

    public void DisposeLuaEnv()
    {
        mLuaEnv?.Dispose();
        mLuaEnv = null;
        mCopyComps = null;
    }

    public void Clean() => DisposeLuaEnv();

    public override void OnFirstFrame() => StartRoutine(TickLuaEnv());

    /// Never makes an environment.
    IEnumerator TickLuaEnv()
    {
        yield return new WaitSeconds(FirstTick);
        while (true)
        {
            mLuaEnv?.Tick();
            yield return new WaitSeconds(TickInterval);
        }
    }

    public override void UnregisterInstance()
    {
        base.UnregisterInstance();
        if (mLuaEnv != null) World.Current.Part<FormerEnvironments>().Add(mLuaEnv);
        mLuaEnv = null;
    }

    [ResetStatics]
    static void Reset() => Source = FromPackage;

    /// Siblings of the manager that are destroyed after it still say goodbye in Lua. So its environment closes when the
    /// whole tree has gone.
    sealed class FormerEnvironments : IDisposable
    {
        readonly List<LuaEnvironment> environments = [];

        public void Add(LuaEnvironment environment)
        {
            environments.Add(environment);
            World.Current.MainThread.Post(_ => Dispose(), null);
        }

        public void Dispose()
        {
            foreach (var environment in environments) environment.Dispose();
            environments.Clear();
        }
    }
}
