using Peers;

namespace Tests;

public class ScriptGameTests
{
    const string Game = """
        class "Game"
        said = {}
        local function says(name) Game[name] = function(self, ...) table.insert(said, name) end end
        for _, name in ipairs { "Awake", "Start", "Update", "LateUpdate", "OnEnable", "OnDisable", "OnDestroy" } do says(name) end
        function Game.Tick(word) table.insert(said, word) end
        function Game:OnCommeEvent(id, info) return info .. id end
        function take() local all = table.concat(said, " "); said = {}; return all end
        """;

    [Fact]
    public void A_script_hears_the_steps_of_its_life_and_is_called_back()
    {
        using var scripts = new ScriptWorld(("Game", Game));
        scripts.BareScene();
        var host = new GameObject("host").AddComponent<WEKOLuaBehaviour>();
        host.BindLuaTable((LuaTable)scripts.Eval("new(Game)")!);
        var script = host.GetChunk()!;
        string Said() => (string)scripts.Eval("take()")!;
        void Run(double seconds)
        {
            for (double end = Time.Frame + seconds; Time.Frame < end;) scripts.Frame();
        }

        foreach (string step in new[] { "Awake", "Start", "Update", "Update" })
        {
            scripts.Frame();
            Assert.Equal(step + " LateUpdate", Said());
        }
        Assert.Equal("x5", host.SendCommeEvent(5, "x"));
        (host.usingUpdate, host.usingLateUpdate) = (false, false);

        script.Get<LuaFunction>("Awake");
        scripts.Lua.LuaEnv.Run("""
            host = ...
            host:LuaInvoke(.5, Game.Tick, {"once"})
            host:LuaInvoke(.7, "Tick", {"named"})
            host:LuaInvokeRepeating(1, .5, "Tick", {"again"})
            local wait = Engine.WaitSeconds(.1)
            host:RunCoroutine(wait, Game.Tick, {"never"})
            host:CancelCoroutine(wait, Game.Tick)
            host:RunCoroutine(Engine.WaitSeconds(.2), Game.Tick, {"first"})
            host:LuaInvoke(1, "Nothing")
            """.Replace("...", "Engine.GameObject.Find('host'):GetComponent(Client.WEKOLuaBehaviour)"), "test");
        Run(2.2);
        Assert.Equal("first once named again again again", Said());
        host.CancelLuaInvoke("Tick");
        host.CancelLuaInvoke("Nothing");
        Run(1);
        Assert.Equal("", Said());
        Assert.StartsWith("Error: LuaBehaviour LuaInvoke() 未获得到调用方法：Nothing", Assert.Single(scripts.Complaints));

        host.gameObject.SetActive(false);
        host.gameObject.SetActive(true);
        host.DestroyMe();
        scripts.Frame();
        Assert.Equal("OnDisable OnEnable OnDisable OnDestroy", Said());
        Assert.True(host.GetChunk() is null && script.Get<object>("this") is null);
    }

    [Theory]
    [InlineData("ok_42", 200, true, "ok_42")]
    [InlineData("OK_42", 200, false, "OK_42")]
    [InlineData("ok_42", 500, false, null)]
    public void A_script_asks_the_web(string answer, int status, bool good, string? text)
    {
        using var scripts = new ScriptWorld(("Game", "class 'Game' function Game.Heard(good, text) answer, said = good, text end"));
        using var web = new WebServer();
        web.Instead["question"] = (status, answer);
        scripts.BareScene();
        var host = new GameObject("host").AddComponent<WEKOLuaBehaviour>();
        host.BindLuaTable((LuaTable)scripts.Eval("new(Game)")!);
        host.SendHttpRequest(web.Url + "question", "Heard");
        for (int i = 0; i < 5000 && scripts.Eval("answer") is null; i++, Thread.Sleep(1)) scripts.Frame();
        Assert.Equal(good, scripts.Eval("answer"));
        if (text is not null) Assert.Equal(text, scripts.Eval("said"));
    }

    static string Says(string widget) => (string)RealGame.Ask($"Windows.Get(WEKO_GameWindow).m_comps.{widget}.text")!;

    static bool IsReminded() => (bool)RealGame.Ask("Windows.Get(LobbyPanel).m_comps.Ashore.gameObject.ActiveInHierarchy")!;

    static bool Stands(string widget) => (bool)RealGame.Ask($"Windows.Get(WEKO_GameWindow).m_comps.{widget}.gameObject.ActiveInHierarchy")!;

