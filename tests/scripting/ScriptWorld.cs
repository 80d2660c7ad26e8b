namespace Tests;

/// A world whose scripts are given as text. "Language" is the real one, unless a test brings its own.
sealed class ScriptWorld : IDisposable
{
    readonly TestWorld world = new();

    public ScriptWorld(params (string Name, string Text)[] scripts) => Give(scripts);

    /// For a test that has its own kind of world.
    public static void Give(params (string Name, string Text)[] scripts)
    {
        var all = scripts.ToDictionary(s => s.Name, s => s.Text);
        all.TryAdd("Language", File.ReadAllText(Path.Combine(Root, "content/lua/Language.lua")));
        LuaManager.Source = name => all.TryGetValue(name, out var text) ? System.Text.Encoding.UTF8.GetBytes(text) : null;
        AppSetting.mClientSetting = new ConfigClientSetting();
        GlobalObject.Initialize();
    }

    public static string Root
    {
        get
        {
            var folder = new DirectoryInfo(AppContext.BaseDirectory);
            while (!File.Exists(Path.Combine(folder.FullName, "Hunt.slnx"))) folder = folder.Parent!;
            return folder.FullName;
        }
    }

    public LuaManager Lua => LuaManager.Need();
    public IEnumerable<string> Complaints => world.Complaints;
    public IEnumerable<string> Said => from e in world.LogEntries select e.Message;

    public object? Eval(string text) => Lua.LuaEnv.Load("return " + text, "test").CallWith();

    public GameObject Bound(string className, string name = "thing")
    {
        var o = new GameObject(name);
        LuaManager.AddLuaBehaviour(Lua.GetLuaTable(className)!, o);
        return o;
    }

    public LevelStartor BareScene(LevelStartor.EDomain domain = LevelStartor.EDomain.Splash) => world.BareScene(domain);
    public void Frame() => world.Frame();
    public void Frames(int n) => world.Frames(n);
    public void Run(double seconds) => world.Run(seconds);
    public void Until(Func<bool> holds, string what) => world.Until(holds, what);
    public World World => world.World;
    public void Dispose() => world.Dispose();
}
