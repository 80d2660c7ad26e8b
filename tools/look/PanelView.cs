using Pack;
using Peers;

namespace Look;

/// A panel as a player finds it: the client with its own content, in the place that the panel belongs to, with the stand-in
/// servers behind it. The way there is played fast, and drawn by nobody.
sealed class PanelView : View
{
    const double Fast = .05, Patience = 60;
    const string Opens = "tools/look/panels.lua";

    readonly HeadlessDisplay display;
    readonly int room;
    readonly Bank bank = new(gold: 2_345_678, gems: 860);
    readonly WebServer web = new();
    readonly GameServer table;
    readonly CascadeServer trap;

    PanelView(string packed, int width, int height, int room) : base(new HeadlessDisplay())
    {
        this.room = room;
        display = (HeadlessDisplay)World.Display;
        web.Reply = bank.Answer;
        table = new(new Rules { RoomType = room, Bank = bank, Bet = 10, Tides = true, Crowd = 12, Robots = 2, Speed = 10 });
        trap = new(bank);
        (Folders.Data, Folders.Persistent) = (packed, Folder);
        Util.SetResolutionForPC();                                      // else the game chooses a size of its own later
        display.Resize(width, height);
        BuiltIn.Put("cdn", "http://127.0.0.1:9/");                      // what is new there doesn't matter
        Log.EchoPrints = true;
        Game.Start();
    }

    /// Where its template lies says where it is seen. `meets`: the kind of a monster that comes to the table then.
    public static PanelView Of(string panel, int width, int height, int room, int meets)
    {
        string template = Find("content", panel + ".prefab") ?? throw new ArgumentException($"content/ holds no {panel}.prefab");
        string packed = Path.Combine(AppContext.BaseDirectory, "packed");
        var mistakes = Packer.Run("content", packed).Problems;
        if (mistakes.Count > 0) throw new ArgumentException(string.Join('\n', mistakes.Select(mistake => $"content/{mistake}")));
        var view = new PanelView(packed, width, height, room);
        try
        {
            view.Go(template.Split(Path.DirectorySeparatorChar)[1]);
            LuaManager.Need().LuaEnv.Load(File.ReadAllText(Opens), Opens).CallWith(panel, Find("content/lua", panel + ".lua") is not null);
            if (UIManager.UI_CAMERA!.GetComponent<ImageEffect_BlurBox>() is { Enabled: true }) view.display.Draw();          // what lies behind it is drawn now
            if (meets > 0) view.table.Battle.Spawn(meets);
            view.Start = Time.Game;
            return view;
        }
        catch
        {
            view.Dispose();
            throw;
        }
    }

    static string? Find(string folder, string file) => Directory.EnumerateFiles(folder, file, SearchOption.AllDirectories).FirstOrDefault();

    void Go(string place)
    {
        Until(() => Shows("LoginPanel"), "the login");
        if (place is "lobby" or "common" or "battle" or "cascade") LogIn();
        if (place == "battle") SitDown();
        if (place == "cascade") LowerTheTrap();
        for (double end = Time.Frame + 1; Time.Frame < end;) Frame(Fast);
    }

    void LogIn()
    {
        CenterServerManage.m_urlWebUrl = web.Url;
        Ask("local login = Windows.Get(LoginPanel) login.m_comps.Account.text = '阿海' login:LogIn()");
        Until(() => ZERER_GlobalData.m_iUserId != 0, "his name");
        HelpTheVillage(bank.Of(ZERER_GlobalData.m_iUserId));
        Until(() => Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible() && !UICommonHttpMsgWaitWindow.CheckIsActive(), "the lobby");
    }

    /// He has done so for some weeks: lanterns hang on the pier, and something waits for him.
    static void HelpTheVillage(Account account)
    {
        account.Did(Deed.Catch, 15_000);
        account.Did(Deed.Boss, 170);
        for (int i = 0; i < 100; i++) account.TakeTask(i / 10, i % 10);
        for (int i = 0; i < 12; i++) account.TakeReward(i % 3, 1 + i / 3);
        account.Did(Deed.Catch, 700);
        account.Did(Deed.Rarity, 6);
        account.Did(Deed.Trap, 20);
        account.WinTrial(2);
    }

    void SitDown()
    {
        var account = bank.Of(ZERER_GlobalData.m_iUserId);
        (account.Pool, account.Catches, account.Shot) = (8500, 5, 100_000);          // draw and pot are open to him
        foreach (var way in ZERER_Config.Need().gameServerPortList.values) if (way.roomId == room) way.port = (uint)table.Port;
        Ask($"Places.Sail({room})");
        Until(() => GamePlayerManager.Get()?.GetSelfCharacter() != null && GameMonsterManager.Need().m_lisMonsters.Count > 0 && !UILoadingWindow.Need().IsVisible(), "the table");
    }

    void LowerTheTrap()
    {
        (ZERER_GlobalData.m_szIp, ZERER_GlobalData.m_iPort) = ("127.0.0.1", (uint)trap.Port);
        ResLoader.LoadSceneAsync("MOXA");
        Until(() => ZERER_GlobalData.IsMOXA() && MOXA_GameView.GetInstance() is { } view && view.gameObject.ActiveInHierarchy && view.btn_start.isEnabled, "the trap");
    }

    static object? Ask(string lua) => LuaManager.Need().LuaEnv.Load(lua, "look").CallWith();

    static bool Shows(string panel) => LevelStartor.CheckInstance() && LuaManager.CheckInstance() && Ask($"return Windows ~= nil and Windows.IsShown({panel})") is true;

    /// Servers go by the real clock.
    void Until(Func<bool> holds, string what)
    {
        for (var since = System.Diagnostics.Stopwatch.StartNew(); !holds(); Thread.Sleep(1))
        {
            if (since.Elapsed.TotalSeconds > Patience) throw new InvalidOperationException($"{what} didn't come within {Patience} s");
            Frame(Fast);
        }
    }

    public override Picture At(double seconds)
    {
        while (!display.HasGl && Time.Game < Start + seconds - .1) Frame(Smooth);
        display.Draw();
        return base.At(seconds);
    }

    public override void Dispose()
    {
        base.Dispose();
        table.Dispose();
        trap.Dispose();
        web.Dispose();
    }
}