    [Fact]
    public void Three_bottles_a_day_bring_letters_and_what_lies_beside_them()
    {
        int today = 5;
        var bank = new Bank(1000, 50) { Today = () => today };
        using var web = new WebServer();
        using var server = new BottleServer(bank) { Today = () => today };
        int signs = 0;
        server.Frames.Received += (_, body) => signs += BitConverter.ToUInt16(body, 4) == 65281 ? 1 : 0;
        using var game = TableTests.Enter(bank, web);
        ZERER_Config.Need().gameServerPortList.values.Find(row => row.roomId == 263)!.port = (uint)server.Port;
        int user = ZERER_GlobalData.m_iUserId;
        byte[] Owned() => bank.Answer(new GameRequest(6, 0, "", 0, 0, "", user, "", []));
        void GoThere()
        {
            game.Tap("LobbyPanel", "Bottles");
            game.Until(() => World.Current.Scene.Name == "WEKO" && game.Shows("WEKO_GameWindow"), "the beach");
        }

        Assert.True(IsReminded());
        GoThere();
        game.Until(() => Stands("Bottle3"), "three bottles");
        foreach (int bottle in new[] { 2, 1, 3 })
        {
            var before = Owned();
            game.Tap("WEKO_GameWindow", "Bottle" + bottle);
            game.Until(() => Stands("Letter"), "a letter");
            Assert.False(Stands("Bottle" + bottle));
            Assert.True(Says("Words").Length > 10);
            Assert.NotEqual(before, Owned());
            game.World.Run(.5);
            if (bottle == 1) game.Escape();
            else game.Tap("WEKO_GameWindow", "Keep");
            Assert.False(Stands("Letter"));
        }
        Assert.Contains("明天", Says("Says"));
        Assert.StartsWith("跟着灯塔走", Says("Words"));                      // a tale begins

        server.Announce("恭喜阿潮");
        game.Until(() => Says("News") == "恭喜阿潮", "the news");
        game.World.Run(11);
        game.Until(() => signs >= 2, "two signs of life");
        game.Tap("WEKO_GameWindow", "Close");
        CascadeCourseTests.UntilLobby(game);

        // He can't have more by coming back, but tomorrow he can.
        TableTests.HearWhatHeOwns(game);
        Assert.False(IsReminded());
        GoThere();
        game.Until(() => Says("Says").Contains("明天"), "an empty beach");
        Assert.False(Stands("Bottle1"));
        today++;
        game.Escape();
        CascadeCourseTests.UntilLobby(game);
        TableTests.HearWhatHeOwns(game);
        game.Until(() => game.Shows("UIGreetingWindow"), "today's present");
        game.Escape();
        Assert.True(IsReminded());
        GoThere();
        game.Until(() => Stands("Bottle3"), "the next day's");
        foreach (int bottle in new[] { 2, 1 })
        {
            game.Tap("WEKO_GameWindow", "Bottle" + bottle);
            game.Until(() => Stands("Letter"), "a letter");
            game.World.Run(.5);
            game.Tap("WEKO_GameWindow", "Keep");
            if (bottle == 2) today++;                                       // midnight
        }
        Assert.Equal(("还有两个瓶子", true, true), (Says("Says"), Stands("Bottle1"), Stands("Bottle2")));
        Assert.True(game.Errors == "", TableTests.Short(game.Errors));
    }

    [Fact]
    public void When_the_server_comes_back_so_do_the_bottles()
    {
        var bank = new Bank(1000, 50);
        using var web = new WebServer();
        var server = new BottleServer(bank);
        using var game = TableTests.Enter(bank, web);
        ZERER_Config.Need().gameServerPortList.values.Find(row => row.roomId == 263)!.port = (uint)server.Port;
        game.Tap("LobbyPanel", "Bottles");
        game.Until(() => World.Current.Scene.Name == "WEKO" && game.Shows("WEKO_GameWindow") && Stands("Bottle3"), "three bottles");
        server.Dispose();
        game.Until(() => Says("Says").Contains("没有连接服务器"), "word of it");
        game.Tap("WEKO_GameWindow", "Bottle2");
        Assert.True(Stands("Bottle2"));

        using var back = new BottleServer(bank, server.Port);
        game.Until(() => Says("Says").Contains("三个瓶子"), "the bottles");
        game.Tap("WEKO_GameWindow", "Bottle2");
        game.Until(() => Stands("Letter"), "a letter");
    }

    [Fact]
    public void For_two_weeks_no_letter_comes_twice_and_all_are_whole()
    {
        var letters = Enumerable.Range(0, 14 * 3).Select(read => Letters.After(read)).ToArray();
        Assert.Equal(letters.Length, letters.Distinct().Count());
        Assert.All(letters, letter => Assert.True(System.Text.Encoding.UTF8.GetByteCount(letter) <= Letters.Room, letter));
    }
}
